// Something that can be drawn at a place, whoever draws it: a frame of a sprite animation, a function, or both.
#pragma once
#include <functional>
#include <string>

#include "framework/core/geometry.h"
#include "framework/core/java/ref.h"

namespace tovan::orrin::ui {

class RenderContents {
public:
    using RenderMethodDelegate = std::function<void(Graphics& g, const RectF& area)>;

    RenderContents(Ref<ui::Seb> seb, int32_t frame = 0, int32_t blendMode = 0,
                   int32_t blendColor = 0);
    RenderContents(RenderMethodDelegate method, Rect rect, int32_t blendMode = 0,
                   int32_t blendColor = 0);
    RenderContents(Ref<ui::Seb> seb, int32_t frame, RenderMethodDelegate method,
                   int32_t blendMode = 0, int32_t blendColor = 0);

    void Draw(Graphics& g, float x, float y) const;
    std::string ToString() const;  // the animation's name

    Ref<ui::Seb> Seb;
    int32_t Frame = 0;
    int32_t BlendMode = 0, BlendColor = 0;  // as in Graphics; 0 changes nothing
    Rect Rectangle;                         // from the drawing point; handed to the method
    RenderMethodDelegate RenderMethod;
};

}  // namespace tovan::orrin::ui
