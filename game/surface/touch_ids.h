// The vocabulary of touches on the game view: what kind of control a rectangle is, which key, which value.
#pragma once

namespace vadrin::surface {

struct TouchIds {
    // Kinds of controls, which decide how a touch is read
    static constexpr int ID_TITLEMENU = 0;     // item of the title's menu
    static constexpr int ID_DLGPAGE = 1;       // page arrow of a window
    static constexpr int ID_DLGCMD = 2;        // command of a dialog, or an area to tap on
    static constexpr int ID_DLGSEL = 3;        // choice or tab, may be marked
    static constexpr int ID_KEYCLICK = 4;      // clicks a key on a tap
    static constexpr int ID_KEYPRESS = 5;      // holds a key while pressed
    static constexpr int ID_KEYDOWN = 6;       // presses a key when touched
    static constexpr int ID_KEYUP = 7;         // presses a key when let go
    static constexpr int ID_MAINMENU = 8;      // item of the main menu
    static constexpr int ID_SUBMENU = 9;       // item of a sub-menu
    static constexpr int ID_LIST = 10;         // row of a list, may be marked
    static constexpr int ID_SLIST = 11;        // row of a scrolling list, may be marked
    static constexpr int ID_VSCROLLBAR = 12;   // scroll bars need args {rows, visible[, type]}:
    static constexpr int ID_VSCROLLBTN = 13;   // the view's own: above and below a scrolling list
    static constexpr int ID_VSCROLLBAR2 = 14;  // the selection moves by two a row
    static constexpr int ID_VSCROLLBAR3 = 15;  // the thumb follows the finger cell by cell
    static constexpr int ID_VSCROLLBAR4 = 16;  // a narrow margin on the left
    static constexpr int ID_UNMARKER = 17;     // the view's own: a touch elsewhere unmarks
    static constexpr int ID_CAMERA = 18;       // dragging the map, left to the screen
    static constexpr int ID_ARROW = 19;
    static constexpr int ID_TRACKBAR = 20;  // slider; needs a drag over cells
    static constexpr int ID_PLUS = 21;
    static constexpr int ID_MINUS = 22;
    static constexpr int ID_OVER = 23;          // sets its value in every frame of a touch
    static constexpr int ID_ARROWPRESS = 24;    // arrow that holds a key while pressed
    static constexpr int ID_ARROWPRESS_L = 25;  // the left key
    static constexpr int ID_ARROWPRESS_R = 26;  // the right key
    static constexpr int ID_SLIST2 = 27;        // row of a second scrolling list
    static constexpr int ID_ARROW_LEFT = 28;
    static constexpr int ID_ARROW_RIGHT = 29;

    // Key ids: the number of a key's bit in the canvas
    static constexpr int KEYID_0 = 0, KEYID_1 = 1, KEYID_2 = 2, KEYID_3 = 3, KEYID_4 = 4,
                         KEYID_5 = 5, KEYID_6 = 6, KEYID_7 = 7, KEYID_8 = 8, KEYID_9 = 9,
                         KEYID_ASTERISK = 10, KEYID_POUND = 11, KEYID_LEFT = 16, KEYID_UP = 17,
                         KEYID_RIGHT = 18, KEYID_DOWN = 19, KEYID_SELECT = 20, KEYID_SOFT1 = 21,
                         KEYID_SOFT2 = 22, KEYID_SOFT3 = 23, KEYID_SOFT4 = 24, KEYID_USER1 = 25,
                         KEYID_USER2 = 26, KEYID_USER3 = 27, KEYID_USER4 = 28, KEYID_USER5 = 29,
                         KEYID_USER6 = 30;

    // Value types: what the top screen reads and writes by GetTouchValue and SetTouchValue
    static constexpr int VALUE_TYPE = ~0xFFFF;  // the bits of a value that hold its type
    static constexpr bool IsTyped(int value) { return (value & VALUE_TYPE) != 0; }
    static constexpr int VALUE_KEY = 1 << 16;
    static constexpr int VALUE_SELECT = 2 << 16;   // the cursor
    static constexpr int VALUE_SELMENU = 3 << 16;  // the title's menu
    static constexpr int VALUE_SCROLL = 4 << 16;   // first visible row
    static constexpr int VALUE_BUILDCATEGORY = 5 << 16;
    static constexpr int VALUE_QUALITY = 6 << 16;  // settings, up to the orientation
    static constexpr int VALUE_GAMESPEED = 7 << 16;
    static constexpr int VALUE_FRAMESKIP = 8 << 16;
    static constexpr int VALUE_BGM_VOLUME = 9 << 16;
    static constexpr int VALUE_SE_VOLUME = 10 << 16;
    static constexpr int VALUE_CURRENCY = 11 << 16;
    static constexpr int VALUE_ORIENTATION = 12 << 16;
    static constexpr int VALUE_VALUE1 = 13 << 16;      // a window's second value
    static constexpr int VALUE_CORPSINFO = 14 << 16;   // at war: column and row in two bytes
    static constexpr int VALUE_BOW_TARGET = 15 << 16;  // at war: what the archers aim at
    static constexpr int VALUE_TAB = 16 << 16;
    static constexpr int VALUE_POLICY_FOODS = 17 << 16;
    static constexpr int VALUE_POLICY_WOODS = 18 << 16;
    static constexpr int VALUE_POLICY_ORE = 19 << 16;
    static constexpr int VALUE_POLICY_GOLD = 20 << 16;
    static constexpr int VALUE_FORMATION = 21 << 16;      // villager and formation in two bytes
    static constexpr int VALUE_SELECT_VALUE1 = 22 << 16;  // cursor and second value in two bytes
    static constexpr int VALUE_PAGE = 23 << 16;
};

}  // namespace vadrin::surface
