/*
 * Draws sloping ground and the small things that stand on one cell: a mine, rocks, plants, a
 * bridge, a well and the like. Organic shapes are painted on a Canvas from clumps and pixel
 * strings, while built things are boxes in a Model, measured 0 to 30 along the cell and then
 * rendered. The cell is a diamond of 60 x 30 at the foot of the picture, so a sprite's last number
 * is its height less 30, as 50 gives 20; change both together. Painted things take snow first,
 * then the outline, then the shadow. Season and variant come in as arguments, and no state is
 * kept.
 */
#include "land.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/maps.h"
#include "ground.h"
#include "parts.h"
#include "trees.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
// A point of a sloping cell.
struct Hillside {
    double height;  // 0 at the foot, 1 at the brow
    double light;   // above 0 it faces the sun
    double front;   // above 0 it faces the viewer
};
Hillside HillsideAt(Slope s, int x, int y) {
    // Screen to cell: u runs from the top corner to the right one, v from the top to the left one,
    // both from 0 to 1. The middle of the diamond gives .5 and .5, and the bottom corner 1 and 1.
    const double u = (y + .5 + (x - 29.5) / 2) / 30, v = (y + .5 - (x - 29.5) / 2) / 30;
    if (s.top + s.right + s.bottom + s.left == 1) {  // the corner of a hill is round
        // a and b are measured from the raised corner, whose u is 1 for right and bottom and whose
        // v is 1 for left and bottom. r can't be 0, because 30u and 30v end in .25 or .75 at any
        // pixel.
        const double a = u - (s.right + s.bottom), b = v - (s.left + s.bottom),
                     r = std::hypot(a, b);
        // The height falls below 0 beyond a distance of 1 from the corner; HillColour takes that
        // as meadow.
        return {1 - r, (b - a) / r, (a + b) / r};
    }
    // Other shapes are two flat triangles that meet on the line from top to bottom. There u equals
    // v, and both halves give the same height, so no step shows.
    const double du = x < 30 ? s.bottom - s.left : s.right - s.top;
    const double dv = x < 30 ? s.left - s.top : s.bottom - s.right;
    // A level half counts as height 0 even when its corners are up, and so keeps the meadow's
    // colour. With top and right raised, du is 0 and dv is -1: the height is 1 - v, and light and
    // front are both 1.
    return {du == 0 && dv == 0 ? 0 : s.top + du * u + dv * v, du - dv, -du - dv};
}

// Towards the viewer the turf hangs over a bank of earth; of a far side little but its shade is seen.
char HillColour(Hillside p, int x, char meadow) {
    constexpr double TURN = 6.28318530718 / 30;  // whatever waves repeats from cell to cell
    // Patches of the meadow take the sun down to a light of -.25, the rest only above .1, so the
    // border of the shade is broken up.
    const bool patch = meadow == '+', sunny = p.light + (patch ? .25 : -.1) > 0;
    // The foot is ragged too: a patch stays meadow up to .14, other grass up to .02.
    if (p.height < .02 + patch * .12) return meadow;
    // The brow waves between about .835 and .925. The factors of TURN must stay whole numbers, or
    // the wave won't meet itself after 30 pixels.
    const double brow = .88 + .03 * std::sin(2 * TURN * x) + .015 * std::sin(5 * TURN * x + 1);
    if (p.height > brow) return sunny && p.front > 0 ? 'F' : 'E';
    if (p.front <= 0) {  // blades on the brow stand before the shade of what falls away behind
        constexpr int BLADES[] = {5, 1, 3, 6, 2, 4, 0, 5, 2, 6};
        // Multiplying by 7 visits all ten entries before it repeats, in an order that looks
        // random. The longest blade, 6, hangs down to .9 - .24 = .66.
        if (p.height > .9 - .04 * BLADES[x * 7 % 10]) return sunny ? 'F' : 'E';
        // Shade is 0 for a side that faces the sun and full from a light of -.5 downwards.
        const double fade = .05 * std::sin(TURN * x) + .03 * std::sin(3 * TURN * x),
                     shade = std::clamp(-2 * p.light, 0., 1.);
        // In full shade '$' begins at about half the height and '(' at about .2; without shade '('
        // waits until about .55.
        return p.height > 1 - .5 * shade + fade      ? '$'
               : p.height > .55 - .35 * shade + fade ? '('
                                                     : meadow;
    }
    // Front is above 0 from here on. A shaded side that barely faces the viewer keeps the meadow
    // low down, up to .1 at a front of .25; from .5 on nothing is left of it.
    if (!sunny && p.height < .2 - .4 * p.front) return meadow;
    // The more a side faces the viewer, the deeper the earth shows: about .33 below the brow at a
    // front of 1, nearly none close to 0. On a round corner front reaches 1.41, hence the limit.
    const double bank = brow - std::min(1., p.front) * (.33 + .09 * std::sin(TURN * x + 2));
    if (p.height > bank) {
        const bool overhung = p.height > brow - .07,
                   seam = std::abs(p.height - .7) < .02 && x % 10 < 6;
        // Under the turf the earth is two tones darker, on the broken seam one. The two can't
        // meet, as the overhang stays above .76 and the seam below .72, so the index runs from 1
        // to 4.
        return Pick("hiIJKL", (sunny ? 4 : 3) - 2 * overhung - seam);
    }
    return sunny ? (patch ? '+' : 'E') : patch || p.height < .16 ? '$' : 'C';
}
}  // namespace

