/*
 * Splits the layers of a frame into groups at the depth marks among them and draws each group at
 * its own depth. GetDepthInfo builds a frame's groups through MakeDepthInfo on the first request
 * and keeps them in depthInfoList_. RenderAnchor settles the base depth, then RenderGroup sets the
 * sum on the context and DrawLifted draws layer by layer; a single requested layer bypasses the
 * groups. When DepthMethod is set, it replaces the stored group depths with values computed from
 * the ground position.
 */
#include <algorithm>
#include <cmath>

#include "framework/media/seb.h"
#include "framework/render/graphics.h"

namespace tovan::orrin::ui {

int32_t Seb::defaultDepth_ = 0;
std::function<float(float x, float y)> Seb::DepthMethod;

// Up to two segments start at the mark's position, one ending at offset (U, V), the other at (W,
// H); a zero offset adds none. Only Y is scaled: a mark at (10, 50) with U 20 and V -10 gives 10,
// 100, 30, 80 at scale 2.
void DepthInfo::CreateDepthLines(const Sprite& sp, int32_t newScale) {
    depthLines.clear();
    auto add = [&](int32_t dx, int32_t dy) {
        if (dx == 0 && dy == 0) return;
        depthLines.insert(depthLines.end(), {sp.TransX, sp.TransY * newScale, sp.TransX + dx,
                                             (sp.TransY + dy) * newScale});
    };
    add(sp.U, sp.V);
    add(sp.W, sp.H);
}

std::array<int32_t, 4> DepthInfo::GetBoundingRect(int32_t atX, int32_t atY) const {
    const Rect r = seb_->Mirror(bound_, false);
    return {r.X + atX, r.Y + atY, r.Width, r.Height};
}

void DepthInfo::SetBoundingRect(int32_t left, int32_t top, int32_t width, int32_t height) {
    bound_ = Rect(left, top, width, height);
}

std::span<const DepthInfo> Seb::GetDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth,
                                             int32_t ignoreDepth) {
    // A mirrored frame shares the groups of its plain one: 10003 uses slot 3.
    const int32_t number = GetRemoveFlipFrame(frame);
    if (number < 0 || number >= maxFrame_) return {};
    depthInfoList_.resize(static_cast<size_t>(maxFrame_));
    std::optional<std::vector<DepthInfo>>& groups = depthInfoList_[static_cast<size_t>(number)];
    if (!groups) {
        // Both depth arguments count only here, when the frame's groups are first built; later
        // calls get the stored groups.
        groups = MakeDepthInfo(
            number, scale, defaultDepth == NO_DEPTH ? defaultDepth_ : defaultDepth, ignoreDepth);
    } else if (!groups->empty() && groups->front().scale != scale) {
        // Rescaling happens in place, so spans handed out earlier see it too. Dividing first
        // recovers the unscaled value: 80 at scale 2 becomes 40, then 120 at scale 3.
        for (DepthInfo& group : *groups) {
            group.depth = group.scale == 0 ? 0 : group.depth / group.scale * scale;
            group.scale = scale;
        }
    }
    return *groups;
}

std::vector<DepthInfo> Seb::MakeDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth,
                                          int32_t ignoreDepth) const {
    std::vector<DepthInfo> groups;
    auto open = [&](int32_t start) {
        DepthInfo group(*this);
        group.depth = defaultDepth * scale, group.scale = scale;
        group.isDefaultDepth = true, group.start = start;
        return group;
    };
    auto close = [&](DepthInfo group, int32_t end) {
        group.length = end - group.start;
        // Adjacent marks, or one on the last layer, leave nothing between them and yield no group.
        if (group.length <= 0) return;
        int32_t left = INT32_MAX, top = INT32_MAX, right = INT32_MIN, bottom = INT32_MIN;
        for (int32_t i = group.start; i < end; i++) {
            const Sprite sp = GetSprite(frame, i);
            if (!sp.IsVisible()) continue;
            left = std::min(left, sp.TransX), right = std::max(right, sp.TransX + sp.W);
            top = std::min(top, sp.TransY), bottom = std::max(bottom, sp.TransY + sp.H);
        }
        // Without a visible layer left stays above right, and no rectangle is set.
        if (left <= right) group.SetBoundingRect(left, top, right - left + 1, bottom - top + 1);
        groups.push_back(std::move(group));
    };

    // A mark governs the layers after it. With a mark on layer 2 of 4, layers 0 and 1 form a group
    // at the default depth and layer 3 takes the mark's.
    DepthInfo group = open(0);
    for (int32_t i = 0; i < GetLayersNum(); i++) {
        const Sprite sp = GetSprite(frame, i);
        if (sp.TexId == TEXID_HIDERECT) {
            close(std::move(group), i);
            group = open(i + 1);
            // A mark of height 1 gives its Y as depth, a taller one its height. The comparison
            // with ignoreDepth comes before scaling.
            const int32_t value = sp.H == 1 ? sp.TransY : sp.H;
            group.isDefaultDepth = value == ignoreDepth;
            if (!group.isDefaultDepth) group.depth = value * scale;
            group.x = sp.TransX + sp.W / 2, group.y = sp.TransY + sp.H - 1;
        } else if (sp.TexId == TEXID_HIDELINE) {
            close(std::move(group), i);
            group = open(i + 1);
            group.CreateDepthLines(sp, scale);
            // The end that lies farthest back, so that nothing in front of the line is covered.
            for (size_t y = DepthInfo::DLINE_Y1; y < group.depthLines.size(); y += 2)
                group.depth = y == DepthInfo::DLINE_Y1 ? group.depthLines[y]
                                                       : std::min(group.depth, group.depthLines[y]);
        } else if (i == group.start && !sp.IsVisible()) {
            // Hidden layers at the head of a group are dropped; later ones stay inside it.
            group.start = i + 1;
        }
    }
    close(std::move(group), GetLayersNum());
    return groups;
}

