/*
 * Runs the checks one after another over the same data and gathers what they report in `findings`,
 * those on files and shapes first.
 */
#include "tools/validate/checks.h"

namespace vadrin::validate {

void CheckAll(const Data& data, const Rules& rules, const std::filesystem::path& lists,
              Findings& findings) {
    CheckFiles(data, lists, findings);
    CheckShapes(data, rules, findings);
    // Findings alone don't end the run, nor does a short table alone. It takes both: a finding so
    // far, and a table with no rows or with fewer than two cells in its first.
    if (!findings.All().empty())
        for (const auto& [name, table] : data.tables)
            if (table.Rows().empty() || table.Rows()[0].cells.size() < 2)
                return;  // nothing to go on with
    CheckRanges(data, rules, findings);
    CheckReferences(data, rules, findings);
    CheckRows(data, lists, findings);
    CheckScripts(data, rules, lists, findings);
    CheckEvents(data, lists, findings);
    CheckPeople(data, findings);
    CheckMotions(data, findings);
    CheckBattles(data, findings);
    CheckModels(data, findings);
    CheckVillage(data, findings);
    CheckWorld(data, findings);
    CheckUnlocks(data, findings);
    CheckTexts(data, findings);
    CheckSigns(data, findings);
    CheckSounds(data, lists, findings);
    CheckMoney(data, findings);
}

}  // namespace vadrin::validate
