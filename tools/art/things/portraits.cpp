#include "portraits.h"

#include "../kit/lettering.h"

namespace art {

Canvas Portrait(const std::string& who, Mood m) {
    static Maps maps(dataDir + "folk.txt", Maps(dataDir + "portraits.txt"));
    Canvas c(34, 36);
    maps.Draw(c, who);
    if (m == Speaking) maps.Draw(c, who + ".open");
    if (m == Blinking) maps.Draw(c, who + ".blink");
    c.Outline('a');
    if (!maps.Has(who + ".mask")) return c;
    Canvas mask(34, 36);
    maps.Draw(mask, who + ".mask"), mask.Outline('a');
    c.Draw(mask, 0, 0);
    return c;
}

Canvas BigFigure(const Look& l, Attitude how) {
    static Maps maps(dataDir + "revellers.txt");
    Canvas arms(38, 50), trunk(38, 50), head(38, 50);
    const char* k = l.cloth;
    const int up = how == CheeringLow ? 3 : 0;
    const bool raised = how == Cheering || how == CheeringLow;
    auto arm = [&](int side) {  // -1 left, 1 right
        auto x = [&](double d) { return 19 + side * d; };
        const char sleeve = k[side < 0 ? 2 : 1];
        if (!raised) {
            Brush(arms, {{x(9), 34, 8}, {x(14), 40, 8}, {x(13), 49, 7}}, sleeve);
            Brush(arms, {{x(8) - 2, 33, 2}, {x(13) - 2, 40, 2}}, k[side < 0 ? 3 : 2]);
            return;
        }
        Brush(arms, {{x(15), 14. + up, 4}, {x(15), 6. + up, 4}}, l.skin[1]);
        Brush(arms, {{x(15), 5. + up, 6}, {x(15), 4. + up, 5}}, l.skin[1]);
        Brush(arms, {{x(9), 33, 8}, {x(14), 24, 8}, {x(15), 15. + up, 7}}, sleeve);
        Brush(arms, {{x(8) - 2, 32, 2}, {x(13) - 2, 24, 3}, {x(14) - 2, 15. + up, 2}},
              k[side < 0 ? 3 : 2]);
    };
    arm(-1), arm(1), arms.Outline('a');
    const bool scarf = std::string_view(l.gear) == "vadrin";
    Brush(trunk, {{19, 34, 18}, {19, 50, 22}}, k[2]);
    for (int y = 0; y < 50; y++)
        for (int x = 0; x < 38; x++) {
            if (trunk.Get(x, y) == '.') continue;
            int collar = std::abs(x - 19) + (y - 34);
            if (collar < 9 && y > 28)
                trunk.Set(x, y,
                          scarf        ? l.accent[collar > 2 && collar < 6]
                          : collar < 5 ? l.skin[1]
                                       : l.second[2]);
            else if (y > 42 && y < 47) trunk.Set(x, y, x > 22 ? l.accent[0] : l.accent[1]);
            else if (x > 23) trunk.Set(x, y, k[1]);
            else if (x < 12) trunk.Set(x, y, k[3]);
        }
    trunk.Outline('a');
    const std::string swaps = "mx" + Colours(l);
    const int dy = how == Sad ? 15 : 12 + up / 2;
    maps.Draw(head, "face", swaps, 6, dy);
    if (!raised) maps.Draw(head, how == Sad ? "face.sad" : "face.calm", swaps, 6, dy);
    if (std::string_view(l.hat) == "straw") maps.Draw(head, "short", swaps, 6, dy);
    if (*l.hat) maps.Draw(head, l.hat, swaps, 6, dy);
    else if (*l.hair) maps.Draw(head, l.hair, swaps, 6, dy);
    head.Outline('a');
    Canvas c = raised ? trunk : arms;
    c.Draw(raised ? arms : trunk, 0, 0), c.Draw(head, 0, 0);
    return c;
}

}  // namespace art
