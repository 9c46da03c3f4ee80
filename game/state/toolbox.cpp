/*
 * Works out points and areas on the isometric map, turns number lists into bytes and back, and
 * makes weighted random picks. The overloads build on each other: boxes that may be absent end in
 * the plain box union, and a choice without a total adds up its weights first. Both kinds of saved
 * list go through one pair of templates, so writer and reader must keep the same layout. Circles
 * are handed on to TovanMath. Only the random choice touches shared state, where every draw moves
 * the generator on.
 */
#include "game/state/toolbox.h"

#include <numeric>

#include "framework/core/fast_math.h"
#include "framework/core/graph.h"
#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/core/tovan_math.h"

namespace vadrin::main {

// Both points are taken into the top view, where the axes are square. The corner then joins the
// halved top x of one point with the top y of the other, and the last line converts it back. From
// (0, 0) to (60, 0), `side` true gives a = 30, b = 0 and so (30, 15); false gives (30, -15).
Place Toolbox::GetCrossPoint(int x1, int y1, int x2, int y2, bool side) {
    const int a = side ? (x2 + 2 * y2) / 2 : (x1 + 2 * y1) / 2;
    const int b = side ? y1 - x1 / 2 : y2 - x2 / 2;
    return {a - b, (a + b) / 2};
}

// The cell is stretched to a square, turned, moved back into itself and squeezed again.
Place Toolbox::RotateCellPoint(int x, int y, int dir) {
    // 2.107 makes the 28 rows of a cell 58.996 high, about as much as its width of 59. A turn
    // leaves negative coordinates, which one side length brings back. (10, 5) with dir 1 becomes
    // (-10.5, 10), then (48.5, 10), and ends as (48, 5).
    auto [u, v] = RotatePoint(static_cast<float>(x), static_cast<float>(y) * 2.107f, dir);
    if (u < 0) u += 59.0f;
    if (v < 0) v += 58.996f;
    v *= 0.474f;
    return {TruncInt(u + 0.5f), TruncInt(v + 0.5f)};
}

// How often the polygon winds around the point, counted at its edges that cross the line through it.
bool Toolbox::CheckPointInPolygon(int x, int y, std::span<const Place> points) {
    if (points.empty()) return false;
    int winding = 0;
    Place p = points[0];
    // The index runs up to size() and wraps round, so the edge from the last point to the first is
    // counted too.
    for (size_t k = 1; k <= points.size(); ++k) {
        const Place q = points[k % points.size()];
        const bool above = p[1] >= y, right = p[0] >= x;
        // An end exactly at y counts as above for both edges that meet there, so a corner is not
        // counted twice. It also keeps the divisor below from being 0.
        if ((q[1] >= y) != above) {
            const bool crosses = (q[0] >= x) != right;
            const bool hit =
                crosses ? p[0] + (y - p[1]) * (q[0] - p[0]) / (q[1] - p[1]) >= x : right;
            if (hit) winding += above ? -1 : 1;
        }
        p = q;
    }
    return winding != 0;
}

Place Toolbox::GetEvenlyDivisionArea(int left, int right, int padding, int index, int max) {
    if (max == 1) return {left, right};
    // What the division leaves over stays free at the right: 0 to 100 in 3 parts with gaps of 4
    // gives a width of 30, and the last part ends at 98.
    const int width = Div(right - left - padding * (max - 1), max);
    const int start = left + index * (padding + width);
    return {start, start + width};
}

Toolbox::Box Toolbox::CompositeRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2,
                                    int h2) {
    const int left = std::min(x1, x2), top = std::min(y1, y2);
    return {left, top, std::max(x1 + w1, x2 + w2) - left, std::max(y1 + h1, y2 + h2) - top};
}

std::optional<Toolbox::Box> Toolbox::CompositeRect(const std::optional<Box>& a,
                                                   const std::optional<Box>& b) {
    // A missing box adds nothing, so a union can be gathered from an empty start; two missing
    // boxes give none.
    if (!a) return b;
    if (!b) return a;
    return CompositeRect((*a)[0], (*a)[1], (*a)[2], (*a)[3], (*b)[0], (*b)[1], (*b)[2], (*b)[3]);
}

Toolbox::CircleF Toolbox::GetInscribedCircle(float ax, float ay, float bx, float by, float cx,
                                             float cy) {
    return TovanMath::GetInscribedCircle(ax, ay, bx, by, cx, cy);
}

Toolbox::CircleF Toolbox::GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx,
                                                 float cy) {
    return TovanMath::GetCircumscribedCircle(ax, ay, bx, by, cx, cy);
}

