// Five kinds of event windows, each a set of its own.
#include "../things/events.h"

#include "../kit/sets.h"
#include "../things/portraits.h"

namespace art {
namespace {
// The background, in which a little moves all the time. It is cut into tiles, each a layer of its own, so that the set
// holds only what changes.
void Living(SpriteSet& s, int frames, Canvas (*draw)(int)) {
    constexpr int W = 36, H = 20;
    std::vector<Canvas> film;
    for (int f = 0; f < frames; f++) film.push_back(draw(f));
    s.Start(0, "BG");
    for (int y = 0; y < film[0].h; y += H)
        for (int x = 0; x < film[0].w; x += W) {
            s.Layer();
            for (int f = 0; f < frames; f++) s.Show(f, f, film[size_t(f)].Cut(x, y, W, H), -x, -y);
        }
}

// Four people, one a frame; they stand left of their drawing points. The inner two are seen from behind.
Canvas Mourner(int f) {
    const Look* people[] = {&FARMER, &SAMURAI, &GIRL, &MERCHANT};
    Canvas c = f % 3 ? Onlooker(*people[f], false) : BigFigure(*people[f], Sad);
    Warm(c, f < 2 ? 1 : -1, '2');
    return c;
}

// The outer two turn to the viewer, the inner two look up at the tower between them.
Canvas Reveller(int f) {
    switch (f) {
        case 0: return BigFigure(MERCHANT, CheeringLow);
        case 1: return Onlooker(SAMURAI, false);
        case 2: return Onlooker(GIRL, true);
        default: return BigFigure(CARPENTER, Cheering);
    }
}

const SetPart HAPPY{"event0", [](SpriteSet& s) {
                        Living(s, SCENE_FRAMES, Festival);
                        s.Moving(1, "CHARA", 4, Reveller, 43, 50);
                    }};
const SetPart SAD{"event1", [](SpriteSet& s) {
                      Living(s, SCENE_FRAMES, NightOfFire);
                      s.Moving(1, "CHARA", 4, Mourner, 43, 50);
                  }};
const SetPart SPECIAL{
    "event2", [](SpriteSet& s) {
        s.Still(0, "BG", FestiveHall());
        s.Moving(
            1, "HAPPY_MALE", 16, [](int f) { return HappyPerson(false, f); }, 11, 30);
        s.Moving(
            2, "HAPPY_FEMALE", 16, [](int f) { return HappyPerson(true, f + 4); }, 11, 30);
        s.Start(3, "SCROLL"), s.Layer();
        for (int f = 0; f < 4; f++) s.Show(f, f, HangingScroll(f), f < 2 ? 8 : 0, f == 3 ? 33 : 36);
    }};
const SetPart HEARTH{"event3", [](SpriteSet& s) { Living(s, HEARTH_FRAMES, Hearth); }};
const SetPart LETTERS{"event4", [](SpriteSet& s) { Living(s, SCENE_FRAMES, NewYear); }};
}  // namespace
}  // namespace art
