// The text form of scores; README.md describes it.
#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

#include "tools/sound/sound.h"

namespace sound {
namespace {

using Words = std::vector<std::string>;

// The line is kept because mistakes in the notes are found only later, when the file has been
// read. If as is set, bars stays empty.
struct Row {
    int line = 0;
    std::vector<Words> bars;
    std::string as;  // plays what this other voice plays
};
struct Block {
    std::string name;
    int bars = 0;
    double beats = 0;  // a bar
    std::map<std::string, Row> rows;
};

// Reading goes in four steps. readLine collects settings, voices and parts; layOut strings the
// parts together and fixes chords and tempo; write turns words into notes counted in beats;
// perform gives these their seconds and strength. The order matters, since notes look up chords,
// and seconds depend on the tempo of all parts.
struct Reader {
    Score score;
    std::map<std::string, Block> blocks;
    // Points into the map, whose entries stay where they are when others are added.
    Block* block = nullptr;  // to which the next rows belong
    std::vector<std::string> order;
    std::string where;
    int line = 0, orderLine = 0;  // line: of what is read, then of what is played

    // The line is left out while it is 0, as when the file cannot be opened.
    [[noreturn]] void fail(const std::string& text) const {
        throw std::runtime_error(where + (line ? ":" + std::to_string(line) : "") + ": " + text);
    }
    // The whole text must be a number: "3x" fails, and so does an empty text.
    double number(const std::string& s) const {
        char* end = nullptr;
        double v = std::strtod(s.c_str(), &end);
        if (s.empty() || *end) fail("not a number: " + s);
        return v;
    }
    double positive(const std::string& s) const {
        double v = number(s);
        if (v <= 0) fail("must be more than 0: " + s);
        return v;
    }
    // "level=-8": the name, which must be a known one, and what stands behind it.
    std::pair<std::string, std::string> setting(const std::string& s,
                                                const std::set<std::string>& known) const {
        auto e = s.find('=');
        if (e == std::string::npos) fail("name=value expected: " + s);
        if (!known.contains(s.substr(0, e))) fail("unknown setting " + s.substr(0, e));
        return {s.substr(0, e), s.substr(e + 1)};
    }
    bool isVoice(const std::string& name) const {
        return std::any_of(score.voices.begin(), score.voices.end(),
                           [&](const Voice& v) { return v.name == name; });
    }
    // Semitones above c, starting with a, so a is 9 and c is 0. Anything else gives -1, which
    // callers use to tell notes from other signs.
    static int letter(char c) {
        static const int steps[] = {9, 11, 0, 2, 4, 5, 7};
        return c >= 'a' && c <= 'g' ? steps[c - 'a'] : -1;
    }

    // Takes a name such as "am7/g" apart: root 9, tones 9, 0, 4 and 7, bass 7. Without a slash the
    // bass is the root.
    Chord chord(const std::string& name) const {
        Chord c;
        c.name = name;
        std::size_t i = 0;
        auto note = [&]() {
            int p = i < name.size() ? letter(char(std::tolower(name[i]))) : -1;
            if (p < 0) fail("unknown chord " + name);
            ++i;
            if (i < name.size() && name[i] == '#') ++p, ++i;
            else if (i < name.size() && name[i] == 'b') --p, ++i;
            // Adding 12 first keeps cb from becoming negative: -1 turns into 11. b# turns from 12
            // into 0.
            return (p + 12) % 12;
        };
        c.root = c.bass = note();
        std::size_t slash = name.find('/', i);
        std::string kind = name.substr(i, slash == std::string::npos ? slash : slash - i);
        static const std::map<std::string, std::vector<int>> kinds = {
            {"", {0, 4, 7}},          {"m", {0, 3, 7}},       {"5", {0, 7}},
            {"sus4", {0, 5, 7}},      {"sus2", {0, 2, 7}},    {"6", {0, 4, 7, 9}},
            {"m6", {0, 3, 7, 9}},     {"7", {0, 4, 7, 10}},   {"m7", {0, 3, 7, 10}},
            {"maj7", {0, 4, 7, 11}},  {"add9", {0, 2, 4, 7}}, {"madd9", {0, 2, 3, 7}},
            {"7sus4", {0, 5, 7, 10}}, {"dim", {0, 3, 6}},     {"m7b5", {0, 3, 6, 10}}};
        auto k = kinds.find(kind);
        if (k == kinds.end()) fail("unknown chord " + name);
        for (int t : k->second) c.tones.push_back((c.root + t) % 12);
        if (slash != std::string::npos) i = slash + 1, c.bass = note();
        return c;
    }

