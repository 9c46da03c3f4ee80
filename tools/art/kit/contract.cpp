/*
 * Holds drawn picture sets against tab-separated tables of what is wanted. The two contract tables
 * are read once, on first use, into lists that FillGaps and Faults share: FillGaps adds boxes for
 * numbers without an animation, and Faults knows those boxes by the start of their name and still
 * reports them. Unnamed and its helper for buildings start from the data tables instead, draw the
 * sets themselves and look up the picture behind each row.
 */
#include "contract.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

#include "lettering.h"
#include "maps.h"
#include "sets.h"

namespace art {
namespace {
// FillGaps writes this prefix, and Faults and BuildingsWithoutPicture test for it, so an animation
// whose own name began this way would count as not drawn.
constexpr char GAP[] = "not_drawn_";  // begins the names of boxes that stand in for pictures

// Splits a table into rows of exactly `columns` cells and throws on any other count. An empty last
// cell is not split off by getline, so "a, tab, b, tab" has two cells: the last column must be
// filled in every row, and a blank line throws too.
std::vector<std::vector<std::string>> Table(const std::string& name, size_t columns) {
    const std::string path = dataDir + "contract/" + name;
    std::ifstream in(path);
    if (!in) throw std::runtime_error("cannot read " + path);
    std::vector<std::vector<std::string>> rows;
    std::string line;
    std::getline(in, line);  // the names of the columns
    for (int at = 2; std::getline(in, line); at++) {
        std::vector<std::string> row;
        std::istringstream cells(line);
        for (std::string cell; std::getline(cells, cell, '\t');) row.push_back(cell);
        if (row.size() != columns)
            throw std::runtime_error(path + ": line " + std::to_string(at) + ": " +
                                     std::to_string(row.size()) + " columns");
        rows.push_back(row);
    }
    return rows;
}

std::string Text(Box b) {
    return std::to_string(b.w) + "x" + std::to_string(b.h) + "@" + std::to_string(b.ox) + "," +
           std::to_string(b.oy);
}

// All frames laid over each other.
Box Whole(const Animation& a) {
    // Edges are measured from the drawing point, where a frame's left edge is -ox. Frames 10x8@5,8
    // and 6x12@1,10 span x -5 to 5 and y -10 to 2, which gives 10x12@5,10.
    int x0 = 9999, y0 = 9999, x1 = -9999, y1 = -9999;
    for (int f = 0; f < a.Frames(); f++) {
        const Box b = a.Around(f);
        if (!b.w) continue;
        x0 = std::min(x0, -b.ox), x1 = std::max(x1, b.w - b.ox);
        y0 = std::min(y0, -b.oy), y1 = std::max(y1, b.h - b.oy);
    }
    return {x1 - x0, y1 - y0, -x0, -y0};
}

// The table gives the size of the largest frame, or of the whole.
bool Fits(const Animation& a, Box want) {
    // Width, height, ox and oy may each come from a different frame. Frames 10x8@5,8 and 6x12@1,10
    // also fit a wanted 10x12@1,8: ox from the second, oy from the first.
    int w = 0, h = 0;
    bool ox = false, oy = false;
    for (int f = 0; f < a.Frames(); f++) {
        const Box b = a.Around(f);
        if (!b.w) continue;
        w = std::max(w, b.w), h = std::max(h, b.h);
        ox |= b.ox == want.ox, oy |= b.oy == want.oy;
    }
    return (w == want.w && h == want.h && ox && oy) || want == Whole(a);
}

// Without a dash, "3" covers the files "3" and "3_x" but not "30". With one, both ends are read as
// numbers, and files whose names hold anything but digits are left out. stoi stops at the dash, so
// the whole of "0-39" gives 0.
bool Covers(const std::string& range, const std::string& file) {
    const size_t dash = range.find('-');
    if (dash == range.npos) return file == range || file.starts_with(range + "_");
    if (file.find_first_not_of("0123456789") != file.npos) return false;
    const int n = std::stoi(file);
    return n >= std::stoi(range) && n <= std::stoi(range.substr(dash + 1));
}

// Buildings, trees and ground by their key. The picture of row 108 is number 108 of the seasons' set unless the cell
// "seb", or that of a row "*" above it, names another: from 1000 on one of that set, below one of the set "chip".
std::vector<std::string> BuildingsWithoutPicture() {
    // The order is the key: number / 1000 picks the set and number % 1000 the animation. A row
    // with id 108 and no "seb" becomes 1108, number 108 of season_chip, while "45" is number 45 of
    // chip. Numbers must therefore stay within 0 to 1999.
    const SpriteSet sets[] = {DrawSet("chip"), DrawSet("season_chip")};
    std::vector<std::string> missing;
    for (const auto& file : std::filesystem::directory_iterator(dataDir + "../tables/chips")) {
        std::ifstream in(file.path());
        std::map<std::string, size_t> columns;
        std::string shared;  // the cell of the row "*"
        for (std::string line; std::getline(in, line);) {
            if (line.empty() || line[0] == '#') continue;
            std::vector<std::string> cells;
            std::istringstream row(line);
            for (std::string cell; std::getline(row, cell, '\t');) cells.push_back(cell);
            // The first line that is neither blank nor a '#' line names the columns, so their
            // order may differ from file to file.
            if (columns.empty()) {
                for (size_t i = 0; i < cells.size(); i++) columns[cells[i]] = i;
                continue;
            }
            const auto seb = columns.find("seb");
            std::string picture = seb == columns.end() ? "" : cells.at(seb->second);
            // Holds for the rows below it until the next "*" in the same file; a "*" with an empty
            // cell brings back the numbering by id.
            if (cells[0] == "*") {
                shared = picture;
                continue;
            }
            if (picture.empty()) picture = shared;
            const int number =
                picture.empty() ? 1000 + std::stoi(cells.at(columns.at("id"))) : std::stoi(picture);
            const auto& drawn = sets[number / 1000].Animations();
            const auto found = drawn.find(number % 1000);
            if (found == drawn.end() || found->second.name.starts_with(GAP))
                missing.push_back("building " + cells.at(columns.at("key")));
        }
    }
    return missing;
}
}  // namespace

const std::vector<SpriteNeed>& SpriteNeeds() {
    static const std::vector<SpriteNeed> all = [] {
        std::vector<SpriteNeed> needs;
        for (auto& r : Table("sprites.tsv", 11)) {
            auto n = [&](size_t i) { return std::stoi(r[i]); };
            // Box takes width, height, ox and oy in this order, from cells 5 to 8.
            needs.push_back({r[0], n(1), r[2], n(3), n(4), {n(5), n(6), n(7), n(8)}, r[9], r[10]});
        }
        return needs;
    }();
    return all;
}

const std::vector<ImageNeed>& ImageNeeds() {
    static const std::vector<ImageNeed> all = [] {
        std::vector<ImageNeed> needs;
        // The seventh cell is not kept, yet it must be filled, or Table would count six and throw.
        for (auto& r : Table("images.tsv", 7))
            needs.push_back({r[0], r[1], std::stoi(r[2]), std::stoi(r[3]), r[4], r[5]});
        return needs;
    }();
    return all;
}

void FillGaps(const std::string& set, SpriteSet& s) {
    for (const SpriteNeed& n : SpriteNeeds()) {
        // Numbers that already have an animation are left alone, so this has to run after the real
        // drawing.
        if (n.set != set || s.Animations().count(n.number)) continue;
        s.Start(n.number, n.box.w         ? GAP + std::to_string(n.number)
                          : n.name == "-" ? "none"
                                          : n.name);
        s.Layer();
        if (!n.box.w) {
            s.Marker(0, n.frames - 1, -1, 0, 0);
            continue;
        }
        Canvas c(n.box.w, n.box.h, 'f');
        c.Frame(0, 0, c.w, c.h, 'z');
        const Canvas label = Label(std::to_string(n.number), 'z');
        // A label larger than the box gets a negative offset, and what sticks out is clipped.
        c.Draw(label, (c.w - label.w) / 2, (c.h - label.h) / 2);
        s.Show(0, n.frames - 1, c, n.box.ox, n.box.oy);
    }
}

// `open` is added to and not reset here, so one counter can run over several sets; the caller
// gives it its first value.
std::vector<std::string> Faults(const std::string& set, const SpriteSet& s, int& open) {
    std::vector<std::string> faults;
    auto fault = [&](const std::string& need, const std::string& what) {
        faults.push_back(need + "  " + set + " " + what);
        if (need == "must") open++;
    };
    for (const SpriteNeed& n : SpriteNeeds()) {
        if (n.set != set || !n.box.w) continue;
        const std::string name = std::to_string(n.number) + " " + n.name + ": ";
        auto found = s.Animations().find(n.number);
        if (found == s.Animations().end() || found->second.name.starts_with(GAP)) {
            fault(n.need,
                  name + "not drawn (" + std::to_string(n.frames) + " frames " + Text(n.box) + ")");
            continue;
        }
        const Animation* a = &found->second;
        // An animation that is like another is judged by that one's frames and layers. Only one
        // step is followed, and at() throws if the target does not exist.
        if (a->like >= 0) a = &s.Animations().at(a->like);
        // Too few frames or layers is a fault; more than asked for passes.
        if (a->Frames() < n.frames)
            fault(n.need, name + std::to_string(a->Frames()) + " frames instead of " +
                              std::to_string(n.frames));
        if (int(a->layers.size()) < n.layers)
            fault(n.need, name + std::to_string(a->layers.size()) + " layers instead of " +
                              std::to_string(n.layers));
        // The size is checked only for animations with pictures of their own.
        if (found->second.like < 0 && !Fits(*a, n.box))
            fault(n.need, name + "the size is " + Text(Whole(*a)) + ", not " + Text(n.box));
    }
    // The other direction: a drawn number without a line in the table always counts as "must".
    for (const auto& [number, drawn] : s.Animations()) {
        const bool listed = std::ranges::any_of(
            SpriteNeeds(), [&](const SpriteNeed& n) { return n.set == set && n.number == number; });
        if (!listed)
            fault("must", std::to_string(number) + " " + drawn.name +
                              ": no line in content/art/contract/sprites.tsv; copy a similar one");
    }
    for (const ImageNeed& n : ImageNeeds()) {
        if (n.set != set || n.grid == "free" || n.grid == "none") continue;
        const std::string name = "image " + n.number + ": ";
        int count = 0;
        // One covered file is enough for the need to count as drawn, even for a range such as
        // "0-39", but each covered file must have the right size.
        for (auto& [file, c] : s.Images()) {
            if (!Covers(n.number, file)) continue;
            count++;
            if (c.w != n.w || c.h != n.h)
                fault(n.need, name + file + " is " + std::to_string(c.w) + "x" +
                                  std::to_string(c.h) + " instead of " + std::to_string(n.w) + "x" +
                                  std::to_string(n.h));
        }
        if (!count) fault(n.need, name + "not drawn");
    }
    return faults;
}

std::vector<std::string> Unnamed() {
    struct Home {
        const char *kind, *set;
        int first;  // image of number 0
    };
    constexpr Home homes[] = {{"head", "head", 0},
                              {"outfit", "body", 50},
                              {"animal", "body", 50},
                              {"portrait", "resident", 0},
                              {"crest", "flag", 0},
                              {"weapon", "equip_action.arms", 0},
                              {"headgear", "equip_action.helm", 0},
                              {"war_clothes", "equip_action.armor", 0}};
    std::vector<std::string> missing = BuildingsWithoutPicture();
    for (const Home& home : homes) {
        const SpriteSet s = DrawSet(home.set);
        std::ifstream in(dataDir + "../pictures.tsv");
        for (std::string line; std::getline(in, line);) {
            std::istringstream cells(line);
            std::string kind, word;
            int number = -1;
            // Lines that do not begin with two words and a number, such as headings, are skipped,
            // and so are negative numbers.
            if (!(cells >> kind >> word >> number) || kind != home.kind || number < 0) continue;
            // Outfit 3 is looked up as image "53" of the set "body", because its numbers start at
            // 50.
            if (!s.Images().count(std::to_string(home.first + number)))
                missing.push_back(kind + " " + word);
        }
    }
    const SpriteSet stages = DrawSet("stgobj");
    std::ifstream in(dataDir + "../tables/stageobjects.tsv");
    for (std::string line; std::getline(in, line);) {
        std::istringstream cells(line);
        int number = 0, frame = -1;
        std::string key, type;
        // Each row names one frame of animation 0, and a box of no width there means that nothing
        // is drawn. A row whose first or fourth word is not a number is passed over.
        if (cells >> number >> key >> type >> frame && frame >= 0 &&
            !stages.Animations().at(0).Around(frame).w)
            missing.push_back("stage " + key);
    }
    return missing;
}

}  // namespace art
