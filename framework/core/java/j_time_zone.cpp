#include "framework/core/java/j_time_zone.h"

#include "host/host.h"

namespace java::util {

JTimeZone JTimeZone::GetDefault() { return JTimeZone(host::get().device.zone, true); }

JTimeZone JTimeZone::GetTimeZone(const std::string& id) {
    JTimeZone zone(id, false);
    zone.offset_ = GetUtcOffset(id);
    return zone;
}

int64_t JTimeZone::ToLocal(int64_t utcMillis) const {
    return device_ ? host::get().clock->local(utcMillis) : utcMillis + offset_;
}

int64_t JTimeZone::ToUtc(int64_t localMillis) const {
    if (!device_) return localMillis - offset_;
    // The offset belongs to the moment that is looked for: the second look is right beside a change.
    int64_t near = localMillis - (ToLocal(localMillis) - localMillis);
    return localMillis - (ToLocal(near) - near);
}

}  // namespace java::util
