/*
 * Builds the title picture in layers. Letters are kept as strokes, lists of dots with a position
 * and a thickness, which are brushed onto a plain '#' mask; the mask is then either embossed in
 * relief or recoloured by swapping '#'. The large syllables go down first, then their voicing
 * marks, then the unfolded letter with the brushed name, and last the messenger, each covering
 * what lies beneath. Positions are fixed by hand to fit 240 x 138, so a longer name or a wider
 * letter means checking them again.
 */
#include "logo.h"

#include <cmath>
#include <map>

#include "../kit/foliage.h"
#include "../kit/lettering.h"
#include "portraits.h"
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
// This one is wider than the rest: its strokes reach column 54, so at x 179 it ends near 235 of
// the 240 columns.
const Strokes VILLAGE{{{3, 15, 5}, {21, 15, 5}},
                      {{12, 4, 6}, {12, 45, 6}},
                      {{11, 18, 5}, {8, 26, 4}, {2, 33, 4}},
                      {{14, 20, 4}, {20, 28, 4}},
                      {{30, 15, 5}, {54, 15, 5}},
                      {{45, 4, 6}, {45, 39, 6}, {43, 44, 5}, {36, 41, 4}},
                      {{33, 24, 5}, {37, 32, 5}}};

// All strokes of a letter land on one mask, so where they cross they merge and the relief treats
// them as a single shape. Each stroke is copied before it is moved, which leaves the shared
// constants as they are.
Canvas Shape(const Strokes& s, int w, int h, int x, int y) {
    Canvas c(w, h);
    for (auto stroke : s) {
        for (auto& d : stroke) d.x += x, d.y += y;
        Brush(c, stroke, '#');
    }
    return c;
}

// The two strokes that voice a syllable. Nothing round: that would be the mark of another sound.
const Strokes VOICED{{{2, 4, 3}, {5, 10, 4}}, {{10, 1, 3}, {13, 7, 4}}};

// The width is only the advance of the pen, without the gap; strokes may reach a little beyond it,
// as those of 'V' do, and a space has a width but no strokes.
struct Letter {
    double width;
    std::vector<std::vector<std::pair<double, double>>> strokes;
};
// Capitals stand from 0 to 15, small letters from 5.
const std::map<char, Letter>& Alphabet() {
    // The round part shared by 'a', 'd' and 'g'. It is open at column 8, where the stem of each
    // closes it.
    static const std::vector<std::pair<double, double>> bowl{
        {8, 7}, {4, 5}, {0, 10}, {4, 15}, {8, 13}};
    static const std::map<char, Letter> all{
        {'D', {11, {{{0, 0}, {0, 15}}, {{0, 0}, {7, 1}, {11, 7.5}, {7, 14}, {0, 15}}}}},
        {'V', {10, {{{0, 0}, {5.5, 15}}, {{11, 0}, {5.5, 15}}}}},
        {'a', {8, {bowl, {{8, 5}, {8, 15}}}}},
        {'c', {7, {{{7, 6}, {4, 5}, {0, 10}, {4, 15}, {7, 14}}}}},
        {'d', {8, {bowl, {{8, 0}, {8, 15}}}}},
        {'e', {8, {{{1, 10}, {8, 9}}, {{8, 9}, {4, 4.5}, {0, 10}, {4, 15}, {8, 14.5}}}}},
        {'f', {5, {{{6, 0}, {3, 1}, {2, 5}, {2, 15}}, {{0, 6}, {5, 6}}}}},
        {'g', {8, {bowl, {{8, 5}, {8, 16}, {5, 20}, {1, 19}}}}},
        {'i', {0, {{{0, 6}, {0, 15}}, {{0, 0}, {0, .5}}}}},
        {'l', {0, {{{0, 0}, {0, 15}}}}},
        {'n', {8, {{{0, 5}, {0, 15}}, {{0, 8}, {4, 5}, {8, 8}, {8, 15}}}}},
        {'o', {8, {{{4, 5}, {0, 10}, {4, 15}, {8, 10}, {4, 5}}}}},
        {'r', {5, {{{0, 5}, {0, 15}}, {{0, 9}, {3, 5.5}, {5.5, 5.5}}}}},
        {'t', {5, {{{2, 1}, {2, 12}, {3, 15}, {5, 15}}, {{0, 5}, {5, 5}}}}},
        {'w',
         {13, {{{0, 5}, {3, 15}}, {{3, 15}, {6.5, 7}}, {{6.5, 7}, {10, 15}}, {{10, 15}, {13, 5}}}}},
        {'y', {8, {{{0, 5}, {4, 14}}, {{8, 5}, {4, 16}, {1, 20}}}}},
        {' ', {2, {}}}};
    return all;
}

// A letter, unfolded, with the name on it and a seal at its end.
Canvas OpenLetter(const std::string& words) {
    const Canvas text = Brushed(words);
    Canvas c(text.w + 34, 34);
    constexpr int FOLD = 26;
    for (int x = 1; x < c.w - 1; x++) {
        // The upper edge rises and falls between rows 1 and 3 to show the folds: at x 26 it is at
        // 1, at x 52 back at 3. Creases fall on multiples of 26, and the halves between them take
        // turns being lit.
        const int along = x % (2 * FOLD), top = 1 + std::abs(along - FOLD) / 9;
        const bool lit = along >= FOLD;
        c.Rect(x, top, 1, 27, x % FOLD == 0 ? '=' : lit ? '&' : '%');
        c.Set(x, top + 1, 'z'), c.Set(x, top + 25, 'z'), c.Set(x, top + 27, 'l');
    }
    // The shadow goes first, one pixel right and down, then the ink over it. The shadow ends at
    // column text.w + 14, just before the seal begins.
    c.Draw(text.Swapped("#="), 15, 6), c.Draw(text.Swapped("#S"), 14, 5);
    c.Draw(Icon("blossom").Swapped("a.908z7y"), c.w - 19, 9);
    c.Outline('a');
    return c;
}

