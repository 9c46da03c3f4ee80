/*
 * Turns the raw numbers of a script line into operands that are ready to use. The constructor
 * swaps each placeholder for the integer argument it stands for, and the accessors then hand
 * operands out by position. Failed lookups end in Missing, which throws a ScriptException with the
 * kind of thing and its number.
 */
#include "game/scripts/script_line.h"

#include "framework/core/config.h"
#include "framework/core/string_util.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/language.h"

namespace vadrin::main {

ScriptLine::ScriptLine(AppData& state, const Ints& line, const AppData::ScriptArgs& textArgs,
                       const Ints& intArgs, Ptr<const Ints2> script)
    : game(state), args(textArgs), argi(intArgs), owner(script), line_(line) {
    // Starts at 1, so the number at 0 is left as it is, even if it looks like a placeholder.
    for (int i = 1; i < line_.Length(); ++i) line_[i] = Resolve(line_[i]);
}

int ScriptLine::Resolve(int value) const {
    const int index = GetArgumentIndex(value);
    if (index == -1) return value;
    // INT32_MIN + 3 means index 3; with only two arguments it falls through to the throw.
    if (!argi.IsNone() && index < argi.Length()) return argi[index];

    if (Config::DEBUG) {
        Dialog dialog(Dialog::DIALOG_INFO, "ｴﾗｰ");
        dialog.SetText(argi.IsNone()
                           ? "スクリプトの実行に失敗しました。整数引数への参照が null です。"
                           : "スクリプトの実行に失敗しました。整数引数への参照番号が範囲外です。" +
                                 std::to_string(index) + "/" + std::to_string(argi.Length()));
        dialog.Show();
    }
    Missing("argument", index);
}

void ScriptLine::Missing(const char* what, int id) {
    // The brackets build a std::string first; two plain char pointers can't be added.
    throw ScriptException(what + (" " + std::to_string(id)) + " doesn't exist");
}

int ScriptLine::Number(int operand) const {
    if (operand >= line_.Length()) Missing("operand", operand);
    return line_[operand];
}

int ScriptLine::NumberOr(int operand, int otherwise) const {
    return operand < line_.Length() ? line_[operand] : otherwise;
}

int ScriptLine::Index(int operand, int end, const char* what) const {
    const int index = Number(operand);
    if (index < 0 || index >= end) Missing(what, index);
    return index;
}

AppData::ScriptArgs ScriptLine::Texts(int first, bool translate) const {
    // No text operand is left, so the script's own arguments are passed on, which may be no value
    // at all.
    if (first >= line_.Length()) return args;
    const Array<std::string>& table = EventData::stringTable_;
    std::string texts;
    for (int i = first; i < line_.Length(); ++i) {
        std::string text = table[Index(i, table.Length(), "text")];
        if (translate) text = StringUtil::Replace(Language::TranslateText(text), "#", "");
        texts += (i > first ? "\t" : "") + StringUtil::Replace(text, args.value_or(""));
    }
    return texts;
}

}  // namespace vadrin::main
