// The short answer of the screen to a touch: what was pressed grows and fades for 400 ms. The manager keeps the effects
// of all surfaces; the surface manager draws them over everything.
#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::surface {

/// Something on a map, drawn by the village screen as it always draws it; the effect enlarges and fades it.
class MapFigure {
public:
    struct Place {
        float growth;  // of the picture's size
        float x, y;    // point of the map about which it grows
        float zoom;    // of the map
        int top;       // upper edge of the map in the view, which the zoom keeps in place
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
    static constexpr int PERSON = 2, BUILDING = 3, LORD = 4;  // these have a figure

    static constexpr int LIFE = 400;  // ms

    struct Picture {
        Ref<Image> sheet;
        float w = 0, h = 0;                  // as drawn, in units of the surface
        float u = 0, v = 0, sw = 0, sh = 0;  // in the sheet
    };

    SurfaceBase* surface_ = nullptr;
    float x_ = 0, y_ = 0;    // units of the surface
    float vx_ = 0, vy_ = 0;  // units a second
    float ax_ = 0, ay_ = 0;  // slows the speed down, never turns it round
    int64_t time_ = 0;       // when it began
    int64_t key_ = 0;        // of the touched rectangle
    int id_ = PICTURE;
    Picture picture_;
    std::shared_ptr<MapFigure> figure_;
    int64_t lastFrameTime_ = 0;

    bool Frame();  // moves it; true: it is over
    void Draw(Graphics& g) const;

private:
    int GetStep() const;
    void DrawGrowing(Graphics& g, const Picture& picture, float x, float y, float growth) const;
    void DrawTab(Graphics& g, int step) const;
    void DrawFigure(Graphics& g, int step) const;
};

class TouchEffectManager {
public:
    static TouchEffectManager* GetInstance();

    /// The caller may give it a speed or a figure. It is good until the next frame.
    TouchEffect& AddEffect(SurfaceBase* surface, int id, float x, float y,
                           const TouchComponent* component, TouchEffect::Picture picture = {});
    void Add(TouchEffect effect) { effects_.push_back(std::move(effect)); }
    void Draw(Graphics& g);  // on the screen, scale 100
    void Frame();
    void Clear() { effects_.clear(); }
    void RemoveEffect(int index);
    void RemoveEffect(const TouchEffect& effect);
    void RemoveId(int id);  // all of a kind
    void RemoveSurface(const SurfaceBase* surface);
    // Those that a rectangle of the surface has started: any with that id, or the one with that key.
    void RemoveComponentId(const SurfaceBase* surface, int componentId);
    void RemoveComponentKey(const SurfaceBase* surface, int64_t key);
    int GetEffectsNum() const { return static_cast<int>(effects_.size()); }

private:
    std::deque<TouchEffect> effects_;  // the oldest first
};

}  // namespace vadrin::surface
