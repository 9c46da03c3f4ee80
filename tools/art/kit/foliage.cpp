/*
 * Paints masses of ellipses, shaded by tones of a ramp in which a higher index is lighter. Pixel
 * centres are scaled by each clump's radii, so its rim lies near distance 1, and y runs down, so a
 * negative value faces up. Crown and Cushions paint clump by clump, later ones over earlier ones,
 * while Billow and Boulders decide at each pixel which clump lies in front. Limb stands apart and
 * lays rows of bark along a line.
 */
#include "foliage.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {
// Leaf pattern: + catches light, - lies in shade; clusters of two and three, nothing single.
constexpr const char* LEAVES[] = {
    ".++...--....", "++++.----...", ".++...--..++", "...--....+++", "-.----..++..", "...--.......",
    "..++....--..", ".++++..----.", "..++....--..", "--....++....", "---..++++.--", "......++....",
};
// Each 12 rows the pattern shifts by 5 columns, so that its repeats do not line up. The double
// modulo keeps negative positions within 0 to 11. At x 3, y 13 it reads row 1, column 8, a '-',
// and returns -1.
int Leaf(int x, int y) {
    char k = LEAVES[((y % 12) + 12) % 12][((x + y / 12 * 5) % 12 + 12) % 12];
    return k == '+' ? 1 : k == '-' ? -1 : 0;
}
}  // namespace

void Crown(Canvas& c, const std::vector<Clump>& clumps, Ramp r) {
    int top = int(std::string_view(r).size()) - 1;
    for (auto& k : clumps)
        for (int y = int(k.y - k.ry) - 2; y <= k.y + k.ry + 2; y++)
            for (int x = int(k.x - k.rx) - 2; x <= k.x + k.rx + 2; x++) {
                double nx = (x + .5 - k.x) / k.rx, ny = (y + .5 - k.y) / k.ry,
                       d = nx * nx + ny * ny;
                // Seven waves, turned by k.x so that clumps differ. The 7 must stay whole, or the
                // edge would jump where atan2 wraps round.
                double bump = .13 * std::cos(std::atan2(ny, nx) * 7 + k.x);  // scalloped edge
                if (d > 1 + bump) continue;
                // Between waves d can pass 1, and the root of a negative number would spoil the
                // light.
                double nz = std::sqrt(std::max(0., 1 - d));
                double light = -.45 * nx - .68 * ny + .5 * nz;  // -0.8 .. 1
                // With six tones top is 5, and the middle of a clump has light .5: 1.1 + 1.05 /
                // 1.5 * 4.3 = 4.11, tone 4. A '-' leaf lowers it to 3.56, tone 3.
                int step =
                    int(std::floor(1.1 + (light + .55) / 1.5 * (top - .7) + Leaf(x, y) * .55)) +
                    k.light;
                if (d > .8 + bump && ny + nx > .5) step--;  // under-edge
                c.Set(x, y, Pick(r, std::clamp(step, 1, top)));
            }
}

void Cushions(Canvas& c, const std::vector<Clump>& pads, Ramp r) {
    constexpr int needle[] = {0, 1, 1, 0, 2, 1, 0, 1};  // where one tone reaches into the next
    for (auto& k : pads)
        for (int x = int(k.x - k.rx); x <= k.x + k.rx; x++) {
            double nx = (x + .5 - k.x) / k.rx;
            // Rounding can start a column outside the ellipse, where the root below would fail.
            if (std::abs(nx) > 1) continue;
            double half = std::sqrt(1 - nx * nx);
            int n = needle[(x + 64) % 8];
            // The underside reaches half as far as the top, which makes the cushion flat; needles
            // push single columns one pixel up or down.
            int y0 = int(std::lround(k.y - k.ry * half)) - (n == 2),
                y1 = int(std::lround(k.y + k.ry * .5 * half)) + (n == 1);
            for (int y = y0; y <= y1; y++) {
                int up = y - y0, down = y1 - y;
                // With n 0 and nx .2, the top row gets 5, the next three 4, the last two 2 and
                // those between 3. In short columns the upper bands win.
                int step = up < 1 + n + (nx < 0)    ? 5
                           : up < 4 + n - (nx > .4) ? 4
                           : down > 1               ? 3
                                                    : 2;
                if (nx > .55 && step > 3) step--;
                c.Set(x, y, Pick(r, step + k.light));
            }
        }
}

