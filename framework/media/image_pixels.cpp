// Reading and changing pixels. Textures begin with the bottom row, callers with the top one.
#include <algorithm>
#include <cmath>
#include <thread>

#include "framework/core/java/exceptions.h"
#include "framework/core/upcalls.h"
#include "framework/media/image.h"
#include "framework/media/image_atlas.h"
#include "framework/render/graphics.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

// Packs alpha into the top byte, then red, green and blue. The bytes are widened to unsigned
// first, because an alpha of 128 or more reaches the sign bit: {255, 0, 0, 128} becomes
// 0x80FF0000, a negative int.
int32_t ToArgb(const host::Pixel& p) {
    return static_cast<int32_t>(static_cast<uint32_t>(p.a) << 24 |
                                static_cast<uint32_t>(p.r) << 16 | static_cast<uint32_t>(p.g) << 8 |
                                p.b);
}

// The way back from ToArgb. The braces follow the order red, green, blue, alpha, so the top byte
// goes in last; the casts to uint8_t cut off the bits above each channel.
host::Pixel FromArgb(int32_t argb) {
    auto bits = static_cast<uint32_t>(argb);
    return {static_cast<uint8_t>(bits >> 16), static_cast<uint8_t>(bits >> 8),
            static_cast<uint8_t>(bits), static_cast<uint8_t>(bits >> 24)};
}

// Subtracts instead of adding x + width, which could overflow for a huge width. With ownWidth 10
// and x = 8 a width of 2 passes and 3 throws. A width or height of 0 passes, even with x at
// ownWidth.
void CheckInside(int x, int y, int width, int height, int ownWidth, int ownHeight) {
    if (x < 0 || y < 0 || width < 0 || height < 0 || width > ownWidth - x || height > ownHeight - y)
        throw IndexOutOfBoundsException("pixels beyond the edge of a picture");
}

// Calls work(row) for each row of a rectangle, top row first. One that reaches over the edge throws.
template <class Work>
void ForRows(host::Texture& texture, int x, int y, int width, int height, Work work) {
    CheckInside(x, y, width, height, texture.width(), texture.height());
    std::span<host::Pixel> pixels;
    // pixels is filled in the lambda and used right below, so this relies on onMain returning only
    // after the lambda has run. The rows themselves are worked on in the calling thread.
    Upcalls::Get().onMain([&] { pixels = texture.pixels(); });  // they may have to be fetched
    for (int row = y; row < y + height; ++row) {
        auto line =
            static_cast<size_t>(texture.height() - 1 - row) * static_cast<size_t>(texture.width());
        work(pixels.subspan(line + static_cast<size_t>(x), static_cast<size_t>(width)));
    }
}

// t = 0 gives a and t = 1 gives b. Alpha is mixed like the other channels; the colours are not
// weighted by it.
host::Color Mix(const host::Color& a, const host::Color& b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t,
            a.a + (b.a - a.a) * t};
}

// Between the four pixels around a place; (x, y) counts pixels from the bottom left, edges are
// continued.
template <class PixelAt>
host::Color Sample(int width, int height, PixelAt pixelAt, float x, float y) {
    // The clamp continues the edges: at x = -0.5 the columns -1 and 0 both become 0, so the edge
    // pixel is mixed with itself. It needs a width and height of at least 1.
    auto at = [&](float column, float row) {
        const host::Pixel p = pixelAt(std::clamp(static_cast<int>(column), 0, width - 1),
                                      std::clamp(static_cast<int>(row), 0, height - 1));
        return host::Color{static_cast<float>(p.r) / 255, static_cast<float>(p.g) / 255,
                           static_cast<float>(p.b) / 255, static_cast<float>(p.a) / 255};
    };
    // What is left after floor is the weight of the right and upper neighbours: x = 2.25 takes
    // three quarters of column 2 and one quarter of column 3. A plain cast would turn -0.5 into 0
    // and make the weight negative.
    float left = std::floor(x), bottom = std::floor(y);
    return Mix(Mix(at(left, bottom), at(left + 1, bottom), x - left),
               Mix(at(left, bottom + 1), at(left + 1, bottom + 1), x - left), y - bottom);
}

// The lambda holds a copy of the span, not of the pixels, so their memory must outlive it. Rows
// count as stored, bottom first. It checks nothing: callers keep column and row inside, as Sample
// does by clamping.
auto Of(std::span<const host::Pixel> pixels, int width) {
    return [=](int column, int row) {
        return pixels[static_cast<size_t>(row) * static_cast<size_t>(width) +
                      static_cast<size_t>(column)];
    };
}

host::Pixel ToPixel(const host::Color& c) { return FromArgb(Graphics::ColorToArgb(c)); }

}  // namespace

