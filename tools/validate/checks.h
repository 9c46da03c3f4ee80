// The checks, in the order in which they run.
#pragma once
#include "tools/validate/data.h"

namespace vadrin::validate {

// The order here is only for reading; the calls in CheckAll decide it, so a new check that should
// run there needs a line in both.
void CheckFiles(const Data& data, const std::filesystem::path& lists, Findings& findings);
// CheckAll may stop after this one, so a check that counts on filled tables has to come later.
void CheckShapes(const Data& data, const Rules& rules, Findings& findings);
void CheckRanges(const Data& data, const Rules& rules, Findings& findings);
void CheckReferences(const Data& data, const Rules& rules, Findings& findings);
void CheckRows(const Data& data, const std::filesystem::path& lists, Findings& findings);
void CheckScripts(const Data& data, const Rules& rules, const std::filesystem::path& lists,
                  Findings& findings);
void CheckEvents(const Data& data, const std::filesystem::path& lists, Findings& findings);
void CheckPeople(const Data& data, Findings& findings);
void CheckMotions(const Data& data, Findings& findings);
// Reports on fields under "range", and on lords and lands under "row".
void CheckBattles(const Data& data, Findings& findings);
void CheckModels(const Data& data, Findings& findings);
void CheckVillage(const Data& data, Findings& findings);
void CheckWorld(const Data& data, Findings& findings);
void CheckUnlocks(const Data& data, Findings& findings);
void CheckTexts(const Data& data, Findings& findings);
void CheckSigns(const Data& data, Findings& findings);
// CheckAll doesn't call this one; whoever wants it runs it with a folder.
void CheckSignsOfCode(const Data& data, const std::filesystem::path& folder, Findings& findings);
void CheckSounds(const Data& data, const std::filesystem::path& lists, Findings& findings);
void CheckMoney(const Data& data, Findings& findings);

}  // namespace vadrin::validate
