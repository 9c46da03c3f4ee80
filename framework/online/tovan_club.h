// The maker's membership app, and the group chat whose screens it holds.
#pragma once
#include <string>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::system {

struct TovanClub {
    static constexpr char PACKAGE_NAME[] = "net.pellwick.android.tovanclub";
    static constexpr char CLASS_NAME[] = "net.pellwick.android.tovanclub.Main";
    static constexpr char GROUPCHAT_CLASS_NAME[] = "net.pellwick.android.tovanclub.GroupChatMain";

    static std::string GetSiteUrl();  // its guide page, in the player's language
    static bool FinishActivity();
};

/// A game that has a group derives its own.
class GroupChatManager {
public:
    static constexpr int TYPE_CHAT = 0, TYPE_RANKING = 1;

    static GroupChatManager* GetInstance() { return instance_; }
    virtual ~GroupChatManager() { instance_ = nullptr; }

    bool IsEnabled() const { return IsGlobal() || country_ == "JP"; }
    /// Saves the game, since the player leaves it.
    void Open(int type, int32_t number);
    Bytes WriteSendData(int type, int32_t number) const;

protected:
    GroupChatManager();

    virtual std::vector<std::vector<int64_t>> GetScoreList() const = 0;
    virtual bool IsGlobal() const = 0;  // else it is open in Japan alone

private:
    static inline GroupChatManager* instance_ = nullptr;
    const std::string country_;
};

}  // namespace tovan::orrin::system
