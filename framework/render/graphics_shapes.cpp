// Rectangles, lines, triangles, arcs: corners on the target, and triangles between them.
#include <algorithm>
#include <cmath>

#include "framework/core/config.h"
#include "framework/core/fast_math.h"
#include "framework/core/log.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/material.h"
#include "framework/render/mesh_manager.h"
#include "framework/shell/app/canvas.h"
#include "host/host.h"

namespace tovan::orrin::ui {

// The next shape; the storage is kept.
void Graphics::Shape::Clear() {
    at.clear();
    uv.clear();
    index.clear();
}

// Corners in order around the quad.
void Graphics::Shape::AddQuad(const std::array<host::Vec3, 4>& corners) {
    // Taken before the corners go in, so the indices point past whatever the shape holds already:
    // a second quad finds 4 corners and gets 4, 5, 6 and 4, 6, 7. This is what lets DrawRect
    // gather four quads in one shape.
    auto head = static_cast<int32_t>(at.size());
    at.insert(at.end(), corners.begin(), corners.end());
    index.insert(index.end(), {head, head + 1, head + 2, head, head + 2, head + 3});
}

// Takes the corners a caller left in shape_ through the clip and on to the passes. A hidden shape
// is neither drawn nor counted; a clip that needs the stencil only changes which material the
// passes ask for.
void Graphics::AddShape(const char* label) {
    // Opaque only if all the bits of BLACK are set in the colour; a single step less of alpha and
    // IsCovering is not even asked.
    const bool opaque = (color_ & BLACK) == BLACK;
    const Clipping clipping = ApplyClip(shape_.at, opaque && IsCovering(Image::ALPHATYPE_OPAQUE));
    if (clipping == Clipping::Hidden) return;
    AddShapePasses(clipping == Clipping::ByStencil, label);
    if (Config::COUNT_ENABLE) ++Config::drawShapeCount;
}

// Adds the same corners once per render pass, each time with the colour and material of that pass.
// It does no clipping, so callers either clip first, as AddShape does, or mean to fill regardless,
// as FillClipRect does.
void Graphics::AddShapePasses(bool clipped, const char* label) {
    const host::Color own = ArgbToColor(color_);
    for (const RenderPass& pass : GetRenderPass(nullptr)) {
        host::Color color = pass.ShapeColor(blend_, own);
        Add(GetMaterial(pass, nullptr, color.a, true, renderQueue_, clipped), {&color, 1}, label);
    }
}

// In a batch the shape is only copied into the builder of its material and drawn later; in render
// GUI mode it goes to the host at once. Either way shape_ is free for the next shape on return.
void Graphics::Add(const std::shared_ptr<Material>& material, std::span<const host::Color> colors,
                   const char* label) {
    if (!IsRenderGUIMode()) {
        GetBuilder(material).Add(shape_.at, shape_.uv, colors, shape_.index);
        return;
    }
    // One group serves all immediate draws, so it has to be emptied first or the last shape would
    // come along again.
    static MeshBuilder::Group now;
    now.Clear();
    now.Add(shape_.at, shape_.uv, colors, shape_.index);
    const std::shared_ptr<Material> kept = material;  // its picture may go to make room for others
    if (const host::Material* state = kept->Use())
        host::get().gpu->draw(now.GetData(), GetProjection(), *state);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(label, 1);
}

// With depth left this is a plain lookup. Otherwise the batch is closed and a new one begun, and
// the builder is asked for only after that, since it has to belong to the new batch.
MeshBuilder& Graphics::GetBuilder(const std::shared_ptr<Material>& material) {
    if (!IsDepthUsedUp()) return GetMeshManager()->GetMeshBuilder(material);
    const std::shared_ptr<Material> kept = material;  // its picture may go to make room for others
    if (render_) {
        EndMeshes(-1);
        BeginMeshes(-1);
    } else {
        FlushGLRender(true);
    }
    return GetMeshManager()->GetMeshBuilder(kept);
}

// A batch of the screen or of a picture has depth for about 13,900 primitives.
bool Graphics::IsDepthUsedUp() const {
    // A depth of 1000 still goes on, 999 starts a new batch. With layerOf_ set the answer is no at
    // any depth.
    return !layerOf_ && GetMeshManager()->GetCurrentDepth() < 1000;
}

// Takes its place as target pixels: no matrix, origin or clip is applied, only y is turned over.
// On a target 600 high, y = 10 and height = 20 give top 590 and bottom 570.
void Graphics::FillClipRect(float x, float y, float width, float height) {
    const float top = GetGLHeight() - y, bottom = top - height;
    shape_.Clear();
    shape_.AddQuad({{{x, top, 0}, {x + width, top, 0}, {x + width, bottom, 0}, {x, bottom, 0}}});
    AddShapePasses(false, "* FillClipRect");
}

void Graphics::FillRect(float x, float y, float width, float height) {
    {
        // The scope takes x and y by reference and may change them, so the corners must be worked
        // out from the changed values while it is open. Once they stand in shape_, the matrix is
        // no longer needed.
        RenderMatrixScope place(*this, x, y);
        shape_.Clear();
        shape_.AddQuad(GetTransRectGL(x, y, width, height));
    }
    AddShape("* FillRect");
}

// Right and bottom are the edges just past the area: left 10 and right 30 fill a width of 20.
void Graphics::FillRectPoint(float left, float top, float right, float bottom) {
    FillRect(left, top, right - left, bottom - top);
}

// The frame is one unit thick and reaches one past width and height: for x = 0 and width = 10 the
// outer edge runs from 0 to 11, the inner from 1 to 10.
void Graphics::DrawRect(float x, float y, float width, float height) {
    {
        RenderMatrixScope place(*this, x, y);
        auto outer = GetTransRectGL(x, y, width + 1, height + 1);
        auto inner = GetTransRectGL(x + 1, y + 1, width - 1, height - 1);
        shape_.Clear();
        for (size_t i = 0; i < 4; ++i) {
            size_t next = (i + 1) % 4;
            // Each side is a quad slanted at both ends, so neighbours meet along the corner's
            // diagonal without overlapping and a translucent colour is not laid on twice.
            shape_.AddQuad({outer[i], outer[next], inner[next], inner[i]});
        }
    }
    AddShape("* DrawRect");
}

// Here the size includes the frame itself: a width of 10 covers 0 to 10, where DrawRect would
// cover 0 to 11.
void Graphics::DrawRect2(float x, float y, float width, float height) {
    DrawRect(x, y, width - 1, height - 1);
}

void Graphics::DrawRectPoint(float left, float top, float right, float bottom) {
    DrawRect(left, top, right - left - 1, bottom - top - 1);
}

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth) {
    float dx = x2 - x1, dy = y2 - y1;
    // Thin upright or level lines become rectangles that take in the end pixel: from x = 2 to x =
    // 5 the width is 4.
    if (lineWidth == 1 && (dx == 0 || dy == 0)) {
        FillRect(x1, y1, dx + 1, dy + 1);
        return;
    }
    {
        RenderMatrixScope place(*this, x1, y1);
        float length = std::sqrt(dx * dx + dy * dy);
        // The unit normal of the line. A line without length gets a zero normal instead of a
        // division by zero, and its four corners fall together.
        float nx = length > 0 ? dy / length : 0, ny = length > 0 ? -dx / length : 0;
        // An odd width cannot be split evenly, so the larger part goes along the normal: width 3
        // gives 1 and 2, width 1 gives 0 and 1.
        float below = std::trunc(lineWidth / 2), above = lineWidth - below;
        // The scope may have moved the start, so the end is set again from the distance taken
        // before.
        x2 = x1 + dx;
        y2 = y1 + dy;
        shape_.Clear();
        shape_.AddQuad({GetTransPointGL(x1 - nx * below, y1 - ny * below),
                        GetTransPointGL(x2 - nx * below, y2 - ny * below),
                        GetTransPointGL(x2 + nx * above, y2 + ny * above),
                        GetTransPointGL(x1 + nx * above, y1 + ny * above)});
    }
    AddShape("* DrawLine");
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3) {
    // The scope changes these copies; x1 and y1 stay as given, so the distances to the other two
    // corners remain right.
    float x = x1, y = y1;
    {
        RenderMatrixScope place(*this, x, y);
        shape_.Clear();
        shape_.at = {GetTransPointGL(x, y), GetTransPointGL(x + x2 - x1, y + y2 - y1),
                     GetTransPointGL(x + x3 - x1, y + y3 - y1)};
        shape_.index = {0, 1, 2};
    }
    AddShape("* FillTriangle");
}