    // Bar lines and brackets get spaces round them, so they may be written close to the notes. A
    // group in brackets becomes a single word that starts with "[", because it takes one step of
    // the bar; word takes it apart later.
    void row(Row& r, const std::string& text) {
        std::string spaced;
        for (char c : text) {
            if (c == '|' || c == '[' || c == ']') spaced += std::string(" ") + c + " ";
            else spaced += c;
        }
        std::istringstream in(spaced);
        Words bar;
        std::string w, group;
        bool inside = false;
        auto close = [&] {
            // Empty bars do not count, so a row may begin or end with a bar line.
            if (bar.empty()) return;
            if (bar.back() == "%") {  // a mark before it takes the place of those in the bar
                if (r.bars.empty()) fail("nothing to repeat");
                bar.pop_back();
                // After "@p c d" the bar "@f %" becomes "@f c d". Without a mark of its own the
                // copy keeps the old ones.
                const bool marked = !bar.empty();
                for (const std::string& word : r.bars.back())
                    if (!marked || word[0] != '@') bar.push_back(word);
            }
            r.bars.push_back(bar);
            bar.clear();
        };
        while (in >> w) {
            if (w == "|") close();
            else if (w == "[") inside = true, group.clear();
            else if (w == "]") inside = false, bar.push_back("[" + group);
            else if (inside) group += w + " ";
            else bar.push_back(w);
        }
        if (inside) fail("[ without ]");
        // The last bar needs no line behind it.
        close();
    }

    // Chords lie in the order of their beats, so the last one that fits is the one sounding. The
    // small addend forgives rounding in divided bars. Before the first chord the answer is null.
    const Chord* chordAt(double beat) const {
        const Chord* found = nullptr;
        for (auto& c : score.chords)
            if (c.beat <= beat + 1e-6) found = &c;
        return found;
    }

    // A loudness from this beat on. With glide it moves evenly towards the next mark.
    struct Mark {
        double beat, level;
        bool glide;
    };

    // State of one voice while its notes are read.
    struct Pen {
        // The pitch from which the next note without an octave is sought, before any shift.
        int last = 45;
        // Whether a note is sounding that a "-" may lengthen. A rest or a part without this voice
        // ends it.
        bool open = false;
        // The word to strike again when the harmony changes under a "-". Empty for notes that do
        // not follow the chord.
        std::string held;
        std::vector<Mark> marks;
    };

    double dynamic(const std::string& name) const {
        static const std::map<std::string, double> levels = {{"pp", .32}, {"p", .44}, {"mp", .56},
                                                             {"mf", .68}, {"f", .8},  {"ff", .92}};
        auto i = levels.find(name);
        if (i == levels.end()) fail("unknown dynamic " + name);
        return i->second;
    }

    // The signs of a word, from left to right.
    struct Signs {
        // Only a reference, so the word must outlive the signs.
        const std::string& word;
        std::size_t at = 0;

        char next() const { return word[at]; }  // 0 at the end
        char take() { return word[at++]; }
        bool take(char sign) { return next() == sign && take(); }
    };

    // What a word plays: one note, or several at once.
    struct Stroke {
        Note note;  // what they have in common
        std::vector<double> pitches;
        std::vector<char> drums;
        double grace = 0;  // the pitch of a short note before it
        bool roll = false;
    };

