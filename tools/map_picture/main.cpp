// map_picture [--assets FOLDER] SOURCE OUT.png [SEASON | world | stages]: the village of a new game with all its land,
// the world with every lord on it, or the battle fields, for whoever edits them. SOURCE is the top folder of the
// project, SEASON 0 (spring) to 3.
#include <algorithm>
#include <iostream>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "tools/picture_app.h"
#include "tools/validate/village.h"
#include "tools/validate/world.h"

namespace {

using namespace tovan::orrin;
using vadrin::validate::Data;
using vadrin::validate::SIDES;
using vadrin::validate::Table;
using vadrin::validate::Village;
using vadrin::validate::World;

// A missing archive throws here, and main turns that into a message and exit code 1.
host::Bytes Asset(const char* archive) {
    std::optional<host::Bytes> bytes = host::get().files->asset(archive);
    if (!bytes) throw std::runtime_error(std::string(archive) + " is missing");
    return *bytes;
}

// Holds the checked tables that the pictures are drawn from. The rules are read on construction,
// but `data_` stays null until the derived class calls LoadData in its Prepare.
class DataPicture : public tools::PictureApp {
protected:
    DataPicture(const host::Path& source, host::Path picture)
        : PictureApp(std::move(picture)),
          rules_(source / "tools/tables", source / "content/pictures.tsv", mistakes_) {}

    void LoadData() {
        vadrin::validate::Files files;
        for (const char* archive : {"xls.dat", "map.dat"}) {
            host::Bytes bytes = Asset(archive);
            files[archive] = vadrin::validate::ReadArchive(
                {reinterpret_cast<char*>(bytes.data()), bytes.size()});
        }
        data_ = std::make_unique<Data>(std::move(files), rules_, vadrin::validate::Pictures());
    }

    std::unique_ptr<Data> data_;

private:
    // Has to stand before `rules_`: members are built in the order of their declaration, and the
    // constructor of `rules_` is given this one.
    vadrin::tables::Mistakes mistakes_;
    vadrin::tables::Rules rules_;
};

// A map in the game's slanting view: columns run to the lower right, rows to the lower left.
class MapPicture : public DataPicture {
protected:
    // The steps are half the width and height of a cell's diamond: one column further is stepX to
    // the right and stepY down, one row further stepX to the left and stepY down.
    MapPicture(const host::Path& source, host::Path picture, int stepX, int stepY)
        : DataPicture(source, std::move(picture)), stepX_(stepX), stepY_(stepY) {}

    void Prepare() override {
        LoadData();
        // Load sets `columns_` and `rows_`, so it must run before the size is worked out, and
        // after LoadData because it reads `data_`. With steps 30 and 15, 40 columns and 30 rows
        // give 70 * 30 + 120 = 2220 by 70 * 15 + 120 = 1170 pixels before the zoom.
        Load();
        const int cells = columns_ + rows_;
        host::get().window->resize(zoom_ * (cells * stepX_ + 2 * MARGIN),
                                   zoom_ * (cells * stepY_ + 2 * MARGIN));
    }
    void Draw(Graphics& g) override {
        g.FillRect(0, 0, static_cast<float>(host::get().window->width()),
                   static_cast<float>(host::get().window->height()),
                   Graphics::GetColorOfRGB(80, 162, 205));
        // A pass covers the whole map before the next begins, so the ground of a nearer cell can't
        // cover what stands on a cell behind it.
        for (int pass = 0; pass < passes_; ++pass) {
            for (int line = 0; line < columns_ + rows_; ++line) {  // from the back to the front
                for (int y = std::max(0, line - columns_ + 1); y < std::min(rows_, line + 1); ++y) {
                    int x = line - y;
                    // Adding `rows_ - 1` puts the leftmost cell, column 0 of the last row, exactly
                    // at the margin instead of at a negative place.
                    DrawCell(g, x, y, static_cast<float>((x - y + rows_ - 1) * stepX_ + MARGIN),
                             static_cast<float>((x + y) * stepY_ + MARGIN), pass);
                }
            }
        }
    }

    virtual void Load() = 0;  // pictures, `columns_` and `rows_`
    virtual void DrawCell(Graphics& g, int x, int y, float left, float top, int pass) = 0;

