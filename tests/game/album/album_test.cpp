// A played game as its player sees and hears it, from the title into a battle. It goes on from a save of the release:
// when that one doesn't load any more, neither do the players' own.
#include <gtest/gtest.h>

#include "game/menus/sub_form.h"
#include "game/screen/game_form.h"
#include "game/startup/screens_of_the_game.h"
#include "game/state/app/form_manager.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

using host::Key;

class Album : public testing::Test {
protected:
    Album() {
        std::filesystem::copy(SOURCE "/tests/game/album/save", TestScreen().folder / "data",
                              std::filesystem::copy_options::recursive |
                                  std::filesystem::copy_options::overwrite_existing);
        HandOverScreens();
        running.emplace();
    }

    void Frames(int count) {
        for (int i = 0; i < count; ++i) running->Frame();
    }
    void Press(std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            running->Press(key);
            Frames(4);  // a window opens
        }
    }
    static Ref<FormBase> Top() { return FormManager::GetInstance()->GetTopForm(); }
    static bool IsTalking() {
        const Ref<SubForm> window = Top().As<SubForm>();
        return window && window->type_ == SubForm::TYPE_TALK;
    }
    void ReadOn() {
        for (int i = 0; i < 50 && !Game().frmGame_->Active(); ++i) Press({Key::Return});
    }
    /// Leaves what is open first. The rows are those of the main menu and of the one beside it.
    void OpenFromMenu(std::initializer_list<int> rows) {
        for (int i = 0; i < 50 && !Game().frmGame_->Active(); ++i) Press({Key::Escape});
        ASSERT_TRUE(Game().frmGame_->Active()) << "a window doesn't close";
        Press({Key::M});
        for (const int row : rows) {
            Top()->SetTouchValue(GameView::VALUE_SELECT, row);
            Press({Key::Return});
        }
    }
    enum MainRow { BUILD, PEOPLE, SHOP = 3, INFO = 5 };
    enum InfoRow { VILLAGE = 2, ACCOUNTS };

    /// The village lives on, unpainted, until then or until a window opens.
    template <class Condition>
    static void Watch(Condition until) {
        GameForm& village = *Game().frmGame_;
        for (int i = 0; i < 5000 && village.Active() && !until(); ++i) village.Update();
    }

    /// Other versions of the libraries may round a colour otherwise.
    static void Page(const std::string& name) {
        EXPECT_TRUE(
            looksLike(TestScreen().picture(), "tests/game/album/expected/" + name + ".png", 16));
    }
    /// The first that have been heard.
    static std::vector<std::string> Sounds(size_t count) {
        std::vector<std::string> sounds;
        std::istringstream log(TestScreen().log());
        for (std::string frame, kind, name;
             log >> frame >> kind && std::getline(log >> std::ws, name);)
            if (kind == "sound" && sounds.size() < count) sounds.push_back(name);
        return sounds;
    }

    std::optional<RunningGame> running;
};

TEST_F(Album, FromTheTitleIntoABattle) {
    Frames(70);
    Page("title");
    Press({Key::Right, Key::Return, Key::Right});
    Page("records");
    Press({Key::Escape, Key::Left, Key::Return});
    Page("slots");
    Press({Key::Return, Key::Return});
    ASSERT_TRUE(Game().frmGame_) << "the save doesn't load, and neither do those of the "
                                    "players. If that is meant: ./check renew";

    auto never = [] { return false; };
    Watch(never);
    ReadOn();  // the Village News
    OpenFromMenu({INFO, ACCOUNTS});
    Page("accounts");
    OpenFromMenu({INFO, VILLAGE});
    Press({Key::Return});
    Page("upkeep");
    OpenFromMenu({SHOP});
    Page("shop");
    OpenFromMenu({PEOPLE, 0});
    Press({Key::Return});
    Page("villager");
    OpenFromMenu({BUILD});
    Page("plans");

    Press({Key::Escape, Key::ShiftLeft, Key::Return, Key::Right});  // the world, and who rules it
    Page("rival");
    Press({Key::Return, Key::Return});
    ASSERT_TRUE(IsTalking()) << "nobody takes leave";
    Page("talk");
    Press({Key::Return});
    Page("march");
    Press({Key::ShiftLeft});
    constexpr int SALES = 4;  // the last of them in view, and below it a notice
    Watch([sales = 0, money = int64_t{INT64_MAX}]() mutable {
        const int64_t before = std::exchange(money, Game().save_->lngs[AppData::SAVEL_MONEY]);
        return (sales += money > before) == SALES;
    });
    Frames(6);
    Page("village");

    for (int i = 0; i < 20 && Top()->GetId() != AppData::FORMID_ACTION; ++i) {
        Watch(never);
        Press({Key::Return});
    }
    for (int i = 0; i < 540; ++i) {
        if (IsTalking()) Press({Key::Return});
        Frames(1);
    }
    Page("battle");
    EXPECT_EQ(Sounds(5),
              (std::vector<std::string>{"title.ogg loop", "smoke.ogg", "village_later.ogg loop",
                                        "conch_horn.ogg", "corps_battle.ogg loop"}));
}

/// The village stands still while the player holds a tool, so a sale that has just begun stays in view.
TEST_F(Album, AHouseIsPlacedWhileAShopSells) {
    Frames(70);
    Press({Key::Return, Key::Return, Key::Return});
    ASSERT_TRUE(Game().frmGame_) << "the save doesn't load";
    GameForm& village = *Game().frmGame_;

    Ptr<MapChip> shop;
    Watch([&shop] {
        for (const Ptr<Human> visitor : Game().humans_[Human::TYPE_TRAVELER]) {
            if (visitor->state_ != Human::STATE_VISIT || visitor->purchases_.buyNum_ == 0) continue;
            if (visitor->frame_ / 2 != 8) continue;  // what he buys is in the air
            const Building& seller = *visitor->visit_;
            if (seller.model_->type_ == ChipModel::TYPE_SHOP) shop = seller.mapchip_;
        }
        return shop != nullptr;
    });
    ASSERT_TRUE(shop) << "nobody buys anything";

    village.BuildMode(AppData::CHIP_HOUSE1);
    const auto distance = [&shop](const MapChip& cell) {
        return std::abs(cell.xi_ - shop->xi_) + std::abs(cell.yi_ - shop->yi_);
    };
    Ptr<MapChip> lot;
    Game().map_->ForEachCell([&](MapChip& cell) {
        if (cell.GetBuilding() || !village.tool_.IsPermitted(cell.xi_, cell.yi_)) return;
        if (!lot || distance(cell) < distance(*lot)) lot = &cell;
    });
    ASSERT_TRUE(lot) << "no room for a house";
    const auto [x, y] = lot->GetCenter();
    village.camera_.SetCursor(x, y);
    Press({Key::Return});
    Frames(8);
    Page("building");
}

}  // namespace
}  // namespace vadrin
