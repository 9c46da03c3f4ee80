// Battlefields, and the pieces of scenery they are made of.
#pragma once
#include <array>
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

/// A kind of scenery, or a piece of the road on which the armies stand.
class StageObjectData final : public BaseData {
public:
    static constexpr int TYPE_ROAD = 0, TYPE_SKY = 1;
    static constexpr int COORD_Y = 0, COORD_Z = 1;
    static constexpr int FLAG_EXCLUDE_LIST = 1, FLAG_SLOPE_LINE = 2, FLAG_FILL = 4, FLAG_BATTLE = 8,
                         FLAG_SHELTER = 16;

    void Load(const std::string& src);
    /// Measures the picture.
    void NewGame();

    int type_ = 0;
    Ints image_;  // frames by time of day; the first gives the size
    int scroll_ = 0;
    int altitude_ = 0;  // how much the road rises along it
    Ints3 fillColor_;
    Ints coord_;  // {height, depth}
    int lines_ = 0;
    int slopeUp_ = 0, slopeDown_ = 0;  // what stands for it on rising and falling ground, -1 none

    Ints brect_ = Ints(4);  // x, y, width, height
    int width_ = 0;
    int leftSpace_ = 0, rightSpace_ = 0;
};

class StageData final : public BaseData {
public:
    // An entry of objects_; after OBJP_STEP follow pairs of places
    static constexpr int OBJP_ID = 0, OBJP_X = 1, OBJP_Z = 2, OBJP_STEP = 3, OBJP_COORD = 4;
    // A piece of road
    static constexpr int ROADP_STGOBJECT = 0, ROADP_POSITION = 1, ROADP_DISTANCE = 2,
                         ROADP_FLAG = 3, ROADP_END = 4;
    static constexpr int ROADFLAG_BATTLE = 1, ROADFLAG_SNEAK = 2;

    void Load(const std::string& src);
    void NewGame();

    /// Where the man in rank xi and line yi stands, {x, y} from his army's place; `warMode`: on the field.
    std::array<int, 2> GetFormationPosition(int xi, int yi, int dir, int lines, bool warMode,
                                            int percent = 100) const;
    int GetDistanceMeter() const { return (distance_ * 1000 - 60000) / 200; }
    static int GetDistanceMeter(int distance) { return distance * 1000 / 200; }

    /// [line][column]: an entry, empty, or one that begins with -1: the one before goes on.
    Ints3 objects_;
    Ints3 referTable_;  // for the latter, the entry that goes on

    Ints altitude_;  // of the ground at the start of each piece of road, and at the end
    int distance_ = 0;
    int lines_ = 0;
    Ints2 roadList_;
};

}  // namespace vadrin::data
