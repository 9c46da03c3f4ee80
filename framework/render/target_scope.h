// Directs all drawing into a target until the end of the block; then the one before has its turn
// again.
#pragma once
#include "framework/render/mat4.h"
#include "host/host.h"

namespace tovan::orrin::graphics {

class TargetScope {
public:
    explicit TargetScope(host::Texture& target) : before_(current_) { Select(&target); }
    ~TargetScope() { Select(before_); }
    TargetScope(const TargetScope&) = delete;
    TargetScope& operator=(const TargetScope&) = delete;

    /// Replaces all pixels of the target by a picture that is stretched over it.
    void Cover(const host::Texture& picture, const host::Shading* shading = nullptr) const {
        host::Material material;
        material.blend = host::Blend::Off;
        material.source = host::Source::Texture;
        material.texture = &picture;
        material.shading = shading;
        material.depthTest = material.depthWrite = false;
        constexpr host::Vec3 AT[] = {{-1, -1, 0}, {1, -1, 0}, {1, 1, 0}, {-1, 1, 0}};
        constexpr host::Vec2 UV[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        constexpr int32_t INDEX[] = {0, 1, 2, 0, 2, 3};
        host::get().gpu->draw({AT, UV, {}, INDEX}, Translation(0, 0, 0), material);
    }

private:
    static void Select(host::Texture* target) {
        current_ = target;
        host::get().gpu->into(target);
    }

    static inline host::Texture* current_ = nullptr;  // null: the screen
    host::Texture* const before_;
};

}  // namespace tovan::orrin::graphics