Canvas SlopedGrass(int shape) {
    const Canvas flat = Grass(Lawn);
    Canvas c(60, 45);
    c.Draw(flat, 0, 15);  // closes the gap of a pixel at the foot
    c.Draw(Sloped(SLOPE_SHAPES[shape],
                  [&](int x, int y) {
                      // The slope asks the flat lawn for its colour at the same spot, so the
                      // pattern of the meadow runs on across the hill.
                      return HillColour(HillsideAt(SLOPE_SHAPES[shape], x, y), x, flat.Get(x, y));
                  }),
           0, 0);
    const Canvas rock = Pixels(".ffe..\nffeed.\nfeeddc\n.ddcc."),
                 tuft = Pixels("C...C\nCC.CC\n.CCC.");
    if (shape == 0) c.Draw(rock, 36, 14), c.Draw(tuft, 22, 26), c.Draw(tuft, 34, 30);
    // The letters work in pairs, old and new: f becomes e, e becomes d and so on, which sets the
    // rock one tone lower on this side.
    if (shape == 1) c.Draw(rock.Swapped("feeddccb"), 14, 16), c.Draw(tuft.Swapped("CB"), 32, 26);
    if (shape == 4) {  // a crag at the nose of the hill
        Canvas crag(60, 45);
        Boulders(crag, {{29, 15, 8, 7}, {37, 20, 5, 4}, {23, 22, 4, 3}}, "*cdef");
        // The crag is outlined before it joins the hill, so the line goes round the stones and not
        // round the whole cell.
        crag.Outline('b'), c.Draw(crag, 0, 0);
    }
    return c;
}

Canvas HalfCell(int side) {
    Canvas c(60, 45);
    c.Draw(Diamond(30,
                   [&](int x, int y) {
                       // Sides count clockwise from the top: upper, right, lower, left half.
                       const bool in = side == 0   ? y < 15
                                       : side == 1 ? x >= 30
                                       : side == 2 ? y >= 15
                                                   : x < 30;
                       return in ? 'a' : '.';
                   }),
           0, 15);
    return c;
}

namespace {
// Snow lies on every facet that looks up, and thick on the edge.
void SnowOn(Canvas& c) {
    // Depth is measured in this copy, since c is changed on the way and its snow would be read as
    // rock.
    const Canvas was = c;
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const char k = was.Get(x, y);
            if (k == '.') continue;
            // Counts the filled pixels from here upwards, this one included, and stops at 5: 1
            // means open sky right above.
            int deep = 1;
            while (deep < 5 && was.Get(x, y - deep) != '.') deep++;
            // The edge of snow is 2 to 4 pixels thick by column: x = 10 gives 2, x = 14 gives 4.
            // 'e', the lightest tone of the grey rocks, stands for a face that looks up and is
            // covered at any depth.
            if (deep < 3 + x % 5 / 2 || k == 'e') c.Set(x, y, '~');
            else if (deep < 5 || was.Get(x, y - 1) == 'e') c.Set(x, y, ']');
        }
}
}  // namespace

