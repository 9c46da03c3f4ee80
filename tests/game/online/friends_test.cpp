// Friends, in whole runs of the program. What the player sees is read off the screen.
#include <gtest/gtest.h>

#include "game/online/friends/friend_data.h"
#include "tests/game/online/sitting.h"
#include "tests/online/friend_scripts.h"

namespace vadrin::online {
namespace {

/// The list, behind the explanation that comes first.
Sitting AtTheList() { return Sitting().Do("do friends").Key("Return").Wait(); }

// Joins the values of one parameter, each closed by a semicolon: no request gives "", one request
// with an empty value gives ";". The requests of other scripts are taken off the server too, so
// ask once for each stretch of play.
std::string Queries(SubstituteServer& server, const std::string& script, const std::string& name) {
    std::string values;
    for (const Asked& asked : server.TakeRequests()) {
        if (asked.script == script) values += asked[name] + ";";
    }
    return values;
}

TEST(Friends, MinutesCountOnceWhetherTheyFallOrTheFriendLeaves) {
    SubstituteServer server;
    ServeFriends(server);
    // One list for the start and one for each of the five refreshes. Growth counts from the last
    // figure seen: 95, then 40, nothing for the fall to 100, nothing while A is away, 20 for 100
    // to 120, nothing for the repeat. That is 155.
    for (const char* list : {"7|A|3|95", "7|A|3|135", "7|A|3|100", "", "7|A|3|120", "7|A|3|120"}) {
        server.Once("friend_get.php", Reply::Ok(list));
    }
    Sitting sitting;
    for (int i = 0; i < 5; ++i) sitting.Do("do friends refresh").Wait(4);
    sitting.Dump("own 0, unpaid 155, tickets 3, new 1").On(Device(server));
}

TEST(Friends, EveryBonusIsPaidOnceThoughTheProgramDies) {
    SubstituteServer server;
    ServeFriends(server);
    server.On("friend_get.php", Reply::Ok("1|A|3|300,2|B|3|300,3|C|3|300"));
    // The three runs share this device, so what one run has paid is known to the next. Three
    // friends at 300 minutes make the 900 that the second run shows as 15 hours.
    const Device device(server);

    Sitting first = Sitting().Do("do new");
    for (int i = 0; i < 30; ++i) first.Key("Return");  // the guide's welcome
    first.Do("do friends play");
    // It takes no keys while it slides in.
    first.Key("Return").Wait(10).Key("Return").Wait(4).See("フレンドが | 3人 | 増えました!");
    first.Key("Return");
    for (const char* talk : {"おめでとうございます!", "一緒にプレイしていれば今後も", "ちなみに"}) {
        first.Key("Return").See(talk).Key("Return");
    }
    first.Key("Return").See("A | さんが").Key("Return").See("B | さんが").On(device);

    // The first run ended on B's line with A already settled, so two new friends are announced
    // here and not three. Key Right then goes to the minutes instead of the friends.
    Sitting second = Sitting().Do("do friends play");
    second.Wait(24).See("フレンドが | 2人 | 増えました!").Key("Right").Key("Return").Wait(24);
    second.See("15 | 時間 | 0 | 分 取得 | (最大)").Dump("own 0, unpaid 900, tickets 20, new 2");
    second.Key("Return").See("チケット20枚").On(device);

    // Minutes and tickets are used up after a restart, while the two friends whose bonus was
    // passed over are still waiting.
    Sitting().Dump("own 0, unpaid 0, tickets 0, new 2").On(device);
}

TEST(Friends, TwoPlayersMeetAndPartByTouch) {
    SubstituteServer server;
    ServeFriends(server);
    const Device first(server, "portal = example.org\n"), second(server);
    const auto named = [](const std::string& name) {
        Sitting sitting("start nameless");
        sitting.Tap(120, 168).See("ﾆｯｸﾈｰﾑを入力してください").Key("Return");
        sitting.Do("say " + name).Tap(120, 119).Wait(4).Tap(120, 168).Wait();
        return sitting.See("フレンドについて").Tap(120, 120).Wait();
    };
    const auto search = [](Sitting& sitting, const std::string& id) -> Sitting& {
        return sitting.Do("say " + id).Tap(120, 143).Wait(4).Tap(120, 168).Wait();
    };

    const ScenarioResult run =
        named("はな").Do("do friends mail").Tap(120, 60).See("123,456,101").Tap(120, 92).On(first);
    ASSERT_EQ(run.lines("mail:").size(), 1u);
    // The screen groups the number as 123,456,101, but the mail carries bare digits. Its link
    // leads to the host that `portal` names in the first device's settings.
    EXPECT_EQ(run.lines("mail:")[0],
              "フレンド申請 ばどりん村 / ばどりん村for Androidをインストールして|フレンドで|"
              "ID：「123456101」|を探してね。||DLはこっちだよ|"
              "https://example.org/friend/?gm=72&dl=store");

    Sitting applying = named("たろ").Tap(120, 60);
    search(applying, "123,456").See("見つかりませんでした").Key("Return");
    search(applying, "123456101").See("はなさん | ﾌﾟﾚｲ 0時間0分").Tap(70, 160).Wait();
    applying.See("はなさん | に申請しました。").On(second);
    EXPECT_EQ(Queries(server, "friend_search.php", "friendid"), "123456;123456101;");

    // The first device runs again on its old data, after the second has applied: it approves the
    // friend, then removes him, and ends with an empty list.
    Sitting answering = Sitting().Do("do friends").Wait();
    answering.See("たろさん | 0時間0分 | から申請があります。").Tap(120, 190).Tap(70, 160).Wait(36);
    answering.See("たろさん | を承認しました。").Tap(120, 120).Wait();
    answering.See("たろさん | 0時間0分 | フレンドを探す").Tap(120, 60).Tap(70, 160);
    answering.See("たろさん | を削除しますか?").Tap(70, 160).Wait();
    answering.See("累計 | 0時間0分 | フレンドを探す | ﾌﾚﾝﾄﾞ説明").On(first);
    EXPECT_EQ(Queries(server, "friend_approve.php", "max"), "5;");
}

TEST(Friends, TheListShowsWhatTheServerHasOrNothing) {
    // An entry is number, name, state and minutes. State 3 is a friend and 1 an applicant. X is
    // shown with 61 minutes as 1時間1分 and Y makes the "他1件"; Own, in state 2, is not counted there.
    // With five friends the applicants give way.
    const std::string three = "1|A|3|1,2|B|3|2,3|C|3|3,", applying = "8|X|1|61,9|Y|1,6|Own|2";
    const std::pair<std::string, std::string> cases[] = {
        {three + applying,
         "Aさん | 0時間1分 | Bさん | 0時間2分 | Cさん | 0時間3分 | フレンドを探す | "
         "Xさん | 1時間1分 | から申請があります。 | 他1件 | ﾌﾚﾝﾄﾞ説明"},
        {three + "4|D|3,5|E|3," + applying, "Dさん | 0時間0分 | Eさん | 0時間0分 | ﾌﾚﾝﾄﾞ説明"},
        {"1|%3Cbr%3E%09x|3,", "＜br＞ xさん"},
        {three + "4|D|3|many", "ﾌﾚﾝﾄﾞは5人まで登録できます"}};
    SubstituteServer server;
    ServeFriends(server);
    Sitting sitting = AtTheList();
    for (int i = 0; i < 2; ++i) server.Once("friend_get.php", Reply::Ok());  // the start, that list
    for (const auto& [list, shown] : cases) {
        server.Once("friend_get.php", Reply::Ok(list));
        sitting.Key("Escape").Do("do friends").Wait().See(shown);
    }
    // The 6 is 1 + 2 + 3 from A, B and C. The minutes of the applicant X do not count.
    sitting.Dump("own 0, unpaid 6, tickets 0, new 5").On(Device(server));
}

TEST(Friends, AFailureIsToldInPlainWordsAndHoldsNobody) {
    // In a server's message & breaks the line and <friend_max> becomes 5. The name put in for <0>
    // is not read again: its own & and <0> stay text, with wide brackets.
    const std::pair<Reply, std::string> cases[] = {
        {Reply::Refusal(9, "いっぱいです&<friend_max>人まで"), "いっぱいです | 5人まで"},
        {Reply::Refusal(9, "<0>は|<br>だめ"), "メッセージ | a&b＜0＞は | ＜br＞だめ"},
        {{.status = 500}, "通信を許可し電波状況 | を確認して下さい"}};
    SubstituteServer server;
    ServeFriends(server);
    server.On("friend_get.php", Reply::Ok("8|a%26b%3C0%3E|1,9|Y|1"));
    Sitting sitting = AtTheList().Key("Up").Key("Up").Key("Return");
    for (const auto& [reply, shown] : cases) {
        server.Once("friend_approve.php", reply);
        sitting.Key("Return").Wait().See(shown).Key("Return");
    }
    // After three failures the approval is still on offer, and Escape still leads back to the
    // list.
    sitting.See("承認する").Key("Escape").See("他1件").On(Device(server));
}

TEST(Friends, ANicknameHasLettersThatCanBeSent) {
    // The limit is in characters, not bytes, and \b does not count towards it. Refused are an
    // empty name, one with nothing visible, three characters where two fit, and a byte that is not
    // UTF-8.
    EXPECT_TRUE(FriendData::IsEffectiveRegistName("はな\b", 2));
    for (const char* name : {"", "  \b", "はなこ", "\xFF"}) {
        EXPECT_FALSE(FriendData::IsEffectiveRegistName(name, 2)) << name;
    }
}

}  // namespace
}  // namespace vadrin::online
