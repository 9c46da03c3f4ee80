// The pictures, sprite animations and sounds of the game, by set. The start-up screen's loader fills them; the
// village screen changes the pictures of the season.
#pragma once
#include <functional>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::main {

struct ResourceSets {
    static constexpr int LOAD_STEPS = 15;

    /// Loads every set anew from its record and calls `onStep` after each of its LOAD_STEPS. Any thread; nobody
    /// else may use the sets meanwhile.
    void LoadResources(const std::function<void()>& onStep = {});
    /// Puts people, effects, bars and balloons on one atlas page, so that they are drawn together. It stays until the
    /// sets are loaded anew; the title does without it, and decodes only the few that it shows.
    void GatherVillagePictures();

    Ref<ResourceManager> resCom_, resTitle_, resBody_, resHead_, resResident_, resGame_, resBattle_,
        resStgObj_, resGadget_, resWorld_, resFlag_, resFlight_, resSound_;
    using Sets = Array<Ref<ResourceManager>>;
    Sets resChip_ = Sets(2);  // by CHIPTYPE_: of all seasons, of the present one
    int loadedChipResourceSeason_ = 0;
    // Equipment by RESEQUIP_: on moving figures, and laid over resting ones
    Sets resEquipAction_ = Sets(4), resEquipNormal_ = Sets(4);
    /// For each animation of resBody_ how far the head lies above the feet.
    Ints bodyHeadHeight_;
};

}  // namespace vadrin::main
