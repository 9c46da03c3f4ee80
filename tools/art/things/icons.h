#pragma once
#include <string>
#include <vector>

namespace art {

std::vector<std::string>
MissingIcons();  // keys of the tables that content/art/items.txt doesn't draw

}  // namespace art
