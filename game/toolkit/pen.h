// Writes the lines of a window in one colour and size. A translated text that is wider than its place shrinks to it.
#pragma once
#include <cstdint>
#include <string_view>

#include "game/names.h"

namespace vadrin::toolkit {

class Pen {
public:
    static constexpr int32_t LABEL = int32_t(0xFF3C64C8);    // names of values, hints
    static constexpr int32_t VALUE = int32_t(0xFF1E1E1E);    // what they name
    static constexpr int32_t WARNING = int32_t(0xFFC80000);  // too dear, refused
    static constexpr int32_t ABSENT = int32_t(0xFF808080);   // not to be had yet
    /// The format of most rows: translated texts are smaller than the Japanese ones.
    static constexpr char SMALL[] = "10,,+1";
    static constexpr int ANY_WIDTH = 1000;

    /// `format` is that of a TextFormat, and has to outlive the pen.
    Pen(Graphics& g, int32_t color, std::string_view format = {})
        : g_(g), color_(color), format_(format) {}

    Pen In(int32_t color) const { return {g_, color, format_}; }
    /// The same pen, or a red one when the money doesn't reach the price.
    Pen For(int64_t price) const;
    /// The same pen, or a red one for a loss.
    Pen ForProfit(int64_t profit) const { return profit < 0 ? In(WARNING) : *this; }

    // y is the top of the line; x its left end, its middle, its right end.
    void Left(std::string_view text, int x, int y, int width = ANY_WIDTH) const;
    void Center(std::string_view text, int x, int y, int width = ANY_WIDTH) const;
    void Right(std::string_view text, int x, int y, int width = ANY_WIDTH) const;

private:
    void Write(std::string_view text, int x, int y, int width, int anchor) const;

    Graphics& g_;
    int32_t color_;
    std::string_view format_;
};

}  // namespace vadrin::toolkit
