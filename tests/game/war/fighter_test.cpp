// One figure: how it walks, what its commands take, how it looks, and what a blow does to it.
#include "game/war/actions/melee.h"
#include "game/war/actions/orders.h"
#include "tests/game/war/wars.h"

namespace vadrin::wars {
namespace {

// Checks a fighter by himself, frame by frame, and then in a field against others. The first tests
// build a Fighter directly and drive it through Frames, which calls Update, where queued commands
// run, then Move, and gives the x reached in whole pixels. The Duel tests enlist fighters with
// fixed values, queue an order, let Step run the field and then read hit points, effects, shots
// and tactics. Many expected numbers are exact frames and distances, so the order of Update and
// Move, and of the three calls in Step, matters to the results.
int Frames(Fighter& fighter, int count) {
    for (int i = 0; i < count; ++i) {
        fighter.Update();
        fighter.Move();
    }
    return TruncInt(fighter.x_);
}

// UpdatePaintInfo has to run first, because paintInfo_ holds what the last call left there. The
// types keep the order of the list, so a comparison checks the order as well.
Ints PaintedTypes(Fighter& fighter) {
    fighter.UpdatePaintInfo(100, 200);
    std::vector<int> types;
    for (const Fighter::PaintInfo& part : fighter.paintInfo_) types.push_back(part.type);
    return {types.begin(), types.end()};
}

// The first frame only sets the speed to 2; after that a frame moves by the speed it finds and
// then adds a half. So x is 2 after the second frame, and the speed is 2 + 9 * 0.5 = 6.5 after the
// tenth and reaches maxSpeed_ in the eleventh.
TEST(Fighter, GathersSpeedByHalves) {
    NewGame();
    Fighter walker(Fighter::TYPE_PLAYER, FIRST_VILLAGER);
    walker.maxSpeed_ = 7;
    walker.AddCommandMove(300, 0);
    EXPECT_EQ(Frames(walker, 1), 0);
    EXPECT_EQ(walker.speed_, 2);
    EXPECT_EQ(Frames(walker, 1), 2);
    EXPECT_EQ(walker.speed_, 2.5);
    Frames(walker, 8);
    EXPECT_EQ(walker.speed_, 6.5);
    Frames(walker, 1);
    EXPECT_EQ(walker.speed_, 7);
    // Eleven frames have covered 42.5 pixels, so at 7 a frame about 37 more would do; the spare
    // ones show that he stops on 300 exactly and does not run past it.
    EXPECT_EQ(Frames(walker, 60), 300);
    EXPECT_TRUE(walker.IsIdle());
}

TEST(Fighter, RampsInWholePixelsAndHopsOverTheMiddle) {
    NewGame();
    Fighter rider(Fighter::TYPE_PLAYER, FOOT);
    rider.AddCommandMove(500, 0, 1, Way::RAMP, 8);
    // The ramp begins at 1 pixel a frame, so three frames give 3; the next four go at 2, which
    // makes 11.
    EXPECT_EQ(Frames(rider, 3), 3);
    EXPECT_EQ(Frames(rider, 4), 3 + 4 * 2);

    Fighter frog(Fighter::TYPE_PLAYER, FOOT);
    frog.AddCommandMove(80, 0, 10, Way::HOP, 20);
    // 80 pixels at 10 a frame take eight frames, so the fourth is the middle of the hop, where h_
    // has its full 20 and a second part is painted.
    EXPECT_EQ(Frames(frog, 4), 40);
    EXPECT_EQ(frog.h_, 20);
    EXPECT_EQ(PaintedTypes(frog), (Ints{AppData::GOBJTYPE_FIGHTER, AppData::GOBJTYPE_GAME}));
    EXPECT_EQ(Frames(frog, 4), 80);
    EXPECT_EQ(frog.h_, 0);
}

// The AddCommandRemove behind the tested command makes Update return false when its turn comes, so
// the number of calls tells how long the queue was held. A wait of 0 lets it run in the same frame
// and gives 1; a wait of 3 gives 4.
TEST(Fighter, EachCommandHoldsTheQueueForItsTime) {
    NewGame();
    const struct {
        const char* name;
        std::function<void(Fighter&)> order;
        int frames;  // in the last of them the next command runs
    } CASES[] = {
        {"no wait", [](Fighter& f) { f.AddCommandWait(0); }, 1},
        {"wait", [](Fighter& f) { f.AddCommandWait(3); }, 4},
        {"half turn", [](Fighter& f) { f.AddCommandRotate(Fighter::DIR_LEFT); }, 3},
        {"appear", [](Fighter& f) { f.AddCommandAppear(); }, 17},
        {"draw", [](Fighter& f) { f.AddCommandDrow(); }, 10},
        {"reel", [](Fighter& f) { f.AddCommandDamage(); }, 5},
        {"blow", [](Fighter& f) { f.AddCommandAttack(AppData::MOTION_SLASH_HEAD); }, 17},
    };
    for (const auto& [name, order, frames] : CASES) {
        Fighter fighter(Fighter::TYPE_PLAYER, FOOT);
        order(fighter);
        fighter.AddCommandRemove();
        // Starts at 1 so that the call that returns false is counted too. The limit of 100 ends
        // the loop if a command never finishes.
        int count = 1;
        while (fighter.Update() && count < 100) ++count;
        EXPECT_EQ(count, frames) << name;
    }
}

// Commands added by a running one go in front of those already waiting and keep their own order,
// so SCR_DAMAGE and SCR_RELOAD run before SCR_PUT. As each gives Done, they all run within one
// RunFrame.
TEST(CommandQueue, WhatARunningCommandAddsComesRightBehindIt) {
    using Progress = CommandQueue::Progress;
    CommandQueue queue;
    queue.Add({.code = CommandCodes::SCR_ATTACK});
    queue.Add({.code = CommandCodes::SCR_PUT});
    std::vector<int> ran;
    queue.RunFrame([&](Command& command) {
        ran.push_back(command.code);
        if (command.code == CommandCodes::SCR_ATTACK) {
            queue.Add({.code = CommandCodes::SCR_DAMAGE});
            queue.Add({.code = CommandCodes::SCR_RELOAD});
        } else if (command.code == CommandCodes::SCR_PUT) {
            // Clearing the queue from inside a running command must not swallow what is added
            // afterwards: SCR_CHANT still runs in the same frame.
            queue.Clear();
            queue.Add({.code = CommandCodes::SCR_CHANT});
        }
        return Progress::Done;
    });
    EXPECT_EQ(ran, (std::vector{CommandCodes::SCR_ATTACK, CommandCodes::SCR_DAMAGE,
                                CommandCodes::SCR_RELOAD, CommandCodes::SCR_PUT,
                                CommandCodes::SCR_CHANT}));
}

TEST(Fighter, ABalloonWaitsForItsDelay) {
    NewGame();
    Fighter speaker(Fighter::TYPE_PLAYER, FOOT);
    speaker.SetFukidashi(AppData::FUKIDASHI_TOU, 40, 10);
    // With a length of 40 and a delay of 10 the balloon shows in frames 10 to 49; going on to 55
    // shows that it stays away.
    for (int frame = 1; frame <= 55; ++frame) {
        speaker.Update();
        EXPECT_EQ(speaker.ShowsFukidashi(), frame >= 10 && frame < 50) << frame;
    }
}

TEST(Fighter, AppearsOutOfSmokeAndSitsOnItsMount) {
    NewGame();
    using A = AppData;
    Fighter walker(Fighter::TYPE_PLAYER, FIRST_VILLAGER);
    walker.ChangeState(Fighter::STATE_HIDE);
    // Ints(0) in parentheses is an array without elements; braces would make one that holds a
    // zero.
    EXPECT_EQ(PaintedTypes(walker), Ints(0));
    walker.AddCommandState(Fighter::STATE_NORMAL);
    walker.AddCommandAppear();
    Frames(walker, 3);
    EXPECT_EQ(PaintedTypes(walker), (Ints{A::GOBJTYPE_FIGHTER, A::GOBJTYPE_GAME, A::GOBJTYPE_COM}));
    Frames(walker, 11);
    EXPECT_EQ(PaintedTypes(walker), Ints{A::GOBJTYPE_FIGHTER});
    EXPECT_FALSE(walker.MakeMount());

    Fighter rider(Fighter::TYPE_PLAYER, RIDER);
    const Ref<Fighter> horse = rider.MakeMount();
    // While the rider is up, the horse paints nothing itself and the rider's pet_ carries its
    // chara. Once he is down, the horse paints a part of its own.
    EXPECT_EQ(PaintedTypes(*horse), Ints(0));
    EXPECT_EQ(PaintedTypes(rider), Ints{A::GOBJTYPE_FIGHTER});
    EXPECT_EQ(rider.pet_.chara, horse->chara_);
    EXPECT_LT(rider.paintY_, 0);  // in the saddle
    rider.ChangeState(Fighter::STATE_DOWN);
    EXPECT_EQ(PaintedTypes(*horse), Ints{A::GOBJTYPE_FIGHTER});
}

// ---- On a field

struct Duel : testing::Test {
    /// The values count as they are, whatever he wears.
    Fighter& Enlist(int side, int chara, int hp, int offense, int defense = 0, int skill = -1) {
        // The row in the game's tables is filled before the field makes a fighter of it. There is
        // one row for each chara, so two fighters of a test need different numbers, or the second
        // would overwrite the row of the first.
        Character& row = *game.characters_[chara];
        row.type_ = Character::TYPE_SPECIAL;
        row.status_ = {hp, 0, 0, 0, offense, defense};
        row.skill_ = skill;
        Fighter& fighter = field.Enlist(side, chara);
        fighter.x_ = side == SIDE_PLAYER ? 500 : 600;
        fighter.z_ = 25;
        // The new man may know a tactic, so the tactics are worked out again before anyone reads a
        // status.
        field.UpdateTactics();
        return fighter;
    }
    void Step(int count = 1) {
        for (int i = 0; i < count; ++i) {
            field.BeginStep();
            field.RunCommands();
            field.EndStep(Battle::NOBODY);
        }
    }
    // Step does not age the effects, so those added stay in the list and the count covers the
    // whole test so far.
    int Count(Effect::Kind kind) const {
        return static_cast<int>(std::ranges::count(field.effects_.List(), kind, &Effect::kind));
    }

