// What windows are built from.
#include "../kit/sets.h"
#include "../things/ui.h"
#include "../things/windows.h"
#include "../things/world.h"

namespace art {
namespace {
// Ends, middle and fills of a gauge; the fills lie `inset` rows lower.
void Gauge(SpriteSet& s, int number, const char* name, int end, int h, int fill, Ramp trough,
           std::initializer_list<Ramp> fills) {
    // Frames 0 to 2 are the two ends and the middle; fills follow from 3 in the order of the list,
    // so RANKING_GAUGE has its three at 3, 4 and 5.
    s.Start(number, name), s.Layer();
    s.Show(0, 0, GaugeEnd(end, h, false, trough), 0, 0),
        s.Show(1, 1, GaugeEnd(end, h, true, trough), 0, 0),
        s.Show(2, 2, GaugeMiddle(h, trough), 0, 0);
    int f = 3;
    for (Ramp r : fills) s.Show(f, f, GaugeFill(fill, r), 0, 0), f++;
}

const SetPart WINDOWS{
    "com", [](SpriteSet& s) {
        // Two plaques, then two pictures that take turns: frames 2 and 4 are the same, as are 3
        // and 5.
        s.Moving(3, "BUILD_UI", 6,
                 [](int f) { return f < 2 ? Plaque(52, 19, f) : Picture(f % 2); });
        s.Still(15, "FUKITAIL", TalkTail(), 5, 0);
        s.Moving(26, "MENU", 6, [](int f) {
            // Three widths with two frames each: 80, 73 and 40. The even frame of a pair gets
            // other colours.
            Canvas c = Plaque(f < 2 ? 80 : f < 4 ? 73 : 40, 26, f % 2);
            if (f % 2 == 0) c = c.Swapped("sGSH");  // on which the pale green writing looks white
            if (f == 0) c.Rect(3, 4, 20, 18, 'H');  // behind the icon
            return c;
        });
        s.Still(29, "NEWS", NewsPage(), -3, NEWS_HEAD - 3);
        // The same notice three times, one below the other, so that each frame has its own strip
        // of the image: frame 2 starts at row 42.
        Canvas strips(240, 63);
        for (int i = 0; i < 3; i++) strips.Draw(Notice(), 0, 21 * i);
        s.Image(2, strips);
        s.Start(30, "NOTICE"), s.Layer();
        for (int f = 0; f < 3; f++) s.Part(f, f, 2, 0, 21 * f, {240, 21, 0, 0});
        Gauge(s, 49, "RANKING_GAUGE", 2, 8, 6, "iKL", {"TUv", "yz0", "123"});
        Gauge(s, 54, "SOLDIER_BAR", 2, 9, 5, "iJK", {"OPQ", "yz0"});
        Gauge(s, 61, "LIFE_GAUGE", 1, 5, 3, "a*b", {"CDE"});
        s.Moving(52, "SCROLL_UI", 6, ScrollPiece);
        s.Still(53, "SIDE_FUKIDASHI", SideBalloon());
        s.Still(57, "TITLEBAR", TitleBar(240));
        s.Moving(58, "UP_DOWN", 2, [](int f) { return MiniArrow(2 + f).Cut(0, -1, 7, 7); });
        const Canvas corner = Corner();
        s.Start(59, "WNDCORNER"), s.Layer();
        // One corner is drawn and turned into four, clockwise from the upper left: 0 left, 1
        // right, 2 lower right, 3 lower left. The drawing point moves from 1 to 10 on the mirrored
        // side.
        for (int f = 0; f < 4; f++) {
            const bool right = f == 1 || f == 2, low = f > 1;
            const Canvas c = right ? corner.Mirrored() : corner;
            s.Show(f, f, low ? c.Flipped() : c, right ? 10 : 1, low ? 10 : 1);
        }
        // These pieces take frames 4 to 12, and those of the box 13 to 21 without 17.
        for (int i = 0; i < 9; i++) s.Show(4 + i, 4 + i, WindowPiece(i), 0, 0);
        for (int i = 0; i < 9; i++)
            if (i != 4) s.Show(13 + i, 13 + i, BoxPiece(i), 0, 0);  // its middle stays free
        s.Still(64, "WOODBAR", WoodBoard(114));
    }};
}  // namespace
}  // namespace art
