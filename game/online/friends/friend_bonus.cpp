// Tickets for what friends have played and for new friends: a banner offers them, a report pays.
#include <algorithm>

#include "framework/core/graph.h"
#include "framework/online/tovan_base.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/pass_over.h"
#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/online/friends/friend_form.h"
#include "game/online/friends/friend_look.h"
#include "game/online/tovan_text.h"
#include "game/screen/camera.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

using namespace friend_look;

namespace {

// Common ground of the offer and the report: which kind of bonus it is, saving, and the parts of
// the picture that both draw.
class Bonus : public FriendForm {
protected:
    using FriendForm::FriendForm;

    // Of the four bonus types the two for play time answer true; the two for new friends answer
    // false, and the texts, the numbers and the way of paying follow from that.
    bool IsForPlaying() const { return type_ == TYPE_PLAY_BONUS1 || type_ == TYPE_PLAY_BONUS2; }
    bool CanGoBack() const override { return false; }

    /// What can't be written now goes with the next save.
    static void SaveAll() {
        PassOver([] { TovanBase::GetInstance()->SaveAll(); });
    }

    void DimTheVillage(Graphics& g) const {
        // Without a save, or at low quality, the windows stand on an undimmed picture.
        if (!apdat_->save_ || apdat_->GetQualityLevel() == AppData::QUALITY_LOW) return;
        // Cancels the shift of the window's own origin while the scope lasts, so that the
        // rectangle is measured from the view's corner: with an origin of 30, a shift of -30 gives
        // 0.
        const OriginScope corner(g, -g.GetOriginFX(), -g.GetOriginFY());
        const RenderModeScope shade(g, Graphics::OP_ADD, 48, 207);
        g.FillRect(Camera::VIEW_X, Camera::VIEW_Y, view_->GetGameWidth() + 1,
                   view_->GetGameHeight() + 1, COLOR_BLACK);
    }

    /// A ticket, their number, and "GET", which stands `drop` lower than the ticket.
    static void DrawTickets(Graphics& g, int x, int y, int count, int drop) {
        // All is placed from the ticket: with x = 100 the number is centred on 128 and "GET"
        // stands at 139.
        DrawSprite(g, x, y, RESFRIEND_SEB_TICKET);
        friend_look::DrawNumImage(g, RESFRIEND_SEB_NUM_TICKET, count, x + 28, y + 3, 0,
                                  Graphics::ANCHOR_CENTER);
        DrawSprite(g, x + 39, y + drop, RESFRIEND_SEB_GET);
    }
};

/// Pays when it is closed.
class Report final : public Bonus {
public:
    Report(int type, int tickets) : Bonus(type), tickets_(tickets) {}

private:
    // Up to here the picture plays; from here on the prompt shows and a press closes the window.
    static constexpr int PLAY_BONUS2_END_FRAME = 50;

    void Step() override {
        if (frame_ == CHEER_FRAME) apdat_->PlaySe(AppData::RESSOUND_SND_SE01);
        if (frame_ < PLAY_BONUS2_END_FRAME) {
            // The first press merely jumps to the end of the picture, and the return below keeps
            // the same press from paying. It takes another one to close.
            if (CheckSelect()) frame_ = PLAY_BONUS2_END_FRAME;
            return;
        }
        AdvancePrompt();
        if (!CheckSelect()) return;
        friendData_.PlayBonus(tickets_);
        // Minutes need no such step, as the offer has cleared them before this window was pushed.
        // A new friend stays in the list until their report is closed, so one whose report has not
        // been reached is still due.
        if (!IsForPlaying()) {
            std::erase_if(friendData_.newFriendList_,
                          [this](const Friend& one) { return one.friendId_ == friend_.friendId_; });
        }
        // Comes after the friend is struck out, so that the record written no longer lists a bonus
        // that has been paid.
        SaveAll();
        Pop();
    }

    void Paint(Graphics& g) override {
        DimTheVillage(g);
        const Frame frame = DrawFrame(g, 214, 118, "報告", {6, 4, 7});
        DrawCheer(g, frame.left, frame.top, frame_);
        DrawTickets(g, frame.left + 14, frame.top + 15, tickets_, 3);
        DrawSparkle(g, frame.left + 22, frame.top + 23, frame_);
        const std::string heading = TovanText::LT("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽGET");
        // The heading begins at left + 120, or further left if it is too wide, so that it ends 5
        // short of the right side. With left 20, right 220 and a width of 110 it begins at 105
        // instead of 140.
        const int latest = frame.right - 5 - g.StringWidth(LF(Pen::SMALL), heading);
        Pen(g, COLOR_AQUA, Pen::SMALL)
            .Left(heading, std::min(frame.left + 120, latest), frame.top + 19);
        const std::string text =
            IsForPlaying()
                ? TovanText::LT("<co=0070FF>チケット<0>枚</co><br>入手できました。", tickets_)
                : WithName("<co=0,128,255><0></co>さんが<br>ﾌﾚﾝﾄﾞになりました!", friend_,
                           Jp() ? 74 : NAME_WIDTH);
        // The Japanese sentence about a new friend is the one that is set to the left; the others
        // are centred in the box.
        DrawUnrolling(g, text, {frame.left + 88, frame.top + 41, 120, 30},
                      Jp() && !IsForPlaying() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER,
                      frame_);
        if (frame_ >= PLAY_BONUS2_END_FRAME) {
            DrawPrompt(g, frame.outerRight - 17, frame.outerBottom - 14);
        }
        GameView::AddTouch(GameView::ID_DLGCMD);
    }