    // So many hit points that hundreds of blows do not bring him down.
    static constexpr int STURDY = 1000000;
    // Has to be declared before field: members are made in this order, and field takes its stage
    // from the tables that NewGame sets up.
    AppData& game = NewGame();
    Field field{*game.stageData_[0]};
};

TEST_F(Duel, ABlowGoesThroughTacticsChanceArmourAndGuard) {
    game.skillData_[TRIP_ROPE]->data_[0] = 20;
    const Fighter& attacker = Enlist(SIDE_PLAYER, FOOT, 10, 100);
    Fighter& bare = Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0);
    Fighter& armoured = Enlist(SIDE_ENEMY, FOOT + 2, STURDY, 0, 66);
    Fighter& drilled = Enlist(SIDE_ENEMY, ARCHER, STURDY, 0, 0, TRIP_ROPE);
    ASSERT_EQ(armoured.GetGuardRatio(), 40);
    auto range = [&](Fighter& victim, bool critical) {
        // The bounds start the wrong way round so that the first blow sets both. Chance adds up to
        // 19 percent, and 300 blows are plenty for both ends of that spread to turn up.
        Ints bounds{STURDY, 0};
        for (int i = 0; i < 300; ++i) {
            const int damage = victim.Damage(100, critical, &attacker);
            bounds = {std::min(bounds[0], damage), std::max(bounds[1], damage)};
        }
        return bounds;
    };
    EXPECT_EQ(range(bare, false), (Ints{100, 119}));
    // A guard ratio of 40 takes 40 off 100 and, rounded down, 47 off 119, which leaves 60 and 72.
    EXPECT_EQ(range(armoured, false), (Ints{60, 72}));
    // A critical blow is doubled before the armour counts: 200 - 80 = 120 and 238 - 95 = 143.
    // Doubling afterwards would give 144 at the top.
    EXPECT_EQ(range(armoured, true), (Ints{120, 143}));
    armoured.actType_ = Fighter::ACTION_GUARD;
    EXPECT_EQ(range(armoured, false), (Ints{30, 36}));
    EXPECT_EQ(range(drilled, false), (Ints{80, 95}));
    // Taking off 150 percent would make the damage negative, but 1 is always left here. The row is
    // read at the time of the blow, so the change needs no new UpdateTactics.
    game.skillData_[TRIP_ROPE]->data_[0] = 150;
    EXPECT_EQ(range(drilled, false), (Ints{1, 1}));
}

// With the marker at 8 the blow falls in the ninth step: eight steps leave the victim whole, and
// one more brings the damage, his reeling and the effect of the motion together.
TEST_F(Duel, ABlowLandsAtTheMarkerOfItsAnimation) {
    Fighter& attacker = Enlist(SIDE_PLAYER, FOOT, 10, 100);
    const Fighter& victim = Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0);
    MotionData& motion =
        *game.GetMotion(*attacker.GetCharacter(), AppData::MOTION_SLASH_HEAD, false);
    ASSERT_EQ(motion.attackFrame_[0], 8);
    const Ints sweep{0, 1};
    motion.effectSeb_ = AppData::RESBODY_B_SWORD_R;
    motion.effectSpeed_ = {2, 2, 2};
    motion.effectFrames_ = {{{}, {}, sweep}, {}, {}};
    attacker.actTarget_ = victim.id_;
    attacker.AddCommandAttack(AppData::MOTION_SLASH_HEAD);
    Step(8);
    EXPECT_EQ(victim.hp_, STURDY);
    EXPECT_EQ(Count(Effect::Kind::Motion), 0);
    Step();
    EXPECT_LE(victim.hp_, STURDY - 100);
    EXPECT_EQ(victim.Doing(), Fighter::SCR_DAMAGE);
    EXPECT_EQ(Count(Effect::Kind::Motion), 1);
    // These steps see the attack through, to show that one marker gives one damage point and no
    // second.
    Step(20);
    EXPECT_EQ(Count(Effect::Kind::DamagePoint), 1);

