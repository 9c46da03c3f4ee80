/*
 * Paints the mist in three forms: plain cells and slopes, wisps for the edge where it meets land,
 * and large clouds. Wisps and clouds are lists of ellipses that one helper turns into a lit bank,
 * whose innermost tone is the one that fills the cells, so that both run together. Far hills and
 * the summit go onto their canvas before the bank. The cliff stands apart: its rock is built once
 * and then follows the slant of a cell.
 */
#include "mist.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"

namespace art {
namespace {
// Top row of a 60 x 30 diamond in column x, 0 .. 59: 15 at both sides, 0 in the middle. Low
// mirrors it, from 14 to 29.
int High(int x) { return x < 30 ? (30 - x) / 2 : (x - 29) / 2; }
int Low(int x) { return 29 - High(x); }

// One bank of cloud: a white brow, a pale body that melts into the calm below, and shade behind it.
void Bank(Canvas& c, const std::vector<Clump>& lobes, int shade = 3) {
    const auto in = [&](double x, double y) {
        return std::ranges::any_of(lobes, [&](const Clump& k) {
            return std::hypot((x + .5 - k.x) / k.rx, (y + .5 - k.y) / k.ry) < 1;
        });
    };
    const double brow = 2 + c.h / 18., body = 5 + c.h / 6.;
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            // Each tone asks whether a point further up and to the left is still in the cloud, so
            // the light follows the rim of all lobes together. The shortest step comes first, as a
            // rim pixel usually meets the later conditions too.
            if (in(x, y))
                c.Set(x, y,
                      !in(x - 1, y - brow)       ? '~'
                      : !in(x - 2, y - body)     ? '['
                      : !in(x - 3, y - 2 * body) ? '-'
                                                 : '#');
            else if (shade && in(x - shade, y + shade - 1)) c.Set(x, y, '\\');
        }
}

// Far hills, blue with distance, whose feet the cloud before them hides.
void Hills(Canvas& c) {
    for (auto [mid, top] : {std::pair{64, 4}, {37, 12}, {90, 13}})
        for (int y = top; y < c.h - 7; y++) {
            constexpr int RIDGE[] = {1, 0, -1, 1, 2, 0, -2};
            // The root gives a round head, the linear part a wide foot: 2 at d = 0, 2 + int(16.8 +
            // 8) = 26 at d = 16.
            const int d = y - top, half = 2 + int(4.2 * std::sqrt(d) + .5 * d);
            for (int x = -half; x < half; x++)
                c.Set(mid + x, y, x < RIDGE[d / 3 % 7] + d / 4 ? '{' : '}');
        }
}

// A far mountain, pale with distance, snow on its head.
void Summit(Canvas& c, int mid, int top) {
    for (int y = top; y < c.h - 6; y++) {
        const int d = y - top, left = 2 + d + d * d / 60, right = 2 + d * 11 / 10 + d * d / 50;
        for (int x = -left; x < right; x++) {
            constexpr int TONGUES[] = {1, 3, 6, 8, 5, 2, 1, 3, 4, 2, 0,
                                       2, 5, 7, 9, 5, 2, 0, 3, 4, 2},
                          RIDGE[] = {0, 1, -1, -2, 0, -2, -3};
            const bool lit = x < RIDGE[d / 4 % 7];
            // 210 is a multiple of 21 that keeps the index from going negative; snow reaches 8 to
            // 17 rows down.
            const int snow = 8 + TONGUES[(x + 210) % 21];
            c.Set(mid + x, y, d < snow ? (lit ? '~' : ']') : d > 27 ? '#' : lit ? '{' : '}');
        }
    }
}
}  // namespace

Canvas MistCell() {
    return Diamond(30, [](int, int) { return '#'; });
}

Canvas MistOver(Slope s) {
    return Sloped(s, [](int, int) { return '#'; });
}

