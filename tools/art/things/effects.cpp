/*
 * Paints short effects from the frame number with fixed formulas or small maps and no random
 * numbers, so equal arguments give equal pictures. Vanish, Explosion and DustCloud turn the frame
 * into a time t from 0 to 1 and set clumps on a circle that widens with its square root, fast at
 * first and then slowly. Billow shades the clumps, and the outline follows. Petals, sparks and
 * splinters come after the outline and so stay without one.
 */
#include "effects.h"

#include <cmath>

#include "../kit/foliage.h"
#include "../kit/puppet.h"

namespace art {

Canvas Effect(const std::string& name, int degrees) {
    static const Maps maps(dataDir + "effects.txt");
    const Map& m = maps[name];
    return Turned(m.pic, {-m.x, -m.y}, degrees, 64);
}

Canvas Vanish(int frame, int w, int h) {
    Canvas c(w, h);
    // Full size is 48 wide: u scales the positions and radii, while h only sets the height of the
    // canvas.
    const double t = frame / 7., u = w / 48.;
    std::vector<Clump> balls;
    for (int i = 0; i < 8; i++) {
        double a = i * .785 + (i % 3) * .35, wide = (6 + 10 * std::sqrt(t)) * (i % 2 ? 1 : .72);
        // Grows from 6 to 10.5 over frames 0 to 3, then shrinks from 7 at frame 4 to 2.5 at frame
        // 7; every third ball is smaller.
        double size = (frame < 4 ? 6 + frame * 1.5 : 13 - frame * 1.5) * (i % 3 ? 1 : .7);
        balls.push_back({u * (24 + wide * std::cos(a)), u * (22 - t * 6 + wide * .66 * std::sin(a)),
                         u * size, u * size * .85});
    }
    if (frame < 5) balls.push_back({u * 24, u * (21 - t * 5), u * (frame + 6.), u * (frame + 5.)});
    Billow(c, balls, "{]~");
    c.Outline('}');                               // or it would be lost on snow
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
        // Eight rays: at a width of 48 the even ones, along the axes, are 15 long and the diagonal
        // ones 9. The half near the centre is two pixels thick.
        for (int i = 0; i < 8; i++) {
            const double a = i * .7854, r = (i % 2 ? 9 : 15) * u;
            for (double k = 0; k < r; k += .5)
                c.Rect(int(x + k * std::cos(a)), int(y + k * std::sin(a) * .9), k < r / 2 ? 2 : 1,
                       k < r / 2 ? 2 : 1, k < r * .6 ? 'g' : '4');
        }
        c.Outline('z');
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
    // From back to front: the wide cloud, the fire, then the core, each closer to the centre, so
    // these calls must keep their order. The cloud also climbs fastest. The core is gone after
    // frame 3 and the fire after frame 4; frame 7 has only thin remains.
    if (frame < 7)
        puffs(reach, frame < 4 ? 7 + frame : 13 - frame * 1.4, t * 9, frame < 3 ? "xyz" : "bcd");
    if (frame < 5) puffs(reach * .6, 9 - frame * 1.1, t * 5, frame < 4 ? "z23" : "yz2");
    if (frame < 4) puffs(reach * .25, 6.5 - frame * 1.2, t * 3, "34g");
    if (frame == 7) puffs(reach + 1, 3, 12, "cde");
    c.Outline(frame < 7 ? 'a' : 'c');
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
        // Neighbours are three frames apart, which keeps the stars out of step: in frame 0 stars
        // 0, 1, 3 and 6 show, at ages 0, 3, 1 and 2. Ages 4 to 7 stay dark, and the age repeats
        // after eight frames, which closes the loop.
        const int age = (frame + i * 3) % 8;
        if (age > 3) continue;
        const double a = i * .8976 + i % 2 * .3, r = i % 2 ? .72 : .42;
        const int x = int(w / 2. + w / 2. * r * std::cos(a)),
                  y = int(h / 2. + h / 2. * r * std::sin(a)), n = grow[age];
        // orange in the corners, or snow and sand would swallow the star
        for (int k = 1; k <= n - 2; k++)
            for (auto [dx, dy] : {std::pair{k, k}, {-k, k}, {k, -k}, {-k, -k}})
                if (k == 1) c.Set(x + dx, y + dy, '2');
        for (int k = 1; k <= n; k++)
            for (auto [dx, dy] : {std::pair{k, 0}, {-k, 0}, {0, k}, {0, -k}})
                c.Set(x + dx, y + dy, k < n ? '4' : '2');
        c.Set(x, y, 'g');
    }
    return c;
}

Canvas DustCloud(int frame, int w, int h) {
    Canvas c(w, h);
    const double u = w / 60., t = frame / 7.;
    std::vector<Clump> puffs;
    for (int i = 0; i < 9; i++) {
        const double a = i * .698, reach = (9 + 16 * std::sqrt(t)) * (i % 2 ? 1 : .6),
                     size = (frame < 4 ? 5 + frame * 1.4 : 12 - frame * 1.3) * (i % 3 ? 1 : .7);
        puffs.push_back({w / 2. + u * reach * std::cos(a),
                         h * .66 - u * t * 9 + u * reach * .5 * std::sin(a), u * size,
                         u * size * .8});
    }
    Billow(c, puffs, "KLM");
    c.Outline('J');
    for (int i = 0; i < 7 && frame < 6; i++) {  // splinters
        // These angles lie in the upper half, as y counts downwards: the splinters fly up first,
        // and the term with t * t pulls them down later.
        const double a = 3.4 + i * .42, r = u * (8 + 26 * t);
        c.Rect(int(w / 2. + r * std::cos(a)), int(h * .6 + r * std::sin(a) * .9 + u * t * t * 16),
               u > .5 ? 2 : 1, 1, i % 2 ? 'j' : 'k');
    }
    return c;
}

