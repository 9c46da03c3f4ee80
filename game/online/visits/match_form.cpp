/*
 * Lets the player choose a village to visit, or shows the ranking, depending on the type given at
 * construction. Each request goes through ThreadStart: the server is asked on a worker, and the
 * function which that returns puts the result into the form. Update collects the outcome once a
 * frame and leaves keys alone while a request runs. Keys and touches move the same cursor, select_
 * for the row and command_ within the last row, and the drawing reads it back.
 */
#include "game/online/visits/match_form.h"

#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/online/tovan_base.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/pass_over.h"
#include "game/menus/sub_form.h"
#include "game/online/connect_form.h"
#include "game/online/foreign_game.h"
#include "game/online/tovan_text.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/pen.h"
#include "game/toolkit/plates.h"
#include "game/toolkit/rows.h"

namespace vadrin::online {

namespace {

using villages::TOPRANK_MAX, villages::USER_MAX;

constexpr int WINDOW_WIDTH = 226, WINDOW_HEIGHT = 220;
// An offer's frame is 50 high, so a step of 51 leaves one pixel between two of them.
constexpr int OFFER_HEIGHT = 51, RANK_HEIGHT = 21;

/// Another player's words: no wider than their place, and not translated.
std::string Fitted(const std::string& text, int width) {
    // The mark is added after the shortening, which could otherwise cut it off.
    return toolkit::Shorten(text, width) + '\b';
}

/// Ending at x, in letters as small as it takes to fit the width.
void DrawFortune(Graphics& g, int64_t money, int x, int y, int width) {
    constexpr int LARGEST = 12, SMALLEST = 6;
    const std::string text = MyFormBase::YEN(money);
    // Measured before FontScope changes the letters. A text of 90 for a width of 60 gets 12 * 60 /
    // 90 = 8, and is then drawn (12 - 8) / 2 = 2 lower to stay in the middle of its line. Below 6
    // it shrinks no further, so a very long one can still run over.
    const int size = std::clamp(LARGEST * width / g.StringWidth(text), SMALLEST, LARGEST);
    const FontScope font(g, size);
    Pen(g, Pen::VALUE).Right(text, x, y + (LARGEST - size) / 2);
}

}  // namespace

// ---- Requests

void MatchForm::ThreadStart(std::function<Job::Then()> request) {
    // Copied here, so that the worker does not read upload_ itself. During a visit nothing is
    // sent, and the picture waits for a later request.
    const std::optional<Bytes> thumbnail = apdat_->visiting_ ? std::nullopt : upload_;
    job_.ThreadStart([thumbnail, request] {
        TovanBase& client = *TovanBase::GetInstance();
        if (!client.IsLogin()) client.ConnectLogin(true, false);
        if (thumbnail) {
            villages::Upload(*thumbnail);
            // Reached only when Upload has not thrown; after a failure the picture is kept and
            // goes with the next request.
            OnMain([] { upload_.reset(); });
        }
        return request();
    });
}

void MatchForm::Refresh() {
    ThreadStart([this]() -> Job::Then {
        // The pictures are loaded into a copy, which replaces the shown list only when it is
        // complete. If one fails to load by throwing, the old list stays.
        return [this, offers = villages::Match()] {
            UserRecords list = offers;
            for (UserRecord& village : list) village.image_ = Image::Load(village.thumbnail_);
            userList_ = std::move(list);
        };
    });
}

void MatchForm::FetchRanking() {
    ThreadStart(
        [this]() -> Job::Then { return [this, ranks = villages::Rank()] { rankList_ = ranks; }; });
}

void MatchForm::Visit(const UserRecord& village) {
    if (!MayLeaveVillage()) return void(Push("里の出来事が終わるまで<br>お待ちください"));
    // The two numbers are copied because the village is a reference into userList_, which must not
    // be relied on from the worker.
    ThreadStart([this, friendId = village.friendId_, number = village.number_]() -> Job::Then {
        return [this, save = villages::Download(friendId, number)] {
            // The form closes only after the village has been entered; if that throws, it stays
            // open.
            villages::Enter(save);
            Pop();
        };
    });
}

// ---- A frame

bool MatchForm::Init() {
    MyFormBase::Init();
    // Only the ranking is fetched on opening. The list of villages stays empty until the player
    // chooses to refresh it.
    if (type_ == TYPE_RANKING) FetchRanking();
    ShowSoftLabels();
    return true;
}

bool MatchForm::Update() {
    MyFormBase::Update();
    untilActiveHide_ = false;
    // Holding the old village keeps it alive across Collect, so the comparison below cannot
    // mistake a new one at the same address for it.
    const Ref<GameForm> village = apdat_->frmGame_;
    const Job::State state = job_.Collect();
    if (state == Job::THSTATE_RUN) return true;
    if (apdat_->frmGame_ != village) ShowNewVillage(*this, state == Job::THSTATE_SUCCESS);
    // A ranking without data has nothing to show and closes after the message. The list stays, and
    // the player can try again.
    if (state == Job::THSTATE_FAILURE) {
        Push(job_.GetError());
        if (type_ == TYPE_RANKING) Pop();
    }
    // The steps above may have closed this form or put another over it.
    if (!Active() || !IsAlive()) return true;

    loopCounter_ = Next(loopCounter_);
    for (const int finger : {AppData::RESCOM_SEB_FINGER_L, AppData::RESCOM_SEB_FINGER_R})
        apdat_->resCom_->seb[finger]->Frame();
    Key();
    // Key can push a form or close this one, and the labels are then no longer this form's to set.
    if (Active()) ShowSoftLabels();
    return true;
}

void MatchForm::Key() {
    // The villages and one row for both commands. With three villages that makes 4 rows: up from
    // row 0 leads to (0 + 4 - 1) % 4 = 3, the commands, and down from there to 0 again.
    constexpr int ROWS = COMMAND_ROW + 1;
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
    if (type_ != TYPE_MATCHING || !IsAlive()) return;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + ROWS - 1) % ROWS;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + 1) % ROWS;
    if (select_ == COMMAND_ROW && canvas_->CheckKeyRepeat(Canvas::KEY_LEFT | Canvas::KEY_RIGHT))
        command_ = command_ == COMMAND_REFRESH ? COMMAND_RANKING : COMMAND_REFRESH;
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    if (select_ != COMMAND_ROW) {
        // The cursor may stand on a vacant place, where selecting does nothing.
        if (select_ < std::ssize(userList_)) Visit(userList_.at(select_));
    } else if (command_ == COMMAND_RANKING) {
        Push(MakeRef<MatchForm>(TYPE_RANKING));
    } else {
        Refresh();
    }
}

