// Colours, and how they meet what is on the target already: render modes, blend modes, passes.
#include <algorithm>

#include "framework/core/java/exceptions.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/render/material.h"

namespace tovan::orrin::ui {

namespace {

// Pack doesn't mask its arguments, so anything that may leave 0..255 has to pass through here
// first: 300 becomes 255 and -5 becomes 0.
int Channel(int value) { return std::clamp(value, 0, 255); }

// Each argument must already lie in 0..255, since a larger value would spill into the channel
// above it. The shifts are done unsigned because an alpha of 128 or more reaches the sign bit.
int32_t Pack(int a, int r, int g, int b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) << 24 | static_cast<uint32_t>(r) << 16 |
                                static_cast<uint32_t>(g) << 8 | static_cast<uint32_t>(b));
}

// The cast cuts off the fraction, so the small addition keeps a byte that was divided by 255 from
// coming back one lower through float error. 0.5 gives 127.501 and so 127.
int ToByte(float value) { return Channel(static_cast<int>(value * 255 + 0.001f)); }

// Light from the blend colour falls on what is drawn.
host::Color Lit(host::Color color, const host::Color& light) {
    // The light's alpha is its strength and scales all three channels; at 0 the result is black.
    // The alpha of what is drawn stays as it was.
    return {color.r * light.r * light.a, color.g * light.g * light.a, color.b * light.b * light.a,
            color.a};
}

}  // namespace

// The packed colour and the one in the GUI style are kept equal here, so change them together.
void Graphics::SetColor(int32_t argb) {
    color_ = argb;
    guiStyle_.color = ArgbToColor(argb);
}

int32_t Graphics::GetColorOfRGB(int r, int g, int b, int a) {
    return Pack(Channel(a), Channel(r), Channel(g), Channel(b));
}

Graphics::ARGB Graphics::GetColorElements(int32_t argb) {
    auto bits = static_cast<uint32_t>(argb);
    auto channel = [&](int shift) { return static_cast<int32_t>(bits >> shift & 255); };
    return {channel(24), channel(16), channel(8), channel(0)};
}

host::Color Graphics::ArgbToColor(int32_t argb) {
    ARGB c = GetColorElements(argb);
    return {static_cast<float>(c.R) / 255, static_cast<float>(c.G) / 255,
            static_cast<float>(c.B) / 255, static_cast<float>(c.A) / 255};
}

host::Color Graphics::RgbToColor(int32_t rgb) { return ArgbToColor(rgb | BLACK); }

int32_t Graphics::ColorToArgb(const host::Color& c) {
    return Pack(ToByte(c.a), ToByte(c.r), ToByte(c.g), ToByte(c.b));
}

int32_t Graphics::ColorToRgb(const host::Color& c) { return ColorToArgb(c) | BLACK; }

void Graphics::SetRenderMode(int op, int srcRatio, int dstRatio) {
    // 128 and 128 become 128 and 127, whose sum of 255 lets GetRenderPass take its single-pass
    // branch instead of splitting the mode in two.
    if (op == OP_ADD && srcRatio + dstRatio == 256) --dstRatio;  // half and half in one pass
    mode_ = {op, srcRatio, dstRatio};
    ResetRenderCache();
}

void Graphics::PushRenderMode() { renderModeStack_.push_back(mode_); }

void Graphics::PushRenderMode(int op, int srcRatio, int dstRatio) {
    PushRenderMode();
    SetRenderMode(op, srcRatio, dstRatio);
}

void Graphics::PopRenderMode() {
    // With nothing on the stack the current mode stays. A stored mode goes back directly, as
    // SetRenderMode has already adjusted it.
    if (auto before = Take(renderModeStack_)) mode_ = *before;
    ResetRenderCache();
}

void Graphics::SetBlendMode(int mode, int32_t argb) {
    // The check comes before the assignment, so a refused mode leaves the current blend untouched.
    if (mode < BLEND_NONE || mode > BLEND_GRAYSCALE)
        throw IllegalArgumentException("blend mode " + std::to_string(mode));
    // The colour is kept in both forms: GetMaterial passes on the packed one, while ImageColor and
    // ShapeColor calculate with the floats.
    blend_ = {mode, argb, ArgbToColor(argb)};
    ResetRenderCache();
}

void Graphics::PushBlendMode() { blendModeStack_.push_back(blend_); }

void Graphics::PushBlendMode(int mode, int32_t argb) {
    PushBlendMode();
    SetBlendMode(mode, argb);
}

void Graphics::PopBlendMode() {
    if (auto before = Take(blendModeStack_)) blend_ = *before;
    ResetRenderCache();
}

// A null material brings back the choice by mode and blend. While one is set, GetRenderPass gives
// a single pass and GetMaterial skips the name bits.
void Graphics::SetMaterial(std::shared_ptr<Material> material) {
    renderForceMaterial_ = std::move(material);
    ResetRenderCache();
}

