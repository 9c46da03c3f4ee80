// Start, pause, end and failures; the frame is in i_application_frame.cpp.
#include "framework/shell/app/i_application.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/display_metrics.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/media/sound_player.h"
#include "framework/media/tovanlib.h"
#include "framework/online/analytics_tracker.h"
#include "framework/online/notify_manager.h"
#include "framework/online/tovan_account.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/handler.h"
#include "framework/shell/app/save_folder.h"
#include "framework/shell/container/application_manager.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/panels/common_control.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/panels/fallback_gui.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

namespace {

/// The first start of an application takes the snapshot of its static fields, every later one goes back to it.
void StartFromSnapshot() {
    const Assembly* running = ApplicationManager::Current();
    if (ApplicationManager::CheckBackupedStaticFields(running)) {
        ApplicationManager::RestoreStaticFields(running);
    } else {
        ApplicationManager::BackupStaticFields(running);
    }
}

}  // namespace

IApplication::IApplication()
    : commonControl_(std::make_shared<CommonControl>()),
      handler_(std::make_unique<Handler>()),
      gui_(std::make_unique<FallbackGui>()) {}

IApplication::~IApplication() {
    if (instance_ == this) instance_ = nullptr;
}

void IApplication::Guard(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) { Error(error); }
}

FormManagerBase* IApplication::GetFormManager() { return FormManagerBase::GetInstance(); }

const Assembly& IApplication::GetEntryAssembly() {
    const Assembly* child = ApplicationManager::Current();
    return child ? *child : ApplicationManager::Root();
}

// The order matters: OnCreate makes the first forms and may install texts, the language starts from
// them, and the framework's own pictures may already depend on the language.
void IApplication::create() {
    Guard([this] {
        OnConfigure();
        Language::Connect();
        Upcalls& upcalls = Upcalls::Get();
        upcalls.onMain = [](const std::function<void()>& task) { RunOnUiThread(task, true); };
        upcalls.toId = [this](const Ref<ISerializable>& object) {
            return commonControl_->ToId(object);
        };
        upcalls.fromId = [this](int32_t id) { return commonControl_->FromId(id); };
        if (auto folder = ChooseSaveFolder()) upcalls.dataPath = [folder] { return *folder; };
        OnAwake();
        TovanPlugin::Init(Language::Get(), Config::PRINT);
        TovanPlugin::CancelNotifications(true, false);
        TovanPlugin::SetNotificationBackground(false);
        analytics::AnalyticsTracker::Setup();
        TovanPlugin::Fullscreen(false);
        DisplayMetrics::Update();
        Canvas::GetInstance()->SetDisplayCurrent(this);
        defaultOrientation_ = host::get().window->orientation;
        if (Config::MULTIPLE_PACKAGE) StartFromSnapshot();
        OnCreate();
        Language::Init();
        LoadResources();
        Language::TranslateEnable(Config::TRANSLATE && Config::LANG_EN_ENABLE);
    });
}

ResourceManager& IApplication::AddResourceSet(const std::string& name) {
    return *resourceSets_.emplace_back(name, std::make_shared<ResourceManager>()).second;
}

void IApplication::LoadResources() {
    for (const auto& [name, set] : resourceSets_) set->Load(StringEx::ToLowerCase(name));
    try {
        for (const Ref<Image>& image : Tovanlib::resource().img) {
            if (image) image->SetExpiration(true, 40);
        }
    } catch (const std::exception& error) {
        Log::Always(std::string("tovanlib: ") +
                    error.what());  // the game goes on without its few pictures
    }
}

void IApplication::start() {
    Guard([this] {
        TovanPlugin::Fullscreen(false);
        if (resolutionScaleMax_) SetResolutionScaleRatio(*resolutionScaleMax_);
        OnStart();
        focus(true);
        visible_ = true;
    });
}

// What fails in the handlers from here on is logged by the host: no reason to end the game.
void IApplication::pause(bool paused) {
    isPause_ = paused;
    paused ? GoToBackground() : ReturnFromBackground();
}

void IApplication::GoToBackground() {
    if (NotifyManager* notify = NotifyManager::GetInstance()) notify->DoNotify();
    TovanPlugin::SetNotificationBackground(true);
    FormManagerBase::ProcessEvent(AppEventType::Hidden);
    ForEachForm([](FormManagerBase& forms, FormBase& form) {
        forms.DoMethod(form, FormManagerBase::CallMethodType::Suspend, nullptr);
    });
    Deactivate();
    OnSuspend();
}

void IApplication::ReturnFromBackground() {
    if (NotifyManager* notify = NotifyManager::GetInstance()) notify->DoCancel();
    TovanPlugin::SetNotificationBackground(false);
    FormManagerBase::ProcessEvent(AppEventType::Resume);
    analytics::AnalyticsTracker::DispatchPageView();
    ForEachForm([](FormManagerBase& forms, FormBase& form) {
        forms.DoMethod(form, FormManagerBase::CallMethodType::Resume, nullptr);
    });
    refocus();
    OnResume();
    StartAsyncConnectThread();
    ClockTime::UpdateServerTime();
}

