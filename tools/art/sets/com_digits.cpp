// Numbers in all windows and bars.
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
// A dark rim keeps them legible over fighters, on paper and on dark rows alike; those of the top bars need none.
constexpr Numerals NUMERALS[] = {
    {32, "NUM2", 7, 10, 'g', 'f', 'a'},  {33, "NUM3", 8, 11, '4', '0', 'a'},
    {34, "NUM4", 6, 9, '4', '3', 'a'},   {37, "NUM6", 6, 9, 'g', 'e', 'a'},
    {40, "NUM9", 7, 11, 'g', 'g', '.'},  {41, "NUM11", 6, 9, 'g', 'f', 'a'},
    {45, "NUM19", 6, 9, 'F', 'D', 'a'},  {47, "NUM22", 7, 10, 'g', 'f', 'a'},
    {65, "NUM10", 7, 10, 'g', 'g', '.'}, {72, "NUM23", 9, 12, 'g', '4', 'a'},
    {73, "NUM24", 8, 11, 'g', '4', 'a'}, {74, "NUM25", 7, 10, 'g', '4', 'a'},
    {75, "NUM26", 6, 10, 'g', 'f', 'a'},
};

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
                         for (const Numerals& n : NUMERALS)
                             s.Moving(n.number, n.name, 12, [&](int f) {
                                 return Digit(f, n.w, n.h, n.light, n.dark, n.rim);
                             });
                         s.Moving(62, "NUM14", 12, [](int f) {  // too small for a rim: ink on paper
                             return DigitShape(f, 4, 7).Swapped("#a").Cut(0, 0, 5, 7);
                         });
                         s.Start(35, "NUM5"), s.Layer();
                         for (int f = 0; f < 10; f++) s.Show(f, f, Money(f), 0, 0);
                         s.Show(10, 10, Comma(), 0, 0), s.Show(11, 11, Mark("money", 10, 10), 0, 0);
                         s.Moving(
                             36, "NUM5_OPT", 7, [](int f) { return Zeros(f + 2); }, HANG);
                     }};
}  // namespace
}  // namespace art