    // Without octave it is the note nearest to the last one; in a chord the next below.
    static int namedPitch(Signs& signs, int last, bool inChord) {
        int name = letter(signs.take());
        if (signs.take('#')) ++name;
        else if (signs.take('b')) --name;
        // With an octave the last note does not matter: c4 is 12 * 5 + 0 = 60.
        if (std::isdigit(static_cast<unsigned char>(signs.next())))
            return 12 * (signs.take() - '0' + 1) + name;
        // The distance upwards, 0 to 11, made positive because % keeps the sign of a negative
        // number. After 45 an e is 7 up, which is more than 6, so it goes 5 down to 40; a c is 3
        // up and becomes 48. In a chord anything above 0 goes down, and the same note stays.
        int up = ((name - last) % 12 + 12) % 12;
        return last + (up > (inChord ? 0 : 6) ? up - 12 : up);
    }

    // R, F or O: the chord's bass, its fifth, the octave. The bass moves to the nearer octave.
    static double bassPitch(char sign, const Chord& ch, double from, int& last) {
        // The lowest pitch of this name that is not below low: name 7 from 48 gives 55.
        auto above = [](int name, double low) {
            return low + std::fmod(name - std::fmod(low, 12) + 24, 12);
        };
        double root = above(ch.bass, from);
        // The higher octave is allowed only if the root lies within two semitones of the lower
        // limit, and taken only if it is nearer to the last bass.
        if (root + 12 <= from + 14 && std::abs(root + 12 - last) < std::abs(root - last))
            root += 12;
        // The fifth goes below the root where the lower limit allows it.
        double fifth = above((ch.root + 7) % 12, root);
        if (fifth - 12 >= from) fifth -= 12;
        // The root is remembered even when the fifth is played, so the next bass is chosen by the
        // line of roots. An octave leaves the memory alone.
        if (sign != 'O') last = int(root);
        return sign == 'R' ? root : sign == 'O' ? root + 12 : fifth;
    }

    // The chord's notes are counted from 1, upwards.
    static double chordPitch(int number, const Chord& ch, double from) {
        // Climbs by semitones and counts those that belong to the chord. From 48 in c major, 1 is
        // 48, 2 is 52, 3 is 55 and 4 is 60. It ends only because each kind of chord has tones.
        for (double p = from;; ++p)
            if (std::find(ch.tones.begin(), ch.tones.end(), int(p) % 12) != ch.tones.end() &&
                --number == 0)
                return p;
    }

    double pitch(const Voice& v, Pen& pen, Signs& signs, double beat, bool inChord) const {
        if (letter(signs.next()) >= 0) {
            // The shift is added only to the result. If it went into last, the search for the
            // nearest note would wander off with each note.
            pen.last = namedPitch(signs, pen.last, inChord);
            return pen.last + value(v.set, "shift", 0);
        }
        if (std::string_view("ROF123456789").find(signs.next()) == std::string_view::npos)
            fail("unknown note " + signs.word);
        const Chord* ch = chordAt(beat);
        if (!ch) fail("no chord for " + signs.word);
        char sign = signs.take();
        double from = value(v.set, "from", 48);
        if (sign >= '1' && sign <= '9') return chordPitch(sign - '0', *ch, from);
        if (sign == 'F' && std::abs(ch->beat - beat) < .01)
            sign = 'R';  // a new chord begins on its bass
        return bassPitch(sign, *ch, from, pen.last);
    }

    // Takes a word apart.
    Stroke stroke(const Voice& v, Pen& pen, const std::string& w, double beat) const {
        Stroke s;
        // For now the strength is only what the signs add or take away. perform adds the loudness
        // of the passage.
        s.note.strength = 0;
        Signs signs{w};
        int top = 0;
        do {
            const bool inChord = !s.pitches.empty();
            // A grace note stands in braces before its note and is read first, so the main note is
            // sought from there.
            if (signs.take('{')) {
                s.grace = pitch(v, pen, signs, beat, inChord);
                if (!signs.take('}')) fail("{ without }");
            }
            if (signs.take('/')) s.note.slide = true;
            if (!signs.next()) fail("note expected: " + w);
            // A drum is a letter and not a pitch, so these words leave the melody's place as it
            // was.
            if (v.instrument == "drums") s.drums.push_back(signs.take());
            else s.pitches.push_back(pitch(v, pen, signs, beat, inChord));
            if (!inChord) top = pen.last;
        } while (signs.take('+'));
        pen.last = top;  // a melody goes on from the first note of a chord
        while (signs.next()) switch (signs.take()) {
                case '!': s.note.strength += .13; break;
                case '?': s.note.strength -= .13; break;
                case '\'': s.note.brief = true; break;
                case '~': s.note.shake = true; break;
                case '*': s.roll = true; break;
                case '\\': s.note.fall = true; break;
                default: fail("unknown sign in " + w);
            }
        return s;
    }

