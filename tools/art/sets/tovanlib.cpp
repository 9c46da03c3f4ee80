// The framework's own pictures.
#include "../kit/sets.h"
#include "../things/framework.h"
#include "../things/loading.h"
#include "../things/ui.h"

namespace art {
namespace {

// The width of 24 is fixed because the window cuts the button into three pieces of 8. The corners
// are cleared last, after the frame has painted them, which rounds the button.
Canvas Button(int h, char rim, char light, char fill, char dark) {
    Canvas c(24, h, fill);
    c.Rect(0, 1, 24, 1, light), c.Rect(0, h - 2, 24, 1, dark), c.Frame(0, 0, 24, h, rim);
    for (int x : {0, 23})
        for (int y : {0, h - 1}) c.Set(x, y, '.');
    return c;
}

// Paper in a frame of wood, with a gold stud in each corner.
Canvas Panel(int w, int h) {
    Canvas c(w, h, 'g');
    // Five frames lie inside one another, each a pixel further in and two smaller in both
    // directions, so the wood is five pixels thick. The light line afterwards replaces the top of
    // the second frame, and the studs cover the corners of all of them.
    int inset = 0;
    for (char line : {'a', 'k', 'j', 'i', 'f'})
        c.Frame(inset, inset, w - 2 * inset, h - 2 * inset, line), inset++;
    c.Rect(1, 1, w - 2, 1, 'l');
    for (int x : {0, w - 6})
        for (int y : {0, h - 6})
            c.Rect(x, y, 6, 6, '2'), c.Frame(x, y, 6, 6, 'a'), c.Rect(x + 1, y + 1, 3, 2, '4');
    return c;
}

// A meadow under the sky, where the pointer finds the vadrin.
Canvas SmallScreen(int frame) {
    Canvas c(110, 50, 'D');
    c.Rect(0, 0, 110, 14, ':'), c.Rect(0, 14, 110, 8, '/'), c.Rect(0, 22, 110, 2, 'C');
    c.Rect(0, 36, 110, 7, 'K'), c.Rect(0, 36, 110, 1, 'J');
    c.Draw(LoadFigure(frame), 66, 17);
    // The pointer moves from the open meadow in frame 0 to 74, 28 in frame 1, which is on the
    // figure drawn at 66, 17. It must be drawn after the figure to lie over it.
    c.Draw(Pointer(), frame ? 74 : 28, frame ? 28 : 20);
    c.Frame(0, 0, 110, 50, 'a'), c.Frame(1, 1, 108, 48, 'c');
    return c;
}

const SetPart FRAMEWORK{
    "tovanlib", [](SpriteSet& s) {
        s.Still(0, "BUTTON_LANGUAGE", Globe(), 32, 32);
        s.Moving(3, "BALLOON", 10, BalloonPiece);
        s.Still(6, "Mascot", Doubled(LoadFigure(0)), 16, 48);

        s.Sheet(1);  // seldom seen
        s.Still(1, "CONNECTING_BG", WheelPlate(), 60, 60);
        s.Still(2, "CONNECTING_ANIM", Wheel(), 56, 56);

        s.Start(4,
                "Window");  // frame 0: nine pieces and the title bar; 1 and 2: buttons; 3: a plate
        const Canvas bars[] = {Button(16, 'a', 'g', 'm', 'k'), Button(16, 'a', 'T', 'S', 'a'),
                               Button(20, 'a', '4', '3', '1')};
        const Canvas title = Button(21, 'a', 'U', 'T', 'S'), window = Panel(24, 24);
        // Layers 0 to 8 hold the nine pieces of the window and layers 9 to 11 the three of the
        // title bar. The first three layers also carry the pieces of the buttons and the plate in
        // frames 1 to 3, so the order of the layers is fixed.
        for (int i = 0; i < 12; i++) {
            s.Layer();
            // The negative origin puts each piece back where it was cut. Division rounds towards
            // zero, so the signs work out: i = 5 is cut at 16, 8, and -5 % 3 * 8 is -16, -5 / 3 *
            // 8 is -8.
            if (i < 9) s.Show(0, 0, window.Cut(i % 3 * 8, i / 3 * 8, 8, 8), -i % 3 * 8, -i / 3 * 8);
            else s.Show(0, 0, title.Cut((i - 9) * 8, 0, 8, 21), -(i - 9) * 8, 0);
            for (int f = 0; f < 3 && i < 3; f++)
                s.Show(f + 1, f + 1, bars[f].Cut(i * 8, 0, 8, bars[f].h), -i * 8, 0);
        }

        // Three layers: the panel, which is there in frame 0 only, then the hand and the small
        // screen, with two frames each.
        s.Start(5, "ScreenCursor"), s.Layer(), s.Show(0, 0, Panel(310, 170), 0, 0), s.Layer();
        for (int f = 0; f < 2; f++) {
            Canvas hand(32, 32);
            // The hand drops by two pixels in frame 1; this happens before the outer Doubled,
            // which enlarges the movement too.
            hand.Draw(Doubled(Finger(true)), 2, 6 + 2 * f);
            s.Show(f, f, Doubled(hand), 0, 0);
        }
        s.Layer();
        for (int f = 0; f < 2; f++) s.Show(f, f, SmallScreen(f), 0, 0);

        s.Still(8, "ButtonMigration", Badge("scroll"), 32, 32);
        s.Moving(9, "DataTransfer", 2, [](int f) { return Transfer(f); });
        s.Still(10, "Linked", Badge("heart"), 32, 32);
        s.Still(11, "Unlinked", Badge("flake"), 32, 32);
        s.Still(12, "Ranking", Badge("coin"), 32, 32);
    }};
}  // namespace
}  // namespace art
