// What the user's environment says about folders, language and time zone.
#pragma once
#include "host/base.h"

namespace host {

Path userData();  // the folder for saved games and settings; throws when nothing names a home
std::pair<std::string, std::string> userLocale();  // language and country, as in "ja" and "JP"
std::string userZone();                            // as in "Asia/Tokyo"

}  // namespace host
