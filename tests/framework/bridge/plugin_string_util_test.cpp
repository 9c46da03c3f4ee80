/*
 * Checks that list texts of the plugin are read leniently, without running past the end, and come
 * back unchanged after writing. Show puts each entry in brackets, so that a missing one, [none],
 * differs from an empty one, [].
 */
#include <gtest/gtest.h>

#include "framework/bridge/tovan_plugin.h"

namespace tovan::orrin::native {

namespace {

using Plugin = TovanPlugin::StringUtil;

std::string Show(const std::vector<TovanPlugin::Text>& texts) {
    std::string shown;
    for (const TovanPlugin::Text& text : texts) shown += "[" + text.value_or("none") + "]";
    return shown;
}

}  // namespace

TEST(PluginStringUtil, ReadsLists) {
    struct Case {
        const char* source;
        const char* expected;
    };
    // Nothing between two commas is a missing entry. A backslash keeps the next character as text,
    // so y\,z stays one entry.
    for (const Case& c : {Case{R"("x","y\,z",,"")", "[x][y,z][none][]"}, Case{"", "[none]"},
                          Case{R"("a\\b\&c\@d")", R"([a\b&c@d])"}, Case{"\"a\",", "[a][none]"},
                          // Cut off or without quotes: nothing is read beyond the end
                          Case{"\"", "[]"}, Case{R"("a\)", "[a]"}}) {
        EXPECT_EQ(Show(Plugin::GetStrArray(c.source)), c.expected) << c.source;
    }
}

TEST(PluginStringUtil, ReadsWhatItWrites) {
    std::vector<TovanPlugin::Text> texts{"a,b", "&@\\", "", "\"q\"", "日本"};
    EXPECT_EQ(Plugin::GetStrArray(Plugin::GetString(texts)), texts);
    std::vector<std::vector<TovanPlugin::Text>> lists{{"a", "b"}, {"c"}};
    EXPECT_EQ(Plugin::GetString(lists), R"("a"&"b","c")");
    // The @ splits outermost: a, b and c fall into the first part, d into the second.
    EXPECT_EQ(Plugin::GetStrArray3("\"a\",\"b\"&\"c\"@\"d\"").size(), 2u);
}

}  // namespace tovan::orrin::native
