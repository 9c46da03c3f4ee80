// The cache of texts as pictures, and the plugin's operations that make them.
#include "framework/render/font_textures.h"

#include <algorithm>
#include <cstdlib>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/stream_util.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/i_application.h"
#include "host/host.h"

namespace tovan::orrin::graphics {

FontTextures& FontTextures::GetInstance() {
    static auto* instance = new FontTextures;  // never destroyed: its pictures need the host to go
    return *instance;
}

Ref<Image> FontTextures::Get(const Key& key, int frame) {
    auto known = std::ranges::find(textures_, key, &FontTexture::key);
    if (known != textures_.end()) {
        if (!known->image->IsDisposed()) {
            known->lastFrame = frame;
            // Moves the entry found to the front and the ones before it back by one: with C used,
            // A B C becomes C A B. RemoveOldest relies on this order, since it looks at the last
            // entry alone.
            std::rotate(textures_.begin(), known, known + 1);
            return textures_.front().image;
        }
        textures_.erase(known);  // it had to make room for other pictures
    }
    // Checked before the new picture is made: 100 entries may still grow to 101, and from then on
    // a new text drives out one at most. If even the oldest was used within 5 frames, the list
    // grows further.
    if (textures_.size() > CROWD) RemoveOldest(frame, KEPT_FRAMES_IN_CROWD);
    Ref<Image> image = key.bold
                           ? TovanPlugin::MakeFontTextureBold(key.text, key.color, key.size,
                                                              key.outlineWidth, key.outlineQuality)
                           : TovanPlugin::MakeFontTexture(key.text, key.color, key.size);
    // A missing picture is not stored, so the next call with this key asks the platform again.
    if (image) textures_.insert(textures_.begin(), {key, image, frame});
    return image;
}

void FontTextures::RemoveExpired(int frame) {
    // Can stop at the first entry that stays, because those before it were used no earlier.
    while (RemoveOldest(frame, KEPT_FRAMES)) {}
}

// Another application counts its frames from the start: then the last use seems to lie ahead.
bool FontTextures::RemoveOldest(int frame, int keptFrames) {
    // The distance counts in both directions: an entry last used in frame 900 goes when the count
    // is back at 3, as 897 is more than 40. At a distance of exactly 40 it stays.
    if (textures_.empty() || std::abs(frame - textures_.back().lastFrame) <= keptFrames)
        return false;
    textures_.back().image->Dispose();
    textures_.pop_back();
    return true;
}

}  // namespace tovan::orrin::graphics

namespace tovan::orrin::native {

namespace {

// Callers use the host's gui without a check of their own, so this has to come first.
bool HasLetters() {
    return host::get().gui &&
           (Config::ORRIN_EDITOR || Config::APPLI_TYPE == Config::APPLITYPE_ANDROID);
}

host::TextStyle GetStyle(int size) {
    return {Font::GetDefaultGUIFont(), size, Font::STYLE_PLAIN, {}};
}

Ref<Image> MakeImage(int width, int height, std::span<const int32_t> argb) {
    Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, height, argb);
    return image;
}

}  // namespace

Ref<Image> TovanPlugin::MakeFontTexture(const std::string& text, int32_t color, int size) {
    return MakeFontTextureBold(text, color, size, 0, 0);
}

Ref<Image> TovanPlugin::MakeFontTextureBold(const std::string& text, int32_t color, int size,
                                            int outlineWidth, int outlineQuality) {
    if (!HasLetters()) return nullptr;
    // The lambda refers to the arguments of this call, so it has to finish before the method goes
    // on; the result is needed here anyway.
    const host::Lettering letters = IApplication::RunOnUiThread(
        [&] {
            return host::get().gui->render(text, GetStyle(size),
                                           {outlineWidth, outlineQuality + 1});
        },
        true);
    if (letters.alpha.empty()) return nullptr;
    const Graphics::ARGB ink = Graphics::GetColorElements(color);
    std::vector<int32_t> argb;
    // The host gives only how far each pixel is covered, 0 to 255. That scales the alpha and
    // leaves the colour as it is: alpha 128 at coverage 127 gives 63.
    for (int covered : letters.alpha)
        argb.push_back(Graphics::GetColorOfRGB(ink.R, ink.G, ink.B, ink.A * covered / 255));
    return MakeImage(letters.w, letters.h, argb);
}

Ref<Image> TovanPlugin::MakeFontTexture(const Bytes& data) {
    if (data.empty()) return nullptr;
    ByteArrayInputStream block(data);
    const int32_t width = StreamUtil::ReadInt(block), height = StreamUtil::ReadInt(block);
    constexpr int PIXEL_BYTES = 4;
    // Available() counts what follows the two numbers, so 2 x 3 pixels need exactly 24 bytes more.
    // The product is taken in 64 bits, as 65536 x 65536 would not fit in 32.
    if (width < 1 || height < 1 || block.Available() % PIXEL_BYTES != 0 ||
        int64_t{width} * height != block.Available() / PIXEL_BYTES)
        throw IOException("a pixel block can't have that size");
    std::vector<int32_t> argb(static_cast<size_t>(width * height));
    for (int32_t& pixel : argb) pixel = StreamUtil::ReadInt(block);
    return MakeImage(width, height, argb);
}

std::array<float, 2> TovanPlugin::GetFontTextureSize(const std::string& text, int size) {
    if (!HasLetters()) return {0, 0};
    const host::Vec2 extent = IApplication::RunOnUiThread(
        [&] { return host::get().gui->extent(text, GetStyle(size)); }, true);
    return {extent.x, extent.y};
}

}  // namespace tovan::orrin::native
