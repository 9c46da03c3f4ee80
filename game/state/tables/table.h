// The rows of one data table, each at its id.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::main {

/// A row from its line of the table. Its id is the number of the line, unless the row brings its own.
template <class Row>
std::unique_ptr<Row> MakeRow(int number, const std::string& line) {
    auto row = std::make_unique<Row>();
    row->id_ = number;
    row->Load(line);
    return row;
}

/// Owns its rows. Some ids have none: reading one gives none, and loops pass over them.
template <class Row>
class Table {
public:
    Table() = default;
    explicit Table(std::vector<std::unique_ptr<Row>> rows) : rows_(std::move(rows)) {}

    int Length() const { return static_cast<int>(rows_.size()); }
    Ptr<Row> operator[](int id) const {
        if (static_cast<size_t>(id) >= rows_.size()) [[unlikely]]
            ThrowIndex(id, Length());
        return rows_[static_cast<size_t>(id)].get();
    }

    class Iterator {
    public:
        Iterator(const std::unique_ptr<Row>* at, const std::unique_ptr<Row>* end)
            : at_(at), end_(end) {
            SkipGaps();
        }
        Row& operator*() const { return **at_; }
        Iterator& operator++() {
            ++at_;
            SkipGaps();
            return *this;
        }
        bool operator==(const Iterator& other) const { return at_ == other.at_; }

    private:
        void SkipGaps() {
            while (at_ != end_ && !*at_) ++at_;
        }
        const std::unique_ptr<Row>*at_, *end_;
    };
    Iterator begin() const { return {rows_.data(), rows_.data() + rows_.size()}; }
    Iterator end() const { return {rows_.data() + rows_.size(), rows_.data() + rows_.size()}; }

private:
    std::vector<std::unique_ptr<Row>> rows_;
};

}  // namespace vadrin::main
