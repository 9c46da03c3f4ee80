// What a score with a mistake in it says.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "tools/sound/sound.h"

namespace sound {
namespace {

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
        {"order A\nloop yes", "1: unknown part A"},
        {"voice tune koto\npart A 1\ntune | c |", "3: no order of parts, so nothing to play"},
    };
    const std::string name = "score_" + std::to_string(::getpid());
    const std::filesystem::path file = std::filesystem::temp_directory_path() / name;
    for (const auto& c : cases) {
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

}  // namespace
}  // namespace sound
