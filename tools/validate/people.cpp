// Characters: soldiers cost what they should and fight in the corps that they are made for.
#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

// Compares characters, lords and items with each other and adds a finding for each rule that is
// broken. CheckPeople first groups the rows of charas.txt by series in row order; that one map
// serves both the check of costs and the check of the lords, which asks Corps where a soldier's
// first equipment puts him. After that it counts the items that bring each animal, and the last
// loop over the people reads those counts.
constexpr int MOUNT = 8, CAVALRY = 3;

// A mount without a weapon that reaches far makes a rider; otherwise bow and gun decide, then the row itself.
int Corps(const Data& data, const Table::Row& person) {
    const Table &people = data["charas.txt"], &items = data["items.txt"];
    Ints equip = people.List(person, "firstEquip");
    // Place 0 of firstEquip is the weapon and place 3 the special item. A list that is too short,
    // or a number without a row, leaves the pointer null, so both are tested before they are read.
    const Table::Row* weapon = equip.empty() ? nullptr : items.Find(equip[0]);
    const Table::Row* special = equip.size() < 4 ? nullptr : items.Find(equip[3]);
    int arms = weapon ? items.Int(*weapon, "armsType") : 0;
    bool far = weapon && items.Int(*weapon, "targetReach") > 0;
    // A weapon with reach beats the mount: armsType 3 with a reach of 4 gives corps 1 even if the
    // special item brings a horse.
    if (special && !far) {
        Ints use = items.List(*special, "equipSpecial");
        const Table::Row* animal = use.size() == 2 && use[0] == 1 ? people.Find(use[1]) : nullptr;
        if (animal && (people.Int(*animal, "flag") & MOUNT)) return CAVALRY;
    }
    if (arms == 3) return 1;
    if (arms == 4) return 2;
    return people.Int(person, "defaultSoldierType");
}

}  // namespace

void CheckPeople(const Data& data, Findings& findings) {
    const Table &people = data["charas.txt"], &lords = data["lords.txt"],
                &items = data["items.txt"];
    std::map<int, std::vector<const Table::Row*>> series;
    // Rows with a negative series belong to no line of soldiers and stay out of the map.
    for (const auto& row : people.Rows())
        if (int number = people.Int(row, "series"); number >= 0) series[number].push_back(&row);
    for (const auto& [number, soldiers] : series) {
        // Starting at 0 forces the first soldier to cost at least 1. Costs must rise strictly: 2,
        // 5, 5 reports the third.
        int cost = 0;
        for (const Table::Row* soldier : soldiers) {
            if (people.Int(*soldier, "ratioValue") <= cost)
                findings.Add("person", people.Where(*soldier, "ratioValue"),
                             "must cost more than the soldier before");
            cost = people.Int(*soldier, "ratioValue");
        }
    }
    for (const auto& lord : lords.Rows()) {
        Ints used = lords.List(lord, "soldiersChara"), mix = lords.List(lord, "baseSoldiersRatio");
        // The place in both lists is the number of the corps; the shorter list ends the loop.
        for (size_t corps = 0; corps < used.size() && corps < mix.size(); ++corps) {
            if (mix[corps] > 0 && !series.contains(used[corps]))
                findings.Add("person", lords.Where(lord, "soldiersChara"),
                             "corps " + std::to_string(corps) + " has strength but no soldiers");
            // Only numbers in the map get past this line. Otherwise the [] below would insert an
            // empty series, and contains would then be true for the next lord.
            if (used[corps] < 0 || !series.contains(used[corps])) continue;
            for (const Table::Row* soldier : series[used[corps]])
                if (int real = Corps(data, *soldier); real != static_cast<int>(corps))
                    findings.Add("person", people.Where(*soldier, "firstEquip"),
                                 "fights in corps " + std::to_string(real) + ", but " +
                                     lords.Text(lord, "gname") + " uses him in corps " +
                                     std::to_string(corps));
        }
    }
    std::map<int, int> itemsOf;
    for (const auto& row : items.Rows())
        if (Ints use = items.List(row, "equipSpecial"); use.size() == 2 && use[0] == 1)
            ++itemsOf[use[1]];
    for (const auto& row : people.Rows()) {
        bool animal = people.Int(row, "type") == 3, beast = people.Int(row, "motion") >= 5;
        Ints clothes = people.List(row, "equipImages");
        if (!beast && (clothes.empty() || clothes[0] < 0))
            findings.Add("person", people.Where(row, "equipImages"),
                         "has nothing to wear in battle");
        if (beast && !animal)
            findings.Add("person", people.Where(row, "type"),
                         "moves like an animal, but only type 3 is drawn as one");
        const bool wild = people.Int(row, "series") >= 0;  // met in battle, never owned
        // An animal that no item names reads as 0 here, so none and two are both reported.
        if (animal && !wild && itemsOf[row.id] != 1)
            findings.Add(
                "person", people.Where(row),
                std::to_string(itemsOf[row.id]) + " items bring this animal in place of one");
    }
}

}  // namespace vadrin::validate
