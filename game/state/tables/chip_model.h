// A kind of thing that stands on a cell of the village map: roads, ground, houses, shops, trees, chests. A new
// game derives from its sprites what each of its frames covers, blocks and hides.
#pragma once
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

class ChipModel final : public BaseData {
public:
    static constexpr int STATE_UNFINDED = 0, STATE_FINDED = 1;  // found: may be built
    static constexpr int TYPE_ROAD = 0, TYPE_HOUSE = 1, TYPE_WAREHOUSE = 2, TYPE_SHOP = 3,
                         TYPE_GATE = 4, TYPE_PRODUCT = 5, TYPE_FACTORY = 6, TYPE_INTERIOR = 7,
                         TYPE_WOODS = 8, TYPE_MINE = 9, TYPE_CASKET = 10;
    static constexpr int CATEGORY_ENVIRONMENT = 0, CATEGORY_GATHER = 1, CATEGORY_FACILITY = 2;
    static constexpr int ROT_DIR = 0, ROT_FRAME = 1, ROT_PRIORITY = 2;
    static constexpr int SPEC_TYPE = 0, SPEC_VALUE = 1;
    static constexpr int SPECEFF_HEAL = 0, SPECEFF_PRODUCT = 1, SPECEFF_POPULARITY = 2,
                         SPECEFF_SPEED = 3;
    static constexpr int DLAY_LAYER = 0, DLAY_DEPTH = 1, DLAY_END = 2;
    static constexpr int FLAG_INIT = 1, FLAG_LOWEST = 2, FLAG_GROUND = 4, FLAG_BASE_SLOPE = 8,
                         FLAG_RIVER = 16, FLAG_DESTRUCT = 32, FLAG_SELECT = 64, FLAG_UNIQUE = 128,
                         FLAG_MERGE = 256, FLAG_CONTINUE = 512, FLAG_ROAD_CHECK = 1024,
                         FLAG_BUILD_ENABLE = 2048, FLAG_BUILDING = 4096, FLAG_DESTRUCT_EFF = 8192,
                         FLAG_BUILD_OVER = 16384, FLAG_WORKSHOP = 32768, FLAG_ROAD_CONNECT = 65536,
                         FLAG_OUTDOOR = 131072, FLAG_FIRE = 262144, FLAG_SALE = 524288,
                         FLAG_VOTES = 1048576;

    static const Array<std::string> SPECEFFNAMES, SPECEFFNAMES_LONG;

    void Load(const std::string& src);
    void NewGame();
    void ChangeState(int state);    // a shop that is found brings its first goods along
    bool CheckDestruction() const;  // the player may pull it down now

    Ptr<ResourceManager> GetResource() const;
    Ptr<Seb> GetSeb() const;  // none: the set has no such animation
    bool IsEmptyChip() const { return id_ == 0; }
    bool CheckRotate() const { return rotate_.Length() > 0; }
    int GetRotateDirect(int frame) const;
    int GetWidthNum(int frame) const;  // cells
    int GetHeightNum(int frame) const;
    bool CheckSpace(int frame) const;    // the frame leaves its cells free
    int GetSlopeIndex(int frame) const;  // -1: not a slope
    int GetSlopeFrame(int index) const;  // -1: no such slope
    bool CheckProduct(int itemId) const;
    bool CheckSale(int itemId) const;
    bool CheckMaterialStock() const { return type_ == TYPE_WAREHOUSE || type_ == TYPE_PRODUCT; }
    int GetSpec(int spec) const { return spec_[spec]; }
    int GetGrowthTime() const;
    int GetLoggingTime() const;
    int GetMiningTime() const { return GetLoggingTime(); }
    int GetAroundEffect(int model) const;

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    // From the table
    int sort_ = 0;  // place in lists
    std::string name_;
    int type_ = 0, category_ = 0;
    int seb_ = 0;  // set * 1000 + animation
    int frame_ = 0;
    Ints2 rotate_;  // {direction, frame, priority}
    Ints slope_;
    int sizeWidth_ = 0, sizeHeight_ = 0;
    Ints2 moveMapFrames_;
    Ints3 moveMapCells_, moveMapNodes_;
    int height_ = 0;
    int firstHaveNum_ = 0;
    int stockShow_ = 0;   // animation of the stock on the building, -1 none
    int viewOffset_ = 0;  // pixels down, in windows
    std::string explain_;
    int cost1_ = 0, cost2_ = 0;  // of crossing it on the way
    int price_ = 0, upkeep_ = 0, removal_ = 0;
    int buildWait_ = 0, capacity_ = 0;
    Ints firstSpec_;
    Ints2 aroundEffects_;  // {neighbouring model, value}
    Ints data_;            // by type; houses: the stamina of their people; woods: item and factors
    Ints2 findScript_;
    int execItem_ = 0, execItemNum_ = 0;  // chests: the item, or -1 and the money
    Ints2 execScript_;
    Ints spaceFrames_, buildGrounds_;
    Ints2 removalTermScript_;

    // In the present game
    bool new_ = false;
    int state_ = STATE_UNFINDED;
    int haveNum_ = 0, buildCount_ = 0;
    Ints spec_;
    int lastMonthProfit_ = 0, thisMonthProfit_ = 0;
    Ints productItems_, saleItems_;
    Array<bool> productItemChecks_, saleItemChecks_;  // by item; none when there are no such items

    // For each frame, from its sprites
    Array<bool> spaceTable_;
    Ints3 depthLayers_;                     // {first layer << 16 | end, depth} for each part of it
    Array<Ptr<const Ints2>> moveMapTable_;  // where people may walk on it
    Array<Ptr<const Ints2>> nodeMapTable_;
    Ints2 rotateFrameSize_;     // {width, height}; empty when the model doesn't turn
    bool checkHeight_ = false;  // stands up above its cells

private:
    void MakeSpaceTable(int frames);
    void MakeMoveMaps(int frames);
    void MakeRotateFrameSize(int frames);
};

}  // namespace vadrin::data