Sprite Mine(Make k, bool gold) {
    Canvas rock(60, 52);
    // Ore lies in rounded grey rock. Gold stands in crags of ochre, with crystals that no snow hides.
    if (gold)
        Boulders(rock,
                 {{31, 16, 9, 15},
                  {44, 20, 9, 14},
                  {17, 24, 9, 13},
                  {52, 29, 6, 9},
                  {9, 32, 7, 8},
                  {34, 28, 13, 11},
                  {45, 34, 9, 8},
                  {33, 41, 9, 7}},
                 "hiIJK");
    else
        Boulders(rock,
                 {{31, 21, 15, 11},
                  {45, 24, 12, 10},
                  {17, 26, 12, 10},
                  {9, 33, 8, 7},
                  {34, 29, 14, 10},
                  {46, 34, 9, 8},
                  {33, 41, 9, 7}},
                 "*bcde");
    // Snow needs the bare silhouette, so it comes before the outline, which would otherwise count
    // as the top pixel. The veins and the door follow later and stay free of it.
    if (k.snow) SnowOn(rock);
    rock.Outline(gold ? 'h' : 'b');
    Canvas vein(9, 9);
    vein.Draw(Pixels(gold ? "...g...\n..g43..\n4.4432.\n4343324\n3243243\n.233232\n..2211."
                          : ".......\n.......\n..wwv..\n.wRvvut\n.vvuutt\n..utts."),
              1, 1);
    // The vein sits one pixel in from the border of its canvas, which leaves room for this line.
    vein.Outline(gold ? 'h' : 's');
    // The highest vein moves with the rock: the tallest crag of gold rises well above the grey
    // boulders, so 3 replaces 11.
    for (auto [x, y] : {std::pair{27, gold ? 3 : 11}, {42, 14}, {34, 25}, {46, 29}, {9, 18}})
        rock.Draw(vein, x, y);
    // the way in, framed by beams
    const Canvas door = Pixels(
        "..kllk........\n.kllkkllk.....\n.lkkjhkkllk...\n.kjhhhhhkkllk.\n.kjhaaahhhkkl.\n."
        "kjhaaaaahhkk.\n"
        ".kjhaaaaaahkj.\n.kjhaaaaaahkj.\n.kjaaaaaaahkj.\n.kjaaaaaaahkj.\n.kjaaaaaaahkj.\n."
        "kjaaaaaaahkj.\n"
        "..jaaaaaaaakj.\n...eeaaaaaakj.\n.....eeaaaakj.\n.......eeaakj.\n.........eejj.");
    rock.Draw(door, 15, 24);
    Canvas all(60, 52);
    // The grass follows k.snow and not k.now: without snow it is that of spring. The slope is 45
    // high and starts at row 7, so it ends with the canvas.
    all.Draw(InSeason(SlopedGrass(0), k.snow ? Winter : Spring), 0, 7);
    all.Draw(Pixels("..eff...\n.effed..\neffeddc.\n.ddccc.."), 24, 43), all.Draw(rock, 0, 0);
    return {k.turned ? all.Mirrored() : all, Canvas(60, 52), 0, 22};
}

Sprite Rock(Make k) {
    std::vector<Clump> rocks{{33, 25, 14, 13}, {18, 35, 10, 8}, {43, 36, 9, 7}, {29, 40, 7, 5}};
    // The other look has stones of its own. Mirroring the first would move its lit side as well.
    if (k.turned) rocks = {{22, 30, 12, 11}, {41, 29, 11, 14}, {33, 39, 10, 7}, {13, 39, 6, 5}};
    Canvas c(60, 50);
    Boulders(c, rocks, "*bcde");
    // The tufts go in before the snow and the outline, and so get both, like the stones.
    c.Draw(InSeason(Pixels("CD.\nBCD\n.BC"), k.now), 22, 40);
    c.Draw(InSeason(Pixels("DC..\nCCDC"), k.now), 36, 42);
    if (k.snow) SnowOn(c);
    c.Outline('b');
    Sprite s{c, Canvas(60, 50), 0, 20};
    RoundShadow(s, 38, 39, 19, 7);
    return s;
}

