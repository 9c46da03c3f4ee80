#include "window_icon.h"

#include "../kit/maps.h"

namespace art {

Canvas WindowIcon() {
    constexpr int ZOOM = 4;  // desktops shrink icons well and blur what they enlarge
    const Canvas mask = Maps(dataDir + "window_icon.txt")["mask"].pic;
    Canvas icon(mask.w * ZOOM, mask.h * ZOOM);
    for (int y = 0; y < icon.h; y++)
        for (int x = 0; x < icon.w; x++) icon.Set(x, y, mask.Get(x / ZOOM, y / ZOOM));
    return icon;
}

}  // namespace art
