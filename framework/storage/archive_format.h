// The byte form of an archive, shared by its reader and the packer: the mark, the number of entries, the
// length and the check value of the index, the index, the data.
#pragma once
#include <string_view>

#include "framework/names.h"

namespace tovan::orrin::io {

constexpr int32_t ARCHIVE_MARK = 0x56444131;  // "VDA1"
constexpr int32_t LONGEST_ARCHIVE_NAME = 255;

/// Lower case, digits and "_-./"; 1 to 255 bytes.
constexpr bool IsArchiveName(std::string_view name) {
    for (char c : name) {
        bool letter = (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
        if (!letter && std::string_view("_-./").find(c) == std::string_view::npos) return false;
    }
    return !name.empty() && name.size() <= LONGEST_ARCHIVE_NAME;
}

}  // namespace tovan::orrin::io
