// The pass of an off-screen: static layers into their meshes when they must be painted, the dynamic
// layer, and all of them together into the picture.
#include <algorithm>

#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/render/blur_effect.h"
#include "framework/render/graphics.h"
#include "framework/render/mat4.h"
#include "framework/render/mesh_manager.h"
#include "framework/render/offscreen.h"
#include "framework/render/target_scope.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

int passes = 0;  // running ones: a pass may paint a picture of its own

// A paint of a layer that ends with its block. Static layers may be painted in the middle of the
// dynamic one, which is the current context again afterwards.
class LayerPaint {
public:
    // before_ is read in the initializer list, ahead of the Begin call, so it still names the
    // context of an enclosing paint.
    LayerPaint(Graphics& g, int meshId, int density, bool alter = false)
        : g_(g), before_(Graphics::GetCurrent()), meshId_(meshId), alter_(alter) {
        if (alter) canvas_.BeginAlterStaticRender(&g, meshId);
        else canvas_.BeginPaint(&g, meshId);
        // At a density of 2 Scale gets 200; at 1 it isn't called.
        if (density > 1) g.Scale(static_cast<float>(density) * 100);
    }
    // Ends with the same kind and id as it began, then gives an enclosing paint its context back,
    // even when the paint method throws.
    ~LayerPaint() {
        if (alter_) canvas_.EndAlterStaticRender(&g_, meshId_);
        else canvas_.EndPaint(&g_, meshId_);
        Graphics::SetCurrent(before_);
    }
    LayerPaint(const LayerPaint&) = delete;
    LayerPaint& operator=(const LayerPaint&) = delete;

private:
    Canvas& canvas_ = *Canvas::GetInstance();
    Graphics& g_;
    Graphics* const before_;
    const int meshId_;
    const bool alter_;
};

}  // namespace

// Counts the paints running on one off-screen; the last to end calls Release if dispose_ was set
// meanwhile. It has to be declared before a LayerPaint or TargetScope of the same function: locals
// end in reverse order, and those must be finished before the meshes and the picture go.
class Offscreen::Painting {
public:
    explicit Painting(Offscreen& offscreen) : offscreen_(offscreen) { ++offscreen_.paints_; }
    ~Painting() {
        if (--offscreen_.paints_ == 0 && offscreen_.dispose_) offscreen_.Release();
    }
    Painting(const Painting&) = delete;
    Painting& operator=(const Painting&) = delete;

private:
    Offscreen& offscreen_;
};

bool Offscreen::IsRendering() { return passes > 0; }

void Offscreen::Render() {
    if (!IApplication::CheckUiThread())
        return IApplication::RunOnUiThread([this] { Render(); }, true);
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    // A worker that changes forms has what they show. A picture painted once, without a layout, is its caller's.
    const bool isTaken = getLayout_ && forms && forms->IsFormChanging();
    // A running paint of the same off-screen blocks this pass; another off-screen may run nested
    // inside it.
    if (dispose_ || !image_ || paints_ > 0 || isTaken) return;
    auto sample = Profiler::BeginSample("Offscreen");
    ++passes;
    const Painting painting(*this);
    try {
        TargetScope target(*image_->GetImage());
        // The painted pixels have to survive this clear, because a pass whose method returns false
        // keeps the last picture.
        host::get().gpu->clear(false, true, true);
        RunPass();
    } catch (const std::exception& error) {  // the next frame tries again
        Log::Always("Offscreen: " + java::lang::TypeNameOf(error) + ": " + error.what());
    }
    --passes;
}

void Offscreen::RunPass() {
    if (std::exchange(clear_, false)) Clear(0, 0, 0, 0);
    if (graDynamics_->GetMeshManager()->CheckBrokenMesh()) isEmpty_ = true;
    bool altered = false;
    // One broken static layer is enough to send all of them through RenderStatics. AlterStaticMesh
    // counts only when no such full paint is due. A slot may have no mesh manager.
    for (int i = 0; i < graStatics_->GetMeshManagerCount(); ++i) {
        const MeshManager* layer = graStatics_->GetMeshManager(i);
        if (layer && layer->CheckBrokenMesh()) staticRenderd_ = false;
        altered = altered || (layer && layer->AlterStaticMesh);
    }
    if (!staticRenderd_) RenderStatics();
    else if (altered) RenderAlterStatics(nullptr);

    // What waits in the picture belongs to what it shows: it is only replaced together with that.
    std::swap(lastTasks_, image_->GetTasks());
    // Say the picture held tasks A and lastTasks_ some leftovers B: after the swap A is kept aside
    // and B is dropped here. The paint then collects C. If it throws or returns false, swapping
    // again brings A back, and C becomes the leftovers that the next pass drops.
    image_->ClearTasks();
    bool painted = false;
    try {
        painted = PaintDynamics();
    } catch (...) {
        std::swap(lastTasks_, image_->GetTasks());
        throw;
    }
    // The dynamic method may have called Dispose. The Painting in Render still holds Release back,
    // but there is nothing left to compose for.
    if (dispose_) return;
    if (painted) {
        Compose();
        // Only tasks collected in this pass are moved. Those swapped back in the other branch were
        // moved in their own pass and would shift twice.
        if (!blur_) MoveTasks();
    } else {
        std::swap(lastTasks_, image_->GetTasks());
        // Nothing is drawn now, yet the picture still shows these materials, so they and their
        // images are marked as used just as a composition would do.
        for (const std::shared_ptr<Material>& material : lastMaterials_) {
            material->NotAccessFrame = 0;
            if (Image* image = material->GetImage()) image->MarkUsed();
        }
    }
    if (blur_) Blur(painted);
}

