// The templates of language packs: every text of the game under its number, once in Japanese and once in English.
//
// Packs that players have made know nothing but these numbers, so a text keeps its number for good. They stand in
// content/text_numbers.txt, in lines `12,text,"木"`. A text without one is left out of the templates.
#pragma once
#include <map>

#include "tools/tables/text.h"

namespace vadrin::tables {

struct PackText {
    std::string
        file;  // "text" and "softkey" for those lists, "lib.language" for the framework's own
    int line;  // in there, from 0
    std::string japanese, english;
};

class TextNumbers {
public:
    explicit TextNumbers(std::string list);  // throws Mistake

    /// Gives those that have none the next numbers, in their order.
    void Add(const std::vector<PackText>& texts);
    const std::string& List() const { return list_; }

    /// Lines "number,file,places,text", of the texts' `japanese` or `english`.
    std::string Template(const std::vector<PackText>& texts, std::string PackText::*language) const;

private:
    std::string list_;
    std::map<std::string, int> numbers_;  // by the rest of their line
    int last_ = 0;
};

}  // namespace vadrin::tables
