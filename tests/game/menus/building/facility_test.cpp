// A facility's window, the lists around it, and announcements.
#include "game/menus/building/facility_window.h"
#include "game/screen/game_form.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "tests/game/menus/village_windows.h"

namespace vadrin {
namespace {

using FacilityTest = VillageWindows;

// The list starts with the entry that stops the sale, so the goods begin at row 1 and the third of
// them, now on sale, is row 3. BACK must leave the sale alone, while choosing row 0 sets it to -1.
TEST_F(FacilityTest, StoppingASaleAndGoingBackAreTwoAnswers) {
    Building& shop = Build(AppData::CHIP_TEA_HOUSE);
    Vector<int> goods;
    for (ItemData& item : game.itemData_) {
        // At most five goods are taken, which keeps the row numbers below small.
        if (item.category_ != ItemData::CATEGORY_GOODS || goods.Size() == 5) continue;
        item.state_ = ItemData::STATE_COMPLETE;
        goods.Add(item.id_);
    }
    shop.model_->saleItems_ = AppData::IntegerVectorToIntAry(goods);
    shop.saleItem_ = goods.ElementAt(2);
    Show(OpenFacility(*shop.mapchip_));
    Press({SELECT});
    EXPECT_EQ(Top()->select_, 3) << "below the entry that stops the sale";
    Press({Key::Down, BACK});
    EXPECT_EQ(shop.saleItem_, goods.ElementAt(2));
    Press({SELECT, Key::Up, Key::Up, Key::Up, SELECT});
    EXPECT_EQ(shop.saleItem_, -1);
    // With nothing on sale the cursor starts at the top, and Up goes round to the last of the
    // goods.
    Press({SELECT, Key::Up, SELECT});
    EXPECT_EQ(shop.saleItem_, goods.LastElement());

    shop.model_->saleItems_ = Ints(0);
    shop.saleItem_ = -1;
    Press({SELECT, Key::Down, SELECT});
    EXPECT_EQ(TopType(), SubForm::TYPE_SALELIST) << "nothing to choose";
}

TEST_F(FacilityTest, AShopWithoutAWorkshopSaysSo) {
    Building& shop = Build(AppData::CHIP_TEA_HOUSE);
    shop.saleItem_ = -1;
    // Opens the window anew each time, so the text fits the map as it is now. A null text becomes
    // an empty string, since a std::string can't be made from a null pointer.
    auto trouble = [&] {
        const char* text = Show(OpenFacility(*shop.mapchip_)).As<FacilityWindow>()->GetTrouble();
        Press({BACK});
        return std::string(text ? text : "");
    };
    // Held by value and not by reference, because the loop pulls down the very buildings that the
    // table lists.
    const Buildings workshops = game.map_->modelTable_[114];
    for (const Ptr<Building> workshop : workshops) game.map_->Destruct(workshop->mapchip_);
    EXPECT_EQ(trouble(), "近くに工房がありません");
    Build(AppData::CHIP_BREWERY);  // any that makes goods
    EXPECT_EQ(trouble(), "");
}

TEST_F(FacilityTest, AShopTakesTheNameItIsGiven) {
    const Building& shop = Build(AppData::CHIP_TEA_HOUSE);
    Show(OpenFacility(*shop.mapchip_));
    // The answer has to be ready before the key that asks for the name.
    TestScreen().say("本店");
    Press({SOFT_LEFT});
    Run(3);
    EXPECT_TRUE(shop.name_.starts_with("本店"));
    EXPECT_TRUE(shop.isNameChange_);
    Press({BACK});
    EXPECT_EQ(TopType(), NO_WINDOW);
}

// Opened from a model instead of a place on the map, the window has nothing to sell, page or
// rename: the keys change nothing and the left key has no label.
TEST_F(FacilityTest, AModelAloneHasNoCommandAndNoName) {
    const Ref<SubForm> window = Show(OpenFacility(*game.chipModels_[AppData::CHIP_TEA_HOUSE]));
    Press({SELECT, Key::Right, SOFT_LEFT});
    EXPECT_EQ(Top(), window);
    EXPECT_EQ(window->page_, 0);
    EXPECT_EQ(Canvas::GetInstance()->GetSoftLabelL(), "");
}

TEST_F(FacilityTest, MaterialsAreSwitchedByKeyAndByArrow) {
    // Item 1 is hidden, so rows and items differ: row 0 is item 0, but row 1 is item 2. The
    // policies lie in the save in the order of the items, hidden ones included.
    for (int item = 0; item < AppData::ITEM_MATERIAL_END; ++item) {
        game.itemData_[item]->state_ =
            item == 1 ? ItemData::STATE_UNFINDED : ItemData::STATE_COMPLETE;
        Saved(AppData::SAVEI_POLICY_FOODS + item) = 1;
    }
    const Ref<SubForm> window = Show(OpenMaterials(AppData::ITEM_IRON));
    Press({Key::Left});
    EXPECT_EQ(Saved(AppData::SAVEI_POLICY_ORE), 0) << "the second of those that are known";
    // The arrow belongs to row 0, so it moves the cursor there and switches that row's policy, not
    // the one the cursor was on.
    Tap(GameView::ID_ARROW_RIGHT, GameView::VALUE_SELECT | 0);
    EXPECT_EQ(window->select_, 0);
    EXPECT_EQ(Saved(AppData::SAVEI_POLICY_FOODS), 0);
    Press({BACK});

    // Now the item to open on is hidden as well, and so is item 0, whose policy has to keep its 0
    // whatever is pressed.
    for (int item : {0, 2}) game.itemData_[item]->state_ = ItemData::STATE_UNFINDED;
    Show(OpenMaterials(AppData::ITEM_IRON));
    Press({Key::Down, SELECT, BACK});
    EXPECT_EQ(Saved(AppData::SAVEI_POLICY_FOODS), 0);
    EXPECT_EQ(TopType(), NO_WINDOW);
}

TEST_F(FacilityTest, TenRowsOfUpkeepScrollByThree) {
    // Only what costs upkeep gets a row, so clearing all models first leaves exactly the ten
    // below, whatever else stands in the village.
    for (ChipModel& model : game.chipModels_) model.upkeep_ = 0;
    for (int id : {100, 103, 105, 108, 109, 110, 111, 112, 116, 117})
        Build(id).model_->upkeep_ = 10;
    const Ref<SubForm> window = Show(OpenUpkeep());
    Press({Key::Up});
    EXPECT_EQ(window->scrollValue_, 0);
    // Five steps down end at 3 and not at 5: seven of the ten rows fit, and the list stops when
    // the last one is in view.
    Press({Key::Down, Key::Down, Key::Down, Key::Down, Key::Down});
    EXPECT_EQ(window->scrollValue_, 3);
}

TEST_F(FacilityTest, ChoosingFromTheListsFliesThere) {
    Build(AppData::CHIP_TEA_HOUSE);
    Show(OpenFacilityGroups());
    Press({SELECT, Key::Right, BACK});
    EXPECT_EQ(TopType(), SubForm::TYPE_FACILITY_GROUP_LIST);
    // The first key opens the group and the second picks a facility in it, which closes both lists
    // and turns the game to the map.
    Press({SELECT, SELECT});
    EXPECT_EQ(TopType(), NO_WINDOW);
    EXPECT_EQ(game.frmGame_->state_, GameForm::STATE_CATCH);

    // Without this flag on any model the second group has no members, and choosing it opens
    // nothing.
    for (ChipModel& model : game.chipModels_) model.flag_ &= ~ChipModel::FLAG_VOTES;
    Show(OpenFacilityGroups());
    Press({Key::Down, SELECT});
    EXPECT_EQ(TopType(), SubForm::TYPE_FACILITY_GROUP_LIST) << "an empty list";
}

TEST_F(FacilityTest, AnnouncementsAreWatchedOneAfterTheOther) {
    Announce(*game.chipModels_[AppData::CHIP_TEA_HOUSE]);
    Announce(*game.characters_[7]);
    // The one announced last is watched first. Keys that come after Run(20) don't close the window
    // yet; one after three more does, and the next announcement follows.
    for (int type : {SubForm::TYPE_NEW_VILLAGE, SubForm::TYPE_NEW_BUILD}) {
        Run(20);
        Press({SELECT, BACK});
        EXPECT_EQ(TopType(), type);
        Run(3);
        Press({SELECT});
    }
    EXPECT_EQ(TopType(), NO_WINDOW);
}

}  // namespace
}  // namespace vadrin