    void addNotes(Voice& v, const Stroke& s) const {
        Note n = s.note;
        if (s.grace > 0) {
            Note g = n;
            // The grace note lasts .075 s, turned into beats: .15 at tempo 120. It takes at most
            // 40 percent of the note, which starts later by that much and still ends on time.
            double steal = std::min(.075 * score.tempo / 60, n.beats * .4);
            g.pitch = s.grace, g.beats = steal, g.strength -= .12;
            // Slide, shake and fall belong to the main note alone.
            g.slide = g.shake = g.fall = false;
            v.notes.push_back(g);
            n.beat += steal, n.beats -= steal;
        }
        auto put = [&] { s.roll ? addRoll(v, n) : v.notes.push_back(n); };
        for (double p : s.pitches) n.pitch = p, put();
        for (char d : s.drums) n.drum = d, put();
    }

    void addRoll(Voice& v, const Note& n) const {
        // Eight strokes a beat, or four above tempo 120, and never fewer than two. Two beats at
        // tempo 100 make 16.
        int times = std::max(2, int(std::lround(n.beats * 8 * (score.tempo > 120 ? .5 : 1))));
        for (int k = 0; k < times; ++k) {
            Note y = n;
            y.beat += n.beats * k / times, y.beats = n.beats / times;
            // The first stroke keeps the full strength. The next ones start weaker and grow
            // towards the end.
            y.strength += (k ? -.16 : 0) + .12 * k / times;
            v.notes.push_back(y);
        }
    }

    // Lengthens the notes that end at this beat.
    static void hold(Voice& v, double beat, double beats) {
        // Goes back from the newest note and stops at the first that ended earlier, so all notes
        // of a chord are lengthened but of a roll only the last stroke. Ends are compared with a
        // little room for rounding.
        for (std::size_t i = v.notes.size();
             i-- > 0 && v.notes[i].beat + v.notes[i].beats > beat - 1e-6;)
            if (std::abs(v.notes[i].beat + v.notes[i].beats - beat) < 1e-6)
                v.notes[i].beats += beats;
    }

    void word(Voice& v, Pen& pen, std::string w, double beat, double beats) const {
        // The group shares its time evenly: "[c d]" in one beat gives each half a beat. The pen is
        // shared, so the melody runs on through the group.
        if (w[0] == '[') {
            std::istringstream in(w.substr(1));
            Words inner;
            for (std::string s; in >> s;) inner.push_back(s);
            for (std::size_t i = 0; i < inner.size(); ++i)
                word(v, pen, inner[i], beat + beats * double(i) / double(inner.size()),
                     beats / double(inner.size()));
            return;
        }
        if (w == ".") {
            pen.open = false;
            return;
        }
        // The places of the chords are compared, not their names, so a chord written again is
        // struck again as well.
        if (w == "-" && pen.open && !pen.held.empty() && chordAt(beat) != chordAt(beat - .01))
            w = pen.held;  // a held chord follows the harmony
        // After a rest, or before the first note, there is nothing to lengthen and the silence
        // goes on.
        if (w == "-") {
            if (pen.open) hold(v, beat, beats);
            return;
        }
        // Only chord tones given by number and R are kept for striking again. A named note would
        // sound the same, so it is lengthened.
        pen.held = std::isdigit(static_cast<unsigned char>(w[0])) || w[0] == 'R' ? w : "";
        pen.open = true;
        Stroke s = stroke(v, pen, w, beat);
        s.note.beat = beat, s.note.beats = beats;
        addNotes(v, s);
    }

