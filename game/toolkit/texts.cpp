/*
 * Turns amounts into the text a player reads and finds a text format that fits a given width. The
 * number functions all end in FormatNumber, which decides on the commas; FormatMoney adds the
 * currency setting from the system save, and both it and FormatCount ask for the language. Nothing
 * is stored between calls, so a change of language or currency shows in the next call.
 */
#include "game/toolkit/texts.h"

#include "framework/core/string_util.h"
#include "framework/render/graphics.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"

namespace vadrin::toolkit {

std::string FormatNumber(int64_t value, bool comma) {
    return comma ? AppData::CommaSeparate(value) : std::to_string(value);
}

std::string FormatMoney(int64_t value, std::string_view unit, bool comma) {
    const bool dollars = AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_CURRENCY] == 1;
    const bool japanese = Language::Japanese();
    // The value counts ten-thousands here, so it becomes thousands for the "k": 25 reads "¥250k",
    // or "$2.5k" in dollars, where the last digit turns into the decimal.
    if (unit == "万貫" || unit == "万") {
        if (dollars) {
            return "$" + FormatNumber(value / 10, comma) + "." + std::to_string(value % 10) + "k";
        }
        if (!japanese) return "¥" + FormatNumber(value * 10, comma) + "k";
    } else if (unit == "貫") {
        if (dollars || !japanese) return FormatNumber(value, comma) + "G";
    } else if (unit == "\\") {
        // Whole dollars only, the rest is cut off: 1234 gives "$12".
        if (dollars) return "$" + FormatNumber(value / 100, comma);
        return (japanese ? "\\" : "¥") + FormatNumber(value, comma);
    }
    return FormatNumber(value, comma).append(unit);
}

std::string FormatCount(int64_t value, std::string_view unit, bool comma) {
    if (Language::Japanese()) return FormatNumber(value, comma).append(unit);
    return unit.find("万") == unit.npos ? FormatNumber(value, comma)
                                        : FormatNumber(value * 10, comma) + "k";
}

TextFormat FitFormat(std::string_view format, const Graphics& g, std::string_view text, int width) {
    if (Language::Japanese()) return {};
    const Font& font = g.GetFont();
    int size = font.GetHeight();
    std::string x;
    if (!format.empty()) {
        const TextFormat given(format);
        if (font.StringWidth(given, text) <= width) return given;
        // The given size has just proved too wide, so the search starts one below it.
        if (given.GetFont() != -1) size = given.GetFont() - 1;
        const Array<std::string> fields = StringUtil::Split(format, ",");
        if (fields.Length() > 1) x = fields[1];
    }
    TextFormat smaller;
    // Ends with the first size that fits; if none does, the smallest one tried is returned and the
    // text still runs over.
    for (; size > 1; --size) {
        const int down = (13 - size) / 2;  // back to the middle of the line
        smaller.Init(std::to_string(size) + "," + x + ",+" + std::to_string(down));
        if (font.StringWidth(smaller, text) <= width) break;
    }
    return smaller;
}

}  // namespace vadrin::toolkit
