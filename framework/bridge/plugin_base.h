// Calls into the plugin, from any thread: the call runs on the main thread, and the caller waits for its
// result or its exception. A call on no handle throws.
#pragma once
#include <type_traits>

#include "framework/bridge/plugin.h"

namespace tovan::orrin::native {

/// T is one of JavaValue's types or an optional of one. Null reads as none, 0, false or empty; a result
/// of another type throws IllegalArgumentException.
class PluginBase {
public:
    /// False in the editor and in builds for another phone: nobody calls the plugin there.
    static bool OnDevice();

    static JavaHandle FindClass(const std::string& name) { return MakeRef<JavaObject>(name); }
    static JavaHandle New(const std::string& className, const JavaArgs& args = {});
    static JavaHandle CurrentActivity();  // none on a machine that is no phone

    template <class T = void>
    static T Call(const JavaHandle& object, std::string_view methodName,
                  const JavaArgs& args = {}) {
        return As<T>(Invoke(object, methodName, args), methodName);
    }
    template <class T = void>
    static T CallStatic(const JavaHandle& javaClass, std::string_view methodName,
                        const JavaArgs& args = {}) {
        return Call<T>(javaClass, methodName, args);
    }
    template <class T>
    static T Get(const JavaHandle& object, std::string_view fieldName) {
        return As<T>(Read(object, fieldName), fieldName);
    }
    template <class T>
    static T GetStatic(const JavaHandle& javaClass, std::string_view fieldName) {
        return Get<T>(javaClass, fieldName);
    }

    /// A static method of Plugin::UTILITY; off the device it is not called, and answers null.
    template <class T = void>
    static T CallUtility(std::string_view methodName, const JavaArgs& args = {}) {
        return OnDevice() ? CallStatic<T>(FindClass(Plugin::UTILITY), methodName, args) : T();
    }

private:
    static JavaValue Invoke(const JavaHandle& target, std::string_view method,
                            const JavaArgs& args);
    static JavaValue Read(const JavaHandle& target, std::string_view field);
    [[noreturn]] static void ThrowWrongType(std::string_view name);

    template <class T>
    static T As([[maybe_unused]] JavaValue value, [[maybe_unused]] std::string_view name) {
        if constexpr (!std::is_void_v<T>) {
            if (value.IsNull()) return T();
            if constexpr (requires(T optional) { optional.has_value(); }) {
                return As<typename T::value_type>(std::move(value), name);
            } else {
                if (!std::holds_alternative<T>(value)) ThrowWrongType(name);
                return std::get<T>(std::move(value));
            }
        }
    }
};

struct AsyncThread {
    /// Starts a long task of the plugin and waits for its text; none when there is no task.
    static std::optional<std::string> CallStatic(const JavaHandle& javaClass,
                                                 std::string_view methodName,
                                                 const JavaArgs& args = {});
};

}  // namespace tovan::orrin::native
