// Shops and inns, each told from afar by its roof, its curtain and what stands before it.
#pragma once
#include "buildings.h"

namespace art {

Sprite TeaHouse(Make k);
Sprite Inn(Make k);
Sprite Eatery(Make k);
Sprite Souvenirs(Make k);
Sprite Antiques(Make k);
Sprite Draper(Make k);
Sprite Ornaments(Make k);
Sprite Blacksmith(Make k);
Sprite Bookshop(Make k);

}  // namespace art
