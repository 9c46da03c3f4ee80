/*
 * Copies window size and device density into static fields; a density of 1.5 gives 240 DPI.
 */
#include "framework/core/display_metrics.h"

#include "host/host.h"

namespace tovan::orrin::util {

void DisplayMetrics::Update() {
    const host::Host& host = host::get();
    Density = host.device.density;
    DensityDpi = 160 * Density;
    WidthPixels = host.window->width();
    HeightPixels = host.window->height();
}

}  // namespace tovan::orrin::util
