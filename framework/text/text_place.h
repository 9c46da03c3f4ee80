// Where and how large a text is drawn, after its format and the size of translated texts have had
// their say.
#pragma once
#include "framework/text/font.h"
#include "framework/text/text_format.h"

namespace tovan::orrin::ui {

class TextPlace {
public:
    enum Grid { ANYWHERE, WHOLE_PIXELS };  // where a format may put the text
    TextPlace(const TextFormat& format, const Font& font, float x, float y, int anchor,
              Grid grid = ANYWHERE);

    Font font;
    float x, y;
    int anchor;

private:
    bool localized_;
    Font::SizeLock lock_;  // while this lives, measuring doesn't shrink the text once more
};

}  // namespace tovan::orrin::ui
