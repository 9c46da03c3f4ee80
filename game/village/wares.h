// The general store's rules, whether one buys at its counter or while dressing somebody.
#pragma once
#include "game/names.h"

namespace vadrin::village {

bool IsOnSale(const ItemData& item);
/// Pays the present price for one piece into the stock. The next is dearer, and a limited ware has one less.
void Buy(ItemData& item);
/// Pieces that people of the village wear; those are not in its stock.
int CountWorn(const ItemData& item);

}  // namespace vadrin::village
