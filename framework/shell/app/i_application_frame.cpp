// The frame, the hand-over of work to the main thread, and the waits.
#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/display_metrics.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/core/string_util.h"
#include "framework/media/image.h"
#include "framework/media/seb.h"
#include "framework/media/sound_player.h"
#include "framework/render/graphics.h"
#include "framework/render/offscreen.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/panels/fallback_gui.h"
#include "framework/shell/panels/fep_panel.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

namespace {

int64_t Now() { return JSystem::CurrentTimeMillis(); }

void AdjustSurfaceLayout() {
    Canvas* canvas = Canvas::GetInstance(false);
    if (canvas && canvas->GetSurfaceManager()) canvas->GetSurfaceManager()->AdjustSurfaceLayout();
}

}  // namespace

// --- The frame, in the order of the host's calls

void IApplication::frame() {
    // The early returns below are ordered: the advertising id is still polled while a delayed quit
    // counts down, but no update work runs in those frames or once TerminateCheck says to stop.
    Profiler::FrameUpdate();
    auto sample = Profiler::BeginSample("Update");

    int height = host::get().window->height();
    // Zero means no height has been measured yet. A change counts only while totalFrames_ is at
    // most 19: 800 and then 760 in frame 5 sets touchOffset_, while the same change in frame 30 is
    // ignored and the old height is kept.
    if (lastScreenHeight_ == 0) {
        lastScreenHeight_ = height;
    } else if (lastScreenHeight_ != height && totalFrames_ <= 19) {
        touchOffset_ = true;
        lastScreenHeight_ = height;
    }
    if (updateAdvertisingId_) PollAdvertisingId();
    // A value of 3 gives two frames that count down to 1 and a third that calls quit. The counter
    // then stays at 1, so quit is called again in each frame that still comes.
    if (delayQuitFrames_ > 0) {
        if (delayQuitFrames_ > 1) {
            --delayQuitFrames_;
        } else {
            host::get().window->quit();
        }
        return;
    }
    if (TerminateCheck()) return;
    if (Config::DEBUG && host::get().input->pressed(host::Key::Q)) {
        Language::TranslateEnable(!Language::TranslateEnable());
    }
    if (Config::ORRIN_EDITOR && isPause_) return;

    Image::ResetAsyncImageTime();
    TovanPlugin::UpdateAppSize();
    // Counts only frames that got past the returns above, so paused editor frames and those of a
    // delayed quit are left out.
    ++totalFrames_;
    int64_t begin = Now();
    // Refreshed when more than 1000 ms have gone by, and put off for as long as a FepPanel is
    // current.
    if (begin - lastUpdateDisplayMetrics_ > 1000 && !panel::FepPanel::Current()) {
        DisplayMetrics::Update();
        lastUpdateDisplayMetrics_ = begin;
    }
    Guard([this] {
        // While update_ is set, RunOnUpdate runs its work at once instead of queueing it.
        // Handed-over tasks and queued updates come before OnUpdate, which therefore sees their
        // effects; an exception in one step skips the steps after it.
        ResetScope inUpdate(update_, true);
        SoundPlayer::GetInstance()->UpdateJingle();
        ExecuteUIMethods();
        ExecuteUpdateMethods();
        OnUpdate();
        RunListeners();
        Graphics::RemoveExpiredFontTextures();
    });
    // Runs outside the block above, so routines are stepped even when OnUpdate was skipped by an
    // early return inside it. Those that wait for the end of the frame are left to endFrame.
    RunRoutines(/*atEndOfFrame=*/false);
    updateTime_ = Now() - begin;
    TerminateCheck();
}

void IApplication::PollAdvertisingId() {
    const int state = TovanPlugin::CheckAdvertisingId();
    // Only 0 and 1 end the polling. With any other state updateAdvertisingId_ stays set and the
    // next frame asks again.
    if (state != 0 && state != 1) return;
    advertisingId_ = TovanPlugin::GetAdvertisingId();
    updateAdvertisingId_ = false;
}

