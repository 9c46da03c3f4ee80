/*
 * Builds plates and outlines from plain rectangles and lines, and shortens text to a width. The
 * numbered variants peel off one rim, shrink the area by a pixel and pass it to the variant with
 * one colour fewer. Plates use DrawRim for their edge, because a bare outline would reach a pixel
 * beyond the area.
 */
#include "game/toolkit/plates.h"

#include <algorithm>
#include <utility>

#include "framework/core/java/string_ex.h"

namespace vadrin::toolkit {

namespace {

// {0, 0, 20, 10} by 1 becomes {1, 1, 18, 8}. A side of twice `by` or less leaves nothing inside.
Box Inset(const Box& area, int by) {
    return {area[0] + by, area[1] + by, area[2] - 2 * by, area[3] - 2 * by};
}

/// The outermost pixels of the area.
void DrawRim(Graphics& g, const Box& area, int32_t color) {
    DrawRect(g, {area[0], area[1], area[2] - 1, area[3] - 1}, color);
}

}  // namespace

void DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int32_t c) {
    g.DrawLine(x1, y1, x2, y2, 1, c);
}

void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int32_t c) {
    // Pieces start every 3 pixels along x, so the line has to run from left to right; with x1
    // equal to x2 nothing is drawn.
    for (int x = x1; x < x2; x += 3) DrawLine(g, x, y1, x + 1, y2, c);
}

void DrawRect(Graphics& g, const Box& area, int32_t c) {
    g.DrawRect(area[0], area[1], area[2], area[3], c);
}

void DrawRect2(Graphics& g, const Box& area, int32_t c1, int32_t c2) {
    DrawRect(g, area, c1);
    DrawRect(g, Inset(area, 1), c2);
}

void DrawRect3(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3) {
    DrawRect(g, area, c1);
    DrawRect2(g, Inset(area, 1), c2, c3);
}

void FillRect(Graphics& g, const Box& area, int32_t c) {
    g.FillRect(area[0], area[1], area[2], area[3], c);
}

void FillRect2(Graphics& g, const Box& area, int32_t c1, int32_t c2) {
    DrawRim(g, area, c1);
    FillRect(g, Inset(area, 1), c2);
}

void FillRect3(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3) {
    DrawRim(g, area, c1);
    FillRect2(g, Inset(area, 1), c2, c3);
}

void FillRect4(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3, int32_t c4) {
    DrawRim(g, area, c1);
    FillRect3(g, Inset(area, 1), c2, c3, c4);
}

void FillRectShadow(Graphics& g, const Box& area, int32_t border, int32_t shadow, int32_t fill) {
    const auto [x, y, w, h] = area;
    DrawRim(g, area, border);
    DrawLine(g, x + 1, y + h - 2, x + w - 2, y + h - 2, shadow);
    DrawLine(g, x + w - 2, y + 1, x + w - 2, y + h - 2, shadow);
    // Leaves the rim on four sides and the shadow on two: a plate of 20 by 10 has its shadow in
    // column 18 and row 8, and a fill of 17 by 7.
    FillRect(g, {x + 1, y + 1, w - 3, h - 3}, fill);
}

void DrawObi(Graphics& g, const Box& area, int32_t edge, int32_t fill) {
    const auto [x, y, w, h] = area;
    for (int top : {y, y + h - 1}) FillRect(g, {x, top, w, 1}, edge);
    if (h > 2) FillRect(g, {x, y + 1, w, h - 2}, fill);
}

void DrawBonusObi(Graphics& g, const Box& area, int32_t edge, int32_t line, int32_t fill) {
    constexpr int EDGE = 5;
    const auto [x, y, w, h] = area;
    if (h <= EDGE) return;
    FillRect(g, {x, y, w, EDGE}, edge);
    // At a height of 20 the sash between the edges is 10 high, with its lines in rows 5 and 14.
    if (h > EDGE + 1) DrawObi(g, {x, y + EDGE, w, h - 2 * EDGE}, line, fill);
    FillRect(g, {x, y + h - EDGE, w, EDGE}, edge);
}

void DrawSlip(Graphics& g, int right, int y, int width) {
    // Reaches 3 pixels past the text on both sides: with right 100 and width 40 it covers 57 to
    // 103.
    FillRect2(g, {right - width - 3, y - 2, width + 6, 15}, Rgb(43, 31, 51), Rgb(253, 243, 220));
}

void DrawGradation(Graphics& g, const Box& area, int32_t from, int32_t to, int sy) {
    constexpr int BAND = 4;
    const auto [x, y, w, h] = area;
    if (w < 1 || h < 1) return;
    const float steps = static_cast<float>(h / BAND + 1);
    const Graphics::ARGB first = Graphics::GetColorElements(from),
                         last = Graphics::GetColorElements(to);
    // An sy of 6 begins at step 1 with a band of 2 pixels; full bands follow.
    int step = sy / BAND, height = sy % BAND != 0 ? sy % BAND : BAND;
    const auto channel = [&](int start, int end) {
        // For a height of 20 there are 6 steps, so a channel going from 0 to 60 shows 0, 10, 20,
        // 30, 40 and stops short of the end colour. A large sy can lead past it, hence the clamp.
        const float change = static_cast<float>(end - start) / steps;
        return std::clamp(static_cast<int>(start + change * step), 0, 255);
    };
    // The exchange moves on by the present band and sets the full height for the next one.
    for (int top = y; top < y + h; top += std::exchange(height, BAND), ++step) {
        FillRect(g, {x, top, w, std::min(height, y + h - top)},
                 Rgb(channel(first.R, last.R), channel(first.G, last.G), channel(first.B, last.B)));
    }
}

std::string Shorten(std::string_view text, int width, const TextFormat& format) {
    const Font font;
    std::string shown;
    // With a "\b" in it, a text is measured as it stands: its translation may be longer
    for (size_t at = 0; at < text.size();) {
        // Advances by whole characters, so that one of several bytes isn't cut apart.
        at += StringEx::First(text.substr(at)).bytes;
        const std::string head(text.substr(0, at));
        if (font.StringWidth(format, head + '\b') > width) return shown + "..";
        // Remembers the longest beginning that leaves room for the dots. With letters of 10, dots
        // of 5 and a width of 50, that is 4 letters; the sixth is too wide and ends the search. A
        // text that fits without dots comes back whole, and one whose first letter is too wide
        // becomes just the dots.
        if (font.StringWidth(format, head + "..\b") <= width) shown = head;
    }
    return std::string(text);
}

}  // namespace vadrin::toolkit
