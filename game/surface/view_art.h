// The view's art: pieces of its sheets. The lists are the contract with those who paint the sheets.
#pragma once
#include "game/surface/art_sheets.h"

namespace vadrin::surface {

struct ViewArt {
    static constexpr ArtSheets::Sheet SHEETS[] = {{"buttoneffect.png", 128}, {"notes.png", 63}};
    static constexpr float SCALE = 0.75f;  // of the view's units to those of the sheets

    static constexpr ArtPiece TEXTURES[] = {
        // GameView::TEX_
        {0, -5, -8, 0, 57, 15, 20},  // arrows: left, right, both pressed
        {0, -4, -8, 15, 57, 15, 20},
        {0, -9, -12, 31, 57, 20, 26},
        {0, -6, -12, 52, 57, 20, 26},
        {0, -11, -11, 1, 85, 22, 21},  // minus, plus, both pressed
        {0, -11, -11, 24, 85, 22, 21},
        {0, -14, -14, 47, 85, 28, 28},
        {0, -14, -14, 76, 85, 28, 28},
        {0, 0, 0, 70, 1, 7, 26},  // frame of the marker: left, middle, right
        {0, 0, 0, 78, 1, 8, 26},
        {0, 0, 0, 87, 1, 7, 26},
        {0, -2, -13, 73, 57, 9, 23},  // knob of a slider
        {1, 0, 0, 0, 0, 63, 22},
    };
};

}  // namespace vadrin::surface
