/*
 * Switches the process between registered applications and lets one call into another that isn't
 * running. Boot checks the wanted module and leaves it in the shared State; Stage, which the host
 * runs, picks it up at its next frame, retires the running application and builds the new one.
 * Calls into another module go through its plug-in, with the save folder switched for the block
 * and the cipher key put back afterwards. Boots and plug-in calls are sent to the UI thread, as
 * State has no lock. Modules must be registered before Run, which refuses to start without a root
 * Main.
 */
#include "framework/shell/container/application_manager.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/media/image_atlas_manager.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/render/offscreen.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/panels/fep_panel.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/record_store.h"

namespace tovan::orrin::ui {

using plugin::IContainerPlugin;
using plugin::IRootPlugin;

namespace {

struct NamedKey {
    std::string name;
    Bytes key;
};

// The root's entry exists from the start, without makers, and nothing erases a module, so Root can
// dereference its lookup. `current` and `next` point into the map, whose nodes stay where they are
// when more modules are added.
struct State {
    std::map<std::string, Assembly> modules{
        {ApplicationManager::ROOT_NAME, {ApplicationManager::ROOT_NAME, {}, {}, {}, {}}}};
    std::map<std::string, std::vector<Assembly::Restore>> snapshots;
    std::vector<NamedKey> keys;  // in the order of their registration
    std::unique_ptr<IRootPlugin> rootPlugin;

    bool running = false;      // through Run
    bool childBooted = false;  // ever: only then is there a way back
    const Assembly* current = nullptr;
    const Assembly* next = nullptr;  // from the next frame on
    int32_t bootArg = 0;
    BootFlags bootFlag = BootFlags::None;
};

State& TheState() {
    static State state;
    return state;
}

const Assembly* FindModule(const std::string& name) {
    const auto found = TheState().modules.find(name);
    return found == TheState().modules.end() ? nullptr : &found->second;
}

// Null stands for the root, as in Current and the snapshot methods.
const Assembly& OrRoot(const Assembly* assembly) {
    return assembly ? *assembly : ApplicationManager::Root();
}

bool IsRoot(const std::string& name) { return name == ApplicationManager::ROOT_NAME; }
// The slash makes the name a path prefix: "Puzzle" gives "Puzzle/", while the root gets an empty
// prefix.
std::string FolderOf(const std::string& name) { return IsRoot(name) ? "" : name + "/"; }

// --- Changing the application

void ReleaseAllResource() {
    // The sets and atlases go before the single pictures. The loop at the end fetches the list
    // anew after each Dispose, since a list taken once could still hold pictures that went with an
    // earlier one.
    Tovanlib::Dispose();
    for (ResourceManager* set : ResourceManager::All()) set->Dispose();
    ImageAtlasManager::GetInstance().Dispose();
    // A picture may take others with it.
    for (auto all = Image::All(); !all.empty(); all = Image::All()) all.back()->Dispose();
}

/// The one object that the host knows. It passes every call on to the running application.
class Stage final : public host::App {
public:
    void create() override {
        app_ = std::shared_ptr(ApplicationManager::Root().Main());
        app_->create();
    }
    void frame() override {
        // The exchange empties `next` before the switch begins, so a switch that throws isn't
        // tried again at the following frame, and a Boot made by the new application during its
        // start is kept for the next one.
        if (const Assembly* next = std::exchange(TheState().next, nullptr)) Replace(*next);
        if (!app_) return host::get().window->quit();  // its constructor has failed
        app_->frame();
    }
    void start() override { app_->start(); }
    void lateFrame() override { app_->lateFrame(); }
    void passes() override { app_->passes(); }
    void touch() override { app_->touch(); }
    void paint() override { app_->paint(); }
    void endFrame() override { app_->endFrame(); }
    void pause(bool paused) override { app_->pause(paused); }
    void focus(bool focused) override { app_->focus(focused); }
    void refocus() override { app_->refocus(); }
    void quit() override { app_->quit(); }
    int drain() override { return app_->drain(); }
    void command(host::Str line) override { app_->command(line); }

private:
    void Retire() {
        // An exception from the old application's quit must not stop the switch, so it is only
        // logged and the clearing goes on.
        try {
            app_->quit();
        } catch (const std::exception& error) { Log::Always(std::string("quit: ") + error.what()); }
        app_->drain();  // who still waits for it gets an exception
        // Whatever is open or laid out belongs to it.
        Dialog::Abandon();
        panel::FepPanel::Abandon();
        Canvas::GetInstance()->SetSurfaceManager(nullptr);
        Offscreen::DisposeAll();
        // The application is let go before the resources, so that its destructor, if this was the
        // last reference, still finds them.
        app_ = nullptr;
        ReleaseAllResource();
    }