// After a painted pass blurFrame_ is 0; two idle passes raise it to 1 and 2 and still blur, the
// third makes it 3 and stops. From then on only a painted pass starts the effect again.
void Offscreen::Blur(bool painted) {
    constexpr int IDLE_PASSES = 2;
    if (painted) {
        isBlurRunning_ = true;
        blurFrame_ = 0;
    } else if (isBlurRunning_ && ++blurFrame_ > IDLE_PASSES) {
        isBlurRunning_ = false;
    }
    if (isBlurRunning_) blurObject_->Apply(*image_);
}

// A method that finds IsEmpty() true must paint, since the flag is lowered afterwards even if it
// returns false. If it throws, the flag stays as it was. The LayerPaint ends on return, so the
// meshes are finished before Compose reads them. Without a dynamic method each pass counts as
// painted.
bool Offscreen::PaintDynamics() {
    LayerPaint paint(*graDynamics_, -1, useDensity_);
    bool painted = !dynamicRender_ || dynamicRender_(*graDynamics_, *this);
    isEmpty_ = dispose_;
    return painted;
}

void Offscreen::RenderStatics() {
    if (dispose_) return;
    const Painting painting(*this);
    if (staticRender_) {
        LayerPaint paint(*graStatics_, -1, useDensity_);
        staticRender_(*graStatics_, *this);
    }
    // Set only after the paint, so a static method that throws is called again in the next pass.
    // It is set without a method too, or RunPass would come here every time.
    staticRenderd_ = true;
    isEmpty_ = true;  // in the meshes, not yet in the picture
}

void Offscreen::RenderMultiStatics(int id, const MultiRenderMethod& method) {
    if (dispose_) return;
    const Painting painting(*this);
    LayerPaint paint(*graStatics_, id, useDensity_);
    method(*graStatics_, *this, id);
    isEmpty_ = true;
}

void Offscreen::RenderAlterStatics(const RenderMethod& method) {
    if (dispose_) return;
    const Painting painting(*this);
    LayerPaint paint(*graStatics_, -1, useDensity_, true);
    if (method) method(*graStatics_, *this);
    isEmpty_ = false;
}

// The range is a power of two: so the smallest steps of depth survive the matrix.
host::Mat4 Offscreen::GetProjection(const host::Mat4& transform) const {
    constexpr float RANGE = 2097152, NEAR_END = -200000;
    // Column by column: x from 0 to the width and y from 0 to the height become -1 to 1. Depth
    // -200000 becomes -1 and 1897152, which is RANGE further, becomes 1.
    const host::Mat4 projection{{2 / static_cast<float>(GetWidth()), 0, 0, 0,   //
                                 0, 2 / static_cast<float>(GetHeight()), 0, 0,  //
                                 0, 0, 2 / RANGE, 0,                            //
                                 -1, -1, -NEAR_END * 2 / RANGE - 1, 1}};
    return projection * transform;
}

// Sends out only what the dynamic layer has collected so far and opens a new mesh for the rest;
// static layers wait for Compose.
void Offscreen::Flush() {
    if (dispose_) return;
    auto sample = Profiler::BeginSample("Offscreen.Flush");
    MeshManager& meshes = *graDynamics_->GetMeshManager();
    meshes.EndMesh();
    meshes.RenderMesh(GetProjection(dynamicTransform_));
    meshes.BeginMesh();
}

