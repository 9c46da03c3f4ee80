// Scripts that open no window: parking, arguments, conditions, notices.
#include <gtest/gtest.h>

#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "game/scripts/script_line.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

constexpr int FIRST_ARGUMENT = INT32_MIN;

class ScriptTest : public testing::Test {
protected:
    /// Two events that the data leave empty.
    static constexpr int STORY = AppData::EVENT_EMPLOY_TALK1, OTHER = AppData::EVENT_LAYOFF_TALK1;

    void Write(int event, const std::string& script) {
        game.eventData_[event]->execsScript_ = EventData::ReadScript(script);
    }
    int64_t& Money() { return game.save_->lngs[AppData::SAVEL_MONEY]; }
    int& Talker() { return game.save_->ints[AppData::SAVEI_TALK_CHARA]; }
    void Ticks(int count, int hour) {
        for (int i = 0; i < count; ++i) game.ResumeDelayEvents(hour);
    }

    AppData& game = NewGame();
};

TEST_F(ScriptTest, GoesOnAtItsHourWithItsSpeaker) {
    Write(STORY, "0,-300&5,30,18&0,100");
    Talker() = 7;
    EXPECT_FALSE(game.ExecEvent(STORY, "why", {5}));
    EXPECT_EQ(Money(), 300);
    EXPECT_EQ(game.delayEvents_, (Vector<DelayEvent>{{STORY, 2, 30, 18, 7, "why", {5}}}));

    Talker() = 3;
    Ticks(100, 17);
    Ticks(15, 18);
    Ticks(14, 19);
    EXPECT_EQ(Money(), 300);
    Ticks(1, 19);
    EXPECT_EQ(Money(), 400);
    EXPECT_EQ(Talker(), 7);
    EXPECT_TRUE(game.delayEvents_.IsEmpty());
}

TEST_F(ScriptTest, WhatIsParkedDuringATickWaitsForTheNext) {
    Write(STORY, "5,1&0,1&5,0&0,10");
    Write(OTHER, "5,0&0,100");
    game.ExecEvent(STORY);
    game.ExecEvent(OTHER);
    Ticks(1, 0);
    EXPECT_EQ(Money(), 701);
    Ticks(1, 0);
    EXPECT_EQ(Money(), 711);
}

TEST_F(ScriptTest, NewsWaitForThePaper) {
    Write(STORY, "0,1&3,0");
    game.ExecEvent(STORY);
    for (int round = 0; round < 2; ++round) {
        ASSERT_EQ(game.delayEvents_.Size(), 1);
        EXPECT_EQ(game.delayEvents_.FirstElement().line_, 1);
        EXPECT_EQ(game.delayEvents_.FirstElement().wait_, 200);
        Ticks(200, 0);
    }
    EXPECT_EQ(Money(), 601);
}

TEST_F(ScriptTest, TheLowestNumbersAreArguments) {
    game.ExecuteScript(Ints{EventData::SCR_MONEY, FIRST_ARGUMENT, 3}, {}, {500});
    EXPECT_EQ(Money(), 1100);
    EXPECT_EQ(game.recordReports_[0][AppData::REPORTTYPE_IN][3], 500);
    game.ExecuteScript(Ints{EventData::SCR_MONEY, FIRST_ARGUMENT + 100}, {}, {500});
    EXPECT_EQ(Money(), 1100 - 2147483548LL);
    EXPECT_FALSE(game.ExecuteScript(Ints{FIRST_ARGUMENT, 1}, {}, {0})) << "never the command";
}

TEST_F(ScriptTest, TheArgumentsOfAScriptThatWasStartedStay) {
    Character& chara = *game.characters_[7];
    chara.execsScript_ = {{EventData::SCR_MONEY, 1}};
    Write(STORY, "10,7&5,1");
    game.ExecEvent(STORY, "mine", {5});
    const DelayEvent& parked = game.delayEvents_.FirstElement();
    EXPECT_EQ(parked.args_, chara.name_);
    EXPECT_TRUE(parked.argi_.IsNone());
    EXPECT_EQ(parked.rideChara_, 7);
}

TEST_F(ScriptTest, AFaultNamesItsRowAndLine) {
    Write(OTHER, "0,1&1,300");
    for (const auto& [script, fault] :
         {std::pair{"0,1&9,9999", "event 300: line 1: item 9999 doesn't exist"},
          {"2,0,9999", "event 300: line 0: text 9999 doesn't exist"},
          {"0,-2147483647", "event 300: line 0: argument 1 doesn't exist"},
          {"20", "event 300: line 0: operand 1 doesn't exist"}}) {
        Write(STORY, script);
        try {
            game.ExecEvent(OTHER, {}, {1});
            ADD_FAILURE() << script;
        } catch (const ScriptException& error) {
            EXPECT_EQ(error.Message(), std::string("event 320: line 1: ") + fault);
        }
    }
}

TEST_F(ScriptTest, AnEventInAGapHasNoScript) {
    ASSERT_FALSE(game.eventData_[1]);
    for (int id : {1, -1, game.eventData_.Length()}) EXPECT_FALSE(game.ExecEvent(id));
    EXPECT_TRUE(game.CheckAlreadyEvent(1));
}

TEST_F(ScriptTest, IsFoundAgainByItsAddress) {
    const Ints2& come = game.characters_[7]->comeScript_;
    EXPECT_EQ(game.GetDelayId(come), 3007);
    EXPECT_EQ(game.GetDelayScript(3007), &come);
    EXPECT_EQ(game.GetDelayId(game.itemData_[12]->labScript_), 7012);
    EXPECT_EQ(game.GetDelayId(game.imperialData_[1]->winScript_), 15001);
    for (int id : {-1, 1, 3999, 16000}) EXPECT_FALSE(game.GetDelayScript(id)) << id;

    Write(STORY, "5,1&0,100");
    const Ints2 copy = game.eventData_[STORY]->execsScript_;
    game.ExecuteScript(copy);
    Ticks(1, 0);
    EXPECT_EQ(Money(), 600) << "a copy belongs to no row";
}

