// The real village as a picture, without a screen around it: what hides what, and what is painted anew.
#include <gtest/gtest.h>

#include "framework/render/offscreen.h"
#include "game/screen/picture/map_picture.h"
#include "game/screen/picture/stock_pile.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"
#include "host/desktop/gpu.h"
#include "host/desktop/machine.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

constexpr int TOP = 24, WIDTH = 240, HEIGHT = 256;
constexpr Place MEADOW{25, 26};  // a cell of our land with nothing around it

struct Difference {
    int pixels = 0;
    std::optional<Box> around;

    /// Of `b` against `a` moved by so much, where both show the map.
    Difference(const Picture& a, const Picture& b, int dx = 0, int dy = 0) {
        for (int y = TOP; y + dy < TOP + HEIGHT; ++y) {
            for (int x = 0; x + dx < WIDTH; ++x) {
                const host::Pixel p = a.at(x + dx, y + dy), q = b.at(x, y);
                if (std::abs(p.r - q.r) < 2 && std::abs(p.g - q.g) < 2 && std::abs(p.b - q.b) < 2)
                    continue;
                ++pixels;
                around = AppData::CompositeRect(around, Box{x, y, 1, 1});
            }
        }
    }
};

class VillagePictureTest : public testing::Test {
protected:
    VillagePictureTest() {
        Offscreen::DisposeAll();  // those that earlier tests have left on their screens
        game_.GatherVillagePictures();
        GameView::GetInstance()->SetScaleRatio(100);
        GameView::GetInstance()->SetSize(WIDTH, TOP + HEIGHT);
        game_.save_->ints[AppData::SAVEI_QUALITY2] = 0;
        const auto [x, y] = Map::GetCellCenter(MEADOW[0], MEADOW[1]);
        sight_.view.area = {x - WIDTH / 2, y - HEIGHT / 2, WIDTH, HEIGHT};
        picture_.emplace([this] { return sight_; });
    }

    Picture Shoot() {
        TestScreen().nextFrame();
        Offscreen::RunPasses();
        return Paint([&](Graphics& g) { picture_->Draw(g); });
    }

    int64_t CountDraws() {
        Shoot();
        const int64_t before = TestScreen().machine().gpu->draws();
        Shoot();
        return TestScreen().machine().gpu->draws() - before;
    }

    Human& Stand(Place at) {
        if (!walker_) walker_ = game_.CreateHuman(Human::TYPE_VILLAGER, 12);
        walker_->SetPosition(at, Human::DIR_DOWN);
        return *walker_;
    }

    AppData& game_ = NewVillage();
    Sight sight_;
    std::optional<MapPicture> picture_;
    Ptr<Human> walker_;
};

TEST_F(VillagePictureTest, AWalkerIsHiddenBehindAHouseAndSeenBeforeIt) {
    constexpr int GREAT_STORE = 130;  // 2 x 2
    const auto [xi, yi] = MEADOW;
    const Place before = Map::GetCellCenter(xi, yi + 1, 0, -4),
                right = Map::GetCellCenter(xi + 1, yi - 1, -4, 0),
                behind = Map::GetCellCenter(xi - 1, yi - 2, 0, 4),
                left = Map::GetCellCenter(xi - 2, yi - 1, 4, 0);
    const Picture meadow = Shoot();
    const auto seen = [&](const Picture& without, Place at) {
        Stand(at);
        return Difference(without, Shoot()).pixels;
    };
    const int whole = seen(meadow, before);
    ASSERT_GT(whole, 200);

    Stand({0, 0});
    game_.map_->Build(GREAT_STORE, xi, yi, true);
    const Picture store = Shoot();
    EXPECT_GT(seen(store, before), whole * 9 / 10);  // but for pixels that happen to be alike
    EXPECT_GT(seen(store, right), whole * 9 / 10);
    EXPECT_LT(seen(store, behind), whole / 10);
    EXPECT_LT(seen(store, left), whole / 10);

    // Seeing through roofs doesn't blur those who are in the open, even where they overlap
    game_.CreateHuman(Human::TYPE_VILLAGER, 13)
        ->SetPosition({before[0] + 5, before[1] + 4}, Human::DIR_UP);
    Stand(before);
    const Picture plain = Shoot();
    game_.save_->ints[AppData::SAVEI_QUALITY2] = 1;
    EXPECT_EQ(Difference(plain, Shoot()).pixels, 0);
    game_.RemoveHuman(game_.allHumans_.LastElement());
    EXPECT_GT(seen(store, behind), whole / 2);  // faintly, through the roof
}

