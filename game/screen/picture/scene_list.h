// The records of one painting of the village. It leaves out what the view doesn't show, and knows how a cell's
// sprite falls into parts of different depth.
#pragma once
#include "game/names.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::picture {

class SceneList {
public:
    /// What lies this much deeper than its cell is under everything that stands near it.
    static constexpr int SUNK = 10000;

    /// Empties the list. `view`: the pixels of the map that will be seen.
    void Begin(const Box& view);
    bool IsSeen(const Box& box) const { return CheckHitBox(box, view_); }
    const Box& GetView() const { return view_; }

    void Add(const GameObject& object) {
        lists_.InsertGameObject(GameConstants::ZLIST_NORMAL, object);
    }
    /// For the types that are a frame of the game's, the common, the gadgets' or the chips' animations.
    void AddIfSeen(const GameObject& object);
    /// The same for a whole frame of resGame_.
    void AddSprite(int seb, int frame, int x, int y, int depth, int alpha = GameObject::OPAQUE);

    /// A model on a cell, part by part, so that people walk between them.
    void InsertGameObjectMapChip(const MapChip& cell, int modelId, int frame, int depth);
    /// A frame of the chips' animations layer by layer, each as deep as the last mark before it says.
    void DrawLayout(const MapChip& cell, int seb, int frame, int alpha);

    /// Land that is found but not ours is dark, where the quality allows that.
    static int GetAlpha(const MapChip& cell);

    void Draw(Graphics& g, int typeBits) {
        lists_.DrawZSortObjects(g, GameConstants::ZLIST_NORMAL, typeBits);
    }
    ZSortLists& GetLists() { return lists_; }

private:
    ZSortLists lists_;
    Box view_{};
};

}  // namespace vadrin::picture
