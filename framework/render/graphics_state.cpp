// Further states, culling to depth, and the way to save them all.
#include "framework/core/arithmetic.h"
#include "framework/render/graphics.h"
#include "framework/render/mesh_manager.h"

namespace tovan::orrin::ui {

// Static, so a change made through one context counts for the others as well.
float Graphics::imageExpand_ = DefaultImageExpand;
int Graphics::lineSpacing_ = 0;
int Graphics::outlineQuality_ = 0;
float Graphics::outlineWidth_ = 1;
bool Graphics::autoTextLayout_ = false;

namespace {
// Texts are laid out on worker threads too.
thread_local std::vector<bool> autoTextLayoutStack;
}  // namespace

// Drops the stacks without popping, as the values are set to their defaults right after. Of the
// automatic layout only the calling thread's stack is emptied.
void Graphics::ResetState() {
    renderQueueStack_.clear();
    imageClipStack_.clear();
    cullingStack_.clear();
    // These entries hold sizes of the stacks and mean nothing once those are emptied, so they go
    // together.
    stackState_.clear();
    imageExpandStack_.clear();
    depthOffsetStack_.clear();
    autoTextLayoutStack.clear();
    imageExpand_ = DefaultImageExpand;
    ClearImageClip();
    ClearCulling();
    renderQueue_ = 0;
    depthOffset_ = 0;
}

void Graphics::SetCulling(float x, float y, float width, float height) {
    culling_ = RectF(x, y, width, height);
}

void Graphics::PushCulling() { cullingStack_.push_back(culling_); }

void Graphics::PushCulling(float x, float y, float width, float height) {
    PushCulling();
    SetCulling(x, y, width, height);
}

void Graphics::PopCulling() {
    // With nothing on the stack the present value stays, so a pop too many does no harm. The other
    // pops here keep to this too.
    if (auto before = Take(cullingStack_)) culling_ = *before;
}

void Graphics::SetImageClip(float x, float y, float width, float height) {
    imageClip_ = {x, y, width, height};
}

void Graphics::PushImageClip() { imageClipStack_.push_back(imageClip_); }

void Graphics::PushImageClip(float x, float y, float width, float height) {
    PushImageClip();
    SetImageClip(x, y, width, height);
}

void Graphics::PopImageClip() {
    if (auto before = Take(imageClipStack_)) imageClip_ = *before;
}

const Graphics::ImageClip* Graphics::GetImageClip() const {
    // A NaN in x stands for no clip; an empty rectangle is still a clip. The pointer leads into
    // this context and shows later changes.
    return std::isnan(imageClip_.x) ? nullptr : &imageClip_;
}

void Graphics::PushImageExpand() { imageExpandStack_.push_back(imageExpand_); }

void Graphics::PushImageExpand(float expand) {
    PushImageExpand();
    SetImageExpand(expand);
}

void Graphics::PopImageExpand() {
    if (auto before = Take(imageExpandStack_)) imageExpand_ = *before;
}

void Graphics::SetRenderQueue(int queue) {
    renderQueue_ = queue;
    // Materials are asked for by queue, so what was cached for the old one must go.
    ResetRenderCache();
}

void Graphics::PushRenderQueue() { renderQueueStack_.push_back(renderQueue_); }

void Graphics::PushRenderQueue(int queue) {
    PushRenderQueue();
    SetRenderQueue(queue);
}

void Graphics::PopRenderQueue() {
    // Goes through SetRenderQueue and not straight to the field, so that the cache is reset on the
    // way back too.
    if (auto before = Take(renderQueueStack_)) SetRenderQueue(*before);
}

void Graphics::SetDepth(float depth) {
    // The offset counts before scaling: offset 2, depth 3 and scale 10 give 50. setDepthValue_
    // keeps the bare 3.
    GetMeshManager()->SetDepth(TruncInt((depthOffset_ + depth) * depthScale_));
    setDepthValue_ = depth;
}

void Graphics::SetDepthOffset(float offset) {
    depthOffset_ = offset;
    SetDepth(0);
}

void Graphics::PushDepthOffset() { depthOffsetStack_.push_back(depthOffset_); }

// Adds to the offset in force, where SetDepthOffset replaces it: 5 and then a push of 3 make 8.
// setDepthValue_ is left alone.
void Graphics::PushDepthOffset(float offset) {
    PushDepthOffset();
    depthOffset_ += offset;
    GetMeshManager()->SetDepth(TruncInt(depthOffset_ * depthScale_));
}

void Graphics::PopDepthOffset() {
    // Only the offset returns; the mesh manager keeps its depth until it is next set.
    if (auto before = Take(depthOffsetStack_)) depthOffset_ = *before;
}

void Graphics::BeginMeshRecord() { GetMeshManager()->BeginMeshRecord(); }

std::shared_ptr<MeshRecord> Graphics::EndMeshRecord() { return GetMeshManager()->EndMeshRecord(); }

void Graphics::PushAutoTextLayout(bool enable) { autoTextLayoutStack.push_back(enable); }

// Returns the setting that was in force, which is the common default if nothing was pushed.
bool Graphics::PopAutoTextLayout() {
    bool enable = PeekAutoTextLayout();
    if (!autoTextLayoutStack.empty()) autoTextLayoutStack.pop_back();
    return enable;
}

bool Graphics::PeekAutoTextLayout() {
    return autoTextLayoutStack.empty() ? autoTextLayout_ : autoTextLayoutStack.back();
}

// Notes how deep the stacks are, not their values, so a change made without a push is not undone
// by EndState. The order must match the fields of StackState. Depth offsets, font textures and
// automatic layout are not among them.
void Graphics::BeginState() {
    stackState_.push_back({clipStack_.size(), fontStack_.size(), renderModeStack_.size(),
                           localMatrices_.size(), blendModeStack_.size(), clipEnableStack_.size(),
                           originStack_.size(), renderQueueStack_.size(), imageClipStack_.size(),
                           cullingStack_.size(), imageExpandStack_.size()});
}

void Graphics::EndState() {
    if (stackState_.empty()) return;
    // A copy, as the entry is removed before the loops use it. They pop just what was pushed
    // since: a clip stack of 2 then and 5 now loses three. A stack that has become shorter is left
    // as it is.
    const StackState state = stackState_.back();
    stackState_.pop_back();
    while (clipStack_.size() > state.clip) PopClip();
    while (fontStack_.size() > state.font) PopFont();
    while (renderModeStack_.size() > state.renderMode) PopRenderMode();
    while (localMatrices_.size() > state.matrix) PopMatrix();
    while (blendModeStack_.size() > state.blendMode) PopBlendMode();
    while (clipEnableStack_.size() > state.clipEnable) PopClipEnable();
    while (originStack_.size() > state.origin) PopOrigin();
    while (renderQueueStack_.size() > state.renderQueue) PopRenderQueue();
    while (imageClipStack_.size() > state.imageClip) PopImageClip();
    while (cullingStack_.size() > state.culling) PopCulling();
    while (imageExpandStack_.size() > state.imageExpand) PopImageExpand();
}

}  // namespace tovan::orrin::ui
