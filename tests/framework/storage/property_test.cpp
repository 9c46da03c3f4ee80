// Saves of older and newer programs, and damaged ones.
#include "framework/storage/property.h"

#include <gtest/gtest.h>

namespace tovan::orrin {
namespace {

using io::Property;
using Ints = Array<int32_t>;
using Records = Array<Ref<Property>>;

// The four other groups are null, so loading such a record can affect the ints alone.
Property WithInts(Ints ints) {
    return Property(nullptr, std::move(ints), nullptr, nullptr, nullptr);
}

TEST(Property, OldSavesKeepNewDefaultsAndNewSavesDoNoHarm) {
    Property record = WithInts({1, 2, 3});
    // Fewer values than the defaults: those stored win by position, and the rest keep their
    // defaults.
    record.Load(WithInts({9}).ToByteArray());
    EXPECT_EQ(record.ints, (Ints{9, 2, 3}));
    // More values than the defaults: the record keeps its own length and the fourth is dropped.
    record.Load(WithInts({9, 8, 7, 6}).ToByteArray());
    EXPECT_EQ(record.ints, (Ints{9, 8, 7}));
    // A stored null array counts as "nothing saved" and leaves the values alone.
    record.Load(WithInts(nullptr).ToByteArray());
    EXPECT_EQ(record.ints, (Ints{9, 8, 7}));
    // Without an array of its own there is no length to keep, so the stored one is taken whole.
    Property bare;
    bare.Load(record.ToByteArray());
    EXPECT_EQ(bare.ints, (Ints{9, 8, 7}));
}

TEST(Property, NestedRecordsFollowTheSameRule) {
    Records defaults{MakeRef<Property>(WithInts({1, 2})), nullptr, MakeRef<Property>()};
    Property record(defaults, nullptr, nullptr, {"a", "b"}, nullptr), copy = record;
    // Each place meets another case: record on record merges, record on null is taken over, and
    // null on a record replaces it.
    Records stored{MakeRef<Property>(WithInts({5})), MakeRef<Property>(WithInts({6})), nullptr};
    record.Load(Property(stored, nullptr, nullptr, {std::nullopt}, nullptr).ToByteArray());
    EXPECT_EQ(record.pros[0]->ints, (Ints{5, 2}));
    EXPECT_EQ(record.pros[1]->ints, (Ints{6}));
    EXPECT_TRUE(record.pros[2] == nullptr);
    // A null element overwrites "a", although a null array would have changed nothing; "b" lies
    // beyond the stored length and stays.
    EXPECT_EQ(record.strs, (Array<std::optional<std::string>>{std::nullopt, "b"}));
    EXPECT_EQ(copy.pros[0]->ints, (Ints{1, 2}));  // copies share nothing
    EXPECT_EQ(defaults[0]->ints, (Ints{1, 2}));
}

TEST(Property, DamagedBytesChangeNothing) {
    const Bytes good = Property(nullptr, {9, 8}, {7}, {"x"}, {Bytes{1}}).ToByteArray();
    // Returns the message of the failed load and checks on the way that the record still has its
    // old values.
    auto fault = [](Bytes bytes) {
        Property record = WithInts({1, 2, 3});
        try {
            record.Load(bytes);
            return std::string("no exception");
        } catch (const IOException& error) {
            EXPECT_EQ(record.ints, (Ints{1, 2, 3}));
            return error.Message();
        }
    };
    Bytes longer = good, newer = good, negative = good;
    longer.push_back(0);
    newer[0] = 2;
    // Byte 0 is the version and the next four belong to the null records, so this sets the sign
    // bit in the count of the ints.
    negative[5] = 0x80;
    EXPECT_EQ(fault({}), "request[1] read[0]");
    EXPECT_EQ(fault(longer), "1 bytes left over");
    EXPECT_EQ(fault(newer), "version 2");
    EXPECT_EQ(fault(negative).substr(0, 5), "ints:");

    // Eight wrappings around the innermost record make nine levels, which is one too many. Taking
    // off the outermost leaves eight, and those must load without an exception.
    Ref<Property> deep = MakeRef<Property>();
    for (int32_t i = 0; i < 8; ++i) {
        deep = MakeRef<Property>(Records{deep}, nullptr, nullptr, nullptr, nullptr);
    }
    EXPECT_TRUE(fault(deep->ToByteArray()).ends_with("nested too deeply"));
    Property().Load(deep->pros[0]->ToByteArray());
}

}  // namespace
}  // namespace tovan::orrin
