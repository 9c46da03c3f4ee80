#include "tools/playthrough/village_worth.h"

#include <unistd.h>

#include <iomanip>
#include <map>
#include <set>
#include <sstream>

#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "tools/playthrough/apart.h"
#include "tools/playthrough/builder.h"
#include "tools/playthrough/chronicle.h"

namespace vadrin::playthrough {

namespace {

namespace fs = std::filesystem;

constexpr std::array YEARS{5, 8, 12};
constexpr int MONTHS = 24, WEEKS_A_MONTH = 4;
constexpr int STOREHOUSE = 20, GREAT_WORKSHOP = 110, PORTERS = 113;  // models

Map& TheMap() { return *Game().map_; }

/// One change to a village. False: there is nothing to change.
struct Change {
    std::string name;
    std::function<bool()> make;
    int model = -1;  // of what is added
};

template <class Test>
bool Remove(Test test) {
    std::vector<MapChip*> cells;
    TheMap().ForEachCell([&](MapChip& cell) {
        if (TheMap().CheckLot(&cell) && test(cell)) cells.push_back(&cell);
    });
    for (MapChip* cell : cells) {
        if (cell->GetModelId() != AppData::CHIP_GROUND && test(*cell))
            TheMap().Destruct(cell, true);
    }
    return !cells.empty();
}

bool RemoveType(int type) {
    return Remove([type](const MapChip& cell) { return cell.GetModelType() == type; });
}

/// In place of the ornament whose neighbors would gain most from it.
bool Add(const ChipModel& model) {
    Ptr<Building> best;
    int most = 0;
    for (const Ptr<Building> ornament : TheMap().modelTypeTable_[ChipModel::TYPE_INTERIOR]) {
        const CellRect site = ornament->GetFootprint();
        const int gain = GainAround(model, site) - GainAround(*ornament->model_, site);
        if (gain > most) best = ornament, most = gain;
    }
    if (!best) return false;
    TheMap().Build(model.id_, best->mapchip_->xi_, best->mapchip_->yi_, true);
    return true;
}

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

std::vector<Change> ListChanges() {
    std::vector<Change> changes{
        {"as it stands", [] { return true; }},
        {"no roads", [] { return RemoveType(ChipModel::TYPE_ROAD); }},
        {"no ornaments", [] { return RemoveType(ChipModel::TYPE_INTERIOR); }},
        {"no sales at the door", CloseDoors},
    };
    for (const int id : {STOREHOUSE, PORTERS, GREAT_WORKSHOP}) {
        const ChipModel& model = *Game().chipModels_[id];
        changes.push_back(
            {"one more " + Language::LT(model.name_), [&model] { return Add(model); }, id});
    }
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

bool Watch(Console& console, const Change& change, int seed, Result& result) {
    console.Continue(0);
    AppData::Randomize(seed + 1);
    if (change.model != -1) {
        const ChipModel& model = *Game().chipModels_[change.model];
        result.price = model.price_, result.upkeep = model.upkeep_;
    }
    if (!change.make()) return false;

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
        takings += TakingsLastMonth();
        for (const Ptr<Building> shop : TheMap().modelTypeTable_[ChipModel::TYPE_SHOP]) {
            if (shop->saleItem_ == -1) continue;
            ++shops;
            empty += shop->GetStockTotal() == 0;
        }
    }
    result.takings = static_cast<int>(takings / MONTHS);
    result.visits = static_cast<int>(visitors.size()) / MONTHS;
    result.emptyPercent = empty * 100 / std::max(shops, 1);
    return true;
}

/// The village after one year with one change, as often as there are seeds; a line for each.
void Try(std::ostream& out, host::Options machine, int year, size_t order, int seeds) {
    const fs::path saves = machine.data / ("year-" + std::to_string(year));
    machine.data /= "worth-" + std::to_string(getpid());
    machine.log = machine.data / "log.txt";
    fs::copy(saves, machine.data, fs::copy_options::recursive);
    {
        Console console(machine);
        const std::vector<Change> changes = ListChanges();
        for (int seed = 0; order < changes.size() && seed < seeds; ++seed) {
            const Change& change = changes[order];
            Result r;
            if (!Watch(console, change, seed, r)) break;
            out << year << " " << order << " " << r.takings << " " << r.visits << " "
                << r.emptyPercent << " " << r.price << " " << r.upkeep << " " << change.name
                << "\n";
        }
    }
    fs::remove_all(machine.data);
}

using Results = std::map<std::pair<int, int>, Result>;  // by year and order

Results TryAll(const host::Options& machine, int seeds) {
    constexpr size_t CHANGES = 24;  // or more than there are
    std::vector<Task> tasks;
    for (const int year : YEARS) {
        for (size_t order = 0; order < CHANGES; ++order)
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
        const Result& whole = results.at({key.first, 0});
        const int takings = result.takings / result.runs, before = whole.takings / whole.runs;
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
