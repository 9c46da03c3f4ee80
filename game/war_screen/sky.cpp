/*
 * Splits a minute of the day into shares of day, sunset and night, and derives the sky's colours
 * from them. The constructor sets the shares once; Color and DrawHaze mix palettes by them, while
 * Glow and Brightness serve pictures painted by day. Day and night never have a share at the same
 * time.
 */
#include "game/war_screen/sky.h"

#include "framework/core/graph.h"
#include "framework/render/graphics.h"
#include "game/war/war_clock.h"

namespace vadrin::battle {

namespace {

constexpr int TWILIGHT = 60;  // minutes

struct Rgb {
    int r, g, b;
};
struct Palette {
    Rgb morning, sunset, night;
};
constexpr Palette ZENITH{{79, 194, 249}, {255, 100, 50}, {0, 17, 126}};
constexpr Palette HORIZON{{214, 240, 252}, {255, 216, 128}, {44, 62, 158}};

// With a day share of 155 and a sunset share of 100, the zenith's red is 48 + 100 = 148. As the
// shares add up to FULL, no channel passes 255.
Rgb Mix(const Palette& palette, const Sky& sky) {
    auto channel = [&](int Rgb::*of) {
        return palette.morning.*of * sky.morningRatio_ / Sky::FULL +
               palette.sunset.*of * sky.sunsetRatio_ / Sky::FULL +
               palette.night.*of * sky.nightRatio_ / Sky::FULL;
    };
    return {channel(&Rgb::r), channel(&Rgb::g), channel(&Rgb::b)};
}

/// Rises in the first hour of a day or a night and falls in its last.
int Weight(int sinceItBegan, int length) {
    // Negative until the last hour. In between, the rise relies on Easing holding its end value.
    const int fading = sinceItBegan - (length - TWILIGHT);
    return fading >= 0 ? Graph::Easing(Sky::FULL, 0, TWILIGHT, fading, 0)
                       : Graph::Easing(0, Sky::FULL, TWILIGHT, sinceItBegan, 0);
}

}  // namespace

Sky::Sky(int minute, bool smooth) : minute_(minute), isMorning_(WarClock::CheckMorning(minute)) {
    constexpr int HALF_A_DAY = WarClock::DAY / 2;
    // Day and night are each taken as half a day long, so one remainder gives the minutes since
    // either began.
    const int sinceSunrise = (minute - WarClock::TIMEZONE_MORNING + WarClock::DAY) % WarClock::DAY;
    int& weight = isMorning_ ? morningRatio_ : nightRatio_;
    weight = Weight(sinceSunrise % HALF_A_DAY, HALF_A_DAY);
    if (!smooth) {
        weight = weight > FULL / 2 ? FULL : 0;
        // A night that has given way to the sunset counts as day here. The sunset's share is set
        // afterwards, so the sum stays FULL.
        isMorning_ = nightRatio_ == 0;
    }
    sunsetRatio_ = FULL - weight;
}

int32_t Sky::Color() const {
    const Rgb color = Mix(ZENITH, *this);
    return Graphics::GetColorOfRGB(color.r, color.g, color.b);
}

int32_t Sky::Glow() const {
    constexpr int STRONGEST = 84;
    return Graphics::GetColorOfRGB(226, 84, 40, STRONGEST * sunsetRatio_ / FULL);
}

int Sky::Brightness() const { return Graph::Easing(FULL, 128, FULL, nightRatio_, 0); }

void Sky::DrawHaze(Graphics& g, int width, int horizonY) const {
    constexpr int BANDS = 4, BROADEST = 28, BELOW_THE_HORIZON = 30;
    // A horizon at 120 gives bands of 20, which leaves the top third in the plain sky colour; from
    // 168 on they stay at 28.
    const int bandHeight = std::min(horizonY / (BANDS + 2), BROADEST);
    const Rgb high = Mix(ZENITH, *this), low = Mix(HORIZON, *this);
    for (int band = 1; band <= BANDS; ++band) {
        auto between = [band](int from, int to) { return from + (to - from) * band / BANDS; };
        g.SetColor(between(high.r, low.r), between(high.g, low.g), between(high.b, low.b));
        const int top = horizonY - (BANDS + 1 - band) * bandHeight;
        g.FillRect(0, top, width, bandHeight + (band == BANDS ? BELOW_THE_HORIZON : 0));
        g.FillRect(0, top - 3, width, 1);  // a streak breaks the seam
    }
}

}  // namespace vadrin::battle
