// Pieces of the interface.
#pragma once
#include <string>

#include "../kit/canvas.h"

namespace art {

Canvas Icon(const std::string& name);     // 14 x 14, of content/art/icons.txt
Canvas ItemIcon(const std::string& key);  // 14 x 14, of content/art/items.txt
bool HasItemIcon(const std::string& key);
Canvas Plaque(int w, int h,
              bool papered);  // a button of wood: bare for light letters, papered for dark ones
Canvas TitleBar(int w);       // 17 high

Canvas Mark(const std::string& name, int w, int h,
            char rim = 'a');  // of content/art/marks.txt, with its rim
Canvas Pointer();             // 12 x 16, tip at the top left
Canvas Finger(bool right);    // 14 x 10
Canvas Arrow(bool right, bool pressed = false, int w = 11, int h = 15);    // page arrows
Canvas RoundKey(char sign, bool pressed = false, int w = 16, int h = 16);  // '+' or '-'
Canvas Knob(int w = 7, int h = 17);                                        // of a slider
Canvas Picture(bool selected);  // 77 x 53: frame of a cell of the build menu
Canvas Corner();                // 11 x 11: fitting of boxes, top left
Canvas NewMark();               // 17 x 10
Canvas LevelMark();             // 13 x 10
Canvas TalkTail();              // 12 x 12
Canvas Prompt(int frame);       // 12 x 10

Canvas WarRow(int w, bool acting);  // 18 high: one kind of soldier on the board below a battle

}  // namespace art
