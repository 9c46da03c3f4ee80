// People at work, for the body sheets that all villagers share.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas WorkSheet();    // 256 x 64: hoeing, bending, felling; tools in the hands
Canvas CarterSheet();  // 96 x 64, as outfits
Canvas BundleSheet();  // 96 x 64: a traveller with a bundle on the back
Canvas CartSheet();    // 96 x 32: moving to the upper right, to the lower right

struct Work {
    int cell;          // of the sheet, 8 a row
    int headX, headY;  // how the head moves with the back
};
extern const Work HOEING[8], PICKING[4], FELLING[8];

}  // namespace art
