// Puts files into one of the program's archives.
#pragma once
#include "tools/pack/sprites.h"

namespace pack {

// Everything that an archive holds of a folder: the picture set, when it has a `sprites.txt`, and every
// other file under its path below the folder. Sub-folders may be picture sets of their own.
std::vector<Entry> ReadFolder(const std::filesystem::path& folder);

// Sorted by name, so that equal files give equal bytes. Packed is what gets a tenth smaller: pictures stay
// as they are. Names with other signs than lower case, digits and "_-./", and names that stand twice, throw
// std::runtime_error.
Bytes MakeArchive(std::vector<Entry> entries);

}  // namespace pack
