// Bodies: the sheets that people wear every day, and the animations that put all sheets together.
#include "../kit/sets.h"
#include "../things/people.h"
#include "../things/war.h"

namespace art {
namespace {
void WarAnimation(SpriteSet& s, int number, const char* name, Stance stance) {
    s.Start(number, std::string(name) + "_R");
    for (size_t layer = 0; layer < LinesOf(stance, 0).size(); layer++) {
        s.Layer();
        for (int f = 0; f < 42; f++) {
            const Line l = LinesOf(stance, f)[layer];
            s.Part(f, f, l.part, l.u, l.v, {l.w, l.h, -l.at.x, -l.at.y});
        }
    }
    s.Like(number + 1, std::string(name) + "_L", number);
}

void HorseAnimation(SpriteSet& s) {
    constexpr int cells[] = {0, 0, 1, 2, 3, 4, 5, 7, 8, 9, 6};
    s.Start(48, "B_HORSE_R"), s.Layer(), s.Marker(0, 9, -1, 0, 0),
        s.Marker(10, 10, Marker, 16, -10), s.Layer();
    for (int f = 0; f < 11; f++)
        s.Marker(f, f, -1, HORSE_POSES[cells[f]].saddle.x, HORSE_POSES[cells[f]].saddle.y);
    s.Layer();
    for (int f = 0; f < 11; f++)
        s.Part(f, f, MountPart, cells[f] % 5 * 48, cells[f] / 5 * 32, {48, 32, 24, 30});
    s.Like(49, "B_HORSE_L", 48);
}

const SetPart BODIES{
    "body", [](SpriteSet& s) {
        int n = 60;
        for (auto* l : Villagers()) s.Image(n++, OutfitSheet(*l));
        s.Image(100, HorseSheet({}));
        s.Start(1, "BUSTUP"), s.Layer(), s.Part(0, 1, 50, 32, 52, {32, 5, 16, 5}, true), s.Layer();
        s.Part(0, 0, Head, 0, 64, {32, 32, 16, 24}), s.Part(1, 1, Head, 0, 64, {32, 32, 16, 22});
        for (int side = 0; side < 2; side++) {  // from behind, from the front
            constexpr int step[] = {0, 1, 2, 1};
            auto person = [&](int from, int to) {
                s.Layer();
                for (int f = from; f <= to; f++)
                    s.Part(f - from, f - from, 50, step[f] * 32, side * 32, {32, 32, 16, 30});
                s.Layer();
                for (int f = from; f <= to; f++)
                    s.Part(f - from, f - from, Head, 0, side * 32,
                           {32, 32, 16, step[f] == 1 ? 30 : 29});
            };
            s.Start(3 + side, side ? "WALK_R" : "WALK_U"), person(0, 3),
                s.Start(7 + side, side ? "STAND_R" : "STAND_U"), person(1, 1);
            s.Like(6 - side, side ? "WALK_D" : "WALK_L", 3 + side),
                s.Like(10 - side, side ? "STAND_D" : "STAND_L", 7 + side);
        }
        WarAnimation(s, 22, "B_HAND", BareHands), WarAnimation(s, 26, "B_SWORD", Sword),
            WarAnimation(s, 30, "B_SPEAR", Spear), WarAnimation(s, 34, "B_BOW", Bow),
            WarAnimation(s, 38, "B_GUN", Gun);
        HorseAnimation(s);
    }};

}  // namespace
}  // namespace art
