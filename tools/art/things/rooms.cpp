// Indoor scenes of the event windows, and the people who cheer in them.
#include <cmath>

#include "../kit/foliage.h"
#include "events.h"
#include "portraits.h"
#include "scenery.h"
#include "war.h"

namespace art {
namespace {
// Seams run together towards the top middle, as the divisor grows with each row: in the hall the
// first seam beside the middle is 33 px away at the top and 64 at the bottom. The 600 keeps the
// value positive left of the middle, where % would give negative rests.
void Mats(Canvas& c, int top) {
    for (int y = top; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const int seam = (x - c.w / 2) * 24 / (y - top + 26);
            c.Set(x, y,
                  (seam + 600) % 30 == 0    ? 'B'
                  : y == top                ? 'h'
                  : (seam + 600) % 30 == 1  ? 'E'
                  : y % 3 == 0 && x % 4 < 2 ? 'E'
                                            : 'F');
        }
}

void Screens(Canvas& c, int x0, int x1, int y, int h) {  // paper doors
    // Doors are whole, 30 px each, so a width that is no multiple of 30 runs past x1; the hall's
    // 180 gives six.
    for (int x = x0; x < x1; x += 30) {
        c.Rect(x, y, 30, h, '&'), c.Rect(x, y + h - 9, 30, 9, 'k');
        for (int i = x + 7; i < x + 29; i += 7) c.Rect(i, y, 1, h - 9, 'l');
        for (int j = y + 8; j < y + h - 9; j += 8) c.Rect(x, j, 30, 1, 'l');
        // Last, to cover the ends of the bars.
        c.Frame(x, y, 30, h, 'i');
    }
}

void Beam(Canvas& c, int h) {
    c.Rect(0, 0, c.w, h, 'i'), c.Rect(0, 0, c.w, 1, 'k'), c.Rect(0, h - 1, c.w, 1, 'h');
}

// A folding screen of gold leaf with an old pine.
void GoldScreen(Canvas& c, int x, int y, int w, int h) {
    const int fold = w / 4;
    Canvas g(w, h, '3');
    for (int j = 0; j < h; j += 9)
        for (int i = 0; i < w; i += 9) g.Rect(i, j, 8, 8, (i / 9 + j / 9) % 2 ? '3' : '4');
    // The places scale with the screen, but the sizes are fixed in pixels, so a much smaller
    // screen would fill up with cloud.
    Billow(g,
           {{w * .78, h * .16, 16, 5},
            {w * .94, h * .2, 12, 6},
            {w * .08, h * .84, 14, 6},
            {w * .2, h * .94, 14, 5},
            {w * .7, h * .86, 15, 5},
            {w * .84, h * .94, 16, 6}},
           "q4r");  // clouds of gold dust
    Canvas wood(w, h), leaves(w, h);
    Limb(wood, w * .3, h, w * .38, h * .55, 6, 4, "hijjkk"),
        Limb(wood, w * .38, h * .57, w * .6, h * .3, 4, 2, "hijjkk");
    Limb(wood, w * .36, h * .6, w * .16, h * .42, 3, 2, "hijjkk");
    Cushions(leaves,
             {{w * .16, h * .38, 12, 6},
              {w * .42, h * .46, 12, 6},
              {w * .64, h * .28, 14, 7},
              {w * .36, h * .2, 12, 6},
              {w * .84, h * .5, 10, 5}},
             ramp::PINE);
    wood.Outline('h'), leaves.Outline('G'), g.Draw(wood, 0, 0), g.Draw(leaves, 0, 0);
    // Four panels, five lines; the last would fall at w, one past the edge, and is pulled back.
    for (int i = 0; i <= 4; i++) g.Rect(std::min(w - 1, i * fold), 0, 1, h, i % 2 ? '1' : '2');
    g.Frame(0, 0, w, h, 'h'), g.Rect(0, 0, w, 1, 'y');
    c.Draw(g, x, y);
}

void Lantern(Canvas& c, int x, int y) {
    // The cord takes the six rows above y: at 14 it starts at row 8, right under the hall's beam.
    c.Rect(x + 4, y - 6, 1, 6, 'h');
    c.Draw(Pixels("..aaaaa..\n.a@@!!0a.\na@@@!!!0a\nazzzzzzya\na@@@!!!0a\na@@@!!!0a\nazzzzzzya\na@@"
                  "@!!!0a\n.a@@!!0a.\n..aaaaa..\n....z....\n....z...."),
           x, y);
}

// Rice wine in straw, the gift of every merchant.
void Barrels(Canvas& c, int x, int foot) {
    constexpr const char* marks[] = {".zz.\nz..z\nz..z\n.zz.", "T..T\n.TT.\n.TT.\nT..T",
                                     "..z.\n.zzz\nzzz.\n.z.."};
    int i = 0;
    // Two barrels stand on the floor and the third sits across them, drawn last. Each takes the
    // next mark, so both lists need the same length.
    for (auto [dx, up] : {std::pair{0, 0}, {14, 0}, {7, 12}}) {
        Canvas b(16, 15);
        for (int v = 1; v < 14; v++)
            for (int u = 1; u < 15; u++)
                if ((v > 1 && v < 13) || (u > 2 && u < 13))
                    b.Set(u, v,
                          v == 3 || v == 11 ? (u % 2 ? 'o' : 'n')
                          : u < 4           ? 'g'
                          : u < 11          ? 'r'
                                            : 'q');
        b.Draw(Pixels(marks[i++]), 6, 5), b.Outline('a'), c.Draw(b, x + dx, foot - 14 - up);
    }
}

// Cherry and pine in a jar.
void Flowers(Canvas& c, int x, int foot) {
    Canvas p(34, 44);
    Limb(p, 17, 32, 9, 12, 3, 2), Limb(p, 17, 32, 25, 9, 3, 2), Limb(p, 17, 30, 17, 16, 2, 2);
    Crown(p, {{8, 11, 7, 5}, {25, 8, 7, 5}, {16, 15, 6, 5}}, ramp::BLOSSOM);
    Cushions(p, {{9, 24, 6, 3}, {25, 22, 6, 3}}, ramp::PINE);
    for (int y = 30; y < 42; y++) {
        // Two rows of lip, then a belly by the sine: 9 px wide at row 32, 13 from row 34 to 38,
        // and 9 again at the foot. The jar comes after the stems and hides their ends.
        const int half = y < 32 ? 4 : 3 + int(4 * std::sin((y - 30) * .26));
        for (int u = -half; u <= half; u++)
            p.Set(17 + u, y, u < -half + 2 ? 'P' : u < half - 1 ? 'O' : 'N');
    }
    p.Rect(12, 35, 10, 1, 'Q'), p.Outline('a'), c.Draw(p, x, foot - 42);
}
}  // namespace

Canvas FestiveHall() {
    Canvas c(180, 80, 'q');
    Screens(c, 0, 180, 8, 46), Beam(c, 8);
    GoldScreen(c, 34, 14, 112, 42);
    // The mats start at row 54 and cover the two lowest rows of the gold screen, so it seems to
    // stand behind their edge.
    Mats(c, 54);
    // One pixel wider on each side with every row, from 88 px at the top to 134 at the bottom.
    for (int y = 56; y < 80; y++) {  // the carpet
        const int half = 44 + (y - 56);
        c.Rect(90 - half, y, 2 * half, 1, 'z'), c.Rect(90 - half, y, 3, 1, '3'),
            c.Rect(87 + half, y, 3, 1, '3');
    }
    c.Rect(46, 56, 88, 1, 'y');
    const Canvas flower = Pixels("..0..\n.0y0.\n0y3y0\n.0y0.\n..0..");
    // The flowers stand 13, 16 and 18 px apart from row to row, to spread as the carpet does. The
    // outer ones reach the fringe.
    for (int i = -3; i <= 3; i++)
        c.Draw(flower, 88 + i * 13, 59), c.Draw(flower, 88 + i * 16 + 8, 68),
            c.Draw(flower.Cut(0, 0, 5, 3), 88 + i * 18, 77);
    for (int y = 57; y < 80; y++)  // its fringe lies over the mats again
        c.Rect(90 - 44 - (y - 56), y, 3, 1, '3'), c.Rect(87 + 44 + y - 56, y, 3, 1, '3'),
            c.Rect(90 - 41 - (y - 56), y, 1, 1, 'y'), c.Rect(86 + 44 + y - 56, y, 1, 1, 'y');
    Barrels(c, 21, 64), Flowers(c, 128, 65);
    for (int x : {8, 162}) Lantern(c, x, 14);
    for (int x = 0; x < 180; x += 12)
        c.Draw(Pixels("zzzzzzggggg\n.zzzzzgggg.\n..zzzzggg..\n...zzzgg...\n.....zg...."), x, 8);
    return c;
}

namespace {
/// The boy or the woman with their hands there; without the `beat` they bend their knees.
Canvas Gesturing(bool woman, P lead, P other, int beat, const char* face) {
    // Hands count from the feet, as in POSES. Without the beat both legs bend, and the head below
    // goes down 1 px with them.
    const Pose pose{{0, -12},
                    {0, -6},
                    lead,
                    other,
                    false,
                    {beat ? "stand" : "bent", -3, 0},
                    {beat ? "stand" : "bent", 2, 0}};
    const Armour top{.chest = "coat",
                     .skirt = "sash",
                     .shoulder = "wide",
                     .plate = woman ? "6789" : "STUv",
                     .trim = woman ? "234" : "efg",
                     .crest = "3",
                     .sleeve = woman ? "678" : "STU",
                     .guard = "XYZ"};
    Canvas c = Clothed(
        top, {.cut = woman ? "hakama" : "slim", .cloth = woman ? "678" : "bcd", .guard = "efg"},
        pose);
    // Only the head comes from the Look; the clothes are those spelt out above.
    Look head = woman ? MERCHANT : BOY;
    head.face = face;
    c.Draw(HeadOf(head, woman ? DownLeft : DownRight), 0, beat ? 0 : 1);
    // The feet are at 16, 30 of the cell. Fists come after the head, so a raised hand lies over
    // it.
    c.Draw(Fist(), 16 + pose.lead.x - 1, 30 + pose.lead.y - 1),
        c.Draw(Fist(), 16 + pose.other.x - 1, 30 + pose.other.y - 1);
    Canvas r(22, 30);
    // Cuts the cell to its columns 5 to 26; on the beat the whole figure lifts 1 px.
    r.Draw(c, -5, beat ? -1 : 0);
    return r;
}
}  // namespace

Canvas HappyPerson(bool woman, int frame) {
    // Four frames with bent knees and hands at -17, then four upright with hands at -21 and 1 px
    // closer in.
    const int beat = frame / 4 % 2;
    return Gesturing(woman, {10 - beat, beat ? -21 : -17}, {-10 + beat, beat ? -21 : -17}, beat,
                     "merry");
}

Canvas TalkingPerson(bool woman, int frame) {
    const int side = woman ? -1 : 1;  // where the face looks
    // The hand on the side of the face does the talking. It rises at frame 4 and stays up for any
    // later frame, while the face changes every two.
    const P raised{9 * side, frame < 4 ? -9 : -12}, resting{-6 * side, -6};
    return Gesturing(woman, woman ? resting : raised, woman ? raised : resting, 1,
                     frame / 2 % 2 ? "merry" : "kind");
}

Canvas ClappingPerson(bool woman, int frame) {
    // Two frames with the hands together, two apart.
    const int apart = frame / 2 % 2;
    return Gesturing(woman, {apart ? 8 : 1, -8}, {apart ? -8 : -2, -8}, 1, "merry");
}

Canvas HangingScroll(int frame) {
    if (frame == 3) {
        Canvas c(8, 66, 'g');
        for (int y = 34; y < 62; y++)  // golden mist, on which the new thing stands
            for (int x = 0; x < 8; x++) {
                // Tone counts quarters of a colour, so each lasts eight rows: '&' starts at row
                // 38. In row 37 the rest lets two of every four columns take it already, which
                // softens the edge.
                const int tone = (y - 30) * 4 / 8, next = (y - 30) * 4 % 8 / 2;
                c.Set(x, y, "g&%=r"[std::min(4, (tone + (next > (x * 3 + y * 2) % 4)) / 4)]);
            }
        c.Rect(0, 0, 8, 1, 'a'), c.Rect(0, 1, 8, 5, 'T'), c.Rect(0, 1, 8, 1, 'U'),
            c.Rect(0, 6, 8, 1, '3');
        c.Rect(0, 61, 8, 1, '3'), c.Rect(0, 62, 8, 3, 'T'), c.Rect(0, 64, 8, 1, 'S'),
            c.Rect(0, 65, 8, 1, 'a');
        c.Rect(2, 3, 2, 1, '3'), c.Set(6, 3, 'U'), c.Rect(2, 63, 2, 1, '3');
        return c;
    }
    // Frame 0 is 16 px wide with a band round the middle; other frames but 3 share one 8 px
    // drawing. A pixel is left free on each side for the outline.
    Canvas c(frame ? 8 : 16, 72);
    const int w = c.w - 2;
    c.Rect(1, 5, w, 62, frame ? 'k' : 'g');
    if (frame) c.Rect(2, 5, 1, 62, 'm'), c.Rect(3, 5, 1, 62, 'l'), c.Rect(w, 5, 1, 62, 'j');
    else
        c.Rect(1, 5, 4, 62, '~'), c.Rect(10, 5, 3, 62, 'f'), c.Rect(13, 5, 2, 62, 'e'),
            c.Rect(1, 32, 14, 5, 'z'), c.Rect(1, 32, 14, 1, '0');
    for (int y : {1, 67})
        c.Rect(2, y, w - 2, 4, 'z'), c.Rect(2, y, 1, 4, '0'), c.Rect(w - 1, y, 1, 4, 'y');
    for (int y : {6, 65}) c.Rect(1, y, w, 1, '3');
    c.Outline('a');
    return c;
}

}  // namespace art
