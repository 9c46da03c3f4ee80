// The script of the common server with which players share the translating of a game. The requests
// block and log in first.
#pragma once
#include <optional>
#include <string>

#include "framework/names.h"

namespace tovan::orrin::system::lang_pack_requests {

/// Whether the server wants the template that has this hash.
bool ConnectLangPackCheck(const std::string& file, int32_t ver, int32_t hash);
void ConnectLangPackSet(const std::string& file, int32_t ver, int32_t hash,
                        const std::string& data);
/// No request: opens the page of these files in the browser.
void ConnectLangPackWeb(const std::string& file, const std::optional<std::string>& copyFile);

}  // namespace tovan::orrin::system::lang_pack_requests
