// The script of the game's server that carries a player's data to another device, under a data code
// `pw`. The requests block and log in first; in offline mode they answer none or -1.
#pragma once
#include <optional>
#include <string>

#include "framework/names.h"

namespace tovan::orrin::system::migration_requests {

std::optional<std::string> ConnectMigrationStart(const Bytes& data);  // the data code
std::optional<Bytes> ConnectMigrationRead(const std::string& pw);

// The server's status code. A reply that is no number throws.
int32_t ConnectMigrationComplete(const std::string& pw);
int32_t ConnectMigrationCancel(const std::string& pw);
int32_t ConnectMigrationState(const std::string& pw);

/// The server's time of the code; -1: it has none.
int64_t ConnectMigrationCheck(const std::string& pw, int32_t backUserid);

/// Unpacks what Backup::Compress has packed; all else stays as it is.
Bytes Expand(const Bytes& data);

}  // namespace tovan::orrin::system::migration_requests
