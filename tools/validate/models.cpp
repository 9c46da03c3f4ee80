// Models of the village, and the money of the start.
#include <algorithm>

#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

// Bits of the column "flag" in chips.txt, to be tested with &.
constexpr int START = 1, GROUND = 4, OFFERED = 2048, SOLID = 4096;
// What CheckMoney measures the first buildings against; it has to follow the game when the money
// there changes.
constexpr int START_MONEY = 600;

// The frame's place in a turned picture swaps width and height.
bool Turned(const Lists& rotate, int frame) {
    // The direction of the entry marked with 1 in third place is the one the sizes are given for.
    // An odd distance from it means a turned picture. With 2,0,1 and 1,1,0 the base is 2: frame 0
    // is at distance 0 and not turned, frame 1 is at -1 and turned. The test is against 0 and not
    // 1 because the remainder can be negative.
    int base = 0;
    for (const Ints& entry : rotate)
        if (entry.size() == 3 && entry[2] == 1) base = entry[0];
    for (const Ints& entry : rotate)
        if (entry.size() == 3 && entry[1] == frame) return (entry[0] - base) % 2 != 0;
    // A frame that no entry names counts as not turned.
    return false;
}

void CheckWalkMaps(const Table& chips, const Table::Row& row, Findings& findings) {
    Groups maps = chips.List3(row, "moveMapCells");
    Lists frames = chips.List2(row, "moveMapFrames");
    if (maps.empty()) return findings.Add("model", chips.Where(row, "moveMapCells"), "no walk map");
    int width = chips.Int(row, "sizeWidth"), height = chips.Int(row, "sizeHeight");
    for (size_t i = 0; i < maps.size(); ++i) {
        // -1 says that no frame is listed for this map.
        int frame = i < frames.size() && !frames[i].empty() ? frames[i][0] : -1;
        // The last map is checked even without a frame, and then against the size that isn't
        // turned.
        if (frame < 0 && i + 1 < maps.size()) continue;  // nothing uses it
        bool turned = frame >= 0 && Turned(chips.List2(row, "rotate"), frame);
        // A map has two rows and two columns more than the model. One of width 2 and height 3
        // needs 5 rows of 4 cells, and when turned 4 rows of 5.
        size_t rows = (turned ? width : height) + 2, columns = (turned ? height : width) + 2;
        bool ok = maps[i].size() == rows;
        // The number of rows alone isn't enough: one line of another length spoils the map.
        for (const Ints& line : maps[i]) ok = ok && line.size() == columns;
        if (!ok)
            findings.Add("model", chips.Where(row, "moveMapCells"),
                         "walk map " + std::to_string(i) + " isn't " + std::to_string(columns) +
                             " x " + std::to_string(rows));
    }
    // Where a model is turned, each picture needs the map of its own size.
    if (width != height && chips.List2(row, "rotate").size() > 1 && frames.size() < 2)
        findings.Add("model", chips.Where(row, "moveMapFrames"),
                     "a walk map for each turned picture");
}

// A hut's worker goes to the cell behind the anchor: the one above it when the picture looks in
// direction 1, else the one to its left. Outside of the hut he would never count as being at work.
void CheckWorkersPlace(const Table& chips, const Table::Row& row, Findings& findings) {
    constexpr int WOODCUTTERS_HUT = 111, MINERS_HUT = 112;
    // Compares addresses, which works because `row` comes from the rows of this same table and
    // Find points into them.
    if (&row != chips.Find(WOODCUTTERS_HUT) && &row != chips.Find(MINERS_HUT)) return;
    const Lists rotate = chips.List2(row, "rotate");
    // A hut without entries is treated as having one picture, with direction 0 and frame 0.
    for (const Ints& entry : rotate.empty() ? Lists{{0, 0}} : rotate) {
        if (entry.size() < 2) continue;
        // Direction 1 asks for depth along the height, the others along the width, and a turned
        // picture swaps the two. With 2,0,1 and 1,1,0 both pictures end at the width: the first
        // isn't in direction 1, the second is but is turned.
        const bool alongHeight = (entry[0] == 1) != Turned(rotate, entry[1]);
        if (chips.Int(row, alongHeight ? "sizeHeight" : "sizeWidth") < 2)
            findings.Add("model", chips.Where(row, "rotate"),
                         "picture " + std::to_string(entry[1]) + " puts the worker beside his hut");
    }
}

