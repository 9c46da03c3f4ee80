// The way from the hand-written data set to the files that the game reads.
#pragma once
#include "tools/tables/pack_templates.h"

namespace vadrin::tables {

/// `content` and `rules` are folders; writes `xls`, `english` (what English needs besides) and `map` into `out`.
/// Gives the texts that a language pack can translate.
std::vector<PackText> MakeDataSet(const std::filesystem::path& content,
                                  const std::filesystem::path& rules,
                                  const std::filesystem::path& out, Mistakes& mistakes);

}  // namespace vadrin::tables
