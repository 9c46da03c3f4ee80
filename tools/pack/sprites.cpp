/*
 * Turns a folder with a sprites.txt and PNG images into archive entries: one binary .seb for each
 * animation, text lists of animations and images, and the images themselves. The text passes line
 * by line through Reader, which takes words off the front with Words and collects animations,
 * pictures and pages until Finish settles what refers to other sprites. PackAnimation then writes
 * each animation as bytes, and PackPictureSet names everything after the folder. Errors are thrown
 * as std::runtime_error, and ReadSprites puts the file and line in front of them.
 */
#include "tools/pack/sprites.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>

namespace pack {
namespace {

// Keyframes with a negative image show no picture from an image file. Kinds -2 to -6 carry a
// colour in the packed form, and -8 has a place in the image like a real picture.
constexpr int NOTHING = -1, LAST_WITH_COLOR = -6, DEPTH_LINE = -8;
constexpr int SEASONS = 4;

[[noreturn]] void Fail(const std::string& reason) { throw std::runtime_error(reason); }

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

// The words of one line, taken from the front.
class Words {
public:
    // A # starts a remark that reaches to the end of the line; without one the whole line is
    // taken.
    explicit Words(std::string_view line) : rest_(line.substr(0, line.find('#'))) { Skip(); }

    bool AtEnd() const { return rest_.empty(); }
    // Never returns an empty word: it fails at the end of the line, with `what` naming the missing
    // part. Blanks after the word are skipped at once, so AtEnd holds even when a line ends in
    // spaces.
    std::string_view Next(const char* what) {
        if (AtEnd()) Fail(std::string(what) + " is missing");
        const size_t end = std::min(rest_.find_first_of(" \t\r"), rest_.size());
        const std::string_view word = rest_.substr(0, end);
        rest_.remove_prefix(end);
        Skip();
        return word;
    }

private:
    void Skip() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t\r"), rest_.size())); }

    std::string_view rest_;
};

// Numbers with fixed signs between them: "32x30@16,-2" with signs "x@,".
template <size_t N>
std::array<int, N> Numbers(std::string_view word, const char* signs, const char* what) {
    std::array<int, N> numbers{};
    const char *at = word.data(), *end = at + word.size();
    for (size_t i = 0; i < N; i++) {
        const auto [next, error] = std::from_chars(at, end, numbers[i]);
        const bool last = i + 1 == N;
        // Values must fit 16 bits, because PackAnimation writes them as two bytes. Each number but
        // the last needs its sign right behind it, and the last must end the word: "60x58" with
        // "x" gives 60 and 58, while "60x58x" fails.
        if (error != std::errc() || numbers[i] < INT16_MIN || numbers[i] > INT16_MAX ||
            (last ? next != end : next == end || *next != signs[i]))
            Fail(Quoted(word) + " is no " + what);
        at = next + 1;
    }
    return numbers;
}

int Number(std::string_view word, const char* what) { return Numbers<1>(word, "", what)[0]; }

// "3" or "3-7".
std::array<int, 2> Span(std::string_view word, const char* what) {
    // Any minus makes the word a span, so a lone "-3" fails for want of a second number. "-3-5"
    // does pass, and callers have to refuse negative starts themselves.
    if (word.find('-') != word.npos) return Numbers<2>(word, "-", what);
    const int number = Number(word, what);
    return {number, number};
}

struct Picture {
    int image, u, v, w, h;
};

class Reader {
public:
    // Each kind of line takes the words it knows, and whatever is left over is an error. A first
    // word that is no keyword must be a span of frames.
    void Line(std::string_view text, int number) {
        line_ = number;
        Words words(text);
        if (words.AtEnd()) return;
        const std::string_view first = words.Next("");
        if (first == "picture") AddPicture(words);
        else if (first == "atlas") AddPages(words);
        else if (first == "sprite") AddSprite(words);
        else if (first == "layer") Current().layers.emplace_back();
        else AddFrames(first, words);
        if (!words.AtEnd()) Fail(Quoted(words.Next("")) + " is one word too many");
    }

    // Ends the reading and moves the results out, so the reader can't be used again. Likenesses
    // are settled only here, which lets a sprite be like one that comes later in the text.
    Sprites Finish() {
        if (set_.empty()) set_.emplace_back();
        for (const Likeness& like : likenesses_) {
            // The model must exist, have a name and not be turned itself, since only its layers
            // and frames are copied and its mirror or flip would be lost.
            if (like.other >= int(set_.size()) || set_[like.other].name.empty() ||
                !set_[like.other].options.empty())
                Fail("line " + std::to_string(like.line) + ": sprite " +
                     std::to_string(like.other) + " has no frames of its own");
            set_[like.number].layers = set_[like.other].layers;
            set_[like.number].frames = set_[like.other].frames;
        }
        // Gaps in the numbering and sprites without layers get one layer with a single default
        // keyframe, so no animation is packed without layers.
        for (Animation& animation : set_)
            if (animation.layers.empty()) animation.layers = {{Keyframe()}};
        return {std::move(set_), std::move(pages_)};
    }

private:
    struct Likeness {
        int line, number, other;
    };