// Top row first. A picture that lies on an atlas page is read there; without pixels there are no
// rows.
template <class Work>
void Image::ReadRows(int x, int y, int width, int height, Work work) const {
    if (const AtlasRegion* region = GetAtlasRegion()) {
        // Checked against the region and not only against the page, or a rectangle over the edge
        // would reach pixels beside this picture on the page.
        CheckInside(x, y, width, height, region->width, region->height);
        // The page is an Image too, so the same function runs on it, with the place moved by the
        // corner of the region.
        region->atlas->GetImage()->ReadRows(x + region->x, y + region->y, width, height, work);
    } else if (host::Texture* texture = GetPixelTexture()) {
        ForRows(*texture, x, y, width, height, work);
    }
}

// White remains if ReadRows finds no pixels and so never calls the lambda. A place outside a
// picture that has pixels throws.
host::Pixel Image::GetPixel(int x, int y) const {
    host::Pixel pixel{255, 255, 255, 255};
    ReadRows(x, y, 1, 1, [&](std::span<const host::Pixel> row) { pixel = row[0]; });
    return pixel;
}

// Sample counts rows from the bottom and GetPixel from the top, so the lambda turns the row over.
// Each of the four neighbours takes the whole way through GetPixel and ReadRows, which is costly
// for large areas.
host::Color Image::GetPixelBilinear(float x, float y) const {
    if (!texture_ && !IsInAtlas()) return {1, 1, 1, 1};
    // The middle of a pixel is its own colour; the rest is mixed from its neighbours.
    return Sample(
        width_, height_, [&](int column, int row) { return GetPixel(column, height_ - 1 - row); },
        x - 0.5f, static_cast<float>(height_) - 1 - y - 0.5f);
}

int32_t Image::GetARGBPixel(int x, int y) const { return ToArgb(GetPixel(x, y)); }
// Setting the bits of BLACK makes the alpha full, whatever the pixel had.
int32_t Image::GetRGBPixel(int x, int y) const { return GetARGBPixel(x, y) | Graphics::BLACK; }

int32_t Image::GetARGBPixelBilinear(float x, float y) const {
    return Graphics::ColorToArgb(GetPixelBilinear(x, y));
}
int32_t Image::GetRGBPixelBilinear(float x, float y) const {
    return Graphics::ColorToRgb(GetPixelBilinear(x, y));
}

// The span covers just the parameter, which lives until the call is over. Each call ends in Apply,
// so many pixels are better set with one SetARGBPixels.
void Image::SetARGBPixel(int x, int y, int32_t argb) { SetARGBPixels(x, y, 1, 1, {&argb, 1}); }
void Image::SetRGBPixel(int x, int y, int32_t rgb) { SetARGBPixel(x, y, rgb | Graphics::BLACK); }

std::vector<host::Color> Image::GetPixels(int x, int y, int width, int height) const {
    std::vector<host::Color> colors;
    for (int32_t argb : GetARGBPixels(x, y, width, height))
        colors.push_back(Graphics::ArgbToColor(argb));
    return colors;
}

// Grows by one row per call of the lambda, top row first. A picture without pixels gives an empty
// vector, so callers must not count on width * height entries.
std::vector<int32_t> Image::GetARGBPixels(int x, int y, int width, int height) const {
    std::vector<int32_t> argb;
    ReadRows(x, y, width, height, [&](std::span<const host::Pixel> row) {
        std::transform(row.begin(), row.end(), std::back_inserter(argb), ToArgb);
    });
    return argb;
}

std::vector<int32_t> Image::GetRGBPixels(int x, int y, int width, int height) const {
    std::vector<int32_t> rgb = GetARGBPixels(x, y, width, height);
    for (int32_t& color : rgb) color |= Graphics::BLACK;
    return rgb;
}

// Only converts; SetARGBPixels checks the number of colours and the rectangle.
void Image::SetPixels(int x, int y, int width, int height, std::span<const host::Color> colors) {
    std::vector<int32_t> argb;
    for (const host::Color& color : colors) argb.push_back(Graphics::ColorToArgb(color));
    SetARGBPixels(x, y, width, height, argb);
}

void Image::SetARGBPixels(int x, int y, int width, int height, std::span<const int32_t> argb) {
    host::Texture* texture = GetPixelTexture();
    if (!texture) return;
    // Tested before a row is written, and ForRows tests the rectangle before its first row as
    // well, so a call that throws here or there has changed no pixel. Surplus colours are ignored.
    if (argb.size() < static_cast<size_t>(width) * static_cast<size_t>(height))
        throw IndexOutOfBoundsException("fewer colours than pixels");
    // Captured by reference and moved on by one row per call. This fits because ForRows goes from
    // the top row down, the order in which argb is laid out.
    auto from = argb.begin();
    ForRows(*texture, x, y, width, height, [&](std::span<host::Pixel> row) {
        std::transform(from, from + width, row.begin(), FromArgb);
        from += width;
    });
    // Once after all rows, not per row, as it goes through the main thread.
    Apply();
}