void MatchForm::ShowSoftLabels() {
    SetSoftLabel(AppData::SOFT_NONE, job_.IsBusy() ? AppData::SOFT_NONE : AppData::SOFT_MODORU);
}

TouchValue MatchForm::GetTouchValue(int32_t type, int32_t index) {
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_SELMENU) return command_;
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_SELECT) return select_;
    return MyFormBase::GetTouchValue(type, index);
}

void MatchForm::SetTouchValue(int32_t type, int32_t value) {
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_SELMENU: command_ = value; break;
        case GameView::VALUE_SELECT: select_ = value; break;
        default: MyFormBase::SetTouchValue(type, value);
    }
}

// ---- The picture

void MatchForm::Draw(Graphics& g) {
    constexpr int BELOW_THE_BAR = 13;
    MyFormBase::Draw(g);
    if (untilActiveHide_ || !Active()) return;
    // Once set it stays set. A ranking thus shows no empty window during its first fetch, while a
    // list being refreshed remains visible.
    shown_ |= !job_.IsBusy();
    if (shown_) {
        const bool overVillage = formMan_->GetDownForm()->GetId() == AppData::FORMID_GAME;
        const int room = view_->GetGameHeight() - 240;
        // Over the village the window moves down by up to 13. At a game height of 320 the full 13
        // fit; at 240 it is (240 - 220) / 2 - 1 = 9, which leaves a pixel below a centred window.
        const int down =
            overVillage ? std::min(BELOW_THE_BAR, (room + 240 - WINDOW_HEIGHT) / 2 - 1) : 0;
        const OriginScope middle(g, (view_->GetGameWidth() - 240) / 2, room / 2 + down);
        PassOver([&] { type_ == TYPE_MATCHING ? DrawList(g) : DrawRanking(g); });
    }
    if (job_.IsBusy()) ConnectForm::DrawConnect(g);
}

