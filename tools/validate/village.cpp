// The village map: what the game needs to find where it looks for it.
#include "tools/validate/village.h"

#include <algorithm>

#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

// Decodes the village map from its bytes and reports whatever in it would break the game.
// Village::Read turns the bytes into cells and links each cell to the building that covers it, and
// the walking and river tests rely on those links. LandsOfTheStart and Neighbours answer which
// lands are open or touch each other. CheckVillage builds one VillageChecks, which holds the map
// and runs its checks in a fixed order, because Highway fills the gates_ that Home and Steps use.
// Problems go to Findings and seldom stop the run, so one pass can report many.
constexpr int HIGHWAY = 1, HOME = 4;  // territories
constexpr int GROUND = 4, RIVER = 16;
constexpr int TREE = 4, BRIDGE = 31, HOUSE = 100, GATE = 150;

std::string Place(int x, int y) {
    return "map00.mab column " + std::to_string(x) + ", row " + std::to_string(y);
}

}  // namespace

Village Village::Read(const Data& data) {
    Village village;
    const std::string* file = data.File("map.dat", "map00.mab");
    if (!file) return village;
    size_t at = 0;
    // Reading past the end yields 0 but still moves `at` on, so no single read needs its own test:
    // a file that is cut off leaves `at` beyond its size, and the comparison after the last byte
    // catches it. Bytes are signed.
    auto byte = [&] {
        return at < file->size() ? static_cast<signed char>((*file)[at++]) : (++at, 0);
    };
    village.columns = byte();
    village.rows = byte();
    // As the bytes are signed, a stored size above 127 arrives negative and is refused here,
    // before it could size the cell array.
    if (village.columns <= 0 || village.rows <= 0) return {};
    village.cells.resize(village.columns * village.rows);
    for (Cell& cell : village.cells) {
        for (int n = byte(); n > 0; --n) {
            // The high byte keeps its sign and the low one is masked to 0..255: bytes 1 and 44
            // give 1 * 256 + 44 = 300, bytes -1 and -1 give -1. A negative model becomes model 0
            // and has no frame byte after it, so reading one there would shift all that follows.
            int high = byte(), model = high * 256 + (byte() & 255);
            cell.layers.push_back({std::max(model, 0), model < 0 ? 0 : byte()});
        }
        // Keeps the rule that layers[0] exists in every cell; At(x, y).layers[0] is used all over
        // without a test.
        if (cell.layers.empty()) cell.layers.push_back({});
    }
    // Heights and lands are not stored with their cells: each is a block of its own over the whole
    // map, so the two loops can't be merged or swapped.
    for (Cell& cell : village.cells) cell.height = byte();
    for (Cell& cell : village.cells) cell.land = byte();
    // Catches both a file that is too short and one with bytes left over.
    if (at != file->size()) return {};
    const Table& chips = data["chips.txt"];
    for (int y = 0; y < village.rows; ++y)
        for (int x = 0; x < village.columns; ++x)
            village.cells[y * village.columns + x].x = x,
                                                village.cells[y * village.columns + x].y = y;
    // A building is stored at its greatest column and row and spreads left and up from there. One
    // at column 5, row 7 with width 2 and height 3 claims columns 4 to 5 and rows 5 to 7. Going
    // row by row, the covered cells come before the building's own cell, so its claim replaces the
    // one they made for themselves.
    for (int y = 0; y < village.rows; ++y) {
        for (int x = 0; x < village.columns; ++x) {
            const Table::Row* model = chips.Find(village.At(x, y).layers[0].model);
            if (!model) continue;
            int width = chips.Int(*model, "sizeWidth"), height = chips.Int(*model, "sizeHeight");
            // Frame 1 shows the model turned, so its two sides change places.
            if (village.At(x, y).layers[0].frame == 1) std::swap(width, height);
            for (int v = 0; v < height; ++v)
                for (int u = 0; u < width; ++u)
                    if (village.Inside(x - u, y - v)) {
                        Cell& cell = village.cells[(y - v) * village.columns + x - u];
                        cell.x = x, cell.y = y;
                    }
        }
    }
    return village;
}

// Index i runs row by row over the 3 x 3 block: 0 is the upper left cell, 4 the cell itself, 5 the
// one at x + 1. Cells beyond the map keep the initial 0 and so count as river. One river layer at
// any depth is enough for 0, so water under a bridge still counts.
std::array<int, 9> Village::Banks(const Table& chips, int x, int y) const {
    std::array<int, 9> banks{};
    for (int i = 0; i < 9; ++i) {
        int nx = x + i % 3 - 1, ny = y + i / 3 - 1;
        if (!Inside(nx, ny)) continue;
        banks[i] = 1;
        for (const Layer& layer : At(nx, ny).layers)
            if (const Table::Row* row = chips.Find(layer.model);
                row && (chips.Int(*row, "flag") & RIVER))
                banks[i] = 0;
    }
    return banks;
}

