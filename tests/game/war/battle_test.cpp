// Whole wars without a screen: who comes, where he stands, how it goes and what is written down.
#include <set>

#include "game/war/actions/charge.h"
#include "game/war/army.h"
#include "game/war/formation.h"
#include "tests/game/war/wars.h"

namespace vadrin::wars {
namespace {

// The result lists the index of the kind bought for each place. In the first case 20 + 20 + 8 + 2
// spend the 50 exactly, and the kind for 45 is not taken. In the fourth, 8 + 8 + 2 + 2 use 20 of
// 21 and give four soldiers where the limit says one.
TEST(Army, IsBoughtPlaceByPlace) {
    const struct {
        std::vector<int> costs;
        int power, most;
        bool corps;
        Vector<int> kinds;
    } CASES[] = {
        {{2, 8, 20, 45}, 50, 16, true, {2, 2, 1, 0}},
        {{10}, 40, 100, false, {0, 0, 0, 0}},
        {{10, 20}, 3, 16, true, {0}},         // too poor for anybody: one all the same
        {{2, 8}, 21, 1, true, {1, 1, 0, 0}},  // what is left buys more than there are places
        {{0, -5}, 3, 1, true, {1, 1, 1}},     // nobody is for free
        {{}, 50, 16, true, {}},
    };
    for (const auto& [costs, power, most, corps, kinds] : CASES) {
        EXPECT_EQ(BuySoldiers(costs, power, most, corps), kinds) << power;
    }
}

struct War : testing::Test {
    // Replaces the battle of an earlier call, so references into the old field must not be used
    // afterwards. What was told is not cleared and goes on growing.
    Battle& Begin(int lord) {
        game.warLord_ = lord;
        // Captures only the fixture, and is itself copied into the hooks. They can therefore be
        // called long after this function has returned.
        auto tell = [this](const std::string& line) { told += line + ";"; };
        return battle.emplace(
            *game.lordData_[lord], 240,
            BattleHooks{[=](int id, const std::string&) { tell(std::to_string(id)); },
                        [=](const Ints2&) { tell("lord"); },
                        [this](const Ints& line) { notice = line; },
                        [this](WayBack w) { way = w; }});
    }
    /// The values count as they are, whatever he wears.
    void Shape(int chara, int hp, int offense) {
        Character& row = *game.characters_[chara];
        row.type_ = Character::TYPE_SPECIAL;
        row.status_ = {hp, 0, 0, 0, offense, 0};
        row.skill_ = -1;
    }
    /// The lord has nobody but these.
    void Staff(LordData& lord, int chara, int count) {
        // Four zeros leave every corps without regular soldiers, so only the characters joined
        // below take the field.
        SetStrength(lord, Ints(4));
        lord.joinCharacters_ = {{chara, count}};
    }
    /// One soldier on each side, against a lord of that kind.
    Battle& BeginDuel(int lord, int ownOffense, int enemyOffense, int hp = 100) {
        Shape(FOOT, hp, ownOffense);
        Shape(FOOT + 1, hp, enemyOffense);
        // Some lords are fought by the general and others by the villagers, so both get the same
        // man and the duel is the same either way.
        Staff(*game.lordGeneral_, FOOT, 1);
        Staff(*game.lordVillage_, FOOT, 1);
        Staff(*game.lordData_[lord], FOOT + 1, 1);
        return Begin(lord);
    }
    int& Save(int slot) { return game.save_->ints[slot]; }

