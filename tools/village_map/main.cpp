// village_map [--assets FOLDER] SOURCE OUT.png [SEASON]: the village of a new game as a picture, with all its land,
// for whoever edits the map. SOURCE is the top folder of the project, SEASON 0 (spring) to 3.
#include <algorithm>
#include <iostream>

#include "framework/media/resource_manager.h"
#include "tools/picture_app.h"
#include "tools/validate/village.h"

namespace {

using namespace tovan::orrin;
using vadrin::validate::Data;
using vadrin::validate::SIDES;
using vadrin::validate::Table;
using vadrin::validate::Village;

// One step along x moves a cell 30 right and 15 down, one along y 30 left and 15 down; each level
// of height lifts it by 15.
constexpr int STEP_X = 30, STEP_Y = 15, LEVEL = 15, MARGIN = 60;
constexpr int ROAD = 0;  // type
// Bits of a model's "flag" column, tested with &, so one model can carry several at once.
constexpr int GROUND = 4, RIVER = 16, TILED = 256, JOINS_ROADS = 65536;

// Prepare fills the tables, the village and the picture sets from which Draw paints, so it must
// have run before Draw. Draw visits the cells from back to front, and Frame picks the variant of
// each layer from its neighbours.
class Picture final : public tools::PictureApp {
public:
    Picture(const host::Path& source, host::Path picture, const std::string& season)
        : PictureApp(std::move(picture)),
          rules_(source / "tools/tables", source / "content/pictures.tsv", mistakes_),
          seasons_("img" + season + ".inf", "seb.inf") {}

private:
    void Prepare() override {
        auto asset = [](const char* archive) {
            std::optional<host::Bytes> bytes = host::get().files->asset(archive);
            if (!bytes) throw std::runtime_error(std::string(archive) + " is missing");
            return *bytes;
        };
        seasons_.Load(asset("season_chip.dat")), chips_.Load(asset("chip.dat"));
        vadrin::validate::Files files;
        for (const char* archive : {"xls.dat", "map.dat"}) {
            host::Bytes bytes = asset(archive);
            files[archive] = vadrin::validate::ReadArchive(
                {reinterpret_cast<char*>(bytes.data()), bytes.size()});
        }
        // The village and the river patterns are both read from data_, so it has to exist first.
        data_ = std::make_unique<Data>(std::move(files), rules_, vadrin::validate::Pictures());
        village_ = Village::Read(*data_);
        patterns_ = ReadRiverPatterns(*data_);
        // The map is a diamond whose width and height both grow with columns + rows: 20 by 20
        // cells give 40 * 30 + 120 = 1320 by 40 * 15 + 120 = 720.
        host::get().window->resize((village_.columns + village_.rows) * STEP_X + 2 * MARGIN,
                                   (village_.columns + village_.rows) * STEP_Y + 2 * MARGIN);
    }
    void Draw(Graphics& g) override {
        g.FillRect(0, 0, static_cast<float>(host::get().window->width()),
                   static_cast<float>(host::get().window->height()),
                   Graphics::GetColorOfRGB(96, 170, 214));
        for (bool ground : {true, false})
            for (int line = 0; line < village_.columns + village_.rows; ++line)
                for (int y = std::max(0, line - village_.columns + 1);
                     y < std::min(village_.rows, line + 1); ++y)
                    DrawCell(g, line - y, y, ground);
    }
    void Release() override {
        seasons_.Dispose();
        chips_.Dispose();
    }

    const Table& Models() const { return (*data_)["chips.txt"]; }
    // A model without a row has no flags and so counts as neither ground nor tiled.
    int Flags(int model) const {
        const Table::Row* row = Models().Find(model);
        return row ? Models().Int(*row, "flag") : 0;
    }

    // The picture that fits the neighbours, as the game chooses it for roads, fences and rivers.
    int Frame(const Village::Layer& layer, int x, int y) const {
        int flags = Flags(layer.model);
        if (!(flags & TILED)) return layer.frame;
        if (flags & RIVER) {
            std::array<int, 9> banks = village_.Banks(Models(), x, y);
            // The first pattern that fits wins, so their order matters.
            for (const auto& pattern : patterns_)
                if (pattern.Fits(banks)) return pattern.frame;
            return 0;
        }
        // Find cannot fail here, because the TILED flag came from this same row.
        bool road = Models().Int(*Models().Find(layer.model), "type") == ROAD;
        int open = 0;
        for (int side = 0; side < 4; ++side) {
            int nx = x + SIDES[side][0], ny = y + SIDES[side][1];
            bool joined = false;
            // Beyond the edge of the map nothing joins, so that side stays open.
            if (village_.Inside(nx, ny))
                for (const Village::Layer& other : village_.At(nx, ny).layers)
                    joined = joined || other.model == layer.model ||
                             (road && (Flags(other.model) & JOINS_ROADS));
            if (!joined) open |= 1 << side;
        }
        // Sides 0 and 2 open give 1 + 4 = 5, hence frame 4; no side open would give -1 and takes
        // frame 15 instead.
        return open == 0 ? 15 : open - 1;
    }

    void DrawCell(Graphics& g, int x, int y, bool ground) {
        const Village::Cell& cell = village_.At(x, y);
        // Adding the rows keeps x - y from going negative: the leftmost cell, (0, rows - 1), lands
        // exactly on MARGIN.
        const auto left = static_cast<float>((x - y + village_.rows) * STEP_X - STEP_X + MARGIN);
        const auto top = static_cast<float>((x + y) * STEP_Y - cell.height * LEVEL + MARGIN);
        // Layers are painted from last to first, so the first ends on top; a cell without layers
        // skips the loop.
        for (size_t i = cell.layers.size(); i-- > 0;) {
            const Village::Layer& layer = cell.layers[i];
            if (((Flags(layer.model) & GROUND) != 0) != ground) continue;
            const Table::Row* row = Models().Find(layer.model);
            if (!row) continue;
            int number = Models().Int(*row, "seb");
            // Numbers from 1000 up belong to the seasonal set, less the thousands: 1012 is entry
            // 12 of seasons_.
            ResourceManager& set = number < 1000 ? chips_ : seasons_;
            if (number % 1000 >= set.seb.Length() || !set.seb[number % 1000]) continue;
            set.seb[number % 1000]->Draw(g, left, top, Frame(layer, x, y), Seb::ALL_LAYERS);
        }
    }

    // Must stay declared before rules_, whose constructor receives it.
    vadrin::tables::Mistakes mistakes_;
    vadrin::tables::Rules rules_;
    ResourceManager seasons_, chips_;
    std::unique_ptr<Data> data_;
    Village village_;
    std::vector<vadrin::validate::RiverPattern> patterns_;
};

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count), options;
    // The option is recognised only in front of the other words, and is handed on to Run.
    if (words.size() > 1 && words[0] == "--assets") {
        options = {words[0], words[1]};
        words.erase(words.begin(), words.begin() + 2);
    }
    if (words.size() < 2 || words.size() > 3) {
        std::cerr << "village_map [--assets FOLDER] SOURCE OUT.png [SEASON]\n";
        return 1;
    }
    return Picture(words[0], words[1], words.size() > 2 ? words[2] : "0")
        .Run("village_map", options);
}