    // Dynamics, accents of the metre, swing and a player's small liberties.
    void perform(Voice& v, const Pen& pen, int index) {
        // The seed of the score and the number of the voice fix all chance, so a score sounds the
        // same on each run while its voices differ from one another.
        Random random(std::uint64_t(score.seed) * 1000 + std::uint64_t(index));
        // Given in thousandths of a second. Drums keep stricter time unless told otherwise.
        double feel = value(v.set, "feel", v.instrument == "drums" ? 3 : 6) / 1000, drift = 0;
        double strum = value(v.set, "strum", .014);
        bool drums = v.instrument == "drums";
        // Notes of one beat must lie side by side for the loop below. The lowest comes first, so a
        // chord is strummed upwards.
        std::stable_sort(v.notes.begin(), v.notes.end(), [](auto& a, auto& b) {
            return a.beat != b.beat ? a.beat < b.beat : a.pitch < b.pitch;
        });
        auto level = [&](double at) {
            // What holds before the first mark, the same as mf.
            double now = .68;
            for (std::size_t i = 0; i < pen.marks.size() && pen.marks[i].beat <= at + 1e-6; ++i) {
                now = pen.marks[i].level;
                // A glide needs a next mark to aim at; without one the level stays. Halfway from p
                // to f it is .62.
                if (pen.marks[i].glide && i + 1 < pen.marks.size()) {
                    double x =
                        (at - pen.marks[i].beat) / (pen.marks[i + 1].beat - pen.marks[i].beat);
                    now += (pen.marks[i + 1].level - now) * std::clamp(x, 0., 1.);
                }
            }
            return now;
        };
        auto clock = [&](double at) {
            double whole = std::floor(at + 1e-6), x = std::max(0., at - whole);
            // Swing is where the middle of the beat falls; .5 is straight. With .6, an offbeat at
            // .5 comes at .6, .25 at .3 and .75 at .8. Whole beats stay in place.
            x = x < .5 ? x / .5 * score.swing : score.swing + (x - .5) / .5 * (1 - score.swing);
            return score.time(whole + x);
        };
        double last = -1, shift = 0;
        int inChord = 0;
        std::map<double, int> together;
        // Counted beforehand, because the first note of a chord must already know how many follow.
        for (Note& n : v.notes) ++together[n.beat];
        for (Note& n : v.notes) {
            if (n.beat != last) {
                // The drift keeps four fifths of itself, so the player hurries and drags slowly. A
                // second, smaller chance belongs to one beat. Notes of a chord share both, or it
                // would fall apart.
                drift = drift * .8 + random.bell() * feel * .5;
                shift = drift + random.bell() * feel * .6, inChord = 0, last = n.beat;
            } else ++inChord;
            double inBar = n.beat + 1e-6 - score.bar(n.beat).beat;
            // The first beat of a bar is strongest, the other full beats come next, and what lies
            // between is a little weaker.
            double accent = inBar < .01 ? .05 : std::fmod(inBar, 1) < .01 ? .01 : -.03;
            double small = drums && std::islower(static_cast<unsigned char>(n.drum)) ? -.2 : 0;
            // Each further note takes .06 from a chord's notes, so three together lose .12 each
            // and do not drown a single line. The lower limit keeps the weakest note audible.
            n.strength =
                std::clamp(n.strength + level(n.beat) + accent + small + random.bell() * .022 -
                               (drums ? 0 : .06 * (together[n.beat] - 1)),
                           .12, 1.);
            // Later notes of a chord follow by the strum time, 14 ms unless set. Drums strike
            // together.
            n.time = clock(n.beat) + shift + (drums ? 0 : inChord * strum);
            // Both ends go through the clock, so swing and changes of tempo count in the length.
            // The chance shift is left out, as it moves the whole note.
            n.seconds =
                std::max(.03, clock(n.beat + n.beats) - clock(n.beat)) * (n.brief ? .45 : 1);
        }
    }

    void addVoice(std::istream& words) {
        Voice v;
        words >> v.name >> v.instrument;
        for (std::string s; words >> s;) {
            const auto [key, val] = setting(s, {"lead", "level", "pan", "room", "from", "shift",
                                                "low", "high", "feel", "strum"});
            // This one setting is written as a note and needs its octave at the end: e2 becomes 12
            // * 3 + 4 = 40.
            if (key == "from") {
                int p = letter(val[0]);
                if (p < 0) fail("unknown note " + val);
                v.set[key] = 12 * (val.back() - '0' + 1) + p +
                             (val[1] == '#'   ? 1
                              : val[1] == 'b' ? -1
                                              : 0);
            } else v.set[key] = number(val);
        }
        score.voices.push_back(v);
    }

