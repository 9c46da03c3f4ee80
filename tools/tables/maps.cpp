/*
 * Turns two maps drawn in signs into what the game loads: the village into a string of bytes, the
 * world into rows of numbers. Village first reads the whole file, signs and drawings, and only
 * then writes, because slopes and fences depend on neighbouring cells. It asks the Book for the
 * numbers of chips and for their pictures on slopes, so the tables have to be read before.
 * Mistakes are noted with their line and mostly don't stop the work, so that one run shows many of
 * them.
 */
#include "tools/tables/maps.h"

#include <algorithm>
#include <array>
#include <sstream>

#include "game/village/slopes.h"

namespace vadrin::tables {

namespace {

using village::SLOPE_SHAPES;

// Used as a model number beside those from the chips table, so the two have to agree.
constexpr int FENCE = 51;

// Signs of the world. A terrain is written as its place in the list, a scenery as the number of its chip.
constexpr std::string_view TERRAINS = ".^~M=", SCENERIES = "FPACBSZVROWGHY";
// "=" is written as 4, its place in TERRAINS, and "P" as 31, the second scenery.
constexpr size_t FIRST_SCENERY = 30;

// "7" gives 7 and "c" gives 12; -1 means that the sign is no digit.
int Digit(char sign) {
    if (sign >= '0' && sign <= '9') return sign - '0';
    if (sign >= 'a' && sign <= 'z') return sign - 'a' + 10;
    return -1;
}

// One picture of a cell. In a cell's list the ground comes last, which both the fence and SetSlope
// rely on.
struct Layer {
    int model = 0, frame = 0;
};

class Village {
public:
    Village(const std::filesystem::path& file, const Book& book, Mistakes& mistakes)
        : name_(file.string()), book_(book), mistakes_(mistakes) {
        std::istringstream lines(ReadFile(file));
        std::string line, heading;
        for (int number = 1; std::getline(lines, line); ++number) {
            // Only "#" with a space after it opens a remark, so "#" can still serve as a sign in a
            // drawing.
            if (line.empty() || line.starts_with("# ")) continue;
            if (line == "signs" || line == "cells" || line == "heights" || line == "lands")
                heading = line;
            else if (heading == "signs") ReadSign(line, number);
            else drawings_[heading].push_back({number, line});
        }
    }

    // The result is one byte each for columns and rows, then all cells, then a byte of height per
    // cell, then a byte of land per cell. Cells vary in length, so they can only be read in order.
    std::string Write(const std::set<int>& free) {
        size_t rows = drawings_["cells"].size();
        size_t columns = rows == 0 ? 0 : drawings_["cells"][0].text.size();
        for (const char* heading : {"cells", "heights", "lands"}) {
            const auto& drawing = drawings_[heading];
            if (drawing.size() != rows)
                Fail(0, std::string(heading) + ": not as many rows as the cells");
            for (const Line& line : drawing)
                if (line.text.size() != columns) Fail(line.number, "not as long as the first row");
        }
        // Columns need no lower bound: empty lines are skipped in reading, so a row has at least
        // one sign.
        if (rows == 0 || rows > 100 || columns > 100) Fail(0, "between 1 and 100 cells a side");
        // From here on At reads the drawings without checking bounds, which needs all three to be
        // of one size. Bad signs stop here, too, before each cell that uses them is reported
        // again.
        if (failed_) return {};
        std::string cells, heights, lands;
        for (int y = 0; y < static_cast<int>(rows); ++y) {
            for (int x = 0; x < static_cast<int>(columns); ++x) {
                auto [low, shape] = Height(x, y);
                AddCell(cells, x, y, shape, free);
                heights += static_cast<char>(low);
                lands += static_cast<char>(Land(x, y));
            }
        }
        std::string size = {static_cast<char>(columns), static_cast<char>(rows)};
        return size + cells + heights + lands;
    }

private:
    struct Line {
        int number;
        std::string text;
    };

