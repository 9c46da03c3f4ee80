// People in rows, with other columns on each page. The list of villagers draws them, and so does the choice of
// an army.
#pragma once
#include "game/menus/sub_form.h"

namespace vadrin::form {

enum class CharaPage {
    MAIN,         // the name alone
    STATUS,       // health, strength, aim, work
    EQUIP,        // attack, defence, what is worn
    SKILL,        // the skill
    MISSION,      // the price of employment
    BATTLE,       // health, attack, defence, corps
    BATTLE2,      // corps and the price of the march
    TRAINING,     // the price of the next level
    EQUIPCHANGE,  // the four slots, each to be touched
};

struct CharaRows {
    const Ints& list;  // characters
    int showMax = SubForm::SHOW_CHARALIST_H;
    Ptr<const Array<bool>> marks = nullptr;  // by row
    Ptr<const LordData> lord = nullptr;      // BATTLE2: whom they march against
    int slot = 0;                            // EQUIPCHANGE: the cursor's column
};

/// Header, scroll bar and the rows that `window` shows, by its select_ and scrollValue_. Touches write
/// VALUE_SELECT, on the page of slots VALUE_SELECT_VALUE1.
void DrawCharaList(Graphics& g, const SubForm& window, const MyFormBase::Window& wnd,
                   CharaPage page, const CharaRows& rows);

/// By one of their values; equals keep their order.
void SortCharaList(Ints& list, int status, bool ascendingOrder);
/// All who belong to the village, at home or at war, but no animals; and `guest`, if any.
Ints ListVillagers(const Character* guest = nullptr);

}  // namespace vadrin::form