    void addLayer(std::istream& words) {
        Layer l;
        std::string at;
        words >> at >> l.kind;
        l.time = number(at);
        for (std::string s; words >> s;) {
            const auto [key, val] =
                setting(s, {"f", "g", "pan", "life", "rise", "q", "fm", "ratio", "count"});
            auto to = val.find('>');
            double a = number(val.substr(0, to));
            // "200>800" gives a start and an end. A single number is stored as both, so readers of
            // the setting need not tell the two forms apart.
            l.set[key] = {a, to == std::string::npos ? a : number(val.substr(to + 1))};
        }
        score.layers.push_back(l);
    }

    void beginBlock(std::istream& words) {
        std::string name, bars;
        words >> name >> bars;
        Block b;
        b.beats = score.beats;
        for (std::string s; words >> s;) {
            if (s == "like") {
                std::string base;
                words >> base;
                if (!blocks.count(base)) fail("unknown part " + base);
                // Copies rows and beats of the other part. Name and number of bars are set after
                // the loop, so they remain the new part's own. A beats setting must stand behind
                // "like", or the copy replaces it.
                b = blocks[base];
            } else b.beats = positive(setting(s, {"beats"}).second);
        }
        b.name = name, b.bars = int(number(bars));
        block = &(blocks[name] = b);
    }

    void addRow(const std::string& head, const std::string& rest) {
        if (!block) fail("unknown word " + head);
        if (head != "chords" && head != "tempo" && !isVoice(head)) fail("unknown voice " + head);
        // Remembers the line for mistakes that show only when the notes are written.
        Row r{line, {}, {}};
        if (auto e = rest.find('='); e != std::string::npos) {
            r.as = rest.substr(e + 1);
            if (!isVoice(r.as)) fail("unknown voice " + r.as);
        } else row(r, rest);
        // A lone "-" takes away a row, which is how a part made with "like" silences a voice it
        // copied.
        if (rest == "-") block->rows.erase(head);
        else block->rows[head] = r;
    }

    void readLine(std::string text) {
        if (auto c = text.find("//"); c != std::string::npos) text.resize(c);
        std::istringstream words(text);
        std::string head, rest;
        if (!(words >> head)) return;
        std::getline(words, rest);
        // If only blanks are left, nothing is found and the whole rest is erased.
        rest.erase(0, rest.find_first_not_of(" \t"));
        if (auto e = rest.find_last_not_of(" \t\r"); e != std::string::npos) rest.resize(e + 1);
        std::istringstream more(rest);
        // Tempo before the first part holds for the whole score. Inside a part it is a row with
        // its own bars, so it falls through to addRow.
        if (head == "title") score.title = rest;
        else if (head == "tempo" && !block) score.tempo = positive(rest);
        else if (head == "beats") score.beats = positive(rest);
        else if (head == "swing") score.swing = number(rest);
        else if (head == "loud") score.loud = number(rest);
        else if (head == "room") score.room = number(rest);
        else if (head == "tail") score.tail = number(rest);
        else if (head == "seed") score.seed = int(number(rest));
        else if (head == "loop") {
            if (rest != "yes" && rest != "no") fail("yes or no expected: " + rest);
            score.loop = rest == "yes";
        } else if (head == "order") {
            orderLine = line;
            for (std::string s; more >> s;) order.push_back(s);
        } else if (head == "voice") addVoice(more);
        else if (head == "fx") addLayer(more);
        else if (head == "part") beginBlock(more);
        else addRow(head, rest);
    }

