// What the parts of a person's record share when they are read: a save may be damaged.
#pragma once
#include <string>

#include "game/state/app_data.h"

namespace vadrin::village {

/// Throws IOException, naming `what`, unless the value lies in min..max.
inline int InRange(int value, int min, int max, const char* what) {
    if (value < min || value > max) {
        throw IOException("a person's " + std::string(what) + " can't be " + std::to_string(value));
    }
    return value;
}

/// The same unless the table has that row.
template <class Row>
int InTable(int id, const Table<Row>& table, const char* what) {
    if (id < 0 || id >= table.Length() || !table[id]) {
        throw IOException("a person's " + std::string(what) + " " + std::to_string(id) +
                          " is unknown");
    }
    return id;
}

inline int KnownItem(int id) { return InTable(id, Game().itemData_, "item"); }

/// Counts are stored in one signed byte.
constexpr int COUNT_MAX = 127;
inline int PossibleCount(int count) { return InRange(count, 0, COUNT_MAX, "count"); }

}  // namespace vadrin::village
