// One cell of the village map; its Map owns it. It shows a model of its own or is covered by a building, and keeps
// the ground that lies below. Most questions are answered for what *stands* on it: the building if there is one.
#pragma once
#include <array>
#include <string>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::village {

using Cells = Vector<Ptr<MapChip>>;
using Buildings = Vector<Ptr<Building>>;

/// The step to the neighbour up, right, down and left.
inline constexpr std::array<Place, 4> STEPS{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};
constexpr int Opposite(int direction) { return (direction + 2) % 4; }

/// Cells, or draw buckets: the least column and row, and how many of each.
struct CellRect {
    int x = 0, y = 0, w = 0, h = 0;

    int Right() const { return x + w - 1; }
    int Bottom() const { return y + h - 1; }
    bool Contains(int xi, int yi) const { return xi >= x && yi >= y && xi < x + w && yi < y + h; }
    CellRect Grown(int by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
    bool operator==(const CellRect&) const = default;
};

class MapChip {
public:
    static constexpr int NEIGHBOR_BACK = 0, NEIGHBOR_FRONT = 1, NEIGHBOR_END = 2;
    /// The tables of step costs: whether an ordinary walk may step there (10, else STEP_BLOCKED), and the step's
    /// weight, which a blocked step has too.
    static constexpr int NROUTE_DFS = 0, NROUTE_DIJKSTRA = 1, NROUTE_END = 2;
    static constexpr int16_t STEP_BLOCKED = -1, STEP_OFF_MAP = -2;
    /// A save counts them in one byte; what lies deeper is dropped.
    static constexpr int MAX_LAYERS = 127;

    struct Layer {
        int model = 0, frame = 0;
        bool operator==(const Layer&) const = default;
    };

    /// With the empty chip.
    MapChip(Map& map, int xi, int yi);

    // ---- What stands on it. `building` false: the cell's own model, whatever covers it.

    Ptr<ChipModel> GetModel(bool building = true) const;
    int GetModelId(bool building = true) const;
    int GetModelType(bool building = true) const;
    int GetFrame(bool building = true) const;
    Ptr<Building> GetBuilding() const { return building_; }
    Ptr<MapChip> GetParent();  // the building's anchor, else the cell itself
    bool CheckChild() const;   // covered, but not the anchor
    bool Check(int flag) const;
    bool CheckSelect() const;
    bool CheckSpace() const;  // the ground shows around it
    bool CheckDestruction() const;
    bool IsEmptyChip() const;
    bool IsConstructing() const;
    int GetWidthNum() const;
    int GetHeightNum() const;
    CellRect GetFootprint() const;
    Place GetRelationalOffset() const;  // its place within the footprint
    int GetHeight() const;
    int GetUpkeep() const;
    int GetDestructCost() const;
    int GetSlopeIndex() const;  // -1: flat
    int GetSlopeFrame(int index) const;
    int GetRotateDirect() const;
    Ptr<const Ints2> GetMoveMap() const;  // none: level all round
    Ptr<ResourceManager> GetResource() const;
    std::string GetModelAndBuildingName() const;

    // ---- Where it lies, in pixels of the map

    int GetDrawX() const { return drawX_; }
    int GetDrawY() const { return drawY_ - GetAltitudeHeight(); }
    int GetAltitudeHeight() const { return altitude_ * 15; }
    Place GetCenter(int ofsX = 0, int ofsY = 0) const;
    int GetDepth(int offset = 15) const { return (drawY_ + offset) * 100 - 10; }
    Ptr<TerritoryData> GetTerritoryData() const;
    Ptr<MapChip> GetNeighbor(int direction) const;  // none at the map's edge

    // ---- The ground below, topmost first

    void AddUnderStack(int model, int frame);  // at the bottom
    void InsertUnderStack(int model, int frame, int index);
    void InsertUnderStack(int index);  // what stands on it now
    void RemoveUnderStack(int index);
    void ClearUnderStack() { underStack_.Clear(); }  // groundModel_ stays until UpdateGround
    Layer GetUnderStack(int index) const { return underStack_.ElementAt(index); }
    int GetUnderStackSize() const { return underStack_.Size(); }
    bool CheckEqualUnderStack(int model) const;  // of the top layer
    Ptr<ChipModel> GetGroundModel() const;
    void UpdateGround();

    // ---- Changes. Map::Build and Map::Destruct call them in the right order.

    void SetModelId(int id, int frame);  // -1: the empty chip
    void SetModelId(int id) { SetModelId(id, frame_); }
    void SetFrame(int frame);
    void SetBuilding(Building& building);
    void BuildEnd();     // tiling, step costs and neighbour lists follow what stands here now
    void DestructEnd();  // the top layer of the ground comes back
    void Merge();        // the pictures that fit its neighbours
    void MergeAround();
    void UpdateAroundInfluence();
    void UpdateNeighborChips();
    void ChangeNeighborChips();  // those of its neighbours too
    void UpdateNeighborRouteCost();

    Ptr<ChipModel> model_;
    int frame_ = 0;
    Ptr<Building> building_;
    int altitude_ = 0;
    int territory_ = -1;
    int xi_, yi_;
    int drawX_, drawY_;  // the corner of its box of 60 x 30, without the altitude
    int groundModel_ = -1, groundFrame_ = 0;  // the topmost layer that is not empty; -1: none
    bool inserted_ = false;                   // a mark of whoever collects cells for a picture
    int alpha_ = 255;
    std::array<Cells, NEIGHBOR_END> neighborChips_;  // anchors in place of covered cells
    std::array<std::array<int16_t, 4>, NROUTE_END> neighborRouteCost_;  // [table][direction]

private:
    void CollectNeighborChips(const MapChip& from);
    std::array<int, NROUTE_END> GetStepCosts(int direction, const MapChip& to) const;
    int GetFall(int direction) const;

    Map& map_;
    Vector<Layer> underStack_;
};

}  // namespace vadrin::village
