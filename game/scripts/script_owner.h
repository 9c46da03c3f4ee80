// Which row a script belongs to. A script is known by its address in its row, and to a save by its "delay id": a
// block of a thousand for each column of scripts, and the row within it.
#pragma once
#include <string>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::main {

struct ScriptOwner {
    // Saves hold these numbers.
    enum Column {
        NONE = -1,
        EVENT,
        CHARA_EXEC,
        CHARA_EMPLOY,
        CHARA_COME,
        ITEM_EXEC,
        ITEM_FIND,
        ITEM_PURCHASE,
        ITEM_LAB,
        TERRITORY_EXEC,
        TERRITORY_FIND,
        LORD_EXEC,
        LORD_FIND,
        LORD_WIN,
        LORD_LOSE,
        IMPERIAL_BATTLE,
        IMPERIAL_WIN,
        COLUMN_END
    };
    static constexpr int BLOCK = 1000;

    /// NONE for a copy of a script, and for those of the chip models.
    static ScriptOwner Of(const DataTables& tables, const Ints2& script);
    static ScriptOwner OfDelayId(int delayId);

    int GetDelayId() const { return column == NONE ? -1 : column * BLOCK + row; }
    Ptr<const Ints2> GetScript(const DataTables& tables) const;  // none: no such row
    std::string ToString() const;                                // "character 7 (come)"

    Column column = NONE;
    int row = 0;
};

}  // namespace vadrin::main