    // Declared first, so each test has its fresh game before any other member is set up.
    AppData& game = NewGame();
    std::optional<Battle> battle;
    std::string told;
    Ints notice;
    std::optional<WayBack> way;
};

TEST_F(War, VillagersBringTheirPetsMountsAndDoubles) {
    SendVillagers(3);
    Wear(FIRST_VILLAGER, DAWN_ROBE);
    Wear(FIRST_VILLAGER, DOG_LEAD);
    Wear(FIRST_VILLAGER + 1, REINS);
    Wear(FIRST_VILLAGER + 2, BOW);
    LordData& gang = *game.lordData_[NAP_GANG];
    gang.soldierAddition_[LordData::SOLDIERTYPE_GUN] = 30;  // and no series of gunners
    const Field& field = Begin(NAP_GANG).GetField();

    EXPECT_EQ(field.troops_.Of(SIDE_PLAYER).Size(), 6);
    // The list of all fighters holds one more than the two sides together.
    EXPECT_EQ(field.troops_.All().Size(), 7 + field.troops_.Of(SIDE_ENEMY).Size());
    EXPECT_EQ(field.CorpsOf(SIDE_PLAYER, LordData::SOLDIERTYPE_SWORD).Power(), 4);
    EXPECT_EQ(field.CorpsOf(SIDE_PLAYER, LordData::SOLDIERTYPE_CAVALRY).Power(), 1);
    EXPECT_EQ(field.CorpsOf(SIDE_ENEMY, LordData::SOLDIERTYPE_GUN).PowerMax(), 0);
    EXPECT_EQ(gang.talker_, gang.joinCharacters_[0][0]);
    EXPECT_EQ(field.troops_.GetFighter(SIDE_PLAYER, 2, 1)->chara_, FIRST_VILLAGER + 2);
    EXPECT_EQ(field.troops_.GetEnd(SIDE_PLAYER)->chara_, FIRST_VILLAGER + 1);

    ASSERT_EQ(battle->Villagers().Size(), 4);
    // The double stands right after the villager in the robe. He is hidden at first and appears
    // while the battle is still getting ready, before the first turn.
    const Fighter& twin = *battle->Villagers().ElementAt(1);
    EXPECT_EQ(twin.state_, Fighter::STATE_HIDE);
    FightUntil(*battle, [&] { return twin.Doing() == Fighter::SCR_APPEAR; });
    EXPECT_EQ(battle->GetState(), Battle::State::Ready);
}

TEST_F(War, OneOnEachSideCarriesTheCrestOfHisHouse) {
    SendVillagers(3);
    for (int lord : {MUGINO, NAP_GANG}) {
        Battle& war = Begin(lord);
        for (int side : SIDES) {
            const LordData& house = war.Lord(side);
            // Searches anew on every call, since the crest is expected to change hands below.
            auto leaders = [&] {
                Fighters found;
                for (const Ptr<Fighter> fighter : war.GetField().troops_.Of(side)) {
                    if (fighter->back_ == house.kamon_) found.Add(fighter);
                }
                return found;
            };
            // Which house fights on the player's side depends on the enemy, so it is recognised by
            // its address. The villagers are led by their talker, the others by their first
            // character.
            const bool villagers = &house == &*game.lordVillage_;
            ASSERT_EQ(leaders().Size(), 1) << lord << side;
            // Holding him by Ptr lets him be compared with his successor after he has fallen.
            const Ptr<Fighter> leader = leaders().FirstElement();
            EXPECT_EQ(leader->chara_, villagers ? house.talker_ : house.joinCharacters_[0][0]);

            while (leader->hp_ > 0) leader->Damage(1000, false, nullptr);
            // The crest passes on at once: again exactly one man of that side carries it, and it
            // is somebody else.
            ASSERT_EQ(leaders().Size(), 1) << lord << side;
            EXPECT_NE(leaders().FirstElement(), leader);
        }
    }
}

TEST_F(War, BothArmiesAreInSightWhenOnlyOneHasThatCorps) {
    // The player has only archers and the enemy only footmen, so during the bows' turn just one
    // side has anybody acting.
    Staff(*game.lordGeneral_, ARCHER, 5);
    Staff(*game.lordData_[MUGINO], FOOT, 30);
    const Field& field = Begin(MUGINO).GetField();
    bool shown = false;
    FightUntil(*battle, [&] {
        // Only the bows' turn is looked at. The fight is stopped at the first step of another
        // corps after the enemy has been seen.
        if (battle->Acting() != LordData::SOLDIERTYPE_BOW) return shown;
        const Cameras& cameras = field.cameras_;
        const int front = TruncInt(field.troops_.GetHead(SIDE_ENEMY)->x_);
        // How far the enemy's first man is inside the enemy's half of the picture. He is visible
        // between 0 and HALF_VIEW.
        const int seen = front - cameras.Half(SIDE_ENEMY);
        shown |= seen > 0 && seen < Cameras::HALF_VIEW;
        // One camera pushes the other along: never two halves of the same army
        EXPECT_LE(cameras.Half(SIDE_PLAYER) - cameras.Half(SIDE_ENEMY), Cameras::HALF_VIEW);
        return false;
    });
    EXPECT_TRUE(shown);
}

TEST_F(War, TheSturdyStandInFrontUnlessSomebodyHasAWish) {
    Field field(*game.stageData_[0]);
    const Ints wishes{Character::FORMATION_BACK, -1, Character::FORMATION_MIDDLE, -1, -1,
                      Character::FORMATION_FRONT};
    for (int i = 0; i < wishes.Length(); ++i) {
        // Hit points fall from 100 to 95 in the order of enlisting, except for number 4 with 500.
        // Without wishes the order would be 4, 0, 1, 2, 3, 5.
        Shape(FIRST_VILLAGER + i, i == 4 ? 500 : 100 - i, 10);
        game.characters_[FIRST_VILLAGER + i]->formation_ = wishes[i];
        field.Enlist(SIDE_PLAYER, FIRST_VILLAGER + i);
    }
    std::string ranks;
    for (const Fighters& rank : GetFormationRanks(field.troops_.Of(SIDE_PLAYER), 3)) {
        for (const Ptr<Fighter> fighter : rank) ranks += std::to_string(fighter->id_);
        ranks += "|";
    }
    // Number 5 wished for the front and leads despite his 95. Then come 4 with 500 and 1 with 99,
    // and in the second rank 2 and 3. Number 0 wished for the back and is last, although 100 would
    // have put him before 1.
    EXPECT_EQ(ranks, "541|230|");
}

TEST_F(War, TheStatementIsGivenOnceEvenWhenSkipped) {
    BeginDuel(MUGINO, 1, 1);
    FightUntil(*battle, [&] { return battle->GetState() != Battle::State::Ready; });
    EXPECT_EQ(told, "lord;");
    EXPECT_EQ(Save(AppData::SAVEI_TALK_CHARA), FOOT + 1);

    // Skipped before the first step, and then a second time, so the statement could be lost or
    // given twice.
    BeginDuel(MUGINO, 1, 1).Skip();
    battle->Skip();
    const Field& field = battle->GetField();
    EXPECT_TRUE(field.cameras_.Sees(field.troops_.GetEnd(SIDE_ENEMY)->x_));
    battle->Step();
    // The first lord; is left from the duel above, so the skipped one has added exactly one.
    EXPECT_EQ(told, "lord;lord;");
    EXPECT_EQ(battle->GetState(), Battle::State::Turn);
}

TEST_F(War, EachOutcomeIsSettledByTheKindOfLord) {
    // Each row is one duel. The outcome decides which messages are told and whether a talk with
    // the lord follows, the kind of lord decides the way back.
    const struct {
        int lord, result;
        const char* told;  // after the statement
        WayBack way;
    } CASES[] = {
        {MUGINO, RESULT_VICTORY, "184;lord;", WayBack::Conquest},
        {MUGINO, RESULT_DEFEAT, "127;lord;171;", WayBack::World},
        {MUGINO, RESULT_DRAW, "171;", WayBack::World},
        {FINAL_HOUSE, RESULT_VICTORY, "184;lord;", WayBack::Conquest},
        {UMBRELLAS, RESULT_DEFEAT, "lord;", WayBack::World},
        {GOOSE_TOLL, RESULT_VICTORY, "184;", WayBack::Animal},
        {NAP_GANG, RESULT_VICTORY, "184;", WayBack::Village},
    };
    for (const auto& [lord, result, expected, expectedWay] : CASES) {
        SCOPED_TRACE(std::to_string(lord) + " " + std::to_string(result));
        // An offense of 5000 against 1000 hit points settles it for that side. With 1 on both
        // sides nobody falls before the time is up, which makes a draw.
        BeginDuel(lord, result == RESULT_VICTORY ? 5000 : 1, result == RESULT_DEFEAT ? 5000 : 1,
                  1000)
            .Skip();
        // Drops the statement that was given at the start, so that only what comes with the
        // outcome is compared.
        told.clear();
        Fight(*battle);
        EXPECT_EQ(told, expected);
        EXPECT_EQ(way, expectedWay);
        EXPECT_EQ(game.warResult_, result);
        EXPECT_EQ(game.warResultLord_, lord);
        // The lord stays set only after a victory. After a defeat or a draw it is -1, and
        // warResultLord_ alone still tells who was fought.
        EXPECT_EQ(game.warLord_, result == RESULT_VICTORY ? lord : -1);
        // Only a draw runs through all the turns, so only there are the turn and the date known in
        // advance.
        if (result != RESULT_DRAW) continue;
        EXPECT_EQ(battle->Turn(), 2);
        EXPECT_EQ(battle->Clock().Date(), 1290);
        EXPECT_EQ(battle->Clock().ShowDate(), 1290);
    }
}

TEST_F(War, ALostBattleBringsReinforcementsByTheWeeksSinceTheLast) {
    // The date of the last defeat is in weeks, at four to the month. This sets it to the present,
    // so the first row counts exactly one month.
    Save(AppData::SAVEI_LAST_BATTLELOSE_DATE) = Save(AppData::SAVEI_MONTH) * 4;
    // The numbers fit half the weeks plus one: 4 weeks bring 3 soldiers, 8 bring 5 and none brings
    // 1. In the last row 8 weeks would bring 5, but from 998 there is room for only one up to 999.
    // Each defeat sets the date anew, so the next row counts from there.
    for (const auto& [months, bows, soldiers, first] :
         {std::array{1, 20, 3, 1}, {2, 20, 5, 0}, {0, 20, 1, 0}, {2, 998, 1, 0}}) {
        Save(AppData::SAVEI_MONTH) += months;
        BeginDuel(MUGINO, 1, 5000);
        // Set after the duel is prepared, because that gives the general new strengths. A corps
        // with none and one with 999 get nobody.
        game.lordGeneral_->soldierAddition_ = {0, bows, 999, 0};  // only the bows can grow
        Fight(*battle);
        EXPECT_EQ(notice, (Ints{23, LordData::SOLDIERTYPE_BOW, soldiers, first}));
    }
    PrepareYear(12);
    Fight(Begin(COURT));
    EXPECT_EQ(Save(AppData::SAVEI_IMPERIAL_CLOSE), 172800);
}

TEST_F(War, ArrowsComeDownOnTheCorpsThatThePlayerNames) {
    for (int aim : {LordData::SOLDIERTYPE_SWORD, LordData::SOLDIERTYPE_CAVALRY}) {
        SetStrength(*game.lordGeneral_, {0, 200, 0, 0});
        // The save keeps the corps number plus one.
        Save(AppData::SAVEI_BOW_TARGET) = aim + 1;
        LordData& rival = *game.lordData_[MUGINO];
        SetStrength(rival, {900, 0, 0, 900});
        const Field& field = Begin(MUGINO).GetField();
        // Stops as the swordsmen begin, before the brawl adds losses that have nothing to do with
        // arrows.
        FightUntil(*battle, [&] { return battle->Acting() == LordData::SOLDIERTYPE_SWORD; });
        auto lost = [&](int type) {
            return field.CorpsOf(SIDE_ENEMY, type).PowerMax() -
                   field.CorpsOf(SIDE_ENEMY, type).Power();
        };
        // Swords are 0, so subtracting from the number of the cavalry gives the other corps. Both
        // began with 900, which makes the losses comparable.
        EXPECT_GT(lost(aim), 2 * lost(LordData::SOLDIERTYPE_CAVALRY - aim)) << aim;
    }
}

TEST_F(War, ARiderSpendsWhatEachVictimTakesAndAQuarterOnAnother) {
    Shape(RIDER, 1000, 100);
    Shape(RIDER + 1, 1000, 40);
    Shape(FOOT, 3, 0);
    Field field(*game.stageData_[0]);
    const Fighter& rider = field.Enlist(SIDE_PLAYER, RIDER);
    const Fighter& foe = field.Enlist(SIDE_ENEMY, RIDER + 1);
    const Fighter& footman = field.Enlist(SIDE_ENEMY, FOOT);
    // Places everybody, so it has to wait until all three are enlisted.
    ResetFormation(field.troops_, field.stage_);
    Charge charge(field);
    std::set<int> strengths;
    // The comma puts BeginStep before every step of the charge, also before the last one, which
    // returns false and ends the loop. The limit of 500 keeps a charge that never ends from
    // hanging the test.
    for (int frame = 0; frame < 500 && (field.BeginStep(), charge.Step(frame)); ++frame) {
        field.RunCommands();
        charge.Collide();
        field.EndStep(LordData::SOLDIERTYPE_CAVALRY);
        strengths.insert(rider.warOffense_);
    }
    // The rider sets out with 100. Meeting the other rider costs a quarter and leaves 75, and the
    // footman takes his 3 hit points and leaves 72. Zero is his strength while he is not charging.
    EXPECT_EQ(strengths, (std::set{0, 100, 75, 72}));
    // Each rider loses about a quarter of the other's offense: 25 of 100 and 10 of 40, give or
    // take a little.
    EXPECT_NEAR(1000 - foe.hp_, 27, 2);
    EXPECT_NEAR(1000 - rider.hp_, 11, 1);
    EXPECT_EQ(footman.hp_, 0);
}

TEST_F(War, ARiderAtTheEndOfAShortFieldIsSpent) {
    // So much strength is not used up on the way, and the footman cannot stop him. The charge has
    // to end with the field, or the war would not be settled.
    Shape(RIDER, 1000, 100000);
    Shape(FOOT, 1000000, 0);
    Staff(*game.lordGeneral_, RIDER, 1);
    Staff(*game.lordData_[MUGINO], FOOT, 1);
    game.stageData_[game.lordData_[MUGINO]->field_]->distance_ = 380;  // ends before the enemy
    Fight(Begin(MUGINO));
    EXPECT_TRUE(battle->IsSettled());
}

TEST_F(War, ArchersOutOfEachOthersRangeDoNotHoldUpABrawl) {
    SendVillagers(6);
    for (int chara : game.warBattleForce_) {
        Wear(chara, BOW);
        // Comes after the bow is put on, and makes the values count whatever he wears. With 100000
        // hit points nobody falls early and decides the war.
        Shape(chara, 100000, 40);
    }
    Begin(FERRY_FAMILY);
    const Field& field = battle->GetField();
    // From here only archers are left in the brawl. The assertions below make sure that it is
    // still going on and that neither side has won.
    FightUntil(*battle, [&] { return !field.AnybodyOf(LordData::SOLDIERTYPE_SWORD); });
    ASSERT_EQ(battle->Acting(), LordData::SOLDIERTYPE_SWORD);
    ASSERT_FALSE(field.IsDecided());
    // FightUntil returns the steps that it took. The next turn must come soon, although nobody can
    // reach anybody.
    EXPECT_LT(FightUntil(*battle, [&] { return battle->Turn() == 1; }), 200);
}

TEST_F(War, TheFirstAttackTacticIsShownAndExplained) {
    BeginDuel(MUGINO, 1, 1, 1000).Skip();
    // Given only now, because shaping the man for the duel took his skill away.
    game.characters_[FOOT]->skill_ = WAR_CRY;
    const Fighter& crier = *battle->GetField().troops_.GetHead(SIDE_PLAYER);
    FightUntil(*battle, [&] { return crier.Doing() == Fighter::SCR_CHANT; });
    for (int i = 0; i < 100; ++i) battle->Step();  // and no frame is drawn
    EXPECT_EQ(battle->MeleeTimeLeft(), -1);
    Fight(*battle);
    // The explanation, 173, comes once, between the statement and the 171 that a draw also brings
    // above.
    EXPECT_EQ(told, "lord;173;171;");
}

/// Any lord against any villagers with any gear and skills. Checks the strengths in every step; gives the log.
std::string FightAtRandom(int seed) {
    AppData& game = NewGame();
    // Seeds the random numbers after the new game is made, so that everything drawn below depends
    // on the seed alone.
    AppData::Randomize(seed);
    // Every fourth seed may reach year 12, the others stay within years 2 to 4.
    PrepareYear(2 + AppData::Random(seed % 4 == 0 ? 11 : 3));
    SendVillagers(1 + AppData::Random(10));
    for (int chara : game.warBattleForce_) {
        for (int i = AppData::Random(6); i > 0; --i)
            Wear(chara, SWORD + AppData::Random(LAST_GEAR - SWORD + 1));
        // The draw is shifted down by one, so that -1, which means no skill, can come up too.
        game.characters_[chara]->skill_ = AppData::Random(game.skillData_.Length() + 1) - 1;
    }
    constexpr int KINDS[] = {MUGINO, FINAL_HOUSE, COURT, FERRY_FAMILY, GOOSE_TOLL, UMBRELLAS};
    // The first six seeds take one lord of each kind, so even the short test below meets five of
    // them and then the sixth. Later seeds go round all lords from 1 up, leaving out 0.
    const int id = seed < 6 ? KINDS[seed] : 1 + seed % (game.lordData_.Length() - 1);
    // The villagers' own lord cannot be their enemy, so the gang takes his place.
    LordData& lord = *game.lordData_[id == game.lordVillage_->id_ ? NAP_GANG : id];
    game.save_->ints[AppData::SAVEI_BOW_TARGET] = AppData::Random(5);
    Battle battle(lord, 240 + AppData::Random(400));

    const Field& field = battle.GetField();
    // Adds up what is left by side and corps, in 64 bits because the product with the strength is
    // formed from it below.
    auto hitPoints = [&] {
        std::array<std::array<int64_t, 4>, 2> sums{};
        for (int side : SIDES) {
            for (const Ptr<Fighter> f : field.troops_.Of(side))
                sums.at(side).at(f->soldierType_) += f->hp_;
        }
        return sums;
    };
    // Taken before the first step, as the full strength against which every later sum is measured.
    const auto atTheStart = hitPoints();
    std::string log;
    FightUntil(battle, [&] {
        const auto left = hitPoints();
        for (int side : SIDES) {
            for (int type : SOLDIER_TYPES) {
                const Corps& corps = field.CorpsOf(side, type);
                const int64_t hp = left[side][type];
                // The shown strength follows the hit points, rounded down, but is at least 1 while
                // anybody lives. Of 30 at 1000 hit points, 500 leave 15, and 10 leave 1 instead of
                // 0. A corps that was empty from the start takes the branch for zero, which also
                // avoids dividing by zero.
                EXPECT_EQ(
                    corps.Power(),
                    hp == 0 ? 0
                            : std::max<int64_t>(corps.PowerMax() * hp / atTheStart[side][type], 1));
            }
        }
        log += Describe(battle);
        // Ends the fight at the first mismatch, which would otherwise be reported again in every
        // step.
        return testing::Test::HasFailure();
    });
    EXPECT_TRUE(battle.IsSettled()) << "seed " << seed;
    return log;
}

TEST(RandomWars, EndAndRepeat) {
    for (int seed = 0; seed < 5; ++seed) FightAtRandom(seed);
    // Fights the same seed twice and compares the logs of all steps. Nothing may carry over from
    // one game to the next, or they would differ.
    EXPECT_EQ(FightAtRandom(5), FightAtRandom(5));
}

// With --gtest_also_run_disabled_tests
TEST(RandomWars, DISABLED_TwoHundred) {
    int64_t longest = 0;
    for (int seed = 0; seed < 200; ++seed) {
        // Each step adds one line to the log, so the line breaks count the steps.
        longest = std::max<int64_t>(longest, std::ranges::count(FightAtRandom(seed), '\n'));
    }
    std::cout << "the longest took " << longest << " steps\n";
}

}  // namespace
}  // namespace vadrin::wars
