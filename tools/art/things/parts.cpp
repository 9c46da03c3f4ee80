#include "parts.h"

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

void Chimney(Model& m, Make k, Ramp r) {
    const double x = k.turned ? 20 : 25, y = k.turned ? 25 : 20;
    const Texture brick = [=](Spot s) {
        return Texel{r, s.v % 3 == 0 || (s.u + s.v / 3 * 2) % 4 == 0 ? 2 : 3};
    };
    m.Box(x - 3, y - 3, x + 3, y + 3, 14, 30, brick, Plain(r, 1));
    m.Box(x - 4, y - 4, x + 4, y + 4, 29, 31, Plain(r, 4), [=](Spot s) {
        return Texel{r, s.u > 1 && s.u < 6 && s.v > 1 && s.v < 6 ? 0 : 5};
    });
}

Sprite Finish(const Model& m, Make k, int w, int h, int ox, int oy) {
    return m.Render(w, h, ox, oy, {.snow = k.snow, .turned = k.turned});
}

}  // namespace art
