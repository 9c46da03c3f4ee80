// The short answer of the screen to a touch: the pressed picture grows and fades for 400 ms. One pool for all
// surfaces; the surface manager draws it over them.
#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::surface {

/// Something on a map that the village screen draws itself, enlarged about a point.
class MapFigure {
public:
    struct Place {
        float growth;  // of the picture's size
        float x, y;    // it grows about this point of the map
        float zoom;    // of the map
        int top;       // upper edge of the map, which the zoom keeps in place
    };

    virtual ~MapFigure() = default;
    /// `step` counts 50 ms since the touch. None: there is nothing to be seen any more.
    virtual std::optional<Place> Locate(int step) = 0;
    virtual void Draw(Graphics& g) = 0;
};

class TouchEffect {
public:
    static constexpr int PICTURE = 0;                         // of a key or an arrow
    static constexpr int TAB = 1;                             // of the build window
    static constexpr int PERSON = 2, BUILDING = 3, LORD = 4;  // MapFigures

    static constexpr int LIFE = 400;  // ms

    struct Picture {
        Ref<Image> sheet;
        float w = 0, h = 0;                  // as drawn
        float u = 0, v = 0, sw = 0, sh = 0;  // in the sheet
    };

    SurfaceBase* surface_ = nullptr;
    float x_ = 0, y_ = 0;
    float vx_ = 0, vy_ = 0;  // units a second
    float ax_ = 0, ay_ = 0;
    int64_t time_ = 0;  // start
    int64_t key_ = 0;   // of the touched rectangle
    int id_ = PICTURE;
    Picture picture_;
    std::shared_ptr<MapFigure> figure_;
    int64_t lastFrameTime_ = 0;

    bool Frame();  // true: it is over
    void Draw(Graphics& g) const;
};

class TouchEffectManager {
public:
    static TouchEffectManager* GetInstance();

    TouchEffect& AddEffect(SurfaceBase* surface, int id, float x, float y,
                           const TouchComponent* component, TouchEffect::Picture picture = {});
    void Draw(Graphics& g);
    void Frame();
    void Clear();
    void RemoveSurface(const SurfaceBase* surface);
};

}  // namespace vadrin::surface
