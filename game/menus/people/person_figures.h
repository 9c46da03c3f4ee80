// What the windows of people draw alike: a person's figure, level, values and skill.
#pragma once
#include <string>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

/// The character ready to fight, so many ticks into a motion; the feet at (x, y).
void DrawFigure(Graphics& g, int x, int y, const Character& chara, int ticks, int motion);
/// The same standing ready, with the pet at heel on the left.
void DrawWithPet(Graphics& g, int x, int y, const Character& chara, int ticks);
/// "Lv" from `left` on, and the number up to `right`.
void DrawLevel(Graphics& g, int left, int right, int y, int level);
void DrawShopkeeper(Graphics& g, int x, int y);

/// A value up to `right`, in digits of which three fit into 20 pixels.
void DrawValue(Graphics& g, int32_t color, const std::string& digits, int right, int y);
/// Name, gauge and number of one value, between `left` and `right`.
void DrawStatusGauge(Graphics& g, int left, int right, int y, const Character& chara, int status);
/// Below the box: whom the skill serves and what it does.
void DrawSkillHint(Graphics& g, const MyFormBase::Window& wnd, const SkillData& skill);

// Words for places that hold two Japanese signs, or one: translations are abbreviated.
const std::string& GetStatusLabel(int status);
const std::string& GetSlotLetter(int slot);

}  // namespace vadrin::form
