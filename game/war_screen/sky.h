// The light over a battlefield at one minute of the day: how much of it is day, sunset and night.
#pragma once
#include <cstdint>

#include "game/names.h"

namespace vadrin::battle {

class Sky {
public:
    static constexpr int FULL = 255;

    /// Without `smooth` there is no twilight: the strongest of the three has the sky to itself.
    Sky(int minute, bool smooth);

    int32_t Color() const;
    /// What the sunset lays over pictures that were painted by day; its alpha is its share.
    int32_t Glow() const;
    /// How bright such pictures are: FULL by day, half of it at night.
    int Brightness() const;
    /// The air grows paler, band by band, down to the horizon. The view has the sky's colour already.
    void DrawHaze(Graphics& g, int width, int horizonY) const;

    int minute_;
    int morningRatio_ = 0, sunsetRatio_ = 0, nightRatio_ = 0;  // together FULL
    bool isMorning_;                                           // the sun is up
};

}  // namespace vadrin::battle
