/*
 * Sorts primitives by material into builders, then turns these into one ordered draw list that can
 * be rendered repeatedly. GetMeshBuilder hands out the builders; EndMesh or EndAlterRender uploads
 * the groups of static layers and rebuilds the list, which RenderMesh walks. Painter's order rests
 * on the shared current depth, so any call that moves it affects whatever is drawn next. The list,
 * the material map and the recorded entries hold raw pointers into the builders and must be
 * cleared or rebuilt whenever builders go.
 */
#include "framework/render/mesh_manager.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/render/offscreen.h"
#include "framework/shell/forms/form_base.h"
#include "framework/shell/forms/form_manager_base.h"
#include "host/host.h"

namespace tovan::orrin::graphics {

namespace {
// A builder without triangles survives 100 counted checks and goes at the 101st.
constexpr int IDLE_FRAMES_MAX = 100;
}

MeshManager::MeshManager(Graphics& graphics, Offscreen* offscreen, bool dynamic)
    : graphics_(graphics), offscreen_(offscreen), dynamic_(dynamic) {
    // Off-screens have depth to spare: steps just large enough for a float near the far end. The
    // screen's projection is coarser.
    depthScale_ = offscreen && graphics.GetDepthBits() >= 17 ? 1.5f : 1024.0f;
    // Gives 0.1575 with the fine scale and 107.52 with the coarse one. Between 2^20 and 2^21
    // neighbouring floats lie 0.125 apart, so a much smaller step from DEPTH_BEGIN would round
    // away and leave two primitives at the same depth.
    depthStep_ = depthScale_ * 0.105f;
}

// Materials are told apart by address, not by content. The returned reference outlasts later
// insertions, since the sorted list moves only the owning pointers.
MeshBuilder& MeshManager::GetMeshBuilder(const std::shared_ptr<Material>& material) {
    MeshBuilder*& builder = meshList_[material.get()];
    if (!builder) {
        auto made = std::make_unique<MeshBuilder>(*this, material);
        builder = made.get();
        auto place = std::find_if(sortedMeshList_.begin(), sortedMeshList_.end(), [&](auto& other) {
            // With queues 2000, 3000, 3000 a new 3000 lands at index 1, ahead of its equals.
            return other->GetMaterial().GetRenderQueue() >= material->GetRenderQueue();
        });
        sortedMeshList_.insert(place, std::move(made));
    }
    return *builder;
}

void MeshManager::BeginMesh() {
    RemoveInvalidMeshes();
    for (const std::unique_ptr<MeshBuilder>& builder : sortedMeshList_) builder->Reset();
    // Callers may still hold these entries through a MeshRecord. Their groups and index ranges
    // mean nothing once the builders are reset, and the null manager tells them so.
    for (const std::shared_ptr<MeshRecord::Entry>& entry : recorded_) entry->manager = nullptr;
    recorded_.clear();
    layerMeshes_.clear();
    currentDepthLayer_ = 0;
    frontDepth_ = currentDepth_ = DEPTH_BEGIN;
}

// Idle builders must go before the draw list is built, because the list points into them.
void MeshManager::EndMesh() {
    AlterStaticMesh = false;
    RemoveIdleMeshes();
    UpdateLayerMeshes(false);
}

void MeshManager::EndAlterRender() {
    AlterStaticMesh = false;
    // Every builder gets all entries still recorded, as taking indices out of a group shifts the
    // ranges behind them.
    for (const std::unique_ptr<MeshBuilder>& builder : sortedMeshList_)
        builder->UpdateRemoveMesh(recorded_);
    UpdateLayerMeshes(true);
}

void MeshManager::RemoveInvalidMeshes() {
    std::erase_if(sortedMeshList_, [&](const std::unique_ptr<MeshBuilder>& builder) {
        if (!builder->GetMaterial().IsDisposed()) return false;
        // The map entry goes first, while the builder still keeps the material and thus its
        // address alive. Left behind, it would lead GetMeshBuilder to a destroyed builder.
        meshList_.erase(&builder->GetMaterial());
        return true;
    });
}

// Windows over a screen don't use up the patience for what that screen draws with.
void MeshManager::RemoveIdleMeshes() {
    if (lastCheckCount_ == Config::checkCount) return;
    // Noted before the window test, so a check that ends there is used up and not made good later.
    lastCheckCount_ = Config::checkCount;
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    const Ref<FormBase> top = forms ? forms->GetTopForm() : nullptr;
    if (!top || !top->CheckMainWindow()) return;
    std::erase_if(sortedMeshList_, [&](const std::unique_ptr<MeshBuilder>& builder) {
        // The count rises even for builders with triangles; removal needs both a count above the
        // limit and no triangles.
        if (++builder->idleFrames <= IDLE_FRAMES_MAX || builder->GetTriangleCount() > 0)
            return false;
        meshList_.erase(&builder->GetMaterial());
        return true;
    });
}

// The list is rebuilt in full either way; `changedOnly` merely spares unchanged groups the upload.
void MeshManager::UpdateLayerMeshes(bool changedOnly) {
    layerMeshes_.clear();
    for (const std::unique_ptr<MeshBuilder>& builder : sortedMeshList_) {
        for (const std::unique_ptr<MeshBuilder::Layer>& layer : builder->GetLayers()) {
            if (layer->GetIndexCount() == 0) continue;
            for (const std::unique_ptr<MeshBuilder::Group>& group : layer->groups) {
                // Static layers are drawn many times: they lie on the graphics side.
                if (dynamic_ || group->indicies.empty() || (changedOnly && !group->change))
                    continue;
                if (!group->mesh) group->mesh = host::get().gpu->mesh();
                group->mesh->set(group->GetData());
            }
            // Queue 3000 in layer 1 becomes 103000, behind all of layer 0. This holds only while
            // material queues stay below 100000; RenderMesh relies on the layers being contiguous.
            int queue = builder->GetMaterial().GetRenderQueue() + 100000 * layer->layer;
            layerMeshes_.insert(
                std::ranges::upper_bound(layerMeshes_, queue, {}, &LayerMesh::queue),
                {builder.get(), layer.get(), queue});
        }
    }
}

void MeshManager::RenderMesh(const host::Mat4& matrix) {
    auto sample = Profiler::BeginSample(offscreen_ ? "RenderMesh" : "RenderMeshGL");
    const LayerMesh* last = nullptr;
    for (const LayerMesh& mesh : layerMeshes_) {
        // Layers 0, 0, 2 give a single clear, before the 2.
        if (last && last->layer->layer != mesh.layer->layer)
            graphics_.GLClear(true, false, false, -1);
        RenderLayerMesh(mesh, matrix);
        last = &mesh;
    }
}

void MeshManager::RenderLayerMesh(const LayerMesh& mesh, const host::Mat4& matrix) {
    const host::Material* material = mesh.builder->GetMaterial().Use();
    if (!material) return;
    for (const std::unique_ptr<MeshBuilder::Group>& group : mesh.layer->groups) {
        // A group emptied by an alter render can still own its earlier mesh, since
        // UpdateLayerMeshes passes over empty groups; drawing it would bring the removed parts
        // back.
        if (group->indicies.empty()) continue;
        if (group->mesh) host::get().gpu->draw(*group->mesh, matrix, *material);
        else host::get().gpu->draw(group->GetData(), matrix, *material);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(mesh.builder->GetMaterial().GetName(), 1);
        if (!Log::IsLoggingMesh) continue;
        const Image* image = mesh.builder->GetMaterial().GetImage();
        const std::string name = !image                     ? "null"
                                 : image->GetName().empty() ? "unknown"
                                                            : image->GetName();
        for (const host::Vec3& at : group->vertices) Log::AddLogMesh(name, at.x, at.y, at.z);
    }
}

void MeshManager::ClearChange() {
    for (const std::unique_ptr<MeshBuilder>& builder : sortedMeshList_) builder->ClearChange();
}

void MeshManager::Clear() {
    // Entries outlive the builders if a record is still held, so they are cut off before their
    // groups are destroyed.
    for (const std::shared_ptr<MeshRecord::Entry>& entry : recorded_) entry->manager = nullptr;
    recorded_.clear();
    meshList_.clear();
    sortedMeshList_.clear();
    layerMeshes_.clear();
}

bool MeshManager::CheckBrokenMesh() const {
    return std::any_of(sortedMeshList_.begin(), sortedMeshList_.end(),
                       [](auto& builder) { return builder->IsBroken(); });
}

bool MeshManager::IsLowDepth() const {
    return graphics_.GetDepthBits() < 17 && (!offscreen_ || offscreen_->IsLowDepthScaling());
}

// Depth 0 becomes 750000 and 100 becomes 749900. With `back`, 0 becomes DEPTH_MAX; at a low depth
// scaling of 0.5, GetDepthBack gives -1500000, which the scaling brings back to -750000.
void MeshManager::SetDepth(int depth, bool back) {
    inSequence_ = false;
    if (back) depth += GetDepthBack();
    if (IsLowDepth())
        depth = static_cast<int>(static_cast<float>(depth) * Offscreen::GetLowDepthScaling());
    // Keeps the nearest depth reached so far, and must run before the current one is overwritten.
    frontDepth_ = std::min(frontDepth_, currentDepth_);
    currentDepth_ = static_cast<float>(DEPTH_MIDDLE - depth);
}

int MeshManager::GetDepthBack() const {
    return IsLowDepth() ? static_cast<int>(-DEPTH_MIDDLE / Offscreen::GetLowDepthScaling())
                        : -DEPTH_MIDDLE;
}

// After drawing down to 1498000, SetDepth(-749000) goes back to 1499000, and this returns to
// 1498000. If the current depth is already the nearer one, it stays.
void MeshManager::SetDepthFront() { currentDepth_ = std::min(frontDepth_, currentDepth_); }

// Needs a record begun by BeginMeshRecord; check IsRecording first. Both lists share one entry, so
// a range moved by the manager is also right for the holder of the record.
void MeshManager::Record(std::shared_ptr<MeshRecord::Entry> entry) {
    meshRecord_->entries.push_back(entry);
    recorded_.push_back(std::move(entry));
}

}  // namespace tovan::orrin::graphics
