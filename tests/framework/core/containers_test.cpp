// Containers and references: every wrong access throws, in every build.
#include <gtest/gtest.h>

#include "framework/core/array_util.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"

namespace tovan::orrin {
namespace {

// A default-made array is null, and so is its copy; one of length 0 is a real array. Reading the
// length or an element of null throws, yet a range-for over it must simply run no rounds.
TEST(Array, NoneIsNotEmpty) {
    Array<int32_t> none, empty(0), copy = none;
    EXPECT_TRUE(copy == nullptr);
    EXPECT_FALSE(empty == nullptr);
    EXPECT_FALSE(none == empty);
    EXPECT_THROW(none.Length(), NullReferenceException);
    EXPECT_THROW(none[0], NullReferenceException);
    EXPECT_THROW(empty[0], IndexOutOfBoundsException);
    EXPECT_THROW(Array<int32_t>(-1), IllegalArgumentException);
    for (int32_t element : none) ADD_FAILURE() << element;
}

TEST(Array, IsCopiedByValue) {
    Array<std::string> a{"x", "y"}, b = a;
    b[1] = "z";
    EXPECT_EQ(a[1], "y");
    EXPECT_THROW(a[2], IndexOutOfBoundsException);
    EXPECT_THROW(a[-1], IndexOutOfBoundsException);
    // Moving hands over the elements and leaves the source null, not empty.
    Array<std::string> c = std::move(a);
    EXPECT_TRUE(a == nullptr);
    EXPECT_EQ(c.Length(), 2);
}

TEST(Array, NestedOnesAreMadeInOneCall) {
    auto grid = JTool::MakeArray<int32_t>(2, 3);
    grid[1][2] = 7;
    EXPECT_EQ(grid, (Array<Array<int32_t>>{{0, 0, 0}, {0, 0, 7}}));
    EXPECT_THROW(ArrayUtil::MakeArray<int32_t>(2, -3), IllegalArgumentException);
}

TEST(Vector, ChecksEveryIndex) {
    Vector<int32_t> list;
    EXPECT_THROW(list.FirstElement(), IndexOutOfBoundsException);
    EXPECT_THROW(list.LastElement(), IndexOutOfBoundsException);
    list = {5, 6, 5};
    // Position 3 equals the size, so this appends and gives {5, 6, 5, 4}. With four elements,
    // position 5 would leave a gap and throws.
    list.InsertElementAt(4, 3);
    EXPECT_THROW(list.InsertElementAt(4, 5), IndexOutOfBoundsException);
    EXPECT_THROW(list.ElementAt(4), IndexOutOfBoundsException);
    EXPECT_THROW(list.SetElementAt(0, -1), IndexOutOfBoundsException);
    EXPECT_THROW(list.RemoveElementAt(4), IndexOutOfBoundsException);
    EXPECT_FALSE(list.RemoveElement(9));
    EXPECT_TRUE(list.RemoveElement(list.ElementAt(2)));  // the first equal one, not the third
    EXPECT_EQ(list, (Vector<int32_t>{6, 5, 4}));
}

TEST(Ref, ThrowsInsteadOfCrashingAndIsEqualByIdentity) {
    struct Base {
        virtual ~Base() = default;
        int32_t number = 1;
    };
    struct Derived : Base {};
    Ref<Base> none, one = MakeRef<Derived>(), other = MakeRef<Derived>();
    Ptr<Base> nobody, looking = one;
    EXPECT_THROW(none->number = 2, NullReferenceException);
    EXPECT_THROW(nobody->number = 2, NullReferenceException);
    EXPECT_EQ(looking->number, 1);
    EXPECT_FALSE(one == other);
    Vector<Ref<Base>> list{other, one};
    // Both objects hold the number 1, so a search by value would stop at index 0; identity finds
    // index 1.
    EXPECT_EQ(list.IndexOf(looking), 1);
    EXPECT_TRUE(one.As<Derived>() == one);
    // A cast to a type that the object doesn't have gives null and doesn't throw.
    EXPECT_TRUE(MakeRef<Base>().As<Derived>() == nullptr);
}

TEST(ArrayUtil, SortsStablyWithinARange) {
    Vector<std::string> list{"d1", "c1", "c2", "a1", "b1"};
    // Compares the letter alone, so c1 and c2 tie and only a stable sort is sure to keep their
    // order.
    auto byLetter = [](const std::string& a, const std::string& b) { return a[0] - b[0]; };
    // The arguments are start and count: indices 1 to 3 are sorted, while d1 and b1 stay. Below,
    // start 3 with count 3 would need six elements, and there are five.
    ArrayUtil::Sort(list, 1, 3, byLetter);
    EXPECT_EQ(list, (Vector<std::string>{"d1", "a1", "c1", "c2", "b1"}));
    EXPECT_THROW(ArrayUtil::Sort(list, 3, 3, byLetter), IndexOutOfBoundsException);
}

TEST(JSystem, ArraycopyMayOverlapAndChecksFirst) {
    Array<int32_t> a{1, 2, 3, 4, 5};
    // Copying upwards one by one would read what it has just written and spread the first 1 over
    // the whole array. The next call overlaps the other way, so both directions are covered.
    JSystem::Arraycopy(a, 0, a, 1, 4);
    EXPECT_EQ(a, (Array<int32_t>{1, 1, 2, 3, 4}));
    JSystem::Arraycopy(a, 2, a, 0, 3);
    EXPECT_EQ(a, (Array<int32_t>{2, 3, 4, 3, 4}));
    EXPECT_THROW(JSystem::Arraycopy(a, 0, a, 2, 4), IndexOutOfBoundsException);
    EXPECT_THROW(JSystem::Arraycopy(a, 0, a, 0, -1), IndexOutOfBoundsException);
    // Null throws even when there is nothing to copy.
    Array<int32_t> none;
    EXPECT_THROW(JSystem::Arraycopy(none, 0, a, 0, 0), NullReferenceException);
}

}  // namespace
}  // namespace tovan::orrin
