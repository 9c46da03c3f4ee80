// The client of the online service: who the player is to the servers, and the way of every request
// to them. A game derives its own; until it has, GetInstance hands out one that stores nothing.
//
// An application may start it (Init, then Start on a worker) or just make requests, each of which
// logs in first if need be. All that talks to a server blocks its thread, and belongs on a worker.
#pragma once
#include <atomic>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "framework/online/client/app_list.h"
#include "framework/online/client/backup.h"
#include "framework/online/client/guarded.h"
#include "framework/online/client/service_record.h"
#include "framework/online/client/start_steps.h"
#include "framework/online/http/http_object.h"

namespace tovan::orrin::system {

/// The balance of an offer wall, if the application has one.
class ITapjoy {
public:
    virtual ~ITapjoy() = default;
    virtual void CallBalance() = 0;
};

class TovanBase {
public:
    // How much the start depends on a server: not at all, on some network, on the login
    static constexpr int NETLEVEL_LOW = 0, NETLEVEL_MIDDLE = 1, NETLEVEL_HIGH = 2;
    static constexpr int ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1;
    static constexpr char PREF_RESET[] = "_pw_reset";

    static TovanBase* GetInstance();  // never null
    virtual ~TovanBase();
    TovanBase(const TovanBase&) = delete;
    TovanBase& operator=(const TovanBase&) = delete;

    // ---- Starting (client/start.cpp)

    /// `data`: the stored record, from Write. A damaged one is logged and counts as none.
    void Init(int ver, const std::string& devHost, const std::string& pubHost,
              const std::optional<Bytes>& data, int networkLevel);
    /// Login, app list, the game's own steps. After an error it goes on with the step that failed.
    void Start();
    void Restart();  // as somebody new
    void Reset();    // the next Init ignores the stored record
    void Reboot() { init_ = false; }
    virtual void Finish() { start_ = false; }
    bool IsInit() const { return init_; }
    bool IsStart() const { return start_; }
    bool IsLogin() const { return login_; }
    static bool CheckNetwork();

    void AddStartProcess(const std::string& name, int taskCount = 1) {
        AddStartProcess(name, taskCount, taskCount);
    }
    void AddStartProcess(const std::string& name, int taskCount, int weight);
    void SetSystemStartProgress(int progress) { steps_->Raise(StartSteps::SYSTEM, progress); }
    void SetOnStartProgress(int progress) { steps_->Raise(StartSteps::GAME, progress); }
    int GetStartProgress() const { return steps_->GetProgress(); }

    /// Named requests then answer by themselves, and nothing is downloaded.
    static void SetOfflineMode(bool offline);
    static inline std::atomic<bool> OfflineMode = false, IsUpdateAppList = true,
                                    IsUpdateLineup = true;

    // ---- Who the player is (client/login.cpp)

    /// False: it failed, and the network level lets that pass, unless `enforce`. `retry`: the
    /// player is asked when the network fails.
    virtual bool ConnectLogin(bool enforce, bool retry);
    std::vector<std::string> CgiLogin(const std::string& userid, const std::string& c,
                                      const std::string& pkg, const std::string& r);
    std::string CgiTime();
    void ConnectTime();  // sets the trusted clock
    std::string CgiVersion();
    void ConnectVersion();

    std::string GetUserId() const { return record_->userId_; }
    std::string GetFriendId() const { return record_->friendId_; }
    bool CheckUserId() const { return !GetUserId().empty(); }
    bool CheckFriendId() const { return !GetFriendId().empty(); }
    int32_t GetUserIdInt() const;  // these two throw without an id
    int32_t GetFriendIdInt() const;
    int32_t GetStartCount() const { return record_->startCount_; }
    int GetPackageId() const { return pkgId_; }
    int GetAppliVersion() const { return appliVersion_; }
    int GetLatestVersion() const { return latestVersion_ != 0 ? latestVersion_ : appliVersion_; }
    // What the login has told the game; "" and 0 beyond the last
    int GetArgumentsNum() const { return static_cast<int>(arguments_->size()); }
    std::string GetArgument(int index) const;
    int32_t GetArgumentInt(int index) const;

