/*
 * Manages the saved games: the bytes of each lie in a record of their own, while date, name, money
 * and state flags lie in the shared system save, so that a list can be shown without reading the
 * games. A SaveRecord holds only its slot and kind, from which it computes its record number, its
 * places in the system save and its flag bits. The summary and mark methods change the system save
 * in memory alone; Delete also asks for it to be stored. To save a game, call Write first, then
 * SetSummary, then MarkLatest, because Write judges the old contents by the old date and
 * SetSummary clears the latest mark.
 */
#include "game/state/saves/save_record.h"

#include <charconv>

#include "framework/core/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/storage/record_store.h"
#include "game/state/app_data.h"

namespace vadrin::main {

namespace {

// A date is one number: year, month and week in its decimal places
constexpr int NO_DATE = -1, YEAR = 1000000, MONTH = 10000;
constexpr int LONGEST_NAME = 64;  // signs; a record from elsewhere may hold any

// Gives a reference to the one system save, which must exist before any summary or flag is used.
Property& System() { return *AppData::GetInstance()->sysSave_; }

}  // namespace

// All places are computed by adding the slot to a base, so a slot out of range would land on
// another record: manual slot 2 would give 1 + 2 = 3, the first automatic save.
SaveRecord::SaveRecord(int slot, bool automatic) : slot_(slot), automatic_(automatic) {
    if (slot < 0 || slot >= SLOTS) ThrowIndex(slot, SLOTS);
}

// Manual saves come first, then automatic ones, which is also the order of their record numbers 1
// to 4.
std::array<SaveRecord, 2 * SaveRecord::SLOTS> SaveRecord::All() {
    return {{{0, false}, {1, false}, {0, true}, {1, true}}};
}

// The numbers of one kind must follow one another: automatic slot 1 is 3 + 1 = 4. The three
// methods below rely on the same layout in the system save.
int SaveRecord::GetNumber() const {
    return (automatic_ ? AppData::RSSYS_AUTO1 : AppData::RSSYS_SAVE1) + slot_;
}

int SaveRecord::DateSlot() const {
    return (automatic_ ? AppData::SYSSAVEI_AUTO1_DATE : AppData::SYSSAVEI_SAVE1_DATE) + slot_;
}

int SaveRecord::NameSlot() const {
    return (automatic_ ? AppData::SYSSAVES_AUTO1_NAME : AppData::SYSSAVES_SAVE1_NAME) + slot_;
}

int SaveRecord::MoneySlot() const {
    return (automatic_ ? AppData::SYSSAVES_AUTO1_MONEY : AppData::SYSSAVES_SAVE1_MONEY) + slot_;
}

// One int holds the flags of all records, each flag taking a run of four bits, one for each
// record. Automatic slot 1 shifts by 4 - 1 = 3, so a flag of 1 becomes 8. The flag constants must
// therefore lie at least four bits apart.
int SaveRecord::Bit(int flag) const { return flag << (GetNumber() - AppData::RSSYS_SAVE1); }

bool SaveRecord::Check(int flag) const {
    return (System().ints[AppData::SYSSAVEI_FLAG] & Bit(flag)) != 0;
}

// Changes the bit of this record alone and leaves those of the others as they are. Nothing is
// stored until the system save is written.
void SaveRecord::Mark(int flag, bool on) const {
    int& flags = System().ints[AppData::SYSSAVEI_FLAG];
    flags = on ? flags | Bit(flag) : flags & ~Bit(flag);
}

// The date alone decides; name and money may still hold old values after a deletion.
bool SaveRecord::IsEmpty() const { return System().ints[DateSlot()] == NO_DATE; }

// Ask IsEmpty first: the date -1 of an empty record would come out as year 0, month 0 and week -1.
SaveRecord::Summary SaveRecord::GetSummary() const {
    const Property& system = System();
    const int date = system.ints[DateSlot()];
    const std::string digits = system.strs[MoneySlot()].value_or("");
    int64_t money = 0;
    // Text that is missing, is no number or is too large for 64 bits leaves the money at 0, since
    // from_chars then does not touch it.
    std::from_chars(digits.data(), digits.data() + digits.size(), money);
    // A date of 12030002 gives year 12, then 30002 / 10000 = 3 for the month, and 2 for the week.
    return {date / YEAR, date % YEAR / MONTH, date % MONTH, system.strs[NameSlot()].value_or(""),
            money};
}

void SaveRecord::SetSummary(const Property& game) const {
    // INT32_MAX / 1000000 is 2147, so the last year is 2146. The year held back leaves room to add
    // month and week without overflow.
    constexpr int LAST_YEAR = INT32_MAX / YEAR - 1;  // that fits; the game itself goes on
    Property& system = System();
    system.ints[DateSlot()] = std::min(game.ints[AppData::SAVEI_YEAR], LAST_YEAR) * YEAR +
                              game.ints[AppData::SAVEI_MONTH] * MONTH +
                              game.ints[AppData::SAVEI_WEEK];
    const std::string name = game.strs[AppData::SAVES_NAME].value_or("");
    // The length is limited to that of the name itself, so that a short one is not cut beyond its
    // end.
    system.strs[NameSlot()] =
        StringEx::SubstringJ(name, 0, std::min(StringEx::Length(name), LONGEST_NAME));
    system.strs[MoneySlot()] = std::to_string(game.lngs[AppData::SAVEL_MONEY]);
    // Both kinds of this slot lose the mark, the other slot keeps its own. MarkLatest must
    // therefore come after this call, or its mark is lost.
    for (const bool automatic : {false, true})
        SaveRecord(slot_, automatic).Mark(AppData::SYSSAVE_FLAG_LATEST, false);
}

// Takes over this record's entries from another system save with the same layout. Flags are copied
// one by one, so that the bits of the other records stay as they are here.
void SaveRecord::CopySummary(const Property& other) const {
    Property& system = System();
    system.ints[DateSlot()] = other.ints[DateSlot()];
    for (const int slot : {NameSlot(), MoneySlot()}) system.strs[slot] = other.strs[slot];
    for (const int flag : {AppData::SYSSAVE_FLAG_DAMAGED, AppData::SYSSAVE_FLAG_LATEST})
        Mark(flag, (other.ints[AppData::SYSSAVEI_FLAG] & Bit(flag)) != 0);
}

Bytes SaveRecord::Read() const { return RecordStore::ReadRecord(AppData::RS_SYSTEM, GetNumber()); }

// The caller must still set the summary, as only the bytes and the damage mark change here. An
// error while writing leaves the mark standing, because it is cleared last.
void SaveRecord::Write(const Bytes& bytes) const {
    const RecordStore store = RecordStore::OpenRecordStore(AppData::RS_SYSTEM);
    // Has to come before the new bytes replace the old ones. It must also see the old date: if
    // SetSummary ran first, a game in a record without a summary would no longer be recognised and
    // would be overwritten.
    if (HoldsUnreadableGame()) store.SetAside(GetNumber());
    store.WriteRecord(GetNumber(), bytes);
    MarkDamaged(false);
}

/// Its load has failed, or the start-up screen could make no summary of it.
bool SaveRecord::HoldsUnreadableGame() const {
    // A record with a date and no damage mark counts as readable without being opened, so the
    // usual save costs no extra read.
    if (!IsEmpty() && !Check(AppData::SYSSAVE_FLAG_DAMAGED)) return false;
    try {
        // An empty record, such as Delete leaves behind, holds nothing worth setting aside. One
        // that cannot even be read is taken to hold a game.
        return !Read().empty();
    } catch (const IllegalFileException&) { return true; }
}

// The bytes go first: if that write throws, the date stays and the game is still listed. An
// unreadable game is set aside by Write rather than lost.
void SaveRecord::Delete() const {
    Write({});
    System().ints[DateSlot()] = NO_DATE;
    AppData::GetInstance()->TrySaveSystem();
}

void SaveRecord::MarkDamaged(bool damaged) const { Mark(AppData::SYSSAVE_FLAG_DAMAGED, damaged); }

bool SaveRecord::IsLatest() const { return Check(AppData::SYSSAVE_FLAG_LATEST); }

// Does not take the mark from any other record; SetSummary does that for the two records of its
// slot.
void SaveRecord::MarkLatest() const { Mark(AppData::SYSSAVE_FLAG_LATEST, true); }

}  // namespace vadrin::main
