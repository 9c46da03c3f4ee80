// A hand-written table: "#" starts a comment line, the first other line names the columns, cells are
// separated by TABs. A row whose first cell is "*" fills the empty cells of the rows below it.
#pragma once
#include <map>

#include "tools/tables/text.h"

namespace vadrin::tables {

class Sheet {
public:
    struct Row {
        int line = 0;
        std::map<std::string, std::string> cells;  // by column; what is empty is left out

        /// Empty when the row says nothing. A cell of two quotes says "nothing" aloud, over a "*" row.
        std::string Get(const std::string& column) const;
    };

    Sheet(const std::filesystem::path& file, Mistakes& mistakes);

    const std::string& Name() const { return name_; }
    const std::vector<std::string>& Columns() const { return columns_; }
    const std::vector<Row>& Rows() const { return rows_; }
    Place At(const Row& row, const std::string& column = {}) const {
        return {name_, row.line, column};
    }

private:
    std::string name_;
    std::vector<std::string> columns_;
    std::vector<Row> rows_;
};

}  // namespace vadrin::tables
