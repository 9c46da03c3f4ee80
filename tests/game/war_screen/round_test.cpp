// A whole round as a player makes it: village, world map, the lord's window, the march, the war, the castle's fall, and
// the villagers walking home.
#include "game/menus/sub_form.h"
#include "game/world/world_map.h"
#include "tests/game/war_screen/war_screen.h"

namespace vadrin::wars {
namespace {

using host::Key;

enum class Hand { Keys, Finger };

struct Round : testing::TestWithParam<Hand>, WarScreen {
    bool ByKeys() const { return GetParam() == Hand::Keys; }

    void PressLeftSoftKey() {
        if (ByKeys()) return Press(Key::ShiftLeft);
        Tap({30, GameView::GetInstance()->GetGameHeight() + 20});
    }

    /// The command of the top window that has this touch value, and on which its cursor stands.
    void Confirm(int value) {
        Frames(3);
        if (ByKeys()) return Press(Key::Return);
        const TouchComponent& area =
            *GameView::GetInstance()->GetComponent(GameView::ID_DLGCMD, value);
        Tap({area.x + area.width / 2, area.y + area.height / 2});
    }

    void OpenWindowOf(const LordData& lord) {
        const auto [x, y] = game.worldMap_->GetCursorPosition(lord.position_[0], lord.position_[1]);
        if (ByKeys()) {
            Press(Key::Return);  // our own castle, and from there the next page
            Frames(3);
            return Press(Key::Right);
        }
        for (int tap = 0; tap < 2; ++tap) Tap(screen->worldCamera_.ToView(x, y));
    }

    /// Talks are heard to the end and chests opened; else the top screen goes on, unpainted.
    template <class Done>
    void PlayUntil(Done done) {
        for (int frames = 0; !done(); ++frames) {
            ASSERT_LT(frames, 5000) << Top()->ToString();
            if (Top()->GetId() == AppData::FORMID_SUB || (screen->scene_ && frames % 20 == 0)) {
                ByKeys() ? Press(Key::Return) : Tap({120, 140});
            } else if (frames % 10 == 0 || Top()->GetProcessMode() == FormManager::MODE_INIT) {
                Frames(1);
            } else {
                Top()->Update();
            }
        }
    }
};

TEST_P(Round, FromTheVillageToWarAndHome) {
    const size_t silence = TestScreen().log().size();
    const int villagers = game.humans_[Human::TYPE_VILLAGER].Size();
    LordData& rival = *game.lordData_[MUGINO];
    SetStrength(*game.lordGeneral_, {80, 40, 0, 0});
    game.On(AppData::FLAG_MAP);
    screen->SetStateSoftLabel();
    Frames(2);

    PressLeftSoftKey();
    ASSERT_EQ(screen->state_, GameForm::STATE_WORLD);
    Frames(3);
    OpenWindowOf(rival);
    Confirm(0);
    Confirm(GameView::VALUE_SELECT | 2);
    PlayUntil([&] { return game.warLord_ == rival.id_ && screen->Active(); });
    ASSERT_GT(game.warBattleForce_.Length(), 0);
    EXPECT_EQ(game.humans_[Human::TYPE_VILLAGER].Size(), villagers - game.warBattleForce_.Length());

    PlayUntil([&] { return form.CanRetire() && Canvas::GetInstance()->GetSoftLabelL() == "省略"; });
    Frames(1);
    PressLeftSoftKey();
    EXPECT_TRUE(form.GetBattle().IsSkipped());
    PlayUntil([&] { return !form.CanRetire(); });
    EXPECT_EQ(form.GetBattle().Result(), RESULT_VICTORY);
    Frames(5);
    EXPECT_NE(TestScreen().log().find("sound victory_jingle", silence), std::string::npos);

    PlayUntil([&] { return rival.state_ == LordData::STATE_COMPLETE && game.warLord_ == -1; });
    PlayUntil([&] { return screen->Active() && !screen->scene_; });
    EXPECT_GE(game.humans_[Human::TYPE_VILLAGER].Size(), villagers);
    EXPECT_EQ(game.characters_[FIRST_VILLAGER]->state_, Character::STATE_VILLAGE);
    EXPECT_EQ(ErrorLog(), "");
}

INSTANTIATE_TEST_SUITE_P(By, Round, testing::Values(Hand::Keys, Hand::Finger));

}  // namespace
}  // namespace vadrin::wars
