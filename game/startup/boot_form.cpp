/*
 * Drives the boot screen on the main thread while a loader thread does the reading. Init prepares
 * the system save, then starts the loader; from then on the two meet mainly through the atomic
 * state_, loadCnt_ and bowWait_. Update polls state_ and either reports the error or runs the
 * closing animation and moves on to the title. Draw records in seen_ that the loading box was on
 * screen, without which the animation is skipped.
 */
#include "game/startup/boot_form.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/panels/dialog.h"
#include "framework/storage/on_disk.h"
#include "game/menus/sub_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "host/host.h"

namespace vadrin::form {

namespace {

constexpr int FINISH_FRAMES = 11;

constexpr int32_t PAPER = Graphics::Argb(0xFFF6FEFF);
constexpr int32_t ORANGE = Graphics::Argb(0xFFFFA400), DARK_ORANGE = Graphics::Argb(0xFFFF7A00),
                  BROWN = Graphics::Argb(0xFF804000);

}  // namespace

BootForm::BootForm() : MyFormBase(AppData::FORMID_BOOT) {}
BootForm::~BootForm() = default;

bool BootForm::Init() {
    MyFormBase::Init();
    canvas_->SetKeyRepeatInterval(10);
    canvas_->SetKeyDoubleInterval(4);
    resLoad_ = MakeRef<ResourceManager>();
    resLoad_->Load("load.dat");
    Graphics::SetAutoTextLayout(true);
    Graphics::SetOutlineWidth(0.5f);

    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    // finishAnimFrame_ and seen_ are left out on purpose: on a later pass the count is already
    // beyond FINISH_FRAMES, so the title follows at once.
    frame_ = loadCnt_ = bowWait_ = 0;
    state_ = STATE_BOOT;
    error_.clear();
    try {
        InitSystemSave();
        RepairSummaries();
        // Comes last, because the loader reads the system save and writes the counters that were
        // reset above.
        JThread([this] { Run(); }).Start();
    } catch (const DiskException& error) {
        if (!apdat_->sysSave_) apdat_->InitSystemSaveData();  // settings to show the message with
        // Must be called inside the handler, since Fail stores std::current_exception().
        Fail(error);
    }
    return true;
}

bool BootForm::Finish() {
    MyFormBase::Finish();
    resLoad_ = nullptr;
    return true;
}

bool BootForm::Update() {
    MyFormBase::Update();
    if (canvas_->CheckKeyPulse(Canvas::KEY_1)) Config::SHOW_DEBUG = !Config::SHOW_DEBUG;
    // The loader may still subtract one after this, but its loop runs only while the value is
    // above 0, so -1 ends it too.
    if (bowWait_ > 0 && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) bowWait_ = 0;
    frame_ = (frame_ + 1) % 16;

    if (state_ == STATE_ERROR) {
        ShowError();
    } else if (state_ == STATE_FINISH) {
        finishAnimFrame_ = Next(finishAnimFrame_);
        if (!seen_ || finishAnimFrame_ > FINISH_FRAMES) {
            formMan_->ChangeCurrentForm(apdat_->frmTitle_);
        }
    }
    return true;
}

/// The message, and when the player has read it the end of the program. With the hash key held he can send a report.
void BootForm::ShowError() {
    host::get().window->failed = true;
    // Works over two calls: the first pushes the dialog and returns, a later one finds dialog_ set
    // and goes on to end the program. If the common pictures aren't loaded yet, the plain Dialog
    // box is used and the end follows in the same call.
    if (!dialog_) {
        const Ref<ResourceManager>& common = apdat_->resCom_;
        if (common && common->seb.Length() > 0) {
            dialog_ = SubForm::MakeDialog(error_);
            Push(dialog_);
            return;
        }
        Dialog box(Dialog::DIALOG_INFO, "ｴﾗｰ");
        box.SetText(error_);
        box.Show();
    }
    dialog_ = nullptr;
    formMan_->RemoveAllForms();
    const auto& support = Screens::Get().support;
    if (!support || !Screens::WantsSupport()) return;
    try {
        // Rethrowing turns the stored exception_ptr back into a std::exception that the support
        // form can be given.
        std::rethrow_exception(e_);
    } catch (const std::exception& error) { formMan_->Push(support(&error)); }
}

// ---- The picture

void BootForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    g.FillRect(0, 0, width + 1, height + 1, PAPER);  // the last ones may be cut
    resLoad_->seb[RESLOAD_SEB_BG]->DrawRepeat(g, 0, 0, width + 1, height + 1, 0);

