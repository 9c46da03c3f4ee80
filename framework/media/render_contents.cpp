/*
 * Draws a sprite frame, a function's output or both at one place, under a common blend. The
 * constructors settle the frame and the rectangle, and Draw shifts that rectangle to the drawing
 * point before handing it to the function.
 */
#include "framework/media/render_contents.h"

#include <optional>

#include "framework/media/seb.h"
#include "framework/render/graphics_scopes.h"

namespace tovan::orrin::ui {

RenderContents::RenderContents(Ref<ui::Seb> seb, int32_t frame, int32_t blendMode,
                               int32_t blendColor)
    : RenderContents(std::move(seb), frame, nullptr, blendMode, blendColor) {}

RenderContents::RenderContents(RenderMethodDelegate method, Rect rect, int32_t blendMode,
                               int32_t blendColor)
    : BlendMode(blendMode),
      BlendColor(blendColor),
      Rectangle(rect),
      RenderMethod(std::move(method)) {}

// Rectangle reads the member Seb, as the parameter has been moved from; Seb must therefore stay
// declared before Rectangle. The animation must exist, and GetBRect throws for a frame outside it.
RenderContents::RenderContents(Ref<ui::Seb> seb, int32_t frame, RenderMethodDelegate method,
                               int32_t blendMode, int32_t blendColor)
    : Seb(std::move(seb)),
      Frame(frame),
      BlendMode(blendMode),
      BlendColor(blendColor),
      Rectangle(Seb->GetBRect(frame)),
      RenderMethod(std::move(method)) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
    // Lives until Draw returns, so the blend covers sprite and function alike.
    std::optional<BlendModeScope> blend;
    if (BlendMode != Graphics::BLEND_NONE) blend.emplace(g, BlendMode, BlendColor);
    if (Seb) Seb->Draw(g, x, y, Frame, Seb::ALL_LAYERS);
    if (!RenderMethod) return;
    const LocalCoordinateScope local(g, x, y);
    RenderMethod(g,
                 RectF(x + static_cast<float>(Rectangle.X), y + static_cast<float>(Rectangle.Y),
                       static_cast<float>(Rectangle.Width), static_cast<float>(Rectangle.Height)));
}

std::string RenderContents::ToString() const { return Seb ? Seb->GetName() : "RenderContents"; }

}  // namespace tovan::orrin::ui
