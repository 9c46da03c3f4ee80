// Pieces that windows, bars and gauges are built from. Where the program stretches or repeats a piece,
// all its columns are alike.
#pragma once
#include "../kit/canvas.h"

namespace art {

// What a gauge is made of: a channel with rounded ends (its rim, shade and ground), and fills two tones lighter above.
Canvas GaugeEnd(int w, int h, bool right, Ramp trough = "a*b");
Canvas GaugeMiddle(int h, Ramp trough = "a*b");
Canvas GaugeFill(int h, Ramp dark_to_light);

// Nine pieces in reading order. Around a window lies a frame of wood and brass, over its ground a sheet of paper whose
// mounting stays in the ground's own green; the gilding of a box leaves the middle one of its three lines bare.
Canvas WindowPiece(int piece);
Canvas BoxPiece(int piece);

constexpr int NEWS_HEAD = 40;   // rows of the news above its ruled page
Canvas NewsPage();              // 158 x 153
Canvas Notice();                // 240 x 21: left cap 10, right cap 40 wide
Canvas SideBalloon();           // 184 x 18, its tail at the left
Canvas ScrollPiece(int frame);  // track: top, bottom, tile; thumb: top, bottom, tile
Canvas MiniArrow(int frame);    // left, right, up, down
Canvas EmptySlot();             // 14 x 14
Canvas EmptyTechnology();       // 14 x 14

}  // namespace art
