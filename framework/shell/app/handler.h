// Posts work to the main thread, now or later.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>

namespace tovan::orrin::ui {

class Handler {
public:
    Handler();

    bool Post(std::function<void()> work);
    bool PostDelayed(std::function<void()> work, int64_t delayMillis);
    /// The time as JSystem gives it. Late by up to a second when later posts were there first.
    bool PostAtTime(std::function<void()> work, int64_t timeMillis);

private:
    struct Queue;
    std::shared_ptr<Queue> queue_;  // the waiting thread holds it, too
};

}  // namespace tovan::orrin::ui