void MatchForm::DrawList(Graphics& g) {
    const Window wnd = DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, "全国の里", 8, 24, 21, 0);
    Pen(g, Pen::LABEL).Center("訪問する里を選びましょう", 120, GetBoxHeaderY(wnd[WNDRET_BOX_TOP]));
    toolkit::FillRect3(g,
                       {wnd[WNDRET_BOX_LEFT], wnd[WNDRET_BOX_TOP] + 2, wnd[WNDRET_BOX_WIDTH] - 1,
                        USER_MAX * OFFER_HEIGHT + 3},
                       Rgb(51, 25, 18), Rgb(108, 57, 46), Rgb(168, 95, 80));
    for (int row = 0; row < USER_MAX; ++row) DrawOffer(g, wnd, row);
    DrawCommands(g, GetBoxFooterY(wnd[WNDRET_BOX_BOTTOM]));
}

void MatchForm::DrawOffer(Graphics& g, const Window& wnd, int row) {
    constexpr int32_t EDGE = Rgb(131, 68, 55), VACANT = Rgb(238, 206, 149),
                      PAPER = Rgb(254, 242, 222);
    constexpr int SIZE = 48;
    const int left = wnd[WNDRET_BOX_LEFT], right = wnd[WNDRET_BOX_RIGHT];
    // The three lines of text stand at y - 32, y - 16 and y, and everything else in the offer is
    // placed from y, too.
    const int y = wnd[WNDRET_BOX_TOP] + 39 + OFFER_HEIGHT * row;  // of its last line
    const bool isOffered = row < std::ssize(userList_);
    toolkit::FillRect2(g, {left + 2, y - 35, SIZE + 2, SIZE + 2}, EDGE, VACANT);
    toolkit::FillRect2(g, {left + 53, y - 35, right - left - 55, SIZE + 2}, EDGE,
                       isOffered ? PAPER : VACANT);
    if (isOffered) {
        const UserRecord& village = userList_.at(row);
        const Ptr<Image> picture = village.image_;
        g.DrawScaledImage(picture, left + 3, y - 34, SIZE, SIZE, 0, 0, picture->GetWidth(),
                          picture->GetHeight());
        const Pen label(g, Pen::LABEL), value(g, Pen::VALUE);
        const std::string country = Fitted(village.country_, 20);
        const std::string name = Fitted(village.name_, 48);
        // The country gets at least 15, so names before short countries end at the same place; one
        // 20 wide takes 22.
        const int nameRight = right - 14 - std::max(15, g.StringWidth(country) + 2);
        // The village's name has what is left between its start at left + 63 and the player's
        // name, less a gap of 3.
        label.Left(Fitted(village.villageName_, nameRight - g.StringWidth(name) - left - 66),
                   left + 63, y - 32);
        value.Right(name, nameRight, y - 32);
        value.In(Rgb(60, 200, 100)).Right(country, right - 14, y - 32);
        // Year and month count from 0, so both are raised by one for display.
        const std::string date = TovanText::LT(
            "<0>年<1>月", Format(village.year_ + 1, 2) + "\t" + Format(village.month_ + 1, 2));
        value.Left(date, left + 63, y - 16);
        // The 80 are the margins of 63 and 14 and a gap of 3 after the date.
        DrawFortune(g, village.money_, right - 14, y - 16, right - left - 80 - g.StringWidth(date));
        label.Left("訪問者", left + 63, y);
        value.Right(TovanText::LT("<0> 人", village.visitor_), right - 14, y);
    }
    // While a request runs there are neither touch areas nor a finger, as Update takes no keys
    // then either.
    if (job_.IsBusy()) return;
    if (isOffered) {
        GameView::AddTouch(g, GameView::ID_LIST, left, y - 37, wnd[WNDRET_BOX_WIDTH], 54,
                           GameView::VALUE_SELECT | row,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
    }
    if (row == select_)
        apdat_->resCom_->DrawSeb(g, wnd[WNDRET_RIGHT] - 12, y - 27, AppData::RESCOM_SEB_FINGER_L);
}

void MatchForm::DrawCommands(Graphics& g, int y) {
    constexpr const char* COMMANDS[] = {"リストを更新", "ランキング"};
    for (const int command : {COMMAND_REFRESH, COMMAND_RANKING}) {
        const bool active = select_ == COMMAND_ROW && command_ == command && !job_.IsBusy();
        g.SetColor(Pen::VALUE);
        // The centres, 65 and 175, lie evenly on both sides of 120, the middle of the 240 wide
        // picture.
        const auto [left, top, width, height] =
            DrawCommand(g, COMMANDS[command], 65 + 110 * command, y, Graphics::ANCHOR_CENTER,
                        active, 1, active, this, loopCounter_);
        if (job_.IsBusy()) continue;
        // One touch sets two values, the row and the command in it, just as the keys would have
        // left them.
        GameView::AddTouch(g, GameView::ID_DLGCMD, left, top, width, height,
                           GameView::VALUE_SELECT | COMMAND_ROW,
                           TouchOption::Create()->ExtendValues(GameView::VALUE_SELMENU | command));
    }
}

void MatchForm::DrawRanking(Graphics& g) {
    const Window wnd =
        DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, "訪問者ランキング", 8, 24, 21, WNDFLAG_BOX);
    const int left = wnd[WNDRET_BOX_LEFT], right = wnd[WNDRET_BOX_RIGHT], top = wnd[WNDRET_BOX_TOP];
    const Pen label(g, Pen::LABEL), value(g, Pen::VALUE);
    label.Left(TovanText::LT("人気の里TOP<0>", TOPRANK_MAX), left + 10, GetBoxHeaderY(top));
    label.Center("里長", left + 143, GetBoxHeaderY(top));
    label.Right("訪問者", right - 5, GetBoxHeaderY(top));

    const auto& [best, own] = rankList_;
    for (int row = 0; row < TOPRANK_MAX; ++row) {
        const int y = top + 11 + RANK_HEIGHT * row;
        toolkit::DrawLine(g, left + 9, y + 12, right - 10, y + 12, Rgb(206, 187, 153));
        // The lines are drawn for all places, even when fewer villages have come.
        if (row >= std::ssize(best)) continue;
        const UserRecord& village = best[row];
        // Villages with equal rank show it once: 1, 2, 2, 4 leaves the third row without a number.
        if (row == 0 || village.rank_ != best[row - 1].rank_)
            label.Left(TovanText::LT("<0>位", village.rank_), left + 10, y);
        value.Center(Fitted(village.villageName_, 84), left + 76, y);
        const std::string visitors = TovanText::LT("<0>人", village.visitor_);
        // The room from the name's centre to the number of visitors. A centred name spreads both
        // ways, so it may be twice as wide: 20 beside it allow 40, and from 24 on the limit of 48
        // holds.
        const int beside = right - 10 - g.StringWidth(visitors) - (left + 143);
        label.Center(Fitted(village.name_, std::min(48, 2 * beside)), left + 143, y);
        value.Right(visitors, right - 10, y);
    }
    // Empty until a ranking has come, and also when that has no entry for the player.
    if (own.empty()) return;
    g.DrawString2(
        TovanText::LT(
            "貴方の里は <co=60,100,200><0>人</co>に訪問され <co=60,100,200><1>位</co>です",
            Comma(own[0].visitor_) + "\t" + std::to_string(own[0].rank_)),
        120, GetBoxFooterY(wnd[WNDRET_BOX_BOTTOM]), Graphics::ANCHOR_CENTER, Graphics::BLACK);
}

}  // namespace vadrin::online