/// The way back from the browser. Nothing but a login waits for it.
void IApplication::refocus() {
    if (TovanAccount::IsOpenedLoginPage) TovanAccount::Resume();
}

/// Every form from the top down; a form that fails doesn't keep the others from being called.
void IApplication::ForEachForm(
    const std::function<void(FormManagerBase& forms, FormBase& form)>& call) {
    FormManagerBase* forms = GetFormManager();
    if (!forms) return;
    for (int i = forms->GetFormsNum() - 1; i >= 0; --i) {
        if (i >= forms->GetFormsNum()) continue;
        Ref<FormBase> form = forms->GetForm(i);
        if (forms->IsFormChanging() && !form->IsAlive()) continue;  // a worker has it
        try {
            call(*forms, *form);
        } catch (const std::exception& error) { Log::Info(form->ToString(), &error); }
    }
}

void IApplication::SetOpenBrowsing() {
    if (instance_ && Config::ORRIN_EDITOR) instance_->openBrowsing_ = true;
}

void IApplication::focus(bool focused) {
    // In the editor the focus goes to other tools all the time, and the game runs on.
    if (openBrowsing_ && isPause_ == focused) {
        pause(!focused);
        openBrowsing_ = !focused;
    }
    if (Config::ORRIN_EDITOR && !focused) return;
    isFocus_ = focused;
    if (focused) {
        OnRestart();
        visible_ = true;
    } else {
        visible_ = false;
        Deactivate();
        OnStop();
        SoundPlayer::GetInstance()->Suspend();
    }
}

void IApplication::quit() {
    struct Closing {  // also after a failure, or workers would wait for ever
        TaskQueue& tasks;
        ~Closing() { tasks.Close(); }
    } closing{uiTasks_};
    if (NotifyManager* notify = NotifyManager::GetInstance()) notify->DoNotify();
    TovanPlugin::SetNotificationBackground(true);
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    OnDestroy();
    for (const auto& [name, set] : resourceSets_) set->Dispose();
    SoundPlayer::Dispose();
    TovanPlugin::Finish();
}

void IApplication::Terminate() {
    if (termination_.exchange(true)) return;
    if (FormManagerBase* forms = FormManagerBase::GetInstance()) forms->RemoveAllForms();
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    TovanBase::GetInstance()->Finish();
    ClockTime::Destroy();
}

bool IApplication::TerminateCheck() {
    FormManagerBase* forms = GetFormManager();
    if ((forms && forms->GetFormsNum() > 0) || delayQuitFrames_ > 0) return false;
    Terminate();
    // A browser that was opened in this very frame needs the program a little longer.
    if (totalFrames_ == Canvas::lastOpenBrowserFrame_) {
        delayQuitFrames_ = 3;
    } else {
        host::get().window->quit();
    }
    return true;
}

/// The last resort: the player reads what has happened, then the program ends.
void IApplication::Error(const std::exception& error) noexcept {
    try {
        std::string text = TypeNameOf(error) + ": " + error.what();
        Log::Always(text);
        const bool isKnown = std::exchange(errorShown_, true);
        // A frame that fails every time never gets to closing its forms.
        if (isKnown && termination_) return host::get().window->quit();
        Dialog dialog(Dialog::DIALOG_ERROR, "ｴﾗｰ");
        dialog.SetText(text);
        if (!Config::GUI_DIALOG) {
            dialog.Show();
        } else if (!isKnown && !termination_) {  // a second one ends it at once
            dialog.Show([this](int) { Terminate(); });
            return;
        }
    } catch (...) {  // without a box, too, the program has to end
    }
    try {
        Terminate();
    } catch (const std::exception& second) { Log::Info("Terminate", &second); }
}

void IApplication::Deactivate() {
    if (FormManagerBase* forms = GetFormManager()) forms->Deactivate();
}

// Requests that were put off are sent by a worker of their own, one at a time.
void IApplication::StartAsyncConnectThread() {
    TovanBase* client = TovanBase::GetInstance();
    if (!client->IsLogin() || client->GetAsyncConnectNum() == 0 || isConnecting_.exchange(true))
        return;
    JThread([this, client] {
        auto connection = client->ReadyConnection();
        try {
            TovanBase::ExecuteAsyncConnects();
        } catch (const std::exception& error) { Log::Info("ExecuteAsyncConnects", &error); }
        isConnecting_ = false;
        connection.reset();
        RunOnUiThread([client] { client->Save(); }, true);
    }).Start();
}

void IApplication::SetCommonControl(std::shared_ptr<CommonControl> control) {
    commonControl_ = std::move(control);
}

}  // namespace tovan::orrin::ui
