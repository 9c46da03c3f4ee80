// Pure functions against known values.
#include <gtest/gtest.h>

#include "framework/core/arithmetic.h"
#include "framework/core/base64.h"
#include "framework/core/bit_util.h"
#include "framework/core/bundle.h"
#include "framework/core/config.h"
#include "framework/core/graph.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/java/j_math.h"
#include "framework/core/java/j_random.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/matrix.h"
#include "framework/core/md5.h"
#include "framework/core/orrin_util.h"
#include "framework/core/string_util.h"
#include "framework/core/time_util.h"
#include "framework/core/tovan_math.h"
#include "framework/core/upcalls.h"
#include "tests/test_host.h"

namespace tovan::orrin {
namespace {

using Texts = Array<std::string>;

TEST(Functions, Texts) {
    // Parts are trimmed and empty ones kept by default; the first flag drops the empty ones, and
    // with the later flags false the space before a survives.
    EXPECT_EQ(StringUtil::Split(" a ,,b", ","), (Texts{"a", "", "b"}));
    EXPECT_EQ(StringUtil::Split(" a ,,b,", ",", true), (Texts{"a", "b"}));
    EXPECT_EQ(StringUtil::Split(" a::", "::", false, false, false), (Texts{" a", ""}));
    EXPECT_EQ(StringUtil::Split("", ","), Texts(0));
    // What has been put in isn't searched again, or this would never end.
    EXPECT_EQ(StringUtil::Replace("aaa", "a", "aa"), "aaaaaa");
    // Eight million matches: moving the rest of the text for each of them would take far too long.
    EXPECT_EQ(StringUtil::Replace(std::string(8 << 20, '\r'), "\r", ""), "") << "and soon";
    // With two arguments, <n> stands for part n of a list split at tabs, counted from 0. Spaces
    // belong to the parts.
    EXPECT_EQ(StringUtil::Replace("<1><0>", "x\t y"), " yx");
    EXPECT_EQ(StringUtil::Replace("<0>", ""), "<0>");
    // The <1> that comes in with part 0 must not be replaced by y in turn. <00> is no mark, and
    // <2> has no part, so both stay.
    EXPECT_EQ(StringUtil::Replace("<<0>, <00><2>", "<1>\ty"), "<<1>, <00><2>");
    // The width counts UTF-8 bytes: the sign takes three, which leaves two spaces.
    EXPECT_EQ(StringUtil::FormatString("あ", 5), "  あ");
    EXPECT_EQ(StringUtil::FormatString(-7, 1, '0'), "-7");
    // 90061000 ms are 86400 + 3600 + 60 + 1 seconds. The hour gets two digits only behind a day;
    // parts of a second are cut off, and negative times show as zero.
    EXPECT_EQ(TimeUtil::GetTimeDigital(90061000, true, true), "1d 01:01:01");
    EXPECT_EQ(TimeUtil::GetTimeDigital(3599999, true, true), "0:59:59");
    EXPECT_EQ(TimeUtil::GetTimeDigital(-5, true, true), "0:00:00");
    // Letters are escaped too, a space becomes a plus, and *-._ stay as they are.
    EXPECT_EQ(URLEncoder::Encode("a b*-._あ"), "%61+%62*-._%E3%81%82");
    EXPECT_EQ(URLDecoder::Decode("%61+%62*-._%E3%81%82"), "a b*-._あ");
    EXPECT_THROW(URLDecoder::Decode("%6"), IllegalArgumentException);
    EXPECT_EQ(MD5::GetValue({'a', 'b', 'c'}), "900150983cd24fb0d6963f7d28e17f72");
    // 64 bytes fill one MD5 block, so the padding has to go into a second one.
    EXPECT_EQ(MD5::GetValue(Bytes(64, 'a')), "014842d480b571495a4a0363793f7367");
}

TEST(Functions, TextsFromOutsideBecomeSoundUtf8) {
    // A byte order mark is dropped. Sound UTF-8 is taken as it is, then Shift_JIS is tried; if
    // neither fits, each bad byte becomes one U+FFFD, so the cut-off sign of three bytes gives
    // three.
    const std::pair<Bytes, std::string> cases[] = {
        {{0xEF, 0xBB, 0xBF, 'a'}, "a"},
        {{0xE6, 0x9D, 0x91}, "村"},
        {{0x91, 0xBA}, "村"},            // Shift_JIS
        {{'a', 0xFF, 'b'}, "a\uFFFDb"},  // neither
        {{0xF0, 0x9F, 0x8F}, "\uFFFD\uFFFD\uFFFD"},
        {{}, ""},
    };
    for (const auto& [bytes, text] : cases) EXPECT_EQ(StringUtil::GetString(bytes), text);
}

TEST(Functions, PositionsCountUtf16Units) {
    const std::string text = "a村🏯b";  // the castle takes two units
    EXPECT_EQ(StringEx::Length(text), 5);
    EXPECT_EQ(StringEx::CharAt(text, 1), u'村');
    EXPECT_EQ(StringEx::CharAt(text, 2), 0xD83C);
    EXPECT_EQ(StringEx::CharAt(text, 3), 0xDFEF);
    EXPECT_EQ(StringEx::CharAt(text, 4), u'b');
    EXPECT_EQ(StringEx::SubstringJ(text, 1, 4), "村🏯");
    EXPECT_EQ(StringEx::SubstringJ(text, 0, 3), "a村");  // half a castle is none
    EXPECT_EQ(StringEx::SubstringJ(text, 3), "b");
    EXPECT_EQ(StringEx::SubstringJ(text, 5), "");
    EXPECT_TRUE(StringEx::StartsWith(text, "🏯", 2));
    // A start beyond the end is just no match, whereas CharAt and SubstringJ throw for a bad
    // position.
    EXPECT_FALSE(StringEx::StartsWith(text, "b", 9));
    EXPECT_EQ(StringEx::FromUnits(StringEx::ToUnits(text)), text);
    EXPECT_THROW(StringEx::CharAt(text, 5), IndexOutOfBoundsException);
    EXPECT_THROW(StringEx::SubstringJ(text, 2, 1), IndexOutOfBoundsException);
    EXPECT_THROW(StringEx::SubstringJ(text, 0, 6), IndexOutOfBoundsException);
    EXPECT_THROW(StringEx::SubstringJ(text, -1), IndexOutOfBoundsException);
}

TEST(Functions, NumbersFromText) {
    EXPECT_EQ(JInteger::ParseInt(" +12\n"), 12);
    EXPECT_EQ(JInteger::ParseInt("-2147483648"), INT32_MIN);
    EXPECT_EQ(JInteger::ParseInt("fF", 16), 255);
    EXPECT_EQ(JLong::ParseLong("5000000000"), 5000000000);
    EXPECT_EQ(JFloat::ParseFloat("-1.5"), -1.5f);
    // Space is allowed around the number but not inside it; 2147483648 is one above the largest
    // int.
    for (const char* text : {"", " ", "+", "+-1", "1 2", "2147483648", "0x1", "1.0"}) {
        EXPECT_THROW(JInteger::ParseInt(text), NumberFormatException) << text;
    }
    EXPECT_THROW(JFloat::ParseFloat("nan"), NumberFormatException);
}

TEST(Functions, Numbers) {
    // Halfway from 0 to 10 gives 5, and the weight of 100 bends that to 8. Time before the start
    // gives the first value, and a duration of 0 the last.
    EXPECT_EQ(Graph::Easing(0, 10, 20, 10, 0), 5);
    EXPECT_EQ(Graph::Easing(0, 10, 20, 10, 100), 8);
    EXPECT_EQ(Graph::Easing(10, 0, 20, -1, 0), 10);
    EXPECT_EQ(Graph::Easing(10, 0, 0, 0, 0), 0);
    // The low half must be joined without its sign: extended, the -1 in the next line would wipe
    // out the upper 1 and give -1.
    EXPECT_EQ(BitUtil::Join(int16_t{-1}, int16_t{-1}), -1);
    EXPECT_EQ(BitUtil::Join(1, -1), 0x1FFFFFFFF);
    // -65535 is 0xFFFF0001: the upper half is -1, the lower one 1.
    EXPECT_EQ(BitUtil::Split(-65535), (std::array<int16_t, 2>{-1, 1}));
    // The quotient doesn't fit into an int, which plain C++ leaves undefined; Div must wrap around
    // instead.
    EXPECT_EQ(Div(INT32_MIN, -1), INT32_MIN);
    EXPECT_EQ(Mod(-7, 3), -1);
    EXPECT_THROW(Div(1, 0), ArithmeticException);
    EXPECT_THROW(Mod(int64_t{1}, 0), ArithmeticException);
    // Cuts towards zero, stops at the limits of int and turns NaN into 0; a bare cast is undefined
    // for the last three inputs.
    EXPECT_EQ(TruncInt(-1.9f), -1);
    EXPECT_EQ(TruncInt(3e9f), INT32_MAX);
    EXPECT_EQ(TruncInt(-3e9f), INT32_MIN);
    EXPECT_EQ(TruncInt(std::nanf("")), 0);
    JRandom random(1);
    for (int32_t expected : {1216681718, 1601554128, 2085212535})
        EXPECT_EQ(random.NextInt(), expected);
    random.SetSeed(15687002);
    EXPECT_EQ(random.NextInt(1000), 490);
    // A bound of 0 still yields a number and doesn't throw.
    EXPECT_EQ(random.NextInt(0), 659499745);
}

TEST(Functions, Geometry) {
    EXPECT_DOUBLE_EQ(JMath::Sin(JMath::ToRadians(30)), JMath::Abs(-0.5));
    EXPECT_DOUBLE_EQ(JMath::Sqrt(2) * JMath::Sqrt(2), 2);
    EXPECT_TRUE(TovanMath::CheckHitRect(0, 0, 2, 2, 2, 2, 1, 1));
    // A point on the left edge doesn't count as a hit.
    EXPECT_FALSE(TovanMath::CheckHitPointRect(0, 1, 0, 0, 2, 2));
    // The lines y = x and y = 4 - x meet at (2, 2), beyond the given points, so they are taken as
    // endless. Parallel ones give a value that isn't finite.
    EXPECT_EQ(TovanMath::GetCrossLine(0, 0, 1, 1, 0, 4, 1, 3), (std::array{2.0f, 2.0f}));
    EXPECT_FALSE(std::isfinite(TovanMath::GetCrossLine(0, 0, 1, 0, 0, 1, 1, 1)[0]));
    EXPECT_EQ(TovanMath::GetTriangleArea(0, 0, 4, 0, 0, 3), 6);
    EXPECT_EQ(TovanMath::VecToAngle(1, 0), 90);
    EXPECT_EQ(TovanMath::VecToAngle(-1, 0), 270);
    // Adding 360 to the tiny negative angle would round to 360 itself, but the result has to stay
    // below that.
    EXPECT_EQ(TovanMath::VecToAngle(-1e-20f, 1), 0);
    EXPECT_EQ(TovanMath::GetLineSide(0, 1, 0, 0, 1, 0), 1);
    // For the triangle with sides 3, 4 and 5: the inner radius is (3 + 4 - 5) / 2 = 1, the outer
    // one half the longest side, 2.5, and the escribed one opposite the right angle (3 + 4 + 5) /
    // 2 = 6.
    const TovanMath::Circle inner{1, 1, 1}, around{2, 1.5f, 2.5f}, beyond{6, 6, 6};
    EXPECT_EQ(TovanMath::GetInscribedCircle(0, 0, 4, 0, 0, 3), inner);
    EXPECT_EQ(TovanMath::GetCircumscribedCircle(0, 0, 4, 0, 0, 3), around);
    EXPECT_EQ(TovanMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 0), beyond);
    EXPECT_EQ(TovanMath::GetNormalVector2D(1, 1, 1, 3), (std::array{1.0f, 0.0f}));
    // Two equal points have no direction: the result is zero, not NaN from a division by the
    // length.
    EXPECT_EQ(TovanMath::GetNormalVector2D(1, 1, 1, 1), (std::array{0.0f, 0.0f}));
    EXPECT_EQ(TovanMath::GetNormalVector({0, 0, 0}, {2, 0, 0}, {0, 2, 0}), (Vector3D{0, 0, 1}));
}

TEST(Functions, MatricesApplyTheirStepsInOrder) {
    Matrix m;
    EXPECT_TRUE(m.IsIdentity());
    // Pre steps go before those already there, Post steps after them: (1, 1) becomes (3, 1), then
    // (13, 1), then (26, 2).
    m.PostTranslate(10, 0).PostScale(2, 2, 0, 0).PreScale(3, 1);  // scale by 3, move, scale by 2
    EXPECT_EQ(m.MapPoints(1, 1), (std::array{26.0f, 2.0f}));
    auto [x, y] =
        Matrix::RotateTemporary(90, 5, 5).MapPoints(6, 5);  // clockwise: right becomes down
    EXPECT_NEAR(x, 5, 1e-5);
    EXPECT_NEAR(y, 6, 1e-5);
    EXPECT_THROW(m.PreTranslate(std::nanf(""), 0), IllegalArgumentException);
}

TEST(Functions, Calendar) {
    TestHost host;
    auto fields = [](const JCalendar& calendar) {
        Array<int32_t> values(7);
        // Year, month from 0, day, hour, minute, second and millisecond.
        for (int32_t i = 0; i < 7; ++i)
            values[i] = calendar.Get(Array<int32_t>{1, 2, 5, 11, 12, 13, 14}[i]);
        return values;
    };
    JCalendar calendar = JCalendar::GetInstance(JTimeZone::GetTimeZone("Asia/Tokyo"));
    // This is 15:04:05 UTC on 30 January; nine hours more make it the 31st in Tokyo.
    calendar.SetTimeInMillis(1769785445678);
    EXPECT_EQ(fields(calendar), (Array<int32_t>{2026, 0, 31, 0, 4, 5, 678}));
    // Too large fields carry over: 31 February is 3 March, and hour 25 makes it 1 o'clock on the
    // 4th. Set leaves the milliseconds at 678.
    calendar.Set(2026, 1, 31, 25, 0, 0);  // 31 February, 25 o'clock
    EXPECT_EQ(fields(calendar), (Array<int32_t>{2026, 2, 4, 1, 0, 0, 678}));
    // Before 1970 the count is negative, so splitting it into fields must round down, not towards
    // zero.
    calendar.Set(1969, 11, 31, 23, 59, 59);
    EXPECT_EQ(fields(calendar), (Array<int32_t>{1969, 11, 31, 23, 59, 59, 678}));
    EXPECT_THROW(calendar.Get(3), IllegalArgumentException);
    EXPECT_EQ(JTimeZone::GetUtcOffset("America/St_Johns"), -12600000);
    // A region without a city is no zone and counts as UTC.
    EXPECT_EQ(JTimeZone::GetUtcOffset("Asia"), 0);
}

TEST(Functions, BundleReadsQuotedTokens) {
    // Tokens are read in pairs, parted by spaces, the wide one too, commas or equals signs. The
    // later w wins, and last has no partner, so it is no key.
    util::Bundle bundle("w=240, name \"a \\\"b\\\" \\\\\"\u3000w = 3 last");
    EXPECT_EQ(bundle.GetInt("w"), 3);
    EXPECT_EQ(bundle.GetString("name"), "a \"b\" \\");
    EXPECT_EQ(bundle.GetFloat("h", 1.5f), 1.5f);
    EXPECT_FALSE(bundle.ContainsKey("last"));
    EXPECT_THROW(bundle.GetInt("name"), NumberFormatException);
    EXPECT_THROW(bundle.GetInt("last"), IllegalArgumentException);
}

TEST(Functions, Base64) {
    // These lengths cover every kind of padding: none, two signs and one.
    for (const char* text : {"", "a", "ab", "abc", "abcd"}) {
        std::string coded = Base64::Encode(text);
        EXPECT_EQ(Base64::Decode(coded), Bytes(text, text + strlen(text)));
        EXPECT_EQ(coded.size() % 4, 0u);
    }
    EXPECT_EQ(Base64::Encode("ab\xFF"), "YWL/");
    EXPECT_EQ(Base64::Decode("YW\r\nI="), (Bytes{'a', 'b'}));
    // Line breaks may be skipped, but a space may not; padding must be complete and stand at the
    // end.
    for (const char* text : {"YWI", "Y===", "YW=I", "YWI=YWI=", "YW I", "YWI*"}) {
        EXPECT_THROW(Base64::Decode(text), IllegalArgumentException) << text;
    }
}

TEST(Functions, EngineVersionsCompareNumberByNumber) {
    TestHost host;
    // As text 5.9.4 would come after 5.10; as numbers it is older. The check holds when the engine
    // is at least the version asked for.
    host.host.device.engine = "5.10.0f3";
    for (const char* older : {"5.9.4", "5.10", "5", ""})
        EXPECT_TRUE(OrrinUtil::CheckOrrinVersion(older));
    for (const char* newer : {"5.10.1", "6"}) EXPECT_FALSE(OrrinUtil::CheckOrrinVersion(newer));
}

TEST(Config, AChildKeepsWhatItsParentReserves) {
    struct Game : Config {
        void Apply() override {
            APPLI_TYPE = APPLITYPE_IPHONE;
            PID = 5;
            APPLI_NAME = "Child";
        }
    } game;
    Config::SKIP_OVERRIDE_STATIC_FIELD_NAMES = {"APPLI_NAME"};
    // With true, APPLI_TYPE keeps its value though the list doesn't name it, and APPLI_NAME
    // because it does; PID is taken from the child. Without the flag the list has no effect, so
    // the second call lets the name through.
    Config::Create(game, true);
    EXPECT_EQ(Config::APPLI_TYPE, Config::APPLITYPE_ANDROID);
    EXPECT_EQ(Config::PID, 5);
    EXPECT_EQ(Config::APPLI_NAME, "Vadrin_enL");
    Config::Create(game);
    EXPECT_EQ(Config::APPLI_NAME, "Child");
}

}  // namespace
}  // namespace tovan::orrin
