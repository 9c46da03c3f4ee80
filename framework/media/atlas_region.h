// The place of a picture on an ImageAtlas, in pixels from the top left. The atlas owns it.
#pragma once
#include <vector>

#include "framework/names.h"
#include "host/screen.h"

namespace tovan::orrin::ui {

struct AtlasRegion {
    ImageAtlas* atlas = nullptr;
    Image* image = nullptr;  // null: a free space
    int x = 0, y = 0, width = 0, height = 0;
    bool valid = false;  // the pixels are on the page
    bool hint = false;   // placed as a recorded layout says; without `valid` it says to stay out
    std::vector<host::Pixel> pixels;  // on the way from one place to another
};

}  // namespace tovan::orrin::ui
