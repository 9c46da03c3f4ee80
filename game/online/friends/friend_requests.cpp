// The screens about one other player: applying, approving, refusing and removing.
#include "framework/text/text_layout.h"
#include "game/online/friends/friend_form.h"
#include "game/online/friends/friend_look.h"
#include "game/online/tovan_text.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

using namespace friend_look;

namespace {

/// Who it is about, a note, and two commands.
class Question : public FriendForm {
protected:
    using FriendForm::FriendForm;

    // Refuse leaves this in result_ when its request fails, and Approve reads it there after the
    // screen has closed.
    static constexpr int RESULT_FAILED = 1;  // a request of this screen has

    // Bare pointers: GetWords hands out string literals, which live as long as the program. A text
    // put together on the spot would be gone before DrawWords uses it.
    struct Words {
        const char *note, *left, *right;
    };
    virtual Words GetWords() const = 0;
    virtual void OnLeft() = 0;
    virtual void OnRight() { Pop(); }

    void Step() override {
        if (CheckSideKey()) {
            // With two commands either side key leads to the other one: 1 - 0 is 1 and 1 - 1 is 0.
            // This holds as long as select_ is 0 or 1.
            select_ = 1 - select_;
        } else if (CheckSelect()) {
            select_ == 0 ? OnLeft() : OnRight();
        } else if (CheckBack()) {
            Pop();
        }
    }

    void Paint(Graphics& g) override {
        const Frame frame = DrawFrame(g, 212, 118, "確認", {5, 6, 7});
        DrawAlarms(g, frame);
        DrawSubject(g, frame.top + 11);
        DrawWords(g, frame, 0);
    }

    // Applied paints its subject itself, and the second question of Refuse replaces this by a
    // sentence with the name in it.
    virtual void DrawSubject(Graphics& g, int y) const {
        constexpr int BETWEEN_ALARMS = 132;
        const Pen pen(g, COLOR_BLACK);
        pen.Center(WithName("<0>さん", friend_), CENTER, y);
        pen.Center(WithTime("ﾌﾟﾚｲ <0>時間<1>分", friend_.minute_), CENTER, y + 16, BETWEEN_ALARMS);
    }

    // commandShift moves both commands to the right. Applied passes 8, as its frame is 232 wide
    // and not 212.
    void DrawWords(Graphics& g, const Frame& frame, int commandShift) const {
        const Words words = GetWords();
        Pen(g, COLOR_NOTE).Center(TovanText::LT(words.note), CENTER, frame.top + 46, LINE_WIDTH);
        for (int i : {0, 1}) {
            DrawChoice(g, i == 0 ? words.left : words.right, frame.CommandX(i) + commandShift,
                       frame.bottom - 19, i, COLOR_BLACK, {20, 20, 10, 10});
        }
    }

    /// The next screen about the same player takes the place of this one.
    void GoOn(int type) {
        // The new screen goes on the stack first. Pop then takes away this one, although it no
        // longer lies on top.
        Push(Make(type, friend_));
        Pop();
    }
};

// First step of an application. Success leads through GoOn to Applied, and a failure goes to
// TellWhy without a change of screen here.
class Apply final : public Question {
public:
    Apply() : Question(TYPE_APPLY) {}

private:
    Words GetWords() const override { return {"承認まで時間がかかります", "申請する", "やめる"}; }

    void OnLeft() override {
        Ask([this] { friendData_.CgiApplyFriend(friend_.friendId_); },
            [this] { GoOn(TYPE_APPLY_CONFIRM); }, TellWhy());
    }
};

// Told once the server has accepted the application. The left command prepares a mail and doesn't
// pop the screen; the right one closes it through the inherited OnRight.
class Applied final : public Question {
public:
    Applied() : Question(TYPE_APPLY_CONFIRM) {}

private:
    Words GetWords() const override {
        return {"許可されるまでお待ちください", "友達に知らせよう", "閉じる"};
    }

