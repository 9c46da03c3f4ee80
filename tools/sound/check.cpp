// What an ear would notice, measured: figures and pictures for every score.
#include "tools/sound/check.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <fstream>
#include <future>
#include <set>
#include <span>

namespace sound {
namespace {

// Cents away from the written pitch, by comparing the sound with itself some periods later.
double tuning(const Samples& s, double pitch) {
    double period = rate / hertz(pitch);
    // Starts .12 s in, so that the attack of the note doesn't disturb the comparison.
    std::size_t from = std::size_t(.12 * rate), n = 9000;
    // Comparing many periods at once makes a sample count for less: over 1500 samples, one sample
    // more is only about 1.2 cents. A period of 100 samples gives 15 periods.
    int many = std::max(1, int(1500 / period));
    // How alike the sound is to itself, lag samples later, from -1 to 1 whatever its loudness. The
    // tiny addend keeps silence from dividing by zero.
    auto same = [&](int lag) {
        double sum = 0, a = 0, b = 0;
        for (std::size_t i = from; i < from + n && i + std::size_t(lag) < s.size(); ++i)
            sum += double(s[i]) * s[i + std::size_t(lag)], a += double(s[i]) * s[i],
                b += double(s[i + std::size_t(lag)]) * s[i + std::size_t(lag)];
        return sum / std::sqrt(a * b + 1e-20);
    };
    // Looks 1.5 percent to either side, which is about 26 cents.
    int lo = int(period * many * .985), hi = int(period * many * 1.015) + 1, best = lo;
    double top = -2;
    for (int lag = lo; lag <= hi; ++lag)
        if (double v = same(lag); v > top) top = v, best = lag;
    // The top of a parabola through the best lag and its neighbors, for a fraction of a sample:
    // .90, .99 and .94 give a shift of about +.14.
    double a = same(best - 1), b = same(best + 1), shift = (a - b) / (2 * (a - 2 * top + b));
    // A longer lag than written means a lower pitch, so flat notes come out negative.
    return 1200 * std::log2(period * many / (best + shift));
}

// In milliseconds; a positive mean is late. With a count of 0 the other two stay 0 and say
// nothing.
struct Timing {
    double mean = 0, spread = 0;
    int count = 0;
};

// Where the stem grows loud, against where the score puts the note.
Timing onsets(const Score& score, const Voice& v, const Samples& s) {
    // Also the finest step in which an onset can be placed.
    const std::size_t hop = 44;
    std::vector<double> e(s.size() / hop);
    // Sums the steps between neighboring samples, not the samples, so the bright start of a note
    // stands out from a low sound that rings on. The very first sample has no neighbor and is
    // compared with 0.
    for (std::size_t i = 0; i < e.size(); ++i)
        for (std::size_t k = 0; k < hop; ++k)
            e[i] += std::abs(s[i * hop + k] - (i * hop + k ? s[i * hop + k - 1] : 0));
    std::vector<double> off;
    double last = -1;
    for (auto& n : v.notes) {
        // Only one note per beat position is timed, and only on quarters of a beat: 1.25 passes,
        // 1.33 doesn't. Slides are left out.
        if (n.beat == last || std::abs(n.beat * 4 - std::round(n.beat * 4)) > .01 || n.slide)
            continue;
        last = n.beat;
        double whole = std::floor(n.beat + 1e-6), x = n.beat - whole;
        // Swing moves the middle of the beat and stretches both halves to fit: at .6, the
        // positions .25, .5 and .75 become .3, .6 and .8.
        x = x < .5 ? x * 2 * score.swing : score.swing + (x - .5) * 2 * (1 - score.swing);
        int at = int((score.time(whole + x) + score.start()) * rate / hop), found = -1;
        double best = 0, level = 0;
        // Searches from 45 hops before the written place to 59 after it. The bounds leave room for
        // the five hops compared on either side.
        for (int k = std::max(6, at - 45); k < at + 60 && k + 5 < int(e.size()); ++k) {
            double before = 0, after = 0;
            for (int j = 1; j < 6; ++j)
                before += e[std::size_t(k - j)], after += e[std::size_t(k + j - 1)];
            level = std::max(level, after);
            // The steepest rise wins, but it must be more than a quarter of what sounded before,
            // or the wavering of a held note would pass for an onset.
            if (double rise = after - before; rise > best && rise > before * .25)
                best = rise, found = k;
        }
        // A note without a clear rise is left out instead of being counted as on time.
        if (found >= 0) off.push_back((found - at) * 1000. * hop / rate);
    }
    Timing t;
    for (double d : off) t.mean += d / double(off.size());
    for (double d : off) t.spread += (d - t.mean) * (d - t.mean) / double(off.size());
    t.spread = std::sqrt(t.spread), t.count = int(off.size());
    return t;
}

struct Text {
    std::string s;
    // Appends to s like printf. One call adds at most 599 characters; the rest is cut off. The
    // format is argument 2 for the attribute because the hidden this is the first.
    [[gnu::format(printf, 2, 3)]] void operator()(const char* format, ...) {
        char b[600];
        va_list values;
        va_start(values, format);
        std::vsnprintf(b, sizeof b, format, values);
        va_end(values);
        s += b;
    }
};

struct Result {
    std::string text, line;
    int faults = 0;
};

// One clip, measured. Every step writes its lines to the report and counts its faults.
class Study {
public:
    // Renders the score again for its separate stems, which the finished clip doesn't have, and
    // reads that clip from its file. Only a reference to the score is kept, so it must outlive the
    // Study.
    Study(const Score& score, const std::string& clips)
        : score_(score),
          mix_(render(score, true)),
          clip_(readOgg(clips + "/" + score.file + ".ogg")),
          mono_(mono(clip_)) {}