void Seb::Render(Graphics& g, const PointF& pos, int32_t frame) {
    RenderLayer(g, pos, NO_VALUE, frame, ALL_LAYERS);
}

void Seb::Render(Graphics& g, const PointF& pos, float depth, int32_t frame) {
    RenderLayer(g, pos, depth, frame, ALL_LAYERS);
}

void Seb::Render(Graphics& g, const PointF& pos, float depth, int32_t frame,
                 const DepthInfo& group) {
    RenderGroup(g, pos, DepthMethod ? 0 : depth, frame, group, 0);
}

void Seb::RenderLayer(Graphics& g, const PointF& pos, int32_t frame, int32_t layer) {
    RenderLayer(g, pos, NO_VALUE, frame, layer);
}

void Seb::RenderLayer(Graphics& g, const PointF& pos, float depth, int32_t frame, int32_t layer) {
    RenderAnchor(g, pos, depth, frame, layer, 0);
}

void Seb::RenderAnchor(Graphics& g, const PointF& pos, float depth, int32_t anchor) {
    // currentFrame_ is read after the push, so a change made there already counts.
    PushThisFrameRender();
    RenderAnchor(g, pos, depth, currentFrame_, ALL_LAYERS, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& pos, float depth, int32_t frame, int32_t anchor) {
    RenderAnchor(g, pos, depth, frame, ALL_LAYERS, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& pos, float depth, int32_t frame, int32_t layer,
                       int32_t anchor) {
    // NaN means no depth was given; this must be noted before pos.Y replaces it.
    const bool given = !std::isnan(depth);
    if (!given) depth = pos.Y;
    if (layer != ALL_LAYERS) {
        g.SetDepth(depth);
        DrawLifted(g, pos, frame, layer, anchor);
        return;
    }
    // RenderGroup adds DepthMethod's value for each group, so a given depth becomes a difference:
    // 120 where the place has 100 leaves 20.
    if (DepthMethod) depth = given ? depth - DepthMethod(pos.X, pos.Y) : 0;
    for (const DepthInfo& group : GetDepthInfo(frame, 1))
        RenderGroup(g, pos, depth, frame, group, anchor);
}

// `depth` is added to that of the group.
void Seb::RenderGroup(Graphics& g, const PointF& pos, float depth, int32_t frame,
                      const DepthInfo& group, int32_t anchor) const {
    const auto x = static_cast<float>(group.x), y = static_cast<float>(group.y);
    g.SetDepth(depth +
               (DepthMethod ? DepthMethod(pos.X + x, pos.Y + y) : static_cast<float>(group.depth)));
    for (int32_t layer = group.start; layer <= group.GetLast(); layer++)
        DrawLifted(g, pos, frame, layer, anchor);
}

// Only the drawing position is lifted by H; the depth was set from the ground position.
void Seb::DrawLifted(Graphics& g, const PointF& pos, int32_t frame, int32_t layer,
                     int32_t anchor) const {
    if (anchor == 0) Draw(g, pos.X, pos.Y - pos.H, frame, layer);
    else DrawAnchor(g, pos.X, pos.Y - pos.H, frame, layer, anchor);
}

}  // namespace tovan::orrin::ui
