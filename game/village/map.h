// The village: a grid of cells, the buildings on it, and all that follows from them. The Session owns it.
//
//   a new game:  LoadRiverPattern, Init
//   a saved one: LoadRiverPattern, LoadMap, Deserialize, DeserializeFinal when the people have found their buildings
//
// Files and blocks that are damaged or don't fit the tables throw, and leave the map as it was.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "game/village/building.h"
#include "game/village/draw_buckets.h"
#include "game/village/map_chip.h"
#include "game/village/route_map.h"
#include "game/village/slopes.h"

namespace vadrin::village {

struct MapFile;

class Map {
public:
    static constexpr int STEP_X = 30, STEP_Y = 15;  // pixels from a cell to the next
    static constexpr int SIZE_W = 60, SIZE_H = 29;
    static constexpr int ALTITUDE_HEIGHT = 15;
    static constexpr int HIDDEN_ALPHA = 96;          // of land that is found but not owned
    static constexpr int NORMAL_ONE_STEP_TIME = 16;  // half the pixels of a step
    static constexpr int MODELS = 256, MODEL_TYPES = 64;
    static constexpr auto SLOPE_ALTITUDE = SLOPE_SHAPES;

    struct Entrance {
        int xi, yi, weight;
    };

    Map();
    Map(const Map&) = delete;
    Map& operator=(const Map&) = delete;

    static void LoadRiverPattern(const Bytes& source);
    void LoadMap(const Bytes& source);
    void Init(const Bytes& source);
    void Setup();  // everything that follows from cells and buildings, anew
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);
    void DeserializeFinal();
    void Dispose();

    // ---- Cells, by column and row (map.cpp)

    int GetWidthNum() const { return columns_; }
    int GetHeightNum() const { return rows_; }
    bool CheckDataRange(int xi, int yi) const {
        return xi >= 0 && yi >= 0 && xi < columns_ && yi < rows_;
    }
    bool CheckDataRange(const CellRect& rect) const;
    Ptr<MapChip> GetCell(int xi, int yi) const {  // none outside the map
        return CheckDataRange(xi, yi) ? cells_[static_cast<size_t>(yi * columns_ + xi)].get()
                                      : nullptr;
    }
    /// Calls `visit` with each cell, row by row; of a rectangle, with those that lie in the map.
    template <class Visit>
    void ForEachCell(const CellRect& rect, Visit visit) const {
        for (int yi = rect.y; yi <= rect.Bottom(); ++yi) {
            for (int xi = rect.x; xi <= rect.Right(); ++xi) {
                if (const Ptr<MapChip> cell = GetCell(xi, yi)) visit(*cell);
            }
        }
    }
    template <class Visit>
    void ForEachCell(Visit visit) const {
        ForEachCell({0, 0, columns_, rows_}, visit);
    }

    // ---- Cells and heights, by pixel (map_geometry.cpp)

    static Place GetCellCenter(int xi, int yi, int ofsX = 0, int ofsY = 0);
    static Place GetMapChipPosition(int xi, int yi);
    /// May lie outside the map. The world map has other steps.
    static Place GetCellLocation(int x, int y, int stepX = STEP_X, int stepY = STEP_Y);
    static Place GetCellLocation(float x, float y);
    /// `parent`: a building's anchor in place of its other cells.
    Ptr<MapChip> GetMapChip(float x, float y, bool parent = true) const;
    Ptr<Building> GetBuilding(float x, float y) const;
    int GetHeight(float x, float y) const { return GetHeight(GetMapChip(x, y), x, y); }
    static int GetHeight(const MapChip* cell, float x, float y);
    int GetPointY(int x, int y) const;  // the y on the ground of what shows at (x, y)
    int GetCursorY() const;

    // ---- Building and removing (map_placement.cpp)

    /// With its anchor at (xi, yi), which it returns; buildings in the way are removed. None, and a line in the
    /// log, when it doesn't fit into the map.
    Ptr<MapChip> Build(int buildId, int xi, int yi, bool skipConstruction, int frame);
    Ptr<MapChip> Build(int buildId, int xi, int yi, bool skipConstruction);
    void Destruct(MapChip* chip, bool notEmpty = false);  // `notEmpty`: bare cells get plain ground
    /// -1: the model doesn't join its neighbours.
    int GetMergeFrame(int xi, int yi, int modelId) const;
    void UpdateNeighborChips();
    void ChangeMapChip();        // the village's picture is out of date
    void Redraw(MapChip& cell);  // what the cell shows has changed its shape

