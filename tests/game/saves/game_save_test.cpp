// Villages that are founded, saved and loaded on the real data, and records that are not what they should be.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>
#include <set>

#include "framework/core/exceptions.h"
#include "framework/storage/record_store.h"
#include "game/menus/story/dialog_window.h"
#include "game/menus/windows.h"
#include "game/state/saves/save_record.h"
#include "game/village/map_effects.h"
#include "game/world/war_preparation.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

namespace fs = std::filesystem;
using A = AppData;

// Returns a reference into the table itself, so changes made through it change the game's own
// data. A search without a hit throws, which ends the test with a clear reason.
template <class Row, class Wanted>
Row& First(const Table<Row>& table, Wanted wanted) {
    for (Row& row : table) {
        if (wanted(row)) return row;
    }
    throw std::runtime_error("the tables have no such row");
}

// ---- A new game

TEST(NewGame, BeginsWithTwoAtHomeAndOneWithoutARoof) {
    AppData& game = NewGame();
    // Two more characters get the flag of first villagers, yet only three people may stand in the
    // village below.
    for (int extra : {20, 21}) game.characters_[extra]->flag_ |= Character::FLAG_INIT_VILLAGER;
    game.NewGame(1, "里", "家名", -1, "");

    EXPECT_EQ(game.save_->lngs[A::SAVEL_MONEY], 600);
    EXPECT_EQ(game.save_->ints[A::SAVEI_YEAR], 0);
    EXPECT_EQ(game.save_->ints[A::SAVEI_MONTH], 3);
    EXPECT_EQ(game.sysSave_->ints[A::SYSSAVEI_CURRENT_SAVE], 1);
    EXPECT_EQ(game.sysSave_->strs[A::SYSSAVES_MONEY_HIGHSCORE_NAME], "里");
    EXPECT_EQ(game.lordVillage_->fname_, "家名家");
    EXPECT_TRUE(game.notices_.IsIdle());

    ASSERT_EQ(game.allHumans_.Size(), 3) << "the others stay away";
    for (int i : {0, 1}) {
        const Ptr<Human> villager = game.allHumans_.ElementAt(i);
        EXPECT_EQ(villager->state_, Human::STATE_HOME);
        // The link has two ends: the villager points to the house and the house back to the same
        // villager.
        EXPECT_EQ(villager->house_->human_, villager);
    }
    const Human& third = *game.allHumans_.LastElement();
    EXPECT_FALSE(third.house_);
    EXPECT_EQ(third.power_, 10);
    EXPECT_TRUE(game.map_->CheckLot(third.GetMapChip()));
}

TEST(NewGame, TakesOverWhatFinishedGamesHaveLeftWithoutAWord) {
    AppData& game = NewGame();
    ChipModel& model = First(game.chipModels_, [](const ChipModel& m) {
        return m.type_ == ChipModel::TYPE_INTERIOR && m.state_ == ChipModel::STATE_UNFINDED;
    });
    ItemData& goods = First(game.itemData_, [](const ItemData& i) {
        return i.category_ == ItemData::CATEGORY_GOODS && !i.Check(ItemData::FLAG_DEFAULT_GOODS);
    });
    ItemData& armor = First(
        game.itemData_, [](const ItemData& i) { return i.category_ == ItemData::CATEGORY_ARMOR; });
    // The marks are indexed by the ids of their rows and must be set before NewGame, which turns
    // them into a found model, finished goods and one more piece of armor than firstStock_.
    game.takeChips_[model.id_] = game.takeItems_[goods.id_] = game.takeItems_[armor.id_] = true;
    game.NewGame(0, "里", "家名", 20, "写し");

    EXPECT_EQ(model.state_, ChipModel::STATE_FINDED);
    EXPECT_EQ(model.haveNum_, 1);
    EXPECT_EQ(goods.state_, ItemData::STATE_COMPLETE);
    EXPECT_EQ(armor.stock_, armor.firstStock_ + 1);
    EXPECT_FALSE(game.CheckAlreadyEvent(A::EVENT_NEWGOODS)) << "that is told when it can be heard";

    // The player's own character is looked up only after a save and a load, so his name and the
    // head taken from character 20 must have gone through the record.
    game.SaveGame();
    game.LoadGame(0);
    const Character& own =
        First(game.characters_, [](const Character& c) { return c.Check(Character::FLAG_MAKE); });
    EXPECT_EQ(own.name_, "写し");
    EXPECT_EQ(own.head_, game.characters_[20]->head_);
}

