// The system save: defaults, older records, the error log, and the marks that a finished game leaves.
#include <gtest/gtest.h>

#include "framework/core/java/string_ex.h"
#include "framework/storage/record_store.h"
#include "tests/game/game_host.h"
#include "tests/support/speaking.h"

namespace vadrin {
namespace {

using Slots = SaveSlots;

TEST(SystemSave, BeginsWithTheDefaults) {
    AppData& game = NewGame();
    RecordStore::OpenRecordStore(AppData::RS_SYSTEM).RemoveAllRecord();
    // False means that no record was there; the defaults have been filled in all the same, as the
    // next checks show.
    EXPECT_FALSE(game.LoadSystem());
    // The whole list is compared, so a slot that is added or gets another default shows here.
    EXPECT_EQ(game.sysSave_->ints, (Ints{209, 0, 0, 5, 5, 0, -1, -1, -1, -1, 0, 0, -1, 0, 1}));
    EXPECT_EQ(game.sysSave_->strs[Slots::SYSSAVES_END - 2], "600");
    EXPECT_EQ(game.save_->lngs[Slots::SAVEL_MONEY], 600);
    EXPECT_EQ(game.save_->ints[Slots::SAVEI_MONTH], 3);
    EXPECT_EQ(game.save_->bins.Length(), 19);
}

TEST(SystemSave, MoneyFollowsTheLanguageOfEachStart) {
    AppData& game = NewGame();
    // The language holds for one pass. In the second, the game comes with the 1 from the first
    // load, which must give way to 0.
    for (const int language : {1, 0}) {
        const Speaking speaking(language);
        game.SaveSystem();
        ASSERT_TRUE(game.LoadSystem());
        EXPECT_EQ(game.sysSave_->ints[Slots::SYSSAVEI_CURRENCY], language);
    }
}

TEST(SystemSave, AnEarlierVersionKeepsWhatItKnew) {
    AppData& game = NewGame();
    // Twelve integers, ten people and a few rows in each table were all there was
    const Bytes met{0, 1, 0, 0, 1, 0, 0, 0, 0, 1};
    // Every part is shorter than today's: a single long, a single string and two blocks, of which
    // the second is empty.
    const Property old(nullptr, Ints{208, 0, 0, 2, 3, 0, 30500, -1, -1, -1, 1, 1},
                       Array<int64_t>{4711}, Array<std::optional<std::string>>{"ひので村"},
                       Array<std::optional<Bytes>>{met, Bytes()});
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SYSSAVE, old.ToByteArray());

    ASSERT_TRUE(game.LoadSystem());
    // Brings the ten marks to the length of today's character table. The first ten must stay as
    // they were, and a count of three ones shows that no new row was marked.
    game.FitMetCharacters();
    EXPECT_EQ(game.sysSave_->ints[Slots::SYSSAVEI_BGM_LEVEL], 2);
    EXPECT_EQ(game.sysSave_->ints[Slots::SYSSAVEI_PADMODE], 1) << "a slot that the record lacks";
    EXPECT_EQ(game.sysSave_->lngs[Slots::SYSSAVEL_HIGHSCORE], 4711);
    const Bytes& now = *game.sysSave_->bins[Slots::SYSSAVEB_CHARAS];
    ASSERT_EQ(now.size(), static_cast<size_t>(game.characters_.Length()));
    EXPECT_EQ(Bytes(now.begin(), now.begin() + 10), met);
    EXPECT_EQ(std::count(now.begin(), now.end(), 1), 3);

