// The conditions that rows wait for. A line is {negate, TERM_, a row for some terms, at least, at most}; bounds that
// are left out are open.
#include <optional>

#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::main {

namespace {

// Entry 2 is the row for terms that have one, else the first bound: {0, TERM_MONEY, 500, 1000}
// holds from 500 to 1000, and {0, TERM_GOODS_MAKES, 7, 10} once goodsMakes_ of item 7 has reached
// 10.
constexpr int NEGATE = 0, TERM = 1, OPERAND = 2;

/// What a term counts, and where its bounds begin in the line.
struct Count {
    int64_t value;
    int bounds = OPERAND;
};

Count OfRow(int64_t value) { return {value, OPERAND + 1}; }
// A true fact counts as 0. That passes when the bounds are left out, but would fail a lower bound
// of 1.
std::optional<Count> OnlyIf(bool fact) { return fact ? std::optional(OfRow(0)) : std::nullopt; }

std::optional<Count> CountModel(const AppData& game, const Ints& line) {
    const ChipModel& model = *game.chipModels_[line[OPERAND]];
    const bool known = model.state_ == ChipModel::STATE_FINDED;
    // Without bounds it is enough that the model is known. With them, a model without FLAG_UNIQUE
    // counts as 1 or 0, so "at least 2" can't hold. One with the flag counts haveNum_ and its
    // entries in the map's table: 1 and 2 make 3.
    if (line.Length() <= OPERAND + 1) return OnlyIf(known);
    if (!model.Check(ChipModel::FLAG_UNIQUE)) return OfRow(known);
    return OfRow(model.haveNum_ + game.map_->modelTable_[model.id_].Size());
}

int CountBeatenBands(const AppData& game) {
    int count = 0;
    for (const LordData& lord : game.lordData_) {
        count +=
            (lord.type_ == LordData::TYPE_ANIMAL || lord.type_ == LordData::TYPE_INDEPENDENT) &&
            lord.state_ == LordData::STATE_COMPLETE;
    }
    return count;
}

/// None: the term fails, whatever the bounds.
std::optional<Count> CountTerm(const AppData& game, const Ints& line) {
    const Ints& ints = game.save_->ints;
    switch (line[TERM]) {
        case EventData::TERM_NG: return std::nullopt;
        case EventData::TERM_MONEY: return Count{game.save_->lngs[AppData::SAVEL_MONEY]};
        case EventData::TERM_EVENT: return OnlyIf(game.CheckAlreadyEvent(line[OPERAND]));
        // Year, month and week are saved from 0 but written in conditions from 1.
        case EventData::TERM_YEAR: return Count{ints[AppData::SAVEI_YEAR] + 1};
        case EventData::TERM_MONTH: return Count{ints[AppData::SAVEI_MONTH] + 1};
        case EventData::TERM_WEEK: return Count{ints[AppData::SAVEI_WEEK] + 1};
        case EventData::TERM_FIND_CHARACTER:
            return OnlyIf(game.characters_[line[OPERAND]]->state_ == Character::STATE_FINDED);
        case EventData::TERM_BUILD: return CountModel(game, line);
        case EventData::TERM_LORD:
            return OnlyIf(game.lordData_[line[OPERAND]]->state_ == LordData::STATE_COMPLETE);
        case EventData::TERM_CONQUEST: return Count{game.GetConquestTotal()};
        case EventData::TERM_GOODS_MAKES: return OfRow(game.itemData_[line[OPERAND]]->goodsMakes_);
        case EventData::TERM_GOODS_SALES: return OfRow(game.itemData_[line[OPERAND]]->goodsSales_);
        case EventData::TERM_TECK: return OfRow(game.technology_[line[OPERAND]]);
        case EventData::TERM_ITEM:
            return OnlyIf(game.itemData_[line[OPERAND]]->state_ == ItemData::STATE_COMPLETE);
        case EventData::TERM_CORPS:
            return OnlyIf(ints[AppData::SAVEI_CORPS_SWORD + line[OPERAND]] == 1);
        case EventData::TERM_FREELORD: return Count{CountBeatenBands(game)};
        // A term that isn't listed counts as 0: it holds without bounds and fails a lower bound of
        // 1.
        default: return Count{0};
    }
}

bool IsWithinBounds(const Count& count, const Ints& line) {
    // Both bounds are inclusive. To set only an upper one, a lower one must still be written
    // before it, small enough not to matter.
    const int least = count.bounds, most = least + 1;
    return (least >= line.Length() || count.value >= line[least]) &&
           (most >= line.Length() || count.value <= line[most]);
}

template <class Row>
void Gather(const Table<Row>& table, Array<Vector<Ptr<BaseData>>>& byTiming) {
    for (Row& row : table) {
        const int timing = row.GetTiming();
        // A row whose timing lies outside this range gets into no list. The lists hold pointers,
        // so they must be gathered again if the tables ever move their rows.
        if (timing > AppData::TIMING_NONE && timing < AppData::TIMING_END)
            byTiming[timing].Add(&row);
    }
}

}  // namespace

bool AppData::CheckTermScript(const Ints& terms) const {
    const std::optional<Count> count = CountTerm(*this, terms);
    // Negation turns the whole result round, a failed term included: {1, TERM_NG} holds whatever
    // the state of the game.
    return (count && IsWithinBounds(*count, terms)) != (terms[NEGATE] == 1);
}

bool AppData::CheckTermScript(const Ints2& terms) const {
    // A row without any lines meets its conditions.
    return std::ranges::all_of(terms, [this](const Ints& line) { return CheckTermScript(line); });
}

void AppData::InitCheckScriptData() {
    checkScriptWait_ = 0;
    checkScriptData_ = Array<Vector<Ptr<BaseData>>>(TIMING_END);
    Gather(characters_, checkScriptData_);
    Gather(eventData_, checkScriptData_);
    Gather(itemData_, checkScriptData_);
    Gather(territoryData_, checkScriptData_);
    Gather(lordData_, checkScriptData_);
    for (int timing = 0; timing < TIMING_END; ++timing) {
        // Each index starts one past the last row: with 5 rows gathered it is 5.
        checkScriptIndex_[timing] = checkScriptData_[timing].Size();
    }
}

}  // namespace vadrin::main
