// Five kinds of event windows, each a set of its own.
#include "../things/events.h"

#include "../kit/sets.h"
#include "../things/portraits.h"

namespace art {
namespace {
// Four people, one a frame; they stand left of their drawing points.
void Four(SpriteSet& s, bool sad) {
    const Look* people[] = {&FARMER, &MERCHANT, &VADRIN, &CARPENTER};
    s.Moving(
        1, "CHARA", 4,
        [&](int f) {
            return BigFigure(*people[f], sad ? Sad : f % 2 ? CheeringLow : Cheering);
        },
        43, 50);
}

const SetPart HAPPY{"event0",
                    [](SpriteSet& s) { s.Moving(0, "BG", 16, Festival), Four(s, false); }};
const SetPart SAD{"event1", [](SpriteSet& s) { s.Still(0, "BG", RainyPlace()), Four(s, true); }};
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
const SetPart JUDGE{"event3", [](SpriteSet& s) { s.Still(0, "BG", JudgeAtDesk()); }};
const SetPart CUSTOMER{"event4", [](SpriteSet& s) { s.Still(0, "BG", Customer()); }};
}  // namespace
}  // namespace art
