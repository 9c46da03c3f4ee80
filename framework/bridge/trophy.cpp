#include "framework/bridge/trophy.h"

#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"

namespace tovan::orrin::util {

namespace {

void Trace(const std::string& operation, int32_t trophyId, const std::string& remark = {}) {
    Log::Info("Trophy." + operation + "(" + std::to_string(trophyId) + ")" + remark);
}

bool HasTable(const std::string& operation, int32_t trophyId) {
    if (Trophy::GetData().IsNone()) Trace(operation, trophyId, "    [ERROR]Not Set Data");
    return !Trophy::GetData().IsNone();
}

}  // namespace

void Trophy::TrophyData::Load(std::string_view row) {
    const Array<std::string> fields = StringUtil::Split(row, "\t");
    id_ = JInteger::ParseInt(fields[0]);
    if (fields.Length() > 1) grade_ = JInteger::ParseInt(fields[1]);
    if (fields.Length() > 2) hide_ = JInteger::ParseInt(fields[2]) == 1;
    if (fields.Length() > 3) title_ = fields[3];
    if (fields.Length() > 4) explain_ = fields[4];
}

void Trophy::Initialise() { TovanPlugin::TrophyInitialise(); }
void Trophy::Terminate() { TovanPlugin::TrophyTerminate(); }

Array<Trophy::TrophyData>& Trophy::GetData() {
    static Array<TrophyData> table;
    return table;
}

void Trophy::SetData(int32_t trophyMax) {
    if (trophyMax < 1) return;
    Array<TrophyData>& table = GetData() = Array<TrophyData>(trophyMax);
    for (int32_t id = 0; id < trophyMax; ++id) table[id].id_ = id;
}

void Trophy::SetPoints(std::span<const int32_t> points) {
    if (points.size() == trophyPoints_.size()) {
        std::ranges::copy(points, trophyPoints_.begin());
    } else {
        Log::Info("Trophy.SetPoints[ERROR]    points.Length = " + std::to_string(points.size()) +
                  "(MISMATCH)");
    }
}

void Trophy::Unlock(int32_t trophyId, bool checkOnetime) {
    if (!HasTable("Unlock", trophyId)) return;
    if (!IsUnlock(trophyId)) {
        GetData()[trophyId].getDate_ = JSystem::CurrentTimeMillis();
    } else if (checkOnetime) {
        return Trace("Unlock", trophyId, "    ALREADY");
    }
    Trace("Unlock", trophyId);
    TovanPlugin::TrophyUnlock(trophyId);
}

bool Trophy::IsUnlock(int32_t trophyId) {
    return HasTable("IsUnlock", trophyId) && GetData()[trophyId].getDate_ != TrophyData::LOCKED;
}

int32_t Trophy::GetGradePoint(int32_t grade) {
    return trophyPoints_[(grade % TROPHY_GRADE_MAX + TROPHY_GRADE_MAX) % TROPHY_GRADE_MAX];
}

int32_t Trophy::GetUnlockPoint(int32_t trophyId) {
    if (!HasTable("_getUnlockPoint", trophyId)) return 0;
    if (trophyId != ALL) return IsUnlock(trophyId) ? GetGradePoint(GetData()[trophyId].grade_) : 0;
    int32_t sum = 0;
    for (int32_t id = 0; id < GetData().Length(); ++id) sum += GetUnlockPoint(id);
    return sum;
}

}  // namespace tovan::orrin::util
