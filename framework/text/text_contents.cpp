/*
 * Holds a label's text and look, and draws it with regard to its greatest width. The shorter
 * constructors hand over to the longest one and then mark what they filled in as default; the mark
 * must come last, because SetStyle clears the one for the style. Draw shrinks a copy of the font,
 * paints the shadow if there is one, then the letters on top.
 */
#include "framework/text/text_contents.h"

#include "framework/render/graphics_scopes.h"
#include "framework/text/font.h"

namespace tovan::orrin::ui {

namespace {

constexpr int32_t SHADOW = 0x40000000;  // black, a quarter
constexpr int SMALLEST = 3;             // lower numbers are names of large sizes

}  // namespace

TextContents::TextContents(std::string_view text, int32_t color, Styles style, int32_t color2,
                           int size)
    : Text(text), fontSize_(size), color_(color) {
    SetStyle(style);
    // Must follow SetStyle, which sets the second colour of the style; 0 keeps that one.
    if (color2 != 0) Color2 = color2;
}

TextContents::TextContents(std::string_view text, int32_t color, Styles style, int32_t color2)
    : TextContents(text, color, style, color2, 12) {
    IsSizeDefault = true;
}

TextContents::TextContents(std::string_view text, int32_t color, int size)
    : TextContents(text, color, Styles::Plain, 0, size) {
    IsStyleDefault = true;
}

TextContents::TextContents(std::string_view text, int32_t color) : TextContents(text, color, 12) {
    IsSizeDefault = true;
}

void TextContents::SetColorToDefault() {
    color_ = Graphics::BLACK;
    IsColorDefault = true;
}

// Colour and size are read once, so later changes to the context do not reach the label.
TextContents::TextContents(Graphics& g, std::string_view label)
    : TextContents(label, g.GetColor(), g.GetFont().GetSize()) {}

TextContents::TextContents(Graphics& g, std::string_view label, Styles style, int32_t color2)
    : TextContents(label, g.GetColor(), style, color2, g.GetFont().GetSize()) {}

void TextContents::SetStyle(Styles style) {
    IsBold = style == Styles::Bold;
    IsShadow = style == Styles::Shadow;
    IsStyleDefault = false;
    Color2 = IsBold ? Graphics::BLACK : IsShadow ? SHADOW : 0;
}

void TextContents::Draw(Graphics& g, float x, float y, int anchor) const {
    int size = fontSize_;
    if (WidthMax > 0) {
        Font font = g.GetFont();
        for (font.SetSize(size, true); font.StringWidth(Text) > WidthMax && size > SMALLEST;) {
            font.SetSize(--size, true);
            // Lowers a text that hangs from its top by half of what it shrinks: from size 12 to 9
            // it moves down 1.5, which keeps it near the middle of its full-size place.
            if (!(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM))) y += 0.5f;
        }
    }
    const FontScope font(g, size);
    if (IsShadow) {
        g.SetColor(SHADOW);
        g.DrawString(Text, x + 1, y, anchor);
        g.DrawString(Text, x + 1, y + 1, anchor);
        g.DrawString(Text, x, y + 1, anchor);
    }
    g.SetColor(color_);
    if (IsBold) g.DrawStringBold(Text, x, y, Color2, anchor);
    else g.DrawString(Text, x, y, anchor);
}

}  // namespace tovan::orrin::ui