bool RiverPattern::Fits(const std::array<int, 9>& banks) const {
    for (int i = 0; i < 9; ++i)
        if (around[i] >= 0 && around[i] != banks[i]) return false;
    return true;
}

// "[frame]", then three lines of three signs.
std::vector<RiverPattern> ReadRiverPatterns(const Data& data) {
    std::vector<RiverPattern> patterns;
    const std::string* text = data.File("map.dat", "river.txt");
    int row = 0;
    for (const std::string& line : tables::Split(text ? *text : "", '\n')) {
        if (line.starts_with("[")) {
            // std::stoi stops at the closing bracket, so "[12]" gives frame 12. Until its lines
            // are read, a new pattern has 0 in all nine places.
            patterns.push_back({std::stoi(line.substr(1)), {}});
            row = 0;
        } else if (!line.empty() && !patterns.empty() && row < 3) {
            for (int i = 0; i < 3; ++i) {  // each sign takes three bytes
                std::string sign = line.substr(i * 3, 3);
                // Any sign other than the two squares becomes -1, which Fits accepts against land
                // and river alike.
                patterns.back().around[row * 3 + i] = sign == "■" ? 1 : sign == "□" ? 0 : -1;
            }
            ++row;
        }
    }
    return patterns;
}

std::set<int> LandsOfTheStart(const Table& territories) {
    std::set<int> lands;
    for (const auto& row : territories.Rows())
        if (territories.Int(row, "flag") & 6) lands.insert(row.id);
    return lands;
}

// Collects the lands on the four sides of each owned cell that isn't river. Inner cells add their
// own land, so the result normally contains owned lands too and a caller must not take it for new
// ones only. The river test looks at what stands on top, so a bridge counts by its own flags.
std::set<int> Neighbours(const Village& village, const Data& data, const std::set<int>& owned) {
    std::set<int> lands;
    const Table& chips = data["chips.txt"];
    for (int y = 0; y < village.rows; ++y) {
        for (int x = 0; x < village.columns; ++x) {
            const Table::Row* model = chips.Find(village.Standing(x, y).model);
            if (!owned.contains(village.At(x, y).land) ||
                (model && (chips.Int(*model, "flag") & RIVER)))
                continue;
            for (auto [dx, dy] : SIDES)
                if (village.Inside(x + dx, y + dy)) lands.insert(village.At(x + dx, y + dy).land);
        }
    }
    return lands;
}

namespace {

// Keeps the map and the facts that one check finds for the next. The table and the findings are
// references and must outlive it.
class VillageChecks {
public:
    VillageChecks(const Data& data, Findings& findings)
        : data_(data),
          chips_(data["chips.txt"]),
          findings_(findings),
          village_(Village::Read(data)) {}

    void Run() {
        // The later checks index cells and layers directly, so nothing can run on an empty map.
        if (village_.cells.empty()) return Add("map00.mab", "missing or cut off");
        Cells();
        Highway();
        Home();
        Steps();
        Edges();
        Rivers();
    }

private:
    void Add(const std::string& where, const std::string& reason) {
        findings_.Add("village", where, reason);
    }
    int Flags(int model) const {
        const Table::Row* row = chips_.Find(model);
        return row ? chips_.Int(*row, "flag") : 0;
    }
    // An unknown model gives -1 rather than 0, since 0 is the type of a road.
    int Type(int model) const {
        const Table::Row* row = chips_.Find(model);
        return row ? chips_.Int(*row, "type") : -1;
    }

    void Cells() {
        std::map<int, int> area;
        for (int y = 0; y < village_.rows; ++y) {
            for (int x = 0; x < village_.columns; ++x) {
                const Village::Cell& cell = village_.At(x, y);
                if (!data_["territories.txt"].Has(cell.land)) Add(Place(x, y), "no such territory");
                for (size_t i = 0; i < cell.layers.size(); ++i) {
                    int model = cell.layers[i].model;
                    if (!chips_.Has(model)) Add(Place(x, y), "no model " + std::to_string(model));
                    if (i > 0 && !(Flags(model) & GROUND))
                        Add(Place(x, y), "only ground may lie below");
                    if (i > 0 && (Flags(model) & RIVER) && cell.layers[0].model != BRIDGE)
                        Add(Place(x, y), "a river may lie under a bridge alone");
                }
                // A road has the ground flag too but isn't plain ground: it needs a second layer,
                // as a building does.
                bool ground =
                    (Flags(cell.layers[0].model) & GROUND) && Type(cell.layers[0].model) != 0;
                if (!ground && cell.layers.size() < 2) Add(Place(x, y), "nothing lies below it");
                // Only the topmost layer decides, and river cells don't count, so a territory made
                // of river alone is reported below.
                if (!(Flags(cell.layers[0].model) & RIVER)) ++area[cell.land];
                // The cell belongs to a building whose own cell lies further right or down, so
                // nothing but plain ground may be stored here.
                if (cell.x != x || cell.y != y)
                    if (!ground)
                        Add(Place(x, y), "lies under a large building and must be plain ground");
            }
        }
        for (const auto& row : data_["territories.txt"].Rows())
            if (area[row.id] == 0)
                Add(data_["territories.txt"].Where(row), "has no ground on the map");
    }

