// The battlefield as the player sees it. It is painted pixel for pixel into an off-screen picture, by one camera or by
// two side by side, and enlarged from there. Between two Refresh calls the last picture stays.
#pragma once
#include "game/surface/zoom.h"
#include "game/war_screen/layout.h"
#include "game/war_screen/scenery.h"

namespace vadrin::battle {

class Battle;
class Cameras;

class FieldPicture {
public:
    /// What the cameras show of a picture of that size: two halves, or one view when they have come close.
    struct Views {
        Viewport first;
        std::optional<Viewport> second;
    };
    static Views GetViews(const Cameras& cameras, int width, int height, int fieldLength);

    /// `battle` outlives the picture.
    FieldPicture(const Battle& battle, int viewWidth);
    ~FieldPicture();
    FieldPicture(const FieldPicture&) = delete;
    FieldPicture& operator=(const FieldPicture&) = delete;

    void Refresh() { stale_ = true; }
    void Draw(Graphics& g) const;

    Zoom& GetZoom() { return zoom_; }

private:
    bool RenderGameScreen(Graphics& g, Offscreen& offscreen);
    void DrawWorld(Graphics& g, const Viewport& view, const Sky& sky);

    const Battle& battle_;
    Scenery scenery_;
    ZSortLists lists_;
    Ref<Offscreen> offGameScreen_;
    Zoom zoom_;
    bool stale_ = true;
    // As last painted
    Layout layout_;
    int width_ = 0, height_ = 0, paintedScale_ = 100;
};

}  // namespace vadrin::battle
