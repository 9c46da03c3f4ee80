// Several applications in one process. The root application, which the process starts with, boots others in its
// place and comes back. Each has its own folder of saves and its own cipher key, and finds its static fields at
// every start as it found them at the first. A program that wants this registers its modules and calls Run in
// place of host::run.
#pragma once
#include <any>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/java/exceptions.h"

namespace tovan::orrin::plugin {

/// What an application tells the others, also while it isn't running.
class IContainerPlugin {
public:
    using PlayData = std::map<std::string, std::any>;

    virtual ~IContainerPlugin() = default;
    virtual PlayData GetGamePlayData(const std::vector<std::string>& args) = 0;
    virtual Bytes GetEncryptionKey() = 0;
};

/// The purse that the root application keeps for all.
class IRootPlugin {
public:
    virtual ~IRootPlugin() = default;
    virtual int32_t GetCoin() = 0;
    virtual bool CheckCoin(int32_t num) = 0;
    virtual bool UseCoin(int32_t num) = 0;
};

}  // namespace tovan::orrin::plugin

namespace tovan::orrin::ui {

/// An application's module: how its classes are made, each of which may be missing, and its static fields.
struct Assembly {
    using Restore = std::function<void()>;

    /// The field belongs to the snapshot, as those of Config do. Values are copied, a Ref's object is shared.
    template <class T>
    void AddStaticField(T& field) {
        staticFields.push_back([&field] { return [&field, saved = field] { field = saved; }; });
    }

    std::string Name;  // also that of its folder
    std::function<std::unique_ptr<IApplication>()> Main;
    std::function<std::unique_ptr<plugin::IContainerPlugin>()> ContainerPlugin;
    std::function<std::unique_ptr<plugin::IRootPlugin>()> RootPlugin;
    std::vector<std::function<Restore()>> staticFields;
};

enum class BootFlags : int32_t { None = 0, Default = 1, AdMob = 4, BackToRoot = 32 };

constexpr BootFlags operator|(BootFlags a, BootFlags b) {
    return static_cast<BootFlags>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr bool HasFlag(BootFlags source, BootFlags flag) { return (source | flag) == source; }

class ApplicationManager {
public:
    static constexpr char ROOT_NAME[] = "Root";  // of the root application's module

    /// Before Run. It takes the place of a module of its name; a name that is no folder's throws.
    static void Register(Assembly assembly);
    /// Runs the root application, and whatever it boots; gives the exit code.
    static int Run(int argc, char** argv);

    /// The application of that name (empty: the root) takes the place of the running one before the next frame.
    /// That one quits as at the end of the program, and must have no worker left. Throws when there is no such
    /// application, and nothing changes. Any thread.
    static void Boot(const std::string& assemblyName, int32_t arg, BootFlags bootFlags);
    static void Boot(const std::string& assemblyName, BootFlags bootFlags) {
        Boot(assemblyName, 0, bootFlags);
    }
    static int32_t BootArg();
    static BootFlags BootFlag();
    static void ResetBootFlag();

    static const Assembly* Current();  // null while the root application runs
    static const Assembly& Root();
    static bool IsRootApplication() { return !Current(); }
    static const std::string& currentAssemblyName() {
        return (Current() ? *Current() : Root()).Name;
    }

    // --- Calls into another application, with its folder and key. Any thread. Without a plug-in there is no
    // answer, and nothing is written.
    static std::optional<plugin::IContainerPlugin::PlayData> GetGamePlayData(
        const std::string& assemblyName, const std::vector<std::string>& args);
    /// All of its saves: their number, then each as a block.
    static std::optional<Bytes> ReadSystemRecord(const std::string& assemblyName);
    /// Damaged data throw before anything is written. Records beyond those of the data stay.
    static void WriteSystemRecord(const std::string& assemblyName, const Bytes& data);
    /// `func` gets null when the root application has no plug-in.
    template <class Result>
    static Result InvokeRootPlugin(const std::function<Result(plugin::IRootPlugin*)>& func) {
        if (!func) throw IllegalArgumentException("func");
        std::optional<Result> result;
        CallRootPlugin([&](plugin::IRootPlugin* root) { result = func(root); });
        return std::move(*result);
    }

    // --- Cipher keys by module; the first key of a name stays. Main thread.
    static void RegisterEncryptionKey(const std::string& assemblyName);  // that of its plug-in
    static void RegisterEncryptionKey(const std::string& assemblyName, Bytes key);
    static std::optional<Bytes> GetEncryptionKey(const std::string& assemblyName);
    static std::optional<std::string> SearchKeyAssembly(const Bytes& key);

    // --- Snapshots of static fields, for the application's start. Null: the root module.
    static bool CheckBackupedStaticFields(const Assembly* assembly);
    static void BackupStaticFields(const Assembly* assembly);
    static void RestoreStaticFields(const Assembly* assembly);

private:
    static void CallRootPlugin(const std::function<void(plugin::IRootPlugin*)>& func);
};

}  // namespace tovan::orrin::ui