    // `current_` is -1 before the first sprite and again after a sprite with "like", so layers and
    // frames can't be added to either.
    Animation& Current() {
        if (current_ < 0) Fail("no sprite has begun");
        return set_[current_];
    }

    void AddPicture(Words& words) {
        const std::string name(words.Next("the picture's name"));
        const int image = Number(words.Next("the image"), "image number");
        const auto at = Numbers<2>(words.Next("the place in the image"), ",", "place like 64,0");
        const auto size = Numbers<2>(words.Next("the size"), "x", "size like 60x58");
        if (image < 0 || at[0] < 0 || at[1] < 0 || size[0] < 1 || size[1] < 1)
            Fail("picture " + Quoted(name) + " lies outside any image");
        // The insertion leaves an existing name alone and reports it, which is how a second
        // picture of the same name is found.
        if (!pictures_.insert({name, {image, at[0], at[1], size[0], size[1]}}).second)
            Fail("picture " + Quoted(name) + " stands twice");
    }

    void AddPages(Words& words) {
        const int page = Number(words.Next("the page"), "page number");
        const auto [from, to] = Span(words.Next("the images"), "span of images like 0-3");
        if (page < 0 || from < 0 || to < from) Fail("pages and images count from 0 upwards");
        // An image named again in a later line moves to that line's page.
        for (int image = from; image <= to; image++) pages_[image] = page;
    }

    void AddSprite(Words& words) {
        const int number = Number(words.Next("the sprite's number"), "sprite number");
        if (number < 0) Fail("a sprite's number is 0 or more");
        std::string name(words.Next("the sprite's name"));
        // Names become file names in the archive, where capitals aren't allowed, so they are made
        // small here. Names that differ only in case therefore clash below.
        for (char& c : name) {
            if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
            if (!(c >= 'a' && c <= 'z') && !(c >= '0' && c <= '9') && c != '_')
                Fail("a sprite's name has letters, digits and _ only");
        }
        if (name == "empty") Fail("\"empty\" is the name of the numbers left out");
        // Numbers may come in any order and leave gaps: sprite 5 after sprite 2 makes the set 6
        // long, with 3 and 4 unnamed.
        if (number >= int(set_.size())) set_.resize(number + 1);
        if (!set_[number].name.empty()) Fail("sprite " + std::to_string(number) + " stands twice");
        // The sprite's own name is still empty at this point, so it can't be found as its own
        // double.
        for (const Animation& other : set_)
            if (other.name == name) Fail("sprite name " + Quoted(name) + " stands twice");
        set_[number].name = name;
        current_ = number;
        if (words.AtEnd()) return;

        if (words.Next("") != "like") Fail("after a sprite's name comes \"like\" or nothing");
        const int other = Number(words.Next("the other sprite"), "sprite number");
        while (!words.AtEnd()) {
            const std::string_view how = words.Next("");
            if (how != "mirror" && how != "flip") Fail(Quoted(how) + " is no way to turn a sprite");
            // The options end up behind the file name in the list of animations: "mirror flip"
            // becomes ",u,v".
            set_[number].options += how == "mirror" ? ",u" : ",v";
        }
        if (other < 0) Fail("a sprite's number is 0 or more");
        likenesses_.push_back({line_, number, other});
        current_ = -1;
    }

    void AddFrames(std::string_view span, Words& words) {
        if (Current().layers.empty()) Fail("no layer has begun");
        const auto [from, last] = Span(span, "span of frames like 0-3, nor another line of a set");
        Keyframe key = ReadPicture(words);
        while (!words.AtEnd()) ReadManner(words, key);

        std::vector<Keyframe>& layer = Current().layers.back();
        const int next = layer.empty() ? 0 : layer.back().frame + 1;
        // Spans may not overlap or run backwards. The highest 16-bit number is refused because the
        // frame count is one more than the last frame.
        if (from < next || last < from || last == INT16_MAX)
            Fail("frames count upwards in a layer");
        // Between two keyframes a picture would slide from one to the other.
        if (from > next && !layer.empty()) layer.push_back({.frame = next});
        // Every frame of the span gets its own keyframe, which keeps the picture still over the
        // whole span.
        for (key.frame = from; key.frame <= last; key.frame++) layer.push_back(key);
        Current().frames = std::max(Current().frames, last + 1);
    }

