// From launch to the title, whatever has happened to the saves and the data set before.

#include "framework/media/resource_manager.h"
#include "framework/media/sound_player.h"
#include "framework/storage/jar_inflater.h"
#include "game/state/app/screens.h"
#include "host/desktop/machine.h"
#include "tests/game/startup/launch.h"
#include "tests/support/full_disk.h"
#include "tests/support/scenario.h"
#include "tools/pack/archive.h"

namespace vadrin {
namespace {

/// The machine's files, but for one archive.
class OtherArchive final : public host::Files {
public:
    // The files in use go into files_ before this object takes their place, so requests for other
    // names can still be passed on. Two of these must be destroyed in the reverse order of their
    // making, or a dead one is put back as the current files.
    OtherArchive(std::string name, host::Bytes bytes)
        : name_(std::move(name)), bytes_(std::move(bytes)), files_(host::get().files) {
        host::get().files = this;
    }
    // Puts back what was there before, so the change lasts exactly as long as the object's scope,
    // even when an ASSERT leaves the test early.
    ~OtherArchive() override { host::get().files = files_; }

    // Only an exact match of the name gets the replacement bytes, as a copy, so one object can
    // serve several starts in a row.
    std::optional<host::Bytes> asset(host::Str name) const override {
        return name == name_ ? bytes_ : files_->asset(name);
    }
    // Mapping is passed on even for the replaced name. The replacement reaches only code that
    // reads through asset().
    host::Mapping map(host::Str name) const override { return files_->map(name); }
    bool has(host::Str name) const override { return files_->has(name); }
    host::Path data() const override { return files_->data(); }

private:
    const std::string name_;
    const host::Bytes bytes_;
    host::Files* const files_;
};

/// The packaged tables after a change of their entries.
host::Bytes Tables(const std::function<void(std::string_view name, Bytes& bytes)>& change) {
    // The archive is read through whatever files are current at the time of the call. Call this
    // before an OtherArchive is in place to start from the packaged tables.
    const JarInflater archive(host::get().files->asset("xls.dat"));
    std::vector<pack::Entry> entries;
    for (const std::string& name : archive.GetFiles()) {
        Bytes bytes = archive.GetData(name).value();
        change(name, bytes);
        // An entry that the change has emptied is left out altogether. A caller removes a table
        // with bytes.clear(), and the start then meets a missing file, not an empty one.
        if (!bytes.empty()) entries.push_back({name, bytes});
    }
    return pack::MakeArchive(entries);
}

class StartTest : public LaunchTest {
protected:
    /// A game in the first slot, in April of its third year.
    void SaveAGame() {
        // The save begins with the defaults of the game, so only the three values set below tell
        // it from a fresh one.
        Property save({}, AppData::defSaveI_, AppData::defSaveL_, AppData::defSaveS_,
                      AppData::defSaveB_);
        // Years count from zero: 2 is the third year, and it comes back as the leading digit of
        // the date 2030000 in the slot's summary.
        save.ints[AppData::SAVEI_YEAR] = 2;
        save.lngs[AppData::SAVEL_MONEY] = 1234;
        save.strs[AppData::SAVES_NAME] = "山桜の里";
        // The record goes straight to the store, past the game, so the system save knows nothing
        // of this slot. Its date, name and money can only appear there if a later start reads them
        // from the record.
        RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, save.ToByteArray());
    }