    // Bars, chords and tempo, part after part.
    void layOut() {
        double beat = 0;
        for (auto& name : order) {
            line = orderLine;
            if (!blocks.count(name)) fail("unknown part " + name);
            Block& b = blocks[name];
            // Words share their bar evenly, and a row shorter than its part starts again: two bars
            // written for eight are played four times. A "-" leaves the last chord or tempo in
            // force.
            auto each = [&](const char* row, auto use) {
                auto& r = b.rows[row];
                line = r.line;
                for (int i = 0; i < b.bars && !r.bars.empty(); ++i) {
                    const Words& bar = r.bars[std::size_t(i) % r.bars.size()];
                    for (std::size_t k = 0; k < bar.size(); ++k)
                        if (bar[k] != "-")
                            use(bar[k], beat + (i + double(k) / double(bar.size())) * b.beats);
                }
            };
            each("chords", [&](const std::string& word, double at) {
                score.chords.push_back(chord(word));
                score.chords.back().beat = at;
            });
            // Each later part goes back to the score's tempo, then its own tempo row applies.
            // Paces must be added in the order of their beats, because score.time for a new one is
            // asked while only the earlier ones are known.
            if (beat > 0) score.paces.push_back({beat, score.time(beat), score.tempo});
            each("tempo", [&](const std::string& word, double at) {
                score.paces.push_back({at, score.time(at), positive(word)});
            });
            for (int i = 0; i < b.bars; ++i) score.bars.push_back({beat + i * b.beats, b.beats});
            score.parts.push_back({name, beat, b.bars * b.beats});
            beat += b.bars * b.beats;
        }
        score.length = beat;
    }

    void bar(Voice& v, Pen& pen, const Words& words, double beat, double beats) const {
        std::size_t steps = 0, k = 0;
        // Marks take no time, so "@p c d" has two steps and not three. A bar of marks alone has
        // none, which the test below keeps from being a divisor.
        for (auto& w : words) steps += w[0] != '@';
        for (auto& w : words) {
            double at = beat + (steps ? beats * double(k) / double(steps) : 0);
            if (w[0] == '@') {
                // "@p<" glides on from p. The sign is cut off before the name is looked up.
                bool glide = w.back() == '<';
                pen.marks.push_back({at, dynamic(w.substr(1, w.size() - 1 - glide)), glide});
            } else word(v, pen, w, at, beats / double(steps)), ++k;
        }
    }

    // The notes of a voice, part after part.
    Pen write(Voice& v) {
        // One pen serves all parts, so a melody, a held note or a dynamic carries on across the
        // border between them.
        Pen pen;
        double beat = 0;
        for (auto& name : order) {
            const Block& b = blocks[name];
            auto found = b.rows.find(v.name);
            // Followed only once: the other voice's row is used as it is, even if that one points
            // further.
            if (found != b.rows.end() && !found->second.as.empty())
                found = b.rows.find(found->second.as);
            // A voice without a row is silent here, and a "-" in the next part must not lengthen a
            // note from before the gap.
            if (found == b.rows.end()) pen.open = false;
            else {
                const Row& r = found->second;
                line = r.line;
                for (int i = 0; i < b.bars && !r.bars.empty(); ++i)
                    bar(v, pen, r.bars[std::size_t(i) % r.bars.size()], beat + i * b.beats,
                        b.beats);
            }
            beat += b.bars * b.beats;
        }
        return pen;
    }

    void read(const std::string& path) {
        std::ifstream in(path);
        where = path.substr(path.rfind('/') + 1);
        if (!in) fail("cannot be read");
        score.file = where.substr(0, where.rfind('.'));
        for (std::string text; std::getline(in, text);) {
            ++line;
            readLine(text);
        }
        // Must come before any voice is written, since it checks the names in the order and sets
        // the chords the notes look up.
        layOut();
        if (score.length == 0 && score.layers.empty())
            fail("no order of parts, so nothing to play");
        int index = 0;
        for (Voice& v : score.voices) perform(v, write(v), ++index);
    }
};

}  // namespace

std::string pitchName(double pitch) {
    static const char* names[] = {"c", "c#", "d", "eb", "e", "f", "f#", "g", "ab", "a", "bb", "b"};
    int p = int(std::lround(pitch));
    // The reverse of the reading of note names: 60 is c4. The pitch must not be negative, or the
    // index would be too.
    return names[p % 12] + std::to_string(p / 12 - 1);
}

Score readScore(const std::string& path) {
    Reader r;
    r.read(path);
    return r.score;
}

}  // namespace sound
