// Language packs: until one is chosen, every file stays as it is.
#include "framework/text/language.h"

namespace tovan::orrin::util {

void Language::Init() {}
host::Bytes Language::ConvertLanguagePack(std::string_view, host::Bytes bytes) { return bytes; }

}  // namespace tovan::orrin::util
