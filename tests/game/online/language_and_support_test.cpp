// What a player does with a server before he plays: fetch a language, send a template, send and fetch saves.
#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

#include "host/system.h"
#include "tests/game/online/device.h"
#include "tests/online/wire.h"
#include "tools/pack/archive.h"

namespace {

using Lines = std::vector<std::string>;

// A file that cannot be read makes value() throw, which fails the test at once instead of
// comparing with an empty text.
std::string Read(const host::Path& file) {
    const host::Bytes bytes = host::readFile(file).value();
    return {bytes.begin(), bytes.end()};
}
host::Bytes BytesOf(const std::string& text) { return {text.begin(), text.end()}; }
void Write(const host::Path& file, const std::string& text) {
    host::writeFile(file, BytesOf(text));
}

/// Script lines, each so many frames after the last.
std::string Steps(const Lines& lines, int frames = 4) {
    // With 0 frames the lines share one frame and still run in their order, which is how several
    // answers are laid out before the key that asks for them.
    std::string script;
    for (const std::string& line : lines)
        script += "+" + std::to_string(frames) + " " + line + "\n";
    return script;
}

// TITLE gives the relative steps a fixed frame to count from. It also leaves a first "dump" line,
// so what a test dumps afterwards starts at index 1.
const std::string TITLE = "26 do dump\n", GLOBE = "tap 440 40", YES = "key Return";

// ---- Languages

TEST(LanguageChoice, LastsAndReloadsOnlyWhenItChanges) {
    const SubstituteServer server;
    const Device device(server);
    // A device of a third language begins in English, which is then the first row.
    const ScenarioResult run =
        device.Play(TITLE + Steps({"pick 0", GLOBE, "do translate スタート", "pick 1", GLOBE}) +
                        Steps({"do translate スタート", "quit"}, 15),
                    {"--lang", "de-DE"});
    EXPECT_EQ(run.code, 0) << run.log;
    EXPECT_EQ(run.lines("reads"), (Lines{"Start", "スタート"}));
    // One start of the song belongs to the launch and one to the second choice. The first choice
    // picks the English already in use, so it must not load the title again.
    EXPECT_EQ(std::ranges::count(run.lines("sound"), "title.ogg loop"), 2);
    // A fresh run without any choice still reads Japanese, although the machine asks for German:
    // the choice was kept in the data folder.
    EXPECT_EQ(device.Play("2 do translate スタート\n2 quit", {"--lang", "de-DE"}).lines("reads"),
              Lines{"スタート"});
}

/// As a translator makes it, from the numbers of the shipped template.
std::string RussianPack(const host::Path& assets) {
    const std::map<std::string, std::string> words = {
        {"スタート", "Начать"}, {"終了", "Выход"}, {"ばどりん村", "Деревня Вадрин"}};
    std::string pack = "\"@title\",\"Русский\"\n\"@language\",\"ru\"\n";
    std::istringstream sources(Read(assets / "language_pack_template_ja.txt"));
    // The number is the first field and the Japanese word the last. A line "1,text,0-1,スタート"
    // becomes "#1,Начать"; lines with other words are skipped, so the pack translates no more than
    // the three words above.
    for (std::string line; std::getline(sources, line);) {
        const auto word = words.find(line.substr(line.rfind(',') + 1));
        if (word != words.end())
            pack += "#" + line.substr(0, line.find(',') + 1) + word->second + "\n";
    }
    return pack;
}

TEST(LanguageChoice, APackArrivesAndNoBadOneTakesItsPlace) {
    SubstituteServer server;
    const Device device(server);
    LinkAssets(device.data / "assets");
    const std::string pack = RussianPack(device.data / "assets"), at = "fetch " + server.Url();
    server.On("ru.csv", Reply{pack});
    server.On("page.html", Reply{"<html>Hello, world</html>"});
    // The pack in front is a good one, so nothing but the four megabytes of blanks behind it can
    // be the reason for a refusal.
    server.On("huge.csv", Reply{pack + std::string(4 << 20, ' ')});
    // What the message quotes of it must not become a link of the message.
    server.On("unfit.csv", Reply{pack + "\"#1\",\"=MID(#2,x\thttp://example.org/a#)\""});
    const std::string reading = Steps({"do translate スタート", "do translate 終了",
                                       "do translate ばどりん村", "do translate 戻る"},
                                      0);
    // The pack has no word for 戻る. That text comes out in English, not in the Japanese of the
    // machine.
    const Lines russian = {"Начать", "Выход", "Деревня Вадрин", "Back"};

    // The readings stand behind `quit` but on the same frame, and they are still carried out
    // before the run ends.
    ScenarioResult run = device.Play(
        TITLE + Steps({at + "/ru.csv", GLOBE}) + "+20 quit\n" + reading, {"--lang", "ja-JP"});
    EXPECT_EQ(run.lines("reads"), russian) << run.log;

    // Each message leads back to the list, where the next address is typed.
    std::string script = TITLE;
    const Lines bad = {at + "/missing.csv", at + "/page.html", at + "/huge.csv", "fetch ru.csv"};
    // Every address is laid out on one frame. The list takes the next one each time it opens, and
    // the loop below closes the message that lies between. The unfit pack brings a box instead,
    // which "answer 1" settles before row 2 is picked.
    script += Steps(bad, 0) + Steps({at + "/unfit.csv", "answer 1", "pick 2", GLOBE}, 0);
    for (size_t i = 0; i < bad.size(); ++i) script += "+10 do dump\n+0 key Return\n";
    run = device.Play(script + "+15 do dump\n" + reading + "+0 quit", {"--lang", "ja-JP"});
    EXPECT_EQ(run.code, 0) << run.log;
    // The list opens once for each of the four bad addresses, once for the unfit pack and once
    // more for the final pick, six times in all.
    EXPECT_EQ(run.lines("panel").size(), bad.size() + 2) << run.log;
    // The first dump is the title's. Each bad address must lead to the same message screen as the
    // one in the second dump, and no other dump may look like it.
    EXPECT_EQ(std::ranges::count(run.lines("dump"), run.lines("dump").at(1)), std::ssize(bad));
    ASSERT_EQ(run.lines("box").size(), 1u);
    EXPECT_NE(run.lines("box")[0].find("Row #00001: MID needs"), std::string::npos) << run.log;
    EXPECT_TRUE(run.lines("browse").empty());
    EXPECT_EQ(run.lines("reads"), russian);
    // The stored pack is still the first one, byte for byte: none of the later downloads was
    // written over it.
    EXPECT_EQ(Read(device.data / "files/pellwick/vadrin/_custom_lang_pack.csv"), pack);
}

TEST(LanguageChoice, ATemplateIsSentWhenTheServerWantsItAndItsPageOpens) {
    SubstituteServer server;
    // Plays a server that remembers one hash for each file name. "check" answers 1, meaning send
    // it, while the hash is unknown or different; "set" stores the hash and therefore answers 0.
    // The map lives in the closure, hence `mutable`.
    server.On("langpack.php",
              [known = std::map<std::string, std::string>()](const Asked& asked) mutable {
                  if (asked["mode"] == "lib") return Reply::OkParts({"0,Start", "0,Anfang"});
                  if (asked["mode"] == "set") known[asked["file"]] = asked["hash"];
                  return Reply::Ok(known[asked["file"]] == asked["hash"] ? "0" : "1");
              });
    const Device device(server, "language_page = https://example.org/packs\n");
    const host::Path assets = device.data / "assets";
    LinkAssets(assets);
    // Removed before it is written, so that a linked archive is not changed through its link.
    std::filesystem::remove(assets / "language.dat");
    host::writeFile(
        assets / "language.dat",
        pack::MakeArchive({{"config.inf", BytesOf("[global settings]\nflag = switch | create")},
                           {"old/language_pack_template_ja.txt", BytesOf("1,text,0-1,山田")},
                           {"old/old_de.csv", BytesOf("@language,de\n#1,Bergfeld")}}));

    std::string script = TITLE;
    for (const char* choice : {"template ja", "template ja", "template en", "page"})
        script += Steps({choice, GLOBE}, 6);
    const ScenarioResult run =
        device.Play(script + "+8 quit", {"--lang", "de-DE", "--assets", assets});
    EXPECT_EQ(run.code, 0) << run.log;

    std::string seen, texts;
    for (const Asked& asked : server.TakeRequests()) {
        if (asked.script == "langpack.php") seen += asked["mode"] + " " + asked["file"] + "\n";
        texts += asked.body;
    }
    // The Japanese template goes out as two files, (org) and (cpy), each after its own check. The
    // second request for it sends nothing, since both hashes are known by then. The English one
    // first fetches the server's texts with "lib".
    EXPECT_EQ(seen,
              "check VadrinVillage_de(org).csv\nset VadrinVillage_de(org).csv\n"
              "check VadrinVillage_de(cpy).csv\nset VadrinVillage_de(cpy).csv\n"
              "check VadrinVillage_de(org).csv\ncheck VadrinVillage_de(cpy).csv\n"
              "lib \ncheck VadrinVillage_de.csv\nset VadrinVillage_de.csv\n");
    // Known translations are filled in from two sources: Bergfeld from the old pack in the
    // archive, where #1 matches the template's row 1, and Anfang from the server's reply to "lib".
    for (const char* known : {"\"Bergfeld\"", "\"Anfang\""})
        EXPECT_NE(texts.find(known), texts.npos);
    const std::string page = server.Url() + "/com/cgi/langpack.php";
    EXPECT_EQ(run.lines("browse"), (Lines{page, page, page, "https://example.org/packs"}));
}

// ---- Support

TEST(Support, WithoutPicturesOrServerTheErrorCanStillBeRead) {
    SubstituteServer server;
    const Device device(server, "support_host =\n");
    const host::Path assets = device.data / "assets";
    LinkAssets(assets);
    std::filesystem::remove(assets / "com.dat");
    Write(assets / "com.dat", "broken");
    const ScenarioResult run = device.Play(
        "1 hold Hash\n1 answer 1\n1 answer 1\n" +
            Steps({"free Hash", "do dump", YES, "key Up", YES, "key Escape"}) + "+20 do dump",
        {"--assets", assets, "--lang", "ja-JP", "--frames", "60"});
    // The script dumps twice, at frame 9 and again at frame 45, twenty frames after Escape. A
    // single line shows that Escape ended the run well before the limit of 60 frames.
    EXPECT_EQ(run.lines("dump"), Lines{"top SpForm:0"}) << "it was the last screen";
    EXPECT_EQ(run.lines("box"), (Lines{"ｴﾗｰ: 読み込みに失敗しました。 -> 1",
                                       "ｴﾗｰ: JarFormatException: com.dat: no archive -> 1"}));
}

/// Opens the screen, chooses a row and agrees.
std::string Choose(int row, const std::string& how = "") {
    // The answer is laid out before the screen opens. Row 0 needs no key Down; each further row
    // takes one, three frames apart. The two Returns at the end choose and agree.
    return Steps({"answer 1", "do support " + how}) + Steps(Lines(row, "key Down"), 3) +
           Steps({YES, YES});
}

TEST(Support, SavesGoInChunksAndARetryGoesOn) {
    SubstituteServer server;
    // The third request is the second chunk of the first dispatch. Its reply breaks off, so the
    // program has to offer that chunk again.
    server.On("save.php", [count = 0](const Asked&) mutable {
        return ++count == 3 ? Reply{.body = "OK\n", .cut = true} : Reply::Ok();
    });
    const Device device(server);
    // These sizes lie on both sides of a chunk of 51200 bytes. Seven bytes of header, four of
    // block length and 51189 of data fill one chunk exactly; one byte more needs a second.
    const std::string one(51189, 'a'), two(51190, 'b');
    Write(device.data / "1.bin", one);
    Write(device.data / "2.bin", two);
    std::filesystem::create_directories(device.data / "record");
    Write(device.data / "record/0004", "a damaged record");

    std::string script = TITLE + Steps({"do put 1", "do put 2", "do put 4", "do fail Oops"}, 0);
    script += Choose(4) + Steps({"do take before", YES, "do take after"}, 8);
    for (int row : {1, 3, 2}) script += Choose(row) + "+6 do dump\n";
    const ScenarioResult run = device.Play(script + "+0 quit");
    EXPECT_EQ(run.code, 0) << run.log;
    // The error is still held while the dispatch is broken off and is dropped once the retry has
    // gone through.
    EXPECT_EQ(run.lines("errors"), (Lines{"[Oops]", "[]"}));

    std::vector<Asked> requests = server.TakeRequests();
    ASSERT_GT(requests.size(), 3u);
    requests.erase(requests.begin() + 2);  // the one that broke off
    Lines orders, infos, payloads;
    for (const Asked& asked : requests) {
        EXPECT_EQ(asked.path, "/a1b2c3d4/save.php");
        // An "info" request opens each dispatch and starts new entries for it. The other branch
        // appends to the last entry, so a dispatch must not begin with a chunk.
        if (asked["file"] == "info") {
            infos.push_back(asked.body.substr(asked.body.find("ver=")));
            orders.emplace_back();
            payloads.emplace_back();
        } else {
            payloads.back() += asked.body;
        }
        orders.back() += asked["file"] + asked["index"] + " ";
    }
    ASSERT_EQ(orders, (Lines{"info0 save0 save1 save2 ", "info0 save0 ", "info0 save0 save1 ",
                             "info0 save0 save1 save2 "}));
    using wire::Block;
    // The byte 0xFF marks a dispatch of all saves, where a single one has its index from 0. The
    // third slot has no save and goes as an empty block; the damaged fourth goes as a block
    // without a value.
    const auto all = [&](const std::string& system) {
        return "save0\2\xFF" + Block(Read(device.data / system)) + Block(one) + Block(two) +
               Block("") + Block(std::nullopt);
    };
    // The length 7 is needed because the header ends in a zero byte, at which a plain literal
    // would stop. Comparing inside EXPECT_TRUE keeps the long payloads out of a failure message.
    EXPECT_TRUE(payloads == (Lines{all("before 0.bin"), std::string("save0\2\0", 7) + Block(one),
                                   "save0\2\1" + Block(two), all("after 0.bin")}));
    EXPECT_EQ(infos[0], "ver=209\nerr=Oops\nsystem");
    EXPECT_TRUE(infos[3].starts_with("ver=209\nerr=\nauto2\nfailed-read[IllegalFileException"));
}

TEST(Support, OnlyAWholeSavedGameIsTakenFromTheServer) {
    SubstituteServer server;
    const Device device(server);
    device.Play(TITLE + Steps({"do new", "do money 4321", "do game", "quit"}));
    const std::string game = Read(device.data / "game.bin");
    Write(device.data / "1.bin", "the player's own");

    using wire::Block;
    // Answers as the server does: first the size in digits, then the file in pieces. A file of
    // 51201 bytes gives "51201", a piece of 51200 bytes and a piece of one.
    const auto serve = [&](const std::string& file) {
        Lines replies{std::to_string(file.size())};
        for (size_t at = 0; at < file.size(); at += 51200)
            replies.push_back(file.substr(at, 51200));
        return replies;
    };
    // Sizes that are negative, just above 16 MiB, refused or zero; then contents shorter or longer
    // than announced, and a refusal that happens to have the announced length. The rest arrive
    // whole but are no save, have an unfit header byte, or hold a wrong block or too few of them.
    const Lines bad[] = {
        {"-1"},
        {"16777217"},
        {"NG\n-200"},
        {"0"},
        {"5", "four"},
        {"3", "four"},
        {"2", "NG"},
        serve("This text is no save."),
        serve(std::string(64, '\0')),
        serve("save0\2\xFD" + Block(game)),
        serve("save0\2\xFF" + Block("") + Block(game) + Block("junk") + Block("") + Block("")),
        serve("save0\2\xFF" + Block("") + Block(game))};
    std::string script =
        TITLE + Steps({"do put 1", "do take before", "do support debug", "key Up"});
    // The replies queue up across the attempts. An attempt that asked once too often or too seldom
    // would shift the replies of those after it.
    for (const Lines& replies : bad) {
        for (const std::string& reply : replies) server.Once("save_debug.php", {reply});
        script += "+4 answer 1\n" + Steps({YES, YES}, 3);
    }
    for (const std::string& reply : serve("save0\2\x0B" + Block(game)))
        server.Once("save_debug.php", {reply});
    // "after" is taken before the good save is agreed to, so it holds the records as the twelve
    // failures left them. "fetched" is taken once the good one has arrived.
    script += Steps({"answer 1", "do take after", YES, YES, "do take fetched"}, 5);
    const ScenarioResult run =
        device.Play(script + Steps({YES, YES, YES, "do dump", "quit"}, 6), {"--lang", "ja-JP"});

    EXPECT_EQ(run.code, 0) << run.log;
    const Lines boxes = run.lines("box");
    ASSERT_EQ(boxes.size(), std::size(bad) + 1) << run.log;
    for (size_t i = 0; i < boxes.size(); ++i)
        EXPECT_TRUE(boxes[i].starts_with(i < std::size(bad) ? "失敗" : "完了")) << i;
    for (const std::string record : {" 0.bin", " 1.bin", " 2.bin", " 3.bin", " 4.bin"})
        EXPECT_EQ(Read(device.data / ("after" + record)), Read(device.data / ("before" + record)));
    EXPECT_TRUE(Read(device.data / "fetched 1.bin") == game);
    // The fetched save can also be played: the last dump shows the money of the game made in the
    // first run.
    EXPECT_NE(run.lines("dump").back().find("money 4321"), std::string::npos) << run.log;
}

}  // namespace