    attacker.AddCommandAttack(AppData::MOTION_ORDER);  // has no such marker
    Step(20);
    EXPECT_EQ(Count(Effect::Kind::DamagePoint), 1);
    EXPECT_NE(TestScreen().log().find("has no frame that strikes"), std::string::npos);
}

TEST_F(Duel, AWeaponOfSeveralBlowsSharesItsOffenceAndLeavesOutTheSwings) {
    Fighter& attacker = Enlist(SIDE_PLAYER, FOOT, 10, 90);
    const Fighter& victim = Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0);
    attacker.GetEquip(Character::EQUIP_ARMS)->attackCount_ = 3;
    attacker.actTarget_ = victim.id_;
    AddCommandAttack(attacker, Range::Melee);
    Step(14);
    EXPECT_EQ(Count(Effect::Kind::DamagePoint), 3);
    // The offence of 90 is shared out as 30 a blow, and chance lifts each to 35 at most. The total
    // lies between 90 and 105, which is 97.5 give or take 7.5.
    EXPECT_NEAR(STURDY - victim.hp_, 97.5, 7.5);
}

TEST_F(Duel, TacticsComeAndGoWithThoseWhoKnowThem) {
    // Two rows of the same type: the later one counts, alone
    game.skillData_[HAT_WALL]->type_ = SkillData::TYPE_OFFENSE_TACTICS;
    game.skillData_[HAT_WALL]->data_[0] = 50;
    const Fighter& plain = Enlist(SIDE_PLAYER, FOOT, 10, 100, 0, WAR_CRY);
    EXPECT_EQ(plain.GetStatus(Character::STATUS_OFFENSE), 120);
    Fighter& master = Enlist(SIDE_PLAYER, FOOT + 1, 10, 100, 0, HAT_WALL);
    Enlist(SIDE_PLAYER, FOOT + 2, 10, 100, 0, QUICK_MARCH);
    const Fighter& archer = Enlist(SIDE_PLAYER, ARCHER, 10, 100);
    Step();
    // HAT_WALL has the higher number, so its 50 replaces the 20 of WAR_CRY: 150, not 120 * 1.5 =
    // 180. The archer belongs to another corps and gains nothing.
    EXPECT_EQ(plain.GetStatus(Character::STATUS_OFFENSE), 150);
    EXPECT_EQ(archer.GetStatus(Character::STATUS_OFFENSE), 100);
    EXPECT_EQ(plain.speed_, 9);
    EXPECT_EQ(archer.speed_, 7);

    const Tactics& tactics = field.CorpsOf(plain).tactics_;
    // The master has only 10 hit points and falls. The next step drops his tactic, and WAR_CRY,
    // which it had displaced, comes back and is shown; QUICK_MARCH follows later.
    master.Damage(1000, false, nullptr);
    Step();
    EXPECT_EQ(tactics.Lost().LastElement(), HAT_WALL);
    EXPECT_EQ(tactics.Shown(), WAR_CRY);
    Step(20);
    EXPECT_EQ(tactics.Shown(), QUICK_MARCH);

    // Should a corps have both, they multiply
    game.skillData_[QUICK_MARCH]->type_ = SkillData::TYPE_OFFENSE_TACTICS;
    // No step comes between this change and the reading, so the corps still holds both tactics,
    // settled while their types differed: 100 * 1.2 * 1.5 = 180.
    game.skillData_[QUICK_MARCH]->data_[0] = 50;
    EXPECT_EQ(plain.GetStatus(Character::STATUS_OFFENSE), 180);
}

