// The one client, its record, and what it has to do with the application.
#include "framework/online/tovan_base.h"

#include "framework/core/config.h"
#include "framework/core/stream_util.h"
#include "framework/core/upcalls.h"
#include "framework/online/notify_manager.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"

namespace tovan::orrin::system {

namespace {

class TovanDummy final : public TovanBase {
public:
    TovanDummy() { LoadAppList(); }
    void Save() override {}
    void SaveAll() override {}
};

constexpr int32_t GAME_FLAGS = ServiceRecord::GAME_FLAGS;

}  // namespace

TovanBase* TovanBase::GetInstance() {
    if (TovanBase* const registered = instance_) return registered;
    // Built by the first call that finds nobody registered; the language lets only one thread do
    // it.
    static TovanDummy dummy;
    return &dummy;
}

void TovanBase::Register() {
    instance_ = this;
    // Captures no client but asks GetInstance at each call, so it still works after this one has
    // gone.
    Upcalls::Get().serverTime = [] {
        const ConnectObject connection;
        GetInstance()->ConnectTime();
    };
}

TovanBase::~TovanBase() { Unregister(); }

void TovanBase::Unregister() {
    TovanBase* self = this;
    // Clears the pointer only while it still names this client, so a late destructor doesn't
    // remove a successor. A failed exchange overwrites its first argument, hence the local copy.
    instance_.compare_exchange_strong(self, nullptr);
}

// ---- The record

Bytes TovanBase::Write() {
    if (!init_) return {};
    OutputStream tail, os;
    OnWrite(tail);  // first: what it writes may set flags
    record_->Serialize(os);
    os.Write(tail.ToByteArray());
    return std::move(os).ToByteArray();
}

void TovanBase::Load(const Bytes& data) {
    if (data.empty()) return;
    ByteArrayInputStream is(data);
    const ServiceRecord before = record_.Get();
    // Read into a copy: if Deserialize throws, the record in use hasn't been touched.
    ServiceRecord stored = before;
    stored.Deserialize(is);
    record_.Set(std::move(stored));  // the tail's readers look at the flags
    try {
        OnLoad(is);
    } catch (...) {
        record_.Set(before);
        throw;
    }
}

void TovanBase::NewGame(bool take) {
    if (ITapjoy* tapjoy = GetTapjoy()) tapjoy->CallBalance();
    // Before OnNewGame, so that the flags it sets for the new game remain.
    Off(GAME_FLAGS);
    OnNewGame(take);
    SetGameState(true);
}

void TovanBase::LoadGame(const Bytes& data) {
    if (ITapjoy* tapjoy = GetTapjoy()) tapjoy->CallBalance();
    if (!data.empty()) {
        ByteArrayInputStream is(data);
        const int32_t flags = StreamUtil::ReadInt(is);
        // On only adds bits. Without this, a flag of the game played before would carry over into
        // the loaded one.
        Off(GAME_FLAGS);
        On(flags);
        OnLoadGame(is);
    }
    SetGameState(true);
}

Bytes TovanBase::WriteGame() {
    OutputStream tail, os;
    OnWriteGame(tail);
    // The mask keeps the installation's bits out of a saved game: of 0x00030005 only 0x00030000 is
    // written. LoadGame reads this number first, then the tail.
    StreamUtil::WriteInt(os, record_->flag_ & GAME_FLAGS);
    os.Write(tail.ToByteArray());
    return std::move(os).ToByteArray();
}

// ---- The other apps

void TovanBase::LoadAppList() {
    // Loaded into a copy and set in one go, so that other threads see the old list or the new one.
    AppList list = appList_.Get();
    list.LoadAppList();
    appList_.Set(std::move(list));
}

std::vector<GameAppli> TovanBase::GetAppList(bool languageOnly, bool releaseOnly) {
    if (appList_->apps.empty()) LoadAppList();
    const std::string own = Language::Japanese() ? "ja" : Language::English() ? "en" : "";
    std::vector<GameAppli> apps = appList_->apps;
    std::erase_if(apps, [&](const GameAppli& app) {
        const std::string language = app.Language.value_or("");
        // An app without a language suits everybody, and on a device in neither language no app
        // counts as foreign. With "ja", an app marked "en" is foreign.
        const bool foreign = !own.empty() && !language.empty() && language != own;
        const bool unreleased =
            (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !app.IsReleaseAndroid()) ||
            (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !app.IsReleaseIOS());
        return (languageOnly && foreign) || (releaseOnly && unreleased);
    });
    return apps;
}

std::optional<Bytes> TovanBase::ConnectAppList(int32_t localFileDate) {
    if (!IsUpdateAppList) return std::nullopt;
    Bytes reply = Connect(GetCommonServer() +
                          "com/cgi/appli.php?mode=update&date=" + std::to_string(localFileDate));
    if (reply.empty()) return std::nullopt;
    return reply;
}

// ---- With the application

/// The saves belong to the main thread, which may be changing them at this moment.
void TovanBase::SaveOnMain() {
    IApplication::RunOnUiThread([this] { Save(); }, true);
}

void TovanBase::SetGameState(bool playing) {
    // The exchange yields the former state, so only a real change goes on: a game loaded during
    // play doesn't cancel the notifications again.
    if (isPlaying_.exchange(playing) == playing) return;
    NotifyManager* notify = NotifyManager::GetInstance();
    if (notify) playing ? notify->DoCancel() : notify->DoNotify();
}

void TovanBase::SetReserveSave(bool all) {
    int32_t level = all ? 2 : 1;
    int32_t present = reserveSave;
    // A failed exchange reloads `present`, and the loop ends once the level is reached: after
    // SaveAll (2), a request for Save (1) leaves 2.
    while (present < level && !reserveSave.compare_exchange_weak(present, level)) {}
}

}  // namespace tovan::orrin::system
