/*
 * Lets rectangles be drawn, reshaped and removed with the mouse over a surface while shift is
 * held, and shows their position and size. Each is kept as two opposite corners in surface units,
 * that is, pixels at a scale of 100; whole-number bounds and the four handles are worked out from
 * these when needed. Update turns the mouse state into a press, a drag or a removal, and Draw
 * shows the result. Both share currentPaintRect_, which is -1 when nothing is dragged, and
 * currentPaintPoint_ says which of the two corners follows the mouse.
 */
#include "framework/shell/app/paint_mode.h"

#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/touch/surface_scope.h"
#include "host/host.h"

namespace tovan::orrin::surface {

namespace {

constexpr float REACH = 6;  // units from which a corner is caught

bool IsShiftHeld() {
    const host::Input& input = *host::get().input;
    return input.held(host::Key::ShiftLeft) || input.held(host::Key::ShiftRight);
}

PaintMode::Place MouseOn(const SurfaceBase& surface) {
    const host::Mouse& mouse = host::get().input->mouse();
    // The mouse counts y from the bottom, the surface from the top: at a height of 800, a mouse y
    // of 200 becomes 600. The offset from the surface is then divided by its scale in percent, so
    // 200 pixels at 200 are 100 units.
    const float y = static_cast<float>(TovanPlugin::GetHeight()) - mouse.y;
    return {(mouse.x - static_cast<float>(surface.GetX())) * 100 / surface.GetScaleRatio(),
            (y - static_cast<float>(surface.GetY())) * 100 / surface.GetScaleRatio()};
}

}  // namespace

std::array<int32_t, 4> PaintMode::GetPaintRect(const Corners& corners) {
    // A drag may cross over the fixed corner, so the two corners can come in any order.
    const auto [left, right] = std::minmax(corners[0].x, corners[1].x);
    const auto [top, bottom] = std::minmax(corners[0].y, corners[1].y);
    // The 0.1 lifts values just under a whole number: 10.95 becomes 11, while 10.5 becomes 10.
    // Width and height are taken between the cut edges, so an edge that is not dragged stays put.
    const int32_t x = TruncInt(left + 0.1f), y = TruncInt(top + 0.1f);
    return {x, y, TruncInt(right + 0.1f) - x, TruncInt(bottom + 0.1f) - y};
}

std::array<PaintMode::Place, 4> PaintMode::GetPaintHandlePoint(const Corners& corners) {
    const auto [x, y, width, height] = GetPaintRect(corners);
    // The order is top left, top right, bottom right, bottom left, and Press relies on it. Left
    // and top lie one unit outside: x 10 with width 5 has handles at 9 and 15.
    const float left = static_cast<float>(x - 1), right = static_cast<float>(x + width);
    const float top = static_cast<float>(y - 1), bottom = static_cast<float>(y + height);
    return {{{left, top}, {right, top}, {right, bottom}, {left, bottom}}};
}

std::optional<PaintMode::Handle> PaintMode::GetSelectPaintPoint(Place at) const {
    std::optional<Handle> nearest;
    // Squared distances are compared, so the limit is 36 and no root is needed. A corner at
    // exactly that distance is still caught, and among equally near ones the last wins.
    float least = REACH * REACH;
    for (size_t rect = 0; rect < paintRects_.size(); ++rect) {
        const auto handles = GetPaintHandlePoint(paintRects_[rect]);
        for (size_t corner = 0; corner < handles.size(); ++corner) {
            const float dx = handles[corner].x - at.x, dy = handles[corner].y - at.y;
            if (dx * dx + dy * dy > least) continue;
            least = dx * dx + dy * dy;
            nearest = Handle{rect, corner};
        }
    }
    return nearest;
}

bool PaintMode::HasMouse() { return IsShiftHeld() && IApplication::IsPaintModeEnable(); }

void PaintMode::Update(const SurfaceBase& surface) {
    const host::Mouse& mouse = host::get().input->mouse();
    if (HasMouse()) {
        const Place at = MouseOn(surface);
        const float scale = surface.GetScaleRatio();
        const Place inside{
            std::clamp(at.x, 0.0f, static_cast<float>(surface.GetWidth()) * 100 / scale),
            std::clamp(at.y, 0.0f, static_cast<float>(surface.GetHeight()) * 100 / scale)};
        // Handles are looked for at the unclamped place, because those of a rectangle at the edge
        // lie just outside the surface. What gets stored is the clamped place.
        if (mouse.pressed[0]) return Press(at, inside);
        if (mouse.pressed[1]) return Remove();
        if (mouse.held[0] && currentPaintRect_ != -1) {
            paintRects_[currentPaintRect_][currentPaintPoint_] = inside;
            return;
        }
    }
    // Reached when shift or the button is let go, which ends the drag; the rectangle keeps its
    // last shape.
    currentPaintRect_ = -1;
}

void PaintMode::Press(Place at, Place inside) {
    if (const std::optional<Handle> handle = GetSelectPaintPoint(at)) {
        const auto [x, y, width, height] = GetPaintRect(paintRects_[handle->rect]);
        const float left = static_cast<float>(x), right = static_cast<float>(x + width);
        const float top = static_cast<float>(y), bottom = static_cast<float>(y + height);
        // Corners 0 and 2 lie on one diagonal, 1 and 3 on the other. The rectangle is stored anew
        // along the diagonal of the caught corner, left end first, so that the opposite corner
        // stays fixed. Corner 3 gives left bottom and right top, and point 0 is dragged.
        const bool isTopLeftToBottomRight = handle->corner % 2 == 0;
        paintRects_[handle->rect] = isTopLeftToBottomRight
                                        ? Corners{{{left, top}, {right, bottom}}}
                                        : Corners{{{left, bottom}, {right, top}}};
        currentPaintRect_ = static_cast<int>(handle->rect);
        currentPaintPoint_ = handle->corner == 1 || handle->corner == 2;  // the one on the right
        return;
    }
    // A new rectangle starts with no size, and its second corner follows the mouse from here on.
    paintRects_.push_back({inside, inside});
    currentPaintRect_ = static_cast<int>(paintRects_.size()) - 1;
    currentPaintPoint_ = 1;
}

void PaintMode::Remove() {
    if (!paintRects_.empty()) {
        const auto last = paintRects_.end() - 1;
        // During a drag the dragged rectangle goes, otherwise the one added last.
        paintRects_.erase(currentPaintRect_ == -1 ? last : paintRects_.begin() + currentPaintRect_);
    }
    // The index would now point to another rectangle or past the end, so the drag ends with the
    // removal.
    currentPaintRect_ = currentPaintPoint_ = -1;
}

void PaintMode::Draw(Graphics& g, const SurfaceBase& surface) const {
    if (paintRects_.empty() || !IApplication::IsPaintModeEnable()) return;
    const std::optional<Handle> under = GetSelectPaintPoint(MouseOn(surface));
    // The lower edge of the surface in units, the limit for the size labels below.
    const float bottom = static_cast<float>(surface.GetHeight()) * 100 / surface.GetScaleRatio();
    const SurfaceScope area(g, surface);
    const FontScope font(g, 6);
    const float lineHeight = static_cast<float>(g.GetFont().GetHeight());
    auto label = [&](const std::string& text, float x, float y) {
        g.FillRect(x - 0.5f, y - 0.5f, g.StringWidthF(text) + 1, lineHeight + 1,
                   Graphics::GetColorOfRGB(0, 0, 0, 150));
        g.DrawString(text, x, y, Graphics::TEXT_ANCHOR, Graphics::WHITE);
    };
    for (size_t i = 0; i < paintRects_.size(); ++i) {
        const auto [left, top, w, h] = GetPaintRect(paintRects_[i]);
        const float x = static_cast<float>(left), y = static_cast<float>(top);
        const float width = static_cast<float>(w), height = static_cast<float>(h);
        // Drawn one unit outside, so the line does not cover the marked area itself.
        g.DrawRect2(x - 1, y - 1, width + 2, height + 2, Graphics::RED);
        if (static_cast<int>(i) != currentPaintRect_ && IsShiftHeld()) {
            const auto handles = GetPaintHandlePoint(paintRects_[i]);
            for (size_t corner = 0; corner < handles.size(); ++corner) {
                // No handle is lit during a drag, even if the mouse passes over one of another
                // rectangle.
                const bool isUnder =
                    currentPaintRect_ == -1 && under && under->rect == i && under->corner == corner;
                g.FillRect(handles[corner].x - 0.5f, handles[corner].y - 0.5f, 2, 2,
                           isUnder ? Graphics::WHITE : Graphics::GetColorOfRGB(255, 150, 255));
            }
        }
        // Above the rectangle, or at the very top when there is no room: with a line height of 8,
        // y 20 puts the label at 11 and y 5 puts it at 0.
        label(std::to_string(left) + "," + std::to_string(top), x,
              y > lineHeight ? y - lineHeight - 1 : 0);
        const std::string size = std::to_string(w) + "x" + std::to_string(h);
        // Ends flush with the right edge, below the rectangle but never past the surface: with
        // bottom 200, line height 8 and a rectangle ending at 198, it moves up from 199 to 192.
        label(size, x + width - g.StringWidthF(size),
              std::min(y + height + 1, bottom - lineHeight));
    }
}

}  // namespace tovan::orrin::surface
