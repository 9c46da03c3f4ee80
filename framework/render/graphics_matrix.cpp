// Where things lie: origin, local matrices, and the way of a point to the target.
#include <algorithm>

#include "framework/core/log.h"
#include "framework/render/graphics.h"
#include "framework/render/mesh_manager.h"

namespace tovan::orrin::ui {

// Keeps the path of a point to the target: first the local matrices from the top of their stack
// down, then the world matrix built from origin, scale and render rectangle. Both are folded into
// screenMatrix_, which the GetTrans methods read, so a change to either has to bring screenMatrix_
// up to date. Each local level also stores the product of the levels under it, so a change in the
// middle means recomputing from there up. BeginRenderMatrix and EndRenderMatrix must be called in
// pairs, the last one opened being closed first, and the same goes for local coordinate systems.
void Graphics::ResetMatrices() {
    localMatrices_.clear();
    localCoordinates_.clear();
    renderMatrices_.clear();
    backupMatrices_.clear();
    originStack_.clear();
    originX_ = originY_ = 0;
    scale_ = 100;
    renderRect_ = {0, 0, static_cast<float>(width_), static_cast<float>(height_)};
    UpdateWorldMatrix();
}

void Graphics::SetOrigin(float x, float y) {
    originX_ = x;
    originY_ = y;
    UpdateWorldMatrix();
}

void Graphics::PushOrigin() { originStack_.push_back({originX_, originY_}); }

// The old origin is saved in both cases, so one PopOrigin undoes the call. With concat the new
// origin is relative to the old one.
void Graphics::PushOrigin(float x, float y, bool concat) {
    PushOrigin();
    if (concat) SetOrigin(originX_ + x, originY_ + y);
    else SetOrigin(x, y);
}

void Graphics::PopOrigin() {
    // With nothing saved the origin stays as it is.
    if (auto before = Take(originStack_)) SetOrigin((*before)[0], (*before)[1]);
}

// The order matters: the origin is scaled too, the offset of the render rectangle is not. With
// origin 10, scale 200 and an offset of 5, the point 3 lands at (3 + 10) * 2 + 5 = 31.
void Graphics::UpdateWorldMatrix() {
    worldMatrix_.Reset();
    worldMatrix_.PostTranslate(originX_, originY_);
    worldMatrix_.PostScale(scale_ / 100, scale_ / 100, 0, 0);
    worldMatrix_.PostTranslate(renderRect_[0], renderRect_[1]);
    UpdateScreenMatrix();
}

void Graphics::UpdateScreenMatrix() {
    if (localMatrices_.empty()) {
        screenMatrix_ = worldMatrix_;
    } else {
        screenMatrix_.SetConcat(localMatrices_.back().own, localMatrices_.back().below);
        screenMatrix_.PostConcat(worldMatrix_);
    }
}

// Recomputes what lies under each level from the given one upwards; lower levels do not depend on
// the change. `from` may equal the number of levels, and then just the screen matrix is renewed.
void Graphics::UpdateLevels(size_t from) {
    for (size_t i = from; i < localMatrices_.size(); ++i) {
        if (i == 0) localMatrices_[i].below.Reset();
        else
            localMatrices_[i].below.SetConcat(localMatrices_[i - 1].own,
                                              localMatrices_[i - 1].below);
    }
    UpdateScreenMatrix();
}

void Graphics::PushMatrix(const Matrix& matrix) { InsertMatrix(localMatrices_.size(), matrix); }

void Graphics::PopMatrix() {
    if (localMatrices_.empty()) {
        Log::Info("PopMatrix の呼び出し回数が PushMatrix を超えています");
        return;
    }
    // The levels that remain do not depend on the top one, so their products still hold.
    localMatrices_.pop_back();
    UpdateScreenMatrix();
}

// The index may be at most the number of levels. Putting T under A and B gives T, A, B: the
// product under A becomes T, and the one under B becomes A followed by T.
void Graphics::InsertMatrix(size_t index, const Matrix& matrix) {
    localMatrices_.insert(localMatrices_.begin() + static_cast<std::ptrdiff_t>(index),
                          LocalMatrix{matrix, {}});
    UpdateLevels(index);
}

// The index must name an existing level. The one above it slides into its place and needs a new
// product, as do those that follow.
void Graphics::RemoveMatrix(size_t index) {
    localMatrices_.erase(localMatrices_.begin() + static_cast<std::ptrdiff_t>(index));
    UpdateLevels(index);
}

void Graphics::ClearLocalMatrix() {
    // Open local coordinate systems keep their records, which is why they check their indices
    // against the size later.
    localMatrices_.clear();
    UpdateScreenMatrix();
}

// Replaces the top local level, or the world matrix if there is none. A world matrix set this way
// lasts until the next UpdateWorldMatrix, for instance through SetOrigin.
void Graphics::SetMatrix(const Matrix& matrix) {
    (localMatrices_.empty() ? worldMatrix_ : localMatrices_.back().own) = matrix;
    UpdateScreenMatrix();
}

Matrix Graphics::GetMatrix() const {
    // The top level alone, without those under it; GetLocalMatrix gives the product of the local
    // levels, still without the world matrix.
    return localMatrices_.empty() ? worldMatrix_ : localMatrices_.back().own;
}

Matrix Graphics::GetLocalMatrix() const {
    Matrix matrix;
    if (!localMatrices_.empty())
        matrix.SetConcat(localMatrices_.back().own, localMatrices_.back().below);
    return matrix;
}

// Moves the system so that (x, y) becomes its 0, 0, and tells whether a local matrix is in force.
// Each call stores exactly one entry, Unchanged included, so that EndRenderMatrix always has its
// counterpart to take back.
bool Graphics::BeginRenderMatrix(float& x, float& y) {
    if (!CheckLocalMatrix() || (x == 0 && y == 0)) {
        renderMatrices_.push_back(RenderMatrix::Unchanged);
        return CheckLocalMatrix();
    }
    if (CheckLocalCoordinate()) {
        renderMatrices_.push_back(RenderMatrix::Coordinate);
        BeginLocalCoordination(x, y);
    } else {
        // The local matrices act first: on the target their result only moves.
        renderMatrices_.push_back(RenderMatrix::World);
        backupMatrices_.push_back({worldMatrix_, screenMatrix_});
        // The shift is a distance, not a point, so it goes through the scaling and turning part of
        // the world matrix without its translation. With a scale of 2, x = 10 moves the result by
        // 20 on the target.
        float dx = x * worldMatrix_[0] + y * worldMatrix_[3];
        float dy = x * worldMatrix_[1] + y * worldMatrix_[4];
        worldMatrix_.PostTranslate(dx, dy);
        screenMatrix_.PostTranslate(dx, dy);
    }
    // The shift is now in the matrix; a caller that still adds x and y must not apply it twice.
    x = y = 0;
    return true;
}

void Graphics::EndRenderMatrix() {
    if (renderMatrices_.empty()) return;
    RenderMatrix change = renderMatrices_.back();
    renderMatrices_.pop_back();
    if (change == RenderMatrix::Coordinate) {
        EndLocalCoordination();
    } else if (change == RenderMatrix::World) {
        // Puts back the saved matrices as a whole, so changes made to the world matrix in between
        // are lost too.
        worldMatrix_ = backupMatrices_.back().world;
        screenMatrix_ = backupMatrices_.back().screen;
        backupMatrices_.pop_back();
    }
}

// Below every level pushed inside the enclosing system, so that those act first.
void Graphics::BeginLocalCoordination(float x, float y) {
    // Starting with level A, the first system inserts T1 at 0 and gives T1, A with begin 2. After
    // pushing B, a nested system inserts T2 at 2: T1, A, T2, B. A point thus passes B, T2, A and
    // T1.
    size_t index = localCoordinates_.empty() ? 0 : localCoordinates_.back().begin;
    index = std::min(index, localMatrices_.size());  // they may have been cleared since
    InsertMatrix(index, Matrix::TranslateTemporary(x, y));
    localCoordinates_.push_back({localMatrices_.size(), index});
}

void Graphics::BeginLocalCoordination(float* x, float* y) {
    // Without a local matrix no system is opened and x and y keep their values, so the caller can
    // go on adding them itself.
    if (!CheckLocalMatrix()) return;
    BeginLocalCoordination(*x, *y);
    *x = *y = 0;
}

void Graphics::BeginLocalCoordination(int* x, int* y) {
    if (!CheckLocalMatrix()) return;
    BeginLocalCoordination(static_cast<float>(*x), static_cast<float>(*y));
    *x = *y = 0;
}

void Graphics::EndLocalCoordination() {
    if (localCoordinates_.empty()) return;
    size_t index = localCoordinates_.back().index;
    localCoordinates_.pop_back();
    // The level may be gone if the local matrices were cleared in the meantime; the record is
    // dropped all the same.
    if (index < localMatrices_.size()) RemoveMatrix(index);
}

std::array<float, 2> Graphics::GetTransPoint(float x, float y) const {
    return screenMatrix_.MapPoints(x, y);
}

std::array<float, 2> Graphics::GetTransPointGUI(float x, float y) const {
    auto [px, py] = screenMatrix_.MapPoints(x, y);
    // Relative to the corner of the clip region, not to the target.
    return {px - static_cast<float>(clipRegion_.left), py - static_cast<float>(clipRegion_.top)};
}

host::Vec3 Graphics::GetTransPointGL(float x, float y) const {
    auto [px, py] = screenMatrix_.MapPoints(x, y);
    return {px, GetGLHeight() - py, 0};
}

// Maps two opposite corners, which describes the rectangle as long as nothing is turned. If
// mirrored, left may exceed right. GetTransRectGL maps all four corners and has no such limit.
RectangleF Graphics::GetTransRect(float x, float y, float width, float height) const {
    auto [left, top] = screenMatrix_.MapPoints(x, y);
    auto [right, bottom] = screenMatrix_.MapPoints(x + width, y + height);
    return {left, top, right, bottom};
}

RectangleF Graphics::GetTransRectGUI(float x, float y, float width, float height) const {
    auto [left, top] = GetTransPointGUI(x, y);
    auto [right, bottom] = GetTransPointGUI(x + width, y + height);
    return {left, top, right, bottom};
}

std::array<host::Vec3, 4> Graphics::GetTransRectGL(float x, float y, float width,
                                                   float height) const {
    return {GetTransPointGL(x, y), GetTransPointGL(x + width, y),
            GetTransPointGL(x + width, y + height), GetTransPointGL(x, y + height)};
}

// Static layers don't know how high the picture will be: their y starts at its top edge and runs
// below 0.
float Graphics::GetGLHeight() const {
    // With a height of 600, a point 100 below the top gets y = 500 in a dynamic layer and -100 in
    // a static one.
    return meshManList_[static_cast<size_t>(meshId_)]->IsDynamic() ? static_cast<float>(height_)
                                                                   : 0;
}

}  // namespace tovan::orrin::ui