    void Fail(int line, const std::string& reason) {
        mistakes_.Add({name_, line, {}}, reason);
        failed_ = true;
    }

    // The first character is the sign, the rest its layers: "T pine 2, grass" gives T the layers
    // pine with frame 2 and grass with frame 0. A second line for the same sign adds to its
    // layers.
    void ReadSign(const std::string& line, int number) {
        for (const std::string& part : Split(line.substr(1), ',')) {
            std::vector<std::string> words = Words(part);
            const auto& chips = book_.GetNames().at("chips");
            auto model = words.empty() ? chips.end() : chips.find(words[0]);
            if (model == chips.end()) return Fail(number, "\"" + part + "\" is no row of chips");
            bool ok = true;
            int frame = words.size() > 1 ? ToNumber(words[1], ok) : 0;
            if (!ok) return Fail(number, "\"" + words[1] + "\" is no frame");
            signs_[line[0]].push_back({model->second, frame});
        }
    }

    // Measures the lands only, which is enough for the other drawings once Write has found them
    // equal in size.
    bool Inside(int x, int y) {
        return y >= 0 && x >= 0 && y < std::ssize(drawings_["lands"]) &&
               x < std::ssize(drawings_["lands"][0].text);
    }
    char At(const char* heading, int x, int y) { return drawings_[heading][y].text[x]; }
    int Land(int x, int y) { return Digit(At("lands", x, y)); }

    // The level of a flat cell. A slope takes, at each corner, the highest flat cell that touches it.
    std::pair<int, int> Height(int x, int y) {
        char sign = At("heights", x, y);
        if (sign != '/') {
            if (Digit(sign) < 0)
                Fail(drawings_["heights"][y].number, std::string("unknown sign ") + sign);
            // Shape -1 stands for flat ground; 0 and above is a place in SLOPE_SHAPES.
            return {Digit(sign), -1};
        }
        std::array<int, 4> corners{};
        constexpr int CORNERS[4][2] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        for (int i = 0; i < 4; ++i) {
            for (int cell = 0; cell < 4; ++cell) {
                // Goes through the four cells that meet at the corner. For cell (3, 5) and its
                // corner (4, 6) these are (4, 6), (3, 6), (4, 5) and (3, 5).
                int nx = x + CORNERS[i][0] - cell % 2, ny = y + CORNERS[i][1] - cell / 2;
                if (Inside(nx, ny) && At("heights", nx, ny) != '/')
                    corners[i] = std::max(corners[i], Digit(At("heights", nx, ny)));
            }
        }
        // Corners of 2, 2, 1, 1 give the level 1 and the shape 1, 1, 0, 0. The order of CORNERS
        // must match that of SLOPE_SHAPES, as the two are compared whole.
        int low = *std::min_element(corners.begin(), corners.end());
        for (int& corner : corners) corner -= low;
        auto shape = std::find(SLOPE_SHAPES.begin(), SLOPE_SHAPES.end(), corners);
        if (shape == SLOPE_SHAPES.end()) {
            Fail(drawings_["heights"][y].number, "no slope fits column " + std::to_string(x));
            return {low, -1};
        }
        return {low, static_cast<int>(shape - SLOPE_SHAPES.begin())};
    }

    // Only the four direct neighbours count, and the edge of the map is no border. Cells on both
    // sides of a border answer true, so next to an open land the other side still gets its fence.
    bool Border(int x, int y) {
        for (auto [dx, dy] : {std::pair{0, -1}, {1, 0}, {0, 1}, {-1, 0}})
            if (Inside(x + dx, y + dy) && Land(x + dx, y + dy) != Land(x, y)) return true;
        return false;
    }

