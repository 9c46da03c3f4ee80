#include "framework/text/language.h"

namespace tovan::orrin::util {

int Language::Get() { return JAPANESE; }
std::string Language::GetLanguageCode() { return "ja-JP"; }
std::string Language::TranslateText(std::string_view text, bool) { return std::string(text); }
std::string Language::LT(std::string_view text, std::string_view) { return std::string(text); }

}  // namespace tovan::orrin::util
