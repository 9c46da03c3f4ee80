// Saved games as they travel to the support server and back: "save", the format "0", the kind of phone, the kind of
// parcel, then its records, each a block with its length. All of this belongs to the main thread.
#pragma once
#include <string>

#include "game/state/saves/save_record.h"

namespace vadrin::form {

struct SaveParcel {
    // Kinds from 0 on are one saved game: its slot, and AUTOMATIC more for the weekly one.
    static constexpr int AUTOMATIC = 10, ALL_RECORDS = -1, SCRATCH_PADS = -2;
    static SaveRecord RecordOf(int kind) { return {kind % AUTOMATIC, kind >= AUTOMATIC}; }
    static int64_t SizeOf(int kind);  // of its records; what can't be read counts as nothing

    /// In place of a game that can't be read all records go, and those that can't be read as none.
    static SaveParcel Pack(int kind);

    /// Takes a parcel or a bare saved game; a single game lands in the first slot, whatever it was.
    /// Throws before anything is written unless every game in it is whole.
    static void Store(const Bytes& received);

    std::string info;  // for whoever opens it: device, version, error log, kind
    Bytes payload;
};

}  // namespace vadrin::form
