// Making pictures, and what holds for the whole of one: size, alpha, drawing into it.
#include "framework/media/image.h"

#include <atomic>

#include "framework/core/java/exceptions.h"
#include "framework/core/stream_util.h"
#include "framework/core/upcalls.h"
#include "framework/render/graphics.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/storage/storage.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

constexpr int UNKNOWN_SIDE = 240;  // of files that were not looked into yet

// Atomic, so that pictures made on different threads get different numbers; the first is 1.
uint32_t NextNumber() {
    static std::atomic<uint32_t> last = 0;
    return ++last;
}

}  // namespace

Image::Image() : number_(NextNumber()) { Enlist(); }

// The plain constructor has numbered and enlisted the picture before the texture arrives. The
// texture must not be null, since its size is read at once.
Image::Image(std::unique_ptr<host::Texture> texture) : Image() { SetTexture(std::move(texture)); }

// Nothing is decoded here: the size is read from the bytes before they are moved away. Format and
// filter are not kept.
Image::Image(host::Bytes source, Format, Filter) : Image() {
    auto [width, height] = GetAreaSize(source);
    width_ = width;
    height_ = height;
    src_ = std::move(source);
}

Image::Image(std::string_view file, Format format, Filter filter)
    : Image(-1, -1, file, format, filter) {}

Image::Image(int store, int record, std::string_view entry, Format format, Filter filter)
    : Image(store, record, entry, {}, format, filter) {}

Image::Image(std::string_view file, std::string_view paletteFile, Format format, Filter filter)
    : Image(-1, -1, file, paletteFile, format, filter) {}

// No file is opened here, so a missing one does not show yet. The constructors without a store
// pass -1 for store and record.
Image::Image(int store, int record, std::string_view entry, std::string_view paletteEntry, Format,
             Filter)
    : Image() {
    width_ = height_ = UNKNOWN_SIDE;
    file_ = entry;
    paletteFile_ = paletteEntry;
    store_ = store;
    record_ = record;
}

Ref<Image> Image::CreateImage(int width, int height, Format format, Filter filter) {
    if (format == Format::Default) format = Format::RGB24;
    if (filter == Filter::Default) filter = DEFAULT_FILTER;
    Ref<Image> image;
    // onMain returns only when the task is done, so the references it captures stay good.
    Upcalls::Get().onMain([&] {
        image = MakeRef<Image>(
            host::get().gpu->texture(width, height, static_cast<host::Format>(format)));
        // Must follow the construction, because SetTexture puts the default filter back.
        image->SetFilterMode(filter);
        image->isCreateImage_ = image->lockExpiration_ = true;
        image->List();
    });
    return image;
}

Ref<Image> Image::CreateImage(std::span<const int32_t> rgb, int width, int height, Format format,
                              Filter filter) {
    Ref<Image> image = CreateImage(width, height, format, filter);
    image->SetRGBPixels(0, 0, width, height, rgb);
    return image;
}

Ref<Image> Image::Load(host::View data, Format format, Filter filter) {
    Ref<Image> image;
    // The data are decoded before onMain returns, so the view has to last only for this call.
    Upcalls::Get().onMain([&] {
        image = MakeRef<Image>(DecodeMakingRoom(data, format, filter));
        image->SetFilterMode(filter == Filter::Default ? DEFAULT_FILTER : filter);
    });
    return image;
}

Ref<Image> Image::Load(InputStream& stream, Format format, Filter filter) {
    return Load(StreamUtil::Read(stream), format, filter);
}

Ref<Image> Image::Load(std::string_view packagedFile, Format format, Filter filter) {
    std::optional<Bytes> data =
        Storage::Read(Storage::MEDIA_RESOURCE, 0, std::string(packagedFile));
    if (!data) throw IOException(std::string(packagedFile) + " is missing");
    return Load(*data, format, filter);
}

std::string Image::ToString() const { return "[" + name_ + "] tovan.orrin.ui.Image"; }

// Filter and repeat are only noted here, not set on the texture. The real size replaces a
// placeholder from the constructor.
void Image::SetTexture(std::unique_ptr<host::Texture> texture) {
    texture_ = std::move(texture);
    filter_ = DEFAULT_FILTER;  // as new textures have it
    repeat_ = false;
    wasDecoded_ = true;
    width_ = texture_->width();
    height_ = texture_->height();
}