    // Fixed when the window is made. Working it out at payment would give 0 for play time, because
    // the minutes are cleared by then.
    const int tickets_;
};

/// A sash unrolls across the view, a title slides in, then a panel with the tickets.
class Offer final : public Bonus {
public:
    explicit Offer(int type) : Bonus(type) {}

private:
    // The stages follow 8 frames apart: the sash from 0, the title from 8, the panel from 16, and
    // from 24 the choice.
    static constexpr int TITLE_FRAME = 8, PANEL_FRAME = 16, PLAY_BONUS_END_FRAME = 24;
    // Must stay 0 and 1, as Step changes sides with 1 - select_.
    enum Answer { TAKE, NEXT_TIME };

    // A reference into the record itself: setting it to 0 changes what the next save writes.
    int32_t& UnpaidMinutes() const {
        return friendData_.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF];
    }

    void Step() override {
        // Keys are ignored until the choice is on the screen; DrawPanel shows it from the same
        // frame.
        if (frame_ < PLAY_BONUS_END_FRAME) return;
        if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) ||
            canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
            select_ = 1 - select_;
        } else if (CheckSelect()) {
            // Putting off leaves the minutes or the friends as they are. The flag just keeps
            // UpdatePlayTime from offering this kind again until InitializeData clears it.
            if (select_ == NEXT_TIME) {
                (IsForPlaying() ? friendData_.alreadyCheckPlayTimeBonus_
                                : friendData_.alreadyCheckNewFriendBonus_) = true;
            } else {
                IsForPlaying() ? TakeMinutes() : TakeNewFriends();
            }
            // Either answer ends the offer. The windows pushed before stay, and the first of them
            // comes next.
            Pop();
        }
    }

    /// The minutes are gone from the disk before anything is paid: never twice for the same ones.
    void TakeMinutes() {
        // Has to be made before the minutes are cleared, since MakeBonus works out the tickets at
        // that moment: 130 minutes at 40 a ticket give 3.
        const Ref<FriendForm> report = Make(TYPE_PLAY_BONUS2);  // of the tickets due now
        // The remainder goes too: of 130 minutes, 120 make the 3 tickets and the other 10 are
        // dropped, as is whatever lies above the maximum.
        UnpaidMinutes() = 0;
        SaveAll();
        Push(report);
    }

    /// Each window goes in just above this one, so they come in the order of their pushing.
    void TakeNewFriends() {
        for (const char* text : {"おめでとうございます!<br>新しい<co=60,100,200>フレンド</co>"
                                 "が登録されボーナスが入りました!",
                                 "一緒にプレイしていれば今後もボーナスが入っていきますよ!",
                                 "ちなみに<co=255,0,0>アプリは削除しないで</co>下さいね。"
                                 "削除するとフレンドが全部消えて戻せなくなってしまいます。"}) {
            Push(SubForm::MakeTalkForm(0, TovanText::LT(text), ""));
        }
        // The loop pushes reports but leaves the list alone; a report erases its friend later,
        // when it is closed, and by then nobody is walking the list.
        for (const Friend& one : friendData_.newFriendList_) {
            Push(Make(TYPE_NEW_FRIEND_BONUS2, one));
        }
    }

    // ---- The picture, from the view's left edge and around the line y

    void Paint(Graphics& g) override {
        DimTheVillage(g);
        const OriginScope edge(g, -g.GetOriginFX(), 0);
        const int y = (240 - g.GetOriginY()) / 2;
        DrawSash(g, y);
        if (frame_ >= TITLE_FRAME) DrawTitle(g, y);
        if (frame_ >= PANEL_FRAME) DrawPanel(g, y);
    }

    // From just outside the left edge to the middle. In a view 240 wide, the panel of 204 goes
    // from -204 to 18.
    int SlideIn(int width, int since) const {
        return Graph::Easing(-width, (view_->GetGameWidth() - width) / 2, 8, frame_ - since, 80);
    }

    void DrawSash(Graphics& g, int y) const {
        // The age stops at 8, so the sash keeps its full size afterwards. In a view 240 wide it
        // gains 45 in width and 13 in height a frame: 225 by 65 at age 5, and from age 6 on the
        // limits, 241 by 66.
        const int age = std::min(frame_, TITLE_FRAME), view = view_->GetGameWidth();
        const int width = std::min(view + 1, age * ((view - 60) / 4));
        const int height = std::min(age * 13, 66);
        const RenderModeScope silk(g, Graphics::OP_ADD, 192, 63);
        DrawBonusObi(g, {0, y - height / 2, width, height}, Rgb(241, 178, 50), Rgb(234, 215, 12),
                     Rgb(246, 222, 12));
    }

    void DrawTitle(Graphics& g, int y) const {
        constexpr int WIDTH = 153;
        const int x = SlideIn(WIDTH, TITLE_FRAME);
        FillRect3(g, {x, y - 39, WIDTH, 19}, Rgb(255, 210, 25), Rgb(255, 224, 72),
                  Rgb(255, 250, 226));
        const std::string title =
            IsForPlaying()
                ? TovanText::LT("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ(<0>分毎)", friendData_.PLAY_BONUS_INTERVAL_MINUTE)
                : TovanText::LT("ﾌﾚﾝﾄﾞﾎﾞｰﾅｽ");
        // The title with the interval is longer, hence the small letters.
        Pen(g, COLOR_BLACK, IsForPlaying() ? Pen::SMALL : "")
            .Center(title, x + WIDTH / 2, y - 36, WIDTH - 8);
    }

    void DrawPanel(Graphics& g, int y) const {
        constexpr int WIDTH = 204;
        const int x = SlideIn(WIDTH, PANEL_FRAME);
        FillRect2(g, {x, y - 16, WIDTH, 54}, Rgb(7, 56, 158), Rgb(206, 217, 152));
        DrawGradation(g, {x + 2, y - 14, 200, 50}, Rgb(114, 142, 176), Rgb(80, 86, 155));
        DrawAssistants(g, x, y);
        IsForPlaying() ? DrawMinutes(g, x, y) : DrawNewFriends(g, x, y);
        if (frame_ < PLAY_BONUS_END_FRAME) return;
        DrawChoice(g, "受け取る", x + 67, y + 21, TAKE, COLOR_WHITE, {20, 10, 15, 15});
        DrawChoice(g, "また次回", x + 139, y + 21, NEXT_TIME, COLOR_WHITE, {10, 20, 15, 15});
    }

    /// They talk while the panel slides, and clap once it stands.
    void DrawAssistants(Graphics& g, int x, int y) const {
        // The same area as the gradation. The assistants are placed at y + 41 while this area ends
        // at y + 36, so the clip keeps them inside the rim.
        const ClipScope clip(g, x + 2, y - 14, 200, 50);
        const bool claps = frame_ >= PLAY_BONUS_END_FRAME;
        // Clapping counts from its own beginning: frame 30 of the window is frame 6 of the
        // clapping.
        const int frame = claps ? frame_ - PLAY_BONUS_END_FRAME : frame_;
        DrawSprite(g, x + 16, y + 41,
                   claps ? RESFRIEND_SEB_CLAP_ASSIST01R : RESFRIEND_SEB_TALK_ASSIST01R, frame);
        DrawSprite(g, x + 190, y + 41,
                   claps ? RESFRIEND_SEB_CLAP_ASSIST00D : RESFRIEND_SEB_TALK_ASSIST00D, frame);
    }

    void DrawMinutes(Graphics& g, int x, int y) const {
        // Tells all the unpaid minutes, even those that the tickets below leave out by rounding or
        // by the maximum.
        const std::string text = WithTime(
            "ﾌﾚﾝﾄﾞから <co=254,233,1><0></co>時間<co=254,233,1><1></co>分 取得", UnpaidMinutes());
        TextLayout::Draw(LF(Pen::SMALL), g, text, x + 102, y - 11, COLOR_WHITE,
                         Graphics::ANCHOR_CENTER);
        const int tickets = friendData_.GetPlayBonus();
        DrawTickets(g, x + 59, y + 2, tickets, 2);
        // With 40 minutes a ticket and 20 at most, the note appears from 800 minutes on.
        if (tickets < friendData_.PLAY_BONUS_MAX) return;
        Pen(g, COLOR_WHITE, Pen::SMALL).Left(TovanText::LT("(最大)"), x + 133, y + 5);
    }

    void DrawNewFriends(Graphics& g, int x, int y) const {
        const int count = static_cast<int>(friendData_.newFriendList_.size());
        TextLayout::Draw(g, TovanText::LT("フレンドが<co=254,233,1><0>人</co>増えました!", count),
                         x + 102, y - 11, COLOR_WHITE, Graphics::ANCHOR_CENTER);
        // The sum for all of them, 21 for three friends at 7 each, although each report pays its
        // own 7.
        DrawTickets(g, x + 59, y + 2, friendData_.PLAY_NEW_FRIEND_BONUS * count, 2);
    }
};

}  // namespace

// A report gets its number of tickets here. Whatever type is not a report becomes an offer, so
// callers should pass bonus types and no others.
Ref<FriendForm> FriendForm::MakeBonus(int type) {
    const FriendData& friends = *MyFriend::GetInstance();
    switch (type) {
        case TYPE_PLAY_BONUS2: return MakeRef<Report>(type, friends.GetPlayBonus());
        case TYPE_NEW_FRIEND_BONUS2: return MakeRef<Report>(type, friends.PLAY_NEW_FRIEND_BONUS);
        default: return MakeRef<Offer>(type);
    }
}

}  // namespace vadrin::online
