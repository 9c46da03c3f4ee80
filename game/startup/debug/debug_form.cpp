/*
 * Runs a scrolling menu of test rows, plus full-screen check pages. Init builds rows_ from the Add
 * methods; a row carries its own functions for being selected, being changed and giving its value.
 * UpdateList calls those of the selected row, and DrawList prints all that fit. Outside the main
 * state, Update and Draw hand over to the page that state_ picks from pages_. Init also remembers
 * what the characters wear, and Finish puts it back.
 */
#include "game/startup/debug/debug_form.h"

#include <algorithm>
#include <limits>

#include "framework/core/config.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/sub_form.h"
#include "game/startup/debug/figure_checks.h"
#include "game/startup/debug/motion_viewer.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/balloons.h"

namespace vadrin::form {

namespace {

constexpr int ROW_HEIGHT = 14, COLUMN = 240;
// Counted in drawn frames of the list, since DrawList does the counting down.
constexpr int STATUS_FRAMES = 20;

}  // namespace

DebugForm::DebugForm() : MyFormBase(AppData::FORMID_DEBUG) {}
DebugForm::~DebugForm() = default;

bool DebugForm::Init() {
    MyFormBase::Init();
    // Stored by character id, which is how Finish looks the characters up again.
    charaEquipBackup_ = Ints2(apdat_->characters_.Length());
    for (const Character& chara : apdat_->characters_) charaEquipBackup_[chara.id_] = chara.equip_;
    talks_ = ListTalks();
    viewer_ = MakeRef<MotionViewer>();
    // The order must match the STATE_ numbers, because ChangeState, Update and Draw index by
    // state. The main list has no page.
    pages_ = {nullptr, MakeCharaCheck(), MakeBodyCheck(), viewer_};

    // Without this, a second Init would append the whole menu again.
    rows_.clear();
    AddCalendarRows();
    AddFigureRows();
    AddShortCuts();
    AddTextRows();
    AddLastRows();
    fukidashi_ = 0;
    ChangeState(STATE_MAIN);
    return true;
}

bool DebugForm::Finish() {
    MyFormBase::Finish();
    for (int id = 0; id < static_cast<int>(charaEquipBackup_.size()); ++id) {
        const Ptr<Character> chara = apdat_->characters_[id];
        // Characters whose equipment is unchanged are skipped, so render info is worked out again
        // only where something is put back.
        if (!chara || chara->equip_ == charaEquipBackup_[id]) continue;
        chara->equip_ = charaEquipBackup_[id];
        chara->UpdateRenderInfo();
    }
    apdat_->notices_.ClearPopupMessages();  // a short cut leaves hundreds
    return true;
}

// ---- The rows

void DebugForm::AddCalendarRows() {
    constexpr int MONEY_STEP = 10000, LAST_MONTH = 11;
    // Looks the slot up on each call, so the row keeps no reference into the save.
    auto money = [this]() -> int64_t& { return apdat_->save_->lngs[AppData::SAVEL_MONEY]; };
    rows_.push_back({.label = "資金",
                     .change =
                         [money](int step) {
                             money() += step * MONEY_STEP;
                             // The floor applies only when going down: 5000 less one step would be
                             // -5000 and becomes 0.
                             if (step < 0) money() = std::max<int64_t>(money(), 0);
                         },
                     .value = [money] { return YEN(money()); }});
    // The save counts years and months from 0, so year 0 is shown as 1 and month 11 as 12.
    AddCounter("年", AppData::SAVEI_YEAR, 0, std::numeric_limits<int>::max(),
               [](int year) { return LT("<0> 年", year + 1); });
    AddCounter("月", AppData::SAVEI_MONTH, 0, LAST_MONTH,
               [](int month) { return LT("<0> 月", month + 1); });
    rows_.push_back({"フラグALL", [this] {
                         short_cuts::SetAllFlags();
                         ShowText("フラグALL");
                     }});
}

void DebugForm::AddFigureRows() {
    constexpr int LAST_LEVEL = 99;
    if (Config::PTW) {
        AddCounter("演習場Lv", AppData::SAVEI_IMPERIAL_LEVEL, 1, LAST_LEVEL,
                   [](int level) { return std::to_string(level); });
        rows_.push_back({"動物の出現", short_cuts::CallBands});
    } else {
        rows_.push_back({"ｷｬﾗｸﾀ確認", [this] { ChangeState(STATE_CHARA); }});
        rows_.push_back({"　組み合わせ確認", [this] { ChangeState(STATE_BODY); }});
    }
}

void DebugForm::AddShortCuts() {
    using namespace short_cuts;
    constexpr std::pair<const char*, void (*)()> SHORT_CUTS[] = {
        {"ｷｬﾗｸﾀALL", FindAllCharacters},     {"建築ALL", FindAllModels},
        {"ｱｲﾃﾑALL", CompleteAllItems},       {"勢力ALL", ConquerAllLords},
        {"領地ALL", OpenAllTerritories},     {"演習場ON", CallImperialLord},
        {"導入すっ飛ばし", SkipIntroduction}};
    for (const auto& shortCut : SHORT_CUTS) {
        // Captures the pair by value, because the row outlives the local array. The label doubles
        // as the status text.
        rows_.push_back({shortCut.first, [this, shortCut] {
                             shortCut.second();
                             ShowText(shortCut.first);
                         }});
    }
    rows_.push_back({"ｱｸｼｮﾝ確認", [this] { ChangeState(STATE_ACTION); }});
}

void DebugForm::AddTextRows() {
    if (!Config::PTW) {
        rows_.push_back(
            {.label = "ﾌｷﾀﾞｼ確認",
             .change = [this](int step) { Cycle(fukidashi_, AppData::FUKIDASHI_END, step); },
             .value =
                 [this] {
                     return std::to_string(fukidashi_) + "/" +
                            std::to_string(AppData::FUKIDASHI_END);
                 },
             .showsBalloon = true});
    }
    AddTextRow("会話 確認", confirm_[0], static_cast<int>(talks_.size()),
               [this](int i) { return SubForm::MakeTalkForm(talks_.at(i).text_, ""); });
    AddTextRow("記事 確認", confirm_[1], static_cast<int>(apdat_->newsTitles_.size()),
               [](int i) { return SubForm::MakeNews(i, ""); });
    AddTextRow("ｲﾍﾞﾝﾄﾒｯｾｰｼﾞ 確認", confirm_[2], static_cast<int>(apdat_->eventMsgs_.size()),
               [this](int i) { return SubForm::MakeEvent(apdat_->eventMsgs_[i], ""); });
}

/// These close the menu.
void DebugForm::AddLastRows() {
    rows_.push_back({"タイトル画面へ", [this] { formMan_->ChangeCurrentForm(apdat_->frmTitle_); }});
    rows_.push_back({"研究ALL", [this] {
                         Push("研究ALL");
                         short_cuts::FindAllItems();
                         Pop();
                     }});
    rows_.push_back({"弓兵説明ｲﾍﾞﾝﾄ", [this] {
                         short_cuts::ExplainArchers();
                         Push("400フレーム後に\nイベントが発生します");
                         Pop();
                     }});
}

/// A number of the game's save.
void DebugForm::AddCounter(const std::string& label, int slot, int least, int most,
                           std::function<std::string(int)> text) {
    rows_.push_back({.label = label,
                     .change =
                         [=, this](int step) {
                             // Stops at the limits instead of wrapping: month 11 plus one step
                             // stays 11.
                             int& value = apdat_->save_->ints[slot];
                             value = std::clamp(value + step, least, most);
                         },
                     .value = [=, this] { return text(apdat_->save_->ints[slot]); }});
}

void DebugForm::AddTextRow(const std::string& label, int& position, int count,
                           std::function<Ref<SubForm>(int)> open) {
    // The position outlives the rows, so it may point past the end when the list is shorter at the
    // next Init. An empty list leaves it at 0, and selecting the row then does nothing.
    if (position >= count) position = 0;
    // Holds position by reference, so the caller must pass something that lives as long as the
    // rows, such as a member. The count is a copy taken when the row was built; the list must not
    // shrink while the menu is in use.
    rows_.push_back({label,
                     [this, &position, count, open] {
                         if (count > 0) Push(open(position));
                     },
                     [&position, count](int step) { Cycle(position, count, step); },
                     [&position, count] { return Position(position, count); }});
}

std::vector<std::array<std::string, 2>> DebugForm::GetText() const {
    std::vector<std::array<std::string, 2>> texts;
    // Rows without a value get an empty text, so that the result keeps one entry for each row and
    // DrawList can use the same index for both.
    for (const Row& row : rows_) texts.push_back({row.label, row.value ? row.value() : ""});
    return texts;
}

void DebugForm::ShowText(const std::string& str) {
    text_ = str;
    wait_ = STATUS_FRAMES;
}

// ---- A frame

void DebugForm::ChangeState(int state) {
    if (const Ref<DebugPage>& page = pages_[state]) {
        // Leaves before anything is changed, so the menu stays where it is when a page has nothing
        // to show.
        if (Config::DEBUGWINDOW_LITE || page->IsEmpty()) return;
        page->Open();
    }
    state_ = state;
    ShowSoftLabels();
}

void DebugForm::ShowSoftLabels() {
    SetSoftLabel(state_ == STATE_ACTION ? AppData::SOFT_SYOUSAI : AppData::SOFT_NONE,
                 AppData::SOFT_MODORU);
}

bool DebugForm::Update() {
    MyFormBase::Update();
    // This counter lives in the save, not in the form, so it is the save's own number that moves
    // on here.
    int& flicker = apdat_->save_->ints[AppData::SAVEI_TORCH_FIRE_FRAME];
    flicker = Next(flicker);
    if (state_ == STATE_MAIN) {
        UpdateList();
    } else {
        pages_[state_]->Update();
        if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) ChangeState(STATE_MAIN);
    }
    // Checked after the update, because a row may just have opened a window or left this form.
    if (Active()) ShowSoftLabels();  // a short cut may have brought those of the village
    return true;
}

