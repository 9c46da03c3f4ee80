/*
 * Reads the rows of three unrelated war tables, each from fixed column positions. The loaders only
 * copy values and keep no shared state. A missing or malformed column throws from TableLine and
 * leaves the row partly filled.
 */
#include "game/state/tables/war_data.h"

#include "game/state/tables/table_line.h"

namespace vadrin::data {

void EquipImageData::Load(const std::string& src) {
    const TableLine line(src);
    tag_ = line.Text(0);
    resource_ = line.Int(1);
    image_ = line.Int(2);
    brocketOffset_ = line.Int(3);
    // Only 1 means true; any other number counts as false.
    replace_ = line.Int(4) == 1;
    depthBase_ = line.Int(5);
    depthOffset_ = line.Int(6);
    flag_ = line.Int(7);
}

// Column 0 is not read, and the id remains the line number.
void FlightData::Load(const std::string& src) {
    const TableLine line(src);
    type_ = line.Int(1);
    sebR_ = line.Int(2);
    sebL_ = line.Int(3);
    image_ = line.Int(4);
    speed_ = line.Int(5);
    flag_ = line.Int(6);
}

void ImperialData::Load(const std::string& src) {
    const TableLine line(src);
    // The level is kept apart from id_, which this loader does not set.
    level_ = line.Int(0);
    bonusItem_ = line.Int(1);
    bonusItemNum_ = line.Int(2);
    joinCharacters_ = line.Lists(3);
    battleScript_ = line.Lists(4);
    winScript_ = line.Lists(5);
    flag_ = line.Int(6);
}

}  // namespace vadrin::data