    static constexpr int MARGIN = 60;
    int columns_ = 0, rows_ = 0, passes_ = 2;

private:
    const int stepX_, stepY_;
};

// Draws the village in two passes, ground first. The season only chooses the picture list, such as
// img2.inf for season 2; the animations are the same.
class VillagePicture final : public MapPicture {
public:
    VillagePicture(const host::Path& source, host::Path picture, const std::string& season)
        : MapPicture(source, std::move(picture), 30, 15),
          seasons_("img" + season + ".inf", "seb.inf") {}

private:
    static constexpr int LEVEL = 15;  // pixels
    static constexpr int ROAD = 0;    // type
    // Bits of a model's `flag` column, to be tested with &, unlike ROAD, which is a value of the
    // `type` column.
    static constexpr int GROUND = 4, RIVER = 16, TILED = 256, JOINS_ROADS = 65536;

    void Load() override {
        seasons_.Load(Asset("season_chip.dat")), chips_.Load(Asset("chip.dat"));
        village_ = Village::Read(*data_);
        patterns_ = ReadRiverPatterns(*data_);
        columns_ = village_.columns, rows_ = village_.rows;
    }
    void Release() override { seasons_.Dispose(), chips_.Dispose(); }

    const Table& Models() const { return (*data_)["chips.txt"]; }
    // A model that isn't in the table has no flags: it counts as neither ground nor tiled, and
    // DrawCell passes over it.
    int Flags(int model) const {
        const Table::Row* row = Models().Find(model);
        return row ? Models().Int(*row, "flag") : 0;
    }

    // The picture that fits the neighbours, as the game chooses it for roads, fences and rivers.
    int Frame(const Village::Layer& layer, int x, int y) const {
        int flags = Flags(layer.model);
        if (!(flags & TILED)) return layer.frame;
        if (flags & RIVER) {
            // The first pattern that fits the banks wins, so the order of the patterns matters.
            // Frame 0 is left for banks that none fits.
            std::array<int, 9> banks = village_.Banks(Models(), x, y);
            for (const auto& pattern : patterns_)
                if (pattern.Fits(banks)) return pattern.frame;
            return 0;
        }
        // Find can't fail here: without a row Flags would have given 0 and the TILED test would
        // have returned already.
        bool road = Models().Int(*Models().Find(layer.model), "type") == ROAD;
        int open = 0;
        // A side is joined when the neighbour has the same model in any of its layers, or, for a
        // road, a model that joins roads. Beyond the edge of the village nothing joins, so that
        // side is open.
        for (int side = 0; side < 4; ++side) {
            int nx = x + SIDES[side][0], ny = y + SIDES[side][1];
            bool joined = false;
            if (village_.Inside(nx, ny))
                for (const Village::Layer& other : village_.At(nx, ny).layers)
                    joined = joined || other.model == layer.model ||
                             (road && (Flags(other.model) & JOINS_ROADS));
            if (!joined) open |= 1 << side;
        }
        // Frames 0 to 14 stand for the masks 1 to 15, and 15 for no open side at all. Open sides 0
        // and 2 give 1 + 4 = 5 and so frame 4.
        return open == 0 ? 15 : open - 1;
    }

    void DrawCell(Graphics& g, int x, int y, float left, float top, int pass) override {
        const Village::Cell& cell = village_.At(x, y);
        // Higher cells are drawn further up: height 2 lifts the cell by 30 pixels.
        top -= static_cast<float>(cell.height * LEVEL);
        // Layers are drawn from the last to the first, so the first ends on top. The test comes
        // before the decrement takes effect, which lets the unsigned index stop at 0.
        for (size_t i = cell.layers.size(); i-- > 0;) {
            const Village::Layer& layer = cell.layers[i];
            // Pass 0 takes the ground models only, pass 1 only the others.
            if (((Flags(layer.model) & GROUND) != 0) != (pass == 0)) continue;
            const Table::Row* row = Models().Find(layer.model);
            if (!row) continue;
            int number = Models().Int(*row, "seb");
            // Numbers from 1000 belong to the seasonal set, and the rest of the number is the
            // index there: 1003 is animation 3 of `seasons_`, 42 is animation 42 of `chips_`.
            ResourceManager& set = number < 1000 ? chips_ : seasons_;
            if (number % 1000 >= set.seb.Length() || !set.seb[number % 1000]) continue;
            set.seb[number % 1000]->Draw(g, left, top, Frame(layer, x, y), Seb::ALL_LAYERS);
        }
    }

