// The application object: the one thing that the host calls. It starts everything in a fixed order, runs the
// frame, carries work of other threads over to the main thread and ends the program when no form is left.
// The program derives its own class from it, registers it with Init(this) and hands it to host::run.
// What many modules call is static. Without an application, as in the test of a single module, these functions
// return neutral values, and handed-over work runs at once.
#pragma once
#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <functional>
#include <limits>
#include <list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <type_traits>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "framework/shell/app/routine.h"
#include "framework/shell/app/task_queue.h"
#include "host/host.h"

namespace tovan::orrin::ui {

class IApplication : public host::App {
public:
    static IApplication* GetCurrentApp() { return instance_; }
    ~IApplication() override;
    IApplication(const IApplication&) = delete;
    IApplication& operator=(const IApplication&) = delete;

    // --- For the program's class, in the order of their calls
    /// Config::Create with the program's settings; nothing else exists yet.
    virtual void OnConfigure() {}
    virtual void OnAwake() {}
    /// Makes the first form current; before the language and the framework's own pictures are there.
    virtual void OnCreate() {}
    virtual void OnStart() {}
    virtual void OnRestart() {}  // the window has gained the focus
    virtual void OnStop() {}     // and lost it
    virtual void OnSuspend() {}  // after every form was suspended
    virtual void OnResume() {}   // after every form was resumed
    virtual void OnUpdate() = 0;
    virtual void OnDraw() = 0;
    virtual void OnRender() {}
    virtual void OnDestroy() {}
    virtual FormManagerBase* GetFormManager();

    // --- Main thread
    static bool CheckUiThread();
    /// Runs `work` on the main thread: at once when called there, else between two updates. With `wait`
    /// the caller blocks until it has run, and gets its result and its exception; without, a default value
    /// and a line in the log. Never call it with `wait` while holding a lock.
    template <class Work>
    static std::invoke_result_t<Work&> RunOnUiThread(Work work, bool wait) {
        using Result = std::invoke_result_t<Work&>;
        if (CheckUiThread()) {
            try {
                return work();
            } catch (const std::exception& error) {
                if (wait) throw;
                LogDropped(error);
            }
            return Result();
        }
        if constexpr (std::is_void_v<Result>) {
            Hand(std::move(work), wait);
        } else {
            auto result = std::make_shared<std::optional<Result>>();
            Hand([work = std::move(work), result]() mutable { result->emplace(work()); }, wait);
            return wait ? std::move(**result) : Result();
        }
    }
    /// Main thread only. Runs `work` within the frame's update: at once (true) or in the next frame (false).
    bool RunOnUpdate(std::function<void()> work);
    /// Waits until `until` holds; false after `timeout` ms (0: never). On the main thread handed-over work
    /// goes on meanwhile.
    static bool Wait(const std::function<bool()>& until, int64_t interval, int64_t timeout);
    /// Sleeps in slices of 50 ms and keeps the layout of the surfaces current.
    static void Sleep(int64_t ms);
    static bool IsWaiting();
    /// `listener` runs after every update until the returned id is removed. Any thread. The same function,
    /// or the same code for the same `target`, runs once a frame however often it was added.
    static int AddUpdated(std::function<void()> listener, const void* target = nullptr);
    static void RemoveUpdated(int id);
    /// Runs the routine to its first wait, and on in every frame until it ends. Main thread only.
    static void StartRoutine(Routine routine);

    // --- Life
    void Terminate();
    static bool IsTermination();
    void Deactivate();
    static bool Visible();
    bool Focus() const { return visible_ && isFocus_; }
    bool HasWindowFocus() const { return isFocus_; }
    static int32_t TotalFrames();
    static int32_t GetTotalFrames() { return TotalFrames(); }
    static bool IsRendering();

