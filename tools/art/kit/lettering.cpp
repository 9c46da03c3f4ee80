/*
 * Draws letters on canvases, where '.' is empty. Brush leaves a trail of discs along a curve;
 * Emboss takes a flat shape and returns it with edges, rims and thickness. Label sets small
 * capitals from two strips in a text file, which it reads on first use.
 */
#include "lettering.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <string_view>

#include "digits.h"
#include "maps.h"

namespace art {

// Fewer than two dots draw nothing.
void Brush(Canvas& c, const std::vector<Dot>& p, char ink) {
    auto at = [&](size_t i, double t) {  // between dots i and i + 1
        const Dot &a = p[i ? i - 1 : 0], &b = p[i], &d = p[i + 1],
                  &e = p[std::min(i + 2, p.size() - 1)];
        // Catmull-Rom: t = 0 gives l and t = 1 gives m, so the curve meets the dots; k and n only
        // bend it. At the ends a dot stands in for its missing neighbour.
        auto mix = [t](double k, double l, double m, double n) {
            return .5 * (2 * l + (m - k) * t + (2 * k - 5 * l + 4 * m - n) * t * t +
                         (3 * l - k - 3 * m + n) * t * t * t);
        };
        return Dot{mix(a.x, b.x, d.x, e.x), mix(a.y, b.y, d.y, e.y), b.w + (d.w - b.w) * t};
    };
    for (size_t i = 0; i + 1 < p.size(); i++)
        for (int k = 0; k <= 40; k++) {
            Dot d = at(i, k / 40.);
            double r = d.w / 2;
            for (int y = int(d.y - r) - 1; y <= d.y + r + 1; y++)
                for (int x = int(d.x - r) - 1; x <= d.x + r + 1; x++)
                    if (std::hypot(x + .5 - d.x, y + .5 - d.y) <= r) c.Set(x, y, ink);
        }
}

Canvas Emboss(const Canvas& s, const Relief& r) {
    // The bands share only the rows in use: two bands over rows 0 to 6 give rows 0 to 3 to the
    // first and 4 to 6 to the second.
    int n = int(std::string_view(r.fill).size()), top = s.h, end = 0;
    for (int y = 0; y < s.h; y++)
        for (int x = 0; x < s.w; x++)
            if (s.Get(x, y) != '.') top = std::min(top, y), end = y + 1;
    Canvas c(s.w, s.h);
    for (int y = 0; y < s.h; y++)
        for (int x = 0; x < s.w; x++) {
            if (s.Get(x, y) == '.') continue;
            bool lit =
                s.Get(x, y - 1) == '.' || (s.Get(x - 1, y) == '.' && s.Get(x - 1, y - 1) == '.');
            bool dark =
                s.Get(x, y + 1) == '.' || (s.Get(x + 1, y) == '.' && s.Get(x + 1, y + 1) == '.');
            c.Set(x, y,
                  lit    ? r.lit
                  : dark ? r.dark
                         : r.fill[(y - top) * n / std::max(1, end - top)]);
        }
    for (const char* k = r.rims; *k; k++) c.Outline(*k, k == r.rims);
    Canvas all(s.w, s.h);
    // The foot goes down first, at full depth; the body then covers it from one row higher,
    // leaving its lowest edge.
    for (int i = r.thick; i > 0; i--)
        for (int y = 0; y < s.h; y++)
            for (int x = 0; x < s.w; x++)
                if (c.Get(x, y) != '.') all.Set(x, y + i, i == r.thick ? r.foot : r.body);
    all.Draw(c, 0, 0);
    return all;
}

Canvas Label(const std::string& words, char ink) {
    // Read once, so dataDir must be set before the first label.
    static const Maps maps(dataDir + "labels.txt");
    const int n = int(words.size());
    // Three columns and a gap for each character, without a gap after the last.
    Canvas c(4 * n - 1, 5);
    for (int i = 0; i < n; i++) {
        const char k = char(std::toupper(words[size_t(i)]));
        if (std::isdigit(k)) c.Draw(DigitShape(k - '0', 3, 5), 4 * i, 0);
        else if (k >= 'N' && k <= 'Z') c.Draw(maps["N"].pic.Cut((k - 'N') * 4, 0, 3, 5), 4 * i, 0);
        else if (k >= 'A' && k < 'N') c.Draw(maps["A"].pic.Cut((k - 'A') * 4, 0, 3, 5), 4 * i, 0);
        else if (k == '-') c.Rect(4 * i, 2, 3, 1, '#');
    }
    return c.Swapped(std::string{'#', ink});
}

}  // namespace art
