#include "effects.h"

#include <cmath>

#include "../kit/foliage.h"
#include "../kit/puppet.h"

namespace art {

Canvas Smoke(int size) {
    double u = size / 10.;
    Canvas c(int(24 * u), int(18 * u));
    Billow(c,
           {{15 * u, 6 * u, 6 * u, 5 * u},
            {7 * u, 8 * u, 6 * u, 5 * u},
            {18 * u, 11 * u, 5 * u, 5 * u},
            {11 * u, 12 * u, 7 * u, 5 * u}},
           "efg");
    return c;
}

Canvas Effect(const std::string& name, int degrees) {
    static const Maps maps(dataDir + "effects.txt");
    const Map& m = maps[name];
    return Turned(m.pic, {-m.x, -m.y}, degrees, 64);
}

Canvas Vanish(int frame) {
    Canvas c(48, 40);
    const double t = frame / 7.;
    std::vector<Clump> balls;
    for (int i = 0; i < 8; i++) {
        double a = i * .785 + (i % 3) * .35, wide = (6 + 10 * std::sqrt(t)) * (i % 2 ? 1 : .72);
        double size = (frame < 4 ? 6 + frame * 1.5 : 13 - frame * 1.5) * (i % 3 ? 1 : .7);
        balls.push_back(
            {24 + wide * std::cos(a), 22 - t * 6 + wide * .66 * std::sin(a), size, size * .85});
    }
    if (frame < 5) balls.push_back({24, 21 - t * 5, frame + 6., frame + 5.});
    Billow(c, balls, "{]~");
    for (int i = 0; i < 12; i++) {  // petals fly out and sink
        double a = i * .5236 + i % 2 * .2, r = (i % 3 ? 8 : 5) + (i % 2 ? 15 : 12) * std::sqrt(t);
        int x = int(23 + r * std::cos(a)), y = int(18 + r * .75 * std::sin(a) + t * t * 8);
        const char* k = i % 3 ? "798" : "yz0";
        c.Rect(x, y, 2, 2, k[2]), c.Set(x + (i + frame) % 2, y, k[1]), c.Set(x + 1, y + 1, k[0]);
    }
    return c;
}

}  // namespace art
