// What the rows of the developer's menu do to the game in play, and the list of all that people say.
#pragma once
#include <string>
#include <vector>

#include "game/names.h"

namespace vadrin::form {

namespace short_cuts {

void SetAllFlags();
void FindAllCharacters();
void FindAllModels();
void FindAllItems();
void CompleteAllItems();
void ConquerAllLords();  // the castles; bands and the court are found
void OpenAllTerritories();
void CallImperialLord();
void CallBands();
void ExplainArchers();
/// The first lands with their people, the spy, the general, and all that they open.
void SkipIntroduction();

}  // namespace short_cuts

struct TalkObject {
    bool data_;         // of AppData::talks_; else of a character's or a lord's row
    int chara_;         // who speaks for such a row, or -1
    std::string text_;  // a record as those of AppData::talks_
};

/// Words that are said more than once come with their first speaker only.
std::vector<TalkObject> ListTalks();

}  // namespace vadrin::form