// ---- Saving and loading

class SaveTest : public testing::Test {
protected:
    // The members are built before this body runs, so the store is emptied after the village has
    // been set up and each test starts without records.
    SaveTest() { RecordStore::OpenRecordStore(A::RS_SYSTEM).RemoveAllRecord(); }

    /// A new screen for the game that has been loaded.
    void Enter() {
        game.frmGame_ = MakeRef<GameForm>();
        FormManager::GetInstance()->ChangeCurrentForm(game.frmGame_);
        village.Frames(1);
    }
    void Continue() {
        game.LoadGame(0);
        Enter();
    }
    /// So many updates of the village, or of whatever window it opens.
    void Run(int updates) {
        // While a window lies over the village, the turn is spent on Return instead of an update,
        // so the village may advance by fewer steps than asked for. The key buffer is emptied
        // first, so that no earlier key reaches the next turn.
        for (int i = 0; i < updates; ++i) {
            Canvas::GetInstance()->ClearKeyBuffer();
            game.frmGame_->Active() ? void(game.frmGame_->Update())
                                    : village.Press(host::Key::Return);
        }
    }
    /// With fields, shops and workshops, huts at the trees and rocks, and people who have found their work.
    void Populate() {
        village.Grow(48, 30);
        for (int material : {A::ITEM_WOOD, A::ITEM_IRON}) {
            game.itemData_[material]->ChangeState(ItemData::STATE_COMPLETE);
        }
        // The list is taken before the first Build, since the loop puts other buildings on the
        // lots of its first four entries. Grow must therefore have left at least four factories.
        const Buildings replaced = village.map.modelTable_[A::CHIP_FACTORY];
        const int models[] = {A::CHIP_LOGGING, A::CHIP_WOOD, A::CHIP_MINING, A::CHIP_MINE00};
        for (int i = 0; i < 4; ++i) {
            const MapChip& cell = *replaced.ElementAt(i)->mapchip_;
            village.map.Build(models[i], cell.xi_, cell.yi_, true);
        }
        Run(600);
    }

    // The present state takes the way through bytes that a save takes, and comes back as a
    // Property whose blocks a test can alter and pack again with ToByteArray.
    Property Record() const {
        Property record;
        record.Load(game.PackGame());
        return record;
    }
    static fs::path Folder() { return host::get().files->data() / "record"; }
    // Gives nothing when there is no such file, so tests can use the result as a condition or
    // compare the contents.
    static std::optional<Bytes> File(const std::string& name) {
        return host::readFile(Folder() / name);
    }
    int64_t& Money() const { return game.save_->lngs[A::SAVEL_MONEY]; }

    PlayedVillage village;
    AppData& game = village.game;
    // The player's own save in slot 0. With true in the second place, a SaveRecord stands for what
    // SaveGame(true) writes.
    const SaveRecord manual{0, false};
};

TEST_F(SaveTest, ALivingVillageComesBackTheSameEveryTime) {
    Populate();
    game.SaveGame();
    Bytes records[2], later[2];
    // Both records are written right after a load of the one before. If loading changed or dropped
    // anything in a way that adds up, the second would differ from the first.
    for (Bytes& record : records) {
        game.LoadGame(0);
        game.SaveGame();
        record = manual.Read();
    }
    EXPECT_TRUE(records[0] == records[1]);

    // Both runs start from the same record and take the same 3000 updates, so they must end in the
    // same bytes. Anything that steers the village but is not restored by the load would show
    // here.
    for (Bytes& state : later) {
        Continue();
        Run(3000);
        state = game.PackGame();
    }
    EXPECT_TRUE(later[0] == later[1]);
    // Guards against a village that stands still, in which the comparison above would prove
    // nothing.
    EXPECT_FALSE(later[0] == records[1]);
    EXPECT_EQ(village.ErrorLog(), "");
}

