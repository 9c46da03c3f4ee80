/*
 * Builds the village trees as sprites, each a picture with a shadow canvas of the same size. Wood
 * and foliage are painted on separate canvases, outlined on their own and then merged, so the
 * foliage keeps its own rim where it covers a branch. The shadow is computed next, from the
 * finished picture, because it fills only pixels still blank there. Fruit and fallen leaves go on
 * last and change the picture alone. Season picks the colour tables and, for a cherry in winter, a
 * different tree altogether.
 */
#include "trees.h"

#include "../kit/foliage.h"

namespace art {
// Tests the middle of each pixel, hence the .5, against the ellipse. Call it once the picture is
// complete: a pixel painted later keeps the shadow already set beneath it. The loop runs over the
// picture's size, so the shadow canvas must match it.
void RoundShadow(Sprite& s, double cx, double cy, double rx, double ry) {
    for (int y = 0; y < s.pic.h; y++)
        for (int x = 0; x < s.pic.w; x++) {
            double a = (x + .5 - cx) / rx, b = (y + .5 - cy) / ry;
            if (a * a + b * b < 1 && s.pic.Get(x, y) == '.') s.shadow.Set(x, y, '#');
        }
}

namespace {
// Takes both canvases by value, since outlining changes them. The shade is flatter than it is
// wide: rx 17 gives a half height of about 7.
Sprite Grown(Canvas wood, Canvas leaves, char woodRim, char leafRim, double rx) {
    wood.Outline(woodRim), leaves.Outline(leafRim);
    wood.Draw(leaves, 0, 0);
    Sprite s{wood, Canvas(wood.w, wood.h), 0, 34};
    RoundShadow(s, 34, 51, rx, rx / 2.4);
    return s;
}

// Petals or leaves that have fallen.
void Strew(Sprite& s, const char* tones) {
    // Each point is a flake two pixels wide, so tones needs two characters. Whatever the picture
    // holds there is overwritten.
    for (auto [x, y] :
         {std::pair{13, 53}, {22, 56}, {41, 55}, {48, 50}, {36, 59}, {29, 53}, {17, 49}})
        s.pic.Set(x, y, tones[0]), s.pic.Set(x + 1, y, tones[1]);
}

// Bare branches under snow.
Sprite BareTree() {
    Canvas c(60, 64);
    struct Branch {
        double x0, y0, x1, y1, w0, w1;
    };
    // Ends of the trunk in x and y, then the width at either end. Most later entries start on or
    // beside an earlier one, so moving a limb means moving its twigs too.
    for (auto b : {Branch{30, 50, 30, 46, 9, 6},
                   {30, 47, 29, 30, 6, 4},
                   {29, 36, 17, 24, 3, 2},
                   {30, 33, 43, 21, 3, 2},
                   {29, 31, 27, 12, 3, 2},
                   {22, 28, 13, 27, 2, 1},
                   {20, 26, 20, 15, 2, 1},
                   {38, 25, 37, 12, 2, 1},
                   {42, 22, 49, 21, 2, 1},
                   {28, 20, 33, 9, 2, 1},
                   {27, 16, 22, 8, 2, 1},
                   {17, 24, 12, 18, 1, 1},
                   {43, 21, 46, 13, 1, 1}})
        Limb(c, b.x0, b.y0, b.x1, b.y1, b.w0, b.w1);
    Canvas wood = c;
    // Snow lies where wood has nothing directly above it: that pixel turns '~' and the one above
    // '['. Every fifth row leaves the upper one blank to break the line, so y 40 adds none and y
    // 41 does. Starting at 1 keeps y - 1 on the canvas, and stopping at 44 leaves the foot of the
    // trunk bare.
    for (int y = 1; y < 44; y++)
        for (int x = 0; x < 60; x++)
            if (wood.Get(x, y) != '.' && wood.Get(x, y - 1) == '.')
                c.Set(x, y, '~'), c.Set(x, y - 1, y % 5 ? '[' : '.');
    // Outlined after the snow, so that the rim encloses it as well.
    c.Outline('}');
    Sprite s{c, Canvas(60, 64), 0, 34};
    RoundShadow(s, 34, 51, 13, 5);
    return s;
}
// Read with the season as index, so the order must follow the Season enum. The null is winter's:
// CherryTree returns before it reaches this table.
constexpr Ramp CHERRY_LEAVES[] = {ramp::BLOSSOM, ramp::LEAF, ramp::MAPLE, nullptr},
               LEAVES[] = {ramp::LEAF, ramp::SUMMER_LEAF, ramp::GINKGO, ramp::SNOW_LEAF};
constexpr char CHERRY_RIM[] = "VGhs", LEAF_RIM[] = "GGhG";
}  // namespace

Sprite CherryTree(Season season) {
    if (season == Winter) return BareTree();
    Canvas wood(60, 64), crowns(60, 64);
    Limb(wood, 30, 50, 30, 47, 9, 6), Limb(wood, 30, 47, 29, 34, 6, 4),
        Limb(wood, 29, 40, 20, 30, 3, 2), Limb(wood, 30, 40, 40, 30, 3, 2);
    Crown(crowns,
          {{45, 25, 9, 8, -1},
           {14, 25, 9, 8},
           {38, 32, 9, 6, -1},
           {21, 32, 9, 6},
           {30, 33, 8, 5, -1},
           {43, 15, 9, 8},
           {17, 15, 9, 8},
           {30, 9, 11, 8},
           {37, 24, 9, 7},
           {22, 23, 10, 8},
           {31, 17, 9, 7}},
          CHERRY_LEAVES[season]);
    Sprite s = Grown(wood, crowns, 'h', CHERRY_RIM[season], 17);
    // Each point hangs a pair: 13, 22 puts 'z' at 13, 22 and 15, 23, a 'y' under each, and 'B' at
    // 14, 21 between them. The other branch serves spring and autumn only, winter having returned
    // above.
    if (season == Summer)  // it bears fruit, or nobody would know it
        for (auto [x, y] : {std::pair{13, 22},
                            {23, 13},
                            {33, 9},
                            {44, 14},
                            {28, 24},
                            {40, 27},
                            {19, 32},
                            {34, 34},
                            {48, 24}})
            s.pic.Set(x, y, 'z'), s.pic.Set(x + 2, y + 1, 'z'), s.pic.Set(x + 1, y - 1, 'B'),
                s.pic.Set(x, y + 1, 'y'), s.pic.Set(x + 2, y + 2, 'y');
    else Strew(s, season == Spring ? "89" : "z0");
    return s;
}

// Keeps its crown in winter, with the snowy ramp in place of bare branches, and sheds leaves in
// autumn alone.
Sprite BroadTree(Season season) {
    Canvas wood(60, 64), crowns(60, 64);
    Limb(wood, 30, 50, 30, 47, 9, 6), Limb(wood, 30, 47, 30, 34, 6, 5);
    Crown(crowns,
          {{43, 28, 8, 7, -1},
           {17, 28, 8, 7},
           {30, 31, 9, 6, -1},
           {41, 18, 8, 7},
           {19, 18, 8, 7},
           {30, 11, 10, 8},
           {36, 25, 8, 6},
           {24, 25, 9, 7},
           {31, 19, 8, 6}},
          LEAVES[season]);
    Sprite s = Grown(wood, crowns, 'h', LEAF_RIM[season], 15);
    if (season == Autumn) Strew(s, "34");
    return s;
}

}  // namespace art