TEST_F(VillagePictureTest, ScrollingShiftsThePictureAndAStepChangesOnlyItsSurroundings) {
    const auto [x, y] = Map::GetCellCenter(MEADOW[0], MEADOW[1]);
    Stand({x, y});
    const Picture first = Shoot();
    const int renders = picture_->CountStaticRenders();

    sight_.view.area[0] += 60;
    sight_.view.area[1] += 30;
    const Picture scrolled = Shoot();
    EXPECT_EQ(Difference(first, scrolled, 60, 30).pixels, 0);

    Stand({x + 2, y + 1});
    const Box changed = Difference(scrolled, Shoot()).around.value();
    EXPECT_LE(changed[2], 36);
    EXPECT_LE(changed[3], 44);
    EXPECT_EQ(picture_->CountStaticRenders(), renders);

    game_.map_->Build(5, MEADOW[0] + 1, MEADOW[1], true);  // a road
    EXPECT_GT(Difference(scrolled, Shoot()).pixels, 500);
    EXPECT_EQ(picture_->CountStaticRenders(), renders + 1);
}

TEST_F(VillagePictureTest, PaintingChangesNothingOfTheGame) {
    game_.map_->Build(AppData::CHIP_HOUSE1, MEADOW[0], MEADOW[1], false)
        ->building_->SetFukidashi(AppData::FUKIDASHI_KANSEI, 2, true);
    const Bytes before = game_.PackGame();
    const Picture first = Shoot();
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Shoot() == first);
    EXPECT_EQ(game_.PackGame(), before);

    MapPicture::Animate();
    MapPicture::Animate();
    EXPECT_FALSE(Shoot() == first);  // the balloon is gone
}

TEST_F(VillagePictureTest, APileTakesNoMoreThanItHasRoomFor) {
    Building& yard =
        *game_.map_->Build(AppData::CHIP_LOGGING, MEADOW[0], MEADOW[1], true)->building_;
    yard.AddStock(AppData::ITEM_WOOD, 99);
    for (const auto& [stock, pieces] : {std::pair{0, 0u}, {7, 7u}, {99, 15u}}) {
        SceneList scene;
        scene.Begin(sight_.view.area);
        InsertStockObject(scene, yard, yard.mapchip_->GetDrawX(), yard.mapchip_->GetDrawY(), stock);
        EXPECT_EQ(scene.GetLists().GetObjects(AppData::ZLIST_NORMAL).size(), pieces);
    }
}

TEST_F(VillagePictureTest, ACrowdOfEverybodyTakesFewDraws) {
    const auto [x, y] = Map::GetCellCenter(MEADOW[0], MEADOW[1]);
    for (const Character& chara : game_.characters_) {
        if (chara.type_ != Character::TYPE_VILLAGER && chara.type_ != Character::TYPE_TRAVELER)
            continue;
        game_.CreateHuman(Human::TYPE_VILLAGER, chara.id_)
            ->SetPosition({x + chara.id_ - 60, y - 40}, chara.id_ % 4);
    }
    game_.save_->ints[AppData::SAVEI_QUALITY2] = 1;
    EXPECT_LE(CountDraws(), 16);
}

TEST_F(VillagePictureTest, TheWorldMapIsWholeAtOnceAndTakesFewDraws) {
    Shoot();
    const Ints& home = game_.lordGeneral_->position_;
    const auto [x, y] = WorldMap::GetPosition(home[0], home[1]);
    sight_.mode = Sight::Mode::World;
    sight_.view.area = {x - WIDTH / 2, y - 80, WIDTH, HEIGHT - AppData::WORLDVIEW_INFO};
    sight_.world.focusId = 0;
    const Picture world = Shoot();
    int holes = 0;
    for (int row = TOP + 1; row < TOP + sight_.view.area[3]; ++row) {
        for (int column = 0; column < WIDTH; ++column) {
            const host::Pixel p = world.at(column, row);
            holes += p.r + p.g + p.b == 0;
        }
    }
    EXPECT_EQ(holes, 0);
    EXPECT_LE(CountDraws(), 16);
}

}  // namespace
}  // namespace vadrin
