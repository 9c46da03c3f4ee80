// One frame of the forms. It runs in passes: a pass that has updated the top form, or seen the online client
// change it, is followed by another one, so that whatever the update has opened or closed is settled, and a
// new top form updated, before the frame is painted. The order of the steps is what screens rely on.
#include <algorithm>
#include <set>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/media/sound_player.h"
#include "framework/online/notify_manager.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/panels/fep_panel.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/storage/save_recorder_base.h"

namespace tovan::orrin::form {

namespace {

int64_t Now() { return JSystem::CurrentTimeMillis(); }

/// The profiler keeps the pointer, so every name is made once and stays.
const char* SampleName(const FormBase& form, const char* operation) {
    if (!Profiler::Enabled) return operation;
    static std::set<std::string> names;
    return names.insert(form.ToString() + operation).first->c_str();
}

}  // namespace

bool FormManagerBase::Execute() {
    while (!ExecutePass()) {}
    endUpdateTime_ = Now();
    Ref<FormBase> top = GetTopForm();
    endUpdateForm_ = top && top->IsAlive() ? top : nullptr;
    if (Config::DEBUG_SLOW && Canvas::GetInstance()->CheckKeyState(Canvas::KEY_ASTERISK))
        Deactivate();
    return true;
}

/// A save that the online client has asked for is made on every way out, also by an exception.
bool FormManagerBase::ExecutePass() {
    TovanBase& client = *TovanBase::GetInstance();
    try {
        bool done = RunPass(client);
        SaveReserved(client);
        return done;
    } catch (...) {
        client.SetReserveSaveEnable(true);
        SaveReserved(client);
        throw;
    }
}

bool FormManagerBase::RunPass(TovanBase& client) {
    if (formStack_.IsEmpty() || LeaveOnTermination()) return true;
    if (!IApplication::Visible()) {
        Deactivate();
        SoundPlayer::GetInstance()->Suspend();
        IApplication::Sleep(100);
        return true;
    }
    SoundPlayer::GetInstance()->Resume();
    Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance()->GetSurfaceManager();
    if (surfaces && !std::exchange(surfaceInitialized_, true)) surfaces->AdjustSurfaceLayout();
    if (NotifyManager* notify = NotifyManager::GetInstance()) notify->UpdateValues();

    while (lockUpdateCount_ > 0) {
        if (lockUpdateTime_ == 0) lockUpdateTime_ = Now();
        JThread::Sleep(1);
    }
    updateStartTime_ = std::max(Now(), updateStartTime_ + 1);
    if (SaveRecorderBase* recorder = SaveRecorderBase::GetInstance()) recorder->Lock();

    if (resume_ && !asyncRunning_ && !formStack_.IsEmpty()) ResumeTopForm();
    ExecuteInitAndFinish();
    if (LeaveOnTermination()) return true;
    if (std::exchange(showTerminationDialog_, false) && AskForTermination()) return true;
    ExecuteInitAndFinish();

    if (slow_ && ++slowCount_ % 20 != 0) {
        Canvas::GetInstance()->DecideKeyState();
        TouchStep();
        return EndPass();
    }
    if (pause_ || asyncRunning_) {
        PreUpdate();
        TouchStep();
        return EndPass();
    }
    if (!std::exchange(serviceUpdate_, true)) {
        Ref<FormBase> top = GetTopForm();
        client.Update();
        if (!(GetTopForm() == top)) return false;
    }
    if (auto* entry = panel::FepPanel::Current()) {
        if (entry->Update()) ExecuteInitAndFinish();
        if (Config::GUI_INPUTPANEL) {  // the application's own box needs the keys, and keeps them
            PreUpdate();
            UpdateDialog();
            return EndPass();
        }
    }
    UpdateDialog();
    if (!formStack_.IsEmpty() && wait_ > 0) {
        ProcWait();
        if (wait_ > 0) return EndPass();
    }
    return UpdateTopForm() ? EndPass() : false;
}

bool FormManagerBase::EndPass() {
    if (SaveRecorderBase* recorder = SaveRecorderBase::GetInstance()) recorder->Unlock(true);
    waitLateUpdate_ = false;
    OnUpdated();
    serviceUpdate_ = false;
    LeaveOnTermination();
    return true;
}

/// The program ends: the forms leave without their Finish.
bool FormManagerBase::LeaveOnTermination() {
    if (!IApplication::IsTermination()) return false;
    if (asyncRunning_) asyncThread_.Interrupt();
    formStack_.RemoveAllElements();
    return true;
}

void FormManagerBase::ResumeTopForm() {
    Ref<FormBase> top = GetTopForm();
    ResetScope current(currentForm_, top);
    if (top->IsAlive() && DoMethod(*top, CallMethodType::Resume, nullptr)) {
        resume_ = false;
    } else {
        WarnOnce(*top, "Resume");
    }
}

bool FormManagerBase::AskForTermination() {
    const auto leave = [this] {
        ProcessEvent(AppEventType::Exit);
        termination_ = true;
        RemoveAllForms();
    };
    if (Config::GUI_DIALOG) {
        MakeTerminationDialog().Show([leave](int answer) {
            if (answer == Dialog::BUTTON_YES) leave();
        });
        return true;
    }
    if (!DoTerminationDialog()) return false;
    leave();
    return true;
}

void FormManagerBase::UpdateDialog() {
    if (Dialog* dialog = Dialog::Current(); dialog && dialog->Update()) ExecuteInitAndFinish();
}

void FormManagerBase::TouchStep() {
    Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance()->GetSurfaceManager();
    if (!surfaces) return;
    surfaces->DoEvents();
    if (CheckInitOrFinish()) ExecuteInitAndFinish();
}

// --- The update of the top form: once a paint, since it waits in MODE_DRAW until the paint has been made

bool FormManagerBase::UpdateTopForm() {
    while (!formStack_.IsEmpty() && !asyncRunning_) {
        Ref<FormBase> top = GetTopForm();
        if (top->GetProcessMode() == MODE_PREUPDATE) {
            TouchStep();
            if (asyncRunning_) break;  // a touch has begun a change
            if (!(GetTopForm() == top) || top->GetProcessMode() != MODE_PREUPDATE) continue;
            PreUpdate();
            if (!top->IsAlive()) {  // closed by the back key
                ExecuteInitAndFinish();
                continue;
            }
            top->SetProcessMode(MODE_UPDATE);
        }
        if (top->GetProcessMode() != MODE_UPDATE) return true;

        int updates = CountUpdates(*top);
        {
            ResetScope current(currentForm_, top);
            ResetScope skipped(frameSkipped_, false);
            for (int i = 0; i < updates; ++i) {
                if (i > 0) top->SetProcessMode(MODE_UPDATE);
                frameSkipped_ = i > 0;
                bool done =
                    panel::FepPanel::Current() || DoMethod(*top, CallMethodType::Update, nullptr);
                if (done && top->GetProcessMode() == MODE_UPDATE) top->SetProcessMode(MODE_DRAW);
                if (!(GetTopForm() == top) || !top->IsAlive()) break;
            }
        }
        // A form that has closed itself goes now, and the one below it still gets its turn.
        bool closed = GetTopForm() == top && top->GetProcessMode() == MODE_FINISH;
        if (!closed) return false;
        ExecuteInitAndFinish();
    }
    return true;
}

/// One, unless the form has an update rate of its own or makes up for a slow frame.
int FormManagerBase::CountUpdates(const FormBase& top) {
    bool isSameTop = endUpdateForm_ == &top;
    if (!isSameTop) frameRateBuf_ = 0;
    int fps = GetTargetFps();
    if (fps <= 0) return 1;

    int count = 1;
    if (top.updateFrameRate_ > 0) {
        int rest = top.updateFrameRate_ - fps + frameRateBuf_;
        count += rest / fps;
        frameRateBuf_ = rest % fps;
    }
    int64_t elapsed = Now() - endUpdateTime_;
    if (isSameTop && top.frameSkip_ && elapsed < 1000) {
        float rate = static_cast<float>(top.updateFrameRate_ > 0 ? top.updateFrameRate_ : fps);
        float missed = static_cast<float>(std::min<int64_t>(elapsed, 2000 / fps));
        count = std::max(count, TruncInt(missed / (1000 / rate) + 0.1f));
    }
    return count;
}

// --- Starting and finishing forms

void FormManagerBase::ExecuteInitAndFinish() {
    if (asyncRunning_) return;
    if (asyncException_) std::rethrow_exception(std::exchange(asyncException_, nullptr));
    asyncChange_ ? StartAsyncThread() : InitAndFinish();
}

void FormManagerBase::StartAsyncThread() {
    asyncRunning_ = true;
    asyncChange_ = false;
    asyncBeginTime_ = 0;
    asyncThread_ = JThread([this] {
        try {
            InitAndFinish();
        } catch (...) { asyncException_ = std::current_exception(); }
        asyncRunning_ = false;
    });
    asyncThread_.Start();
}

/// Each of these calls may change the stack itself, so the positions are looked at anew.
void FormManagerBase::InitAndFinish() {
    for (int i = GetFormsNum() - 1; i >= 0; --i) CallOnChange(i, MODE_FINISH);
    for (int i = 0; i < GetFormsNum(); ++i) CallOnChange(i, MODE_INIT);
}

/// Init or Finish of the form at this place, if it waits for that. On a worker only the form's own call
/// runs there.
void FormManagerBase::CallOnChange(int index, int mode) {
    auto onMain = [](auto work) { return IApplication::RunOnUiThread(work, true); };
    Ref<FormBase> form = onMain([&]() -> Ref<FormBase> {
        if (index >= formStack_.Size() || GetForm(index)->GetProcessMode() != mode) return nullptr;
        return currentForm_ = GetForm(index);
    });
    if (!form) return;
    bool done = false;
    try {
        done = DoMethod(*form, mode == MODE_INIT ? CallMethodType::Init : CallMethodType::Finish,
                        nullptr);
    } catch (...) {
        onMain([this] { currentForm_ = nullptr; });
        throw;
    }
    onMain([&] {
        currentForm_ = nullptr;
        Settle(std::exchange(form, nullptr), mode, done);  // a finished form is freed here
    });
}

void FormManagerBase::Settle(const Ref<FormBase>& form, int mode, bool done) {
    // Touches and keys meant for the old screen don't reach the new one.
    Canvas* canvas = Canvas::GetInstance();
    if (Ptr<SurfaceManagerBase> surfaces = canvas->GetSurfaceManager()) {
        for (SurfaceBase* surface : surfaces->GetSurfaceList()) {
            if (surface->IsGameSurface()) surface->ClearTouchComponent();
        }
    }
    canvas->ClearKeyBuffer();
    if (!done) return WarnOnce(*form, mode == MODE_INIT ? "Init" : "Finish");
    if (form->GetProcessMode() != mode) return;
    if (mode == MODE_INIT) {
        form->SetProcessMode(MODE_PREUPDATE);
    } else {
        formStack_.RemoveElement(form);
    }
}

bool FormManagerBase::CheckInitOrFinish() const {
    return std::any_of(formStack_.begin(), formStack_.end(), [](const Ref<FormBase>& form) {
        return form->GetProcessMode() == MODE_FINISH || form->GetProcessMode() == MODE_INIT;
    });
}

void FormManagerBase::WarnOnce(const FormBase& form, const char* operation) {
    if (std::exchange(warning_, true)) return;
    TovanPlugin::ShowToast(form.ToString() + " の " + operation + "() で false が返されました。");
}

bool FormManagerBase::DoMethod(FormBase& form, CallMethodType method, Graphics* g) {
    switch (method) {
        case CallMethodType::Init: return form.Init();
        case CallMethodType::Update: {
            auto sample = Profiler::BeginSample(SampleName(form, ".Update"));
            return form.Update();
        }
        case CallMethodType::Draw: {
            auto sample = Profiler::BeginSample(SampleName(form, ".Draw"));
            form.Draw(*g);
            return true;
        }
        case CallMethodType::Resume: return form.Resume();
        case CallMethodType::Suspend: form.Suspend(); return true;
        case CallMethodType::Finish: return form.Finish();
    }
    return true;
}

void FormManagerBase::PreUpdate() { Canvas::GetInstance()->DecideKeyState(); }

void FormManagerBase::ProcWait() {
    if (wait_ <= 0 || --wait_ > 0) return;
    OnWaitFinished();
    ExecuteInitAndFinish();
}

// --- The end of the frame

void FormManagerBase::OnUpdated() {
    Canvas* canvas = Canvas::GetInstance();
    if (softlabel_) canvas->UpdateSoftLabel();
    softlabel_ = true;
    Canvas::BackLight(true);
    if (Now() - profilerTime_ >= 1000) {
        Profiler::SecondUpdate();
        profilerTime_ = Now();
    }
    if (tagFps_ > 0) {
        int interval = 1000 / tagFps_;
        // The host paces the frames; a subclass may insist on doing it here.
        while (manualFpsControl_ && Now() - oldTime_ < interval) JThread::Yield();
        int64_t elapsed = Now() - oldTime_;
        oldTime_ = Now();
        Measure();
        Vibrate(elapsed < 0 ? interval : elapsed);
    }
    Updated();
}

/// Counts the frames of a second; the one that closes the second isn't counted.
void FormManagerBase::Measure() {
    if (oldTime_ - fpsTime_ < 1000) {
        ++frameCount_;
        return;
    }
    fps_ = std::max(frameCount_, 1);
    frameCount_ = 0;
    fpsTime_ = oldTime_;
}

void FormManagerBase::Vibrate(int64_t elapsed) {
    if (vibeFlag_ == 1) {
        Canvas::Vibrator(int64_t{50});
        vibeFlag_ = 2;
    } else if (vibeFlag_ == 2) {
        vibeTime_ -= static_cast<int>(std::min<int64_t>(elapsed, vibeTime_));
        if (vibeTime_ < 1) vibeTime_ = vibeFlag_ = 0;
    }
}

void FormManagerBase::SaveReserved(TovanBase& client) {
    if (!client.reserveSaveEnable) return;
    int level = client.reserveSave.exchange(0);
    for (int attempt = 1; level != 0 && attempt <= 3; ++attempt) {
        try {
            if (attempt > 1) JThread::Sleep(500);
            level == 2 ? client.SaveAll() : client.Save();
            return;
        } catch (const std::exception& error) {
            Log::Always("reserved save, attempt " + std::to_string(attempt) + ": " + error.what());
        }
    }
}

}  // namespace tovan::orrin::form
