#include "framework/media/tovanlib.h"

#include "framework/core/java/j_system.h"
#include "framework/core/log.h"
#include "framework/core/matrix.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"

namespace tovan::orrin::ui {

namespace {
// Left alone at the end of the process: its textures can't be freed once the host is gone.
std::unique_ptr<ResourceManager>& set = *new std::unique_ptr<ResourceManager>();
}  // namespace

ResourceManager& Tovanlib::resource() {
    if (set) return *set;
    set = std::make_unique<ResourceManager>();
    try {
        set->Load("tovanlib");
    } catch (const std::exception& e) { Log::Always(e.what()); }
    return *set;
}

Ref<Seb> Tovanlib::GetSeb(int32_t number) {
    const Array<Ref<Seb>>& animations = resource().seb;
    return number < animations.Length() ? animations[number] : nullptr;
}

void Tovanlib::Dispose() { set = nullptr; }

void Tovanlib::DrawConnectingAnim(Graphics& g, float x, float y, bool bg) {
    static int64_t began = 0, drawn = 0;
    const Ref<Seb> plate = GetSeb(CONNECTING_BG), wheel = GetSeb(CONNECTING_ANIM);
    if (!plate || !wheel) return;
    const int64_t now = JSystem::CurrentTimeMillis();
    if (now - drawn > 10000 || now < drawn) began = now;
    drawn = now;

    if (bg) plate->Draw(g, x, y, 0, Seb::ALL_LAYERS);
    const auto degrees = static_cast<float>((now - began) / 100 % 12 * 30);
    const MatrixScope turned(g, Matrix::RotateTemporary(degrees, 0, 0));
    wheel->Draw(g, x, y, 0, Seb::ALL_LAYERS);
}

}  // namespace tovan::orrin::ui
