// Other players' villages on the server, each a row of its table of game data: finding some, ranking them by their
// visitors, and going there. Requests block, and belong on a worker.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::online {

/// Its texts are plain already.
struct UserRecord {
    int32_t rank_ = 0, friendId_ = 0, number_ = 0, visitor_ = 0;
    std::string villageName_, name_, country_;
    int year_ = 0, month_ = 0, week_ = 0;  // from 0
    int64_t money_ = 0;
    Bytes thumbnail_;
    Ref<Image> image_;  // of the thumbnail, once the main thread has made it
};
using UserRecords = std::vector<UserRecord>;

namespace villages {

constexpr int USER_MAX = 3, TOPRANK_MAX = 7;

/// Shows the player's village to the others: its last manual save, under this picture.
void Upload(const Bytes& thumbnail);
/// By chance, among those within five years of the game in play.
UserRecords Match();
std::array<UserRecords, 2> Rank();  // the best, and the player's own
/// Counts as a visit, and gives the save.
Bytes Download(int32_t friendId, int32_t number);

/// Main thread: saves the player's own game automatically, then see EnterForeignGame. When either throws, that game
/// goes on.
void Enter(const Bytes& save);

}  // namespace villages

}  // namespace vadrin::online
