/*
 * Draws the frames of an animation, each made of sprites that carry an offset, a place in an image
 * and a size. Most functions go through EachPicture and differ in what they change on the way: the
 * shown share, the image, the cell within it, the mirrored place or the scale. GetSebBox computes
 * the area that DrawSeb covers and has to follow the same sizes. Outlines repeat a drawing in one
 * colour around itself, and DrawSebRepeat tiles a frame over an area.
 */
#include "game/toolkit/sprites.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/state/app_data.h"

namespace vadrin::toolkit {

namespace {

/// Calls `draw(sprite)` for every picture of the frame.
template <class Draw>
void EachPicture(const Seb& seb, int frame, Draw draw) {
    for (const Sprite& sprite : seb.GetSprites(frame)) {
        // A negative TexId marks an entry without a picture. A return inside `draw` leaves just
        // that sprite, and the loop goes on.
        if (sprite.TexId >= 0) draw(sprite);
    }
}

/// From the first pixel to the given share of the last one.
int Share(int length, int thousandths) {
    // A length of 100 at 500 gives 50, and at 1 still gives 1 pixel, so a small share stays
    // visible. More than 1000 counts as 1000.
    return (length - 1) * std::min(thousandths, 1000) / 1000 + 1;
}

void DrawPart(Graphics& g, int x, int y, const Sprite& sprite, Ptr<Image> image, int u, int v) {
    g.DrawImage(image, x + sprite.TransX, y + sprite.TransY, u, v, sprite.W, sprite.H);
}

/// In one colour to all eight sides, then itself over that.
template <class Draw>
void Outline(Graphics& g, int lineWidth, int32_t color, Draw draw) {
    {
        // The block ends this scope before the last draw, which needs the picture's own colours.
        // With a line width of 0 the loops draw nothing and only the picture remains.
        const BlendModeScope shape(g, Graphics::BLEND_COLOR, color);
        for (int dx : {-lineWidth, 0, lineWidth}) {
            for (int dy : {-lineWidth, 0, lineWidth}) {
                if (dx != 0 || dy != 0) draw(dx, dy);
            }
        }
    }
    draw(0, 0);
}

}  // namespace

Box GetSebBox(int x, int y, const Seb& seb, int frame, int w1000, int h1000, int maxWidth,
              int maxHeight) {
    if (w1000 < 1 || h1000 < 1) return {x, y, 0, 0};
    // Starts without a box, not with an empty one at x, y, which would otherwise take part in the
    // union. A frame without pictures ends up with that empty box.
    std::optional<Box> all;
    EachPicture(seb, frame, [&](const Sprite& sprite) {
        all =
            Toolbox::CompositeRect(all, Box{x + sprite.TransX, y + sprite.TransY,
                                            Share(maxWidth == -1 ? sprite.W : maxWidth, w1000),
                                            Share(maxHeight == -1 ? sprite.H : maxHeight, h1000)});
    });
    return all.value_or(Box{x, y, 0, 0});
}

Box DrawSeb(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs, int frame,
            int w1000, int h1000, int maxWidth, int maxHeight) {
    if (w1000 < 1 || h1000 < 1) return {x, y, 0, 0};
    EachPicture(seb, frame, [&](const Sprite& sprite) {
        const int width = Share(maxWidth == -1 ? sprite.W : maxWidth, w1000);
        const int height = Share(maxHeight == -1 ? sprite.H : maxHeight, h1000);
        const int left = x + sprite.TransX, top = y + sprite.TransY;
        Image* image = seb.GetImage(imgs, sprite.TexId);
        // Up to the sprite's own size the picture is cut, beyond it stretched. A sprite 10 wide
        // with maxWidth 30 is cut to 6 pixels at 200 thousandths and stretched to 15 at 500.
        if (width <= sprite.W && height <= sprite.H) {
            g.DrawImage(image, left, top, sprite.U, sprite.V, width, height);
        } else {
            g.DrawScaledImage(image, left, top, width, height, sprite.U, sprite.V,
                              std::min(sprite.W, width), std::min(sprite.H, height));
        }
    });
    return GetSebBox(x, y, seb, frame, w1000, h1000, maxWidth, maxHeight);
}

void DrawSeb(Graphics& g, int x, int y, const Seb& seb, Ptr<Image> img, int frame) {
    // The given image stands in for every texture of the frame, so its layout has to match the
    // sprites' places.
    EachPicture(seb, frame,
                [&](const Sprite& sprite) { DrawPart(g, x, y, sprite, img, sprite.U, sprite.V); });
}

void DrawSebU(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
              int frame, int ucnt) {
    EachPicture(seb, frame, [&](const Sprite& sprite) {
        // Moves right by whole sprite widths without looking at the image's width; the caller
        // keeps ucnt in range.
        DrawPart(g, x, y, sprite, seb.GetImage(imgs, sprite.TexId), sprite.U + ucnt * sprite.W,
                 sprite.V);
    });
}

void DrawSebU(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
              int frame, int layer, int ucnt) {
    const Sprite sprite = seb.GetSprite(frame, layer);
    Image* image = seb.GetImage(imgs, sprite.TexId);
    if (!image) return;
    // Otherwise the first cell is shown: in an image 100 wide, with cells of 20 from U 0, ucnt 3
    // reads at 60 and ucnt 5 at 0 again.
    const bool fits = sprite.U + sprite.W * (ucnt + 1) < image->GetWidth();
    DrawPart(g, x, y, sprite, image, sprite.U + (fits ? ucnt * sprite.W : 0), sprite.V);
}

void DrawSebV(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
              int frame, int vcnt) {
    EachPicture(seb, frame, [&](const Sprite& sprite) {
        Image* image = seb.GetImage(imgs, sprite.TexId);
        if (!image) return;
        const bool fits = sprite.V + sprite.H * (vcnt + 1) < image->GetHeight();
        DrawPart(g, x, y, sprite, image, sprite.U, sprite.V + (fits ? vcnt * sprite.H : 0));
    });
}

void DrawSebReverse(Graphics& g, int x, int y, const Seb& seb, int frame,
                    std::span<const Ref<Image>> imgs) {
    EachPicture(seb, frame, [&](const Sprite& sprite) {
        // Mirrors the places about x, not the pixels: a sprite from x + 4 to x + 14 lands between
        // x - 14 and x - 4.
        g.DrawImage(seb.GetImage(imgs, sprite.TexId), x - sprite.TransX - sprite.W,
                    y + sprite.TransY, sprite.U, sprite.V, sprite.W, sprite.H);
    });
}

void DrawSebScale(Graphics& g, int x, int y, const Seb& seb, int frame, int width, int height,
                  const Box& part) {
    // -1 stands for the sprite's own value. Other values replace it, so `part` is a place in the
    // image, and several sprites in a frame would share the same size and part.
    const auto orOwn = [](int value, int own) { return value == -1 ? own : value; };
    EachPicture(seb, frame, [&](const Sprite& sprite) {
        g.DrawScaledImage(seb.GetImage(seb.img(), sprite.TexId), x + sprite.TransX,
                          y + sprite.TransY, orOwn(width, sprite.W), orOwn(height, sprite.H),
                          orOwn(part[0], sprite.U), orOwn(part[1], sprite.V),
                          orOwn(part[2], sprite.W), orOwn(part[3], sprite.H));
    });
}

void DrawSebImage(Graphics& g, int x, int y, const Sprite& sp, Ptr<Image> img) {
    // Combines the two flags into one number: 1 for U, 2 for V, 3 for both. The other callers of
    // DrawPart don't pass these flags on.
    const FlipScope flip(g, sp.ReverseU + 2 * sp.ReverseV);
    DrawPart(g, x, y, sp, img, sp.U, sp.V);
}

void DrawOutline(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
                 int frame, int lineWidth, int32_t color) {
    const SebFrame single{seb, imgs, frame, 0, 0};
    DrawOutline(g, x, y, std::span(&single, 1), lineWidth, color);
}

void DrawOutline(Graphics& g, int x, int y, std::span<const SebFrame> frames, int lineWidth,
                 int32_t color) {
    Outline(g, lineWidth, color, [&](int dx, int dy) {
        // All frames are drawn per offset, so the colour of one can't cover the finished picture
        // of its neighbour, and the group gets a common outline.
        for (const SebFrame& f : frames) {
            f.seb.DrawFrame(g, x + f.x + dx, y + f.y + dy, f.imgs, f.frame, Seb::ALL_LAYERS);
        }
    });
}

void DrawOutline(Graphics& g, int x, int y, Ptr<Image> img, int u, int v, int w, int h,
                 int lineWidth, int32_t color) {
    Outline(g, lineWidth, color,
            [&](int dx, int dy) { g.DrawImage(img, x + dx, y + dy, u, v, w, h); });
}

void DrawIcon(Graphics& g, int x, int y, int icon) {
    Game().resCom_->DrawSeb(g, x, y, AppData::RESCOM_SEB_ICON, icon);
}

void DrawSebRepeat(Graphics& g, int x, int y, const Seb& seb, int frame, int width, int height) {
    const auto [left, top, stepX, stepY] = seb.GetBoundingRect(frame);
    if (width == -1) width = stepX;
    if (height == -1) height = stepY;
    // Besides, a step of 0 would keep the loops below from ending.
    if (stepX < 1 || stepY < 1) return;  // an empty frame
    // Cuts the tiles that reach past the area: a width of 50 with steps of 20 draws three, and the
    // last shows 10 pixels.
    const ClipScope clip(g, x, y, width, height);
    for (int i = x; i < x + width; i += stepX) {
        for (int j = y; j < y + height; j += stepY) seb.Draw(g, i, j, frame, Seb::ALL_LAYERS);
    }
}

}  // namespace vadrin::toolkit
