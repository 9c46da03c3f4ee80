/*
 * Declares the function that gives a countryside Screen for a season, hour and height.
 */
#pragma once
#include "../kit/seasons.h"

namespace art {
Screen Countryside(Season season, Hour hour, int height);
}
