// What the player does to the map: where things fit, what they cost, and fingers, mouse and keys that do it.
#include <gtest/gtest.h>

#include <random>

#include "game/menus/story/talk_window.h"
#include "game/screen/hands/placement.h"
#include "game/world/world_map.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

using A = AppData;
using host::Key;

constexpr int ROAD = PlayedVillage::ROAD, RIVER = 6, SLOPE = 7, GRASS = 3, ROCK = 12;
constexpr char NO_MONEY[] = "資金が足りません";

/// The select key on a cell; gives the refusal.
std::string UseAt(PlayedVillage& v, int xi, int yi) {
    // The order counts: the tool turns its model to suit the cell it points at, so the cursor has
    // to be there first.
    v.PointAt(xi, yi);
    v.screen->tool_.AutoRotateBuild();
    return v.screen->tool_.Use();
}

// Model and frame of all cells, row by row; the test of the devices finds a cell at yi * width +
// xi.
std::vector<Place> Layout(const Map& map) {
    std::vector<Place> cells;
    map.ForEachCell([&](const MapChip& cell) {
        cells.push_back({cell.GetModelId(), cell.GetFrame()});
    });
    return cells;
}

TEST(Placement, EveryAnswer) {
    AppData& game = NewVillage();
    Map& map = *game.map_;
    constexpr Place LAWN{22, 25}, FOREIGN{15, 25}, OFF{40, 25}, HOUSE{24, 28}, SHOP{29, 30},
        STREET{25, 29}, STONE{23, 25}, HILL{24, 25}, BROOK{25, 25}, LAKE{28, 25}, VILLA{23, 27};
    const MapChip& villa = *map.Build(A::CHIP_HOUSE3, VILLA[0], VILLA[1], true);
    map.Build(ROCK, STONE[0], STONE[1], true);
    map.Build(SLOPE, HILL[0], HILL[1], true, 0);
    map.Build(RIVER, BROOK[0], BROOK[1], true);
    // Nine cells of water with LAKE in the middle, so a bridge there has no land beside it. BROOK
    // is a single cell of water with land next to it.
    map.ForEachCell({27, 24, 3, 3},
                    [&](MapChip& cell) { map.Build(RIVER, cell.xi_, cell.yi_, true); });
    const struct {
        int model;
        Place at;
        BuildInfo info;
    } cases[] = {
        {A::CHIP_HOUSE1, LAWN, BUILDINFO_OK},
        {A::CHIP_HOUSE1, STREET, BUILDINFO_OK},
        {A::CHIP_HOUSE2, HOUSE, BUILDINFO_OK},
        {A::CHIP_HOUSE1, FOREIGN, BUILDINFO_NG},
        {A::CHIP_HOUSE1, OFF, BUILDINFO_NG},
        {A::CHIP_HOUSE1, BROOK, BUILDINFO_NG},
        {A::CHIP_HOUSE1, STONE, BUILDINFO_NG},
        {A::CHIP_HOUSE1, HOUSE, BUILDINFO_EXIST},
        {A::CHIP_HOUSE2, VILLA, BUILDINFO_EXIST},
        {A::CHIP_HOUSE1, HILL, BUILDINFO_SLOPE},
        {ROAD, LAWN, BUILDINFO_OK},
        {ROAD, STREET, BUILDINFO_EXIST},
        {ROAD, HOUSE, BUILDINFO_NG},
        {ROAD, SHOP, BUILDINFO_NG},
        {A::CHIP_BRIDGE, BROOK, BUILDINFO_OK},
        {A::CHIP_BRIDGE, LAWN, BUILDINFO_NG},
        {A::CHIP_BRIDGE, LAKE, BUILDINFO_BRIDGE_NO_LAND},
        {A::CHIP_MINE00, HILL, BUILDINFO_OK},
        {A::CHIP_MINE00, LAWN, BUILDINFO_UNSLOPE},
    };
    for (const auto& c : cases) {
        // The table holds rules that are easy to miss: a house may go on a road or replace a
        // simpler house, but a road may not go over a building. A mine wants a slope, where a
        // house can't stand.
        const Placement placement{map, *game.chipModels_[c.model]};
        EXPECT_EQ(placement.GetBuildPossible(c.at[0], c.at[1]), c.info)
            << c.model << " at " << c.at[0] << "," << c.at[1];
    }
    EXPECT_STREQ(GetBuildImpossibleExplain(BUILDINFO_OK), "");
    EXPECT_STREQ(GetBuildImpossibleExplain(BUILDINFO_BRIDGE_NO_LAND), "橋は陸に接続して下さい");

    const Placement moved{map, *villa.GetModel(), 0, &villa};
    EXPECT_EQ(moved.GetBuildPossible(HOUSE[0], HOUSE[1]), BUILDINFO_EXIST);

    // A hut of two cells with one of them beyond the border; and moved onto its own place
    const Placement hut{map, *game.chipModels_[A::CHIP_LOGGING]};
    const int top = game.territoryData_[4]->rect_[1];
    // Unturned, the hut covers its cell and the one above it, here a row beyond the border. With
    // true the border doesn't count, and the same place is fine.
    EXPECT_EQ(hut.GetBuildPossible(22, top), BUILDINFO_NG);
    EXPECT_EQ(hut.GetBuildPossible(22, top, true), BUILDINFO_OK);
    const MapChip& anchor = *map.Build(A::CHIP_LOGGING, 22, 26, true, 0);
    // The standing hut covers rows 25 and 26, the new one would cover 26 and 27, so row 26
    // clashes. For the hut that moves, its own cells count as free.
    EXPECT_EQ(hut.GetBuildPossible(22, 27), BUILDINFO_EXIST);
    EXPECT_EQ((Placement{map, hut.model, 0, &anchor}.GetBuildPossible(22, 27)), BUILDINFO_OK);
}

