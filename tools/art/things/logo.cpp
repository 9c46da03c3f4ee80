#include "logo.h"

#include "../kit/lettering.h"
#include "../kit/maps.h"
#include "ui.h"

namespace art {
namespace {

using Strokes = std::vector<std::vector<Dot>>;

// Each letter in a box of 46 x 48.
const Strokes BA{{{9, 6, 7}, {6, 22, 7}, {8, 42, 6}, {12, 37, 3}},
                 {{18, 16, 6}, {40, 14, 6}},
                 {{31, 5, 7},
                  {31, 22, 7},
                  {30, 36, 6},
                  {22, 42, 5},
                  {17, 37, 5},
                  {22, 32, 5},
                  {31, 34, 5},
                  {41, 41, 6}}};
const Strokes TO{{{14, 5, 7}, {16, 13, 7}, {20, 22, 6}},
                 {{38, 13, 6}, {22, 21, 7}, {11, 30, 7}, {13, 40, 7}, {25, 43, 7}, {39, 41, 6}}};
const Strokes RI{{{11, 6, 7}, {9, 20, 7}, {13, 29, 6}, {18, 23, 3}},
                 {{30, 4, 7}, {34, 18, 8}, {31, 33, 7}, {19, 45, 5}}};
const Strokes N{
    {{24, 5, 7}, {17, 20, 7}, {6, 43, 7}},
    {{7, 41, 5}, {15, 28, 6}, {22, 26, 7}, {24, 35, 7}, {29, 43, 7}, {37, 39, 6}, {42, 28, 5}}};
const Strokes VILLAGE{{{3, 15, 5}, {21, 15, 5}},
                      {{12, 4, 6}, {12, 45, 6}},
                      {{11, 18, 5}, {8, 26, 4}, {2, 33, 4}},
                      {{14, 20, 4}, {20, 28, 4}},
                      {{30, 15, 5}, {54, 15, 5}},
                      {{45, 4, 6}, {45, 39, 6}, {43, 44, 5}, {36, 41, 4}},
                      {{33, 24, 5}, {37, 32, 5}}};

Canvas Shape(const Strokes& s, int w, int h, int x, int y) {
    Canvas c(w, h);
    for (auto stroke : s) {
        for (auto& d : stroke) d.x += x, d.y += y;
        Brush(c, stroke, '#');
    }
    return c;
}

// The marks of voiced syllables are blossoms.
void Blossoms(Canvas& c, int x, int y) {
    static const Canvas b = [] {
        Canvas t(18, 18);
        t.Draw(Icon("blossom"), 2, 2);
        t.Outline('g'), t.Outline('a');
        return t;
    }();
    c.Draw(b, x, y);
}

// A hanging board with small letters.
Canvas Sign(const std::string& words) {
    Canvas text = Latin(words), c(text.w + 16, 24);
    for (int x : {12, c.w - 14})
        c.Rect(x, 0, 2, 6, 'p'), c.Rect(x, 1, 2, 1, 'n'), c.Rect(x, 4, 2, 1, 'n');
    c.Rect(0, 5, c.w, 17, 'k'), c.Rect(1, 4, c.w - 2, 19, 'k');
    c.Rect(1, 5, c.w - 2, 1, 'm'), c.Rect(1, 6, c.w - 2, 1, 'l'), c.Rect(1, 20, c.w - 2, 2, 'j');
    for (int x = 3; x < c.w - 12; x += 23) c.Rect(x, 9, 9, 1, 'j'), c.Rect(x + 10, 17, 7, 1, 'j');
    Canvas letters(c.w, c.h);
    letters.Draw(text.Swapped("#g"), 8, 6), letters.Outline('h', true);
    c.Draw(letters, 0, 0), c.Outline('a');
    return c;
}
}  // namespace

Canvas Latin(const std::string& words) {
    static Maps maps(dataDir + "latin.txt");
    Canvas c(int(words.size()) * 8 + 2, 14);
    int x = 1;
    for (char k : words) {
        if (k == ' ') {
            x += 5;
            continue;
        }
        const Map& m = maps[std::string(1, k)];
        c.Draw(m.pic, x, m.y + 2), x += m.pic.w + 1;
    }
    return c.Cut(0, 0, x + 1, 14);
}

Canvas Logo() {
    Canvas c(240, 138);
    constexpr Relief red{.fill = "00zzz",
                         .lit = '4',
                         .dark = 'y',
                         .rims = "gga",
                         .thick = 3,
                         .body = 'x',
                         .foot = 'a'};
    struct Letter {
        const Strokes* s;
        int x, y;
    };
    for (auto [s, x, y] :
         {Letter{&BA, 3, 13}, {&TO, 48, 7}, {&RI, 94, 4}, {&N, 131, 7}, {&VILLAGE, 179, 12}}) {
        Canvas l = Emboss(Shape(*s, 240, 138, x, y), red);
        c.Draw(l, 0, 0);
    }
    Blossoms(c, 36, 3), Blossoms(c, 82, 0);
    c.Draw(Sign("Vadrin Village"), 62, 62);
    return c;
}

}  // namespace art
