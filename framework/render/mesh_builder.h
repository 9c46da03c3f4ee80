// Collects what is drawn with one material in one batch. Each primitive lies a step nearer to the
// viewer than the one before, over all materials: so the depth test shows what was painted last,
// although every material is drawn at once. Owned by its MeshManager; the storage is kept from
// batch to batch.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "framework/names.h"
#include "framework/render/material.h"
#include "framework/render/rectangle.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {

/// What was drawn between Graphics::BeginMeshRecord and EndMeshRecord, so that it can be taken out
/// of a static layer again. Its content ends with the batch.
struct MeshRecord {
    /// Queues all of it for Offscreen::RenderAlterStatics. False: there is nothing.
    bool Delete();
    void Combine(const MeshRecord& record);
    /// The first with the parts of the second added; either may be null.
    static std::shared_ptr<MeshRecord> Combine(std::shared_ptr<MeshRecord> first,
                                               std::shared_ptr<MeshRecord> second);
    void Dispose() { entries.clear(); }  // what was drawn stays

    struct Entry;  // a run of indices; the manager moves it when others are taken out
    std::vector<std::shared_ptr<Entry>> entries;
};

class MeshBuilder {
public:
    // Beyond these counts the next primitive opens a new group.
    static constexpr size_t VERTICES_MAX = 59999, INDICES_MAX = 54999;

    struct Group {
        std::vector<host::Vec3> vertices;
        std::vector<host::Vec2> texcoords;
        std::vector<host::Color> colors;  // empty where the material ignores them
        std::vector<int32_t> indicies;
        std::vector<int32_t> removeIndicies;  // positions in `indicies`
        std::unique_ptr<host::Mesh> mesh;     // of static layers
        bool change = false;                  // since the last paint

        void Clear();
        /// `color`: one a vertex, or one for all. Indices count from the first vertex given.
        void Add(std::span<const host::Vec3> at, std::span<const host::Vec2> uv,
                 std::span<const host::Color> color, std::span<const int32_t> index);
        host::MeshData GetData() const { return {vertices, texcoords, colors, indicies}; }
    };
    struct Layer {
        int layer = 0;
        std::vector<std::unique_ptr<Group>> groups;
        size_t currentGroup = 0;

        Group& Current() { return *groups[currentGroup]; }
        size_t GetIndexCount() const;
    };

    MeshBuilder(MeshManager& meshMan, std::shared_ptr<Material> material);
    ~MeshBuilder();

    Material& GetMaterial() const { return *material_; }
    const std::shared_ptr<Material>& ShareMaterial() const { return material_; }
    void Reset();  // start of a batch
    /// The picture it was made with is gone, or shows something else there.
    bool IsBroken() const;
    size_t GetTriangleCount() const;
    size_t GetVertexCount() const;
    const std::vector<std::unique_ptr<Layer>>& GetLayers() const { return layers_; }

    /// One primitive: at z 0 it lies at the depth of its turn, larger z lie farther.
    void Add(std::span<const host::Vec3> at, std::span<const host::Vec2> uv,
             std::span<const host::Color> color, std::span<const int32_t> index);
    /// Corners clockwise from the top left; `uv` counts rows from the bottom of the texture.
    void AddQuad(const std::array<host::Vec3, 4>& at, const RectangleF& uv,
                 const host::Color& color);

    /// Takes the queued parts out of all groups and moves what else was recorded along.
    void UpdateRemoveMesh(std::span<const std::shared_ptr<MeshRecord::Entry>> recorded);
    void ClearChange();

    int idleFrames = 0;  // painted frames since the last primitive

private:
    Group& Begin();
    Layer& GetLayer();
    void Record(Group& group, size_t indices);

    MeshManager& meshMan_;
    const std::shared_ptr<Material> material_;
    const bool vertexColor_;
    uint32_t moves_ = 0;  // of the picture, when the batch began
    std::vector<std::unique_ptr<Layer>> layers_;
};

struct MeshRecord::Entry {
    MeshManager* manager;  // null: taken out, or the batch is over
    MeshBuilder::Group* group;
    size_t start, length;  // in the group's indices
};

}  // namespace tovan::orrin::graphics
