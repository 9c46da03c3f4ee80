// The list of friends, from which all other screens are reached, and the page that explains it.
#include <algorithm>

#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/text/text_layout.h"
#include "game/online/friends/friend_form.h"
#include "game/online/friends/friend_look.h"
#include "game/online/tovan_text.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

using namespace friend_look;

namespace {

// Without a back key, select or a touch on the command is what closes the page.
class About final : public FriendForm {
public:
    About() : FriendForm(TYPE_ABOUT_FRIEND) {}

private:
    bool CanGoBack() const override { return false; }

    void Step() override {
        if (CheckSelect()) Pop();
    }

    void Paint(Graphics& g) override {
        const Frame frame = DrawFrame(g, 224, 173, "フレンドについて", {10, 5, 25});
        // The limit is filled in from FRIEND_MAX, the same number that sets how many rows the list
        // has.
        const std::string text = TovanText::LT(
            "全国に散らばるユーザーを<br>フレンドとして最大<0>人まで<br>登録できます。<br>"
            "フレンドの合計ﾌﾟﾚｲ時間に<br>よって起動時にボーナスが<br>入ります。IDを聞いて友達<br>"
            "に申請してみましょう。",
            friendData_.FRIEND_MAX);
        TextLayout::Draw(g, text, frame.left, frame.top, 204, 128, COLOR_BLACK, LINE_SPACE, MIDDLE);
        DrawSprite(g, frame.left + 17, frame.bottom - 5, RESFRIEND_SEB_TALK_ASSIST01R, frame_);
        DrawSprite(g, frame.right - 17, frame.bottom - 5, RESFRIEND_SEB_TALK_ASSIST00D, frame_);
        DrawCommand(g, "閉じる", CENTER, GetBoxFooterY(frame.bottom), COLOR_BLACK, true, 10, true);
        GameView::AddTouch(GameView::ID_DLGCMD,
                           TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    }
};

/// A row for every friend that the player may have, and two commands below them.
class List final : public FriendForm {
public:
    List() : FriendForm(TYPE_FRIEND_LIST) {}

private:
    static constexpr int FRIEND_LIST_MAX = 5;       // rows of a page
    // Stays 5 even on a shorter page. select_ is thus either a row below RowsOnPage() or FOOTER,
    // and the code that moves it has to skip what lies between.
    static constexpr int FOOTER = FRIEND_LIST_MAX;  // the cursor's place below them
    static constexpr int ROW_HEIGHT = 32;
    // MoveSideways swaps these with 1 - command_, so they must remain 0 and 1. Their touch values
    // are FOOTER plus the command.
    enum Command { EXPLAIN, INVITE };

    // ---- Rows

    int Pages() const { return (friendData_.FRIEND_MAX + FRIEND_LIST_MAX - 1) / FRIEND_LIST_MAX; }
    int RowsOnPage() const {
        // The last page may be short. With a FRIEND_MAX of 12, Pages() rounds up to (12 + 4) / 5 =
        // 3, and page 2 has min(5, 12 - 10) = 2 rows.
        return std::min(FRIEND_LIST_MAX, friendData_.FRIEND_MAX - page_ * FRIEND_LIST_MAX);
    }

    /// A friend, the first of those who apply, or nobody. Applications take a free row: the last, or
    /// the first of a list of several pages.
    const Friend* InRow(int row) const {
        // The pointer returned leads into the lists of friendData_ and holds only until they
        // change. Choose passes the friend on by value.
        const std::vector<Friend>& friends = friendData_.friendList_;
        int index = page_ * FRIEND_LIST_MAX + row;
        // When friends fill every row the application isn't shown, so it never hides a friend.
        if (!friendData_.applyList_.empty() && std::ssize(friends) < friendData_.FRIEND_MAX) {
            // On several pages the application has index 0 and the friends move down by one, so
            // index 3 shows friends[2]. On a single page it has the last index, behind which there
            // is nobody to move.
            const int application = Pages() > 1 ? 0 : friendData_.FRIEND_MAX - 1;
            if (index == application) return &friendData_.applyList_.front();
            if (index > application) --index;
        }
        return index < std::ssize(friends) ? &friends.at(index) : nullptr;
    }

    // ---- What it does

