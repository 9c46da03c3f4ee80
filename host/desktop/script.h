// The input script of a run: what is done in which frame, as text.
#pragma once
#include <map>

#include "host/input.h"

namespace host {

struct ScriptLine {
    std::string verb;
    std::vector<std::string> words;  // after the verb
    std::string rest;                // the same as one text
    double number(size_t word) const;
    std::string text(size_t word) const { return word < words.size() ? words[word] : ""; }
};

using Script = std::multimap<int, ScriptLine>;  // by frame, in the order of the file

// "tap", "drag" and "key" come as the single steps they stand for: down, move, up, hold, free.
// Throws std::invalid_argument with file, line and reason.
Script readScript(const Path& file);

std::optional<Key> keyNamed(Str name);  // as in Key; "Pad5", "Digit5"

}  // namespace host