    // The steps write to text_ in the order of the report and leave their figures in the fields,
    // so the summary line can only be built after all of them. Figures and faults add up: one
    // Study is good for one Run.
    Result Run(const std::string& report) {
        if (score_.loop) drawTune(score_, clip_, report + "/" + score_.file + ".png");
        Level();
        Loudness();
        if (score_.loop) Seam();
        for (const Part& part : score_.parts) Balance(part);
        Tuning();
        Onsets();
        for (const Voice& voice : score_.voices)
            if (value(voice.set, "lead", 0) != 0) Melody(voice);
        Clashes();

        Text line;
        line("%-16s %6.2f %6.1f %5.1f %6.1f %6.1f", score_.file.c_str(), seconds_, loud_,
             decibels(peak_), harsh_, range_);
        if (score_.loop)
            line(" %+6.1f %5.1f %5.1f %6.1f %5.0f %4d", seam_, least_, most_, worst_, spread_,
                 strong_);
        return {text_.s, line.s + "\n", faults_};
    }

private:
    void Fault(bool bad, const char* text) {
        if (bad) text_("  FAULT: %s\n", text), ++faults_;
    }
    std::size_t SampleAt(double beat) const { return std::size_t(score_.time(beat) * rate); }

    void Level() {
        double dc = 0;
        for (std::size_t i = 0; i < clip_.l.size(); ++i) {
            peak_ = std::max({peak_, double(std::abs(clip_.l[i])), double(std::abs(clip_.r[i]))});
            dc += mono_[i] / double(mono_.size());
        }
        std::vector<double> total(2048);
        // Blocks side by side are added up; the test for i == 0 gives a clip shorter than one
        // block a spectrum as well.
        for (std::size_t i = 0; i + 4096 < mono_.size() || i == 0; i += 4096) {
            auto p = spectrum(mono_, (long long)i, 4096);
            for (std::size_t k = 0; k < 2048; ++k) total[k] += p[k];
        }
        // Bin k lies at k * rate / 4096 Hz. The upper limit is left out, so that neighboring bands
        // don't both count a bin.
        auto band = [&](double from, double to) {
            double v = 0;
            for (std::size_t k = 1; k < 2048; ++k)
                if (double f = double(k) * rate / 4096; f >= from && f < to) v += total[k];
            return v;
        };
        double all = band(20, 20000);
        auto share = [&](double from, double to) {
            // The addend makes an empty band -90 dB instead of minus infinity.
            return 10 * std::log10(band(from, to) / all + 1e-9);
        };
        harsh_ = share(2000, 5000);
        loud_ = loudness(clip_);
        if (!score_.loop) {  // a short sound is as loud as its loudest fifth of a second
            auto curve = loudnessCurve(clip_, .2, .02);
            loud_ = *std::max_element(curve.begin(), curve.end());
        }
        text_("== %s: %s\n  %.2f s, %.1f LUFS, peak %.1f dB, offset %.5f\n", score_.file.c_str(),
              score_.title.c_str(), seconds_, loud_, decibels(peak_), dc);
        text_("  bands in dB of all: <120 %.1f, 120-500 %.1f, 500-2k %.1f, 2-5k %.1f, >5k %.1f\n",
              share(20, 120), share(120, 500), share(500, 2000), harsh_, share(5000, 20000));
        // Both lengths are in samples, so a clip that no longer fits a lengthened or shortened
        // score shows here.
        Fault(clip_.l.size() != mix_.sound.l.size(), "length differs from the score");
        Fault(peak_ > .98, "too near to clipping");
    }

