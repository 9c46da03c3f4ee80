/*
 * Turns pinches and wheel turns into a map scale within limits. Follow picks the way: real fingers
 * go through Pinch, anything else through Turn in whole notches. Both keep fingers_ and scale_ in
 * step, so that one can take over from the other.
 */
#include "game/surface/zoom.h"

#include <algorithm>
#include <cmath>

#include "framework/shell/touch/touch_event.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "host/host.h"

namespace vadrin::surface {

int Zoom::Least() {
    constexpr int PHONE_WIDTH = 240;
    return GameView::GetInstance()->GetGameWidth() <= PHONE_WIDTH ? 60 : 75;
}

void Zoom::Set(int scale) { scale_ = std::clamp(scale, Least(), MOST); }

void Zoom::Pinch(int change) {
    fingers_ = std::clamp(fingers_ + change, Least(), MOST + REST);
    // From 100 to 140 in fingers_ the scale rests at 100; beyond that it lags by REST, so 150
    // gives 110.
    Set(fingers_ <= 100 ? fingers_ : std::max(fingers_ - REST, 100));
}

void Zoom::Turn(int notches) {
    constexpr int STEP = 10;
    // Going down rounds up first: from 95, one notch leads to 90 or to 100, never past a round
    // figure.
    const int round = (scale_ + (notches < 0 ? STEP - 1 : 0)) / STEP * STEP;
    Set(round + notches * STEP);
    fingers_ = scale_;
    if (scale_ >= 100) fingers_ += REST / (scale_ == 100 ? 2 : 1);
}

void Zoom::Follow(const TouchEvent& pinch) {
    constexpr int NOTCH = 20;  // pixels of the screen by which it moves its second finger
    if (!host::get().input->fingers().empty()) return Pinch(pinch.pinch);
    if (pinch.pinch == 0) return;
    const float pixels =
        static_cast<float>(pinch.pinch) * GameView::GetInstance()->GetScaleRatio() / 100;
    const int notches = std::max(AppData::RoundFloat(std::abs(pixels) / NOTCH), 1);
    Turn(pinch.pinch < 0 ? -notches : notches);
}

}  // namespace vadrin::surface
