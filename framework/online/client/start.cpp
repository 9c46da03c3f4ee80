// The start of the service client: which servers it talks to, and its steps.
#include <algorithm>
#include <limits>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/online/analytics_tracker.h"
#include "framework/online/http/retry_dialog.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/pass_over.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/panels/dialog.h"
#include "framework/storage/player_prefs.h"

namespace tovan::orrin::system {

namespace {

int Tell(int type, const std::string& text) {
    Dialog dialog(type, "ﾒｯｾｰｼﾞ");
    dialog.SetText(text);
    return dialog.Show();
}

void EndApplication() {
    OnMain([] { IApplication::GetCurrentApp()->Terminate(); });
}

/// False: the player gives up.
bool WaitForNetwork() {
    for (bool again = false; !TovanBase::CheckNetwork(); again = true) {
        if (!AskToRetry("ネットワークが検出されませんでした。", "Network was not detected.",
                        again)) {
            return false;
        }
    }
    return true;
}

/// A bare number is the first thing that a country's filter blocks.
bool MayBeBlocked(const std::string& host) {
    const size_t scheme = host.find("://");
    const std::string name = host.substr(scheme == host.npos ? 0 : scheme + 3);
    const std::string server = name.substr(0, name.find_first_of(":/"));
    return !server.empty() && server.find_first_not_of("0123456789.") == server.npos;
}

}  // namespace

void StartSteps::Raise(Share share, int progress) {
    prgStart_[share] = std::max(prgStart_[share], std::min(progress, 100));
}

int StartSteps::GetProgress() const {
    if (!processProgressOn_) return (prgStart_[SYSTEM] + prgStart_[GAME]) / 2;
    int total = 0, done = 0;
    for (size_t i = 0; i < processList_.size(); ++i) {
        const StartProcess& step = processList_[i];
        total += step.Weight;
        if (i < processNow_) done += step.Weight;
        if (i == processNow_ && step.TaskCount > 0) {
            done += step.TaskIndex * step.Weight / step.TaskCount;
        }
    }
    return total == 0 ? 0 : done * 100 / total;
}

void TovanBase::AddStartProcess(const std::string& name, int taskCount, int weight) {
    steps_->processList_.push_back({name, taskCount, weight});
}

bool TovanBase::CheckNetwork() {
    return OnMain([] { return host::get().web->reach() != 0; });
}

void TovanBase::SetOfflineMode(bool offline) {
    OfflineMode = offline;
    IsUpdateAppList = IsUpdateLineup = !offline;
}

// ---- Init

void TovanBase::Init(int ver, const std::string& devHost, const std::string& pubHost,
                     const std::optional<Bytes>& data, int networkLevel) {
    if (init_) return;
    const bool reset = OnMain([] { return PlayerPrefs::GetInt(PREF_RESET) == 1; });
    Finish();
    appliVersion_ = ver;
    networkLevel_ = networkLevel;
    hosts_.Set({"", pubHost, devHost, std::nullopt});
    record_->accountType_ = ServiceRecord::ACCOUNT_UNKNOWN;
    record_->accessCounter_.clear();
    record_->userCounter_.clear();

    steps_.Set({{{"login", 2, 2}, {"applist"}, {"start"}}});
    const size_t ownSteps = steps_->processList_.size();
    OnInit();
    const bool added = steps_->processList_.size() != ownSteps;
    steps_->processProgressOn_ = added;
    AddStartProcess("end");

    LoadAppList();
    try {
        if (data && !reset) Load(*data);
    } catch (const Exception& error) {
        Log::Always(std::string("service record: ") + error.what());
    }
    if (!ChooseServers()) {
        EndApplication();
        init_ = true;
        return;
    }

    const int32_t starts = GetStartCount();
    if (starts == 0) AccessCounter(ACCESSCOUNT_COMMON, "first_boot", 1, false);
    AccessCounter(ACCESSCOUNT_COMMON, "boot", 1, false);
    if (starts < std::numeric_limits<int32_t>::max()) ++record_->startCount_;
    init_ = true;  // nothing is saved before: Write would give an empty record
    SaveOnMain();
    if (!reset) return;
    OnMain([] {
        PlayerPrefs::DeleteKey(PREF_RESET);
        PlayerPrefs::Save();
    });
}

/// An account stays with the server that made it; a new one goes by the kind of build. False: the
/// developer would rather stop.
bool TovanBase::ChooseServers() {
    const int stored = record_->accountType_;
    if (!OfflineMode && stored == ServiceRecord::ACCOUNT_DEVELOP && !Config::DEBUG) {
        Tell(Dialog::DIALOG_INFO, "開発サーバーのユーザーIDです。\n開発サーバーへ接続します。");
    }
    if (!OfflineMode && stored == ServiceRecord::ACCOUNT_PUBLIC && Config::DEBUG) {
        if (!AskForServer()) return false;
    }
    const int account = record_->accountType_;
    const bool develop = account == ServiceRecord::ACCOUNT_DEVELOP ||
                         (Config::DEBUG && account != ServiceRecord::ACCOUNT_PUBLIC);
    const ServerSettings& settings = ServerSettings::Get();
    const auto hosts = hosts_.Lock();
    const std::string& host = develop ? hosts->developHost_ : hosts->publicHost_;
    hosts->host_ = host.empty() ? "" : ServerSettings::BaseUrl(host);
    hosts->commonServer_ = develop ? settings.developCommonServer : settings.commonServer;
    return true;
}

bool TovanBase::AskForServer() {
    for (;;) {
        const int answer = Tell(Dialog::DIALOG_YESNOCANCEL,
                                "本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？");
        if (answer != Dialog::BUTTON_YES && answer != Dialog::BUTTON_NO) return false;
        const bool stay = answer == Dialog::BUTTON_YES;
        const char* const choice =
            stay ? "本番サーバーへ接続します。" : "開発サーバーへ接続します。";
        if (Tell(Dialog::DIALOG_YESNO, choice) != Dialog::BUTTON_YES) continue;
        if (!stay) record_->accountType_ = ServiceRecord::ACCOUNT_DEVELOP;
        return true;
    }
}

std::string TovanBase::GetCommonServer() {
    const ServerSettings& settings = ServerSettings::Get();
    return ServerSettings::BaseUrl(hosts_->commonServer_.value_or(
        Config::DEBUG ? settings.developCommonServer : settings.commonServer));
}

// ---- Start

void TovanBase::Start() {
    if (!init_) throw Exception("TovanServiceが初期化されていません");
    if (start_) return;
    steps_->prgStart_ = {};
    if (!OfflineMode && networkLevel_ > NETLEVEL_LOW && !WaitForNetwork()) return EndApplication();
    if (const std::string host = hosts_->publicHost_;
        !OfflineMode && Config::DEBUG && MayBeBlocked(host)) {
        TovanPlugin::ShowToast("『" + host +
                               "』は海外でブロックされる可能性があります。\n"
                               "別の名前でドメインを登録しましょう。");
    }
    for (StartSteps steps = steps_.Get(); steps.Now(); steps = steps_.Get()) {
        RunStep(steps.Now()->Name);
        ++steps_->processNow_;
    }
}

void TovanBase::RunStep(const std::string& name) {
    if (name == "login") {
        ConnectLogin(false, networkLevel_ >= NETLEVEL_HIGH ||
                                (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()));
        SetSystemStartProgress(50);
    } else if (name == "applist") {
        PassOver([this] {
            const int32_t known = appList_->date;
            if (const std::optional<Bytes> data = ConnectAppList(known)) {
                appList_.Set(AppList::Parse(*data));
                AppList::Store(*data);
            }
        });
        SetSystemStartProgress(100);
    } else if (name == "start") {
        OnStart();
    } else if (name == "end") {
        SetOnStartProgress(100);
        start_ = true;
        analytics::AnalyticsTracker::DispatchPageView();
    } else {
        OnStart(name);
    }
}

void TovanBase::Reset() {
    OnMain([] {
        PlayerPrefs::SetInt(PREF_RESET, 1);
        PlayerPrefs::Save();
    });
}

void TovanBase::Restart() {
    const bool wasInit = init_;
    ExecuteAsyncConnects();
    Reset();
    if (!wasInit) return;
    init_ = start_ = login_ = false;
    {
        const auto record = record_.Lock();
        record->userId_ = record->friendId_ = "";
        record->flag_ = 0;
    }
    const Hosts hosts = hosts_.Get();
    OnMain([&] { Init(appliVersion_, hosts.developHost_, hosts.publicHost_, {}, networkLevel_); });
    if (IApplication::IsTermination()) return;
    Start();
    SaveOnMain();
}

}  // namespace tovan::orrin::system