    void SetUp() override {
        // The text of the failure is ignored: the player gets the default dialog, and the list
        // doesn't stay open without its data.
        const auto close = [this](const std::string&) {
            Push(MakeErrorDialog());
            Pop();
        };
        // The empty `done` is needed, since a null one would mean that nothing is awaited. The
        // rows are read from friendData_ at each Paint, so there is nothing to do on success.
        Ask([this] { Fetch(); }, [] {}, close);
        // The explanation opens by itself on the first visit only. The flag is set before the page
        // is pushed, and the fetch begun above goes on behind it.
        int32_t& flags = friendData_.friSave_.ints[FriendData::FRISAVEI_FLAG];
        if (Check(flags, FriendData::FRISAVE_FLAG_ABOUT_FRIEND)) return;
        flags |= FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
        Push(Make(TYPE_ABOUT_FRIEND));
    }

    /// On the worker. The player's own minutes go out first, if they are news.
    void Fetch() {
        TovanBase::GetInstance()->Save();
        // Fetch runs on the worker, so it reads the shared numbers through OnMain, both in one
        // call so that they belong together.
        const auto [minute, sent] = OnMain([this] {
            return std::pair(Slot(FriendData::FRISAVEI_MINUTE_MY),
                             friendData_.previousUpdateMinute_);
        });
        if (minute != sent) {
            FriendData::CgiRegistFriend("", minute);
            // Noted only after the sending has returned. If that throws, the old value stays and
            // the next Fetch sends the minutes again.
            OnMain([this, now = minute] { friendData_.previousUpdateMinute_ = now; });
        }
        friendData_.RefreshFriendList();
    }

    int32_t Slot(int slot) const { return friendData_.friSave_.ints[slot]; }

    void Step() override {
        if (canvas_->CheckKeyPulse(Canvas::KEY_UP)) {
            // From the footer, min() leads to the last row that exists: with 2 rows, min(5, 2) - 1
            // = 1. From row 0 the cursor wraps to the footer.
            select_ = select_ == 0 ? FOOTER : std::min(select_, RowsOnPage()) - 1;
        } else if (canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
            // The last row of the page leads to the footer even if it isn't row 4, and the footer
            // leads back to row 0.
            select_ = select_ == FOOTER ? 0 : select_ + 1 < RowsOnPage() ? select_ + 1 : FOOTER;
        } else if (canvas_->CheckKeyPulse(Canvas::KEY_LEFT)) {
            MoveSideways(-1);
        } else if (canvas_->CheckKeyPulse(Canvas::KEY_RIGHT)) {
            MoveSideways(1);
        } else if (CheckSelect()) {
            Choose();
        } else if (CheckBack()) {
            Pop();
        }
    }

    void MoveSideways(int step) {
        if (select_ == FOOTER) {
            // With two commands either direction means the other one, so `step` doesn't matter
            // here.
            command_ = 1 - command_;
            return;
        }
        // Adding Pages() keeps the sum from going negative: with 3 pages, left from page 0 gives
        // (0 - 1 + 3) % 3 = 2. With one page the result stays 0.
        page_ = (page_ + step + Pages()) % Pages();
        // The new page may be shorter: from row 4 to a page of 2 rows the cursor lands on row 1.
        select_ = std::min(select_, RowsOnPage() - 1);
    }

    void Choose() {
        if (select_ == FOOTER && command_ == INVITE) {
            Invite();
        } else if (select_ == FOOTER) {
            Push(Make(TYPE_ABOUT_FRIEND));
        } else if (const Friend* other = InRow(select_)) {
            // A friend can be removed and an applicant approved; a row with nobody in it leads to
            // the search.
            Push(Make(other->state_ == Friend::STATE_FRIEND ? TYPE_REFUSE : TYPE_APPROVE, *other));
        } else {
            Push(Make(TYPE_SEARCH));
        }
    }

    /// The commands count on from the rows.
    void SetTouchValue(int32_t type, int32_t value) override {
        FriendForm::SetTouchValue(type, value);
        // The base has just put the raw value into select_. For a command that is 5 or 6, so it is
        // split here: 6 becomes FOOTER with INVITE.
        if ((type & GameView::VALUE_TYPE) != GameView::VALUE_SELECT || value < FOOTER) return;
        select_ = FOOTER;
        command_ = value - FOOTER;
    }

    // ---- The picture