TEST(Tool, ARoadCostsOnlyWhereItIsLaid) {
    PlayedVillage v;
    v.map.Build(ROAD, 24, 25, true);
    v.map.Build(A::CHIP_HOUSE1, 26, 25, true);
    v.screen->BuildMode(ROAD);
    // The first use marks the start. From 23 to 28 the road passes a paved cell at 24 and a house
    // at 26, which leaves four cells at 5, so 20. With 19 nothing is laid, and the start stays for
    // the next try.
    UseAt(v, 23, 25);
    v.Money() = 19;
    const auto before = Layout(v.map);
    EXPECT_EQ(UseAt(v, 28, 26), NO_MONEY);
    EXPECT_EQ(Layout(v.map), before);

    v.Money() = 20;
    EXPECT_EQ(UseAt(v, 28, 26), "");
    EXPECT_EQ(v.Money(), 0);
    for (int xi = 23; xi <= 28; ++xi)
        EXPECT_EQ(v.Cell(xi, 25).GetModelId(), xi == 26 ? A::CHIP_HOUSE1 : ROAD);

    v.Money() = 100;
    v.screen->DestructMode();
    UseAt(v, 28, 25);
    UseAt(v, 25, 25);
    // Three paved cells at 2 each; the house between them is neither torn down nor charged.
    EXPECT_EQ(v.Money(), 100 - 3 * 2);
    for (int xi : {25, 27, 28})
        EXPECT_EQ(v.Cell(xi, 25).GetModelId(), GRASS) << "the ground was kept";
    EXPECT_EQ(v.Cell(26, 25).GetModelId(), A::CHIP_HOUSE1);
}

TEST(Tool, RefusalsTakeNothing) {
    PlayedVillage v;
    constexpr int LANTERN = 41;
    ChipModel& lantern = *v.game.chipModels_[LANTERN];
    const auto before = Layout(v.map);
    v.Money() = 79;
    v.screen->BuildMode(A::CHIP_HOUSE1);
    EXPECT_EQ(UseAt(v, 24, 25), NO_MONEY);
    // With 79 the money is still short by one, so this answer shows that the place is judged
    // before the price.
    EXPECT_EQ(UseAt(v, 31, 25), "そこには建てられません");
    lantern.haveNum_ = 0;
    v.screen->BuildMode(LANTERN);
    EXPECT_EQ(UseAt(v, 24, 25), "その施設は持っていません");
    EXPECT_EQ(Layout(v.map), before);

    // A facility from the stock costs no money but one piece. As that was the last, the tool is
    // put away, and tearing the lantern down gives the piece back.
    lantern.haveNum_ = 1, lantern.price_ = -1;
    EXPECT_EQ(UseAt(v, 24, 25), "");
    EXPECT_EQ(v.Money(), 79);
    EXPECT_EQ(v.screen->state_, GameForm::STATE_MAIN) << "that was the last one";
    v.screen->DestructMode();
    UseAt(v, 24, 25);
    EXPECT_EQ(lantern.haveNum_, 1);
}