/// What the player has achieved, in lines, from the game itself.
std::vector<std::string> Achievements(const AppData& game) {
    std::vector<std::string> lines;
    const auto add = [&](const std::string& name, const auto&... values) {
        // Name and values become one line of text, so a failed comparison shows which thing has
        // changed and how.
        lines.push_back(name + testing::PrintToString(std::tuple(values...)));
    };
    const auto list = [](const Ints& values) {
        return std::vector<int>(values.begin(), values.end());
    };
    add("soldiers ", list(game.lordGeneral_->soldierAddition_), game.save_->lngs[A::SAVEL_MONEY]);
    add("march ", game.warLord_, game.warMarchTime_, game.warMarchTimeMax_);
    add("technology ", list(game.technology_));
    for (const auto& term : game.recordReports_) {
        for (const auto& amounts : term)
            add("accounts ", std::vector<int64_t>(amounts.begin(), amounts.end()));
    }
    for (const Character& c : game.characters_)
        add(c.name_, c.state_, c.level_, list(c.status_), c.skill_, list(c.equip_));
    for (const ItemData& item : game.itemData_)
        add(item.name_, item.state_, item.stock_, item.price_);
    for (const ChipModel& model : game.chipModels_)
        add(model.name_, model.state_, model.haveNum_, list(model.spec_));
    // The lines are later compared by position, so the buildings must also come back in the same
    // order.
    for (const Ptr<Building> building : game.map_->buildings_)
        add(building->GetName(), building->mapchip_->xi_, building->mapchip_->yi_,
            building->productItem_, building->saleItem_, list(building->stock_));
    return lines;
}

TEST_F(SaveTest, NothingThatThePlayerHasAchievedIsLost) {
    Populate();
    // Four different amounts, so that entries which change places are noticed too.
    game.lordGeneral_->soldierAddition_ = {11, 222, 333, 444};
    // The counter runs on through villagers, stocks and technology, so that neighbours get
    // different values. The first villager, with number 1, reaches level 3.
    int number = 0;
    for (const Ptr<Human> villager : game.humans_[Human::TYPE_VILLAGER]) {
        Character& chara = *villager->GetCharacter();
        chara.level_ = 2 + ++number;
        chara.skill_ = number % game.skillData_.Length();
        for (int& status : chara.status_) status += number;
        // The slots are emptied first, so each villager ends up with exactly one piece, in the
        // slot that fits it.
        for (int slot = 0; slot < chara.equip_.Length(); ++slot) chara.equip_[slot] = -1;
        // The remainder spreads the armor: villager 1 takes the first piece whose id leaves 1 when
        // divided by five, villager 2 one that leaves 2. An armor with each remainder in use must
        // exist, or First throws.
        const ItemData& armor = First(game.itemData_, [&](const ItemData& item) {
            return item.category_ == ItemData::CATEGORY_ARMOR && item.id_ % 5 == number % 5;
        });
        chara.equip_[armor.GetEquipPosition()] = armor.id_;
    }
    for (ItemData& item : game.itemData_) {
        if (!item.CheckStock()) continue;  // goods are neither kept nor dearer
        item.price_ += 1 + item.id_;
        // Gives stocks from 0 to 89; an item with id 95 gets 5.
        item.stock_ = item.id_ % 90;
    }
    for (const Ptr<Building> building : game.map_->buildings_) {
        for (int& stock : building->stock_) stock = ++number % 7;
    }
    for (int& level : game.technology_) level = ++number % 4;
    // 182 is more than a signed byte holds. Read back from one with its sign, it would be 182 -
    // 256 = -74.
    First(game.chipModels_, [](const ChipModel& m) {
        return m.Check(ChipModel::FLAG_UNIQUE);
    }).haveNum_ = 182;  // a rich player's stone lanterns
    StartWar(First(game.lordData_, [](const LordData& lord) {
        return lord.type_ == LordData::TYPE_DAIMYO && lord.state_ == LordData::STATE_FINDED;
    }));
    // Halfway, so the time marched and the whole time differ and cannot stand in for each other.
    game.warMarchTime_ = game.warMarchTimeMax_ / 2;
    // The lines are plain copies and must be made before the load, which puts the saved state in
    // place of the one they describe.
    const std::vector<std::string> before = Achievements(game);
    game.SaveGame();
    game.LoadGame(0);
    const std::vector<std::string> after = Achievements(game);
    ASSERT_EQ(after.size(), before.size());
    for (size_t i = 0; i < before.size(); ++i) EXPECT_EQ(after[i], before[i]);
}

