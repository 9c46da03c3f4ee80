// One layer of one frame of a sprite animation, as it is to be drawn there.
#pragma once
#include <cstdint>

#include "framework/names.h"

namespace tovan::orrin::ui {

/// A plain value. Empty when the layer has no sprite at that frame.
struct Sprite {
    int32_t FrameNo = -1;                // without the mark of mirrored frames
    int32_t TexId = -1;                  // image of the set, or one of Seb's kinds below 0
    int32_t U = 0, V = 0, W = 0, H = 0;  // place in the image, size
    int32_t TransX = 0, TransY = 0;      // top left corner from the drawing point
    int32_t ReverseU = 0, ReverseV = 0;  // 1: the picture turns inside its rectangle
    int32_t Blend = 0;                   // 0 none, 1 translucent, 2 added, 3 subtracted
    int32_t Color = -1;                  // ARGB of shapes; the alpha is the share of a blend

    bool IsEmpty() const { return FrameNo < 0; }
    explicit operator bool() const { return !IsEmpty(); }
    bool IsLine() const { return TexId == -4 || TexId == -8; }  // W and H lead to its other end
    bool IsVisible() const { return TexId >= 0 || (TexId <= -2 && TexId >= -4); }

    /// By the SP_ constants of Seb.
    int32_t operator[](int32_t index) const;

    friend bool operator==(const Sprite&, const Sprite&) = default;
};

}  // namespace tovan::orrin::ui
