#include "framework/text/font.h"

#include "host/host.h"

namespace tovan::orrin::ui {

void Font::Init() {
    SetSize(SIZE_SMALL, true);
    SetStyle(STYLE_PLAIN);
}

void Font::SetSize(int size, bool usePreset) {
    static constexpr int HEIGHT[] = {12, 24, 30};
    size_ = size;
    usePreset_ = usePreset;
    usedSize_ = usePreset && size >= 0 && size < 3 ? HEIGHT[size] : size;
}

const host::Face* Font::UpdateGUIFont() { return guiFont_; }

float Font::StringWidthF(std::string_view text) {
    host::Gui* gui = host::get().gui;
    return gui ? gui->width(text, {guiFont_, usedSize_, style_, {}}) : 0;
}
int Font::StringWidth(std::string_view text) {
    return static_cast<int>(StringWidthF(text) + 0.01f);
}

}  // namespace tovan::orrin::ui
