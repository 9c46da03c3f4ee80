// One of the four saved games: two slots, each with the player's own save and the weekly one. The system save keeps
// what the title shows of each, so that no record is read before it is chosen.
#pragma once
#include <array>
#include <string>

#include "framework/core/java/exceptions.h"
#include "game/names.h"

namespace vadrin::main {

/// The record that was to be loaded is empty or gone.
class NoSaveException : public EOFException {
    using EOFException::EOFException;
};

class SaveRecord {
public:
    static constexpr int SLOTS = 2;

    struct Summary {
        int year, month, week;  // from 0
        std::string name;
        int64_t money;
    };

    SaveRecord(int slot, bool automatic);
    static std::array<SaveRecord, 2 * SLOTS> All();

    int GetNumber() const;  // in the store of the saves
    bool IsEmpty() const;   // as far as the title knows
    Summary GetSummary() const;
    /// In the system save, which is not written. Which of the slot's records is the latest is open again.
    void SetSummary(const Property& game) const;
    void CopySummary(const Property& other) const;  // there too, from another system save

    Bytes Read() const;  // empty: there is none
    /// All or nothing. What lay there and could not be played is kept beside it first.
    void Write(const Bytes& bytes) const;
    /// Name and money stay in the system save, unseen.
    void Delete() const;
    /// Tells Write whether the record has turned out unfit, also after a restart.
    void MarkDamaged(bool damaged) const;

    /// It was saved after the slot's other one. For neither when that isn't known, as of an older version's saves.
    bool IsLatest() const;
    void MarkLatest() const;  // the game in play has just gone there

private:
    int DateSlot() const;
    int NameSlot() const;
    int MoneySlot() const;
    // Each record has a bit of its own from `flag` on, in the system save
    int Bit(int flag) const;
    bool Check(int flag) const;
    void Mark(int flag, bool on) const;
    bool HoldsUnreadableGame() const;

    int slot_;
    bool automatic_;
};

}  // namespace vadrin::main