    void Loudness() {
        // For a clip under 3 seconds the window shrinks to its whole length.
        auto slow = loudnessCurve(clip_, std::min(3., seconds_), .5);
        auto [low, high] = std::minmax_element(slow.begin(), slow.end());
        int quiet = 0, run = 0;
        // Counts steps in a row below -50, each .05 s on from the last: a run of 8 is reported as
        // .40 s.
        for (double x : loudnessCurve(clip_, .1, .05))
            run = x < -50 ? run + 1 : 0, quiet = std::max(quiet, run);
        range_ = *high - *low;
        text_("  loudness over 3 s: %.1f to %.1f; longest silence %.2f s\n", *low, *high,
              quiet * .05);
    }

    // Clicks live high up: the seam of a loop against its ordinary bar lines.
    void Seam() {
        const Samples& m = mono_;
        // The 1024 samples around a place, running on over the end of the loop: at 0 they are its
        // last 512 and its first 512. Adding the size before taking off 512 keeps the unsigned
        // index from going below zero.
        auto edge = [&](std::size_t at) {
            Samples part(1024);
            for (std::size_t i = 0; i < 1024; ++i)
                part[i] = m[(at + i + m.size() - 512) % m.size()];
            auto p = spectrum(part, 0, 1024);
            double v = 1e-14;
            // High bins only; at 44.1 kHz they reach from about 6.9 to 17.2 kHz.
            for (std::size_t k = 160; k < 400; ++k) v += p[k];
            return 10 * std::log10(v);
        };
        std::vector<double> usual;
        // Starts at 1 because bar 0 begins at the seam itself. A loop needs at least two bars, or
        // there is nothing to compare with and no middle to read below.
        for (std::size_t b = 1; b < score_.bars.size(); ++b)
            usual.push_back(edge(SampleAt(score_.bars[b].beat)));
        std::sort(usual.begin(), usual.end());
        // The median, so that one loud bar line doesn't shift it. Bar lines at -62, -60 and -55
        // give a middle of -60 and a highest of 5; a seam at -50 is then 10 above, past the limit
        // of 5 + 3.
        double middle = usual[usual.size() / 2], highest = usual.back() - middle;
        seam_ = edge(0) - middle;
        double jump = std::abs(m[0] - m.back()), step = 0;
        for (std::size_t i = 1; i < m.size(); ++i)
            step += std::abs(m[i] - m[i - 1]) / double(m.size());
        // The loop must have at least 8820 samples, or these iterators leave it.
        Samples last(m.end() - 8820, m.end()), first(m.begin(), m.begin() + 8820);
        text_(
            "  seam: jump %.4f (mean step %.4f), high band %+.1f dB against other bar lines "
            "(highest there %+.1f), loudness %.1f before, %.1f after\n",
            jump, step, seam_, highest, loudnessCurve({last, last}, .2, .2)[0],
            loudnessCurve({first, first}, .2, .2)[0]);
        // Being as bright as the brightest bar line is no fault, since a beat may start there. A
        // mean step of .002 allows a jump of .034.
        Fault(seam_ > highest + 3 || jump > step * 12 + .01, "the seam clicks");
    }

    // Leading voices against all other pitched ones.
    void Balance(const Part& part) {
        // Works on the dry stems of the new rendering, not on the clip. The end is capped because
        // a part may reach past the last sample.
        std::size_t a = SampleAt(part.beat),
                    b = std::min(mix_.sound.l.size(), SampleAt(part.beat + part.beats));
        Samples lead(b - a), rest = lead, drums = lead;
        auto loud = [](const Samples& s) { return loudness({s, s}); };
        std::string each;
        double loudest = -99;
        for (std::size_t v = 0; v < mix_.stems.size(); ++v) {
            const std::span dry(&mix_.stems[v].dry[a], b - a);
            if (std::ranges::max(dry) < 1e-4) continue;  // rests
            double level = loud({dry.begin(), dry.end()});
            if (level < -75) continue;
            // Needs a value above 0, where Run asks only for one other than 0: a voice with a
            // negative lead would get a Melody line but count here as accompaniment.
            bool leads = value(score_.voices[v].set, "lead", 0) > 0;
            bool beats = score_.voices[v].instrument == "drums";
            Samples& to = leads ? lead : beats ? drums : rest;
            for (std::size_t i = 0; i < b - a; ++i) to[i] += dry[i];
            // The lead is held against the single loudest accompanying voice as well as against
            // their sum.
            if (!leads && !beats) loudest = std::max(loudest, level);
            Text one;
            one(" %s%s %.0f", mix_.stems[v].name.c_str(), leads ? "*" : "", level);
            each += one.s;
        }
        double l = loud(lead), over = l - loud(rest);
        // These start at 99 and -99, so that the first part sets both.
        least_ = std::min(least_, over), most_ = std::max(most_, over);
        text_(
            "  part %-3s lead %+.1f dB over the accompaniment, %+.1f over its loudest voice, "
            "drums %+.1f |%s\n",
            part.name.c_str(), over, l - loudest, loud(drums) - l, each.c_str());
    }

