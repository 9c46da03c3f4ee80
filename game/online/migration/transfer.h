// What travels from one device to the other, and the copy of its code on the account server.
#pragma once
#include <optional>
#include <string>

#include "game/names.h"
#include "game/state/saves/save_record.h"

namespace vadrin::online {

/// The system save and the player's own save of the first slot. What is unfit throws
/// IllegalFileException.
struct Transfer {
    Bytes system, game;
    SaveRecord::Summary village;  // of the game, by what its record says

    static Transfer OfThisDevice();
    Bytes Pack() const;
    /// Two records that can be read; whatever blocks follow are dropped.
    static Transfer Unpack(const Bytes& payload);

    /// Main thread. Tries the game, and only then writes both records; a village in play then makes way for the title.
    /// When it throws, nothing is written, and that village goes on, see EnterForeignGame. The device keeps its other
    /// three games.
    void Install() const;

    static bool IsDataCode(const std::string& code);  // some signs, and no blank among them

private:
    void Write() const;
};

/// With it a new device of a linked player needs no code typed. Both requests block; without a linked
/// account, and when they fail, they answer false and none.
struct TovanAccountConnect {
    struct Copy {
        std::string userId, code, time;  // the time in seconds since 1970
    };

    static bool SendTovanAccountMigData(const std::string& code);
    static std::optional<Copy> GetTovanAccountMigData();
};

}  // namespace vadrin::online
