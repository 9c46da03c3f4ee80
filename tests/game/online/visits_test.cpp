// Visits to other villages, the install bonus, the news and the keyboard form.
#include <gtest/gtest.h>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/base64.h"
#include "framework/core/clock_time.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/java/string_ex.h"
#include "framework/online/server_settings.h"
#include "framework/storage/intent_util.h"
#include "game/menus/sub_form.h"
#include "game/online/bonus/install_manager.h"
#include "game/online/foreign_game.h"
#include "game/online/keyboard_form.h"
#include "game/online/visits/villages.h"
#include "tests/game/online/sitting.h"
#include "tests/game/screen/played_village.h"
#include "tests/online/game_data_table.h"
#include "tests/online/wire.h"
#include "tests/support/fake_plugin.h"

namespace vadrin::online {
namespace {

using A = AppData;

// Tests what the game exchanges with its server and phone. Most of it runs scripts through Sitting
// on a device, whose files last between runs, while a substitute server answers from a table of
// villages or from fixed replies; the screen, the dumps, the requests and the saved files are then
// compared. The remaining tests work on the game's objects in this process. Since a device
// outlives a run, the order of runs within a test matters: later ones build on what earlier ones
// saved.
std::string Text(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }
std::string Png(int size) {
    return Text(host::encodePng(size, size, std::vector<host::Pixel>(size * size, {90, 160, 60})));
}

/// Every file below the folder whose path holds `part`.
std::map<std::string, Bytes> Files(const host::Path& folder, const std::string& part) {
    std::map<std::string, Bytes> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        // The search is in the path relative to the folder, so the place where the device itself
        // lies can't match by accident. The map holds whole contents, so comparing two maps
        // compares the files byte by byte.
        const std::string path = entry.path().lexically_relative(folder);
        if (entry.is_regular_file() && path.find(part) != path.npos)
            files[path] = *host::readFile(entry);
    }
    return files;
}

// ---- Visits

class Visits : public testing::Test {
protected:
    // The same number stands in the fourth line of the login answer in the bonus test.
    static constexpr int OWN_ID = 123456101;

    /// Richer than any record, and without stories to tell.
    static std::string RichVillage() {
        AppData& game = NewVillage();
        // With each event counted once, the scripts of all characters marked as done and the
        // villagers found, no scene should interrupt the frames of a visit.
        AppData::ArrayInit(game.eventNum_, 1);
        for (Character& chara : game.characters_) {
            chara.comeScriptFlag_ = true;
            if (chara.type_ == Character::TYPE_VILLAGER && chara.CheckNotFind())
                chara.ChangeState(Character::STATE_FINDED);
        }
        game.On(A::FLAG_EXPL_CUSTOMER_FOLLOW);
        game.save_->ints[A::SAVEI_GAME_SPEED] = 1;
        game.save_->lngs[A::SAVEL_MONEY] = 900;
        return Text(game.PackGame());
    }

    // In s1 the parts of the date count from zero: "2,3,0,900" is shown as 3年 4月 with 900貫. The
    // assignment replaces a whole row, so offering an id again also resets its visitors in v1.
    void Offer(int id, const std::string& name, int visitors, const std::string& save) {
        // One zero byte stands in front of both the picture and the save, which follow unchanged.
        // A test that changes d0 has to keep that byte to reach the picture behind it.
        const std::string asItIs(1, '\0');
        table.rows[{id, 0}] = {{"v0", "2"},
                               {"v1", std::to_string(visitors)},
                               {"s0", name},
                               {"s1", "2,3,0,900"},
                               {"d0", asItIs + Png(48)},
                               {"d1", asItIs + save},
                               {"country", "JP"},
                               {"t_user.name", "Ann"}};
    }
    int CountVisits() {
        int visits = 0;
        // The check for v1 comes first because row["v1"] would add an empty text to a row without
        // it, and std::stoi throws on that.
        for (auto& [key, row] : table.rows) visits += row.contains("v1") ? std::stoi(row["v1"]) : 0;
        return visits;
    }
    /// Without the weekly save, and what the title shows of it.
    std::map<std::string, Bytes> Records() const {
        std::map<std::string, Bytes> records = Files(device.data, "/000");
        std::erase_if(records, [](const auto& record) {
            return record.first.ends_with("0000") || record.first.ends_with("0003");
        });
        return records;
    }

