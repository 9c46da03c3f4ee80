#include "parts.h"

#include <cmath>

#include "../kit/maps.h"

namespace art {
using namespace tex;
using namespace ramp;

Canvas Prop(const std::string& name) {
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
    m.Box(x1 - 1, y - 2, x1 + 1, y + 2, z - 2, z + 2, Plain(TILE, 3), Plain(TILE, 5));
}

void BoardRidge(Model& m, double x0, double x1, double y, double z) {
    m.Box(x0, y - 1, x1, y + 1, z - 1, z + 1, Plain(WOOD, 2), Plain(WOOD, 4));
}

void SmokeVent(Model& m, Make k, Ramp tiles) {
    const double x = k.turned ? 20 : 25, y = k.turned ? 25 : 20;
    m.Walls(x - 3, y - 3, x + 3, y + 3, 14, 28, Lattice(), Lattice());
    m.Hip({x - 5, y - 5, x + 5, y + 5, 27, .8, 1, Plain(tiles, 3), Plain(tiles, 2), nullptr});
}

namespace {
const Map& Emblem(const std::string& name) {
    static const Maps emblems(dataDir + "emblems.txt");
    return emblems[name];
}
Canvas Rimmed(const Canvas& bare) {
    Canvas c(bare.w + 2, bare.h + 2);
    c.Draw(bare, 1, 1), c.Outline('a');
    return c;
}
}  // namespace

Sprite Crowned(Sprite s, const std::string& emblem, int dx, int dy) {
    const Map& map = Emblem(emblem);
    s.pic.Draw(Rimmed(map.pic), s.ox + map.x + dx - 1, s.oy + map.y + dy - 1);
    return s;
}

Sprite Signed(Sprite s, const std::string& tool, int x, int y) {
    constexpr int SIDE = 23;
    Canvas disc(SIDE, SIDE);
    for (int j = 0; j < SIDE; j++)
        for (int i = 0; i < SIDE; i++)
            if (double r = std::hypot(i - SIDE / 2, j - SIDE / 2); r < SIDE / 2.)
                disc.Set(i, j,
                         r > SIDE / 2. - 1.3 ? (i + j < SIDE ? 'z' : 'y')
                         : i + j > 30        ? '='
                                             : '&');
    for (const Canvas& c : {Rimmed(disc), Rimmed(Emblem(tool).pic)})
        s.pic.Draw(c, s.ox + x - c.w / 2, s.oy + y - c.h / 2);
    return s;
}

Sprite Finish(const Model& m, Make k, int w, int h, int ox, int oy) {
    return m.Render(w, h, ox, oy, {.snow = k.snow, .turned = k.turned});
}

}  // namespace art