// Fumi out of her smoke, with the day's mail.
Canvas Messenger() {
    Canvas c(60, 56), scarf(60, 56), smoke(60, 56), mail(60, 56);
    Brush(scarf, {{22, 36, 5}, {13, 33, 6}, {7, 37, 5}, {2, 31, 3}}, 'z');
    Brush(scarf, {{20, 37, 2}, {13, 35, 2}, {7, 39, 2}}, 'y');
    scarf.Outline('a'), c.Draw(scarf, 0, 0);
    c.Draw(Portrait("vadrin", Speaking), 14, 6, true);
    Canvas coat(60, 56);  // she leans out of it, one arm stretched towards the reader
    // The coat widens by one pixel on each side every second row, from 9 to 14 on either side of
    // column 29.
    for (int y = 39; y < 50; y++) {
        const int half = 9 + (y - 39) / 2;
        for (int x = 29 - half; x < 30 + half; x++)
            coat.Set(x, y, x < 26 ? 'U' : x > 34 ? 'S' : 'T');
    }
    Brush(coat, {{35, 43, 7}, {41, 41, 7}, {46, 37, 6}}, 'T');
    Brush(coat, {{35, 41, 2}, {41, 39, 2}, {45, 35, 2}}, 'U');
    Brush(coat, {{40, 44, 2}, {46, 40, 2}}, 'S');
    coat.Outline('a');
    // Down to row 40 the coat only fills empty pixels, so the face and scarf stay in front; from
    // row 41 on it covers them.
    for (int y = 0; y < 56; y++)
        for (int x = 0; x < 60; x++)
            if (c.Get(x, y) == '.' || y > 40)
                if (coat.Get(x, y) != '.') c.Set(x, y, coat.Get(x, y));
    Billow(smoke, {{15, 52, 8, 5}, {26, 53, 9, 5}, {38, 53, 9, 5}, {47, 52, 6, 4}, {7, 53, 5, 3}},
           "{]~");
    smoke.Outline('}'), c.Draw(smoke, 0, 0);
    mail.Draw(
        Pixels(
            "gggggggggggg\nfeggggggggef\nggfeggggefgg\nggggfzzefggg\nggggzzzygggf\ngggggyyggggf\n"
            "ZZggggggggff\nZZZfffffffff\nYZZY\n.YY"),
        45, 27);
    mail.Outline('a'), c.Draw(mail, 0, 0);
    for (auto [x, y] : {std::pair{6, 20}, {51, 17}, {1, 42}}) c.Draw(Pixels("98.\n887\n.7."), x, y);
    return c;
}
}  // namespace

Canvas Brushed(const std::string& words) {
    constexpr double THICK = 3, GAP = 4.6;
    // Twenty columns a letter is an upper bound, since the widest, 'w', moves the pen by 18; the
    // spare columns are cut off at the end.
    Canvas c(int(words.size()) * 20, 25);
    double pen = 2.5;
    for (char k : words) {
        // A character missing from the alphabet makes at() throw, so new wording may need new
        // letters first.
        const Letter& letter = Alphabet().at(k);
        for (const auto& stroke : letter.strokes) {
            std::vector<Dot> dots;
            for (auto [x, y] : stroke) dots.push_back({pen + x, y + 2.5, THICK});
            Brush(c, dots, '#');
        }
        // Rounding the advance keeps the pen on a half pixel, so a letter looks the same wherever
        // it stands: after 'V' it goes from 2.5 to 17.5.
        pen += std::round(letter.width + GAP);
    }
    return c.Cut(0, 0, int(pen - 1), c.h);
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
    struct Syllable {
        const Strokes* s;
        int x, y;
    };
    // Each mask has the size of the whole logo, with the letter already in its place, so the
    // relief is not cut at the letter's box and everything is drawn at 0, 0.
    for (auto [s, x, y] :
         {Syllable{&BA, 3, 13}, {&TO, 50, 10}, {&RI, 99, 5}, {&N, 133, 9}, {&VILLAGE, 179, 12}})
        c.Draw(Emboss(Shape(*s, 240, 138, x, y), red), 0, 0);
    // Copied from the red, so body and foot stay the same.
    Relief gold = red;
    gold.fill = "443", gold.lit = 'g', gold.dark = '2', gold.rims = "xa", gold.thick = 2;
    for (auto [x, y] : {std::pair{41, 9}, {82, 5}})
        c.Draw(Emboss(Shape(VOICED, 240, 138, x, y), gold), 0, 0);
    // The name comes to 146 columns and the letter to 180, so it ends at 231. The messenger comes
    // last because she overlaps its first nine columns.
    c.Draw(OpenLetter("Vadrin Village"), 51, 72), c.Draw(Messenger(), 0, 59);
    return c;
}

}  // namespace art
