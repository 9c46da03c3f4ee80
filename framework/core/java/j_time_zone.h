// A time zone by its id, or the zone of the device.
#pragma once
#include <string>

#include "framework/names.h"

namespace java::util {

/// The device's zone follows summer time. Zones asked for by id keep their standard time all year, as of
/// one fixed state of the zone database; an unknown id has the offset 0.
class JTimeZone {
public:
    static JTimeZone GetDefault();
    static JTimeZone GetTimeZone(const std::string& id);
    const std::string& GetID() const { return id_; }

    int64_t ToLocal(int64_t utcMillis) const;
    int64_t ToUtc(int64_t localMillis) const;

    static int32_t GetUtcOffset(const std::string& id);  // milliseconds

private:
    JTimeZone(std::string id, bool device) : id_(std::move(id)), device_(device) {}

    std::string id_;
    bool device_;
    int32_t offset_ = 0;
};

}  // namespace java::util