Sprite Bushes(Make k) {
    // In the order spring, summer, autumn, winter, because k.now is the index.
    constexpr Ramp leaves[] = {LEAF, SUMMER_LEAF, "hijk12", SNOW_LEAF};
    std::vector<Clump> crowns{{40, 20, 8, 7}, {24, 22, 9, 8}, {33, 27, 9, 7},
                              {15, 29, 7, 6}, {46, 29, 8, 6}, {27, 33, 8, 5}};
    if (k.turned)
        crowns = {{30, 17, 9, 8}, {17, 25, 8, 7}, {42, 25, 9, 7}, {29, 27, 9, 7}, {37, 33, 7, 5}};
    Canvas c(60, 44);
    Crown(c, crowns, leaves[k.now]);
    c.Outline(k.now == Autumn ? 'h' : 'G');
    if (k.now == Spring || k.now == Autumn)
        for (auto [x, y] : {std::pair{22, 20}, {38, 18}, {33, 27}, {45, 28}, {16, 28}}) {
            // A flower is two pixels wide and is dropped when either would hang in the air; the
            // places are the same for both sets of crowns, which have different gaps.
            if (c.Get(x, y) == '.' || c.Get(x + 1, y) == '.') continue;
            c.Set(x, y, k.now == Spring ? '8' : 'z'), c.Set(x + 1, y, k.now == Spring ? 'g' : 'y');
        }
    Sprite s{c, Canvas(60, 44), 0, 14};
    RoundShadow(s, 35, 33, 21, 7);
    return s;
}

// Gives the bridge in two layers, the deck with the far rail and the near rail alone, so that
// something on the bridge can be drawn between them.
Bridge BridgeParts(Make k) {
    const Texture planks = [](Spot s) {
        // Boards are 4 wide with a dark joint as the fourth column, and one board in three is a
        // tone lighter: u = 1 gives 4, u = 5 gives 3, u = 7 gives 2.
        return Texel{WOOD, s.u % 4 == 3 ? 2 : 3 + (s.u / 4 % 3 == 0)};
    };
    auto rail = [](Model& m, double y) {
        for (double x : {1., 14., 27.}) {
            m.Box(x, y - 1, x + 2, y + 1, 0, 10, Plain(RED, 3), Plain(RED, 4));
            m.Box(x, y - 1, x + 2, y + 1, 10, 12, Plain(GOLD, 3), Plain(GOLD, 4));
        }
        // The bar and the deck run the full 30 of the cell, so bridges in a row join up.
        m.Box(0, y, 30, y + 1, 7, 9, Plain(RED, 3), Plain(RED, 4));
    };
    Model floor, near;
    floor.Box(0, 5, 30, 25, 0, 3, Plain(WOOD, 2), planks);
    rail(floor, 6), rail(near, 24);
    // Both layers need the same size, offset and turn, or the near rail would not sit on the deck.
    return {floor.Render(60, 42, 0, 12, {.reach = 0, .snow = k.snow, .turned = k.turned}),
            near.Render(60, 42, 0, 12, {.reach = 0, .snow = k.snow, .turned = k.turned})};
}

Sprite StoneLantern(Season now) {
    Model m;
    const Texture stone = Plain(STONE, 4);
    // A square block centred on the cell: a half of 4 spans 11 to 19. The heights are stacked by
    // hand, each block from where the last ends, so a change to one moves those above it.
    auto block = [&](double half, double z0, double z1, Texture side) {
        m.Box(15 - half, 15 - half, 15 + half, 15 + half, z0, z1, side, Plain(STONE, 5));
    };
    block(4, 0, 2, stone), block(1.5, 2, 8, stone), block(3, 8, 9, stone);
    // Paper fills the middle of each face, and a rim of one pixel stays stone.
    block(2.5, 9, 14, [](Spot s) {
        return s.u > 0 && s.u < s.w - 1 && s.v > 0 && s.v < s.h - 1 ? Texel{PAPER, 5}
                                                                    : Texel{STONE, 3};
    });
    m.Hip({10, 10, 20, 20, 15, .8, 1, stone, Plain(STONE, 3), nullptr});
    block(1, 18, 20, stone);
    return m.Render(60, 50, 0, 20, {.snow = now == Winter});
}