TEST(Tool, AResidentKeepsHisHouseWhenItIsReplacedOrMoved) {
    PlayedVillage v;
    const Ptr<Human> resident = v.game.humans_[Human::TYPE_VILLAGER].FirstElement();
    const Ptr<Building> first = v.map.Build(A::CHIP_HOUSE1, 24, 25, true)->GetBuilding();
    // House and resident point at each other. The old house has to let go of him first, or two
    // houses would claim the same person.
    if (resident->house_) resident->house_->human_ = nullptr;
    first->human_ = resident, resident->house_ = first;

    v.Money() = 400 + 20;
    v.screen->BuildMode(A::CHIP_HOUSE2);
    UseAt(v, 24, 25);
    EXPECT_EQ(resident->house_->model_->id_, A::CHIP_HOUSE2);
    EXPECT_EQ(v.Cell(24, 25).GetBuilding()->human_, resident);

    v.screen->ReplaceMode();
    UseAt(v, 24, 25);
    // The first use has picked the house up. The refused move leaves it in its place and in hand,
    // so with 20 a single use is enough.
    v.Money() = 19;
    EXPECT_EQ(UseAt(v, 27, 25), NO_MONEY);
    EXPECT_EQ(v.Cell(24, 25).GetBuilding(), resident->house_);
    v.Money() = 20;
    UseAt(v, 27, 25);
    EXPECT_EQ(v.Money(), 0);
    EXPECT_EQ(v.Cell(27, 25).GetBuilding(), resident->house_);
    EXPECT_EQ(resident->house_->human_, resident);
    EXPECT_EQ(v.Cell(24, 25).GetModelId(), GRASS);
    EXPECT_EQ(UseAt(v, 27, 25), NO_MONEY);
}

TEST(Tool, TurningKeepsEverything) {
    PlayedVillage v;
    const Ptr<Building> hut = v.map.Build(A::CHIP_LOGGING, 25, 26, true, 0)->GetBuilding();
    hut->AddStock(A::ITEM_WOOD, 7);
    const int64_t money = v.Money();
    // Picked up by its upper cell, which isn't the one it was built at. Turned, it keeps the lower
    // cell and takes the one to the left, and as it stays in place this is free.
    v.screen->ReplaceMode(&v.Cell(25, 25));
    v.screen->tool_.RotateBuildModel();
    UseAt(v, 25, 26);
    EXPECT_EQ(v.Money(), money);
    EXPECT_EQ(hut->GetFootprint(), (CellRect{24, 26, 2, 1}));
    EXPECT_EQ(v.Cell(24, 26).GetBuilding(), hut);
    EXPECT_EQ(v.Cell(25, 25).GetModelId(), GRASS);
    EXPECT_EQ(hut->GetStockTotal(), 7);

    v.screen->DestructMode();
    UseAt(v, 24, 26);
    for (int xi : {24, 25}) EXPECT_EQ(v.Cell(xi, 26).GetModelId(), GRASS);
}

TEST(Tool, AShopThatMovesKeepsItsNameAndWhatItSells) {
    PlayedVillage v;
    Building& shop = *v.map.Build(A::CHIP_CHOPHOUSE, 25, 26, true)->GetBuilding();
    const Ints& goods = shop.model_->saleItems_;
    const int sold = shop.saleItem_ = goods[goods.Length() - 1];
    shop.name_ = "Ours";
    v.screen->ReplaceMode(&v.Cell(25, 26));
    UseAt(v, 28, 25);
    const Building& moved = *v.Cell(28, 25).GetBuilding();
    EXPECT_TRUE(moved.IsConstructing());
    EXPECT_EQ(moved.name_, "Ours");
    EXPECT_EQ(moved.saleItem_, sold);
}