TEST_F(SaveTest, EverybodyGoesOnWithHisWork) {
    Populate();
    // The kinds of work still to be tested. Each is struck off at its first trial, and an empty
    // set at the end proves that all of them came up.
    std::set<int> untried{Human::STATE_WORKSHOP, Human::STATE_HOME, Human::STATE_LOGGING,
                          Human::STATE_MINING, Human::STATE_VISIT};
    auto makeRoom = [&] {  // where the stores are full nobody has work
        for (const Ptr<Building> building : game.map_->buildings_)
            AppData::ArrayInit(building->stock_, 0);
    };
    // Up to 600 rounds of five turns each to find somebody in a state not yet tried. The limit
    // ends the search if one of them never occurs.
    for (int round = 0; round < 600 && !untried.empty(); ++round) {
        makeRoom();
        Run(5);
        const auto busy = std::ranges::find_if(
            game.allHumans_, [&](Ptr<Human> human) { return untried.contains(human->state_); });
        // The game is saved only when such a person exists and no window covers the village.
        if (busy == game.allHumans_.end() || !game.frmGame_->Active()) continue;
        // Noted before the load, because afterwards the person has to be found again by his id and
        // not through the old pointer.
        const int id = (*busy)->id_, state = (*busy)->state_;
        untried.erase(state);
        game.SaveGame();
        game.LoadGame(0);
        const Ptr<Human> loaded = game.SearchHumanId(id);
        EXPECT_EQ(loaded->state_, state);
        Enter();
        // The state must end within 3000 turns. Room is made before each one, so that full stores
        // are no reason for standing still.
        for (int i = 0; i < 3000 && loaded->state_ == state; ++i) {
            makeRoom();
            Run(1);
        }
        EXPECT_NE(loaded->state_, state) << "never gets done";
    }
    EXPECT_EQ(untried, std::set<int>());
    EXPECT_EQ(village.ErrorLog(), "");
}

// The house stands at cell (24, 29) and belongs to the last villager. After the load has taken in
// the new land, his house must still be the one at that cell, although the map has been built
// again with more land open.
TEST_F(SaveTest, ANewLandInSightMovesTheGatesAndNobodysHouse) {
    Human& homeless = *game.allHumans_.LastElement();
    const Ptr<MapChip> house = village.map.Build(A::CHIP_HOUSE1, 24, 29, true);
    homeless.ReturnHome();
    ASSERT_EQ(homeless.house_, house->building_);
    game.territoryData_[14]->Find();  // by its condition; the map learns of it in the load
    // The packed state is loaded straight from memory, without a slot.
    game.VisitGame(game.PackGame());
    EXPECT_EQ(game.allHumans_.LastElement()->house_->mapchip_, game.map_->GetCell(24, 29));
}