Sprite Well(Season now) {
    Model m;
    const Texture stone = [](Spot s) {
        // Courses are 3 high, the third row being mortar. Upright joints come every 5 and shift by
        // 2 from course to course: at u = 4 and 9 in the first, at 2 and 7 in the second.
        return Texel{STONE, (s.u + s.v / 3 * 2) % 5 == 4 || s.v % 3 == 2 ? 2 : 4};
    };
    m.Box(9, 9, 21, 21, 0, 8, stone, [](Spot s) {
        // The top is 12 x 12, so this leaves a rim 2 wide round the water.
        const bool in = s.u > 1 && s.v > 1 && s.u < 10 && s.v < 10;
        return in ? Texel{WATER, 1 + (s.u + s.v > 13)} : Texel{STONE, 5};
    });
    // The posts stand on the rim, at height 8.
    for (double x : {9., 19.}) m.Box(x, 14, x + 2, 16, 8, 21, Plain(WOOD, 3), Plain(WOOD, 4));
    m.Box(9, 14.5, 21, 15.5, 18, 19, Plain(WOOD, 2), Plain(WOOD, 4));
    m.GableX({6, 9, 24, 21, 21, .7, 1, Shingles(), Plain(WOOD, 3), nullptr, 2, Plain(WOOD, 5)});
    m.Stamp(Prop("barrel").Cut(1, 2, 8, 6), {22, 22, 0});
    return m.Render(60, 50, 0, 20, {.snow = now == Winter});
}

// In winter peonies flower under little hats of straw.
Canvas FlowerBed(Season now) {
    const bool snow = now == Winter;
    Canvas c(60, 36);
    c.Draw(Diamond(30,
                   [&](int x, int y) {
                       // A distance that grows from the middle to the edge of the diamond, doubled
                       // because the middle lies between pixels. On row 14, x = 4 gives 53 and is
                       // clear, x = 5 gives 51, the border, and x = 7 gives 47, its inner edge.
                       const int d = std::abs(2 * x - 59) + 2 * std::abs(2 * y - 29);
                       return d > 52            ? '.'
                              : d > 48          ? (y < 15 ? 'f' : 'c')
                              : d > 44          ? 'e'
                              : snow            ? ((x / 3 + y) % 4 ? ']' : '~')
                              : (x / 2 + y) % 3 ? 'C'
                                                : 'B';
                   }),
           0, 6);
    // Three beds in one, from the far corner to the near one
    constexpr const char* colours[3][3] = {
        {"789", "234", "W8g"}, {"TUw", "y0g", "234"}, {"yz0", "123", "VW8"}};
    const Canvas bloom = Pixels(".33..\n3443C\n2332C\nB22BC\n.BBB."),
                 hat =
                     Pixels("...~~...\n..~~~]..\n..rqqo..\n.rqqpoo.\n.rqhhpo.\nrqhz8hpo\nqphyzhoo");
    // The hats are wider than the flowers, so winter has 3 x 3 plants and other seasons 4 x 4.
    const int rows = snow ? 3 : 4;
    for (int row = 0; row < rows; row++)
        for (int i = 0; i < rows; i++) {
            // The plants share a square from 5.2 to 26 on the cell, whatever their number, and
            // stand in the middle of their shares.
            const double step = 20.8 / rows, x = 5.2 + (i + .5) * step, y = 5.2 + (row + .5) * step;
            // The colours have no row for winter, so the snow test must come before they are read.
            // Four rows fall on three beds as 0, 0, 1, 2: the far bed gets two of them.
            const Canvas& plant =
                snow ? hat : bloom.Swapped(Tones("234", colours[now][row * 3 / 4]));
            // Turns cell into screen and sets the plant by its foot. The first flower, at 7.8 and
            // 7.8, has its foot at (30, 15) and is drawn from (28, 10). The loops go from far to
            // near, so nearer plants cover those behind.
            c.Draw(plant, int(30 + x - y) - plant.w / 2, int((x + y) / 2) + 8 - plant.h);
        }
    return c;
}

