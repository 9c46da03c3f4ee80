// Pictures: a request is cut to the image clip, turned, and becomes one quad a pass.
#include <algorithm>
#include <cmath>
#include <optional>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/core/tovan_math.h"
#include "framework/media/image.h"
#include "framework/media/image_atlas.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/material.h"
#include "framework/render/mesh_manager.h"
#include "host/host.h"

namespace tovan::orrin::ui {

// Turns picture requests into textured quads. The public calls build a Piece, a target rectangle
// plus a source rectangle, and pass it to DrawPiece, which culls it, cuts it to the image clip and
// sets up mirroring. From there a picture with a part table goes through DrawParts and another one
// straight to DrawBitmap, which finds the real texture (atlas or grey copy) and the texture
// coordinates. DrawTexture then either hands the quad to the GUI at once or clips it and adds it
// to one mesh builder a pass, remembering the builders in renderCache_ for the next quad with the
// same texture and state.
bool Graphics::imageClipWarning_ = false;

namespace {

constexpr host::Color WHITE_COLOR{1, 1, 1, 1};
constexpr int GRAYSCALE_FRAMES = 20;

// Neither turned nor mirrored.
bool IsUpright(const Matrix& m) { return m[0] > 0 && m[1] == 0 && m[3] == 0 && m[4] > 0; }

// A positive standard size wins over the pixel size. A picture 200 pixels wide with a standard
// width of 100 is laid out 100 wide, and DrawBitmap later multiplies source positions by 2 to get
// back to pixels.
float LogicalSize(int standard, int size) {
    return static_cast<float>(standard > 0 ? standard : size);
}

}  // namespace

void Graphics::ImageCheckUse(Ptr<Image> image) {
    if (image) image->CheckUse();
}

bool Graphics::IsDrawable(const Image* image) {
    if (!image) Log::Info("[drawImage] image=null");
    return image != nullptr;
}

void Graphics::DrawImage(Ptr<Image> image, float x, float y) {
    if (!IsDrawable(image)) return;
    image->CheckUse();
    // With a table each cell becomes a request of its own, because DrawParts looks up just the
    // cell that holds the top left corner of a request. A single request for the whole picture
    // would get the parts of the first cell and nothing else.
    if (const Image::PartTable* table = image->GetOptimize()) {
        auto w = static_cast<float>(table->blockWidth), h = static_cast<float>(table->blockHeight);
        for (int row = 0; row < table->heightNum; ++row)
            for (int column = 0; column < table->widthNum; ++column) {
                float left = static_cast<float>(column) * w, top = static_cast<float>(row) * h;
                DrawPiece(*image, {x + left, y + top, w, h, left, top, w, h});
            }
        return;
    }
    float w = LogicalSize(image->GetStandardWidth(), image->GetWidth());
    float h = LogicalSize(image->GetStandardHeight(), image->GetHeight());
    DrawPiece(*image, {x, y, w, h, 0, 0, w, h});
}

void Graphics::DrawImage(Ptr<Image> image, float dx, float dy, int sx, int sy, int width,
                         int height) {
    // Target and source have the same size here, so the picture is shown unscaled.
    DrawScaledImage(image, dx, dy, static_cast<float>(width), static_cast<float>(height), sx, sy,
                    width, height);
}

void Graphics::DrawScaledImage(Ptr<Image> image, float dx, float dy, float width, float height,
                               int sx, int sy, int swidth, int sheight) {
    if (!IsDrawable(image)) return;
    DrawPiece(*image, {dx, dy, width, height, static_cast<float>(sx), static_cast<float>(sy),
                       static_cast<float>(swidth), static_cast<float>(sheight)});
}

// Takes the piece by value, since the clip may shrink it before it is passed on.
void Graphics::DrawPiece(Image& image, Piece piece) {
    // The culling rectangle is compared with untransformed coordinates, so the test is left out
    // while a local matrix could move the piece elsewhere.
    if (!culling_.IsEmpty && !CheckLocalMatrix() &&
        !TovanMath::CheckHitRect(RectF(piece.dx, piece.dy, piece.width, piece.height), culling_))
        return;
    auto sample = Profiler::BeginSample("DrawImage");
    image.CheckUse();
    const Image::PartTable* table = image.GetOptimize();
    // DrawParts finds a sprite of a sheet by its exact source rectangle. A rectangle cut to the
    // clip would match none, so sheets are drawn uncut, with one warning for the whole run when
    // printing is on.
    if (table && table->IsSheet()) {
        if (!imageClipWarning_ && HasImageClip() && Config::PRINT) {
            host::get().panels->toast("sebを使って最適化した画像に ImageClip は使えません。");
            imageClipWarning_ = true;
        }
    } else if (HasImageClip() && !CutToImageClip(piece)) {
        return;
    }

    // Held in an optional so that the matrix outlives the branches below and stays in force until
    // the drawing at the end of the method is done.
    std::optional<MatrixScope> flip;
    float px = piece.swidth * 0.5f, py = piece.sheight * 0.5f;
    // Modes from FLIP_ROTATE_LEFT up turn the picture by a quarter and do not mirror it. Below
    // that the mode is a set of bits, so both mirrorings can apply together.
    if (flipmode_ >= FLIP_ROTATE_LEFT) flip.emplace(*this, Matrix::RotateTemporary(-90, px, py));
    else if (flipmode_ != FLIP_NONE)
        flip.emplace(*this,
                     Matrix::ScaleTemporary(flipmode_ & FLIP_HORIZONTAL ? -1.0f : 1.0f,
                                            flipmode_ & FLIP_VERTICAL ? -1.0f : 1.0f, px, py));
    if (table) DrawParts(image, *table, piece);
    else DrawBitmap(image, piece);
}

bool Graphics::HasImageClip() const {
    // NaN stands for an axis without a clip; one axis that is set is enough.
    return !std::isnan(imageClip_.x) || !std::isnan(imageClip_.y);
}

// Cuts target and source together, one axis after the other, keeping their ratio. On false the
// piece may already be cut along x, so the caller has to drop it.
bool Graphics::CutToImageClip(Piece& piece) const {
    auto cut = [](float& at, float& size, float& source, float& sourceSize, float clip,
                  float clipSize, bool mirrored) {
        // An axis without a clip, or without a clip size, stays as it is and counts as visible.
        if (std::isnan(clip) || std::isnan(clipSize)) return true;
        float from = std::max(at, clip), to = std::min(at + size, clip + clipSize);
        // Also rejects an empty or negative size, since the end then does not pass the start. The
        // divisions by size below rely on this.
        if (to <= from) return false;
        // With at 10, size 100, source 0 to 50 and a clip from 30 to 70, first becomes 10 and rest
        // 20: the target 30 to 70 shows the source 10 to 30.
        float first = (from - at) / size * sourceSize + source;
        float rest = (to - at) / size * sourceSize + source - first;
        if (rest <= 0) return false;
        // A mirrored picture shows its source from the other end, so the stretch is reflected
        // within the source. In the example above 2 * 0 + 50 - (20 + 10) gives 20, hence 20 to 40
        // in place of 10 to 30. The start is cut to a whole number either way.
        source =
            std::trunc(mirrored ? 2 * source + sourceSize - (rest + std::trunc(first)) : first);
        sourceSize = rest;
        at = from;
        size = to - from;
        return true;
    };
    return cut(piece.dx, piece.width, piece.sx, piece.swidth, imageClip_.x, imageClip_.width,
               (flipmode_ & FLIP_HORIZONTAL) != 0) &&
           cut(piece.dy, piece.height, piece.sy, piece.sheight, imageClip_.y, imageClip_.height,
               (flipmode_ & FLIP_VERTICAL) != 0);
}

// The part of the texture that a source rectangle means, rows from the bottom. False: none.
bool Graphics::GetSource(const Image& image, const Image& texture, const Piece& piece, int atlasX,
                         int atlasY, RectangleF& uv) {
    float x = std::max(piece.sx, 0.0f), y = std::max(piece.sy, 0.0f);
    // A source that begins before the picture loses that part of its width. With sx -5, swidth 20
    // and a picture 10 wide, x is 0 and w is min(15, 10) = 10.
    float w =
        std::min(piece.swidth + std::min(piece.sx, 0.0f), static_cast<float>(image.GetWidth()) - x);
    float h = std::min(piece.sheight + std::min(piece.sy, 0.0f),
                       static_cast<float>(image.GetHeight()) - y);
    if (w <= 0 || h <= 0) return false;
    x += static_cast<float>(atlasX);
    y += static_cast<float>(atlasY);
    // A little inside, so that rounding never reaches the neighbouring pixels.
    auto width = static_cast<float>(texture.GetImage()->width());
    auto height = static_cast<float>(texture.GetImage()->height());
    // Texture rows count from the bottom, so the picture's upper edge ends up in uv.bottom and its
    // lower edge in uv.top. For rows 0 to 10 of a texture 50 high, bottom is 0.9999 and top
    // 0.8002.
    uv = {(x + 0.005f) / width, (height - (y + h - 0.01f)) / height, (x + w - 0.01f) / width,
          (height - (y + 0.005f)) / height};
    return true;
}

void Graphics::DrawBitmap(Image& image, Piece piece) {
    image.CheckUse();
    // Source positions turn from standard units into pixels: with a standard width of 100 on 200
    // pixels, sx 10 and swidth 20 become 20 and 40. Grid tables are excepted because DrawParts
    // does this conversion for them.
    if (!image.GetOptimize() || image.GetOptimize()->IsSheet()) {
        if (int standard = image.GetStandardWidth(); standard > 0) {
            float ratio = static_cast<float>(image.GetWidth()) / static_cast<float>(standard);
            piece.sx *= ratio, piece.swidth *= ratio;
        }
        if (int standard = image.GetStandardHeight(); standard > 0) {
            float ratio = static_cast<float>(image.GetHeight()) / static_cast<float>(standard);
            piece.sy *= ratio, piece.sheight *= ratio;
        }
    }
    Image* texture = &image;
    Image* source = &image;
    int atlasX = 0, atlasY = 0;
    // A picture packed into an atlas is drawn from the atlas texture, with its own position there
    // added to the source. The alpha type has to be carried over because DrawTexture reads it from
    // the texture, which other pictures share.
    if (const AtlasRegion* region = image.GetAtlasRegion()) {
        texture = region->atlas->GetImage().Get();
        texture->SetAlphaType(image.GetAlphaType());
        atlasX = region->x;
        atlasY = region->y;
    }
    if (!texture->GetImage()) return;
    // The grey copy holds nothing but the requested part, so the source starts at 0 and the atlas
    // position no longer applies. Bounds are then checked against the copy as well. Render targets
    // are not copied.
    if (blend_.mode == BLEND_GRAYSCALE && !texture->GetImage()->isTarget()) {
        texture = source = GetGrayscaleImage(image, piece);
        if (!texture) return;
        piece.sx = piece.sy = 0;
        atlasX = atlasY = 0;
    }

    // Under a local matrix this moves the system to the corner of the piece and sets dx and dy to
    // 0, so that mirroring and turning act about the piece and not about the origin.
    RenderMatrixScope place(*this, piece.dx, piece.dy);
    bool hasTasks = isGUI_ && image.HasTasks();
    if (hasTasks) ReplayTouches(image, piece);
    RectangleF uv;
    if (!GetSource(*source, *texture, piece, atlasX, atlasY, uv)) return;
    if (Config::COUNT_ENABLE) {
        ++Config::drawImageCount;
        Config::drawImageArea += static_cast<int>(piece.swidth * piece.sheight);
        // The source area counts once a frame for each picture, which works because MarkUsed comes
        // later, at the end of this method.
        if (!image.IsUsedInFrame())
            Config::drawSourceImageArea += image.GetWidth() * image.GetHeight();
    }
    // The queue offset comes from the requested picture, not from the atlas or grey texture that
    // stands in for it.
    DrawTexture(*texture, piece, uv, renderQueue_ + image.GetRenderQueue());
    // After the quad, so that texts and balloons lie on top of the picture.
    if (hasTasks) ReplayTexts(image, piece);
    image.MarkUsed();
}

void Graphics::DrawTexture(Image& texture, const Piece& piece, const RectangleF& uv, int queue) {
    // The quad grows by half of imageExpand_ on each side: with 1, a stretch from 10 to 20 becomes
    // 9.5 to 20.5. The texture coordinates stay, so the picture stretches a little.
    const float e = imageExpand_, x = piece.dx - e / 2, y = piece.dy - e / 2;
    const float width = piece.width + e, height = piece.height + e;
    // The direct way takes a plain rectangle and passes neither materials nor ApplyClip. A forced
    // material, a turned or mirrored matrix, a blend that needs a pass of its own or a figure clip
    // therefore leads on to the general way below.
    if (IsRenderGUIMode() && mode_.IsReplace() && !renderForceMaterial_ &&
        IsUpright(screenMatrix_) && (blend_.mode == BLEND_NONE || blend_.mode == BLEND_GRAYSCALE) &&
        !useFigureClip_ && !setFigureClip_) {
        UpdateGUIGroup();
        RectangleF to = GetTransRectGUI(x, y, width, height);
        host::get().gui->picture(*texture.GetImage(), {to.left, to.top, to.Width(), to.Height()},
                                 {uv.left, uv.top, uv.Width(), uv.Height()},
                                 texture.GetAlphaType() != Image::ALPHATYPE_OPAQUE);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(texture.GetName(), 1);
        return;
    }

    const std::array<host::Vec3, 4> corners = GetTransRectGL(x, y, width, height);
    const int alphaType = texture.GetAlphaType();
    const Clipping clipping = ApplyClip(corners, IsCovering(alphaType));
    if (clipping == Clipping::Hidden) return;
    const bool clipped = clipping == Clipping::ByStencil;
    // The slot is a mere hash and may be shared: number 5 with alpha type 1 and a stencil gives 5
    // + 16 + 32 = 53, the same as number 53 with alpha type 0 and none. That is why the whole key
    // is compared below.
    CachedDraw& cached = renderCache_[(texture.GetNumber() + static_cast<uint32_t>(alphaType) * 16 +
                                       static_cast<uint32_t>(clipped) * 32) %
                                      renderCache_.size()];
    // The stored colours come from blend_ and the builders from the current materials, yet neither
    // is part of the key. Whatever changes them has to change cacheVersion_ too, or quads would go
    // to old builders in old colours.
    if (cached.version == cacheVersion_ && cached.image == texture.GetNumber() &&
        cached.alphaType == alphaType && cached.queue == queue && cached.clipped == clipped &&
        !IsDepthUsedUp()) {
        for (size_t i = 0; i < cached.count; ++i)
            cached.builders[i]->AddQuad(corners, uv, cached.colors[i]);
        return;
    }

    size_t count = 0;
    for (const RenderPass& pass : GetRenderPass(&texture)) {
        host::Color color = pass.ImageColor(blend_, WHITE_COLOR);
        const std::shared_ptr<Material>& material = GetMaterial(
            pass, &texture, color.a, color.r >= 1 && color.g >= 1 && color.b >= 1, queue, clipped);
        if (IsRenderGUIMode()) {
            shape_.Clear();
            shape_.AddQuad(corners);
            // In the order of the corners: top left, top right, bottom right, bottom left.
            shape_.uv = {
                {uv.left, uv.bottom}, {uv.right, uv.bottom}, {uv.right, uv.top}, {uv.left, uv.top}};
            Add(material, {&color, 1}, "* DrawImage");
            // Nothing is counted in GUI mode, so count stays 0 and the cache entry is left
            // untouched.
            continue;
        }
        MeshBuilder& builder = GetBuilder(material);
        builder.AddQuad(corners, uv, color);
        cached.builders[count] = &builder;
        cached.colors[count++] = color;
    }
    if (count == 0) return;
    // The key is written after the builders and colours it vouches for, and not at all if no pass
    // stored one.
    cached.version = cacheVersion_;
    cached.image = texture.GetNumber();
    cached.alphaType = alphaType;
    cached.queue = queue;
    cached.clipped = clipped;
    cached.count = count;
}

// Of the part that lies inside the picture; null: none does. Grey copies live a fixed time, used or
// not: what they were made from may change.
Image* Graphics::GetGrayscaleImage(const Image& image, const Piece& piece) {
    // The 0.1 makes up for float error after scaling: 39.99 becomes 40, while 39.5 still becomes
    // 39.
    auto whole = [](float value) { return static_cast<int>(value + 0.1f); };
    const int left = whole(std::max(piece.sx, 0.0f)), top = whole(std::max(piece.sy, 0.0f));
    const int right = std::min(whole(piece.sx + piece.swidth), image.GetWidth());
    const int bottom = std::min(whole(piece.sy + piece.sheight), image.GetHeight());
    if (right <= left || bottom <= top) return nullptr;
    const GrayscaleImage key{image.GetNumber(), left, top, right - left, bottom - top, nullptr};
    // Disposed copies go before the search, so that it cannot return one.
    std::erase_if(grayscaleImages_, [](const auto& copy) { return copy.image->IsDisposed(); });
    for (const GrayscaleImage& copy : grayscaleImages_)
        if (copy.source == key.source && copy.x == key.x && copy.y == key.y &&
            copy.width == key.width && copy.height == key.height)
            return copy.image.Get();

    std::vector<host::Pixel> pixels = image.GetNativePixels(key.x, key.y, key.width, key.height);
    // The sum is computed as int, so three times 255 does not overflow, and it is complete before
    // the first channel is overwritten. 10, 20 and 60 become 30 each.
    for (host::Pixel& p : pixels) p.r = p.g = p.b = static_cast<uint8_t>((p.r + p.g + p.b) / 3);
    const Ref<Image> grey = Image::CreateImage(key.width, key.height, Image::Format::ARGB32);
    grey->SetNativePixels(0, 0, key.width, key.height, pixels);
    grey->Apply();
    grey->SetExpiration(true, GRAYSCALE_FRAMES);
    // The list entry keeps a handle to the copy when the local one goes; the caller gets a bare
    // pointer.
    grayscaleImages_.emplace_back(key).image = grey;
    return grey.Get();
}

}  // namespace tovan::orrin::ui
