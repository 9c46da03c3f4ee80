/*
 * Keeps a list of short-lived effects, draws them enlarged and faded over the surfaces, and drops
 * them when their time is over. AddEffect stamps the start, from which GetStep derives the
 * progress in steps of 50 ms, so that growth and fading follow the clock and not the frame rate.
 * In each pass the surface manager calls Draw first and Frame after it; Frame moves the effects
 * and erases the finished ones. Places are kept in units of the surface and turned into screen
 * pixels only while drawing, by the surface's current position and scale.
 */
#include "game/surface/touch_effect.h"

#include "framework/core/arithmetic.h"
#include "framework/core/java/j_system.h"
#include "framework/core/log.h"
#include "framework/core/matrix.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "game/state/app_data.h"

namespace vadrin::surface {

namespace {

constexpr int BUILD_TABS = 3, TAB_FRAME = 1;  // animation of resCom_

/// The effect's opacity; the rest is what lies below.
class Fading : RenderModeScope {
public:
    Fading(Graphics& g, int opacity)
        : RenderModeScope(g, Graphics::OP_ADD, opacity, 255 - opacity) {}
};

/// Replaces the whole mapping of the context, and asks for smooth enlarging.
class WholeMatrixScope {
public:
    // The old matrix and filter are read in the initialisers, before the body changes them. The
    // matrix is held by value, and the destructor puts both back even if the drawing throws.
    WholeMatrixScope(Graphics& g, const Matrix& matrix)
        : g_(g), before_(g.GetMatrix()), linear_(g.IsLinearFilter()) {
        g.LinearFilter(true);
        g.SetMatrix(matrix);
    }
    ~WholeMatrixScope() {
        g_.SetMatrix(before_);
        g_.LinearFilter(linear_);
    }
    WholeMatrixScope(const WholeMatrixScope&) = delete;
    WholeMatrixScope& operator=(const WholeMatrixScope&) = delete;

private:
    Graphics& g_;
    const Matrix before_;
    const bool linear_;
};

}  // namespace

// --- Motion

bool TouchEffect::Frame() {
    const int64_t now = JSystem::CurrentTimeMillis();
    // A clock that was set back ends the effect too; otherwise it would stay until the clock had
    // caught up again.
    if (now - time_ >= LIFE || now < time_) return true;
    const double seconds = static_cast<double>(now - lastFrameTime_) / 1000;
    auto move = [seconds](float& place, float& speed, float push) {
        // The place moves by the speed from before this frame's push. At 100 units a second, with
        // a push of -200 and 50 ms gone, it goes 5 units on and the speed falls to 90.
        place += static_cast<float>(seconds * speed);
        const bool wasBackwards = speed < 0;
        speed += static_cast<float>(seconds * push);
        if ((speed < 0) != wasBackwards) speed = 0;
    };
    move(x_, vx_, ax_);
    move(y_, vy_, ay_);
    lastFrameTime_ = now;
    return false;
}

// The division drops the remainder: 120 ms after the start is step 2, and the last step within
// LIFE is 7.
int TouchEffect::GetStep() const {
    return static_cast<int>((JSystem::CurrentTimeMillis() - time_) / 50);
}

// --- Drawing, in pixels of the screen

void TouchEffect::Draw(Graphics& g) const {
    const int step = GetStep();
    // This condition also keeps the opacity positive: step 8 still gives 16, step 9 would give -2.
    // The two conditions below do the same with their own rates. As Draw runs before Frame, steps
    // past LIFE can occur here.
    if (id_ == PICTURE && 160 - 18 * step > 0) {
        const Fading fading(g, 160 - 18 * step);
        DrawGrowing(g, picture_, x_, y_, 2.5f * static_cast<float>(step));
    }
    if (id_ == TAB && 180 - 20 * step > 0) DrawTab(g, step);
    // Depends on the figure alone and not on id_, so a figure given to an effect of any kind is
    // drawn.
    if (figure_ && 128 - 15 * step > 0) DrawFigure(g, step);
}

// The place goes back by half the growth while the size gains all of it, so the centre stays put.
// With x = 100, width 20 and growth 10, the picture spans 95 to 125 instead of 100 to 120, both
// about 110.
void TouchEffect::DrawGrowing(Graphics& g, const Picture& picture, float x, float y,
                              float growth) const {
    const float s = surface_->GetScaleRatio() / 100;
    g.DrawScaledImage(picture.sheet, static_cast<float>(surface_->GetX()) + s * (x - growth / 2),
                      static_cast<float>(surface_->GetY()) + s * (y - growth / 2),
                      s * (picture.w + growth), s * (picture.h + growth),
                      TruncInt(picture.u + 0.5f), TruncInt(picture.v + 0.5f),
                      TruncInt(picture.sw + 0.5f), TruncInt(picture.sh + 0.5f));
}

// Takes its picture from the common resources instead of picture_. The sprite's own offset is
// added to the touched place, as its corner need not lie there.
void TouchEffect::DrawTab(Graphics& g, int step) const {
    const ResourceManager& common = *AppData::GetInstance()->resCom_;
    const Sprite sprite = common.seb[BUILD_TABS]->GetSprite(TAB_FRAME, 0);
    const float w = static_cast<float>(sprite.W), h = static_cast<float>(sprite.H);
    const Picture picture{common.GetImage(sprite.TexId), w, h, static_cast<float>(sprite.U),
                          static_cast<float>(sprite.V),  w, h};
    const Fading fading(g, 180 - 20 * step);
    DrawGrowing(g, picture, x_ + static_cast<float>(sprite.TransX),
                y_ + static_cast<float>(sprite.TransY), 3 * static_cast<float>(step));
}

void TouchEffect::DrawFigure(Graphics& g, int step) const {
    const std::optional<MapFigure::Place> place = figure_->Locate(step);
    // Without a place nothing is drawn, but the effect remains in the list until Frame finds its
    // time over.
    if (!place) return;
    const float s = surface_->GetScaleRatio() / 100;
    const float left = static_cast<float>(surface_->GetX());
    const float top = static_cast<float>(surface_->GetY());
    Matrix matrix = Matrix::ScaleTemporary(s, s);
    matrix.PostTranslate(left, top);
    // The order of these steps matters: the figure grows about its own point, given in pixels
    // before the zoom, and only then is the whole map zoomed about the surface's corner.
    matrix.PostScale(place->growth, place->growth, left + std::trunc(s * place->x),
                     top + std::trunc(s * place->y));
    matrix.PostScale(place->zoom, place->zoom, left, top);
    // Brings the map's upper edge back to where it was before the zoom. With s = 1, top = 20 and
    // zoom = 2, the edge lands at 40 and is shifted by -20.
    matrix.PostTranslate(0, s * (1 - place->zoom) * static_cast<float>(place->top));
    const WholeMatrixScope enlarged(g, matrix);
    const Fading fading(g, 128 - 15 * step);
    figure_->Draw(g);
}

// --- All effects

TouchEffectManager* TouchEffectManager::GetInstance() {
    static TouchEffectManager* const instance = new TouchEffectManager;
    return instance;
}

// Later additions at the end of the deque leave the returned reference valid, but erasing effects
// may not. Without a component the key is 0.
TouchEffect& TouchEffectManager::AddEffect(SurfaceBase* surface, int id, float x, float y,
                                           const TouchComponent* component,
                                           TouchEffect::Picture picture) {
    TouchEffect& effect = effects_.emplace_back();
    effect.surface_ = surface;
    effect.id_ = id;
    effect.x_ = x, effect.y_ = y;
    effect.picture_ = std::move(picture);
    effect.key_ = component ? component->GetKey() : 0;
    effect.time_ = effect.lastFrameTime_ = JSystem::CurrentTimeMillis();
    return effect;
}

void TouchEffectManager::Draw(Graphics& g) {
    for (const TouchEffect& effect : effects_) {
        // Caught for each effect separately, so that one that fails doesn't keep the others from
        // being drawn.
        try {
            effect.Draw(g);
        } catch (const std::exception& error) { Log::Info("touch effect", &error); }
    }
}

void TouchEffectManager::Frame() {
    std::erase_if(effects_, [](TouchEffect& effect) { return effect.Frame(); });
}

void TouchEffectManager::RemoveEffect(int index) {
    if (index < 0 || index >= GetEffectsNum()) ThrowIndex(index, GetEffectsNum());
    effects_.erase(effects_.begin() + index);
}

void TouchEffectManager::RemoveEffect(const TouchEffect& effect) {
    for (int i = 0; i < GetEffectsNum(); ++i) {
        // Compares addresses, so a copy of an effect isn't found. It returns at once, since the
        // reference may no longer be valid after the removal.
        if (&effects_.at(i) == &effect) return RemoveEffect(i);
    }
}

void TouchEffectManager::RemoveId(int id) {
    std::erase_if(effects_, [id](const TouchEffect& effect) { return effect.id_ == id; });
}

// Compares only the id within the key and so catches all values of that control, whereas
// RemoveComponentKey needs the whole key to match.
void TouchEffectManager::RemoveComponentId(const SurfaceBase* surface, int componentId) {
    std::erase_if(effects_, [&](const TouchEffect& effect) {
        return effect.surface_ == surface && TouchComponent::GetId(effect.key_) == componentId;
    });
}

void TouchEffectManager::RemoveComponentKey(const SurfaceBase* surface, int64_t key) {
    std::erase_if(effects_, [&](const TouchEffect& effect) {
        return effect.surface_ == surface && effect.key_ == key;
    });
}

// The surface manager calls this when a surface changes its size, since the places of its effects
// belong to the former layout.
void TouchEffectManager::RemoveSurface(const SurfaceBase* surface) {
    std::erase_if(effects_,
                  [surface](const TouchEffect& effect) { return effect.surface_ == surface; });
}

}  // namespace vadrin::surface
