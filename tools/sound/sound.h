// Text scores to stereo sound: shared types.
#pragma once
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <map>
#include <numbers>
#include <string>
#include <vector>

namespace sound {

constexpr double rate = 44100;
constexpr double pi = std::numbers::pi;
using Samples = std::vector<float>;
struct Stereo {
    Samples l, r;
};

inline double hertz(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }
inline double gain(double decibels) { return std::pow(10, decibels / 20); }
inline double decibels(double g) { return 20 * std::log10(g + 1e-12); }

// The same numbers on every machine, so that a score always sounds the same.
struct Random {
    std::uint64_t state;
    explicit Random(std::uint64_t seed) : state(seed * 0x9E3779B97F4A7C15ull + 77) {}
    double unit() {
        std::uint64_t z = state += 0x9E3779B97F4A7C15ull;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
        return double((z ^ (z >> 31)) >> 11) / 9007199254740992.0;
    }
    double both() { return unit() * 2 - 1; }
    double bell() { return (unit() + unit() + unit() + unit() - 2) * 1.73; }  // deviation 1
};

struct Note {
    double beat = 0, beats = 0;    // as written, counted from the beginning
    double time = 0, seconds = 0;  // with swing, tempo and feel
    double pitch = 0;              // 69 = a4
    double strength = .7;          // 0 to 1
    char drum = 0;
    bool slide = false, fall = false, shake = false, brief = false;
};

using Settings = std::map<std::string, double>;
inline double value(const Settings& s, const std::string& key, double otherwise) {
    auto i = s.find(key);
    return i == s.end() ? otherwise : i->second;
}

struct Voice {
    std::string name, instrument;
    Settings set;
    std::vector<Note> notes;  // by time
};

struct Chord {
    double beat = 0;
    int root = 0, bass = 0;
    std::vector<int> tones;
    std::string name;
};

// One layer of an effect: a kind of sound with settings that may run from one value to another.
struct Layer {
    double time = 0;
    std::string kind;
    std::map<std::string, std::pair<double, double>> set;
};

struct Part {
    std::string name;
    double beat = 0, beats = 0;
};

struct Bar {
    double beat = 0, beats = 0;
};

// The tempo from a beat on, and when that beat comes.
struct Pace {
    double beat = 0, seconds = 0, tempo = 100;
};

struct Score {
    std::string file, title;
    double tempo = 100, beats = 4, swing = .5, loud = -17, room = 1.3, tail = 0;
    int seed = 1;
    bool loop = false;
    std::vector<Voice> voices;
    std::vector<Chord> chords;
    std::vector<Part> parts;
    std::vector<Bar> bars;
    std::vector<Pace> paces;
    std::vector<Layer> layers;
    double length = 0;  // beats
    double time(double beat) const {
        Pace now{0, 0, tempo};
        for (std::size_t i = 0; i < paces.size() && paces[i].beat <= beat; ++i) now = paces[i];
        return now.seconds + (beat - now.beat) * 60 / now.tempo;
    }
    const Bar& bar(double beat) const {
        std::size_t i = 0;
        while (i + 1 < bars.size() && bars[i + 1].beat <= beat + 1e-6) ++i;
        return bars.at(i);
    }
    double seconds() const { return time(length); }
    // The first beat lies a little behind the beginning: no stroke is cut, and a loop's seam falls between strokes.
    double start() const { return layers.empty() ? loop ? .06 : .03 : 0; }
};

Score readScore(const std::string& path);  // throws std::runtime_error with file and line
std::string pitchName(double pitch);

// Instruments. Adds a voice, dry, to a bus; in a loop what passes the end lands at the beginning.
void play(const Score&, const Voice&, Stereo& bus);
void play(const Score&, const Layer&, Stereo& bus, int number);
Samples single(const std::string& instrument, double pitch, double seconds);  // one plain note

struct Stem {
    std::string name;
    Samples dry;  // both sides together
};
struct Mix {
    Stereo sound;
    std::vector<Stem> stems;
};
Mix render(const Score&, bool keepStems);

// Loudness after ITU-R BS.1770 in LUFS.
double loudness(const Stereo&);
// In a loop the curve may begin and end some seconds outside.
std::vector<double> loudnessCurve(const Stereo&, double window, double hop, double around = 0);

void writeOgg(const std::string& path, const Stereo&, const std::string& title, float quality);
Stereo readOgg(const std::string& path);

// Writes pictures and figures on every score to a folder; returns the number of faults.
int check(const std::vector<Score>&, const std::string& clips, const std::string& report);

}  // namespace sound