TEST_F(Duel, AnArrowHitsTheFirstInItsLineUnlessHeDucks) {
    Fighter& archer = Enlist(SIDE_PLAYER, ARCHER, 10, 100);
    Fighter& behind = Enlist(SIDE_ENEMY, FOOT, STURDY, 0);
    Fighter& beside = Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0);
    const Fighter& ahead = Enlist(SIDE_ENEMY, FOOT + 2, STURDY, 0);
    // The archer shoots from 500 towards larger x. One man is behind him, one is nearer than the
    // target but 16 off the line in z, so the arrow has to pass both and reach the man at 600.
    behind.x_ = 490;
    beside.x_ = 560;
    beside.z_ = 41;
    AddCommandAttack(archer, Range::Close);
    Step(25);
    EXPECT_EQ(behind.hp_ + beside.hp_, 2 * STURDY);
    const int wounded = ahead.hp_;
    EXPECT_LT(wounded, STURDY);
    EXPECT_TRUE(field.shots_.List().IsEmpty());

    ahead.GetCharacter()->skill_ = ARROW_DUCK;
    AddCommandAttack(archer, Range::Close);
    // Fewer steps than for the first arrow, because Doing has to be read while he is still in his
    // SCR_GUARD.
    Step(18);
    EXPECT_EQ(ahead.hp_, wounded);
    EXPECT_EQ(ahead.Doing(), Fighter::SCR_GUARD);
    EXPECT_FALSE(field.shots_.AnyFlying());
}

