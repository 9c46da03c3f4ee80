// What the view adds when the screens have drawn: a list scrolls while the finger rests at its edge, a touch elsewhere
// unmarks a row, and the marked row gets its frame.
#include <algorithm>

#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/touch/surface_scope.h"
#include "game/surface/game_view.h"

namespace vadrin::surface {

// Frames a round of registration and adds what can be decided only once the screens' components
// are all there. The start forgets marked_, so a row that is no longer drawn loses its frame;
// Highlight may set it again in between. The end searches the components for a scroll bar and for
// rows that can be marked, changes or adds touch areas accordingly, and then lets the base class
// finish. The marker is drawn after that, so it lies over the rest. loopFrame_ advances once a
// round and times the blinking of the highlights.
void GameView::BeginTouchRegist(Graphics& g) {
    marked_.reset();
    SurfaceBase::BeginTouchRegist(g);
}

void GameView::EndTouchRegist(Graphics& g) {
    TouchComponent* bar = nullptr;  // the last one
    bool canMark = false;
    for (int i = 0; i < GetComponentLength(); ++i) {
        TouchComponent* component = GetComponent(i);
        // The bar for two columns is passed over, so its lists get no strips that scroll and don't
        // take over its place.
        if (IsScrollBar(component->id) && component->id != ID_VSCROLLBAR2) bar = component;
        canMark |= component->Check(TouchOption::FLAG_MARKER);
    }
    AddEdges(bar);
    if (bar && bar->option->args[1] >= bar->option->args[0]) YieldToRows(*bar);
    if (canMark)
        AddTouchComponent(ID_UNMARKER, 0, 0, GetGameWidth(), GetGameHeight(), 0,
                          TouchOption::Create(TouchOption::FLAG_THROUGH));
    SurfaceBase::EndTouchRegist(g);
    loopFrame_ = (loopFrame_ + 1) % INT32_MAX;
    if (marked_) DrawMarker(g, *marked_);
}

/// The first and the last line of the list reach further out. While one of them is held, the space beyond scrolls.
void GameView::AddEdges(TouchComponent* bar) {
    auto isRow = [](const TouchComponent& c) { return c.id == ID_SLIST || c.id == ID_SLIST2; };
    // Takes the low 16 bits as a signed number, so 0x30005 counts as row 5 whatever its type.
    auto index = [](const TouchComponent& c) { return static_cast<int16_t>(c.value); };
    const TouchComponent *first = nullptr, *last = nullptr;
    for (int i = 0; i < GetComponentLength(); ++i) {
        const TouchComponent* row = GetComponent(i);
        if (!isRow(*row)) continue;
        if (!first || index(*row) < index(*first)) first = row;
        if (!last || index(*row) > index(*last)) last = row;
    }
    if (!first) return;

    // Taken before the loop changes any row, since the rows are compared with these edges. Several
    // rows can lie on one line, and a single line is both top and bottom.
    const int top = first->y, bottom = last->y + last->height;
    int left = first->x, right = left;
    bool isTopHeld = false, isBottomHeld = false;
    for (int i = 0; i < GetComponentLength(); ++i) {
        TouchComponent& row = *GetComponent(i);
        if (!isRow(row)) continue;
        const bool isInTop = row.y == top, isInBottom = row.y + row.height == bottom;
        if (!isInTop && !isInBottom) continue;
        left = std::min(left, row.x);
        right = std::max(right, row.x + row.width);
        const bool isHeld = CheckTouch(row.id, row.value);
        // The lower edge stays where it is: a row at 100 with height 30 becomes 90 with height 40.
        if (isInTop) row.y -= 10, row.height += 10, isTopHeld |= isHeld;
        if (isInBottom) row.height += 10, isBottomHeld |= isHeld;
    }
    if (!bar) return;
    auto add = [&](int y, int height, int value) {
        // Without a Graphics nothing is drawn and the area is taken as units of the view. The
        // bar's args go along for OnTouchVScrollButton.
        Register(nullptr, ID_VSCROLLBTN, {left, y, right - left, height}, value,
                 TouchOption::Create(bar->option->args));
    };
    // The strip fills the space above the widened row. It is registered again while it is held
    // itself, or it would vanish once the finger left the row.
    if (isTopHeld || CheckTouch(ID_VSCROLLBTN, bar->value)) add(0, top - 10, bar->value);
    if (isBottomHeld || CheckTouch(ID_VSCROLLBTN, bar->value | 1))
        add(bottom + 10, 240, bar->value | 1);
}

/// There is nothing to scroll: the bar leaves its place to the rows.
void GameView::YieldToRows(TouchComponent& bar) {
    // The bar stays but gives way by priority, and moves right by the 20 that the rows gain.
    bar.option->flag |= TouchOption::FLAG_MIN_PRIORITY;
    bar.x += 20;
    for (int i = 0; i < GetComponentLength(); ++i) {
        TouchComponent& row = *GetComponent(i);
        if (row.id == ID_SLIST) row.width += 20;
    }
}

/// A frame that moves outwards and fades, again and again.
void GameView::DrawMarker(Graphics& g, Area area) {
    float x = static_cast<float>(area.x), y = static_cast<float>(area.y);
    float w = static_cast<float>(area.w), h = static_cast<float>(area.h);
    const bool isLarge = area.w > 30 && area.h > 30;
    if (isLarge) x += 4, y += 3, w -= 8, h -= 6;
    // Six steps, held for 3 frames each on a large row and 2 on a small one. Frame 10 is step 3
    // when large and 5 when small.
    const int step = markComponentFrame_ / (isLarge ? 3 : 2) % 6;
    markComponentFrame_ = (markComponentFrame_ + 1) % INT32_MAX;

    const SurfaceScope view(g, *this);
    // Step 0 would give 256 and is cut to 255; step 5 gives 96.
    const int opacity = std::min(255, 256 - 32 * step);
    const RenderModeScope mode(g, Graphics::OP_ADD, opacity, 255 - opacity);
    DrawMarkerFrame(g, x + 2, y - 3, w - 4, h + 6, 0);
    // The second frame lies outside the first by as many units as the step; at step 0 the two
    // would coincide.
    if (step > 0) DrawMarkerFrame(g, x + 2, y - 3, w - 4, h + 6, static_cast<float>(step));
}

void GameView::DrawMarkerFrame(Graphics& g, float x, float y, float w, float h, float out) {
    constexpr float END = 5;
    const float left = x - out, top = y - out, width = w + 2 * out, height = h + 2 * out;
    // The end pieces keep their width of 5 and lie outside the given width; the centre is what
    // stretches.
    DrawScaledImage(g, left - END, top, END, height, TEX_MARKER_LEFT);
    DrawScaledImage(g, left, top, width, height, TEX_MARKER_CENTER);
    DrawScaledImage(g, left + width, top, END, height, TEX_MARKER_RIGHT);
}

}  // namespace vadrin::surface