    /// The list over a new village, filled; the cursor stands on its first row.
    static Sitting AtTheList(const std::string& line = "do visit") {
        // Up and Return fetch the list, Wait lets the answer arrive, and Down leads to the first
        // village. The chain works on a temporary, so the Sitting is returned by value: a
        // reference would outlive it.
        return Sitting()
            .Do("do new")
            .Do("do visit save")
            .Do(line)
            .Key("Up")
            .Key("Return")
            .Wait()
            .Key("Down");
    }

    // The server has to be declared first: the table and the device are built from it and are
    // destroyed before it.
    SubstituteServer server;
    GameDataTable table{server};
    const Device device{server};
};

TEST_F(Visits, LeaveTheirCountOnTheServerAndTheOwnGameInItsWeeklySave) {
    const std::string save = RichVillage();
    for (int id = 1; id <= 4; ++id) Offer(id, "<co=1>桃", 5, save);
    // The tag in the name appears with full-width brackets, as text, so a stranger's village name
    // can't format the list.
    AtTheList().See("＜co=1＞桃 | Ann | JP |  3年 4月 | 900貫 | 訪問者 | 5 人").On(device);
    const auto before = Records();
    ASSERT_EQ(before.size(), 3u);

    // Both rounds use the same device and table. Four villages with 5 visitors make 20; the round
    // that is killed leaves 21 and the one that returns leaves 22, so the count doesn't depend on
    // coming home.
    for (const bool returns : {false, true}) {  // else it is killed in the middle of it
        const int visits = CountVisits();
        Sitting sitting;
        sitting.Do("do visit home")
            .Do("do money 4321")
            .Do("do visit")
            .Key("Up")
            .Key("Return")
            .Wait()
            .Key("Down")
            .Key("Return");
        // The visit needs time to pass: the date has to reach 1/4/3 and the money has to move away
        // from the 900 that RichVillage packed.
        sitting.Wait(400).Do("pause 1000").Wait().Do("do dump");
        if (returns) sitting.Do("do visit home").Do("do dump");
        const std::vector<std::string> dumps = sitting.On(device).lines("dump");
        EXPECT_TRUE(dumps.at(0).starts_with("date 1/4/3 money ")) << dumps[0];
        EXPECT_EQ(dumps[0].find("money 900 "), std::string::npos) << "it has earned a record";
        // Without a return there is a single dump, so back() is still the visited village. After a
        // return it is the own village as saved earlier, with 600; the 4321 in play when the visit
        // began is found at the title, in the last run below.
        EXPECT_EQ(dumps.back().starts_with("date 1/4/1 money 600 "), returns) << dumps.back();
        EXPECT_EQ(CountVisits(), visits + 1);
        EXPECT_TRUE(Records() == before);
        Sitting().Key("Return").See("4,321貫").On(device);
    }
}

TEST_F(Visits, WaitForTheEndOfAScene) {
    PlayedVillage village;
    EXPECT_TRUE(MayLeaveVillage());
    // Adding the command is enough to forbid leaving; no frame runs before the check.
    village.screen->AddCommandFade(GameForm::FADE_OUT);
    EXPECT_FALSE(MayLeaveVillage());
}

TEST_F(Visits, StoriesOfAnothersVillageDontGoOnAtHome) {
    PlayedVillage village;
    AppData& game = village.game;
    game.SaveGame();
    villages::Enter(game.PackGame());
    // The test keeps its own reference to the talk, so it can still look at the form after
    // loading. A delayed event left on it would belong to the village that was just replaced.
    const Ref<SubForm> talk = SubForm::MakeTalkForm(0, "…", "");
    talk->delayEvent_ = MakeRef<DelayEvent>();
    FormManager::GetInstance()->Push(talk);
    game.LoadGame(0);
    EXPECT_FALSE(talk->delayEvent_);
}

TEST_F(Visits, TextsThatWaitInAnothersVillageArePlain) {
    PlayedVillage village;
    AppData& game = village.game;
    // Both texts are packed with the game, so they arrive as part of the village that is entered.
    // The tab separates two pieces: the \b ends the first, which held a tag, and 二 stays as it is.
    // In the second text the co pair disappears, while the si tag stays visible with full-width
    // brackets.
    game.delayEvents_.Add({3007, 0, 5, -1, -1, "<si=99>里\t二", {1}});
    game.AddPopupScriptBuffer({EventData::SCR_MONEY, 300}, 0, "『<co=0,0,255>酒</co>』<si=99>");
    villages::Enter(game.PackGame());
    EXPECT_EQ(game.delayEvents_.FirstElement().args_, "＜si=99＞里\b\t二");
    EXPECT_EQ(game.notices_.popupScriptBuffer_.FirstElement().text, "『酒』＜si=99＞\b");
}

TEST_F(Visits, AVillageThatIsRefusedLeavesTheGameInPlay) {
    // The save is cut after 3000 bytes, so the list can still show the village but entering it
    // fails.
    Offer(1, "桃", 0, RichVillage().substr(0, 3000));
    const ScenarioResult run = AtTheList()
                                   .Do("do money 4321")
                                   .Tap(120, 80)
                                   .Tap(120, 80)
                                   .Wait()
                                   .See("エラーが発生しました")
                                   .Key("Return")
                                   .See("桃")
                                   .Key("Escape")
                                   .Do("do visit save")
                                   .Do("do dump")
                                   .On(device);
    // The 4321 was set while the list was open. Finding it again, with the date of a new village,
    // shows that the refused save replaced nothing.
    EXPECT_TRUE(run.lines("dump").at(0).starts_with("date 1/4/1 money 4321 ")) << run.log;
}

TEST_F(Visits, APictureThatIsNoneFailsTheList) {
    Offer(1, "桃", 0, "");
    std::string& picture = table.rows[{1, 0}]["d0"];
    // Both wrong pictures are built before the loop body first runs, so the second still takes its
    // leading byte from the good one although the first round overwrites it through the reference.
    // One is cut short, the other is whole but 513 pixels wide and high.
    for (const std::string& wrong : {picture.substr(0, 30), picture.substr(0, 1) + Png(513)}) {
        picture = wrong;
        AtTheList().See("エラーが発生しました").On(device);
    }
}

TEST_F(Visits, OnesOwnVillageIsSentButNeverOffered) {
    AtTheList("do visit send").See("訪問する里を選びましょう | リストを更新").On(device);
    // at() throws if the village was never sent. The list above shows only its heading and the
    // refresh entry, so the row exists on the server without being offered.
    GameDataTable::Row& own = table.rows.at({OWN_ID, 0});
    EXPECT_EQ(own["s0"] + " " + own["v0"] + " " + own["s1"], "山桜の里 0 0,3,0,600");
    EXPECT_GT(own["d1"].size(), 1000u);
}

TEST_F(Visits, TheRankingCountsVisitorsAndShowsARankOnce) {
    Offer(1, "桃", 7, "");
    Offer(2, "梅", 30, "");
    Offer(3, "松", 30, "");
    Offer(OWN_ID, "竹", 2, "");
    // A row without a user name has to appear with -- in its place. The two villages with 30
    // visitors share 1位, written only at the first of them, and the next rank is 3位, since two
    // stand before it.
    table.rows[{1, 0}].erase("t_user.name");
    Sitting()
        .Do("do visit")
        .Wait()
        .Tap(175, 219)
        .Wait()
        .See("1位 | 梅 | Ann | 30人 | 松 | Ann | 30人 | 3位 | 桃 | -- | 7人 | 4位 | 竹 | Ann | 2人")
        .On(device);
}

// ---- The install bonus

std::string Item(int64_t time, int app, int value = 1000) {
    // Nine integers of four bytes make 36 bytes, the length that counts as whole below. The time
    // takes two of them, high half first: 1767225600000 becomes 411 and 1994041344.
    return wire::Int(1) + wire::Int(value) + wire::Int(time >> 32) + wire::Int(time) +
           wire::Int(0) + wire::Int(app) + wire::Int(1) + wire::Int(app) + wire::Int(1);
}

TEST(InstallBonus, ThereIsOneADayAndOneForEachApp) {
    NewGame();
    RunningGame running;
    // The book is a singleton, so what an earlier test left in it has to go before this one
    // starts.
    MyInstall::Dispose();
    MyInstall& book = *MyInstall::GetInstance();
    EXPECT_EQ(book.WriteSendData("u1").size(), 103u);

    JCalendar day = JCalendar::GetInstance();
    day.SetTimeInMillis(0);
    // Months count from zero, so this is 31 January, one minute before midnight.
    day.Set(2026, 0, 31, 23, 59, 0);
    const int64_t late = day.GetTimeInMillis(), midnight = late + 60000;
    const auto item = MakeRef<BonusItem>(StringEx::GetBytes(Item(late + 500, 12)));
    book.Provisioning(item);
    EXPECT_TRUE(book.EnableBonusItemData(item)) << "it wasn't the one that waited";
    book.SetIbBonus(item);
    // The qualified name runs the step of the base class, whatever MyInstall defines under the
    // same name.
    book.InstallManager::ExecuteApplyBonus(item);
    EXPECT_EQ(item->GetBonusValue(), 999);

    const Bytes record = book.Write();
    book.Init();
    // A record that lacks its last byte must throw. The whole one, loaded after Init has emptied
    // the book, has to bring back that app 12 has had its bonus, so the same item is refused now.
    EXPECT_THROW(book.Load({record.begin(), record.end() - 1}), IOException);
    book.Load(record);
    EXPECT_FALSE(book.EnableBonusItemData(item));
    // The bonus is dated 23:59:00.5. At 23:59:59 the day is still used up, but one second later a
    // new one is allowed: the calendar day decides, not 24 hours.
    for (const int64_t now : {midnight - 1000, midnight}) {
        ClockTime::SetTime(now, 1000);
        EXPECT_EQ(book.EnableTodayBonus(), now == midnight);
    }
}

TEST(InstallBonus, AnotherAppHandsItOverOrFailsTo) {
    TestScreen();
    ServerSettings::Load();
    auto launch = [] {
        // The callback writes to this local by reference, so it has to run before LaunchBonusFlow
        // returns; the value is read right after.
        std::array<int, 2> got{};  // response, value
        IbHelper().LaunchBonusFlow("", 0, [&](const IbResult& result, const Ref<BonusItem>& item) {
            got = {result.GetResponse(), item ? item->GetBonusValue() : 0};
        });
        return got;
    };
    // No plugin exists yet, so the launch can't find the other app. The fake one below changes
    // that for the launches after it.
    EXPECT_EQ(launch()[0], IbHelper::IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION);
    FakePlugin phone;
    phone.Answer("launchBonusFlowAsync", FakePlugin::Make("Task"));
    // The answer reports 0 in both cases. With 30 of the 36 bytes the item can't be read, and that
    // alone turns the result into -1 without an item.
    for (const size_t length : {36, 30}) {
        const std::string packed =
            IntentUtil::PackSendData(StringEx::GetBytes(Item(1, 12).substr(0, length)));
        phone.Answer("getResult", TovanPlugin::StringUtil::GetString(
                                      std::vector<std::optional<std::string>>{"0", "", packed}));
        EXPECT_EQ(launch(), (length == 36 ? std::array{0, 1000} : std::array{-1, 0}));
    }
}

class BonusForm : public testing::Test {
protected:
    // Both are in milliseconds: 86400000 is 24 * 60 * 60 * 1000, so NEW_YEAR + DAY is the next
    // midnight in UTC.
    static constexpr int64_t NEW_YEAR = 1767225600000, DAY = 86400000;
    // Unescaped, & and # would end the value inside a query, so the code comes back whole only if
    // it is encoded on the way.
    static constexpr char CODE[] = "se&cr#et";

