// The base of the sixteen screens about friends: soft keys, the wait for the server, what is said when
// that fails, and the place in the middle of the view. A screen overrides SetUp, Step and Paint.
//
//     friend_entry.cpp     nickname, search          friend_requests.cpp   apply, approve, remove
//     friend_list.cpp      the list, what it is for  friend_bonus.cpp      tickets
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "game/menus/my_form_base.h"
#include "game/online/friends/friend_data.h"
#include "game/state/app/worker.h"

namespace vadrin::online {

class FriendForm : public MyFormBase, public std::enable_shared_from_this<FriendForm> {
public:
    static constexpr int FORMID_FRIEND = 901;
    static constexpr int TYPE_INPUT_NAME = 0, TYPE_RENAME = 1, TYPE_FRIEND_LIST = 2,
                         TYPE_SEARCH = 3, TYPE_APPLY = 4, TYPE_APPLY_CONFIRM = 5, TYPE_APPROVE = 6,
                         TYPE_APPROVE2 = 7, TYPE_REFUSE = 8, TYPE_REFUSE2 = 9, TYPE_ERROR_MSG = 10,
                         TYPE_ABOUT_FRIEND = 11, TYPE_PLAY_BONUS1 = 12, TYPE_PLAY_BONUS2 = 13,
                         TYPE_NEW_FRIEND_BONUS1 = 14, TYPE_NEW_FRIEND_BONUS2 = 15;

    /// `about`: the other player, for the screens that have one.
    static Ref<FriendForm> Make(int type, const std::optional<Friend>& about = {});
    /// `msg` may be a server's: "&" begins a second line, "<friend_max>" and "<0>" are the most
    /// friends and `name`; no other sign means anything. Empty: that the connection has failed.
    static Ref<FormBase> MakeErrorDialog(std::string_view msg = {}, std::string_view name = {});
    static Ref<FriendForm> MakeErrorMsgForm(const std::string& msg, const std::string& msgSub);

    bool Init() final;
    bool Update() final;
    void Draw(Graphics& g) final;
    bool CheckMainWindow() final { return false; }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const final { return "FriendForm:" + std::to_string(type_); }

    const int type_;

protected:
    static constexpr int CENTER = 120;

    explicit FriendForm(int type) : MyFormBase(FORMID_FRIEND), type_(type) {}

    virtual void SetUp() {}
    virtual void Step() = 0;            // once a frame while it is on top and doesn't wait
    virtual void Paint(Graphics&) = 0;  // in 240 x 240
    virtual bool CanGoBack() const { return true; }

    // ---- The server

    using Action = std::function<void()>;
    using OnFailure = std::function<void(const std::string& errorText)>;
    /// Runs `request` on a worker. Meanwhile the screen only shows that it waits; then its update calls
    /// one of the other two. Without `failed`, the player is told that the connection has failed.
    void Ask(Action request, Action done, OnFailure failed = {});
    /// Passes on what the server has said, with the name of friend_.
    OnFailure TellWhy();

    /// The invitation with the player's id.
    void Invite();
    void SendMail(const std::string& subject, const std::string& text);

    // ---- Keys

    bool CheckSelect() const;
    bool CheckBack() const;
    bool CheckSideKey() const;
    void UpdateSoftLabels();

    // ---- Parts of the picture

    struct Frame {                     // a window
        int left, right, top, bottom;  // of its box
        int outerRight, outerBottom;
        /// The middle of the left or the right one of two commands.
        int CommandX(int index) const {
            const int width = right - left + 1;
            return index == 0 ? left + width / 3 - 16 : left + width * 2 / 3 + 16;
        }
    };
    struct Spaces {  // around the box
        int side, top, bottom;
    };
    struct Margins {  // by which a finger may miss
        int left, right, top, bottom;
    };
    Frame DrawFrame(Graphics& g, int width, int height, std::string_view title, Spaces spaces);
    static Frame FrameOf(const Window& window);
    /// Centred on x.
    Box DrawCommand(Graphics& g, std::string_view text, int x, int y, int32_t color, bool active,
                    int margin, bool cursor) const;
    /// Lit, with the finger, while select_ is `index`; a touch chooses it.
    void DrawChoice(Graphics& g, std::string_view text, int x, int y, int index, int32_t color,
                    Margins margins) const;
    static void AddChoice(Graphics& g, const Box& area, int value, Margins margins);
    void DrawFinger(Graphics& g, int x, int y) const;
    static void DrawAlarms(Graphics& g, const Frame& frame);
    /// The sign that a tap goes on. Step moves it with AdvancePrompt.
    void DrawPrompt(Graphics& g, int x, int y) const;
    void AdvancePrompt() const;

    FriendData& friendData_ = *MyFriend::GetInstance();
    Friend friend_;
    int select_ = 0;
    int frame_ = 0;  // steps so far

private:
    // Each by its own source
    static Ref<FriendForm> MakeEntry(int type);
    static Ref<FriendForm> MakeList(int type);
    static Ref<FriendForm> MakeRequest(int type);
    static Ref<FriendForm> MakeBonus(int type);

    bool IsWaiting() const { return done_ != nullptr; }
    void TakeAnswer(const Worker::Result& answer);

    Action done_;
    OnFailure failed_;
    Worker worker_;
};

}  // namespace vadrin::online