    void Paint(Graphics& g) override {
        // A single page is passed on as -1 instead of 1.
        const int pages = Pages() > 1 ? Pages() : -1;
        const Frame frame = FrameOf(DrawWindow(g, 224, 224, Title(), 11, 2, 21, 0, page_, pages));
        const int y = frame.top + 5;
        const Pen pen(g, COLOR_BLUE, Pen::SMALL);
        pen.In(COLOR_BLACK).Left(TovanText::LT("前回起動時"), frame.left + 6, y);
        pen.Left(TovanText::LT("累計"), frame.left + 91, y);
        pen.Right(Time(Slot(FriendData::FRISAVEI_MINUTE_PREVIOUS)), frame.right - 5, y);
        for (int row = 0; row < RowsOnPage(); ++row) DrawRow(g, frame, row);
        for (int command : {EXPLAIN, INVITE}) {
            const bool chosen = select_ == FOOTER && command_ == command;
            const Box area = DrawCommand(g, command == EXPLAIN ? "ﾌﾚﾝﾄﾞ説明" : "IDを教える",
                                         frame.CommandX(command), GetBoxFooterY(frame.bottom),
                                         COLOR_BLACK, chosen, 10, chosen);
            AddChoice(g, area, GameView::VALUE_SELECT | (FOOTER + command), {20, 20, 10, 10});
        }
    }

    std::string Title() const {
        const int32_t minute = Slot(FriendData::FRISAVEI_MINUTE_MY);
        const std::string name = TovanText::Plain(friendData_.GetFriendName()) + '\b';
        // Tabs separate the values for <0>, <1> and <2>. 135 minutes give "2" and "15".
        return TovanText::LT("<0>  <1>時間 <2>分", name + '\t' + std::to_string(minute / 60) +
                                                       '\t' + std::to_string(minute % 60));
    }

    static std::string Time(int32_t minutes) { return WithTime("<0>時間<1>分", minutes); }

    void DrawRow(Graphics& g, const Frame& frame, int row) const {
        // The first 20 belong to the line of play times above; row 2 starts at frame.top + 84.
        const int y = frame.top + 20 + ROW_HEIGHT * row;
        const Box area{frame.left + 3, y, 196, ROW_HEIGHT};
        const Friend* other = InRow(row);
        FillRect2(g, area, Rgb(31, 80, 75), other ? COLOR_WHITE : Rgb(89, 167, 153));
        if (!other) {
            Pen(g, COLOR_WHITE).Center(TovanText::LT("フレンドを探す"), CENTER, y + 10);
        } else if (other->state_ == Friend::STATE_FRIEND) {
            DrawPlayer(g, frame, y + 10, *other, COLOR_RED);
        } else {
            DrawPlayer(g, frame, y + 2, *other, COLOR_BLACK);
            const Pen pen(g, COLOR_BLACK);
            pen.Left(TovanText::LT("から申請があります。"), frame.left + 10, y + 18);
            // Only the first applicant has a row, so the others are just counted: 3 applications
            // show 2 more.
            const int more = static_cast<int>(friendData_.applyList_.size()) - 1;
            if (more > 0) pen.Right(TovanText::LT("他<0>件", more), frame.right - 10, y + 18);
        }
        if (row == select_) DrawFinger(g, frame.left + 199, y + 14);
        // Rows touch one another, so there is no margin above or below, where it would reach into
        // the next row.
        AddChoice(g, area, GameView::VALUE_SELECT | row, {5, 5, 0, 0});
    }

    /// The name gets what the time leaves of the line.
    static void DrawPlayer(Graphics& g, const Frame& frame, int y, const Friend& other,
                           int32_t timeColor) {
        const int left = frame.left + 10, right = frame.right - 10;
        const std::string time = Time(other.minute_);
        // The time and the wording around the name are measured first, and 2 are kept as a gap. Of
        // a line of 180 where these take 90, the name gets 88 and is shortened to that.
        const int room = right - left - g.StringWidth(time + WithName("<0>さん", Friend())) - 2;
        Pen(g, COLOR_BLACK).Left(WithName("<0>さん", other, room), left, y);
        Pen(g, timeColor).Right(time, right, y);
    }

    int page_ = 0;
    int command_ = EXPLAIN;
};

}  // namespace

Ref<FriendForm> FriendForm::MakeList(int type) {
    // Make sends just two types here, so whatever isn't the explanation is the list.
    if (type == TYPE_ABOUT_FRIEND) return MakeRef<About>();
    return MakeRef<List>();
}

}  // namespace vadrin::online
