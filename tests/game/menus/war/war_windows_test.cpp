// Planning a war: the lord, the army, its order, the land, and more soldiers.
#include "game/menus/war/army_window.h"
#include "game/menus/war/departure.h"
#include "game/menus/war/formation_window.h"
#include "game/menus/war/lord_window.h"
#include "game/screen/game_form.h"
#include "game/surface/game_view.h"
#include "game/village/people/human.h"
#include "game/war_screen/action_form.h"
#include "game/world/war_preparation.h"
#include "tests/game/menus/village_windows.h"

namespace vadrin {
namespace {

// The helpers set up people, lords and lands directly in the game's tables, and this has to happen
// before a window opens on them. The tests then plan the war with keys and touches, as a player
// would.
class WarWindowsTest : public VillageWindows {
protected:
    /// The only ones who live in the village.
    void Settle(const Ints& villagers) {
        for (Character& chara : game.characters_) {
            if (!chara.CheckVillage()) continue;
            // Both the walking figure and the state have to go: the character stays known to the
            // player but no longer lives here, and so cannot be drafted.
            game.RemoveHuman(game.SearchHuman(chara.id_));
            chara.state_ = Character::STATE_FINDED;
        }
        for (int id : villagers)
            game.frmGame_->AppearNewVillager(*game.characters_[id], true, false);
    }

    Ints FirstVillagers(int count) const {
        // Taken in the order of the table, and fewer than count if there are not enough villagers.
        Vector<int> ids;
        for (const Character& chara : game.characters_) {
            if (chara.type_ == Character::TYPE_VILLAGER && ids.Size() < count) ids.Add(chara.id_);
        }
        return AppData::IntegerVectorToIntAry(ids);
    }

    /// The first of his kind, whom the player knows from now on.
    LordData& Meet(int type) {
        for (LordData& lord : game.lordData_) {
            // The player's own general is passed over, as he cannot be an enemy. Asking twice for
            // the same type gives the same lord.
            if (lord.type_ != type || &lord == game.lordGeneral_) continue;
            lord.state_ = LordData::STATE_FINDED;
            return lord;
        }
        throw std::logic_error("no such lord");
    }

    TerritoryData& Land(bool wonInBattle) {
        for (TerritoryData& land : game.territoryData_) {
            // Only land that the player does not see yet is taken, either the kind won in battle
            // or the kind that is not.
            if (land.CheckVisible() || land.Check(TerritoryData::FLAG_BATTLE) != wonInBattle)
                continue;
            land.state_ = TerritoryData::STATE_FINDED;
            return land;
        }
        throw std::logic_error("no such land");
    }