    // ---- Requests (client/requests.cpp). `cgi`: a script of the game's server with its query, or
    // an absolute address.

    /// `autoLogin`: logs in first, and afterwards sends what has been waiting. Without a `cgi` only that.
    static Parts Connect(const std::optional<std::string>& cgi, const Body& send, bool split,
                         bool autoLogin);
    static Bytes Connect(const std::string& cgi, const Body& send = {});
    static Parts Connect(const std::string& cgi, bool split) {
        return Connect(cgi, {}, split, true);
    }

    /// "&name=value", encoded; nothing for an empty value.
    static std::string MakeQuery(std::string_view name, std::string_view value);
    static std::string MakeQuery(std::string_view name, int32_t number);
    /// The whole address, with its query hidden. Throws for a script while there is no host.
    std::string MakeUrl(const std::string& cgi, const Body& send = {});
    static std::string MakeUrl(TovanBase* client, int appliVersion, const std::string& userId,
                               const std::string& host, const std::string& cgi, const Body& send);
    /// A finished address, by the calling thread's own connection if it has one.
    Parts HttpConnect(const std::string& url, const Body& send, bool check, bool split);
    Bytes HttpConnect(const std::string& url, const Body& send, bool check);
    std::string GetCommonServer();
    /// How much the server logs of a script's requests, replies and queries; -1: as usual.
    void SetLogLevel(const std::string& cgi, int send, int recv, int query);

    /// While it lives, the requests of the thread that made it go through it, and never ask the
    /// player to retry.
    class ConnectObject final : public HttpObject {
    public:
        ConnectObject();
        ~ConnectObject() override;

    private:
        ConnectObject* const outer_;
    };
    static std::unique_ptr<ConnectObject> ReadyConnection() {
        return std::make_unique<ConnectObject>();
    }

    std::vector<std::string> ConnectGift(const std::string& pw);
    /// The framework's texts in the language of the device, one in each answer; lines "number,text".
    virtual std::vector<std::string> ConnectLangPackLib();
    // For developers: a text as numbers that don't give it away in the program, and back
    static std::string Encode(std::string_view src);
    static std::string Decode(std::span<const int32_t> src);

    // ---- What waits for the next request (client/deferred.cpp)

    void AccessCounter(int type, const std::string& name, int64_t up = 1, bool save = true);
    virtual void ConnectAccessCounter();
    /// Given up after `count` attempts or `day` days; -1: never.
    static void ConnectAsync(const std::string& cgi, const Body& send, int count = 2, int day = 1);
    int GetAsyncConnectNum() const { return static_cast<int>(record_->connectTaskList_.size()); }
    /// In order until one fails, which goes behind the others.
    void ExecuteConnectTask();
    static void ExecuteAsyncConnects();  // the same, whatever goes wrong
    void ConnectNotificationRegist(const std::string& gcmId);

    struct CoinChange {
        int64_t time, amount;
    };
    /// Reports gains and losses by the day, as far as they haven't been.
    void SendCoinLog(std::span<const CoinChange> log, bool async);
    bool ConnectCoinLog(const Bytes& send, bool async);  // false: no id yet, or no server

    // ---- The record, and its part that belongs to one saved game (tovan_base.cpp)

    Bytes Write();                 // empty before Init
    void Load(const Bytes& data);  // whole or, when it throws, not at all
    void NewGame(bool take);
    void LoadGame(const Bytes& data);
    Bytes WriteGame();

    // Things that happen once: bits 0 to 15 for the installation, the others for the game in play
    bool Check(int32_t bit) const { return (record_->flag_ & bit) != 0; }
    void On(int32_t bit) { record_->flag_ |= bit; }
    void Off(int32_t bit) { record_->flag_ &= ~bit; }

