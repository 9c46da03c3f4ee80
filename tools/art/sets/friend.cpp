// Screens about friends elsewhere, and the strip behind a list of other games.
#include <algorithm>

#include "../kit/digits.h"
#include "../kit/lettering.h"
#include "../kit/sets.h"
#include "../things/effects.h"
#include "../things/events.h"
#include "../things/framework.h"
#include "../things/hud.h"
#include "../things/people.h"
#include "../things/scenery.h"
#include "../things/ui.h"

namespace art {
namespace {
// Draws c at x, y on an empty canvas of w by h and then rims it. A rim of '.' means no outline, as
// the people in FRIENDS ask for. Whatever of c falls outside w by h is lost, so x, y and the size
// have to be chosen together.
Canvas Framed(const Canvas& c, int w, int h, int x, int y, char rim) {
    Canvas r(w, h);
    r.Draw(c, x, y);
    if (rim != '.') r.Outline(rim, true);
    return r;
}

// The frame comes after the two lines, so it covers their ends at the left and right edges. The
// word is centred with whole numbers: when the space left over is odd, the spare pixel falls to
// the right or below. The word is drawn last and would run over the frame if it were as large as
// the plate.
Canvas Plate(int w, int h, const Canvas& word) {
    Canvas c(w, h, 'y');
    c.Rect(0, 1, w, 1, '0'), c.Rect(0, h - 2, w, 1, 'x'), c.Frame(0, 0, w, h, 'a');
    c.Draw(word, (w - word.w) / 2, (h - word.h) / 2);
    return c;
}

// Frames 0, 1 and 2 take entries 1, 6 and 11 of both tables, so each needs at least twelve. Frame
// 1 looks down left, the others down right; outfit and head must be asked for the same direction.
// The head is drawn second and lies over the collar.
Canvas Person(int frame) {
    const Look& l = Heads()[size_t(frame * 5 + 1)];
    Canvas c = Outfit(Outfits()[size_t(frame * 5 + 1)], frame == 1 ? DownLeft : DownRight, 1);
    c.Draw(HeadOf(l, frame == 1 ? DownLeft : DownRight), 0, 0);
    return c.Cut(6, 3, 20, 28);
}

/// Low and to the right: a caption stands above it, and a finger at its left.
Canvas Twig() {
    Canvas c(40, 24);
    Brush(c, {{38, 22, 2.5}, {26, 19, 2}, {12, 17, 1}}, 'i');
    c.Draw(Icon("blossom"), 12, 9), c.Draw(Icon("blossom"), 25, 7);
    return c;
}

/// The reception room under a plain curtain, on which the tickets can be read.
Canvas Stage() {
    Canvas c(82, 70);
    c.Draw(Room(0), -1, 10);
    for (int x = 0; x < c.w; x++) {
        // fold counts 0 to 19 across each pleat and is 0 at x = 1, 21, 41 and so on, where the
        // dark line falls. The hem hangs lower towards the middle of a pleat: x = 1 gives 27 + 0 /
        // 2 = 27, x = 6 gives 27 + 5 / 2 = 29, and x = 20 has fold 19 and is back at 27.
        const int fold = (x + 19) % 20, hem = 27 + std::min({fold, 19 - fold, 5}) / 2;
        c.Rect(x, 0, 1, hem, fold == 0 ? 'S' : 'T');
        c.Set(x, hem, '3'), c.Set(x, hem + 1, 'a');
    }
    // The rail has to come after the curtain, whose columns all start at row 0 and would hide it.
    c.Rect(0, 0, c.w, 5, 'j'), c.Rect(0, 1, c.w, 1, 'k'), c.Rect(0, 5, c.w, 1, 'h');
    c.Frame(0, 0, c.w, c.h, 'a');
    return c;
}

const SetPart FRIENDS{
    "friend", [](SpriteSet& s) {
        s.Still(0, "TRIAL", Plate(66, 14, Doubled(Label("TRIAL", 'g'))));
        s.Moving(1, "STUDENT", 3, Person, 0, 28);
        s.Still(2, "OBJ01", Twig(), 0, 24);
        s.Still(
            3, "EXCLAMATION_MARK00",
            Framed(Doubled(Pixels("0zz\n0zz\n0zz\n0zy\n.z.\n...\n0zz\nzzy")), 20, 24, 7, 4, 'a'));
        s.Moving(
            4, "EFFECT00", 4, [](int f) { return Sparkle(f * 2, 32, 32); }, 16, 16);
        s.Still(5, "FOUNDATION", Stage());
        s.Moving(
            7, "JUMP_ASSIST01", 8,
            [](int f) {
                // The person sits two pixels lower in frames 0, 1, 4 and 5 than in the rest, which
                // makes the hop. No rim is added.
                return Framed(HappyPerson(false, f * 2), 24, 32, 1, f % 4 < 2 ? 2 : 0, '.');
            },
            12, 32);
        constexpr const char* names[] = {"TALK_ASSIST00D", "TALK_ASSIST00R", "TALK_ASSIST01D",
                                         "TALK_ASSIST01R", "CLAP_ASSIST00D", "CLAP_ASSIST00R",
                                         "CLAP_ASSIST01D", "CLAP_ASSIST01R"};
        for (int i = 0; i < 8; i++)
            s.Moving(
                8 + i, names[i], 8,
                [&](int f) {
                    // The index picks all three choices, so the order of names matters: 0 to 3
                    // talk and 4 to 7 clap, the second pair of each four is the woman, and odd
                    // ones look right.
                    const bool woman = i % 4 > 1, looksRight = i % 2;
                    const Canvas c = i < 4 ? TalkingPerson(woman, f) : ClappingPerson(woman, f);
                    // The man is drawn looking right and the woman looking left, so he is mirrored
                    // for the left and she for the right. For i = 0 both flags are false and he is
                    // mirrored; for i = 5 he looks right and stays as drawn.
                    return Framed(looksRight == woman ? c.Mirrored() : c, 24, 32, 1, 2, '.');
                },
                12, 32);
        s.Still(16, "TICKET", Plate(20, 16, Icon("blossom")));
        s.Moving(17, "NUM_TICKET", 10, [](int f) { return Digit(f, 7, 10, 'g', 'm'); });
        s.Still(18, "GET", Framed(Doubled(Label("GET", '4')), 24, 12, 1, 1, 'a'), 0, 1);
    }};

const SetPart OTHERS{"lineup_layout", [](SpriteSet& s) {
                         // Stretched to any width, and dark enough for white letters
                         Canvas band(240, 77, 'S');
                         // Both borders are four rows high; the lower one starts at 73 because 73
                         // + 4 is the height of the band.
                         for (int y : {0, 73})
                             band.Rect(0, y, 240, 4, 'j'), band.Rect(0, y + 1, 240, 1, 'l');
                         s.Still(0, "BG", band);
                     }};
}  // namespace
}  // namespace art