void Billow(Canvas& c, const std::vector<Clump>& lobes, Ramp r) {
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            double near = -1, light = 0;
            for (auto& k : lobes) {
                double a = (x + .5 - k.x) / k.rx, b = (y + .5 - k.y) / k.ry, d = a * a + b * b;
                if (d > 1) continue;
                double z = std::sqrt(1 - d);
                // The surface that bulges furthest forward wins, so lobes meet in a crease and
                // their order matters only in a tie.
                if (z * k.ry > near) near = z * k.ry, light = .7 * z - .4 * a - .7 * b;
            }
            if (near >= 0) c.Set(x, y, r[light > .28 ? 2 : light > -.12 ? 1 : 0]);
        }
}

void Boulders(Canvas& c, const std::vector<Clump>& rocks, Ramp r) {
    std::vector<int> owner(size_t(c.w * c.h), -1);
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            double near = -1;
            for (size_t i = 0; i < rocks.size(); i++) {
                const Clump& k = rocks[i];
                const double a = (x + .5 - k.x) / k.rx, b = (y + .5 - k.y) / k.ry;
                // an edge of seven corners, each rock turned a little
                const double turn = std::atan2(b, a) * 7 / 6.28318 + double(i) * .37,
                             corner = std::abs(turn - std::floor(turn) - .5);
                const double d = std::sqrt(a * a + b * b) * (1.06 - corner * .22);
                // The share of k.y brings lower rocks to the front; in a tie the later rock wins.
                if (d > 1 || (1 - d) * k.ry + k.y * .4 < near) continue;
                near = (1 - d) * k.ry + k.y * .4;
                owner[size_t(y * c.w + x)] = int(i);
                // the top, and six sides around it
                const int side =
                    int(std::floor((std::atan2(b, a) + 3.14159 + double(i) * .5) * 6 / 6.28318));
                // Light is taken at the middle of the side, not at the pixel, so each facet is
                // flat. For rock 0, straight up is side 1 with light .8: 2.2 + 1.52 rounds to tone
                // 4.
                const double mid = (side + .5) * 6.28318 / 6 - 3.14159 - double(i) * .5;
                const double light = d < .45 ? .5 : -.6 * std::cos(mid) - .8 * std::sin(mid);
                c.Set(x, y,
                      Pick(r, std::clamp(int(std::lround(2.2 + light * 1.9)) + k.light, 1, 4)));
            }
        }
    // Cracks need the finished owner table, since the right and lower neighbours are not known
    // earlier. Looking only that way keeps a crack one pixel wide.
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x + 1 < c.w; x++) {
            const int own = owner[size_t(y * c.w + x)], right = owner[size_t(y * c.w + x + 1)],
                      below = y + 1 < c.h ? owner[size_t((y + 1) * c.w + x)] : own;
            if (own >= 0 && ((right >= 0 && right != own) || (below >= 0 && below != own)))
                c.Set(x, y, r[0]);
        }
}

void Limb(Canvas& c, double x0, double y0, double x1, double y1, double w0, double w1, Ramp r) {
    // Two steps a pixel leave no gaps, and the + 1 keeps a limb of no length from dividing by 0.
    int n = int(std::max(std::abs(x1 - x0), std::abs(y1 - y0)) * 2) + 1;
    for (int i = 0; i <= n; i++) {
        double t = double(i) / n, x = x0 + (x1 - x0) * t, y = y0 + (y1 - y0) * t,
               w = w0 + (w1 - w0) * t;
        // At x 10 and w 4 this covers columns 8 to 11: 8 is light, 10 and 11 are dark. max(a, b)
        // leaves at least one pixel of a thin limb.
        int a = int(std::lround(x - w / 2)), b = int(std::lround(x + w / 2)) - 1;
        for (int k = a; k <= std::max(a, b); k++)
            c.Set(k, int(std::lround(y)),
                  Pick(r, k == a                         ? 4
                          : k >= b - int(w / 4) && b > a ? 1
                                                         : 3 - (int(std::lround(y)) % 4 == 0)));
    }
}

}  // namespace art