    // Every pitch in use, one note alone.
    void Tuning() {
        std::string worst = "none";
        std::set<std::pair<std::string, int>> done;
        for (const Voice& v : score_.voices)
            for (const Note& n : v.notes) {
                // Each instrument plays each pitch once, however often the score uses it. Pitches
                // are told apart by their whole number, so 60.5 counts as done after 60.
                if (n.drum || !done.insert({v.instrument, int(n.pitch)}).second) continue;
                double cents = tuning(single(v.instrument, n.pitch, .5), n.pitch);
                // Compared without the sign but stored with it, so the report shows whether the
                // worst note is flat or sharp.
                if (std::abs(cents) > std::abs(worst_))
                    worst_ = cents, worst = v.instrument + " " + pitchName(n.pitch);
            }
        text_("  tuning: %zu pitches, worst %.1f cents (%s)\n", done.size(), worst_, worst.c_str());
        Fault(std::abs(worst_) > 12, "out of tune");
    }

    void Onsets() {
        text_("  onsets in ms against the beat:");
        for (std::size_t i = 0; i < score_.voices.size(); ++i) {
            const Voice& v = score_.voices[i];
            if (v.instrument == "pad" || v.notes.empty()) continue;
            // Stems and voices are matched by index, here and in Balance, so render must keep the
            // order of the voices.
            Timing o = onsets(score_, v, mix_.stems[i].dry);
            text_(" %s %+.0f+-%.0f (%d)", v.name.c_str(), o.mean, o.spread, o.count);
            bool sharp =
                v.instrument == "drums" || v.instrument == "koto" || v.instrument == "shamisen";
            if (sharp) spread_ = std::max(spread_, o.spread);  // a breath has no exact beginning
        }
        text_("\n");
    }

    // Leaps are rare and meant; long notes belong to the harmony, or lean on it on purpose.
    void Melody(const Voice& v) {
        text_("  %s:", v.name.c_str());
        double low = 200, high = 0;
        std::vector<Note> top;  // the melody is the highest of each chord
        // Of notes that start together the last one listed stays. It is the highest only if the
        // notes are sorted by beat and, within a chord, upward.
        for (const Note& n : v.notes)
            if (!top.empty() && n.beat < top.back().beat + .01) top.back() = n;
            else top.push_back(n);
        for (std::size_t i = 0; i < top.size(); ++i) {
            const Note& n = top[i];
            low = std::min(low, n.pitch), high = std::max(high, n.pitch);
            // More than 9 semitones, and only when the note follows within a tenth of a beat;
            // after a longer rest a jump isn't reported.
            if (i && n.beat - top[i - 1].beat - top[i - 1].beats < .1 &&
                std::abs(n.pitch - top[i - 1].pitch) > 9)
                text_(" leap %s %s-%s", Place(n.beat).c_str(), pitchName(top[i - 1].pitch).c_str(),
                      pitchName(n.pitch).c_str());
        }
        for (const Note& n : top) {
            const Chord* chord = nullptr;
            // The last chord that fits wins, so chords must be sorted by beat. The .26 lets a note
            // that comes a quarter of a beat early belong to the chord it leads into.
            for (const Chord& x : score_.chords)
                if (x.beat <= n.beat + .26) chord = &x;
            if (chord && n.beats >= 1 &&
                std::find(chord->tones.begin(), chord->tones.end(), int(n.pitch) % 12) ==
                    chord->tones.end())
                text_(" %s %s over %s", Place(n.beat).c_str(), pitchName(n.pitch).c_str(),
                      chord->name.c_str());
        }
        text_(" range %s to %s\n", pitchName(low).c_str(), pitchName(high).c_str());
    }

