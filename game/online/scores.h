// Requests to the game's score server. This game keeps its high scores at home and makes none of
// them. Each blocks until the reply is there, so it belongs on a worker.
#pragma once
#include <optional>
#include <string>

#include "framework/online/http/reply.h"
#include "game/names.h"

namespace vadrin::online::scores {

/// Travels as it is, so a number or a text that is already encoded. None leaves its key out.
using Value = std::optional<std::string>;

std::string MakeQuery(const std::string& key, const Value& value);

std::string CgiRegistScoreURL(const Value& m, const Value& s, const Value& r);
std::string CgiGetScoreURL(const Value& m);
std::string CgiRankingURL(const Value& m, const Value& r, const Value& p);

Bytes CgiRegistScore(const Value& m, const Value& s, const Value& r);
Bytes CgiGetScore(const Value& m);
Bytes CgiRanking(const Value& m, const Value& r, const Value& p);
Parts PhpDlFile(const Value& folder, const std::string& file);

std::string GetHttpErrorText();  // what to tell the player when one of them has thrown

}  // namespace vadrin::online::scores
