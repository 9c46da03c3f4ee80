/*
 * Cuts, joins, reads and writes text, and turns places into lines of complaint. Split and Lines
 * rest on Cut, and Words on Split; they differ in what they do to the parts afterwards. Nothing
 * here keeps state but Mistakes, which gathers its lines in the order they come.
 */
#include "tools/tables/text.h"

#include <charconv>
#include <fstream>
#include <iterator>

namespace vadrin::tables {

std::string Trim(std::string_view text) {
    size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return {};
    return std::string(text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1));
}

namespace {
std::vector<std::string> Cut(std::string_view text, char separator) {
    std::vector<std::string> parts;
    // A separator at the end leaves an empty part behind it: "a,,b," gives "a", "", "b" and "".
    // For the last part `to` is npos, and substr cuts the far too large count to what is left.
    for (size_t from = 0;;) {
        size_t to = text.find(separator, from);
        parts.emplace_back(text.substr(from, to - from));
        if (to == std::string_view::npos) return parts;
        from = to + 1;
    }
}
}  // namespace

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts = Cut(text, separator);
    for (std::string& part : parts) part = Trim(part);
    return parts;
}

std::vector<std::string> Lines(std::string_view text) { return Cut(text, '\n'); }

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string joined;
    for (size_t i = 0; i < parts.size(); ++i) {
        if (i > 0) joined += separator;
        joined += parts[i];
    }
    return joined;
}

// The whole text must be digits, with a minus at most: "12a", "+5", " 5" and numbers beyond int
// fail. "-1" succeeds with -1, so only `ok` tells it from a failure.
int ToNumber(std::string_view text, bool& ok) {
    int number = -1;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    ok = error == std::errc() && end == text.data() + text.size();
    return ok ? number : -1;
}

std::string ReadFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error(file.string() + ": can't be read");
    return {std::istreambuf_iterator<char>(in), {}};
}

void WriteFile(const std::filesystem::path& file, std::string_view bytes) {
    if (std::filesystem::exists(file) && ReadFile(file) == bytes) return;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out.write(bytes.data(), std::ssize(bytes));
    // Closing writes out what is still buffered, so an error there shows only in a check after it.
    out.close();
    if (!out) throw std::runtime_error(file.string() + ": can't be written");
}

void Mistakes::Add(const Place& place, std::string_view reason) {
    std::string text = place.file;
    if (place.line > 0) text += ":" + std::to_string(place.line);
    if (!place.column.empty()) text += ": " + place.column;
    all_.push_back(text + ": " + std::string(reason));
}

}  // namespace vadrin::tables
