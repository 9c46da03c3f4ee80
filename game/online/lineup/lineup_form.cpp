/*
 * Runs the screen of recommended apps, from loading its layout to the choice between an app's page
 * and the title. Update counts the frames, and DrawExplanation uncovers the words by that count.
 * When the last line is out it sets push_; until then Update takes no keys and Draw offers nothing
 * to touch. Keys and touches both write select_, which counts through the entries and then one
 * more place, the button.
 */
#include "game/online/lineup/lineup_form.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/online/tovan_base.h"
#include "framework/render/graphics_scopes.h"
#include "game/online/tovan_text.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/rows.h"

namespace vadrin::online {

namespace {

constexpr int RESLINEUPLAY_SEB_BG = 0;
constexpr int TEXT_LEFT = 73, TEXT_WIDTH = 160, TEXT_HEIGHT = 58;
constexpr int STEP_FRAMES = 10;  // from one line to the next
constexpr int32_t TEXT_COLOR = Graphics::Argb(0xFFFFFFFE);
constexpr int32_t NIGHT = Graphics::Argb(0xFF1E2440);  // white letters need a dark ground

}  // namespace

bool LineupForm::Init() {
    MyFormBase::Init();
    resLineupLayout_ = MakeRef<ResourceManager>();
    resLineupLayout_->Load("lineup_layout.dat");
    linups_ = lineup_.GetShowableLineups();
    // The button is chosen at first, so a hasty press leads on to the title and not into the
    // browser.
    select_ = Button();
    TovanBase::GetInstance()->Save();  // that it has been shown
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    return true;
}

// The pictures belong to the line-up, which outlives this form, so it is told to let go of them.
bool LineupForm::Finish() {
    MyFormBase::Finish();
    resLineupLayout_ = nullptr;
    lineup_.UnloadImage();
    return true;
}

bool LineupForm::Update() {
    MyFormBase::Update();
    frame_ = Next(frame_);
    formMan_->DrawAllForms();
    if (!push_) return true;
    // With one entry there are two places, 0 for it and 1 for the button.
    const int places = Button() + 1;
    if (canvas_->CheckKeyPulse(Canvas::KEY_UP)) {
        // Adding places first keeps the sum from going negative: up from 0 gives (0 + 2 - 1) % 2 =
        // 1, where % alone would leave -1.
        select_ = (select_ + places - 1) % places;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % places;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // Anything below Button() is a valid index into linups_; the place behind the entries
        // closes the form.
        select_ >= Button() ? Pop() : Canvas::OpenBrowser(linups_.at(select_)->GetURL());
    }
    return true;
}

TouchValue LineupForm::GetTouchValue(int32_t type, int32_t index) {
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_SELECT) return select_;
    return MyFormBase::GetTouchValue(type, index);
}

// A touch reports the place that its area was registered with: Draw gives the picture a bare
// VALUE_SELECT, DrawButton adds the number of the button.
void LineupForm::SetTouchValue(int32_t type, int32_t value) {
    if ((type & GameView::VALUE_TYPE) != GameView::VALUE_SELECT)
        return MyFormBase::SetTouchValue(type, value);
    select_ = value;
}

// ---- The picture

void LineupForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const Font::FullSize fullSize;
    const Sprite strip = resLineupLayout_->seb[RESLINEUPLAY_SEB_BG]->GetSprite(0, 0);
    const int width = view_->GetGameWidth();
    // The layout is 240 wide and centred: a view of 320 gives left = 40. The 30 taken off the
    // height lift the strip by 15 pixels.
    const int left = (width - 240) / 2, top = (view_->GetGameHeight() - strip.H - 30) / 2;

    g.FillRect(0, 0, width + 1, view_->GetGameHeight() + 1, NIGHT);
    g.DrawString(TovanText::LT("オススメアプリ情報"), left + 120, top - 31, Graphics::ANCHOR_CENTER,
                 Graphics::WHITE);
    // Stretched to the full width of the view while the height stays, so the strip reaches both
    // edges.
    g.DrawScaledImage(resLineupLayout_->img[strip.TexId], 0, top, width, strip.H, strip.U, strip.V,
                      strip.W, strip.H);
    // at(0) throws on an empty list; this is why the form must not be opened without an entry.
    g.DrawImage(linups_.at(0)->GetImage(), left + 5, top + 9);
    if (push_ && select_ < Button()) {
        g.FillRect(left + TEXT_LEFT, top + 8, TEXT_WIDTH, 61,
                   Graphics::GetColorOfRGB(255, 187, 76));
    }
    DrawExplanation(g, left, top + 10);
    if (!push_) return;
    GameView::AddTouch(g, GameView::ID_DLGCMD, 0, top, width, 77, GameView::VALUE_SELECT);
    DrawButton(g, left, top);
}

void LineupForm::DrawExplanation(Graphics& g, int left, int top) {
    // Laid out at the first drawing and kept, as the entries don't change after Init.
    if (!lay_) {
        lay_.emplace();
        lay_->SetSize(TEXT_WIDTH, TEXT_HEIGHT);
        lay_->SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        lay_->SetColor(TEXT_COLOR);
        lay_->SetLineSpace(8);
        lay_->SetText(linups_.at(0)->GetExplain());
        lay_->Flush();
    }
    // Heights of the uncovered part, counted from the top: 19, then 38, then all 58 pixels.
    static constexpr int THREE_LINES[] = {19, 38, TEXT_HEIGHT}, TWO_LINES[] = {29, TEXT_HEIGHT};
    // A layout 37 to 46 pixels high is taken for two lines. One of 40 is uncovered to 29 and then
    // to 58; other heights go in three steps.
    const bool two = lay_->GetHeight() >= 37 && lay_->GetHeight() <= 46;
    const std::span<const int> heights = two ? std::span<const int>(TWO_LINES) : THREE_LINES;
    // Must come before the subtraction below: 0 / 10 - 1 would wrap round to a huge size_t and set
    // push_ at once.
    if (frame_ < STEP_FRAMES) return;
    const size_t step = frame_ / STEP_FRAMES - 1;
    // Three lines appear at frames 10, 20 and 30, and at frame 40 step is 3, so the player may
    // choose. With two lines that is frame 30. Once set, push_ stays.
    push_ = push_ || step >= heights.size();
    // From the frame that sets push_ on, step lies beyond the table; the minimum holds it at the
    // last entry, the full height.
    const ClipScope clip(g, 0, top, view_->GetGameWidth(),
                         heights[std::min(step, heights.size() - 1)]);
    lay_->Draw(g, left + TEXT_LEFT, top);
}

void LineupForm::DrawButton(Graphics& g, int left, int top) {
    // The dark ground is one pixel larger on each side than the light line and the blue face
    // together, and so remains as a border.
    g.FillRect(left + 49, top + 109, 148, 37, Graphics::GetColorOfRGB(79, 79, 79));
    g.FillRect(left + 50, top + 110, 146, 1, Graphics::GetColorOfRGB(217, 237, 255));
    g.FillRect(left + 50, top + 111, 146, 34, Graphics::GetColorOfRGB(108, 167, 255));
    g.SetColor(TEXT_COLOR);
    const auto [x, y, w, h] =
        DrawCommand(g, TovanText::LT("タイトル画面へ"), left + 120, top + 123,
                    Graphics::ANCHOR_CENTER, select_ == Button(), 5, false, this, 0);
    // The place is packed in beside VALUE_SELECT; SetTouchValue tells the kind by the VALUE_TYPE
    // mask.
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, w, h, GameView::VALUE_SELECT | Button(),
                       TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT)->Margin(50, 50, 10, 20));
}

}  // namespace vadrin::online
