// Voices to a finished clip: filters, room, loudness, limiter; and the OGG files.
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <deque>
#include <memory>
#include <stdexcept>

#include "tools/sound/sound.h"

namespace sound {
namespace {

// Keeps the last two inputs and outputs, so each channel needs its own and samples must come in
// order. With the starting values, b0 of 1 and the rest 0, the signal passes unchanged.
struct Biquad {
    double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double step(double x) {
        double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
    // A second-order Butterworth filter, cutting below hz if high is set and above it otherwise.
    // Dividing by n makes the leading feedback coefficient 1, which step takes for granted. At 0
    // Hz the low pass has gain 1: both b0 + b1 + b2 and 1 + a1 + a2 come to 2(1 - c) / n.
    static Biquad pass(double hz, bool high) {
        double w = 2 * pi * hz / rate, c = std::cos(w), a = std::sin(w) / 1.4142, n = 1 + a;
        Biquad f;
        f.b0 = f.b2 = (high ? 1 + c : 1 - c) / 2 / n, f.b1 = (high ? -(1 + c) : 1 - c) / n,
        f.a1 = -2 * c / n, f.a2 = (1 - a) / n;
        return f;
    }
};

// A loop's last seconds are passed through first and not kept: its beginning then knows its end.
template <class F>
void around(Stereo& s, bool loop, F step) {
    // Eight seconds are enough to settle, or the whole loop if it is shorter. A sound that does
    // not loop starts from silence.
    std::size_t all = s.l.size(), before = loop ? std::min(all, std::size_t(8 * rate)) : 0;
    for (std::size_t i = all - before; i < all; ++i) step(i, false);
    for (std::size_t i = 0; i < all; ++i) step(i, true);
}

// Works in place. The first run of a loop must not write, or the second would filter samples that
// had been filtered already.
void filter(Stereo& s, bool loop, double hz, bool high) {
    Biquad l = Biquad::pass(hz, high), r = l;
    around(s, loop, [&](std::size_t i, bool keep) {
        double a = l.step(s.l[i]), b = r.step(s.r[i]);
        if (keep) s.l[i] = float(a), s.r[i] = float(b);
    });
}

// A small hall: sixteen delay lines that feed one another.
void reverb(const Stereo& in, Stereo& out, bool loop, double seconds) {
    // The lengths are primes, so the echoes of two lines seldom fall together and the hall does
    // not ring at one pitch.
    static const std::array<int, 16> lengths = {887,  1031, 1151, 1283, 1399, 1511, 1637, 1759,
                                                1889, 2003, 2131, 2269, 2383, 2521, 2659, 2791};
    std::array<std::vector<float>, 16> lines;
    std::array<double, 16> keep{}, dull{};
    std::array<std::size_t, 16> at{};
    // The factor for one trip through a line is chosen so that the level is down by 60 dB after
    // the given seconds, however long the line. A line a tenth of that time long keeps 10^-.3,
    // about half, on each trip.
    for (std::size_t i = 0; i < 16; ++i)
        lines[i].resize(std::size_t(lengths[i])),
            keep[i] = std::pow(10, -3 * lengths[i] / (seconds * rate));
    // The hall answers 16 ms after the dry sound.
    std::size_t wait = std::size_t(.016 * rate), all = in.l.size();
    // Despite their names these cut what lies below 180 Hz, so that deep bass does not fill the
    // hall.
    Biquad lowL = Biquad::pass(180, true), lowR = lowL;
    around(out, loop, [&](std::size_t i, bool use) {
        double l = 0, r = 0;
        // A loop takes its delayed input from round the end: with 1000 samples and a wait of 300,
        // sample 0 hears sample 700. The inner remainder keeps the index from going negative when
        // the loop is shorter than the wait.
        if (i >= wait || loop) {
            std::size_t k = (i + all - wait % all) % all;
            l = lowL.step(in.l[k]), r = lowR.step(in.r[k]);
        }
        std::array<double, 16> x;
        double a = 0, b = 0;
        for (std::size_t j = 0; j < 16; ++j) {
            // The slot is read here and overwritten further down, so the delay is the full length
            // of the line. Even lines are heard on the left and odd ones on the right, half of
            // each with turned sign. Only what goes back is dulled, so high tones die away sooner
            // than low ones.
            double y = lines[j][at[j]];
            dull[j] += (y - dull[j]) * .62;
            x[j] = dull[j] * keep[j];
            (j & 1 ? b : a) += (j & 2 ? -y : y);
        }
        // Four rounds of sums and differences mix each line into all sixteen. Each round doubles
        // the energy, so the values end up four times as large, and the .25 below takes that back.
        // With a larger factor the feedback could grow instead of dying away.
        for (std::size_t h = 1; h < 16; h *= 2)
            for (std::size_t j = 0; j < 16; ++j)
                if (!(j & h)) {
                    double p = x[j], q = x[j | h];
                    x[j] = p + q, x[j | h] = p - q;
                }
        for (std::size_t j = 0; j < 16; ++j) {
            lines[j][at[j]] = float(x[j] * .25 + (j & 1 ? r : l) * .3);
            if (++at[j] == lines[j].size()) at[j] = 0;
        }
        // The lines run during the first pass of a loop too, but only the second may add to the
        // output, or the hall would be heard twice.
        if (use) out.l[i] += float(a * .5), out.r[i] += float(b * .5);
    });
}

// A slow hand on the fader: halves what strays from the mean loudness.
void ride(Stereo& s) {
    std::size_t all = s.l.size(), step = std::size_t(.25 * rate);
    // Windows of 3.2 s that start 1.6 s early are centred on their points, one each quarter of a
    // second. The start is taken from the loop's end, which is why render calls this for loops
    // only.
    auto curve = loudnessCurve(s, 3.2, .25, 1.6);
    double mean = loudness(s);
    std::size_t points = all / step + 1;
    auto wish = [&](std::size_t i) {
        // With a mean of -16 and a curve at -22 the wish is +3 dB. Passages further than 8 dB from
        // the mean get no more than 4 dB.
        return std::clamp((mean - curve[std::min(i % points, curve.size() - 1)]) * .5, -4., 4.);
    };
    for (std::size_t i = 0; i < all; ++i) {
        std::size_t k = i / step;
        // Between two points the gain moves evenly in dB. The last stretch leads back to the first
        // point, so no step is heard where the loop joins.
        double x = double(i % step) / double(step), a = wish(k),
               b = (k + 1) * step >= all ? wish(0) : wish(k + 1);
        // The last stretch may be shorter than a step. It is measured by its own length, so that
        // it still arrives at the first point's gain.
        if ((k + 1) * step >= all) x = double(i - k * step) / double(all - k * step);
        float g = float(gain(a + (b - a) * x));
        s.l[i] *= g, s.r[i] *= g;
    }
}

// The gain is the least that any sample within reach needs, smoothed over the same reach.
void limit(Stereo& s, bool loop, double ceiling) {
    const long long reach = 180, all = (long long)s.l.size();
    // Both channels get the same gain, set by the louder one, so the stereo image stays in place.
    // A peak of .9 under a ceiling of .6 needs .667.
    auto need = [&](long long i) {
        double peak = std::max(std::abs(s.l[std::size_t(i)]), std::abs(s.r[std::size_t(i)]));
        return peak > ceiling ? ceiling / peak : 1;
    };
    std::vector<double> first;  // a loop's end looks at its beginning, which is turned down by then
    for (long long i = 0; loop && i < 2 * reach; ++i) first.push_back(need(i % all));
    auto get = [&](long long i) {
        if (i >= 0 && i < all) return need(i);
        return !loop ? 1. : i < 0 ? need((i % all + all) % all) : first[std::size_t(i - all)];
    };
    // Needs rise from front to back, so the front is the least of the last 361. A new need throws
    // out the larger or equal ones before it, since they can never be the least again.
    std::deque<std::pair<long long, double>> best;
    // A ring of the last 361 minima, with their sum kept up to date. It starts at 1, no reduction.
    std::vector<double> low(2 * reach + 1, 1);
    double sum = double(low.size());
    // The sample written lies 360 behind the one read, so get sees levels not yet turned down.
    // Each of the 361 minima averaged for a sample comes from a window that contains it, so their
    // mean is at most what that sample needs and the ceiling holds.
    for (long long i = -2 * reach; i < all + 2 * reach; ++i) {
        double now = get(i);
        while (!best.empty() && best.back().second >= now) best.pop_back();
        best.push_back({i, now});
        while (best.front().first < i - 2 * reach) best.pop_front();
        double& oldest = low[std::size_t(i + 2 * reach) % low.size()];
        sum += best.front().second - oldest, oldest = best.front().second;
        if (long long at = i - 2 * reach; at >= 0) {
            float g = float(sum / double(low.size()));
            s.l[std::size_t(at)] *= g, s.r[std::size_t(at)] *= g;
        }
    }
}

struct Ear {  // K weighting
    Biquad shelf, cut;
    Ear() {
        // The tangent bends the analogue frequency so that the filter lands where it should at
        // this rate. The shelf lifts high tones by h, about 1.58 or 4 dB.
        double k = std::tan(pi * 1681.974450955533 / rate), q = .7071752369554196,
               h = std::pow(10, 3.999843853973347 / 20);
        double b = std::pow(h, .4996667741545416), n = 1 + k / q + k * k;
        shelf.b0 = (h + b * k / q + k * k) / n, shelf.b1 = 2 * (k * k - h) / n,
        shelf.b2 = (h - b * k / q + k * k) / n;
        shelf.a1 = 2 * (k * k - 1) / n, shelf.a2 = (1 - k / q + k * k) / n;
        k = std::tan(pi * 38.13547087602444 / rate), q = .5003270373238773, n = 1 + k / q + k * k;
        // These three add up to 0, so a constant offset counts for nothing in the loudness.
        cut.b0 = 1, cut.b1 = -2, cut.b2 = 1, cut.a1 = 2 * (k * k - 1) / n,
        cut.a2 = (1 - k / q + k * k) / n;
    }
    double step(double x) { return cut.step(shelf.step(x)); }
};

}  // namespace

// Gives one value in dB for each window, stepping by hop. The clip is lengthened by around seconds
// on both sides, filled from its other end. It must hold at least one sample, because the start is
// taken modulo its length.
std::vector<double> loudnessCurve(const Stereo& s, double window, double hop, double around) {
    Ear l, r;
    // A clip shorter than the window becomes one window of its own length, so there is a value
    // even for the shortest effect.
    std::size_t all = s.l.size(), more = std::size_t(around * rate), count = all + 2 * more,
                w = std::min(std::size_t(window * rate), count), h = std::size_t(hop * rate);
    double sum = 0;
    std::vector<double> before, out;  // the sum where each window begins
    // Running up to and including count closes the window that ends exactly at the end. With a
    // count of 10, windows of 4 and hops of 2 they end at 4, 6, 8 and 10.
    for (std::size_t i = 0, k = (all - more % all) % all; i <= count;
         ++i, k = k + 1 < all ? k + 1 : 0) {
        if (i == before.size() * h) before.push_back(sum);
        // The energy of a window is the difference of two running sums. The tiny addend keeps the
        // logarithm finite, so silence gives about -120.7.
        if (i == out.size() * h + w)
            out.push_back(-.691 + 10 * std::log10((sum - before[out.size()]) / double(w) + 1e-12));
        double a = l.step(s.l[k]), b = r.step(s.r[k]);
        sum += a * a + b * b;
    }
    return out;
}

// Pauses must not make a clip seem quiet, so blocks are sifted twice: those at -70 or below go
// first, then those 10 dB or more under the mean of the rest. Blocks of -20, -20 and -40 have a
// first mean of -21.7; the last one falls out and the result is -20.
double loudness(const Stereo& s) {
    auto blocks = loudnessCurve(s, std::min(.4, double(s.l.size()) / rate), .1);
    auto mean = [&](double floor) {
        double sum = 0, n = 0;
        for (double b : blocks)
            if (b > floor) sum += std::pow(10, b / 10), ++n;
        // Powers are averaged, not decibels. If no block is left the answer is -100, which render
        // recognises as silence.
        return n > 0 ? 10 * std::log10(sum / n) : -100;
    };
    return mean(std::max(-70., mean(-70) - 10));
}

Mix render(const Score& score, bool keepStems) {
    double seconds = score.seconds() + (score.loop ? 0 : score.tail);
    std::size_t all = std::size_t(std::llround(seconds * rate));
    Mix mix;
    Stereo& s = mix.sound;
    s = {Samples(all), Samples(all)};
    Stereo room = s;
    // The dry sound goes to the mix in full, and a share of it to the one room that all voices and
    // layers use.
    auto join = [&](const Stereo& dry, double send) {
        for (std::size_t i = 0; i < all; ++i) {
            s.l[i] += dry.l[i], s.r[i] += dry.r[i];
            room.l[i] += float(dry.l[i] * send), room.r[i] += float(dry.r[i] * send);
        }
    };
    Stereo dry = s;
    for (auto& v : score.voices) {
        std::ranges::fill(dry.l, 0.f), std::ranges::fill(dry.r, 0.f);
        play(score, v, dry);
        // The setting high is the upper limit of the voice and low the lower one, so high asks for
        // the filter that cuts above it. Both come before the measuring, since they change the
        // loudness.
        if (double hz = value(v.set, "high", 0); hz > 0) filter(dry, score.loop, hz, false);
        if (double hz = value(v.set, "low", 0); hz > 0) filter(dry, score.loop, hz, true);
        // A level of -3 aims at -23. A voice measured at -26 is then raised by 3 dB. A silent
        // voice gets 0, as the difference to -100 would give an enormous gain.
        double now = loudness(dry),
               level = now < -90 ? 0
                                 : gain(value(v.set, "level", 0) - 20 -
                                        now);  // as loud as asked, whatever the instrument
        for (std::size_t i = 0; i < all; ++i)
            dry.l[i] = float(dry.l[i] * level), dry.r[i] = float(dry.r[i] * level);
        join(dry, value(v.set, "room", .25));
        // Stems are mono and hold the voice at its level, but without room, fades or limiter.
        if (keepStems) {
            mix.stems.push_back({v.name, dry.l});
            Samples& both = mix.stems.back().dry;
            for (std::size_t i = 0; i < all; ++i) both[i] = (both[i] + dry.r[i]) / 2;
        }
    }
    if (!score.layers.empty()) {
        std::ranges::fill(dry.l, 0.f), std::ranges::fill(dry.r, 0.f);
        // Layers share one buffer and are not brought to a set loudness, so their own strengths
        // decide the balance among them.
        int number = 0;
        for (auto& l : score.layers) play(score, l, dry, ++number);
        join(dry, .12);
    }
    reverb(room, s, score.loop, score.room);
    filter(s, score.loop, 32, true);
    if (!score.loop) {  // the last tenth fades, so that nothing is cut
        // The fade is at most .35 s and at most a fifth of the clip. It is counted from the end,
        // so the very last sample gets gain 0.
        std::size_t fade = std::min(all / 5, std::size_t(.35 * rate));
        for (std::size_t i = 0; i < fade; ++i) {
            float g = float(.5 - .5 * std::cos(pi * double(i) / double(fade)));
            s.l[all - 1 - i] *= g, s.r[all - 1 - i] *= g;
        }
    }
    // Adding 1.1 times what lies above 4500 Hz raises the highest tones to about 2.1 times, some 6
    // dB. Scores with layers go without it.
    Biquad left = Biquad::pass(4500, true), right = left;
    if (score.layers.empty())
        around(s, score.loop, [&](std::size_t i, bool keep) {  // some air above the melody
            double a = s.l[i] + 1.1 * left.step(s.l[i]), b = s.r[i] + 1.1 * right.step(s.r[i]);
            if (keep) s.l[i] = float(a), s.r[i] = float(b);
        });
    if (score.loop) ride(s);
    for (int pass = 0; pass < 3;
         ++pass) {  // the limiter takes a little, the next pass gives it back
        // A loop is judged as a whole, an effect by its loudest .2 s, since a short blow would
        // otherwise be measured together with its long tail.
        double now = score.loop ? loudness(s) : [&] {
            auto c = loudnessCurve(s, .2, .02);
            return *std::max_element(c.begin(), c.end());
        }();
        // The gain comes before the limiter in each pass, so the last thing done to the sound is
        // to hold the ceiling. That ceiling is 11 dB above the wanted loudness but not over -2 dB:
        // -5 for a loudness of -16, and -2 for -10.
        double g = gain(score.loud - now);
        for (std::size_t i = 0; i < all; ++i)
            s.l[i] = float(s.l[i] * g), s.r[i] = float(s.r[i] * g);
        // In a battle four clips sound at once. Their sum has to stay below full scale.
        limit(s, score.loop, gain(std::min(-2., score.loud + 11)));
    }
    return mix;
}

void writeOgg(const std::string& path, const Stereo& s, const std::string& title, float quality) {
    std::remove(path.c_str());  // a running game may still play the old one from its place
    // Closes the file if anything below throws. A normal end closes it by hand to learn whether
    // that worked.
    std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file) throw std::runtime_error("cannot write " + path);
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, long(rate), quality))
        throw std::runtime_error("no encoder");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_comment_add_tag(&comment, "TITLE", title.c_str());
    vorbis_dsp_state dsp;
    vorbis_block block;
    vorbis_analysis_init(&dsp, &info);
    vorbis_block_init(&dsp, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    ogg_packet head[3], packet;
    // A decoder needs these three packets before any sound. The flush after them ends the page, so
    // the sound begins on a new one, as the format asks.
    vorbis_analysis_headerout(&dsp, &comment, &head[0], &head[1], &head[2]);
    for (auto& h : head) ogg_stream_packetin(&stream, &h);
    ogg_page page;
    auto write = [&] {
        if (std::fwrite(page.header, 1, std::size_t(page.header_len), file.get()) !=
                std::size_t(page.header_len) ||
            std::fwrite(page.body, 1, std::size_t(page.body_len), file.get()) !=
                std::size_t(page.body_len))
            throw std::runtime_error("cannot write " + path);
    };
    while (ogg_stream_flush(&stream, &page)) write();
    for (std::size_t at = 0;; at += 1024) {
        std::size_t n = at < s.l.size() ? std::min<std::size_t>(1024, s.l.size() - at) : 0;
        if (n) {
            float** buffer = vorbis_analysis_buffer(&dsp, int(n));
            std::copy_n(&s.l[at], n, buffer[0]), std::copy_n(&s.r[at], n, buffer[1]);
        }
        // Writing 0 samples tells the encoder that the sound has ended. That round must still go
        // through the loop below to fetch the last blocks, so the break comes after it.
        vorbis_analysis_wrote(&dsp, int(n));
        while (vorbis_analysis_blockout(&dsp, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&dsp, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) write();
            }
        }
        if (!n) break;
    }
    while (ogg_stream_flush(&stream, &page)) write();
    ogg_stream_clear(&stream);
    // The block and the analysis state refer to the info, so that is cleared last.
    vorbis_block_clear(&block), vorbis_dsp_clear(&dsp), vorbis_comment_clear(&comment),
        vorbis_info_clear(&info);
    // The last bytes may reach the disk only on closing, so a full disk can show itself here.
    // release() keeps the pointer from closing the file again.
    if (std::fclose(file.release()) != 0) throw std::runtime_error("cannot write " + path);
}

// The second channel is read without asking how many there are, so the file must be stereo, as
// writeOgg makes it. A negative code from the decoder ends the reading like the end of the file
// does.
Stereo readOgg(const std::string& path) {
    OggVorbis_File file;
    if (ov_fopen(path.c_str(), &file)) throw std::runtime_error("cannot read " + path);
    Stereo s;
    float** pcm;
    int part;
    for (long n; (n = ov_read_float(&file, &pcm, 4096, &part)) > 0;)
        s.l.insert(s.l.end(), pcm[0], pcm[0] + n), s.r.insert(s.r.end(), pcm[1], pcm[1] + n);
    ov_clear(&file);
    return s;
}

}  // namespace sound
