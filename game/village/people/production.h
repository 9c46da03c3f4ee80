// A factory's planning: what to make, where its materials are to be had, which shop takes the goods.
#pragma once
#include "game/village/people/human.h"
#include "game/village/people/short_list.h"

namespace vadrin::village {

using ShoppingList = ShortList<Cargo::Load, 16>;

/// What the workshop should make next, drawn by lot among what the shops around lack most; -1 nothing.
int ChoiceProductItem(Ptr<Building> workshop);
/// For how many units the materials in stock and in the cargo suffice.
int GetProductNum(int item, const Building& facility, const Cargo& cargo);

/// The field, hut or warehouse that fills the worker's arms best for the way; none when nothing is to be had.
Ptr<Building> FindMaterialSource(const Human& worker);
/// What is missing for one unit of the workshop's product, and for as many more as can be carried; by item.
void ListLackingMaterials(const Human& worker, ShoppingList& list);
/// The shop around that has room for the factory's stock of the item, or none.
Ptr<Building> FindOutlet(Building& factory, int item);

}  // namespace vadrin::village