void DebugForm::UpdateList() {
    const Row& row = rows_.at(select_);
    // Returns at once, so cursor and scroll stay put in the frame in which a row may have opened a
    // page or left the menu.
    if (row.select && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return row.select();
    // Runs before the cursor moves, so the change goes to the row that was selected when the frame
    // began.
    if (const int step = KeyStep(); step != 0 && row.change) row.change(step);

    Cycle(select_, CountRows(), KeyStep(Canvas::KEY_UP, Canvas::KEY_DOWN));
    const int visible = CountVisibleRows();
    // Scrolls just far enough to keep the cursor in view. With 10 visible rows and row 12
    // selected, a scroll of 0 becomes 3, which shows rows 3 to 12; with row 2 selected, a scroll
    // of 5 drops to 2.
    scrollValue_ = std::min(std::max(scrollValue_, select_ - visible + 1), select_);
    // Keeps the last page full: 15 rows with 10 visible scroll to 5 at most, and a list that fits
    // stays at 0.
    scrollValue_ = std::min(scrollValue_, std::max(0, CountRows() - visible));
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
}

int DebugForm::CountVisibleRows() const {
    // Sets aside one row's height: 240 pixels give 226 / 14 = 16 rows. A window lower than one row
    // gives 0 instead of a negative count.
    return std::max(0, (view_->GetGameHeight() - ROW_HEIGHT) / ROW_HEIGHT);
}

void DebugForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int width = view_->GetGameWidth();
    g.FillRect(0, 0, width + 1, view_->GetGameHeight() + 1, Graphics::BLACK);
    const OriginScope middle(g, (width - COLUMN) / 2, 0);
    state_ == STATE_MAIN ? DrawList(g) : pages_[state_]->Draw(g);
}

