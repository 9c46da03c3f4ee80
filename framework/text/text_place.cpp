/*
 * Settles position, anchor and font size once, in the constructor: outside Japanese the format has
 * its say first, then a text that needs the localized scale is resized and moved by half the
 * change in height.
 */
#include "framework/text/text_place.h"

#include <cmath>

#include "framework/render/graphics.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

TextPlace::TextPlace(const TextFormat& format, const Font& f, float x0, float y0, int anchor0,
                     Grid grid)
    : font(f),
      x(x0),
      y(y0),
      anchor(anchor0 == 0 ? Graphics::TEXT_ANCHOR : anchor0),
      localized_(format.GetFont() == -1 && f.IsNeedLocalizeScale()),
      lock_(localized_) {
    if (!Language::Japanese()) {
        if (format.GetFont() != -1) font.SetSize(format.GetFont(), true);
        x = format.GetX(x);
        y = format.GetY(y);
        // The 0.01 makes up for rounding errors: 11.995 becomes 12, not 11.
        if (grid == WHOLE_PIXELS && format != TextFormat()) {
            x = std::trunc(x + 0.01f);
            y = std::trunc(y + 0.01f);
        }
        anchor = format.GetAnchor(anchor);
    }
    if (!localized_) return;
    font.SetSize(f.GetLocalizeScale(), true);
    // With heights of 20 before and 16 after, the text moves down by 2.
    if (!(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)))
        y += static_cast<float>(f.GetHeight() - font.GetHeight()) * 0.5f;
}

}  // namespace tovan::orrin::ui
