// The stack of forms, and what each frame does with it. Execute, once a frame, removes closed forms, starts new ones,
// hands out the touches and updates the top form once a paint; OnDraw, once a repaint, draws. The program has one
// manager, of its own subclass.
#pragma once
#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/java/j_thread.h"
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "framework/names.h"
#include "framework/shell/app/app_event.h"
#include "framework/shell/app/routine.h"
#include "framework/shell/forms/form_base.h"

namespace tovan::orrin::form {

class FormManagerBase {
public:
    // Where a form stands
    static constexpr int MODE_INIT = 0;       // pushed, waits for Init
    static constexpr int MODE_PREUPDATE = 1;  // drawn; gets touches before its next update
    static constexpr int MODE_UPDATE = 2;
    static constexpr int MODE_DRAW = 3;    // updated, waits for the paint
    static constexpr int MODE_FINISH = 4;  // closed, waits for Finish

    enum class CallMethodType { Init, Update, Draw, Resume, Suspend, Finish };

    /// Draws a loading screen of the program's own. It gets the ms since that screen came up.
    using AsyncMethod = std::function<void(Graphics&, int64_t)>;
    using OnCaptureCompleted = std::function<void(const std::vector<std::string>& files)>;

    static FormManagerBase* GetInstance() { return instance_; }  // null before one was made
    virtual ~FormManagerBase();
    FormManagerBase(const FormManagerBase&) = delete;
    FormManagerBase& operator=(const FormManagerBase&) = delete;

    // --- The stack; index 0 is the bottom. None when it is empty.
    Ref<FormBase> GetTopForm() const;
    Ref<FormBase> GetDownForm() const;
    Ref<FormBase> GetCurrentForm() const;  // the one whose operation is running, else the top form
    Ref<FormBase> GetForm(int index) const;
    int GetFormIndex(const FormBase* form) const;  // -1: not on the stack
    int GetFormsNum() const;
    Ref<FormBase> Top() const { return GetTopForm(); }
    Ref<FormBase> Front() const { return GetTopForm(); }
    Ref<FormBase> Down() const { return GetDownForm(); }
    Ref<FormBase> Back() const { return GetDownForm(); }
    Ref<FormBase> Current() const { return GetCurrentForm(); }
    Ref<FormBase> operator[](int index) const { return GetForm(index); }
    int Count() const { return GetFormsNum(); }
    static bool CheckUsable(const FormBase& form) { return form.GetProcessMode() != MODE_FINISH; }

    // --- Changing it. All return true. A form that is on the stack already is moved and goes on.
    bool Push(const Ref<FormBase>& form) { return Push(nullptr, form, false); }
    /// Just above `position` (below it with `before`) while that form is alive, else on top (at the bottom).
    bool Push(const FormBase* position, const Ref<FormBase>& form, bool before = false);
    bool Pop() { return Pop(nullptr); }
    bool Pop(FormBase* form);  // null: the top form
    /// Makes `form` the only one. Called by `form` itself, it starts anew with Init, without Finish.
    /// With `async` a worker runs the Finish and Init that follow, while the frames show a loading screen;
    /// what they throw comes out of a later Execute. They may use the stack, their labels and touch hooks;
    /// whatever else the frames touch is theirs to hand over.
    bool ChangeCurrentForm(const Ref<FormBase>& form, bool async = false);
    bool RemoveAllForms();
    void RemoveAllDialogs();  // closes the windows above the highest main window
    void MoveToTop(const Ref<FormBase>& form);
    void MoveToDown(const Ref<FormBase>& form);

    // --- The frame
    bool Execute();
    virtual void OnDraw();
    /// The forms; called by the surface that shows them.
    void Draw(Graphics& g);
    /// At the next paint, hidden windows too.
    void DrawAllForms(bool /*flush*/ = false) { drawall_ = true; }
    void DrawSkip() { drawskip_ = true; }  // the next paint keeps the last picture
    bool IsDrawSkip() const { return drawskip_; }
    void SurfaceChanged() { surfaceChanged_ = true; }
    /// A form over everything: drawn, never updated.
    void SetPrintForm(const Ref<FormBase>& form);
    /// A fill of the colour at `screenAlpha` of 255, a turning sign and the text.
    void DrawLoading(Graphics& g, int screenAlpha, int32_t screenColor, const std::string& text);
    void SetAsyncMethod(AsyncMethod method) { asyncMethod_ = std::move(method); }
    /// Writes pictures of the screen in the sizes of `captureTables` ("width:height,suffix").
    void Capture(SurfaceBase* view, std::vector<std::string> captureTables,
                 OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen);
    bool IsCapturing() const { return capturing_; }

    virtual bool DoMethod(FormBase& form, CallMethodType method, Graphics* g);
    virtual void SetWait(int frames);  // no updates for so many frames
    void ProcWait();
    bool IsWait() const { return wait_ > 0; }
    Ref<FormBase> GetWaitForm() const;
    void SetPause(bool pause);
    bool IsPause() const { return pause_; }
    void SetSlow(bool slow) { slow_ = slow, slowCount_ = 0; }
    bool IsSlow() const { return slow_; }
    virtual void Resume();
    void Deactivate() { endUpdateForm_ = nullptr; }  // the next frame makes up for no lost time
    bool IsFormChanging() const { return asyncChange_ || asyncRunning_; }
    int64_t GetUpdateStartTime() const { return updateStartTime_; }
    bool IsFrameSkipped() const { return frameSkipped_; }  // a further update of the same frame

