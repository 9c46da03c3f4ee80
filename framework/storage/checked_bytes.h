// The envelope of records and messages: check value, content, both enciphered as one run of bytes.
#pragma once
#include <string>

#include "framework/names.h"

namespace tovan::orrin::io {

Bytes Seal(const Bytes& content, const Bytes& key);

/// Throws IllegalFileException with `name` when the bytes aren't whole, or were sealed with another key.
Bytes Unseal(Bytes sealed, const Bytes& key, const std::string& name);

}  // namespace tovan::orrin::io
