/*
 * Turns a stage's rows of pieces into placed chips and hands those near a camera to the sorted
 * lists. The constructor runs LayOut over each layer, which joins pieces into runs; Repeat steps
 * along a run, and Place settles slope and height, stores the chip and enters its index in each
 * column from which it may be seen. Insert then reads just the columns under the view, stamps
 * chips with the pass counter so that none goes in twice, and ends with the moon. After
 * construction nothing but those stamps and the counter changes.
 */
#include "game/war_screen/scenery.h"

#include "framework/core/fast_math.h"
#include "framework/core/log.h"
#include "game/state/app_data.h"
#include "game/war/war_clock.h"

namespace vadrin::battle {

namespace {

// The ground lies under every shadow. What moves with it stands on it; what is slower, behind it.
constexpr int GROUND_DEPTH = -20000, LAYER_DEPTH = 3000, BEHIND_ALL = -150000;
constexpr int DAY = 0, EVENING = 1, NIGHT = 2;  // pictures of an object

// Null for an id outside the table: LayOut logs it and skips the piece, while Place takes it to
// mean that there is no variant for the slope.
Ptr<StageObjectData> ObjectOf(int id) {
    const Table<StageObjectData>& objects = Game().stageObjectData_;
    return id >= 0 && id < objects.Length() ? objects[id] : nullptr;
}

// An id of -1 continues the run of the piece before. An empty row doesn't count as one and so ends
// the run.
bool GoesOn(const Ints& row) { return row.Length() > 0 && row[StageData::OBJP_ID] == -1; }

// Each step of `scroll_` above 1 moves a layer 3000 further back: a road with `scroll_` 3 lies at
// -20000 - 6000 = -26000. Other objects with `scroll_` 0 or 1 are sorted by their y alone.
int DepthOf(const StageObjectData& object, int y) {
    const int layer = -LAYER_DEPTH * (object.scroll_ - 1);
    if (object.type_ == StageObjectData::TYPE_ROAD) return GROUND_DEPTH + layer;
    return y * AppData::ZSCALE + (object.scroll_ > 1 ? GROUND_DEPTH + layer : 0);
}

}  // namespace

// `stage` is kept by reference and must outlive the scenery. The column count is rounded up, so a
// distance of 130 gives three columns of 60.
Scenery::Scenery(const StageData& stage, int viewWidth)
    : stage_(stage),
      reach_(3 * viewWidth),
      bspList_((stage.distance_ + BSP_WIDTH - 1) / BSP_WIDTH) {
    for (int layer = 0; layer < stage.objects_.Length(); ++layer) LayOut(layer);
}

// Expects the road positions in ascending order, since the search stops at the first one beyond
// `x`.
int Scenery::GetRoadIndex(int x) const {
    const Ints2& roads = stage_.roadList_;
    int index = 0;
    while (index + 1 < roads.Length() && roads[index + 1][StageData::ROADP_POSITION] <= x) ++index;
    return index;
}

void Scenery::LayOut(int layer) {
    const Ints2 &rows = stage_.objects_[layer], &roads = stage_.roadList_;
    const int pieces = std::min(rows.Length(), roads.Length());
    int missing = -1;
    for (int k = 0; k < pieces; ++k) {
        if (rows[k].Length() == 0) continue;
        // A row that goes on is met here when no run has swallowed it: at the start of a layer, or
        // after an empty row, a missing object or a row without a step. Its contents then come
        // from the reference table.
        const Ints& row = GoesOn(rows[k]) ? stage_.referTable_[layer][k] : rows[k];
        const int id = row[StageData::OBJP_ID];
        const Ptr<StageObjectData> object = ObjectOf(id);
        if (!object) {
            // A missing id is logged once, not again for each following piece that names it.
            if (std::exchange(missing, id) == id) continue;
            Log::Always("stage " + std::to_string(stage_.id_) + " has no object " +
                        std::to_string(id));
            continue;
        }
        int step = row[StageData::OBJP_STEP];
        // Stepping by its own width makes a filling object join up without gaps.
        if (step == 0 && object->Check(StageObjectData::FLAG_FILL)) step = object->width_;
        // Read before the loop below moves `k` to the last piece of the run; `end` is read after
        // it. Three joined pieces of 200 from position 0 give 0 and 600.
        const int start = roads[k][StageData::ROADP_POSITION];
        while (step > 0 && k + 1 < pieces && GoesOn(rows[k + 1])) ++k;
        const int end = roads[k][StageData::ROADP_POSITION] + roads[k][StageData::ROADP_DISTANCE];
        Repeat(row, *object, step, start, end);
    }
}

/// A layer that passes by n times slower needs only one n-th of the length.
void Scenery::Repeat(const Ints& row, const StageObjectData& object, int step, int start, int end) {
    // With a reach of 720, an end of 3120 and `scroll_` 4, the layer is laid out to 720 + 2400 / 4
    // = 1320. With `scroll_` 1 the limit is `end` itself, and with 0 it is the reach.
    const int limit = reach_ + (object.scroll_ == 0 ? 0 : (end - reach_) / object.scroll_);
    int origin = start + row[StageData::OBJP_X];
    // The body runs before the test, so a row without a step is still placed once.
    do {
        for (int pair = StageData::OBJP_COORD; pair + 1 < row.Length(); pair += 2) {
            const int x = origin + row[pair];
            // Offsets may point outside the run; such copies are dropped rather than moved to its
            // edge.
            if (x >= start && x < limit) Place(object, x, row[StageData::OBJP_Z], row[pair + 1]);
        }
        origin += step;
    } while (step > 0 && origin < limit);
}

/// On a slope an object is replaced by its variant. What is near and has none stays away.
void Scenery::Place(const StageObjectData& object, int x, int rowZ, int dz) {
    const int road = stage_.roadList_[GetRoadIndex(x)][StageData::ROADP_STGOBJECT];
    const int slope = ObjectOf(road)->altitude_;
    Ptr<const StageObjectData> placed = &object;
    if (slope != 0) {
        if (const StageObjectData* variant =
                ObjectOf(slope > 0 ? object.slopeUp_ : object.slopeDown_)) {
            // The variant brings its own picture, box and height, but the columns below still go
            // by the `scroll_` of the object it replaces.
            placed = variant;
        } else if (object.scroll_ < 2 && !object.Check(StageObjectData::FLAG_SLOPE_LINE)) {
            return;
        }
    }
    // A height of 0 in the row means the object's own. The offset of the coordinate pair is added
    // in either case.
    stageChips_.Add(
        {placed, x, (rowZ != 0 ? rowZ : placed->coord_[StageObjectData::COORD_Z]) + dz});

    // A camera position is `scroll_` times the layer's shift, hence the factor. With `scroll_` 2,
    // a left edge at 600, a width of 50 and a reach of 720, the chip is entered from column 0
    // (clamped from -4) to 2 * 650 / 60 = 21.
    const int left = x + placed->brect_[0], last = bspList_.Length() - 1;
    auto column = [&](int at) { return std::clamp(object.scroll_ * at / BSP_WIDTH, 0, last); };
    // What doesn't move at all is seen from everywhere
    const int to = object.scroll_ == 0 ? last : column(left + placed->brect_[2]);
    for (int i = column(left - reach_); i <= to; ++i) bspList_[i].Add(stageChips_.Size() - 1);
}

void Scenery::Insert(ZSortLists& lists, const Viewport& view, const Sky& sky) {
    auto column = [&](int x) { return std::clamp(x / BSP_WIDTH, 0, bspList_.Length() - 1); };
    int skyDepth = BEHIND_ALL;
    for (int i = column(view.camX); i <= column(view.camX + view.width); ++i) {
        for (int index : bspList_[i]) {
            Chip& chip = stageChips_.ElementAt(index);
            // A wide chip stands in many columns. The first one to meet it leaves this pass's
            // number there, and the others then skip it.
            if (std::exchange(chip.check, drawCheckCount_) == drawCheckCount_) continue;
            const StageObjectData& object = *chip.object;
            // With `camX` 600 and `scroll_` 3, a chip at 900 appears at 700 from the view's left
            // edge. With `scroll_` 0 the camera has no effect.
            const int x =
                view.left + chip.x - (object.scroll_ == 0 ? 0 : view.camX / object.scroll_);
            if (!view.Meets({x + object.brect_[0], 0, object.brect_[2], 0})) continue;

            const int y = object.coord_[StageObjectData::COORD_Y] - chip.z;
            // Taken from the height in the field, before the view's offset is added, so the order
            // doesn't depend on the size of the view.
            const int depth = DepthOf(object, y);
            if (object.type_ == StageObjectData::TYPE_SKY) skyDepth = depth;
            InsertChip(lists, object,
                       {.type = AppData::GOBJTYPE_STGOBJ,
                        .depth = depth,
                        .seb = AppData::RESSTGOBJ_SEB_IMG,
                        .x = x,
                        .y = view.OffsetY() + y},
                       sky);
        }
    }
    // Makes all stamps stale at once, so the next view starts afresh without a walk over the
    // chips.
    ++drawCheckCount_;
    // InsertChip may put an evening picture one above the sky, so the moon goes two above it.
    InsertMoon(lists, view, sky, skyDepth + 2);
}

/// In the twilight the evening's picture is laid over that of the day or the night.
void Scenery::InsertChip(ZSortLists& lists, const StageObjectData& object, GameObject record,
                         const Sky& sky) {
    const int day = object.image_[DAY], evening = object.image_[EVENING];
    // A picture of -1 doesn't exist. The night's is used as soon as the night has any share;
    // without one the day's picture is dimmed instead.
    const int night = sky.nightRatio_ > 0 ? object.image_[NIGHT] : -1;
    const int list = evening == -1 ? ZLIST_DAYLIT : AppData::ZLIST_NORMAL;
    record.frame = night != -1 ? night : day;
    if (night == -1) record.alpha = sky.Brightness();
    lists.InsertGameObject(list, record);

    // The overlay needs a second picture. If there is just a night picture, the day's is blended
    // over it, so that the night comes in gradually even without an evening picture.
    if (sky.sunsetRatio_ == 0 || (evening == -1 && night == -1)) return;
    record.frame = evening != -1 ? evening : day;
    record.alpha = GameObject::BLENDED + sky.sunsetRatio_;
    ++record.depth;
    lists.InsertGameObject(list, record);
}

/// It rises in the afternoon, and never above the picture.
void Scenery::InsertMoon(ZSortLists& lists, const Viewport& view, const Sky& sky, int depth) const {
    constexpr int MOONRISE = 990, SLOWER = 10, ORBIT_X = 120, ORBIT_Y = 90, ORBIT_HEIGHT = 100;
    constexpr int HIGHEST = 18, ARMY_PLACE = 250;
    // Adding a whole day before the remainder keeps the hours after midnight from going negative.
    const int minutes = (sky.minute_ - MOONRISE + WarClock::DAY) % WarClock::DAY;
    if (minutes > WarClock::DAY / 2) return;
    // Half a day becomes 0 to 180 degrees, so the cosine carries the moon from right to left while
    // the sine lifts and lowers it.
    const float angle = static_cast<float>(minutes * 360 / WarClock::DAY);
    const int x = TruncInt(FastMath::Cos(angle) * ORBIT_X) + view.left - view.camX / SLOWER +
                  (stage_.distance_ / 2 - ARMY_PLACE) / SLOWER;
    const int y = view.OffsetY() - TruncInt(FastMath::Sin(angle) * ORBIT_Y) - ORBIT_HEIGHT;
    lists.InsertGameObject(AppData::ZLIST_NORMAL, {.type = AppData::GOBJTYPE_BATTLE,
                                                   .depth = depth,
                                                   .seb = AppData::RESBATTLE_SEB_MOON,
                                                   .x = x,
                                                   .y = std::max(y, HIGHEST)});
}

}  // namespace vadrin::battle