    ResourceManager seasons_, chips_;
    Village village_;
    std::vector<vadrin::validate::RiverPattern> patterns_;
};

class WorldPicture final : public MapPicture {
public:
    WorldPicture(const host::Path& source, host::Path picture)
        : MapPicture(source, std::move(picture), 10, 5) {
        // One pass for each layer of the ground animation and a last one for what stands on it, 8
        // in all.
        zoom_ = 2, passes_ = GROUND_LAYERS + 1;
    }

private:
    static constexpr int LAND = 7;  // the animation with ground, mountains, castles
    static constexpr int GRASS = 5, SHORE = 8, SEA = 9, CLIFF = 23,
                         FIRST_SCENERY = 30;      // its frames
    static constexpr int RAISED = 5, CASTLE = 6;  // pixels
    static constexpr int GROUND_LAYERS = 7;
    // Indexed by a cell's kind below 5: kinds 1 and 3 have something on top, -1 draws nothing.
    static constexpr int TOP_FRAMES[] = {-1, 6, -1, 7, -1};

    void Load() override {
        set_.Load(Asset("world.dat"));
        world_ = World::Read(*data_);
        // The width comes from the first row, so there must be one, and the other rows must be as
        // long.
        columns_ = static_cast<int>(world_.cells[0].size()),
        rows_ = static_cast<int>(world_.cells.size());
        const Table& lords = (*data_)["lords.txt"];
        // When two lords share a cell, the later row of the table replaces the earlier one.
        for (const Table::Row& lord : lords.Rows())
            places_[CellOf(lords, lord)] = lords.Int(lord, "icon");
    }
    void Release() override { set_.Dispose(); }

    // Everything outside the map counts as sea, so DrawCell may ask about neighbours of border
    // cells without checking them first.
    bool IsLand(int x, int y) const {
        if (y < 0 || x < 0 || y >= rows_ || x >= columns_) return false;
        const int kind = world_.cells[y][x];
        return kind != 2 && kind != 4;
    }

    void DrawCell(Graphics& g, int x, int y, float left, float top, int pass) override {
        const auto draw = [&](int frame, int up, int layer) {
            set_.seb[LAND]->Draw(g, left, top - static_cast<float>(up), frame, layer);
        };
        const int kind = world_.cells[y][x];
        const bool scenery = kind >= FIRST_SCENERY;  // its number is its frame
        // Each ground pass draws a single layer of the animation for all cells, so layer 1 of a
        // cell lies above layer 0 of its neighbours too.
        if (pass < GROUND_LAYERS) {
            if (!IsLand(x, y)) {
                const bool shore = std::ranges::any_of(
                    SIDES, [&](const auto& side) { return IsLand(x + side[0], y + side[1]); });
                return draw(shore ? SHORE : SEA, 0, pass);
            }
            // The cliff goes first and the grass over it, both 5 pixels above the sea.
            draw(CLIFF, RAISED, pass), draw(GRASS, RAISED, pass);
            // Scenery has a second frame for its ground, 30 after the one on top: kind 32 draws
            // frame 62 here and frame 32 in the last pass.
            if (scenery) draw(kind + FIRST_SCENERY, RAISED, pass);
            return;
        }
        // A lord's icon replaces whatever the kind of the cell would show on top.
        const auto place = places_.find({x, y});
        if (place != places_.end()) draw(place->second, CASTLE, 0);
        else if (const int frame = scenery ? kind : TOP_FRAMES[kind]; frame >= 0)
            draw(frame, RAISED, 0);
    }

    ResourceManager set_;
    World world_;
    std::map<std::pair<int, int>, int> places_;  // what stands where
};

// Each battle field as it is seen when the armies stand ready: the middle of the field.
class StagesPicture final : public DataPicture {
public:
    StagesPicture(const host::Path& source, host::Path picture)
        : DataPicture(source, std::move(picture)) {
        zoom_ = 2;
    }

private:
    static constexpr int WIDTH = 240, HEIGHT = 166, GROUND_LINE = 5, COLUMNS = 3, ROAD = 0,
                         REPEATED = 4;

    // A picture at its place in the field. Things with smaller depth are drawn earlier and so lie
    // further back.
    struct Thing {
        int depth, frame;
        float x, y;
    };