    // ---- Lists of buildings (map_lists.cpp)

    /// Those on the village's land whose model has one of the flags, model by model. The list is the caller's to
    /// reorder until the next call with the same flags.
    Buildings& GetMapChips(int flag);
    Buildings GetTypeMapChips(int type) const { return modelTypeTable_[type]; }
    int GetUpkeep() const;  // of all of them, for a month
    void UpdateModelTable();
    void AddToModelTable(Building& building);  // when its land has opened; never twice
    void Unlist(Building& building);           // from every list
    void UpdateBuildingList(Building& building);
    /// Every finished building that needs a way to it, and has none, says so in a balloon.
    void LostwayCheck();
    void ClearCache();
    void ClearAroundBuildingsCache();

    // ---- Land (map_land.cpp)

    Ptr<TerritoryData> GetTerritory(int xi, int yi) const;
    bool CheckLot(int xi, int yi) const;  // the player's own; public land is not
    bool CheckLot(const MapChip* cell) const;
    bool CheckLot(const Building* building) const;
    bool TouchesVillage(const TerritoryData& territory) const;
    void UpdateFindTerritory();  // finds the lands that the village touches; view and gates follow
    /// For a land that has become ours: its fence goes, and what stands on it joins the village.
    void AnnexLand(const TerritoryData& land);
    void UpdateMapChipView();
    void UpdateViewRange();
    static std::array<int, 4> GetViewRange(int l, int t, int r, int b);  // x, y, width, height
    void UpdateGatePoint();
    void UpdateEntrance();

    // ---- Ways (step_costs.cpp). The result holds until the next search.

    void UpdateNeighborRouteCost();
    void UpdateNeighborRouteCost(int x, int y, int w, int h);  // with the cells along its sides
    const RouteMap& GetRouteMapDFS(int xi, int yi, int max = INT32_MAX);
    /// `priorityDir`: where the walker looks; `force`: through walls and foreign land if there is no other way.
    const RouteMap& GetRouteMap(int xi1, int yi1, int xi2 = -1, int yi2 = -1, int priorityDir = -1,
                                bool force = false);

    AppData& apdat_;
    Buildings buildings_;         // all, in the order they were placed
    Buildings updateBuildings_;   // those that need a tick; a tick may take its own building out
    Buildings invalidBuildings_;  // those whose neighbours have changed
    /// By model and by type, those on own or public land.
    Array<Buildings> modelTable_ = Array<Buildings>(MODELS);
    Array<Buildings> modelTypeTable_ = Array<Buildings>(MODEL_TYPES);
    DrawBuckets buckets_;

    bool loading_ = false;      // nothing is derived meanwhile: Setup does it all at once
    bool update_ = true;        // each change has the picture drawn anew
    bool destructDust_ = true;  // removing raises dust

    int viewX_ = 0, viewY_ = 0, viewW_ = 0, viewH_ = 0;  // pixels that the player may look at
    int mcViewLeft_ = 0, mcViewTop_ = 0, mcViewRight_ = 0, mcViewBottom_ = 0;  // the same in cells
    int lotLeft_ = 0, lotTop_ = 0, lotRight_ = 0, lotBottom_ = 0;
    int highestAltitude_ = 0;
    Vector<CellRect> highway_;
    Vector<Entrance> entrance_;  // where travelers turn off the highway
    int entrancePointTotal_ = 0;

    /// For the buildings' lists of what they can reach, which must not disturb anybody's search.
    RouteMap aroundRoutes_{*this};

private:
    struct CachedList {
        Buildings master, copy;
        bool valid = false;
    };

    void MakeCells(const MapFile& file);
    void DropBuildings();
    void PlaceModels(bool large);
    void FillFirstStocks();
    void LayHighway();
    void UpdateTerritoryCells();
    void Erect(ChipModel& model, int frame, const CellRect& footprint, bool skipConstruction);
    int GetRiverFrame(int xi, int yi) const;

    int columns_ = 0, rows_ = 0;
    std::vector<std::unique_ptr<MapChip>> cells_;
    std::vector<std::unique_ptr<Building>> everBuilt_;
    std::map<int, CachedList> cache_;                 // by flags
    std::vector<Building::Links> deserializeHumans_;  // of buildings_, while a save is read
    RouteMap routeMap_{*this};
};

}  // namespace vadrin::village
