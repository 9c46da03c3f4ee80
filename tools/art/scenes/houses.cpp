// The ten houses side by side: who leads them, how he goes to war, his banner and his castle.
#include "../things/crests.h"
#include "../things/portraits.h"
#include "../things/scenery.h"
#include "../things/war.h"
#include "scenes.h"

namespace art {

Screen HousesAtWar() {
    struct Leader {
        const char* lord;
        size_t head, clothes, weapon;
    };
    // The order is binding: row i is paired with Houses()[i + 1] and with the castle at HouseKeeps
    // + i. The three numbers index Heads(), WarClothes() and Weapons().
    constexpr Leader leaders[HOUSES] = {{"chosuke", 35, 16, 0},    {"onami", 41, 17, 1},
                                        {"terunosuke", 42, 18, 3}, {"nagayu", 40, 19, 8},
                                        {"sumire", 46, 20, 2},     {"tetsuzan", 43, 21, 0},
                                        {"amataro", 38, 22, 1},    {"hayate", 27, 23, 0},
                                        {"shizuri", 44, 24, 1},    {"kokonoe", 45, 25, 1}};
    constexpr int column = 156, row = 92;
    Screen s(column * HOUSES / 2, row * 2, ColourOf('D'));
    for (int i = 0; i < HOUSES; i++) {
        // Five houses to a row; leader 7 lands in column 2 of the second row, at 312, 92.
        const int x = i % 5 * column, y = i / 5 * row;
        const Leader& h = leaders[i];
        Soldier who;
        who.face = Heads()[h.head], who.hat = {.map = "", .covers = false};
        who.armour = WarClothes()[h.clothes], who.weapon = Weapons()[h.weapon];
        who.legs = {.cut = "slim", .cloth = "bcd", .guard = "efg"};
        s.Draw(Portrait(h.lord, Still), x + 2, y + 4);
        // Entry 0 of Houses() is passed over, so leader 0 carries the banner of house 1.
        s.Draw(StandingBanner(Houses()[size_t(i + 1)]), x + 44, y + 8);
        const Canvas castle = StagePicture(stage::HouseKeeps + i).pic;
        // Castles differ in height, so each is set by its foot, 84 rows below the top of its
        // field.
        s.Draw(castle, x + 44, y + 84 - castle.h);
        // The feet stand at y + 80, and the soldier's picture starts 80 rows above them, hence
        // plain y.
        s.Ground(x + 18, y + 80, 9), s.Draw(War(who, 12), x + 18 - 64, y);
    }
    return s;
}

}  // namespace art
