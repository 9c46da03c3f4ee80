/*
 * Builds battlefields out of scenery pieces and works out where soldiers stand on them. Load
 * parses the lines of scenery and resolves entries that continue an earlier one. NewGame then
 * measures the pieces and walks the columns to lay the road end to end, which yields its pieces,
 * heights, total length and number of lines. GetFormationPosition relies on that number of lines,
 * so it needs NewGame to have run.
 */
#include "game/state/tables/stage_data.h"

#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

// Takes its id from column 0 instead of the line number; column 1 is not read.
void StageObjectData::Load(const std::string& src) {
    const TableLine line(src);
    id_ = line.Int(0);
    type_ = line.Int(2);
    image_ = line.List(3);
    scroll_ = line.Int(4);
    altitude_ = line.Int(5);
    fillColor_ = line.Groups(6);
    coord_ = line.List(7);
    lines_ = line.Int(8);
    slopeUp_ = line.Int(9);
    slopeDown_ = line.Int(10);
    flag_ = line.Int(11);
}

void StageObjectData::NewGame() {
    constexpr int TEXID_SPACE = -10;  // marks the room that the object takes on the ground
    const Seb& seb = *apdat_.resStgObj_->seb[AppData::RESSTGOBJ_SEB_IMG];
    // The first picture alone decides the size, so image_ must not be empty.
    const auto rect = seb.GetBoundingRect(image_[0]);
    brect_ = Ints(rect.begin(), rect.end());
    width_ = brect_[2];
    for (const Sprite& sprite : seb.GetSprites(image_[0])) {
        if (sprite.TexId != TEXID_SPACE) continue;
        // The space is measured from the object's origin: a marker at -20 that is 50 wide gives 20
        // to the left and 30 to the right. Only the first marker counts; without one both values
        // stay as they were.
        leftSpace_ = -sprite.TransX;
        rightSpace_ = sprite.TransX + sprite.W;
        break;
    }
}

void StageData::Load(const std::string& src) {
    const TableLine line(src);
    objects_ = line.Groups(1);
    flag_ = line.Int(3);

    referTable_ = Ints3(objects_.Length());
    for (int i = 0; i < objects_.Length(); ++i) {
        const Ints2& row = objects_[i];
        referTable_[i] = Ints2(row.Length());
        // Starts afresh on each line, so an entry cannot continue one from another line.
        Ptr<const Ints> last;
        for (int column = 0; column < row.Length(); ++column) {
            // An empty entry does not end the run: after 5, empty, -1 the last one still refers to
            // 5.
            if (row[column].Length() == 0) continue;
            if (row[column][OBJP_ID] == -1) {
                if (!last)
                    throw TableException("column 1: line " + std::to_string(i) + " begins with -1");
                referTable_[i][column] = *last;
            } else {
                last = &row[column];
            }
        }
    }
}

void StageData::NewGame() {
    // The widths must be known before the road is added up below.
    for (StageObjectData& object : apdat_.stageObjectData_) object.NewGame();

    std::vector<Ints> road;
    // Starts with the height 0 and so ends up one longer than the road: pieces that rise 5 and
    // then -3 give 0, 5, 2.
    std::vector<int> altitude{0};
    distance_ = 0;
    for (int column = 0; column < objects_[0].Length(); ++column) {
        Ptr<StageObjectData> ground;
        bool shelter = false;
        for (int i = 0; i < objects_.Length(); ++i) {
            const Ints& entry = objects_[i][column];
            if (entry.Length() == 0) continue;
            const int id = entry[OBJP_ID] == -1 ? referTable_[i][column][OBJP_ID] : entry[OBJP_ID];
            const Ptr<StageObjectData> object = apdat_.stageObjectData_[id];
            // Shelter may stand in any line of the column, also after the ground is found, so the
            // loop runs through all lines.
            shelter |= object->Check(StageObjectData::FLAG_SHELTER);
            // If a column has several pieces of road, the one in the lowest-numbered line wins.
            if (!ground && object->type_ == StageObjectData::TYPE_ROAD) ground = object;
        }
        // Scenery without road beneath it adds no length.
        if (!ground) continue;
        // Shelter matters only on ground fit for battle; elsewhere the flag stays 0.
        const int flag = !ground->Check(StageObjectData::FLAG_BATTLE) ? 0
                         : shelter ? ROADFLAG_BATTLE | ROADFLAG_SNEAK
                                   : ROADFLAG_BATTLE;
        // The first piece of road sets the number of lines for the whole stage.
        if (road.empty()) lines_ = ground->lines_;
        // Same order as the ROADP_ indices; the position is the length of road before this piece.
        road.push_back({ground->id_, distance_, ground->width_, flag});
        distance_ += ground->width_;
        altitude.push_back(altitude.back() + ground->altitude_);
    }
    if (road.empty()) throw TableException("stage " + std::to_string(id_) + " has no road");
    roadList_ = {road.begin(), road.end()};
    altitude_ = {altitude.begin(), altitude.end()};
}

std::array<int, 2> StageData::GetFormationPosition(int xi, int yi, int dir, int lines, bool warMode,
                                                   int percent) const {
    constexpr int FACING_LEFT = 3;
    int x, y;
    if (warMode) {
        const bool wide = lines_ >= 5;
        // Shares the depth of the field among the army's lines: 6 on the stage and 3 in the army
        // give a step of 20. An army of no lines gets 0, which avoids dividing by zero.
        const int step = lines == 0 ? 0 : lines_ * 10 / lines;
        x = (wide ? 35 - 35 * xi : 40 - 40 * xi) + 10 * yi;
        y = step * yi + yi % 2 * 2 + step / 2 + (wide ? 10 : 15);
    } else {
        x = 7 - 7 * yi - 37 * xi;
        y = ((lines_ - yi) * 14 - 14) * percent / 100 + 18;
    }
    // The places are laid out for one direction and mirrored for the other; y is the same for
    // both.
    return {dir == FACING_LEFT ? -x : x, y};
}

}  // namespace vadrin::data
