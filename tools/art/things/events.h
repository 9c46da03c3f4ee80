// The pictures of event windows: 180 x 80, and the people in front of them.
#pragma once
#include <vector>

#include "../kit/canvas.h"

namespace art {

constexpr int SCENE_FRAMES = 64;  // of those that move
Canvas Festival(int frame);       // summer night: human tower, drum, dancers, fireworks
Canvas NightOfFire(int frame);  // thirty years ago: the letter store burns, and the fireworks in it
Canvas FestiveHall();           // gold screens and a red carpet

constexpr int HEARTH_FRAMES = 640;
Canvas Hearth(int frame);   // the end of the story: a letter, and everybody
Canvas NewYear(int frame);  // the year's first letter

struct Rocket {
    int start, x, y;    // when and where it bursts
    const char* tones;  // swaps of colours
};
void Fireworks(Canvas& c, int frame, const std::vector<Rocket>& rockets);
// Who stands before a fire has a bright edge on that side: 1 right, -1 left.
void Warm(Canvas& figure, int side, char tone);
// A flame whose tongues lick upwards; eight frames, then again.
void Flame(Canvas& c, double x0, int foot, double w, double h, int frame, double phase);

Canvas HappyPerson(bool woman, int frame);    // 22 x 30, 16 frames
Canvas TalkingPerson(bool woman, int frame);  // the same two, 8 frames
Canvas ClappingPerson(bool woman, int frame);
Canvas HangingScroll(int frame);  // rolled up 16 x 72, rollers 8 x 72, paper 8 x 66

}  // namespace art