    BonusForm() {
        server.On("oneTimePassword.php", Reply::Ok(CODE));
        Grant(Item(NEW_YEAR, 12));
    }
    void Grant(const std::string& item) {
        // The answer has three parts divided by |, with the item in Base64 as the last.
        server.On("getBonus.php", Reply::Ok("0|fine|" + Base64::Encode(item)));
    }
    /// Dumps the top form while the page shows, and after it has been left.
    ScenarioResult Go(const std::string& message = {}) {
        Sitting sitting;
        sitting.Do("do bonus link")
            .Do("do bonus")
            .Wait(20)
            .Do("do dump")
            .Key("Escape")
            .Wait()
            .Do("do dump");
        // Sitting compares the number of screens read with the number expected, so the screen is
        // read only when a message is given.
        if (!message.empty()) sitting.See(message);
        return sitting.On(device);
    }
    Bytes Book() const { return *host::readFile(device.data / "install.bin"); }

    SubstituteServer server;
    const Device device{server};
};

TEST_F(BonusForm, CodePageAndMessageThenNothingMoreForThatApp) {
    const ScenarioResult run = Go("ボーナスを1000受け取りました!");
    EXPECT_EQ(run.lines("dump").at(0), "top InstallForm:3");
    EXPECT_NE(run.lines("browse").at(0).find("/installList.php"), std::string::npos);
    // The second text is the percent-encoded form of "se", the start of the code, so the log may
    // hold neither form.
    for (const char* secret : {CODE, "%73%65"}) EXPECT_EQ(run.log.find(secret), std::string::npos);
    const std::vector<Asked> asked = server.TakeRequests();
    const auto bonus = std::ranges::find(asked, "getBonus.php", &Asked::script);
    ASSERT_NE(bonus, asked.end());
    EXPECT_EQ((*bonus)["code"], CODE);
    EXPECT_EQ(bonus->body.size(), 103u);

    // Requests were taken above, so the scripts seen after the next run belong to that run alone.
    const Bytes book = Book();
    Go();
    EXPECT_EQ(server.TakeScripts().find("getBonus"), std::string::npos) << "on the same day";
    // The second line of the login answer moves the day on, so the bonus is asked for again. The
    // new item is for app 12 once more, and as that app has had its bonus the book stays the same
    // to the byte.
    server.On("login.php",
              Reply::Ok("209\n" + std::to_string(NEW_YEAR + DAY) + "\n101\n123456101\n1"));
    Grant(Item(NEW_YEAR + DAY, 12));
    EXPECT_EQ(Go().lines("dump").at(1), "top TitleForm:0");
    EXPECT_NE(server.TakeScripts().find("getBonus"), std::string::npos);
    EXPECT_EQ(Book(), book);
}

TEST_F(BonusForm, BadAnswersEndItWithoutAWord) {
    // This empty answer serves one request; after it the code from the constructor is sent again.
    // Without a code the page never shows, so the title is on top already at the first dump.
    server.Once("oneTimePassword.php", Reply::Ok());
    EXPECT_EQ(Go().lines("dump").at(0), "top TitleForm:0");
    const Bytes book = Book();
    // Now the code arrives but the item has 33 of its 36 bytes. The page has been left by the
    // second dump, and nothing may be written to the book.
    Grant(Item(NEW_YEAR, 12).substr(0, 33));
    EXPECT_EQ(Go().lines("dump").at(1), "top TitleForm:0");
    EXPECT_EQ(Book(), book);
}

// ---- News

TEST(News, AreKeptWholeOrNotAtAll) {
    SubstituteServer server;
    const Device device(server);
    // Each picture is as wide as its name is long, so the sizes in the log tell which name was
    // asked for: a.png gives 5 and "b&c d.png" gives 9, which also proves that & and the space
    // survive the request.
    server.On("getImgData.php", [](const Asked& asked) {
        if (asked["img"] == "text.png") return Reply{"no picture"};
        return asked["img"] == "gone.png" ? Reply{.status = 404}
                                          : Reply{Png(static_cast<int>(asked["img"].size()))};
    });
    auto fetch = [&](const std::vector<Reply>& lists) {
        Sitting sitting;
        // Each list is served once and matched by one "do news", so the lines of the log come in
        // the order of the lists.
        for (const Reply& list : lists)
            server.Once("getNews.php", list), sitting.Do("do news").Wait();
        return sitting.On(device).lines("news:");
    };

    // An entry needs four fields and this one has three. In the lists below a good a.png comes
    // before one bad name, and must not be kept either: the folder has to stay empty.
    std::vector<Reply> bad{Reply::Ok("a.png#too#few")};
    for (const std::string name :
         {"gone.png", "text.png", "../x", "a/b", "a\\b", "c:", "", "news.bin"})
        bad.push_back(Reply::Ok("a.png#1#2#3|" + name + "#4#5#6"));
    EXPECT_EQ(fetch(bad), std::vector<std::string>(bad.size(), "none"));
    EXPECT_TRUE(Files(device.data, "news").empty());

    // A byte order mark stands before the first name and must not become part of it. The last
    // field of the second entry is empty, which is allowed.
    const Reply list = Reply::Ok(
        "\xEF\xBB\xBF"
        "a.png#春#桜#https://example.org/1|b&c d.png#夏#海#");
    const std::string entries = "5 春 桜 https://example.org/1;9 夏 海 ;";
    EXPECT_EQ(fetch({list}), std::vector{entries});
    const auto cache = Files(device.data, "news");
    EXPECT_EQ(cache.size(), 3u);
    server.TakeRequests();
    // This is a new run, so the entries come from the files of the last one. They must outlast a
    // 503 and an empty answer, and an unchanged list must not fetch its pictures again.
    EXPECT_EQ(fetch({Reply{.status = 503}, Reply::Ok(), list}), std::vector(3, entries));
    EXPECT_EQ(server.TakeScripts().find("getImgData"), std::string::npos);
    EXPECT_EQ(Files(device.data, "news"), cache);
}

// ---- The keyboard form

TEST(Keyboard, LeavesWithItsAnswer) {
    // Typing the text that was there before still counts as a change; only going back leaves
    // isChange_ false and the old text in place.
    const struct {
        std::optional<std::string> typed;  // none: he goes back
        std::string result;
        bool isChange;
    } CASES[] = {
        {"さくら", "さくら\b", true}, {"もも", "もも\b", true}, {std::nullopt, "もも\b", false}};
    PlayedVillage village;
    for (const auto& c : CASES) {
        const auto form = KeyboardForm::MakeKeyboardForm(7, "名前", "もも\b", 10);
        FormManager::GetInstance()->Push(form);
        // The answer is laid ready before the first frame, because the form opens the panel and
        // takes the answer while the frames run.
        if (c.typed) TestScreen().say(*c.typed);
        bool wasOpen = false;  // between two frames
        // The panel opens and closes within these eight frames, so it is looked for after each
        // one; a look at the end would miss it.
        for (int i = 0; i < 8; ++i)
            village.Frames(1), wasOpen |= panel::MainPanel::Current() != nullptr;
        EXPECT_TRUE(wasOpen);
        EXPECT_TRUE(village.screen->Active());
        EXPECT_EQ(form->inputID_, 7);
        EXPECT_EQ(form->resultText_, c.result);
        EXPECT_EQ(form->isChange_, c.isChange);
    }
}

}  // namespace
}  // namespace vadrin::online
