// A screen of 240 x 280 game pixels to draw texts on, and a way to choose the language.
#pragma once
#include "framework/core/config.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "tests/support/screen_host.h"
#include "tests/support/speaking.h"
#include "tools/pack/sprites.h"

namespace tovan::orrin {

class TextScreen {
public:
    explicit TextScreen(int scale = 1) : host_(240 * scale, 280 * scale), scale_(scale) {
        Config::ADMOB_ENABLE = false;  // its strip would make the scale an odd one
    }
    ~TextScreen() { Config::ADMOB_ENABLE = true; }

    /// Paints black on white and hands over the pixels.
    template <class Paint>
    Picture Draw(Paint paint) {
        host_.nextFrame();
        Graphics::InitGUIGroup();
        Graphics g;
        g.Scale(static_cast<float>(100 * scale_));
        g.BeginGLRender(true);
        g.FillRect(0, 0, 240, 280, Graphics::WHITE);
        paint(g);
        g.EndGLRender(true);
        Graphics::EndGUIGroup();
        return host_.picture();
    }

private:
    ScreenHost host_;
    const int scale_;
};

struct Area {  // the right and bottom pixels belong to it
    int left = 1 << 20, top = 1 << 20, right = -1, bottom = -1;
    bool operator==(const Area&) const = default;
};

/// Where the picture has pixels of that colour, or any but white, between two rows.
inline Area Painted(const Picture& picture, std::optional<int32_t> color = {}, int from = 0,
                    int to = 1 << 20) {
    Area area;
    for (int y = from; y < std::min(picture.h, to); ++y)
        for (int x = 0; x < picture.w; ++x) {
            const host::Pixel p = picture.at(x, y);
            const int32_t argb = Graphics::GetColorOfRGB(p.r, p.g, p.b);
            if (color ? argb != *color : argb == Graphics::WHITE) continue;
            area.left = std::min(area.left, x), area.right = std::max(area.right, x);
            area.top = std::min(area.top, y), area.bottom = std::max(area.bottom, y);
        }
    return area;
}

/// Ten frames, each a green square of 4 x 4 pixels, drawn with the picture that the set gets for it.
inline Ref<Seb> GreenSquares(ResourceManager& set) {
    set.img = Array<Ref<Image>>{Image::CreateImage(4, 4, Image::Format::ARGB32)};
    set.img[0]->EraseColor(Graphics::LIME);
    set.img[0]->Apply();
    std::string frames;
    for (int i = 0; i < 10; ++i) frames += std::to_string(i) + " id 0 0,0 4x4@0,0\n";
    const pack::Sprites sprites = pack::ReadSprites("sprite 0 a\nlayer\n" + frames, "");
    Ref<Seb> seb = MakeRef<Seb>(pack::PackAnimation(sprites.animations[0]));
    seb->Resource = &set;
    return seb;
}

}  // namespace tovan::orrin