TEST_F(SaveTest, WhatWasUnderWayGoesOn) {
    constexpr int STORY = A::EVENT_EMPLOY_TALK1;
    // INT32_MIN holds the place of the amount passed to ExecEvent. The 5000 from there and the 300
    // of the popup script make up the 5300 that the report shows at the end.
    game.eventData_[STORY]->execsScript_ = {{EventData::SCR_DELAY, 20},
                                            {EventData::SCR_MONEY, INT32_MIN}};
    game.ExecEvent(STORY, {}, {5000});
    game.AddPopupScriptBuffer({EventData::SCR_MONEY, 300}, -1);
    game.effects_->AddFirework({.type = Firework::BALL, .length = 20, .start = {}, .goal = {}});
    ItemData& subject = First(game.itemData_, [](const ItemData& i) { return i.labTimeMax_ > 0; });
    subject.ChangeState(ItemData::STATE_RESEARCH);
    village.Save(A::SAVEI_RESEARCH_ITEM) = subject.id_;
    // Twenty frames short of the full time, so the research is still open when the game is saved
    // and ends within the 300 updates that follow.
    village.Save(A::SAVEI_RESEARCH_TIME) = subject.labTimeMax_ - 20 * A::FRAME_TIME;

    Human& soldier = *game.allHumans_.FirstElement();
    const int chara = soldier.characterIndex_;
    // The soldier is in the battle force and no longer among the people on the map. The record
    // must still tell whose house he left, which is checked after the load.
    soldier.GetCharacter()->ChangeState(Character::STATE_WAR);
    game.warBattleForce_ = {chara};
    game.RemoveHuman(&soldier);
    StartWar(First(game.lordData_, [](const LordData& lord) {
        return lord.type_ == LordData::TYPE_DAIMYO && lord.state_ == LordData::STATE_FINDED;
    }));
    const int enemy = game.warLord_;
    game.lordEventWait_ = 500;

    game.SaveGame();
    Continue();
    // These values are read before any update has run, so they are what the record gave back and
    // not yet what the village made of them.
    EXPECT_EQ(game.warLord_, enemy);
    EXPECT_EQ(game.lordEventWait_, 500);
    EXPECT_EQ(game.warBattleForce_, Ints{chara});
    const Building& house = *game.map_->modelTypeTable_[ChipModel::TYPE_HOUSE].FirstElement();
    ASSERT_TRUE(house.human_) << "he keeps his house";
    EXPECT_EQ(house.human_->characterIndex_, chara);
    // Long enough for the delay of 20, the rest of the research and the firework, whose results
    // are checked next.
    Run(300);
    EXPECT_EQ(game.recordReports_[0][A::REPORTTYPE_IN][A::REPORT_ETC], 5300);
    EXPECT_EQ(game.recordReports_[0][A::REPORTTYPE_IN][A::REPORT_BUILD], 10) << "the ball";
    EXPECT_EQ(subject.state_, ItemData::STATE_COMPLETE);
    EXPECT_GT(game.warMarchTime_, 0);
}

TEST_F(SaveTest, TheSlotTellsOfItsGame) {
    game.currentSaveSlot_ = 1;
    village.Save(A::SAVEI_YEAR) = 2, village.Save(A::SAVEI_MONTH) = 5,
    village.Save(A::SAVEI_WEEK) = 3;
    Money() = -7;
    game.SaveGame(true);
    // The automatic save of slot 1 has a file of its own; the player's own save in that slot stays
    // empty, as the last check of this group shows.
    EXPECT_TRUE(File("0004"));
    ASSERT_TRUE(game.LoadSystem());
    // Year, month and week share one number: 2 x 1000000 + 5 x 10000 + 3 = 2050003.
    EXPECT_EQ(game.sysSave_->ints[A::SYSSAVEI_AUTO2_DATE], 2050003);
    EXPECT_EQ(game.sysSave_->strs[A::SYSSAVES_AUTO2_NAME], "山桜の里");
    EXPECT_EQ(SaveRecord(1, true).GetSummary().money, -7);
    EXPECT_TRUE(SaveRecord(1, false).IsEmpty());

    // The summary keeps the first 64 signs of the name, however long the name in the game is.
    game.save_->strs[A::SAVES_NAME] = std::string(100000, '<');
    game.SaveGame(true);
    EXPECT_EQ(SaveRecord(1, true).GetSummary().name, std::string(64, '<'));

    village.Save(A::SAVEI_YEAR) = 2147;  // after three weeks of real time
    game.SaveGame(true);
    EXPECT_EQ(SaveRecord(1, true).GetSummary().year, 2146) << "all that a date holds";
    // The limit concerns the summary; the game with the later year must still load.
    EXPECT_NO_THROW(game.LoadGame(1, true));
}

