/*
 * Keeps a window of the map and a cursor in step while the player scrolls, zooms or lets the map
 * glide. Moves end in PutCursor and MoveCamera, which hold the state and the camera's limits; the
 * zoom methods change a copy of the zoom and hand it to SetZoom. The village's bounds and cursor
 * come from the game's data, the world's cursor from the camera itself.
 */
#include "game/screen/camera.h"

#include <cmath>

#include "framework/core/graph.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/world/world_map.h"

namespace vadrin::form {

namespace {

constexpr int CURSOR_SIZE = 6;  // it stops so far before the right and the lower edge
constexpr float GLIDE_FRICTION = 1.75f, GLIDE_REST = 0.5f;

}  // namespace

// ---- What is seen

int Camera::ViewWidth() const { return GameView::GetInstance()->GetGameWidth() - VIEW_X; }

int Camera::ViewHeight() const {
    const int panel = kind_ == Kind::World ? AppData::WORLDVIEW_INFO : 0;
    return GameView::GetInstance()->GetGameHeight() - VIEW_Y - panel;
}

// Multiplies before it divides, to lose less in whole numbers. There and back may still differ: at
// 150 percent a map offset of 1 is 1 in the view, and that is 0 on the map.
Place Camera::ToMap(int viewX, int viewY) const {
    return {camX_ + (viewX - VIEW_X) * 100 / GetScale(),
            camY_ + (viewY - VIEW_Y) * 100 / GetScale()};
}

Place Camera::ToView(int x, int y) const {
    return {VIEW_X + GetScale() * (x - camX_) / 100, VIEW_Y + GetScale() * (y - camY_) / 100};
}

Camera::Box Camera::Bounds() const {
    const AppData& game = Game();
    if (kind_ == Kind::World) return game.worldMap_->worldMapView_;
    const Map& map = *game.map_;
    return {map.viewX_, map.viewY_, map.viewW_, map.viewH_};
}

// ---- Cursor and camera

Place Camera::Cursor() const {
    if (kind_ == Kind::World) return worldCursor_;
    const Ints& save = Game().save_->ints;
    return {save[AppData::SAVEI_CURSOR_X], save[AppData::SAVEI_CURSOR_Y]};
}

void Camera::PutCursor(Place place) {
    if (kind_ == Kind::World) {
        worldCursor_ = place;
        return;
    }
    Ints& save = Game().save_->ints;
    save[AppData::SAVEI_CURSOR_X] = place[0];
    save[AppData::SAVEI_CURSOR_Y] = place[1];
}

Place Camera::InsideBounds(int x, int y) const {
    const auto [left, top, width, height] = Bounds();
    return {AppData::Clamp(x, left, left + width - CURSOR_SIZE),
            AppData::Clamp(y, top, top + height - CURSOR_SIZE)};
}

/// A world smaller than the view lies in its middle; a small village at the left, and at the top or the bottom.
void Camera::MoveCamera(int x, int y, bool bottomWins) {
    const auto [left, top, width, height] = Bounds();
    // How far the camera can travel, negative when the map is smaller than the view. A world 200
    // wide in a view of 240 has -40, so the camera goes to left - 20 and leaves 20 on both sides.
    const int roomX = width - GetGameWidth(), roomY = height - GetGameHeight();
    camX_ = AppData::Clamp(x, left, left + roomX);
    camY_ = roomY < 0 && bottomWins ? top + roomY : AppData::Clamp(y, top, top + roomY);
    if (kind_ != Kind::World) return;
    if (roomX < 0) camX_ = left + roomX / 2;
    if (roomY < 0) camY_ = top + roomY / 2;
}

void Camera::SetCursor(int x, int y) {
    const Place cursor = InsideBounds(x, y);
    PutCursor(cursor);
    MoveCamera(cursor[0] - GetGameWidth() / 2, cursor[1] - GetGameHeight() / 2, false);
}

void Camera::SetCameraPosition(int x, int y) {
    MoveCamera(x, y, true);
    // Comes after the move, since the limits may have put the camera elsewhere than asked.
    ResetCursor();
}

void Camera::Fly(Place from, Place to, int step, int steps) {
    SetCursor(Graph::Easing(from[0], to[0], steps, step, 0),
              Graph::Easing(from[1], to[1], steps, step, 0));
    cursorHideWait_ = CURSOR_HIDE_WAIT;
}

void Camera::Scroll(int dx, int dy) {
    const auto [x, y] = Cursor();
    // Cursor and camera are limited separately: where the camera has to stop, the cursor still
    // goes on towards the edge of the map.
    PutCursor(InsideBounds(x + dx, y + dy));
    MoveCamera(camX_ + dx, camY_ + dy, true);
}

// ---- Zoom

void Camera::SetZoom(const Zoom& zoom) {
    // Must be read before the zoom changes, because the size of the view in map pixels depends on
    // it. With the middle at 300 and a view of 240, going from 100 to 200 percent moves the camera
    // from 180 to 240.
    const auto [x, y] = Center();
    // The new zoom is stored even when its percentage is the same, so that anything else it holds
    // is there for the next change.
    if (std::exchange(zoom_, zoom).Get() == zoom.Get()) return;
    SetCameraPosition(x - GetGameWidth() / 2, y - GetGameHeight() / 2);
}

void Camera::SetScale(int scale) {
    Zoom zoom = zoom_;
    zoom.Set(scale);
    SetZoom(zoom);
}

void Camera::Pinch(int change) {
    Zoom zoom = zoom_;
    zoom.Pinch(change);
    SetZoom(zoom);
}

void Camera::FollowPinch(const TouchEvent& by) {
    Zoom zoom = zoom_;
    zoom.Follow(by);
    SetZoom(zoom);
}

void Camera::FitView() {
    const Place size{ViewWidth(), ViewHeight()};
    const auto [width, height] = std::exchange(viewSize_, size);
    // A width of 0 means the first call, when there is no earlier middle to keep.
    if (Place{width, height} == size || width == 0) return;
    // Center() would already use the new window, so the old middle is worked out from the old
    // size, and before the zoom is set again.
    const int x = camX_ + width * 100 / GetScale() / 2, y = camY_ + height * 100 / GetScale() / 2;
    zoom_.Set(GetScale());
    SetCursor(x, y);
}

// ---- Gliding

void Camera::Fling(float speedX, float speedY) {
    speed_ = {speedX, speedY};
    fraction_ = {};
}

Place Camera::Glide() {
    Place step{};
    for (size_t axis = 0; axis < step.size(); ++axis) {
        // The part below a whole pixel waits for the next frame, so slow movement isn't lost. A
        // speed of 10 gives steps of 10, 5, 3, 2, 1 and 1; then it has fallen to about 0.35, below
        // GLIDE_REST, and becomes 0.
        fraction_[axis] += speed_[axis];
        step[axis] = TruncInt(fraction_[axis]);
        fraction_[axis] -= static_cast<float>(step[axis]);
        speed_[axis] /= GLIDE_FRICTION;
        if (std::abs(speed_[axis]) < GLIDE_REST) speed_[axis] = 0;
    }
    return step;
}

}  // namespace vadrin::form