// From start to end of the sector, on multiples of `step`; the first step is longer.
void Graphics::SetArcAngles(float startAngle, float arcAngle, float step) {
    arcAngle = std::clamp(arcAngle, -360.0f, 360.0f);
    float angle = std::fmod(startAngle, 360.0f);
    if (angle < 0) angle += 360;
    // A negative arc is walked from its other end: start 90 with arc -30 becomes 60 to 90. The
    // angle may fall below 0 here, which the loop accepts.
    if (arcAngle < 0) angle += arcAngle;
    float end = angle + std::abs(arcAngle);
    arcAngles_.assign(1, angle);
    // Start 90, arc 90 and step 8 give 90, 104, 112 and so on to 176, then 180, as the last one is
    // cut to the end. An arc of 0 leaves just the start angle. The step must be positive.
    for (float next = step * std::trunc((angle + step) / step) + step; angle < end; next += step) {
        if (next < angle) next += step;
        angle = std::min(next, end);
        arcAngles_.push_back(angle);
    }
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle,
                       float arcAngle) {
    {
        RenderMatrixScope place(*this, x, y);
        float rx = width / 2, ry = height / 2, cx = x + rx, cy = y + ry;
        SetArcAngles(startAngle, arcAngle, 8);
        shape_.Clear();
        // The centre is corner 0 and the hub of all triangles. Subtracting the sine makes angles
        // run counter-clockwise from the right, as y grows downwards.
        shape_.at.push_back(GetTransPointGL(cx, cy));
        for (float angle : arcAngles_) {
            auto last = static_cast<int32_t>(shape_.at.size()) - 1;
            shape_.at.push_back(
                GetTransPointGL(cx + rx * FastMath::Cos(angle), cy - ry * FastMath::Sin(angle)));
            // For the first point of the rim, last is the centre itself and there is no triangle
            // yet; the second gives 0, 1, 2.
            if (last > 0) shape_.index.insert(shape_.index.end(), {0, last, last + 1});
        }
    }
    AddShape("* FillArc");
}