// ---- Fingers, mouse and keys

enum Device { FINGER, MOUSE, KEYS };

/// Brings the tool to a cell, and uses it there.
void Work(PlayedVillage& v, Device device, int xi, int yi) {
    if (device != KEYS) {
        // If the tool is already there, a tap to bring it would use it, and the second tap would
        // use it twice.
        if (v.screen->GetCurCellLocation() != Place{xi, yi}) v.Tap(v.InView(xi, yi));
        v.Frames(7);
        return v.Tap(v.InView(xi, yi));
    }
    // Goes across first, then up or down. Within 2 pixels counts as there, because a short press
    // moves the cursor 3 across and could swing around an exact goal. Turns left over after that
    // do nothing.
    for (int i = 0; i < 200; ++i) {
        const auto [x, y] = v.screen->camera_.Cursor();
        const auto [toX, toY] = v.Cell(xi, yi).GetCenter();
        if (std::abs(toX - x) > 2) {
            v.Press(toX > x ? Key::Right : Key::Left);
        } else if (std::abs(toY - y) > 2) {
            v.Press(toY > y ? Key::Down : Key::Up);
        }
    }
    v.Press(Key::Return);
}

void PressSoftKey(PlayedVillage& v, Device device, bool left) {
    if (device == KEYS) return v.Press(left ? Key::ShiftLeft : Key::Escape);
    v.Tap({left ? 30 : 210, GameView::GetInstance()->GetGameHeight() + 18});
}

class Devices : public testing::TestWithParam<Device> {};

TEST_P(Devices, BuildPaveTurnMoveAndRemove) {
    const Device device = GetParam();
    PlayedVillage v;
    v.mouse = device == MOUSE;
    v.Money() = 1000;
    auto expected = Layout(v.map);
    auto model = [&](int xi, int yi) { return v.Cell(xi, yi).GetModelId(); };
    v.PointAt(27, 27);

    v.screen->BuildMode(A::CHIP_HOUSE1);
    Work(v, device, 25, 25);
    EXPECT_EQ(model(25, 25), A::CHIP_HOUSE1);
    v.screen->BuildMode(ROAD);
    Work(v, device, 27, 25);
    Work(v, device, 27, 28);
    v.screen->ReplaceMode();
    Work(v, device, 25, 25);
    PressSoftKey(v, device, true);
    Work(v, device, 25, 25);
    EXPECT_EQ(v.Cell(25, 25).GetFrame(), 1);
    Work(v, device, 25, 25);
    Work(v, device, 23, 26);
    EXPECT_EQ(model(23, 26), A::CHIP_HOUSE1);
    v.screen->DestructMode();
    Work(v, device, 23, 26);
    // The house costs 80, four cells of road 5 each, the move 20 and the removal 10. The turn
    // costs nothing.
    EXPECT_EQ(v.Money(), 1000 - 80 - 4 * 5 - 20 - 10);
    PressSoftKey(v, device, false);
    EXPECT_EQ(v.screen->state_, GameForm::STATE_MAIN);

    v.map.ForEachCell([&](const MapChip& cell) {
        const bool isPaved = cell.xi_ == 27 && cell.yi_ >= 25 && cell.yi_ <= 28;
        const int before =
            expected[static_cast<size_t>(cell.yi_ * v.map.GetWidthNum() + cell.xi_)][0];
        EXPECT_EQ(cell.GetModelId(), isPaved ? ROAD : before) << cell.xi_ << "," << cell.yi_;
    });
}

INSTANTIATE_TEST_SUITE_P(Hands, Devices, testing::Values(FINGER, MOUSE, KEYS));

TEST(Touches, ThreePixelsAreATapAndFourADrag) {
    for (const int travel : {3, 4}) {
        PlayedVillage v;
        v.PointAt(25, 25);
        v.screen->BuildMode(A::CHIP_HOUSE1);
        const auto [x, y] = v.InView(25, 25);
        v.Down({x, y});
        v.Move({x + travel, y});
        v.Up();
        v.Frames(1);
        EXPECT_EQ(v.Cell(25, 25).GetModelId(), travel == 3 ? A::CHIP_HOUSE1 : GRASS);
    }
}