TEST_F(SaveTest, OlderRecordsAreBroughtUpToDate) {
    ItemData& goods = First(
        game.itemData_, [](const ItemData& i) { return i.category_ == ItemData::CATEGORY_GOODS; });
    village.map.Build(A::CHIP_FACTORY, 24, 29, true)->building_->stock_[goods.id_] = 25;
    Character& pet = First(game.characters_,
                           [](const Character& c) { return c.type_ == Character::TYPE_ANIMAL; });
    ItemData& helm = First(
        game.itemData_, [](const ItemData& i) { return i.category_ == ItemData::CATEGORY_HELM; });
    // An animal wearing a helm is a state that the load corrects: the helm is taken off and goes
    // back to the store, which makes 4 into 5.
    pet.state_ = Character::STATE_VILLAGE;
    pet.equip_[Character::EQUIP_HELM] = helm.id_;
    helm.stock_ = 4;
    ItemData& newest = *game.itemData_[game.itemData_.Length() - 1];
    newest.stock_ = 77;
    auto stock = [&] {
        return game.map_->modelTable_[A::CHIP_FACTORY].LastElement()->stock_[goods.id_];
    };

    // The first visit uses the record as it is now, so the 25 goods and the stock of 77 stay. The
    // same record is then altered for the second visit and still holds the state from before the
    // first one.
    Property record = Record();
    game.VisitGame(record.ToByteArray());
    EXPECT_EQ(stock(), 25);
    EXPECT_EQ(newest.stock_, 77);
    EXPECT_EQ(pet.equip_[Character::EQUIP_HELM], -1);
    EXPECT_EQ(helm.stock_, 5);

    // Under this version number, the 25 goods in the factory come back as 10.
    record.ints[A::SAVEI_SAVEDATA_VERSION] = 2;
    // With one row fewer counted, the last item is missing from the record and must start with its
    // firstStock_ instead of the 77.
    --record.bins[A::SAVEB_ITEMS]->at(1);  // their count
    // The list of events ends with EVENT_NEWGAME. That one still counts as having happened, while
    // EVENT_ED_START must read as not yet run.
    record.pros[A::SAVEP_EVENT_NUM]->ints = Ints(A::EVENT_NEWGAME + 1);
    record.pros[A::SAVEP_EVENT_NUM]->ints[A::EVENT_NEWGAME] = 1;
    // A shortened block and an empty one must not stop the load either.
    record.bins[A::SAVEB_RECORD]->resize(20);
    record.bins[A::SAVEB_STRTBLE]->clear();
    game.VisitGame(record.ToByteArray());
    EXPECT_EQ(stock(), 10);
    EXPECT_EQ(newest.stock_, newest.firstStock_);
    EXPECT_TRUE(game.CheckAlreadyEvent(A::EVENT_NEWGAME));
    EXPECT_FALSE(game.CheckAlreadyEvent(A::EVENT_ED_START));

    // During a visit the automatic save passes without a word and writes nothing, while a save by
    // the player is refused with an exception.
    game.SaveGame(true);
    EXPECT_THROW(game.SaveGame(), NotPermitException);
    EXPECT_FALSE(File("0001") || File("0003")) << "a visit leaves the player's own games alone";
}

