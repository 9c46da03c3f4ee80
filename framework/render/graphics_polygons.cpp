// Free triangles with a picture on them, and with these: tiled pictures and sectors.
#include <algorithm>
#include <cmath>

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/fast_math.h"
#include "framework/core/profiler.h"
#include "framework/core/tovan_math.h"
#include "framework/media/image.h"
#include "framework/media/image_atlas.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/material.h"

namespace tovan::orrin::ui {

namespace {

// For the statistics: the pixels of a picture that triangles take, and the picture itself once a frame.
void CountAreas(const Image& image, std::span<const float> texCoords,
                std::span<const int32_t> indicies) {
    auto u = [&](size_t corner) { return texCoords[static_cast<size_t>(indicies[corner]) * 2]; };
    auto v = [&](size_t corner) {
        return texCoords[static_cast<size_t>(indicies[corner]) * 2 + 1];
    };
    // Three indices make a triangle; one or two left over at the end are ignored. The area is cut
    // to a whole number for each triangle, not for the sum.
    for (size_t i = 0; i + 2 < indicies.size(); i += 3)
        Config::drawImageArea += TruncInt(
            TovanMath::GetTriangleArea(u(i), v(i), u(i + 1), v(i + 1), u(i + 2), v(i + 2)));
    if (!image.IsUsedInFrame()) Config::drawSourceImageArea += image.GetWidth() * image.GetHeight();
}

}  // namespace

// Vertices come as x, y, z, texture coordinates as u, v in pixels of the picture, colours one a
// vertex. Corners are mapped and clipped once, then each pass adds them with its own colours. The
// pivot is the point that local matrices act about.
void Graphics::DrawPolygons(Ptr<Image> image, std::span<const float> vertices,
                            std::span<const float> texCoords, std::span<const int32_t> colors,
                            std::span<const int32_t> indicies, std::span<const float> pivot) {
    // Values beyond the last full vertex are ignored.
    const size_t count = vertices.size() / 3;
    if (count == 0) return;
    // Checked here: later the fault would cost everything that shares the batch.
    if (!texCoords.empty() && texCoords.size() < count * 2)
        ThrowIndex(std::ssize(texCoords) / 2, std::ssize(texCoords) / 2);
    for (int32_t i : indicies)
        if (i < 0 || static_cast<size_t>(i) >= count) ThrowIndex(i, static_cast<int64_t>(count));
    auto sample = Profiler::BeginSample("DrawPolygons");
    Image* texture = image;
    int atlasX = 0, atlasY = 0;
    if (image) {
        image->CheckUse();
        // Coordinates are given for the picture itself, so its place in the atlas is added to them
        // below.
        if (const AtlasRegion* region = image->GetAtlasRegion()) {
            texture = region->atlas->GetImage().Get();
            texture->SetAlphaType(image->GetAlphaType());
            atlasX = region->x;
            atlasY = region->y;
        }
        if (!texture->GetImage()) return;
    }
    // A picture without texture coordinates still decides the material and the colour blending,
    // but contributes no uv.
    const bool textured = image && !texCoords.empty();

    float x = 0, y = 0;
    if (pivot.size() >= 2) {
        x = pivot[0];
        y = pivot[1];
    } else {
        // Without a pivot the upper left corner of all vertices is used. Adding half of
        // imageExpand_ undoes the widening: vertices widened that way begin at x - e / 2, and the
        // pivot should be x.
        x = y = std::numeric_limits<float>::max();
        for (size_t i = 0; i < count; ++i) {
            x = std::min(x, vertices[i * 3] + imageExpand_ / 2);
            y = std::min(y, vertices[i * 3 + 1] + imageExpand_ / 2);
        }
    }
    const float pivotX = x, pivotY = y;
    {
        // May set x and y to 0, hence the separate pivotX and pivotY. The block ends as soon as
        // the corners are mapped, so clipping already runs with the old matrices.
        RenderMatrixScope place(*this, x, y);
        shape_.Clear();
        for (size_t i = 0; i < count; ++i) {
            // If the system was moved, x is 0 and a vertex at 110 with its pivot at 100 becomes
            // 10. If not, x is still 100 and the vertex stays at 110.
            host::Vec3 at =
                GetTransPointGL(vertices[i * 3] + x - pivotX, vertices[i * 3 + 1] + y - pivotY);
            shape_.at.push_back({at.x, at.y, vertices[i * 3 + 2]});
            if (!textured) continue;
            auto width = static_cast<float>(texture->GetImage()->width());
            auto height = static_cast<float>(texture->GetImage()->height());
            shape_.uv.push_back(
                {(texCoords[i * 2] + static_cast<float>(atlasX)) / width,
                 (height - texCoords[i * 2 + 1] - static_cast<float>(atlasY)) / height});
        }
        shape_.index.assign(indicies.begin(), indicies.end());
    }

    const Clipping clipping = ApplyClip(shape_.at, false);
    if (clipping == Clipping::Hidden) return;
    const int queue = renderQueue_ + (textured ? image->GetRenderQueue() : 0);
    // White leaves the colours of a picture as they are; without a picture the current colour
    // fills the triangles.
    const host::Color plain = ArgbToColor(image ? WHITE : color_);
    if (Config::COUNT_ENABLE) ++(textured ? Config::drawImageCount : Config::drawShapeCount);
    if (Config::COUNT_ENABLE && textured) CountAreas(*image, texCoords, indicies);
    for (const RenderPass& pass : GetRenderPass(texture)) {
        polygonColors_.clear();
        float alpha = 0;
        bool white = true;
        for (size_t i = 0; i < count; ++i) {
            // Fewer colours than vertices are allowed; the rest take the plain one.
            host::Color color = i < colors.size() ? ArgbToColor(colors[i]) : plain;
            color = image ? pass.ImageColor(blend_, color) : pass.ShapeColor(blend_, color);
            alpha += color.a / static_cast<float>(count);
            // True only if each vertex is white; a single tinted one is enough to make it false.
            white = white && color.r >= 1 && color.g >= 1 && color.b >= 1;
            polygonColors_.push_back(color);
        }
        // The material gets the average alpha. Adding up shares such as three times 1/3 can end
        // just below 1, so values from 0.999 on count as fully opaque.
        Add(GetMaterial(pass, texture, alpha >= 0.999f ? 1 : alpha, white, queue,
                        clipping == Clipping::ByStencil),
            polygonColors_, "* DrawPolygons");
    }
    // After CountAreas, which takes an unused picture as not yet counted in this frame.
    if (image) image->MarkUsed();
}

void Graphics::DrawImageRepeat(Ptr<Image> image, float, float, int sx, int sy, int width,
                               int height) {
    if (!IsDrawable(image)) return;
    image->CheckUse();
    // Repeating works on a whole texture, so the picture has to leave its atlas before
    // DrawPolygons looks for its region.
    if (image->GetAtlasRegion()) image->SetImageAtlasId(-1);  // its neighbours would show up
    image->SetWrapMode(true);
    auto x = static_cast<float>(sx), y = static_cast<float>(sy);
    auto w = static_cast<float>(width), h = static_cast<float>(height);
    const float vertices[] = {0, 0, 0, w, 0, 0, w, h, 0, 0, h, 0};
    // Coordinates may run past the picture, and that is what makes the tiles: a width of 200 on a
    // picture 64 wide shows it 3.125 times.
    const float texCoords[] = {x, y, x + w, y, x + w, y + h, x, y + h};
    constexpr int32_t INDEX[] = {0, 1, 2, 0, 2, 3};
    DrawPolygons(image, vertices, texCoords, {}, INDEX);
}

void Graphics::DrawImageArc(Ptr<Image> image, float x, float y, float startAngle, float arcAngle) {
    if (!IsDrawable(image)) return;
    // Uses the pixel size of the picture as the source, not its standard size.
    image->CheckUse();
    DrawImageArc(image, x, y, 0, 0, image->GetWidth(), image->GetHeight(), startAngle, arcAngle);
}

// The sector is a fan about the centre: where its start leaves the rectangle, the corners on the
// way, where its end leaves it.
void Graphics::DrawImageArc(Ptr<Image> image, float x, float y, int sx, int sy, int width,
                            int height, float startAngle, float arcAngle) {
    if (!IsDrawable(image)) return;
    // More than a full turn is drawn as one full turn, which also bounds the number of corners
    // below.
    float sweep = std::min(std::abs(arcAngle), 360.0f);
    if (sweep < 0.1f) return;
    // A negative arc is turned into a positive one that starts at its other end: start 30 with arc
    // -90 gives -60, then 300, and the sector runs from 300 to 390.
    float start = std::fmod(arcAngle < 0 ? startAngle + arcAngle : startAngle, 360.0f);
    if (start < 0) start += 360;

    const float e = imageExpand_;
    const float rx = (static_cast<float>(width) + e) / 2, ry = (static_cast<float>(height) + e) / 2;
    const float cx = x - e / 2 + rx, cy = y - e / 2 + ry;
    // Room for 8, while at most 7 are needed: the centre, two edge points and four corners, as a
    // sweep of up to 360 passes each corner once at most.
    std::array<float, 8 * 3> vertices;
    std::array<float, 8 * 2> texCoords;
    size_t count = 0;
    auto add = [&](float px, float py) {  // from the centre, -1 to 1 at the edges
        vertices[count * 3] = cx + px * rx;
        vertices[count * 3 + 1] = cy + py * ry;
        vertices[count * 3 + 2] = 0;
        // Uses the width without imageExpand_, so the widened sector still shows exactly the
        // requested source.
        texCoords[count * 2] = static_cast<float>(sx) + (px + 1) / 2 * static_cast<float>(width);
        texCoords[count * 2 + 1] =
            static_cast<float>(sy) + (py + 1) / 2 * static_cast<float>(height);
        ++count;
    };
    // Follows the ray at this angle to the edge of the rectangle. Dividing by the larger
    // coordinate brings that one to 1 or -1. With rx 100, ry 50 and 45 degrees the result is (0.5,
    // -1), a point on the upper edge. The sine is negated because angles grow counterclockwise
    // while y runs down.
    auto addEdge = [&](float angle) {
        float px = FastMath::Cos(angle) / rx, py = -FastMath::Sin(angle) / ry;
        float reach = std::max(std::abs(px), std::abs(py));
        add(px / reach, py / reach);
    };
    add(0, 0);
    addEdge(start);
    // Corners by growing angle from the right, twice round: the sector may pass 0.
    const float corner = std::atan2(ry, rx) * 180 / std::numbers::pi_v<float>;
    const std::array<std::array<float, 3>, 4> corners{
        {{corner, 1, -1}, {180 - corner, -1, -1}, {180 + corner, -1, 1}, {360 - corner, 1, 1}}};
    // For a square the corners lie at 45, 135, 225 and 315. A sector from 300 to 420 takes 315 in
    // the first round and 405 in the second. Comparing strictly leaves out a corner that the start
    // or end already hits.
    for (float turn : {0.0f, 360.0f})
        for (const auto& [angle, px, py] : corners)
            if (angle + turn > start && angle + turn < start + sweep) add(px, py);
    addEdge(start + sweep);

    std::array<int32_t, 6 * 3> index;
    // Centre and both edge points are always there, so there is at least one triangle. Each one
    // joins the centre with two neighbouring points.
    size_t triangles = count - 2;
    for (size_t i = 0; i < triangles; ++i) {
        index[i * 3] = 0;
        index[i * 3 + 1] = static_cast<int32_t>(i + 1);
        index[i * 3 + 2] = static_cast<int32_t>(i + 2);
    }
    // The corner as requested, before widening, so that a local matrix acts about the same point
    // as for a whole picture.
    const float pivot[] = {x, y};
    DrawPolygons(image, {vertices.data(), count * 3}, {texCoords.data(), count * 2}, {},
                 {index.data(), triangles * 3}, pivot);
}

}  // namespace tovan::orrin::ui