    void Highway() {
        // Row by row, so gates_[0] is the upper gate. The list stays filled even if the test below
        // fails, which is why Home asks for its size again.
        for (int y = 0; y < village_.rows; ++y)
            for (int x = 0; x < village_.columns; ++x)
                if (village_.At(x, y).layers[0].model == GATE) gates_.push_back({x, y});
        if (gates_.size() != 2 || gates_[0][0] != gates_[1][0] || gates_[0][1] != 0 ||
            gates_[1][1] != village_.rows - 1)
            return Add("map00.mab", "two gates must stand at the ends of one column");
        for (int y = 0; y < village_.rows; ++y) {
            for (int x = 0; x < village_.columns; ++x) {
                const Village::Cell& cell = village_.At(x, y);
                // A gate stands on the road, so the road is its second layer.
                const Village::Layer& road =
                    cell.layers[0].model == GATE ? cell.layers[1] : cell.layers[0];
                bool highway = x == gates_[0][0];
                if (highway && (cell.land != HIGHWAY || Type(road.model) != 0))
                    Add(Place(x, y), "the highway is broken");
                if (!highway && cell.land == HIGHWAY && Type(road.model) == 0)
                    Add(Place(x, y), "a second road on the highway's land");
            }
        }
    }

    void Home() {
        // The starting values lie beyond the opposite edge, so the first home cell replaces left
        // and top. An entrance of -1 stays below any top and so reports a missing road.
        int left = village_.columns, top = village_.rows, bottom = 0, entrance = -1;
        std::map<int, int> types;
        const std::array<int, 2>* first = nullptr;
        for (int y = 0; y < village_.rows; ++y) {
            for (int x = 0; x < village_.columns; ++x) {
                int model = village_.At(x, y).layers[0].model;
                // Takes the first house in row order; the assignment also sets `first`, which from
                // then on only tells that house_ is valid.
                if (Type(model) == 1 && !first && village_.At(x, y).land == HOME)
                    first = &(house_ = {x, y});
                if (village_.At(x, y).land != HOME) continue;
                left = std::min(left, x), top = std::min(top, y), bottom = std::max(bottom, y);
                ++types[Type(model)];
                if (model == TREE) Add(Place(x, y), "trees on home land would hide the first wood");
                if (model == HOUSE) ++houses_;
                // Later rows overwrite earlier ones, so this ends as the lowest road cell with the
                // highway at its right.
                if (Type(model) == 0 && village_.Inside(x + 1, y) &&
                    village_.At(x + 1, y).land == HIGHWAY)
                    entrance = y;
            }
        }
        if (gates_.size() == 2 && gates_[0][0] <= left)
            Add("map00.mab", "the highway lies right of the home village");
        if (left < 3 || top < 1) Add("map00.mab", "home needs land at its left and above it");
        // Counts the rows below the home land: with 20 rows, a bottom of 13 leaves 6 and passes,
        // 12 leaves 7 and doesn't.
        if (village_.rows - 1 - bottom > 6)
            Add("map00.mab", "visitors have too far to walk to the home village");
        if (entrance <= top) Add("map00.mab", "no road joins home and highway below the first row");
        if (houses_ < 2) Add("map00.mab", "two small houses must stand at home");
        for (auto [type, name] :
             {std::pair{5, "field"}, {6, "workshop"}, {3, "shop"}, {2, "storehouse"}, {0, "road"}})
            if (types[type] == 0) Add("map00.mab", std::string("no ") + name + " at home");
        if (!first) return;
        // The two spots are two columns left and one row up, and two columns right and one row
        // down: a house at (10, 8) needs (8, 7) and (12, 9).
        for (int side : {-1, 1}) {
            int x = house_[0] + 2 * side, y = house_[1] + side;
            if (!village_.Inside(x, y) || !(Flags(village_.Standing(x, y).model) & GROUND))
                Add(Place(x, y), "somebody without a house will stand here: keep it free");
        }
    }