void IApplication::lateFrame() {
    if (TerminateCheck()) return;
    ExecuteUIMethods();
    TerminateCheck();
}

void IApplication::passes() {
    // Taken here and not in paint, so that renderTime_ covers the offscreen passes as well as the
    // drawing.
    renderBeginTime_ = Now();
    if (!termination_) Offscreen::RunPasses();
}

void IApplication::touch() {
    // TerminateCheck comes first, so a call that ends here for termination uses up none of the
    // skipped events. While one of the application's own boxes is open the canvas gets no input.
    if (TerminateCheck() || SkipsGuiEvent()) return;
    ExecuteUIMethods();
    if (!IsGUIOpen()) Canvas::GetInstance()->OnInputUpdate();
}

void IApplication::paint() {
    if (TerminateCheck() || SkipsGuiEvent()) return;
    ExecuteUIMethods();
    // One of the tasks just run may have set termination_, so it is looked at again before
    // anything is drawn.
    if (termination_) return;

    // After an error in drawing, the forms are removed before the error is reported. During
    // termination the exception is dropped, since a failure is then of no interest to the user.
    try {
        ResetScope inPaint(rendering_, true);
        auto sample = Profiler::BeginSample("OnDraw");
        Seb::ThisFrameRenderAnimation();
        Seb::ResetThisFrameRender();
        Graphics::InitGUIGroup();
        OnDraw();
    } catch (const std::exception& error) {
        if (!termination_) {
            if (FormManagerBase* forms = GetFormManager()) forms->RemoveAllForms();
            Error(error);
        }
    }
    // Stands after the try block so that the group is closed when OnDraw throws, too. The
    // application's own box follows in a group of its own and so lies over the forms.
    Graphics::EndGUIGroup();
    if (Config::GUI_INPUTPANEL) DrawGUI();
    renderTime_ = Now() - renderBeginTime_;
    LogDrawCalls();
}

void IApplication::endFrame() { RunRoutines(/*atEndOfFrame=*/true); }

/// After a change of the resolution the next GUI events would still see the old screen.
bool IApplication::SkipsGuiEvent() {
    // Each call uses up one skipped event, so a caller must ask just once per event. touch and
    // paint share the counter: a value of 10 covers five of each when they alternate.
    if (resolutionChangedWait_ == 0) return false;
    --resolutionChangedWait_;
    return true;
}

int IApplication::drain() { return ExecuteUIMethods(); }

// Logs that a developer has asked for, of this one frame.
void IApplication::LogDrawCalls() {
    if (Log::IsLoggingDrawCall) {
        std::string lines;
        int sum = 0;
        for (const auto& [name, count] : Log::EndLogDrawCall()) {
            sum += count;
            lines += "\n[" + StringUtil::FormatString(std::to_string(count), 2) + "] " + name;
        }
        Log::Info("========== DrawCallLog ==========\ncalls [" + std::to_string(sum) + "]" + lines);
    }
    if (Log::IsLoggingMesh) {
        auto meshes = Log::EndLogMesh();
        // Highest Z first; the stable sort keeps meshes of equal Z in the order in which they were
        // logged.
        std::stable_sort(meshes.begin(), meshes.end(),
                         [](const auto& a, const auto& b) { return a.Z > b.Z; });
        std::string text = "========== Mesh ==========";
        for (size_t i = 0; i < meshes.size(); ++i) {
            const auto& mesh = meshes[i];
            // A new line starts when the image or the Z differs from the mesh before; neighbours
            // that share both only add their coordinates to the line.
            if (i == 0 || meshes[i - 1].Image != mesh.Image || meshes[i - 1].Z != mesh.Z) {
                text += "\n[" + std::to_string(mesh.Z) + "] " + mesh.Image + " ";
            }
            text += "(" + std::to_string(mesh.X) + "," + std::to_string(mesh.Y) + ")";
        }
        Log::Info(text);
    }
}

// --- The application's own boxes

void IApplication::StartGUI_Input(const std::string& title, const std::string& text, int,
                                  const std::string& positive, const std::string& negative) {
    gui_->StartInput(title, text, positive, negative);
}