// Seen from the side of its skin, with two commas for a crest and its studs in a ring.
Canvas GreatDrum() {
    constexpr double TURN = 6.28318530718;
    Canvas drum(24, 23);
    for (int y = 0; y < 20; y++)
        for (int x = 0; x < 24; x++) {
            const double a = x + .5 - 14, b = y + .5 - 9.5, r = std::hypot(a, b);
            // The barrel is a circle of the same radius 5 pixels to the left; what the skin covers
            // is painted over further down.
            if (std::hypot(x + .5 - 9, b) < 9.5) drum.Set(x, y, b < -5 ? 'z' : b > 4 ? 'x' : 'y');
            if (r > 9.5) continue;
            // A full turn is added because atan2 gives negative angles, and fmod would keep the
            // sign.
            const double angle = std::atan2(b, a) + TURN;
            bool comma = false;
            for (const double at : {.6, .6 + TURN / 2}) {
                const double along = std::fmod(angle - at + TURN, TURN);
                // The head of a comma is a disc 3 pixels from the centre.
                comma |= std::hypot(a - 3 * std::cos(at), b - 3 * std::sin(at)) < 2.6;
                // Its tail follows a circle of radius 5 for 2.5 radians and thins out from 1.1 to
                // under .5 on either side.
                comma |= along < 2.5 && std::abs(r - 5) < 1.1 - along * .25;
            }
            // Twelve studs, each 12 degrees wide in its share of 30.
            const bool stud = std::fmod(angle, TURN / 12) < TURN / 30 && r < 9;
            drum.Set(x, y, r > 7.8 ? (stud ? '3' : 'x') : comma ? 'a' : a + b > 6 ? 'f' : 'g');
        }
    drum.Rect(6, 19, 3, 4, 'j'), drum.Rect(16, 19, 3, 4, 'j'), drum.Outline('h');
    return drum;
}

Sprite DrumStage(int frame, bool snow) {
    constexpr Ramp dyes[] = {RED, INDIGO, LEAF, PURPLE};
    // Frames go in pairs, 0 to 7: the half picks the dye, and the odd frame of a pair shows the
    // struck drum.
    const Ramp dye = dyes[frame / 2];
    const Texture cloth = [dye](Spot s) {
        return s.v > 6 ? Texel{WOOD, 3} : s.u / 4 % 2 ? Texel{dye, 3} : Texel{PLASTER, 5};
    };
    Model m;
    m.Box(2, 2, 28, 28, 0, 10, cloth, [](Spot s) { return Texel{WOOD, s.v % 4 == 3 ? 2 : 3}; });
    for (double x : {3., 25.}) m.Box(x, 3, x + 2, 5, 10, 22, Plain(RED, 3), Plain(RED, 4));
    m.Box(3, 3, 27, 4, 20, 22, Plain(RED, 3), Plain(RED, 4));
    // GreatDrum paints its barrel and rim in x, y and z just to be replaced here by three tones of
    // the dye.
    Canvas drum = GreatDrum().Swapped(std::string{'x', dye[1], 'y', dye[2], 'z', dye[3]});
    if (frame % 2) drum = drum.Swapped("gffe");  // the skin trembles
    // 10 is the top of the stage, where the drum stands.
    m.Stamp(drum, {8, 18, 10});
    return m.Render(60, 50, 0, 20, {.snow = snow});
}

Sprite Mortar(Season now) {
    Model m;
    m.Box(11, 11, 19, 19, 0, 3, Plain(WOOD, 2), Plain(WOOD, 3));
    m.Box(
        12, 12, 18, 18, 3, 12,
        [](Spot s) {  // red paper with a burst on it
            constexpr const char* BURST[] = {"..4..", "4.4.4", ".4g4.", "4.4.4", "..4.."};
            const int u = s.u, v = s.v - 2;
            // The range is tested before the table is read; v is negative on the first two rows,
            // and the face is one pixel wider than the burst.
            const bool lit = u < 5 && v >= 0 && v < 5 && BURST[v][u] != '.';
            return lit ? Texel{GOLD, 4} : s.v == 0 || s.v == 8 ? Texel{GOLD, 3} : Texel{RED, 3};
        },
        [](Spot s) {
            return s.u > 0 && s.v > 0 && s.u < 5 && s.v < 5 ? Texel{DARK_WOOD, 0}
                                                            : Texel{"aabcde", 4};
        });
    m.Stamp(Prop("balls"), {8, 24, 0});
    return m.Render(60, 44, 0, 14, {.snow = now == Winter});
}

