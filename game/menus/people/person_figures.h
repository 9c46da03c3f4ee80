// What the windows of people draw alike: a person's figure, level, values and skill.
#pragma once
#include <string>

#include "game/menus/my_form_base.h"
#include "game/toolkit/pen.h"

namespace vadrin::form {

/// Standing ready, with the pet on the left, which looks away from its owner.
void DrawWithPet(Graphics& g, int x, int y, const Character& chara, int ticks);
constexpr int PRACTICE_LENGTH = 80;  // frames
/// Sword practice: a few strokes, and then a rest.
void DrawPractising(Graphics& g, int x, int y, const Character& chara, int frame);
/// How far it has come: a gauge from `left` on, and then the word "done" around `center`.
void DrawPracticeGauge(Graphics& g, const Pen& done, int left, int width, int center, int y,
                       int frame);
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
