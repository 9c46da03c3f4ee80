/*
 * Passes questions about time and device on to the host. Property keys must match exactly,
 * including case.
 */
#include "framework/core/java/j_system.h"

#include "host/host.h"

namespace java::lang {

int64_t JSystem::CurrentTimeMillis() { return host::get().clock->now(); }

std::optional<std::string> JSystem::GetProperty(const std::string& key) {
    if (key == "microedition.platform" || key == "Platform") return host::get().device.model;
    return std::nullopt;
}

}  // namespace java::lang
