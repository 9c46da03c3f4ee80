// A label: a text with its size, colour and style, which draws itself no wider than it may be.
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/names.h"

namespace tovan::orrin::ui {

class TextContents {
public:
    enum class Styles { Plain, Bold, Shadow };

    // What is left out is taken from the defaults (black, 12 pixels, plain), and marked as such.
    template <std::convertible_to<std::string_view> Label>
    TextContents(const Label& text) : TextContents(text, 0) {  // any text is a label
        SetColorToDefault();
    }
    TextContents(std::string_view text, int32_t color);
    TextContents(std::string_view text, int32_t color, int size);
    /// `color2`: of the border or the shadow; 0: black.
    TextContents(std::string_view text, int32_t color, Styles style, int32_t color2);
    TextContents(std::string_view text, int32_t color, Styles style, int32_t color2, int size);
    /// In the present colour and size of the context.
    TextContents(Graphics& g, std::string_view label);
    TextContents(Graphics& g, std::string_view label, Styles style, int32_t color2 = 0);

    int GetFontSize() const { return fontSize_; }
    void SetFontSize(int size) { fontSize_ = size, IsSizeDefault = false; }
    int32_t GetColor() const { return color_; }
    void SetColor(int32_t color) { color_ = color, IsColorDefault = false; }
    void SetStyle(Styles style);  // with its second colour

    const std::string& ToString() const { return Text; }
    bool operator==(std::string_view text) const { return Text == text; }

    void Draw(Graphics& g, float x, float y, int anchor) const;

    std::string Text;
    int32_t Color2 = 0;    // of the border or the shadow
    int32_t WidthMax = 0;  // above 0: the letters shrink until the text is no wider
    bool IsBold = false, IsShadow = false;
    bool IsSizeDefault = false, IsColorDefault = false, IsStyleDefault = false;

private:
    void SetColorToDefault();

    int32_t fontSize_ = 12, color_;
};

}  // namespace tovan::orrin::ui
