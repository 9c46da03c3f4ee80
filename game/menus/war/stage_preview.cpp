/*
 * Shows a few fighters on a piece of battlefield inside a small area. The fighters last from
 * picture to picture and are moved on by Step, while the scene is put together anew each time.
 * MakeZStageObject clears the depth list and fills it with scenery, Insert and InsertFighter add
 * to it, and Draw sorts it by depth and paints it within the area.
 */
#include "game/menus/war/stage_preview.h"

#include "framework/render/graphics_scopes.h"
#include "game/state/app_data.h"
#include "game/war/fighter.h"

namespace vadrin::form {

namespace {

constexpr int LIST = AppData::ZLIST_NORMAL;
constexpr int LAYER_DEPTH = 100000;  // between scenery that scrolls at different speeds
constexpr int ROAD_DEPTH = -50000;   // below all that stands on it
constexpr int HALF_LIGHT = 128;

}  // namespace

Ptr<Fighter> StagePreview::Add(Ptr<const Character> chara) {
    // An empty place is stored as well, so that later indices still match the caller's count.
    viewFighters_.Add(chara ? MakeRef<Fighter>(Fighter::TYPE_PLAYER, chara->id_) : nullptr);
    const Ptr<Fighter> rider = viewFighters_.LastElement();
    if (rider) mounts_.Add(rider->MakeMount());
    return rider;
}

void StagePreview::Clear() {
    viewFighters_.Clear();
    mounts_.Clear();
}

void StagePreview::Step() {
    for (const Ref<Fighter>& fighter : viewFighters_) {
        if (!fighter) continue;
        fighter->Update();
        fighter->Move();
    }
}

void StagePreview::MakeZStageObject(const StageData& stage, Box area, int offset, int timezone) {
    scene_.ClearZSortObjects(LIST);
    for (const Ints2& line : stage.objects_) {
        for (const Ints& placement : line) {
            if (placement.size() == 0 || placement[StageData::OBJP_ID] == -1) continue;
            InsertScenery(placement, area, offset, timezone);
        }
    }
}

/// Once, or again and again across the area.
void StagePreview::InsertScenery(const Ints& placement, Box area, int offset, int timezone) {
    const auto [left, top, width, height] = area;
    const StageObjectData& kind = *Game().stageObjectData_[placement[StageData::OBJP_ID]];
    int step = placement[StageData::OBJP_STEP], z = placement[StageData::OBJP_Z];
    // Without a step of its own, filling scenery repeats at its own width. Any other keeps step 0
    // and is placed once, by the break below.
    if (step == 0 && kind.Check(StageObjectData::FLAG_FILL)) step = kind.width_;
    if (z == 0) z = kind.coord_[StageObjectData::COORD_Z];

    GameObject object{.type = AppData::GOBJTYPE_STGOBJ, .seb = 0, .frame = kind.image_[timezone]};
    if (object.frame == -1) {  // it has no picture for this time of day
        object.frame = kind.image_[AppData::TIMEZONE_MORNING];
        if (timezone == AppData::TIMEZONE_EVENING) object.alpha = HALF_LIGHT;
    }
    // Runs one step past the width: for width 100 and step 40, starting at 0, x takes 0, 40, 80
    // and 120.
    for (int x = placement[StageData::OBJP_X]; x < width + step; x += step) {
        for (int i = StageData::OBJP_COORD + 1; i < placement.Length(); i += 2) {
            const int y = kind.coord_[StageObjectData::COORD_Y] - z - placement[i];
            object.depth =
                (kind.type_ == StageObjectData::TYPE_ROAD ? ROAD_DEPTH : y * AppData::ZSCALE) +
                (1 - kind.scroll_) * LAYER_DEPTH;
            object.x = left + x;
            object.y = top + height + offset + y;
            Insert(object);
        }
        if (step <= 0) break;
    }
}

void StagePreview::Insert(const GameObject& object) { scene_.InsertGameObject(LIST, object); }

void StagePreview::InsertFighter(int index, int x, int y, int nearer) {
    Fighter& fighter = *At(index);
    // The place must not be empty. His position is set before he enters the list.
    fighter.UpdatePaintInfo(x, y);
    scene_.InsertFighter(LIST, fighter, nearer);
}

void StagePreview::Draw(Graphics& g, Box area) {
    const ClipScope clip(g, area[0], area[1], area[2], area[3]);
    scene_.Zsort(LIST, false);
    scene_.DrawZSortObjects(g, LIST);
}

}  // namespace vadrin::form