TEST_F(SaveTest, AsksBeforeItReplacesAnotherGame) {
    using Key = host::Key;
    // Each row changes the running game after it has been saved, and tells whether saving over
    // that record needs the player's consent.
    const struct {
        const char* there;
        std::function<void()> play;
        bool asks;
    } cases[] = {
        {"the player's own, of last year", [&] { ++village.Save(A::SAVEI_YEAR); }, false},
        {"further on", [&] { --village.Save(A::SAVEI_YEAR); }, true},
        {"another name", [&] { game.save_->strs[A::SAVES_NAME] = "次の里"; }, true},
        {"another village of that name",
         [&] {
             const std::string name = manual.GetSummary().name;
             game.NewGame(0, name, "家名", -1, "");
             // Year 9 is later than the 5 in the record and the name is the same, so only the fact
             // that it is another village can bring up the question.
             village.Save(A::SAVEI_YEAR) = 9;
         },
         true},
    };
    for (const auto& c : cases) {
        // Every case begins with a record of year 5 and 600 in money. The 700 set after the change
        // shows whether the record was replaced.
        village.Save(A::SAVEI_YEAR) = 5;
        Money() = 600;
        game.SaveGame();
        c.play();
        Money() = 700;
        const auto save = [&](std::initializer_list<Key> keys) {
            OpenSave();
            village.Frames(3);
            for (const Key key : keys) village.Press(key);
            village.Frames(3);
            return manual.GetSummary().money;
        };
        // Return alone takes the choice that is marked at first, which is no: the record keeps its
        // 600.
        EXPECT_EQ(save({Key::Return}), c.asks ? 600 : 700) << c.there;  // no
        if (!c.asks) continue;
        // Left moves to yes, and the record now has the 700.
        EXPECT_EQ(save({Key::Left, Key::Return}), 700) << c.there;
        // Closes the window that follows the save, so the next case starts from the village.
        village.Press(Key::Return);
    }
}

// ---- When things go wrong

TEST_F(SaveTest, ADiskThatRefusesChangesNothing) {
    game.SaveGame();
    const fs::path away = Folder().string() + "-away";
    fs::rename(Folder(), away);
    host::writeFile(Folder(), {});  // a file in the folder's place stops even root

    Money() = 9999;
    const auto window = OpenSave().As<DialogWindow>();
    village.Frames(3);
    EXPECT_EQ(window->GetText(), "セーブに失敗しました【45】<br>Not a directory");
    // The folder is away at this moment, so the 600 cannot be read from it now. The failed save
    // must not have put 9999 into the summary.
    EXPECT_EQ(manual.GetSummary().money, 600);
    village.Press(host::Key::Return);
    EXPECT_TRUE(village.screen->Active());

    // With the folder back in its place the same save succeeds, so the failure has left nothing
    // behind that blocks it.
    fs::remove(Folder());
    fs::rename(away, Folder());
    const auto again = OpenSave().As<DialogWindow>();
    village.Frames(3);
    EXPECT_EQ(again->GetText(), "ゲームセーブ完了");
    EXPECT_EQ(manual.GetSummary().money, 9999);
}

TEST_F(SaveTest, AFailedLoadLeavesNoGameAndTheRecordIsKept) {
    // The title form is needed here because a failed load leads back to it.
    game.frmTitle_ = MakeRef<MyFormBase>(A::FORMID_TITLE);
    game.SaveGame();
    Property record = Record();
    // The map block is cut to 100 bytes and the record written over the good one, so the outer
    // form can be read and the fault shows only when the game is built from it.
    record.bins[A::SAVEB_MAP]->resize(100);
    manual.Write(record.ToByteArray());
    const std::optional<Bytes> damaged = File("0001");

    EXPECT_THROW(game.LoadGame(0), IllegalFileException);
    EXPECT_FALSE(game.save_ || game.map_ || game.frmGame_);
    // The change to the title is complete only after a frame has run.
    village.Frames(1);
    EXPECT_EQ(village.Top(), game.frmTitle_);
    EXPECT_EQ(File("0001"), damaged);
    // Slot 1 was never written, which is told apart from a record that cannot be used.
    EXPECT_THROW(game.LoadGame(1), NoSaveException);

    ASSERT_TRUE(game.LoadSystem());  // as after a restart
    game.NewGame(0, "次の里", "家名", -1, "");
    game.SaveGame();
    // The first save over the damaged record puts that record aside, byte for byte, under another
    // name.
    EXPECT_EQ(File("0001.bad"), damaged);
    fs::remove(Folder() / "0001.bad");
    // This time the record being replaced is a good one, so no second copy may appear.
    game.SaveGame();
    EXPECT_FALSE(File("0001.bad"));
}

