// One line of a script while it runs: its operands with the arguments put in, and the rows and texts that they name.
#pragma once
#include <optional>
#include <string>

#include "game/state/app_data.h"

namespace vadrin::main {

/// A line that makes no sense. The text says where: "event 132: line 2: character 999 doesn't exist".
class ScriptException : public Exception {
    using Exception::Exception;
};

class ScriptLine {
public:
    /// The lowest hundred numbers stand for the integer arguments. -1: it is a plain number.
    static int GetArgumentIndex(int operand) {
        return operand < INT32_MIN + 100 ? operand - INT32_MIN : -1;
    }

    /// `script` is the one that holds the line, if any. Throws when an argument is missing.
    ScriptLine(AppData& state, const Ints& line, const AppData::ScriptArgs& textArgs,
               const Ints& intArgs, Ptr<const Ints2> script);

    /// Does what the line says; gives the window that it has opened, if any.
    Ref<SubForm> Run() const;

    // Operands count from 1.
    int Number(int operand) const;
    int NumberOr(int operand, int otherwise) const;
    /// The operand, which must count one of `end` things.
    int Index(int operand, int end, const char* what) const;
    template <class Row>
    Row& RowOf(const Table<Row>& table, int operand, const char* what) const {
        const Ptr<Row> row = table[Index(operand, table.Length(), what)];
        if (!row) Missing(what, Number(operand));
        return *row;
    }
    /// The texts of the string table named from this operand on, between tabs; without any, the script's own.
    AppData::ScriptArgs Texts(int first, bool translate) const;

    AppData& game;
    // Copies: a script that this line starts replaces those of the game.
    const AppData::ScriptArgs args;
    const Ints argi;
    const Ptr<const Ints2> owner;

private:
    [[noreturn]] static void Missing(const char* what, int id);
    int Resolve(int value) const;

    Ints line_;
};

}  // namespace vadrin::main
