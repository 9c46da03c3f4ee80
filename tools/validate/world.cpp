// The world map: its passes are the order of the campaign.
#include "tools/validate/world.h"

#include "tools/validate/checks.h"
#include "tools/validate/village.h"

namespace vadrin::validate {

namespace {
// Works out where lords stand on the world map, which castles can be reached from those already
// conquered and where roads run between them, and reports campaigns that can't be played through.
// CellOf gives the places, and Reach and Roads search the map from them. CheckWorld first tests
// the shape of the map and each lord's place, then conquers in rounds from lord 0 until nothing
// new is found. Last, CheckBandsOffRoads goes through the possible sets of conquests, because the
// roads depend on them.
constexpr int DAIMYO = 1, ANIMALS = 2, BAND = 4, FINAL = 5;
constexpr size_t LARGEST = 40;

using Cell = std::pair<int, int>;

std::map<Cell, int> Castles(const Table& lords) {
    std::map<Cell, int> castles;
    for (const auto& lord : lords.Rows())
        if (lords.Int(lord, "type") == DAIMYO) castles[CellOf(lords, lord)] = lord.id;
    return castles;
}

// A road that is laid while a band stands on it ends there. The castles may fall in any order.
void CheckBandsOffRoads(const Table& lords, const World& world, Findings& findings) {
    std::set<Cell> roads;
    std::set<std::set<int>> seen;
    std::vector<std::set<int>> open{{0}};
    while (!open.empty()) {
        // A copy, since pop_back destroys the element.
        const std::set<int> conquered = open.back();
        open.pop_back();
        // Roads are gathered over all sets, so a cell counts if any course of the campaign lays a
        // road there.
        roads.merge(world.Roads(lords, conquered));
        for (int next : world.Reach(lords, conquered)) {
            std::set<int> more = conquered;
            more.insert(next);
            // Castles 1 and 2 taken in either order give the same set {0, 1, 2}, which is followed
            // only once. The start needs no entry, as sets only grow.
            if (seen.insert(more).second) open.push_back(more);
        }
    }
    for (const auto& lord : lords.Rows())
        if (lords.Int(lord, "type") != DAIMYO && roads.contains(CellOf(lords, lord)))
            findings.Add("world", lords.Where(lord, "appear"), "stands on a road");
}

}  // namespace

World World::Read(const Data& data) {
    World world;
    if (const std::string* text = data.File("xls.dat", "world.txt")) ReadLists(*text, world.cells);
    return world;
}

std::pair<int, int> CellOf(const Table& lords, const Table::Row& lord) {
    Ints own = lords.List(lord, "firstPosition"), appear = lords.List(lord, "appear");
    // A position of its own wins. Otherwise `appear` names another lord and an offset from him:
    // {3, 1, 0} with lord 3 at (10, 4) gives (11, 4).
    if (own.size() == 2) return {own[0], own[1]};
    // The other lord must have a smaller id, so the recursion always goes down and ends even if
    // two lords name each other. (-1, -1) means no place.
    if (appear.size() != 3 || appear[0] >= lord.id || !lords.Has(appear[0])) return {-1, -1};
    auto [x, y] = CellOf(lords, *lords.Find(appear[0]));
    return {x + appear[1], y + appear[2]};
}

// Floods the passable cells from all conquered castles at once. A castle stops the flood: an
// unconquered one is found but not crossed, and a conquered one is a start already. Every id in
// `conquered` must be in the table.
std::set<int> World::Reach(const Table& lords, const std::set<int>& conquered) const {
    const std::map<Cell, int> castles = Castles(lords);
    std::set<int> found;
    std::set<std::pair<int, int>> seen;
    std::vector<std::pair<int, int>> queue;
    for (int id : conquered) queue.push_back(CellOf(lords, *lords.Find(id)));
    while (!queue.empty()) {
        auto [x, y] = queue.back();
        queue.pop_back();
        for (auto [dx, dy] : SIDES) {
            std::pair<int, int> next = {x + dx, y + dy};
            if (!Passable(next.first, next.second) || !seen.insert(next).second) continue;
            auto castle = castles.find(next);
            if (castle == castles.end()) queue.push_back(next);
            else if (!conquered.contains(castle->second)) found.insert(castle->second);
        }
    }
    return found;
}

// From each castle in turn to all that it meets, by the shortest way over cells that have no road yet.
std::set<Cell> World::Roads(const Table& lords, const std::set<int>& conquered) const {
    const std::map<Cell, int> castles = Castles(lords);
    std::set<Cell> roads;
    for (int id : conquered) {
        const Cell start = CellOf(lords, *lords.Find(id));
        // Holds for each cell the one it was reached from, and also marks it as visited.
        std::map<Cell, Cell> from{{start, start}};
        std::vector<Cell> queue{start}, gates;
        // The queue grows during the loop, so it is walked by index and `at` is a copy; push_back
        // may move the elements. First in, first out makes the ways the shortest.
        for (size_t i = 0; i < queue.size(); ++i) {
            const Cell at = queue[i];
            for (auto [dx, dy] : SIDES) {
                const Cell next{at.first + dx, at.second + dy};
                if (!Passable(next.first, next.second) || roads.contains(next)) continue;
                if (!from.emplace(next, at).second) continue;
                // Remembers the cell in front of the castle, so castles themselves never become
                // road.
                if (castles.contains(next)) gates.push_back(at);
                else queue.push_back(next);
            }
        }
        // Walks back to the start, which isn't marked; castles side by side get no road. Marking
        // waits until the search is over, so only the castles that come later must go around these
        // roads.
        for (Cell at : gates)
            for (; at != start; at = from[at]) roads.insert(at);
    }
    return roads;
}

void CheckWorld(const Data& data, Findings& findings) {
    const Table& lords = data["lords.txt"];
    World world = World::Read(data);
    // Stops at once, because the size test below takes the first row's length for all.
    for (const Ints& row : world.cells)
        if (row.size() != world.cells[0].size())
            return findings.Add("world", "world.txt", "rows of unequal length");
    if (world.cells.size() > LARGEST || (!world.cells.empty() && world.cells[0].size() > LARGEST))
        findings.Add("world", "world.txt", "larger than 40 x 40: no room for the sea around it");
    std::map<std::pair<int, int>, const Table::Row*> places;
    std::set<int> daimyo;
    for (const auto& lord : lords.Rows()) {
        int type = lords.Int(lord, "type");
        if (type == DAIMYO) daimyo.insert(lord.id);
        if (type == 0) continue;
        auto [x, y] = CellOf(lords, lord);
        // Passable must be asked first: `cells` is indexed only for places that it accepts.
        if (!world.Passable(x, y) || world.cells[y][x] != 0) {
            findings.Add("world", lords.Where(lord), "doesn't stand on grass");
            continue;
        }
        // The first lord keeps the cell, and each later one there is reported with his name.
        auto [other, free] = places.emplace(std::pair{x, y}, &lord);
        if (!free)
            findings.Add("world", lords.Where(lord),
                         "stands on the cell of " + lords.Text(*other->second, "name"));
        if (type == ANIMALS || type == BAND)
            for (auto [dx, dy] : {std::pair{0, 1}, {0, 2}, {1, 0}, {2, 0}})
                if (!world.Passable(x + dx, y + dy) || world.cells[y + dy][x + dx] != 0)
                    findings.Add("world", lords.Where(lord),
                                 "needs two free cells below and two at the right");
        Ints near = lords.List(lord, "appear");
        // The offsets must add up to one step: (1, 0) passes, (1, 1) gives 2 and is diagonal.
        if (type == FINAL && near.size() == 3 && std::abs(near[1]) + std::abs(near[2]) != 1)
            findings.Add("world", lords.Where(lord, "appear"), "must stand right beside a castle");
        if (type == ANIMALS) {
            Lists win = lords.List2(lord, "winScript");
            if (win.size() != 1 || (win[0][0] != 9 && win[0][0] != 15))
                findings.Add("world", lords.Where(lord, "winScript"),
                             "one line that frees the animal");
        }
    }
    std::set<int> conquered = {0};
    std::set<int> found = world.Reach(lords, conquered);
    if (found.empty() || found.size() > 2)
        findings.Add("world", "world.txt",
                     std::to_string(found.size()) + " rivals are known at the start");
    // Whole rounds are enough here, unlike for the roads: more conquests never close a way. Reach
    // leaves out what is conquered, so each round adds a castle and the loop ends.
    while (!found.empty()) {
        conquered.insert(found.begin(), found.end());
        found = world.Reach(lords, conquered);
    }
    for (int id : daimyo)
        if (!conquered.contains(id))
            findings.Add("world", lords.Where(*lords.Find(id)), "no way leads to this castle");
    CheckBandsOffRoads(lords, world, findings);
}

}  // namespace vadrin::validate