TEST(Touches, AFingerOnTheToolDragsTheToolAndElsewhereTheMap) {
    PlayedVillage v;
    const Camera& camera = v.screen->camera_;
    v.PointAt(25, 26);
    v.screen->BuildMode(ROAD);
    const int camX = camera.camX_;
    // The finger goes down on the tool's own cell, so it pulls the road's end along: 25 to 27
    // makes three cells, and the camera stays.
    v.Down(v.InView(25, 26));
    v.Move(v.InView(27, 26));
    v.Up();
    EXPECT_EQ(camera.camX_, camX);
    EXPECT_EQ(v.screen->tool_.GetBuildRoadList().size(), 3u);
    EXPECT_EQ(v.Cell(26, 26).GetModelId(), GRASS) << "until he taps";

    v.Down({60, 60});
    v.Move({70, 60});
    EXPECT_NE(camera.camX_, camX);
}

TEST(Touches, AClickMeansTheCellUnderItAndNeverMovesTheMap) {
    for (const int scale : {75, 100, 200}) {
        PlayedVillage v;
        v.mouse = true;
        v.Money() = 100000;
        v.PointAt(25, 26);
        Camera& camera = v.screen->camera_;
        camera.SetScale(scale);
        const Place view{camera.camX_, camera.camY_};
        auto model = [&](Place cell) { return v.Cell(cell[0], cell[1]).GetModelId(); };
        // A click on another cell brings the tool there, and one on the tool's own cell uses it.
        // This helper checks that the tool ends up on the clicked cell and that the view hasn't
        // shifted.
        auto click = [&](Place cell) {
            v.Tap(v.InView(cell[0], cell[1]));
            v.Frames(1);
            EXPECT_EQ(v.screen->GetCurCellLocation(), cell);
            EXPECT_EQ((Place{camera.camX_, camera.camY_}), view);
        };
        constexpr Place A_LOT{25, 25}, NEXT{24, 25}, THIRD{26, 26};

        v.screen->BuildMode(A::CHIP_HOUSE1);
        // Three clicks on changing cells move the tool three times and build nothing, though A_LOT
        // is clicked twice. The next one, on the same cell as the last, builds.
        for (const Place cell : {A_LOT, NEXT, A_LOT}) {
            click(cell);
            EXPECT_EQ(model(cell), GRASS) << scale;
        }
        click(A_LOT);
        EXPECT_EQ(model(A_LOT), A::CHIP_HOUSE1);

        v.screen->BuildMode(ROAD);
        click(NEXT);
        EXPECT_FALSE(v.screen->tool_.HasStart());
        click(NEXT);
        EXPECT_TRUE(v.screen->tool_.HasStart());
        // This moves the end of the road and lays nothing. Back at NEXT, start and end are one
        // cell, and the second click there lays it.
        click(THIRD);
        EXPECT_EQ(model(NEXT), GRASS);
        click(NEXT);
        click(NEXT);
        EXPECT_EQ(model(NEXT), ROAD);

        v.screen->ReplaceMode();
        click(A_LOT);
        EXPECT_FALSE(v.screen->tool_.HoldsFacility());
        click(A_LOT);
        click(THIRD);
        EXPECT_EQ(model(A_LOT), A::CHIP_HOUSE1);
        click(THIRD);
        EXPECT_EQ(model(THIRD), A::CHIP_HOUSE1);

        v.screen->DestructMode();
        // The tool still stands on THIRD, where a click would tear the house down at once. The
        // detour makes the next click an arriving one.
        click(A_LOT);
        click(THIRD);
        EXPECT_EQ(model(THIRD), A::CHIP_HOUSE1);
        click(THIRD);
        EXPECT_NE(model(THIRD), A::CHIP_HOUSE1);
    }
}

