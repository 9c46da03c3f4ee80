// The scripts of the substitute server that keep friends.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "tests/online/substitute_server.h"

/// A player's friend id is the one that the login gives: "123456" before the user id.
inline void ServeFriends(SubstituteServer& server) {
    // Says what the other player is to the one whose map holds the entry: APPLIES has asked him,
    // IS_ASKED has been asked by him. The numbers go out in the records, where 0 stands for no
    // tie.
    enum State { APPLIES = 1, IS_ASKED, FRIEND };
    struct Player {
        std::string name, minutes = "0";
        std::map<std::string, State> others;
    };
    using Players = std::map<std::string, Player>;
    // Writes id, name, state, minutes and a closing 0, with "|" between them. A friend called "Al"
    // gives "123456u1|%41%6C|3|0|0". Each byte of the name is escaped, so that no "|" or "," in it
    // can break the list.
    const auto record = [](Players& all, const std::string& id, int state) {
        std::string text = id + "|";
        // Unsigned, because bytes from 128 on could otherwise be negative and index before the
        // digits.
        for (unsigned char sign : all[id].name) {
            text += {'%', "0123456789ABCDEF"[sign / 16], "0123456789ABCDEF"[sign % 16]};
        }
        return text + "|" + std::to_string(state) + "|" + all[id].minutes + "|0";
    };
    // Each script keeps a copy of the shared pointer, so all of them work on one map, which lives
    // as long as the server keeps its scripts. The caller's own id is made here once for all.
    const auto on = [&server, all = std::make_shared<Players>()](const char* script, auto answer) {
        server.On(script, SubstituteServer::Script([=](const Asked& asked) {
                      return Reply::Ok(answer(*all, "123456" + asked["userid"], asked));
                  }));
    };

    on("regist_friend.php", [](Players& all, const std::string& own, const Asked& asked) {
        // Fields that are empty leave the old value alone, so a call with minutes only doesn't
        // wipe the name.
        if (!asked["name"].empty()) all[own].name = asked["name"];
        if (!asked["m"].empty()) all[own].minutes = asked["m"];
        return "";
    });
    on("friend_get.php", [=](Players& all, const std::string& own, const Asked&) {
        std::string list;
        for (const auto& [id, state] : all[own].others) {
            list += (list.empty() ? "" : ",") + record(all, id, state);
        }
        return list;
    });
    on("friend_search.php", [=](Players& all, const std::string&, const Asked& asked) {
        return all.contains(asked["friendid"]) ? record(all, asked["friendid"], 0) : "";
    });
    on("friend_random.php", [=](Players& all, const std::string& own, const Asked&) {
        for (const auto& [id, player] : all) {
            // Takes the first stranger in the order of ids, so the suggestion is the same until a
            // tie with him exists.
            if (id != own && !player.others.contains(own)) return record(all, id, 0);
        }
        return std::string();
    });
    on("friend_apply.php", [](Players& all, const std::string& own, const Asked& asked) {
        // at() throws for an unknown player before anything has been written. Ties are kept on
        // both sides, and the other scripts count on that.
        all.at(asked["friendid"]).others[own] = APPLIES;
        all[own].others[asked["friendid"]] = IS_ASKED;
        return "";
    });
    on("friend_approve.php", [](Players& all, const std::string& own, const Asked& asked) {
        // Both sides become FRIEND. at() demands that the caller already has an entry for this
        // player.
        all[own].others.at(asked["friendid"]) = all[asked["friendid"]].others[own] = FRIEND;
        return "";
    });
    on("friend_refuse.php", [](Players& all, const std::string& own, const Asked& asked) {
        // Removes the tie whatever its state; erasing an absent entry does nothing.
        all[own].others.erase(asked["friendid"]);
        all[asked["friendid"]].others.erase(own);
        return "";
    });
}
