// Numbers and amounts as the player reads them, and formats with which a translated text fits its place.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/text/text_format.h"
#include "game/names.h"

namespace vadrin::toolkit {

std::string FormatNumber(int64_t value, bool comma);  // comma: 1,234

/// In the currency that the player has chosen. Units: 貫, 万貫 and 万 (tens of thousands), \ (yen).
std::string FormatMoney(int64_t value, std::string_view unit = "貫", bool comma = true);

/// A number with its unit; other languages than Japanese leave the unit out.
std::string FormatCount(int64_t value, std::string_view unit, bool comma = true);

/// The format, or a smaller size and a lower place with which the text fits the width.
TextFormat FitFormat(std::string_view format, const Graphics& g, std::string_view text, int width);

}  // namespace vadrin::toolkit