    void OnLeft() override {
        const FriendData::MailTexts mail = friendData_.GetMailTexts();
        SendMail(mail.INTRODUCTION_APPLY_SUBJECT, mail.INTRODUCTION_APPLY_TEXT);
    }

    void Paint(Graphics& g) override {
        const Frame frame = DrawFrame(g, 232, 118, "報告", {4, 6, 7});
        // In other languages the name comes last.
        Pen(g, COLOR_BLACK, ",,+16").Center(WithName("<0>さん", friend_), CENTER, frame.top + 11);
        // The two lines lie 16 pixels apart, so shifts of +16 and -16 make them change places: 11
        // + 16 = 27 and 27 - 16 = 11.
        Pen(g, COLOR_BLACK, ",,-16")
            .Center(TovanText::LT("に申請しました。"), CENTER, frame.top + 27);
        DrawWords(g, frame, 8);
    }
};

/// Goes through the applications, one after the other, until none is left.
class Approve final : public Question {
public:
    Approve() : Question(TYPE_APPROVE) {}

private:
    Words GetWords() const override { return {"反映まで時間がかかります", "承認する", "拒否する"}; }

    /// Both answers need the server: the player must not be held here once that has failed.
    bool CanGoBack() const override { return hasFailed_; }

    // Notes the failure before telling the reason, which opens the way back through CanGoBack.
    // Nothing here clears hasFailed_ again, so the way stays open for the applications that
    // follow.
    OnFailure Failure() {
        return [this](const std::string& text) {
            hasFailed_ = true;
            TellWhy()(text);
        };
    }

    // The approved player is still in applyList_ when Approved opens. The list is fetched anew
    // after that screen has closed, in Step.
    void OnLeft() override {
        Ask([this] { friendData_.CgiApproveFriend(friend_.friendId_); },
            [this] { Open(TYPE_APPROVE2); }, Failure());
    }
    // No request from here: Refuse sends its own, and Step looks at how it went.
    void OnRight() override { Open(TYPE_REFUSE); }

    // Keeps a reference to the pushed screen, so that its type_ and result_ can still be read when
    // it has left the stack.
    void Open(int type) {
        next_ = Make(type, friend_);
        Push(next_);
    }

    // A next_ that is set means that the screen opened from here has closed. This relies on Step
    // not being run while that screen is still open.
    void Step() override {
        // Emptying next_ lets the closed screen be dealt with once; the local reference keeps it
        // alive until the end of this step.
        const Ref<FriendForm> closed = std::exchange(next_, nullptr);
        if (!closed) return Question::Step();
        if (closed->type_ == TYPE_APPROVE2) {
            // The list must be fresh before TakeNext looks at its front, or the player just
            // approved could come up again. If fetching fails, friend_ stays as it is.
            Ask([this] { friendData_.RefreshFriendList(); }, [this] { TakeNext(); }, Failure());
        } else {
            // Refuse has already refreshed the list within its request. If the player merely went
            // back, the list is unchanged and its front is asked about. The "or" keeps an earlier
            // failure.
            hasFailed_ = hasFailed_ || closed->result_ == RESULT_FAILED;
            TakeNext();
        }
    }

    void TakeNext() {
        if (friendData_.applyList_.empty()) {
            Pop();
        } else {
            // Just the player is exchanged; the same screen goes on with the next application.
            friend_ = friendData_.applyList_.front();
        }
    }

    Ref<FriendForm> next_;  // which it waits for
    bool hasFailed_ = false;
};

// Good news after an approval. Approve waits below it and goes on when it closes.
class Approved final : public FriendForm {
public:
    Approved() : FriendForm(TYPE_APPROVE2) {}

private:
    static constexpr int SHOWN = 24;  // frames