Graphics::RenderPasses Graphics::GetRenderPass(Image* image) const {
    RenderPasses passes;
    auto add = [&](const RenderPass& pass) {
        passes.list[static_cast<size_t>(passes.count++)] = pass;
    };
    const RenderMode& mode = mode_;
    if (renderForceMaterial_) {
        add({mode, 255, 255, true, ORDER_WHOLE});
        return passes;
    }
    if (mode.IsReplace() || setFigureClip_ || (mode.op != OP_ADD && mode.op != OP_SUB)) {
        add({mode, mode.src, 255, true, ORDER_WHOLE});
    } else if (mode.src + mode.dst == 255) {
        add({mode, 255, mode.src, true, ORDER_WHOLE});
    } else {
        // Ratios that don't add up to 255 take two steps: first the target is dimmed, then the
        // source is laid over it with the target kept whole. For 128 and 64 the passes are {0, 64}
        // with ratio 191 and {128, 255} with ratio 128. In the other order the dimming would also
        // hit the new source. The dimming pass carries no tint.
        if (mode.dst < 255) add({{mode.op, 0, mode.dst}, 255, 255 - mode.dst, false, ORDER_WHOLE});
        if (mode.src > 0) add({{mode.op, mode.src, 255}, 255, mode.src, true, ORDER_WHOLE});
    }
    if (image && !IsRenderGUIMode() && image->GetAlphaType() == Image::ALPHATYPE_OPATRANS) {
        // The count is read once because add raises it; otherwise the loop would also visit its
        // own copies. Two passes become four: both opaque ones first, then both translucent ones,
        // so the list needs room for four.
        for (int i = 0, count = passes.count; i < count; ++i) {
            RenderPass& opaque = passes.list[static_cast<size_t>(i)];
            opaque.order = ORDER_OPAQUE;
            add(opaque);
            passes.list[static_cast<size_t>(passes.count - 1)].order = ORDER_TRANSLUCENT;
        }
    }
    return passes;
}

host::Color Graphics::RenderPass::ImageColor(const BlendMode& blend, host::Color c) const {
    float color = static_cast<float>(colorRatio) / 255,
          alpha = static_cast<float>(alphaRatio) / 255;
    // The ratio multiplies the alpha the colour already has: a ratio of 128 on an alpha of 0.5
    // leaves about 0.25.
    c = {c.r * color, c.g * color, c.b * color, c.a * alpha};
    return blend.mode == BLEND_LIGHT ? Lit(c, blend.color) : c;
}

// Pictures are tinted by their material, shapes here.
host::Color Graphics::RenderPass::ShapeColor(const BlendMode& blend, host::Color c) const {
    // The blend colour's alpha says how far to move towards it: from 1.0 to a target of 0.2 at
    // alpha 0.5 gives 0.6. Tinting comes before ImageColor applies the ratios.
    if (blend.mode == BLEND_COLOR && tint) {
        const host::Color& to = blend.color;
        auto mix = [&](float from, float target) { return target * to.a + from * (1 - to.a); };
        c = {mix(c.r, to.r), mix(c.g, to.g), mix(c.b, to.b), c.a};
    }
    return ImageColor(blend, c);
}

// Nothing of the target shines through, so that the depth alone decides what is seen.
bool Graphics::IsCovering(int alphaType) const {
    // A forced material rules this out, as its blending isn't described by the mode.
    return mode_.IsReplace() && !renderForceMaterial_ &&
           (alphaType == Image::ALPHATYPE_OPAQUE || alphaType == Image::ALPHATYPE_ALPHATEST);
}

MaterialRequest Graphics::GetMaterialRequest(const RenderPass& pass, Image* image, float alpha,
                                             bool white, bool clipped) const {
    MaterialRequest request;
    request.op = pass.mode.op;
    request.src = pass.mode.src;
    request.dst = pass.mode.dst;
    request.tinted = blend_.mode == BLEND_COLOR && pass.tint;
    request.blended = blend_.mode != BLEND_NONE;
    request.gui = IsRenderGUIMode();
    request.useClip = clipped;
    request.setClip = setFigureClip_;
    request.mask = isFigureClipMask_;
    request.texture = image != nullptr;
    request.alphaType = image ? image->GetAlphaType() : Image::ALPHATYPE_UNKNOWN;
    request.order = pass.order;
    request.alpha = alpha;
    request.white = white;
    return request;
}

MaterialRequest Graphics::GetMaterialRequest(Image* image,
                                             std::span<const host::Color> colors) const {
    // One channel below 1 in a single corner is enough to make this false; an empty span counts as
    // white.
    const bool white = std::ranges::all_of(
        colors, [](const host::Color& c) { return c.r >= 1 && c.g >= 1 && c.b >= 1; });
    // The current mode goes in whole, without the split of GetRenderPass, and the clip counts as
    // used whenever it is enabled.
    return GetMaterialRequest({mode_}, image, MaterialBits::GetAlpha(colors), white, clipEnable_);
}

const std::shared_ptr<Material>& Graphics::GetMaterial(const RenderPass& pass, Image* image,
                                                       float alpha, bool white, int queue,
                                                       bool clipped) const {
    MaterialManager& materials = MaterialManager::GetInstance();
    // On this path the pass, alpha, white, queue and clipped arguments have no effect, nor does
    // the blend colour.
    if (renderForceMaterial_) return materials.GetMaterial(*renderForceMaterial_, image);
    const uint32_t bits =
        MaterialBits::GetNameId(GetMaterialRequest(pass, image, alpha, white, clipped));
    return materials.GetMaterial(bits, image, blend_.argb, queue);
}

}  // namespace tovan::orrin::ui
