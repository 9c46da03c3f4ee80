// Changes of the drawing state that end with their block: `ClipScope clip(g, x, y, w, h);`
#pragma once
#include "framework/render/graphics.h"

namespace tovan::orrin::ui {

template <void (Graphics::*Pop)()>
class PopScope {
public:
    explicit PopScope(Graphics& g) : g_(g) {}
    ~PopScope() { (g_.*Pop)(); }
    PopScope(const PopScope&) = delete;
    PopScope& operator=(const PopScope&) = delete;

protected:
    Graphics& g_;
};

/// Cuts the clip to a rectangle.
struct ClipScope : PopScope<&Graphics::PopClip> {
    ClipScope(Graphics& g, float x, float y, float w, float h) : PopScope(g) {
        g.ClipRect(x, y, w, h, true);
    }
};

struct ClipEnableScope : PopScope<&Graphics::PopClipEnable> {
    ClipEnableScope(Graphics& g, bool enable) : PopScope(g) { g.PushClipEnable(enable); }
};

struct MatrixScope : PopScope<&Graphics::PopMatrix> {
    MatrixScope(Graphics& g, const Matrix& matrix) : PopScope(g) { g.PushMatrix(matrix); }
};

/// Moves the origin by (x, y).
struct OriginScope : PopScope<&Graphics::PopOrigin> {
    OriginScope(Graphics& g, float x, float y) : PopScope(g) { g.PushOrigin(x, y, true); }
};

struct RenderModeScope : PopScope<&Graphics::PopRenderMode> {
    RenderModeScope(Graphics& g, int op, int srcRatio, int dstRatio) : PopScope(g) {
        g.PushRenderMode(op, srcRatio, dstRatio);
    }
};

struct BlendModeScope : PopScope<&Graphics::PopBlendMode> {
    BlendModeScope(Graphics& g, int mode, int32_t argb) : PopScope(g) {
        g.PushBlendMode(mode, argb);
    }
};

struct RenderQueueScope : PopScope<&Graphics::PopRenderQueue> {
    RenderQueueScope(Graphics& g, int queue) : PopScope(g) { g.PushRenderQueue(queue); }
};

struct FontScope : PopScope<&Graphics::PopFont> {
    FontScope(Graphics& g, const Font& font) : PopScope(g) { g.PushFont(font); }
    FontScope(Graphics& g, int fontSize) : PopScope(g) { g.PushFont(fontSize); }
};

struct FontTextureScope : PopScope<&Graphics::PopFontTexture> {
    FontTextureScope(Graphics& g, bool use) : PopScope(g) { g.PushFontTexture(use); }
};

struct ImageExpandScope : PopScope<&Graphics::PopImageExpand> {
    ImageExpandScope(Graphics& g, float expand) : PopScope(g) { g.PushImageExpand(expand); }
};

/// What a primitive does about its own place, see Graphics::BeginRenderMatrix.
struct RenderMatrixScope : PopScope<&Graphics::EndRenderMatrix> {
    RenderMatrixScope(Graphics& g, float& x, float& y) : PopScope(g) { g.BeginRenderMatrix(x, y); }
};

/// Under local matrices, everything drawn in the block belongs together: they act about (x, y),
/// which turn 0. Without them nothing changes.
struct LocalCoordinateScope : PopScope<&Graphics::EndLocalCoordination> {
    LocalCoordinateScope(Graphics& g, float& x, float& y) : PopScope(g) {
        g.BeginLocalCoordination(&x, &y);
    }
};

/// Everything in the block is drawn with this material, whatever the modes.
class MaterialScope {
public:
    MaterialScope(Graphics& g, std::shared_ptr<graphics::Material> material) : g_(g) {
        g.SetMaterial(std::move(material));
    }
    ~MaterialScope() { g_.SetMaterial(nullptr); }
    MaterialScope(const MaterialScope&) = delete;
    MaterialScope& operator=(const MaterialScope&) = delete;

private:
    Graphics& g_;
};

/// What is drawn in the block is gathered by material: far fewer draws, and texts above all pictures.
class BatchScope {
public:
    explicit BatchScope(Graphics& g) : g_(g) { g.BeginGLRender(true); }
    ~BatchScope() { g_.EndGLRender(false); }
    BatchScope(const BatchScope&) = delete;
    BatchScope& operator=(const BatchScope&) = delete;

private:
    Graphics& g_;
};

class ColorScope {
public:
    ColorScope(Graphics& g, int32_t argb) : g_(g), before_(g.GetColor()) { g.SetColor(argb); }
    ~ColorScope() { g_.SetColor(before_); }
    ColorScope(const ColorScope&) = delete;
    ColorScope& operator=(const ColorScope&) = delete;

private:
    Graphics& g_;
    const int32_t before_;
};

class FlipScope {
public:
    FlipScope(Graphics& g, int flipmode) : g_(g), before_(g.GetFlipMode()) {
        g.SetFlipMode(flipmode);
    }
    ~FlipScope() { g_.SetFlipMode(before_); }
    FlipScope(const FlipScope&) = delete;
    FlipScope& operator=(const FlipScope&) = delete;

private:
    Graphics& g_;
    const int before_;
};

}  // namespace tovan::orrin::ui
