/*
 * Drives four windows that take over the screen: a message box, a list of languages, a help on the
 * cursor and a last notice. Each Draw builds an Overlay first, which darkens the screen and moves
 * the origin to its corner, and paints on top of it. Where a form has an Update, it runs the base,
 * then turns keys into a move or an answer and pops the form. The message box keeps its answer
 * twice: in the form for whoever holds it, and in a static that is read once IsEnd is true.
 */
#include "framework/shell/library/library_forms.h"

#include <algorithm>

#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"

namespace tovan::orrin::form {

namespace {

constexpr char BACK[] = "戻る";
constexpr int32_t INK = Graphics::Argb(0xFF2C150A), SELECTED_INK = Graphics::Argb(0xFF30B5EC);
constexpr int32_t TITLE_INK = Graphics::Argb(0xFFFAFAE1), HELP_INK = Graphics::Argb(0xFF1E1E1E);
constexpr int DARK = 192, DIM = 128;  // alpha of the shade
constexpr int LINE_SPACE = 6;
constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

/// The frames of Tovanlib::Window that are plates.
enum class Plate { Plain = 1, Selected = 2, InUse = 3 };

/// Darkens the screen; until the end of the block places count from its corner.
class Overlay {
public:
    // The scope moves by the negative of the present origin, so from (10, 20) it goes back by 10
    // and 20. As a member it is built before the body runs, and the fill already starts at the
    // corner.
    Overlay(Graphics& g, int width, int height, int alpha)
        : g_(g), corner_(g, -g.GetOriginFX(), -g.GetOriginFY()) {
        g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, alpha));
    }

    /// The border lies around the rectangle, the title bar in it.
    void DrawWindow(int x, int y, int width, int height, const std::string& title) const {
        constexpr int BORDER = 8, TITLE_LAYER = 9;
        art_->DrawRectLayer(g_, x - BORDER, y - BORDER, width + 2 * BORDER, height + 2 * BORDER, 0,
                            0);
        art_->DrawHorizontalLayer(g_, x, y, width, 0, TITLE_LAYER);
        g_.DrawString(title, x + width / 2, y + 5, Graphics::ANCHOR_CENTER, TITLE_INK);
    }
    void DrawPlate(int x, int y, int width, Plate plate) const {
        art_->DrawHorizontalLayer(g_, x, y, width, static_cast<int32_t>(plate), 0);
    }
    void DrawText(const std::string& text, int x, int y, int width, int height,
                  bool selected = false) const {
        TextLayout::Draw(g_, text, x, y, width, height, selected ? SELECTED_INK : INK, LINE_SPACE,
                         MIDDLE);
    }

private:
    Graphics& g_;
    const OriginScope corner_;
    const Ref<Seb> art_ = Tovanlib::GetSeb(Tovanlib::Window);
};

/// One step back or on among `count` items, round at both ends.
int Moved(Canvas& canvas, int select, int count, int32_t backKey, int32_t onKey) {
    // Also keeps the remainders below from dividing by zero. With 3 items, back from 0 gives (0 +
    // 3 - 1) % 3 = 2, and on from 2 gives 0; both keys in one frame cancel out.
    if (count < 2) return select;
    if (canvas.CheckKeyRepeat(backKey)) select = (select + count - 1) % count;
    if (canvas.CheckKeyRepeat(onKey)) select = (select + 1) % count;
    return select;
}

FormManagerBase& Forms() { return *Ptr(Ptr(IApplication::GetCurrentApp())->GetFormManager()); }

}  // namespace

// --- The message box

DialogForm::DialogForm(int type, std::string title, const std::string& message,
                       const std::optional<std::string>& cmds)
    : LibraryFormBase(FORMID_DIALOG),
      title_(std::move(title)),
      buttons_(Dialog::GetButtons(type, cmds)) {
    // The static may still hold the answer of an earlier box, which must not pass for this one's.
    dialogResult_ = NO_CHOICE;
    // Draw puts the text 4 below the title, and 89 - 8 = 81 lets it end 4 before the footer.
    textLay_.SetSize(WINDOW_W, MESSAGE_H - 8);
    textLay_.SetLineSpace(LINE_SPACE);
    textLay_.SetColor(INK);
    textLay_.SetText(message);
    textLay_.Flush();
}

void DialogForm::Start(int type, const std::string& title, const std::string& message,
                       const std::optional<std::string>& cmds) {
    // The lambda holds the arguments by reference, so it must have run before this returns.
    IApplication::RunOnUiThread(
        [&] { Forms().Push(MakeRef<DialogForm>(type, title, message, cmds)); }, true);
}

