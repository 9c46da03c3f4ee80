#include "framework/text/text_layout.h"

namespace tovan::orrin::ui {

TextLayout::TextLayout() : TextLayout(false, true) {}
TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : autoScale_(autoScale), localizeFontEnable_(localizeFontEnable) {}

void TextLayout::SetText(std::string_view text) { text_ = text; }
void TextLayout::Draw(Graphics&, float, float, int) {}
void TextLayout::Frame() {}
void TextLayout::Flush() {}
bool TextLayout::IsEnd() const { return true; }

}  // namespace tovan::orrin::ui