// Works on a copy, since the caller's colours are read-only.
void Image::SetRGBPixels(int x, int y, int width, int height, std::span<const int32_t> rgb) {
    std::vector<int32_t> argb(rgb.begin(), rgb.end());
    for (int32_t& color : argb) color |= Graphics::BLACK;
    SetARGBPixels(x, y, width, height, argb);
}

std::vector<host::Pixel> Image::GetNativePixels(int x, int y, int width, int height) const {
    if (!texture_ && !IsInAtlas()) return {};
    std::vector<host::Pixel> pixels(static_cast<size_t>(width) * static_cast<size_t>(height));
    // The result begins with the bottom row, but ReadRows delivers the top one first, so it is
    // filled from its end. For 2 by 3 pixels the top row goes to indices 4 and 5, the next to 2
    // and 3, the bottom one to 0 and 1.
    auto to = pixels.end();
    ReadRows(x, y, width, height, [&](std::span<const host::Pixel> row) {
        to -= width;
        std::copy(row.begin(), row.end(), to);
    });
    return pixels;
}

void Image::SetNativePixels(int x, int y, int width, int height,
                            std::span<const host::Pixel> pixels) {
    host::Texture* texture = GetPixelTexture();
    auto size = static_cast<size_t>(width) * static_cast<size_t>(height);
    // Too few pixels are passed over silently here, where SetARGBPixels throws.
    if (!texture || pixels.size() < size) return;
    // Starts behind the last pixel needed and steps back a row per call, the counterpart of
    // GetNativePixels. It counts from size and not from the end of the span, so surplus pixels
    // don't shift the rows.
    auto from = pixels.begin() + static_cast<std::ptrdiff_t>(size);
    ForRows(*texture, x, y, width, height, [&](std::span<host::Pixel> row) {
        from -= width;
        std::copy(from, from + width, row.begin());
    });
}

void Image::Apply() {
    if (texture_) Upcalls::Get().onMain([&] { texture_->apply(); });
}

void Image::TakePainted(int y) {
    CheckUse();  // what was painted may have needed the room of these pixels
    if (!texture_) return;
    // read and apply are called directly, not through onMain as in Apply, so the caller has to be
    // on the main thread already.
    host::get().gpu->read(0, y, width_, height_, *texture_);
    texture_->apply();
}

void Image::EraseColor(int32_t argb) { Clear(0, 0, width_, height_, argb); }

void Image::EraseColor(int r, int g, int b, int a) {
    EraseColor(Graphics::GetColorOfRGB(r, g, b, a));
}

// Overwrites the pixels, alpha included; nothing is blended with what was there.
void Image::Clear(int x, int y, int width, int height, int32_t argb) {
    host::Texture* texture = GetPixelTexture();
    if (!texture) return;
    ForRows(*texture, x, y, width, height,
            [&](std::span<host::Pixel> row) { std::fill(row.begin(), row.end(), FromArgb(argb)); });
    Apply();
}

void Image::Resize(int percent) {
    // Cuts off the fraction: 50 percent of 5 is 2. A small side can therefore shrink to 0.
    auto scaled = [&](int side) {
        return static_cast<int>(static_cast<float>(side) * static_cast<float>(percent) / 100);
    };
    Resize(scaled(width_), scaled(height_));
}

void Image::Resize(int width, int height) { Resize(width, height, 0, 0, width_, height_); }

void Image::Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight) {
    if (atlasRegion_) throw IllegalArgumentException("アトラス化されています");
    const host::Texture* old = GetPixelTexture();
    if (!old) return;
    Upcalls::Get().onMain([&] {
        auto texture = host::get().gpu->texture(width, height, old->format());
        std::span<host::Pixel> to = texture->pixels(), from = texture_->pixels();
        size_t i = 0;
        for (int row = 0; row < height; ++row) {
            // srcY counts from the top and the stored lines from the bottom, so the lower edge of
            // the source comes first. With an old height of 100, srcY 10, srcHeight 20 and a new
            // height of 10, row 0 gives 70 and row 9 gives 88.
            int y = old->height() - srcY - srcHeight * (height - row) / height;
            for (int column = 0; column < width; ++column)
                to[i++] =
                    ToPixel(Sample(old->width(), old->height(), Of(from, old->width()),
                                   static_cast<float>(srcX + column * srcWidth / width) - 0.5f,
                                   static_cast<float>(y) - 0.5f));
        }
        texture->apply();
        // Listing and filter are noted before the texture is swapped and restored after it.
        // SetFilterMode goes through ApplySampling, so the new texture gets the wrap mode in
        // repeat_ too.
        const bool listed = isListed_;
        const Filter filter = filter_;
        Unlist();
        SetTexture(std::move(texture));
        SetFilterMode(filter);
        if (listed) List();
    });
}

