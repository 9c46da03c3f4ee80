// Places, lists and numbers; the calendar.
#include "game/state/toolbox.h"

#include <gtest/gtest.h>

#include "game/state/calendar.h"
#include "game/state/game_constants.h"

namespace vadrin {
namespace {

TEST(Toolbox, Places) {
    EXPECT_EQ(Toolbox::TransformTopView(31, 0), (Place{31, -15}));
    // The way back does not restore the 31: its half was cut to 15 on the way there, and twice 15
    // is 30.
    EXPECT_EQ(Toolbox::TransormIsometricView(31, -15), (Place{30, 0}));
    // Lines that rise or fall one unit for every two across meet halfway between the points, at
    // 30, and 15 above or below them.
    EXPECT_EQ(Toolbox::GetCrossPoint(0, 0, 60, 0), (std::array<Place, 2>{{{30, 15}, {30, -15}}}));
    // One quarter turn makes (x, y) into (-y, x).
    EXPECT_EQ(Toolbox::RotatePoint(3, 5, 1), (Place{-5, 3}));
    EXPECT_EQ(Toolbox::RotateCellPoint(10, 4, 0), (Place{10, 4}));
    // Three parts with gaps of 4 between them: 100 less 8 leaves 92, or 30 for each part. The part
    // with index 2 begins at 2 * 34 = 68 and ends at 98; the rest of the division stays unused.
    EXPECT_EQ(Toolbox::GetEvenlyDivisionArea(0, 100, 4, 2, 3), (Place{68, 98}));
    // The result encloses both boxes: 0 to 15 across and -5 to 10 down, given as place and size.
    EXPECT_EQ(Toolbox::CompositeRect(0, 0, 10, 10, 5, -5, 10, 10), (Toolbox::Box{0, -5, 15, 15}));
    EXPECT_EQ(Toolbox::CompositeRect(std::nullopt, Toolbox::Box{1, 2, 3, 4}),
              (Toolbox::Box{1, 2, 3, 4}));

    const Place square[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
    EXPECT_TRUE(Toolbox::CheckPointInPolygon(5, 5, square));
    EXPECT_FALSE(Toolbox::CheckPointInPolygon(15, 5, square));
    EXPECT_FALSE(Toolbox::CheckPointInPolygon(5, -1, square));
    EXPECT_FALSE(Toolbox::CheckPointInPolygon(5, 5, {}));
}

TEST(Toolbox, Lists) {
    const Ints list{3, -9, 3, 8};
    EXPECT_EQ(Toolbox::GetMinIndex(list), 1);
    EXPECT_EQ(Toolbox::GetMaxAbsIndex(list), 1);
    // Both threes are equally near to zero, and the first one wins.
    EXPECT_EQ(Toolbox::GetMinAbsIndex(list), 0);
    // An empty list has no index, which is told by -1, but asking it for a value throws.
    EXPECT_EQ(Toolbox::GetMaxIndex({}), -1);
    EXPECT_THROW(Toolbox::GetMaxValue({}), IndexOutOfBoundsException);
    EXPECT_EQ(Toolbox::Avg({1, 2}), 1);
    // The last argument is the answer when nothing is found, as the 7 below shows, but an empty
    // list gives -1 in spite of it.
    EXPECT_EQ(Toolbox::Search(Ints(), 3, 7), -1);
    EXPECT_EQ(Toolbox::Search(list, 3, 7), 0);
    EXPECT_EQ(Toolbox::Search(list, 4, 7), 7);
    // The first number of an entry is its key and stays part of the result. The 5 in the next
    // check is no key and finds nothing.
    EXPECT_EQ(Toolbox::SearchScript({{2, 5}, {7, 16}}, 7)->Length(), 2);
    EXPECT_FALSE(Toolbox::SearchScript({{2, 5}}, 5));
    Ints sorted = list;
    Toolbox::Sort(sorted, false);
    EXPECT_EQ(sorted, (Ints{8, 3, 3, -9}));

    const Bytes flags = Toolbox::BooleanToByteArray({true, false, true});
    EXPECT_EQ(Toolbox::SbyteArrayToBoolean(flags), (Array<bool>{true, false, true}));
    // Asked for more flags than there are bytes, it fills up with false.
    EXPECT_EQ(Toolbox::SbyteArrayToBoolean(flags, 5),
              (Array<bool>{true, false, true, false, false}));
    EXPECT_EQ(Toolbox::SbyteArrayToInt(Toolbox::IntToByteArray({7, -1}), 1), Ints{7});
    // Four bytes make one number; the fifth begins another that is cut off.
    EXPECT_THROW(Toolbox::SbyteArrayToInt({0, 0, 1, 0, 7}), EOFException);
}

TEST(Toolbox, NumbersAndChance) {
    EXPECT_EQ(Toolbox::Clamp(5, 9, 1), 9) << "the lower limit wins";
    EXPECT_EQ(Toolbox::RoundFloat(-2.5f), -3);
    EXPECT_EQ(Toolbox::RoundFloat(2.49f), 2);
    // 10 times the sine of 30 degrees is 5; at 210 degrees the sign turns.
    EXPECT_EQ(Toolbox::RotaryMotion(30, 10), 5);
    EXPECT_EQ(Toolbox::RotaryMotion(210, 10), -5);
    for (const auto& [value, text] :
         {std::pair{0, "0"}, {999, "999"}, {-1234, "-1,234"}, {1234567, "1,234,567"}}) {
        EXPECT_EQ(Toolbox::CommaSeparate(value), text);
    }
    EXPECT_EQ(Toolbox::RandomChoice({0, 0}), -1);
    EXPECT_EQ(Toolbox::RandomChoice(nullptr), -1);
    // Only index 1 has a weight, so chance has no say, and twenty draws must all agree.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(Toolbox::RandomChoice({0, 5, 0}), 1);
}

TEST(Calendar, TimeOfDay) {
    using C = GameConstants;
    // Each step of the first argument is 21600 seconds, a quarter of a day. The last second of a
    // day adds at most 21599, so the result stays below 86400; with 4 it begins again at 0.
    EXPECT_EQ(Calendar::GetTime(3, 86399), 64800 + 21599);
    EXPECT_EQ(Calendar::GetTime(4, 0), 0);
    // The entries pair the last second of a zone with the first of the next. The limits are 5, 9,
    // 17 and 20 o'clock, and the hours from 5 to 9 count as evening, too.
    for (const auto& [time, zone] : {std::pair{17999, C::TIMEZONE_NIGHT},
                                     {18000, C::TIMEZONE_EVENING},
                                     {32399, C::TIMEZONE_EVENING},
                                     {32400, C::TIMEZONE_MORNING},
                                     {61199, C::TIMEZONE_MORNING},
                                     {61200, C::TIMEZONE_EVENING},
                                     {71999, C::TIMEZONE_EVENING},
                                     {72000, C::TIMEZONE_NIGHT}}) {
        EXPECT_EQ(Calendar::GetTimezone(time), zone) << time;
    }
    for (const auto& [time, lit] :
         {std::pair{21599, true}, {21600, false}, {68399, false}, {68400, true}}) {
        EXPECT_EQ(Calendar::CheckLamp(time), lit) << time;
    }
    // From 22 to 5 runs over midnight. The end is not included, and equal limits make an empty
    // span.
    EXPECT_TRUE(Calendar::CheckTimeZone(23, 22, 5));
    EXPECT_TRUE(Calendar::CheckTimeZone(3, 22, 5));
    EXPECT_FALSE(Calendar::CheckTimeZone(5, 22, 5));
    EXPECT_FALSE(Calendar::CheckTimeZone(5, 5, 5));
    // Seasons begin with months 2, 5, 8 and 11, so season 3 runs over the turn of the year: month
    // 11 is its first, 0 its second and 1 its third.
    const Ints seasons{3, 3, 0, 0, 0, 1, 1, 1, 2, 2, 2, 3},
        places{1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0};
    for (int month = 0; month < 12; ++month) {
        EXPECT_EQ(Calendar::GetSeason(month), seasons[month]);
        EXPECT_EQ(Calendar::GetSeasonMonth(month), places[month]);
    }
    // The first moment of a year must come after the last one of the year before; a result that
    // overflowed would break this order.
    EXPECT_GT(Calendar::DateToTime(200, 0, 0, 0), Calendar::DateToTime(199, 11, 3, 86399));
}

}  // namespace
}  // namespace vadrin
