// The 21 cells of the war sheet and the 42 frames made of them. All points count from the feet, y down;
// the figure looks to the right, chest half to the viewer, so the near arm is the one on the left.
#include "war.h"

namespace art {

// clang-format off
const Pose POSES[21] = {
    //  neck       hip       lead        other     near?  near leg        far leg
    {{0, -12}, {0, -6}, {8, -6}, {-6, -5}, false, {"stand", -3, 0}, {"stand", 2, 0}},        // 0 stand
    {{0, -11}, {0, -6}, {8, -5}, {-4, -5}, false, {"fore", 0, 0}, {"aft", 0, 0}},            // 1 step A
    {{0, -11}, {0, -6}, {8, -6}, {-8, -6}, false, {"aft", -1, 0}, {"fore", 1, 0}},           // 2 step B
    {{2, -11}, {0, -6}, {11, -9}, {-8, -9}, false, {"kick", -1, 0}, {"fore", 2, 0}},         // 3 run A
    {{2, -12}, {0, -6}, {11, -10}, {-6, -6}, false, {"knee", 0, 0}, {"aft", 1, 0}},          // 4 run B
    {{1, -13}, {0, -7}, {10, -15}, {-9, -13}, false, {"kick", -1, 1}, {"knee", 2, 0}},       // 5 jump up
    {{0, -10}, {0, -5}, {9, -9}, {-9, -8}, false, {"bent", -4, 1}, {"bent", 3, 1}},          // 6 land
    {{0, -12}, {0, -6}, {10, -10}, {4, -7}, false, {"aft", -1, 0}, {"bent", 2, 0}},           // 7 ready
    {{-1, -12}, {0, -6}, {-9, -20}, {8, -10}, true, {"stand", -3, 0}, {"fore", 2, 0}},       // 8 arms up
    {{2, -11}, {1, -6}, {12, -8}, {8, -8}, false, {"aft", -1, 0}, {"bent", 3, 0}},           // 9 blow
    {{3, -12}, {1, -6}, {14, -9}, {6, -9}, false, {"aft", -1, 0}, {"bent", 3, 0}},           // 10 thrust
    {{0, -12}, {0, -6}, {13, -10}, {4, -9}, false, {"aft", -1, 0}, {"stand", 3, 0}},         // 11 aiming
    {{0, -12}, {0, -6}, {12, -17}, {4, -9}, false, {"aft", -1, 0}, {"bent", 2, 0}},          // 12 one arm up
    {{-3, -11}, {0, -6}, {9, -13}, {-12, -11}, false, {"stand", -2, 0}, {"knee", 2, 0}},     // 13 hurt
    {{-3, -8}, {0, -3}, {10, -14}, {-14, -9}, false, {"flung", 2, 0}, {"flung", 3, -3}, true},  // 14 knocked over
    {{0, -9}, {0, -4}, {9, -8}, {4, -5}, false, {"kneel", -2, 0}, {"squat", 2, 0}},          // 15 kneel
    {{0, -9}, {0, -4}, {12, -8}, {3, -7}, false, {"kneel", -2, 0}, {"squat", 2, 0}},         // 16 kneel aiming
    {{0, -12}, {0, -8}, {8, -9}, {5, -7}, false, {"ride", 0, 2}, {"", 0, 0}},               // 17 ride
    {{-1, -12}, {0, -8}, {-9, -20}, {7, -8}, true, {"ride", 0, 2}, {"", 0, 0}},             // 18 ride, arms up
    {{2, -11}, {0, -8}, {12, -8}, {8, -8}, false, {"ride", 0, 2}, {"", 0, 0}},              // 19 ride, blow
    {{3, -12}, {0, -8}, {14, -9}, {6, -9}, false, {"ride", 0, 2}, {"", 0, 0}},              // 20 ride, thrust
};

const HorsePose HORSE_POSES[10] = {
    // trunk   rise  head      tail    near hind            near fore            far hind             far fore              saddle
    {{-1, -16}, 0, {7, -15}, "down", {"straight", -9, 8, 0}, {"straight", 7, 8, 0}, {"straight", -5, 8, 0}, {"straight", 3, 8, 0}, {-3, -8}},      // 0 stand
    {{-1, -16}, 0, {7, -15}, "down", {"straight", -11, 8, 0}, {"straight", 9, 7, 0}, {"straight", -4, 7, 0}, {"straight", 2, 8, 0}, {-3, -8}},     // 1 walk A
    {{-1, -16}, 0, {7, -14}, "down", {"straight", -7, 7, 0}, {"straight", 5, 8, 0}, {"straight", -11, 8, 0}, {"straight", 10, 7, 0}, {-3, -8}},    // 2 walk B
    {{-1, -18}, 1, {8, -16}, "fly", {"reach", -8, 8, 1}, {"reach", 6, 8, 0}, {"reach", -4, 8, 1}, {"reach", 9, 6, 0}, {-3, -10}},                  // 3 run, stretched
    {{-1, -17}, -1, {7, -16}, "fly", {"reach", -9, 8, 0}, {"tuck", 8, 8, 0}, {"reach", -6, 8, 0}, {"fold", 6, 8, 0}, {-3, -8}},                    // 4 run, gathered
    {{-1, -14}, 0, {7, -13}, "down", {"tuck", -8, 8, 0}, {"tuck", 7, 8, 0}, {"tuck", -5, 8, 0}, {"tuck", 4, 8, 0}, {-3, -6}},                      // 5 crouched
    {{-1, -17}, -4, {8, -10}, "fly", {"reach", -9, 7, 1}, {"straight", 7, 8, 0}, {"reach", -5, 6, 1}, {"straight", 3, 8, 0}, {-3, -9}},            // 6 kick
    {{-2, -16}, 2, {5, -16}, "fly", {"straight", -9, 8, 0}, {"reach", 6, 8, 0}, {"straight", -5, 8, 0}, {"fold", 4, 8, 0}, {-4, -8}},              // 7 hurt
    {{-1, -9}, 0, {7, -6}, "down", {"fold", -9, 5, 0}, {"fold", 6, 5, 0}, {"", 0, 0, 0}, {"", 0, 0, 0}, {-3, -2}},                                 // 8 lying
    {{-2, -17}, 7, {6, -18}, "down", {"straight", -9, 8, 0}, {"paw", 9, 5, 0}, {"straight", -5, 8, 0}, {"paw", 7, 9, 0}, {-4, -9}},                // 9 rearing
};

const Frame FRAMES[42] = {
    {0, {0, 0}, Carried, {}, {}}, {0, {0, 1}, Carried, {}, {}},                              // 0 idle, breathing
    {1, {0, 1}, Carried, {}, {}}, {0, {0, 0}, Carried, {}, {}}, {2, {0, 1}, Carried, {}, {}},     // 2 walking
    {3, {2, 1}, Carried, {}, {}}, {4, {2, 0}, Carried, {}, {}},                              // 5 running
    {5, {1, -1}, Carried, {}, {}}, {6, {0, 2}, Carried, {}, {}},                             // 7 jumping, landing
    {13, {-3, 1}, Carried, {}, {}, true}, {14, {-5, 4}, Empty, {}, {}, true},                           // 9 hurt, 10 knocked over
    {7, {0, 1}, Carried, {}, {}},                                                            // 11 hand on the weapon
    {7, {0, 0}, Ready, {}, {}}, {7, {0, 1}, Ready, {0, 1}, {}},                            // 12 ready
    {3, {2, 1}, Ready, {}, {}}, {4, {2, 0}, Ready, {}, {}},                                // 14 running, weapon drawn
    {8, {-1, 0}, Upright, {}, {}}, {9, {2, 1}, Lowered, {}, {12, -7}},                       // 16 wind-up, 17 blow
    {9, {2, 2}, Lowered, {0, 1}, {}},                                                        // 18 after the blow
    {7, {-1, 0}, Upright, {}, {}}, {10, {3, 0}, Forward, {}, {13, -8}},                      // 19 side blow
    {11, {-1, 0}, Forward, {-4, 0}, {}}, {10, {3, 0}, Forward, {}, {15, -8}},                // 21 stab
    {11, {0, 0}, Forward, {}, {}}, {11, {-1, 0}, Forward, {-1, 0}, {14, -9}},                // 23 aim, shot
    {12, {-1, 0}, Raised, {2, 0}, {}}, {12, {-1, 1}, Raised, {1, 1}, {20, -25}},                // 25 aim and shot upward
    {7, {0, 1}, Upright, {}, {}},                                                            // 27 reload
    {8, {-1, 0}, Empty, {}, {}}, {12, {2, 0}, Empty, {}, {10, -18}},                         // 28 throw
    {12, {0, 0}, Empty, {}, {6, -18}}, {12, {0, 0}, Empty, {}, {}},                          // 30 use an item, 31 order
    {15, {0, 3}, Ready, {}, {}}, {16, {0, 3}, Forward, {}, {}},                             // 32 kneeling, aim
    {16, {-1, 3}, Forward, {-1, 0}, {14, -6}}, {15, {0, 4}, Upright, {}, {}},                // 34 kneeling shot, reload
    {17, {0, 0}, Carried, {}, {}}, {17, {0, 0}, Ready, {}, {}},                        // 36 riding
    {18, {-1, 0}, Upright, {}, {}}, {19, {2, 1}, Lowered, {}, {12, -7}},                     // 38 blow from the saddle
    {17, {-3, 1}, Carried, {}, {}, true}, {7, {0, 0}, Empty, {}, {}},                              // 40 hurt in the saddle, 41 bust
};
// clang-format on

std::vector<Line> LinesOf(Stance stance, int frame) {
    const Frame& f = FRAMES[frame];
    const Pose& p = POSES[f.cell];
    const bool carried = f.hold == Carried, bust = frame == 41;
    const P feet{0, bust ? 12 : 0};  // of the bust only the head is seen, and most of a hat
    std::vector<Line> all;
    auto none = [&] { all.push_back({Nothing, 0, 0, 1, 1, {}}); };
    auto weapon = [&](int part, int cell, P grip) {
        all.push_back({part, cell % 4 * 64, cell / 4 * 64, 64, 64, grip - P{32, 32}});
    };
    auto body = [&](int part) {
        all.push_back({part, f.cell % 7 * 32, f.cell / 7 * 32, 32, 32, P{-16, -30} + feet});
    };

    if (f.hit.x) all.push_back({Marker, 0, 0, 1, 1, f.hit});
    else none();
    if (frame >= 36 && frame <= 40) all.push_back({MountPart, 0, 0, 1, 1, {}});
    else none();
    // on the back, then the scabbard at the side: it stays when the sword is drawn
    if (stance == Sword && f.hold != Empty)
        weapon(Worn, carried ? 5 : 7, p.neck + P{-7, 2}), weapon(Worn, 6, p.hip + P{-1, -1});
    else if ((stance == Bow || stance == Gun) && carried)
        weapon(Worn, 4, p.neck + P{-7, 2}), none();
    else none(), none();
    body(LegPart), body(ArmourPart);
    all.push_back({Head, f.hurt ? 32 : 0, 32, 32, 32, P{-16, -32} + f.head + feet});
    if (carried && stance == Sword) weapon(Worn, 4, p.hip + P{2, -1});
    else if (carried && stance == Spear) weapon(Worn, f.hurt ? Raised : 4, p.lead);
    else if (f.hold >= 0 && stance != BareHands)
        weapon(InHand,
               f.hold != Ready ? f.hold
               : stance == Bow ? Upright
                               : Raised,
               p.lead + f.shift);
    else none();
    if (frame == 28) all.push_back({Thrown, 0, 0, 16, 16, p.lead - P{8, 8}});
    else if (frame == 30) all.push_back({Item, 0, 0, 64, 64, p.lead - P{32, 38}});
    else none();
    return all;
}

}  // namespace art