// Where the ground shows around a thing, a step costs what the dearer of the two does.
void CheckStepCosts(const Table& chips, const Table::Row& row, Findings& findings) {
    constexpr int ROAD = 0;
    // Without these frames no ground shows around the thing, and the rule has nothing to compare.
    if (chips.List(row, "spaceFrames").empty()) return;
    if (chips.Int(row, "flag") & GROUND)
        return findings.Add("model", chips.Where(row, "spaceFrames"), "ground fills its cell");
    if (chips.Int(row, "type") != ROAD) return;
    for (int id : chips.List(row, "buildGrounds")) {
        const Table::Row* under = chips.Find(id);
        // Equal costs are fine; only ground that is dearer than the road makes the step dearer.
        // Ids that aren't in the table are passed over.
        if (under && chips.Int(*under, "cost1") > chips.Int(row, "cost1"))
            findings.Add("model", chips.Where(*under, "cost1"),
                         "slows down the way that is built over it");
    }
}

// Whoever pays gets something: plans that are known already say nothing new, and plans of things of which the village
// may have a number bring as many as when they are won.
void CheckPlansForSale(const Table& chips, const Table& items, const Table::Row& row,
                       Findings& findings) {
    constexpr int FOR_SALE = 8, LIMITED = 128, PLANS = 11;
    if (!(items.Int(row, "flag") & FOR_SALE)) return;
    const Lists bought = items.List2(row, "purchaseScript"), won = items.List2(row, "execsScript");
    for (const Ints& line : bought) {
        // Only lines that begin with 11 and name a model that exists matter here. The size is
        // tested first, since the rest reads line[1].
        if (line.size() < 2 || line[0] != PLANS || !chips.Has(line[1])) continue;
        const Table::Row* model = chips.Find(line[1]);
        const Ints stock = items.List(row, "purchaseData");
        // Without the flag LIMITED the stock must begin with exactly 1; an empty stock is reported
        // as well.
        if (!(chips.Int(*model, "flag") & LIMITED) && (stock.empty() || stock[0] != 1))
            findings.Add("model", items.Where(row, "purchaseData"),
                         "a second one would bring nothing: there must be 1 for sale");
        // The whole scripts are compared, so any difference counts, also one outside of this line.
        // An item that is never won has an empty script and passes.
        if (!won.empty() && won != bought)
            findings.Add("model", items.Where(row, "purchaseScript"),
                         "brings more as a prize, or less");
    }
}

void CheckShops(const Table& chips, const Table& items, Findings& findings) {
    constexpr int SHOP = 3;
    // Collected from all items before any shop is judged, because a shop may be named by any row.
    std::set<int> selling;
    for (const auto& item : items.Rows()) {
        for (int shop : items.List(item, "saleFacility")) selling.insert(shop);
    }
    for (const auto& row : chips.Rows()) {
        if (chips.Int(row, "type") == SHOP && !selling.contains(row.id))
            findings.Add("model", chips.Where(row), "a shop that sells nothing");
    }
}

}  // namespace

