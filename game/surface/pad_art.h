// The pad's art: pieces of its sheets, and what each key consists of. The lists are the contract with those who paint
// the sheets.
#pragma once
#include "game/surface/art_sheets.h"

namespace vadrin::surface {

struct PadArt {
    static constexpr int SHEET_KEYS = 0, SHEET_BANDS = 1, SHEET_BATTERY = 2;
    static constexpr ArtSheets::Sheet SHEETS[] = {
        {"keypad01.png", 512}, {"keypad02.png", 512}, {"battery.png", 128}};

    // Face of the full pad; bands above and below the view
    static constexpr ArtPiece TEX_BG_SHOW{SHEET_KEYS, 0, 0, 0, 0, 320, 160};
    static constexpr ArtPiece TEX_BG_HIDE2_TOP{SHEET_BANDS, 0, 0, 0, 67, 320, 50};
    static constexpr ArtPiece TEX_BG_HIDE2_BOTTOM{SHEET_BANDS, 0, 0, 0, 118, 320, 90};

    // Keys: at rest, pressed, without function
    static constexpr ArtPiece TEX_BUTTON{SHEET_KEYS, 0, 0, 1, 161, 73, 37};
    static constexpr ArtPiece TEX_BUTTON_L{SHEET_KEYS, -5, -7, 75, 161, 81, 47};
    static constexpr ArtPiece TEX_BUTTON_H{SHEET_KEYS, -1, 1, 237, 161, 73, 34};
    static constexpr ArtPiece TEX_SBUTTON{SHEET_KEYS, 0, 0, 0, 198, 75, 20};
    static constexpr ArtPiece TEX_SBUTTON_L{SHEET_KEYS, -5, -2, 320, 230, 82, 22};
    static constexpr ArtPiece TEX_SBUTTON_H{SHEET_KEYS, -1, 0, 237, 196, 73, 17};
    // The small keys of a developer's build, seven to a row
    static constexpr ArtPiece TEX_NARROW{SHEET_KEYS, 0, 0, 0, 198, 38, 20};
    static constexpr ArtPiece TEX_NARROW_L{SHEET_KEYS, -5, -2, 320, 230, 41, 22};
    static constexpr ArtPiece TEX_NARROW_H{SHEET_KEYS, -1, 0, 237, 196, 37, 17};

    // Directions and centre at rest belong to the face of the full pad
    static constexpr ArtPiece TEX_UP_L{SHEET_KEYS, 0, 0, 323, 1, 109, 57};
    static constexpr ArtPiece TEX_DOWN_L{SHEET_KEYS, 0, 0, 323, 59, 109, 57};
    static constexpr ArtPiece TEX_LEFT_L{SHEET_KEYS, 0, 0, 323, 117, 56, 109};
    static constexpr ArtPiece TEX_RIGHT_L{SHEET_KEYS, 0, 0, 379, 117, 56, 109};
    static constexpr ArtPiece TEX_SELECT_L{SHEET_KEYS, 0, 0, 157, 161, 78, 78};

    // Mark of the web key in two frames, and the maker's notice in Japanese and English
    static constexpr ArtPiece TEX_TOVAN1{SHEET_KEYS, 0, 0, 432, 13, 21, 19};
    static constexpr ArtPiece TEX_TOVAN2{SHEET_KEYS, 0, 0, 454, 13, 20, 19};
    static constexpr ArtPiece TEX_COPYLIGHT{SHEET_KEYS, 0, 0, 432, 0, 52, 12};
    static constexpr ArtPiece TEX_COPYLIGHT_EN{SHEET_KEYS, 0, 0, 432, 53, 52, 12};

    static constexpr ArtPiece TEX_PAD_ON{SHEET_KEYS, 0, 0, 432, 65, 22, 12};
    static constexpr ArtPiece TEX_PAD_OFF{SHEET_KEYS, 0, 0, 453, 65, 22, 12};

    // Behind the soft keys that lie over the view
    static constexpr ArtPiece TEX_SOFT1_FRAME{SHEET_BANDS, -1, 0, 320, 0, 85, 46};
    static constexpr ArtPiece TEX_SOFT2_FRAME{SHEET_BANDS, 1, 0, 320, 46, 85, 46};
    static constexpr ArtPiece TEX_SAFE_AREA{SHEET_BANDS, 0, 0, 8, 0, 304, 0};  // as high as needed

    // Clock and battery
    static constexpr ArtPiece Digit(int digit) {
        return {SHEET_BATTERY, 0, 0, 2 + 10 * digit, 1, 8, 10};
    }
    static constexpr ArtPiece TEX_COLON{SHEET_BATTERY, 0, 0, 102, 1, 3, 10};
    static constexpr int BATTERY_LEVELS = 14;
    static constexpr ArtPiece Battery(int level) {
        return {SHEET_BATTERY, 0, 0, 21 * (level % 5), 15 + 12 * (level / 5), 21, 11};
    }
    static constexpr ArtPiece TEX_BATTERY_CHARGE{SHEET_BATTERY, 0, 0, 84, 39, 21, 11};

    struct Key {
        int left, right, top, bottom;  // how far it can be touched beyond the pressed face
        const ArtPiece& face;
        const ArtPiece& pressed;
        const ArtPiece* unused;  // without function; null: nothing
    };
    static const Key& GetKey(int id);  // GamePad::ID_
};

}  // namespace vadrin::surface
