// What stands on a rectangle of cells and has a life of its own: houses, shops, fields, trees, rocks, gates.
// Map::Build makes it and the map keeps it. After its removal it is an empty shell without model_ and cells, so that
// a pointer to it stays harmless.
#pragma once
#include <optional>
#include <string>

#include "game/village/map_chip.h"

namespace vadrin::village {

class Building {
public:
    static constexpr int AROUND_RANGE = 2, FUKIDASHI_HEIGHT = 30;
    static constexpr int STOCK_MAX = 99;  // of one item

    // Positions in param_, by the kind of building
    static constexpr int WOODPARAM_LOGGING = 0, WOODPARAM_STOCK = 1, WOODPARAM_FRAME = 2,
                         WOODPARAM_END = 3;
    static constexpr int MINEPARAM_MINING = 0, MINEPARAM_STOCK = 1, MINEPARAM_FRAME = 2,
                         MINEPARAM_END = 3;
    static constexpr int TAIKOPARAM_FRAME = 0, TAIKOPARAM_END = 1;
    static constexpr int FIREPARAM_FRAME = 0, FIREPARAM_TYPE = 1, FIREPARAM_MODE = 2,
                         FIREPARAM_SHOTFRAME = 3, FIREPARAM_END = 4;
    static constexpr int SHOPPARAM_EMPTY = 0, SHOPPARAM_END = 1;
    static constexpr int WORKPARAM_EMPTY = 0, WORKPARAM_END = 1;

    explicit Building(Map& map) : map_(map) {}
    Building(const Building&) = delete;
    Building& operator=(const Building&) = delete;

    // ---- Its life

    void SetModelId(int id, int frame);
    void SetModelId(int id) { SetModelId(id, frame_); }
    void SetFrame(int frame);
    /// Takes the cells as its footprint; they lie in the map, and no other building covers them.
    void Cover(const CellRect& footprint);
    bool Update();  // one tick; true: it was finished, or has grown again
    bool IsUpdatePossible() const;
    void BuildEnd();
    void DestructEnd();
    void Dispose();
    /// A balloon for so many ticks; `draw`: for so many painted frames, and in front of the other one.
    void SetFukidashi(int id, int time, bool draw = false);

    // ---- What it is

    bool IsConstructing() const { return buildWait_ > 0; }
    bool CheckEnable() const { return !IsConstructing(); }
    bool Check(int flag) const;
    bool CheckDestruction() const;
    int GetHeight() const;
    int GetUpkeep() const;
    int GetDestructCost() const;
    int GetWidthNum() const;
    int GetHeightNum() const;
    CellRect GetFootprint() const;
    int GetRotateDirect() const;
    Ptr<ResourceManager> GetResource() const;
    const std::string& GetName() const;
    Ptr<TerritoryData> GetTerritoryData() const;
    int GetVisitorNum() const;  // of the last twelve months

    // ---- Goods and work

    static bool CheckStockEnable(const ChipModel* model);
    bool CheckStockEnable() const;
    int GetStockMax() const;
    int GetStockTotal() const;  // of what it makes or sells; a store's: of everything
    int GetStockSpace() const;
    void AddStock(int item, int num);
    void SubStock(int item, int num) { AddStock(item, -num); }
    int GetProductItem() const;
    void SetProductItem(int item);
    int GetProductTimeMax(int item) const;
    int GetProductTimeMax() const { return GetProductTimeMax(GetProductItem()); }
    int GetProductSpeedRatio(int work = 0) const;  // per cent, with a worker so skilled
    int GetCharge() const;
    int GetSpec(int spec) const;  // ChipModel::SPEC_; the value with what the neighbours add
    int GetHeal() const;
    int GetPurchaseNum() const;  // hundredths of a unit that a visitor takes
    static int GetPurchaseRatio() { return 100; }

    // ---- The neighbourhood

    struct Effect {
        int x, y, value;
    };
    struct Reach {
        Ptr<Building> building;
        int steps;
    };

    static CellRect GetAroundRect(const ChipModel& model, int x, int y, int frame, int range);
    CellRect GetAroundRect(int range) const;
    /// How remote the place (x, y) of such a rectangle is: from 0, beside the building, to 4 in its corners.
    static int GetAttractionEffectPower(int x, int y, int w, int h);
    /// What each cell around adds to its value; none for a building that gains from no neighbour.
    std::optional<Vector<Effect>> GetEffectValueList() const;
    int UpdateEffectValue(bool show);  // `show`: a change is told in a balloon
    void InvalidateAroundInfluence();  // it joins Map::invalidBuildings_
    void UpdateAroundInfluence(bool show);
    /// For each model how often it is around; `excludeDouble`: a large building once.
    Ints GetAroundChips(int range = 1, bool excludeDouble = false) const;
    /// Finished workplaces within 9 steps, and finished buildings and all trees of the village within 20. In the
    /// order of the map's list; kept until a way changes.
    const Vector<Reach>& GetAroundWorkshop();
    const Vector<Reach>& GetAroundBuildings();
    void ClearAroundBuildingsCache() { aroundWorkshop_.valid = aroundBuildings_.valid = false; }

    // ---- Its record in the map's block

    /// What a record says about others, until they exist.
    struct Links {
        CellRect footprint;
        int worker = -1;     // in Session::allHumans_
        int awayChara = -1;  // a worker who is at war
    };
    void Serialize(OutputStream& os) const;
    Links Deserialize(InputStream& is);  // changes nothing but the building itself
    void DeserializeFinal(const Links& links);

    Ptr<ChipModel> model_;
    int frame_ = 0;
    int buildWait_ = 0, buildMaxWait_ = 0;  // ticks until it is built or has grown, and of how many
    Ptr<MapChip> mapchip_;                  // the anchor: the cell of the greatest column and row
    Array<Array<Ptr<MapChip>>> mapchips_;   // the footprint, [row][column]
    Ptr<Human> human_;                      // who lives or works here
    int productItem_ = -1, productTime_ = 0;
    int saleItem_ = -1;
    Ints stock_;               // by item; none without a capacity
    int additionalValue_ = 0;  // from the neighbours
    int points_ = 0;           // of whoever is choosing a building just now
    bool invalidAroundInfluence_ = false;
    std::string name_;
    bool isNameChange_ = false;
    int lastMonthProfit_ = 0, thisMonthProfit_ = 0;
    Ints visitors_;  // by month; only with FLAG_VOTES
    int fukidashiTime_ = 0, fukidashiTimeMax_ = 0, fukidashiNo_ = -1;
    int drawFukidashiTime_ = 0, drawFukidashiTimeMax_ = 0, drawFukidashiNo_ = -1;
    Ints param_;
    int lastFactoryItem_ = -1;
    static inline int fukidashiCount_ = 0;  // balloons that ran out

private:
    struct ReachList {
        Vector<Reach> entries;
        bool valid = false;
    };

    void ShowFillLevel();
    void TakeModel(ChipModel& model);
    bool UpdateGrowth();
    bool UpdateConstruction();
    void UpdateFireworks();
    int ChooseSaleItem() const;
    void ReleasePeople();
    void WriteWorker(OutputStream& os) const;
    void WriteStock(OutputStream& os) const;
    void ReadStock(InputStream& is);
    const Vector<Reach>& FindReachable(ReachList& list, int max, bool (*wanted)(const Building&));

    Map& map_;
    ReachList aroundWorkshop_, aroundBuildings_;
};

}  // namespace vadrin::village
