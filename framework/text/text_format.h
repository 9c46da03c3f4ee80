// A correction of one translated text's place: font size, x, y and anchor, written "10,+6,+1,34".
// Every drawing operation takes one; it has no effect while the screen shows Japanese.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

namespace tovan::orrin::ui {

class TextFormat {
public:
    struct Element {  // "+2.5" is {Add, 25}
        enum Operation { Place, Add, Subtract, Multiply, Divide };
        Operation operation = Place;
        int32_t tenths = 0;
        bool operator==(const Element&) const = default;
    };

    /// Changes nothing: wherever a text takes no format, this is passed.
    TextFormat() = default;
    /// Throws NumberFormatException for a field that is no number. Empty fields change nothing.
    explicit TextFormat(std::string_view format) { Init(format); }
    static TextFormat Create(std::string_view format) { return TextFormat(format); }

    void Init(std::string_view format);

    int GetFont() const { return font_; }  // a size for Font::SetSize, -1: keep the font
    float GetX(float x) const { return GetXY(x, x_); }
    float GetY(float y) const { return GetXY(y, y_); }
    static float GetXY(float basis, const std::optional<Element>& element);
    int GetAnchor(int anchor) const;
    bool operator==(const TextFormat&) const = default;

private:
    int font_ = -1, anchor_ = -1;
    std::optional<Element> x_, y_;
};

}  // namespace tovan::orrin::ui