    void Replace(const Assembly& next) {
        Retire();
        const bool root = IsRoot(next.Name);
        // The current module and the folder are set before Main is called, because the new
        // application's constructor may already ask for either.
        TheState().current = root ? nullptr : &next;
        Config::ROOT_FOLDER = FolderOf(next.Name);
        // If Main throws, app_ remains null from Retire, which is what frame() checks for.
        app_ = std::shared_ptr(next.Main());
        app_->create();
        // Read after create(), so a ResetBootFlag in there counts. Flags of 5 (Default and AdMob)
        // turn it on, since 5 | 4 is still 5; flags of 1 don't, since 1 | 4 is 5.
        if (!root) Config::ADMOB_ENABLE = HasFlag(TheState().bootFlag, BootFlags::AdMob);
        app_->start();
    }

    Ref<host::App> app_;
};

// Only notes the request; the running application goes on until the frame ends. Of two requests
// before the next frame, the later one wins.
void RequestBoot(const std::string& name, int32_t arg, BootFlags flags) {
    State& state = TheState();
    if (!state.running)
        throw TovanException("「main」または「Main」という名前のオブジェクトが存在しません。");
    const Assembly* assembly = name.empty() ? &ApplicationManager::Root() : FindModule(name);
    if (!assembly) throw TovanException("「" + name + "」のDLLが見つかりません。");
    if (!assembly->Main) throw TovanException("「" + name + "」の Main クラスが見つかりません。");

    // Nothing in the state is touched until all checks have passed, so a failed request leaves the
    // earlier argument, flags and pending module as they were.
    state.bootArg = arg;
    // An empty name marks a return: Default (1) becomes 33 with BackToRoot (32). Naming the root
    // module outright doesn't add the flag.
    state.bootFlag = name.empty() ? flags | BootFlags::BackToRoot : flags;
    if (!name.empty()) state.childBooted = true;
    // An empty name before any named boot means that the root is still running. It isn't restarted
    // then: the argument and flags change, and the offscreens are dropped.
    if (state.childBooted) {
        state.next = assembly;
    } else {
        Offscreen::DisposeAll();
    }
}

// --- Calling into another one

/// Whatever becomes of the cipher's key in the block, it is the old one afterwards.
class KeyScope {
public:
    KeyScope() = default;
    ~KeyScope() { Encrypter::SetEncryptionKey(before_); }
    KeyScope(const KeyScope&) = delete;
    KeyScope& operator=(const KeyScope&) = delete;

private:
    // Taken when the scope is built, so the scope must stand before the first line that may change
    // the key.
    const Bytes before_ = Encrypter::GetEncryptionKey();
};

/// The same, and until the end of the block the saves are those of another application.
class Visit {
public:
    // The folder is switched in the initialiser list, so the record store is set up with the new
    // folder already in place.
    explicit Visit(const std::string& name) : folder_(Config::ROOT_FOLDER, FolderOf(name)) {
        RecordStore::Setup();
    }

private:
    const KeyScope key_;
    const RestoreScope<std::string> folder_;
};

/// A new plug-in; null, and the reason in the log, when there is none.
template <class Plugin>
std::unique_ptr<Plugin> MakePlugin(const std::string& name,
                                   std::function<std::unique_ptr<Plugin>()> Assembly::*maker) {
    constexpr bool ROOT = std::is_same_v<Plugin, IRootPlugin>;
    const std::string who =
        ROOT ? "[ApplicationManager.GetRootPlugin] " : "[ApplicationManager.GetContainerPlugin] ";
    const std::string kind = name + (ROOT ? " のルートプラグイン" : " のコンテナプラグイン");
    // `maker` selects which of the module's factories to use. An unknown module, an empty factory
    // and a factory that returns null each get their own message, and all three give null.
    const Assembly* assembly = FindModule(name);
    if (!assembly) {
        Log::Error(who + "アセンブリ " + name + " の読み込みに失敗しました。");
        return nullptr;
    }
    if (!(assembly->*maker)) {
        Log::Info(who + name + (ROOT ? " に IRootPlugin" : " に IContainerPlugin") +
                  " を実装したクラスが見つかりません。");
        return nullptr;
    }
    std::unique_ptr<Plugin> made = (assembly->*maker)();
    if (!made) {
        Log::Info(who + kind + "メソッドの呼び出しに失敗しました。\r\n" + kind +
                  "クラスの生成に失敗しました。");
    }
    return made;
}

/// Runs `call` on the main thread, with the folder and the key of that application, if it has a plug-in.
void CallContainerPlugin(const std::string& name,
                         const std::function<void(IContainerPlugin&)>& call) {
    IApplication::RunOnUiThread(
        [&] {
            // The plug-in is made before the visit begins, so its constructor still sees the
            // caller's folder and key. Being declared first, it is also destroyed last, after both
            // have been put back.
            const auto plugin = MakePlugin(name, &Assembly::ContainerPlugin);
            if (!plugin) return;
            const Visit visit(name);
            // A registered key takes precedence over the plug-in's own, which is asked for only
            // when there is none.
            const std::optional<Bytes> key = ApplicationManager::GetEncryptionKey(name);
            Encrypter::SetEncryptionKey(key ? *key : plugin->GetEncryptionKey());
            call(*plugin);
        },
        true);
}

/// A record may have been written under the key of another application; then that key is tried first from now on.
Bytes ReadWithAnyKey(const std::string& name, int32_t record) {
    const auto read = [record] {
        return RecordStore::ReadRecord(RecordStore::STORE_SAVES, record);
    };
    try {
        return read();
    } catch (const IllegalFileException&) {
        // The keys are tried in the order of registration. The one that works stays set, so the
        // following records are read with it at once; the caller's Visit puts the old key back in
        // the end.
        for (const NamedKey& other : TheState().keys) {
            try {
                Encrypter::SetEncryptionKey(other.key);
                Bytes bytes = read();
                Log::Info("[ApplicationManager.ReadSystemRecord] " + name + "「" + other.name +
                          "」の暗号化キーが適用されていました。");
                return bytes;
            } catch (const Exception&) {}  // on to the next key
        }
        // No key fitted: this passes on the exception of the first attempt, not that of the last
        // key.
        throw;
    }
}

std::vector<Bytes> ParseSystemRecord(const Bytes& data) {
    ByteArrayInputStream is(data);
    const int32_t count = StreamUtil::ReadCount(is, sizeof(int32_t));
    // The count comes from the data, so it is checked before it sizes the vector: -1 would turn
    // into a huge size_t.
    if (count < 0 || count > RecordStore::MOST_RECORDS)
        throw IOException("a system record of " + std::to_string(count) + " records");
    std::vector<Bytes> records(static_cast<size_t>(count));
    // A block that is null becomes an empty record, which keeps the numbers of those after it.
    for (Bytes& record : records) record = StreamUtil::Read(is, true).value_or(Bytes());
    return records;
}

// A blank name is refused, and so is one that already has a key, even an empty key.
bool MayRegisterKey(const std::string& name) {
    return !StringUtil::Trim(name).empty() && !ApplicationManager::GetEncryptionKey(name);
}

}  // namespace

// --- Modules

void ApplicationManager::Register(Assembly assembly) {
    const std::string name = assembly.Name;
    // The name becomes a folder through FolderOf, so "a/b", ".x" and a blank one are refused.
    if (StringUtil::Trim(name).empty() || name.starts_with('.') || name.find('/') != name.npos)
        throw IllegalArgumentException("\"" + name + "\" is no name for a module");
    TheState().modules[name] = std::move(assembly);
}

int ApplicationManager::Run(int argc, char** argv) {
    if (!Root().Main) throw IllegalArgumentException("no root application is registered");
    // RequestBoot accepts boots only while this flag is set.
    const ResetScope running(TheState().running, true);
    Stage stage;
    return host::run(stage, argc, argv);
}

void ApplicationManager::Boot(const std::string& assemblyName, int32_t arg, BootFlags bootFlags) {
    IApplication::RunOnUiThread([&] { RequestBoot(assemblyName, arg, bootFlags); }, true);
}

int32_t ApplicationManager::BootArg() { return TheState().bootArg; }
BootFlags ApplicationManager::BootFlag() { return TheState().bootFlag; }
void ApplicationManager::ResetBootFlag() { TheState().bootFlag = BootFlags::Default; }
const Assembly* ApplicationManager::Current() { return TheState().current; }
const Assembly& ApplicationManager::Root() { return *FindModule(ROOT_NAME); }

// --- Plug-ins

std::optional<IContainerPlugin::PlayData> ApplicationManager::GetGamePlayData(
    const std::string& assemblyName, const std::vector<std::string>& args) {
    std::optional<IContainerPlugin::PlayData> data;
    CallContainerPlugin(assemblyName,
                        [&](IContainerPlugin& plugin) { data = plugin.GetGamePlayData(args); });
    return data;
}

std::optional<Bytes> ApplicationManager::ReadSystemRecord(const std::string& assemblyName) {
    std::optional<Bytes> data;
    CallContainerPlugin(assemblyName, [&](IContainerPlugin&) {
        // With no saves the result is the count 0 alone, which differs from the nullopt of a
        // missing plug-in.
        const int32_t count =
            RecordStore::OpenRecordStore(RecordStore::STORE_SAVES).GetNumRecords();
        OutputStream os;
        StreamUtil::WriteInt(os, count);
        for (int32_t record = 0; record < count; ++record)
            StreamUtil::Write(os, ReadWithAnyKey(assemblyName, record), true);
        data = std::move(os).ToByteArray();
    });
    return data;
}

void ApplicationManager::WriteSystemRecord(const std::string& assemblyName, const Bytes& data) {
    CallContainerPlugin(assemblyName, [&data](IContainerPlugin&) {
        int32_t number = 0;
        // The loop parses the whole block before its first pass, so a bad count or block throws
        // while the old saves are still untouched.
        for (const Bytes& record : ParseSystemRecord(data))
            RecordStore::WriteRecord(RecordStore::STORE_SAVES, number++, record);
    });
}

void ApplicationManager::CallRootPlugin(const std::function<void(IRootPlugin*)>& func) {
    IApplication::RunOnUiThread(
        [&func] {
            const Visit visit(ROOT_NAME);
            std::unique_ptr<IRootPlugin>& root = TheState().rootPlugin;
            // Made at the first call and kept for later ones. A failure isn't remembered: the next
            // call tries again, and `func` gets null this time.
            if (!root) root = MakePlugin(ROOT_NAME, &Assembly::RootPlugin);
            func(root.get());
        },
        true);
}

// --- Keys

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName) {
    if (!MayRegisterKey(assemblyName)) return;
    // The plug-in may change the cipher's key while it is made or asked, and registering must
    // leave it as it was.
    const KeyScope unchanged;
    if (const auto plugin = MakePlugin(assemblyName, &Assembly::ContainerPlugin))
        RegisterEncryptionKey(assemblyName, plugin->GetEncryptionKey());
}

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName, Bytes key) {
    if (MayRegisterKey(assemblyName)) TheState().keys.push_back({assemblyName, std::move(key)});
}