void DebugForm::DrawList(Graphics& g) {
    const int height = view_->GetGameHeight(), visible = CountVisibleRows();
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, COLUMN - 8, 1, 3, height - 16,
                       GameView::VALUE_SCROLL,
                       TouchOption::Create({CountRows(), visible, GameView::VALUE_SELECT}));
    // Fetched anew on each draw, so changed values show at once.
    const auto texts = GetText();
    g.SetColor(Graphics::WHITE);
    for (int i = scrollValue_; i < std::min(scrollValue_ + visible, CountRows()); ++i) {
        const int y = 10 + ROW_HEIGHT * (i - scrollValue_);
        g.DrawString(texts.at(i)[0], 20, y);
        g.DrawString(texts.at(i)[1], 120, y);
        if (i == select_) g.DrawString("○", 5, y);
        // Type and row share one number; GetTouchValue and SetTouchValue mask with VALUE_TYPE to
        // get the type back.
        GameView::AddTouch(g, GameView::ID_SLIST, 0, y - 2, COLUMN, 16, GameView::VALUE_SELECT | i);
        if (rows_.at(i).showsBalloon) {
            DrawFukidashiOrigin(g, 188, y + 17, fukidashi_, draw_);
            DrawFukidashi(g, 188, y, fukidashi_, draw_);
        }
    }
    if (wait_ == 0) return;
    --wait_;
    // Painted after the rows, so that the message covers whatever lies at the bottom edge.
    g.FillRect(0, height - ROW_HEIGHT, COLUMN - 10, ROW_HEIGHT,
               Graphics::BLACK);  // over the last row
    g.DrawString(text_, 2, height - ROW_HEIGHT, Graphics::TEXT_ANCHOR,
                 Graphics::GetColorOfRGB(0, 255, 255));
}

// ---- Values that touches read and write

TouchValue DebugForm::GetTouchValue(int32_t type, int32_t index) {
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_SELECT: return select_;
        case GameView::VALUE_SCROLL: return scrollValue_;
        default: return MyFormBase::GetTouchValue(type, index);
    }
}

void DebugForm::SetTouchValue(int32_t type, int32_t value) {
    switch (type & GameView::VALUE_TYPE) {
        // Kept within the rows, because UpdateList reads rows_.at(select_), which throws when out
        // of range.
        case GameView::VALUE_SELECT: select_ = std::clamp(value, 0, CountRows() - 1); break;
        // Only the lower end is limited here; UpdateList applies the upper one, and also pulls the
        // scroll back to where the cursor is visible.
        case GameView::VALUE_SCROLL: scrollValue_ = std::max(value, 0); break;
        default: MyFormBase::SetTouchValue(type, value);
    }
}

}  // namespace vadrin::form