    // --- Screen. Ratios say how many device pixels a game pixel has, in percent.
    void SetViewport(int width, int height) { viewportWidth_ = width, viewportHeight_ = height; }
    static std::array<int, 2> GetViewport();
    static float GetScaleRatio(bool forceAuto);
    void SetScaleRatio(float ratio) { fixedScaleRatio_ = ratio; }  // not-a-number: automatic
    static float GetResolutionScaleRatio();
    void SetResolutionScaleRatio(float ratio);
    float GetHalfResolutionScaleRatio();
    static int GetWidth();  // device pixels in the present resolution
    static int GetHeight();
    static int GetWidth2();  // the same at full resolution
    static int GetHeight2();
    static int GetOrientation();  // 0 upright, 1 turned right, 2 upside down, 3 turned left
    static void SetOrientation(int orientation);
    static bool IsAutoOrientation() { return true; }
    static void ResetOrientation();
    static bool IsSide();  // wider than high
    static bool GetRotateCheck() { return false; }
    static void SetRotateCheck(bool) {}
    /// The height changed while the program was starting: surfaces move their touches.
    static bool TouchOffset();

    // --- Device and surroundings
    static int GetBattery();  // percent
    static bool IsBatteryCharging();
    static bool IsTablet();
    static int GetSystemBarHeight();
    static std::string GetPackageName();
    static std::string GetDataPath();  // the folder for everything that is written
    static std::string GetSourceURL();
    static std::optional<std::string> GetProperty(const std::string& key);
    static std::string GetAdvertisingId();  // empty until updateAdvertisingId_ has fetched it
    static Bytes LoadBytes(const std::string& path);  // throws for a missing file
    static void SetOpenBrowsing();
    static void SetReadyAd(bool ready) { readyAd_ = ready; }
    static bool GetReadyAd() { return readyAd_; }
    void SetCommonControl(std::shared_ptr<CommonControl> control);
    CommonControl* GetCommonControl() const { return commonControl_.get(); }
    static ResourceManager& GetResource();  // the framework's own pictures
    Handler& GetHandler() { return *handler_; }
    std::vector<std::string> GetLaunchArguments();
    /// Words between blanks; between quotes they may hold blanks or nothing.
    static std::vector<std::string> SplitArguments(std::string_view text);
    static bool IsPaintModeEnable();  // a developer's ruler, switched on by ORRIN_PAINT_MODE=on
    int64_t GetRenderTime() const { return renderTime_; }
    int64_t GetUpdateTime() const { return updateTime_; }
    void StartAsyncConnectThread();

    /// The module of the running application; see ApplicationManager.
    static const Assembly& GetEntryAssembly();

    // --- Boxes that the application draws itself, while Config::GUI_INPUTPANEL is set. See FallbackGui.
    void StartGUI_Input(const std::string& title, const std::string& text, int mode,
                        const std::string& positive, const std::string& negative);
    void StartGUI_Dialog(int type, const std::string& title, const std::string& msg,
                         const std::optional<std::string>& cmds);
    bool IsEndGUI();
    int GetGUI_Result() const;
    std::string GetGUI_InputText() const;
    static bool IsGUIOpen();
    FallbackGui& GetGUI() { return *gui_; }
    /// Sets the box's styles before it is drawn with `scale` pixels a unit.
    virtual void InitGUI(float scale);

    // --- Permissions of the system
    enum class Permissions { WRITE_EXTERNAL_STORAGE = 0 };
    /// True: granted. On a denial the result says whether the player is told.
    using OnRequestPermissionResult = std::function<bool(bool granted)>;
    void RequestPermission(Permissions permission, const std::optional<std::string>& message,
                           bool reboot, OnRequestPermissionResult method);
    void RequestPermission(const std::string& permissionName,
                           const std::optional<std::string>& message, bool reboot,
                           OnRequestPermissionResult method);
    void OnPermit(const std::string& permissionName);  // the system's answers
    void OnNotPermit(const std::string& permissionName);
    std::string GetLastPermitPermissionName() const { return lastPermitPermissionName_; }
    std::string GetLastNotPermitPermissionName() const { return lastNotPermitPermissionName_; }

    // --- Form post to a server script
    /// Posts the fields "keyword1", "keyword2" ... and waits up to 10 seconds for the reply.
    Routine DoProcOnSrv(std::string url, std::vector<std::string> keys);
    /// The reply of the post that has ended last, so read it before the next wait. Empty when it failed or none came in time.
    static std::string GetRetOfSrvProc();

