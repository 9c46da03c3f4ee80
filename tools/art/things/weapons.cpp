// Weapons: one map each, turned by the program.
#include <cmath>

#include "war.h"

namespace art {

Canvas WeaponSheet(const Weapon& w) {
    Canvas s(256, 128);
    const std::string name = std::string("weapon.") + w.map;
    auto look = [&](const char* as) -> const Map& {
        // A look without a map of its own falls back to the plain weapon, so extra maps can be
        // added one at a time.
        return WarMaps()[WarMaps().Has(name + as) ? name + as : name];
    };
    auto has = [&](const char* as) { return WarMaps().Has(name + as); };
    // slide: how far the weapon lies forward in the hand; hands: how many hold it; drawnAt: the map's own degrees
    auto put = [&](int u, int v, const Map& m, int degrees, int slide, int hands, int drawnAt = 0) {
        // Only the difference is turned: a map already drawn at 45 degrees stays as it is at 45. c
        // loses the threads here so that Outline gives them no rim; they are put back from all
        // afterwards.
        Canvas all = Turned(m.pic, {-m.x - slide, -m.y}, degrees - drawnAt, 64),
               c = all.Swapped("-.~.");
        c.Outline('a');
        for (int y = 0; y < 64; y++)
            for (int x = 0; x < 64; x++)
                if (char k = all.Get(x, y); k == '-' || k == '~') c.Set(x, y, k == '-' ? 'f' : 'i');
        auto hand = [&](int along) {
            double a = degrees * 3.14159265 / 180;
            Puppet f(64, 64, {});
            f.pic = c,
            f.Lay(Fist(), 31 + int(std::lround(along * std::cos(a))),
                  31 - int(std::lround(along * std::sin(a))), 'a'),
            c = f.pic;
        };
        if (hands) hand(0);
        if (hands == 2 && w.second) hand(w.second);
        s.Draw(c, u, v);
    };
    put(0, 0, look(""), 0, 0, 2), put(64, 0, look(".raised"), 45, 0, 2, has(".raised") ? 45 : 0);
    put(128, 0, look(".rest"), w.upright, 0, 1), put(192, 0, look(".rest"), w.lowered, w.choke, 1);
    const bool worn = has(".carried");
    // The lower row shows the weapon worn. A sword has hilt, carried, carried and sheath in it,
    // with columns 1 and 3 for the back; other stances repeat one picture four times.
    for (int c = 0; c < 4; c++)
        if (w.stance == Spear) put(c * 64, 64, look(".carried"), 90, 8, 1);
        else if (w.stance != Sword)
            put(c * 64, 64, look(worn ? ".carried" : ".rest"), w.upright + 20, 0, 0);
        else if (c == 0) put(0, 64, look(".hilt"), 25, 0, 0);
        else if (c == 2) put(128, 64, look(".carried"), 205, 0, 0);
        else put(c * 64, 64, look(c == 1 ? ".carried" : ".sheath"), 222, 1, 0);
    return s;
}

}  // namespace art
