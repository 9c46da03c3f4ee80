// Sheets of the pad and of the arrows in windows: pictures with names, whose pieces have fixed places.
// Those of the pad are laid out for a sheet 512 wide; the program scales them, and so does At.
#include "../kit/digits.h"
#include "../kit/lettering.h"
#include "../kit/sets.h"
#include "../things/pad.h"
#include "../things/ui.h"

namespace art {
namespace {
int Scaled(int v) { return (v * 3 + 2) / 4; }
void At(Canvas& sheet, int u, int v, const Canvas& c) { sheet.Draw(c, Scaled(u), Scaled(v)); }

Canvas SwitchSign(bool full) {
    Canvas c(17, 9);
    c.Rect(1, 1, 15, 7, 'g'), c.Rect(1, full ? 4 : 6, 15, full ? 4 : 2, 'z');
    if (full) c.Rect(7, 5, 3, 2, '4');
    c.Frame(0, 0, 17, 9, 'a');
    return c;
}

// A soft key without a word is no key: its places in the two sheets stay empty, also those of the wood
// behind it.
Canvas Keypad() {
    Canvas s(384, 192);
    At(s, 0, 0, PadFace());
    At(s, 1, 161, PadKey(55, 28, false));
    At(s, 75, 161, PadKeyGlow(61, 35, 55, 28, 4, 5).Cut(0, 0, 61, 35));
    At(s, 0, 198, PadKey(56, 15, false));
    At(s, 320, 230, PadKeyGlow(62, 17, 54, 13, 4, 2));
    constexpr int place[5][2] = {{323, 1}, {379, 117}, {323, 59}, {323, 117}, {157, 161}};
    for (int k = 0; k < 5; k++) At(s, place[k][0], place[k][1], PadPressed(k));
    At(s, 432, 13, Icon("blossom")), At(s, 454, 13, Icon("sun"));
    for (int y : {0, 53}) At(s, 432, y, Label("VADRIN", 'm').Cut(-8, -2, 39, 9));
    At(s, 432, 65, SwitchSign(true)), At(s, 453, 65, SwitchSign(false));
    return s;
}

Canvas Bands() {
    Canvas s(384, 192);
    At(s, 0, 0, PlainFace()), At(s, 0, 67, UpperBand()), At(s, 0, 118, LowerBand());
    return s;
}

Canvas Clock() {
    Canvas s(128, 64);
    for (int d = 0; d < 10; d++) s.Draw(Digit(d, 8, 10, 'g', 'm'), 2 + 10 * d, 1);
    for (int y : {3, 7}) s.Rect(102, y, 3, 3, 'a'), s.Rect(103, y + 1, 1, 1, 'g');
    s.Draw(Label("AM", 'm'), 107, 1), s.Draw(Label("PM", 'm'), 107, 7);
    for (int k = 0; k < 14; k++) s.Draw(Battery(k, false), 21 * (k % 5), 15 + 12 * (k / 5));
    s.Draw(Battery(13, true), 84, 39);
    return s;
}

// The marker around a chosen row: orange, hollow, its middle stretched. It is drawn larger than the row, whose
// neighbours' letters show through its edge.
void Marker(Canvas& s, int x, int y) {
    Canvas ends(14, 26);
    ends.Rect(0, 2, 14, 22, 'a'), ends.Rect(1, 3, 12, 20, '2'), ends.Rect(2, 4, 10, 18, '.');
    for (int i : {0, 13})
        for (int j : {2, 23}) ends.Set(i, j, '.');
    s.Draw(ends.Cut(0, 0, 7, 26), x, y), s.Draw(ends.Cut(7, 0, 7, 26), x + 17, y);
    for (int i = 0; i < 8; i++) s.Draw(ends.Cut(6, 0, 1, 26), x + 8 + i, y);
}

Canvas Buttons() {
    Canvas s(128, 128);
    for (int right = 0; right < 2; right++) {
        s.Draw(Arrow(right, false, 15, 20), 15 * right, 57);
        Canvas glow(20, 26), key(20, 26);
        key.Draw(Arrow(right, true, 15, 20), 2, 3);
        glow = key, glow.Outline('4', true), glow.Outline('3'), glow.Draw(key, 0, 0);
        s.Draw(glow, right ? 52 : 31, 57);
        s.Draw(RoundKey(right ? '+' : '-', false, 22, 21), right ? 24 : 1, 85);
        Canvas round(28, 28);
        round.Draw(RoundKey(right ? '+' : '-', true, 24, 23), 2, 2);
        round.Outline('4'), round.Outline('3');
        s.Draw(round, right ? 76 : 47, 85);
    }
    Marker(s, 70, 1);
    s.Draw(Knob(9, 23), 73, 57);
    return s;
}

const SetPart SHEETS{"system", [](SpriteSet& s) {
                         s.Image("keypad01", Keypad()), s.Image("keypad02", Bands());
                         s.Image("battery", Clock()), s.Image("buttoneffect", Buttons());
                         s.Image("notes", Icon("scroll").Cut(-2, -4, 63, 22));
                     }};
}  // namespace
}  // namespace art
