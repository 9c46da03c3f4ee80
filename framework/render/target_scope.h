// Directs all drawing into a target until the end of the block; then the one before has its turn
// again.
#pragma once
#include "host/host.h"

namespace tovan::orrin::graphics {

class TargetScope {
public:
    explicit TargetScope(host::Texture& target) : before_(current_) { Select(&target); }
    ~TargetScope() { Select(before_); }
    TargetScope(const TargetScope&) = delete;
    TargetScope& operator=(const TargetScope&) = delete;

private:
    static void Select(host::Texture* target) {
        current_ = target;
        host::get().gpu->into(target);
    }

    static inline host::Texture* current_ = nullptr;  // null: the screen
    host::Texture* const before_;
};

}  // namespace tovan::orrin::graphics
