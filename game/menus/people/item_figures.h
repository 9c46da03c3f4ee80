// The line at the bottom of a box that tells what a piece of equipment does.
#pragma once
#include <string>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

/// Its kind and its bonuses, in the band from `y` down to the bottom of the box.
void DrawEquipItemSpeck(Graphics& g, const MyFormBase::Window& wnd, int y, const ItemData& item);
/// The same band, empty.
void DrawEquipItemSpeck(Graphics& g, const MyFormBase::Window& wnd, int y);

std::string FormatBonus(int value);  // +3, -2

}  // namespace vadrin::form