Canvas MortarSmoke(int frame) {
    Canvas c(20, 20);
    const double t = frame / 5., size = frame < 3 ? 3 + frame : 7 - frame;
    Billow(c,
           {{10 - t * 5, 14 - t * 5, size, size * .8},
            {10 + t * 5, 13 - t * 4, size * .8, size * .7},
            {10, 13 - t * 7, size, size}},
           "efg");
    c.Outline('d');
    return c;
}

Canvas MineSparks(int frame) {
    Canvas c(60, 45);
    // Two strokes in twelve frames: sparks fly in frames 0 to 2 and 6 to 8, at radius 3, 7 and 11.
    const int beat = frame % 6;
    if (beat < 3)
        for (int i = 0; i < 6; i++) {
            const double a = 2.2 + i * .55, r = 3 + beat * 4;
            const int x = int(22 + r * std::cos(a)), y = int(30 + r * std::sin(a) * .8 + beat);
            c.Set(x, y, beat ? '3' : 'g'), c.Set(x + 1, y, beat < 2 ? '4' : '2');
        }
    const double t = frame / 11.;
    // Frames 0, 1 and 11 have no dust, so the drifted cloud isn't seen jumping back when the loop
    // starts again.
    if (frame > 1 && frame < 11)
        Billow(c,
               {{18 - t * 8, 36 - t * 10, 3 + t * 3, 3 + t * 2},
                {23 - t * 6, 38 - t * 7, 4 + t * 2, 3 + t * 2}},
               "cde");
    return c;
}

Canvas Puff(int frame) {
    constexpr const char* wisps[] = {
        "......ff....\n.....f~fe...\n.....ffeed..\n......feed..\n.......ed...\n.......d....",
        "....fff.....\n..ff~~fed...\n.f~~~ffeed..\n.ff~ffeeed..\n..effeeed...\n...deeffed..\n...."
        "dfeeed..\n.....deed...\n......dd....",
        "....fff.....\n...f~~ffe...\n..f~~~fffe..\n..e~ffffed..\n.ffeffeeed..\nf~~ffeeed...\nf~"
        "fffeeffe..\n.effeed~feed\n..ddd.eeeed.\n.......ddd..",
        ".ff.....ffe.\nf~ffe..f~fed\n.eeed...eed.\n............\n....ffe.....\n...f~feed...\n...."
        "eedd...."};
    // Puts the lowest row of the first three wisps on row 10, so that they grow upwards from one
    // spot; the last, seven rows tall, starts at row 0 and has left it.
    constexpr int top[] = {5, 2, 1, 0};
    Canvas c(12, 12);
    c.Draw(Pixels(wisps[frame]), 0, top[frame]);
    return c;
}

Canvas SkyBurst(int frame) {
    Canvas c(64, 64);
    if (frame == 0) {
        c.Rect(30, 28, 4, 8, 'g'), c.Rect(28, 30, 8, 4, 'g'), c.Frame(29, 29, 6, 6, '4');
        return c;
    }
    // Stars fly out, slow down and sink, each with a tail of embers; the outer ones live longest.
    constexpr const char* rings[] = {"gQP", "g43", "98z"};
    const double t = frame / 11., sink = t * t * 7;
    for (int ring = 0; ring < 3; ring++) {
        if (frame > 9 + ring) continue;
        const int n = 8 + ring * 4;
        // The rings end about 11, 21 and 30 pixels out. The cubic term covers much of the way
        // early: a quarter of it is done at frame 1.
        const double out = 30 * (ring + 1.2) / 3.2, r = out * (1 - std::pow(1 - t, 3));
        // While r is small the tail is measured by it: at frame 1 a tail of out * .34 would reach
        // past the centre to the other side.
        const double tail = frame < 3 ? r * .6 : frame < 7 ? out * .34 : out * .12;
        for (int i = 0; i < n; i++) {
            // About a third of the stars is left out, a different third from one frame to the
            // next, so the rest seem to flicker.
            if (frame > 7 && (i + frame) % 3 == 0) continue;  // it goes out
            const double a = i * 6.28318 / n + ring * .26;
            auto put = [&](double at, int size, char k) {
                c.Rect(int(32 + at * std::cos(a)), int(32 + at * std::sin(a) + sink * at / out),
                       size, size, k);
            };
            const char* k = rings[ring];
            for (double d = tail; d > 1; d -= 1.5) put(r - d, 1, k[2]);
            put(r, frame < 8 ? 2 : 1, frame < 5 ? k[0] : k[1]);
        }
    }
    return c;
}

Canvas RisingSpark(int frame) {
    return Pixels(frame ? ".g.\n4g4\n.4.\n.3.\n.3.\n.2.\n...\n.2.\n...\n.1."
                        : ".4.\n.g.\n.4.\n.4.\n.3.\n...\n.2.\n.2.\n...\n...")
        .Cut(0, 0, 3, 10);
}

}  // namespace art
