// Numbers in all windows and bars.
#include <algorithm>

#include "../kit/digits.h"
#include "../kit/sets.h"
#include "../things/ui.h"

namespace art {
namespace {
struct Numerals {
    int number;
    const char* name;
    int w, h;
    char light, dark, rim;
};
// On paper they are dark and plain, like the letters beside them; a rim in the colour of paper, which doesn't show
// there, keeps those legible that also stand on wood, on pictures or over fighters. The top bars are dark.
constexpr char PAPER = ',';
constexpr Numerals NUMERALS[] = {
    {32, "NUM2", 7, 10, 'a', 'a', 'M'},    {33, "NUM3", 8, 10, 'y', 'y', PAPER},
    {34, "NUM4", 7, 10, 'i', 'i', PAPER},  {37, "NUM6", 6, 9, 'c', 'c', '.'},
    {40, "NUM9", 6, 11, 'g', 'g', '.'},    {41, "NUM11", 6, 9, 'a', 'a', '.'},
    {45, "NUM19", 7, 10, 'B', 'B', PAPER}, {47, "NUM22", 7, 10, 'a', 'a', PAPER},
    {62, "NUM14", 6, 8, 'a', 'a', '.'},    {65, "NUM10", 6, 10, 'g', 'g', '.'},
    {72, "NUM23", 9, 12, 'g', '4', 'a'},   {73, "NUM24", 8, 11, 'g', '4', 'a'},
    {74, "NUM25", 7, 10, 'g', '4', 'a'},   {75, "NUM26", 7, 10, 'a', 'a', PAPER},
};

// Neighbours share a column of their rims: the program counts the first layer's width, and the second is that column.
void Add(SpriteSet& s, const Numerals& n) {
    s.Start(n.number, n.name);
    const int step = n.rim == '.' ? n.w : n.w - 1;
    for (int x = 0; x < n.w; x += step) {
        s.Layer();
        for (int f = 0; f < 12; f++)
            s.Show(
                f, f,
                Digit(f, n.w, n.h, n.light, n.dark, n.rim).Cut(x, 0, std::min(step, n.w - x), n.h),
                -x, 0);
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