void Image::ThreadedScale(host::Texture& texture, int newWidth, int newHeight, bool useBilinear) {
    const int width = texture.width(), height = texture.height();
    // A copy, because the resize below changes the very texture that is read.
    const std::vector<host::Pixel> from(texture.pixels().begin(), texture.pixels().end());
    // With bilinear mixing useBilinear counts as 1, so that the last place still has a right
    // neighbour: from 4 to 8 columns the step is 0.375 and column 7 reads at 2.625. Without it the
    // step is 0.5 and column 7 reads pixel 3.
    const float stepX = static_cast<float>(width - useBilinear) / static_cast<float>(newWidth);
    const float stepY = static_cast<float>(height - useBilinear) / static_cast<float>(newHeight);
    texture.resize(newWidth, newHeight);
    const std::span<host::Pixel> to = texture.pixels();
    // Runs in several threads at once without a lock: the source is only read, and each call
    // writes just its own rows from start to end.
    auto scaleRows = [&, at = Of(from, width)](int start, int end) {
        auto next = to.begin() + std::ptrdiff_t{start} * newWidth;
        for (int row = start; row < end; ++row)
            for (int column = 0; column < newWidth; ++column) {
                float x = static_cast<float>(column) * stepX, y = static_cast<float>(row) * stepY;
                *next++ = useBilinear ? ToPixel(Sample(width, height, at, x, y))
                                      : at(static_cast<int>(x), static_cast<int>(y));
            }
    };
    const int cores = std::clamp(host::get().device.processors, 1, newHeight),
              slice = newHeight / cores;
    {
        // They only compute, and have ended with this block: the host's clock need not know them.
        std::vector<std::jthread> helpers;
        // The helpers take equal slices and this thread the last one with the remainder. Ten rows
        // on four cores give slices of 2: rows 0-1, 2-3 and 4-5 for the helpers, 6-9 here.
        for (int i = 0; i < cores - 1; ++i)
            helpers.emplace_back(scaleRows, slice * i, slice * (i + 1));
        scaleRows(slice * (cores - 1), newHeight);
    }
    // Has to stay behind the block, whose end joins the helpers; before that, rows may still be
    // missing.
    texture.apply();
}

// The choice is kept in filter_ even while there is no texture to apply it to.
void Image::SetFilterMode(Filter filter) {
    filter_ = filter;
    ApplySampling();
}

void Image::SetWrapMode(bool repeat) {
    repeat_ = repeat;
    ApplySampling();
}

// Hands over filter and wrap mode together, so changing one keeps the other. The cast needs Filter
// and host::Filter to number their values alike.
void Image::ApplySampling() {
    if (texture_)
        Upcalls::Get().onMain(
            [&] { texture_->sampling(static_cast<host::Filter>(filter_), repeat_); });
}

// Without transparency the picture has no alpha at all, and needs a texture of that kind.
void Image::SetTransparentEnabled(bool enabled) {
    host::Texture* old = GetPixelTexture();
    if (!old) return;
    const bool opaque = !IsAlphaFormat(static_cast<Format>(old->format()));
    if (!enabled && opaque) return;
    // With full alpha on both sides the comparison below looks at the colour alone.
    const int32_t key = transparentColor_ | Graphics::BLACK;
    // Read before the texture may be replaced below; afterwards the old pixels would be gone.
    std::vector<int32_t> pixels = GetARGBPixels(0, 0, width_, height_);
    for (int32_t& color : pixels) {
        // Switching off makes each pixel opaque. Switching on clears the alpha of pixels in the
        // key colour; others keep theirs, or become opaque if the old format had none.
        if (!enabled || opaque) color |= Graphics::BLACK;
        if (enabled && (color | Graphics::BLACK) == key) color &= ~Graphics::BLACK;
    }
    // True when alpha is wanted but lacking, or present but unwanted. If it is wanted and present,
    // the texture stays.
    if (enabled == opaque) {
        const host::Format format = enabled ? host::Format::ARGB32 : host::Format::RGB24;
        Upcalls::Get().onMain(
            [&] { SetTexture(host::get().gpu->texture(width_, height_, format)); });
    }
    // Looks up the texture anew, as old may no longer be the current one.
    SetARGBPixels(0, 0, width_, height_, pixels);
    // Switching on changes only the opaque type; any other choice of alpha type stays.
    if (!enabled) alphaType_ = ALPHATYPE_OPAQUE;
    else if (alphaType_ == ALPHATYPE_OPAQUE) alphaType_ = ALPHATYPE_ALPHATEST;
}

}  // namespace tovan::orrin::ui
