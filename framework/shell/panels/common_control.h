// Hooks that an application may replace: numbered events, and numbers for objects in stored data.
#pragma once
#include <any>
#include <cstdint>
#include <map>
#include <string>

#include "framework/core/id.h"
#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::ui {

class CommonControl {
public:
    using Params = std::map<std::string, std::any>;

    static const Id EVT_HIDDEN, EVT_SLEEP, EVT_BROWSER, EVT_EXIT, EVT_RESUME;  // 1 to 5

    virtual ~CommonControl() = default;

    /// A new event, numbered after the last one.
    static Id RegistId();
    /// Hands the event to the common control of the present application.
    static void DoEvent(const Id& event, int value, const Params& params = {});
    /// The same with up to three values; a pair without a key is left out, a key given twice throws.
    static void DoEvent(const Id& event, int value, const char* key1, std::any value1,
                        const char* key2 = nullptr, std::any value2 = {},
                        const char* key3 = nullptr, std::any value3 = {});

    virtual void OnEvent(const Id&, int, const Params&) {}
    virtual int32_t ToId(const Ref<ISerializable>&) { return -1; }
    virtual Ref<ISerializable> FromId(int32_t) { return nullptr; }
};

}  // namespace tovan::orrin::ui