void CheckModels(const Data& data, Findings& findings) {
    const Table &chips = data["chips.txt"], &items = data["items.txt"];
    for (const auto& row : chips.Rows()) {
        CheckWalkMaps(chips, row, findings);
        CheckStepCosts(chips, row, findings);
        CheckWorkersPlace(chips, row, findings);
        int flags = chips.Int(row, "flag");
        int size = chips.Int(row, "sizeWidth") * chips.Int(row, "sizeHeight");
        // The limit is shared by all cells of the model. With 2 x 2 cells a cost2 of 793 passes,
        // as 794 * 4 is 3176, and 794 is too high, as 795 * 4 is 3180.
        if ((chips.Int(row, "cost2") + 1) * size > 3176)
            findings.Add("model", chips.Where(row, "cost2"), "too high for this size");
        if (Ints slope = chips.List(row, "slope");
            !slope.empty() && chips.Int(row, "type") != 9 && !(flags & GROUND))
            findings.Add("model", chips.Where(row, "slope"),
                         "only rocks and ground have frames for slopes");
        // Compared as a whole, so the same two entries in the other order are reported too.
        if (chips.Int(row, "type") == 3 &&
            chips.List2(row, "rotate") != Lists{{2, 0, 1}, {1, 1, 0}})
            findings.Add("model", chips.Where(row, "rotate"),
                         "what is bought rises at the door only with 2 0 1, 1 1 0");
        if (chips.Int(row, "upkeep") > 0 && chips.Int(row, "removal") > 0)
            findings.Add("model", chips.Where(row, "removal"),
                         "whoever is in debt can't pay to be rid of its upkeep: must be 0");
        // What follows asks whether the player can build it, which matters only for models that
        // are offered.
        if (!(flags & OFFERED)) continue;
        bool ground = false, river = false;
        for (int id : chips.List(row, "buildGrounds")) {
            const Table::Row* under = chips.Find(id);
            // One fitting ground among those listed is enough, and so is one with the bit 16 for
            // rivers.
            ground = ground || (under && (chips.Int(*under, "flag") & GROUND));
            river = river || (under && (chips.Int(*under, "flag") & 16));
        }
        if (!ground && !river && (flags & SOLID))
            findings.Add("model", chips.Where(row, "buildGrounds"),
                         "there is no ground to build it on");
    }
    // Stands outside of the loop because it goes through both tables itself.
    CheckShops(chips, items, findings);
    for (const auto& row : items.Rows()) {
        // A script with a timing above 0 would hand over the building by itself, so for category 8
        // it must be empty then.
        if (items.Int(row, "category") == 8 && items.Int(row, "timing") > 0 &&
            !items.Text(row, "execsScript").empty())
            findings.Add("model", items.Where(row, "execsScript"),
                         "gives the building away before anybody has paid for it");
        if (items.Int(row, "category") == 8) CheckPlansForSale(chips, items, row, findings);
        // From here on only goods, which are category 7.
        if (items.Int(row, "category") != 7) continue;
        bool sold = false;
        // Has must come first, since Find gives null for an unknown id. A shop counts only if it
        // is offered; one that is merely named doesn't help.
        for (int id : items.List(row, "saleFacility"))
            sold = sold || (chips.Has(id) && chips.Int(*chips.Find(id), "type") == 3 &&
                            (chips.Int(*chips.Find(id), "flag") & OFFERED));
        if (!sold)
            findings.Add("model", items.Where(row, "saleFacility"),
                         "no shop that can be built sells it");
        // A worker makes whatever the shops around lack, and a save keeps it only if it is listed.
        const Ints makers = items.List(row, "productFacility");
        // Each workshop that is missing from the list gives a finding of its own.
        for (const auto& model : chips.Rows())
            if (chips.Int(model, "type") == 6 &&
                std::ranges::count(makers, chips.Int(model, "id")) == 0)
                findings.Add("model", items.Where(row, "productFacility"),
                             "every workshop makes it, also " + chips.Text(model, "name"));
        // The first number of each entry is the kind of material, and 0, 1 and 2 are allowed:
        // "2,5" passes and "3,5" doesn't.
        for (const Ints& material : items.List2(row, "productMaterial"))
            if (!material.empty() && material[0] > 2)
                findings.Add("model", items.Where(row, "productMaterial"),
                             "goods take food, wood and ore alone");
    }
}

void CheckMoney(const Data& data, Findings& findings) {
    const Table& chips = data["chips.txt"];
    int sum = 0;
    for (int type :
         {1, 5, 6, 3}) {  // house, field, workshop, shop: the cheapest that can be built at once
        // -1 means that none has been found yet; 0 can't say that, because it is a possible price.
        int cheapest = -1;
        for (const auto& row : chips.Rows())
            if (chips.Int(row, "type") == type && (chips.Int(row, "flag") & START) &&
                (cheapest < 0 || chips.Int(row, "price") < cheapest))
                cheapest = chips.Int(row, "price");
        if (cheapest < 0)
            findings.Add("money", "chips.txt",
                         "nothing of type " + std::to_string(type) + " can be built at the start");
        // A type without any building has been reported above and adds 0 here, not -1.
        sum += std::max(cheapest, 0);
    }
    // A sum of exactly 600 is still enough.
    if (sum > START_MONEY)
        findings.Add("money", "chips.txt",
                     "house, field, workshop and shop cost " + std::to_string(sum) +
                         "; the game starts with " + std::to_string(START_MONEY));
}

}  // namespace vadrin::validate