    // The file that holds the system save. The slot's record lies elsewhere: the tests empty this
    // file and still expect RSSYS_SAVE1 to be readable.
    host::Path SystemSave() const { return host::get().files->data() / "record" / "0000"; }
};

TEST_F(StartTest, AFirstStartMakesTheSaves) {
    EXPECT_EQ(Start(), AppData::FORMID_TITLE);
    EXPECT_EQ(RecordStore::OpenRecordStore(AppData::RS_SYSTEM).GetNumRecords(), 5);
    EXPECT_TRUE(game->LoadSystem());
    // A date of -1 stands for a slot without a game.
    EXPECT_EQ(game->sysSave_->ints[AppData::SYSSAVEI_SAVE1_DATE], -1);
    EXPECT_NE(TestScreen().log().find("sound title.ogg loop"), std::string::npos);
}

TEST_F(StartTest, NothingThatHappensToTheSystemSaveHidesASavedGame) {
    // The first two cases spoil the file itself. The last two write a system save that can be read
    // but whose lists no longer fit the tables. Each runs after a complete start, since the
    // lambdas use the file or the system save that it left.
    const struct {
        const char* name;
        std::function<void()> damage;
    } cases[] = {
        {"interrupted first start", [&] { host::writeFile(SystemSave(), {}); }},
        {"one flipped bit",
         [&] {
             host::Bytes bytes = host::readFile(SystemSave()).value();
             // Flips the lowest bit of the middle byte. The length stays as it was, so only the
             // content can give the damage away.
             bytes[bytes.size() / 2] ^= 1;
             host::writeFile(SystemSave(), bytes);
         }},
        {"one character more than last time",
         [&] {
             // With one mark fewer in the save, the character table looks as if it had grown by
             // one since the last start.
             game->sysSave_->bins[AppData::SYSSAVEB_CHARAS]->pop_back();
             game->SaveSystem();
         }},
        {"marks of smaller tables",
         [&] {
             game->sysSave_->bins[AppData::SYSSAVEB_TAKE] = Bytes(3);
             game->SaveSystem();
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        ASSERT_EQ(Start(), AppData::FORMID_TITLE);
        SaveAGame();
        // Taken before the damage, so that the comparison after the second start shows the slot's
        // record unchanged byte for byte.
        const Bytes saved = RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1);
        c.damage();

        EXPECT_EQ(Start(), AppData::FORMID_TITLE);
        EXPECT_EQ(RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1), saved);
        const Property& system = *game->sysSave_;
        // The summary is rebuilt from the record: year 2, then 03 for April, as months count from
        // zero too, then four zeros.
        EXPECT_EQ(system.ints[AppData::SYSSAVEI_SAVE1_DATE], 2030000);
        EXPECT_EQ(system.strs[AppData::SYSSAVES_SAVE1_NAME], "山桜の里");
        EXPECT_EQ(system.strs[AppData::SYSSAVES_SAVE1_MONEY], "1234");
        // The second slot has to stay empty: the repair may not invent a game.
        EXPECT_EQ(system.ints[AppData::SYSSAVEI_SAVE2_DATE], -1);
        // Whatever length the damaged list had, there must again be one mark for each character,
        // as the marks are found by character number.
        EXPECT_EQ(system.bins[AppData::SYSSAVEB_CHARAS]->size(), game->characters_.Length());
    }
}

TEST_F(StartTest, WhoeverHasTurnedTheSoundOffStartsInSilence) {
    const SoundPlayer& player = *SoundPlayer::GetInstance();
    // The effects get the opposite level, so a mix-up of the two types would show. Level 0 gives
    // music 0 and effects 255; level 3 gives 3 * 255 / 5 = 153 and 2 * 255 / 5 = 102.
    for (const int level : {0, 3}) {
        ASSERT_EQ(Start(), AppData::FORMID_TITLE);
        game->sysSave_->ints[AppData::SYSSAVEI_BGM_LEVEL] = level;
        game->sysSave_->ints[AppData::SYSSAVEI_SE_LEVEL] = 5 - level;
        // The levels must be on disk before the next start, which is to take them from the save.
        game->SaveSystem();
        ASSERT_EQ(Start(), AppData::FORMID_TITLE);
        EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), level * 255 / 5);
        EXPECT_EQ(player.IsMute(SoundPlayer::TYPE_BGM), level == 0);
        EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_SE), (5 - level) * 255 / 5);
        EXPECT_FALSE(player.IsMute(SoundPlayer::TYPE_SE));
    }
}

TEST_F(StartTest, ASystemSaveOfAnotherFormIsKept) {
    ASSERT_EQ(Start(), AppData::FORMID_TITLE);
    // A leftover copy could otherwise pass for the one this test expects.
    std::filesystem::remove(SystemSave().string() + ".bad");  // of another test
    constexpr uint8_t LATER_VERSION = 2;
    // The leading byte is the version, here one that this game doesn't write; the bytes after it
    // are filler.
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SYSSAVE, {LATER_VERSION, 1, 2, 3});
    // The file is read back as the store wrote it, because the copy is compared as a whole file
    // and not just by its four bytes of content.
    const auto other = host::readFile(SystemSave());
    EXPECT_EQ(Start(), AppData::FORMID_TITLE);
    EXPECT_EQ(host::readFile(SystemSave().string() + ".bad"), other);
}

TEST_F(StartTest, ASystemSaveThatTheDiskRefusesIsLeftAlone) {
    ASSERT_EQ(Start(), AppData::FORMID_TITLE);
    // The file has to go first: a directory can't be created where a file of that name exists.
    std::filesystem::remove(SystemSave());
    std::filesystem::create_directory(SystemSave());  // can't be read, not even by root
    EXPECT_EQ(Start(), AppData::FORMID_SUB) << "読み込みに失敗しました。";
    EXPECT_TRUE(std::filesystem::is_directory(SystemSave()));
    // Clears the way for the tests that follow. An empty directory is all that remove() takes
    // away, so nothing may have been put into it.
    std::filesystem::remove(SystemSave());
}

TEST_F(StartTest, AFullDiskDoesNotKeepThePlayerOut) {
    ASSERT_EQ(Start(), AppData::FORMID_TITLE);
    const auto saved = host::readFile(SystemSave());
    // The lambda ends the life of FullDisk as soon as the start is over, so the checks below run
    // with a working disk again.
    const int reached = [&] {
        const FullDisk full;
        return Start();
    }();
    EXPECT_EQ(reached, AppData::FORMID_TITLE);
    // A write that fails may not cost the player the save that was there before.
    EXPECT_EQ(host::readFile(SystemSave()), saved);
}

