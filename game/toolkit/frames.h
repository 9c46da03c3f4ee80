// What windows are made of: frames, boxes, scroll bars. Places are those of a screen 240 wide and
// 240 high.
#pragma once
#include <cstdint>
#include <string>

#include "game/names.h"

namespace vadrin::toolkit {

/// Frame and title bar, `top` below the place in the middle. The last word of the title ("1/3") may change
/// without a translation of its own.
void DrawWindow(Graphics& g, int width, int height, int top, const std::string& title,
                int center = 120);
/// Wood around an area, and paper over its ground. A window has that already.
void DrawMoulding(Graphics& g, int x, int y, int width, int height);
/// The light box inside; `head`: the first frame of its corners.
void DrawBox(Graphics& g, int x1, int y1, int x2, int y2, int head = 0);
void DrawArcRect(Graphics& g, int x, int y, int w, int h, int r);
void FillArcRect(Graphics& g, int x, int y, int w, int h, int r);
void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int32_t fill, int32_t border);
void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int r0, int g0, int b0, int r1,
                     int g1, int b1);
struct BoxColors {
    int32_t border, fill, light, dark;
};
void Draw3DBox(Graphics& g, int x, int y, int width, int height, const BoxColors& colors);
/// What both have in common; width or height 0: nothing.
Box GetContainRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);

/// The arrows of a title bar, which press the left and the right key; they sway with `frame`.
void DrawPageArrows(Graphics& g, int left, int right, int y, int frame);

/// Of a list whose first visible row is `value`, whose last one is `maximum`, and which shows `largeChange`.
void DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                        int largeChange);
void DrawHorizontalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                          int largeChange);

}  // namespace vadrin::toolkit
