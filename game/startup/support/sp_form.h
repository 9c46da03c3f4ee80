// The support screen: after a failure the player can read what has happened, and send his saves to those who can
// mend them. A developer can fetch one. It may be the only screen there is, with no picture loaded.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "framework/online/support.h"
#include "game/menus/my_form_base.h"
#include "game/state/app/worker.h"
#include "game/state/saves/save_record.h"

namespace vadrin::form {

class SpForm final : public MyFormBase, public std::enable_shared_from_this<SpForm> {
public:
    static constexpr int STATE_MAIN = 0, STATE_SEND = 1, STATE_RECV = 2;

    /// `error`: what has brought the player here, if anything has.
    explicit SpForm(const std::exception* error = nullptr);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "SpForm:" + std::to_string(state_); }

private:
    static constexpr int SHOW_ERROR = -3, RECEIVE = -4;  // rows beside the kinds of SaveParcel

    struct Command {
        int id;
        std::string label, question;
        std::optional<int64_t> size = {};              // bytes
        std::optional<SaveRecord::Summary> game = {};  // of a slot that isn't empty
        bool usable = true;

        bool IsSlot() const { return id >= 0; }
        int Height() const { return IsSlot() ? 35 : 19; }
    };

    void AddCommand(int id, const std::string& label, const std::string& question);
    void ChangeState(int state);
    void UpdateList();
    void ShowDialog(const std::string& question);
    void OnAnswer(bool yes);

    void BeginTransfer();
    void StartWorker();
    void OnSent();
    void OnReceived();
    void Refuse(const std::string& reason);

    bool HasPictures() const;
    Window DrawFrame(Graphics& g);
    void DrawRow(Graphics& g, const Window& box, int index, int y);
    void DrawSlot(Graphics& g, const Window& box, const Command& row, int y);
    void DrawProgress(Graphics& g, const Window& box);

    std::optional<std::string> text_;  // the report
    std::string date_;                 // by which the server tells this sending from others
    std::vector<Command> commands_;
    int state_ = STATE_MAIN, select_ = 0;

    // The worker's while it is busy. A retry goes on with them.
    std::optional<support::Upload> upload_;
    std::optional<support::Download> download_;
    Bytes recv_;
    Progress progress_;
    Worker worker_;
};

}  // namespace vadrin::form
