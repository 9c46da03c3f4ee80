// Nothing to touch, plain bar.
#include "framework/render/graphics.h"
#include "framework/shell/canvas.h"
#include "framework/shell/form_manager_base.h"
#include "framework/shell/i_application.h"
#include "game/screen/surface/game_pad.h"
#include "game/screen/surface/game_view.h"
#include "game/screen/surface/surface_manager.h"
#include "game/screen/surface/touch_effect.h"

namespace vadrin::surface {

GameView::GameView() = default;
GameView* GameView::GetInstance() {
    static GameView* const instance = new GameView;
    return instance;
}
// The AddTouch overloads here register nothing and answer null, so a caller must check the pointer
// before using it.
Ptr<TouchComponent> GameView::AddTouch(int, int, TouchOption*) { return nullptr; }
Ptr<TouchComponent> GameView::AddTouch(Graphics&, int, int, int, int, int, int, TouchOption*) {
    return nullptr;
}
Ptr<TouchComponent> GameView::AddTouch(Graphics&, int, Ptr<Image>, int, int, int, int, int, int,
                                       int, TouchOption*) {
    return nullptr;
}
Ptr<TouchComponent> GameView::AddTouch(Graphics&, int, int, int, const Seb&, int, int,
                                       TouchOption*) {
    return nullptr;
}
void GameView::ClearMarker() {}
bool GameView::CheckMarker(int, int) { return false; }
bool GameView::CheckMarker(int64_t) { return false; }
// The form on top answers for touch values. Get(int) dereferences this pointer unchecked, so a
// form must be open by then.
Ptr<TouchValueAccessor> GameView::GetTouchValueAccessor() {
    return FormManagerBase::GetInstance()->GetTopForm().Get();
}
TouchValue GameView::Get(int type) { return Get(*GetTouchValueAccessor(), type); }
TouchValue GameView::Get(TouchValueAccessor& screen, int type) {
    // Only the upper bits of the type name the value asked for: 0x30005 is looked up as 0x30000,
    // which takes off what Join put in.
    return screen.GetTouchValue(type & ~0xFFFF, 0);
}
void GameView::Set(int, const TouchComponent*) {}
void GameView::Set(int, int, const TouchComponent*) {}
void GameView::Set(TouchValueAccessor&, int, const TouchComponent*) {}
void GameView::Set(TouchValueAccessor&, int, int, const TouchComponent*) {}
// The value fills the lower 16 bits, so the type must leave them 0 or the two mix. Join(0x20000,
// 5) gives 0x20005; a value of -1 goes in as 0xFFFF and loses its sign.
int GameView::Join(int type, int value) { return type | (value & 0xFFFF); }
// Shared edges count as a hit: with x1 = 0 and w1 = 10, a rectangle at x2 = 10 still touches and
// one at 11 doesn't.
bool GameView::CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
    return y2 + h2 >= y1 && x2 + w2 >= x1 && x1 + w1 >= x2 && y1 + h1 >= y2;
}
void GameView::DrawImage(Graphics&, float, float, int) {}
void GameView::DrawScaledImage(Graphics&, float, float, float, float, int) {}
std::array<float, 4> GameView::GetImageRect(int) { return {}; }
GameView::Thumb GameView::DrawVerticalScroll(Graphics&, int, int, int, int, int, int, int) {
    return {};
}
TouchEffect& GameView::AddEffect(int id, float x, float y, int, const TouchComponent* component) {
    return TouchEffectManager::GetInstance()->AddEffect(GetInstance(), id, x, y, component);
}
int GameView::GetGameHeight() { return SurfaceBase::GetGameHeight(); }
int GameView::GetSideSoftWidth() { return 0; }
void GameView::OnTouchEvent(TouchEvent&) {}
void GameView::BeginTouchRegist(Graphics& g) { SurfaceBase::BeginTouchRegist(g); }
void GameView::EndTouchRegist(Graphics& g) { SurfaceBase::EndTouchRegist(g); }
// The forms draw in game units inside the view's rectangle, at the scale that AdjustSurfaceLayout
// has set. The scale goes back to 100 and the rectangle is cleared afterwards, or later drawing
// would inherit both.
void GameView::Draw(Graphics& g) {
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    FormManagerBase::GetInstance()->Draw(g);
    g.Scale(100);
    g.ClearRenderRect();
}
void GameView::OnKeyDown(int32_t) {}

GamePad::GamePad() = default;
GamePad* GamePad::GetInstance() {
    static GamePad* const instance = new GamePad;
    return instance;
}
float GamePad::GetSideViewRatio() const { return 0; }
int GamePad::GetSideSize() const { return SOFT_W; }
// Index and count are ignored: whoever asks gets the whole span, so 10 to 110 has its centre at 60
// for each index.
GamePad::Area GamePad::GetDivisionArea(float left, float right, float, int, int) {
    return {left, right, (left + right) / 2};
}
bool GamePad::IsSoftLabelID(int id) { return id <= ID_WEB && id != ID_SOFTM; }
void GamePad::OnTouchEvent(TouchEvent&) {}
void GamePad::Draw(Graphics&) {}

TouchEffectManager* TouchEffectManager::GetInstance() {
    static TouchEffectManager* const instance = new TouchEffectManager;
    return instance;
}
// Callers get a reference and may write to it, so it must outlive the call. They all share this
// one object, and what one of them sets is still there for the next; the empty Draw and Frame
// never show or advance it.
TouchEffect& TouchEffectManager::AddEffect(SurfaceBase*, int, float, float, const TouchComponent*,
                                           TouchEffect::Picture) {
    static TouchEffect unseen;
    return unseen;
}
void TouchEffectManager::Draw(Graphics&) {}
void TouchEffectManager::Frame() {}
void TouchEffectManager::Clear() {}
void TouchEffectManager::RemoveSurface(const SurfaceBase*) {}

// To be called once. The manager itself is made only the first time, but each call adds the view
// to its list again.
void SurfaceManager::Setup() {
    static SurfaceManager* const instance = new SurfaceManager;
    instance->surfaceList_.Add(GameView::GetInstance());
    Canvas::GetInstance()->SetSurfaceManager(instance);
}
// The view takes the whole window, with no room set aside for a pad or a banner. Draw uses the
// size and scale set here, so this has to come first.
void SurfaceManager::AdjustSurfaceLayout() {
    GameView& view = *GameView::GetInstance();
    view.SetSize(IApplication::GetWidth(), IApplication::GetHeight());
    view.SetScaleRatio(IApplication::GetScaleRatio(false));
}

}  // namespace vadrin::surface
