/*
 * Draws the people of the village scenes, one canvas for each frame number. The priest, the
 * drummer and the fireworks maker each keep a costume and a table of hand positions; the frame
 * picks a row, Standing makes a pose of it, and Act puts clothes, head, tool and fist together.
 * Villagers are built straight from an outfit and a head, the swimmer from two pixel maps. Frame
 * numbers are not checked, so callers must stay within the tables.
 */
#include "actors.h"

#include <string>

#include "war.h"

namespace art {
namespace {
struct Costume {
    Look head;
    Armour top;
    Legwear legs;
};

// Only the first point sinks with low, so a figure bows while the second stays: low 3 gives -9 and
// -6.
constexpr Pose Standing(P lead, P other, int low = 0) {
    return {{0, -12 + low}, {0, -6}, lead, other, false, {"stand", -3, 0}, {"stand", 2, 0}};
}

// A figure with something in its leading hand; the head sits 2 pixels lower than in war.
Canvas Act(const Costume& who, const Pose& p, P head, const char* tool = "", int degrees = 0) {
    // The order is the overlap: the head covers the clothes, the tool covers both, and the fist
    // comes last to close over the grip.
    Canvas c = Clothed(who.top, who.legs, p);
    c.Draw(HeadOf(who.head, DownRight), head.x, head.y);
    if (*tool) {
        const Map& m = WarMaps()[std::string("tool.") + tool];
        // The grip is turned into the middle of a 64 pixel square, hence the 32 taken off below. A
        // hand at {8,-14} is pixel (24,16), so the square is drawn at (-8,-16).
        Canvas turned = Turned(m.pic, {-m.x, -m.y}, degrees, 64);
        turned.Outline('a');
        c.Draw(turned, 16 + p.lead.x - 32, 30 + p.lead.y - 32);
    }
    c.Draw(Fist(), 16 + p.lead.x - 1, 30 + p.lead.y - 1);
    return c;
}
}  // namespace

Canvas Villager(const Look& head, const Look& clothes, bool onTheLeft) {
    const Facing f = onTheLeft ? DownRight : DownLeft;
    Canvas c = Outfit(clothes, f, 1);
    c.Draw(HeadOf(head, f), 0, 0);
    return c;
}

Canvas Priest(int f) {
    static const Costume who{{.face = "kind", .hair = "short", .hat = "court"},
                             {.chest = "coat",
                              .skirt = "sash",
                              .shoulder = "wide",
                              .plate = "defg",
                              .trim = "OPQ",
                              .sleeve = "efg",
                              .guard = "XYZ"},
                             {.cut = "hakama", .cloth = "NOP"}};
    // Bow and end are answered here because the table has rows for frames 0 to 5 only.
    if (f == 6) return Act(who, Standing({7, -5}, {5, -5}, 3), {3, 3}, "wand", 30);
    if (f == 7) return Act(who, Standing({8, -8}, {5, -6}), {0, 0}, "wand", 90);
    // Hand x, hand y, angle of the wand. The last two rows repeat the third and second, so the
    // swing returns the way it came.
    constexpr int swing[][3] = {{8, -14, 110}, {9, -15, 80},  {11, -13, 45},
                                {12, -11, 20}, {11, -13, 45}, {9, -15, 80}};
    const int* s = swing[f];
    // In frame 3, the lowest point of the swing, the head goes one pixel forward.
    return Act(who, Standing({s[0], s[1]}, {5, -7}), {f == 3, 0}, "wand", s[2]);
}

Canvas Drummer(int f) {
    static const Costume who{
        {.face = "merry", .hair = "short", .hat = "", .more = "band", .accent = "fg"},
        {.chest = "coat",
         .skirt = "sash",
         .shoulder = "",
         .plate = "xyz0",
         .trim = "efg",
         .sleeve = "XYZ",
         .guard = "XYZ"},
        {.cut = "slim", .cloth = "def", .guard = "efg"}};
    // Leading hand, angle of the stick, other hand. The figure is composed looking right and
    // mirrored at the end.
    constexpr int move[][5] = {{9, -17, 60, 5, -14},
                               {12, -10, -10, 8, -17},
                               {10, -19, 90, -9, -18},
                               {8, -21, 150, -10, -12},
                               {11, -20, 60, -11, -20}};
    const int* m = move[f];
    return Act(who, Standing({m[0], m[1]}, {m[3], m[4]}), {f == 1, f == 1}, "stick", m[2])
        .Mirrored();
}

Canvas Pyrotechnist(int f) {
    static const Costume who{Heads()[21],
                             {.chest = "coat",
                              .skirt = "sash",
                              .shoulder = "wide",
                              .plate = "hijk",
                              .trim = "234",
                              .sleeve = "hij",
                              .guard = "XYZ"},
                             {.cut = "slim", .cloth = "*bc", .guard = "efg"}};
    constexpr int move[][4] = {
        {8, -6, -6, -5}, {12, -15, 4, -7}, {8, -15, -8, -15}, {10, -21, -10, -21}};
    const int* m = move[f];
    Canvas c = Act(who, Standing({m[0], m[1]}, {m[2], m[3]}), {0, f == 2 ? -1 : 0});
    // Act draws the head after the arms, so the fists are set again on top of it.
    if (f == 2) c.Draw(Fist(), 6, 14), c.Draw(Fist(), 23, 14);  // over the ears
    return c.Mirrored();
}

Canvas Swimmer(int f) {
    return Pixels(f ? "................\n.....aaaaa......\n....abbccca.....\n....aYaZZZa..aa.\n.aa."
                      "aZaZaZa.aZYa\naYZaaZZZZZaaZYa.\n.aYZZaaaaaZZYa..\nRR~RRRR~~RRRR~RR\n.~"
                      "RRRQRRRRRQRR~.\n..QQ..QQQ..QQ..."
                    : ".....aaaaa......\n....abbccca.....\n....aYaZZZa.....\n....aZaZaZa.....\n.aa."
                      "aZZZZZa..aa.\naZYa.aaaaa..aYZa\n.aYZRRRRRRRZYa..\nR~RRRR~~RRRRR~RR\n."
                      "RRQRRRRRQRRRR~.\n...QQ..QQ..QQ...");
}

}  // namespace art
