/*
 * Draws small village props, some from the letter maps in goods.txt and the others by rule. Sign
 * fetches a map by name and gives it a rim; Load and Leaning build on it and only soften that rim
 * from 'a' to 'h'. The remaining pictures need neither the maps nor each other.
 */
#include "goods.h"

#include <cmath>

#include "../kit/maps.h"
#include "marks.h"

namespace art {

Canvas Sign(const std::string& name, int w, int h) {
    // Made once, at the first call, and shared by all later ones.
    static const Maps maps(dataDir + "goods.txt");
    Canvas c(w, h);
    maps.Draw(c, name), c.Outline('a');
    return c;
}

Canvas Load(const std::string& name) {
    const bool log = name == "log";
    return Sign(name, log ? 20 : 12, log ? 13 : 10).Swapped("ah");
}
Canvas Leaning(const std::string& tool) { return Sign(tool, 14, 18).Swapped("ah"); }

Canvas Oval(int w, int h) {
    Canvas c(w, h);
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++)
            if (std::hypot((x + .5 - w / 2.) / w, (y + .5 - h / 2.) / h) < .5) c.Set(x, y, '#');
    return c;
}

Canvas WorkGauge(bool fill) {
    if (!fill) {
        Canvas c(34, 6, 'f');
        c.Rect(1, 1, 32, 1, 'e'), c.Frame(0, 0, 34, 6, 'h');
        for (int x : {0, 33})
            for (int y : {0, 5}) c.Set(x, y, '.');
        return c;
    }
    Canvas c(32, 4, '3');
    c.Rect(0, 0, 32, 1, '4'), c.Rect(0, 3, 32, 1, '2');
    return c;
}

Canvas FlagPole() {
    Canvas c(3, 30, 'h');
    c.Rect(1, 1, 1, 28, 'k'), c.Rect(0, 0, 3, 2, '3');
    return c;
}

Canvas FlagCloth(int f) {
    Canvas c(18, 12);
    for (int x = 0; x < 17; x++) {
        // The factor x / 6 holds the cloth still at the pole. A wave is about 15.3 pixels long and
        // three frames shift it by 15.6, so three frames make nearly one round.
        const double wave = std::sin((x - f * 5.2) * .41) * std::min(1., x / 6.);
        // top stays within 1 and 3, so eight rows of cloth leave the first and the last row free
        // for the outline.
        const int top = 1 + int(std::lround(1 + wave));
        for (int y = 0; y < 8; y++)
            c.Set(x, top + y,
                  y == 0                                ? '0'
                  : wave > .55                          ? 'y'
                  : (x > 5 && x < 11 && y > 1 && y < 6) ? 'g'
                                                        : 'z');
    }
    c.Outline('a');
    return c;
}

Canvas FlagPlate() {
    Canvas c(40, 12, 'k');
    c.Frame(0, 0, 40, 12, 'h'), c.Rect(1, 1, 38, 1, 'm'), c.Rect(1, 10, 38, 1, 'j');
    // a hammer for the builders to come
    const Canvas stakes = Pixels("..gg....gg..\n.gffgggg.fg.\n..gg....gg..");
    c.Draw(stakes, 14, 4);
    for (int x : {3, 35}) c.Rect(x, 5, 2, 2, '3');
    return c;
}

Canvas RoadPlan(bool plate) {
    if (!plate) {
        Canvas c = CellFrame(2, "43");
        c.Draw(Diamond(30,
                       [](int x, int y) {
                           // A pixel counts only if it is still inside after a shift of 12 to
                           // either side, which leaves a smaller diamond in the middle.
                           const bool in = InDiamond(x - 12, y, 30) && InDiamond(x + 12, y, 30);
                           return in && (x / 2 + y) % 2 ? 'L' : '.';
                       }),
               0, 0);
        return c;
    }
    return Diamond(14, [](int x, int y) {
        return !InDiamond(x - 2, y, 14) || !InDiamond(x + 2, y, 14) ? '3' : 'L';
    });
}

}  // namespace art
