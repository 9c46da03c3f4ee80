// The framework's own pictures.
#include "../kit/sets.h"
#include "../things/framework.h"
#include "../things/ui.h"

namespace art {
namespace {

Canvas Button(int h, char rim, char light, char fill, char dark) {
    Canvas c(24, h, fill);
    c.Rect(0, 1, 24, 1, light), c.Rect(0, h - 2, 24, 1, dark), c.Frame(0, 0, 24, h, rim);
    for (int x : {0, 23})
        for (int y : {0, h - 1}) c.Set(x, y, '.');
    return c;
}

const SetPart FRAMEWORK{
    "tovanlib", [](SpriteSet& s) {
        s.Still(0, "BUTTON_LANGUAGE", Globe(), 32, 32);
        s.Still(1, "CONNECTING_BG", WheelPlate(), 60, 60);
        s.Still(2, "CONNECTING_ANIM", Wheel(), 56, 56);
        s.Moving(3, "BALLOON", 10, BalloonPiece);

        s.Start(4,
                "Window");  // frame 0: nine pieces and the title bar; 1 and 2: buttons; 3: a plate
        const Canvas bars[] = {Button(16, 'a', '~', 'f', 'e'), Button(16, 'a', 'g', '3', '2'),
                               Button(20, 'a', '~', 'Q', 'P')};
        const Canvas title = Button(21, 'a', '0', 'y', 'x');
        for (int i = 0; i < 12; i++) {
            s.Layer();
            if (i < 9) s.Show(0, 0, Frame9(i, 'a', '~', 'g', 'f'), -i % 3 * 8, -i / 3 * 8);
            else s.Show(0, 0, title.Cut((i - 9) * 8, 0, 8, 21), -(i - 9) * 8, 0);
            for (int f = 0; f < 3 && i < 3; f++)
                s.Show(f + 1, f + 1, bars[f].Cut(i * 8, 0, 8, bars[f].h), -i * 8, 0);
        }

        Canvas panel(310, 170, 'g');
        panel.Frame(0, 0, 310, 170, 'a'), panel.Frame(1, 1, 308, 168, '3');
        s.Start(5, "ScreenCursor"), s.Layer(), s.Show(0, 0, panel, 0, 0), s.Layer();
        for (int f = 0; f < 2; f++) {
            Canvas hand(32, 32);
            hand.Draw(Doubled(Finger(false)), 2, 6 + 2 * f);
            s.Show(f, f, Doubled(hand), 0, 0);
        }
        Canvas screen(110, 50, 'D');
        screen.Rect(0, 0, 110, 24, ':'), screen.Frame(0, 0, 110, 50, 'a');
        s.Layer(), s.Show(0, 1, screen, 0, 0);

        s.Still(8, "ButtonMigration", Badge("scroll"), 32, 32);
        s.Moving(9, "DataTransfer", 2, [](int f) { return Transfer(f); });
        s.Still(10, "Linked", Badge("heart"), 32, 32);
        s.Still(11, "Unlinked", Badge("flake"), 32, 32);
        s.Still(12, "Ranking", Badge("coin"), 32, 32);
    }};
}  // namespace
}  // namespace art
