// The paint of a frame: surfaces, forms, overlays.
#include "framework/bridge/interstitial_ad.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/log.h"
#include "framework/core/matrix.h"
#include "framework/core/profiler.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/shell/touch/surface_scope.h"

namespace tovan::orrin::form {

namespace {

/// Steps that all have to run. The first exception waits until the last one is done.
class Steps {
public:
    template <class Work>
    void Run(Work work) {
        try {
            work();
        } catch (...) {
            if (!error_) error_ = std::current_exception();
        }
    }
    bool HaveFailed() const { return error_ != nullptr; }
    // The caller has to end with this, or a caught exception is lost with the object.
    void Throw() const {
        if (error_) std::rethrow_exception(error_);
    }

private:
    std::exception_ptr error_;
};

}  // namespace

/// Whatever a surface throws, the paint is ended and the top form gets its next update; then the exception
/// goes on. Without that a single missing picture would stop the game for good.
void FormManagerBase::OnDraw() {
    if (formStack_.IsEmpty()) return;
    Steps steps;
    steps.Run([this] { Paint(); });
    // Asked for after the paint, which may have changed or even emptied the stack.
    Ref<FormBase> top = GetTopForm();
    if (top && top->IsAlive()) top->SetProcessMode(MODE_PREUPDATE);
    // A skip holds for one paint, also when that paint has thrown.
    drawskip_ = false;
    steps.Run([this] { Drawn(); });
    ResourceManager::CloseJarCache();
    // Comes before the rethrow, so a failing paint can't keep the player from leaving.
    LeaveOnTermination();
    steps.Throw();
}

void FormManagerBase::Paint() {
    Canvas* canvas = Canvas::GetInstance();
    Ptr<SurfaceManagerBase> surfaces = canvas->GetSurfaceManager();
    if (asyncRunning_) canvas->SetSoftLabel("", "");
    PreDraw();
    if (Config::COUNT_ENABLE) {
        Config::drawImageCount = Config::drawStringCount = Config::drawShapeCount = 0;
        Config::drawImageArea = Config::drawSourceImageArea = 0;
    }
    // Runs from 0 to 2147483646 and then starts at 0 again, so the int never overflows.
    Config::checkCount = (Config::checkCount + 1) % 0x7FFFFFFF;
    if (surfaces) surfaces->ClearTouchComponent();
    // The touch components are cleared by now, but drawall_ and surfaceChanged_ are left as they
    // are and count for the next paint.
    if (drawskip_) return;
    if (surfaces) surfaces->AdjustSurfaceLayout();
    Graphics* g = canvas->BeginPaint();
    if (!g) return;
    if (std::exchange(surfaceChanged_, false)) drawall_ = true;

    Steps steps;
    steps.Run([&] {
        if (surfaces) {
            surfaces->BeginTouchRegist(*g);
            surfaces->Draw(*g);
        }
        if (printForm_) DrawPrintForm(*g);
    });
    // A step of its own, so touch registration is closed even if a surface has thrown. Only the
    // components are left out then; the overlays still come.
    steps.Run([&] {
        if (surfaces) surfaces->EndTouchRegist(*g);
        if (surfaces && !steps.HaveFailed()) surfaces->DrawComponents(*g);
        InterstitialAd::DrawLoading(*g);
        if (!Profiler::Visible || !surfaces || surfaces->GetSurfaceList().IsEmpty()) return;
        SurfaceBase& first = *surfaces->GetSurfaceList().FirstElement();
        Profiler::Draw(*g, first.GetX(), first.GetY(), first.GetWidth(), first.GetHeight());
    });
    // Whatever the steps before have thrown, a paint that was begun is ended.
    steps.Run([canvas] { canvas->EndPaint(); });
    Image::UnuseExpirationImages();
    steps.Throw();
}

void FormManagerBase::DrawPrintForm(Graphics& g) {
    // The surfaces may have left an origin and a clip, and this form lies over the whole screen.
    g.SetOrigin(0, 0);
    g.ClearClip();
    try {
        DoMethod(*printForm_, CallMethodType::Draw, &g);
    } catch (const std::exception& error) { Log::Info(printForm_->ToString(), &error); }
}

void FormManagerBase::SetPrintForm(const Ref<FormBase>& form) {
    // The print form isn't on the stack, so its Init and Finish are called directly here. The old
    // one is finished before the new one starts; null just takes it away.
    if (printForm_) DoMethod(*printForm_, CallMethodType::Finish, nullptr);
    printForm_ = form;
    if (printForm_) DoMethod(*printForm_, CallMethodType::Init, nullptr);
}

// --- The forms

void FormManagerBase::Draw(Graphics& g) {
    try {
        asyncRunning_ ? DrawLoadingScreen(g) : DrawForms(g);
    } catch (const std::exception& error) {
        Log::Always("FormManagerBase.Draw: " + TypeNameOf(error) + ": " + error.what());
    }
    // Reached after a logged exception too, so a failing form doesn't force full draws for good.
    drawall_ = false;
}

/// Drawn are the top form, the screens (a window only while all above let it show through) and, once after
/// every change of the stack, everything.
void FormManagerBase::DrawForms(Graphics& g) {
    if (Config::FRAMEWORK) drawall_ = false;
    int end = formStack_.Size() - 1;
    int first = 0;
    if (Config::FRAMEWORK) {
        for (int i = 0; i <= end; ++i) {
            FormBase& form = *formStack_.ElementAt(i);
            // The last match wins: the highest living full screen that hides what is below it.
            // Drawing starts there, and the forms underneath are left out.
            if (form.IsFilledScreen() && form.IsAlive() && !form.IsShowLowerForm()) first = i;
        }
        int waiting = GetFormIndex(waitForm_.Get());
        // Leaves out the forms above the waiting one. A waiting form that isn't on the stack has
        // the index -1, and one below first is hidden; neither changes the end.
        if (wait_ > 0 && waiting >= first) end = waiting;
    }
    Font font = g.GetFont();
    // The size is read again in each round, as a form may shorten the stack while it draws.
    for (int i = first; i <= end && i < formStack_.Size(); ++i) {
        Ref<FormBase> form = formStack_.ElementAt(i);
        bool isScreen = Config::FRAMEWORK ? form->IsFilledScreen() : form->CheckMainWindow();
        if (drawall_ || i == end || isScreen || IsSeenThrough(i, end))
            DrawForm(g, form, font, i == end);
    }
    DrawFloatingComponents(g);
}

bool FormManagerBase::IsSeenThrough(int index, int end) const {
    // For the form at end itself the loop is empty and the answer true; otherwise a single form
    // that hides what is below it settles the matter.
    for (int i = index + 1; i <= end; ++i) {
        if (!formStack_.ElementAt(i)->IsShowLowerForm()) return false;
    }
    return true;
}

void FormManagerBase::DrawForm(Graphics& g, const Ref<FormBase>& form, const Font& font,
                               bool isTop) {
    Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    // Touches go to the top form and to those that the surface admits, and during a wait to none.
    bool mayRegister = wait_ <= 0 && (isTop || (surface && surface->CanForceRegistTouch(*form)));
    RegistrationScope registration(surface, !mayRegister);
    // While the form draws, GetCurrentForm answers with it; the scope puts the former value back
    // on every way out.
    ResetScope current(currentForm_, form);
    if (!form->IsAlive()) return;
    bool inBlock = SurfaceManagerBase::IsAutoGLRender();
    if (inBlock) g.BeginGLRender(true);
    // Each form starts with the font that was set before the first, whatever the one below it has
    // chosen.
    g.SetFont(font);
    DoMethod(*form, CallMethodType::Draw, &g);
    if (inBlock) g.EndGLRender(false);
}

void FormManagerBase::DrawFloatingComponents(Graphics& g) {
    RegistrationScope registration(SurfaceManagerBase::CurrentSurface(), wait_ > 0);
    // Drawn after all forms and thus above them, also for forms that DrawForms has left out.
    for (int i = 0; i < GetFormsNum(); ++i) {
        GetForm(i)->ForEachComponent([&g](UIComponent& component) {
            if (component.DisplayMode == UIComponent::DisplayModes::Float) component.Draw(g);
        });
    }
}

// --- Loading: the screen of an asynchronous change, and the overlay that a form draws itself

void FormManagerBase::DrawLoadingScreen(Graphics& g) {
    // Zero means that no time is set yet, so the first paint of the loading screen starts the
    // clock.
    if (asyncBeginTime_ == 0) asyncBeginTime_ = JSystem::CurrentTimeMillis();
    DrawLoading(g, 255, Graphics::BLACK, "Loading");
}

void FormManagerBase::DrawLoading(Graphics& g, int screenAlpha, int32_t screenColor,
                                  const std::string& text) {
    const int64_t elapsed = JSystem::CurrentTimeMillis() - asyncBeginTime_;
    // The program's own method replaces everything below: fill, sign and text.
    if (asyncMethod_) return asyncMethod_(g, elapsed);
    Ptr<SurfaceBase> surface = SurfaceManagerBase::CurrentSurface();
    float width = static_cast<float>(surface->GetGameWidth());
    float height = static_cast<float>(surface->GetGameHeight());
    // Undoes the current origin, so that 0, 0 is the corner and the fill covers the whole area.
    const OriginScope corner(g, -g.GetOriginFX(), -g.GetOriginFY());
    g.SetColor(screenColor);
    if (screenAlpha >= 255) {
        g.FillRect(0, 0, width, height);
    } else if (screenAlpha > 0) {
        // The two weights add up to 255: at a screenAlpha of 128 the colour counts 128 and the
        // picture beneath it 127.
        const RenderModeScope mix(g, Graphics::OP_ADD, screenAlpha, 255 - screenAlpha);
        g.FillRect(0, 0, width, height);
    }
    const FontScope font(g, 8);
    float textWidth = static_cast<float>(g.StringWidth(text));
    {
        // A twelfth of a turn every 100 ms
        float angle = static_cast<float>(elapsed / 100 % 12 * 30);
        // Both matrices end with this block, so the text below is drawn at full size and upright.
        const MatrixScope small(g, Matrix::ScaleTemporary(0.13f, 0.13f, 0, 0));
        const MatrixScope turned(g, Matrix::RotateTemporary(angle, 0, 0));
        // Centred over the text: with a width of 240 and a text of 40, the text runs from 196 to
        // 236 and the sign stands at 216.
        IApplication::GetResource().DrawSeb(g, width - textWidth / 2 - 4, height - 20,
                                            Tovanlib::CONNECTING_ANIM);
    }
    g.SetColor(255, 255, 255);
    g.DrawString(text, width - textWidth - 4, height - 4, Graphics::ANCHOR_BOTTOM);
}

}  // namespace tovan::orrin::form
