#include "framework/text/balloon.h"

namespace tovan::orrin::ui {

Balloon::Balloon(std::string_view text, int32_t color) : TextColor(color), text_(text) {}
void Balloon::SetText(std::string_view text) { text_ = text; }
void Balloon::Draw(Graphics&, float, float) {}

}  // namespace tovan::orrin::ui
