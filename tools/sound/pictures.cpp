// Pictures of sound: what sounds when, at which height and how loud.
#include <zlib.h>

#include <algorithm>
#include <complex>
#include <fstream>

#include "tools/sound/check.h"

namespace sound {
namespace {

using Complex = std::complex<double>;

// A Fourier transform in place. The number of values must be a power of two, because the halves
// are halved again down to single values.
void transform(std::vector<Complex>& x) {
    std::size_t n = x.size();
    // Puts each value where its index read backwards in binary points; j counts in that mirrored
    // way. With 8 values, 1 goes to 4 and 3 to 6. The test i < j swaps each pair once, as a second
    // swap would undo the first.
    for (std::size_t i = 1, j = 0; i < n; ++i) {
        std::size_t bit = n >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(x[i], x[j]);
    }
    // Joins neighbouring results into ones twice as long. w is the turn for the second half, moved
    // on by one step for each k.
    for (std::size_t len = 2; len <= n; len *= 2) {
        Complex turn = std::polar(1., -2 * pi / double(len));
        for (std::size_t i = 0; i < n; i += len) {
            Complex w = 1;
            for (std::size_t k = 0; k < len / 2; ++k, w *= turn) {
                Complex a = x[i + k], b = x[i + k + len / 2] * w;
                x[i + k] = a + b, x[i + k + len / 2] = a - b;
            }
        }
    }
}

}  // namespace

// Power by frequency bin around one moment.
std::vector<double> spectrum(const Samples& s, long long from, std::size_t n) {
    // The values start at 0, so the part of the window that lies before or behind the sound counts
    // as silence. That allows a negative from.
    std::vector<Complex> x(n);
    for (std::size_t i = 0; i < n; ++i) {
        long long k = from + (long long)i;
        if (k >= 0 && k < (long long)s.size())
            x[i] = s[std::size_t(k)] * (.5 - .5 * std::cos(2 * pi * double(i) / double(n)));
    }
    transform(x);
    std::vector<double> p(n / 2);
    // The window halves a sine and the transform splits it in two, so its peak is a quarter of
    // amplitude times n. The 16 undoes this: a full-scale sine in the middle of a bin gives 1,
    // which is 0 dB.
    for (std::size_t i = 0; i < n / 2; ++i) p[i] = std::norm(x[i]) / double(n) / double(n) * 16;
    return p;
}

Samples mono(const Stereo& s) {
    Samples m(s.l.size());
    for (std::size_t i = 0; i < m.size(); ++i) m[i] = (s.l[i] + s.r[i]) / 2;
    return m;
}

namespace {

// Rows of red, green and blue bytes from the top down, dark grey at first. dot ignores places
// outside, so the drawing code need not cut its shapes to fit. Colours must lie within 0 to 255.
struct Picture {
    int w, h;
    std::vector<std::uint8_t> p;
    Picture(int width, int height) : w(width), h(height), p(std::size_t(w * h * 3), 18) {}
    void dot(int x, int y, int r, int g, int b) {
        if (x < 0 || y < 0 || x >= w || y >= h) return;
        auto* q = &p[std::size_t((y * w + x) * 3)];
        q[0] = std::uint8_t(r), q[1] = std::uint8_t(g), q[2] = std::uint8_t(b);
    }
    void box(int x, int y, int dx, int dy, int r, int g, int b) {
        for (int j = y; j < y + dy; ++j)
            for (int i = x; i < x + dx; ++i) dot(i, j, r, g, b);
    }
    void save(const std::string& path) const {  // PNG
        // PNG wants a filter byte before each row; 0 means that the pixels follow as they are.
        std::string raw;
        for (int y = 0; y < h; ++y)
            raw += '\0', raw.append(reinterpret_cast<const char*>(&p[std::size_t(y * w * 3)]),
                                    std::size_t(w * 3));
        // Numbers in a PNG have their highest byte first, whatever the machine uses.
        auto word = [](std::uint32_t v) {
            return std::string{char(v >> 24), char(v >> 16), char(v >> 8), char(v)};
        };
        // An upper bound at first. compress2 replaces it with the true length, and the string is
        // cut to that.
        uLongf size = compressBound(raw.size());
        std::string z(size, '\0');
        compress2(reinterpret_cast<Bytef*>(z.data()), &size,
                  reinterpret_cast<const Bytef*>(raw.data()), raw.size(), 9);
        z.resize(size);
        std::ofstream out(path, std::ios::binary);
        // The body begins with the four letters of its type. The checksum covers them but the
        // length does not, hence the 4.
        auto chunk = [&](const std::string& body) {
            auto crc = std::uint32_t(
                crc32(0, reinterpret_cast<const Bytef*>(body.data()), uInt(body.size())));
            out << word(std::uint32_t(body.size() - 4)) << body << word(crc);
        };
        out << "\x89PNG\r\n\x1a\n";
        // The explicit length is needed because the text contains zero bytes, at which a plain
        // literal would end.
        chunk("IHDR" + word(std::uint32_t(w)) + word(std::uint32_t(h)) +
              std::string("\x08\x02\0\0\0", 5));
        chunk("IDAT" + z), chunk("IEND");
    }
};

void heat(Picture& pic, const Samples& s, int x0, int y0, int w, int h) {  // 40 Hz to 16 kHz, 80 dB
    const std::size_t n = 4096;
    for (int x = 0; x < w; ++x) {
        // The window is centred on the moment of its column, so at both edges half of it lies
        // outside the sound.
        auto p = spectrum(s, (long long)(double(x) / w * double(s.size())) - (long long)n / 2, n);
        for (int y = 0; y < h; ++y) {
            // Each row covers the same ratio of frequencies, so an octave is equally high
            // everywhere. The top row ends at 40 * 400 = 16000 Hz, which must not exceed half the
            // sample rate, or the bins would run past the spectrum.
            double lo = 40 * std::pow(400., double(h - 1 - y) / h),
                   hi = 40 * std::pow(400., double(h - y) / h), v = 0;
            // Low rows are narrower than one bin. They take at least one, or they would stay
            // black.
            std::size_t a = std::size_t(lo / rate * double(n)),
                        b = std::max(a + 1, std::size_t(hi / rate * double(n)));
            for (std::size_t i = a; i < b; ++i) v = std::max(v, p[i]);
            // -95 dB and less is black, -20 dB and more is white. Red comes first, then green and
            // blue: halfway the colour is 242, 63, 76.
            double t = std::clamp((10 * std::log10(v + 1e-12) + 95) / 75, 0., 1.);
            pic.dot(x0 + x, y0 + y, int(255 * std::min(1., t * 1.9)),
                    int(255 * std::clamp(t * 2 - .75, 0., 1.)),
                    int(255 * (t < .4 ? t : std::clamp(t * 3 - 2, .4 - (t - .4), 1.))));
        }
    }
}

const int colours[][3] = {{255, 210, 80},  {240, 90, 90},   {90, 200, 120},  {100, 170, 255},
                          {220, 130, 240}, {250, 150, 70},  {130, 220, 220}, {200, 200, 200},
                          {170, 140, 110}, {255, 170, 200}, {150, 160, 60}};

}  // namespace

void drawTune(const Score& score, const Stereo& s, const std::string& path) {
    const int w = 1600;
    Picture pic(w, 860);
    double seconds = double(s.l.size()) / rate;
    auto x = [&](double t) { return int(t / seconds * w); };
    for (auto& b : score.bars) pic.box(x(score.time(b.beat)), 0, 1, 300, 50, 50, 60);
    for (auto& p : score.parts) pic.box(x(score.time(p.beat)), 0, 2, 300, 130, 130, 150);
    int c = 0;
    for (auto& v : score.voices) {
        auto& k = colours[c++ % 11];
        for (auto& n : v.notes) {
            // A semitone is 4.4 pixels: pitch 36 lies at 270 and pitch 96 at 6. Drums have no
            // pitch and share eight lines at the bottom, chosen by their letter. The stronger a
            // note, the brighter its box, from 40 percent upwards.
            int y = n.drum ? 298 - (n.drum % 8) * 3 : 270 - int((n.pitch - 36) * 4.4);
            pic.box(x(n.time), y, n.drum ? 2 : std::max(2, x(n.time + n.seconds) - x(n.time) - 1),
                    4, int(k[0] * (.4 + .6 * n.strength)), int(k[1] * (.4 + .6 * n.strength)),
                    int(k[2] * (.4 + .6 * n.strength)));
        }
    }
    heat(pic, mono(s), 0, 305, w, 400);
    // The hop is the time of one column, so the values can be drawn one per pixel.
    auto curve = loudnessCurve(s, .4, seconds / w);
    for (int y : {-10, -20, -30, -40}) pic.box(0, 710 - (y + 5) * 4, w, 1, 60, 60, 70);
    for (std::size_t i = 0; i < curve.size(); ++i) {
        // Four pixels to a decibel: -5 lies at 710 and -42, the lowest shown, at 858.
        int y = 710 - int((std::max(-42., curve[i]) + 5) * 4);
        pic.box(int(i) + 2, y, 1, 858 - y, 70, 120, 90),
            pic.box(int(i) + 2, y, 1, 2, 170, 255, 190);
    }
    pic.save(path);
}

// Shows the finished clips and not the scores, so the OGG files of the effects must exist by now.
// Loops are left out.
void drawEffects(const std::vector<Score>& scores, const std::string& clips,
                 const std::string& path) {
    std::vector<const Score*> small;
    for (auto& s : scores)
        if (!s.loop) small.push_back(&s);
    if (small.empty()) return;
    const int w = 300, h = 260, across = 5;
    // The number of rows is rounded up: seven clips in fives need two.
    Picture sheet(w * across, h * int((small.size() + across - 1) / across));
    for (std::size_t i = 0; i < small.size(); ++i) {
        Samples m = mono(readOgg(clips + "/" + small[i]->file + ".ogg"));
        int x = int(i) % across * w, y = int(i) / across * h;
        heat(sheet, m, x, y, w - 4, 190);
        for (int k = 0; k < w - 4; ++k) {
            float top = 0;
            // The highest peak of each column is kept, so a short click does not vanish between
            // the pixels.
            for (std::size_t a = std::size_t(double(k) / (w - 4) * double(m.size())),
                             b = a + m.size() / std::size_t(w - 4);
                 a < b && a < m.size(); ++a)
                top = std::max(top, std::abs(m[a]));
            int d = int(top * 30);
            sheet.box(x + k, y + 224 - d, 1, 2 * d + 1, 170, 255, 190);
        }
    }
    sheet.save(path);
}

}  // namespace sound
