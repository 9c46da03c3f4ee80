// What the measurements of check.cpp and their pictures share.
#pragma once
#include "tools/sound/sound.h"

namespace sound {

Samples mono(const Stereo&);
std::vector<double> spectrum(const Samples&, long long from, std::size_t n);  // power by frequency

// Notes, spectrum from 40 Hz to 16 kHz and loudness of a tune; all short sounds on one sheet.
void drawTune(const Score&, const Stereo&, const std::string& path);
void drawEffects(const std::vector<Score>&, const std::string& clips, const std::string& path);

}  // namespace sound
