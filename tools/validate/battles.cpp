// Battles: fields that are long enough, lords who stand where their kind can
// be met and whose rewards somebody hands over.
#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

// The values are compared with the `type` column of lords.txt, so their order counts.
enum LordType { VILLAGE, DAIMYO, ANIMALS, COURT, BAND, FINAL };
constexpr int PIECE = 240;  // pixels of a piece of ground

// How many lines of fighters the ground of a field has; 0 when the field is broken.
int CheckField(const Data& data, const Table::Row& stage, Findings& findings) {
    const Table &stages = data["stages.txt"], &objects = data["stageobjects.txt"];
    int lines = 0;
    size_t pieces = 0;
    auto report = [&](const std::string& reason) {
        findings.Add("range", stages.Where(stage, "objects"), reason);
    };
    // Layers stand between "@" and their pieces between "&". A broken piece ends the check with 0;
    // wrong lengths are reported, but the field keeps its lines.
    for (const std::string& layer : tables::Split(stages.Text(stage, "objects"), '@')) {
        std::vector<std::string> entries = tables::Split(layer, '&');
        for (size_t i = 0; i < entries.size(); ++i) {
            Ints entry;
            const bool ok = ReadInts(entries[i], entry);
            // An empty piece or a lone -1 places nothing and is passed over, though a layer may
            // not begin with -1.
            if (entry.empty() || (i > 0 && entry == Ints{-1})) continue;
            if (!ok || entry.size() < 6 || entry.size() % 2 != 0 || !objects.Has(entry[0]))
                return report("\"" + entries[i] + "\" places nothing"), 0;
            // Taken from the first object whose `lines` isn't 0, in whichever layer; later objects
            // don't change it.
            if (lines == 0) lines = objects.Int(*objects.Find(entry[0]), "lines");
        }
        if (pieces == 0) pieces = entries.size();
        if (entries.size() != pieces) report("layers of unequal length");
    }
    if (lines != 3 && lines != 5) return report("begins with no ground"), 0;
    // Riders need the room to turn: on a shorter field their charge never ends.
    const int shortest = lines == 3 ? 1200 : 2200, length = static_cast<int>(pieces) * PIECE;
    // Five lines need 10 pieces, as 9 x 240 = 2160 is short of 2200. Three lines get by with 5,
    // which is exactly 1200.
    if (length < shortest)
        report(std::to_string(length) + " pixels long, " + std::to_string(shortest) + " needed");
    return lines;
}

}  // namespace

void CheckBattles(const Data& data, Findings& findings) {
    const Table &lords = data["lords.txt"], &lands = data["territories.txt"];
    std::map<int, int> lines;
    for (const auto& stage : data["stages.txt"].Rows())
        lines[stage.id] = CheckField(data, stage, findings);
    int home = -1;
    for (const auto& lord : lords.Rows()) {
        const int type = lords.Int(lord, "type");
        auto need = [&](const char* column, bool holds, const char* reason) {
            if (!holds) findings.Add("row", lords.Where(lord, column), reason);
        };
        // The first village lord in the table; further down, no land won by battle may name him.
        if (type == VILLAGE && home < 0) home = lord.id;
        const bool corps = type == DAIMYO || type == COURT || type == FINAL;
        // 0 stands for a broken field, already reported above, or for one that isn't in
        // stages.txt; neither is blamed on the lord here.
        const int field = lines[lords.Int(lord, "field")];
        need("field", field == 0 || field == (corps ? 5 : 3),
             corps ? "an army needs a field of 5 lines" : "a brawl needs a field of 3 lines");
        // Holds when just one side is true: a daimyo with a cell, or another lord without.
        need("firstPosition", (type == DAIMYO) != lords.Text(lord, "firstPosition").empty(),
             "daimyo alone have a cell of their own");
        need("appear", (type == VILLAGE || type == DAIMYO) == lords.Text(lord, "appear").empty(),
             "who comes later stands beside another lord; nobody else does");
        // Goes one way only: the three kinds named may have rewards, but needn't.
        need(
            "winItems",
            type == DAIMYO || type == BAND || type == FINAL || lords.Text(lord, "winItems").empty(),
            "nobody hands over the rewards of this kind of lord");
        need("lordlessChara",
             type == DAIMYO || type == BAND ||
                 (lords.Text(lord, "lordlessChara").empty() && lords.Int(lord, "customer") < 0),
             "nobody comes over from this kind of lord");
    }
    // Lords already given to a land. The insert below comes last in its condition, so only a
    // fitting lord is marked as taken, and the second land that names him is reported.
    std::set<int> holders;
    for (const auto& land : lands.Rows()) {
        const int id = lands.Int(land, "lord");
        const Table::Row* lord = lords.Find(id);
        // Tests a single bit of `flag`: 33 has it, 16 hasn't.
        const bool battle = lands.Int(land, "flag") & 32;
        // Lord 0 means none, so this reports a battle land without a lord as well as another land
        // with one.
        if (battle != (id != 0))
            findings.Add("row", lands.Where(land, "lord"),
                         "land has a lord when it is won by battle");
        else if (battle && (!lord || lords.Int(*lord, "type") != VILLAGE || id == home ||
                            !holders.insert(id).second))
            findings.Add("row", lands.Where(land, "lord"), "needs a village lord of its own");
    }
}

}  // namespace vadrin::validate
