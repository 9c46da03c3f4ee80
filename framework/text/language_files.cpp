// The translations that are loaded: from "xls.dat", or handed in by the game and by language packs.
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/render/graphics.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/storage.h"
#include "framework/text/language_state.h"
#include "framework/text/language_tables.h"

namespace tovan::orrin::util {

namespace {

// One row a line, its cells between TABs. "\\n" is a line feed within a cell.
std::optional<Language::Rows> ReadRows(const JarInflater& archive, const std::string& name,
                                       bool breaks) {
    Array<std::string> lines = StringUtil::LoadStringArray(archive, name);
    if (lines.IsNone()) return std::nullopt;
    Language::Rows rows;
    for (std::string& line : lines) {
        // The lines are already apart, so a line feed put in here can't split a row.
        if (breaks) line = StringUtil::Replace(line, "\\n", "\n");
        // Empty cells are kept, so that those behind them stay in their columns.
        Array<std::string> cells = StringUtil::Split(line, "\t", false, false, false);
        rows.emplace_back(cells.begin(), cells.end());
    }
    return rows;
}

}  // namespace

// Each table is replaced on its own: without the archive, or without one of the two files in it,
// the table installed before stays. The labels come first and are in place even when reading the
// texts throws.
void LoadPackagedTables() {
    std::optional<Bytes> file = Storage::Read(Storage::MEDIA_RESOURCE, 0, "xls.dat");
    if (!file) return;
    JarInflater archive(std::move(file));
    if (auto rows = ReadRows(archive, "softkey.txt", false))
        Language::SetSoftLabelTable(std::move(*rows));
    if (auto rows = ReadRows(archive, "text.txt", true)) Language::SetTextTable(std::move(*rows));
}

void Language::SetTextTable(Rows rows) {
    // Built before the lock is taken, so that others wait only for the exchange of the pointer.
    // Forget() is called before the lock is let go, so nobody who takes it meets the new table
    // without that call.
    auto table = std::make_shared<TranslationTable>(rows, !Japanese());
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    state.textTable = std::move(table);
    state.Forget();
}

void Language::SetSoftLabelTable(Rows rows) {
    TextMap<std::string> labels;
    for (const std::vector<std::string>& row : rows) {
        // Rows without a translation are skipped, and of two with the same source the first holds.
        // Source and translation both get the yen sign, so a label has to be looked up with it,
        // too.
        if (row.size() < 2) continue;
        labels.try_emplace(StringUtil::Replace(row[0], "\\", "¥"),
                           StringUtil::Replace(row[1], "\\", "¥"));
    }
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    state.softLabels = std::move(labels);
    state.Forget();
}

void Language::ClearTextTable() {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    state.textTable = nullptr;
    state.Forget();
}

void Language::ClearSoftLabelTable() {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    // No table at all, unlike the empty one that SetSoftLabelTable() stores when it gets no rows.
    state.softLabels.reset();
    state.Forget();
}

void Language::RegistTranslateTable(std::function<void()> load) {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    state.loadTables = std::move(load);
}

void Language::LoadTranslateTable() {
    LanguageState& state = LanguageState::Get();
    std::unique_lock lock(state.lock);
    // Copied, then called without the lock, because a loader that installs tables takes the same
    // lock in SetTextTable(). What a registered loader throws goes to the caller; only errors of
    // the packaged tables are logged here.
    auto load = state.loadTables;
    lock.unlock();
    if (load) return load();
    try {
        LoadPackagedTables();
    } catch (const std::exception& error) {  // what was installed before it stays
        Log::Always("Translations could not be read: " + std::string(error.what()));
    }
}

void Language::DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int viewW, int viewH, int frame) {
    constexpr int LINE = 12;
    if (!Japanese()) {
        Log::Info("DrawDisplay_BUILTIN_TRANSLATE_TABLE    [not japanese]");
        return;
    }
    g.SetColor(255, 255, 255, 0);
    // Each frame shows a page of two columns. A height of 120 gives 10 lines and so 20 rows: frame
    // 3 starts at row 60, and i = 5 stands on the right at y = 24. After the last row the table
    // starts over.
    const int lines = viewH / LINE, rows = static_cast<int>(BUILTIN_TRANSLATE_TABLE.size());
    for (int i = 0; i < lines * 2; ++i) {
        const Translation& row =
            BUILTIN_TRANSLATE_TABLE[static_cast<size_t>((frame * lines * 2 + i) % rows)];
        g.DrawString(row.source, static_cast<float>(i % 2 * (viewW / 2)),
                     static_cast<float>(i / 2 * LINE));
    }
}

}  // namespace tovan::orrin::util
