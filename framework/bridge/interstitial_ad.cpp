/*
 * Runs an advert that fills the screen from a worker thread, while the main thread draws a notice
 * about it in each frame. Load asks the plugin for the advert and keeps its handle; Show polls the
 * state behind that handle, counts down, puts the advert up and drops the handle at the end. The
 * worker tells the drawing side what to show through the atomics below. An id has to be set before
 * Load, and Show returns at once if no handle is there.
 */
#include "framework/bridge/interstitial_ad.h"

#include <algorithm>

#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/text/language.h"
#include "host/host.h"

namespace tovan::orrin::ad {

namespace {

constexpr int64_t POLL_INTERVAL = 10, LOADING_LIMIT = 20'000, DOT_TIME = 200;  // ms

// Written by the worker, read in every frame.
std::atomic<bool> showLoading = false, showCountDown = false;
std::atomic<int64_t> showCountBegin = 0;

int64_t Now() { return host::get().clock->steady(); }

void CountDown() {
    // The start is stored before the flag goes up. The other way round, a frame could see the flag
    // with the start of an earlier count and draw 0 seconds.
    showCountBegin = Now();
    const ResetScope counting(showCountDown, true);
    while (Now() - showCountBegin < InterstitialAd::COUNTDOWN_MILISECOND)
        JThread::Sleep(POLL_INTERVAL);
}

// The scale ratio is a percentage: 1080 pixels at a ratio of 150 are 720 units.
float ToUnits(int pixels) {
    return static_cast<float>(pixels * 100) / IApplication::GetScaleRatio(false);
}

void FillDark(Graphics& g, float x, float y, float width, float height) {
    g.SetColor(0, 0, 0, 128);
    g.FillRect(x, y, width, height);
    g.SetColor(Graphics::WHITE);
}

/// A tab that reaches in from the right edge, above the lower end of the game's view.
void DrawCountDown(Graphics& g) {
    const FontScope font(g, 9);
    // After 1500 ms 2500 are left, and the text says 2. The lower bound of 0 serves a frame that
    // is drawn after the time is up but before the flag falls.
    const int64_t left = showCountBegin - Now() + InterstitialAd::COUNTDOWN_MILISECOND;
    const std::string text = Language::LT("広告まで <0>秒", std::max<int64_t>(left / 1000, 0));
    int bottom = IApplication::GetHeight();
    const Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance()->GetSurfaceManager();
    if (surfaces && !surfaces->GetSurfaceList().IsEmpty()) {
        const SurfaceBase& view = *surfaces->GetSurfaceList().FirstElement();
        bottom = view.GetY() + view.GetHeight();
    }
    const float width = static_cast<float>(g.StringWidth(text) + 20), height = 17;
    // The box is 20 units wider than its text, and its last 10 lie beyond the right edge. On a
    // screen of 360 units a text of 60 gives a box from 290 to 370.
    const float x = ToUnits(IApplication::GetWidth()) - width + 10, y = ToUnits(bottom) - 22;
    FillDark(g, x, y, width, height);
    g.DrawRect(x, y, width, height);
    g.DrawString(text, x + 5, y + 4);
}

/// In the middle of the screen, with dots that come and go.
void DrawWaiting(Graphics& g) {
    const FontScope font(g, 10);
    const std::string text = Language::LT("広告読み込み中");
    // Measured with all three dots, so that neither box nor text moves while the dots change.
    const int width = g.StringWidth(text + "..."), height = g.GetFont().GetHeight();
    const float x = ToUnits(IApplication::GetWidth()) * 0.5f - static_cast<float>(width / 2);
    const float y = ToUnits(IApplication::GetHeight()) * 0.5f - static_cast<float>(height / 2);
    FillDark(g, x - 12, y - 2, width + 24, height + 4);
    g.DrawRect(x - 13, y - 3, width + 26, height + 6);
    // The number of dots runs from 0 to 3 and starts again every 800 ms; at 1000 ms it is 5 % 4,
    // one dot.
    g.DrawString(text + std::string(Now() / DOT_TIME % 4, '.'), x, y);
}

}  // namespace

void InterstitialAd::SetAdUnitId(const std::string& adUnitId) {
    adUnitId_ = AdMobPlugin::ChooseAdUnitId(adUnitId);
}

bool InterstitialAd::Load() {
    if (!adUnitId_) throw IllegalArgumentException("広告IDが未設定");
    const AdMobPlugin::Handle advert = AdMobPlugin::LoadInterstitialAd(*adUnitId_);
    // A null handle is stored as well, so a failed Load also gives up the advert from before.
    object_.Set(advert);
    return advert != nullptr;
}

InterstitialAd::State InterstitialAd::GetState() const {
    // The local handle keeps the object alive if another thread calls Dispose between the test and
    // the question.
    const AdMobPlugin::Handle advert = object_.Get();
    return advert ? static_cast<State>(AdMobPlugin::GetInterstitialAdState(advert)) : State::None;
}

bool InterstitialAd::IsLoaded() const {
    const State state = GetState();
    return state == State::Loaded || state == State::Show;
}

void InterstitialAd::WaitForLoading() const {
    const ResetScope loading(showLoading, true);
    const int64_t begin = Now();
    // Dispose ends the wait early, too, because the state is None without a handle.
    while (GetState() == State::Load && Now() - begin <= LOADING_LIMIT)
        JThread::Sleep(POLL_INTERVAL);
}

void InterstitialAd::Show() {
    if (GetState() == State::Load) WaitForLoading();
    if (!object_.Get()) return;
    CountDown();
    // Fetched again, because Dispose may have been called during the count-down.
    const AdMobPlugin::Handle advert = object_.Get();
    if (!advert) return;
    AdMobPlugin::ShowInterstitialAd(advert);
    while (GetState() == State::Show) JThread::Sleep(POLL_INTERVAL);
    Dispose();
}

// Takes away the notice only. The worker goes on waiting, and a count-down is still drawn.
void InterstitialAd::DisableShowLoading() { showLoading = false; }

void InterstitialAd::DrawLoading(Graphics& g) {
    // Read once, so that the test and the choice below agree even if the worker changes the flag
    // in between.
    const bool counting = showCountDown;
    if (!counting && !showLoading) return;
    const float scale = g.GetScale();
    g.Scale(IApplication::GetScaleRatio(false));
    try {
        counting ? DrawCountDown(g) : DrawWaiting(g);
    } catch (const std::exception& error) { Log::Info("DrawLoading", &error); }
    g.Scale(scale);
}

}  // namespace tovan::orrin::ad
