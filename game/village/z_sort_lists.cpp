// Keeping, sorting and walking the lists. What each type of record looks like is in z_sort_drawing.cpp.
#include "game/village/z_sort_lists.h"

#include <algorithm>
#include <optional>

#include "framework/core/log.h"
#include "framework/media/seb.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/mesh_manager.h"

namespace vadrin::village {

namespace {

/// Splits at the nearer of the first two depths that differ. The order in which it leaves equals is the same on
/// every machine, which the library's sort doesn't promise.
void QuickSort(std::span<GameObject> objects) {
    // Recurses into the lower part and goes on with the upper one in this loop. A span of equal
    // depths returns early, since no pivot could split it.
    while (objects.size() > 1) {
        const auto other = std::find_if(objects.begin(), objects.end(), [&](const GameObject& o) {
            return o.depth != objects.front().depth;
        });
        if (other == objects.end()) return;
        // The larger of two different depths leaves something on both sides, so each round shrinks
        // the span. Depths 5, 5, 3, 8 give the pivot 5 and become 3 | 5, 5, 8.
        const int pivot = std::max(objects.front().depth, other->depth);
        size_t left = 0, right = objects.size();
        while (true) {
            while (left < right && objects[left].depth < pivot) ++left;
            while (left < right && objects[right - 1].depth >= pivot) --right;
            if (left == right) break;
            // Both are on the wrong side here, so they are two different records and the bounds
            // can't pass each other.
            std::swap(objects[left++], objects[--right]);
        }
        QuickSort(objects.first(left));
        objects = objects.subspan(left);
    }
}

bool Blends(int type) {
    return type == GameConstants::GOBJTYPE_DAMAGE || type == GameConstants::GOBJTYPE_FLIGHT ||
           type == GameConstants::GOBJTYPE_HEAL || type == GameConstants::GOBJTYPE_WIREFRAME ||
           type == GameConstants::GOBJTYPE_RESCHIP;
}

/// The mode that a record's alpha asks for.
class AlphaScope {
public:
    AlphaScope(Graphics& g, const GameObject& object) {
        if (object.alpha == GameObject::OPAQUE) return;
        const bool blended = object.alpha >= GameObject::BLENDED;
        // An alpha of 1128 becomes a share of 128, added to 127 parts of what lies behind. A plain
        // 128 does the same for the types in Blends; for others it replaces with 128 and 0, which
        // darkens.
        const int share = std::clamp(object.alpha - (blended ? GameObject::BLENDED : 0), 0, 255);
        if (blended || Blends(object.type)) mode_.emplace(g, Graphics::OP_ADD, share, 255 - share);
        else mode_.emplace(g, Graphics::OP_REPL, share, 0);
    }

private:
    // Stays empty for an opaque record, which is drawn in whatever mode `g` already has.
    std::optional<RenderModeScope> mode_;
};

}  // namespace

// The sprite's rectangle is relative to the point at which it is drawn, hence the shift of its
// corner alone.
Box GetBRectSeb(const Seb& seb, int x, int y, int frame) {
    const auto [left, top, width, height] = seb.GetBoundingRect(frame);
    return {x + left, y + top, width, height};
}

void ZSortLists::ClearZSortObjects() {
    for (std::vector<GameObject>& list : lists_) list.clear();
}

void ZSortLists::Zsort(int zlist, bool quick) {
    if (quick) QuickSort(At(zlist));
    else StableSort(At(zlist));
}

// The library's asks for memory each time.
void ZSortLists::StableSort(std::vector<GameObject>& list) {
    // Sorts pairs of depth and place instead of the records. The place decides between equal
    // depths, which keeps them in order of arrival: depths 7, 3, 7 give {3, 1}, {7, 0}, {7, 2}.
    // The swap at the end lets both vectors keep their storage for the next call.
    order_.clear();
    for (const GameObject& object : list)
        order_.push_back({object.depth, static_cast<int>(order_.size())});
    std::sort(order_.begin(), order_.end());
    sorted_.clear();
    for (const auto& [depth, place] : order_) sorted_.push_back(list.at(place));
    list.swap(sorted_);
}

void ZSortLists::DrawZSortObjects(Graphics& g, int zlist, int typeBits) {
    // Read once before the loop, because AlphaScope changes the mode for single records.
    const bool plain =
        g.GetRenderModeOperator() == Graphics::OP_REPL && g.GetRenderModeSrcRatio() == 255;
    MeshManager& meshes = *g.GetMeshManager();
    for (const GameObject& object : At(zlist)) {
        // Has to precede the shift below: a type is -1 by default, and shifting by a negative
        // count is undefined.
        if (object.type < 0 || object.type > GameConstants::GOBJTYPE_WORDMARK) continue;
        if ((typeBits >> object.type & 1) == 0) continue;
        if (!plain && object.alpha != GameObject::OPAQUE) continue;
        const AlphaScope alpha(g, object);
        meshes.SetDepth(object.depth);
        // An Exception costs this one record; the rest of the list is still drawn.
        try {
            Draw(g, object);
        } catch (const Exception& error) { ReportOnce(object, error); }
    }
    meshes.SetDepthFront();
}

void ZSortLists::ReportOnce(const GameObject& object, const std::exception& error) {
    // Another id or frame of the same type and sprite counts as the same report. ClearZSortObjects
    // leaves this memory alone, otherwise the message would come back in each frame.
    const std::array kind{object.type, object.seb};
    if (std::find(reported_.begin(), reported_.end(), kind) != reported_.end()) return;
    reported_.push_back(kind);
    Log::Always("scene: nothing to draw for type " + std::to_string(object.type) + ", id " +
                std::to_string(object.id) + ", sprite " + std::to_string(object.seb) + ", frame " +
                std::to_string(object.frame) + ": " + error.what());
}

}  // namespace vadrin::village