TEST_F(Duel, ASkillOfBlowsOrShotsLastsAsLongAsItsTableSays) {
    game.skillData_[PETAL_DANCE]->data_[0] = 3;
    game.skillData_[QUICKSHOT]->data_[0] = 2;
    Fighter& dancer = Enlist(SIDE_PLAYER, FOOT, 10, 100, 0, PETAL_DANCE);
    Fighter& archer = Enlist(SIDE_PLAYER, ARCHER, 10, 100, 0, QUICKSHOT);
    const Fighter& victim = Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0);
    std::string dances, hits;
    for (int attack = 0; attack < 5; ++attack) {
        AddCommandAttack(dancer, Range::Melee);
        // The command is read before any step runs, since a finished one would be gone from the
        // script.
        dances +=
            dancer.GetFirstScript()->value == game.skillData_[PETAL_DANCE]->motion_ ? "x" : "-";
        Step(80);
    }
    for (int attack = 0; attack < 4; ++attack) {
        const int before = victim.hp_;
        AddCommandAttack(archer, Range::Close);
        Step(80);
        // An arrow takes 100 to 119 and two take 200 to 238, so dividing by 100 gives the number
        // of arrows that hit.
        hits += std::to_string((before - victim.hp_) / 100);
    }
    EXPECT_EQ(dances, "xxx--");
    EXPECT_EQ(hits, "2211");
}

TEST_F(Duel, EachWeaponStrikesWithinItsReach) {
    const std::pair<int, int> CASES[] = {{ItemData::ARMSTYPE_SWORD, 37},
                                         {ItemData::ARMSTYPE_SPEAR, 52},
                                         {ItemData::ARMSTYPE_BOW, 40},
                                         {ItemData::ARMSTYPE_GUN, 35}};
    Fighter& attacker = Enlist(SIDE_PLAYER, FOOT, 10, 100);
    Fighter& victim = Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0);
    ItemData& arms = *attacker.GetEquip(Character::EQUIP_ARMS);
    arms.length_ = 7;
    for (const auto& [type, reach] : CASES) {
        arms.armsType_ = type;
        // The reach itself is already too far: a sword of length_ 7 strikes at 36 but not at 37.
        for (const int distance : {reach - 1, reach}) {
            attacker.ClearScript();
            victim.x_ = attacker.x_ + static_cast<float>(distance);
            field.BeginStep();
            // Only Melee runs here and not the commands, so an order it has given is still found
            // in the script.
            Melee(field, false).Step(11);
            EXPECT_EQ(attacker.SearchScript(Fighter::SCR_ATTACK) != -1, distance < reach)
                << type << " " << distance;
        }
    }
}

