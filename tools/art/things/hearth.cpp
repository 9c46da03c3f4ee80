// The end of the long story: everybody around the first hearth, and the letter that can be read at last.
#include <cmath>

#include "../kit/maps.h"
#include "events.h"
#include "portraits.h"

namespace art {
namespace {
// One tone darker: who stands away from the fire.
const std::string& Dimmer() {
    static const std::string pairs = [] {
        std::string s;
        for (Ramp r : {"*bcdefg~", "ahijklm", "iXYZ5&", "hnopqr", "stuvw", "axyz0!", "i1234@",
                       "GABCDEF", "hIJKLM", "SNOPQR", "N_|", "sSTU", "sVW8", "V6789", "s}{]["})
            for (const char* k = r; k[1]; k++)
                if (s.find(k[1]) == s.npos || s.find(k[1]) % 2) s += k[1], s += k[0];
        return s;
    }();
    return pairs;
}

// A flame whose tongues lick upwards; eight frames, then again.
void Flame(Canvas& c, double x0, double foot, double w, double h, int frame, double phase) {
    constexpr const char* tones = "z234g";
    for (int k = 0; k < 5; k++) {
        const double size = 1 - k * .19;
        for (int i = 0; i <= int(h * size); i++) {
            const double t = i / (h * size), wave = (frame / 8. + phase) * 6.2832;
            const double half = w / 2 * size * std::sqrt(std::max(0., 1 - t)) * (1 - .35 * t) *
                                (t < .12 ? .75 + t * 2 : 1);
            const double mid =
                x0 + 2.2 * t * std::sin(wave - t * 4.5) + t * 1.2 * std::cos(phase * 9);
            for (int x = int(std::ceil(mid - half)); x <= int(std::floor(mid + half)); x++)
                c.Set(x, int(foot) - i, tones[k]);
        }
    }
}

// Folded in four, so that its parts catch the light in turn.
void Letter(Canvas& c, int x, int y, int w, int h) {
    const Maps maps(dataDir + "hearth.txt");
    Canvas p(w, h + 2);
    for (int u = 0; u < w; u++) {
        const int fold = (w - 1 - u) * 4 / w, in = (w - 1 - u) % (w / 4), sag = in * 2 / (w / 4);
        const int top = fold % 2 ? 1 - sag : sag;
        p.Rect(u, top, 1, h, fold % 2 ? '&' : 'g'), p.Set(u, top, '~'), p.Set(u, top + h - 1, '%'),
            p.Set(u, top + h - 2, '&');
        if (!in && fold) p.Rect(u, top + 1, 1, h - 2, 'f');
    }
    int row = 4;
    for (const char* sign : {"o", "ka", "e", "ri"})
        p.Draw(maps[sign].pic.Swapped("#a"), w - 10, row), row += 9;
    for (int k = 0; k < 5; k++)  // thirty names
        for (int i = 0; i < 6; i++) {
            const int u = w - 15 - k * 5, v = 4 + i * 5;
            p.Rect(u, v, 3, 1, 'd'), p.Rect(u + 1, v + 1, 1, 3, 'd'),
                p.Rect(u + (i + k) % 3, v + 2 + (i * k) % 2, 2, 1, 'd');
        }
    p.Rect(3, h - 5, w - 15, 1, 'd');  // and a line for one more
    p.Outline('a');
    Canvas rim(w + 2, h + 4);
    rim.Draw(p, 1, 1), rim.Outline('a');
    c.Draw(rim, x - 1, y - 1);
}

void Hand(Canvas& c, int x, int y, const char* sleeve, bool right) {
    static const Canvas hand = Pixels("...444\n..4333\nZZ4333\n5ZZ332\nZZZ322\nYZZ322\n.YY22.");
    Canvas p(10, 11);
    p.Draw(hand.Swapped(Tones("234", sleeve)), 2, 2), p.Outline('a');
    c.Draw(right ? p : p.Mirrored(), x, y);
}

void Bust(Canvas& c, const char* who, int x, int y, Mood m, bool right) {
    Canvas p = Portrait(who, m);
    if (right) p = p.Mirrored();
    c.Draw(p, x, y);
    const Canvas hem = p.Cut(0, p.h - 2, p.w, 1).Swapped(Dimmer()).Swapped(Dimmer());
    for (int below = y + p.h; below < c.h; below++) c.Draw(hem, x, below);
}

// The wall behind all, lit from below in rings.
Canvas Wall() {
    Canvas c(180, 80, 'k');
    for (int x = 4; x < 180; x += 11) {
        c.Rect(x, 0, 1, 80, 'j');
        c.Rect(x + 3 + x % 5, x % 29, 1, 14, 'j'), c.Rect(x + 5, 40 - x % 17, 1, 9, 'j');
    }
    const Canvas near = c, mid = c.Swapped(Dimmer()), far = mid.Swapped(Dimmer());
    for (int y = 0; y < 80; y++)
        for (int x = 0; x < 180; x++) {
            const double d = std::hypot((x - 90) * .8, y - 58) + (x / 2 + y / 2) % 2 * 3;
            c.Set(x, y, (d < 34 ? near : d < 58 ? mid : far).Get(x, y));
        }
    c.Rect(0, 0, 180, 4, 'i'), c.Rect(40, 0, 100, 3, 'j'), c.Rect(0, 4, 180, 1, 'a');
    return c;
}
}  // namespace

Canvas Hearth(int frame) {
    const int lick = frame / 2;
    Canvas c = Wall(), back(180, 80);
    Bust(back, "keeper", -8, 13, Still, true), Bust(back, "chosuke", 154, 12, Still, false);
    Bust(back, "koma", 39, 11, Speaking, true), Bust(back, "sankichi", 108, 12, Still, false);
    Bust(back, "mozu", 15, 7, Still, true), Bust(back, "bokusai", 131, 7, Still, false);
    c.Draw(back.Swapped(Dimmer()), 0, 0);
    Bust(c, "vadrin", 1, 44, Blinking, true), Bust(c, "general", 146, 44, Blinking, false);
    Bust(c, "asahi", 34, 44, Speaking, true), Bust(c, "kiku", 112, 44, Speaking, false);
    Letter(c, 71, 5, 38, 41);
    Hand(c, 63, 39, "BCD", false), Hand(c, 107, 39, "opq", true);
    c.Rect(64, 73, 52, 7, 'k'), c.Rect(64, 73, 52, 1, 'm'), c.Rect(66, 76, 48, 4, 'c'),
        c.Rect(66, 75, 48, 1, 'h'), c.Frame(63, 72, 54, 9, 'a');
    for (int x : {70, 102}) c.Rect(x, 77, 9, 2, 'i'), c.Rect(x, 77, 9, 1, 'z');
    Flame(c, 83, 77, 14, 19, lick, .1), Flame(c, 97, 77, 13, 16, lick, .6),
        Flame(c, 90, 78, 17, 26, lick, .35);
    for (int i = 0; i < 4; i++) {  // sparks
        const int rise = (frame + i * 5) % 16,
                  x = 76 + i * 9 + (rise / 3 + i) % 2 * (i % 2 ? 2 : -2);
        if (rise < 12) c.Rect(x, 70 - rise * 2 + i * 2, 1, 2, rise < 6 ? '4' : '2');
    }
    return c;
}

}  // namespace art