// The two below go on with other numbers each time: --gtest_repeat makes long runs of them.

TEST_F(SaveTest, WhoeverIsKilledWhileSavingFindsTheOldOrTheNewVillage) {
    // Static, so repeated runs within one process go on in the series instead of starting it
    // again.
    static std::mt19937 chance;
    constexpr int OLD = 600, NEW = 700;
    game.SaveGame();
    for (int kills = 0; kills < 5; ++kills) {
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        // The child never leaves this loop and so never returns to the test framework; only the
        // signal ends it. Each pass swaps the amounts: 1300 - 600 = 700, and 1300 - 700 = 600.
        while (child == 0) {
            Money() = OLD + NEW - Money();
            game.SaveGame();
        }
        // Waits up to 60 milliseconds, so that the signal falls at different points of a save.
        usleep(chance() % 60000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // The parent's memory knows nothing of what the child wrote, so the system save is read
        // again before the game, as after a restart.
        ASSERT_TRUE(game.LoadSystem());
        game.LoadGame(0);
        EXPECT_TRUE(Money() == OLD || Money() == NEW) << Money();
    }
    Enter();
}

TEST_F(SaveTest, DamageGivesAnErrorOrASoundGame) {
    static std::mt19937 chance;
    game.frmTitle_ = MakeRef<MyFormBase>(A::FORMID_TITLE);
    Populate();
    // The delayed event, the popup script and the lord event fill blocks that might otherwise be
    // empty and would then be passed over below.
    game.delayEvents_.Add({3007, 0, 5, -1, -1, "里", {1}});
    game.AddPopupScriptBuffer({EventData::SCR_CHARACTER, 20}, -1);
    game.lordEvents_.Add(A::EVENT_NEWGAME);
    const Property whole = Record();
    const Bytes bytes = whole.ToByteArray();
    // Tries every length up to 2000 and then every 97th. A record that breaks off anywhere must be
    // refused while it is read, before a game is built from it.
    for (size_t length = 0; length < bytes.size(); length += length < 2000 ? 1 : 97) {
        Property cut;
        EXPECT_THROW(cut.Load({bytes.begin(), bytes.begin() + length}), IOException) << length;
    }

    for (int block = -1; block < A::SAVEB_END; ++block) {  // -1: the numbers
        Property record = whole;
        if (block == -1) {
            // Flips a single bit, 0 to 31, in one of the numbers.
            record.ints[chance() % A::SAVEI_END] ^= 1 << chance() % 32;
        } else if (Bytes& hit = *record.bins[block]; hit.empty()) {
            continue;
        } else if (chance() % 4 == 0) {
            // About one block in four is cut, to anything from nothing to one byte less than it
            // had; the others get one flipped bit.
            hit.resize(chance() % hit.size());
        } else {
            hit[chance() % hit.size()] ^= 1 << chance() % 8;
        }
        try {
            // Two outcomes are allowed: the load refuses the record and leaves no game, or the
            // game it gives can run and be packed again. Another exception fails the test.
            game.VisitGame(record.ToByteArray());
        } catch (const IllegalFileException&) {
            EXPECT_FALSE(game.save_);
            continue;
        }
        Enter();
        EXPECT_NO_THROW(Run(30)) << "block " << block;
        EXPECT_NO_THROW(game.PackGame());
        // Stops at the first block that brings the form down, since the following rounds would say
        // little after that.
        ASSERT_TRUE(game.frmGame_->IsAlive()) << "block " << block << ": " << village.ErrorLog();
    }

    // The last round may have left no game at all, so a whole one is loaded before its territory
    // is changed.
    game.VisitGame(bytes);
    // Columns count from 0, so the width itself is the first column outside the map.
    game.territoryData_[1]->center_[0] = game.map_->GetWidthNum();  // no claim can be drawn there
    EXPECT_THROW(game.VisitGame(game.PackGame()), IllegalFileException);
}

}  // namespace
}  // namespace vadrin