TEST(Touches, AClickAtTheEdgeOfTheViewUsesTheToolWhereItIs) {
    PlayedVillage v;
    v.mouse = true;
    v.Money() = 1000;
    Camera& camera = v.screen->camera_;
    const auto [x, y] = v.Cell(25, 25).GetCenter();
    // Puts the cell 10 pixels from the left edge of the view, where a scroll during the slow click
    // would shift it away from the mouse.
    camera.SetCameraPosition(x - 10, y - 60);
    v.screen->BuildMode(A::CHIP_HOUSE1);
    for (int i = 0; i < 2; ++i) {
        v.Down(v.InView(25, 25));
        v.Frames(10);  // a slow click
        v.Up();
    }
    v.Frames(1);
    EXPECT_EQ(v.Cell(25, 25).GetModelId(), A::CHIP_HOUSE1);
}

TEST(Touches, TheWheelZoomsFromItsFirstNotchAndBuildsNothing) {
    PlayedVillage v;
    v.mouse = true;
    v.PointAt(25, 26);
    v.screen->BuildMode(ROAD);
    v.Input().mouseAt(v.OnScreen(v.InView(25, 26)));
    // A notch is 0.1 on the wheel input and 10 points of scale, so 100 goes to 110, 130, 90 and
    // back to 100. None of it may count as a click on the tool.
    for (const auto& [notches, scale] : {Place{1, 110}, {2, 130}, {-4, 90}, {1, 100}}) {
        v.Input().wheel(0.1f * static_cast<float>(notches));
        v.Frames(notches == 2 ? 15 : 2);
        EXPECT_EQ(v.screen->GetScale(), scale);
    }
    EXPECT_FALSE(v.screen->tool_.HasStart());
    v.Tap(v.InView(25, 26));
    EXPECT_TRUE(v.screen->tool_.HasStart()) << "the next click is a whole one";
}

TEST(Touches, TheFirstTapFollowsAPersonTheSecondOpensHimAndOneElsewhereLetsGo) {
    PlayedVillage v;
    const Ptr<Human> human = v.game.humans_[Human::TYPE_VILLAGER].FirstElement();
    human->ChangeState(Human::STATE_NORMAL);
    human->ClearScript();
    human->hideCount_ = 0;
    human->SetPosition(v.Cell(25, 25).GetCenter(), Human::DIR_DOWN);
    human->script_.AddCommandWait(1000);
    v.PointAt(26, 25);
    v.Frames(1);
    // Asked anew for each tap, as the camera follows him. It aims 15 pixels above the point he is
    // drawn at.
    auto body = [&] { return v.screen->camera_.ToView(human->drawX_, human->drawY_ - 15); };
    // With the flag off, the first follow brings the guide's explanation, which has to be read to
    // its end before the person can be tapped again.
    v.game.Off(A::FLAG_EXPL_CUSTOMER_FOLLOW);
    v.Tap(body());
    v.Frames(1);
    ASSERT_TRUE(v.Top().As<TalkWindow>());
    EXPECT_EQ(v.Top().As<TalkWindow>()->GetSpeaker(), A::CHARA_GUIDE);
    for (int i = 0; i < 50 && !v.screen->Active(); ++i) v.Press(Key::Return);
    ASSERT_TRUE(v.screen->Active()) << "the talk doesn't end";
    v.Frames(10);
    EXPECT_EQ(v.screen->focus_, human);
    EXPECT_TRUE(v.screen->trackingFocus_);
    EXPECT_EQ(v.screen->camera_.Cursor()[0], human->drawX_);

    v.Tap(body());
    EXPECT_EQ(v.Top().As<SubForm>()->type_, SubForm::TYPE_CHARAINFO);
    v.Press(Key::Escape);
    v.Frames(1);

    v.Tap(v.InView(25, 27));
    EXPECT_FALSE(v.screen->focus_);
    EXPECT_TRUE(v.screen->Active());
}