    void AddCell(std::string& out, int x, int y, int shape, const std::set<int>& free) {
        auto sign = signs_.find(At("cells", x, y));
        if (sign == signs_.end())
            return Fail(drawings_["cells"][y].number,
                        std::string("unknown sign ") + At("cells", x, y));
        // A copy, because the fence and the slope change this cell alone, while the sign is shared
        // by all cells drawn with it.
        std::vector<Layer> layers = sign->second;
        if (Border(x, y) && !free.contains(Land(x, y))) {
            // The fence fits only on flat ground with nothing else on it. River cells stay without
            // one and raise no mistake.
            if (layers.size() == 1 && shape < 0 && !IsRiver(layers[0].model))
                layers.insert(layers.begin(), {FENCE, 0});
            else if (!IsRiver(layers[0].model))
                Fail(drawings_["cells"][y].number,
                     "column " + std::to_string(x) + " lies on the border, which needs its fence");
        }
        if (shape >= 0) SetSlope(layers, x, y, shape);
        // A count, then three bytes a layer, the model with its high byte first. A fence before a
        // ground of model 300 gives 2, 0, 51, 0, 1, 44 and the frame.
        out += static_cast<char>(layers.size());
        for (const Layer& layer : layers) {
            out += static_cast<char>(layer.model >> 8);
            out += static_cast<char>(layer.model);
            out += static_cast<char>(layer.frame);
        }
    }

    // On a slope every layer shows its picture for that shape; plain ground becomes sloping ground.
    void SetSlope(std::vector<Layer>& layers, int x, int y, int shape) {
        for (Layer& layer : layers) {
            if (&layer == &layers.back()) layer.model = book_.GetNames().at("chips").at("slope");
            std::vector<std::string> frames =
                Split(book_.Strict("chips", layer.model, "slope"), ',');
            // With the frames "4,5,-1" shape 1 shows frame 5, while shape 2 is a mistake, as is a
            // shape beyond the list. The frame given with the sign is replaced.
            if (shape < std::ssize(frames) && !frames[shape].empty() && frames[shape] != "-1")
                layer.frame = std::stoi(frames[shape]);
            else
                Fail(drawings_["cells"][y].number,
                     "what stands in column " + std::to_string(x) + " can't stand on a slope");
        }
    }

    bool IsRiver(int model) { return model == book_.GetNames().at("chips").at("river"); }

    std::string name_;
    const Book& book_;
    Mistakes& mistakes_;
    bool failed_ = false;
    std::map<char, std::vector<Layer>> signs_;
    std::map<std::string, std::vector<Line>> drawings_;
};

}  // namespace

// Gives an empty string when the signs or the sizes of the drawings were wrong; the reasons are in
// `mistakes`.
std::string VillageMap(const std::filesystem::path& file, const Book& book,
                       const std::set<int>& free, Mistakes& mistakes) {
    return Village(file, book, mistakes).Write(free);
}

// ".F=" becomes "0,30,4", and rows are joined by "&". Here any line that starts with "#" is a
// remark, unlike in the village.
WorldMap ReadWorldMap(const std::filesystem::path& file, Mistakes& mistakes) {
    WorldMap map;
    std::vector<std::string> rows;
    std::istringstream lines(ReadFile(file));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cells;
        for (char sign : line) {
            const size_t terrain = TERRAINS.find(sign), scenery = SCENERIES.find(sign);
            if (terrain != TERRAINS.npos) cells.push_back(std::to_string(terrain));
            else if (scenery != SCENERIES.npos)
                cells.push_back(std::to_string(FIRST_SCENERY + scenery));
            else {
                if (Digit(sign) < 0)
                    mistakes.Add({file.string(), number, {}}, std::string("unknown sign ") + sign);
                // Column and row count from 0, and skipped lines don't count: a castle drawn third
                // in the second row gets "2 1". If a sign stands twice, the later place wins.
                map.castles[Digit(sign)] =
                    std::to_string(cells.size()) + " " + std::to_string(rows.size());
                // The castle's cell is written as the first terrain; leaving it out would shift
                // the columns of all that follows in the row.
                cells.push_back("0");
            }
        }
        rows.push_back(Join(cells, ","));
    }
    map.text = Join(rows, "&");
    return map;
}

}  // namespace vadrin::tables