/// In the turn of the foot soldiers a rider stands by until an enemy is near; one who was hit goes further for him.
TEST_F(Duel, WhoeverWasHitStrikesBack) {
    // The edges differ: below 60 as a rule, below 100 when a comrade was hit, and up to and
    // including 110 when the rider himself was.
    const struct {
        bool hit, comradeHit;
        int distance;
        bool strikes;
    } CASES[] = {{false, false, 59, true},  {false, false, 60, false}, {false, true, 99, true},
                 {false, true, 100, false}, {true, false, 110, true},  {true, false, 111, false}};
    Fighter& rider = Enlist(SIDE_PLAYER, RIDER, 1000, 100);
    Fighter& comrade = Enlist(SIDE_PLAYER, RIDER + 1, 1000, 100);
    Fighter& enemy = Enlist(SIDE_ENEMY, FOOT, STURDY, 0);
    for (const auto& [hit, comradeHit, distance, strikes] : CASES) {
        // An order or a remembered hit from an earlier case must not decide the next one.
        for (Fighter* each : {&rider, &comrade}) {
            each->ClearScript();
            each->counterAttack_ = false;
        }
        comrade.x_ = 100;
        if (hit) rider.Damage(1, false, &enemy);
        if (comradeHit) comrade.Damage(1, false, &enemy);
        // The blow made him reel, and that command has to go, or IsIdle would report it instead of
        // an order from Melee. The hit is remembered outside the script and survives.
        rider.ClearScript();
        enemy.x_ = rider.x_ + static_cast<float>(distance);
        field.BeginStep();
        Melee(field, false).Step(11);
        EXPECT_EQ(rider.IsIdle(), !strikes) << distance;
    }
}

TEST_F(Duel, ABombThatHitsNobodyBouncesBurnsOutAndIsGone) {
    Wear(FOOT, BOMB);
    Enlist(SIDE_PLAYER, FOOT, 10, 100).AddCommandAttack(AppData::MOTION_THROW_OVER);
    Enlist(SIDE_ENEMY, FOOT + 1, STURDY, 0).x_ = 1200;
    Step(45);
    ASSERT_TRUE(field.shots_.AnyFlying());
    EXPECT_EQ(field.shots_.List().FirstElement().vx_, 0);
    Step(10);
    EXPECT_FALSE(field.shots_.AnyFlying());
    // Being listed and flying are two things: after 55 steps the bomb no longer flies but is still
    // in the list, and 40 steps later it has left that too.
    EXPECT_EQ(field.shots_.List().Size(), 1);
    Step(40);
    EXPECT_TRUE(field.shots_.List().IsEmpty());
}

TEST_F(Duel, MedicineIsTakenOnceAndGivesTheCorpsItsStrengthBack) {
    Wear(FOOT, CANDY);  // heals a fifth
    Fighter& patient = Enlist(SIDE_PLAYER, FOOT, 1000, 0);
    Corps& corps = field.CorpsOf(patient);
    corps.Begin(100, 1000);
    // The blow takes 500 to 595, so one dose of 200 brings him to 700 at most. The limit of 1000
    // therefore cannot hide a second dose.
    const int lost = patient.Damage(500, false, nullptr);
    for (int i = 0; i < 60; ++i) {
        UseHealingItems(field.troops_);
        Step();
    }
    EXPECT_EQ(patient.hp_, 1000 - lost + 200);
    // Begin set a strength of 100 against 1000 hit points, so one point stands for ten of them and
    // has to rise with the cure.
    EXPECT_EQ(corps.Power(), patient.hp_ / 10);
}

TEST_F(Duel, EffectsLastTheirTimeButATorchStays) {
    Effects& effects = field.effects_;
    Fighter& bearer = Enlist(SIDE_PLAYER, FOOT, 10, 0);
    bearer.flag_ |= Fighter::FLAG_TORCH;
    // The command takes the torch from its bearer and leaves it among the effects, first in the
    // list because the others are added after it.
    bearer.AddCommandDrow();
    Step();
    EXPECT_FALSE(bearer.Check(Fighter::FLAG_TORCH));
    effects.AddEffectSkillIcon(bearer.id_, -8, 0);
    effects.AddEffectDamagePoint(0, 0, 0, 5);
    effects.AddEffectHealPoint(0, 0, 0, 5);
    for (int frame = 1; frame <= 40; ++frame) {
        effects.Age();
        // The three lifetimes are 18, 20 and 30, and the torch is the 1 that outlasts them: four
        // effects at frame 17, three at 18, two at 20, one from 30 on.
        EXPECT_EQ(effects.List().Size(), 1 + (frame < 18) + (frame < 20) + (frame < 30)) << frame;
    }
    EXPECT_EQ(effects.List().FirstElement().height, 0);
}

}  // namespace
}  // namespace vadrin::wars
