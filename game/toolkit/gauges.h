// Bars that show how much there is of something. One without a maximum is full.
#pragma once
#include "game/names.h"

namespace vadrin::toolkit {

void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, const Seb& seb,
               int bgLeftFrame, int bgRightFrame, int bgMiddleFrame, int fillFrame);
inline void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, const Seb& seb,
                      int fillFrame = 3) {
    DrawGauge(g, x, y, w, value, max, seb, 0, 1, 2, fillFrame);
}
void DrawRankingGauge(Graphics& g, int x, int y, int w, int value, int max, int color);
void DrawLifeGauge(Graphics& g, int x, int y, int w, int value, int max);
/// Of a width below 0, the enemy's: red, and filled from the right. In two passes, the ground (`bg`) before all the
/// fills, several gauges need fewer changes of the picture.
void DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max);
void DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max, bool bg);
constexpr int GetSoldierFill(bool enemy) { return enemy ? 4 : 3; }  // frame of its animation
/// `scaleNum` thin bars that fill one after the other.
void DrawMeter(Graphics& g, int x, int y, int value, int max, int scaleNum, bool reverse,
               int anchor, int height = 12);

}  // namespace vadrin::toolkit
