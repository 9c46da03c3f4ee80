// Every text of the data set with the box that it is shown in.
#pragma once
#include "tools/validate/data.h"

namespace vadrin::validate {

struct TextBox {
    static constexpr int LETTER = 12;  // pixels of a Japanese sign

    int width = 0, height = LETTER, spacing = 0;  // pixels; spacing lies between lines
    int letter = LETTER;                          // the size that it is written in
};

struct Page {
    std::string where, text;
    TextBox japanese, translated;
};

std::vector<Page> AllPages(const Data& data);

}  // namespace vadrin::validate
