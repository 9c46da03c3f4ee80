// Shops and inns, each told from afar by its outline and the emblem on its roof.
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
