// A finger on the map. Where it goes down decides what it means: it picks a person, a cell or a lord, and then drags the
// map; or it takes hold of the tool. A tap ends in a click of the select key, which Keys carries out. The mouse is a
// finger that means exactly the cell under it, and its wheel two of them.
#pragma once
#include <array>
#include <memory>
#include <utility>

#include "framework/core/java/ref.h"
#include "game/names.h"
#include "game/screen/camera.h"

namespace vadrin::picture {
class MapPicture;
}

namespace vadrin::form {

struct Directions {
    bool up = false, right = false, down = false, left = false;
    bool Any() const { return up || right || down || left; }
};

class Touches {
public:
    static constexpr int TAP_TRAVEL = 3;  // a finger that goes further drags

    Touches(GameForm& screen, const std::unique_ptr<picture::MapPicture>& picture)
        : screen_(screen), picture_(picture) {}

    void OnTouchCamera(const TouchEvent& event);
    void Animate() { ++touchBuildDragFrame_; }

    bool IsDown() const;
    bool IsDraggingTool() const;
    int GetDragFrames() const { return touchBuildDragFrame_; }
    /// The house, shop or field under the finger.
    Ptr<const MapChip> GetTouchChip() const { return IsDown() ? touchChip_ : nullptr; }
    /// Whether the map has been dragged fast since the last question.
    bool TakeFastDrag() { return std::exchange(touchSkip_, false); }
    void OnCursorKey() { touchCursorRevision_ = false; }

    /// The edges of the view that the finger is close to.
    static Directions EdgesUnderFinger(const Camera& camera);
    /// The nearest of the people who are drawn around a place of the village.
    static Ptr<Human> GetHuman(Place place);
    /// The place is on the cell, or as near to it as a finger is wide at this zoom.
    static bool CheckTouchCell(const MapChip& cell, Place place, int scale);

private:
    enum class Grip { None, Map, Tool };

    void Down(const TouchEvent& event);
    void DownInVillage(Place place);
    void DownInWorld(Place place);
    void DownWithTool(Place place);
    void Drag(const TouchEvent& event);
    void BeginRoad();
    void DragMap(Place step);
    void Release();
    void Tap(Place place);
    void TapInVillage(Place place);
    void TapWithTool(Place place);
    void Pinch(const TouchEvent& event);

    GameForm& screen_;
    const std::unique_ptr<picture::MapPicture>& picture_;

    Grip grip_ = Grip::None;
    Place down_{};           // in the view
    bool dragging_ = false;  // it has gone further than a tap does
    bool spent_ = false;     // it has done something already: letting go is no tap
    bool isWheel_ = false;
    bool isMouse_ = false;
    bool onTool_ = false;  // it went down on the very cell that the tool is on
    Place lastStep_{},
        stepRest_{};  // pixels of the map, and what is left over in hundredths of the view's
    Ptr<const MapChip> touchChip_;
    int touchBuildDragFrame_ = 0;
    bool touchCursorRevision_ = false;  // a touch has taken the cursor away from the middle
    bool touchSkip_ = false;
};

}  // namespace vadrin::form
