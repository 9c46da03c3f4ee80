/*
 * Translates between a script's address, its column and row in the data tables, and the delay id
 * held by saves. COLUMNS has one entry for each Column, so a Column serves directly as its index.
 * Of searches by address, GetScript goes from column and row back to the script, and OfDelayId
 * undoes GetDelayId.
 */
#include "game/scripts/script_owner.h"

#include "game/state/tables/data_tables.h"

namespace vadrin::main {

namespace {

struct ScriptColumn {
    const char *table, *name;
    int (*rows)(const DataTables&);
    const Ints2* (*script)(const DataTables&, int row);
};

// The members are template arguments, so the lambdas capture nothing and can become the plain
// function pointers of ScriptColumn.
template <auto table, auto field>
constexpr ScriptColumn Scripts(const char* tableName, const char* name) {
    return {tableName, name, [](const DataTables& tables) { return (tables.*table).Length(); },
            [](const DataTables& tables, int id) -> const Ints2* {
                const auto row = (tables.*table)[id];
                return row ? &((*row).*field) : nullptr;
            }};
}

using T = DataTables;
// Must stay in the order of ScriptOwner::Column. Entry 3 is "come" of the characters, so delay ids
// 3000 to 3999 belong to it; moving an entry would make existing saves name other scripts.
constexpr ScriptColumn COLUMNS[ScriptOwner::COLUMN_END] = {
    Scripts<&T::eventData_, &EventData::execsScript_>("event", "exec"),
    Scripts<&T::characters_, &Character::execsScript_>("character", "exec"),
    Scripts<&T::characters_, &Character::employScript_>("character", "employ"),
    Scripts<&T::characters_, &Character::comeScript_>("character", "come"),
    Scripts<&T::itemData_, &ItemData::execsScript_>("item", "exec"),
    Scripts<&T::itemData_, &ItemData::findsScript_>("item", "find"),
    Scripts<&T::itemData_, &ItemData::purchaseScript_>("item", "purchase"),
    Scripts<&T::itemData_, &ItemData::labScript_>("item", "lab"),
    Scripts<&T::territoryData_, &TerritoryData::execsScript_>("territory", "exec"),
    Scripts<&T::territoryData_, &TerritoryData::findsScript_>("territory", "find"),
    Scripts<&T::lordData_, &LordData::execsScript_>("lord", "exec"),
    Scripts<&T::lordData_, &LordData::findsScript_>("lord", "find"),
    Scripts<&T::lordData_, &LordData::winScript_>("lord", "win"),
    Scripts<&T::lordData_, &LordData::loseScript_>("lord", "lose"),
    Scripts<&T::imperialData_, &ImperialData::battleScript_>("request", "battle"),
    Scripts<&T::imperialData_, &ImperialData::winScript_>("request", "win"),
};

}  // namespace

ScriptOwner ScriptOwner::Of(const DataTables& tables, const Ints2& script) {
    for (int column = 0; column < COLUMN_END; ++column) {
        const ScriptColumn& scripts = COLUMNS[column];
        for (int row = 0; row < scripts.rows(tables); ++row) {
            // Compares addresses, not contents. An empty row gives null, which never matches.
            if (scripts.script(tables, row) == &script) return {static_cast<Column>(column), row};
        }
    }
    return {};
}

ScriptOwner ScriptOwner::OfDelayId(int delayId) {
    // 3007 becomes column 3, row 7. The sign is tested first because -5 / 1000 is 0 and would pass
    // for an event; 16000 and above lie past the last column.
    if (delayId < 0 || delayId / BLOCK >= COLUMN_END) return {};
    return {static_cast<Column>(delayId / BLOCK), delayId % BLOCK};
}

Ptr<const Ints2> ScriptOwner::GetScript(const DataTables& tables) const {
    if (column == NONE || row >= COLUMNS[column].rows(tables)) return nullptr;
    return COLUMNS[column].script(tables, row);
}

std::string ScriptOwner::ToString() const {
    if (column == NONE) return "script of no row";
    const std::string owner = COLUMNS[column].table + (" " + std::to_string(row));
    // Events have a single column, so its name would add nothing.
    return column == EVENT ? owner : owner + " (" + COLUMNS[column].name + ")";
}

}  // namespace vadrin::main
