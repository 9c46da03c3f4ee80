/*
 * Draws the frames of the interface: windows with a title bar, boxes, rounded and bevelled
 * rectangles, page arrows and scroll bars. Everything is painted from back to front, so later
 * fills and pieces cover parts of earlier ones and the order of calls matters. Windows and boxes
 * lay flat colours first and then put pieces of one shared corner animation over their edges.
 */
#include "game/toolkit/frames.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/sprites.h"

namespace vadrin::toolkit {

namespace {

// Adds full alpha, so that colours can be written as plain 0xRRGGBB.
constexpr int32_t RGB(int rgb) { return Graphics::Argb(0xFF000000u | static_cast<uint32_t>(rgb)); }

constexpr int32_t BORDER = RGB(0x2A282E), TITLE_GROUND = RGB(0xEFE7D2), TITLE_TEXT = RGB(0xF6FFF2);
constexpr int32_t BODY = RGB(0xD1DA97), BODY_LINE = RGB(0x9AA354);
constexpr int32_t BOX_GROUND = RGB(0xF4F5F1);
constexpr int32_t BOX_LINES[] = {RGB(0xC9C309), RGB(0xEFF2D5), RGB(0xDEE009)};  // from outside
constexpr int32_t TRACK = RGB(0x3BC2E4), THUMB = RGB(0x0DA1E1);

/// After the corners of boxes come nine pieces around and over a window, then nine around and over a box.
constexpr int WINDOW_PIECES = 4, BOX_PIECES = 13;

void DrawPieces(Graphics& g, int x, int y, int width, int height, int first) {
    Game().resCom_->seb[AppData::RESCOM_SEB_WNDCORNER]->DrawRect(
        g, static_cast<float>(x), static_cast<float>(y), width, height, first);
}

/// "村人の一覧 1/4": the number of the page stands in no table.
std::string TranslateTitle(const std::string& title) {
    std::string label = Language::TranslateSoftLabel(title);
    // Only what stands before the last space is looked up, and the rest is put back with its
    // space, here " 1/4". A name that comes back unchanged counts as untranslated, and the label
    // stays whole.
    const size_t space = label.rfind(' ');
    if (space == label.npos) return label;
    const std::string name = label.substr(0, space);
    const std::string translated = Language::TranslateText(name);
    return translated == name ? label : translated + label.substr(space);
}

}  // namespace

void DrawWindow(Graphics& g, int width, int height, int top, const std::string& title, int center) {
    if (width < 1 || height < 1) return;
    // The window is centred on a 240 by 240 area and moved down by top: 200 by 100 with top 0
    // starts at (20, 70). The title's center is an x of that area, not of the window.
    const int x = (240 - width) / 2, y = top + (240 - height) / 2;
    g.FillRect(x - 1, y - 2, width + 2, 20, BORDER);
    g.FillRect(x, y - 1, width, 19, TITLE_GROUND);
    DrawSeb(g, x + 1, y, *Game().resCom_->seb[AppData::RESCOM_SEB_TITLEBAR], Game().resCom_->img, 0,
            1000, 1000, width - 2);
    g.DrawString(TranslateTitle(title), center, y + 2, Graphics::ANCHOR_CENTER, TITLE_TEXT);

    if (height < 19) return;  // the bar alone
    g.DrawRect(x - 1, y + 18, width + 1, height - 18, BORDER);
    // Covers the top line of the border just drawn, leaving its sides and bottom around the body.
    g.FillRect(x, y + 18, width, height - 18, BODY);
    if (width > 1 && height > 19) g.DrawRect(x, y + 18, width - 1, height - 19, BODY_LINE);
    // Takes in the border too: two rows above y, one below the body and one column on each side.
    DrawMoulding(g, x - 1, y - 2, width + 2, height + 3);
}

void DrawMoulding(Graphics& g, int x, int y, int width, int height) {
    constexpr int WOOD = 4;
    DrawPieces(g, x - WOOD, y - WOOD, width + 2 * WOOD, height + 2 * WOOD, WINDOW_PIECES);
}

void DrawBox(Graphics& g, int x1, int y1, int x2, int y2, int head) {
    const int width = x2 - x1, height = y2 - y1;
    // Three nested lines take 6 pixels each way, so 7 is the least that leaves any ground.
    if (width < 7 || height < 7) return;
    g.FillRect(x1, y1, width, height, BOX_GROUND);
    for (int i = 0; i < 3; ++i) {
        g.DrawRect2(x1 + i, y1 + i, width - 2 * i, height - 2 * i, BOX_LINES[i]);
    }
    DrawPieces(g, x1 - 1, y1 - 1, width + 2, height + 2, BOX_PIECES);
    // Clockwise from the top left, the order in which the frames from head on are taken.
    const Place corners[] = {{x1, y1}, {x2, y1}, {x2, y2}, {x1, y2}};
    for (const auto& [x, y] : corners)
        Game().resCom_->DrawSeb(g, x, y, AppData::RESCOM_SEB_WNDCORNER, head++);
}

// ---- Rounded and bevelled boxes

void DrawArcRect(Graphics& g, int x, int y, int w, int h, int r) {
    const int right = x + w, bottom = y + h, d = 2 * r;
    g.DrawLine(x, y + r, x, bottom - r);
    g.DrawLine(right, y + r, right, bottom - r);
    g.DrawLine(x + r, y, right - r, y);
    g.DrawLine(x + r, bottom, right - r, bottom);
    // Angles run counterclockwise from the right, so 90 to 180 is the top left quarter. Each arc
    // gets the square of its full circle, 2 * r wide.
    g.DrawArc(x, y, d, d, 90, 90, 1);
    g.DrawArc(x, bottom - d, d, d, 180, 90, 1);
    g.DrawArc(right - d, y, d, d, 0, 90, 1);
    g.DrawArc(right - d, bottom - d, d, d, 270, 90, 1);
}

void FillArcRect(Graphics& g, int x, int y, int w, int h, int r) {
    const int right = x + w, bottom = y + h, d = 2 * r;
    // A band of full width and two strips between the corners, with no overlap: 40 by 20 with r 5
    // gives 40 by 10 and twice 30 by 5.
    g.FillRect(x, y + r, w, h - d);
    g.FillRect(x + r, y, w - d, r);
    g.FillRect(x + r, bottom - r, w - d, r);
    g.FillArc(x, y, d, d, 90, 90);
    g.FillArc(x, bottom - d, d, d, 180, 90);
    g.FillArc(right - d, y, d, d, 0, 90);
    g.FillArc(right - d, bottom - d, d, d, 270, 90);
}

void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int32_t fill, int32_t border) {
    // Both helpers paint in the current colour of g, which is left at border afterwards.
    g.SetColor(fill);
    FillArcRect(g, x + 1, y + 1, w - 2, h - 2, r);
    g.SetColor(border);
    DrawArcRect(g, x, y, w - 1, h - 1, r);
}

