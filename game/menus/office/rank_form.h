// The records: most clear points and most money, a page each, with the village that holds them. One of the people
// that the player has met stands below and greets him.
#pragma once
#include <string>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

class RankForm final : public MyFormBase {
public:
    static constexpr int STATE_TOP = 0;

    RankForm();
    ~RankForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    TouchValue GetTouchValue(int32_t, int32_t) override { return 0; }
    void SetTouchValue(int32_t, int32_t) override {}
    std::string ToString() const override { return "RankForm:" + std::to_string(STATE_TOP); }

private:
    void DrawPage(Graphics& g);
    void DrawGreeting(Graphics& g);

    int page_ = 0;
    int frame_ = 0;
    int chara_ = -1;  // who greets; none is known yet
    Ref<ResourceManager> resEvent_;
};

}  // namespace vadrin::form
