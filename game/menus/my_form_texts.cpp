// Numbers, amounts and texts as the player reads them.
#include "framework/render/graphics.h"
#include "game/menus/my_form_base.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

std::string Number(int64_t value, bool comma) { return MyFormBase::Unit(value, comma); }

}  // namespace

// Takes the bare number; signs and units are added by YEN and UNI.
std::string MyFormBase::Unit(int64_t value, bool cs) {
    return cs ? AppData::CommaSeparate(value) : std::to_string(value);
}

// Picks the sign by currency and language. A unit that no branch returns for is appended as it
// stands, as 万 is in Japanese without dollars.
std::string MyFormBase::YEN(std::string_view text, int64_t value, bool comma) {
    const bool dollars = AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_CURRENCY] == 1;
    const std::string unit(text);
    if (unit == "万貫" || unit == "万") {
        if (dollars) {
            // The value counts ten thousands and a dollar stands for 100 yen, so a tenth of it is
            // thousands of dollars: 123 becomes "$12.3k".
            return "$" + Number(value / 10, comma) + "." + std::to_string(value % 10) + "k";
        }
        // Ten thousands turn into thousands: 123 becomes "¥1,230k".
        if (!Jp()) return "¥" + Number(value * 10, comma) + "k";
    } else if (unit == "貫") {
        if (dollars || !Jp()) return Number(value, comma) + "G";
    } else if (unit == "\\") {
        // Whole dollars; the rest of the division is dropped, so 250 gives "$2".
        if (dollars) return "$" + Number(value / 100, comma);
        return (Jp() ? "\\" : "¥") + Number(value, comma);
    }
    return Number(value, comma) + unit;
}

std::string MyFormBase::UNI(std::string_view text, int64_t value, bool comma) {
    if (Jp()) return Number(value, comma).append(text);
    // Without its unit a count of ten thousands would read far too small, so 25 with 万 becomes
    // "250k".
    return text.find("万") == text.npos ? Number(value, comma) : Number(value * 10, comma) + "k";
}

TextFormat MyFormBase::LF(std::string_view format, const Graphics& g, std::string_view text,
                          int width) {
    // Japanese texts get the default format, whatever format was asked for.
    if (Jp()) return {};
    const Font& font = g.GetFont();
    int size = font.GetHeight();
    std::string x;
    if (!format.empty()) {
        const TextFormat given(format);
        if (font.StringWidth(given, text) <= width) return given;
        // The given size has just proved too wide, so the search starts one below it. Without a
        // given size it starts at the font's own height.
        if (given.GetFont() != -1) size = given.GetFont() - 1;
        // The second field of the format is carried over into each smaller one.
        const Array<std::string> fields = StringUtil::Split(format, ",");
        if (fields.Length() > 1) x = fields[1];
    }
    TextFormat smaller;
    // From "10,,+1" the next tries are "9,,+2" and "8,,+2". Size 2 is the last one, and it is
    // returned even if the text is still too wide.
    for (; size > 1; --size) {
        const int down = (13 - size) / 2;  // back to the middle of the line
        smaller.Init(std::to_string(size) + "," + x + ",+" + std::to_string(down));
        if (font.StringWidth(smaller, text) <= width) break;
    }
    return smaller;
}

}  // namespace vadrin::form