Toolbox::CircleF Toolbox::GetEscribedCircle(float ax, float ay, float bx, float by, float cx,
                                            float cy, int side) {
    return TovanMath::GetEscribedCircle(ax, ay, bx, by, cx, cy, side);
}

int Toolbox::RotaryMotion(int angle, int scale) {
    return RoundFloat(FastMath::Sin(static_cast<float>(angle)) * static_cast<float>(scale));
}

// The result points into `script` and is no copy. Every line up to the match needs a first entry,
// because that is its id.
Ptr<const Ints> Toolbox::SearchScript(const Ints2& script, int scrId) {
    for (const Ints& line : script) {
        if (line[0] == scrId) return &line;
    }
    return nullptr;
}

Ints Toolbox::ExpandArray(const Ints& list, int newLength) {
    Ints longer(newLength);
    // Must come before the copy, which would otherwise write past the end of a shorter list.
    if (newLength < list.Length()) ThrowIndex(newLength, list.Length());
    std::copy(list.begin(), list.end(), longer.begin());
    return longer;
}

void Toolbox::Sort(Ints& list, bool order) {
    order ? std::sort(list.begin(), list.end())
          : std::sort(list.begin(), list.end(), std::greater());
}

namespace {

template <class T, class Write>
Bytes ToBytes(const Array<T>& list, Write write) {
    ByteArrayOutputStream os;
    StreamUtil::WriteInt(os, list.Length());
    for (const T& value : list) write(os, value);
    return os.ToByteArray();
}

template <class T, class Read>
Array<T> FromBytes(const Bytes& src, int size, int entryBytes, Read read) {
    ByteArrayInputStream is(src);
    const int count = StreamUtil::ReadCount(is, entryBytes);
    Array<T> list(size == -1 ? count : size);
    // Stops at the shorter of the two: 5 saved entries read to size 3 leave two unread, 3 read to
    // size 5 leave two at their default.
    for (int i = 0; i < std::min(count, list.Length()); ++i) list[i] = read(is);
    return list;
}

}  // namespace

Bytes Toolbox::BooleanToByteArray(const Array<bool>& bools) {
    return ToBytes(bools, StreamUtil::WriteBoolean);
}

Bytes Toolbox::IntToByteArray(const Ints& ints) { return ToBytes(ints, StreamUtil::WriteInt); }

Array<bool> Toolbox::SbyteArrayToBoolean(const Bytes& src, int size) {
    return FromBytes<bool>(src, size, 1, StreamUtil::ReadBoolean);
}

Ints Toolbox::SbyteArrayToInt(const Bytes& src, int size) {
    return FromBytes<int>(src, size, 4, StreamUtil::ReadInt);
}

std::string Toolbox::CommaSeparate(int64_t value) {
    std::string text = std::to_string(value);
    const size_t first = value < 0 ? 1 : 0;
    // Works from the back, so an insertion doesn't shift the places still to come. `first` skips
    // the sign: -123456 becomes -123,456 with no comma behind the minus.
    for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, ",");
    return text;
}

std::string Toolbox::Format(int v, int len, char pad) {
    return StringUtil::FormatString(v, len, pad);
}

int Toolbox::RandomChoice(std::span<const int> ratio) {
    return RandomChoice(ratio, std::accumulate(ratio.begin(), ratio.end(), 0));
}

int Toolbox::RandomChoice(std::span<const int> ratio, int ratioTotal) {
    // Returns before the draw, so a choice without weights leaves the generator where it was.
    if (ratio.size() == 0 || ratioTotal < 1) return -1;
    const int draw = random_.NextInt(ratioTotal);
    int sum = 0;
    for (size_t i = 0; i < ratio.size(); ++i) {
        sum += ratio[i];
        // Weights 1, 0, 3 give index 0 for a draw of 0 and index 2 for 1 to 3; a weight of 0 is
        // never hit. If `ratioTotal` exceeds the sum, the surplus draws end in -1.
        if (sum > draw) return static_cast<int>(i);
    }
    return -1;
}

int Toolbox::Easing2(int v0, int v1, int length, int frame, int edging) {
    // With an odd length the way back gets the extra frame: 15 frames are 7 out and 8 back. The
    // return swaps the values and negates `edging`.
    const int half = length / 2;
    return frame > half ? Graph::Easing(v1, v0, length - half, frame - half, -edging)
                        : Graph::Easing(v0, v1, half, frame, edging);
}

}  // namespace vadrin::main
