// The far side of the bridge: a phone's classes and objects, called by name. The plugin that is there from
// the start is that of a machine without a phone's services; a port, or a test, puts its own in its place.
// Callers go through PluginBase, so a plugin is only ever called on the main thread.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::native {

/// A class of the phone, or an object of it. A plugin derives its own if it has more to keep.
struct JavaObject {
    explicit JavaObject(std::string name) : className(std::move(name)) {}
    virtual ~JavaObject() = default;

    const std::string className;
};
/// The object is released with its last handle.
using JavaHandle = Ref<JavaObject>;

/// An argument or a result; null unless given.
struct JavaValue : std::variant<std::monostate, bool, int32_t, int64_t, float, std::string, Bytes,
                                std::vector<int32_t>, std::vector<int64_t>,
                                std::vector<std::string>, JavaHandle> {
    using variant::variant;
    JavaValue(const std::optional<std::string>& text) {
        if (text) emplace<std::string>(*text);
    }
    JavaValue(const std::string& text) : variant(text) {}
    JavaValue(const char* text) : variant(std::string(text)) {}

    bool IsNull() const { return index() == 0; }
};
using JavaArgs = std::vector<JavaValue>;

/// As it stands it answers null, which callers read as none, 0 or false, and logs what it was asked to do.
/// Only permissions it grants: this machine has none to ask for.
class Plugin {
public:
    static constexpr char UTILITY[] = "tovan.android.plugin.Utility";
    static constexpr char CONFIG[] = "tovan.android.plugin.Config";

    static Plugin& Current();
    /// Before the application is created; null brings the machine's own back. The caller stays the owner.
    static void Replace(Plugin* plugin);

    virtual ~Plugin() = default;

    /// `target` is a class for static methods and fields.
    virtual JavaValue Call(const JavaObject& target, std::string_view method, const JavaArgs& args);
    virtual JavaValue Get(const JavaObject& target, std::string_view field);
    virtual JavaHandle New(const std::string& className, const JavaArgs& args);
    /// What shows the program on a phone and starts others; none here.
    virtual JavaHandle CurrentActivity() { return nullptr; }
};

}  // namespace tovan::orrin::native
