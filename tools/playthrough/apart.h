// Many games at a time. Each needs a process of its own, since a game lives in globals.
#pragma once
#include <functional>
#include <iosfwd>
#include <string>
#include <vector>

namespace vadrin::playthrough {

using Task = std::function<void(std::ostream&)>;

/// What each of them prints, in their order. Throws what the first one that fails has thrown.
std::vector<std::string> RunApart(const std::vector<Task>& tasks);

}  // namespace vadrin::playthrough
