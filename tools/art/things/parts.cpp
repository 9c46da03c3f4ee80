/*
 * Supplies small parts for buildings: props, ridges, a smoke vent and signs. Ridges and vents are
 * added to a model, which Finish() renders to a sprite; signs are painted onto a sprite, placed
 * from its origin.
 */
#include "parts.h"

#include <cmath>

#include "../kit/maps.h"

namespace art {
using namespace tex;
using namespace ramp;

Canvas Prop(const std::string& name) {
    // The maps are read once, on the first call. The canvas below is a pixel larger on each side
    // to leave room for the outline.
    static const Maps maps(dataDir + "props.txt");
    const Canvas& bare = maps[name].pic;
    Canvas c(bare.w + 2, bare.h + 2);
    c.Draw(bare, 1, 1), c.Outline('h');
    return c;
}

void StrawRidge(Model& m, double x0, double x1, double y, double z) {
    auto bark = [=](Spot s) { return Texel{STRAW, s.u % 4 == 1 ? 0 : 2}; };
    m.Box(x0, y - 2, x1, y + 2, z - 3, z, bark, [=](Spot s) {
        return Texel{STRAW, s.u % 4 == 1 ? 0 : 3};
    });
}

void TileRidge(Model& m, double x0, double x1, double y, double z) {
    m.Box(x0, y - 1, x1, y + 1, z - 1, z + 1, Plain(TILE, 3), Plain(TILE, 5));
    // A thicker end piece, at the x1 end only.
    m.Box(x1 - 1, y - 2, x1 + 1, y + 2, z - 2, z + 2, Plain(TILE, 3), Plain(TILE, 5));
}

void BoardRidge(Model& m, double x0, double x1, double y, double z) {
    m.Box(x0, y - 1, x1, y + 1, z - 1, z + 1, Plain(WOOD, 2), Plain(WOOD, 4));
}

void SmokeVent(Model& m, Make k, Ramp tiles) {
    // Turning swaps the middle from 25, 20 to 20, 25. The roof begins at 27, one below the top of
    // the walls, and reaches 2 past them.
    const double x = k.turned ? 20 : 25, y = k.turned ? 25 : 20;
    m.Walls(x - 3, y - 3, x + 3, y + 3, 14, 28, Lattice(), Lattice());
    m.Hip({x - 5, y - 5, x + 5, y + 5, 27, .8, 1, Plain(tiles, 3), Plain(tiles, 2), nullptr});
}

namespace {
const Canvas& Emblem(const std::string& name) {
    static const Maps emblems(dataDir + "emblems.txt");
    return emblems[name].pic;
}
}  // namespace

Sprite Signed(Sprite s, const std::string& emblem, int x, int y, char ground) {
    const Canvas& pic = Emblem(emblem);
    const int w = pic.w + 4, h = pic.h + 4;
    Canvas c(w + 4, h + 5);
    c.Rect(2, 1, w, h, 'k'), c.Rect(2, 1, w, 1, 'l'), c.Rect(2, h, w, 1, 'j'),
        c.Rect(w + 1, 1, 1, h, 'j');
    c.Rect(3, 2, w - 2, h - 2, ground);
    for (int i : {4, w - 2}) c.Rect(i, h + 1, 2, 3, 'j');
    c.Draw(pic, 4, 3), c.Outline('h');
    // Centres the board on x and lets the last two rows of its canvas reach below y.
    s.pic.Draw(c, s.ox + x - c.w / 2, s.oy + y - c.h + 2);
    return s;
}

Sprite Branded(Sprite s, const std::string& emblem, int x, int y) {
    const Canvas& bare = Emblem(emblem);
    Canvas tool(bare.w + 2, bare.h + 2), c(bare.w + 4, bare.h + 4);
    tool.Draw(bare, 1, 1), tool.Outline('a');
    c.Rect(1, 1, c.w - 2, c.h - 2, 'L'), c.Draw(tool, 1, 1), c.Outline('h');
    // Centred on x as well, but the plate ends right above y.
    s.pic.Draw(c, s.ox + x - c.w / 2, s.oy + y - c.h);
    return s;
}

Sprite Finish(const Model& m, Make k, int w, int h, int ox, int oy) {
    return m.Render(w, h, ox, oy, {.snow = k.snow, .turned = k.turned});
}

}  // namespace art
