// Pointers, marks and small effects that many screens share.
#include "../kit/sets.h"
#include "../things/crests.h"
#include "../things/effects.h"
#include "../things/ui.h"
#include "../things/windows.h"

namespace art {
namespace {
// Fills its share of the set "com" with single pictures and short loops. A loop gets its frame
// count and a function that draws frame f; where a picture has to stay longer than one frame, that
// function divides f. The last two numbers are the drawing point, the spot of the picture that is
// placed on the screen.
const SetPart MARKS{
    "com", [](SpriteSet& s) {
        s.Start(1, "BARW"), s.Layer();
        for (int f = 0; f < 4; f++) s.Show(f, f, Arrow(f < 2), f < 2 ? 3 : 4, 6);
        s.Moving(4, "CURSOR", 2, [](int f) {
            Canvas c = Pointer();
            if (f) c.Draw(Mark("cross", 9, 9), 3, 7);
            return c;
        });
        s.Moving(
            5, "DORON", 8, [](int f) { return Vanish(f); }, 24, 34);
        s.Moving(
            6, "DORON2", 8, [](int f) { return Vanish(f, 32, 28); }, 16, 24);
        s.Still(9, "FINGER_D", Mark("finger.down", 10, 12), 5, 12);
        // The finger moves by one column every four frames: 0 to 3 at rest, 4 to 7 shifted, then
        // the same again. FINGER_R does so in the opposite direction.
        s.Moving(
            10, "FINGER_L", 16, [](int f) { return Finger(false).Moved(f / 4 % 2, 0); }, 7, 5);
        s.Moving(
            11, "FINGER_R", 16, [](int f) { return Finger(true).Moved(-(f / 4 % 2), 0); }, 7, 5);
        s.Still(21, "JOIN", Mark("join", 9, 11));
        s.Start(22, "KAMON"), s.Layer();
        // Frames go by place in the list of houses, not by house number, and start over when it
        // ends, so that all 40 have a crest.
        for (int f = 0; f < 40; f++)
            s.Show(f, f, Crest(Houses()[size_t(f) % Houses().size()]), 0, 0);
        s.Still(23, "LEVEL", LevelMark());
        s.Still(25, "MAX", Mark("max", 17, 7));
        s.Moving(27, "MINI_ARW", 4, MiniArrow);
        s.Still(28, "NEW", NewMark(), 6, 5);  // a banner beside an icon, not over it
        s.Moving(
            48, "PUSH", 16, [](int f) { return Prompt(f / 8); }, 3, 12);  // above a speaker's hat
        s.Moving(
            60, "SMOKE", 8, [](int f) { return Explosion(f, 56, 50, 40); }, 28, 36);
        s.Moving(
            69, "FIREWORKS", 8, [](int f) { return Sparkle(f, 32, 32); }, 16, 16);
        s.Still(71, "ICON_EMPTY", EmptySlot());
        s.Still(76, "TECHNOLOGY_EMPTY", EmptyTechnology());
        // The coin turns there and back: pictures 0, 1, 2, 1.
        s.Moving(77, "NUM5_MONEY", 4,
                 [](int f) { return Mark("coin." + std::to_string(f == 3 ? 1 : f), 8, 8); });
        s.Moving(78, "SAVELOAD", 2,
                 [](int f) { return Mark(f ? "save.auto" : "save.hand", 20, 16); });
    }};
}  // namespace
}  // namespace art