    // --- Frames a second
    int GetTargetFps() const;
    void SetTargetFps(int fps) { tagFps_ = fps; }
    int GetFps() const { return fps_; }  // measured
    void StartVibrator(int ms) { vibeTime_ = ms, vibeFlag_ = 1; }
    void StopVibrator() { vibeFlag_ = 0; }

    // --- Leaving
    void ShowTerminationDialog();  // the next frame asks the player
    bool CheckShowTerminationDialog() const { return showTerminationDialog_; }
    static void ProcessEvent(AppEventType type, std::vector<std::string> args = {});
    void ProcessEvent(const AppEvent& event);
    void ProcessBackKey(bool terminate = true);

    // --- For workers that copy the state of the game
    void LockUpdate();
    int64_t UnlockUpdate();  // ms that the frame has waited, once the last lock is gone
    bool WaitLateUpdate();   // false: the application is blocked itself

protected:
    FormManagerBase();

    virtual bool DoTerminationDialog();  // true: leave
    virtual void PreUpdate();            // latches the keys
    virtual void Updated() {}
    virtual void PreDraw() {}
    virtual void Drawn() {}
    virtual void OnProcessEvent(const AppEvent&) {}
    virtual void OnWaitFinished() {}

    bool manualFpsControl_ = false;

private:
    // The frame (form_manager_frame.cpp)
    bool ExecutePass();  // true: the frame is done
    bool RunPass(TovanBase& client);
    bool EndPass();
    bool LeaveOnTermination();
    void ResumeTopForm();
    bool AskForTermination();  // true: leaving, or the question is a form
    static Dialog MakeTerminationDialog();
    void UpdateDialog();
    void TouchStep();
    bool UpdateTopForm();  // true: nothing is left to update
    int CountUpdates(const FormBase& top);
    void ExecuteInitAndFinish();
    void StartAsyncThread();
    void InitAndFinish();
    bool CheckInitOrFinish() const;
    void CallOnChange(int index, int mode);
    void Settle(const Ref<FormBase>& form, int mode, bool done);
    void WarnOnce(const FormBase& form, const char* operation);
    void OnUpdated();
    void Measure();
    void Vibrate(int64_t elapsed);
    static void SaveReserved(TovanBase& client);

    // The stack
    template <class Look>
    auto Guarded(Look look) const;
    void Insert(const FormBase* position, const Ref<FormBase>& form, bool before);
    void Remove(FormBase* form);
    void Move(const Ref<FormBase>& form, int index);
    void ShowSoftLabels(const FormBase& form);
    void RestoreGameState(const Ref<FormBase>& form);
    bool OfferDownwards(const std::function<bool(FormBase&)>& offer);

    // The paint (form_manager_draw.cpp)
    void Paint();
    void DrawLoadingScreen(Graphics& g);
    void DrawForms(Graphics& g);
    void DrawForm(Graphics& g, const Ref<FormBase>& form, const Font& font, bool isTop);
    bool IsSeenThrough(int index, int end) const;  // all forms above it show what is below them
    void DrawFloatingComponents(Graphics& g);
    void DrawPrintForm(Graphics& g);
    Routine CaptureAll(SurfaceBase* view, std::vector<std::string> captureTables,
                       OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen);

    static inline FormManagerBase* instance_ = nullptr;

    Vector<Ref<FormBase>> formStack_;
    Ref<FormBase> currentForm_;
    Ref<FormBase> printForm_;
    Ref<FormBase> endUpdateForm_;  // top form at the end of the last frame; none: no catching up
    Ref<FormBase> waitForm_;
    std::vector<std::pair<std::weak_ptr<FormBase>, bool>> formIsGame_;

    // An asynchronous change
    std::atomic<bool> asyncChange_ = false;   // is asked for
    std::atomic<bool> asyncRunning_ = false;  // cleared by the worker, when the exception is set
    JThread asyncThread_;
    std::exception_ptr asyncException_;
    int64_t asyncBeginTime_ = 0;  // of the loading screen
    AsyncMethod asyncMethod_;

    bool resume_ = false;
    std::atomic<bool> drawall_ = true;
    bool drawskip_ = false;
    bool softlabel_ = true;
    bool showTerminationDialog_ = false;
    bool termination_ = false;  // the player has confirmed
    bool pause_ = false;
    bool surfaceChanged_ = false;
    bool surfaceInitialized_ = false;
    bool serviceUpdate_ = false;  // the online client had its call in this frame
    bool notifiedExitEvent_ = false;
    bool warning_ = false;
    bool frameSkipped_ = false;
    bool slow_ = false;
    int slowCount_ = 0;
    int wait_ = 0;

    bool capturing_ = false;
    int captureCount_ = 0;

    std::mutex lockUpdateLock_;
    std::atomic<int> lockUpdateCount_ = 0;
    std::atomic<int64_t> lockUpdateTime_ = 0;  // since when the frame waits, 0: it doesn't
    std::atomic<bool> waitLateUpdate_ = false;

    int64_t updateStartTime_ = 0;
    int64_t endUpdateTime_ = 0;
    int frameRateBuf_ = 0;  // left over by the count of updates
    int64_t oldTime_ = 0;
    int64_t fpsTime_ = 0;
    int64_t profilerTime_ = 0;
    int tagFps_ = 0;
    int fps_ = 0;
    int frameCount_ = 0;
    int vibeTime_ = 0;
    int vibeFlag_ = 0;  // 1 asked for, 2 running
};

}  // namespace tovan::orrin::form
