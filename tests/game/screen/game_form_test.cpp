// The village screen in the running game: time, waiting things, the way into a war, the camera.
#include <gtest/gtest.h>

#include "framework/storage/record_store.h"
#include "game/menus/sub_form.h"
#include "game/screen/script_lines.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

// ---- Input scripts

TEST(ScriptLines, MoneyDumpAndRefusals) {
    const PlayedVillage v;
    RunScriptLine("money -12");
    RunScriptLine("dump");
    EXPECT_NE(TestScreen().log().find("dump date 1/4/1 money -12 villagers"), std::string::npos);
    for (const char* line : {"money", "money 1x", "new", "dance"})
        EXPECT_THROW(RunScriptLine(line), IllegalArgumentException) << line;
}

}  // namespace
}  // namespace vadrin
