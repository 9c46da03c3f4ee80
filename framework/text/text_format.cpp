/*
 * Reads a format such as 10,+6,+1,34 into a font size, two operations and an anchor, which the
 * getters apply to a caller's values. Where a part was left out, the caller's x, y or anchor comes
 * back unchanged.
 */
#include "framework/text/text_format.h"

#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"

namespace tovan::orrin::ui {

namespace {

TextFormat::Element ReadElement(std::string_view text) {
    // The text must not be empty; Init skips empty fields. The place of the sign plus one is the
    // operation, so this list and the enum must keep the same order. A leading minus subtracts, it
    // makes no negative place.
    size_t sign = std::string_view("+-*/").find(text.front());
    TextFormat::Element element;
    if (sign != std::string_view::npos) {
        element.operation = static_cast<TextFormat::Element::Operation>(sign + 1);
        text.remove_prefix(1);
    }
    // Further digits are cut: 1.25 becomes 12.
    element.tenths = TruncInt(JFloat::ParseFloat(text) * 10);
    return element;
}

}  // namespace

void TextFormat::Init(std::string_view format) {
    *this = TextFormat();
    for (int i = 0; !format.empty(); ++i) {  // asks for no memory: texts do this in every frame
        const size_t end = std::min(format.find(','), format.size());
        const std::string_view field = StringUtil::Trim(format.substr(0, end));
        format.remove_prefix(std::min(end + 1, format.size()));
        // The count still goes on, so 10,,+1 leaves x alone and reads +1 as y.
        if (field.empty()) continue;
        if (i == 0) font_ = JInteger::ParseInt(field);
        if (i == 1) x_ = ReadElement(field);
        if (i == 2) y_ = ReadElement(field);
        if (i == 3) anchor_ = JInteger::ParseInt(field);
    }
}

float TextFormat::GetXY(float basis, const std::optional<Element>& element) {
    if (!element) return basis;
    float value = static_cast<float>(element->tenths) / 10;
    switch (element->operation) {
        case Element::Place: return value;
        case Element::Add: return basis + value;
        case Element::Subtract: return basis - value;
        case Element::Multiply: return basis * value;
        case Element::Divide: break;
    }
    return value == 0 ? basis : basis / value;
}

int TextFormat::GetAnchor(int anchor) const {
    if (anchor_ == -1) return anchor;
    // A group of bits is replaced only if the format sets one in it: an anchor of 17 becomes 18
    // with a format of 2, and 34 with 34.
    if (anchor_ & 0x07) anchor &= ~0x07;
    if (anchor_ & 0x70) anchor &= ~0x70;
    return anchor | anchor_;
}

}  // namespace tovan::orrin::ui
