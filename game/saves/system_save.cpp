// The system save: what it begins with, how it is read and written, the error log, the marks of finished games.
#include <array>
#include <numeric>

#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/storage/record_store.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"

namespace vadrin::main {

const Array<int32_t> AppData::defSysSaveI_{
    APPLI_VERSION, 0, 0, 5, 5, 0, -1, -1, -1, -1, 0, 0, -1, 0, 1};
const Array<int64_t> AppData::defSysSaveL_(SYSSAVEL_END);
const Array<std::optional<std::string>> AppData::defSysSaveS_{"記録がありません",
                                                              "記録がありません",
                                                              "記録がありません",
                                                              "",
                                                              "",
                                                              "600",
                                                              "600",
                                                              "",
                                                              "",
                                                              "600",
                                                              "600",
                                                              ""};
const Array<std::optional<Bytes>> AppData::defSysSaveB_{Bytes(), Bytes()};

void AppData::InitSystemSaveData() {
    sysSave_ = MakeRef<Property>(Array<Ref<Property>>(0), defSysSaveI_, defSysSaveL_, defSysSaveS_,
                                 defSysSaveB_);
    if (!Language::Japanese()) sysSave_->ints[SYSSAVEI_CURRENCY] = 1;
    if (Config::MUTE_SE && platform_.starts_with("ap")) sysSave_->ints[SYSSAVEI_SE_LEVEL] = 0;
}

bool AppData::LoadSystem() {
    const RecordStore store = RecordStore::OpenRecordStore(RS_SYSTEM);
    if (store.GetNumRecords() == 0) return false;
    const Bytes bytes = store.ReadRecord(RSSYS_SYSSAVE);
    InitSystemSaveData();
    // No window offers the currency: it follows the language, also when that changes between two starts.
    const int currency = sysSave_->ints[SYSSAVEI_CURRENCY];
    if (!bytes.empty())
        sysSave_->Load(bytes);  // empty: the first start ended before its first save
    sysSave_->ints[SYSSAVEI_CURRENCY] = currency;
    return true;
}

void AppData::SaveSystem() {
    if (visiting_) return;  // records and marks of a stranger's village are not the player's
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SYSSAVE, sysSave_->ToByteArray());
}

void AppData::TrySaveSystem() {
    try {
        SaveSystem();
    } catch (const std::exception& error) {
        Log::Always(std::string("system save: ") + error.what());
    }
}

void AppData::AppendErrorLog(const std::string& entry) {
    std::string log = sysSave_->strs[SYSSAVES_ERROR].value_or("") + entry;
    const int length = StringEx::Length(log);
    if (length > ERROR_LOG_LENGTH) log = StringEx::SubstringJ(log, length - ERROR_LOG_LENGTH);
    sysSave_->strs[SYSSAVES_ERROR] = log;
}

void AppData::AddErrorLog(const std::string& message) {
    Log::Info(message);
    if (!sysSave_) return;  // the start-up screen hasn't come to it yet
    AppendErrorLog("[" + std::to_string(APPLI_VERSION) + "]" + message);
    TrySaveSystem();
}

// The marks of the three tables follow each other, a byte a row; after them stand the numbers of rows, so that
// marks stay with their rows when a later version has more of them. Blocks without the numbers are of the same
// version as the tables.
void AppData::LoadTakeData() {
    const Bytes marks = sysSave_->bins[SYSSAVEB_TAKE].value_or(Bytes());
    std::array<int, 3> rows{chipModels_.Length(), characters_.Length(), itemData_.Length()};
    Array<bool>* const tables[] = {&takeChips_, &takeCharas_, &takeItems_};
    for (size_t i = 0; i < rows.size(); ++i) *tables[i] = Array<bool>(rows[i]);

    constexpr size_t COUNTS = 3 * sizeof(int32_t);
    if (marks.size() >= COUNTS) {
        ByteArrayInputStream is(Bytes(marks.end() - COUNTS, marks.end()));
        std::array<int, 3> written;
        for (int& count : written) count = StreamUtil::ReadInt(is);
        const size_t sum = std::accumulate(written.begin(), written.end(), size_t{0});
        if (sum + COUNTS == marks.size()) rows = written;
    }
    const size_t expected = std::accumulate(rows.begin(), rows.end(), size_t{0});
    if (!marks.empty() && marks.size() != expected && marks.size() != expected + COUNTS)
        Log::Always("marks of finished games: " + std::to_string(marks.size()) + " bytes for " +
                    std::to_string(expected) + " rows");
    size_t at = 0;
    for (size_t i = 0; i < rows.size(); ++i) {
        for (int row = 0; row < rows[i] && at < marks.size(); ++row, ++at) {
            if (row < tables[i]->Length()) (*tables[i])[row] = marks[at] == 1;
        }
    }
}

void AppData::SaveTakeData() {
    ByteArrayOutputStream os;
    for (const Array<bool>* table : {&takeChips_, &takeCharas_, &takeItems_}) {
        for (bool mark : *table) StreamUtil::WriteBoolean(os, mark);
    }
    for (const Array<bool>* table : {&takeChips_, &takeCharas_, &takeItems_}) {
        StreamUtil::WriteInt(os, table->Length());
    }
    sysSave_->bins[SYSSAVEB_TAKE] = os.ToByteArray();
    SaveSystem();
}

void AppData::FitMetCharacters() {
    std::optional<Bytes>& met = sysSave_->bins[SYSSAVEB_CHARAS];
    if (!met) met = Bytes();
    if (met->size() < static_cast<size_t>(characters_.Length())) met->resize(characters_.Length());
}

void AppData::MarkMetCharacter(int id) { sysSave_->bins[SYSSAVEB_CHARAS].value().at(id) = 1; }

Ints AppData::GetMetCharacters() const {
    const Bytes& marks = sysSave_->bins[SYSSAVEB_CHARAS].value();
    std::vector<int> known;
    for (const Character& chara : characters_) {
        const bool met = marks.at(static_cast<size_t>(chara.id_)) == 1;
        if (chara.type_ == Character::TYPE_VILLAGER
                ? met || chara.Check(Character::FLAG_INIT_VILLAGER)
                : met && chara.type_ == Character::TYPE_ANIMAL && chara.ratioValue_ <= 0) {
            known.push_back(chara.id_);
        }
    }
    return {known.begin(), known.end()};
}

}  // namespace vadrin::main
