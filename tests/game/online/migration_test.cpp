// A village's move between two devices, and the player's account: whole runs of the program.
#include <gtest/gtest.h>

#include <sstream>

#include "framework/core/java/url_coding.h"
#include "framework/storage/property.h"
#include "game/names.h"
#include "game/state/saves/save_slots.h"
#include "host/system.h"
#include "tests/game/online/device.h"
#include "tests/online/wire.h"

namespace vadrin::online {
namespace {

using Texts = std::vector<std::string>;
namespace fs = std::filesystem;

constexpr char CODE[] = "QX7K2M", OBJECT_ID[] = "obj-4711";
// Seconds since the epoch, at midnight UTC. The program shows this moment as 09:00:00, nine hours
// ahead.
constexpr int64_t SENT_AT = 1767225600;

// Scripts. The menu is up from frame 40 on.
const std::string START = "30 do start\n", MENU = START + "38 do migration\n";
const std::string VILLAGE = "24 do new\n26 do money 54321\n27 do saveall\n";
// The answer is laid out on the same frame as the key and in front of it, so it is ready when the
// question comes up.
const std::string SEND = "50 answer 4\n50 key Return\n", TO_RECEIVE = "42 key Down\n";

std::string At(int frame, const std::string& line) {
    return std::to_string(frame) + " " + line + "\n";
}
std::string Type(int frame, const std::string& code) {
    return At(frame, "say " + code) + At(frame, "key Return");
}

bool Has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

/// A file of the data folder, wherever it lies; empty when there is none.
std::string FileOf(const Device& device, const std::string& name) {
    // The walk has no fixed order and ends at the first match, so a name asked for here has to be
    // unique below the data folder.
    for (const auto& entry : fs::recursive_directory_iterator(device.data)) {
        if (entry.path().filename() != name) continue;
        const Bytes bytes = host::readFile(entry).value();
        return {bytes.begin(), bytes.end()};
    }
    return {};
}
std::string FirstSlot(const Device& device) { return FileOf(device, "0001"); }
/// The system save, then the four games.
Texts Records(const Device& device) {
    Texts records;
    for (const char* name : {"0000", "0001", "0002", "0003", "0004"})
        records.push_back(FileOf(device, name));
    return records;
}

/// The lines of the log that hold `part`, from there on.
Texts Logged(const ScenarioResult& run, const std::string& part) {
    // Cuts each line behind the first place where `part` occurs: "migration state " leaves "1" of
    // a line that reports state 1. The number of results is the number of lines, not of
    // occurrences.
    Texts found;
    std::istringstream log(run.log);
    for (std::string line; std::getline(log, line);)
        if (Has(line, part)) found.push_back(line.substr(line.find(part) + part.size()));
    return found;
}

/// Migration and account servers that know one move and one player.
class Moving : public testing::Test {
protected:
    Moving() {
        // "start" stores the body as the one move and opens it. Every other mode needs the code;
        // without it the request is refused before anything is read or changed.
        server.On("migration.php", [this](const Asked& asked) {
            const std::string mode = asked["mode"];
            if (mode == "start") return payload = asked.body, state = 0, Reply::Ok(CODE);
            if (asked["pw"] != CODE) return Reply::Refusal(5, "no such code");
            if (mode == "read") return Reply::Ok(payload);
            if (mode == "check") return Reply::Ok(std::to_string(SENT_AT));
            // State 0 is an open move, 1 a completed and 2 a cancelled one. It can leave 0 once
            // only, so a "cancel" that comes after "complete" still answers 1. "state" asks
            // without changing anything.
            if (state == 0 && mode != "state") state = mode == "complete" ? 1 : 2;
            return Reply::Ok(std::to_string(state));
        });
        // Stands in for encryption with a text that can be read: keyword2 "0" and keyword1 "72"
        // give "0+72". The tests can thus see in an address what was encrypted, and with which
        // kind of key.
        server.On("getEncKeyOpenSSL.php", [](const Asked& asked) {
            return Reply{asked["keyword2"] + "+" + asked["keyword1"]};
        });
        server.On("getUsrObjId.php", Reply{OBJECT_ID});
        server.On("accessRankData.php", Reply{"third"});
    }

