/*
 * Shrinks the target's picture to a quarter of its width and height, smears that copy into a
 * second one of the same size and stretches the result over the picture. Both copies are kept
 * between calls and replaced when the needed size changes.
 */
#include "framework/render/blur_effect.h"

#include <algorithm>

#include "framework/core/java/exceptions.h"
#include "framework/media/image.h"
#include "framework/render/shader.h"
#include "framework/render/target_scope.h"

namespace tovan::orrin::graphics {

namespace {

constexpr int SHRINKING = 4;
// How far the taps lie from the middle, in pixels. Each falls between four pixels and gets their mean.
constexpr float SHRINKING_REACH = 1, SMEARING_REACH = 0.5f;

}  // namespace

BlurEffect::BlurEffect() : shader_(ShaderManager::GetInstance().Find("BlurEffectConeTaps")) {
    if (!shader_) throw IOException("BlurEffectConeTaps.shader が見つかりません");
}

void BlurEffect::Apply(Image& target) {
    host::Texture& picture = *target.GetImage();
    // At least one pixel a side: a picture of 3 x 200 gets copies of 1 x 50, not of width 0.
    const int width = std::max(picture.width() / SHRINKING, 1),
              height = std::max(picture.height() / SHRINKING, 1);
    for (std::unique_ptr<host::Texture>& copy : copies_) {
        if (copy && copy->width() == width && copy->height() == height) continue;
        copy = host::get().gpu->target(width, height, host::Format::ARGB32);
        copy->sampling(host::Filter::Bilinear, false);
    }
    ShaderArguments shrink(shader_, {{"reach", SHRINKING_REACH}}),
        smear(shader_, {{"reach", SMEARING_REACH}});
    if (!shrink.Use()) return;
    const Image::Filter filter = target.GetFilterMode();
    // The first pass reads the picture itself, whose filter must be bilinear for the taps to yield
    // means; its own filter comes back right after.
    target.SetFilterMode(Image::Filter::Bilinear);
    TargetScope(*copies_[0]).Cover(picture, shrink.Use());
    target.SetFilterMode(filter);
    TargetScope(*copies_[1]).Cover(*copies_[0], smear.Use());
    TargetScope(picture).Cover(*copies_[1]);
}

}  // namespace tovan::orrin::graphics
