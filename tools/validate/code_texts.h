// The texts that the program itself writes, out of its source.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace vadrin::validate {

struct CodeText {
    std::string where;  // file:line
    std::string text;
};

/// Every Japanese text below `folder` that a player may read: what goes into logs and exceptions doesn't count.
std::vector<CodeText> CodeTexts(const std::filesystem::path& folder);

/// Those of one source file.
std::vector<CodeText> TextsOfSource(const std::string& source, const std::string& name);

}  // namespace vadrin::validate