    // --- Called by the host
    void create() override;
    void start() override;
    void frame() override;
    void lateFrame() override;
    void passes() override;
    void touch() override;
    void paint() override;
    void endFrame() override;
    void pause(bool paused) override;
    void focus(bool focused) override;
    void refocus() override;
    void quit() override;
    int drain() override;

protected:
    IApplication();
    static void Init(IApplication* app) { instance_ = app; }
    /// A packaged archive of the program's own: named before OnCreate returns, loaded as soon as the
    /// language is known, and kept to the end.
    ResourceManager& AddResourceSet(const std::string& name);

    std::optional<float> resolutionScaleMax_;  // percent; the program starts at it
    bool updateAdvertisingId_ = false;         // every frame asks for the id until it is there

private:
    struct RequestPermissionRecord {
        std::string name_;
        bool reboot_;
        OnRequestPermissionResult method_;
        bool alwaysReboot_ = false;  // also after a denial
    };
    struct Listener {
        int id;
        std::function<void()> call;
        const void* target;

        bool IsSame(const Listener& other) const;
    };

    static void Hand(std::function<void()> work, bool wait);  // not from the main thread
    static void LogDropped(const std::exception& error);
    int ExecuteUIMethods() { return uiTasks_.Run(); }
    void ExecuteUpdateMethods();
    void RunRoutines(bool atEndOfFrame);
    void StepRoutine(std::list<Routine>::iterator routine);  // removes it when it has ended
    void RunListeners();
    void Error(const std::exception& error) noexcept;
    void Guard(const std::function<void()>& work);  // what the work throws goes to Error
    bool TerminateCheck();
    void LoadResources();
    void PollAdvertisingId();
    void LeaveForRestart();
    void ReturnFromBackground();
    void GoToBackground();
    void ForEachForm(const std::function<void(FormManagerBase& forms, FormBase& form)>& call);
    void DrawGUI();
    void LogDrawCalls();
    bool SkipsGuiEvent();
    std::optional<RequestPermissionRecord> TakePermissionRequest(const std::string& name);
    static void ShowPermissionError(const std::optional<std::string>& message);

    static inline IApplication* instance_ = nullptr;
    static inline bool readyAd_ = true;

    const std::thread::id uiThread_ = std::this_thread::get_id();
    TaskQueue uiTasks_;
    std::deque<std::function<void()>> updateTasks_;
    std::list<Routine> routines_;
    std::mutex listenersLock_;
    std::shared_ptr<const std::vector<Listener>> listeners_ =
        std::make_shared<std::vector<Listener>>();
    int lastListenerId_ = 0;
    std::shared_ptr<CommonControl> commonControl_;
    std::unique_ptr<Handler> handler_;
    std::vector<std::pair<std::string, std::shared_ptr<ResourceManager>>> resourceSets_;
    std::string advertisingId_;
    std::unique_ptr<FallbackGui> gui_;
    bool errorShown_ = false;

    std::atomic<bool> termination_ = false;
    std::atomic<bool> visible_ = false;
    std::atomic<int32_t> totalFrames_ = 0;
    bool isFocus_ = false;
    bool isPause_ = false;
    bool openBrowsing_ = false;            // the editor pauses while the browser has the focus
    bool update_ = false;                  // inside the update of the frame
    bool rendering_ = false;               // inside the paint
    std::atomic<bool> isWaiting_ = false;  // from the first look of a Wait to its end
    int delayQuitFrames_ = 0;
    std::atomic<bool> isConnecting_ = false;  // a worker sends requests that were put off

    int viewportWidth_ = 240;
    int viewportHeight_ = 240;
    int defaultOrientation_ = 0;
    int lastScreenHeight_ = 0;
    bool touchOffset_ = false;
    float fixedScaleRatio_ = std::numeric_limits<float>::quiet_NaN();
    float resolutionScaleRatio_ = 100;
    int resolutionChangedWait_ = 0;  // GUI events to skip after a change

    int64_t lastUpdateDisplayMetrics_ = 0;
    int64_t renderBeginTime_ = 0;
    int64_t renderTime_ = 0;
    int64_t updateTime_ = 0;

    std::mutex permissionLock_;
    std::vector<RequestPermissionRecord> requestPermissionTable_;
    std::string lastPermitPermissionName_;
    std::string lastNotPermitPermissionName_;
    std::optional<std::vector<std::string>> launchArguments_;
    std::string ret_;
};

}  // namespace tovan::orrin::ui
