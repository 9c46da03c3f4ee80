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

struct Reader {
    Score score;
    std::map<std::string, Block> blocks;
    std::vector<std::string> order;
    std::string where;
    int line = 0, orderLine = 0;  // line: of what is read, then of what is played

    [[noreturn]] void fail(const std::string& text) const {
        throw std::runtime_error(where + (line ? ":" + std::to_string(line) : "") + ": " + text);
    }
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
    static int letter(char c) {
        static const int steps[] = {9, 11, 0, 2, 4, 5, 7};
        return c >= 'a' && c <= 'g' ? steps[c - 'a'] : -1;
    }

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
            if (bar.empty()) return;
            if (bar.back() == "%") {  // a mark before it takes the place of those in the bar
                if (r.bars.empty()) fail("nothing to repeat");
                bar.pop_back();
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
        close();
    }

    const Chord* chordAt(double beat) const {
        const Chord* found = nullptr;
        for (auto& c : score.chords)
            if (c.beat <= beat + 1e-6) found = &c;
        return found;
    }

    struct Mark {
        double beat, level;
        bool glide;
    };

    // State of one voice while its notes are read.
    struct Pen {
        int last = 45;
        bool open = false;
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

    void word(Voice& v, Pen& pen, std::string w, double beat, double beats) {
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
        if (w == "-" && pen.open && !pen.held.empty() && chordAt(beat) != chordAt(beat - .01))
            w = pen.held;  // a held chord follows the harmony
        if (w == "-") {
            if (pen.open)
                for (std::size_t i = v.notes.size();
                     i-- > 0 && v.notes[i].beat + v.notes[i].beats > beat - 1e-6;)
                    if (std::abs(v.notes[i].beat + v.notes[i].beats - beat) < 1e-6)
                        v.notes[i].beats += beats;
            return;
        }
        pen.held = std::isdigit(static_cast<unsigned char>(w[0])) || w[0] == 'R' ? w : "";
        Note n;
        n.beat = beat, n.beats = beats, n.strength = 0;
        bool roll = false;
        double grace = 0;
        std::size_t i = 0;
        std::vector<double> pitches;
        auto pitch = [&]() -> double {
            char c = w[i];
            if (int p = letter(c); p >= 0) {
                ++i;
                if (i < w.size() && w[i] == '#') ++p, ++i;
                else if (i < w.size() && w[i] == 'b') --p, ++i;
                if (i < w.size() && std::isdigit(static_cast<unsigned char>(w[i])))
                    pen.last = 12 * (w[i++] - '0' + 1) + p;
                else {  // the nearest; in a chord the next below
                    int up = ((p - pen.last) % 12 + 12) % 12;
                    pen.last += up > (pitches.empty() ? 6 : 0) ? up - 12 : up;
                }
                return pen.last + value(v.set, "shift", 0);
            }
            const Chord* ch = chordAt(beat);
            double from = value(v.set, "from", 48);
            auto above = [&](int pc, double low) {
                return low + std::fmod(pc - std::fmod(low, 12) + 24, 12);
            };
            if (std::string_view("ROF123456789").find(c) == std::string_view::npos)
                fail("unknown note " + w);
            if (!ch) fail("no chord for " + w);
            ++i;
            if (c == 'F' && std::abs(ch->beat - beat) < .01)
                c = 'R';                             // a new chord begins on its bass
            if (c == 'R' || c == 'O' || c == 'F') {  // the bass moves to the nearer octave
                double root = above(ch->bass, from);
                if (root + 12 <= from + 14 &&
                    std::abs(root + 12 - pen.last) < std::abs(root - pen.last))
                    root += 12;
                double fifth = above((ch->root + 7) % 12, root);
                if (fifth - 12 >= from) fifth -= 12;
                if (c != 'O') pen.last = int(root);
                return c == 'R' ? root : c == 'O' ? root + 12 : fifth;
            }
            int left = c - '0';
            for (double p = from;; ++p)
                if (std::find(ch->tones.begin(), ch->tones.end(), int(p) % 12) != ch->tones.end() &&
                    --left == 0)
                    return p;
        };
        std::vector<char> drums;
        int top = 0;
        for (;;) {
            if (i < w.size() && w[i] == '{') {
                ++i;
                grace = pitch();
                if (i >= w.size() || w[i] != '}') fail("{ without }");
                ++i;
            }
            if (i < w.size() && w[i] == '/') n.slide = true, ++i;
            if (i >= w.size()) fail("note expected: " + w);
            if (v.instrument == "drums") drums.push_back(w[i++]);
            else {
                pitches.push_back(pitch());
                if (pitches.size() == 1) top = pen.last;
            }
            if (i < w.size() && w[i] == '+') {
                ++i;
                continue;
            }
            break;
        }
        if (!pitches.empty()) pen.last = top;  // a melody goes on from the first note of a chord
        for (; i < w.size(); ++i) switch (w[i]) {
                case '!': n.strength += .13; break;
                case '?': n.strength -= .13; break;
                case '\'': n.brief = true; break;
                case '~': n.shake = true; break;
                case '*': roll = true; break;
                case '\\': n.fall = true; break;
                default: fail("unknown sign in " + w);
            }
        pen.open = true;
        auto put = [&](Note x) {
            if (!roll) {
                v.notes.push_back(x);
                return;
            }
            int times = std::max(2, int(std::lround(beats * 8 * (score.tempo > 120 ? .5 : 1))));
            for (int k = 0; k < times; ++k) {
                Note y = x;
                y.beat += beats * k / times, y.beats = beats / times;
                y.strength += (k ? -.16 : 0) + .12 * k / times;
                v.notes.push_back(y);
            }
        };
        if (grace > 0) {
            Note g = n;
            double steal = std::min(.075 * score.tempo / 60, beats * .4);
            g.pitch = grace, g.beats = steal, g.strength -= .12, g.slide = g.shake = g.fall = false;
            v.notes.push_back(g);
            n.beat += steal, n.beats -= steal;
        }
        for (double p : pitches) {
            n.pitch = p;
            put(n);
        }
        for (char d : drums) {
            n.drum = d;
            put(n);
        }
    }