    void Prepare() override {
        LoadData();
        set_.Load(Asset("stgobj.dat"));
        // Rounded up, so that a last row that isn't full still gets its space: 7 stages need (7 +
        // 2) / 3 = 3 rows.
        int rows = (static_cast<int>((*data_)["stages.txt"].Rows().size()) + COLUMNS - 1) / COLUMNS;
        host::get().window->resize(zoom_ * COLUMNS * (WIDTH + 4), zoom_ * rows * (HEIGHT + 4));
    }
    void Release() override { set_.Dispose(); }

    std::vector<Thing> Things(const Table::Row& stage) const {
        const Table &stages = (*data_)["stages.txt"], &objects = (*data_)["stageobjects.txt"];
        std::vector<Thing> things;
        vadrin::validate::Groups layers = stages.List3(stage, "objects");
        auto width = [&](const Table::Row& object) {
            return set_.seb[0]->GetBRect(objects.List(object, "image")[0]).Width;
        };
        // The field is as long as the first layer: the width of its first object times the number
        // of its entries. Half of that, less half a screen, centres the camera: a length of 720
        // puts it at 240.
        int length = width(*objects.Find(layers[0][0][0])) * static_cast<int>(layers[0].size());
        int camera = length / 2 - WIDTH / 2;
        for (const auto& layer : layers) {
            const vadrin::validate::Ints& entry = layer[0];
            const Table::Row& object = *objects.Find(entry[0]);
            // At least 1, because the camera's place is divided by it below. A layer with 2 moves
            // half as far as the road, 120 for a camera at 240.
            int slow = std::max(objects.Int(object, "scroll"), 1),
                height = objects.List(object, "coord")[0];
            bool road = objects.Int(object, "type") == ROAD;
            // The distance between repetitions: the entry's own, else the picture's width for
            // objects that repeat, else the whole length, which ends the loop after one round when
            // the start isn't negative.
            int step = entry[3] != 0                              ? entry[3]
                       : (objects.Int(object, "flag") & REPEATED) ? width(object)
                                                                  : length;
            for (int from = entry[1]; from < length; from += step)
                for (size_t i = 4; i + 1 < entry.size(); i += 2)
                    things.push_back(
                        {(road ? 0 : (height - entry[i + 1]) * 100) - 3000 * slow -
                             (road || slow > 1 ? 20000 : 0),
                         objects.List(object, "image")[0],
                         static_cast<float>(from + entry[i] - camera / slow),
                         static_cast<float>(HEIGHT + GROUND_LINE + height - entry[i + 1])});
        }
        // Stable, so that things of equal depth keep the order of the tables.
        std::stable_sort(things.begin(), things.end(),
                         [](const Thing& a, const Thing& b) { return a.depth < b.depth; });
        return things;
    }

    void Draw(Graphics& g) override {
        int number = 0;
        for (const Table::Row& stage : (*data_)["stages.txt"].Rows()) {
            // Fields fill the rows from left to right with gaps of 4 pixels: stage 4 stands in
            // column 1 of row 1, at 244, 170.
            const auto left = static_cast<float>(number % COLUMNS * (WIDTH + 4));
            const auto top = static_cast<float>(number / COLUMNS * (HEIGHT + 4));
            ++number;
            // Things reach beyond the visible part of the field; the clip keeps them out of the
            // neighbouring fields.
            const ClipScope clip(g, left, top, WIDTH, HEIGHT);
            g.FillRect(left, top, WIDTH, HEIGHT, Graphics::GetColorOfRGB(79, 194, 249));
            for (const Thing& thing : Things(stage))
                set_.seb[0]->Draw(g, left + thing.x, top + thing.y, thing.frame, Seb::ALL_LAYERS);
        }
    }

    ResourceManager set_;
};

}  // namespace

int main(int count, char** arguments) try {
    auto [words, options] = tools::CommandLine(count, arguments);
    if (words.size() < 2 || words.size() > 3) {
        std::cerr << "map_picture [--assets FOLDER] SOURCE OUT.png [SEASON | world | stages]\n";
        return 1;
    }
    // Only fills in a missing third word, so season 0 is the default. A word other than `stages`
    // or `world` is taken as the season and becomes part of a file name.
    words.resize(3, "0");
    if (words[2] == "stages") return StagesPicture(words[0], words[1]).Run("map_picture", options);
    if (words[2] == "world") return WorldPicture(words[0], words[1]).Run("map_picture", options);
    return VillagePicture(words[0], words[1], words[2]).Run("map_picture", options);
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
