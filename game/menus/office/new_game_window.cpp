/*
 * Lets the player name the village, the family and a villager, and pick the character from the
 * last game whom the villager copies. Step reads the answer of the list and the keys, and Choose
 * acts on the selected row. Names come back through a callback of the input panel, the source
 * through dialog_. Closing with RESULT_START tells the opener to begin; going back leaves the
 * result as it was. The villager's name and source_ are tied together, so the source is changed
 * through ChooseSource.
 */
#include "game/menus/office/new_game_window.h"

#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/main_panel.h"
#include "game/menus/windows.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/figures.h"

namespace vadrin::form {

namespace {

constexpr char AS_TYPED[] = "\b";  // a name that ends so is never translated
constexpr int32_t BLUE = AppData::COLOR_FONT_LIGHTBLUE, DARK = AppData::COLOR_FONT_BLACK;

// The touch carries the row beside its type, so a tap selects the same row that the keys would.
void AddRowTouch(Graphics& g, const Box& box, int row, TouchOption* option) {
    GameView::AddTouch(g, GameView::ID_DLGCMD, box[0], box[1], box[2], box[3],
                       GameView::VALUE_SELECT | row, option);
}

}  // namespace

/// The player's own villager is offered first, if he was there at the end.
NewGameWindow::NewGameWindow()
    : SubForm(TYPE_NEWGAME),
      villageName_(LT("山桜の里") + AS_TYPED),
      familyName_(LT("山田") + AS_TYPED) {
    Vector<int> sources;
    Ptr<const Character> own;
    for (const Character& chara : Game().characters_) {
        if (!own && chara.Check(Character::FLAG_MAKE)) own = &chara;
        // Offers the people who were taken along; animals can't be copied.
        if (Game().takeCharas_[chara.id_] && chara.type_ != Character::TYPE_ANIMAL)
            sources.Add(chara.id_);
    }
    // Stored before the early return, so that an empty choice is recorded as well.
    sources_ = AppData::IntegerVectorToIntAry(sources);
    // Keeps the name of the player's own villager even if nobody can be copied. If there are
    // sources, the name of the chosen one replaces it below.
    if (own) villagerName_ = own->name_;
    if (sources.IsEmpty()) return;
    // If the own villager is 12 but the sources are 3 and 7, the choice falls on 3.
    source_ = own && sources.Contains(own->id_) ? own->id_ : sources.FirstElement();
    villagerName_ = Game().characters_[source_]->name_;
}

// Translated here once; the ending keeps the result from being translated again.
std::string NewGameWindow::GetVillagerName() const { return LT(villagerName_) + AS_TYPED; }

void NewGameWindow::ChooseSource(int chara) {
    const Table<Character>& people = Game().characters_;
    // A name that still equals the old source's follows to the new one, while a typed name stays.
    // The comparison needs the old source_, so that is overwritten last.
    if (villagerName_ == people[source_]->name_) villagerName_ = people[chara]->name_;
    source_ = chara;
}

void NewGameWindow::Step() {
    // The exchange empties dialog_, so that an answer is used once. The result is a position in
    // sources_, not the id of a character; -1 means that the player went back.
    if (const Ref<SubForm> list = std::exchange(dialog_, nullptr); list && list->result_ != -1) {
        ChooseSource(sources_[list->result_]);
    }
    // As many rows are shown as there are, so the list doesn't scroll.
    ScrollControl(GetRowCount(), GetRowCount());
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Choose();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) {
        Pop();
    }
}

void NewGameWindow::Choose() {
    constexpr int LONG_NAME = 14, SHORT_NAME = 12;  // half-width signs
    // The start row is the last one and its number depends on GetRowCount(), so it is asked for
    // before the fixed rows.
    if (IsOnStart()) {
        Pop(RESULT_START);
    } else if (select_ == ROW_VILLAGE) {
        AskName("里の名前", LONG_NAME, &NewGameWindow::villageName_);
    } else if (select_ == ROW_FAMILY) {
        AskName("家の苗字", LONG_NAME, &NewGameWindow::familyName_);
    } else if (select_ == ROW_VILLAGER) {
        AskName("村人の名前", SHORT_NAME, &NewGameWindow::villagerName_);
    } else {
        // The list works with positions, so the current source is looked up in sources_ first.
        dialog_ = OpenTakeList(sources_, AppData::Search(sources_, source_));
    }
}

/// The answer comes frames later, so the panel keeps the window alive. A name that was only confirmed stays what it
/// was, and goes on following its source.
void NewGameWindow::AskName(const std::string& label, int length,
                            std::string NewGameWindow::*name) {
    // Takes a counted reference to this very window, so it must be the current form when this is
    // called.
    const Ref<NewGameWindow> window = formMan_->GetCurrentForm().As<NewGameWindow>();
    const std::string shown = LT(this->*name);
    MakeRef<panel::MainPanel>(LT(label), shown, length)
        ->Show(canvas_, [window, name, shown](const std::optional<std::string>& typed) {
            // No value means that nothing was entered. The comparison is with the text the panel
            // started with, since the stored one may still be untranslated.
            if (typed && *typed != shown) (*window).*name = *typed;
            window->formMan_->DrawAllForms();
        });
}