    /// Since the last time: the values that one parameter had in the requests of a script.
    Texts Take(const std::string& script, const std::string& parameter) {
        // Requests of other scripts are dropped along with those that match. To look at two
        // scripts of one run, take the requests once and sort them in the test.
        Texts values;
        for (const Asked& asked : server.TakeRequests())
            if (asked.script == script) values.push_back(asked[parameter]);
        return values;
    }
    Texts TakeModes() { return Take("migration.php", "mode"); }

    // Leaves a village on A, its move open on the server, and no requests to count. A failed
    // ASSERT leaves just this helper, not the test that called it.
    void SendFromA() {
        const ScenarioResult run = a.Play(VILLAGE + MENU + SEND + "60 do migration state\n61 quit");
        ASSERT_EQ(Logged(run, "migration state "), Texts{"0"}) << run.log;
        ASSERT_EQ(TakeModes(), Texts{"start"});
    }

    /// System save and game, as A has sent them.
    std::pair<std::string, std::string> Unpack() const {
        // The payload is two blocks behind each other without names, so the system save has to be
        // read before the game.
        wire::Reader blocks(payload);
        std::string system = *blocks.Block();
        return {std::move(system), *blocks.Block()};
    }
    // Loads the save, changes one block and writes it out again. The result is still a well-formed
    // save, so only a look at the contents of that block can find it unfit.
    static std::string WithBlock(const std::string& save, int slot, const Bytes& block) {
        Property changed;
        changed.Load({save.begin(), save.end()});
        changed.bins[slot] = block;
        const Bytes bytes = changed.ToByteArray();
        return {bytes.begin(), bytes.end()};
    }
    static std::string Unplayable(const std::string& game) {
        return WithBlock(game, SaveSlots::SAVEB_HUMANS, {0, 0, 0, 9});
    }

