// The cycle of a paint: reset, GL levels, flush, layers and viewport.
#include "framework/render/graphics.h"

#include <algorithm>

#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/media/image.h"
#include "framework/render/mesh_manager.h"
#include "framework/render/offscreen.h"
#include "framework/render/target_scope.h"
#include "framework/text/text_layout.h"
#include "host/host.h"

namespace tovan::orrin::ui {

Graphics* Graphics::current_ = nullptr;
int Graphics::DepthBits = 24;
Rectangle Graphics::guiGroupRect_;
bool Graphics::isGuiGroupRect_ = false;
bool Graphics::guiBeginGroup_ = false;
bool Graphics::isDepthUsed_ = false;

Graphics::Graphics() : isGUI_(true) { Begin(nullptr, true); }

Graphics::Graphics(Image& image) : render_(&image) { Begin(nullptr, true); }

Graphics::Graphics(Offscreen& offscreen, bool dynamic)
    : layerOf_(&offscreen), offscreen_(dynamic ? &offscreen : nullptr) {
    Begin(&offscreen, dynamic);
}

// Fills slot 0, from which SetCurrentMeshManager later takes the off-screen and the dynamic flag
// for further slots.
void Graphics::Begin(Offscreen* offscreen, bool dynamic) {
    meshManList_.push_back(std::make_unique<MeshManager>(*this, offscreen, dynamic));
    font_.SetUseFontTexture(DefaultUseFontTexture);
    ResetRender();
}

Graphics::~Graphics() {
    // Otherwise GetCurrent would go on handing out a context that is gone.
    if (current_ == this) current_ = nullptr;
}

void Graphics::Dispose(bool keep) {
    if (keep) return;
    meshManList_.clear();
    // One empty slot remains; the loops over the managers skip it.
    meshManList_.emplace_back();
}

int Graphics::GetDepthBits() const { return isGUI_ ? DepthBits : Offscreen::GetDepthBits(); }

Image* Graphics::GetTarget() const { return layerOf_ ? layerOf_->GetImage().Get() : render_; }

void Graphics::ResetRender() {
    // The size is read again at each reset, so a resized window counts from the next one on.
    // GetProjection and ClearRenderRect work with these two numbers.
    if (Image* target = GetTarget()) {
        width_ = target->GetWidth();
        height_ = target->GetHeight();
    } else {
        width_ = host::get().window->width();
        height_ = host::get().window->height();
    }
    renderModeStack_.clear();
    blendModeStack_.clear();
    mode_ = {};
    blend_ = {};
    flipmode_ = FLIP_NONE;
    ResetState();
    ResetMatrices();
    ResetClip();
    ResetTexts();
    SetColor(BLACK);
    meshId_ = 0;
    cameraDepth_ = 0;
    ResetRenderCache();
}

void Graphics::ResetTexts() {
    // This flag, the localize settings and the visibility of pictographs are shared by all
    // contexts, so a reset of one context changes them for the others too.
    isGuiGroupRect_ = false;
    Font::UnlockLocalizeSetting();
    Font::ClearLocalizeSettings();
    TextLayout::SetPictographVisible(true);
    fontStack_.clear();
    font_.Init();
    fontScaleOffsetEnable_ = true;
}

void Graphics::BeginGLRender(bool clipEnable) {
    if (!isGUI_) return;
    if (glRender_) {
        // Draws the outer level's shapes and texts now, so that those of the inner level come out
        // over them.
        FlushGLRender(false);
    } else {
        for (const std::unique_ptr<MeshManager>& manager : meshManList_)
            if (manager) manager->BeginMesh();
        glTextCount_ = 0;
        glRender_ = true;
    }
    ++glRenderCount_;
    ResetRenderCache();
    PushClipEnable(clipEnable);
}

void Graphics::EndGLRender(bool force) {
    if (!isGUI_ || !glRender_) return;
    PopClipEnable();
    // With two levels open, the first end only lowers the count to 1, and what the inner level
    // collected waits for the second.
    if (--glRenderCount_ < 1 || force) {
        // Has to come before glRender_ is turned off, or FlushGLRender would return at once and
        // the batch would be lost to this level.
        FlushGLRender(false);
        glRenderCount_ = 0;
        glRender_ = false;
    }
    ResetRenderCache();
}

void Graphics::FlushGLRender(bool meshOnly) {
    if (!isGUI_ || !glRender_) return;
    auto sample = Profiler::BeginSample("FlushGLRender");
    bool waiting = false;
    // All managers are closed before the first one draws: only then is it known whether any has
    // something waiting, and the depth is cleared once for all of them.
    for (const std::unique_ptr<MeshManager>& manager : meshManList_) {
        if (!manager) continue;
        manager->EndMesh();
        waiting = waiting || !manager->GetLayerMeshes().empty();
    }
    if (waiting) {
        if (isDepthUsed_)
            GLClear(true, false, false, -1);  // or earlier batches would hide this one
        for (const std::unique_ptr<MeshManager>& manager : meshManList_)
            if (manager) manager->RenderMesh(GetProjection());
        // Set after the clear, which turns it off. The next batch then knows that depths are in
        // the way.
        isDepthUsed_ = true;
    }
    if (!meshOnly) DrawQueuedTexts();
    for (const std::unique_ptr<MeshManager>& manager : meshManList_)
        if (manager) manager->BeginMesh();
    ResetRenderCache();
}

void Graphics::DrawQueuedTexts() {
    if (glTextCount_ == 0) return;
    // UpdateGUIGroup reads clipRegion_, so each text's own clip is put there for its turn and the
    // present one restored at the end. Neighbouring texts with equal clips share one group.
    const Rectangle clip = clipRegion_;
    for (size_t i = 0; i < glTextCount_; ++i) {
        const GLText& text = glTextList_[i];
        clipRegion_ = text.clip;
        UpdateGUIGroup();
        host::get().gui->label(text.text, text.x, text.y, text.style);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
    }
    glTextCount_ = 0;
    clipRegion_ = clip;
    EndGUIGroup();
}

void Graphics::GLClear(bool clearDepth, bool clearColor, bool clearStencil, int32_t color) {
    host::get().gpu->clear(clearColor, clearDepth, clearStencil,
                           ArgbToColor(color == -1 ? BLACK : color));
    if (isGUI_ && clearDepth) isDepthUsed_ = false;
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* GLClear", 1);
}

// Target pixels with y upwards and the depths of the mesh managers, nearest 0, to the screen's
// range.
host::Mat4 Graphics::GetProjection() const {
    if (offscreen_) return offscreen_->GetProjection(offscreen_->GetDynamicsTransform());
    constexpr float DEPTH = 2 * 99.9f / 1500000 / 101;
    // x = 0 lands at -1 and x = width_ at 1, likewise for y. Depth 0 lands at -99/101, about
    // -0.98, and depth 1500000 at about 0.998, so that both stay within -1 to 1.
    return {{2.0f / static_cast<float>(width_), 0, 0, 0,   //
             0, 2.0f / static_cast<float>(height_), 0, 0,  //
             0, 0, DEPTH, 0,                               //
             -1, -1, -99.0f / 101, 1}};
}

void Graphics::SetCurrentMeshManager(int id) {
    // Only negative numbers are refused. A large one lengthens the list: asking for 3 when slot 0
    // alone exists leaves 1 and 2 empty, which is why loops over the list check for null.
    if (id < 0) ThrowIndex(id, GetMeshManagerCount());
    auto slot = static_cast<size_t>(id);
    if (slot >= meshManList_.size()) meshManList_.resize(slot + 1);
    if (!meshManList_[slot]) {
        const MeshManager& first = *meshManList_[0];
        meshManList_[slot] =
            std::make_unique<MeshManager>(*this, first.GetOffscreen(), first.IsDynamic());
        // The paint may already be under way, past the call that opened the other managers.
        meshManList_[slot]->BeginMesh();
    }
    meshId_ = id;
    ResetRenderCache();
}

MeshManager* Graphics::GetMeshManager(int id) const {
    // A negative id turns into a huge number here and so gives null like any other slot beyond the
    // end.
    auto slot = static_cast<size_t>(id);
    return slot < meshManList_.size() ? meshManList_[slot].get() : nullptr;
}

template <class Work>
void Graphics::ForMeshes(int meshId, Work work) {
    if (IsRenderGUIMode()) return;
    for (size_t slot = 0; slot < meshManList_.size(); ++slot)
        if (meshManList_[slot] && (meshId == -1 || static_cast<size_t>(meshId) == slot))
            work(*meshManList_[slot]);
    // The cached draws point to builders of batches that the work may have ended or begun anew.
    ResetRenderCache();
}

void Graphics::BeginMeshes(int meshId) {
    // Creates the slot if need be; ForMeshes would pass over an empty one.
    if (meshId != -1 && !IsRenderGUIMode()) SetCurrentMeshManager(meshId);
    ForMeshes(meshId, [](MeshManager& manager) { manager.BeginMesh(); });
}

void Graphics::EndMeshes(int meshId) {
    ForMeshes(meshId, [](MeshManager& manager) { manager.EndMesh(), manager.ClearChange(); });
    if (render_) DrawIntoImage();
}

void Graphics::EndAlterMeshes(int meshId) {
    ForMeshes(meshId,
              [](MeshManager& manager) { manager.EndAlterRender(), manager.ClearChange(); });
}

// The picture's own pixels are the ground that the new shapes are painted on.
void Graphics::DrawIntoImage() {
    render_->CheckUse();
    host::Texture* pixels = render_->GetImage();
    if (!pixels) return;
    host::Gpu& gpu = *host::get().gpu;
    // The picture can't be read and drawn into at once, so its pixels and the new shapes are put
    // together in a separate texture.
    std::unique_ptr<host::Texture> target = gpu.target(width_, height_, pixels->format());
    TargetScope scope(*target);
    gpu.clear(true, true, true);
    scope.Cover(*pixels);
    for (const std::unique_ptr<MeshManager>& manager : meshManList_)
        if (manager) manager->RenderMesh(GetProjection());
    render_->TakePainted(0);
}

// The host clears the screen before a frame's first drawing.
void Graphics::InitGUIGroup() { isGuiGroupRect_ = guiBeginGroup_ = isDepthUsed_ = false; }

void Graphics::EndGUIGroup() {
    if (guiBeginGroup_) host::get().gui->end();
    isGuiGroupRect_ = guiBeginGroup_ = false;
}

void Graphics::UpdateGUIGroup() {
    // While a figure clip is being set or used, the groups are left as they are. Otherwise an open
    // group is kept as long as the region is the same, and closed before another opens, so they do
    // not nest.
    if (setFigureClip_ || useFigureClip_) return;
    if (isGuiGroupRect_ && guiGroupRect_ == clipRegion_) return;
    EndGUIGroup();
    guiGroupRect_ = clipRegion_;
    isGuiGroupRect_ = guiBeginGroup_ = true;
    host::get().gui->begin(
        {static_cast<float>(clipRegion_.left), static_cast<float>(clipRegion_.top),
         static_cast<float>(clipRegion_.Width()), static_cast<float>(clipRegion_.Height())});
}

void Graphics::Scale(float percent) {
    scale_ = percent;
    UpdateWorldMatrix();
}

void Graphics::ClearRenderRect() {
    renderRect_ = {0, 0, static_cast<float>(width_), static_cast<float>(height_)};
    SetOrigin(0, 0);
    ClearClip();
}

void Graphics::SetRenderRect(int x, int y, int w, int h) {
    auto scaled = [&](int value) {
        // The 0.01 makes up for rounding: a product of 28.999998 gives 29, while 33 at 150
        // percent, 49.5, still gives 49.
        return std::trunc(scale_ * static_cast<float>(value) / 100 + 0.01f);
    };
    renderRect_ = {scaled(x), scaled(y), scaled(w), scaled(h)};
    SetOrigin(0, 0);
    // Comes after the new viewport is stored, because it makes that viewport the clip.
    ClearClip();
}

void Graphics::Screen(int w, int h) {
    // On the screen itself the size is a fixed one; callers lay out their frames by it.
    int width = GetTarget() ? width_ : 1024, height = GetTarget() ? height_ : 1024;
    const Matrix world = worldMatrix_;
    // Without origin, scale and viewport the rectangle below covers the target from its corner.
    worldMatrix_.Reset();
    UpdateScreenMatrix();
    // Mixes about half black with half of what is there: a channel of 200 falls to about 100.
    SetRenderMode(OP_ADD, 128, 127);
    SetColor(BLACK);
    FillRect(0, 0, static_cast<float>(width), static_cast<float>(height));
    // This is the default mode, not the one before the call, and the colour stays black; callers
    // set their own afterwards.
    SetRenderMode();
    worldMatrix_ = world;
    UpdateScreenMatrix();
    SetRenderRect((width - w) / 2, (height - h) / 2, w, h);
}

// Left and top need no step, being the corner itself. Centre wins if right is set too, and middle
// over bottom. Halves round down: x 100 with width 51, centred, gives 75.
std::array<int, 2> Graphics::GetAnchorPosition(int x, int y, int width, int height, int anchor) {
    if (anchor & ANCHOR_CENTER) x -= width / 2;
    else if (anchor & ANCHOR_RIGHT) x -= width;
    if (anchor & ANCHOR_MIDDLE) y -= height / 2;
    else if (anchor & ANCHOR_BOTTOM) y -= height;
    return {x, y};
}

std::array<float, 2> Graphics::GetAnchorPositionF(float x, float y, float width, float height,
                                                  int anchor) {
    // Cutting the half to a whole number keeps a text or image at a whole x on whole pixels: a
    // width of 51 moves it by 25, not 25.5. Right and bottom subtract the full size, fraction
    // included.
    if (anchor & ANCHOR_CENTER) x -= std::trunc(width / 2);
    else if (anchor & ANCHOR_RIGHT) x -= width;
    if (anchor & ANCHOR_MIDDLE) y -= std::trunc(height / 2);
    else if (anchor & ANCHOR_BOTTOM) y -= height;
    return {x, y};
}

}  // namespace tovan::orrin::ui
