// Rows that can be chosen, in the present colour; gray ones stay gray. `active`: the cursor stands
// there; `cursor`: with the finger, which only the top form shows; `frame` moves it. Each gives the
// rectangle to touch.
#pragma once
#include <cstdint>
#include <string>

#include "game/names.h"
#include "game/state/game_constants.h"

namespace vadrin::toolkit {

/// What the cursor stands on, raised: a plate of that size and colour with a rim of one pixel around it.
void FillButton(Graphics& g, const Box& area, int32_t color);

/// As wide as its text and a margin; highlighted only while `form` is on top.
Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                int margin, bool cursor, const FormBase* form, int frame,
                int32_t selectTextColor = GameConstants::COLOR_COMMAND_TEXT);
Box DrawCommand(const TextFormat& lf, Graphics& g, const std::string& str, int x, int y, int anchor,
                bool active, int margin, bool cursor, const FormBase* form, int frame,
                int32_t selectTextColor = GameConstants::COLOR_COMMAND_TEXT);
Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
               int margin, bool cursor, const FormBase* form, int frame,
               int32_t selectTextColor = GameConstants::COLOR_SELECT_TEXT, bool shadow = false);
/// Of the width `w`, highlighted always.
Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active,
                bool cursor, const FormBase* form, int frame);
Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active,
               bool cursor, const FormBase* form, int frame);

}  // namespace vadrin::toolkit