    // Marks of shorter tables lie at the same rows of the longer ones
    game.takeChips_ = {false, true};
    game.takeCharas_ = {true, false, true};
    game.takeItems_ = {false, false, false, true};
    // Saving and loading lengthens the lists to their tables: four marks for items become as many
    // as there are items, with row 3 still the only one set.
    game.SaveTakeData();
    game.LoadTakeData();
    auto marks = [](const Array<bool>& table) {
        std::vector<int> rows;
        for (int i = 0; i < table.Length(); ++i) {
            if (table[i]) rows.push_back(i);
        }
        return rows;
    };
    EXPECT_EQ(game.takeItems_.Length(), game.itemData_.Length());
    EXPECT_EQ(marks(game.takeChips_), std::vector{1});
    EXPECT_EQ(marks(game.takeCharas_), (std::vector{0, 2}));
    EXPECT_EQ(marks(game.takeItems_), std::vector{3});
}

TEST(SystemSave, MarksWithoutCountsAndDamagedOnes) {
    AppData& game = NewGame();
    std::optional<Bytes>& block = game.sysSave_->bins[Slots::SYSSAVEB_TAKE];
    // Only the block of three bytes gives a mark, at row 2. The empty one and the one full of 0xFF
    // must leave none.
    for (const Bytes& bytes : {Bytes(), Bytes{0, 2, 1}, Bytes(2000, 0xFF)}) {
        block = bytes;
        game.LoadTakeData();
        EXPECT_EQ(game.takeChips_[2], bytes.size() == 3);
        EXPECT_EQ(Toolbox::Search(game.takeChips_, true), bytes.size() == 3 ? 2 : -1);
    }
}

TEST(SystemSave, TheErrorLogKeepsItsEnd) {
    AppData& game = NewGame();
    // The string is looked up at each call, so log() still fits after LoadSystem has filled the
    // save again.
    auto log = [&]() -> std::string& { return *game.sysSave_->strs[Slots::SYSSAVES_ERROR]; };
    log() = std::string(1000, 'a');
    game.AddErrorLog(std::string(30, 'b'));
    // 1000 + 5 + 30 = 1035 signs are 11 too many for 1024, and they go from the front: 989 of the
    // old ones remain.
    EXPECT_EQ(log(), std::string(989, 'a') + "[209]" + std::string(30, 'b'));
    // Nothing has called SaveSystem here, so the entry must already be in the record.
    ASSERT_TRUE(game.LoadSystem());
    EXPECT_EQ(log().size(), 1024u);

    // Each entry adds 29 signs but 77 bytes, so a limit counted in bytes would leave fewer than
    // 1024 signs.
    for (int i = 0; i < 20; ++i)
        game.AddErrorLog("すしが売り切れた。何もかも、売り切れたのである。");
    EXPECT_EQ(StringEx::Length(log()), 1024) << "signs, not bytes";

    // An empty range still gives a number, and leaves a line in the log.
    EXPECT_GE(AppData::Random(0), 0);
    EXPECT_TRUE(log().ends_with("[209]random(0)"));
}

TEST(Money, IsBookedAndRemembered) {
    AppData& game = NewGame();
    game.save_->strs[Slots::SAVES_NAME] = "ひので村";
    // The village starts with 600, so the balances run 1000, -500 and -400.
    EXPECT_EQ(game.AddMoney(400, AppData::REPORT_GOODS), 1000);
    EXPECT_EQ(game.SubMoney(1500), -500) << "debts are possible";
    // With -1 as its kind the amount reaches the balance but not the accounts, whose income stays
    // at 400.
    EXPECT_EQ(game.AddMoney(100, -1), -400);
    for (const auto& term : game.recordReports_) {
        EXPECT_EQ(Toolbox::Sum(term[AppData::REPORTTYPE_IN]), 400);
        // Spending without a kind is booked under REPORT_ETC, as a positive amount.
        EXPECT_EQ(term[AppData::REPORTTYPE_OUT][AppData::REPORT_ETC], 1500);
    }
    // The record keeps the highest balance, not the present one.
    EXPECT_EQ(game.sysSave_->lngs[Slots::SYSSAVEL_MONEY_HIGHSCORE], 1000);
    EXPECT_EQ(game.sysSave_->strs[Slots::SYSSAVES_MONEY_HIGHSCORE_NAME], "ひので村");
    // With -400 in hand even a price of 1 is too much, but a price of 0 can be paid in debt.
    EXPECT_FALSE(game.CheckMoney(1));
    EXPECT_TRUE(game.CheckMoney(0));

    // The balance rises to 4600, well above the record, which no longer moves once the ending is
    // set.
    game.save_->ints[Slots::SAVEI_ENDING] = 1;
    game.AddMoney(5000);
    EXPECT_EQ(game.sysSave_->lngs[Slots::SYSSAVEL_MONEY_HIGHSCORE], 1000) << "the game was over";
}

}  // namespace
}  // namespace vadrin
