/*
 * Copies and resets touch rectangles, packs their id and value into one key, and ranks them by
 * their option flags for the dispatch.
 */
#include "framework/shell/touch/touch_component.h"

#include "framework/core/bit_util.h"
#include "framework/shell/touch/touch_option.h"

namespace tovan::orrin::surface {

TouchComponent::TouchComponent(const TouchComponent& source) {
    *this = source;
    // A copy starts uncounted, so without priority flags it ranks 1 even if its source ranks -10.
    // It gets an option of its own, which doesn't end with the source's.
    hasCount = 0;
    isLock = true;
    if (source.option) ownOption_ = std::make_shared<TouchOption>(source.option->Copy());
    option = ownOption_.get();
}

void TouchComponent::Init() { *this = TouchComponent(); }

bool TouchComponent::Check(int32_t bit) const { return option && option->Check(bit); }

int32_t TouchComponent::GetPriority() const {
    // The bits count even where denyFlag takes them away.
    int32_t bits = option ? option->flag : 0;
    // With several flags set, the first test that fits decides. A counted rectangle without these
    // flags falls to -10, below even FLAG_MIN_PRIORITY.
    if (bits & TouchOption::FLAG_TOP_PRIORITY) return 3;
    if (bits & TouchOption::FLAG_MAX_PRIORITY) return 2;
    if (bits & TouchOption::FLAG_MIN_PRIORITY) return 0;
    return hasCount < 1 ? 1 : -10;
}

int64_t TouchComponent::GetKey(int32_t id, int32_t value) { return BitUtil::Join(id, value); }
int32_t TouchComponent::GetId(int64_t key) { return BitUtil::Split(key)[0]; }
int32_t TouchComponent::GetValue(int64_t key) { return BitUtil::Split(key)[1]; }

void SortByPriority(std::span<TouchComponent*> components) {
    for (size_t i = 1; i < components.size(); ++i) {
        TouchComponent* const component = components[i];
        const int32_t priority = component->GetPriority();
        size_t at = i;
        // The strict comparison keeps equal priorities in their old order, on which DoEvents
        // relies when it reads the list backward. Priorities 1, 3, 1, 0 become 0, 1, 1, 3.
        for (; at > 0 && components[at - 1]->GetPriority() > priority; --at)
            components[at] = components[at - 1];
        components[at] = component;
    }
}

}  // namespace tovan::orrin::surface
