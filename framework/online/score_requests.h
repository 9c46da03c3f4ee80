// The score scripts of the game's server. They block, log in first, and answer none in offline mode.
// What the parameters mean is the server's matter; an empty one is left out.
#pragma once
#include <optional>
#include <string>

#include "framework/online/tovan_base.h"

namespace tovan::orrin::system::score_requests {

using Parameters = std::initializer_list<std::pair<const char*, std::string>>;

inline std::optional<Bytes> Request(std::string cgi, Parameters parameters) {
    if (TovanBase::OfflineMode) return std::nullopt;
    for (const auto& [name, value] : parameters) cgi += TovanBase::MakeQuery(name, value);
    return TovanBase::Connect(cgi);
}

inline std::optional<Bytes> ConnectRegistScore(const std::string& m, const std::string& s,
                                               const std::string& r, const std::string& all) {
    return Request("regist_score.php", {{"m", m}, {"s", s}, {"r", r}, {"all", all}});
}

inline std::optional<Bytes> ConnectGetScore(const std::string& m) {
    return Request("get_score.php", {{"m", m}});
}

inline std::optional<Bytes> ConnectRanking(const std::string& m, const std::string& r,
                                           const std::string& p) {
    return Request("ranking.php", {{"m", m}, {"r", r}, {"p", p}});
}

}  // namespace tovan::orrin::system::score_requests
