// Bars and plates around the view of the village.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas LowerBar();                // 240 x 22; all columns alike
Canvas UpperBar(int part);        // 24 high: season, date, money
constexpr int ENGLISH_UNIT = 10;  // width of the words
Canvas CalendarSign(int unit);    // year, month, week; the same in English
Canvas SeasonSign(int season);    // 24 x 24
Canvas MoveSign();                // 60 x 36, for the build menu
Canvas MoveArrows();              // 40 x 20, on a cell
Canvas ResearchBar();             // 161 x 20
Canvas MarchPlate();              // 102 x 17
Canvas Room(int kind);            // reception 84 x 60, drill room 50 x 72, training room 70 x 72
Canvas EdgeBand(int side);        // top, right, bottom, left: dithered
Canvas EdgeArrow(int side);
Canvas DragArrow(int corner);  // 24 x 14: up right, down right, down left, up left

}  // namespace art