bool DialogForm::IsEnd() {
    const Ref<FormBase> top = Forms().GetTopForm();
    return !top || top->GetId() != FORMID_DIALOG;
}

bool DialogForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", BACK);
    return true;
}

bool DialogForm::Update() {
    LibraryFormBase::Update();
    // The answer came in an earlier update, and Draw has painted nothing since. Whoever keeps a
    // reference can still read result_ after the Pop.
    if (result_ != NO_CHOICE) return Pop();
    select_ = Moved(*canvas_, select_, static_cast<int>(buttons_.size()), Canvas::KEY_LEFT,
                    Canvas::KEY_RIGHT);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        dialogResult_ = result_ = buttons_.at(static_cast<size_t>(select_)).result;
    } else if (IsPushSoftLabel(BACK, 0)) {
        // WENT_BACK is -1 like Dialog::NO_ANSWER, so a Dialog that reads it reports no choice.
        dialogResult_ = result_ = WENT_BACK;
    }
    return true;
}

void DialogForm::Draw(Graphics& g) {
    if (result_ != NO_CHOICE) return;
    const auto [width, height] = GetRenderSize(g);
    const int left = width / 2 - WINDOW_W / 2, top = height / 2 - WINDOW_H / 2;
    const Overlay overlay(g, width, height, DARK);
    overlay.DrawWindow(left, top, WINDOW_W, WINDOW_H, title_);
    textLay_.Draw(g, left, top + TITLE_H + 4);

    constexpr int WIDEST = 100, ROW_W = 192, BUTTON_H = 16, REACH = 12;
    const int count = static_cast<int>(buttons_.size());
    // Two buttons are 192 / 2 = 96 wide, three are 64, and a single one stops at 100. The division
    // relies on GetButtons giving at least one.
    const int each = std::min(WIDEST, ROW_W / count), y = top + TITLE_H + MESSAGE_H + 1;
    // Centres the row: three buttons start at 68 - 64 = 4 and end at 196, in a window of 200.
    int x = left + (WINDOW_W - each) / 2 - each * (count - 1) / 2;
    for (int i = 0; i < count; ++i, x += each) {
        overlay.DrawPlate(x, y, each, i == select_ ? Plate::Selected : Plate::Plain);
        overlay.DrawText(buttons_[static_cast<size_t>(i)].text, x, y, each, BUTTON_H, i == select_);
        // REACH above and below makes the area 16 + 24 = 40 high. A single button gets its area
        // after the loop, without a place or number.
        if (count > 1)
            AddTouch(ID_DLGCMD, x, y - REACH, each, BUTTON_H + 2 * REACH, Tv(VALUE_SELECT, i),
                     nullptr);
    }
    if (count == 1) AddTouch(ID_DLGCMD, nullptr);
}

bool DialogForm::Finish() {
    textLay_.Dispose();
    return LibraryFormBase::Finish();
}

// --- The list of languages

LanguageSelectForm::LanguageSelectForm(std::vector<std::string> languages, int index,
                                       std::optional<std::string> customPackLocation)
    : LibraryFormBase(FORMID_LANGUAGESELECT),
      langs_(std::move(languages)),
      index_(index),
      location_(std::move(customPackLocation)) {
    // An index outside the list puts the cursor on row 0, but index_ keeps it, so no row is drawn
    // as in use.
    select_ = index >= 0 && index < std::ssize(langs_) ? index : 0;
}

bool LanguageSelectForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", BACK);
    return true;
}

bool LanguageSelectForm::Update() {
    LibraryFormBase::Update();
    select_ =
        Moved(*canvas_, select_, static_cast<int>(langs_.size()), Canvas::KEY_UP, Canvas::KEY_DOWN);
    // With an empty list the cursor still says 0, which must not go out as a row. The form then
    // closes by the back label.
    if (!langs_.empty() && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        results_[0] = std::to_string(select_);
        Pop();
    } else if (IsPushSoftLabel(BACK, 0)) {
        results_ = {};
        Pop();
    }
    return true;
}

