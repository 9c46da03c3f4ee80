/*
 * Computes small animated lights, dust and marks pixel by pixel, each function returning a new
 * Canvas. The frame number alone steers radii, heights and gaps, while Moon and SlotMark are still
 * pictures without one. Nothing is kept between calls, so frames can be asked for in any order.
 * Scattered sparks and streaks get their places from remainders of their index instead of random
 * numbers, so that a frame looks the same each time.
 */
#include "war_effects.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "../kit/foliage.h"

namespace art {
namespace {
constexpr double TURN = 6.28318530718;
}

// White in the middle, then orange, with a dark rim: it shows on sand and snow as well as on coats.
Canvas HitSpark(int f) {
    Canvas c(40, 40);
    // Inner and outer radius for each frame, so f has to stay within 0 to 4. From frame 3 the
    // inner one is above zero and the spark opens into a ring.
    constexpr double from[] = {0, 0, 0, 10, 14}, to[] = {11, 19, 16, 18.5, 18.5};
    for (int y = 0; y < 40; y++)
        for (int x = 0; x < 40; x++) {
            const double dx = x - 19.5, dy = y - 19.5, r = std::hypot(dx, dy);
            // Cuts the circle into eight rays. The angle gives -4 to 4, and adding 8.3 keeps turn
            // positive, so int() and floor agree. The seam at the left falls within rays 4 and 12,
            // both even and so equally long.
            const double turn = std::atan2(dy, dx) / TURN * 8 + 8.3;
            const double off = std::abs(turn - std::floor(turn) - .5) * 2;  // from the nearest ray
            // Odd rays reach only .74 as far: in frame 0 that is 8.14 pixels against 11.
            const double reach = to[f] * (int(turn) % 2 ? .74 : 1);
            if (r < from[f] || r > reach * (1 - off * (f < 2 ? .58 : .8))) continue;
            c.Set(x, y,
                  r < reach * .42 && f < 3 ? 'g'
                  : r < reach * .62        ? '4'
                  : r < reach * .82        ? '2'
                                           : 'z');
        }
    c.Outline(f < 4 ? 'a' : 'i');
    return c;
}

Canvas FootDust(int f) {
    Canvas c(22, 14);
    // Grows from 2.6 to 4.8 in frame 2, then shrinks to 3.7 and 2.4.
    const double r = f < 3 ? 2.6 + f * 1.1 : 5 - (f - 2) * 1.3;
    Billow(c,
           {{11 - f * 1.2, 10.5 - f * .7, r, r * .8},
            {16 - f * .5, 11 - f * .4, r * .7, r * .6},
            {6 - f * .8, 11 - f * .3, r * .7, r * .6}},
           "LMg");
    c.Outline('J');
    return c;
}

Canvas HealingLight(int f) {
    Canvas c(28, 36);
    const Canvas leaf = Pixels(".F.\nFEF\n.F."), plus = Pixels("..F..\n..E..\nFEgEF\n..E..\n..F..");
    for (int i = 0; i < 7; i++) {
        // Each spark starts three frames of age apart from the next and comes round again after
        // ten. In frame 5 spark 2 has age 1 and stands at x 14, y 28.
        const int age = (f + i * 3) % 10, x = 3 + i * 5 % 23 + (age % 4 < 2),
                  y = 31 - age * 3 - i % 2 * 2;
        // At age 9 a spark is left out, which hides its jump from the top back to the feet.
        if (age > 8 || y < 0) continue;
        if (i % 3 == 0) c.Draw(plus, x - 1, y);
        else if (age < 7) c.Draw(leaf, x, y);
        else c.Set(x + 1, y + 1, 'F');
    }
    // The glow on the ground widens from 5 to 9 by frame 4, stays there in frame 5 and is back at
    // 5 in frame 9.
    const int half = f < 5 ? 5 + f : 14 - f;
    for (int x = -half; x <= half; x++)
        if ((x + f) % 2) c.Set(14 + x, 34 + (std::abs(x) < half / 2), 'E');
    return c;
}

Canvas Aura(int f) {
    Canvas c(32, 36);
    // Only two pictures alternate, however many frames are asked for.
    const int phase = f % 2;
    for (int x = 1; x < 31; x++) {
        const double a = (x - 15.5) / 15;
        const double lick = std::abs(std::fmod(x * .37 + phase * .5, 1.) - .5) * 2;
        // The power keeps the flames high over the middle and lets them drop steeply towards both
        // sides.
        const int foot = 34 - int(3 * a * a),
                  top = int(6 + 20 * std::pow(std::abs(a), 2.6) + 9 * lick);
        const int in = int(top + 5 + 3 * (1 - lick)), side = std::abs(a) > .62;
        for (int y = top; y < foot; y++) {
            if (!side && y > in) continue;  // the fighter is seen through the middle
            c.Set(x, y, y < top + 2 ? '2' : y < top + 4 ? '3' : '4');
        }
    }
    return c;
}

Canvas GuardFlash(int f) {
    Canvas c(32, 36);
    // The shield unfolds up and down from its middle: a third in frame 0, two thirds in frame 1,
    // whole from frame 2.
    const double open = std::min(1., (f + 1) / 3.);
    for (int y = 0; y < 36; y++)
        for (int x = 0; x < 32; x++) {
            const double a = (x - 7) / 17., b = (y - 17) / 17., r = std::hypot(a, b);
            if (a < .2 || r > 1 || std::abs(b) > open) continue;
            const bool rim = r > .9, inner = r > .78 && r <= .84;
            // In the last two frames every other pixel is dropped in a chequered pattern that
            // changes places with f, so the shield seems to fade.
            if (f > 5 && (x + y + f) % 2) continue;
            if (rim) c.Set(x, y, 'R');
            else if (inner) c.Set(x, y, 'P');
            else if (r > .6 && (x + y * 2 + f * 3) % 9 < 2 && f < 6) c.Set(x, y, 'Q');
        }
    if (f > 0 && f < 5) {  // where the blow is caught
        // The arms of the star are 4, 6, 3 and 2 pixels long in frames 1 to 4.
        const int n = f < 3 ? 2 + f * 2 : 6 - f;
        for (int i = 1; i <= n; i++)
            for (auto [dx, dy] : {std::pair{i, 0}, {-i, 0}, {0, i}, {0, -i}})
                c.Set(23 + dx, 13 + dy, 'g');
        c.Rect(22, 12, 3, 3, 'g');
    }
    return c;
}

Canvas PowerColumn(int f) {
    Canvas c(32, 40);
    // Half the width: 6, 10 and 14 while it opens, 14.5 up to frame 6, then 3 less a frame down to
    // 5.5.
    const double wide = f < 3 ? 6 + f * 4 : f < 7 ? 14.5 : 14.5 - (f - 6) * 3;
    auto ring = [&](double half, int y, char back, char front) {
        for (double a = 0; a < TURN; a += .04)
            c.Set(int(16 + half * std::cos(a)), int(y + half * .24 * std::sin(a)),
                  std::sin(a) < 0 ? back : front);
    };
    const int rise = f * 5 % 15;  // rings climb and narrow, streaks of light overtake them
    for (int i = 0; i < 3; i++) {
        const int up = rise + i * 11;
        if (f > 0 && up < 30 && f < 9) ring(wide * (1 - up * .012), 35 - up, '2', '3');
    }
    constexpr int lane[] = {3, 27, 8, 22, 13, 29, 5, 18, 24, 10, 1};
    for (int i = 0; i < 11; i++) {
        // Lanes outside the column are skipped, so frame 0 with its half width of 6 shows only
        // those at 13, 18 and 10.
        if (std::abs(lane[i] - 15) > wide) continue;
        // Streaks climb 7 pixels a frame and wrap after 36. In frame 1 streak 2 starts at y 8 and
        // is 9 long. The check below drops what lies above the picture or under its foot.
        const int top = 33 - (f * 7 + i * 9) % 36, length = 6 + i * 5 % 7;
        for (int k = 0; k < length; k++)
            if (top + k < 36 && top + k >= 0)
                c.Rect(lane[i], top + k, k < length / 2 ? 2 : 1, 1,
                       k < 2            ? 'g'
                       : k < length / 2 ? '4'
                                        : '3');
    }
    ring(wide, 36, '4', '4'), ring(wide - 1, 36, '4', 'g');
    return c;
}

Canvas WipedOut(int f) {
    Canvas c(16, 16);
    // The first stroke is complete in frame 2, the second begins in frame 3 and is complete in
    // frame 5; later frames repeat that cross.
    const int first = std::min(12, (f + 1) * 4), second = std::max(0, std::min(12, (f - 2) * 4));
    for (int i = 0; i < first; i++) c.Rect(2 + i, 2 + i, 2, 1, i < 3 ? '0' : i < 8 ? 'z' : 'y');
    for (int i = 0; i < second; i++) c.Rect(13 - i, 2 + i, 2, 1, i < 3 ? '0' : i < 8 ? 'z' : 'y');
    c.Outline('a');
    return c;
}

Canvas AttackClock(int f) {
    Canvas c(24, 24);
    for (int y = 0; y < 24; y++)
        for (int x = 0; x < 24; x++) {
            const double a = x - 11.5, b = y - 11.5, r = std::hypot(a, b);
            if (r > 11.7) continue;
            double t = std::atan2(a, -b) / TURN;  // from the top, clockwise
            if (t < 0) t += 1;
            // t stays below 1, so frame 0 leaves the whole disc lit and frame 12 darkens all of
            // it.
            const bool gone = t < f / 12.;
            c.Set(x, y,
                  r > 10.6     ? 'a'
                  : r > 8.6    ? (a + b < -4  ? '4'
                                  : a + b > 7 ? '1'
                                              : '2')
                  : r > 7.8    ? 'a'
                  : gone       ? 'b'
                  : a + b < -4 ? '0'
                  : a + b > 5  ? 'y'
                               : 'z');
        }
    for (auto [x, y] : {std::pair{11, 2}, {11, 20}, {2, 11}, {20, 11}}) c.Rect(x, y, 2, 2, 'h');
    const double a = f / 12. * TURN;
    for (int i = 0; i < 7; i++)
        c.Rect(int(11.5 + i * std::sin(a)), int(11.5 - i * std::cos(a)), 1, 1, 'g');
    c.Rect(11, 11, 2, 2, '4');
    return c;
}

Canvas Moon() {
    Canvas c(24, 24);
    for (int y = 0; y < 24; y++)
        for (int x = 0; x < 24; x++) {
            const double a = x - 11.5, b = y - 11.5;
            if (std::hypot(a, b) < 10.5) c.Set(x, y, a + b > 9 ? 'r' : 'M');
        }
    // Column, row and radius of each crater; a radius of 1 gives a plus of five pixels.
    for (auto [x, y, r] : {std::tuple{8, 9, 2}, {15, 14, 3}, {10, 17, 1}, {15, 6, 1}})
        for (int j = -r; j <= r; j++)
            for (int i = -r; i <= r; i++)
                if (i * i + j * j <= r * r) c.Set(x + i, y + j, 'r');
    return c;
}

Canvas SlotMark() {
    Canvas c(20, 7);
    for (int y = 0; y < 7; y++)
        for (int x = 0; x < 20; x++) {
            // Dividing by the half axes turns the ellipse into a circle of radius 1, so one limit
            // serves for the edge and one for its rim.
            const double r = std::hypot((x - 9.5) / 9.6, (y - 3) / 3.4);
            if (r < 1) c.Set(x, y, r > .72 ? '4' : '2');
        }
    return c;
}

}  // namespace art
