// A small window on a battlefield, with soldiers who stand about on it. In each picture: MakeZStageObject, whatever else
// is to be seen, Draw.
#pragma once
#include "framework/core/java/vector.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::form {

class StagePreview {
public:
    // ---- The soldiers, by the order in which they were added

    /// With his mount, if he rides. None: the place stays empty.
    Ptr<Fighter> Add(Ptr<const Character> chara);
    void Clear();
    void Step();
    int Size() const { return viewFighters_.Size(); }
    Ptr<Fighter> At(int index) const { return viewFighters_.ElementAt(index); }

    // ---- The picture

    /// Begins it with the scenery, whose ground lies `offset` below the lower edge of the area.
    void MakeZStageObject(const StageData& stage, Box area, int offset,
                          int timezone = GameConstants::TIMEZONE_MORNING);
    void Insert(const GameObject& object);
    /// (x, y) is where his battle space begins. He is drawn `nearer` by so much depth.
    void InsertFighter(int index, int x, int y, int nearer = 0);
    void Draw(Graphics& g, Box area);

private:
    void InsertScenery(const Ints& placement, Box area, int offset, int timezone);

    Vector<Ref<Fighter>> viewFighters_, mounts_;
    ZSortLists scene_;
};

}  // namespace vadrin::form
