/*
 * Runs and draws a column of entries for the menus derived from it. SetUp collects the entries,
 * Step first deals with an answered question and then with the keys, and the derived class acts in
 * Choose, Confirmed or CheckOtherKeys. Paint draws the frame and the rows from the same state:
 * select_ is the chosen row, frame_ how far the menu has grown and menuHeight_ the row height set
 * by UpdateMenuLayout. Drawing also registers the touch areas, so what can be tapped follows what
 * is painted.
 */
#include "game/menus/menu/menu.h"

#include <algorithm>
#include <utility>

#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/game_view.h"
#include "game/toolkit/pen.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {

using toolkit::Pen;

namespace {

// The order has to match the values of Look, as GetWidth uses them as the index.
constexpr int MENU_WIDTH[] = {82, 75, 42};  // by Look
constexpr int32_t OUTLINE = 0xFF202020, RIM = 0xFF954C0B, RIM_TOP = 0xFF572C17;
constexpr int32_t TEXT = 0xFFB6C4AA, TEXT_CHOSEN = 0xFF060B16;

}  // namespace

// The MENU_ constants are indexes into this table, so a new text goes in at the position of its
// constant.
const Array<std::string> Menu::MENU_STR = {
    "ｼｽﾃﾑ",      "セーブ",   "設定変更",  "遊び方",    "ハイスコア", "ｹﾞｰﾑ終了",
    "続きから",  "最初から", "削除する",  "ﾀｲﾄﾙへ",    "情報",       "建築",
    "村人 ",     "修業する", "装備",      "強さ",      "地図",       "人材登用",
    "商人",      "研究 ",    "材料情報 ", "里の情報 ", "退却",       "施設一覧 ",
    "収支報告 ", "兵力",     "ﾚﾍﾞﾙ",      "攻撃 ",     "防御 ",      "体力 ",
    "腕力 ",     "射撃 ",    "労働 ",     "配属 ",     "技能 ",      "動物図鑑"};

void Menu::SetUp() {
    menuFrameDecimal_ = 0;
    dialog_ = nullptr;
    // One menu object may be opened again and again, so the entries of the last time have to go
    // first.
    menus_.Clear();
    AddEntries();
    // The last choice is kept unless the list has become shorter: row 6 of seven becomes row 4 of
    // five. At least one entry must be added, since FrameMenu takes the remainder by their number.
    select_ = std::min(select_, menus_.Size() - 1);
}

// ---- Keys

void Menu::Step() {
    // The question is taken out of dialog_ before it is handled, so one answer counts once and
    // Confirmed may ask anew. An answer other than the first button goes on to the keys below.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
        if (question->result_ == 0) return Confirmed();
    }
    if (const std::optional<Entry> entry = FrameMenu()) {
        Choose(*entry);
    } else if (Active()) {
        CheckOtherKeys();
    }
}

std::optional<Menu::Entry> Menu::FrameMenu() {
    Grow();
    formMan_->DrawAllForms();
    const int count = menus_.Size();
    // Adding count - 1 steps up without a negative remainder: from row 0 of five, (0 + 4) % 5
    // gives row 4.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + count - 1) % count;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + 1) % count;

    const bool sideKeys = HasSideKeys();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT | (sideKeys ? Canvas::KEY_RIGHT : 0))) {
        // A menu chosen from while it still grows is shown at full size from then on.
        frame_ = OPEN;
        return menus_.ElementAt(select_);
    }
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU, sideKeys ? Canvas::KEY_LEFT : 0)) {
        // The result -1 cannot be taken for a row, which matters to menus that return select_.
        Pop(-1);
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SITE)) {
        Canvas::OpenBrowser(Config::URL_SITE);
    }
    return std::nullopt;
}

/// It takes the same time at any frame rate.
void Menu::Grow() {
    const float steps = menuFrameDecimal_ + static_cast<float>(FormManager::FPS) /
                                                static_cast<float>(formMan_->GetTargetFps());
    const int whole = TruncInt(steps);
    // The fraction is carried over. At two thirds of FPS an update is worth 1.5 steps: the first
    // moves frame_ by 1 and keeps 0.5, the second moves it by 2.
    menuFrameDecimal_ = steps - static_cast<float>(whole);
    frame_ = std::min(frame_ + std::max(whole, 1), OPEN);
}

/// Right chooses and left goes back in the main menu and in those beside it.
bool Menu::HasSideKeys() const {
    if (IsMainMenu()) return true;
    const int index = formMan_->GetFormIndex(this);
    // The lowest form has nothing below it that could be a main menu.
    if (index < 1) return false;
    const Ref<SubForm> below = formMan_->GetForm(index - 1).As<SubForm>();
    return below && below->IsMainMenu();
}

