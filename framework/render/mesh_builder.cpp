/*
 * Collects the triangles of one material in layers by depth, each split into groups, and takes
 * recorded parts out again. Add and AddQuad call Begin for a group and the next depth step, then
 * Record, then append. A record notes positions in a group's index list; Delete only queues them
 * and raises flags, and UpdateRemoveMesh later packs the arrays and corrects the positions of the
 * remaining parts. Vertices and texcoords must stay equally long, and so must colours, unless the
 * material ignores them and their list stays empty.
 */
#include "framework/render/mesh_builder.h"

#include <algorithm>

#include "framework/media/image.h"
#include "framework/render/mesh_manager.h"

namespace tovan::orrin::graphics {

bool MeshRecord::Delete() {
    bool found = false;
    for (const std::shared_ptr<Entry>& entry : entries) {
        if (!entry->manager) continue;
        // Only queued: the arrays keep their layout, so the starts of other entries stay right
        // until UpdateRemoveMesh.
        for (size_t i = 0; i < entry->length; ++i)
            entry->group->removeIndicies.push_back(static_cast<int32_t>(entry->start + i));
        entry->group->change = true;
        entry->manager->AlterStaticMesh = true;
        entry->manager = nullptr;  // other records may have the part, too
        found = true;
    }
    entries.clear();
    return found;
}

void MeshRecord::Combine(const MeshRecord& record) {
    // The entries themselves are shared, so a part deleted through one record is gone for the
    // other. The argument must be another record, as a vector can't insert its own range.
    entries.insert(entries.end(), record.entries.begin(), record.entries.end());
}

std::shared_ptr<MeshRecord> MeshRecord::Combine(std::shared_ptr<MeshRecord> first,
                                                std::shared_ptr<MeshRecord> second) {
    if (first && second && first != second) first->Combine(*second);
    return first ? first : second;
}

void MeshBuilder::Group::Clear() {
    vertices.clear();
    texcoords.clear();
    colors.clear();
    indicies.clear();
    removeIndicies.clear();
}

void MeshBuilder::Group::Add(std::span<const host::Vec3> at, std::span<const host::Vec2> uv,
                             std::span<const host::Color> color, std::span<const int32_t> index) {
    auto head = static_cast<int32_t>(vertices.size());
    vertices.insert(vertices.end(), at.begin(), at.end());
    // Without uv the new vertices get default coordinates, and a single colour is repeated for
    // them. Otherwise uv needs one value per vertex, and so does color unless it is empty.
    if (uv.empty()) texcoords.resize(vertices.size());
    else texcoords.insert(texcoords.end(), uv.begin(), uv.end());
    if (color.size() == 1) colors.resize(vertices.size(), color[0]);
    else colors.insert(colors.end(), color.begin(), color.end());
    for (int32_t i : index) indicies.push_back(head + i);
}

size_t MeshBuilder::Layer::GetIndexCount() const {
    size_t count = 0;
    for (const std::unique_ptr<Group>& group : groups) count += group->indicies.size();
    return count;
}

MeshBuilder::MeshBuilder(MeshManager& meshMan, std::shared_ptr<Material> material)
    : meshMan_(meshMan), material_(std::move(material)), vertexColor_(!material_->IsUntiColor()) {
    Reset();
}

MeshBuilder::~MeshBuilder() = default;

void MeshBuilder::Reset() {
    // The count of moves that the coming coordinates belong to; IsBroken compares it with the
    // picture's later one. Layers and groups are emptied but kept for the next filling.
    if (const Image* image = material_->GetImage()) moves_ = image->GetMoves();
    for (const std::unique_ptr<Layer>& layer : layers_) {
        for (const std::unique_ptr<Group>& group : layer->groups) group->Clear();
        layer->currentGroup = 0;
    }
}

bool MeshBuilder::IsBroken() const {
    const Image* image = material_->GetImage();
    return material_->IsDisposed() ||
           (image && image->GetMoves() != moves_ && GetTriangleCount() > 0);
}

size_t MeshBuilder::GetTriangleCount() const {
    size_t count = 0;
    for (const std::unique_ptr<Layer>& layer : layers_) count += layer->GetIndexCount();
    return count / 3;
}

size_t MeshBuilder::GetVertexCount() const {
    size_t count = 0;
    for (const std::unique_ptr<Layer>& layer : layers_)
        for (const std::unique_ptr<Group>& group : layer->groups) count += group->vertices.size();
    return count;
}

MeshBuilder::Layer& MeshBuilder::GetLayer() {
    int number = meshMan_.GetDepthLayer();
    for (const std::unique_ptr<Layer>& layer : layers_)
        if (layer->layer == number) return *layer;
    Layer& layer = *layers_.emplace_back(std::make_unique<Layer>());
    layer.layer = number;
    // Begin asks for the current group at once, so a new layer needs one.
    layer.groups.push_back(std::make_unique<Group>());
    return layer;
}

MeshBuilder::Group& MeshBuilder::Begin() {
    Layer& layer = GetLayer();
    // The limits are tested against what is already there, so a primitive is never split and may
    // carry its group past them. The next group may be one that Reset emptied.
    if (layer.Current().vertices.size() > VERTICES_MAX ||
        layer.Current().indicies.size() > INDICES_MAX) {
        if (++layer.currentGroup == layer.groups.size())
            layer.groups.push_back(std::make_unique<Group>());
    }
    // Has to come before Add and AddQuad read the current depth, which places the primitive at the
    // new step.
    meshMan_.StepDepth();
    idleFrames = 0;
    layer.Current().change = true;
    return layer.Current();
}

void MeshBuilder::Record(Group& group, size_t indices) {
    // Must run before the indices are appended, as the present end of the list becomes the start
    // of the entry.
    if (meshMan_.IsRecording())
        meshMan_.Record(std::make_shared<MeshRecord::Entry>(
            MeshRecord::Entry{&meshMan_, &group, group.indicies.size(), indices}));
}

void MeshBuilder::Add(std::span<const host::Vec3> at, std::span<const host::Vec2> uv,
                      std::span<const host::Color> color, std::span<const int32_t> index) {
    Group& group = Begin();
    Record(group, index.size());
    size_t head = group.vertices.size();
    group.Add(at, uv, vertexColor_ ? color : std::span<const host::Color>(), index);
    for (size_t i = head; i < group.vertices.size(); ++i) {
        float& z = group.vertices[i].z;
        // Only the new vertices are shifted: z 0.5 with scale 0.1 and depth 3 becomes 3.05.
        z = z * meshMan_.GetDepthScale() + meshMan_.GetCurrentDepth();
    }
}

void MeshBuilder::AddQuad(const std::array<host::Vec3, 4>& at, const RectangleF& uv,
                          const host::Color& color) {
    Group& group = Begin();
    Record(group, 6);
    auto head = static_cast<int32_t>(group.vertices.size());
    float z = meshMan_.GetCurrentDepth();
    const host::Vec3 corners[] = {
        {at[0].x, at[0].y, z}, {at[1].x, at[1].y, z}, {at[2].x, at[2].y, z}, {at[3].x, at[3].y, z}};
    const host::Vec2 texcoords[] = {
        {uv.left, uv.bottom}, {uv.right, uv.bottom}, {uv.right, uv.top}, {uv.left, uv.top}};
    // Two triangles meet along the diagonal from corner 0 to corner 2; with head 4 they are 4, 5,
    // 6 and 4, 6, 7. The z of the given corners isn't used.
    const int32_t index[] = {head, head + 1, head + 2, head, head + 2, head + 3};
    group.vertices.insert(group.vertices.end(), std::begin(corners), std::end(corners));
    group.texcoords.insert(group.texcoords.end(), std::begin(texcoords), std::end(texcoords));
    if (vertexColor_) group.colors.insert(group.colors.end(), 4, color);
    group.indicies.insert(group.indicies.end(), std::begin(index), std::end(index));
}

void MeshBuilder::UpdateRemoveMesh(std::span<const std::shared_ptr<MeshRecord::Entry>> recorded) {
    for (const std::unique_ptr<Layer>& layer : layers_) {
        for (const std::unique_ptr<Group>& group : layer->groups) {
            if (group->removeIndicies.empty()) continue;
            // Where each index goes; what is removed takes its vertex along.
            std::vector<int32_t> index(group->indicies.size() + 1), vertex(group->vertices.size());
            std::vector<bool> gone(group->indicies.size()), dead(group->vertices.size());
            for (int32_t i : group->removeIndicies) {
                // As flags, positions queued twice do no harm. Parts must not share vertices, or a
                // remaining index would refer to a removed one.
                gone[static_cast<size_t>(i)] = true;
                dead[static_cast<size_t>(group->indicies[static_cast<size_t>(i)])] = true;
            }
            size_t vertices = 0, indices = 0;
            for (size_t i = 0; i < vertex.size(); ++i) {
                vertex[i] = static_cast<int32_t>(vertices);
                if (dead[i]) continue;
                group->vertices[vertices] = group->vertices[i];
                group->texcoords[vertices] = group->texcoords[i];
                if (vertexColor_) group->colors[vertices] = group->colors[i];
                ++vertices;
            }
            for (size_t i = 0; i < gone.size(); ++i) {
                index[i] = static_cast<int32_t>(indices);
                // When the first of two quads goes, 4, 5, 6, 4, 6, 7 become 0, 1, 2, 0, 2, 3, and
                // the second part's start moves from 6 to 0.
                if (!gone[i])
                    group->indicies[indices++] = vertex[static_cast<size_t>(group->indicies[i])];
            }
            group->vertices.resize(vertices);
            group->texcoords.resize(vertices);
            if (vertexColor_) group->colors.resize(vertices);
            group->indicies.resize(indices);
            group->removeIndicies.clear();
            // Each live entry of the group has to be among these, or a later Delete would queue
            // outdated positions. Lengths stay, since a part goes whole or not at all.
            for (const std::shared_ptr<MeshRecord::Entry>& entry : recorded)
                if (entry->group == group.get())
                    entry->start = static_cast<size_t>(index[entry->start]);
        }
    }
}

void MeshBuilder::ClearChange() {
    // Takes back the marks of Begin and Delete, so a mark seen later means a change since this
    // call.
    for (const std::unique_ptr<Layer>& layer : layers_)
        for (const std::unique_ptr<Group>& group : layer->groups) group->change = false;
}

}  // namespace tovan::orrin::graphics
