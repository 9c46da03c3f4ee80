// "Connecting...": the box that stands while a worker talks to a server. Either push one and let the
// worker set close_, or draw it within another screen with DrawConnect.
#pragma once
#include <atomic>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

class ConnectForm final : public MyFormBase {
public:
    static constexpr int FORMID_CONNECT = 902;

    /// Make it before the worker starts, which may then end even before the form's first frame.
    ConnectForm() : MyFormBase(FORMID_CONNECT) { close_ = false; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    std::string ToString() const override { return "ConnectForm"; }

    static void DrawConnect(Graphics& g);  // never throws

    static inline std::atomic<bool> close_ = false;

private:
    static inline int frame_ = 0;
};

}  // namespace vadrin::form
