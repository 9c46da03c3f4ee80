// The probe application, run as the program is run.
#include <gtest/gtest.h>

#include <cstdlib>

#include "tests/support/scenario.h"
#include "tools/temporary_folder.h"

namespace {

using Lines = std::vector<std::string>;

TEST(Run, RepeatsExactly) {
    Scenario scenario{.program = "probe",
                      .script = "3 tap 100 200\n5 do work\n6 do toast ok\n8 do hang\n",
                      .options = {"--frames", "12"},
                      .shots = {7, 12}};
    // The second run must give the same log and the same pixels, although workers run beside the
    // frames.
    ScenarioResult first = play(scenario), second = play(scenario);
    EXPECT_EQ(first.code, 0) << first.log;
    EXPECT_EQ(first.log, second.log);
    ASSERT_EQ(first.shots.size(), 2u);
    for (int i : {0, 1}) EXPECT_EQ(first.shots[size_t(i)].pixels, second.shots[size_t(i)].pixels);
    // Three equal lines, not a list of a number and a text.
    EXPECT_EQ(first.lines("task"), Lines(3, "of a worker"));
}

TEST(Run, ShowsEveryEventOnceAndTheScriptedAnswers) {
    // Answers stand before the step that asks, even within one frame, since a box must find its
    // answer waiting when it opens.
    ScenarioResult result = play({.program = "probe",
                                  .script = "2 tap 10 20\n"
                                            "5 drag 0 0 10 0 1\n"
                                            "9 key Return\n"
                                            "11 wheel 0.1\n"
                                            "12 answer 8\n12 do box 3 title text\n"
                                            "13 say 太郎\n13 do ask name old\n"
                                            "15 pick 1\n15 do language\n"
                                            "17 cancel\n17 do box 4 again text\n"
                                            "18 pause 500\n",
                                  .options = {"--frames", "20"}});
    EXPECT_EQ(result.code, 0);
    // The script counts y from the top and the program from the bottom of 854 rows, so 20 becomes
    // 834 and 0 becomes 854. A box gives its result in its own frame, a panel in the next: asked
    // in 13, answered in 14. The cancel in 17 comes out as -1, and the pause begins and ends
    // within 18.
    EXPECT_EQ(result.log,
              "2 finger 0 began 10 834\n2 touch\n3 finger 0 ended 10 834\n3 touch\n"
              "5 finger 0 began 0 854\n5 touch\n6 finger 0 moved 10 854\n6 touch\n"
              "7 finger 0 ended 10 854\n7 touch\n"
              "9 key 35 pressed\n10 key 35 released\n11 wheel 0.1\n"
              "12 box title: text -> 8\n12 result 8\n"
              "14 panel name -> 0 太郎\n14 answer 0 太郎\n"
              "16 panel Language -> 1 \n16 answer 1 \n"
              "17 box again: text -> -1\n17 result -1\n"
              "18 no focus\n18 pause\n18 resume\n18 focus\n20 quit\n");
}

TEST(Run, TextsAndPanelsLookRight) {
    ScenarioResult result =
        play({.program = "probe",
              .script = "2 do ask 名前を入れてください 花子\n2 do toast 保存しました",
              .options = {"--frames", "2", "--size", "240x320"},
              .shots = {1, 2}});
    // Stops the test if a shot is lost, as the next lines index both. The first is taken a frame
    // before the panel opens.
    ASSERT_EQ(result.shots.size(), 2u);
    EXPECT_TRUE(looksLike(result.shots[0], "tests/host/expected/texts.png"));
    EXPECT_TRUE(looksLike(result.shots[1], "tests/host/expected/panel.png"));
}

TEST(Run, EndsWithoutAWorkerThatHangs) {
    ScenarioResult result = play({.program = "probe",
                                  .script = "1 do hang\n1 do stick late\n3 quit",
                                  .options = {"--frames", "9"}});
    EXPECT_EQ(result.code, 0);
    // Only the worker that sticks is reported, not the one that hangs, and leaving it behind still
    // counts as a good end. The quit in frame 3 comes long before the 9 frames are over.
    EXPECT_EQ(result.log, "3 quit\n3 stuck worker 2 is left behind\n");
}

TEST(Run, GoesOnWhenNobodyReadsItsLogAnyMore) {
    const tools::TemporaryFolder data;
    const std::string probe =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "probe";
    const std::string run = '"' + probe + "\" --headless --frames 2 --data " + data.path.string();
    // The command true ends without reading, which breaks the pipe under the probe's output. With
    // pipefail the result is the probe's own failure, if it has one; otherwise the 0 of true would
    // hide it.
    EXPECT_EQ(std::system(("bash -o pipefail -c '" + run + " 2>&1 | true'").c_str()), 0);
}

TEST(Run, FaultsEndWithTheirCode) {
    struct Case {
        std::string script;
        std::vector<std::string> options;
        int code;
        std::string log;
    };
    // Code 3 stands for a fault while the program runs, including an error box that was answered
    // and a box without a valid answer. Code 1 stands for a start that fails: a script or option
    // that cannot be read, or a folder or file that cannot be used, as nothing can be made below
    // /dev/null.
    const Case cases[] = {
        {"1 quit", {}, 0, "1 quit"},
        {"1 do throw", {}, 3, "1 caught in command: std::runtime_error: on purpose"},
        {"1 do box 0 title text", {}, 3, "1 box title: text -> -1"},  // nobody answers
        {"1 answer 1\n1 do box 2 title text", {}, 3, "-> 1"},         // an error box
        {"1 answer 4\n1 do box 0 title text", {}, 3, "-> -1"},        // has no such button
        {"1 resize 0 9", {}, 3, "1 caught in script: std::invalid_argument"},
        {"1 nonsense", {}, 1, ""},
        {"1 pause 1e99", {}, 1, ""},
        {"", {"--nonsense"}, 1, ""},
        {"", {"--data", "/dev/null/data"}, 1, ""},
        {"", {"--assets", "/dev/null"}, 1, ""},
        {"", {"--log", "/dev/null/log"}, 1, ""},
    };
    for (const Case& c : cases) {
        std::vector<std::string> options = {"--frames", "3"};
        options.insert(options.end(), c.options.begin(), c.options.end());
        ScenarioResult result = play({.program = "probe", .script = c.script, .options = options});
        EXPECT_EQ(result.code, c.code) << c.script;
        // An empty c.log is found in any log, so for those rows the code alone decides.
        EXPECT_NE(result.log.find(c.log), std::string::npos) << result.log;
    }
}

}  // namespace
