// The window through which the player looks at a map, and the cursor that points into it. The village screen has two:
// one for the village and one for the world. Places are pixels of the map unless they are said to be of the view.
#pragma once
#include <array>

#include "game/names.h"
#include "game/surface/zoom.h"

namespace vadrin::form {

class Camera {
public:
    enum class Kind { Village, World };

    static constexpr int VIEW_X = 0, VIEW_Y = 24;  // both maps begin below the status bar
    static constexpr int CURSOR_HIDE_WAIT = 40;

    explicit Camera(Kind kind) : kind_(kind) {}

    // ---- What is seen

    int ViewWidth() const;  // units of the view that the map fills
    int ViewHeight() const;
    int GetGameWidth() const { return ViewWidth() * 100 / GetScale(); }  // in pixels of the map
    int GetGameHeight() const { return ViewHeight() * 100 / GetScale(); }
    Place Center() const { return {camX_ + GetGameWidth() / 2, camY_ + GetGameHeight() / 2}; }
    /// From the map to the view at a zoom of 100.
    int GetViewOffsetX() const { return VIEW_X - camX_; }
    int GetViewOffsetY() const { return VIEW_Y - camY_; }
    Place ToMap(int viewX, int viewY) const;
    Place ToView(int x, int y) const;

    // ---- Cursor and camera. The village's cursor is part of the saved game.

    Place Cursor() const;
    void PutCursor(Place place);           // the camera stays
    void SetCursor(int x, int y);          // the camera follows as far as the map allows
    void SetCameraPosition(int x, int y);  // the cursor goes to the middle
    void ResetCursor() { PutCursor(Center()); }
    /// One step of the cursor's straight flight.
    void Fly(Place from, Place to, int step, int steps);
    void Scroll(int dx, int dy);  // both alike: the cursor keeps its place in the view

    // ---- Zoom, in percent

    int GetScale() const { return zoom_.Get(); }
    void SetScale(int scale);                // the middle of the view stays where it is
    void Pinch(int change);                  // two fingers went so much further apart
    void FollowPinch(const TouchEvent& by);  // or the mouse wheel
    /// After the window has changed: the zoom within its limits, the same place in the middle.
    void FitView();

    // ---- Gliding on after a drag

    void Fling(float speedX, float speedY);
    void StopGlide() { speed_ = {}; }
    bool IsGliding() const { return speed_[0] != 0 || speed_[1] != 0; }
    /// The whole pixels to go in this frame. Each time it is slower.
    Place Glide();

    int camX_ = 0, camY_ = 0;  // the top left corner
    int cursorHideWait_ = 0;   // frames for which the cursor is still shown

private:
    using Box = std::array<int, 4>;

    Box Bounds() const;
    Place InsideBounds(int x, int y) const;
    void MoveCamera(int x, int y, bool bottomWins);
    void SetZoom(const Zoom& zoom);

    const Kind kind_;
    Place worldCursor_{};
    Place viewSize_{};  // when FitView last looked
    Zoom zoom_;
    std::array<float, 2> speed_{}, fraction_{};
};

}  // namespace vadrin::form
