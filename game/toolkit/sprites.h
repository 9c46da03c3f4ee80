// Single frames of sprite animations: cut, stretched, tiled, shifted in their image, mirrored,
// outlined.
#pragma once
#include <cstdint>
#include <span>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::toolkit {

/// Each sprite of the frame, so many thousandths of it from its top left corner. With a larger size given, it is
/// stretched to that. Returns what was covered.
Box DrawSeb(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs, int frame,
            int w1000, int h1000, int maxWidth = -1, int maxHeight = -1);
/// The same without drawing.
Box GetSebBox(int x, int y, const Seb& seb, int frame, int w1000, int h1000, int maxWidth = -1,
              int maxHeight = -1);
void DrawSeb(Graphics& g, int x, int y, const Seb& seb, Ptr<Image> img, int frame);
/// The picture `ucnt` cells further right (`vcnt`: down) in its image.
void DrawSebU(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
              int frame, int ucnt);
void DrawSebU(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
              int frame, int layer, int ucnt);
void DrawSebV(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
              int frame, int vcnt);
/// On the other side of x, not mirrored itself.
void DrawSebReverse(Graphics& g, int x, int y, const Seb& seb, int frame,
                    std::span<const Ref<Image>> imgs);
/// Stretched to that size, or only a part of each picture; -1 in place of any number: the sprite's own.
void DrawSebScale(Graphics& g, int x, int y, const Seb& seb, int frame, int width, int height,
                  const Box& part = {-1, -1, -1, -1});
void DrawSebImage(Graphics& g, int x, int y, const Sprite& sp, Ptr<Image> img);
/// With a border of `lineWidth` pixels around its shape; several frames have one border together.
void DrawOutline(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
                 int frame, int lineWidth, int32_t color);
struct SebFrame {
    const Seb& seb;
    std::span<const Ref<Image>> imgs;
    int frame, x, y;
};
void DrawOutline(Graphics& g, int x, int y, std::span<const SebFrame> frames, int lineWidth,
                 int32_t color);
void DrawOutline(Graphics& g, int x, int y, Ptr<Image> img, int u, int v, int w, int h,
                 int lineWidth, int32_t color);
void DrawIcon(Graphics& g, int x, int y, int icon);
/// Tiles a frame over a rectangle; -1: as large as the frame.
void DrawSebRepeat(Graphics& g, int x, int y, const Seb& seb, int frame, int width, int height);

}  // namespace vadrin::toolkit
