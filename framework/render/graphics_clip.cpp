// The clip. Shapes are cut by the stencil: it holds the clip's rectangle, or figures that the
// caller has drawn. Writing it anew ends the batch, so it is only done before a primitive that
// needs it.
#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/core/log.h"
#include "framework/render/graphics.h"
#include "framework/render/material_bits.h"
#include "framework/render/mesh_manager.h"
#include "framework/render/offscreen.h"
#include "host/host.h"

namespace tovan::orrin::ui {

bool Graphics::clipWarning_ = false;

void Graphics::ResetClip() {
    clipStack_.clear();
    clipEnableStack_.clear();
    setFigureClip_ = useFigureClip_ = isFigureClipMask_ = false;
    isClipRegionGL_ = isClipSkipped_ = false;
    clipEnable_ = true;
    ClearClip();
    clipEnable_ = isGUI_;
}

void Graphics::StoreClip(float x, float y, float w, float h) {
    CheckClip();
    clipRect_ = {x, y, w, h};
    clipRegion_ = {TruncInt(x + 0.01f), TruncInt(y + 0.01f), TruncInt(x + w + 0.01f),
                   TruncInt(y + h + 0.01f)};
}

bool Graphics::CheckClip() {
    if (!clipEnable_ && !clipWarning_) {
        Log::Info("クリップが無効です");
        clipWarning_ = true;
    }
    return clipEnable_;
}

void Graphics::SetClip(float x, float y, float w, float h) {
    BeginRenderMatrix(x, y);
    RectangleF to = GetTransRect(x, y, w, h);
    EndRenderMatrix();
    StoreClip(to.left, to.top, to.Width(), to.Height());
}

void Graphics::ClipRect(float x, float y, float width, float height, bool push) {
    if (push) PushClip();
    BeginRenderMatrix(x, y);
    RectangleF to = GetTransRect(x, y, width, height);
    EndRenderMatrix();
    float left = std::max(to.left, clipRect_[0]), top = std::max(to.top, clipRect_[1]);
    float right = std::min(to.right, clipRect_[0] + clipRect_[2]);
    float bottom = std::min(to.bottom, clipRect_[1] + clipRect_[3]);
    StoreClip(left, top, std::max(right - left, 0.0f), std::max(bottom - top, 0.0f));
}

void Graphics::PushClip() { clipStack_.push_back(clipRect_); }

void Graphics::PushClip(float x, float y, float w, float h) {
    PushClip();
    SetClip(x, y, w, h);
}

void Graphics::PopClip() {
    if (auto before = Take(clipStack_)) {
        auto [x, y, w, h] = *before;
        StoreClip(x, y, w, h);
    }
}

void Graphics::ClearClip() {
    auto [x, y, w, h] = renderRect_;
    StoreClip(x, y, w, h);
}

std::array<int, 4> Graphics::GetClip() const {
    return {TruncInt(clipRect_[0]), TruncInt(clipRect_[1]), TruncInt(clipRect_[2]),
            TruncInt(clipRect_[3])};
}

bool Graphics::SetClipEnable(bool enable) {
    isClipRegionGL_ = false;
    clipEnable_ = enable;
    ResetRenderCache();
    return true;
}

void Graphics::PushClipEnable() { clipEnableStack_.push_back(clipEnable_); }

bool Graphics::PushClipEnable(bool enable) {
    PushClipEnable();
    return SetClipEnable(enable);
}

void Graphics::PopClipEnable() {
    if (auto before = Take(clipEnableStack_)) SetClipEnable(*before);
}

// Static layers and pictures keep their whole content: there the clip has no stencil to go to.
bool Graphics::HasStencil() const { return isGUI_ || offscreen_; }

// A new clip ends the batch and clears the depth. That is put off for as long as nobody could see
// it: while the clip cuts nothing, what is drawn covers what lies behind it, and nothing is placed
// by depth. Pictures that the target shines through are blended in the order of painting only
// because the batch ends.
Graphics::Clipping Graphics::ApplyClip(std::span<const host::Vec3> corners, bool covering) {
    if (setFigureClip_ || !clipEnable_ || !HasStencil()) return Clipping::Free;
    if (useFigureClip_) return Clipping::ByStencil;
    const bool changed = !isClipRegionGL_ || clipRegionGL_ != clipRegion_;
    if (changed || isClipSkipped_) {
        const bool unclippedSoFar = !isClipRegionGL_ && !isClipSkipped_ && clipRect_ == renderRect_;
        const bool inSequence =
            unclippedSoFar || IsRenderGUIMode() || GetMeshManager()->IsInSequence();
        const bool unseen = inSequence && (covering || IsRenderGUIMode());
        const Clipping need = changed && inSequence ? GetClipping(corners) : Clipping::ByStencil;
        if (need == Clipping::Hidden || (need == Clipping::Free && unseen)) {
            isClipSkipped_ = !unclippedSoFar;
            return need;
        }
        if (changed || !unseen) WriteClip();
    }
    return isClipInStencil_ ? Clipping::ByStencil : Clipping::Free;
}

Graphics::Clipping Graphics::GetClipping(std::span<const host::Vec3> corners) const {
    float left = corners[0].x, right = left, bottom = corners[0].y, top = bottom;
    for (const host::Vec3& corner : corners) {
        left = std::min(left, corner.x);
        right = std::max(right, corner.x);
        bottom = std::min(bottom, corner.y);
        top = std::max(top, corner.y);
    }
    // A pixel is drawn when its middle is covered.
    auto clipLeft = static_cast<float>(clipRegion_.left) + 0.5f;
    auto clipRight = static_cast<float>(clipRegion_.right) - 0.5f;
    auto clipTop = static_cast<float>(height_ - clipRegion_.top) - 0.5f;
    auto clipBottom = static_cast<float>(height_ - clipRegion_.bottom) + 0.5f;
    if (right < clipLeft || left > clipRight || top < clipBottom || bottom > clipTop)
        return Clipping::Hidden;
    const bool inside = left > clipLeft - 1 && right < clipRight + 1 && top < clipTop + 1 &&
                        bottom > clipBottom - 1;
    return inside ? Clipping::Free : Clipping::ByStencil;
}

void Graphics::WriteClip() {
    clipRegionGL_ = clipRegion_;
    isClipRegionGL_ = true;
    isClipSkipped_ = false;
    FlushForClip();
    const Rectangle& clip = clipRegion_;
    isClipInStencil_ = !isGUI_ || clip.left > 0 || clip.top > 0 || clip.right < width_ ||
                       clip.bottom < height_;  // the edge of the screen needs no help
    if (!isClipInStencil_) return;
    GLClear(true, false, true, -1);
    DrawClipRegion();
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* UpdateGLClip", 1);
}

void Graphics::FlushForClip() {
    if (offscreen_) offscreen_->Flush();
    else FlushGLRender(true);
    ResetRenderCache();
}

// Straight into the stencil: nothing else may share its batch.
void Graphics::DrawClipRegion() {
    auto left = static_cast<float>(clipRegion_.left), right = static_cast<float>(clipRegion_.right);
    auto top = static_cast<float>(height_ - clipRegion_.top);
    auto bottom = static_cast<float>(height_ - clipRegion_.bottom);
    const host::Vec3 at[] = {
        {left, top, 0}, {right, top, 0}, {right, bottom, 0}, {left, bottom, 0}};
    constexpr int32_t INDEX[] = {0, 1, 2, 0, 2, 3};
    host::get().gpu->draw({at, {}, {}, INDEX}, GetProjection(),
                          MaterialBits::GetState(MaterialBits::NAMEBIT_SETCLIP));
}

void Graphics::SetFigureClipBegin(bool clear) {
    if (!CheckClip() || !HasStencil()) return;
    FlushForClip();
    setFigureClip_ = true;
    isFigureClipMask_ = false;
    GLClear(true, false, true, -1);
    if (clear) return;
    DrawClipRegion();
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* SetFigureClipBegin", 1);
}

void Graphics::SetFigureClipMode(bool clip) {
    if (setFigureClip_) FlushForClip();  // the stencil keeps the last figure, whatever its depth
    isFigureClipMask_ = !clip;
}

void Graphics::SetFigureClipEnd() {
    if (!CheckClip() || !HasStencil()) return;
    FlushForClip();
    setFigureClip_ = false;
    useFigureClip_ = true;
    isFigureClipMask_ = false;
}

void Graphics::ClearFigureClip() {
    if (!CheckClip()) return;
    useFigureClip_ = false;
    isClipRegionGL_ = false;
    ResetRenderCache();
}

}  // namespace tovan::orrin::ui