    void LoadAppList();
    /// All, or those in the player's language, and those that are out for this kind of phone.
    std::vector<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);
    std::optional<Bytes> ConnectAppList(int32_t localFileDate);  // none: there is no newer one

    // ---- With the application

    Backup backup_{*this};
    virtual void Update() { backup_.UpdateBackupReserve(); }  // once a frame; may push a form
    /// The game stores its system save (and with SaveAll its game saves); either may throw.
    virtual void Save() = 0;
    virtual void SaveAll() = 0;
    virtual void OnSaveGameBegin() {}
    virtual void OnSaveGameEnd() {}
    virtual bool HandleActivityResult(int /*requestCode*/, int /*resultCode*/, const Bundle*) {
        return false;
    }

    void SetGameState(bool playing);
    bool IsGamePlaying() const { return isPlaying_; }
    static ITapjoy* GetTapjoy() { return tapjoy_; }
    static void SetTapjoy(ITapjoy* tapjoy) { tapjoy_ = tapjoy; }

    /// Asks for a save at the end of the frame: 1 Save, 2 SaveAll. A request is never lowered.
    void SetReserveSave(bool all);
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable = enable; }
    std::atomic<int32_t> reserveSave = 0;
    std::atomic<bool> reserveSaveEnable = true;

protected:
    TovanBase() = default;
    /// From then on it is the client, and the one that the trusted clock asks.
    void Register();
    /// Frames call the registered client: one that ends on a worker does this on the main thread first.
    void Unregister();

    // ---- What a game adds

    virtual void OnInit() {}  // its last chance for AddStartProcess
    virtual void OnStart() {}
    virtual void OnStart(const std::string& /*processName*/) {}
    virtual void OnLoad(InputStream&) {}  // the record's tail
    virtual void OnWrite(OutputStream&) {}
    virtual void OnNewGame(bool /*take*/) {}
    virtual void OnLoadGame(InputStream&) {}
    virtual void OnWriteGame(OutputStream&) {}
    /// After every successful request: push id, counters, deferred requests.
    virtual void Connected(const std::optional<std::string>& cgi, const Body& send, bool split);
    virtual std::string Proc_changeUrl(const std::string& url, const std::string& /*cgi*/) {
        return url;
    }
    // Around the login's request
    virtual void OnPreConnection(std::string& /*url*/, Body& /*send*/) {}
    virtual void OnPostConnection(const std::string& /*url*/, const Body& /*send*/,
                                  const Bytes& /*recv*/) {}

private:
    struct Hosts {
        std::string host_;  // of the game's scripts, ending in "/"; empty before Init
        std::string publicHost_, developHost_;
        std::optional<std::string> commonServer_;
    };

    void SaveOnMain();
    bool ChooseServers();
    bool AskForServer();
    void RunStep(const std::string& name);
    void ReadLogin(const std::vector<std::string>& lines);
    void ReportLogin(int tasksDone);
    Bytes Ask(const std::string& cgi);
    void SendCounts(AccessCounts ServiceRecord::*which, const std::string& script,
                    const std::string& more);
    bool SendFirstTask();
    void RegisterPushId();

    static inline std::atomic<TovanBase*> instance_ = nullptr;
    static inline std::atomic<ITapjoy*> tapjoy_ = nullptr;

    Guarded<ServiceRecord> record_;
    Guarded<Hosts> hosts_;
    Guarded<StartSteps> steps_;
    Guarded<AppList> appList_;
    Guarded<std::vector<std::string>> arguments_;
    Guarded<std::map<std::string, int>> cgiLogLevel_;
    Guarded<std::string> gcmId_;  // the push id that the server knows
    std::atomic<int> appliVersion_ = 0, latestVersion_ = 0, pkgId_ = -1, networkLevel_ = 0;
    std::atomic<bool> init_ = false, start_ = false, login_ = false, isPlaying_ = false;
    std::atomic<bool> sendingTasks_ = false;
};

}  // namespace tovan::orrin::system