    std::string payload;
    int state = -1;
    // The devices write the server's settings into their folders when they are made, so the server
    // has to be declared before them.
    SubstituteServer server;
    const Device a{server}, b{server};
};

TEST_F(Moving, TheVillageGoesOnOnTheOtherDeviceAndTheOldOneStaysLocked) {
    const ScenarioResult sent =
        a.Play(VILLAGE + "27 do dump\n" + MENU + SEND + "60 do read\n64 quit");
    for (const char* told : {"山桜の里", "1年 4月1週", "スロット2は"})
        EXPECT_TRUE(Has(sent.lines("box").at(0), told)) << sent.log;
    EXPECT_TRUE(Has(Logged(sent, "screen: ").at(0), CODE)) << sent.log;
    EXPECT_EQ(Logged(sent, CODE).size(), 1u) << "on the screen, but not in the log";
    wire::Reader blocks(payload);
    // Each block has four bytes of length in front. Both sizes plus 8 make up the whole payload,
    // so nothing else travels with the move.
    EXPECT_EQ(blocks.Block()->size() + blocks.Block()->size() + 8, payload.size());

    std::string whenComplete;
    // Runs while the server handles the request, so it sees B's disk at the very moment "complete"
    // arrives.
    server.Garble([&](const Asked& asked, Reply&) {
        if (asked["mode"] == "complete") whenComplete = FirstSlot(b);
    });
    // B is in the middle of a game of its own, and is asked whether that may go.
    const ScenarioResult got =
        b.Play("24 do new\n26 do money 777\n" + MENU + TO_RECEIVE + Type(44, CODE) +
               "44 answer 4\n44 answer 1\n100 key Return\n104 do read\n108 key Return\n"
               "114 key Return\n116 do dump\n117 quit");
    EXPECT_EQ(got.code, 0) << got.log;
    EXPECT_EQ(TakeModes(), (Texts{"start", "read", "complete"}));
    EXPECT_TRUE(whenComplete == FirstSlot(a)) << "written before the server hears of it";
    const std::string title = Logged(got, "screen: ").at(0);
    EXPECT_TRUE(Has(title, "54,321")) << title;
    EXPECT_FALSE(Has(title, "777")) << title;
    const auto village = [](const ScenarioResult& run) {
        const std::string dump = run.lines("dump").at(0);
        // The dump names the village first and the screen behind " top". The two devices stand on
        // different screens, so that part is cut off before they are compared.
        return dump.substr(0, dump.find(" top"));
    };
    EXPECT_EQ(village(got), village(sent));

    // A hears at its next start that the move is complete, without a key being pressed. In the run
    // after that the state is still 1, and Return and Escape do not bring the title back.
    const ScenarioResult told = a.Play(START + "260 do migration state\n261 quit");
    EXPECT_EQ(Logged(told, "migration state "), Texts{"1"}) << told.log;
    const ScenarioResult later =
        a.Play(START + "40 key Return\n44 key Escape\n50 do migration state\n50 do dump\n51 quit");
    EXPECT_EQ(Logged(later, "migration state "), Texts{"1"});
    EXPECT_FALSE(Has(later.lines("dump").at(0), "TitleForm"));
}

TEST_F(Moving, WhatIsUnfitIsNeitherWrittenNorCalledComplete) {
    SendFromA();
    const auto [system, game] = Unpack();
    const auto two = [](const std::string& first, const std::string& second) {
        return Reply::Ok(wire::Block(first) + wire::Block(second));
    };
    // In turn: the game is absent, cut in half, well-formed but unplayable, replaced by a second
    // system save, and sent along in the system save's place. The last payload is a good one whose
    // connection breaks off.
    const Reply unfit[] = {Reply::Ok(wire::Block(system)),
                           two(system, game.substr(0, game.size() / 2)),
                           two(system, Unplayable(game)),
                           two(system, system),
                           two(game, game),
                           {.body = "OK\n" + payload, .cut = true}};
    std::string script = MENU + TO_RECEIVE;
    int frame = 44;
    // Each attempt types the code, dumps the message after 8 frames, closes it after 12 and hands
    // over to the next after 18. The six replies are thus used at frames 44 to 134, and the code
    // with a blank follows at 152.
    const auto attempt = [&](const std::string& code) {
        script += Type(frame, code) + At(frame + 8, "do dump") + At(frame + 12, "key Return");
        frame += 18;
    };
    for (const Reply& reply : unfit) server.Once("migration.php", reply), attempt(CODE);
    attempt("QX7 K2M");
    std::string before;
    server.Garble([&](const Asked& asked, Reply&) {
        // Keeps the system save as it was at the first reading; later ones must not replace it, or
        // a change made by an earlier attempt would go unnoticed.
        if (asked["mode"] == "read" && before.empty()) before = FileOf(b, "0000");
    });
    const ScenarioResult run = b.Play(script + At(frame, "quit"));

    EXPECT_EQ(run.code, 0) << run.log;
    EXPECT_EQ(Logged(run, "top SubForm").size(), std::size(unfit) + 1) << run.log;
    // Six readings for seven attempts: the code with a blank in it is turned down before the
    // server is asked.
    EXPECT_EQ(TakeModes(), Texts(std::size(unfit), "read"));
    EXPECT_EQ(FirstSlot(b), "");
    EXPECT_TRUE(FileOf(b, "0000") == before);
}

TEST_F(Moving, OnlyAGoodGameThatIsWantedReplacesAnythingAndThenOnlyTheFirstSlots) {
    SendFromA();
    const auto [system, game] = Unpack();
    // Served once, to the first reading. The two runs further down get the good game from the
    // fixture.
    server.Once("migration.php", Reply::Ok(wire::Block(system) + wire::Block(Unplayable(game))));
    // 777 is saved and 888 is not. Seeing 888 later shows that the game in progress was left
    // alone, and not merely loaded again from its slot.
    const std::string own = "24 do new\n26 do money 777\n27 do saveall\n28 do money 888\n" + MENU +
                            TO_RECEIVE + Type(44, CODE);
    const std::string yes = "44 answer 4\n", no = "44 answer 8\n";
    Texts before;
    server.Garble([&](const Asked& asked, Reply&) {
        if (asked["mode"] == "read") before = Records(b);
    });

    ScenarioResult run =
        b.Play(own + yes + "64 do read\n68 key Return\n72 key Escape\n76 do dump\n77 quit");
    for (const char* told : {"届きました", "スロット1の", "消えます", "セーブ後の進行"})
        EXPECT_TRUE(Has(run.lines("box").at(0), told)) << run.log;
    EXPECT_TRUE(Has(Logged(run, "screen: ").at(0), "エラー")) << run.log;
    EXPECT_TRUE(Has(run.lines("dump").at(0), "money 888 ")) << run.log;
    EXPECT_EQ(TakeModes(), Texts{"read"});  // under its lock the server wrote `before`
    EXPECT_TRUE(Records(b) == before);

    run = b.Play(own + no + "64 key Escape\n70 do dump\n71 quit");
    EXPECT_TRUE(Has(run.lines("dump").at(0), "money 888 ")) << run.log;
    // The game is fetched before the player is asked, so a refusal also leaves one "read" on the
    // server. What must not follow is "complete".
    EXPECT_EQ(TakeModes(), Texts{"read"});
    EXPECT_TRUE(Records(b) == before);

    b.Play(own + yes + "44 answer 1\n100 quit");
    EXPECT_EQ(TakeModes(), (Texts{"read", "complete"}));
    // The system save may change with the move, so it is taken as B has it now. Slot 1 must be A's
    // game, and the other three slots must be as they were when the last reading began.
    before[0] = FileOf(b, "0000");
    before[1] = FirstSlot(a);
    EXPECT_TRUE(Records(b) == before);
}

TEST_F(Moving, ASenderThatKnewFewerCharactersIsReceivedOverAVillage) {
    SendFromA();
    const auto [system, game] = Unpack();
    // The system save gets a block of characters one byte long, as from a sender that knows fewer
    // of them. The payload is replaced in the fixture, so its usual "read" hands it out.
    payload =
        wire::Block(WithBlock(system, SaveSlots::SYSSAVEB_CHARAS, Bytes(1))) + wire::Block(game);

    const ScenarioResult run = b.Play("24 do new\n" + MENU + TO_RECEIVE + Type(44, CODE) +
                                      "44 answer 4\n44 answer 1\n90 quit");
    EXPECT_EQ(run.code, 0) << run.log;
    EXPECT_FALSE(Has(run.log, "Exception")) << run.log;
    EXPECT_EQ(TakeModes(), (Texts{"read", "complete"}));
}

TEST_F(Moving, TheGuardAsksEveryTenSecondsUntilTheMoveIsOff) {
    // Used in the order of the requests: the start, then the first two checks, one answered with
    // no number and one with an error. The start therefore never reaches the fixture, and `state`
    // has to be opened by hand.
    server.Once("migration.php", Reply::Ok(CODE));
    server.Once("migration.php", Reply::Ok("no number"));
    server.Once("migration.php", {.status = 500});
    state = 0;
    // Two checks that fail; the question stands for 20 seconds and is refused; the third check.
    const ScenarioResult run =
        a.Play(VILLAGE + MENU + SEND +
               "480 do dump\n490 key ShiftRight\n890 key Return\n910 do migration state\n"
               "912 do migration force\n914 key ShiftRight\n920 do migration state\n"
               "922 key ShiftRight\n926 do dump\n927 quit");
    // Failed checks neither end the move nor stop the asking. The third gets an answer from the
    // fixture, and "cancel" then turns state 0 into 2, after which the lock on the game can go.
    EXPECT_EQ(TakeModes(), (Texts{"start", "state", "state", "state", "cancel"}));
    EXPECT_EQ(Logged(run, "migration state "), (Texts{"0", "2"}));
    EXPECT_TRUE(Has(run.lines("dump").at(0), "Desk")) << run.log;
    EXPECT_FALSE(Has(run.lines("dump").at(1), "Desk")) << run.log;
}

TEST_F(Moving, TheAccountsCodeIsOfferedOnlyWithinAMinuteOfTheServersTime) {
    server.On("tovangame_migration.php", Reply::Ok("1"));
    a.Play(VILLAGE + "28 do account tap\n" + MENU + SEND + "60 quit");
    // Once the move has started, the last request of the run leaves a copy of the code with the
    // account, under the player's object id.
    const Asked copy = server.TakeRequests().back();
    EXPECT_EQ(copy["pw"] + " " + copy.body, std::string(CODE) + " " + OBJECT_ID);

    // The first entry lies 60 seconds from the time that "check" gives, which is already too far;
    // the second lies 59 before it and is accepted. The blanks around the code must not become
    // part of it.
    for (const int apart : {60, -59}) {
        const std::string time = std::to_string(SENT_AT + apart);
        server.Once("tovangame_migration.php",
                    Reply::Ok(std::string("101, ") + CODE + " ," + time));
    }
    // The reply to "complete" breaks off although the server has carried it out. B must still keep
    // the village and drop the link.
    server.Garble(
        [](const Asked& asked, Reply& reply) { reply.cut = asked["mode"] == "complete"; });
    // Code entry; back and in again; a box that is closed; its third button.
    const ScenarioResult run = b.Play(
        "28 do account tap\n" + MENU +
        "46 key Down\n48 cancel\n48 key Return\n54 key ShiftRight\n58 do migration\n66 key Down\n"
        "68 cancel\n68 key Return\n74 answer 2\n74 key Return\n74 answer 1\n120 quit");
    // The panel for typing a code opens for the first entry alone. For the second a box offers the
    // code instead; it is closed once, and the next time its third button is taken, which is
    // answer 2.
    EXPECT_EQ(run.lines("panel").size(), 1u) << run.log;
    const Texts boxes = run.lines("box");
    ASSERT_EQ(boxes.size(), 3u) << run.log;
    // The box tells the server's own time of the move. The account's entry, 59 seconds earlier,
    // would read 08:59:01.
    EXPECT_TRUE(Has(boxes[0], "2026/01/01 09:00:00"));
    EXPECT_EQ(TakeModes(), (Texts{"check", "check", "read", "complete"}));
    EXPECT_TRUE(FirstSlot(b) == FirstSlot(a));
    EXPECT_FALSE(Has(FileOf(b, "prefs.txt"), OBJECT_ID)) << "the link ends with the move";
}

// ---- The account

using Account = Moving;

TEST_F(Account, EachEmptyAnswerOfTheKeyServiceHasItsCodeAndOpensNoPage) {
    const struct {
        const char *line, *code;
        int answered;  // before the empty one
    } cases[] = {
        {"account tap", "E101", 0},    {"account tap", "E121", 1},    {"account tap", "E111", 0},
        {"account tap", "E102", 1},    {"account tap", "E122", 2},    {"ranking 20 1 5", "E201", 0},
        {"ranking 21 1 5", "E211", 1}, {"ranking 21 1 5", "E222", 2}, {"ranking 10 1", "E202", 0},
        {"ranking 10 1", "E212", 1},   {"ranking all", "E213", 0}};
    // Two empty answers leave the player unlinked for the first two cases. From the third on the
    // fixture's object id counts, which is why the same tap with no key answered gives E101 at
    // first and E111 later.
    for (int unlinked = 0; unlinked < 2; ++unlinked) server.Once("getUsrObjId.php", {});
    std::string script = START;
    int frame = 40;
    for (const auto& [line, code, answered] : cases) {
        // Gives `answered` good keys and then the empty one: for 2 that is "x", "x", "". Each case
        // must use up exactly its own, or the next would start with what is left.
        for (int i = 0; i <= answered; ++i)
            server.Once("getEncKeyOpenSSL.php", {i < answered ? "x" : ""});
        script += At(frame, std::string("do ") + line) + At(frame + 10, "do read") +
                  At(frame + 14, "key Return");
        frame += 18;
    }
    const ScenarioResult run = a.Play(script + At(frame, "quit"));
    const Texts screens = Logged(run, "screen: ");
    ASSERT_EQ(screens.size(), std::size(cases)) << run.log;
    for (size_t i = 0; i < screens.size(); ++i)
        EXPECT_TRUE(Has(screens[i], cases[i].code)) << screens[i];
    EXPECT_TRUE(run.lines("browse").empty());
}

TEST_F(Account, WhoComesBackFromTheLoginPageIsLinkedByAKeyThatStaysSecret) {
    server.Once("getUsrObjId.php", {});
    const ScenarioResult run = a.Play(
        START +
        "38 do desk\n40 refocus\n42 do account wait\n50 refocus\n60 do account wait\n70 pause 100\n"
        "80 refocus\n82 do account search\n90 quit");
    // The refocus at frame 40 comes before anything waits and asks nothing. The one at 50 gets the
    // empty answer, the one at 80 the object id.
    EXPECT_EQ(Logged(run, "account "), (Texts{"not linked", "linked"})) << run.log;
    const Texts keys = Take("getUsrObjId.php", "keyword1");
    ASSERT_EQ(keys.size(), 2u) << "only a login waits for the way back";
    const std::string key = keys[0], pid = URLEncoder::Encode("0+72");
    const std::string login =
        server.Url() + "/html/login.html?keyword1=" + pid + "&keyword2=" + key + "\n";
    EXPECT_EQ(key.size(), 12u);
    // Twelve hexadecimal digits in lower case. The same key serves both trips to the login page
    // and the search for friends, so the server can tell that they belong together.
    EXPECT_EQ(key.find_first_not_of("0123456789abcdef"), key.npos);
    EXPECT_EQ(FileOf(a, "pages.txt"), login + login + server.Url() + "/friend_find.php?keyword=" +
                                          URLEncoder::Encode("3+obj-4711") + "&keyword1=" + pid +
                                          "&keyword2=" + key + "\n");
    EXPECT_FALSE(Has(run.log, key) || Has(run.log, OBJECT_ID)) << run.log;
    // The comparison is exact: the file that keeps the link may have no right for the group or for
    // others.
    EXPECT_EQ(fs::status(a.data / "prefs.txt").permissions(),
              fs::perms::owner_read | fs::perms::owner_write);

    // At the next start the button is held for more than five seconds.
    server.On("getUsrObjId.php", Reply{});
    a.Play(START + "38 do desk\n42 down 0 240 60\n150 up 0\n160 quit", {"--size", "480x854"});
    // The key outlasts the restart and is asked about again, now without an answer. Holding the
    // button then removes the object id from the settings.
    EXPECT_EQ(Take("getUsrObjId.php", "keyword1"), Texts{key});
    EXPECT_FALSE(Has(FileOf(a, "prefs.txt"), OBJECT_ID));
}

TEST_F(Account, AScoreIsRegisteredAsDigitsAndOnlyForALinkedPlayer) {
    a.Play(
        "30 do desk\n32 do ranking 21 1 9\n33 do ranking 20 1 9\n36 do account wait\n"
        "42 refocus\n50 tap 380 60\n60 quit",
        {"--size", "480x854"});
    std::string sent;
    for (const Asked& asked : server.TakeRequests())
        if (asked.script != "getUsrObjId.php")
            sent += asked["keyword1"] + " " + asked["keyword4"] + "|";
    // Each entry is keyword1, a blank and keyword4. The score goes to the ranking script as 1234,
    // without a comma; its answer "third" is then joined with 1,234 and encrypted for the page
    // that opens.
    EXPECT_EQ(sent, "72 |72 |obj-4711 |2+72 1234|third#1,234 |");
    EXPECT_TRUE(
        FileOf(a, "pages.txt")
            .ends_with("/retSetRanking.php?keyword=" + URLEncoder::Encode("4+third#1,234") + "\n"));
}

}  // namespace
}  // namespace vadrin::online
