/*
 * Builds bars from three pieces and windows from nine, with corners and ends at their own size and
 * the parts between filled to the wanted length. The public methods only wrap their arguments in
 * Pieces, which hides whether the pieces are successive frames or successive layers of one frame.
 * DrawBar places a start, a middle and an end along one axis; DrawWindow fills its middle row
 * itself and leaves the top and bottom rows to DrawBar. In both, a negative start of the first
 * piece means that the border hangs outside the given size.
 */
#include <algorithm>

#include "framework/media/seb.h"
#include "framework/render/graphics_scopes.h"

namespace tovan::orrin::ui {

// The pieces of a bar or window: frames from `head` on, or layers of one frame. Frames are drawn as they lie
// about their drawing point; layers lie side by side as in the finished picture and are moved from there.
struct Seb::Pieces {
    // Special values of thickness; any other value is a size in pixels. As 0 is taken, the Rect
    // methods return early on a size of 0, and a size of -1 means as thick as the middle piece.
    static constexpr int32_t AS_DRAWN = 0, AS_MIDDLE = -1;

    const Seb& seb;
    int32_t frame;  // -1: the pieces are frames
    int32_t head;
    int32_t thickness = AS_DRAWN;  // to which all pieces of a bar are stretched

    bool AreLayers() const { return frame >= 0; }
    int32_t Frame(int32_t i) const { return AreLayers() ? frame : head + i; }
    // Pieces that are frames are filled with their layer 0 alone, whereas Draw shows all layers of
    // such a frame.
    int32_t Layer(int32_t i) const { return AreLayers() ? head + i : 0; }
    Rect Place(int32_t i) const {
        return AreLayers() ? seb.GetBRect(frame, head + i) : seb.GetBRect(head + i);
    }
    void Draw(Graphics& g, float x, float y, int32_t i) const {
        seb.Draw(g, x, y, Frame(i), AreLayers() ? Layer(i) : ALL_LAYERS);
    }
    void Fill(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t i,
              WrapModes horizontal = WrapModes::Repeat,
              WrapModes vertical = WrapModes::Repeat) const {
        seb.DrawRectLayer(g, x, y, static_cast<float>(width), static_cast<float>(height), Frame(i),
                          Layer(i), horizontal, vertical);
    }
};

// Pieces 0, 1 and 2 are the start, the middle and the end. Extent turns their boxes into distances
// along and across the bar, so the arithmetic below serves both directions.
void Seb::DrawBar(Graphics& g, float x, float y, int32_t length, const Pieces& pieces,
                  bool vertical) const {
    const LocalCoordinateScope local(g, x, y);
    struct Extent {
        int32_t start, size, side, thickness;  // along the bar, across it
    };
    auto extent = [&](int32_t i) {
        const Rect r = pieces.Place(i);
        return vertical ? Extent{r.Y, r.Height, r.X, r.Width} : Extent{r.X, r.Width, r.Y, r.Height};
    };
    const Extent first = extent(0), middle = extent(1), last = extent(2);
    const bool layers = pieces.AreLayers(), hanging = first.start < 0;
    // Layers are moved to the bar's side, those of an upright bar only when its caps hang outside.
    const bool keepsSide = !layers || (vertical && !hanging);
    const int32_t thickness =
        pieces.thickness == Pieces::AS_MIDDLE ? middle.thickness : pieces.thickness;

    auto draw = [&](int32_t i, const Extent& piece, int32_t at, int32_t size) {
        const auto along = static_cast<float>(at);
        // The sprite's own TransX or TransY is added again when it is drawn. Taking off the side
        // of a layer that lies at 12 therefore puts it right on the bar's line.
        const auto side = static_cast<float>(keepsSide ? 0 : -piece.side);
        const float px = x + (vertical ? side : along), py = y + (vertical ? along : side);
        const bool tiled = i == 1;
        // Ends without a set thickness are drawn as ordinary sprites. The middle is always tiled,
        // and with a set thickness the ends are filled as well, so that they can be stretched
        // across.
        if (thickness == Pieces::AS_DRAWN && !tiled) {
            pieces.Draw(g, px, py, i);
            return;
        }
        // -1 makes DrawRectLayer use the sprite's own size across the bar.
        const int32_t across = thickness == Pieces::AS_DRAWN ? -1 : thickness;
        const WrapModes wrapAlong = tiled ? WrapModes::Repeat : WrapModes::Scale;
        const WrapModes wrapAcross =
            thickness == Pieces::AS_DRAWN ? WrapModes::Repeat : WrapModes::Scale;
        if (vertical) pieces.Fill(g, px, py, across, size, i, wrapAcross, wrapAlong);
        else pieces.Fill(g, px, py, size, across, i, wrapAlong, wrapAcross);
    };

    int32_t firstAt = 0, middleAt, middleSize, lastAt;
    if (hanging) {  // the caps lie outside
        // With frames, a start of -8, a size of 12, a last.start of -2 and a length of 100, the
        // middle runs from 4 for 94 pixels and meets the end piece at 98. Layers take the length
        // as it is, and their last piece is moved back by its own start so that it begins at the
        // length.
        middleAt = first.start + first.size;
        middleSize = layers ? length : last.start + length - middleAt;
        lastAt = layers ? length - last.start : length;
    } else {
        // A bar is never shorter than its two ends. With ends of 10 and 12, a length of 100 leaves
        // 78 for the middle and puts the end at 88; a length of 15 grows to 22 and the middle
        // vanishes.
        length = std::max(length, first.size + last.size);
        middleAt = first.size, middleSize = length - first.size - last.size;
        lastAt = length - last.size;
        // Layers already lie at their places in the finished picture, so each start is taken off:
        // an end that lies at 26 and belongs at 88 is drawn from 62.
        if (layers) firstAt -= first.start, middleAt -= middle.start, lastAt -= last.start;
    }
    // The middle comes first, so the ends lie over it wherever they overlap.
    if (middleSize > 0) draw(1, middle, middleAt, middleSize);
    draw(0, first, firstAt, first.size);
    draw(2, last, lastAt, last.size);
}

// The pieces count row by row: 0 to 2 on top, 3 to 5 in the middle, 6 to 8 at the bottom. The
// boxes of 0, 2 and 6 give the measures of the border.
void Seb::DrawWindow(Graphics& g, float x, float y, int32_t width, int32_t height,
                     const Pieces& pieces) const {
    const LocalCoordinateScope local(g, x, y);
    auto fill = [&](int32_t i, int32_t left, int32_t top, int32_t w, int32_t h) {
        pieces.Fill(g, x + static_cast<float>(left), y + static_cast<float>(top), w, h, i);
    };
    auto row = [&](int32_t at, int32_t i) {
        DrawBar(g, x, y + static_cast<float>(at), width, {*this, pieces.frame, pieces.head + i},
                false);
    };

    const bool layers = pieces.AreLayers();
    const Rect topLeft = pieces.Place(0), topRight = pieces.Place(2), bottomLeft = pieces.Place(6);
    if (topLeft.X < 0) {  // the border hangs outside
        const int32_t length = layers ? height : bottomLeft.Y + height - topLeft.Bottom();
        if (length > 0) {
            // The sides keep their own width through -1 and are tiled downwards only.
            fill(3, 0, topLeft.Bottom(), -1, length);
            // With a hanging border the given size is that of the inside, so the centre fills all
            // of it.
            fill(4, 0, 0, width, height);
            fill(5, layers ? width - topRight.X : width, topRight.Bottom(), -1, length);
        }
        // For layers DrawBar takes the row's own Y off, so it is added again here; frames keep
        // their place about the drawing point. Both rows are drawn even if no height is left
        // between them.
        row(layers ? topLeft.Y : 0, 0);
        row(height, 6);
        return;
    }
    // The window grows until its corners fit. With 100 by 60, corners 10 and 12 wide and 8 and 9
    // high, the centre gets 78 by 43.
    width = std::max(width, topLeft.Width + topRight.Width);
    height = std::max(height, topLeft.Height + bottomLeft.Height);
    const int32_t middleWidth = width - topLeft.Width - topRight.Width;
    const int32_t middleHeight = height - topLeft.Height - bottomLeft.Height;
    if (middleWidth > 0 && middleHeight > 0) {
        const int32_t right = width - topRight.Width;
        if (layers) {
            // Layers 3 and 4 bring their distance from the corner in their own position, so they
            // start at 0. Only the right side has to move with the width, less the X that it
            // already has. Frames get the full distances below.
            fill(3, 0, 0, -1, middleHeight);
            fill(4, 0, 0, middleWidth, middleHeight);
            fill(5, right - pieces.Place(5).X, 0, -1, middleHeight);
        } else {
            fill(3, 0, topLeft.Height, -1, middleHeight);
            fill(4, topLeft.Width, topLeft.Height, middleWidth, middleHeight);
            fill(5, right, topRight.Height, -1, middleHeight);
        }
    }
    // The rows come after the middle parts and cover them where they overlap.
    row(0, 0);
    row(height - bottomLeft.Height, 6);
}

void Seb::DrawHorizontal(Graphics& g, float x, float y, int32_t width, int32_t head) const {
    DrawBar(g, x, y, width, {*this, -1, head}, false);
}

void Seb::DrawVertical(Graphics& g, float x, float y, int32_t height, int32_t head) const {
    DrawBar(g, x, y, height, {*this, -1, head}, true);
}

void Seb::DrawHorizontalRect(Graphics& g, float x, float y, int32_t width, int32_t height,
                             int32_t head) const {
    // A height of 0 would mean AS_DRAWN to DrawBar and show the bar at its own thickness, so it is
    // caught here.
    if (height != 0) DrawBar(g, x, y, width, {*this, -1, head, height}, false);
}

void Seb::DrawVerticalRect(Graphics& g, float x, float y, int32_t width, int32_t height,
                           int32_t head) const {
    if (width != 0) DrawBar(g, x, y, height, {*this, -1, head, width}, true);
}

// The frame must not be negative, as Pieces would then take headLayer for a frame number. This
// holds for all the Layer methods below.
void Seb::DrawHorizontalLayer(Graphics& g, float x, float y, int32_t width, int32_t frame,
                              int32_t headLayer) const {
    DrawBar(g, x, y, width, {*this, frame, headLayer}, false);
}

void Seb::DrawVerticalLayer(Graphics& g, float x, float y, int32_t height, int32_t frame,
                            int32_t headLayer) const {
    DrawBar(g, x, y, height, {*this, frame, headLayer}, true);
}

void Seb::DrawHorizontalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height,
                                  int32_t frame, int32_t headLayer) const {
    if (height != 0) DrawBar(g, x, y, width, {*this, frame, headLayer, height}, false);
}

void Seb::DrawVerticalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height,
                                int32_t frame, int32_t headLayer) const {
    if (width != 0) DrawBar(g, x, y, height, {*this, frame, headLayer, width}, true);
}

// Integer sizes with a head draw a window of nine frames, unlike the DrawRect with wrap modes,
// which spreads a single sprite.
void Seb::DrawRect(Graphics& g, float x, float y, int32_t width, int32_t height,
                   int32_t head) const {
    DrawWindow(g, x, y, width, height, {*this, -1, head});
}

// Uses nine layers of one frame, from headLayer to headLayer + 8.
void Seb::DrawRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                        int32_t headLayer) const {
    DrawWindow(g, x, y, width, height, {*this, frame, headLayer});
}

}  // namespace tovan::orrin::ui
