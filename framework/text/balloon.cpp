/*
 * Lays out and paints a balloon from the point of its tail upwards. Drawn into an image, it only
 * queues a copy that has taken over the image's scale and clip; drawn to the screen, it picks the
 * font size, computes a Shape, cuts that to clip and masks, and paints frame and contents. The
 * steps depend on this order: the shape is measured with the font that was set before, and the
 * clip is derived from the shape.
 */
#include "framework/text/balloon.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "framework/core/arithmetic.h"
#include "framework/core/tovan_math.h"
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"

namespace tovan::orrin::ui {

namespace {

// FitFontSize stops here, even if the text is still too wide.
constexpr int SMALLEST_FONT = 5;
constexpr float OUTER = 200;  // how far beyond the frame the pictures beside the text may reach

float F(int value) { return static_cast<float>(value); }

// Chooses between plain and tagged text by "<", as DrawContents does, so that the measured width
// is that of the drawn text. The "\b" is the same mark as there.
int TextWidth(const Font& font, const std::string& text) {
    return text.find('<') == text.npos ? font.StringWidth("\b" + text)
                                       : font.StringWidth2("\b" + text);
}

// Pictures are painted in every frame: the copies that they have let go of are used again.
std::shared_ptr<Balloon> CopyOf(const Balloon& balloon) {
    static auto* copies = new std::vector<std::shared_ptr<Balloon>>;  // outlives every picture
    for (const std::shared_ptr<Balloon>& copy : *copies) {
        // A count of 1 means that only this pool still holds the copy. Overwriting one with a
        // higher count would change a balloon that is still waiting to be drawn.
        if (copy.use_count() > 1) continue;
        *copy = balloon;
        return copy;
    }
    return copies->emplace_back(std::make_shared<Balloon>(balloon));
}

// Puts the upper left corner of the frame's bounds at x, wherever the frame has its origin, and
// centres it on the line of text. With a font height of 10, a picture 12 high starts 1 above the
// line.
void DrawSideSprite(Graphics& g, const Ref<Seb>& seb, int frame, float x, float top,
                    float fontHeight) {
    if (!seb) return;
    Rect rect = seb->GetBRect(frame);
    seb->DrawFrame(g, x - F(rect.X), top - F(rect.Y) + (fontHeight - F(rect.Height)) * 0.5f,
                   seb->img(), frame, Seb::ALL_LAYERS);
}

}  // namespace

// Where everything lies.
struct Balloon::Shape {
    float tipX, tipY;                // where the tail points
    float left, top, right, bottom;  // of the frame
    int firstWidth, firstHeight;     // of piece 0
    int thirdWidth, seventhHeight;   // of pieces 2 and 6
    float lineTop;                   // of a text in the usual size
    float overhang;                  // how far the text reaches into the frame's corners
    int fontSize;
    RectangleF clip;  // what may be drawn, in units of the scale
};

Balloon::Balloon(std::string_view text, int32_t color)
    : TextColor(color), Seb(Tovanlib::GetSeb(Tovanlib::BALLOON)), text_(text) {}

std::string Balloon::GetText() const { return Language::TranslateText(text_); }

// Kept as edges, not as a size, and in the coordinates that Draw's matrix maps from. Masks add up;
// a queued copy takes them along.
void Balloon::AddMask(int x, int y, int width, int height) {
    maskList_.push_back({x, y, x + width, y + height});
}

void Balloon::SetClip(int x, int y, int width, int height) {
    clip_ = {x, y, x + width, y + height};
    isClip_ = true;
}

void Balloon::SetSpace(int left, int right, int top, int bottom, BalloonRender render) {
    leftSpace_ = left;
    rightSpace_ = right;
    topSpace_ = top;
    bottomSpace_ = bottom;
    // Sprites of an earlier call would otherwise still be painted in rooms that were not measured
    // for them.
    leftSpaceSeb_ = rightSpaceSeb_ = nullptr;
    render_ = std::move(render);
}

void Balloon::SetSpace(Ref<ui::Seb> left, int leftFrame, Ref<ui::Seb> right, int rightFrame,
                       int top, int bottom, BalloonRender render) {
    auto room = [](const Ref<ui::Seb>& seb, int frame) {
        // One pixel more than the picture, as a gap to the text.
        return seb ? seb->GetBRect(frame).Width + 1 : 0;
    };
    // Must come before the sprites are stored, because this overload clears them.
    SetSpace(room(left, leftFrame), room(right, rightFrame), top, bottom, std::move(render));
    leftSpaceSeb_ = std::move(left);
    rightSpaceSeb_ = std::move(right);
    leftSpaceSebFrame_ = leftFrame;
    rightSpaceSebFrame_ = rightFrame;
}

void Balloon::Draw(Graphics& g, float x, float y, const Matrix& matrix) {
    if (!g.IsGUI()) {
        // Without a target there is nothing to queue, and the draw isn't counted either.
        if (g.GetTarget()) {
            Queue(g, x, y);
            ++Frame;
        }
        return;
    }
    const std::string text = GetText();
    float tipX = x, tipY = y;
    // Declared outside the condition so that scale and coordinates last until the contents are
    // painted. They end in reverse order.
    std::optional<MatrixScope> scaled;
    std::optional<LocalCoordinateScope> coordinates;
    if (g.CheckLocalMatrix() || Scale * scale2_ != 1) {
        scaled.emplace(g, Matrix::ScaleTemporary(Scale * scale2_, Scale * scale2_));
        coordinates.emplace(g, tipX, tipY);
    }
    // MakeShape and DrawContents read size and height from the font of g, so this has to be in
    // place before they run.
    FontScope font(g, FitFontSize(g, text));
    Shape shape = MakeShape(g, text, tipX, tipY);
    // Takes the caller's x and y next to the tip in the shape, since clip and masks refer to the
    // former and the drawing to the latter.
    if (CutToMasks(shape, x, y, matrix)) {
        ClipScope clip(g, shape.clip.left * Scale, shape.clip.top * Scale,
                       shape.clip.Width() * Scale, shape.clip.Height() * Scale);
        if (Seb) DrawFrame(g, shape);
        DrawContents(g, shape, text);
    }
    // Also counts draws in which the masks hid the balloon, so an animation goes on behind them.
    ++Frame;
}

void Balloon::Queue(Graphics& g, float x, float y) const {
    std::shared_ptr<Balloon> copy = CopyOf(*this);
    // Measures how a sample area of 60 by 20 arrives on the screen, and takes the smaller ratio so
    // that the balloon keeps its proportions. An area of 120 by 30 gives min(2, 1.5) = 1.5.
    RectangleF line = g.GetTransRectGUI(0, 0, 60, 20);
    copy->Scale *= std::min(line.Width() / 60, line.Height() / 20);
    // The clip of g won't be there any more when the copy is drawn, so the copy carries it. If g
    // has none, a clip set on the balloon itself stays.
    if (g.IsClipEnable()) {
        auto [left, top, width, height] = g.GetClip();
        copy->SetClip(left, top, width, height);
    } else if (const Graphics::ImageClip* clip = g.GetImageClip()) {
        copy->SetClip(TruncInt(clip->x), TruncInt(clip->y), TruncInt(clip->width),
                      TruncInt(clip->height));
    }
    g.AddBalloon(std::move(copy), x, y);
}

// Tries one size after the other, from FontSize down, until the text fits WidthMax, which is
// scaled like the balloon. A WidthMax of 0 leaves the size alone.
int Balloon::FitFontSize(const Graphics& g, const std::string& text) const {
    Font font = g.GetFont();
    int size = FontSize;
    font.SetSize(size, true);
    while (WidthMax > 0 && size > SMALLEST_FONT &&
           F(TextWidth(font, text)) > Scale * scale2_ * F(WidthMax))
        font.SetSize(--size, true);
    return size;
}

Balloon::Shape Balloon::MakeShape(const Graphics& g, const std::string& text, float tipX,
                                  float tipY) const {
    // Without sprites the pieces have no size, and the same sums place the bare text.
    auto piece = [&](int frame) { return Seb ? Seb->GetBRect(frame) : Rect(0, 0, 0, 0); };
    Shape s{};
    s.tipX = tipX;
    s.tipY = tipY;
    s.fontSize = g.GetFont().GetSize();
    s.firstWidth = piece(0).Width;
    s.firstHeight = piece(0).Height;
    s.thirdWidth = piece(2).Width;
    s.seventhHeight = piece(6).Height;
    int textWidth = TextWidth(g.GetFont(), text);
    // The text may reach 3 or 4 pixels into the corner pieces, half on each side. A text 40 wide
    // gives 37, made even 36, and an overhang of 2; between corners 6 wide the frame is then 48
    // wide.
    int inner = std::max(textWidth - 3, 0) & ~1;  // even, so that the tail sits in the middle
    int width = leftSpace_ + s.firstWidth + inner + s.thirdWidth + rightSpace_;
    // The middle row is only as high as the extra space above and below. Without such space it has
    // no height, and the upper pieces meet the lower ones.
    int height = s.firstHeight + s.seventhHeight + topSpace_ + bottomSpace_;
    s.left = tipX - F(width / 2) - 1;
    s.right = s.left + F(width);
    // The frame ends 2 above the tip, which leaves room for the point of the tail.
    s.top = tipY - F(height) - 2;
    s.bottom = s.top + F(height);
    s.lineTop = s.top + 4 + F(topSpace_);
    s.overhang = F(textWidth - inner) * 0.5f;
    return s;
}

// False: the balloon doesn't show.
bool Balloon::CutToMasks(Shape& shape, float x, float y, const Matrix& matrix) const {
    const float s = Scale;
    // The box is the frame with 2 more below for the tail, and decides what the masks hide. The
    // wider outer rectangle becomes the clip, so that side pictures larger than the frame aren't
    // cut off without need.
    RectangleF box(shape.left / s, shape.top / s, shape.right / s,
                   (shape.bottom + (isTail_ ? 2 : 0)) / s);
    RectangleF outer(box.left - OUTER, box.top - OUTER, box.right + OUTER, box.bottom + OUTER);
    auto toDrawing = [&](const Rectangle& rect) {
        auto [left, top] = matrix.MapPoints(F(rect.left), F(rect.top));
        auto [right, bottom] = matrix.MapPoints(F(rect.right), F(rect.bottom));
        // Moves the mapped rectangles to where the tip lies in the drawing. With an identity
        // matrix and both scales 1 this is just the tip minus (x, y).
        float dx = shape.tipX / s - x / s / s / scale2_, dy = shape.tipY / s - y / s / s / scale2_;
        return RectangleF(left / s / s + dx, top / s / s + dy, right / s / s + dx,
                          bottom / s / s + dy);
    };
    if (isClip_) {
        RectangleF clip = toDrawing(clip_);
        outer.right = std::min(clip.right, outer.right);
        outer.bottom = std::min(clip.bottom, outer.bottom);
        // Keeps left from passing right if the clip lies beside the balloon. With outer from -200
        // to 260 and a clip from 300 to 400 both edges become 260, an empty width.
        outer.left = std::min(std::max(clip.left, outer.left), outer.right);
        outer.top = std::min(std::max(clip.top, outer.top), outer.bottom);
        // The masks are compared with the part that the clip leaves, not with the whole frame.
        box = {std::max(outer.left, box.left), std::max(outer.top, box.top),
               std::min(outer.right, box.right), std::min(outer.bottom, box.bottom)};
    }
    for (const Rectangle& rect : maskList_) {
        const RectangleF mask = toDrawing(rect);
        auto within = [](float edge, float from, float to) { return from <= edge && edge <= to; };
        if (TovanMath::CheckHitRect(box.left, box.top, box.Width(), box.Height(), mask.left,
                                    mask.top, mask.Width(), mask.Height())) {
            bool left = within(box.left, mask.left, mask.right);
            bool right = within(box.right, mask.left, mask.right);
            bool top = within(box.top, mask.top, mask.bottom);
            bool bottom = within(box.bottom, mask.top, mask.bottom);
            // With three edges covered, a single rectangle remains at the fourth. Four covered
            // edges leave nothing, and two or fewer leave a shape that no one clip rectangle
            // describes, so the balloon is hidden.
            if (left + right + top + bottom != 3) return false;
            // The uncovered edge tells which side remains. A box from 10 to 50 across under a mask
            // from 0 to 30 that covers its full height has only its right edge free, so it now
            // starts at 30. The box shrinks along with the clip because the next mask has to be
            // tested against the rest.
            if (!bottom) box.top = outer.top = mask.bottom;
            if (!top) box.bottom = outer.bottom = mask.top;
            if (!left) box.right = outer.right = mask.left;
            if (!right) box.left = outer.left = mask.right;
            continue;
        }
        bool isLeft = mask.right < box.left, isRight = box.right < mask.left;
        bool isAbove = mask.bottom < box.top, isBelow = box.bottom < mask.top;
        if (isLeft + isRight + isAbove + isBelow != 1) continue;  // off a corner
        // A mask beside the box doesn't touch the frame, but pictures that reach beyond the frame
        // must not be painted over it.
        if (isLeft) outer.left = std::max(outer.left, mask.right);
        if (isRight) outer.right = std::min(outer.right, mask.left);
        if (isAbove) outer.top = std::max(outer.top, mask.bottom);
        if (isBelow) outer.bottom = std::min(outer.bottom, mask.top);
    }
    // Still divided by Scale; Draw multiplies it again when it sets the clip.
    shape.clip = outer;
    return true;
}

void Balloon::DrawRepeat(Graphics& g, float x, float y, int width, int height, const ui::Seb& seb,
                         int frame) {
    const Sprite sprite = seb.GetSprite(frame, 0);
    const Images images = seb.img();
    if (sprite.TexId < 0 || static_cast<size_t>(sprite.TexId) >= images.size()) return;
    // A tile without width or height would never advance the loops below.
    if (sprite.W <= 0 || sprite.H <= 0) return;
    if (width == -1) width = sprite.W;
    if (height == -1) height = sprite.H;
    // The last tile of a row or column is cut, not squeezed: 25 pixels with a tile of 10 are drawn
    // as 10, 10 and 5.
    for (int dy = 0; dy < height; dy += sprite.H)
        for (int dx = 0; dx < width; dx += sprite.W)
            g.DrawImage(images[static_cast<size_t>(sprite.TexId)], x + F(dx), y + F(dy), sprite.U,
                        sprite.V, std::min(sprite.W, width - dx), std::min(sprite.H, height - dy));
}

// Pieces 0, 2, 6 and 8 are corners in their own size, 1 and 7 repeat across, 3 and 5 repeat down,
// and 4 fills the middle both ways. Needs Seb to be set, which Draw checks.
void Balloon::DrawFrame(Graphics& g, const Shape& s) const {
    const Images images = Seb->img();
    auto corner = [&](float x, float y, int frame) {
        Seb->DrawFrame(g, x, y, images, frame, ui::Seb::ALL_LAYERS);
    };
    const float innerLeft = s.left + F(s.firstWidth), innerRight = s.right - F(s.thirdWidth);
    const float innerTop = s.top + F(s.firstHeight), innerBottom = s.bottom - F(s.seventhHeight);
    const int width = TruncInt(innerRight - innerLeft), height = TruncInt(innerBottom - innerTop);
    corner(s.left, s.top, 0);
    DrawRepeat(g, innerLeft, s.top, width, -1, *Seb, 1);
    corner(innerRight, s.top, 2);
    DrawRepeat(g, s.left, innerTop, -1, height, *Seb, 3);
    DrawRepeat(g, innerLeft, innerTop, width, height, *Seb, 4);
    DrawRepeat(g, innerRight, innerTop, -1, height, *Seb, 5);
    corner(s.left, innerBottom, 6);
    DrawRepeat(g, innerLeft, innerBottom, width, -1, *Seb, 7);
    corner(innerRight, innerBottom, 8);
    // Comes last, because it overlaps the lower edge: it is placed 6 above the tip, while the
    // frame ends 2 above it.
    if (isTail_) corner(s.tipX - 5, s.tipY - 6, 9);
}

void Balloon::DrawContents(Graphics& g, const Shape& s, const std::string& text) const {
    // Moving left by the overhang centres the text on the inner width, which is narrower than the
    // text.
    const float textLeft = s.left + F(s.firstWidth + leftSpace_) - s.overhang;
    // Centres smaller letters on the line of size 9: size 7 starts 1 lower.
    const float textTop = s.lineTop + F(9 - s.fontSize) * 0.5f;
    const bool tagged = text.find('<') != text.npos;
    // The mark keeps a text from being translated once more.
    auto draw = [&](const std::string& shown, float down) {
        if (tagged) g.DrawString2("\b" + shown, textLeft, textTop + down);
        else g.DrawString("\b" + shown, textLeft, textTop + down);
    };
    // The shadow is painted first, so that the text covers it. Its tags are removed because their
    // colours would replace that of the shadow.
    if (isShadow_) {
        const TextLayout::WithoutPictographs lettersAlone;
        ColorScope color(g, shadowColor_);
        const std::string shadow = tagged ? TextLayout::RemoveColorTag(text) : text;
        for (float down : {0.5f, 0.25f}) draw(shadow, down);
    }
    ColorScope color(g, TextColor);
    draw(text, 0);

    const float left = s.left + F(s.firstWidth) - s.overhang;
    const float right = s.right - F(s.thirdWidth + rightSpace_) + s.overhang;
    const float fontHeight = F(g.GetFont().GetHeight());
    DrawSideSprite(g, leftSpaceSeb_, leftSpaceSebFrame_, left, s.lineTop, fontHeight);
    // The 1 moves the gap that SetSpace added to the left of this picture, between it and the
    // text; in the left room it already lies on the text's side.
    DrawSideSprite(g, rightSpaceSeb_, rightSpaceSebFrame_, right + 1, s.lineTop, fontHeight);
    if (!render_) return;
    // The rooms reach 4 above and 5 below the middle row, into the upper and lower pieces, so they
    // have a height even without extra space.
    const float top = s.top + F(s.firstHeight) - 4, bottom = s.bottom - F(s.seventhHeight) + 5;
    // Frame is increased only after this, so the first draw passes 0.
    render_(g, s.lineTop, {left, top, left + F(leftSpace_), bottom},
            {right, top, right + F(rightSpace_), bottom}, Frame);
}

}  // namespace tovan::orrin::ui
