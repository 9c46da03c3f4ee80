// Small helpers for text files, and how a mistake in a hand-written file is told.
#pragma once
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace vadrin::tables {

std::string Trim(std::string_view text);
/// Parts between the separators, trimmed; an empty text is one empty part.
std::vector<std::string> Split(std::string_view text, char separator);
/// Lines as they stand, with every blank and TAB; an empty text is one empty line.
std::vector<std::string> Lines(std::string_view text);
/// What stands between blanks.
std::vector<std::string> Words(std::string_view text);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
/// The whole number in `text`, or -1 and false in `ok`.
int ToNumber(std::string_view text, bool& ok);

std::string ReadFile(const std::filesystem::path& file);
/// Leaves a file alone that already holds these bytes, so that nothing is packed again in vain.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);

/// Where something stands: file, line from 1, and the name of the column.
struct Place {
    std::string file;
    int line = 0;
    std::string column;
};

/// One reason why a cell can't be read. Whoever knows the place catches it.
struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// All that is wrong with the tables, so that a writer can mend everything in one go.
class Mistakes {
public:
    void Add(const Place& place, std::string_view reason);
    const std::vector<std::string>& All() const { return all_; }

private:
    std::vector<std::string> all_;
};

}  // namespace vadrin::tables
