// The bar below the village. With a tool in the hand it says what would happen at the cursor and what that costs;
// otherwise it describes what the cursor points at, if there is anything to say. Made for one painting.
#pragma once
#include <string>
#include <string_view>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::form {

class BottomBar {
public:
    static constexpr int HEIGHT = 22;

    BottomBar(Graphics& g, const GameForm& screen);

    /// `touched`: the cell under a finger, which goes before the cursor's. False: there is no bar just now.
    bool Draw(Ptr<const MapChip> touched);

private:
    void DrawBuild();
    void DrawRoad();
    void DrawDestruct();
    void DrawReplace();
    void DrawHouseResidentInfo(const MapChip& house);

    bool Describe(Ptr<const MapChip> touched);
    void DescribeLand(const TerritoryData& land);
    void DescribeShop(const Building& shop);
    void DescribeProducer(const Building& producer);
    void DescribeHouse(const Building& house);

    void Plate();
    void Say(std::string_view text, int room);  // at the left end
    void Say(std::string_view text) { Say(text, width_ - 16); }
    void Offer(std::string_view text, int price);
    void Write(std::string_view text, int x, int room, int anchor, int32_t color);
    void Stock(const Building& building, int x, const ItemData& item);
    int Spread(int x) const { return left_ + x * width_ / 240; }  // from a bar 240 wide
    int Right() const { return left_ + width_; }
    Ptr<MapChip> PermittedCell() const;

    Graphics& g_;
    const GameForm& screen_;
    AppData& game_;
    int left_, width_, bottom_, textY_;
};

}  // namespace vadrin::form
