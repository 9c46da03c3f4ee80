/*
 * Plays a saved village on for two years with one thing changed, and prints what each change does
 * to its takings. PrintVillageWorth has TryAll make a task for each year and order; in it, Try
 * copies the saves, and Watch makes the change and counts what comes in. For the unchanged
 * village, ReckonFirst also estimates what a few new buildings would bring, from the takings per
 * shop that Watch has just collected. Tasks hand back plain text, so Print and the reading loop in
 * TryAll must agree on the fields. Results stay sums until PrintVillageWorth divides them by the
 * runs.
 */
#include "tools/playthrough/village_worth.h"

#include <unistd.h>

#include <cmath>
#include <iomanip>
#include <map>
#include <set>
#include <sstream>

#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "tools/playthrough/apart.h"
#include "tools/playthrough/chronicle.h"

namespace vadrin::playthrough {

namespace {

namespace fs = std::filesystem;

constexpr std::array YEARS{5, 8, 12};
constexpr int MONTHS = 24, WEEKS_A_MONTH = 4;
// Also the offset that keeps reckoned additions apart from changes: STOREHOUSE gets order 24 + 20
// = 44. Entries of ListChanges from index 24 on would not be tried.
constexpr int CHANGES = 24;  // or more than there are
constexpr int FLOWER_BED = 43, STOREHOUSE = 20, TEA_FIELD = 104, GREAT_WORKSHOP = 110,
              PORTERS = 113;  // models

Map& TheMap() { return *Game().map_; }
Place PlaceOf(const Building& building) { return {building.mapchip_->xi_, building.mapchip_->yi_}; }

/// One change to a village. False: there is nothing to change.
struct Change {
    std::string name;
    std::function<bool()> make;
};

template <class Test>
bool Remove(Test test) {
    // The cells are gathered first, so that the map isn't altered while ForEachCell walks it.
    std::vector<MapChip*> cells;
    TheMap().ForEachCell([&](MapChip& cell) {
        if (TheMap().CheckLot(&cell) && test(cell)) cells.push_back(&cell);
    });
    for (MapChip* cell : cells) {
        // Tested again, since an earlier Destruct may have changed a cell further down the list.
        if (cell->GetModelId() != AppData::CHIP_GROUND && test(*cell))
            TheMap().Destruct(cell, true);
    }
    return !cells.empty();
}

bool RemoveType(int type) {
    return Remove([type](const MapChip& cell) { return cell.GetModelType() == type; });
}

// The building stays on its lot. A saleItem_ of -1 is what Watch and Reckon take for closed, and
// they skip such shops.
bool Close(const ChipModel& shop) {
    const Buildings& all = TheMap().modelTable_[shop.id_];
    for (const Ptr<Building> each : all) each->saleItem_ = -1;
    return !all.IsEmpty();
}

bool CloseDoors() {
    for (int material = 0; material <= AppData::ITEM_GOLD; ++material)
        Game().save_->ints[AppData::SAVEI_POLICY_FOODS + material] = 0;
    return true;
}

// A change is known by its index here, in the results too. "As it stands" has to stay first,
// because Try and PrintVillageWorth take order 0 as the village to compare with. Needs a running
// Console, since the shops come from the game's own models.
std::vector<Change> ListChanges() {
    std::vector<Change> changes{
        {"as it stands", [] { return true; }},
        {"no roads", [] { return RemoveType(ChipModel::TYPE_ROAD); }},
        {"no ornaments", [] { return RemoveType(ChipModel::TYPE_INTERIOR); }},
        {"no sales at the door", CloseDoors},
    };
    for (const ChipModel& model : Game().chipModels_) {
        if (model.type_ == ChipModel::TYPE_SHOP)
            changes.push_back(
                {"no " + Language::LT(model.name_), [&model] { return Close(model); }});
    }
    return changes;
}

/// What came of a run. All but the name and the year are sums over `runs` of them.
struct Result {
    int year = 0, order = 0, runs = 0;
    int takings = 0, visits = 0, emptyPercent = 0;  // a month
    int price = 0, upkeep = 0;                      // of what was added
    std::string change;
};

using Takings = std::map<Place, double>;  // of each shop, a month

// Every change is played with the same seeds. The change comes after Continue, so that it is made
// to the game that is then played. Returns false before any play if there was nothing to change.
bool Watch(Console& console, const Change& change, int seed, Result& result, Takings& paid) {
    console.Continue(0);
    AppData::Randomize(seed + 1);
    if (!change.make()) return false;

    // Filled every frame but keyed by id, so a traveler who stays for weeks counts once.
    std::set<int> visitors;
    int64_t takings = 0;
    int shops = 0, empty = 0;
    for (int month = 0; month < MONTHS; ++month) {
        for (const int until = WeeksPlayed() + WEEKS_A_MONTH; WeeksPlayed() < until;) {
            console.Frame();
            console.Settle();
            for (const Ptr<Human> visitor : Game().humans_[Human::TYPE_TRAVELER])
                visitors.insert(visitor->id_);
        }
        // Read at the end of each month, because the next month replaces the figure. The same goes
        // for lastMonthProfit_ below.
        takings += TakingsLastMonth();
        for (const Ptr<Building> shop : TheMap().modelTypeTable_[ChipModel::TYPE_SHOP]) {
            if (shop->saleItem_ == -1) continue;
            ++shops;
            empty += shop->GetStockTotal() == 0;
            // Upkeep is added back to get takings instead of profit: a profit of 300 with an
            // upkeep of 50 adds 350 / 24, about 14.6. The double keeps the fraction.
            paid[PlaceOf(*shop)] +=
                (shop->lastMonthProfit_ + shop->model_->upkeep_) / double{MONTHS};
        }
    }
    result.takings = static_cast<int>(takings / MONTHS);
    result.visits = static_cast<int>(visitors.size()) / MONTHS;
    result.emptyPercent = empty * 100 / std::max(shops, 1);
    return true;
}

// ---- What the first of a kind brings

/// What a guest pays there, if the shelves are full.
double GetUsualPurchase(const Building& shop) {
    // With a purchase number of 150, a charge of 40 and a value of 100, this is 1.5 * 40 + 20 =
    // 80.
    return shop.GetPurchaseNum() / 100.0 * shop.GetCharge() +
           shop.GetSpec(ChipModel::SPEC_VALUE) / 5.0;
}

/// What the same guests would pay with the neighbors that the shops have now.
double Reckon(const Takings& paid, const Takings& usual) {
    // Scales what each shop really took by how its usual purchase has changed: 200 a month at a
    // usual 80 becomes 220 at 88. Every open shop must be in both maps, or at() throws.
    double sum = 0;
    for (const Ptr<Building> shop : TheMap().modelTypeTable_[ChipModel::TYPE_SHOP]) {
        if (shop->saleItem_ == -1) continue;
        shop->UpdateEffectValue(false);
        const Place place = PlaceOf(*shop);
        sum += paid.at(place) * GetUsualPurchase(*shop) / usual.at(place);
    }
    return sum;
}

/// In place of the ornament where it pays best, with flowers where others of its kind stood. Reckoned, because a
/// village's takings vary by more than that from run to run.
double ReckonFirst(const ChipModel& model, const Takings& paid) {
    // Places are copied out before anything is built, because Build changes the lists of buildings
    // that would be walked.
    const auto placesOf = [](const Buildings& buildings) {
        std::vector<Place> places;
        for (const Ptr<Building> each : buildings) places.push_back(PlaceOf(*each));
        return places;
    };
    const auto replace = [](Place site, int id) { TheMap().Build(id, site[0], site[1], true); };

    Takings usual;
    for (const Ptr<Building> shop : TheMap().modelTypeTable_[ChipModel::TYPE_SHOP])
        usual[PlaceOf(*shop)] = GetUsualPurchase(*shop);
    const std::vector<Place> others = placesOf(TheMap().modelTable_[model.id_]);
    for (const Place site : others) replace(site, FLOWER_BED);
    const double without = Reckon(paid, usual);
    // Starting from the village without it, the result can't fall below zero: a building that
    // helps nowhere is worth nothing.
    double best = without;
    for (const Place site : placesOf(TheMap().modelTypeTable_[ChipModel::TYPE_INTERIOR])) {
        const int ornament = TheMap().GetCell(site[0], site[1])->GetModelId();
        replace(site, model.id_);
        best = std::max(best, Reckon(paid, usual));
        // The ornament goes back before the next site is tried, so that each site is reckoned
        // alone.
        replace(site, ornament);
    }
    // Try reckons several models in a row on the same village, so this one's buildings are put
    // back.
    for (const Place site : others) replace(site, model.id_);
    return best - without;
}

// ---- All of it

void Print(std::ostream& out, const Result& r) {
    // The name comes last because it may contain spaces; TryAll reads it as the rest of the line.
    out << r.year << " " << r.order << " " << r.takings << " " << r.visits << " " << r.emptyPercent
        << " " << r.price << " " << r.upkeep << " " << r.change << "\n";
}

/// The village after one year with one change, as often as there are seeds; a line for each.
void Try(std::ostream& out, host::Options machine, int year, int order, int seeds) {
    const fs::path saves = machine.data / ("year-" + std::to_string(year));
    // The process id gives each process its own copy to play in, so the saves stay as they were
    // and runs side by side don't meet.
    machine.data /= "worth-" + std::to_string(getpid());
    machine.log = machine.data / "log.txt";
    fs::copy(saves, machine.data, fs::copy_options::recursive);
    {
        // The inner block ends the Console before its folder is removed.
        Console console(machine);
        const std::vector<Change> changes = ListChanges();
        // An order past the end of the list writes nothing, which is why CHANGES may be larger
        // than the list.
        for (int seed = 0; order < std::ssize(changes) && seed < seeds; ++seed) {
            const Change& change = changes[static_cast<size_t>(order)];
            Result r{.year = year, .order = order, .change = change.name};
            Takings paid;
            if (!Watch(console, change, seed, r, paid)) break;
            Print(out, r);
            if (order != 0) continue;
            // Kept aside because r is used again for each addition. Travelers and empty shops in
            // those lines remain those of the unchanged village.
            const int takings = r.takings;
            for (const int id : {STOREHOUSE, TEA_FIELD, PORTERS, GREAT_WORKSHOP}) {
                const ChipModel& model = *Game().chipModels_[id];
                r.order = CHANGES + id;
                r.takings = takings + static_cast<int>(std::lround(ReckonFirst(model, paid)));
                r.price = model.price_, r.upkeep = model.upkeep_;
                r.change = "the first " + Language::LT(model.name_);
                Print(out, r);
            }
        }
    }
    fs::remove_all(machine.data);
}

using Results = std::map<std::pair<int, int>, Result>;  // by year and order

Results TryAll(const host::Options& machine, int seeds) {
    std::vector<Task> tasks;
    for (const int year : YEARS) {
        for (int order = 0; order < CHANGES; ++order)
            tasks.emplace_back([&machine, year, order, seeds](std::ostream& out) {
                Try(out, machine, year, order, seeds);
            });
    }
    Results results;
    for (const std::string& text : RunApart(tasks)) {
        std::istringstream in(text);
        Result r;
        while (in >> r.year >> r.order >> r.takings >> r.visits >> r.emptyPercent >> r.price >>
                   r.upkeep &&
               std::getline(in >> std::ws, r.change)) {
            Result& sum = results[{r.year, r.order}];
            // Price and upkeep are the same in every run, so they are set, while the measured
            // figures below are summed.
            sum.change = r.change, sum.price = r.price, sum.upkeep = r.upkeep;
            ++sum.runs;
            sum.takings += r.takings;
            sum.visits += r.visits;
            sum.emptyPercent += r.emptyPercent;
        }
    }
    return results;
}

}  // namespace

void PrintVillageWorth(std::ostream& out, const host::Options& machine, int seeds) {
    const Results results = TryAll(machine, seeds);
    out << "takings, travelers: a month, over " << MONTHS << " months; empty: how often a shop is; "
        << "change: of the takings; months: until what was added has earned its price\n"
        << "year  takings change travelers empty months\n";
    for (const auto& [key, result] : results) {
        // Order 0 can't fail to apply, so with at least one seed each year has this entry.
        const Result& whole = results.at({key.first, 0});
        const int takings = result.takings / result.runs, before = whole.takings / whole.runs;
        // Going from 1000 to 1100 with an upkeep of 20 earns 80 a month, so a price of 400 is back
        // after 5 months. Changes without a price leave that column blank.
        const int earns = takings - before - result.upkeep;
        out << std::setw(4) << key.first << std::setw(9) << takings << std::setw(6)
            << (takings - before) * 100 / std::max(before, 1) << "%" << std::setw(10)
            << result.visits / result.runs << std::setw(5) << result.emptyPercent / result.runs
            << "%" << std::setw(7)
            << (result.price == 0 ? ""
                : earns <= 0      ? "never"
                                  : std::to_string(result.price / earns))
            << "  " << result.change << "\n";
    }
}

}  // namespace vadrin::playthrough