TEST_F(StartTest, ADamagedDataSetIsToldAndEndsTheProgram) {
    // Both archives are made here, before the loop puts a replacement in place, so each starts
    // from the packaged tables and carries a single fault.
    const struct {
        const char* name;
        host::Bytes tables;
    } cases[] = {
        {"no skills", Tables([](auto name, Bytes& bytes) {
             if (name == "skills.txt") bytes.clear();
         })},
        {"a line feed at the end", Tables([](auto name, Bytes& bytes) {
             if (name == "items.txt") bytes.push_back('\n');
         })},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Must exist before Start() and goes at the end of each round, so the second case doesn't
        // run on top of the first.
        const OtherArchive damaged("xls.dat", c.tables);
        EXPECT_EQ(Start(), AppData::FORMID_SUB) << "読み込みに失敗しました。";
        Frames(5);
        // Five frames without a key change nothing: the message waits for the player, and only
        // Return ends the program.
        EXPECT_FALSE(IApplication::IsTermination());
        running->Press(host::Key::Return);
        Frames(5);
        EXPECT_TRUE(IApplication::IsTermination());
    }
}

TEST_F(StartTest, WithTheHashKeyHeldADamagedDataSetCanBeReported) {
    // Any form would do. The id of the records merely differs from the title and from the message.
    const Ref<FormBase> support = MakeRef<FormBase>(AppData::FORMID_RANK);
    // The hook holds a reference to a local variable, so it has to be cleared before the test
    // returns.
    Screens::Get().support = [&support](const std::exception* error) {
        EXPECT_NE(std::string(error->what()).find("skills.txt"), std::string::npos);
        return support;
    };
    // The argument is evaluated before the constructor runs, so Tables() still reads the packaged
    // archive.
    const OtherArchive damaged("xls.dat", Tables([](auto name, Bytes& bytes) {
                                   if (name == "skills.txt") bytes.clear();
                               }));
    ASSERT_EQ(Start(), AppData::FORMID_SUB);
    Frames(5);
    host::InputState& input = TestScreen().machine().input;
    // The key goes down before Return and stays down for the frames in which the message closes,
    // since that is when it has to be seen.
    input.key(host::Key::Hash, true);
    running->Press(host::Key::Return);
    Frames(5);
    input.key(host::Key::Hash, false);
    Screens::Get().support = nullptr;
    EXPECT_TRUE(AppData::IsTopForm(support.Get()));
    EXPECT_FALSE(IApplication::IsTermination());
}

TEST_F(StartTest, ASecondPassReplacesEverything) {
    ASSERT_EQ(Start(), AppData::FORMID_TITLE);
    // This reference keeps the old manager alive. Its pictures can be counted afterwards, and the
    // new one can't turn up at the same address and look equal.
    const Ref<ResourceManager> before = game->resCom_;
    // Goes back to the boot screen within the same run, where Start() would launch anew.
    FormManager::GetInstance()->ChangeCurrentForm(game->frmBoot_);
    EXPECT_EQ(Wait(), AppData::FORMID_TITLE);
    EXPECT_NE(game->resCom_, before);
    EXPECT_EQ(before->img.Length(), 0) << "the pictures of the old set are free";
    // One more frame draws the title after the old pictures are gone, so any use of them would
    // show here.
    running->Frame();
}

TEST(Program, LeavesADataFolderToTheGameThatHasIt) {
    // Called for its effect: the test's own machine must exist, and hold its data folder, before a
    // second program asks for the same one.
    TestScreen();
    const std::string taken = host::get().files->data();
    EXPECT_EQ(play({.options = {"--frames", "5", "--data", taken}}).code, 1);
}

TEST(Program, AFailedLoadingEndsWithItsCode) {
    for (const std::string name : {"xls.dat", "load.dat", "title.dat"}) {
        // Each round has an asset folder of its own, so only one archive is missing at a time and
        // the shared assets stay complete.
        const host::Path assets = TestScreen().folder / ("no_" + name);
        LinkAssets(assets);
        std::filesystem::remove(assets / name);
        // Sixty frames are the upper limit. The program is expected to give up by itself with code
        // 3, distinct from the 1 for a data folder in use.
        const ScenarioResult result = play({.options = {"--frames", "60", "--assets", assets}});
        EXPECT_EQ(result.code, 3) << name << "\n" << result.log;
    }
}

TEST(Program, MayEndWhileItLoads) {
    // Five frames are too few to finish loading, so the program ends in the middle of it and must
    // still return 0.
    const ScenarioResult result = play({.options = {"--frames", "5"}});
    EXPECT_EQ(result.code, 0) << result.log;
}

}  // namespace
}  // namespace vadrin