std::vector<Canvas> Wisps() {
    // Along an edge of 30 pixels: where, how wide and how high.
    const std::vector<std::vector<Clump>> lobes{
        {{-5, 3, 10, 5}, {8, -3, 15, 12}, {24, 0, 11, 8}, {34, 2, 10, 6}},
        {{-4, 3, 10, 5}, {6, 1, 9, 6}, {19, -1, 12, 8}, {33, 2, 10, 6}},
        {{-3, 3, 10, 4}, {9, 1, 10, 5}, {22, 2, 10, 4}, {33, 2, 10, 5}}};
    std::vector<Canvas> all;
    for (const int fall : {1, -1})
        for (std::vector<Clump> along : lobes) {
            // y has to move before x, as it needs the old place along the edge: the lobe at -5, 3
            // goes to 10, 13 on a falling edge and to 10, 33 on a rising one. The loop works on
            // copies, so both passes start alike.
            for (Clump& k : along) k.y += 20 + fall * (k.x - 15) / 2, k.x += 15;
            all.emplace_back(60, 40), Bank(all.back(), along, 0);
        }
    return all;
}

std::vector<Canvas> Clouds() {
    std::vector<Canvas> all{Canvas(152, 44), Canvas(112, 34), Canvas(126, 38), Canvas(72, 22),
                            Canvas(100, 44)};
    const std::vector<std::vector<Clump>> lobes{
        {{20, 32, 18, 9},
         {44, 24, 21, 14},
         {74, 19, 24, 15},
         {102, 24, 20, 14},
         {126, 32, 20, 9},
         {74, 32, 50, 11}},
        {{16, 25, 14, 7}, {36, 17, 18, 13}, {62, 19, 17, 11}, {86, 25, 20, 7}, {54, 26, 36, 7}},
        {{20, 30, 17, 7}, {46, 30, 17, 8}, {76, 27, 20, 10}, {104, 30, 18, 7}, {64, 33, 44, 5}},
        {{15, 15, 13, 6}, {32, 11, 15, 8}, {52, 15, 15, 6}},
        {{14, 36, 13, 7}, {34, 33, 17, 8}, {60, 34, 17, 8}, {80, 36, 15, 7}}};
    Hills(all[2]);
    Summit(all[4], 50, 4);
    // Canvas i belongs to list i, and the hills and the summit are bound to 2 and 4, so the order
    // has to stay.
    for (size_t i = 0; i < all.size(); i++) Bank(all[i], lobes[i]);
    return all;
}

Canvas CliffFace(bool right) {
    constexpr int HIGH = 24;
    static const Canvas rock = [] {  // seen from the front; goes on after 30 pixels
        Canvas all(90, HIGH, 'i');
        std::vector<Clump> rocks;
        for (int k = -1; k < 4; k++)
            for (auto [x, y, rx, ry, light] : {std::tuple{5., 7., 8., 9., 0},
                                               {16., 4., 7., 7., 1},
                                               {26., 8., 8., 10., 0},
                                               {14., 15., 9., 7., 0},
                                               {3., 20., 9., 7., 0},
                                               {22., 21., 10., 6., -1},
                                               {10., 27., 9., 7., -1},
                                               {27., 28., 8., 7., -1}})
                rocks.push_back({x + k * 30, y, rx, ry, light});
        Boulders(all, rocks, "hiIJK");
        // The rocks repeat every 30 pixels and the middle third is kept, so a stone cut at one
        // side goes on at the other.
        return all.Cut(30, 0, 30, HIGH);
    }();
    const Canvas face = right ? rock.Swapped("KJJIIiih") : rock;
    Canvas c(30, 39);
    for (int x = 0; x < 30; x++) {
        // The top runs along the diamond's lower edge, from row 0 to 15 or back; with 24 rows of
        // rock that fills the 39. The lip varies between 2 and 4.
        const int top = Low(right ? x + 30 : x) - 14, lip = 2 + (x * 7 % 5) / 2;
        for (int d = 0; d < HIGH; d++)
            c.Set(x, top + d,
                  d >= lip       ? face.Get(x, d)
                  : d == lip - 1 ? 'i'  // bare earth, as it lasts all seasons
                  : right        ? 'J'
                                 : 'K');
    }
    return c;
}

}  // namespace art