void IApplication::StartGUI_Dialog(int type, const std::string& title, const std::string& msg,
                                   const std::optional<std::string>& cmds) {
    gui_->StartDialog(type, title, msg, cmds);
}

// Not a mere query: for an open box each call also runs its Update. A closed box counts as ended
// and is not updated.
bool IApplication::IsEndGUI() { return !gui_->IsOpen() || gui_->Update(); }
int IApplication::GetGUI_Result() const { return gui_->GetResult(); }
std::string IApplication::GetGUI_InputText() const { return gui_->GetText(); }
bool IApplication::IsGUIOpen() { return instance_ && instance_->gui_->IsOpen(); }

void IApplication::InitGUI(float scale) {
    // Back to the default sizes first. DrawGUI calls this for each drawing, and without the reset
    // the scale would be multiplied in again every time.
    gui_->styles = {};
    auto& [input, button, label, message] = gui_->styles;
    for (int* size : {&input, &button, &label, &message})
        *size = TruncInt(static_cast<float>(*size) * scale);
}

void IApplication::DrawGUI() {
    // A box that ends in this very update is no longer drawn.
    if (IsEndGUI()) return;
    InitGUI(static_cast<float>(FallbackGui::GetScale()));
    Canvas& canvas = *Canvas::GetInstance();
    Graphics::InitGUIGroup();
    // BeginPaint may give null; EndPaint is called only for a painting that was begun.
    if (Graphics* g = canvas.BeginPaint()) {
        Guard([&] { gui_->Draw(*g); });
        canvas.EndPaint();
    }
    Graphics::EndGUIGroup();
}

// --- Work for the main thread

bool IApplication::CheckUiThread() {
    // With no application object, every thread counts as the main thread.
    return !instance_ || instance_->uiThread_ == std::this_thread::get_id();
}

// Needs an application object, as instance_ is used without a check.
void IApplication::Hand(std::function<void()> work, bool wait) {
    instance_->uiTasks_.Add(std::move(work), wait);
}

void IApplication::LogDropped(const std::exception& error) {
    Log::Always("RunOnUiThread: " + TypeNameOf(error) + ": " + error.what());
}

bool IApplication::RunOnUpdate(std::function<void()> work) {
    // True means the work has already run, false that it waits for ExecuteUpdateMethods in a later
    // update.
    if (update_) {
        work();
    } else {
        updateTasks_.push_back(std::move(work));
    }
    return update_;
}

/// A task that throws ends the frame's update; those after it run in the next frame.
void IApplication::ExecuteUpdateMethods() {
    while (!updateTasks_.empty()) {
        // Taken out of the queue before it runs, so a task that throws is not tried again in the
        // next frame.
        std::function<void()> task = std::move(updateTasks_.front());
        updateTasks_.pop_front();
        try {
            task();
        } catch (const std::exception& error) {
            Log::Println("ExecuteUpdateMethods:" + TypeNameOf(error) + ":" + error.what());
            throw;
        }
    }
}

// Every change makes a new list, so that a frame can go through its own in peace.
int IApplication::AddUpdated(std::function<void()> listener, const void* target) {
    // The id returned is what RemoveUpdated takes; 0 stands for no application object and no
    // listener added.
    if (!instance_) return 0;
    std::lock_guard lock(instance_->listenersLock_);
    auto listeners = std::make_shared<std::vector<Listener>>(*instance_->listeners_);
    listeners->push_back({++instance_->lastListenerId_, std::move(listener), target});
    instance_->listeners_ = listeners;
    return instance_->lastListenerId_;
}

void IApplication::RemoveUpdated(int id) {
    if (!instance_) return;
    std::lock_guard lock(instance_->listenersLock_);
    auto listeners = std::make_shared<std::vector<Listener>>(*instance_->listeners_);
    // An unknown id removes nothing. A listener removed during a frame may still be called in that
    // frame, because RunListeners goes on with the list it took.
    std::erase_if(*listeners, [id](const Listener& l) { return l.id == id; });
    instance_->listeners_ = listeners;
}