void Offscreen::Compose() {
    auto cameraDepth = static_cast<float>(graDynamics_->GetCameraDepth());
    // With a scaling of 0.5, a camera depth of 101 becomes 50: the fraction is cut off.
    if (GetDepthBits() < 17 && useLowDepthScaling_)
        cameraDepth = std::trunc(lowDepthScaling_ * cameraDepth);
    const host::Mat4 camera = Translation(0, 0, cameraDepth);
    layers_.clear();
    // The dynamic layer stands first in the list, which makes it win ties in the merge below.
    layers_.push_back(
        {graDynamics_->GetMeshManager(), GetProjection(dynamicTransform_ * camera), 0});
    // Static layers were painted from the top edge downwards, below 0.
    const host::Mat4 top = Translation(0, static_cast<float>(GetHeight()), 0);
    // The matrices apply from right to left: camera depth, then up by the height, then the layer's
    // own transform. In a picture 256 high, y = -10 becomes 246 before the last of these.
    for (int i = 0; i < graStatics_->GetMeshManagerCount(); ++i) {
        auto slot = static_cast<size_t>(i);
        const host::Mat4& own =
            slot < staticTransform_.size() ? staticTransform_[slot] : staticTransformGen_;
        if (MeshManager* meshes = graStatics_->GetMeshManager(i))
            layers_.push_back({meshes, GetProjection(own * top * camera), 0});
    }

    lastMaterials_.clear();
    const MeshManager::LayerMesh* last = nullptr;
    // Merges the draw lists, each of which must already be in ascending order of queue. Dynamic
    // entries 2000 and 3000 with static ones 2000 and 2500 are drawn as dynamic 2000, static 2000,
    // static 2500, dynamic 3000.
    while (true) {
        // The next entry in drawing order; among equals the first layer goes first.
        Layer* layer = nullptr;
        for (Layer& other : layers_) {
            const auto& entries = other.meshes->GetLayerMeshes();
            if (other.next < entries.size() &&
                (!layer ||
                 entries[other.next].queue < layer->meshes->GetLayerMeshes()[layer->next].queue))
                layer = &other;
        }
        if (!layer) break;
        auto sample = Profiler::BeginSample("DrawMesh");
        const MeshManager::LayerMesh& mesh = layer->meshes->GetLayerMeshes()[layer->next++];
        // Happens at every change of the layer number, also back to an earlier one: 0, 0, 1, 0
        // clears twice. The first entry needs none, as Render has just cleared.
        if (last && last->layer->layer != mesh.layer->layer)
            host::get().gpu->clear(false, true, false);
        last = &mesh;
        layer->meshes->RenderLayerMesh(mesh, layer->matrix);
        lastMaterials_.push_back(mesh.builder->ShareMaterial());
        if (Image* image = lastMaterials_.back()->GetImage()) image->MarkUsed();
    }
}

// Texts and balloons were placed as the dynamic layer was painted; they move with it.
void Offscreen::MoveTasks() {
    // Tasks count y downwards, the matrix upwards, hence the sign on the way in and out. Moved by
    // (10, -20), a task at (5, 5) lands at (15, 25). Both results are computed before x is
    // overwritten, as y depends on the old x.
    auto move = [&](float& x, float& y) {
        const float* m = dynamicTransform_.m;
        float px = m[0] * x + m[4] * -y + m[12], py = m[1] * x + m[5] * -y + m[13];
        x = px;
        y = -py;
    };
    for (Image::TextRenderTask& task : image_->GetTasks().texts) move(task.X, task.Y);
    for (Image::BalloonRenderTask& task : image_->GetTasks().balloons) move(task.X, task.Y);
}

void Offscreen::Render(Image& image, const RenderMethod& render) {
    // The lambda holds references to the arguments, so it must have run before this call returns.
    if (!IApplication::CheckUiThread())
        return IApplication::RunOnUiThread([&] { Render(image, render); }, true);
    if (IApplication::IsRendering()) {
        Log::Info(
            "Offscreen#Render:アプリケーションがレンダリング中の為、この関数は実行出来ません。");
        return;
    }
    image.CheckUse();
    host::Texture* pixels = image.GetImage();
    if (!pixels) return;
    auto once = std::make_shared<Offscreen>(Making(), render, nullptr, nullptr, 1);
    once->Resize(image.GetWidth(), image.GetHeight(), static_cast<Image::Format>(pixels->format()),
                 Image::Filter::Default, true);
    once->image_->SetAlphaType(image.GetAlphaType());
    once->Render();
    // The pass has left its own target, so the picture is bound again for TakePainted. Its height
    // is a power of two: for an image 100 high in a picture of 128 the argument is 28.
    TargetScope target(*once->image_->GetImage());
    image.TakePainted(once->GetHeight() - image.GetHeight());
}

}  // namespace tovan::orrin::ui