    // The picture is laid out for 240 by 240 and centred: a width of 320 shifts it by 40.
    const OriginScope middle(g, (width - 240) / 2, (height - 240) / 2);
    // Set while drawing, not in Update, because a fast load may pass through STATE_LOAD without a
    // single frame being shown.
    if (state_ == STATE_LOAD) seen_ = true;
    if (seen_ && (state_ == STATE_LOAD || state_ == STATE_FINISH)) DrawLoadingBox(g);
}

void BootForm::DrawLoadingBox(Graphics& g) {
    auto draw = [&](int x, int y, int seb, int frame) { resLoad_->DrawSeb(g, x, y, seb, frame); };
    const int turn = frame_ / 8;
    draw(0, 0, RESLOAD_SEB_LOAD, 0);

    constexpr int LEFT = 55, RIGHT = 185, SCROLL_Y = 114;
    draw(RIGHT, SCROLL_Y, RESLOAD_SEB_SCROLL, 2);
    draw(LEFT, SCROLL_Y, RESLOAD_SEB_SCROLL, 1);
    resLoad_->seb[RESLOAD_SEB_SCROLL]->DrawRepeat(g, LEFT, SCROLL_Y, RIGHT - LEFT, -1, 3);
    draw(71, 95, RESLOAD_SEB_STAR, turn);
    draw(155, 95, RESLOAD_SEB_STAR, turn);

    const bool cut = state_ == STATE_FINISH && finishAnimFrame_ > 0;
    if (cut) {
        DrawCutBar(g, std::min(finishAnimFrame_, 3));
    } else {
        DrawBar(g);
    }
    const TextFormat small = LF("10,,+1");                    // translations are longer
    for (auto [y, gray] : {std::array{98, 160}, {97, 32}}) {  // the shadow first
        g.DrawString(small, "ｱﾌﾟﾘ起動中", 121, y, Graphics::ANCHOR_CENTER,
                     Graphics::GetColorOfRGB(gray, gray, gray));
    }

    constexpr int GUIDE_X = 175, GUIDE_Y = 137;
    draw(GUIDE_X, GUIDE_Y, RESLOAD_SEB_GUIDE, cut ? 2 : turn);
    // Frames 1 and 2 show effect 0, frames 3 and 4 effect 1.
    if (cut && finishAnimFrame_ <= 4) {
        draw(GUIDE_X, GUIDE_Y, RESLOAD_SEB_EFFECT, (finishAnimFrame_ - 1) / 2);
    }
}

void BootForm::DrawBar(Graphics& g) {
    constexpr int X = 57, WIDTH = 102;
    // Multiplies before dividing: 12 of 24 steps give 51 pixels, while 12 / 24 alone would be 0.
    // The three strips overlap, so the order of drawing leaves two orange rows, two dark ones and
    // a brown one.
    const int done = loadCnt_ * WIDTH / LOAD_MAX;
    g.FillRect(X, 129, done, 5, ORANGE);
    g.FillRect(X, 131, done, 2, DARK_ORANGE);
    g.FillRect(X, 133, done, 1, BROWN);
}

/// Cut aslant; the two pieces slide away from each other.
void BootForm::DrawCutBar(Graphics& g, int apart) {
    // One colour for each pixel row, matching the layers of DrawBar.
    constexpr int32_t COLORS[] = {ORANGE, ORANGE, DARK_ORANGE, DARK_ORANGE, BROWN};
    for (int i = 0; i < 5; ++i) {
        // Each row down, the left piece reaches one pixel further and the right one starts one
        // pixel later, which slants the cut. The right piece still ends on a straight edge, since
        // its width shrinks by the same amount.
        g.FillRect(54 - apart, 128 - apart + i, 78 + i, 1, COLORS[i]);
        g.FillRect(136 + apart + i, 130 + apart + i, 24 - i, 1, COLORS[i]);
    }
}

}  // namespace vadrin::form