void IApplication::RunListeners() {
    std::shared_ptr<const std::vector<Listener>> listeners;
    {
        // The lock is held only while the pointer is copied. A listener can therefore call
        // AddUpdated or RemoveUpdated, which take the same lock, without blocking itself.
        std::lock_guard lock(listenersLock_);
        listeners = listeners_;
    }
    for (auto next = listeners->begin(); next != listeners->end(); ++next) {
        // Equal listeners run once per frame, at the place of the first: A, B, A calls A and then
        // B.
        auto isSame = [next](const Listener& earlier) { return earlier.IsSame(*next); };
        if (std::none_of(listeners->begin(), next, isSame)) next->call();
    }
}

bool IApplication::Listener::IsSame(const Listener& other) const {
    // Plain functions are equal when target and address agree. Other callables, such as lambdas,
    // are compared only by type and target, not by what they captured, and with a null target they
    // are never equal.
    if (target != other.target || call.target_type() != other.call.target_type()) return false;
    const auto* function = call.target<void (*)()>();
    return function ? *function == *other.call.target<void (*)()>() : target != nullptr;
}

void IApplication::StartRoutine(Routine routine) {
    if (!instance_) return;
    instance_->routines_.push_back(std::move(routine));
    // The first step runs at once, before StartRoutine returns. The iterator stays valid if that
    // step starts more routines, since a list does not move its elements.
    instance_->StepRoutine(std::prev(instance_->routines_.end()));
}

void IApplication::StepRoutine(std::list<Routine>::iterator routine) {
    // Stays true when Step throws, so a failed routine is logged and then erased rather than
    // stepped again.
    bool ended = true;
    try {
        ended = routine->Step();
    } catch (const std::exception& error) {
        Log::Always("routine: " + TypeNameOf(error) + ": " + error.what());
    }
    if (ended) routines_.erase(routine);
}

void IApplication::RunRoutines(bool atEndOfFrame) {
    // A routine may start others: they have had their first steps and go on in the next frame.
    size_t count = routines_.size();
    for (auto it = routines_.begin(); count > 0; --count) {
        // Moved on before the step, because StepRoutine may erase the routine it is given.
        const auto routine = it++;
        if (routine->WaitsForEndOfFrame() == atEndOfFrame) StepRoutine(routine);
    }
}

// --- Waits

bool IApplication::IsWaiting() { return instance_ && instance_->isWaiting_; }

bool IApplication::Wait(const std::function<bool()>& until, int64_t interval, int64_t timeout) {
    // A condition that already holds returns without a sleep and without marking the application
    // as waiting.
    if (until()) return true;
    bool onUi = instance_ && CheckUiThread();
    std::atomic<bool> unseen;  // only a wait of the main thread is others' business
    ResetScope waiting(onUi ? instance_->isWaiting_ : unseen, true);
    int64_t begin = Now();
    do {
        // Zero or less means no limit. The time is looked at only between sleeps: with an interval
        // of 100 and a timeout of 250, the wait gives up at about 300 ms.
        if (timeout > 0 && Now() - begin > timeout) return false;
        if (onUi) {
            instance_->isWaiting_ = true;  // again: a task may have waited, too
            // Other threads may hand work over meanwhile. If the main thread did not do it here, a
            // condition that depends on such work would never come true.
            instance_->ExecuteUIMethods();
            AdjustSurfaceLayout();
        }
        JThread::Sleep(interval);
    } while (!until());
    return true;
}

void IApplication::Sleep(int64_t ms) {
    int64_t begin = Now();
    // The clock may be set back; a negative difference ends the sleep instead of stretching it by
    // the jump. The 50 ms steps round up: 100 ms takes about 150. Unlike Wait, this runs no tasks
    // handed over by other threads.
    while (Now() - begin >= 0 && Now() - begin <= ms) {
        try {
            if (CheckUiThread()) AdjustSurfaceLayout();
        } catch (const std::exception& error) { Log::Info("Sleep", &error); }
        JThread::Sleep(50);
    }
}

}  // namespace tovan::orrin::ui
