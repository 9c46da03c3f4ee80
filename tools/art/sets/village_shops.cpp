/*
 * Puts ten shops into the set "season_chip", which the village houses fill too, by handing
 * Building a number, a name and one drawing function for each; the numbers, 108, 115 to 122 and
 * 130, stay clear of those the houses take.
 */
#include "../kit/sets.h"
#include "../things/cells.h"
#include "../things/shops.h"

namespace art {
namespace {
const SetPart SHOPS{"season_chip", [](SpriteSet& s) {
                        Building(s, 108, "tea_house", TeaHouse);
                        Building(s, 115, "inn", Inn);
                        Building(s, 116, "eatery", Eatery);
                        Building(s, 117, "souvenirs", Souvenirs);
                        Building(s, 118, "antiques", Antiques);
                        Building(s, 119, "draper", Draper);
                        Building(s, 120, "ornaments", Ornaments);
                        Building(s, 121, "blacksmith", Blacksmith);
                        Building(s, 122, "bookshop", Bookshop);
                        Building(s, 130, "great_store", Shop);
                    }};
}  // namespace
}  // namespace art