    // A semitone or minor ninth between two voices, by beat; and intervals too close for the bass.
    void Clashes() {
        std::map<std::string, std::vector<std::string>> clash;
        int thick = 0;
        for (double beat = 0; beat < score_.length; beat += .5) {
            // The notes that sound at this beat, with the index of their voice. A small tolerance
            // lets in notes that start slightly late and keeps out those about to end.
            std::vector<std::pair<const Note*, std::size_t>> now;
            for (std::size_t v = 0; v < score_.voices.size(); ++v)
                for (const Note& n : score_.voices[v].notes)
                    if (!n.drum && n.beat <= beat + .05 && n.beat + n.beats > beat + .12)
                        now.push_back({&n, v});
            const Bar& bar = score_.bar(beat);
            // In an even bar its first beat and its middle are strong, in an odd one only the
            // first: beats 1 and 3 of four, beat 1 of three.
            double half = int(bar.beats) % 2 ? bar.beats : bar.beats / 2;
            bool strong = std::fmod(beat - bar.beat, half) < .01;
            std::set<std::string> seen;
            for (std::size_t i = 0; i < now.size(); ++i)
                for (std::size_t k = i + 1; k < now.size(); ++k) {
                    const Note &a = *now[i].first, &b = *now[k].first;
                    // At least one of the two must begin here; otherwise a held clash would count
                    // again at every half beat.
                    if (a.beat <= beat - .05 && b.beat <= beat - .05) continue;
                    int apart = int(std::abs(a.pitch - b.pitch));
                    // Counted before the filters below, so every such pair of notes adds one,
                    // whatever its voices.
                    if (apart > 0 && apart < 5 && std::min(a.pitch, b.pitch) < 47) ++thick;
                    // A semitone, also with one or two octaves in between. A major seventh, 11,
                    // doesn't count.
                    if (apart != 1 && apart != 13 && apart != 25) continue;
                    std::string who =
                        score_.voices[now[i].second].name + "/" + score_.voices[now[k].second].name;
                    // Two voices are listed once per beat, even if several of their notes clash.
                    if (!seen.insert(who).second) continue;
                    strong_ += strong;
                    clash[who].push_back(Place(beat) + (strong ? "! " : " ") + pitchName(a.pitch) +
                                         "-" + pitchName(b.pitch));
                }
        }
        text_("  semitones: %d on strong beats; close intervals below b2: %d\n", strong_, thick);
        for (auto& [who, list] : clash) {
            text_("    %s:", who.c_str());
            // Lists the first 14 and then gives the total, so that one busy pair doesn't flood the
            // report.
            for (std::size_t i = 0; i < std::min<std::size_t>(list.size(), 14); ++i)
                text_(" %s", list[i].c_str());
            if (list.size() > 14) text_(" ... %zu", list.size());
            text_("\n");
        }
    }

    std::string Place(double beat) const {  // bar and beat as a musician counts them
        Text place;
        const Bar& bar = score_.bar(beat);
        // The bar's number is its distance from the start of score_.bars, so bar() has to return a
        // reference into that vector, not a copy. In four-beat bars, beat 9 is "3:2.0".
        place("%d:%.1f", int(&bar - score_.bars.data()) + 1, beat - bar.beat + 1);
        return place.s;
    }

    const Score& score_;
    Mix mix_;
    Stereo clip_;
    Samples mono_;
    // Computed from clip_ and therefore declared after it: members are set up in the order of
    // their declaration.
    double seconds_ = double(clip_.l.size()) / rate;

    Text text_;
    int faults_ = 0, strong_ = 0;
    double peak_ = 0, loud_ = 0, harsh_ = 0, range_ = 0, seam_ = 0;
    double least_ = 99, most_ = -99, worst_ = 0, spread_ = 0;
};

}  // namespace

// Studies every score in a thread of its own and returns the number of faults. Whatever render,
// readOgg and the drawing functions share must bear being used by several threads at once.
int check(const std::vector<Score>& scores, const std::string& clips, const std::string& report) {
    std::vector<std::future<Result>> work;
    // The threads hold references to the scores and both paths. That works because they are all
    // waited for before this function returns.
    for (auto& s : scores)
        work.push_back(std::async(std::launch::async, [&] { return Study(s, clips).Run(report); }));
    std::string head =
                    "clip                  s   LUFS  peak  2-5kHz range   seam  lead over rest  "
                    "cents  ms  semitones\n",
                rest;
    int faults = 0;
    for (auto& w : work) {
        // Waits in the order of the scores, so the report doesn't depend on which thread is done
        // first. An exception from a Study is thrown again here.
        Result r = w.get();
        head += r.line, rest += "\n" + r.text, faults += r.faults;
    }
    std::ofstream(report + "/report.txt") << head << rest;
    std::fputs(head.c_str(), stdout);

    drawEffects(scores, clips, report + "/effects.png");
    return faults;
}

}  // namespace sound
