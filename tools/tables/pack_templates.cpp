#include "tools/tables/pack_templates.h"

namespace vadrin::tables {

namespace {

std::string OneLine(std::string text) {
    for (size_t at; (at = text.find('\n')) != text.npos;) text.replace(at, 1, "<br>");
    return text;
}

// The quotes keep blanks at the end from an editor.
std::string KeyOf(const PackText& text) {
    return text.file + ",\"" + OneLine(text.japanese) + "\"";
}

}  // namespace

TextNumbers::TextNumbers(std::string list) : list_(std::move(list)) {
    for (const std::string& line : Lines(list_)) {
        if (line.empty() || line[0] == '#') continue;
        const size_t comma = line.find(',');
        bool ok = false;
        const int number = ToNumber(line.substr(0, comma), ok);
        if (!ok || number <= last_ || !numbers_.emplace(line.substr(comma + 1), number).second)
            throw Mistake("numbers of the texts: out of order, or there twice: " + line);
        last_ = number;
    }
}

void TextNumbers::Add(const std::vector<PackText>& texts) {
    for (const PackText& text : texts) {
        if (numbers_.emplace(KeyOf(text), last_ + 1).second)
            list_ += std::to_string(++last_) + "," + KeyOf(text) + "\n";
    }
}

std::string TextNumbers::Template(const std::vector<PackText>& texts,
                                  std::string PackText::*language) const {
    std::map<int, std::vector<const PackText*>> records;
    for (const PackText& text : texts) {
        if (auto known = numbers_.find(KeyOf(text)); known != numbers_.end())
            records[known->second].push_back(&text);
    }
    std::string lines;
    for (const auto& [number, same] : records) {
        std::vector<std::string> places;  // a pack replaces the second cell, the English one
        for (const PackText* text : same) places.push_back(std::to_string(text->line) + "-1");
        lines += std::to_string(number) + "," + same[0]->file + "," + Join(places, "&") + "," +
                 OneLine(same[0]->*language) + "\n";
    }
    // The game turns down a pack with a number beyond the template's last, also when that text is gone.
    if (!records.contains(last_)) lines += std::to_string(last_) + ",,,\n";
    return lines;
}

}  // namespace vadrin::tables