std::optional<Bytes> ApplicationManager::GetEncryptionKey(const std::string& assemblyName) {
    // A linear search by name; the result is a copy, so it stays valid when more keys are added.
    const auto found = std::ranges::find(TheState().keys, assemblyName, &NamedKey::name);
    return found == TheState().keys.end() ? std::nullopt : std::optional(found->key);
}

std::optional<std::string> ApplicationManager::SearchKeyAssembly(const Bytes& key) {
    // If two modules share a key, the one registered first is found.
    const auto found = std::ranges::find(TheState().keys, key, &NamedKey::key);
    return found == TheState().keys.end() ? std::nullopt : std::optional(found->name);
}

// --- Snapshots

bool ApplicationManager::CheckBackupedStaticFields(const Assembly* assembly) {
    return TheState().snapshots.contains(OrRoot(assembly).Name);
}

void ApplicationManager::BackupStaticFields(const Assembly* assembly) {
    // The snapshot is completed before it is stored, so a copy that throws leaves the former one
    // in place. Config's values come first and are also restored first.
    std::vector<Assembly::Restore> snapshot{Config::Snapshot()};
    for (const auto& copy : OrRoot(assembly).staticFields) snapshot.push_back(copy());
    TheState().snapshots[OrRoot(assembly).Name] = std::move(snapshot);
}

void ApplicationManager::RestoreStaticFields(const Assembly* assembly) {
    // Without this check the lookup below would insert an empty snapshot, and the module would
    // count as backed up from then on.
    if (!CheckBackupedStaticFields(assembly)) return;
    for (const Assembly::Restore& restore : TheState().snapshots[OrRoot(assembly).Name]) restore();
}

}  // namespace tovan::orrin::ui
