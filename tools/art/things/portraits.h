// Faces that talk, and the big people of the event pictures.
#pragma once
#include "people.h"

namespace art {

enum Mood { Still, Speaking, Blinking };

Canvas Portrait(const std::string& who,
                Mood m);  // 34 x 36 at 17, 32; looking left: vadrin, general, keeper
enum Attitude {
    Cheering,
    CheeringLow,
    Carrying,
    Sad,
    Calm,
    Offering
};                                              // carrying: the hat hides the eyes
Canvas BigFigure(const Look& l, Attitude how);  // 38 x 50, from the front
Canvas Onlooker(const Look& l,
                bool fan);  // 38 x 50: head and arms from behind, low enough to look over

}  // namespace art
