// The land around the village: a small grid of grass, mountains and sea on which the lords stand. Roads grow from every
// castle that is ours to the next ones, which are found that way; armies march along them. The session owns the map, and
// keeps the routes in worldMapMarchRoute_.
#pragma once
#include <array>
#include <vector>

#include "game/names.h"

namespace vadrin::world {

class WorldMap {
public:
    struct Cell {
        std::array<int, 2> chips{-1, -1};  // WORLDCHIP_, from the ground upwards; -1: none
        bool move = false;                 // roads may run here
        int lord = -1;                     // who stands here
        int road = -1;                     // its chip
    };

    /// The land of the tables as a game begins, after the lords' rows have been reset: with the sea around it, which
    /// moves every lord's position_, and the first roads. Throws TovanException for a lord outside of the land.
    void NewGame();

    /// Lays all roads anew, finds the lords at their ends, and works out every route.
    void WorldMapRoadUpdate();
    void UpdateWorldMarchRoute();
    void WorldMapViewUpdate();
    static void UpdateLordSoldierRatio();

    /// A lord who appears steps onto the cell of his position_; a beaten band leaves it.
    void PutLord(const LordData& lord);
    void RemoveLord(const LordData& lord);

    int GetWidthNum() const { return columns_; }
    int GetHeightNum() const { return rows_; }
    bool CheckWorldInside(int xi, int yi) const {
        return xi >= 0 && yi >= 0 && xi < columns_ && yi < rows_;
    }
    /// Outside of the grid: a cell without anything.
    const Cell& At(int xi, int yi) const;
    template <class Visit>
    void ForEachCell(Visit visit) const {
        for (int yi = 0; yi < rows_; ++yi) {
            for (int xi = 0; xi < columns_; ++xi) visit(xi, yi);
        }
    }
    int GetGroundHeight(int xi, int yi) const;  // pixels above the sea

    /// The corner of a cell's box, and the cell under a pixel.
    static Place GetPosition(int xi, int yi);
    static Place GetWorldMapLocation(int x, int y);
    /// Something that stands on the cell may reach into the view.
    static bool CheckSeen(int xi, int yi, const Box& view);
    /// Where the cursor stands when it points at the cell.
    Place GetCursorPosition(int xi, int yi) const;
    /// The known lord whom a cursor at this pixel means; -1: nobody is near enough.
    int SearchLord(int x, int y) const;

    /// The world's block of a save, with the routes.
    void Serialize(OutputStream& os) const;
    /// Over the map of NewGame, after the lords' block. Throws TovanException for a block that doesn't fit them.
    void Deserialize(InputStream& is);

    Box worldMapView_{};  // what the camera may show

private:
    static bool HasPlace(const LordData& lord);
    size_t Index(int xi, int yi) const;
    Cell& Edit(int xi, int yi) { return cells_[Index(xi, yi)]; }
    void CheckLordsInside() const;
    void WorldMapExpand();
    void WorldMapSeaUpdate();
    void WorldMapRoadUpdateBegin(int xi, int yi);
    void TileRoads();
    Ints2 FindMarchRoute(const LordData& lord) const;

    int columns_ = 0, rows_ = 0;
    std::vector<Cell> cells_;  // row by row
};

}  // namespace vadrin::world