// ---- The picture

int Menu::GetWidth() const { return MENU_WIDTH[static_cast<int>(look_)]; }

int Menu::GetFreeHeight() const {
    constexpr float SOFT_KEY_HEIGHT = 44, GAP = 10;
    const int height = view_->GetGameHeight();
    if (pad_->GetMode() != GamePad::MODE_OVERLAP) return height;
    // The pad's height is converted to the units of the view: with a pad ratio of 1 and a view
    // ratio of 2, 44 / 2 + 10 = 32 is taken off.
    return height -
           TruncInt(pad_->GetScaleRatio() * SOFT_KEY_HEIGHT / view_->GetScaleRatio() + GAP);
}

void Menu::Paint(Graphics& g) {
    DrawMenu(g);
    // For the sort menu a tap beside the rows is not made a back key.
    if (type_ == TYPE_SORT_MENU) return;
    // A tap beside the rows is the back key.
    GameView::AddTouch(GameView::ID_KEYCLICK, GameView::KEYID_SOFT2,
                       TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

void Menu::DrawMenu(Graphics& g) {
    const int width = GetWidth(), height = menus_.Size() * GetRowStep() + 3;
    // What would reach beyond the view is pulled in.
    const int x = std::min(0, view_->GetGameWidth() - width - g.GetOriginX());
    const int y = std::min(0, view_->GetGameHeight() - height - g.GetOriginY());
    // Multiplying first keeps the small steps: a width of 82 at frame_ 1 of 3 becomes 27.
    auto grown = [this](int length) { return length * frame_ / OPEN; };
    g.DrawRect(x, y, grown(width), grown(height), OUTLINE);
    g.DrawRect(x, y, grown(width - 1), grown(height - 1), RIM);
    g.DrawRect(x, y, grown(width - 1), 0, RIM_TOP);

    for (int i = 0; i < menus_.Size(); ++i) DrawRow(g, i, x, y + GetRowStep() * i);
    if (Active()) {
        apdat_->resCom_->DrawSeb(g, x + width + (look_ == Look::NARROW ? 5 : 2),
                                 y + GetRowStep() * select_ + 13, AppData::RESCOM_SEB_FINGER_L);
    }
}

void Menu::DrawRow(Graphics& g, int index, int x, int y) {
    const ResourceManager& common = *apdat_->resCom_;
    // Each look has two frames, plain and then chosen, so a chosen row of Look::NARROW uses frame
    // 5.
    const int frame = 2 * static_cast<int>(look_) + (index == select_ ? 1 : 0);
    const int size = frame_ * 1000 / OPEN;
    toolkit::DrawSeb(g, x + 1, y + 1, *common.seb[AppData::RESCOM_SEB_MENU], common.img, frame,
                     size, size, -1, menuHeight_);
    GameView::AddTouch(g, IsMainMenu() ? GameView::ID_MAINMENU : GameView::ID_SUBMENU, x, y,
                       GetWidth(), GetRowStep(), GameView::VALUE_SELECT | index);
    DrawLabel(g, index, x, y);
    Decorate(g, menus_.ElementAt(index).id, x, y);
}

void Menu::DrawLabel(Graphics& g, int index, int x, int y) const {
    constexpr int ICON_WIDTH = 22, RIM_WIDTH = 3;
    const Entry entry = menus_.ElementAt(index);
    const bool chosen = index == select_;
    // Disabled goes before chosen, so a disabled entry keeps its colour under the finger.
    const Pen pen(g, !entry.enabled ? Pen::ABSENT : chosen ? TEXT_CHOSEN : TEXT);
    const std::string translated = LT(MENU_STR[entry.id]);
    // Trimmed after the lookup, because the blank at the end is part of the key for the
    // translation.
    const std::string_view label = StringUtil::Trim(translated);
    const int top = y + (menuHeight_ == MENUHEIGHT_L ? 8 : 7) - (chosen ? 1 : 0);
    if (look_ == Look::MAIN) {
        // Moved right by 9 to make room for the icon: in a menu 82 wide the centre is at x + 50
        // and the text may take 56.
        pen.Center(label, x + GetWidth() / 2 + 9, top, GetWidth() - ICON_WIDTH - RIM_WIDTH - 1);
        return;
    }
    const int indent = type_ == TYPE_SAVE_MENU ? 6 : Jp() ? 10 : 7;
    pen.Left(label, x + indent, top, GetWidth() - indent - RIM_WIDTH);
}

}  // namespace vadrin::form
