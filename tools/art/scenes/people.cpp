// Everybody, from the front and from behind, each head over the outfit that fits it best.
#include "../things/people.h"

#include "../things/animals.h"
#include "scenes.h"

namespace art {

Screen People() {
    // Entry i is the outfit for head i, so both lists must be kept in step; outfits may repeat.
    constexpr int outfit[] = {0,  1, 2,  3,  4, 5,  6,  7,  8, 16, 9,  10, 11, 12,
                              1,  0, 6,  12, 5, 17, 10, 13, 1, 19, 16, 7,  13, 3,
                              14, 4, 15, 18, 3, 2,  18, 5,  1, 7,  17, 18};
    Screen s(10 * 66 + 4, 4 * 38 + 4, {141, 193, 82});
    for (int i = 0; i < 40; i++) {
        // Ten heads to a row, each with room for two figures: head 13 stands at 216, 72.
        const int x = 18 + i % 10 * 66, y = 34 + i / 10 * 38;
        for (int f = 0; f < 2; f++) {
            Canvas c = Outfit(Outfits()[size_t(outfit[i])], Facing(f), 1);
            c.Draw(HeadOf(Heads()[size_t(i)], Facing(f)), 0, 0);
            // Facing 0, seen from behind, is moved 32 pixels right, so the front view comes first
            // although it is drawn second.
            s.Ground(x + 32 * (1 - f), y, 7), s.Draw(c, x + 32 * (1 - f) - 16, y - 30);
        }
    }
    return s;
}

// Two columns of five sheets, 242 pixels apart across and 64 down.
Screen Animals() {
    Screen s(484, 324, {141, 193, 82});
    for (int i = 0; i < 10; i++)
        s.Draw(BeastSheet(Beasts()[size_t(i)]), 2 + i % 2 * 242, 2 + i / 2 * 64);
    return s;
}

}  // namespace art
