// The ground of a battlefield and all that stands behind it, laid out once when a war begins. The farther a layer,
// the slower it passes by. Pieces are found by columns, so that a frame looks only at those near its view.
#pragma once
#include "framework/core/java/vector.h"
#include "game/state/tables/stage_data.h"
#include "game/war_screen/sky.h"
#include "game/war_screen/viewport.h"

namespace vadrin::battle {

class Scenery {
public:
    /// Pieces that have no picture for the evening go into a list of their own, to be drawn in the sky's glow.
    static constexpr int ZLIST_DAYLIT = GameConstants::ZLIST_TMP;

    /// The slow layers are laid out for views up to three times as wide as `viewWidth`.
    Scenery(const StageData& stage, int viewWidth);

    void Insert(ZSortLists& lists, const Viewport& view, const Sky& sky);

    int GetRoadIndex(int x) const;  // the piece of road there; beyond the field the outermost

private:
    static constexpr int BSP_WIDTH = 60;

    struct Chip {
        Ptr<const StageObjectData> object;
        int x, z;
        int check = -1;  // the last Insert that took it
    };

    void LayOut(int layer);
    void Repeat(const Ints& row, const StageObjectData& object, int step, int start, int end);
    void Place(const StageObjectData& object, int x, int rowZ, int dz);
    static void InsertChip(ZSortLists& lists, const StageObjectData& object, GameObject record,
                           const Sky& sky);
    void InsertMoon(ZSortLists& lists, const Viewport& view, const Sky& sky, int depth) const;

    const StageData& stage_;
    const int reach_;  // the widest view
    Vector<Chip> stageChips_;
    Array<Vector<int>> bspList_;  // for each column the chips that a camera there may see
    int drawCheckCount_ = 0;
};

}  // namespace vadrin::battle
