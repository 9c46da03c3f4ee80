// map_picture [--assets FOLDER] SOURCE OUT.png [SEASON | world]: the village of a new game with all its land, or the
// world with every lord on it, for whoever edits the maps. SOURCE is the top folder of the project, SEASON 0
// (spring) to 3.
#include <algorithm>
#include <iostream>

#include "framework/media/resource_manager.h"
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

host::Bytes Asset(const char* archive) {
    std::optional<host::Bytes> bytes = host::get().files->asset(archive);
    if (!bytes) throw std::runtime_error(std::string(archive) + " is missing");
    return *bytes;
}

// A map in the game's slanting view: columns run to the lower right, rows to the lower left.
class MapPicture : public tools::PictureApp {
protected:
    MapPicture(const host::Path& source, host::Path picture, int stepX, int stepY)
        : PictureApp(std::move(picture)),
          rules_(source / "tools/tables", source / "content/pictures.tsv", mistakes_),
          stepX_(stepX),
          stepY_(stepY) {}

    void Prepare() override {
        vadrin::validate::Files files;
        for (const char* archive : {"xls.dat", "map.dat"}) {
            host::Bytes bytes = Asset(archive);
            files[archive] = vadrin::validate::ReadArchive(
                {reinterpret_cast<char*>(bytes.data()), bytes.size()});
        }
        data_ = std::make_unique<Data>(std::move(files), rules_, vadrin::validate::Pictures());
        Load();
        const int cells = columns_ + rows_;
        host::get().window->resize(zoom_ * (cells * stepX_ + 2 * MARGIN),
                                   zoom_ * (cells * stepY_ + 2 * MARGIN));
    }
    void Draw(Graphics& g) override {
        g.FillRect(0, 0, static_cast<float>(host::get().window->width()),
                   static_cast<float>(host::get().window->height()),
                   Graphics::GetColorOfRGB(96, 170, 214));
        for (bool ground : {true, false}) {
            for (int line = 0; line < columns_ + rows_; ++line) {  // from the back to the front
                for (int y = std::max(0, line - columns_ + 1); y < std::min(rows_, line + 1); ++y) {
                    int x = line - y;
                    DrawCell(g, x, y, static_cast<float>((x - y + rows_ - 1) * stepX_ + MARGIN),
                             static_cast<float>((x + y) * stepY_ + MARGIN), ground);
                }
            }
        }
    }

    virtual void Load() = 0;  // pictures, `columns_` and `rows_`
    virtual void DrawCell(Graphics& g, int x, int y, float left, float top, bool ground) = 0;

    static constexpr int MARGIN = 60;
    int columns_ = 0, rows_ = 0;
    std::unique_ptr<Data> data_;

private:
    vadrin::tables::Mistakes mistakes_;
    vadrin::tables::Rules rules_;
    const int stepX_, stepY_;
};

class VillagePicture final : public MapPicture {
public:
    VillagePicture(const host::Path& source, host::Path picture, const std::string& season)
        : MapPicture(source, std::move(picture), 30, 15),
          seasons_("img" + season + ".inf", "seb.inf") {}

private:
    static constexpr int LEVEL = 15;  // pixels
    static constexpr int ROAD = 0;    // type
    static constexpr int GROUND = 4, RIVER = 16, TILED = 256, JOINS_ROADS = 65536;

    void Load() override {
        seasons_.Load(Asset("season_chip.dat")), chips_.Load(Asset("chip.dat"));
        village_ = Village::Read(*data_);
        patterns_ = ReadRiverPatterns(*data_);
        columns_ = village_.columns, rows_ = village_.rows;
    }
    void Release() override { seasons_.Dispose(), chips_.Dispose(); }

    const Table& Models() const { return (*data_)["chips.txt"]; }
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
            for (const auto& pattern : patterns_)
                if (pattern.Fits(banks)) return pattern.frame;
            return 0;
        }
        bool road = Models().Int(*Models().Find(layer.model), "type") == ROAD;
        int open = 0;
        for (int side = 0; side < 4; ++side) {
            int nx = x + SIDES[side][0], ny = y + SIDES[side][1];
            bool joined = false;
            if (village_.Inside(nx, ny))
                for (const Village::Layer& other : village_.At(nx, ny).layers)
                    joined = joined || other.model == layer.model ||
                             (road && (Flags(other.model) & JOINS_ROADS));
            if (!joined) open |= 1 << side;
        }
        return open == 0 ? 15 : open - 1;
    }

    void DrawCell(Graphics& g, int x, int y, float left, float top, bool ground) override {
        const Village::Cell& cell = village_.At(x, y);
        top -= static_cast<float>(cell.height * LEVEL);
        for (size_t i = cell.layers.size(); i-- > 0;) {
            const Village::Layer& layer = cell.layers[i];
            if (((Flags(layer.model) & GROUND) != 0) != ground) continue;
            const Table::Row* row = Models().Find(layer.model);
            if (!row) continue;
            int number = Models().Int(*row, "seb");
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
        zoom_ = 2;
    }

private:
    static constexpr int LAND = 7;  // the animation with ground, mountains, castles
    static constexpr int GRASS = 5, RAISED = 5, CASTLE = 6;  // a frame; pixels
    static constexpr int GROUND_FRAMES[] = {5, 5, 8, 5, 10}, TOP_FRAMES[] = {-1, 6, -1, 7, -1};

    void Load() override {
        set_.Load(Asset("world.dat"));
        world_ = World::Read(*data_);
        columns_ = static_cast<int>(world_.cells[0].size()),
        rows_ = static_cast<int>(world_.cells.size());
        const Table& lords = (*data_)["lords.txt"];
        for (const Table::Row& lord : lords.Rows())
            places_[CellOf(lords, lord)] = lords.Int(lord, "icon");
    }
    void Release() override { set_.Dispose(); }

    void DrawCell(Graphics& g, int x, int y, float left, float top, bool ground) override {
        int kind = world_.cells[y][x], frame = ground ? GROUND_FRAMES[kind] : TOP_FRAMES[kind];
        float up = frame == GRASS || !ground ? RAISED : 0;
        if (auto place = places_.find({x, y}); !ground && place != places_.end())
            frame = place->second, up = CASTLE;
        if (frame >= 0) set_.seb[LAND]->Draw(g, left, top - up, frame, Seb::ALL_LAYERS);
    }

    ResourceManager set_;
    World world_;
    std::map<std::pair<int, int>, int> places_;  // what stands where
};

}  // namespace

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count), options;
    if (words.size() > 1 && words[0] == "--assets") {
        options = {words[0], words[1]};
        words.erase(words.begin(), words.begin() + 2);
    }
    if (words.size() < 2 || words.size() > 3) {
        std::cerr << "map_picture [--assets FOLDER] SOURCE OUT.png [SEASON | world]\n";
        return 1;
    }
    words.resize(3, "0");
    if (words[2] == "world") return WorldPicture(words[0], words[1]).Run("map_picture", options);
    return VillagePicture(words[0], words[1], words[2]).Run("map_picture", options);
}
