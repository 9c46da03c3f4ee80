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

Canvas Vanish(int frame, int w, int h) {
    Canvas c(w, h);
    const double t = frame / 7., u = w / 48.;
    std::vector<Clump> balls;
    for (int i = 0; i < 8; i++) {
        double a = i * .785 + (i % 3) * .35, wide = (6 + 10 * std::sqrt(t)) * (i % 2 ? 1 : .72);
        double size = (frame < 4 ? 6 + frame * 1.5 : 13 - frame * 1.5) * (i % 3 ? 1 : .7);
        balls.push_back({u * (24 + wide * std::cos(a)), u * (22 - t * 6 + wide * .66 * std::sin(a)),
                         u * size, u * size * .85});
    }
    if (frame < 5) balls.push_back({u * 24, u * (21 - t * 5), u * (frame + 6.), u * (frame + 5.)});
    Billow(c, balls, "{]~");
    for (int i = 0; i < (u < 1 ? 7 : 12); i++) {  // petals fly out and sink
        double a = i * (u < 1 ? .9 : .5236) + i % 2 * .2,
               r = (i % 3 ? 8 : 5) + (i % 2 ? 15 : 12) * std::sqrt(t);
        int x = int(u * (23 + r * std::cos(a))),
            y = int(u * (18 + r * .75 * std::sin(a) + t * t * 8));
        const char* k = i % 3 ? "798" : "yz0";
        c.Rect(x, y, 2, 2, k[2]), c.Set(x + (i + frame) % 2, y, k[1]), c.Set(x + 1, y + 1, k[0]);
    }
    return c;
}

Canvas Explosion(int frame, int w, int h, int foot) {
    Canvas c(w, h);
    const double u = w / 48., x = w / 2., y = foot - 12 * u, t = frame / 7.;
    if (frame == 0) {  // the flash
        for (int i = 0; i < 8; i++) {
            const double a = i * .7854, r = (i % 2 ? 9 : 15) * u;
            for (double k = 0; k < r; k += .5)
                c.Rect(int(x + k * std::cos(a)), int(y + k * std::sin(a) * .9), k < r / 2 ? 2 : 1,
                       k < r / 2 ? 2 : 1, k < r * .6 ? 'g' : '4');
        }
        return c;
    }
    auto puffs = [&](double reach, double size, double rise, Ramp r) {
        std::vector<Clump> all;
        for (int i = 0; i < 7; i++) {
            const double a = i * .8976 + .4;
            all.push_back({x + u * reach * std::cos(a), y - u * rise + u * reach * .7 * std::sin(a),
                           u * size * (i % 2 ? 1 : .8), u * size * (i % 2 ? .9 : .75)});
        }
        Billow(c, all, r);
    };
    const double reach = 4 + 13 * std::sqrt(t);
    if (frame < 7)
        puffs(reach, frame < 4 ? 7 + frame : 13 - frame * 1.4, t * 9, frame < 3 ? "xyz" : "bcd");
    if (frame < 5) puffs(reach * .6, 9 - frame * 1.1, t * 5, frame < 4 ? "z23" : "yz2");
    if (frame < 4) puffs(reach * .25, 6.5 - frame * 1.2, t * 3, "34g");
    if (frame == 7) puffs(reach + 1, 3, 12, "cde");
    for (int i = 0; i < 6 && frame > 1 && frame < 7; i++) {  // sparks
        const double a = i * 1.05 + .3, r = u * (8 + 17 * std::sqrt(t));
        c.Set(int(x + r * std::cos(a)), int(y + r * .8 * std::sin(a) + u * t * t * 8),
              frame < 5 ? '4' : '2');
    }
    return c;
}

Canvas Sparkle(int frame, int w, int h) {
    Canvas c(w, h);
    constexpr int grow[] = {1, 2, 4, 2};
    for (int i = 0; i < 7; i++) {
        const int age = (frame + i * 3) % 8;
        if (age > 3) continue;
        const double a = i * .8976 + i % 2 * .3, r = i % 2 ? .72 : .42;
        const int x = int(w / 2. + w / 2. * r * std::cos(a)),
                  y = int(h / 2. + h / 2. * r * std::sin(a)), n = grow[age];
        for (int k = 1; k <= n; k++)
            for (auto [dx, dy] : {std::pair{k, 0}, {-k, 0}, {0, k}, {0, -k}})
                c.Set(x + dx, y + dy, k < n ? '4' : '3');
        c.Set(x, y, 'g');
    }
    return c;
}

}  // namespace art