    // Whether one can step from a cell to its neighbour: neither of the two walk maps closes that side.
    bool Open(int x, int y, int side) const {
        // Asks only the walk map of what stands on this cell. For a full answer the caller must
        // ask the neighbour too, with the opposite side.
        const Village::Cell& cell = village_.At(x, y);
        const Village::Layer& layer = village_.Standing(x, y);
        const Table::Row* row = chips_.Find(layer.model);
        if (!row) return true;
        Groups maps = chips_.List3(*row, "moveMapCells");
        Lists frames = chips_.List2(*row, "moveMapFrames");
        if (maps.empty()) return true;
        // The last map serves frames that no list names.
        size_t which = maps.size() - 1;
        for (size_t i = 0; i < frames.size(); ++i)
            for (int frame : frames[i])
                if (frame == layer.frame) which = i;
        const Lists& map = maps[which];
        int line = static_cast<int>(map.size()) - 2 - (cell.y - y) + SIDES[side][1];
        if (line < 0 || line >= std::ssize(map)) return true;
        int column = static_cast<int>(map[line].size()) - 2 - (cell.x - x) + SIDES[side][0];
        // Only the value 2 closes a side; places outside the map are open.
        return column < 0 || column >= std::ssize(map[line]) || map[line][column] != 2;
    }

    void Steps() {
        std::set<int> free = LandsOfTheStart(data_["territories.txt"]);
        std::set<int> types;
        for (const auto& gate : gates_) {
            // Each gate gets a walk of its own, so both must lead to a house, a workshop and a
            // shop.
            std::set<std::array<int, 2>> seen = {gate};
            std::vector<std::array<int, 2>> queue = {gate};
            std::set<int> found;
            while (!queue.empty()) {
                auto [x, y] = queue.back();
                queue.pop_back();
                // A building counts only once the walk gets onto one of its cells; standing beside
                // it is not enough.
                found.insert(Type(village_.Standing(x, y).model));
                for (int side = 0; side < 4; ++side) {
                    int nx = x + SIDES[side][0], ny = y + SIDES[side][1];
                    // (side + 2) % 4 is the way back: side 1, right, becomes 3, left.
                    if (!village_.Inside(nx, ny) || !Open(x, y, side) ||
                        !Open(nx, ny, (side + 2) % 4))
                        continue;
                    if (!free.contains(village_.At(nx, ny).land)) {
                        Add(Place(nx, ny), "people can walk into land that nobody owns yet");
                        // Reported but not entered, so the walk doesn't spread through closed
                        // land.
                        continue;
                    }
                    if (seen.insert({nx, ny}).second) queue.push_back({nx, ny});
                }
            }
            for (auto [type, name] : {std::pair{1, "house"}, {6, "workshop"}, {3, "shop"}})
                if (!found.contains(type))
                    Add(Place(gate[0], gate[1]),
                        std::string("no way from this gate to the first ") + name);
        }
    }

    // Land that opens loses its own fences: the next one must be closed by itself.
    void Edges() {
        const std::set<int> free = LandsOfTheStart(data_["territories.txt"]);
        for (int y = 0; y < village_.rows; ++y) {
            for (int x = 0; x < village_.columns; ++x) {
                const int land = village_.At(x, y).land;
                for (int side = 0; side < 4 && !free.contains(land); ++side) {
                    const int nx = x + SIDES[side][0], ny = y + SIDES[side][1];
                    // Asks this cell alone and not the neighbour, whose fence may vanish when its
                    // land opens.
                    if (village_.Inside(nx, ny) && village_.At(nx, ny).land != land &&
                        Open(x, y, side))
                        Add(Place(x, y), "unknown land needs a fence or a river at its edge");
                }
            }
        }
    }

    void Rivers() {
        if (!data_.File("map.dat", "river.txt")) return Add("river.txt", "missing");
        std::vector<RiverPattern> patterns = ReadRiverPatterns(data_);
        for (int y = 0; y < village_.rows; ++y) {
            for (int x = 0; x < village_.columns; ++x) {
                std::array<int, 9> banks = village_.Banks(chips_, x, y);
                // Open water with river on all sides needs no picture of a bank, and cells that
                // aren't river have none.
                bool water = std::count(banks.begin(), banks.end(), 0) == 9;
                if (banks[4] == 1 || water) continue;
                auto fits = [&](const RiverPattern& pattern) { return pattern.Fits(banks); };
                if (std::none_of(patterns.begin(), patterns.end(), fits))
                    Add(Place(x, y), "no river picture has these banks");
            }
        }
    }

    const Data& data_;
    const Table& chips_;
    Findings& findings_;
    Village village_;
    std::vector<std::array<int, 2>> gates_;
    std::array<int, 2> house_{};
    int houses_ = 0;
};

}  // namespace

void CheckVillage(const Data& data, Findings& findings) { VillageChecks(data, findings).Run(); }

}  // namespace vadrin::validate
