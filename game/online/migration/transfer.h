// What travels from one device to the other, and the copy of its code on the account server.
#pragma once
#include <optional>
#include <string>

#include "game/names.h"

namespace vadrin::online {

/// The system save and the player's own save of the first slot. What is unfit throws
/// IllegalFileException.
struct Transfer {
    Bytes system, game;

    static Transfer OfThisDevice();
    Bytes Pack() const;
    /// Two records that can be read; whatever blocks follow are dropped.
    static Transfer Unpack(const Bytes& payload);

    /// Main thread. Loads the game on trial, and only then writes both. For that a village in play is
    /// saved automatically and makes way for the title. The device keeps its other three games.
    void Install() const;

    static bool IsDataCode(const std::string& code);  // some signs, and no blank among them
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
