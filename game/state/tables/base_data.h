// What every row of a data table has: an id, flags, and the protocol by which rows that wait for a condition
// are asked about it. The tables of AppData own the rows.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::data {

class BaseData {
public:
    BaseData();
    virtual ~BaseData() = default;
    BaseData(const BaseData&) = delete;
    BaseData& operator=(const BaseData&) = delete;

    bool Check(int32_t bits) const { return (flag_ & bits) != 0; }  // any of them

    /// How often the condition is tested: 0 never, 1 each tick, 2 a quarter of a week, 3 a week, 4 a month,
    /// 5 a quarter of a year.
    virtual int GetTiming() const { return 0; }
    virtual bool CheckNotFind() const { return false; }  // still waits for its condition
    /// When the condition holds, the row is found.
    virtual bool CheckTerm() { return false; }

    int32_t id_ = -1;
    int32_t flag_ = 0;

protected:
    /// Costs and strengths grow half as fast beyond a limit.
    static constexpr int HalveAbove(int value, int limit) {
        return value <= limit ? value : limit + (value - limit) / 2;
    }

    /// CheckTerm of a row with a termsScript_ and a Find.
    template <class Row>
    bool FindWhenDue(Row& row) const {
        if (!Holds(row.termsScript_)) return false;
        row.Find();
        return true;
    }
    bool Holds(const Ints2& terms) const;

    AppData& apdat_;
};

}  // namespace vadrin::data
