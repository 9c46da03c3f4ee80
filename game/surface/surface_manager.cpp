#include "game/surface/surface_manager.h"

#include <algorithm>

#include "framework/bridge/ad_mob_view.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/storage.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/game_view.h"
#include "game/surface/touch_effect.h"

namespace vadrin::surface {

namespace {

constexpr int WIDE = 380;  // units of the view: from here on its corners have room for the keys

}  // namespace

void SurfaceManager::Setup() {
    static SurfaceManager* instance = nullptr;  // lives as long as the process
    if (instance) return;
    instance = new SurfaceManager;
    instance->surfaceList_.Add(GameView::GetInstance());
    instance->surfaceList_.Add(GamePad::GetInstance());
    if (const auto& banner = Screens::Get().banner) {
        instance->banner_ = banner();
        instance->surfaceList_.Add(instance->banner_);
    }
    Canvas::GetInstance()->SetSurfaceManager(instance);
    std::optional<Bytes> art = Storage::Read(Storage::MEDIA_RESOURCE, 0, "system.dat");
    if (!art) return;  // which the log says already; playable without pictures of keys
    try {
        const JarInflater archive(std::move(art));
        GameView::GetInstance()->Load(archive);
        GamePad::GetInstance()->Load(archive);
    } catch (const std::exception& error) {
        Log::Always(std::string("system.dat: ") + error.what());
    }
}

/// The view has at least 240 x 240 units. In a wide window it takes all, and the pad lies over its corners. In any
/// other the keys have a bar of their own below it, for which it is drawn smaller where there would be no room.
void SurfaceManager::AdjustSurfaceLayout() {
    if (FormManager::GetInstance()->GetFormsNum() == 0) return;
    Canvas& canvas = *Canvas::GetInstance();
    UpdateAdMobView();

    const int width = canvas.GetWidth();
    const int height = canvas.GetHeight() - AdMobView::GetStripHeight(width, canvas.GetHeight());
    if (banner_) {
        banner_->SetLocation(0, height);
        banner_->SetSize(width, AdMobView::GetAdHeight());
    }

    GameView& view = *GameView::GetInstance();
    GamePad& pad = *GamePad::GetInstance();
    const int viewWidth = view.GetWidth(), viewHeight = view.GetHeight();
    const int padWidth = pad.GetWidth(), padHeight = pad.GetHeight();
    auto pixels = [](float scale, int units) {
        return TruncInt(scale * static_cast<float>(units) / 100 + 0.01f);
    };
    const float largest = IApplication::GetScaleRatio(true);
    pad.SetScaleRatio(largest * 240 / 320);
    const int full = pixels(pad.GetScaleRatio(), GamePad::SIZE_FULL);
    const int plain = pixels(pad.GetScaleRatio(), GamePad::SIZE_PLAIN);
    const int least =  // the developer's keys need a second row
        Config::DEBUG ? plain : pixels(pad.GetScaleRatio(), GamePad::SIZE_PLAIN_MIN);
    const bool isOverlap = width >= pixels(largest, WIDE);
    const float aboveBar = static_cast<float>(height - least) * 100 / 240;
    const float scale = isOverlap ? largest : std::min(largest, aboveBar);
    IApplication::GetCurrentApp()->SetScaleRatio(scale);  // by which texts are measured
    view.SetScaleRatio(scale);
    const int square = pixels(view.GetScaleRatio(), 240), room = height - square;

    pad.SetFullPossible(room >= full);
    pad.SetMode(isOverlap ? GamePad::MODE_OVERLAP : ChooseMode(room >= full));
    if (isOverlap != canvas.IsFullscreen()) canvas.Fullscreen(isOverlap);
    if (isOverlap) {
        view.SetSize(width, height);
        view.SetLocation(0, 0);
    } else {
        const int bar = std::min(room - canvas.GetStatusBarHeight(), plain);
        const int keys = pad.GetMode() == GamePad::MODE_FULL ? full : bar;
        const int lowest = pixels(view.GetScaleRatio(), IApplication::GetViewport()[1]);
        const bool isCut = layoutMode_ && lowest > 0 && lowest < height - keys;
        view.SetSize(width, isCut ? lowest : height - keys);
        view.SetLocation(0, height - keys - view.GetHeight());
    }
    pad.SetSize(width, height);  // it paints what the view leaves free
    pad.SetLocation(0, 0);

    TouchEffectManager& effects = *TouchEffectManager::GetInstance();
    if (viewWidth != view.GetWidth() || viewHeight != view.GetHeight())
        effects.RemoveSurface(&view);
    if (padWidth != pad.GetWidth() || padHeight != pad.GetHeight()) effects.RemoveSurface(&pad);
}

void SurfaceManager::UpdateAdMobView() {
    const auto& isOnline = Screens::Get().isOnline;
    if (isOnline && isOnline()) {  // no banner in a screenshot
        Config::ADMOB_ENABLE = !Config::URL_SITE.empty() && !Config::ORRIN_EDITOR &&
                               !FormManager::GetInstance()->IsCapturing();
    }
    Canvas::GetInstance()->UpdateAdMobView();
}

/// The player's choice, where there is room for one.
int SurfaceManager::ChooseMode(bool isFullPossible) {
    const Ref<Property>& save = AppData::GetInstance()->sysSave_;
    const bool isFull = isFullPossible && save && save->ints.Length() > AppData::SYSSAVEI_PADMODE &&
                        save->ints[AppData::SYSSAVEI_PADMODE] == GamePad::MODE_FULL;
    return isFull ? GamePad::MODE_FULL : GamePad::MODE_PLAIN;
}

void SurfaceManager::Draw(Graphics& g) {
    SurfaceManagerBase::Draw(g);
    TouchEffectManager& effects = *TouchEffectManager::GetInstance();
    effects.Draw(g);
    effects.Frame();
}

void SurfaceManager::DrawComponents(Graphics& g) {
    const GamePad& pad = *GamePad::GetInstance();
    if (pad.visibleTouchRange_ && (pad.IsTouch() || GameView::GetInstance()->IsTouch()))
        SurfaceManagerBase::DrawComponents(g);
}

}  // namespace vadrin::surface
