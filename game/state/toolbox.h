// Small operations that every screen needs: isometric coordinates, lists of numbers, random choices. The random
// generator is the only state. Divisions truncate.
#pragma once
#include <algorithm>
#include <array>
#include <optional>
#include <span>
#include <string>
#include <type_traits>

#include "framework/core/arithmetic.h"
#include "framework/core/bit_util.h"
#include "framework/core/java/j_random.h"
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::main {

class Toolbox {
public:
    using Box = vadrin::Box;
    using CircleF = std::array<float, 3>;  // centre x, centre y, radius

    // ---- Places. A cell's step is 30 pixels across and 15 down; in the view from above the two axes of the
    // map are square to each other. Going there and back may lose a pixel.

    static constexpr int GetIsometricX(int xi, int yi, int stepX = 30) { return stepX * (xi - yi); }
    static constexpr int GetIsometricY(int xi, int yi, int stepY = 15) { return stepY * (xi + yi); }
    static constexpr Place GetIsometric(int xi, int yi, int stepX = 30, int stepY = 15) {
        return {GetIsometricX(xi, yi, stepX), GetIsometricY(xi, yi, stepY)};
    }
    static constexpr int TransformTopViewX(int isoX, int isoY) { return isoX + isoY * 2; }
    static constexpr int TransformTopViewY(int isoX, int isoY) { return isoY - isoX / 2; }
    static constexpr Place TransformTopView(int isoX, int isoY) {
        return {TransformTopViewX(isoX, isoY), TransformTopViewY(isoX, isoY)};
    }
    static constexpr int TransormIsometricViewX(int topX, int topY) { return topX / 2 - topY; }
    static constexpr int TransormIsometricViewY(int topX, int topY) {
        return (topY + topX / 2) / 2;
    }
    static constexpr Place TransormIsometricView(int topX, int topY) {
        return {TransormIsometricViewX(topX, topY), TransormIsometricViewY(topX, topY)};
    }
    /// The corner of a way along the axes from point 1 to point 2; `side`: which of the two.
    static Place GetCrossPoint(int x1, int y1, int x2, int y2, bool side);
    static std::array<Place, 2> GetCrossPoint(int x1, int y1, int x2, int y2) {
        return {GetCrossPoint(x1, y1, x2, y2, true), GetCrossPoint(x1, y1, x2, y2, false)};
    }
    /// Turned by so many quarters; any number outside of 0 to 3 leaves the point as it is.
    template <class T>
    static constexpr std::array<T, 2> RotatePoint(T x, T y, int dir) {
        switch (dir) {
            case 1: return {-y, x};
            case 2: return {-x, -y};
            case 3: return {y, -x};
            default: return {x, y};
        }
    }
    static Place RotateCellPoint(int x, int y, int dir);  // within its cell
    static bool CheckPointInPolygon(int x, int y, std::span<const Place> points);
    /// {start, end} of one of `max` equal parts with gaps between them.
    static Place GetEvenlyDivisionArea(int left, int right, int padding, int index, int max);
    /// The smallest box around both.
    static Box CompositeRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);
    static std::optional<Box> CompositeRect(const std::optional<Box>& a,
                                            const std::optional<Box>& b);
    static constexpr Box GetImageRect() { return {0, 0, 32, 32}; }  // the same for every picture
    static CircleF GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static CircleF GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx,
                                          float cy);
    static CircleF GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                     int side);
    static int RotaryMotion(int angle, int scale);  // the sine, rounded

    // ---- Lists. The first of equals wins; -1 where there is none.

    static int GetMinIndex(std::span<const int> list) { return BestIndex(list, std::less(), Same); }
    static int GetMaxIndex(std::span<const int> list) {
        return BestIndex(list, std::greater(), Same);
    }
    static int GetMinAbsIndex(std::span<const int> list) {
        return BestIndex(list, std::less(), Abs);
    }
    static int GetMaxAbsIndex(std::span<const int> list) {
        return BestIndex(list, std::greater(), Abs);
    }
    // These throw for an empty list.
    static int GetMinValue(std::span<const int> list) { return At(list, GetMinIndex(list)); }
    static int GetMaxValue(std::span<const int> list) { return At(list, GetMaxIndex(list)); }
    static int GetMinAbsValue(std::span<const int> list) { return At(list, GetMinAbsIndex(list)); }
    static int GetMaxAbsValue(std::span<const int> list) { return At(list, GetMaxAbsIndex(list)); }

    template <class T>
    static T Sum(const Array<T>& list) {
        T sum = 0;
        for (T value : list) sum += value;
        return sum;
    }
    static int Avg(const Ints& list) { return list.size() == 0 ? 0 : Sum(list) / list.Length(); }
    /// The first equal entry, else `none`; a list that is none itself always gives -1.
    template <class T>
    static int Search(const Array<T>& list, const std::type_identity_t<T>& key, int none = -1) {
        if (list.IsNone()) return -1;
        const T* found = std::find(list.begin(), list.end(), key);
        return found == list.end() ? none : static_cast<int>(found - list.begin());
    }
    static Ptr<const Ints> SearchScript(const Ints2& script, int scrId);  // its first such line

    static Ints ExpandArray(const Ints& list, int newLength);
    template <class T>
    static Array<T> ArrayCopy(const Array<T>& list) {
        return list;
    }
    template <class List>
    static void ArrayChange(List& list, int index1, int index2) {
        if constexpr (requires { list.ElementAt(0); }) {
            std::swap(list.ElementAt(index1), list.ElementAt(index2));
        } else {
            std::swap(list[index1], list[index2]);
        }
    }
    template <class T, class Value>
    static void ArrayInit(Array<T>& list, Value value) {
        for (T& entry : list) {
            if constexpr (std::is_arithmetic_v<T>) {
                entry = value;
            } else {
                ArrayInit(entry, value);
            }
        }
    }
    static Ints IntegerVectorToIntAry(const Vector<int>& list) {
        return {list.begin(), list.end()};
    }
    static Array<Ptr<MapChip>> MapChipVectorToArray(const Vector<Ptr<MapChip>>& list) {
        return {list.begin(), list.end()};
    }
    static void Sort(Ints& list, bool order = true);  // false: the largest first
    static void BubbleSort(Ints& list) { Sort(list, false); }

    // Lists in a save: a count and the entries. Reading to a size leaves out what is more and fills up with
    // false or 0.
    static Bytes BooleanToByteArray(const Array<bool>& bools);
    static Bytes IntToByteArray(const Ints& ints);
    static Array<bool> SbyteArrayToBoolean(const Bytes& src, int size = -1);
    static Ints SbyteArrayToInt(const Bytes& src, int size = -1);

    // ---- Numbers and texts

    /// The lower limit wins when they cross.
    template <class T>
    static constexpr T Clamp(T val, std::type_identity_t<T> min, std::type_identity_t<T> max) {
        return std::max(std::min(val, max), min);
    }
    template <class T>
    static constexpr T ClampMin(T val, std::type_identity_t<T> min) {
        return std::max(val, min);
    }
    template <class T>
    static constexpr T ClampMax(T val, std::type_identity_t<T> max) {
        return std::min(val, max);
    }
    static constexpr int Max(int v1, int v2) { return std::max(v1, v2); }
    static constexpr int Min(int v1, int v2) { return std::min(v1, v2); }
    static int RoundFloat(float value) {  // halves away from 0
        return value < 0 ? -TruncInt(0.5f - value) : TruncInt(value + 0.5f);
    }
    /// There and back again within `length` frames.
    static int Easing2(int v0, int v1, int length, int frame, int edging);
    static constexpr int FrameToMilliSecond(int frame) { return frame * 1000 / 20; }
    static std::string CommaSeparate(int64_t value);  // 1,234,567
    static std::string Format(int v, int len, char pad);
    static constexpr int64_t IntsToLong(int hi, int lo) { return BitUtil::Join(hi, lo); }

    // ---- Random numbers. The whole game shares one generator, so one call more or less changes how a game goes.

    static void Randomize(int64_t seed) { random_.SetSeed(seed); }
    /// An index by its weight; -1 when all of them are 0.
    static int RandomChoice(const Ints& ratio) { return RandomChoice(ratio, Sum(ratio)); }
    static int RandomChoice(std::span<const int> ratio);
    static int RandomChoice(std::span<const int> ratio, int ratioTotal);

protected:
    static inline JRandom random_{0};  // seeded when the game starts

private:
    static int Same(int value) { return value; }
    static int Abs(int value) { return value < 0 ? -value : value; }
    template <class Better>
    static int BestIndex(std::span<const int> list, Better better, int (*measure)(int)) {
        int best = -1;
        for (int i = 0; i < static_cast<int>(list.size()); ++i) {
            if (best < 0 || better(measure(list[i]), measure(list[best]))) best = i;
        }
        return best;
    }
    static int At(std::span<const int> list, int index) {
        if (index < 0) ThrowIndex(index, 0);
        return list[static_cast<size_t>(index)];
    }
};

}  // namespace vadrin::main
