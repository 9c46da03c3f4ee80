// The store of small settings: one text file, written whole. It holds the key of the player's account.
//   prefs 1
//   i <TAB> key <TAB> number
//   s <TAB> key <TAB> text          backslash, TAB, LF and CR as \\ \t \n \r
#include <charconv>
#include <map>
#include <variant>

#include "host/desktop/report.h"
#include "host/host.h"

namespace host {

namespace {

// Keeps settings in a sorted map and stores them as lines of text. The constructor reads the file
// once; lookups and changes then work on the map, and the file is written again only by save(), if
// something has changed. escape() and unescape() keep tabs and line feeds in keys and texts from
// being taken for the ends of fields. Lines that cannot be read are skipped and noted, and the old
// file is copied aside before it is replaced.
constexpr Str FIRST_LINE = "prefs 1";
// The two strings belong together by position: the tab at index 1 of PLAIN is written as the t at
// index 1 of LETTERS.
constexpr Str PLAIN = "\\\t\n\r", LETTERS = "\\tnr";

std::string escape(Str text) {
    std::string out;
    for (char c : text) {
        size_t i = PLAIN.find(c);
        if (i == Str::npos) out += c;
        else (out += '\\') += LETTERS[i];
    }
    return out;
}

std::optional<std::string> unescape(Str text) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\') {
            out += text[i];
            continue;
        }
        // A backslash at the very end or before an unknown letter makes the whole text invalid.
        size_t letter = ++i < text.size() ? LETTERS.find(text[i]) : Str::npos;
        if (letter == Str::npos) return std::nullopt;
        out += PLAIN[letter];
    }
    return out;
}

class TextPrefs final : public Prefs {
public:
    explicit TextPrefs(Path file) : file_(std::move(file)) {
        // Without a file the store starts empty, and counts as neither changed nor damaged.
        if (std::optional<Bytes> bytes = readFile(file_))
            read(Str(reinterpret_cast<const char*>(bytes->data()), bytes->size()));
    }

    std::optional<std::string> text(Str key) const override { return find<std::string>(key); }
    std::optional<int32_t> number(Str key) const override { return find<int32_t>(key); }
    void set(Str key, Str text) override { change(key, std::string(text)); }
    void set(Str key, int32_t number) override { change(key, number); }
    void remove(Str key) override {
        if (auto at = values_.find(key); at != values_.end()) {
            values_.erase(at);
            changed_ = true;
        }
    }

    void save() override {
        if (!changed_) return;
        // The next write drops the lines that could not be read, so the old bytes first go to a
        // file with ".bad" added to its name. Clearing the flag keeps later saves from replacing
        // that copy.
        if (damaged_) {
            if (std::optional<Bytes> old = readFile(file_)) {
                Path copy = file_;
                writeFile(copy += ".bad", *old, Readers::Owner);
            }
            damaged_ = false;
        }
        std::string out = std::string(FIRST_LINE) + "\n";
        for (const auto& [key, value] : values_) {
            const std::string* text = std::get_if<std::string>(&value);
            out += text ? "s\t" : "i\t";
            out += escape(key) + "\t";
            out += (text ? escape(*text) : std::to_string(std::get<int32_t>(value))) + "\n";
        }
        writeFile(file_, View(reinterpret_cast<const uint8_t*>(out.data()), out.size()),
                  Readers::Owner);
        // Cleared only after writeFile() has returned, so an exception from it leaves the change
        // to be saved.
        changed_ = false;
    }

private:
    using Value = std::variant<std::string, int32_t>;

    template <class T>
    std::optional<T> find(Str key) const {
        auto at = values_.find(key);
        // A key has one value of one kind: asking for a number where a text is stored gives
        // nothing.
        if (at == values_.end() || !std::holds_alternative<T>(at->second)) return std::nullopt;
        return std::get<T>(at->second);
    }

    void change(Str key, Value value) {
        auto [at, fresh] = values_.try_emplace(std::string(key), value);
        // Setting the same value again causes no write. The kind counts too, so the text "5" and
        // the number 5 differ.
        if (!fresh && at->second == value) return;
        at->second = std::move(value);
        changed_ = true;
    }

    void read(Str all) {
        for (int number = 1; !all.empty(); ++number) {
            size_t end = all.find('\n');
            Str line = all.substr(0, end);
            // The last line may lack its line feed.
            all.remove_prefix(end == Str::npos ? all.size() : end + 1);
            // A wrong first line only marks the file as damaged; the lines after it are still
            // read.
            bool good = number == 1 ? line == FIRST_LINE : readLine(line);
            if (good) continue;
            damaged_ = true;
            note("damaged", file_.filename().string() + ": line " + std::to_string(number));
        }
    }

    bool readLine(Str line) {
        // In "i", TAB, "volume", TAB, "80" the second tab is at 8, so the key is the 6 bytes from
        // 2. The search starts at 2 to pass the first tab.
        size_t tab = line.find('\t', 2);
        if (line.size() < 3 || line[1] != '\t' || tab == Str::npos) return false;
        std::optional<std::string> key = unescape(line.substr(2, tab - 2));
        std::optional<std::string> value = unescape(line.substr(tab + 1));
        if (!key || !value) return false;
        if (line[0] == 's') {
            // If a key occurs twice, the later line wins.
            values_[*key] = *value;
            return true;
        }
        int32_t number = 0;
        const char* last = value->data() + value->size();
        auto [end, error] = std::from_chars(value->data(), last, number);
        // The number must fill the whole field and fit 32 bits: "12x" and an empty field are
        // refused, as is a kind other than s or i.
        if (line[0] != 'i' || error != std::errc() || end != last) return false;
        values_[*key] = number;
        return true;
    }

    Path file_;
    // Sorted, so that the same store gives the same file.
    std::map<std::string, Value, std::less<>> values_;
    bool changed_ = false, damaged_ = false;
};

}  // namespace

std::unique_ptr<Prefs> makePrefs(const Path& file) { return std::make_unique<TextPrefs>(file); }

}  // namespace host
