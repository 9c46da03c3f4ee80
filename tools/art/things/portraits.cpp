/*
 * Paints the larger people in letters: talking faces, cheering figures from the front and
 * onlookers from behind. Portrait stacks the parts of one named face, while BigFigure and Onlooker
 * colour the shared drawings of revellers.txt by a Look. Parts are inked on a canvas of their own
 * and then laid down from back to front, so each keeps its line against what lies behind it.
 */
#include "portraits.h"

#include <algorithm>

namespace art {
namespace {
// Hair and hats throw a shadow on the brow: the first skin of each column, if enough lies over it.
void ShadeBrow(Canvas& c) {
    constexpr std::string_view SKIN = "5ZYX";
    for (int x = 0; x < c.w; x++) {
        int cover = 0, y = 0;
        // Skin first met at row 20 or lower is left alone. Under three pixels of hair a 'Z'
        // becomes 'Y'; 'X' is the darkest and stays.
        for (; y < 20 && SKIN.find(c.Get(x, y)) == SKIN.npos; y++) cover += c.Get(x, y) != '.';
        if (y < 20 && cover > 2) c.Set(x, y, SKIN[std::min<size_t>(SKIN.find(c.Get(x, y)) + 1, 3)]);
    }
}
}  // namespace

Canvas Portrait(const std::string& who, Mood m) {
    static const Maps maps(
        dataDir + "attitudes.txt",
        Maps(dataDir + "callers.txt", Maps(dataDir + "folk.txt", Maps(dataDir + "portraits.txt"))));
    Canvas c(34, 36);
    maps.Draw(c, who);
    for (const char* part : {".look", m == Speaking ? ".open" : m == Blinking ? ".blink" : ""})
        if (*part && maps.Has(who + part)) maps.Draw(c, who + part);
    // Before the outline, whose ink would count as cover, and before pose and mask, which should
    // throw no shadow here.
    ShadeBrow(c);
    c.Outline('a');
    for (const char* part : {".pose", ".mask"}) {  // what lies before the face
        if (!maps.Has(who + part)) continue;
        Canvas front(34, 36);
        maps.Draw(front, who + part), front.Outline('a');
        c.Draw(front, 0, 0);
    }
    return c;
}

namespace {
const Maps& Revellers() {
    static const Maps maps(dataDir + "revellers.txt");
    return maps;
}
}  // namespace

Canvas Onlooker(const Look& l, bool fan) {
    constexpr int low = 21;
    const std::string swaps = "mx" + Colours(l);
    Canvas c(38, 50);
    auto part = [&](const char* name, const char* first, int x, int y, bool right = false) {
        Canvas p(38, 50);
        const Map& m = Revellers()[name];
        // The part's own swap has to run before the look's: for the trunk it turns the letters 7
        // and 6 into the cloth's 3 while they are still letters.
        p.Draw(m.pic.Swapped(first).Swapped(swaps), m.x + x, m.y + y), p.Outline('a');
        c.Draw(right ? p.Mirrored() : p, 0, 0);
    };
    part("trunk", "7363", 0, low);
    part("arm.up", "", 0, low - 2),
        part(fan ? "arm.fan" : "arm.up", "", 0, low - (fan ? 1 : 3), true);
    part("head.back", "", 6, low + 10);
    if (*l.hat) part("hat.back", "", 6, low + 10);
    else part("knot.back", "", 6, low + 10);
    return c;
}

Canvas BigFigure(const Look& l, Attitude how) {
    const Maps& maps = Revellers();
    Canvas trunk(38, 50), head(38, 50);
    const std::string swaps = "mx" + Colours(l);
    const int up = how == CheeringLow ? 3 : 0;
    // Relies on the order of Attitude: the three with raised arms come first.
    const bool raised = how <= Carrying;
    auto arm = [&](bool right, const char* pose) {
        Canvas c(38, 50);
        const Ramp k = l.cloth;
        // Each cloth tone of the right arm drops by one, for "STUw" w to U, U to T and T to S, so
        // that side lies in shade.
        const std::string shade{k[3], k[2], k[2], k[1], k[1], k[0]};
        maps.Draw(c, pose, swaps, 0, raised && right ? -up : 0);
        // The plain arm loses its upper 20 rows, and the one with the fan takes their place.
        if (how == CheeringLow && right)
            c.Rect(0, 0, 38, 20, '.'), maps.Draw(c, "arm.fan", swaps, 0, -2);
        c.Outline('a');
        return right ? c.Mirrored().Swapped(shade) : c;
    };
    maps.Draw(trunk, "trunk", swaps), trunk.Outline('a');
    // Points count downwards: a sad head hangs 3 px lower, and in CheeringLow it sinks 1 px while
    // the right arm rises 3.
    const int dy = how == Sad ? 15 : 12 + up / 2;
    trunk.Draw(arm(false, raised ? "arm.up" : "arm.down"), 0, 0);
    trunk.Draw(arm(true, raised ? "arm.up" : "arm.down"), 0, 0);
    if (const std::string tail = l.hair + std::string(".tail"); maps.Has(tail)) {
        Canvas hair(38, 50);
        maps.Draw(hair, tail, swaps, 6, dy), hair.Outline('a'), trunk.Draw(hair, 0, 0);
    }
    if (std::string_view(l.gear) == "vadrin") {  // a long scarf
        Canvas scarf(38, 50);
        scarf.Rect(10, 31, 18, 5, l.accent[1]), scarf.Rect(12, 36, 14, 1, l.accent[1]);
        scarf.Rect(23, 35, 5, 9, l.accent[1]), scarf.Rect(23, 44, 4, 1, l.accent[0]);
        scarf.Rect(11, 34, 13, 1, l.accent[0]), scarf.Rect(23, 35, 1, 9, l.accent[0]);
        scarf.Outline('a'), trunk.Draw(scarf, 0, 0);
    }
    maps.Draw(head, "face", swaps, 6, dy);
    // Carrying counts as raised too, so it must be asked before that case.
    const std::string look = how == Sad        ? "face.sad"
                             : how == Carrying ? ""
                             : how == Offering ? "face.kind"
                             : raised          ? std::string("face.") + l.face
                                               : "face.calm";
    if (maps.Has(look)) maps.Draw(head, look, swaps, 6, dy);
    // A hat replaces the look's own hair, so under straw some short hair is drawn first.
    if (std::string_view(l.hat) == "straw" && how != Carrying)
        maps.Draw(head, "short", swaps, 6, dy);
    if (*l.hat) maps.Draw(head, l.hat, swaps, 6, dy + (how == Carrying ? 8 : 0));
    else if (*l.hair) maps.Draw(head, l.hair, swaps, 6, dy);
    head.Outline('a');
    trunk.Draw(head, 0, 0);
    return trunk;
}

}  // namespace art
