#include "hud.h"

#include <algorithm>
#include <cmath>

#include "../kit/maps.h"
#include "ui.h"

namespace art {
namespace {
void Rows(Canvas& c, const char* rows) {
    for (int y = 0; y < c.h; y++) c.Rect(0, y, c.w, 1, rows[y]);
}

// An arrow as a map points up; turned clockwise in quarters.
Canvas Quarter(const Canvas& up, int turns) {
    Canvas c = up;
    for (int i = 0; i < turns; i++) {
        Canvas r(c.h, c.w);
        for (int y = 0; y < c.h; y++)
            for (int x = 0; x < c.w; x++) r.Set(c.h - 1 - y, x, c.Get(x, y));
        c = r;
    }
    return c;
}

void Floor(Canvas& c, int top) {  // straw mats seen from the front
    for (int y = top; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const int seam = (x - c.w / 2) * 20 / (y - top + 22);
            c.Set(x, y,
                  (seam + 400) % 24 == 0 ? 'B'
                  : y == top             ? 'i'
                  : (x + y * 3) % 7 == 0 ? 'E'
                                         : 'F');
        }
}

void Paper(Canvas& c, int x, int y, int w, int h) {  // sliding screens
    c.Rect(x, y, w, h, '&'), c.Frame(x, y, w, h, 'i');
    for (int i = x + 6; i < x + w - 2; i += 6) c.Rect(i, y, 1, h, 'l');
    for (int j = y + 7; j < y + h - 2; j += 7) c.Rect(x, j, w, 1, 'l');
    c.Frame(x, y, w, h, 'i'), c.Rect(x, y + h - 8, w, 8, 'k'), c.Frame(x, y + h - 8, w, 8, 'i');
}
}  // namespace

Canvas LowerBar() {
    Canvas c(240, 22);
    Rows(c, "a21iiiiiiiiiiiiiiiiihh");
    return c;
}

Canvas UpperBar(int w) {
    Canvas c(w, 24);
    Rows(c, "kjiiiiiiiiiiiiiiiiiih21a");
    return c;
}

// A sun, a moon, seven days: understood beside a number in any language.
Canvas CalendarSign(int unit) {
    return Mark(unit == 0 ? "year" : unit == 1 ? "month" : "week", 11, 12);
}

Canvas SeasonSign(int season) {
    constexpr const char* names[] = {"season.spring", "season.summer", "season.autumn",
                                     "season.winter"};
    return Mark(names[season], 24, 24);
}

Canvas MoveArrows() {
    Canvas c(40, 20);
    const Canvas arrow = Pixels(
        "....3....\n...343...\n..34443..\n.3444443.\n344444443\n...343...\n...343...\n...333...");
    const Canvas right = Quarter(arrow, 1), left = Quarter(arrow, 3);
    c.Draw(left, 4, 2), c.Draw(right, 28, 9);
    c.Rect(12, 5, 9, 3, '3'), c.Rect(12, 6, 9, 1, '4'), c.Rect(19, 12, 9, 3, '3'),
        c.Rect(19, 13, 9, 1, '4');
    c.Outline('a');
    return c;
}

Canvas MoveSign() {
    Canvas c(60, 36);
    Canvas house(16, 16);
    house.Draw(Icon("house"), 1, 1);
    c.Draw(house, 4, 12), c.Draw(house, 40, 12);
    Canvas way(24, 12);
    way.Draw(
        Pixels("..........3...\n..........33..\n33333333333433\n34444444444443\n33333333333433\n..."
               ".......33..\n..........3..."),
        2, 2);
    way.Outline('a'), c.Draw(way, 19, 13);
    return c;
}

Canvas ResearchBar() {
    Canvas c(161, 20);
    Rows(c, "a12STTTTTTTTTTTSSS1a");
    c.Rect(0, 1, 1, 18, 'a'), c.Rect(160, 1, 1, 18, 'a'), c.Rect(1, 2, 1, 16, '2'),
        c.Rect(159, 2, 1, 16, '1');
    return c;
}

// "So many weeks to the march": a banner and crossed swords left, a calendar sheet right of the number.
Canvas MarchPlate() {
    Canvas c(102, 17);
    Rows(c, "a0zyyyyyyyyyyyyxa");
    for (int x : {0, 101}) c.Rect(x, 0, 1, 17, 'a');
    for (int x : {0, 101})
        for (int y : {0, 16}) c.Set(x, y, '.');
    c.Rect(59, 2, 30, 13, 'x'), c.Frame(59, 2, 30, 13, 'a');
    c.Draw(Icon("sword"), 6, 2), c.Draw(Icon("sword").Mirrored(), 6, 2);
    c.Draw(Pixels("......3....\n......33...\n33333334 3.\n344444444 3\n33333334 "
                  "3.\n......33...\n......3...."),
           25, 5);
    c.Draw(Mark("join", 9, 11), 42, 3);
    c.Draw(CalendarSign(2), 90, 3);
    return c;
}

Canvas Room(int kind) {
    constexpr int w[] = {84, 50, 70}, h[] = {60, 72, 72};
    Canvas c(w[kind], h[kind], kind == 0 ? 'm' : kind == 1 ? 'k' : 'l');
    const int floor = c.h - (kind == 0 ? 18 : 24);
    c.Rect(0, 0, c.w, 7, 'j'), c.Rect(0, 6, c.w, 1, 'h'), c.Rect(0, 0, c.w, 1, 'k');
    if (kind == 0) {  // reception: paper screens and a scroll in its niche
        Paper(c, 3, 7, 26, floor - 7), Paper(c, 56, 7, 26, floor - 7);
        c.Rect(31, 7, 23, floor - 7, 'q'), c.Rect(31, 7, 1, floor - 7, 'i'),
            c.Rect(53, 7, 1, floor - 7, 'i');
        c.Rect(38, 10, 9, 24, 'g'), c.Frame(38, 10, 9, 24, 'T'), c.Rect(36, 9, 13, 2, 'i'),
            c.Rect(36, 33, 13, 2, 'i');
        c.Draw(Pixels("..z..\n.zzz.\nzz3zz\n.zzz.\n.B...\n..B..\n..B.."), 40, 15);
        Floor(c, floor);
    } else {
        for (int x = 0; x < c.w; x += 8) c.Rect(x, 7, 1, floor - 7, kind == 1 ? 'j' : 'k');
        for (int y = floor; y < c.h; y++) c.Rect(0, y, c.w, 1, (y - floor) % 6 == 5 ? 'j' : 'l');
        c.Rect(0, floor, c.w, 1, 'h');
        const int rack = kind == 1 ? 8 : 14;
        if (kind == 1) {  // drill: weapons on the wall
            for (int i = 0; i < 4; i++) {
                const int y = 14 + i * 7;
                c.Rect(rack, y, 34, 1, i % 2 ? 'g' : 'h'),
                    c.Rect(rack, y + 1, 34, 1, i % 2 ? 'e' : 'i');
                c.Rect(rack, y - 1, 8, 3, i % 2 ? 'z' : 'T'), c.Rect(rack + 8, y - 1, 1, 3, '3');
            }
            c.Rect(rack + 3, 11, 2, 28, 'i'), c.Rect(rack + 28, 11, 2, 28, 'i');
        } else {  // training: a window to the garden, a target
            c.Rect(10, 12, 22, 18, ':'), c.Rect(10, 23, 22, 7, 'D'), c.Rect(12, 20, 8, 4, 'B'),
                c.Rect(21, 18, 8, 6, '8');
            c.Frame(10, 12, 22, 18, 'i'), c.Rect(20, 12, 1, 18, 'i');
            for (int y = 0; y < 18; y++)
                for (int x = 0; x < 18; x++) {
                    const double r = std::hypot(x - 8.5, y - 8.5);
                    if (r < 9) c.Set(44 + x, 14 + y, r < 2.4 ? 'z' : int(r) % 4 < 2 ? 'g' : 'a');
                }
        }
    }
    c.Frame(0, 0, c.w, c.h, 'a');
    return c;
}

Canvas EdgeBand(int side) {
    const bool flat = side % 2 == 0;
    Canvas c(flat ? 240 : 24, 24);
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const int in = side == 0   ? y
                           : side == 1 ? 23 - x
                           : side == 2 ? 23 - y
                                       : x;  // from the edge
            if (in < 4 || ((x + y) % 2 == 0 && in < 12) || (x % 2 == 0 && y % 2 == 0 && in < 20))
                c.Set(x, y, 'S');
        }
    return c;
}

Canvas EdgeArrow(int side) {
    Canvas up(16, 10);
    for (int y = 1; y < 9; y++)
        up.Rect(7 - (y - 1) * 3 / 4, y, 2 + (y - 1) * 3 / 4 * 2, 1,
                y < 4   ? '4'
                : y < 8 ? '3'
                        : '2');
    up.Outline('a');
    return Quarter(up, side);
}

Canvas DragArrow(int corner) {
    Canvas c(24, 14);  // pointing to the upper right, along the cells
    const Canvas a = Pixels(
        "........44443.\n..........443.\n.........3443.\n.......334333.\n.....334332...\n...334332."
        "....\n.334332.......\n.3332.........");
    c.Draw(a, 5, 3), c.Outline('a');
    if (corner == 1 || corner == 2) c = c.Flipped();
    return corner > 1 ? c.Mirrored() : c;
}

}  // namespace art
