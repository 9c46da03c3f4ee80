// The scripts of the data set in a real village, with the scenes that they start.
#include <gtest/gtest.h>

#include <set>

#include "game/scripts/script_owner.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

// Starts scripts from the game's data in a played village and checks that they come to an end and
// leave their effects behind. Both tests execute scripts through game and hand over to Settle,
// which updates the screen or finishes whatever form lies above it until nothing is left. The
// states it gathers show which scenes were played.
class WholeStory : public testing::Test {
protected:
    /// Without painting, until nothing is open or waits; gives the states that the screen went through. A script
    /// that rests for months may come round for ever, and isn't waited for.
    std::set<int> Settle() {
        FormManager& forms = *FormManager::GetInstance();
        std::set<int> states;
        // One number limits both the steps taken and the longest delay waited for, so a delay that
        // is kept can run out within the loop.
        constexpr int PATIENCE = 2000;
        for (int steps = 0; steps < PATIENCE; ++steps) {
            // Backwards, because a removal moves the later elements down by one.
            for (int i = game.delayEvents_.Size() - 1; i >= 0; --i) {
                if (game.delayEvents_.ElementAt(i).wait_ > PATIENCE)
                    game.delayEvents_.RemoveElementAt(i);
            }
            states.insert(village.screen->state_);
            if (village.screen->Active()) {
                if (!village.screen->scene_ && game.delayEvents_.IsEmpty()) return states;
                village.screen->Update();
            } else {
                // No key answers this form: it is told to finish, and Execute lets the manager act
                // on that.
                village.Top()->SetProcessMode(FormManager::MODE_FINISH);
                forms.Execute();
            }
        }
        throw std::runtime_error("the story doesn't end");
    }

    PlayedVillage village;
    AppData& game = village.game;
};

TEST_F(WholeStory, EveryScriptOfEveryRowRunsToItsEnd) {
    game.On(AppData::FLAG_NEWS | AppData::FLAG_MAP | AppData::FLAG_GENERAL);
    int scripts = 0;
    for (int id = 0; id < ScriptOwner::COLUMN_END * ScriptOwner::BLOCK; ++id) {
        const Ptr<const Ints2> script = game.GetDelayScript(id);
        if (!script || script->size() == 0) continue;
        SCOPED_TRACE(ScriptOwner::OfDelayId(id).ToString());
        game.ExecuteScript(*script, "甲\t乙", {100, 200});
        Settle();
        village.screen->ChangeState(GameForm::STATE_MAIN);
        ++scripts;
    }
    // Without a lower bound the test would pass on a data set that gave no scripts at all.
    EXPECT_GT(scripts, 300);
    EXPECT_EQ(village.ErrorLog(), "");
}

TEST_F(WholeStory, ScenesOfOneTickArePlayedOneAfterTheOther) {
    const int stories[] = {AppData::EVENT_EMPLOY_TALK1, AppData::EVENT_LAYOFF_TALK1};
    game.eventData_[stories[0]]->execsScript_ = EventData::ReadScript("5,0&15,20&0,100");
    // The arguments return in the checks: human 20 from the first script, territory 2 from this
    // one.
    game.eventData_[stories[1]]->execsScript_ = EventData::ReadScript("5,0&14,2&26,1");
    for (int story : stories) game.ExecEvent(story);
    const std::set<int> states = Settle();
    for (int scene :
         {GameForm::STATE_JOIN, GameForm::STATE_CAPTURE, GameForm::STATE_TERRITORY_ENABLE}) {
        EXPECT_TRUE(states.contains(scene)) << scene;
    }
    EXPECT_TRUE(game.SearchHuman(20));
    EXPECT_TRUE(game.territoryData_[2]->capture_);
    EXPECT_TRUE(game.Check(AppData::FLAG_TERRITORY_TICKET));
    EXPECT_EQ(village.Money(), 700);
}

}  // namespace
}  // namespace vadrin
