// The instruments: plucked strings as waveguides, winds and bows as phrases of partials with breath,
// drums, wood and bells as sums of decaying modes.
#include <algorithm>
#include <array>
#include <stdexcept>

#include "tools/sound/sound.h"

namespace sound {
namespace {

// Call set before the first step. It leaves the integrator states a and b alone, so a caller may
// retune in the middle of a sound without a click. The band output peaks at q, so callers multiply
// it by k, which is 1 / q, to get a peak of 1.
struct Filter {  // state variable filter, stable while it is swept
    double g = 0, k = 1, a = 0, b = 0, low = 0, band = 0, high = 0;
    // The tangent runs to infinity at half the sample rate, so the frequency is held at .45 of it.
    // q must not be zero.
    void set(double hz, double q) { g = std::tan(pi * std::min(hz, rate * .45) / rate), k = 1 / q; }
    void step(double x) {
        high = (x - (g + k) * a - b) / (1 + g * (g + k));
        band = g * high + a, a = g * high + band;
        low = g * band + b, b = g * band + low;
    }
};

// Strength .7 is the reference and gives gain(0); each .1 above or below it moves the argument by
// 3. Instruments are first brought to a fixed level and then multiplied by this.
double size(double strength) { return gain((strength - .7) * 30); }

// Root mean square of the opening of a sound. The tiny starting sum and the divisor of at least 1
// keep the result above zero for silent or empty samples, because callers divide by it.
double power(const Samples& s, double seconds) {
    std::size_t n = std::min(s.size(), std::size_t(seconds * rate));
    double sum = 1e-12;
    for (std::size_t i = 0; i < n; ++i) sum += double(s[i]) * s[i];
    return std::sqrt(sum / double(std::max<std::size_t>(n, 1)));
}

void scale(Samples& s, double g) {
    for (float& x : s) x = float(x * g);
}

// ratio multiplies the base pitch given to ring, and level is a linear amplitude. The string
// bodies store other units in the same three fields.
struct Mode {
    double ratio, level, life;
};  // life: seconds to fall by 60 dB

// Modes that ring down; the pitch may begin higher and sink, as a struck skin does.
Samples ring(const std::vector<Mode>& modes, double hz, double drop, double dropTime,
             Random& random) {
    // The slowest mode decides the length. The extra tenth lets it sink to about 66 dB below its
    // start before the buffer ends.
    double longest = 0;
    for (auto& m : modes) longest = std::max(longest, m.life);
    Samples out(std::size_t(longest * 1.1 * rate));
    for (auto& m : modes) {
        // A mode that is left out also draws no starting phase, so a change of pitch across this
        // limit shifts the random numbers of everything that follows in the same stream.
        if (hz * m.ratio > 15000) continue;
        // A sound with a pitch drop starts at phase zero; the others get a random phase, so
        // repeated strokes differ slightly. fall is the factor for one sample: after life * rate
        // samples the product is 10^-3, which is 60 dB.
        double phase = drop > 0 ? 0 : random.unit() * .6, fall = std::pow(10, -3 / (m.life * rate)),
               level = m.level;
        // The pitch starts at hz * (1 + drop) and the excess shrinks by a factor e every dropTime
        // seconds. With hz 66 and drop .5 the first cycles run at 99 Hz.
        double bend = drop, bendFall = std::exp(-1 / (dropTime * rate));
        for (std::size_t i = 0; i < out.size() && level > 1e-5; ++i) {
            // A ramp over 24 samples hides the step that a random starting phase would make.
            double attack = std::min(1., double(i) / 24);
            out[i] += float(std::sin(phase) * level * attack);
            phase += 2 * pi * hz * m.ratio * (1 + bend) / rate;
            level *= fall, bend *= bendFall;
        }
    }
    return out;
}

// Mixes a decaying burst of band-passed noise into an existing buffer. It never lengthens the
// buffer: a burst that outlasts it is cut. One random number is drawn for each sample made.
void puff(Samples& s, double hz, double q, double life, double level, Random& random,
          double at = 0) {
    Filter f;
    f.set(hz, q);
    double fall = std::pow(10, -3 / (life * rate));
    for (std::size_t i = std::size_t(at * rate); i < s.size() && level > 1e-5; ++i, level *= fall) {
        f.step(random.both());
        // The factor k evens out the resonance, so level means the same for a narrow and a wide
        // band.
        s[i] += float(f.band * f.k * level);
    }
}

// ---- plucked strings ----

struct String {
    double life;   // seconds to fall by 60 dB at a4
    double slope;  // how much longer an octave lower
    double loss;   // of high partials, 0 to 1
    double pick;   // place of the plectrum along the string
    double soft;   // width of the plectrum
    // click sets both the noise within the stroke and the short puff laid over the finished note;
    // thump sets the knock on the skin, and zero leaves it out.
    double click, thump;
    double after;            // seconds a note rings on after its written length
    std::vector<Mode> body;  // hertz, level, width as Q
};

// The table is built on the first call and lives until the program ends, so the reference stays
// valid. play comes here last, after all other kinds, so any name it can't place ends in this
// exception.
const String& stringOf(const std::string& name) {
    static const std::map<std::string, String> all = {
        {"koto",
         {4.8,
          .45,
          .085,
          .118,
          .06,
          .16,
          .0,
          1.1,
          {{105, .5, 3}, {215, .5, 4}, {430, .35, 4}, {820, .25, 3}, {1900, .12, 2}}}},
        {"shamisen",
         {2.0,
          .4,
          .14,
          .10,
          .05,
          .20,
          .5,
          .25,
          {{240, .5, 4}, {480, .6, 4}, {930, .5, 3}, {1650, .3, 3}, {2700, .1, 2}}}},
        {"lute",
         {2.8, .45, .26, .2, .12, .06, .15, .45, {{130, .6, 3}, {260, .6, 3}, {520, .4, 3}}}},
        {"bass",
         {2.6, .35, .42, .24, .16, .03, .0, .12, {{70, .6, 2}, {140, .5, 3}, {300, .2, 2}}}}};
    auto i = all.find(name);
    if (i == all.end()) throw std::runtime_error("unknown instrument " + name);
    return i->second;
}

// A short push circulates in a delay line one period long, losing a little and growing duller on
// each round. The result then passes through the body resonances, is levelled, gets its knock and
// click, and is damped after the gate.
Samples pluck(const String& k, const Note& n, Random& random) {
    double hz = hertz(n.pitch), octave = (n.pitch - 69) / 12;
    // Lower notes ring longer. A koto note an octave below pitch 69 gets 4.8 * 2^.45, about 6.6
    // seconds; the limits are .3 and 7.
    double life = std::clamp(k.life * std::exp2(-octave * k.slope), .3, 7.);
    // The gate is the moment when damping begins. The buffer runs .35 seconds past it, seven time
    // constants of the release, unless the string dies away earlier.
    double gate = n.seconds + (n.brief ? .03 : k.after);
    Samples out(std::size_t(std::min(gate + .35, life) * rate));
    // Low strings and soft strokes lose more treble. For strength from 0 up the largest value is
    // .7 * 1.12, and with the 1.15 of the second plane about .9; the loop filter needs it below 1.
    double loss = std::clamp(k.loss * std::exp2(-octave * .7), .04, .7) * (1.12 - .25 * n.strength);
    for (int string = 0; string < 2;
         ++string) {  // the string swings in two planes, the second a little duller and shorter
        double w = 2 * pi * hz / rate, b = loss * (string ? 1.15 : 1);
        // The loop filter delays the fundamental by this many samples. Taking it off the delay
        // line keeps the whole loop one period long; without it duller strings would sound flat.
        double lag = std::atan2(b * std::sin(w), 1 - b * std::cos(w)) / w;
        // Gain of the loop filter at the fundamental, divided out of keep below so that treble
        // loss does not shorten the planned life.
        double pass = (1 - b) / std::sqrt(1 - 2 * b * std::cos(w) + b * b);
        // A note makes hz * life rounds while it falls by 60 dB: at 440 Hz and 2 seconds that is
        // 880 rounds of about .992 each. The cap keeps the loop below 1 at the lowest frequencies,
        // where the filter loses nothing and a larger value would make the sound grow.
        double keep = std::min(.99997, std::pow(10, -3 / (hz * life * (string ? .55 : 1))) / pass);
        // The length is a power of two so that the mask 4095 can wrap the index. The delay must be
        // at least 2 and the furthest tap, whole + 2, must stay below 4096, or a tap would read
        // the wrong round.
        std::array<float, 4096> line{};
        double period = rate / hz;
        // Width of the push in samples. With a period of 100, soft .06 and strength .75 it is 13;
        // at strength 1 it shrinks to 9.75, which excites more high partials.
        double width =
            (7 + period * k.soft) * (1.75 - n.strength);  // a harder stroke is a narrower push
        std::size_t burst = std::size_t(period) + 1;
        // Leaves room behind the burst for the delayed copy that is subtracted below, including
        // the smallest gap of 2.
        Samples push(burst + std::size_t(period * k.pick) + std::size_t(width) + 2);
        for (std::size_t i = 0; i < burst; ++i) {
            double x = double(i) < width ? .5 - .5 * std::cos(2 * pi * double(i) / width) : 0;
            push[i] += float(x + random.both() * k.click * .12 * (1 - double(i) / double(burst)));
        }
        std::size_t gap = std::max<std::size_t>(2, std::size_t(period * k.pick));
        // Subtracting a delayed copy weakens the partials that have a node under the plectrum:
        // with pick .2 about every fifth one. It runs backwards so that push[i - gap] still holds
        // its original value.
        for (std::size_t i = push.size(); i-- > gap;) push[i] -= push[i - gap];
        double state = 0, read = period - lag, h[4];
        int whole = 0;
        // Sets the delay for a pitch offset in cents. The whole loop is scaled, filter lag
        // included, and then the lag is taken off again. The four weights interpolate with a cubic
        // between samples; for a fraction of 0 they are 0, 1, 0, 0.
        auto tune = [&](double cents) {
            double d = (read + lag) / std::exp2(cents / 1200) - lag;
            whole = int(d);
            d -= whole;
            h[0] = -d * (d - 1) * (d - 2) / 6, h[1] = (d + 1) * (d - 1) * (d - 2) / 2;
            h[2] = -(d + 1) * d * (d - 2) / 2, h[3] = (d + 1) * d * (d - 1) / 6;
        };
        // The planes lie 2.1 cents apart, so they beat slowly, about once in two seconds at 440
        // Hz.
        double twin = string ? 1.6 : -.5;
        tune(twin);
        for (std::size_t i = 0; i < out.size(); ++i) {
            // Plain notes keep the tuning set before the loop; only notes with an ornament are
            // retuned, every 16 samples.
            if ((n.slide || n.shake || n.fall) && i % 16 == 0) {
                double t = double(i) / rate, c = twin;
                // Starts two semitones low, stays there for .03 seconds and reaches the note .11
                // seconds later.
                if (n.slide) c -= 200 * (1 - std::clamp((t - .03) / .11, 0., 1.));
                if (n.shake && t > .16)
                    c += 28 * std::sin(2 * pi * 5.4 * (t - .16)) * std::min(1., (t - .16) * 4);
                // The fall begins at 55 percent of the written length and sinks two semitones in
                // .12 seconds.
                if (n.fall) c -= 200 * std::clamp((t - n.seconds * .55) / .12, 0., 1.);
                tune(c);
            }
            double x = 0;
            // Early on, the unsigned index wraps below zero. The mask still leads it to the right
            // place, which holds zero because the line was cleared.
            for (int j = 0; j < 4; ++j) x += h[j] * line[(i - std::size_t(whole + j - 1)) & 4095];
            // The one-pole low-pass of the loop; lag, pass and keep above were worked out for
            // exactly this form.
            state = (1 - b) * x + b * state;
            double y = keep * state + (i < push.size() ? push[i] : 0);
            line[i & 4095] = float(y);
            out[i] += float(y * (string ? .38 : 1));
        }
    }
    // The resonators lie side by side, each fed with the dry string, and are added to 55 percent
    // of it. Here ratio is read as hertz and life as Q.
    std::vector<Filter> body(k.body.size());
    for (std::size_t i = 0; i < body.size(); ++i) body[i].set(k.body[i].ratio, k.body[i].life);
    for (float& s : out) {
        double x = s, y = x * .55;
        for (std::size_t i = 0; i < body.size(); ++i)
            body[i].step(x), y += body[i].band * body[i].k * k.body[i].level * 1.6;
        s = float(y);
    }
    // Levels the string before the knock and click are added, so those two keep their proportion
    // to it for every pitch. The window ends at the gate for brief notes, so the damped part does
    // not count.
    scale(out, .1 / power(out, std::min(.3, gate)));
    if (k.thump > 0) {
        Samples skin = ring({{1, 1, .1}, {1.7, .6, .07}, {2.6, .4, .05}}, 235, .2, .01, random);
        for (std::size_t i = 0; i < std::min(skin.size(), out.size()); ++i)
            out[i] += float(skin[i] * .11 * k.thump);
    }
    puff(out, 3600, .7, .02, .5 * k.click * n.strength, random);
    for (std::size_t i = std::size_t(gate * rate); i < out.size(); ++i)
        out[i] *= float(std::exp(-(double(i) / rate - gate) / .05));
    // The last sample is multiplied by 0 and the ones before it by a rising ramp, so the sound
    // ends without a step wherever the buffer was cut.
    for (std::size_t i = 0; i < std::min<std::size_t>(out.size(), 400); ++i)
        out[out.size() - 1 - i] *= float(i) / 400;
    scale(out, size(n.strength));
    return out;
}

// ---- winds and bows: one breath is one phrase ----

struct Wind {
    // Amplitudes of the first, second and further harmonics. blow scales them to a constant sum of
    // squares, so only their proportions matter.
    std::vector<double> partials;
    double air;  // breath beside the tone
    // All in seconds: glide is how long the pitch takes from one note to the next, tongue how long
    // the level dips at the start of every note but the first.
    double attack, release, glide, tongue;
    double shake, speed;  // vibrato in cents and hertz
    double shine;         // how much strength brightens
    // play renders the phrase once for each player.
    int players;
};

// Returns null for an unknown name, unlike stringOf, because play uses the answer to choose the
// kind of instrument.
const Wind* windOf(const std::string& name) {
    // Harmonic i gets i^-slope, and even ones are multiplied by dip as well: with slope 1.15 and
    // dip .8 the second comes to about .36.
    static const auto bow = [](int n, double slope, double dip) {
        std::vector<double> p;
        for (int i = 1; i <= n; ++i) p.push_back(std::pow(i, -slope) * (i % 2 ? 1 : dip));
        return p;
    };
    static const std::map<std::string, Wind> all = {
        {"shakuhachi", {{1, .42, .24, .07, .05, .02}, .22, .045, .11, .055, .045, 20, 4.9, .5, 1}},
        {"fue", {{1, .26, .13, .05, .02}, .16, .022, .07, .03, .03, 14, 5.6, .5, 1}},
        {"horn",
         {{1, .85, .62, .42, .28, .18, .11, .07, .04}, .03, .05, .12, .05, .05, 7, 4.6, 1.3, 3}},
        {"kokyu", {bow(14, 1.15, .8), .02, .06, .12, .06, .04, 17, 5.5, .6, 1}},
        {"strings", {bow(12, 1.2, .85), .012, .02, .12, .02, .03, 9, 5.1, .7, 3}}};
    auto i = all.find(name);
    return i == all.end() ? nullptr : &i->second;
}

// Renders count notes as one tone whose phase and level run on across the note borders. It needs
// at least one note, and the notes in order of time.
Samples blow(const Wind& k, const Note* notes, std::size_t count, double detune, Random& random) {
    const Note &first = notes[0], &final = notes[count - 1];
    double end = final.time + final.seconds - first.time;
    // The tail of four releases is nearly nine time constants of the final decay, enough for the
    // level to die out.
    Samples out(std::size_t((end + k.release * 4) * rate));
    std::size_t now = 0, parts = k.partials.size();
    double phase = random.unit(), level = 0, level2 = 0, hz = hertz(first.pitch),
           speed = k.speed * (1 + random.both() * .04);
    double wave = random.unit(), wander = 0, bright = 0;
    Filter tone, over, hiss, veil;
    std::vector<double> amount(parts);
    for (std::size_t i = 0; i < out.size(); ++i) {
        // t is score time, not time within the buffer, because it is compared with the notes' own
        // times.
        double t = double(i) / rate + first.time;
        while (now + 1 < count && t >= notes[now + 1].time) ++now;
        const Note& n = notes[now];
        double in = t - n.time, left = n.time + n.seconds - t;
        // Pitch, filters and partial weights are slow to compute and change slowly, so they are
        // renewed every 16 samples; phase and level move on every sample.
        if (i % 16 == 0) {
            // The first note creeps up from .35 semitone below, later ones from the pitch before
            // them. A slide replaces either start by two semitones below.
            double from = now ? notes[now - 1].pitch : n.pitch - .35,
                   glide = now ? k.glide : k.attack * 1.6;
            if (n.slide) from = n.pitch - 2, glide = .15;
            // The curve x * x * (3 - 2 * x) has no slope at either end, so a glide starts and
            // lands without a kink.
            double x = std::clamp(in / glide, 0., 1.),
                   pitch = from + (n.pitch - from) * x * x * (3 - 2 * x);
            // depth is in cents and pitch in semitones, hence the division by 100 below. Notes of
            // .34 seconds or less get no vibrato; a shaken note gets twice the depth and starts it
            // earlier.
            double depth = k.shake * (n.shake ? 2 : 1), begin = n.shake ? .1 : .26;
            if (n.seconds > .34)
                pitch +=
                    depth / 100 * std::clamp((in - begin) / .35, 0., 1.) * std::sin(2 * pi * wave);
            if (n.fall) pitch -= 2 * std::clamp((.16 - left) / .16, 0., 1.);
            // A random walk that leaks back towards zero, so the pitch drifts a little but can't
            // run away.
            wander = wander * .995 + random.both() * .004;
            hz = hertz(pitch + detune / 100 + wander * .25);
            // Two noise bands follow the note and its octave, which gives the breath a pitch; the
            // other two filters stay put.
            tone.set(hz, 9), over.set(hz * 2, 7), hiss.set(1900, .9), veil.set(4200, .7);
            double power =
                size(n.strength) *
                (1 + .1 * std::sin(pi * std::clamp(in / std::max(.1, n.seconds), 0., 1.)));
            // Above 1 this lifts each partial more than the one below it. Strength .88 with shine
            // 1.3 gives 1.52 before the level term. While level2 still lags behind power the tone
            // is duller, so the attack opens up.
            bright =
                std::clamp(1 + (n.strength - .68) * 2 * k.shine + (level2 - power) * .3, .35, 1.7);
            double sum = 0;
            for (std::size_t p = 0; p < parts; ++p) {
                // Partials fade out between 7 and 11 kHz: one at 9 kHz keeps half. The fundamental
                // has to lie below 11 kHz, or the sum that is divided by would be zero.
                double high = hz * double(p + 1);
                amount[p] = k.partials[p] * std::pow(bright, double(p)) *
                            std::clamp((11000 - high) / 4000, 0., 1.) /
                            (1 + std::pow(high / 5200, 2));
                sum += amount[p] * amount[p];
            }
            // Holds the sum of squares at 1, so brightness changes the colour and not the
            // loudness.
            for (double& a : amount) a /= std::sqrt(sum);
        }
        bool same = now && std::abs(notes[now - 1].pitch - n.pitch) < .1;
        double target = size(n.strength) *
                        (1 + .1 * std::sin(pi * std::clamp(in / std::max(.1, n.seconds), 0., 1.)));
        // A repeated pitch has no glide to mark the new note, so its level dips to .12 instead of
        // .62.
        if (now && in < k.tongue) target *= same ? .12 : .62;
        if (now + 1 == count && left < .02) target = 0;
        // Time constant in seconds for the approach to target: slow for the end of the phrase,
        // about 12 to 14 milliseconds between notes, and set by the attack for the first note.
        double pace = target < level ? (now + 1 == count && left < .02 ? k.release * .45 : .012)
                                     : (now ? .014 : k.attack * .5);
        // The second smoothing rounds the corners that the jumps of target leave in level.
        level += (target - level) / (pace * rate), level2 += (level - level2) / (.008 * rate);
        phase += hz / rate, phase -= std::floor(phase), wave += speed / rate;
        // Each further harmonic follows from the two before it: sin((p + 1)x) = 2 cos(x) sin(px) -
        // sin((p - 1)x). One sine and one cosine thus serve all partials.
        double s1 = std::sin(2 * pi * phase), c = 2 * std::cos(2 * pi * phase), s0 = 0, s = s1,
               y = 0;
        for (std::size_t p = 0; p < parts; ++p) {
            y += s * amount[p];
            double next = c * s - s0;
            s0 = s, s = next;
        }
        // chiff is 3.5 at the start of a note and falls back to 1 with a time constant of 35
        // milliseconds. The three bands must be stepped before veil, which takes their fresh
        // outputs as its input.
        if (k.air > 0) {
            double noise = random.both(), chiff = 1 + 2.5 * std::exp(-in / .035);
            tone.step(noise), over.step(noise), hiss.step(noise);
            veil.step(tone.band * tone.k * 2.4 + over.band * over.k * 1.2 +
                      hiss.band * hiss.k * .11 * chiff);
            y += k.air * veil.low;
        }
        out[i] = float(y * level2 * .14 * (1 + .07 * std::sin(2 * pi * wave + 1)));
    }
    return out;
}

// ---- pad: a soft section of strings, both sides differ ----

Samples pad(const Note& n, Random& random) {
    // Short notes swell for 30 percent of their length, and from about 1.7 seconds on the swell
    // stays at .5.
    double swell = std::min(.5, n.seconds * .3), away = .55;
    Samples out(std::size_t((n.seconds + away) * rate));
    double hz = hertz(n.pitch);
    Filter f, g;
    f.set(std::clamp(hz * 3.2 * (.6 + n.strength), 500., 2600.), .6), g.set(3600, .6);
    struct Saw {
        double phase, cents, wave, speed;
    };
    // Four saws, detuned by -6.3, -2.1, 2.1 and 6.3 cents, each with its own starting phase and
    // slow vibrato. The random starts make two calls for the same note differ, which play uses for
    // left and right.
    std::array<Saw, 4> saws;
    for (std::size_t i = 0; i < 4; ++i)
        saws[i] = {random.unit(), (double(i) - 1.5) * 4.2, random.unit(), 4 + random.unit() * 1.6};
    std::array<double, 4> step{};
    for (std::size_t i = 0; i < out.size(); ++i) {
        double t = double(i) / rate, x = 0;
        for (std::size_t j = 0; j < 4; ++j) {
            Saw& s = saws[j];
            // The first sample is included, so step is set before it is used as a divisor below.
            if (i % 32 == 0)
                step[j] =
                    hz *
                    std::exp2((s.cents + 4 * std::sin(2 * pi * (s.wave + s.speed * t))) / 1200) /
                    rate;
            double d = step[j];
            s.phase += d;
            if (s.phase >= 1) s.phase -= 1;
            double v = 2 * s.phase - 1;
            // Rounds the jump of the saw over one step on either side to reduce aliasing. At the
            // jump itself both branches bring the value to 0, halfway between 1 and -1.
            if (s.phase < d) {
                double q = s.phase / d;
                v -= q + q - q * q - 1;
            } else if (s.phase > 1 - d) {
                double q = (s.phase - 1) / d;
                v -= q * q + q + q + 1;
            }
            x += v;
        }
        f.step(x), g.step(f.low);
        double env = std::min(1., t / swell);
        env *= env * (3 - 2 * env);
        // The release is squared and reaches zero just as the buffer ends, so no extra fade is
        // needed.
        if (t > n.seconds) {
            double r = 1 - (t - n.seconds) / away;
            env *= r * r;
        }
        out[i] = float(g.low * env * .034);
    }
    scale(out, size(n.strength));
    return out;
}

// ---- bells, bars, drums ----

Samples strike(const std::string& kind, double pitch, Random& random, double strength) {
    static const std::map<std::string, std::vector<Mode>> bodies = {
        {"bell",
         {{1, 1, 2.6}, {2.005, .22, 1.4}, {2.76, .30, .9}, {5.4, .14, .35}, {8.9, .05, .12}}},
        {"bowl",
         {{1, 1, 4.5}, {1.003, .35, 4}, {2.71, .34, 2.6}, {5.15, .16, 1.3}, {8.2, .05, .6}}},
        {"bars", {{1, 1, .75}, {3.93, .22, .16}, {9.6, .05, .05}}}};
    Samples s = ring(bodies.at(kind), hertz(pitch), 0, .01, random);
    puff(s, 1800, .7, .012, kind == "bars" ? .25 : .06, random);
    // Levelled over the first .2 seconds only, so a bowl that rings for seconds and a short bar
    // strike equally loud.
    scale(s, .1 * size(strength) / power(s, .2));
    return s;
}

// Must name the same kinds as the table in strike: a name only here makes its lookup throw, one
// only there falls through to the strings.
bool struck(const std::string& name) { return name == "bell" || name == "bowl" || name == "bars"; }

// A bird's whistle glides from one height to the next; levels in between make its syllables.
struct Whistle {
    double time, hz, level;
};

// Needs at least two points with rising times, since each interval is a divisor, and frequencies
// above zero, since pitch moves by ratio. Level moves in a straight line. What passes the end of
// the buffer is dropped.
void whistle(Samples& s, const std::vector<Whistle>& way, double flutter, double at = 0) {
    double phase = 0;
    std::size_t k = 0, from = std::size_t((at + way.front().time) * rate),
                to = std::min(s.size(), std::size_t((at + way.back().time) * rate));
    for (std::size_t i = from; i < to; ++i) {
        double t = double(i) / rate - at;
        while (k + 2 < way.size() && t >= way[k + 1].time) ++k;
        double x = std::clamp((t - way[k].time) / (way[k + 1].time - way[k].time), 0., 1.);
        // A 12 Hz trill. At flutter 1 the frequency swings by 4 percent and the level between .4
        // and 1 of its value.
        double wave = std::sin(2 * pi * 12 * t) * flutter;
        phase += way[k].hz * std::pow(way[k + 1].hz / way[k].hz, x) * (1 + wave * .04) / rate;
        double level =
            (way[k].level + (way[k + 1].level - way[k].level) * x) * (1 - flutter * .3 + wave * .3);
        s[i] += float(level * (std::sin(2 * pi * phase) + .06 * std::sin(4 * pi * phase)));
    }
}

// What one hears of a village while the music rests. Strings, bell and birds share the notes d and a.
Samples scenery(char which, Random& random) {
    Samples s(std::size_t(2.2 * rate));
    double peak = .1;  // the ear hears birds best
    switch (which) {
        case 'u': {  // bush warbler: one long tone, then three quick ones
            double hz = 1760 * (1 + random.both() * .004);
            whistle(s,
                    {{0, hz, 0},
                     {.5, hz, .5},
                     {.85, hz, .9},
                     {.9, hz, 0},
                     {.93, hz * 1.2, 0},
                     {.96, hz * 1.5, 1},
                     {1.03, hz * 1.9, .8},
                     {1.05, hz * 1.9, 0},
                     {1.08, hz * 2, .9},
                     {1.17, hz * 1.35, .8},
                     {1.19, hz * 1.35, 0},
                     {1.23, hz * 1.7, .9},
                     {1.4, hz * 1.2, .5},
                     {1.46, hz * 1.15, 0}},
                    0);
            break;
        }
        case 'p': {  // sparrows
            double at = 0;
            for (int i = 3 + int(random.unit() * 3); i > 0; --i) {
                double hz = 3300 + random.unit() * 1300, level = .5 + random.unit() * .5;
                whistle(s, {{0, hz * 1.25, 0}, {.012, hz * 1.2, level}, {.06, hz * .85, 0}}, 0, at);
                at += .09 + random.unit() * .17;
            }
            break;
        }
        case 'y':  // a kite high up, which trills as it sinks
            whistle(s, {{0, 2250, 0}, {.12, 2700, .7}, {.48, 2600, .8}, {.56, 2550, 0}}, 0);
            // Takes over at .56 seconds where the first call ended. Both are silent at that point,
            // so the restarted phase can't be heard.
            whistle(s, {{.56, 2550, 0}, {.7, 2600, .8}, {1.5, 2000, .5}, {1.9, 1850, 0}}, 1);
            break;
        case 'q':    // frog
        case 'i': {  // bell cricket
            bool frog = which == 'q';
            peak = frog ? .38 : .13;
            double hz = frog ? 620 + random.unit() * 160 : 4200, every = frog ? .021 : .034,
                   length = frog ? .24 : 1.5;
            Samples one =
                ring({{1, 1, frog ? .03 : .05}, {frog ? 2.1 : 1.012, .5, frog ? .02 : .05}}, hz, 0,
                     .01, random);
            // Pulses follow each other closely under an arch that starts from zero: 12 for the
            // frog, 45 for the cricket.
            for (double t = 0; t < length; t += every) {
                double level = std::sin(pi * t / length);
                std::size_t at = std::size_t(t * rate);
                // Has no bounds check: the last pulse starts before 1.5 seconds and lasts about
                // .06, well inside the 2.2 seconds. Longer pulses or trains need a larger buffer.
                for (std::size_t k = 0; k < one.size(); ++k) s[at + k] += float(one[k] * level);
            }
            break;
        }
        case 'm':  // a mallet some houses away
            s = ring({{1, 1, .14}, {2.57, .35, .06}, {.5, .5, .08}}, 440, 0, .01, random);
            puff(s, 900, .8, .03, .4, random);
            peak = .7;
            break;
        case 'n':  // the temple's bell
            // Replaces the buffer, so this sound lasts about 7.2 seconds instead of 2.2.
            s = ring({{1, 1, 6.5},
                      {1.005, .45, 6.5},
                      {2, .4, 3.6},
                      {2.98, .28, 2.2},
                      {4.1, .14, 1.1},
                      {5.4, .1, .5}},
                     146.8, 0, .01, random);
            puff(s, 300, .7, .06, .5, random);
            peak = .27;
            break;
        default: throw std::runtime_error(std::string("unknown drum ") + which);
    }
    // Levelled by the highest peak, because these sounds begin softly or contain pauses and a mean
    // over the opening would misjudge them.
    float top = 0;
    for (float x : s) top = std::max(top, std::abs(x));
    scale(s, peak / top);
    return s;
}

Samples drum(char which, double strength, Random& random) {
    Samples s;
    double level = 1;
    // A harder stroke rings longer, sinks from a higher pitch and carries more noise. tanh then
    // rounds off the peaks.
    auto skin = [&](double hz, double life, double drop, double noise, double noiseHz) {
        double l = life * (.8 + .35 * strength);
        s = ring({{1, 1, l},
                  {1.59, .5, l * .55},
                  {2.14, .34, l * .4},
                  {2.65, .2, l * .3},
                  {3.2, .13, l * .2},
                  {4.1, .08, l * .14}},
                 hz * (1 + random.both() * .004), drop * strength, .035, random);
        puff(s, noiseHz, .7, .035, noise * (.5 + strength), random);
        puff(s, noiseHz * 3, .7, .012, noise * .7 * strength, random);
        for (float& x : s) x = std::tanh(x * 1.1f);
    };
    // Upper and lower case give the same sound. level sets the balance between the drums and is
    // applied after they have all been brought to the same mean.
    switch (std::tolower(which)) {
        case 'b': skin(66, 1.2, .5, .7, 340), level = 1.35; break;   // great drum
        case 'd': skin(92, .75, .45, .6, 480), level = 1.25; break;  // barrel drum
        case 's': skin(330, .2, .12, .9, 1500), level = .6; break;   // small corded drum
        case 't': skin(205, .3, .2, .7, 900), level = .75; break;    // shoulder drum
        case 'k':
            s = ring({{1, 1, .07}, {1.63, .7, .05}, {2.7, .4, .035}}, 760, 0, .01, random);  // rim
            puff(s, 2600, 1, .015, .5, random), level = .55;
            break;
        case 'w':
            s = ring({{1, 1, .16}, {2.3, .3, .06}, {3.7, .12, .03}}, 590, .05, .01, random),
            level = .5;
            break;  // wooden fish, low
        case 'v':
            s = ring({{1, 1, .13}, {2.3, .3, .05}, {3.7, .12, .03}}, 790, .05, .01, random),
            level = .5;
            break;  // and high
        case 'h':
            s = ring({{1, 1, .13}, {2.62, .6, .07}, {4.4, .25, .04}}, 1180, 0, .01,
                     random);  // clappers
            puff(s, 3000, 1, .012, .5, random), level = .6;
            break;
        case 'c':
            s = ring({{1, 1, .34}, {1.48, .6, .26}, {2.31, .5, .2}, {3.1, .25, .12}}, 1720, 0, .01,
                     random),
            level = .3;
            break;  // hand gong
        case 'g':
            s = ring({{1, 1, 3.2},
                      {1.47, .6, 2.6},
                      {2.09, .6, 2.2},
                      {2.56, .4, 1.8},
                      {3.4, .35, 1.2},
                      {4.7, .25, .8}},
                     148, .03, .1, random);
            puff(s, 1400, .5, .5, .25, random), level = .8;
            break;   // gong
        case 'j': {  // little bells on a cord
            s.resize(std::size_t(.3 * rate));
            // Nine bells with random pitches and slightly scattered starts make one jingle.
            for (int i = 0; i < 9; ++i) {
                Samples one = ring({{1, 1, .13}, {1.52, .5, .08}}, 3900 + random.unit() * 2600, 0,
                                   .01, random);
                std::size_t at = std::size_t(random.unit() * .045 * rate);
                for (std::size_t k = 0; k < one.size() && at + k < s.size(); ++k)
                    s[at + k] += one[k] * .3f;
            }
            level = .2;
            break;
        }
        default:
            // Letters that are no drum are tried as scenery, which throws if it does not know them
            // either. It returns here because the sound already has its level.
            s = scenery(char(std::tolower(which)), random);
            scale(s, size(strength));
            return s;
    }
    scale(s, .35 * level * size(strength) / power(s, .12));
    return s;
}

// ---- bus ----

void add(const Score& score, Stereo& bus, const Samples& s, double time, double g, double pan) {
    // Both sides of the bus must have the same length, as only the left one is measured.
    std::size_t all = bus.l.size();
    long long at = std::llround((time + score.start()) * rate);
    // The remainder of a negative number is negative, so the length is added and the remainder
    // taken again: -100 in a loop of 1000 becomes 900.
    if (score.loop) at = ((at % (long long)all) + (long long)all) % (long long)all;
    // Pan from -1 to 1 with constant power: 0 gives g on both sides, 1 gives 0 on the left and
    // 1.41 g on the right.
    double l = std::cos((pan + 1) * pi / 4) * g * std::numbers::sqrt2,
           r = std::sin((pan + 1) * pi / 4) * g * std::numbers::sqrt2;
    for (std::size_t i = 0; i < s.size(); ++i) {
        long long k = at + (long long)i;
        if (k < 0) continue;
        std::size_t p = std::size_t(k);
        // In a loop the tails run on into the beginning, so the seam is not heard; otherwise they
        // are cut at the end.
        if (p >= all) {
            if (!score.loop) break;
            p %= all;
        }
        bus.l[p] += float(s[i] * l), bus.r[p] += float(s[i] * r);
    }
}

}  // namespace

void play(const Score& score, const Voice& v, Stereo& bus) {
    Random random(std::uint64_t(score.seed) * 7919);  // one stream a voice
    // The name separates the streams of voices in the same score, while the same score gives the
    // same sound each time. The letters are only summed, so names made of the same letters share a
    // stream.
    for (char c : v.name) random.state += std::uint64_t(c) * 0x51ED27;
    double pan = value(v.set, "pan", 0);
    if (v.instrument == "drums") {
        for (auto& n : v.notes) {
            // The two big drums stay at the voice's own pan. The others are spread by their
            // letter: s gives -.24, k gives 0 and w gives .24. The letter's case counts here,
            // though not for the sound.
            double spread = std::tolower(n.drum) == 'b' || std::tolower(n.drum) == 'd'
                                ? 0
                                : (n.drum % 5 - 2) * .12;
            add(score, bus, drum(n.drum, n.strength, random), n.time, 1,
                std::clamp(pan + spread, -1., 1.));
        }
    } else if (const Wind* w = windOf(v.instrument)) {
        for (std::size_t i = 0; i < v.notes.size();) {  // a phrase lasts until the player pauses
            std::size_t e = i + 1;
            // The next note joins the phrase if the pause is below .02 seconds, it starts on a
            // later beat and the note before it is not brief. Notes on the same beat therefore
            // become separate phrases.
            while (e < v.notes.size() &&
                   v.notes[e].time - (v.notes[e - 1].time + v.notes[e - 1].seconds) < .02 &&
                   v.notes[e].beat > v.notes[e - 1].beat + 1e-6 && !v.notes[e - 1].brief)
                ++e;
            for (int p = 0; p < w->players; ++p) {  // the first leads, the others colour
                // Integer arithmetic gives 0, 1 and -1 for three players, so the companions lie 5
                // cents above and below the leader and half a width to either side.
                double off = p ? (p % 2 ? 1 : -1) * (p + 1) / 2 : 0;
                // Starts .8 of the attack early so that the tone has built up on the beat; for the
                // horn that is .04 seconds. Companions come in a random moment later and at half
                // the leader's gain.
                add(score, bus, blow(*w, &v.notes[i], e - i, off * 5, random),
                    v.notes[i].time - w->attack * .8 + (p ? random.unit() * .012 : 0), p ? .45 : .9,
                    std::clamp(pan + off * .5, -1., 1.));
            }
            i = e;
        }
    } else if (v.instrument == "pad") {
        for (auto& n : v.notes) {
            add(score, bus, pad(n, random), n.time, .75, std::clamp(pan - .6, -1., 1.));
            add(score, bus, pad(n, random), n.time, .75, std::clamp(pan + .6, -1., 1.));
        }
    } else {
        bool bar = struck(v.instrument);
        for (std::size_t i = 0; i < v.notes.size(); ++i) {
            auto& n = v.notes[i];
            Samples s = bar ? strike(v.instrument, n.pitch, random, n.strength)
                            : pluck(stringOf(v.instrument), n, random);
            // Only strings are damped this way; bells, bowls and bars ring on. The first later
            // note of exactly the same pitch decides, which relies on the notes being in order of
            // time.
            for (std::size_t k = i + 1; k < v.notes.size() && !bar;
                 ++k)  // the same string, struck again, falls silent first
                if (v.notes[k].pitch == n.pitch) {
                    double gap = v.notes[k].time - n.time;
                    // The fade starts 4 milliseconds before the new stroke and has sunk to about
                    // .37 when it comes.
                    for (std::size_t q = std::size_t(std::max(0., gap - .004) * rate); q < s.size();
                         ++q)
                        s[q] *= float(std::exp(-(double(q) / rate - gap + .004) / .004));
                    break;
                }
            // Higher notes lie further right: pitch 78 is .072 to the right of pitch 66.
            add(score, bus, s, n.time, 1, std::clamp(pan + (n.pitch - 66) * .006, -1., 1.));
        }
    }
}

// Plays one note through the same path as a whole tune and returns the sum of both sides. The tail
// is cut .2 seconds after the written length.
Samples single(const std::string& instrument, double pitch, double seconds) {
    Score score;
    // At tempo 60 a beat lasts one second, so seconds can stand for beats below.
    score.tempo = 60, score.length = seconds + .2;
    Stereo bus{Samples(std::size_t(score.length * rate)), {}};
    bus.r = bus.l;
    Voice v{"one", instrument, {}, {}};
    Note n;
    n.pitch = pitch, n.seconds = seconds, n.beats = seconds, n.time = 0;
    v.notes = {n};
    play(score, v, bus);
    for (std::size_t i = 0; i < bus.l.size(); ++i) bus.l[i] += bus.r[i];
    return bus.l;
}

void play(const Score& score, const Layer& l, Stereo& bus, int number) {
    // The layer's number goes into the seed, so layers of one score get different noise.
    Random random(std::uint64_t(score.seed) * 131 + std::uint64_t(number));
    // Every setting is a pair. A missing key yields the default twice, so a sweep without a
    // setting stands still; most settings use only the first value.
    auto at = [&](const char* key, double otherwise) {
        auto i = l.set.find(key);
        return i == l.set.end() ? std::pair(otherwise, otherwise) : i->second;
    };
    double g = gain(at("g", 0).first), pan = at("pan", 0).first, life = at("life", .2).first,
           rise = at("rise", .001).first;
    auto f = at("f", 500);
    Samples s(std::size_t((rise + life) * rate));
    // A straight rise, then a fall that reaches zero at the end of life. With rise 0 the first
    // branch is never taken, so nothing is divided by zero.
    auto env = [&](double t) {
        return t < rise ? t / rise
                        : std::pow(1 - (t - rise) / life, 2) * std::exp(-(t - rise) * 2.2 / life);
    };
    if (l.kind == "noise" || l.kind == "tone") {
        Filter filter;
        double phase = 0, mod = 0, q = at("q", 1).first, fm = at("fm", 0).first,
               ratio = at("ratio", 1.41).first;
        for (std::size_t i = 0; i < s.size(); ++i) {
            // The sweep moves by ratio: from 400 to 1600 it passes 800 halfway. Both frequencies
            // must be above zero.
            double x = double(i) / double(s.size()), hz = f.first * std::pow(f.second / f.first, x),
                   e = env(double(i) / rate);
            if (l.kind == "noise") {
                if (i % 8 == 0) filter.set(hz, q);
                filter.step(random.both());
                s[i] = float(filter.band * filter.k * e);
            } else {
                phase += hz / rate, mod += hz * ratio / rate;
                // The envelope also scales the modulation, so the tone gets purer as it fades.
                s[i] = float(.5 * e * std::sin(2 * pi * phase + fm * e * std::sin(2 * pi * mod)));
            }
        }
    } else if (l.kind == "wood" || l.kind == "metal" || l.kind == "skin") {
        static const std::map<std::string, std::vector<Mode>> bodies = {
            {"wood", {{1, 1, 1}, {2.57, .5, .5}, {4.2, .25, .3}}},
            {"metal", {{1, 1, 1}, {1.51, .7, .8}, {2.37, .6, .7}, {3.46, .4, .5}, {4.9, .25, .3}}},
            {"skin", {{1, 1, 1}, {1.59, .5, .6}, {2.14, .3, .4}, {2.7, .2, .3}}}};
        // A copy, because the lives in the shared table are only proportions and are multiplied by
        // this layer's life.
        auto modes = bodies.at(l.kind);
        for (auto& m : modes) m.life *= life;
        s = ring(modes, f.first, l.kind == "skin" ? .5 : 0, .03, random);
        scale(s, .35);
    } else if (l.kind == "bits") {  // many small knocks that thin out
        int count = int(at("count", 12).first);
        for (int i = 0; i < count; ++i) {
            double x = double(i) / count,
                   hz = f.first * std::pow(f.second / f.first, random.unit());
            Samples one = ring({{1, 1, .07}, {2.4, .5, .04}}, hz, 0, .01, random);
            // The power 1.3 crowds the knocks towards the start: with 12 knocks and life .2 the
            // seventh has x = .5 and falls at about .08 seconds plus its random shift.
            std::size_t from =
                std::size_t((std::pow(x, 1.3) * life + random.unit() * life / count) * rate);
            for (std::size_t k = 0; k < one.size() && from + k < s.size(); ++k)
                s[from + k] += float(one[k] * .4 * (1 - x * .7) * (.5 + .5 * random.unit()));
        }
    } else throw std::runtime_error("unknown layer " + l.kind);
    // Fades the last 200 samples to zero, which also softens knocks cut off by the end of the
    // buffer.
    for (std::size_t i = 0; i < std::min<std::size_t>(s.size(), 200); ++i)
        s[s.size() - 1 - i] *= float(i) / 200;
    add(score, bus, s, l.time, g, pan);
}

}  // namespace sound
