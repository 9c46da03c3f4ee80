// What a score with a mistake in it says.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "tools/sound/sound.h"

namespace sound {
namespace {

// Each text is a whole score file, and the number in the reason is its line, counted from 1. A
// part that is ordered but never written is told at the order's line; a missing order is told at
// the last line.
TEST(Scores, AMistakeNamesItsLine) {
    const struct {
        const char *text, *reason;
    } cases[] = {
        {"tempo 0", "1: must be more than 0: 0"},
        {"loop ja", "1: yes or no expected: ja"},
        {"voice tune koto laed=1", "1: unknown setting laed"},
        {"fx 0 tone f=100 wide=1", "1: unknown setting wide"},
        {"voice tune koto\npart A 1\nharp | c |", "3: unknown voice harp"},
        {"voice tune koto\npart A 1\ntune =harp", "3: unknown voice harp"},
        {"voice tune koto\npart A 1\ntune | c h |\norder A\n", "3: unknown note h"},
        {"voice tune koto\npart A 1\ntune | { |\norder A\n", "3: unknown note {"},
        {"voice tune koto\npart A 1\ntempo | 0 |\norder A\n", "3: must be more than 0: 0"},
        {"order A\nloop yes", "1: unknown part A"},
        {"voice tune koto\npart A 1\ntune | c |", "3: no order of parts, so nothing to play"},
    };
    // Messages carry the file's name without its folder, so the name is kept apart for the
    // comparison.
    const std::string name = "score_" + std::to_string(::getpid());
    const std::filesystem::path file = std::filesystem::temp_directory_path() / name;
    for (const auto& c : cases) {
        // The stream is a temporary: it empties the file of the case before and is closed at the
        // end of this statement, so readScore finds the text complete.
        std::ofstream(file) << c.text;
        try {
            readScore(file);
            ADD_FAILURE() << c.text;
        } catch (const std::runtime_error& mistake) {
            EXPECT_EQ(mistake.what(), name + ":" + c.reason);
        }
    }
    std::filesystem::remove(file);
}

// Part A has two notes of 2 s each at tempo 60. Part B has bars of three beats, and its one
// written bar of tune sounds in both: the first lasts 3 x 0.5 = 1.5 s, the second 2 x 0.5 + 2 = 3
// s because its last beat is at 30. So B runs from 4 to 8.5, and the second A is back at tempo 60
// and ends at 12.5.
TEST(Scores, APartHasItsOwnMetreAndTempo) {
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("score_" + std::to_string(::getpid()));
    std::ofstream(file) << "tempo 60\nvoice tune koto\n"
                           "part A 1\ntune | c d |\n"
                           "part B 2 beats=3\ntempo | 120 | - - 30 |\ntune | e |\n"
                           "order A B A\n";
    const Score score = readScore(file);
    std::filesystem::remove(file);
    std::vector<double> times;
    for (const Note& note : score.voices[0].notes) times.push_back(score.time(note.beat));
    EXPECT_EQ(times, (std::vector<double>{0, 2, 4, 5.5, 8.5, 10.5}));
    EXPECT_EQ(score.seconds(), 12.5);
}

}  // namespace
}  // namespace sound
