// One layer of a Graphics context: the batches of all its materials, and the depth at which drawing
// goes on. The painter's order survives the batching through the depth, see MeshBuilder. Owned by
// the context.
//
// A batch: BeginMesh, primitives, EndMesh, then RenderMesh as often as wanted.
#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "framework/names.h"
#include "framework/render/mesh_builder.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {

class MeshManager {
public:
    // Depths: smaller is nearer to the viewer. A batch begins a little before the far end.
    static constexpr int DEPTH_MAX = 1500000, DEPTH_BEGIN = 1498976, DEPTH_MIDDLE = 750000;

    struct LayerMesh {  // an entry of the draw list
        MeshBuilder* builder;
        MeshBuilder::Layer* layer;
        int queue;  // order of drawing, over all layers of an off-screen
    };

    /// `offscreen`: the owner of the layer, if any. Dynamic layers are painted in every frame.
    MeshManager(Graphics& graphics, Offscreen* offscreen, bool dynamic);
    ~MeshManager() { Clear(); }
    MeshManager(const MeshManager&) = delete;
    MeshManager& operator=(const MeshManager&) = delete;

    MeshBuilder& GetMeshBuilder(const std::shared_ptr<Material>& material);
    void BeginMesh();
    void EndMesh();
    void EndAlterRender();  // instead of EndMesh, after parts were taken out
    /// `matrix`: from the layer's coordinates to the target, projection included.
    void RenderMesh(const host::Mat4& matrix);
    const std::vector<LayerMesh>& GetLayerMeshes() const { return layerMeshes_; }
    void RenderLayerMesh(const LayerMesh& mesh, const host::Mat4& matrix);
    void ClearChange();
    void Clear();  // whoever holds records of it finds them empty
    /// A picture in it was disposed of or lies elsewhere now: it must be painted anew.
    bool CheckBrokenMesh() const;

    Offscreen* GetOffscreen() const { return offscreen_; }
    bool IsDynamic() const { return dynamic_; }
    Graphics& GetGraphics() const { return graphics_; }

    /// Drawing goes on there; larger depths are nearer. With `back` they count from the far end.
    void SetDepth(int depth, bool back = false);
    int GetDepthBack() const;
    /// Before everything that was drawn in sequence, after objects were placed by SetDepth.
    void SetDepthFront();
    static int GetDepthMin() { return -749999; }
    static int GetDepthMax() { return DEPTH_MIDDLE; }
    /// Higher layers cover lower ones, whatever the depth.
    void SetDepthLayer(int layer) {
        currentDepthLayer_ = layer;
        inSequence_ = false;
    }
    int GetDepthLayer() const { return currentDepthLayer_; }
    /// Nobody has ever set a depth or a layer: what is drawn later lies in front.
    bool IsInSequence() const { return inSequence_; }

    // For MeshBuilder
    float GetCurrentDepth() const { return currentDepth_; }
    float GetDepthScale() const { return depthScale_; }
    void StepDepth() { currentDepth_ -= depthStep_; }
    bool IsRecording() const { return meshRecord_ != nullptr; }
    void Record(std::shared_ptr<MeshRecord::Entry> entry);

    void BeginMeshRecord() { meshRecord_ = std::make_shared<MeshRecord>(); }
    std::shared_ptr<MeshRecord> EndMeshRecord() { return std::move(meshRecord_); }
    bool AlterStaticMesh = false;  // records were deleted: an alter render is due

private:
    void RemoveInvalidMeshes();
    void RemoveIdleMeshes();
    void UpdateLayerMeshes(bool changedOnly);
    bool IsLowDepth() const;

    Graphics& graphics_;
    Offscreen* const offscreen_;
    const bool dynamic_;
    std::unordered_map<const Material*, MeshBuilder*> meshList_;
    // By queue, the newest first among equals.
    std::vector<std::unique_ptr<MeshBuilder>> sortedMeshList_;
    std::vector<LayerMesh> layerMeshes_;
    int lastCheckCount_ = 0;

    float currentDepth_ = DEPTH_BEGIN, frontDepth_ = DEPTH_BEGIN;
    float depthScale_, depthStep_;
    int currentDepthLayer_ = 0;
    bool inSequence_ = true;
    std::shared_ptr<MeshRecord> meshRecord_;
    std::vector<std::shared_ptr<MeshRecord::Entry>> recorded_;
};

}  // namespace tovan::orrin::graphics
