// The icon sheet. Things and skills stand at the numbers of their tables, under their names there.
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "../kit/maps.h"
#include "../kit/sets.h"
#include "../things/icons.h"
#include "../things/ui.h"

namespace art {
namespace {
// Collects numbers and keys from a fixed list and from tables on disk, and draws the picture for
// each key into one sheet, a frame for each cell. Skills start at 34 and items at 100, so a
// skill's row number must stay below 66 and an item's below 200; the last icon, 300, is the coin.
// The same list serves to report keys that have no picture.
constexpr int COLUMNS = 32, COUNT = 301, SKILLS = 34, ITEMS = 100;

struct Named {
    int number;
    std::string key;
};

// Numbers and keys: the first two columns of a table. Icons from `first` up to `end` are for its rows.
void ReadKeys(const std::filesystem::path& file, int first, int end, std::vector<Named>& all) {
    // A file that can't be opened gives no rows. Lines that don't begin with a number and a key,
    // such as headings, are skipped.
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        std::istringstream cells(line);
        Named n{};
        if (!(cells >> n.number >> n.key)) continue;
        if (first + n.number >= end)
            throw std::runtime_error(file.string() + ": no room for the icon of " + n.key);
        all.push_back({first + n.number, n.key});
    }
}

std::vector<Named> Icons() {
    std::vector<Named> all{{0, "hammer"},     {1, "scroll"}, {2, "people"},      {3, "flask"},
                           {4, "purse"},      {5, "system"}, {6, "spears"},      {25, "sword"},
                           {26, "spear"},     {27, "bow"},   {28, "gun"},        {29, "hammer"},
                           {30, "red_laces"}, {33, "deed"},  {COUNT - 1, "coin"}};
    const std::filesystem::path tables = dataDir + "../tables";
    ReadKeys(tables / "skills.tsv", SKILLS, ITEMS, all);
    // All files of items share one range of numbers, and a directory is read in no fixed order; so
    // a number must not occur twice among them.
    if (std::filesystem::exists(tables / "items"))
        for (auto& file : std::filesystem::directory_iterator(tables / "items"))
            ReadKeys(file.path(), ITEMS, COUNT - 1, all);
    return all;
}

const SetPart ICONS{
    "com", [](SpriteSet& s) {
        // Ten rows of 32 cells hold 320 icons, enough for 301. The last one lies in column 12 of
        // row 9, at 168, 126.
        Canvas sheet(COLUMNS * 14, 140);
        // Numbers without a row, or whose key has no picture, keep this one.
        std::vector<Canvas> pictures(COUNT, ItemIcon("unknown"));
        for (const Named& n : Icons())
            if (HasItemIcon(n.key)) pictures[size_t(n.number)] = ItemIcon(n.key);
        s.Start(20, "ICON"), s.Layer(), s.Marker(0, COUNT - 1, -1, 0, 0), s.Layer();
        for (int f = 0; f < COUNT; f++) {
            const int u = f % COLUMNS * 14, v = f / COLUMNS * 14;
            sheet.Draw(pictures[size_t(f)], u, v), s.Part(f, f, 1, u, v, {14, 14, 0, 0});
        }
        s.Image(1, sheet);
    }};
}  // namespace

std::vector<std::string> MissingIcons() {
    std::vector<std::string> missing;
    for (const Named& n : Icons())
        if (!HasItemIcon(n.key)) missing.push_back(n.key);
    return missing;
}

}  // namespace art