    // Takes either the name of a picture and its drawing point, or "id" with all the numbers
    // written out. A picture called "id" could therefore never be reached.
    Keyframe ReadPicture(Words& words) {
        Keyframe key;
        const std::string_view name = words.Next("the picture");
        if (name != "id") {
            const auto found = pictures_.find(name);
            if (found == pictures_.end()) Fail("picture " + Quoted(name) + " doesn't exist");
            const Picture& p = found->second;
            std::string_view point = words.Next("the drawing point");
            if (point[0] != '@') Fail(Quoted(point) + " is no drawing point like @0,28");
            const auto [x, y] = Numbers<2>(point.substr(1), ",", "drawing point like @0,28");
            // The drawing point lies inside the picture, and the keyframe holds the picture's
            // offset from it, hence the minus: @0,28 gives x 0 and y -28.
            return {.image = p.image, .x = -x, .y = -y, .u = p.u, .v = p.v, .w = p.w, .h = p.h};
        }
        key.image = Number(words.Next("the image or kind"), "image or kind");
        // The same condition decides in PackAnimation whether the place is written; the two must
        // stay alike.
        if (key.image >= 0 || key.image == DEPTH_LINE) {
            const auto at =
                Numbers<2>(words.Next("the place in the image"), ",", "place like 64,0");
            key.u = at[0], key.v = at[1];
        }
        const auto [w, h, x, y] = Numbers<4>(words.Next("the box"), "x@,", "box like 32x30@16,30");
        if (key.image >= 0 && (w < 1 || h < 1)) Fail("a picture is at least 1x1");
        key.w = w, key.h = h, key.x = -x, key.y = -y;
        return key;
    }

    static void ReadManner(Words& words, Keyframe& key) {
        const std::string_view how = words.Next("");
        // The position in this array is the blend value that gets packed: translucent is 1, add 2,
        // subtract 3. The empty first entry keeps 0 for plain drawing and can't match, as words
        // are never empty.
        const std::array<std::string_view, 4> blends{"", "translucent", "add", "subtract"};
        const auto blend = std::find(blends.begin(), blends.end(), how);
        if (how == "mirror") key.mirrored = true;
        else if (how == "flip") key.flipped = true;
        else if (how == "color") {
            const std::string_view text = words.Next("the colour");
            uint32_t rgb = 0;
            const auto end = std::from_chars(text.data(), text.data() + text.size(), rgb, 16).ptr;
            // Exactly six hexadecimal digits. The length is tested as well, because "fff" would be
            // read without trouble.
            if (text.size() != 6 || end != text.data() + text.size())
                Fail(Quoted(text) + " is no colour like ff8000");
            // Entry 0 belongs to the share of the blend, so red, green and blue go to 1 to 3:
            // ff8000 gives 255, 128 and 0.
            for (int i = 1; i < 4; i++) key.color[i] = uint8_t(rgb >> (24 - 8 * i));
        } else if (blend != blends.end()) {
            const int share = Number(words.Next("the share"), "share of 255");
            if (share < 0 || share > 255) Fail("the share that is seen is 0 to 255");
            key.blend = int(blend - blends.begin()), key.color[0] = uint8_t(share);
        } else Fail(Quoted(how) + " is no way to draw a picture");
    }

    // std::less<> lets a string_view be looked up without making a string of it.
    std::map<std::string, Picture, std::less<>> pictures_;
    std::vector<Animation> set_;
    std::vector<Likeness> likenesses_;
    std::map<int, int> pages_;
    int line_ = 0, current_ = -1;
};

Bytes ReadWhole(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) Fail("cannot read " + file.string());
    return {std::istreambuf_iterator<char>(in), {}};
}

Bytes ToBytes(const std::string& text) { return {text.begin(), text.end()}; }

// Image files by number and season; one that looks the same all year stands at season 0 only.
using Images = std::map<int, std::array<std::string, SEASONS>>;

// Sets `seasons` as soon as one name has an underscore and never clears it, so the caller must
// start with false.
Images FindImages(const std::filesystem::path& folder, bool& seasons) {
    Images images;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".png") continue;
        const std::string name = file.path().filename().string(),
                          stem = file.path().stem().string();
        try {
            const bool one = stem.find('_') == stem.npos;
            const auto [number, season] =
                one ? std::array{Number(stem, "image"), 0} : Numbers<2>(stem, "_", "image");
            // The empty reason is never seen: the handler below replaces it with a message that
            // names the file, as it does for names that are no numbers.
            if (number < 0 || season < 0 || season >= SEASONS) Fail("");
            images[number][season] = name;
            seasons |= !one;
        } catch (const std::runtime_error&) {
            Fail((folder / name).string() + ": images are called 0.png or, by season, 0_3.png");
        }
    }
    return images;
}

}  // namespace

