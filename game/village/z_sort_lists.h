// A scene of things that overlap: each is described by one record, and the records are drawn from the farthest to the
// nearest. Whoever draws a scene (village, world map, battle, title, a window's stage) owns its lists, and in each
// frame clears, fills and draws them. They keep their storage, so that a frame allocates nothing.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"
#include "game/state/game_constants.h"

namespace vadrin::village {

/// One thing to draw. What `id`, `seb`, `frame`, `flag` and `layer` mean depends on the type, see z_sort_drawing.cpp.
struct GameObject {
    /// An alpha of BLENDED + a lets what lies behind show through, a being 0 to 255. One below 255 darkens most
    /// types, and blends numbers, shots, outlines and single layers of chips.
    static constexpr int OPAQUE = 255, BLENDED = 1000;

    int type = -1;  // AppData::GOBJTYPE_
    int id = -1;
    int depth = 0;  // larger is nearer: ZSCALE for each pixel further down
    int seb = -1, frame = 0;
    int x = 0, y = 0;
    int flag = 0;
    int layer = -1;  // of the frame; -1: all
    int alpha = OPAQUE;
    Ptr<const Fighter> fighter = nullptr;  // of GOBJTYPE_FIGHTER; it outlives the drawing

    /// Two numbers of 16 bits in one field: a run of layers, a band, one axis of a shape.
    static constexpr int Pack(int high, int low) { return high * 65536 + (low & 0xFFFF); }
};

/// What a frame covers when it is drawn at (x, y).
Box GetBRectSeb(const Seb& seb, int x, int y, int frame);
/// They overlap or touch.
constexpr bool CheckHitBox(const Box& a, const Box& b) {
    return a[0] <= b[0] + b[2] && b[0] <= a[0] + a[2] && a[1] <= b[1] + b[3] && b[1] <= a[1] + a[3];
}

class ZSortLists {
public:
    void ClearZSortObjects();
    void ClearZSortObjects(int zlist) { At(zlist).clear(); }

    void InsertGameObject(int zlist, const GameObject& object) { At(zlist).push_back(object); }
    void InsertGameObject(int zlist, int type, int id, int depth, int seb, int frame, int x, int y,
                          int flag = 0, int layer = -1, int alpha = GameObject::OPAQUE) {
        InsertGameObject(zlist, {type, id, depth, seb, frame, x, y, flag, layer, alpha});
    }
    /// All that its last UpdatePaintInfo has made.
    void InsertFighter(int zlist, const Fighter& fighter, int depthOffset = 0,
                       int alpha = GameObject::OPAQUE);
    std::span<const GameObject> GetObjects(int zlist) const { return lists_.at(zlist); }

    /// By depth. Without `quick`, records of one depth stay in the order in which they came.
    void Zsort(int zlist, bool quick = true);

    /// In the order of the list, each record at its depth: where the depth test works, a list needs no sorting.
    /// `typeBits` has a bit for each type. While `g` blends, records that have an alpha of their own are left out.
    /// A record that names something that isn't there draws nothing, and is logged once.
    void DrawZSortObjects(Graphics& g, int zlist, int typeBits = GameConstants::GOBJTYPEBITS_ALL);

private:
    std::vector<GameObject>& At(int zlist) { return lists_.at(zlist); }
    void StableSort(std::vector<GameObject>& list);
    static void Draw(Graphics& g, const GameObject& object);
    void ReportOnce(const GameObject& object, const std::exception& error);

    std::array<std::vector<GameObject>, GameConstants::ZLIST_END> lists_;
    std::vector<std::array<int, 2>> order_;  // {depth, place}, while a list is sorted
    std::vector<GameObject> sorted_;
    std::vector<std::array<int, 2>> reported_;  // {type, seb}
};

}  // namespace vadrin::village