void LanguageSelectForm::Draw(Graphics& g) {
    constexpr int WINDOW_W = 152, HEAD_H = 32, ROW_H = 28, PLATE_W = 120;
    const auto [width, height] = GetRenderSize(g);
    const int count = static_cast<int>(langs_.size()), windowH = HEAD_H + count * ROW_H;
    const int left = width / 2 - WINDOW_W / 2, top = height / 2 - windowH / 2;
    const Overlay overlay(g, width, height, DIM);
    overlay.DrawWindow(left, top, WINDOW_W, windowH, "Select Language");

    const int x = left + (WINDOW_W - PLATE_W) / 2;
    for (int i = 0; i < count; ++i) {
        const int y = top + HEAD_H + i * ROW_H;
        const bool selected = i == select_;
        // The plate of the language in use is 2 wider on each side and goes first, so it shows as
        // a rim when the selected plate is laid over it.
        if (i == index_) overlay.DrawPlate(x - 2, y + 4, PLATE_W + 4, Plate::InUse);
        if (i != index_ || selected)
            overlay.DrawPlate(x, y + 6, PLATE_W, selected ? Plate::Selected : Plate::Plain);
        overlay.DrawText(langs_[static_cast<size_t>(i)], x, y + 4, PLATE_W, 20, selected);
        AddTouch(ID_DLGCMD, left, y, WINDOW_W, ROW_H, Tv(VALUE_SELECT, i), nullptr);
    }
}

bool LanguageSelectForm::OnTouchEvent(TouchEvent& event) {
    LibraryFormBase::OnTouchEvent(event);
    return false;
}

// --- The help on the controller's cursor

void ControllerForm::Start() {
    // The flag is set in the same step that reads it, and closing the help doesn't clear it.
    if (!std::exchange(disp, true)) Forms().Push(MakeRef<ControllerForm>());
}

bool ControllerForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", BACK);
    return true;
}

bool ControllerForm::Update() {
    LibraryFormBase::Update();
    if (!canvas_->IsScreenCursor() || canvas_->CheckKeyPulse(Canvas::KEY_SELECT) ||
        IsPushSoftLabel(BACK, 0))
        Pop();
    return true;
}

void ControllerForm::Draw(Graphics& g) {
    constexpr int PANEL = 0, HAND = 1, SCREEN = 2;  // layers
    const auto [width, height] = GetScreenSize();
    const int left = width / 2 - 155, top = height / 2 - 85;
    // Gives 0 for updates 0 to 11 and 1 for 12 to 23, then starts again: at 40, 40 % 24 = 16 and
    // 16 / 12 = 1.
    const int pose = update_ % FRAME_MAX / (FRAME_MAX / 2);
    const Ref<Seb> art = Tovanlib::GetSeb(Tovanlib::ScreenCursor);
    const Overlay overlay(g, width, height, DIM);
    art->Draw(g, left, top, 0, PANEL);
    TextLayout::Draw(g,
                     LT("<btn=10>ボタンを押すとカーソルモードになります。<br>"
                        "<btn=16,1>/<btn=29,0>でカーソルを移動して<br>"
                        "<btn=3>/<btn=0>ボタンでタッチしたのと同じ動きをするよ<br>"
                        "もう一度、<btn=10>ボタンを押すと元に戻ります。"),
                     left + 24, top + 16, 263, 80, HELP_INK, LINE_SPACE, 0);
    {
        // The scope ends with this block, so the hand is drawn at half size and the screen after
        // it is not.
        const MatrixScope half(g, Matrix::ScaleTemporary(0.5f, 0.5f, 0, 0));
        art->Draw(g, left + 100, top + 120, pose, HAND);
    }
    art->Draw(g, left + 171, top + 102, pose, SCREEN);
    AddTouch(ID_DLGCMD, nullptr);
}

bool ControllerForm::OnTouchEvent(TouchEvent& event) {
    LibraryFormBase::OnTouchEvent(event);
    return false;
}

// --- The last notice

bool GameoverForm::Init() {
    LibraryFormBase::Init();
    // Both labels are empty because there is nothing to go back to; nothing in this class pops the
    // form.
    SetSoftLabel("", "");
    return true;
}

void GameoverForm::Draw(Graphics& g) {
    constexpr int WINDOW_W = DialogForm::WINDOW_W, TITLE_H = DialogForm::TITLE_H;
    constexpr int MESSAGE_H = DialogForm::MESSAGE_H, WINDOW_H = TITLE_H + MESSAGE_H;
    const auto [width, height] = GetScreenSize();
    const int left = width / 2 - WINDOW_W / 2, top = height / 2 - WINDOW_H / 2;
    const Overlay overlay(g, width, height, DARK);
    overlay.DrawWindow(left, top, WINDOW_W, WINDOW_H, LT("メッセージ"));
    overlay.DrawText(LT("ゲームを再起動して下さい。"), left, top + TITLE_H, WINDOW_W, MESSAGE_H);
}

}  // namespace tovan::orrin::form