    // Dynamics, accents of the metre, swing and a player's small liberties.
    void perform(Voice& v, const Pen& pen, int index) {
        Random random(std::uint64_t(score.seed) * 1000 + std::uint64_t(index));
        double feel = value(v.set, "feel", v.instrument == "drums" ? 3 : 6) / 1000, drift = 0;
        double strum = value(v.set, "strum", .014);
        bool drums = v.instrument == "drums";
        std::stable_sort(v.notes.begin(), v.notes.end(), [](auto& a, auto& b) {
            return a.beat != b.beat ? a.beat < b.beat : a.pitch < b.pitch;
        });
        auto level = [&](double at) {
            double now = .68;
            for (std::size_t i = 0; i < pen.marks.size() && pen.marks[i].beat <= at + 1e-6; ++i) {
                now = pen.marks[i].level;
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
            x = x < .5 ? x / .5 * score.swing : score.swing + (x - .5) / .5 * (1 - score.swing);
            return score.time(whole + x);
        };
        double last = -1, shift = 0;
        int inChord = 0;
        std::map<double, int> together;
        for (Note& n : v.notes) ++together[n.beat];
        for (Note& n : v.notes) {
            if (n.beat != last) {
                drift = drift * .8 + random.bell() * feel * .5;
                shift = drift + random.bell() * feel * .6, inChord = 0, last = n.beat;
            } else ++inChord;
            double inBar = n.beat + 1e-6 - score.bar(n.beat).beat;
            double accent = inBar < .01 ? .05 : std::fmod(inBar, 1) < .01 ? .01 : -.03;
            double small = drums && std::islower(static_cast<unsigned char>(n.drum)) ? -.2 : 0;
            n.strength =
                std::clamp(n.strength + level(n.beat) + accent + small + random.bell() * .022 -
                               (drums ? 0 : .06 * (together[n.beat] - 1)),
                           .12, 1.);
            n.time = clock(n.beat) + shift + (drums ? 0 : inChord * strum);
            n.seconds =
                std::max(.03, clock(n.beat + n.beats) - clock(n.beat)) * (n.brief ? .45 : 1);
        }
    }

    void read(const std::string& path) {
        std::ifstream in(path);
        where = path.substr(path.rfind('/') + 1);
        if (!in) fail("cannot be read");
        score.file = where.substr(0, where.rfind('.'));
        Block* block = nullptr;
        for (std::string text; std::getline(in, text);) {
            ++line;
            if (auto c = text.find("//"); c != std::string::npos) text.resize(c);
            std::istringstream words(text);
            std::string head, rest;
            if (!(words >> head)) continue;
            std::getline(words, rest);
            rest.erase(0, rest.find_first_not_of(" \t"));
            if (auto e = rest.find_last_not_of(" \t\r"); e != std::string::npos) rest.resize(e + 1);
            std::istringstream more(rest);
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
            } else if (head == "voice") {
                Voice v;
                more >> v.name >> v.instrument;
                for (std::string s; more >> s;) {
                    const auto [key, val] = setting(s, {"lead", "level", "pan", "room", "from",
                                                        "shift", "low", "high", "feel", "strum"});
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
            } else if (head == "fx") {
                Layer l;
                std::string at;
                more >> at >> l.kind;
                l.time = number(at);
                for (std::string s; more >> s;) {
                    const auto [key, val] =
                        setting(s, {"f", "g", "pan", "life", "rise", "q", "fm", "ratio", "count"});
                    auto to = val.find('>');
                    double a = number(val.substr(0, to));
                    l.set[key] = {a, to == std::string::npos ? a : number(val.substr(to + 1))};
                }
                score.layers.push_back(l);
            } else if (head == "part") {
                std::string name, bars;
                more >> name >> bars;
                Block b;
                b.beats = score.beats;
                for (std::string s; more >> s;) {
                    if (s == "like") {
                        std::string base;
                        more >> base;
                        if (!blocks.count(base)) fail("unknown part " + base);
                        b = blocks[base];
                    } else b.beats = positive(setting(s, {"beats"}).second);
                }
                b.name = name, b.bars = int(number(bars));
                block = &(blocks[name] = b);
            } else {
                if (!block) fail("unknown word " + head);
                if (head != "chords" && head != "tempo" && !isVoice(head))
                    fail("unknown voice " + head);
                Row r{line, {}, {}};
                if (auto e = rest.find('='); e != std::string::npos) {
                    r.as = rest.substr(e + 1);
                    if (!isVoice(r.as)) fail("unknown voice " + r.as);
                } else row(r, rest);
                if (rest == "-") block->rows.erase(head);
                else block->rows[head] = r;
            }
        }
        double beat = 0;
        for (auto& name : order) {
            line = orderLine;
            if (!blocks.count(name)) fail("unknown part " + name);
            Block& b = blocks[name];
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
            if (beat > 0) score.paces.push_back({beat, score.time(beat), score.tempo});
            each("tempo", [&](const std::string& word, double at) {
                score.paces.push_back({at, score.time(at), positive(word)});
            });
            for (int i = 0; i < b.bars; ++i) score.bars.push_back({beat + i * b.beats, b.beats});
            score.parts.push_back({name, beat, b.bars * b.beats});
            beat += b.bars * b.beats;
        }
        score.length = beat;
        if (beat == 0 && score.layers.empty()) fail("no order of parts, so nothing to play");
        int index = 0;
        for (Voice& v : score.voices) {
            Pen pen;
            beat = 0;
            for (auto& name : order) {
                Block& b = blocks[name];
                auto found = b.rows.find(v.name);
                if (found != b.rows.end() && !found->second.as.empty())
                    found = b.rows.find(found->second.as);
                pen.open = found != b.rows.end() && pen.open;
                if (found != b.rows.end()) line = found->second.line;
                for (int i = 0; i < b.bars && found != b.rows.end(); ++i) {
                    auto& bars = found->second.bars;
                    if (bars.empty()) break;
                    Words& bar = bars[std::size_t(i) % bars.size()];
                    std::size_t steps = 0, k = 0;
                    for (auto& w : bar) steps += w[0] != '@';
                    for (auto& w : bar) {
                        double at =
                            beat + i * b.beats + (steps ? b.beats * double(k) / double(steps) : 0);
                        if (w[0] == '@') {
                            bool glide = w.back() == '<';
                            pen.marks.push_back(
                                {at, dynamic(w.substr(1, w.size() - 1 - glide)), glide});
                        } else word(v, pen, w, at, b.beats / double(steps)), ++k;
                    }
                }
                beat += b.bars * b.beats;
            }
            perform(v, pen, ++index);
        }
    }
};

}  // namespace

std::string pitchName(double pitch) {
    static const char* names[] = {"c", "c#", "d", "eb", "e", "f", "f#", "g", "ab", "a", "bb", "b"};
    int p = int(std::lround(pitch));
    return names[p % 12] + std::to_string(p / 12 - 1);
}

Score readScore(const std::string& path) {
    Reader r;
    r.read(path);
    return r.score;
}

}  // namespace sound
