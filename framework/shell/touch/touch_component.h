// A rectangle that can be touched, registered on a surface while a frame is drawn. The surface owns it;
// across frames a target is known by its key, never by its object.
#pragma once
#include <cstdint>
#include <limits>
#include <memory>
#include <span>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::surface {

class TouchComponent {
public:
    static constexpr int32_t NO_PAINT = std::numeric_limits<int32_t>::max();

    Ptr<SurfaceBase> surface_;
    int32_t id = -1;
    int32_t x = 0, y = 0, width = 0, height = 0;  // game units of the surface
    int32_t value = 0;
    Ptr<TouchOption> option;
    int32_t paintX = NO_PAINT, paintY = NO_PAINT;  // where a touch marker is drawn
    int32_t paintFrame = 0;
    bool isLock = false;   // in use in this frame
    int32_t hasCount = 0;  // images that hold the rectangle
    UIComponent* component = nullptr;

    TouchComponent() = default;
    /// For images that carry their rectangles: the copy has its own option and stays locked.
    TouchComponent(const TouchComponent& source);
    TouchComponent& operator=(const TouchComponent&) = default;

    void Init();
    void SetPaint(int32_t px, int32_t py) { paintX = px, paintY = py; }
    void SetPaint(int32_t px, int32_t py, int32_t frame) { SetPaint(px, py), paintFrame = frame; }
    bool Check(int32_t bit) const;
    /// The higher is offered a touch first.
    int32_t GetPriority() const;

    /// Id in the high half, value in the low one.
    int64_t GetKey() const { return GetKey(id, value); }
    static int64_t GetKey(int32_t id, int32_t value);
    static int32_t GetId(int64_t key);
    static int32_t GetValue(int64_t key);

private:
    std::shared_ptr<TouchOption> ownOption_;
};

/// The highest priority last, equal ones in their order. Asks for no memory.
void SortByPriority(std::span<TouchComponent*> components);

}  // namespace tovan::orrin::surface
