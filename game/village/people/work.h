// What villagers do tick by tick while they have no commands: hoe, make goods, fell trees, dig ore, sleep.
#pragma once
#include "game/state/tables/chip_model.h"
#include "game/state/tables/row_ids.h"
#include "game/village/people/human.h"

namespace vadrin::village {

/// Woodcutters and miners go about it alike: fetch the tool at the hut, cut, bring the yield to the hut.
struct Trade {
    int hutModel;
    int sourceType;  // of the models that yield
    int tool;        // flag of the worker
    int errand, state;
    int firstItem, lastItem;  // what it yields

    /// A source of this trade, and not a sapling.
    bool CanWorkAt(const Building& source) const;
};
inline constexpr Trade LOGGING{RowIds::CHIP_LOGGING,     ChipModel::TYPE_WOODS, Human::FLAG_HATCHET,
                               Human::QUEUETYPE_LOGGING, Human::STATE_LOGGING,  RowIds::ITEM_WOOD,
                               RowIds::ITEM_WOOD};
inline constexpr Trade MINING{RowIds::CHIP_MINING,     ChipModel::TYPE_MINE, Human::FLAG_PICKAXE,
                              Human::QUEUETYPE_MINING, Human::STATE_MINING,  RowIds::ITEM_IRON,
                              RowIds::ITEM_GOLD};

Ptr<const Trade> FindTrade(const ChipModel& hut);  // none for any other building
bool IsField(const ChipModel& model);

/// Units that lie cut at a tree or a mine.
int GetYield(const Building& source);
/// As many of them as the worker can carry and the hut can hold.
void TakeYield(Human& worker, Building& source);
/// Where the axe is in its swing of 16 frames; below 0 while it is still being lifted.
constexpr int GetAxePhase(int frame) { return (frame - 10) % 16; }

// One tick in each state
void WorkInWorkshop(Human& worker);
void FellTree(Human& worker);
void DigOre(Human& worker);
void RestAtHome(Human& villager);

}  // namespace vadrin::village