TEST(DelayEvent, ComesBackFromASave) {
    for (const auto& [record, size] : {std::pair{DelayEvent{3007, 1, 2, 3, 4, "", Ints(0)}, 28},
                                       {DelayEvent{5, 6, 7, -1, -1, "里\t1", {8, -9}}, 41}}) {
        OutputStream os;
        record.Serialize(os);
        EXPECT_EQ(os.Size(), size);
        ByteArrayInputStream is(os.ToByteArray());
        DelayEvent read;
        read.Deserialize(is);
        EXPECT_EQ(read, record);
    }
}

TEST_F(ScriptTest, Conditions) {
    const struct {
        const char* terms;
        int money, year;
        bool holds;
    } cases[] = {
        {"0,1,1000,5000", 999, 0, false},
        {"0,1,1000,5000", 1000, 0, true},
        {"0,1,1000,5000", 5000, 0, true},
        {"0,1,1000,5000", 5001, 0, false},
        {"1,1,1000", 999, 0, true},
        {"1,1,1000", 1000, 0, false},
        {"0,3,2", 0, 0, false},
        {"0,3,2", 0, 1, true},
        {"0,4,4,4&0,5,1,1", 0, 0, true},
        {"0,4,4,4&0,3,2", 0, 0, false},
        {"0,0", 0, 0, false},
        {"1,0", 0, 0, true},
        {"0,2,150", 0, 0, true},
        {"1,2,151", 0, 0, true},
        {"0,16,0&1,16,2", 0, 0, true},
        {"0,11,1,1&0,17,0,0", 0, 0, true},
        {"", 0, 0, true},
    };
    game.eventNum_[150] = 1;
    for (const auto& c : cases) {
        Money() = c.money;
        game.save_->ints[AppData::SAVEI_YEAR] = c.year;
        EXPECT_EQ(game.CheckTermScript(EventData::ReadScript(c.terms)), c.holds)
            << c.terms << " with " << c.money;
    }
}

TEST_F(ScriptTest, ARowIsFoundWhenItsConditionHolds) {
    for (int event = 0; event < game.eventNum_.Length(); ++event) game.eventNum_[event] = 1;
    ItemData& item = *game.itemData_[game.itemData_.Length() - 1];
    item.state_ = ItemData::STATE_UNFINDED;
    item.category_ = ItemData::CATEGORY_MATERIAL;
    item.termsScript_ = {{0, EventData::TERM_MONEY, 601}};
    item.findsScript_ = {{EventData::SCR_MONEY, 10}};
    item.execsScript_ = {{EventData::SCR_MONEY, 100}};
    EXPECT_FALSE(item.CheckTerm());

    Money() = 1000;
    item.labTimeMax_ = 5;
    EXPECT_TRUE(item.CheckTerm());
    EXPECT_EQ(item.state_, ItemData::STATE_FINDED);
    EXPECT_EQ(Money(), 1010);
    EXPECT_TRUE(game.Check(AppData::FLAG_LAB));

    item.labTimeMax_ = -1;
    item.Find(true);
    EXPECT_EQ(item.state_, ItemData::STATE_COMPLETE);
    EXPECT_EQ(Money(), 1120) << "without research both scripts run";

    const Vector<Notice>& shown = game.notices_.popupMessages_;
    game.RunPopupScript();
    ASSERT_EQ(shown.Size(), 1) << "the delayed notice waits for the first one";
    EXPECT_TRUE(shown.FirstElement().text.ends_with("が研究可能"));
    game.notices_.ClearPopupMessages();
    game.RunPopupScript();
    EXPECT_TRUE(shown.FirstElement().text.starts_with("新しい材料"));
}

TEST(Notices, SlideInStayAndSlideOut) {
    Notices notices;
    notices.AddPopupMessage(0, "one");
    notices.AddPopupMessage(0, "one");
    std::vector<int> heights{-1};  // by tick
    while (!notices.IsIdle()) {
        notices.UpdatePopupMessage();
        heights.push_back(notices.GetPopupMessageHeight());
    }
    ASSERT_EQ(heights.size(), 63u);
    for (const auto& [tick, height] :
         {std::pair{1, 0}, {2, 2}, {8, 18}, {9, 21}, {54, 21}, {55, 18}, {61, 2}}) {
        EXPECT_EQ(heights[tick], height) << tick;
    }
}

TEST(Notices, WaitBeginAnewAndGoByTheirKey) {
    Notices notices;
    notices.AddPopupMessage(0, "plain");
    notices.AddPopupMessage(0, "late", 100, -1, 44, 10, false);
    for (int tick = 0; tick < 9; ++tick) notices.UpdatePopupMessage();
    EXPECT_EQ(notices.GetPopupMessageHeight(), 21);
    notices.UpdatePopupMessage();
    EXPECT_EQ(notices.GetPopupMessageHeight(), 21 + 19);
    notices.AddPopupMessage(0, "plain");
    EXPECT_EQ(notices.GetPopupMessageHeight(), 19);

    notices.AddPopupMessage({.text = "later", .key = 100});
    EXPECT_EQ(notices.GetPopupMessage(100)->text, "later");
    notices.RemovePopupMessages(100);
    EXPECT_FALSE(notices.GetPopupMessage(100));
    EXPECT_EQ(notices.popupMessages_.Size(), 1);
}

}  // namespace
}  // namespace vadrin