Sprites ReadSprites(std::string_view text, const std::string& file) {
    Reader reader;
    std::string where;
    try {
        for (int line = 1; !text.empty(); line++) {
            // A last line without a newline ends with the text, and the smaller of both ends keeps
            // the removal below within it.
            const size_t end = std::min(text.find('\n'), text.size());
            where = "line " + std::to_string(line) + ": ";
            reader.Line(text.substr(0, end), line);
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        where.clear();
        // `where` is empty by now, since errors from Finish name the line of the likeness
        // themselves.
        return reader.Finish();
    } catch (const std::runtime_error& e) {
        throw std::runtime_error(file + ": " + where + e.what());
    }
}

Bytes PackAnimation(const Animation& animation) {
    Bytes out{0xff};  // version 1
    auto byte = [&](int value) { out.push_back(uint8_t(value)); };
    // The high byte comes first: 300 is written as 1 and 44. Negative values keep their two's
    // complement, so -1 becomes ff ff.
    auto number = [&](size_t value) { byte(int(value >> 8)), byte(int(value)); };
    number(animation.layers.size()), number(size_t(animation.frames));
    for (const std::vector<Keyframe>& layer : animation.layers) {
        number(layer.size());
        for (const Keyframe& key : layer) {
            for (int value : {key.frame, key.image, key.x, key.y}) number(size_t(value));
            byte(key.blend);
            // The length of a keyframe varies, and a reader has to apply the same conditions to
            // stay in step. Pictures have a colour only when blended; of the negative kinds, -2 to
            // -6 always have one.
            if (key.image >= 0 ? key.blend != 0
                               : key.image < NOTHING && key.image >= LAST_WITH_COLOR)
                out.insert(out.end(), key.color.begin(), key.color.end());
            if (key.image >= 0 || key.image == DEPTH_LINE)
                number(size_t(key.u)), number(size_t(key.v));
            number(size_t(key.w)), number(size_t(key.h));
            // Mirrored counts 1 and flipped 2, so a picture turned both ways has 3.
            if (key.image >= 0) byte(key.mirrored + 2 * key.flipped);
        }
    }
    return out;
}

// The folder's name decides the names of the entries. "a.b" gives b_seb.inf, "event12" gives
// seb12.inf, and both keep their files under the folder's name. Any other set uses plain names
// such as seb.inf.
std::vector<Entry> PackPictureSet(const std::filesystem::path& folder) {
    std::string set = folder.filename().string(), part, number;
    if (const size_t dot = set.find('.'); dot != set.npos) part = set.substr(dot + 1) + "_";
    else if (set.starts_with("event") && set.size() > 5) number = set.substr(5);
    const std::string apart = part.empty() && number.empty() ? "" : set + "/";

    std::vector<Entry> entries;
    const std::filesystem::path text = folder / "sprites.txt";
    const Bytes source = ReadWhole(text);
    const Sprites sprites =
        ReadSprites({reinterpret_cast<const char*>(source.data()), source.size()}, text.string());
    std::string list;
    const Animation* gap = nullptr;
    for (const Animation& animation : sprites.animations) {
        const std::string name =
            apart + (animation.name.empty() ? "empty" : animation.name) + ".seb";
        // Every number gets a line, gaps too, so that the place in the list is the sprite's
        // number.
        list += name + animation.options + "\n";
        // All gaps share one empty.seb, because they are alike and a name may stand only once in
        // an archive.
        if (animation.name.empty() && gap) continue;
        if (animation.name.empty()) gap = &animation;
        entries.push_back({name, PackAnimation(animation)});
    }
    entries.push_back({part + "seb" + number + ".inf", ToBytes(list)});

    bool seasons = false;
    const Images images = FindImages(folder, seasons);
    for (int season = 0; season < (seasons ? SEASONS : 1); season++) {
        std::string names;
        // One line for each number up to the highest, left blank where no image exists, so that
        // later images keep their numbers.
        for (int i = 0; !images.empty() && i <= images.rbegin()->first; i++) {
            const auto image = images.find(i);
            if (image != images.end()) {
                const auto& looks = image->second;
                // An image without a look for this season uses the one of season 0; if that is
                // missing as well, the set can't be packed.
                const std::string& name = looks[looks[season].empty() ? 0 : season];
                if (name.empty())
                    Fail((folder / (std::to_string(i) + "_0.png")).string() + " is missing");
                names += apart + name;
                const auto page = sprites.pages.find(i);
                if (page != sprites.pages.end()) names += ",a" + std::to_string(page->second);
            }
            names += "\n";
        }
        entries.push_back(
            {part + "img" + (seasons ? std::to_string(season) : number) + ".inf", ToBytes(names)});
    }
    // The lists for several seasons may name the same file, so the images are added here, once
    // each.
    for (const auto& [i, looks] : images)
        for (const std::string& name : looks)
            if (!name.empty()) entries.push_back({apart + name, ReadWhole(folder / name)});
    return entries;
}

}  // namespace pack
