// Blurs a drawing target: a small copy of it, smeared once, is stretched over it again. Owned by its Offscreen.
#pragma once
#include <array>
#include <memory>

#include "framework/names.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {

class Shader;

class BlurEffect {
public:
    BlurEffect();  // throws IOException when its shader is not packaged
    void Apply(Image& target);

private:
    std::shared_ptr<Shader> shader_;
    std::array<std::unique_ptr<host::Texture>, 2> copies_;  // the small one, and the same smeared
};

}  // namespace tovan::orrin::graphics