    std::string FooterOf(const LordData& lord) {
        // The window is opened anew for each lord and closed again, so the next call starts from
        // the bare screen.
        const std::string text = Show(OpenLord({lord.id_}, 0)).As<LordWindow>()->GetFooter().text;
        Press({BACK});
        return text;
    }
};

TEST_F(WarWindowsTest, AnArmyLeavesAndNoOtherMayFollow) {
    const Ints army = {7, 8, 12};
    Settle(army);
    const int levels[] = {3, 5, 12};
    for (int i = 0; i < 3; ++i) game.characters_[army[i]]->level_ = levels[i];
    const LordData& rival = Meet(LordData::TYPE_DAIMYO);
    Money() = 1000;
    Show(OpenLord({rival.id_}, 0));
    Press({SELECT, Key::Right, SELECT, BACK, Key::Left, SELECT});  // by way of the members
    SitThroughStories();
    EXPECT_EQ(TopType(), NO_WINDOW);
    // Besides the march cost, an army of these levels takes 100: 1000 - 100 leaves the 900.
    EXPECT_EQ(Money(), 900 - rival.GetMarchCost());

    game.SaveGame();
    // Checked twice, before and after loading, so the march must survive both the refused second
    // army and the way through the save.
    auto expectAway = [&] {
        EXPECT_EQ(game.save_->strs[AppData::SAVES_BATTLEFORCE], "7,8,12");
        EXPECT_EQ(game.warBattleForce_, army);
        EXPECT_EQ(game.warLord_, rival.id_);
        for (int id : army) {
            EXPECT_EQ(game.characters_[id]->state_, Character::STATE_WAR);
            EXPECT_FALSE(game.SearchHuman(id));
        }
    };
    // Somebody is at home again, so the refusals below come from the army that is away and not
    // from an empty village.
    game.frmGame_->AppearNewVillager(*game.characters_[9], true, false);
    TerritoryData& land = Land(true);
    land.capture_ = true;
    auto expectRefusal = [&](const Ref<SubForm>& window) {
        // Refused means that the same window is still on top after confirming; then it is closed
        // for the next check.
        Press({SELECT});
        EXPECT_EQ(Top(), window);
        Press({BACK});
    };
    expectRefusal(Show(OpenLord({Meet(LordData::TYPE_ANIMAL).id_}, 0)));
    expectRefusal(Show(OpenTerritory(land)));
    // The rule also holds below the windows, when the departure is called directly.
    EXPECT_FALSE(WarReady(rival, {9}));
    expectAway();
    game.LoadGame(0);
    expectAway();
}

TEST_F(WarWindowsTest, WhoRetreatsComesHomeToHisHouse) {
    Run(200);  // until they have moved in and gone about their errands
    const Ints army = ProposeArmy(Meet(LordData::TYPE_ANIMAL));
    // Kept now, because the figure that knows its house is gone while the army is away.
    const Ptr<Building> house = game.SearchHuman(army[0])->house_;
    ASSERT_TRUE(house);
    auto confirmUntil = [&](const Ref<FormBase>& screen) {
        // Windows are confirmed and bare screens get time to go on. The limit ends the loop if the
        // screen never comes, and the result is then false.
        for (int presses = 0; PlayedVillage::Top() != screen && presses < 300; ++presses) {
            Top() ? Press({SELECT}) : Run(3);
        }
        Run(25);  // the fade
        SitThroughStories();
        return PlayedVillage::Top() == screen;
    };
    Show(OpenLord({Meet(LordData::TYPE_ANIMAL).id_}, 0));
    Press({SELECT, SELECT});
    ASSERT_TRUE(confirmUntil(game.frmAction_));
    Show(OpenWarMenu(5, 5));
    // The first round moves to the other answer and declines, so retreat stays possible. The
    // second confirms at once and uses it up.
    Press({Key::Up, SELECT, Key::Right, SELECT});
    EXPECT_TRUE(game.frmAction_->CanRetire()) << "the answer was no";
    Press({SELECT, SELECT});
    EXPECT_FALSE(game.frmAction_->CanRetire());
    ASSERT_TRUE(confirmUntil(game.frmGame_));
    // The returned need some game time before they are back in the village.
    village.RunTo(Saved(AppData::SAVEI_TIMECOUNT) + 50);
    EXPECT_FALSE(IsArmyOut());
    for (int id : army) EXPECT_EQ(game.characters_[id]->state_, Character::STATE_VILLAGE);
    // The link must hold from both sides: the man knows his old house and the house knows him.
    EXPECT_EQ(game.SearchHuman(army[0])->house_, house);
    EXPECT_EQ(house->human_, game.SearchHuman(army[0]));
}

TEST_F(WarWindowsTest, TheFooterTellsHowLongItTakes) {
    const LordData &rival = Meet(LordData::TYPE_DAIMYO), &court = Meet(LordData::TYPE_IMPERIAL);
    Saved(AppData::SAVEI_IMPERIAL_CLOSE) = 86400;
    // 86400 is half of the court's time, hence 50%.
    EXPECT_NE(FooterOf(court).find(">50%<"), std::string::npos);
    game.warLord_ = rival.id_;
    // 86400 of 345600 is a quarter. The footer therefore counts the time already marched; the time
    // left would give 75%.
    game.warMarchTimeMax_ = 345600;
    game.warMarchTime_ = 86400;
    EXPECT_EQ(FooterOf(rival), rival.name_ + "領へ <co=60,100,200>25%</co> 進軍中");
}

TEST_F(WarWindowsTest, PlacesStandInRowsOfSix) {
    using Slot = std::array<int, 2>;
    // One row runs from right to left in steps of 28, from 70 down to -70, and so lies centred
    // around 0.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(ArmyWindow::GetSlot(i, 6), (Slot{70 - 28 * i, 0}));
    // With eight, place 6 shares the column of place 0. The two move apart from 70, 0 by 4 across
    // and 8 down, to 74, -8 and 66, 8. Place 2 has its column to itself and stays at 70 - 56 = 14,
    // 0.
    EXPECT_EQ(ArmyWindow::GetSlot(0, 8), (Slot{74, -8}));
    EXPECT_EQ(ArmyWindow::GetSlot(2, 8), (Slot{14, 0}));
    EXPECT_EQ(ArmyWindow::GetSlot(6, 8), (Slot{66, 8}));
}

TEST_F(WarWindowsTest, TheLastArmyIsProposedFirstThenTheStrongest) {
    const Ints ids = FirstVillagers(3);
    Settle(ids);
    for (int id : ids) {
        Character& chara = *game.characters_[id];
        // Equipment, skill and all other values are cleared, so that health alone decides who is
        // stronger.
        AppData::ArrayInit(chara.equip_, -1);
        AppData::ArrayInit(chara.status_, 0);
        chara.skill_ = -1;
        chara.status_[Character::STATUS_HP] = id == ids[1] ? 80 : 50;
        chara.join_ = id == ids[2];
    }
    // The third marched last time and leads in spite of his 50; then 80 comes before 50.
    EXPECT_EQ(ProposeArmy(Meet(LordData::TYPE_DAIMYO)), (Ints{ids[2], ids[1], ids[0]}));
}

TEST_F(WarWindowsTest, MarksCountWhenTheMembersWindowClosesAndMustFit) {
    Settle(FirstVillagers(7));
    const LordData& band = Meet(LordData::TYPE_INDEPENDENT);
    ASSERT_EQ(GetBattleForceMax(&band), 6);
    const Ref<ArmyWindow> window = Show(Open(MakeRef<ArmyWindow>(band))).As<ArmyWindow>();
    // Six of the seven are proposed. Up wraps round to the last row, the one without a mark, and
    // marking it makes 7 where 6 may go.
    Press({Key::Right, SELECT, Key::Up, SELECT, BACK});
    EXPECT_TRUE(Says("参加出来る最大人数を<br>超えています"));
    Press({SELECT});
    EXPECT_EQ(TopType(), SubForm::TYPE_FORCE_MEMBERS);
    // Takes the marks off the first six rows and leaves only the seventh. The army still counts 6,
    // since marks are carried over when the members window closes.
    for (int row = 0; row < 6; ++row) Press({Key::Down, SELECT});
    EXPECT_EQ(window->GetArmy().Length(), 6);
    Press({BACK});
    ASSERT_EQ(window->GetArmy().Length(), 1);
    EXPECT_TRUE(game.characters_[window->GetArmy()[0]]->join_);

    // Removes the last mark too; an army of nobody may be chosen but cannot depart.
    Press({SELECT, SELECT, BACK, Key::Left, SELECT});
    EXPECT_TRUE(Says("最低１人は参加してください"));
}

TEST_F(WarWindowsTest, TheCursorPassesOverHeadingsAndArrowsReachEveryCharacter) {
    // A table so long that its last number needs all eight bits
    const auto line =
        std::ranges::find_if(game.characterSource_, [](auto& text) { return !!text; });
    std::vector<std::unique_ptr<Character>> rows;
    // All 201 rows are made from one source line and differ in their id. 200 is above 127, so it
    // would turn negative in a signed byte.
    for (int id = 0; id <= 200; ++id) rows.emplace_back(MakeRow<Character>(id, **line))->NewGame();
    // The old table is held until the test ends, so the characters in it outlive the swap.
    const Table<Character> real =
        std::exchange(game.characters_, Table<Character>(std::move(rows)));
    const Character& late = *game.characters_[200];
    const Ints ids = {7, 8, late.id_};
    for (int id : ids) {
        Character& chara = *game.characters_[id];
        AppData::ArrayInit(chara.equip_, -1);
        chara.defaultSoldierType_ =
            id == 7 ? LordData::SOLDIERTYPE_GUN : LordData::SOLDIERTYPE_SWORD;
        chara.formation_ = -1;
    }
    const Ref<SubForm> window = Show(Open(MakeRef<FormationWindow>(ids)));
    // Swords come first: heading 0, then 8 and 200 in rows 1 and 2, heading 3, and 7 with his gun
    // in row 4. Down goes from 1 to 2, skips 3, and wraps past 0 back to 1.
    for (int row : {2, 4, 1}) {
        Press({Key::Down});
        EXPECT_EQ(window->select_, row);
    }
    Press({Key::Up, Key::Right});
    EXPECT_EQ(game.characters_[7]->formation_, Character::FORMATION_BACK);
    // The cursor is on row 4, but the touched arrow carries its own row, 2, and so changes
    // character 200.
    Tap(GameView::ID_ARROW_LEFT, GameView::VALUE_SELECT | 2);
    EXPECT_EQ(late.formation_, Character::FORMATION_MIDDLE);
}

TEST_F(WarWindowsTest, LandIsHadForADeedOrInBattle) {
    TerritoryData& contested = Land(true);
    contested.capture_ = false;
    Show(OpenTerritory(contested));
    // Land that may not be captured yet ignores the confirmation, and its window stays.
    Press({SELECT});
    EXPECT_EQ(TopType(), SubForm::TYPE_TERRITORY);
    Press({BACK});

    TerritoryData& land = Land(false);
    Saved(AppData::SAVEI_TERRITORY_TICKET) = 1;
    Show(OpenTerritory(land));
    // Right moves to the refusal, so neither the deed nor the land changes. The next two presses
    // accept.
    Press({SELECT, Key::Right, SELECT});
    EXPECT_EQ(std::pair(Saved(AppData::SAVEI_TERRITORY_TICKET), land.state_), std::pair(1, 1));
    Press({SELECT, SELECT});
    EXPECT_EQ(Saved(AppData::SAVEI_TERRITORY_TICKET), 0);
    EXPECT_EQ(land.state_, TerritoryData::STATE_OCCUPY);

    contested.capture_ = true;
    Show(OpenTerritory(contested));
    Press({SELECT, SELECT});
    EXPECT_EQ(game.warLord_, contested.lord_);
    // No march goes before this battle: -1 stands in place of a duration and the war screen
    // already has its lord.
    EXPECT_EQ(game.warMarchTimeMax_, -1);
    EXPECT_EQ(game.frmAction_->lord_, game.lordData_[contested.lord_]);
    EXPECT_EQ(game.eventNum_[AppData::EVENT_VILLAGE_BATTLE], 2);
}

TEST_F(WarWindowsTest, AnimalsAreNotCountedAsVillagers) {
    const Ref<SubForm> window = Show(OpenVillage());
    auto joins = [&](int type) {
        // Two paintings are compared because the number is visible only there; a picture that
        // stays the same means that nobody more was counted.
        const Picture before = Paint([&](Graphics& g) { window->Draw(g); });
        for (Character& chara : game.characters_) {
            if (chara.type_ == type) chara.state_ = Character::STATE_VILLAGE;
        }
        return !(Paint([&](Graphics& g) { window->Draw(g); }) == before);
    };
    EXPECT_FALSE(joins(Character::TYPE_ANIMAL));
    EXPECT_TRUE(joins(Character::TYPE_VILLAGER));
}

TEST_F(WarWindowsTest, MoreSoldiersArePaidOnceAndWatchedToTheEnd) {
    LordData& army = *game.lordGeneral_;
    const int power = army.GetSoldierPowerMax(LordData::SOLDIERTYPE_SWORD);
    Saved(AppData::SAVEI_CORPS_SWORD) = Saved(AppData::SAVEI_CORPS_BOW_NEW) = 1;
    Saved(AppData::SAVEI_CORPS_CAVALRY) = 0;
    Money() = 1000;
    const Ref<SubForm> window = Show(OpenSoldierPowerUp());
    Press({Key::Up, SELECT, Key::Down, SELECT});
    // Confirming and going back again and again, while the scene still runs, may neither pay a
    // second time nor close the window.
    for (int round = 0; round < 20; ++round) Press({SELECT, BACK});
    EXPECT_EQ(Top(), window);
    Run(20);
    Press({SELECT, BACK});
    EXPECT_EQ(TopType(), NO_WINDOW);
    // Paid once: 1000 - 80 = 920, for 20 more power.
    EXPECT_EQ(Money(), 920);
    EXPECT_EQ(army.GetSoldierPowerMax(LordData::SOLDIERTYPE_SWORD), power + 20);
    EXPECT_EQ(army.soldierUpCount_[LordData::SOLDIERTYPE_SWORD], 1);
    // Opening the window is enough to take the mark of a new troop away, even if nothing is bought
    // for it.
    EXPECT_EQ(Saved(AppData::SAVEI_CORPS_BOW_NEW), 0);
}

TEST_F(WarWindowsTest, TheFirstTapOnATroopOnlySelectsIt) {
    Saved(AppData::SAVEI_CORPS_BOW) = 1;
    Money() = 1000;
    Show(OpenSoldierPowerUp());
    const int row = GameView::VALUE_SELECT | LordData::SOLDIERTYPE_BOW;
    // The row was not selected before, so this tap moves the cursor and the money stays. The same
    // tap again confirms and pays.
    Tap(GameView::ID_DLGCMD, row);
    EXPECT_EQ(Money(), 1000);
    Tap(GameView::ID_DLGCMD, row);
    EXPECT_LT(Money(), 1000);
}

}  // namespace
}  // namespace vadrin