TEST(Touches, TheFirstTapMarksALordAndTheSecondOpensHim) {
    PlayedVillage v;
    v.game.On(A::FLAG_MAP);
    v.Frames(1);
    PressSoftKey(v, FINGER, true);
    ASSERT_EQ(v.screen->state_, GameForm::STATE_WORLD);
    const LordData& rival = *v.game.lordData_[1];
    const auto [x, y] = v.game.worldMap_->GetCursorPosition(rival.position_[0], rival.position_[1]);
    // The cursor begins 30 pixels beside the lord, so that the mark has to come from the tap and
    // not from where the cursor stood.
    v.screen->worldCamera_.SetCursor(x + 30, y);
    v.Tap(v.screen->worldCamera_.ToView(x, y));
    EXPECT_EQ(v.screen->worldFocus_.worldMarkLord_, rival.id_);
    EXPECT_TRUE(v.screen->Active());
    v.Tap(v.screen->worldCamera_.ToView(x, y));
    EXPECT_EQ(v.Top().As<SubForm>()->type_, SubForm::TYPE_LORD);
}

/// Whatever is done, the books add up and the back key leads home.
TEST(Hands, AtRandom) {
    PlayedVillage v;
    v.game.On(A::FLAG_MAP);
    v.Money() = 50000;
    constexpr int MODELS[] = {
        ROAD, A::CHIP_HOUSE1, A::CHIP_HOUSE2, A::CHIP_LOGGING, A::CHIP_TEA_HOUSE, A::CHIP_WOOD};
    constexpr Key KEYS_[] = {Key::Up,     Key::Down,      Key::Left,     Key::Right,
                             Key::Return, Key::ShiftLeft, Key::Backspace};
    // A fixed seed makes the rolls the same each time, so a failure at step i can be repeated.
    std::mt19937 random(5);
    auto roll = [&](int n) { return static_cast<int>(random() % static_cast<unsigned>(n)); };
    // The price of all buildings. Together with the money it must not grow while the tool is in
    // hand: building changes one into the other, and fees take away.
    auto worth = [&] {
        int64_t sum = 0;
        for (const Ptr<Building> building : v.map.buildings_) sum += building->model_->price_;
        return sum;
    };
    for (int i = 0, count = std::getenv("VADRIN_LONG") ? 100000 : 400; i < count; ++i) {
        // Refilled before the sum is taken, or the gift would look like a gain.
        if (v.Money() < 0) v.Money() = 50000;
        const bool standsStill = v.screen->HoldsTool();
        const int64_t before = worth() + v.Money();
        const host::Vec2 at = v.OnScreen({roll(240), 35 + roll(200)});
        // Of 40 values, 0 to 7 stand for the rare actions, one chance in 40 each. The other 32
        // fall on 8 to 11, eight each, so a finger goes down in a fifth of the steps, up in
        // another, and keys take two fifths.
        switch (const int what = roll(40); what < 8 ? what : 8 + what % 4) {
            case 0: v.screen->BuildMode(MODELS[roll(6)]); break;
            case 1: roll(2) ? v.screen->DestructMode() : v.screen->ReplaceMode(); break;
            case 2: v.Input().down(1, at); break;
            case 3:
            case 4:
            case 5: v.Input().up(1); break;
            case 6: v.Input().mouseAt(at), v.Input().wheel(roll(2) ? 0.1f : -0.1f); break;
            case 7: v.Input().move(0, at); break;
            case 8: v.Input().down(0, roll(2) ? at : v.OnScreen({120, 135})); break;
            case 9: v.Input().up(0); break;
            default: v.Input().key(KEYS_[roll(7)], roll(3) == 0); break;
        }
        v.Frames(1);
        ASSERT_TRUE(v.Top()) << i << ": " << v.ErrorLog();
        if (!v.screen->Active()) FormManager::GetInstance()->RemoveAllDialogs(), v.Frames(1);
        // Time may bring income, so the books are compared only if the tool was held before and
        // after the step.
        if (standsStill && v.screen->HoldsTool()) { ASSERT_LE(worth() + v.Money(), before) << i; }
        if (i % 200 < 199) continue;
        // Every 200 steps the keys and fingers are let go, and at most 60 presses have to lead
        // back to the village. A scene wants Return, anything else the back key.
        v.Input().clear();
        for (int back = 0; back < 60 && v.screen->state_ != GameForm::STATE_MAIN; ++back)
            v.Press(v.screen->scene_ ? Key::Return : Key::Backspace);
        ASSERT_EQ(v.screen->state_, GameForm::STATE_MAIN) << i;
    }
    EXPECT_EQ(v.ErrorLog(), "");
}

}  // namespace
}  // namespace vadrin