void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int r0, int g0, int b0, int r1,
                     int g1, int b1) {
    DrawFillArcRect(g, x, y, w, h, r, Graphics::GetColorOfRGB(r0, g0, b0),
                    Graphics::GetColorOfRGB(r1, g1, b1));
}

void Draw3DBox(Graphics& g, int x, int y, int width, int height, const BoxColors& colors) {
    // The last column and row inside the border. In a box 20 wide the bevel takes columns 1 and 18
    // and the fill 2 to 17; the light line owns the top right pixel, the dark one the bottom left.
    const int right = x + width - 2, bottom = y + height - 2;
    g.DrawRect(x, y, width - 1, height - 1, colors.border);
    g.DrawLine(x + 1, y + 1, right, y + 1, 1, colors.light);
    g.DrawLine(x + 1, y + 2, x + 1, bottom - 1, 1, colors.light);
    g.DrawLine(x + 1, bottom, right, bottom, 1, colors.dark);
    g.DrawLine(right, y + 2, right, bottom - 1, 1, colors.dark);
    g.FillRect(x + 2, y + 2, width - 4, height - 4, colors.fill);
}

Box GetContainRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
    // The common part of both: (0, 0, 10, 10) and (6, 4, 10, 10) give (6, 4, 4, 6). Rectangles
    // that lie apart get a width or height of 0, not a negative one.
    const int x = std::max(x1, x2), y = std::max(y1, y2);
    return {x, y, std::max(0, std::min(x1 + w1, x2 + w2) - x),
            std::max(0, std::min(y1 + h1, y2 + h2) - y)};
}

// ---- Scroll bars

void DrawPageArrows(Graphics& g, int left, int right, int y, int frame) {
    constexpr int POINTS_LEFT = 3, POINTS_RIGHT = 1;
    // Grows from 0 to 3, a step every 5 frames, then starts again; both arrows move outwards by
    // it.
    const int sway = frame % 20 / 5;
    const Seb& arrows = *Game().resCom_->seb[AppData::RESCOM_SEB_BARW];
    GameView::AddTouch(g, GameView::ID_DLGPAGE, left - sway, y, arrows, POINTS_LEFT,
                       GameView::KEYID_LEFT);
    GameView::AddTouch(g, GameView::ID_DLGPAGE, right + sway, y, arrows, POINTS_RIGHT,
                       GameView::KEYID_RIGHT);
}

void DrawVerticalScroll(Graphics& g, int x, int y, int, int h, int value, int maximum,
                        int largeChange) {
    GameView::DrawVerticalScroll(g, x, y, h, value, maximum, largeChange, 0);
}

void DrawHorizontalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                          int largeChange) {
    g.FillRect(x, y + 1, w - 2, 1, TRACK);
    g.FillRect(x, y, 1, h, TRACK);
    g.FillRect(x + w - 3, y, 1, h, TRACK);
    // maximum is the last position, hence the + 1, and the total is at least 1 for the divisions.
    // With w 100, maximum 19, largeChange 5 and value 10 the thumb starts 50 along and is 25 wide;
    // when everything fits on one page it fills w.
    const int total = std::max({maximum, largeChange - 1, 0}) + 1;
    const int left = x + value * w / total;
    const int width = std::min(largeChange * w / total, x + w - left);
    if (width < 1) return;
    g.FillRect(left, y, width, h, THUMB);
    // Track colour on the four corner pixels makes the thumb look rounded.
    for (int cornerX : {left, left + width - 1}) {
        for (int cornerY : {y, y + h - 1}) g.FillRect(cornerX, cornerY, 1, 1, TRACK);
    }
}

}  // namespace vadrin::toolkit
