// What a war means for the game: whom it tells, what the loser is given, and what is written down for the village.
#pragma once
#include <functional>
#include <string>

#include "game/names.h"

namespace vadrin::battle {

/// As Session::warResult_ has it.
constexpr int RESULT_DRAW = -1, RESULT_VICTORY = 0, RESULT_DEFEAT = 1;

/// What the village screen shows first after a war.
enum class WayBack { Village, World, Conquest, Animal };

/// All that a war calls upward. Those that are left out do nothing.
struct BattleHooks {
    std::function<void(int id, const std::string& args)> event = [](int, const std::string&) {};
    std::function<void(const Ints2& script)> script = [](const Ints2&) {};
    /// One line of script, for when the player is back in the village.
    std::function<void(const Ints& line)> notice = [](const Ints&) {};
    std::function<void(WayBack way)> settled = [](WayBack) {};
};

/// Runs one of the lord's scripts, with his talker as the one who speaks.
void LetLordSpeak(const LordData& lord, const Ints2& script, const BattleHooks& hooks);

/// After a war that was not won: one of the player's corps grows, the more the longer ago the last time was.
void Reinforce(const BattleHooks& hooks);

/// Writes the result into the session, has the last words said and names the way back.
void Settle(const LordData& lord, int result, const BattleHooks& hooks);

}  // namespace vadrin::battle
