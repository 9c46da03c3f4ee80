// Lines, frames and plates of plain colours, which go from the outside in, and text that is cut to its place.
#pragma once
#include <string>
#include <string_view>

#include "framework/render/graphics.h"
#include "framework/text/text_format.h"
#include "game/names.h"

namespace vadrin::toolkit {

constexpr int32_t Rgb(int r, int g, int b) {
    return Graphics::Argb(0xFF000000u | static_cast<uint32_t>(r << 16 | g << 8 | b));
}

void DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int32_t c);
void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int32_t c);
// Outlines cover one pixel more than their size; plates just their size.
void DrawRect(Graphics& g, const Box& area, int32_t c);
void DrawRect2(Graphics& g, const Box& area, int32_t c1, int32_t c2);
void DrawRect3(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3);
void FillRect(Graphics& g, const Box& area, int32_t c);
void FillRect2(Graphics& g, const Box& area, int32_t c1, int32_t c2);
void FillRect3(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3);
void FillRect4(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3, int32_t c4);
void FillRectShadow(Graphics& g, const Box& area, int32_t border, int32_t shadow, int32_t fill);
// Sashes: edged above and below only
void DrawObi(Graphics& g, const Box& area, int32_t edge, int32_t fill);
void DrawBonusObi(Graphics& g, const Box& area, int32_t edge, int32_t line, int32_t fill);
/// Paper under a line of red letters, which dark wood would swallow. They end at `right`, and y is their top.
void DrawSlip(Graphics& g, int right, int y, int width);
/// From the top down, in bands of four pixels; `sy`: so many pixels into it.
void DrawGradation(Graphics& g, const Box& area, int32_t from, int32_t to, int sy = 0);

/// The text, or as much of it as the width holds before two dots.
std::string Shorten(std::string_view text, int width, const TextFormat& format = {});

}  // namespace vadrin::toolkit
