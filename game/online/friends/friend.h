// Another player, as the server tells of them, and what is remembered of their play time.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "game/names.h"

namespace vadrin::online {

struct Friend {
    static constexpr int32_t STATE_APPLY = 1;       // has asked the player
    static constexpr int32_t STATE_APPLY_WAIT = 2;  // has been asked by the player
    static constexpr int32_t STATE_FRIEND = 3;

    Friend() = default;
    Friend(std::string friendId, std::string_view name, int32_t state, int32_t minute,
           int32_t updated);
    /// "id|name|state|minutes|updated"; all but the id may be missing. Throws for what is no number.
    explicit Friend(std::string_view record);

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    std::string friendId_;
    std::string name_;  // as they typed it, with the mark that keeps it from being translated
    int32_t state_ = STATE_APPLY;
    int32_t minute_ = 0;  // played in all
    int32_t updated_ = 0;
};

struct FriendPlayTimeData {
    static constexpr int32_t STATE_LEFT = -1;

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    std::string friendId_;
    int32_t minute_ = 0, state_ = 0;  // when last seen
};

}  // namespace vadrin::online
