// Numbers in all windows and bars.
#include <algorithm>

#include "../kit/digits.h"
#include "../kit/sets.h"
#include "../things/ui.h"

namespace art {
namespace {
// Behind the digits: nothing, a rim around each, or paper in all of their place.
enum Ground { Bare, Rim, Label };

struct Numerals {
    int number;
    const char* name;
    int w, h;
    char light, dark;
    Ground ground;
    char paper = '.';  // the colour of rim or label
    int drop = 0;      // so much lower, to stand on the line of the letters beside them
};
// On paper they are dark and plain, like the letters beside them; a rim in the colour of paper, which doesn't show
// there, keeps those legible that also stand on wood, on pictures or over fighters. The top bars are dark.
constexpr Numerals NUMERALS[] = {
    {32, "NUM2", 8, 10, 'a', 'a', Rim, 'M', 1}, {33, "NUM3", 8, 10, 'y', 'y', Rim, ','},
    {34, "NUM4", 8, 10, 'T', 'T', Rim, ','},    {37, "NUM6", 7, 9, 'c', 'c', Bare, '.', 1},
    {40, "NUM9", 7, 11, '4', '4', Bare},        {41, "NUM11", 8, 10, 'a', 'a', Rim, ','},
    {45, "NUM19", 8, 10, 'B', 'B', Rim, ','},   {47, "NUM22", 8, 10, 'a', 'a', Label, ',', 1},
    {62, "NUM14", 7, 8, 'a', 'a', Bare},        {65, "NUM10", 7, 10, 'g', 'g', Bare},
    {72, "NUM23", 9, 12, 'g', '4', Rim, 'a'},   {73, "NUM24", 8, 11, 'g', '4', Rim, 'a'},
    {74, "NUM25", 7, 10, 'g', '4', Rim, 'a'},   {75, "NUM26", 8, 10, 'a', 'a', Label, ',', 1},
};

Canvas Drawn(const Numerals& n, int digit) {
    Canvas c(n.w, n.h, n.ground == Label ? n.paper : '.');
    c.Draw(Digit(digit, n.w, n.h, n.light, n.dark, n.paper), 0, 0);
    return c;
}

// Neighbours share a column of their rims: the program counts the first layer's width, and the second is that column.
void Add(SpriteSet& s, const Numerals& n) {
    s.Start(n.number, n.name);
    const int step = n.ground == Bare ? n.w : n.w - 1;
    for (int x = 0; x < n.w; x += step) {
        s.Layer();
        for (int f = 0; f < 12; f++)
            s.Show(f, f, Drawn(n, f).Cut(x, 0, std::min(step, n.w - x), n.h), -x, -n.drop);
    }
}

Canvas Money(int digit) { return Digit(digit, 8, 10, '4', '3'); }

Canvas Comma() {
    Canvas c(3, 10);
    c.Rect(1, 7, 1, 1, '3'), c.Rect(1, 8, 1, 1, '2'), c.Outline('a', true);
    return c;
}

constexpr int HANG = 2;  // a comma reaches over the digit before it

// The last zeros of a round amount, with a comma before each three.
Canvas Zeros(int count) {
    Canvas c(HANG + count * 8, 10);
    for (int i = 0; i < count; i++) c.Draw(Money(0), HANG + i * 8, 0);
    for (int k = 3; k <= count; k += 3) c.Draw(Comma(), (count - k) * 8, 0);
    return c;
}

const SetPart DIGITS{"com", [](SpriteSet& s) {
                         for (const Numerals& n : NUMERALS) Add(s, n);
                         s.Start(35, "NUM5"), s.Layer();
                         for (int f = 0; f < 10; f++) s.Show(f, f, Money(f), 0, 0);
                         s.Show(10, 10, Comma(), 0, 0), s.Show(11, 11, Mark("money", 10, 10), 0, 0);
                         s.Moving(
                             36, "NUM5_OPT", 7, [](int f) { return Zeros(f + 2); }, HANG);
                     }};
}  // namespace
}  // namespace art
