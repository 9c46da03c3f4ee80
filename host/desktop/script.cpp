/*
 * Reads an input script into single steps sorted by frame, which the frame loop then plays. Each
 * line holds a frame, a verb and its words; the verb's pattern decides which words are allowed, so
 * a bad line stops the run before the first frame. Gestures are then split into steps spread over
 * several frames. As everything has been checked here, the player of the steps can use numbers and
 * keys without testing them again.
 */
#include "host/desktop/script.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

#include "host/system.h"

namespace host {

namespace {

// For every verb its words: n number, k key, f file, t the rest of the line; from [ on they may be missing.
const std::map<Str, Str> VERBS = {
    {"tap", "nn"},  {"down", "nnn"},   {"move", "nnn"}, {"up", "n"},     {"drag", "nnnnn"},
    {"key", "k"},   {"hold", "k"},     {"free", "k"},   {"mouse", "nn"}, {"button", "nn"},
    {"wheel", "n"}, {"answer", "n[f"}, {"say", "[t"},   {"pick", "n[f"}, {"cancel", ""},
    {"shot", "t"},  {"resize", "nn"},  {"quit", ""},    {"pause", "n"},  {"do", "t"},
    {"fetch", "t"}, {"template", "t"}, {"page", ""},    {"refocus", ""},
};

// Keys by the name a script uses. The digits of both rows are missing here because keyNamed()
// works them out.
constexpr std::pair<Str, Key> KEYS[] = {
    {"Asterisk", Key::Asterisk},
    {"Hash", Key::Hash},
    {"PadMultiply", Key::PadMultiply},
    {"PadDivide", Key::PadDivide},
    {"Up", Key::Up},
    {"W", Key::W},
    {"Right", Key::Right},
    {"D", Key::D},
    {"Down", Key::Down},
    {"S", Key::S},
    {"Left", Key::Left},
    {"A", Key::A},
    {"PadEnter", Key::PadEnter},
    {"Space", Key::Space},
    {"Z", Key::Z},
    {"Return", Key::Return},
    {"Escape", Key::Escape},
    {"Home", Key::Home},
    {"Backspace", Key::Backspace},
    {"M", Key::M},
    {"F6", Key::F6},
    {"F11", Key::F11},
    {"F12", Key::F12},
    {"ShiftLeft", Key::ShiftLeft},
    {"ShiftRight", Key::ShiftRight},
    {"ControlLeft", Key::ControlLeft},
    {"ControlRight", Key::ControlRight},
    {"Q", Key::Q},
};

// The whole text must be a number: "12x" and "" give nothing, nor does a leading plus. The limit
// keeps the value within an int for the casts elsewhere, and the comparison also turns away
// infinity and NaN.
std::optional<double> toNumber(Str text) {
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    bool good = error == std::errc() && end == text.data() + text.size() && std::abs(value) <= 1e9;
    return good ? std::optional(value) : std::nullopt;
}

// Walks the verb's pattern and the words side by side. "answer 2" fits "n[f": the 2 is taken, "["
// makes the rest optional, and the missing file ends the check. "tap 5" throws, because its second
// number is missing.
void check(ScriptLine& line) {
    auto verb = VERBS.find(line.verb);
    if (verb == VERBS.end()) throw std::invalid_argument("unknown command \"" + line.verb + "\"");
    // In a verb with free text a # belongs to the text, so nothing is cut off there.
    if (verb->second.find('t') == Str::npos)  // a comment may follow
        line.words.erase(std::ranges::find_if(line.words, [](auto& w) { return w[0] == '#'; }),
                         line.words.end());
    size_t word = 0;
    bool optional = false;
    for (char kind : verb->second) {
        if (kind == '[') {
            optional = true;
            continue;
        }
        if (word == line.words.size()) {
            if (optional) return;
            throw std::invalid_argument(line.verb + ": a value is missing");
        }
        const std::string& text = line.words[word++];
        // Only numbers and keys can be wrong; a file or a text is taken as it stands.
        if (kind == 'n' ? !toNumber(text) : kind == 'k' && !keyNamed(text))
            throw std::invalid_argument(line.verb + ": wrong value \"" + text + "\"");
        // Free text may have any number of words, so the count below doesn't apply.
        if (kind == 't') return;
    }
    if (word != line.words.size()) throw std::invalid_argument(line.verb + ": too many values");
}

// A plain number is the frame itself; with a plus it counts from the line before. After a line at
// 10, "+5" means 15 and "5" means 5. Fractions and negative numbers are refused.
int frameOf(const std::string& text, int last) {
    bool after = text[0] == '+';
    // The flag doubles as the offset: true skips the one character of the plus.
    std::optional<double> number = toNumber(Str(text).substr(after));
    if (!number || *number < 0 || *number != int(*number))
        throw std::invalid_argument("\"" + text + "\" is no frame");
    return int(*number) + (after ? last : 0);
}

// Puts a checked line into the script. The release of a key or finger comes a frame later than the
// press, so the game sees it held for a frame.
void add(Script& script, int frame, const ScriptLine& line) {
    auto step = [&](int at, const char* verb, std::vector<std::string> words) {
        script.emplace(at, ScriptLine{verb, std::move(words), ""});
    };
    if (line.verb == "key") {
        step(frame, "hold", line.words);
        step(frame + 1, "free", line.words);
    } else if (line.verb == "tap") {
        step(frame, "down", {"0", line.words[0], line.words[1]});
        step(frame + 1, "up", {"0"});
    } else if (line.verb == "drag") {
        // At least one move, as the number is a divisor below; the upper limit keeps a typing
        // error from filling the memory.
        int moves = std::clamp(int(line.number(4)), 1, 10000);
        // Words 0 and 1 are the start, 2 and 3 the end. "drag 0 0 100 50 2" in frame 10 gives down
        // at 0,0, then 50,25 in frame 11, 100,50 in frame 12, and up in frame 13.
        auto between = [&](size_t from, int i) {
            double a = line.number(from), b = line.number(from + 2);
            return std::to_string(a + (b - a) * i / moves);
        };
        step(frame, "down", {"0", line.words[0], line.words[1]});
        for (int i = 1; i <= moves; ++i)
            step(frame + i, "move", {"0", between(0, i), between(1, i)});
        step(frame + moves + 1, "up", {"0"});
    } else {
        script.emplace(frame, line);
    }
}

}  // namespace

// A missing word counts as 0, which is what optional values rely on.
double ScriptLine::number(size_t word) const { return toNumber(text(word)).value_or(0); }

std::optional<Key> keyNamed(Str name) {
    for (auto [text, key] : KEYS)
        if (text == name) return key;
    // Needs the ten keys of each row to follow one another in Key: "Pad5" is Pad0 plus 5.
    for (auto [row, first] : {std::pair(Str("Pad"), Key::Pad0), {Str("Digit"), Key::Digit0}})
        if (name.size() == row.size() + 1 && name.starts_with(row) && name.back() >= '0' &&
            name.back() <= '9')
            return Key(int(first) + name.back() - '0');
    return std::nullopt;
}

Script readScript(const Path& file) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) throw std::invalid_argument("no input script " + file.string());
    std::istringstream all(std::string(bytes->begin(), bytes->end()));
    Script script;
    std::string text;
    int frame = 0;
    for (int number = 1; std::getline(all, text); ++number) {
        // In a blank line nothing is found, and npos + 1 is 0, so the whole text is erased.
        text.erase(text.find_last_not_of(" \t\r") + 1);
        std::istringstream words(text);
        std::string first;
        if (!(words >> first) || first[0] == '#') continue;
        try {
            // The line's own frame is remembered, not that of its last step: "+1" after a long
            // drag lands one frame after its start.
            frame = frameOf(first, frame);
            ScriptLine line;
            words >> line.verb >> std::ws;
            // The position is only valid before the end of the line; a verb without words leaves
            // the rest empty.
            if (!words.eof()) line.rest = text.substr(size_t(words.tellg()));
            for (std::string word; words >> word;) line.words.push_back(word);
            check(line);
            add(script, frame, line);
        } catch (const std::invalid_argument& e) {
            // Adds file and line to the reason; the first bad line ends the reading.
            throw std::invalid_argument(file.string() + ": line " + std::to_string(number) + ": " +
                                        e.what());
        }
    }
    return script;
}

}  // namespace host