Sprite BuildingSite(int stage) {
    Model m;
    const Texture pole = Plain(STRAW, 3), light = Plain(STRAW, 5);
    // Stage 0 has low pegs with a line round them, later stages have poles of 22 with two rings of
    // beams.
    const double high = stage ? 22 : 9;
    auto post = [&](double x, double y) { m.Box(x, y, x + 2, y + 2, 0, high, pole, light); };
    post(3, 3), post(25, 3), post(3, 25), post(25, 25);
    auto beams = [&](double z, Texture a, Texture b) {
        // The beams are 1 thick and run through the middle of posts that are 2 thick.
        m.Box(3, 3.5, 27, 4.5, z, z + 1, a, b), m.Box(3.5, 3, 4.5, 27, z, z + 1, a, b);
        m.Box(3, 25.5, 27, 26.5, z, z + 1, a, b), m.Box(25.5, 3, 26.5, 27, z, z + 1, a, b);
    };
    if (!stage) beams(7, Plain(PLASTER, 4), Plain(PLASTER, 5));
    else beams(10, pole, light), beams(20, pole, light);
    if (stage == 2) {
        const Texture mat = [](Spot s) {
            // A dark line after four rows of straw, and a weave that shifts by one from band to
            // band.
            return Texel{STRAW, s.v % 5 == 4 ? 2 : (s.u + s.v / 5) % 3 ? 4 : 3};
        };
        m.WallY(6, 24, 27, 2, 19, mat), m.WallX(27, 12, 25, 6, 20, mat);
    }
    return m.Render(60, 50, 0, 20, {.reach = 0});
}

Canvas Chest(bool open) {
    // Both pictures have 12 rows, the closed one with two empty rows on top, so the chest keeps
    // its place when the lid opens.
    Canvas c(60, 40), box = Pixels(open ? "...kkkkkkkk...\n..kllllllllk..\n.kl22l22l22lk.\n."
                                          "khhhhhhhhhhk.\n.h3443434433h.\nh344434443443h\n"
                                          "hhhhhhhhhhhhhh\nkkk2kkk3kk2kkj\nkkk2kkk3kk2kkj\njjj2jjjj"
                                          "jj2jjj\njjj1jjjjjj1jjj\n.jj1jjjjjj1jj."
                                        : "..............\n..............\n..kkkkkkkkkk..\n."
                                          "kll2llll2llk.\nkllk2kkkk2kklj\nkkkk2kkkk2kkkj\n"
                                          "hhhh1h33h1hhhh\nkkkk2k34k2kkkj\nkkkk2kkkk2kkkj\njjjj2jjj"
                                          "j2jjjj\njjjj1jjjj1jjjj\n.jjj1jjjj1jjj.");
    Canvas framed(16, 14);
    framed.Draw(box, 1, 1), framed.Outline('h');
    c.Draw(framed, 22, 17);
    return c;
}

