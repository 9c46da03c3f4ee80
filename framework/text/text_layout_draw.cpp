// Draws the blocks of a layout: letters, pictures among them, cut to the box.
#include <algorithm>
#include <limits>

#include "framework/core/arithmetic.h"
#include "framework/core/java/string_ex.h"
#include "framework/media/pictograph.h"
#include "framework/media/resource_manager.h"
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"

namespace tovan::orrin::ui {

namespace {

// Shared by all layouts, not set for each one.
bool pictographVisible = true, renderRectVisible = false;

constexpr int32_t GREEN = Graphics::LIME, RED = Graphics::RED;
// Stands in for the height of the clip when the box has none, as the clip needs a number.
constexpr float UNLIMITED = 10000;  // larger than any screen

// The first signs of a text.
std::string_view Head(std::string_view text, int length) {
    // Counts signs but cuts by bytes, so a sign of several bytes is never split. A length beyond
    // the end gives the whole text.
    size_t bytes = 0;
    for (; length > 0 && bytes < text.size(); --length)
        bytes += static_cast<size_t>(StringEx::First(text.substr(bytes)).bytes);
    return text.substr(0, bytes);
}

}  // namespace

void TextLayout::SetPictographVisible(bool visible) { pictographVisible = visible; }
bool TextLayout::IsPictographVisible() { return pictographVisible; }
void TextLayout::SetRenderRectVisible(bool visible) { renderRectVisible = visible; }
bool TextLayout::GetRenderRectVisible() { return renderRectVisible; }

void TextLayout::Draw(Graphics& g, float x, float y, int scrollV) {
    // Letters are never pressed together vertically: a matrix that would do so narrows them
    // instead.
    Matrix narrow;
    if (g.CheckLocalMatrix()) {
        float w = font_.GetWidth(), h = static_cast<float>(font_.GetHeight());
        RectangleF mapped = g.GetTransRectGUI(0, 0, w, h);
        // Compares how much the matrix scales height and width. If it halves the height and keeps
        // the width, the ratio is 0.5 and the letters are made half as wide, which keeps their
        // shape. A matrix that stretches them upwards gives more than 1 and is left alone.
        float ratio = (mapped.Height() / h) / (mapped.Width() / w);
        if (ratio < 1) narrow = Matrix::ScaleTemporary(ratio, 1);
    }
    std::optional<MatrixScope> narrowed;
    if (!narrow.IsIdentity()) narrowed.emplace(g, narrow);
    LocalCoordinateScope coordinates(g, x, y);

    // Has to come before overArea_ and the blocks are read, since fitting for the new scale may
    // replace them.
    if (g.GetScale() != scaleRatio_) {
        scaleRatio_ = g.GetScale();
        FitLines();
    }
    DrawCheckFrames(g, x, y);
    std::optional<ClipScope> clip;
    // overArea_ is worked out in SetLines; a text that fits its box is drawn without a clip.
    if (overArea_) {
        float below = height_ > 0 && !Language::Japanese() ? 2 : 0;  // for letters like g and y
        clip.emplace(g, x, y, width_, height_ == -1 ? UNLIMITED : height_ + below);
    }
    // Set to the color it already has, just so that the colors of the blocks are undone at the
    // end.
    ColorScope color(g, g.GetColor());  // every block has its own
    // Lines set for another scale can have more signs: a blank counts unless a line breaks there.
    int length = IsEnd() ? std::numeric_limits<int>::max() : pos_ / 1000;
    // length is the number of signs still to show. With pos_ at 2500 it starts at 2: a first block
    // of one sign leaves 1 for the second block, which is then cut in DrawBlock.
    for (const TextBlock& block : textBlocks_) {
        if (length <= 0) break;
        // The scrolled y places the block; the unscrolled one goes along because the box itself
        // does not scroll.
        DrawBlock(g, block, x, y - static_cast<float>(scrollV), y, length);
        length -= block.length_;
    }
    // Drives the animation of pictures, and stops at the largest number instead of overflowing.
    if (draw_ < std::numeric_limits<int32_t>::max()) ++draw_;
}

void TextLayout::DrawCheckFrames(Graphics& g, float x, float y) const {
    if (width_ == -1 || height_ == -1) return;
    if (renderRectVisible) g.DrawRect(x - 2, y - 2, width_ + 4, height_ + 4, GREEN);
    // A check size of 0 turns the red frame off, and -1 asks for the full size of the font.
    if (textCheckSize_ == 0 || !autoScale_) return;
    int size = GetRenderingFontSize();
    int check = textCheckSize_ == -1 ? font_.GetHeight() : textCheckSize_;
    // With a font of 24 and a check size of 20, a text shrunk to 18 is framed and one at 22 is
    // not. The last condition spares a font of 16 that is small by choice and was not shrunk.
    if (size == -1 || size >= check || size == font_.GetHeight()) return;
    g.DrawRect(x - 2, y - 2, width_ + 4, height_ + 4, RED);
    g.DrawRect(x - 3, y - 3, width_ + 6, height_ + 6, RED);
}

void TextLayout::DrawBlock(Graphics& g, const TextBlock& block, float x, float y, float boxY,
                           int length) const {
    float left = x + block.x_, top = y + block.y_;
    float height = static_cast<float>(block.font_.GetHeight());
    // Pictures and buttons leave before the tests further down, so they do not blink;
    // DrawPictograph compares with the box by itself.
    if (block.isPictograph_) {
        DrawPictograph(g, block, left, top, boxY);
        return;
    }
    if (block.isButton_) {
        // The shift to the right is half of what PlacePicture reserves for a button: letters of 24
        // take 26, and the shift is 13.
        MatrixScope small(
            g,
            Matrix::ScaleTemporary(0.25f, 0.25f).PostTranslate(height * 0.5f + 1, height * 0.5f));
        Tovanlib::DrawButtons(g, left, top, block.picture_.values[0].value_or(0),
                              block.picture_.values[1].value_or(0), true);
        return;
    }
    bool hidden = block.blink_ > 0 && block.blinkCnt_ >= block.blink_;
    // Skips just what lies wholly above or below the box; a block that is partly inside is left to
    // the clip.
    bool outside = height_ != -1 && (top + height < boxY || boxY + height_ < top);
    if (hidden || outside || block.text_.empty()) return;
    std::string_view text = length < block.length_ ? Head(block.text_, length) : block.text_;
    FontScope font(g, block.font_);
    g.SetColor(block.color_);
    // The cast to unsigned is needed, as shifting a negative color would give -1 and not 255. Bold
    // letters with any transparency are drawn plain.
    bool opaque = (static_cast<uint32_t>(block.color_) >> 24) == 255;
    if (block.isBold_ && opaque) g.DrawPlainStringBold(text, left, top, block.borderColor_);
    else g.DrawPlainString(text, left, top);
}

void TextLayout::DrawPictograph(Graphics& g, const TextBlock& block, float left, float top,
                                float boxY) const {
    const Pictograph* pictograph = GetPictograph(block.picture_.key);
    if (!pictograph || !pictograph->Seb || !pictographVisible) return;
    const auto& [frameGiven, waitGiven, xGiven, yGiven] = block.picture_.values;
    const Seb& seb = *pictograph->Seb;
    int frame = frameGiven.value_or(pictograph->Frame);
    // At least 1, because the next line divides by it.
    int wait = std::max(waitGiven.value_or(pictograph->Wait), 1);
    // A negative frame means animated. With a wait of 3 and four frames, drawings 0 to 2 show
    // frame 0, 3 to 5 show frame 1, and 12 begins again at frame 0.
    if (frame < 0) frame = Mod(draw_ / wait, seb.GetMaxFrame());
    frame = std::min(frame, seb.GetMaxFrame() - 1);
    // In its own size beside letters of 12 pixels, and larger with them.
    float unit = static_cast<float>(block.font_.GetHeight()) / 12;
    if (height_ != -1) {
        Rect rect = seb.GetBRect(frame);
        if (top + unit * static_cast<float>(rect.Bottom()) < boxY) return;
        if (boxY + height_ < top + unit * static_cast<float>(rect.Y)) return;
    }
    left += static_cast<float>(xGiven.value_or(pictograph->X));
    top += static_cast<float>(yGiven.value_or(pictograph->Y));
    std::optional<MatrixScope> transform;
    if (!pictograph->Transform.IsIdentity()) transform.emplace(g, pictograph->Transform);
    for (const Sprite& sprite : seb.GetSprites(frame)) {
        if (sprite.IsEmpty() || sprite.TexId < 0) continue;
        std::optional<RenderModeScope> blend;
        std::optional<BlendModeScope> tint;
        int ratio = static_cast<int>(static_cast<uint32_t>(sprite.Color) >> 24);
        // Carries the fading of the whole drawing over to the sprite, whose own blend mode would
        // replace it: a sprite alpha of 200 under a ratio of 102 gives 80.
        if (g.GetRenderModeOperator() == Graphics::OP_REPL && g.GetRenderModeSrcRatio() != 255)
            ratio = std::min(ratio * g.GetRenderModeSrcRatio() / 255, 255);
        // Kind 1 mixes: a ratio of 80 leaves 175 of what lies below. Kinds 2 and 3 add to or
        // subtract from the full background. Kind 0 keeps the present mode and may take the color
        // of the text.
        if (sprite.Blend == 1) blend.emplace(g, Graphics::OP_ADD, ratio, 255 - ratio);
        if (sprite.Blend == 2) blend.emplace(g, Graphics::OP_ADD, ratio, 255);
        if (sprite.Blend == 3) blend.emplace(g, Graphics::OP_SUB, ratio, 255);
        if (sprite.Blend == 0 && pictograph->EnableColor)
            tint.emplace(g, Graphics::BLEND_LIGHT, g.GetColor());
        // Sizes are cut to whole pixels before the picture's own Scale applies. With a unit of
        // 1.5, a size of 9 gives 13, and a Scale of 50 makes that 6.
        auto scaled = [&](int32_t size) {
            int pixels = TruncInt(unit * static_cast<float>(size) + 0.01f);
            return static_cast<float>(pictograph->Scale == 100 ? pixels
                                                               : pictograph->Scale * pixels / 100);
        };
        Images images = seb.img();
        if (static_cast<size_t>(sprite.TexId) >= images.size()) continue;
        g.DrawScaledImage(images[static_cast<size_t>(sprite.TexId)],
                          left + unit * static_cast<float>(sprite.TransX),
                          top + unit * static_cast<float>(sprite.TransY), scaled(sprite.W),
                          scaled(sprite.H), sprite.U, sprite.V, sprite.W, sprite.H);
    }
}

}  // namespace tovan::orrin::ui
