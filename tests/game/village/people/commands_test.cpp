// The command queue, walking, and a person's record.
#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <set>

#include "game/village/people/errands.h"
#include "game/village/people/walking.h"
#include "tests/game/village/people/hamlet.h"

namespace vadrin {
namespace {

/// Stands still when the commands are done.
Human& Puppet(Hamlet& h) {
    Human& human = h.Villager();
    human.ChangeState(Human::STATE_IDLE);
    return human;
}

TEST(Commands, ThoseAddedByARunningOneGoRightBehindItAndQuickOnesShareATick) {
    Hamlet h;
    Human& human = Puppet(h);
    human.script_.AddCommandFlag(Human::FLAG_TRACE);
    human.script_.AddCommandWait(1);
    human.script_.AddCommandFlagOn(Human::FLAG_HATCHET);
    human.script_.AddCommandAnimation(0, 0, 0);
    human.script_.AddCommandMoveStep(Map::GetCellCenter(3, 6));
    human.script_.AddCommandRemove();
    // This tick gets through the flags, the wait of 1 and the empty animation, and starts the
    // step. From (1, 4) to (3, 6) is a diagonal, so it becomes two moves. They must stand before
    // the removal, or the person would be gone without having walked.
    h.Tick();
    EXPECT_EQ(human.flag_, Human::FLAG_TRACE | Human::FLAG_HATCHET);
    EXPECT_EQ(OpcodesOf(human), (std::vector{Human::SCR_MOVE, Human::SCR_MOVE, Human::SCR_REMOVE}));
    h.UntilState(human, Human::STATE_REMOVED);
    EXPECT_EQ(human.GetLocation(), (Place{3, 6}));
    EXPECT_TRUE(h.game.allHumans_.IsEmpty());
}

TEST(Commands, AWaitEndsInItsLastTickAndAHalfTurnShowsTheSideForTwo) {
    Hamlet h;
    Human& human = Puppet(h);
    human.script_.AddCommandWait(3);
    human.script_.AddCommandRotate(Human::DIR_LEFT);
    std::vector<int> facings;
    for (int i = 0; i < 5; ++i) {
        h.Tick();
        facings.push_back(human.dir_);
    }
    // A person enters facing right, which is 1. The wait covers three ticks, but the turn already
    // begins in the third: 2 shows in ticks 3 and 4, and 3, the left, in tick 5.
    EXPECT_EQ(facings, (std::vector{1, 1, 2, 2, 3}));
}

TEST(Walking, ACellTakesFifteenTicksAndFiftyTicksAPointOfStamina) {
    Hamlet h;
    Human& human = Puppet(h);
    human.script_.AddCommandMoveRoute(Map::GetCellCenter(11, Hamlet::STREET));
    // Stops one tick short of fifty to show that the point goes exactly with the fiftieth.
    h.Tick(49);
    EXPECT_EQ(human.power_, 20);
    h.Tick();
    EXPECT_EQ(human.power_, 19);
    EXPECT_EQ(OpcodesOf(human), std::vector{Human::SCR_MOVE});  // ten cells in one leg
    const Place goal = Map::GetCellCenter(11, Hamlet::STREET);
    // Ten cells at 15 ticks make 150. Until starts counting at zero, so the fifty ticks already
    // walked are added. Positions are floats, hence nearer than 1 instead of equal.
    EXPECT_EQ(50 + h.Until([&] { return std::abs(human.x_ - goal[0]) < 1; }), 150);
}

TEST(Walking, ADiagonalGoesRoundOneOfItsCorners) {
    const auto legs = [](Place to, bool side) {
        CommandQueue script;
        AddMoveCommand(script, {0, 0}, to, 0, side);
        std::vector<Place> ends;
        // Operands 1 and 2 of a move are the x and y where the leg ends.
        for (const Command& move : script.GetCommands()) ends.push_back({move[1], move[2]});
        return ends;
    };
    // One cell along an axis is 30 pixels across and 15 down or up, so (60, 0) takes one cell
    // along each axis, and side chooses which comes first. (60, 30) is two cells along the same
    // axis and needs one leg; a goal already reached adds no command.
    EXPECT_EQ(legs({60, 0}, true), (std::vector<Place>{{30, 15}, {60, 0}}));
    EXPECT_EQ(legs({60, 0}, false), (std::vector<Place>{{30, -15}, {60, 0}}));
    EXPECT_EQ(legs({60, 30}, true), (std::vector<Place>{{60, 30}}));
    EXPECT_TRUE(legs({0, 0}, true).empty());
    // A goal needn't lie on an axis. Right and downwards gives DIR_RIGHT, left and downwards
    // DIR_DOWN, and straight up counts as DIR_LEFT.
    EXPECT_EQ(GetDirect({0, 0}, {3, 1}), Human::DIR_RIGHT);
    EXPECT_EQ(GetDirect({0, 0}, {-3, 1}), Human::DIR_DOWN);
    EXPECT_EQ(GetDirect({0, 0}, {0, -2}), Human::DIR_LEFT);
}

TEST(Walking, AWayLeadsRoundWhatStandsInItAndAlongTheAxesAlone) {
    Hamlet h;
    // The rocks close column 5, the street included, from row 1 to the last, so the only way round
    // is through row 0.
    for (int yi = 1; yi < Hamlet::ROWS; ++yi) h.Build(plain::ROCK, 5, yi);
    Human& human = Puppet(h);
    human.script_.AddCommandMoveRoute(Map::GetCellCenter(9, 7));
    while (!human.script_.IsEmpty()) {
        const float x = human.x_, y = human.y_;
        h.Tick();
        ASSERT_FALSE(human.GetBuilding());
        // Along either axis x changes twice as much as y; a cut across the cells would break that
        // ratio. A tick without movement passes too, as 0 = 2 * 0.
        ASSERT_NEAR(std::abs(human.x_ - x), 2 * std::abs(human.y_ - y), 0.2);
    }
    EXPECT_EQ(human.GetLocation(), (Place{9, 7}));
}

TEST(Walking, IsDrawnBetweenTwoStepsButAJumpShowsAtOnce) {
    Trail trail;
    trail.Record(10, 0);
    // Half way from (10, 0) to (13, -1) is (11.5, -0.5), drawn at (12, -1). The next point is 13
    // pixels further on, too far for a step, and is shown as it is.
    EXPECT_EQ(trail.Record(13, -1), (Place{12, -1}));
    EXPECT_EQ(trail.Record(26, 6), (Place{26, 6}));
}

TEST(People, IdsGoRoundAndPassOverThoseInUse) {
    Hamlet h;
    // A reference to the counter in the save, so the test can set the next id. The first visitor
    // takes 0; after INT_MAX - 1 the count returns to 0, finds it in use and gives out 1.
    int& next = h.game.save_->ints[AppData::SAVEI_HUMAN_COUNT];
    next = 0;
    h.Visitor();
    next = INT_MAX - 1;
    EXPECT_EQ(h.Visitor().id_, INT_MAX - 1);
    EXPECT_EQ(h.Visitor().id_, 1);
}

TEST(People, WhoeverFailsIsPutRightAndTheOthersGoOn) {
    Hamlet h;
    h.Shop(6, 10);
    Human &customer = h.Visitor(), &lost = h.Resident(3), &leaving = h.Visitor();
    Building& house = *lost.house_;
    // Both claim to be visiting but have no building, so their control fails. What follows depends
    // on the person: the one with FLAG_EXIT is removed, while the resident lets go of the house
    // and then goes home to it.
    lost.state_ = leaving.state_ = Human::STATE_VISIT;  // of no building
    leaving.flag_ = Human::FLAG_EXIT;
    h.Tick(2);
    const std::string log = TestScreen().log();
    EXPECT_NE(log.find("human.control[1]"), log.npos) << log;
    EXPECT_EQ(leaving.state_, Human::STATE_REMOVED);
    EXPECT_FALSE(house.human_);
    h.UntilState(lost, Human::STATE_HOME);
    EXPECT_EQ(house.human_, &lost);
    // The customer stands in the same list as the two who failed and must still reach the shop.
    h.UntilState(customer, Human::STATE_VISIT);
}

// ---- Records

Bytes RecordOf(const Human& human) {
    OutputStream os;
    human.Serialize(os);
    return os.ToByteArray();
}

// Version 3 is the one that RecordOf writes. The second step looks up buildings in the game's map,
// so the map must be the one the record belongs to. The person isn't in the village until AddHuman
// is called.
Ref<Human> Read(const Bytes& record, int version = 3) {
    ByteArrayInputStream is(record);
    const auto human = MakeRef<Human>();
    human->Deserialize(is, version);
    human->DeserializeFinal(*Game().map_);
    return human;
}

/// Everybody is replaced by what a save would make of them.
void Reload(Hamlet& h) {
    // A copy, because the game's own lists are emptied before the people are made anew, in the
    // same order.
    const Vector<Ptr<Human>> before = h.game.allHumans_;
    h.game.allHumans_.Clear();
    for (auto& list : h.game.humans_) list.Clear();
    for (Ptr<Human> old : before) {
        const Ptr<Human> loaded = h.game.AddHuman(Read(RecordOf(*old)));
        EXPECT_EQ(RecordOf(*loaded), RecordOf(*old));
        // A building points to its person too, and that link isn't renewed by reading the person.
        // Left alone, it would still lead to the old one.
        for (Ptr<Building> building : h.map.buildings_) {
            if (building->human_ == old) building->human_ = loaded;
        }
    }
}

TEST(Records, EverybodyGoesOnAsIfNothingHadBeenSaved) {
    // Plays the same 400 ticks, with or without replacing everybody before each one. Hamlet sets
    // the random seed, so both runs draw the same numbers, and anything missing from a record
    // shows as a difference in the end.
    const auto play = [](bool reloading) {
        Hamlet h;
        h.Build(plain::FIELD, 3, 3);
        h.Build(plain::WORKSHOP, 5, 3);
        h.Shop(8, 10);
        h.Resident(2).power_ = 3;
        h.Resident(4);
        std::set<std::pair<int, int>> doings;  // state and errand
        for (int tick = 0; tick < 400; ++tick) {
            // Three visitors enter at the same cell in three successive ticks, close enough
            // together to stand in line at the shop.
            if (tick < 3) h.Visitor(6);
            if (reloading) Reload(h);
            h.Tick();
            for (Ptr<Human> human : h.game.allHumans_) {
                doings.emplace(human->state_, human->line_.queueType_);
                if (human->line_.queueIndex_ > 0) doings.emplace(-1, -1);
            }
        }
        // The two runs being equal would say little if nothing had happened in them. These make
        // sure that people worked, queued, visited and went home while being replaced.
        for (const auto& doing : {std::pair{Human::STATE_WORKSHOP, -1},
                                  {Human::STATE_NORMAL, Human::QUEUETYPE_WORKSHOP},
                                  {-1, -1},  // behind somebody
                                  {Human::STATE_VISIT, Human::QUEUETYPE_VISIT},
                                  {Human::STATE_NORMAL, Human::QUEUETYPE_HOME}}) {
            EXPECT_TRUE(doings.contains(doing)) << doing.first << " " << doing.second;
        }
        std::vector<Bytes> records;
        for (Ptr<Human> human : h.game.allHumans_) records.push_back(RecordOf(*human));
        return std::pair(records, h.Money());
    };
    EXPECT_EQ(play(true), play(false));
}

TEST(Records, LargeAmountsAreKeptAsTheLargestThatFit) {
    Hamlet h;
    Human& visitor = h.Visitor();
    // Count and price go into a signed byte and a signed 16-bit number: 200 becomes 127 and 40000
    // becomes 32767 instead of wrapping round to a negative value.
    visitor.purchases_.buyLog_.Add({Hamlet::DUMPLINGS, 200, 40000});
    visitor.script_.AddCommandScriptBind({9, 1, 2, 3, 4, 5, 6});
    const Ref<Human> loaded = Read(RecordOf(visitor));
    EXPECT_EQ(loaded->purchases_.buyLog_.FirstElement(),
              (Purchases::Receipt{Hamlet::DUMPLINGS, 127, 32767}));
    EXPECT_EQ(loaded->script_.GetCommands(), visitor.script_.GetCommands());
}

TEST(Records, OlderVersionsHaveSpareBytesAndNoReceipts) {
    Hamlet h;
    const Bytes record = RecordOf(h.Visitor());
    Bytes old = record;  // it ends with: gate, cargo, receipts, four bytes of commands
    // The visitor has no receipts, so they take a single byte, the one just before the four of
    // commands. Taking it out gives a record of version 1.
    old.erase(old.end() - 5);
    EXPECT_EQ(RecordOf(*Read(old, 1)), record);
    // Version 0 has six more bytes before the commands, and three more two bytes ahead of those:
    // the second position is counted with the six already in. They hold 0x55, so that a spare byte
    // taken for data wouldn't pass as a zero.
    old.insert(old.end() - 4, 6, 0x55);
    old.insert(old.end() - 12, 3, 0x55);
    EXPECT_EQ(RecordOf(*Read(old, 0)), record);
}

TEST(Records, WhatCannotBeIsRefused) {
    const std::map<std::string, std::function<void(Hamlet&, Human&)>> damages{
        {"command", [](Hamlet&, Human& v) { v.script_.AddCommand({27}); }},
        {"operands",
         [](Hamlet&, Human& v) {
             // A move needs at least the x and y of its goal; here it has one operand.
             v.script_.AddCommand({Human::SCR_MOVE, 1});
         }},
        {"goal",
         [](Hamlet&, Human& v) {
             // The hamlet's right edge is at 30 * 13 + 60 = 450, so this goal is far off the map.
             v.script_.AddCommandMove({9000, 0});
         }},
        {"item", [](Hamlet&, Human& v) { v.cargo_.Pick(3000, 1); }},
        {"item to pick", [](Hamlet&, Human& v) { v.script_.AddCommandPick(-2, 1); }},
        {"count", [](Hamlet&, Human& v) { v.cargo_.Pick(0, -1); }},
        {"character", [](Hamlet&, Human& v) { v.characterIndex_ = 999; }},
        {"state", [](Hamlet&, Human& v) { v.state_ = 9; }},
        {"place", [](Hamlet&, Human& v) { v.x_ = NAN; }},
        {"house", [](Hamlet& h, Human& v) { v.house_ = &h.Shop(5, 0); }},
    };
    Hamlet h;
    for (const auto& [name, damage] : damages) {
        // A new person each time, so that the damages don't add up and hide one another.
        Human& villager = h.Villager();
        damage(h, villager);
        EXPECT_THROW(Read(RecordOf(villager)), IOException) << name;
    }
    Human& resident = h.Resident(3);
    const Bytes record = RecordOf(resident);
    for (size_t length = 0; length < record.size(); ++length) {
        EXPECT_THROW(Read({record.begin(), record.begin() + static_cast<int>(length)}),
                     IOException);
    }
    // The house was built last, so once it is gone the place the record names lies past the end of
    // the list.
    h.map.Destruct(resident.house_->mapchip_);
    EXPECT_THROW(Read(record), IOException) << "a building beyond the list";
}

}  // namespace
}  // namespace vadrin