void NewGameWindow::Paint(Graphics& g) {
    const Window wnd = DrawWindow(g, 198, GetHeight(), "ニューゲーム", 8, 24, 21, WNDFLAG_BOX);
    const int left = wnd[WNDRET_BOX_LEFT] + 10, right = wnd[WNDRET_BOX_RIGHT] - 10;
    const int top = wnd[WNDRET_BOX_TOP];
    const std::string hint =
        LT("↑↓で移動") + " " + LT(IsOnStart() ? "タッチでｽﾀｰﾄ" : "タッチで変更");
    // The hint is made smaller if it is wider than 190 pixels.
    g.DrawString(LF("", g, hint, 190), hint, 120, GetBoxHeaderY(top), Graphics::ANCHOR_CENTER,
                 BLUE);

    const TextFormat small = LF("10,,+1");
    g.DrawString(small, "里の名前", left, top + 10, Graphics::TEXT_ANCHOR, BLUE);
    PaintName(g, ROW_VILLAGE, LF("10,,+1", g, villageName_, AppData::AREA_NAME_WIDTH), villageName_,
              right, top + 10);
    g.DrawString(small, "家の苗字", left, top + 30, Graphics::TEXT_ANCHOR, BLUE);
    // A translation may leave this word blank; then it isn't drawn, and the name moves up to the
    // right edge.
    const bool hasSuffix = !StringUtil::Trim(LT("家")).empty();
    if (hasSuffix) g.DrawString(small, "家", right, top + 30, Graphics::ANCHOR_RIGHT, DARK);
    // Room for the word and a gap of 4, but no less than 22 pixels: a width of 15 reserves 22, a
    // width of 30 reserves 34.
    const int suffix = hasSuffix ? std::max(22, g.StringWidth(small, "家") + 4) : 0;
    PaintName(g, ROW_FAMILY, LF("10,,+1", g, familyName_, AppData::FAMILY_NAME_WIDTH - 5),
              familyName_, right - suffix, top + 30);
    // Without a source there is nobody to show, and PaintVillager would use -1 as an index.
    if (source_ != -1) PaintVillager(g, wnd);

    g.SetColor(DARK);
    const Box start = DrawCommand(g, "ｹﾞｰﾑをｽﾀｰﾄする", 120, GetBoxFooterY(wnd[WNDRET_BOX_BOTTOM]),
                                  Graphics::ANCHOR_CENTER, IsOnStart(), IsOnStart());
    // The lowest priority lets the name rows, whose touch areas are widened, go first.
    AddRowTouch(g, start, GetRowCount() - 1, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

/// A tap on the label in front of it counts as well.
void NewGameWindow::PaintName(Graphics& g, int row, const TextFormat& format,
                              const std::string& name, int right, int y) {
    // Pixels added around the drawn name; the wide one on the left takes in the label.
    constexpr int LABEL_WIDTH = 160, BESIDE = 31, ABOVE = 18;
    g.SetColor(DARK);
    const bool active = select_ == row;
    const Box box = DrawCommand(format, g, name, right, y, Graphics::ANCHOR_RIGHT, active, active);
    AddRowTouch(g, box, row,
                TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT)
                    ->Margin(LABEL_WIDTH, BESIDE, ABOVE, ABOVE));
}

void NewGameWindow::PaintVillager(Graphics& g, const Window& wnd) {
    constexpr int LABELS = 80;
    const int left = wnd[WNDRET_BOX_LEFT], right = wnd[WNDRET_BOX_RIGHT], top = wnd[WNDRET_BOX_TOP];
    const Character& source = *apdat_->characters_[source_];
    const TextFormat small = LF("10,,+1");
    // The line is broken from 84 to 156 to leave room for the heading centred at 120.
    g.DrawLine(left + 2, top + 56, 84, top + 56, 1, AppData::COLOR_RULED_LINE);
    g.DrawLine(156, top + 56, right - 3, top + 56, 1, AppData::COLOR_RULED_LINE);
    g.DrawString(small, "村人の作成", 120, top + 50, Graphics::ANCHOR_CENTER, BLUE);

    g.DrawString(small, "名前", LABELS, top + 70, Graphics::TEXT_ANCHOR, BLUE);
    PaintName(g, ROW_VILLAGER, LF("10,,+1", g, villagerName_, AppData::CHARA_NAME_WIDTH),
              villagerName_, right - 10, top + 70);
    g.DrawString(small, "ｺﾋﾟｰ元", LABELS, top + 90, Graphics::TEXT_ANCHOR, BLUE);
    PaintName(g, ROW_SOURCE, small, source.name_, right - 10, top + 90);
    // In the middle between the box's edge and the labels: with the box's left at 29, that is 29 +
    // 51 / 2 = 54.
    DrawFigure(g, left + (LABELS - left) / 2, top + 100, source, loopCounter_,
               AppData::MOTION_READY);
}

}  // namespace vadrin::form
