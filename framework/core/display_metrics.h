// The size of the window, read again with every Update().
#pragma once
#include "framework/names.h"

namespace tovan::orrin::util {

class DisplayMetrics {
public:
    static inline float Density = 1;       // pixels per 1/160 inch
    static inline float DensityDpi = 160;  // pixels per inch
    static inline int32_t WidthPixels = 0, HeightPixels = 0;

    static void Update();
};

}  // namespace tovan::orrin::util