void Graphics::DrawArc(float x, float y, float width, float height, float startAngle,
                       float arcAngle, float lineWidth) {
    // A line without width is a pixel wide when drawn at once, and nothing in a batch.
    if (lineWidth == 0 && IsRenderGUIMode()) lineWidth = 100 / scale_;
    {
        RenderMatrixScope place(*this, x, y);
        float rx = width / 2, ry = height / 2, cx = x + rx, cy = y + ry;
        // Larger arcs get finer steps: 100 by 100 gives 80 steps of 4.5 degrees. The lower limit
        // of 8 keeps the step positive and at most 45 degrees, even for negative sizes.
        float steps = std::trunc(((width + height) * 2 / 50 + 1) * 8 + 8);
        SetArcAngles(startAngle, arcAngle, 360 / std::max(steps, 8.0f));
        shape_.Clear();
        for (float angle : arcAngles_) {
            float cos = FastMath::Cos(angle), sin = FastMath::Sin(angle);
            // Corners come in pairs, inner then outer, so the pair before starts two back; for the
            // first pair that is negative and no quad is made. The line grows inwards: radius 50
            // with line width 2 covers 48 to 50.
            auto inner = static_cast<int32_t>(shape_.at.size()), last = inner - 2;
            shape_.at.push_back(
                GetTransPointGL(cx + (rx - lineWidth) * cos, cy - (ry - lineWidth) * sin));
            shape_.at.push_back(GetTransPointGL(cx + rx * cos, cy - ry * sin));
            if (last >= 0)
                shape_.index.insert(shape_.index.end(),
                                    {last, last + 1, inner + 1, last, inner + 1, inner});
        }
    }
    AddShape("* DrawArc");
}

void Graphics::DrawArc2(float x, float y, float width, float height, float startAngle,
                        float arcAngle) {
    DrawArc(x, y, width - 1, height - 1, startAngle, arcAngle, 1);
}

// Four quarter discs and three rectangles that touch but do not overlap: 100 by 40 with r = 10
// gives a middle of 80 by 40 and sides of 10 by 20. The radius must not exceed half the shorter
// side, or these sizes turn negative.
void Graphics::FillRoundRect(float x, float y, float width, float height, float r) {
    float d = 2 * r;
    FillArc(x, y, d, d, 90, 90);
    FillArc(x + width - d, y, d, d, 0, 90);
    FillArc(x + width - d, y + height - d, d, d, 270, 90);
    FillArc(x, y + height - d, d, d, 180, 90);
    FillRect(x, y + r, r, height - d);
    FillRect(x + r, y, width - d, height);
    FillRect(x + width - r, y + r, r, height - d);
}

void Graphics::ClearRect(float x, float y, float width, float height) {
    FillRect(x, y, width, height, Canvas::GetInstance()->GetBackColor());
}

// ---- The same in a colour of their own

void Graphics::FillRect(float x, float y, float width, float height, int32_t color) {
    // The passes read the current colour, so it is changed around the plain version and put back
    // when the scope ends, however that version returns. The overloads below work alike.
    ColorScope scope(*this, color);
    FillRect(x, y, width, height);
}

void Graphics::FillRectPoint(float left, float top, float right, float bottom, int32_t color) {
    ColorScope scope(*this, color);
    FillRectPoint(left, top, right, bottom);
}

void Graphics::DrawRect(float x, float y, float width, float height, int32_t color) {
    ColorScope scope(*this, color);
    DrawRect(x, y, width, height);
}

void Graphics::DrawRect2(float x, float y, float width, float height, int32_t color) {
    ColorScope scope(*this, color);
    DrawRect2(x, y, width, height);
}

void Graphics::DrawRectPoint(float left, float top, float right, float bottom, int32_t color) {
    ColorScope scope(*this, color);
    DrawRectPoint(left, top, right, bottom);
}

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int32_t color) {
    ColorScope scope(*this, color);
    DrawLine(x1, y1, x2, y2, lineWidth);
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3,
                            int32_t color) {
    ColorScope scope(*this, color);
    FillTriangle(x1, y1, x2, y2, x3, y3);
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle,
                       float arcAngle, int32_t color) {
    ColorScope scope(*this, color);
    FillArc(x, y, width, height, startAngle, arcAngle);
}

void Graphics::FillRoundRect(float x, float y, float width, float height, float r, int32_t color) {
    ColorScope scope(*this, color);
    FillRoundRect(x, y, width, height, r);
}

}  // namespace tovan::orrin::ui
