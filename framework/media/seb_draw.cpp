/*
 * Draws the sprites of a Seb, either as they are, anchored by their bounding box, or spread over a
 * given area. Draw, DrawFrame and DrawAnchor settle the images, the frame and an offset and lead
 * to DrawSprite, which handles one sprite with its blending, flip and shape. DrawRatio, DrawRepeat
 * and DrawRect end in DrawRectLayer instead, which cuts the area into steps with ForEachStep and
 * uses neither blending nor flipping. The methods that show currentFrame_ call PushThisFrameRender
 * first; the others are const.
 */
#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/core/matrix.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/media/seb.h"
#include "framework/render/graphics_scopes.h"

namespace tovan::orrin::ui {
namespace {

const CustomImages kNoCustomImages;

// One step of a filled area on one axis: where it is drawn, and which pixels of the picture it shows.
struct Step {
    float at, size;
    int32_t from, length;
};

// Calls visit for each step from 0 to total; size must be above 0, or Repeat would never advance.
// For a total of 25 and a size of 10, Repeat gives steps of 10, 10 and 5, the last showing 5
// pixels, and Scale gives one step of 25 showing all 10. Ratio also gives one step, but crops when
// the total is smaller: a total of 5 shows the first 5 pixels at their own size.
template <class Visit>
void ForEachStep(float total, int32_t size, Seb::WrapModes wrap, Visit visit) {
    using enum Seb::WrapModes;
    for (float at = 0; at < total;) {
        const float rest = total - at, own = std::min(rest, static_cast<float>(size));
        // The small addend keeps a remainder such as 4.9999 from being cut down to 4 pixels.
        const auto pixels = static_cast<int32_t>(own + 0.001f);
        const Step step{at, wrap == Repeat || wrap == Clamp ? own : rest, 0,
                        wrap == Scale ? size : pixels};
        visit(step);
        at += step.size;
        if (wrap == Clamp) {
            // The last pixel is stretched over what remains: with 25 and 10, pixel 9 covers 10 to
            // 25. There is a rest only if the first step had the full size, so pixels - 1 can't be
            // negative here.
            if (at < total) visit(Step{at, total - at, pixels - 1, 1});
            return;
        }
    }
}

int32_t Opaque(int32_t argb) {
    return static_cast<int32_t>(static_cast<uint32_t>(argb) | 0xff000000u);
}

}  // namespace

// Null means that there is nothing to draw. A negative id or an empty array is silent; an id past
// the end is logged when Config::PRINT is set.
Image* Seb::GetImage(Images imgs, int32_t texId) const {
    if (texId < 0 || imgs.empty()) return nullptr;
    if (static_cast<size_t>(texId) < imgs.size()) return imgs[static_cast<size_t>(texId)].Get();
    if (Config::PRINT)
        Log::Info(name_ + " のテクスチャIDが画像配列の範囲外を指しています。" +
                  std::to_string(texId) + "/" + std::to_string(imgs.size()));
    return nullptr;
}

Image* Seb::FindImage(Images img, const CustomImages& customImages, int32_t texId) const {
    if (!customImages.empty()) {
        const auto custom = customImages.find(texId);
        // An entry that holds null doesn't hide the picture: the search goes on in the image
        // array.
        if (custom != customImages.end() && custom->second) return custom->second.Get();
    }
    return GetImage(img, texId);
}

// Returns a reference in both cases, so without a Resource it needs the shared empty map, not a
// temporary.
const CustomImages& Seb::OwnCustomImages() const {
    return Resource ? Resource->CustomImages : kNoCustomImages;
}

// Takes whole rounds of maxFrame_ off the part below FLIP_FRAME and leaves multiples of FLIP_FRAME
// in place. With a maxFrame_ of 10, frame 13 becomes 3 and FLIP_FRAME + 13 becomes FLIP_FRAME + 3.
// The test for 0 avoids a division by zero.
int32_t Seb::WrapFrame(int32_t frame) const {
    return maxFrame_ == 0 ? frame : frame - maxFrame_ * (frame % FLIP_FRAME / maxFrame_);
}

void Seb::DrawSprite(Graphics& g, float x, float y, std::array<float, 2> offset, Images img,
                     const CustomImages& customImages, const Sprite& sp) const {
    if (!sp.IsVisible()) return;
    const float dx = offset[0] + static_cast<float>(sp.TransX);
    const float dy = offset[1] + static_cast<float>(sp.TransY);
    const auto w = static_cast<float>(sp.W), h = static_cast<float>(sp.H);

    // The three scopes sit in optionals so that each is set up only when needed, yet lasts until
    // the function returns, past the drawing calls below.
    std::optional<RenderModeScope> blend;
    if (sp.Blend >= 1 && sp.Blend <= 3) {
        // The top byte of Color is the source share: 0x80 gives 128. Blend 1 gives the target the
        // other 127, Blend 2 and 3 leave it at 255.
        auto share = static_cast<int32_t>(static_cast<uint32_t>(sp.Color) >> 24);
        const int32_t ratio = g.GetRenderModeSrcRatio();
        // A source ratio already set on g is multiplied in, so a ratio of 128 halves a share of
        // 255 to 128. The limit is for 256 times 255, which is 65280 and would otherwise divide to
        // 256, one too many.
        if (g.GetRenderModeOperator() == Graphics::OP_REPL && ratio != 255)
            share = ratio * share >= 65280 ? 255 : ratio * share / 255;
        blend.emplace(g, sp.Blend == 3 ? Graphics::OP_SUB : Graphics::OP_ADD, share,
                      sp.Blend == 1 ? 255 - share : 255);
    }
    // Local matrices turn the animation about its drawing point, not each sprite about its corner.
    std::optional<MatrixScope> place;
    if (g.CheckLocalMatrix()) place.emplace(g, Matrix::TranslateTemporary(dx, dy));
    else x += dx, y += dy;
    std::optional<FlipScope> flip;
    if (sp.TexId >= 0 && (sp.ReverseU || sp.ReverseV))
        flip.emplace(g, sp.ReverseU + 2 * sp.ReverseV);

    if (sp.TexId >= 0) {
        if (Image* image = FindImage(img, customImages, sp.TexId))
            g.DrawImage(image, x, y, sp.U, sp.V, sp.W, sp.H);
        // A picture that can't be found ends here too, so it is never replaced by a shape.
        return;
    }
    // The top byte has already served as the blend share, so the shape's own colour is made
    // opaque. Without blending that byte has no effect.
    g.SetColor(Opaque(sp.Color));
    if (sp.TexId == TEXID_FRECT) g.FillRect(x, y, w, h);
    else if (sp.TexId == TEXID_RECT) g.DrawRect(x, y, w, h);
    else g.DrawLine(x, y, x + w, y + h, 1);
}

void Seb::DrawLayers(Graphics& g, float x, float y, std::array<float, 2> offset, Images img,
                     const CustomImages& customImages, int32_t frame, int32_t lineNo) const {
    if (lineNo != ALL_LAYERS) {
        DrawSprite(g, x, y, offset, img, customImages, GetSprite(frame, lineNo));
        return;
    }
    for (const Sprite& sp : GetSprites(frame)) DrawSprite(g, x, y, offset, img, customImages, sp);
}

void Seb::Draw(Graphics& g, float x, float y, Images img, const Sprite& sp) const {
    DrawSprite(g, x, y, offset_, img, kNoCustomImages, sp);
}

void Seb::Draw(Graphics& g, float x, float y, Images img, const CustomImages& customImages,
               const Sprite& sp) const {
    DrawSprite(g, x, y, offset_, img, customImages, sp);
}

void Seb::Draw(Graphics& g, float x, float y) {
    Draw(g, x, y, img(), OwnCustomImages(), ALL_LAYERS);
}

// Only this overload wraps the frame number; DrawFrame takes it as it comes.
void Seb::Draw(Graphics& g, float x, float y, int32_t frame, int32_t layer) const {
    DrawFrame(g, x, y, img(), OwnCustomImages(), WrapFrame(frame), layer);
}

void Seb::Draw(Graphics& g, float x, float y, Images img, int32_t lineNo) {
    Draw(g, x, y, img, kNoCustomImages, lineNo);
}

void Seb::Draw(Graphics& g, float x, float y, Images img, const CustomImages& customImages,
               int32_t lineNo) {
    // This comes before currentFrame_ is read, so that a change it makes there counts for this
    // draw.
    PushThisFrameRender();
    DrawFrame(g, x, y, img, customImages, currentFrame_, lineNo);
}

void Seb::DrawFrame(Graphics& g, float x, float y, Images img, int32_t frame,
                    int32_t lineNo) const {
    DrawFrame(g, x, y, img, kNoCustomImages, frame, lineNo);
}

void Seb::DrawFrame(Graphics& g, float x, float y, Images img, const CustomImages& customImages,
                    int32_t frame, int32_t lineNo) const {
    DrawLayers(g, x, y, offset_, img, customImages, frame, lineNo);
}

// On an axis that has an anchor bit, the box's own start is taken off first, so that the box and
// not the drawing point is aligned: with r.X at -20, x goes from 0 to 20 before the width is
// considered. An axis without a bit keeps the drawing point.
std::array<float, 2> Seb::GetAnchorPosition(float x, float y, int32_t frame, int32_t anchor) const {
    const Rect r = GetBRect(frame);
    if (anchor & (Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT))
        x -= static_cast<float>(r.X);
    if (anchor & (Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM))
        y -= static_cast<float>(r.Y);
    return Graphics::GetAnchorPositionF(x, y, static_cast<float>(r.Width),
                                        static_cast<float>(r.Height), anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t anchor) {
    PushThisFrameRender();
    DrawAnchor(g, x, y, currentFrame_, ALL_LAYERS, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t anchor) const {
    DrawAnchor(g, x, y, frame, ALL_LAYERS, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t layer,
                     int32_t anchor) const {
    const int32_t wrapped = WrapFrame(frame);
    // The anchor shift takes the place of offset_ and is passed as an offset, not added to x and
    // y. Under a local matrix it thus becomes part of the translation in DrawSprite.
    DrawLayers(g, x, y, GetAnchorPosition(0, 0, wrapped, anchor), img(), OwnCustomImages(), wrapped,
               layer);
}

void Seb::DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio,
                    int32_t frame) const {
    for (int32_t layer = 0; layer < GetLayersNum(); layer++)
        DrawRatioLayer(g, x, y, widthRatio, heightRatio, frame, layer);
}

void Seb::DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio,
                         int32_t frame, int32_t layer) const {
    // Without this test a width of 10 at -10 percent would become -1, which DrawRectLayer reads as
    // the sprite's own size.
    if (widthRatio <= 0 || heightRatio <= 0) return;
    const Sprite sp = GetSprite(frame, layer);
    // The ratios are percentages and the result is cut to whole pixels. Larger ones repeat the
    // sprite and don't stretch it: a W of 30 at 150 percent gives 45, one and a half copies.
    DrawRepeatLayer(g, x, y, static_cast<int32_t>(static_cast<float>(sp.W) * widthRatio / 100),
                    static_cast<int32_t>(static_cast<float>(sp.H) * heightRatio / 100), frame,
                    layer);
}

void Seb::DrawRepeat(Graphics& g, float x, float y, int32_t width, int32_t height,
                     int32_t frame) const {
    DrawRepeatLayer(g, x, y, width, height, frame, 0);
}

void Seb::DrawRepeatLayer(Graphics& g, float x, float y, int32_t width, int32_t height,
                          int32_t frame, int32_t layer) const {
    DrawRectLayer(g, x, y, static_cast<float>(width), static_cast<float>(height), frame, layer,
                  WrapModes::Repeat, WrapModes::Repeat);
}

void Seb::DrawRect(Graphics& g, float x, float y, float width, float height, int32_t frame,
                   WrapModes horizontalWrap, WrapModes verticalWrap) const {
    DrawRectLayer(g, x, y, width, height, frame, 0, horizontalWrap, verticalWrap);
}

void Seb::DrawRectLayer(Graphics& g, float x, float y, float width, float height, int32_t frame,
                        int32_t layer, WrapModes horizontalWrap, WrapModes verticalWrap) const {
    const Sprite sp = GetSprite(frame, layer);
    if (sp.W <= 0 || sp.H <= 0) return;
    auto total = [](float size, int32_t own, WrapModes wrap) {
        // -1 stands for the sprite's own size in every mode, so under Ratio it is not a
        // percentage.
        if (size == -1) return static_cast<float>(own);
        return wrap == WrapModes::Ratio ? static_cast<float>(own) * size / 100 : size;
    };
    width = total(width, sp.W, horizontalWrap), height = total(height, sp.H, verticalWrap);
    Image* const image = FindImage(img(), OwnCustomImages(), sp.TexId);
    // Only a filled rectangle can do without a picture; outlines, lines and missing pictures draw
    // nothing here.
    if (!image && sp.TexId != TEXID_FRECT) return;

    // Made before TransX and TransY are added, so the scope gets the drawing point and not the
    // sprite's corner.
    const LocalCoordinateScope local(g, x, y);
    x += static_cast<float>(sp.TransX), y += static_cast<float>(sp.TransY);
    if (!image) g.SetColor(Opaque(sp.Color));
    // Rows and columns are cut independently, so the two axes can have different modes. Each
    // step's pixels count from the sprite's own U and V.
    ForEachStep(height, sp.H, verticalWrap, [&](const Step& row) {
        ForEachStep(width, sp.W, horizontalWrap, [&](const Step& column) {
            if (!image) g.FillRect(x + column.at, y + row.at, column.size, row.size);
            else
                g.DrawScaledImage(image, x + column.at, y + row.at, column.size, row.size,
                                  sp.U + column.from, sp.V + row.from, column.length, row.length);
        });
    });
}

}  // namespace tovan::orrin::ui