    // Keys count from frame 24 on, the frame at which Paint begins to show the prompt, so a press
    // meant for the screen before doesn't close this one unseen.
    void Step() override {
        // The sound falls together with the jump, at frame 30. Whoever closes the screen in frames
        // 24 to 29 leaves before it.
        if (frame_ == CHEER_FRAME) apdat_->PlaySe(AppData::RESSOUND_SND_SE01);
        if (frame_ < SHOWN) return;
        AdvancePrompt();
        if (CheckSelect() || CheckBack()) Pop();
    }

    void Paint(Graphics& g) override {
        const Frame frame = DrawFrame(g, 212, 132, "フレンドの承認", {5, 6, 21});
        DrawCheer(g, frame.left, frame.top, frame_);
        DrawSparkle(g, frame.left + 46, frame.top + 23, frame_);
        Pen(g, COLOR_AQUA)
            .Left(TovanText::LT("フレンド増加"), frame.left + 124, frame.top + 19, 74);
        // In Japanese the name gets 74 of the 100 pixels, which leaves room for the さん behind it;
        // otherwise it may take 98.
        DrawUnrolling(
            g, WithName("<co=0070FF><0>さん</co><br>を承認しました。", friend_, Jp() ? 74 : 98),
            {frame.left + 102, frame.top + 41, 100, 30},
            Jp() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER, frame_);
        if (frame_ >= SHOWN) DrawPrompt(g, frame.outerRight - 8, frame.outerBottom - 8);
        Pen(g, COLOR_BLACK)
            .Center(TovanText::LT("ｹﾞｰﾑを進めるとﾎﾞｰﾅｽがあるかも"), CENTER,
                    GetBoxFooterY(frame.bottom), 180);
        GameView::AddTouch(GameView::ID_DLGCMD);
    }
};

/// An application is refused at once; before a friend is removed the player is asked again.
class Refuse final : public Question {
public:
    explicit Refuse(int type) : Question(type) {}

private:
    // Tells the two uses of this class apart: removing a friend, or turning down somebody who has
    // applied.
    bool IsFriend() const { return friend_.state_ == Friend::STATE_FRIEND; }

    Words GetWords() const override {
        return {"※相手には通知されません※", IsFriend() ? "削除する" : "拒否する", "もどる"};
    }

    void OnLeft() override {
        // A friend's first question is followed by a second screen of this same class. There type_
        // is TYPE_REFUSE2, so the same command falls through to the request.
        if (IsFriend() && type_ == TYPE_REFUSE) return GoOn(TYPE_REFUSE2);
        // One request serves for both refusing and removing. The refresh belongs to it, so that
        // Approve finds the list up to date when this screen closes.
        const auto request = [this] {
            friendData_.CgiRefuseFriend(friend_.friendId_);
            friendData_.RefreshFriendList();
        };
        // The mark is set before the reason is told, for Approve to find whenever this screen
        // closes.
        const auto failed = [this](const std::string& text) {
            result_ = RESULT_FAILED;
            TellWhy()(text);
        };
        Ask(
            request, [this] { Pop(); }, failed);
    }

    void DrawSubject(Graphics& g, int y) const override {
        if (type_ == TYPE_REFUSE) return Question::DrawSubject(g, y);
        TextLayout::Draw(g, WithName("<0>さん\nを削除しますか?", friend_), 30, y, 180, 28,
                         Rgb(55, 55, 55), LINE_SPACE, MIDDLE);
    }
};

}  // namespace

// TYPE_REFUSE and TYPE_REFUSE2 both end in the default, as would a type unknown here. Refuse gets
// the number because it behaves differently for the two.
Ref<FriendForm> FriendForm::MakeRequest(int type) {
    switch (type) {
        case TYPE_APPLY: return MakeRef<Apply>();
        case TYPE_APPLY_CONFIRM: return MakeRef<Applied>();
        case TYPE_APPROVE: return MakeRef<Approve>();
        case TYPE_APPROVE2: return MakeRef<Approved>();
        default: return MakeRef<Refuse>(type);
    }
}

}  // namespace vadrin::online