void Image::SetStandardResolution(int width, int height) {
    standardWidth_ = width;
    standardHeight_ = height;
}

// Gives null while there is no texture, so callers have to check; a texture that is a drawing
// target throws.
host::Texture* Image::GetPixelTexture() const {
    if (texture_ && texture_->isTarget())
        throw IllegalArgumentException(ToString() +
                                       " is drawn by the graphics side: no pixels here");
    return texture_.get();
}

// The alpha of the whole picture decides first, since SetAlpha has put one value into all pixels.
// Then comes the remembered type, and only without one are the pixels counted.
int Image::GetAlphaType() {
    if (alpha_ == 0) return ALPHATYPE_ALPHATEST;
    if (alpha_ < 255) return ALPHATYPE_TRANSPARENT;
    if (alphaType_ != ALPHATYPE_UNKNOWN) return alphaType_;
    const host::Texture* texture = GetPixelTexture();
    if (!texture) return ALPHATYPE_OPAQUE;  // ask again when there are pixels
    alphaType_ = ALPHATYPE_OPAQUE;
    // A format without alpha is opaque for certain, so this answer is remembered without looking
    // at pixels.
    if (!IsAlphaFormat(static_cast<Format>(texture->format()))) return alphaType_;
    size_t clear = 0, soft = 0;
    std::span<const host::Pixel> pixels;
    Upcalls::Get().onMain([&] { pixels = texture_->pixels(); });  // they may have to be fetched
    for (const host::Pixel& pixel : pixels) {
        clear += pixel.a < 3;  // under a hundredth
        soft += pixel.a >= 3 && pixel.a < 255;
    }
    // Of 100 pixels, 40 clear and 60 soft are TRANSPARENT; 40 clear, 50 soft and 10 solid are
    // OPATRANS; 40 clear and 60 solid are ALPHATEST. With all solid it stays OPAQUE.
    if (soft > 0)
        alphaType_ = clear + soft == pixels.size() ? ALPHATYPE_TRANSPARENT : ALPHATYPE_OPATRANS;
    else if (clear > 0) alphaType_ = ALPHATYPE_ALPHATEST;
    return alphaType_;
}

void Image::SetAlpha(int alpha) {
    Upcalls::Get().onMain([&] {
        host::Texture* texture = GetPixelTexture();
        // Without a texture alpha_ keeps its old value, so the same call can still take effect
        // once there is one.
        if (!texture || alpha == alpha_) return;
        alpha_ = alpha;
        // Overwrites the picture's own transparency: a later 255 makes it solid and does not bring
        // the old values back.
        for (host::Pixel& pixel : texture->pixels()) pixel.a = static_cast<uint8_t>(alpha);
        texture->apply();
        // At 255 the remembered type no longer fits the pixels, so GetAlphaType has to count them
        // again.
        if (alpha >= 255) alphaType_ = ALPHATYPE_UNKNOWN;
        else if (alphaType_ == ALPHATYPE_OPAQUE || alphaType_ == ALPHATYPE_ALPHATEST)
            alphaType_ = ALPHATYPE_TRANSPARENT;
    });
}

std::unique_ptr<Graphics> Image::GetGraphics() {
    std::unique_ptr<Graphics> g;
    // Without a texture the caller gets null.
    if (texture_) Upcalls::Get().onMain([&] { g = std::make_unique<Graphics>(*this); });
    return g;
}

// Takes a copy of the component, so scaling leaves the caller's own unchanged.
Image::TouchTask::TouchTask(SurfaceBase& surface, const TouchComponent& component)
    : Surface(&surface), Component(std::make_shared<TouchComponent>(component)) {
    const float scale = surface.GetScaleRatio() / 100;
    // Cut, not rounded: at 150 percent 11 becomes 16.51 and then 16. The 0.01 keeps a product such
    // as 6.9999 from falling to 6.
    for (int32_t* value : {&Component->x, &Component->y, &Component->width, &Component->height})
        *value = static_cast<int32_t>(scale * static_cast<float>(*value) + 0.01f);
}

void Image::ClearTasks() {
    tasks_.texts.clear();
    tasks_.balloons.clear();
    tasks_.touches.clear();
}

}  // namespace tovan::orrin::ui