// A clump of canes; `grown` from 1, shoots, to 3. Felled, only their hollow feet are left.
Sprite Bamboo(Season now, int grown) {
    struct Cane {
        int x, foot, high, lean;
    };
    // From back to front: the foot of each cane is lower on the screen than the last, and later
    // canes are painted over earlier ones.
    constexpr Cane CANES[] = {{36, 45, 38, 4}, {21, 48, 35, -4}, {31, 52, 46, 0}};
    // Pairs of old and new colours again; spring has none and keeps the spray as drawn.
    const Canvas spray = Pixels(
                             "....FFEE.....\n..FFEEEEEEE..\n.EEEDEEDDEEDD\nEED.EDDC.DDCC\nD..EDC."
                             "DC..CC\n...DC...C...C")
                             .Swapped(now == Winter   ? "F~E~"
                                      : now == Autumn ? "F4EF"
                                      : now == Summer ? "FEEDDC"
                                                      : "");
    Canvas c(60, 64);
    for (const Cane& k : CANES) {
        Canvas cane(60, 64), leaves(60, 64);
        // The height is full, half, 7 for shoots or 4 for a felled cane.
        const int high = grown == 3 ? k.high : grown == 2 ? k.high / 2 : 4 + grown * 3;
        // The bend grows with the square of the height: the first cane leans 1 pixel at 19 and 4
        // at 38. It is measured against the full height, so a half-grown cane follows the same
        // curve.
        auto x = [&](int up) { return k.x + k.lean * up * up / (k.high * k.high); };
        for (int up = 0; up < high; up++)
            cane.Draw(Pixels(grown == 1                     ? (up > 4   ? ".D"
                                                               : up % 2 ? "lkj"
                                                                        : "kji")
                             : grown == 0 && up == high - 1 ? "mjm"
                             : up % 7 == 6                  ? "gFD"
                             : up % 7 == 5                  ? "BBA"
                                                            : "EDC"),
                      x(up) - 1, k.foot - up);
        // Sprays go from the tip down by 6 in the top third, the first centred and the others on
        // alternate sides. The tallest cane gets them at 46, 40 and 34.
        for (int up = high, side = k.lean > 0 ? 1 : -1; grown > 1 && up > high * 2 / 3;
             up -= 6, side = -side)
            leaves.Draw(spray, x(up) - 6 + (up == high ? 0 : side * 6), k.foot - up - 3, side < 0);
        // Each cane and its leaves are outlined apart, so they stand out against the canes behind
        // them.
        cane.Outline('A'), leaves.Outline('A');
        c.Draw(cane, 0, 0), c.Draw(leaves, 0, 0);
    }
    Sprite s{c, Canvas(60, 64), 0, 34};
    if (grown > 1) RoundShadow(s, 34, 50, 6 * grown, 2.4 * grown);
    return s;
}

Canvas Stump(Season now) {
    Canvas c(60, 64);
    // The stump is centred on x = 30 and ends at row 51, where YoungTree has the foot of its
    // trunk; both use a canvas of 60 x 64.
    c.Draw(
        Pixels(
            "...hhhhhh...\n..hmlllllh..\n.hmlkkkllmh.\n.hmlkmlkllh.\n.hkmllllmkh.\n.hjkkllkkjh.\n"
            "hkjkjjkjjkjh\nhkjjkjjkjjjh\n.hhjhhhhjhh."),
        24, 43);
    if (now == Winter)
        c.Rect(27, 44, 6, 1, '~'), c.Rect(26, 45, 8, 2, '['), c.Rect(26, 46, 8, 1, '~');
    return c;
}

Sprite YoungTree(Season now, int age) {
    constexpr Ramp leaves[] = {LEAF, SUMMER_LEAF, GINKGO, SNOW_LEAF};
    Canvas wood(60, 64), crowns(60, 64);
    // Age 1 is the sapling; any other value gives the bigger tree.
    if (age == 1) {
        Limb(wood, 30, 50, 30, 41, 2, 1);
        Crown(crowns, {{27, 43, 4, 3}, {33, 41, 4, 3}, {30, 38, 4, 4}}, leaves[now]);
    } else {
        Limb(wood, 30, 50, 30, 47, 6, 4), Limb(wood, 30, 47, 30, 36, 4, 3);
        Crown(crowns,
              {{37, 32, 6, 5, -1},
               {23, 32, 6, 5},
               {30, 35, 6, 4, -1},
               {30, 23, 7, 6},
               {35, 27, 6, 5},
               {25, 27, 6, 5}},
              leaves[now]);
    }
    // Wood and leaves have canvases of their own because their outlines differ in colour; the
    // crowns then cover the top of the trunk.
    wood.Outline('h'), crowns.Outline(now == Autumn ? 'h' : 'G');
    wood.Draw(crowns, 0, 0);
    Sprite s{wood, Canvas(60, 64), 0, 34};
    const double rx = age == 1 ? 6 : 10;
    RoundShadow(s, 33, 51, rx, rx / 2.4);
    return s;
}

}  // namespace art
