// The player's friends: the nickname, the lists that the server keeps, and the tickets that their
// playing earns. The service's hub stores the record; the screens are in friend_form.h.
//
// All state belongs to the main thread. Requests block: they run on a worker, and hand their result over.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/storage/property.h"
#include "game/online/friends/friend.h"

namespace vadrin::online {

class FriendForm;

class FriendData {
public:
    // The slots of friSave_
    static constexpr int FRISAVEI_FLAG = 0;
    static constexpr int FRISAVEI_MINUTE_MY = 1;
    static constexpr int FRISAVEI_MINUTE_PREVIOUS = 2;  // the total when the record was loaded
    static constexpr int FRISAVEI_MINUTE_DIFF = 3;      // friends' minutes that are not paid yet
    static constexpr int FRISAVEI_MINUTE_TOTAL = 4;
    static constexpr int FRISAVEI_SAVE_VERSION = 5, FRISAVEI_END = 6;
    static constexpr int FRISAVES_FRIEND_NAME = 0, FRISAVES_END = 1;
    static constexpr int FRISAVEB_FRIEND_HISTORY = 0, FRISAVEB_NEW_FRIEND = 1, FRISAVEB_END = 2;
    static constexpr int FRISAVEP_END = 0, FRISAVEL_END = 0;
    static constexpr int32_t FRISAVE_FLAG_ABOUT_FRIEND = 1;  // the explanation has been shown

    static FriendData* GetInstance() { return instance_; }  // null before the game has made its own
    virtual ~FriendData() = default;

    // ---- The record

    void Init() {}
    void Load(const Bytes& bytes);  // whole or, when it throws, not at all; no bytes: a new record
    Bytes Write();
    /// Bonuses that were put off are offered again in another game.
    void InitializeData() { alreadyCheckPlayTimeBonus_ = alreadyCheckNewFriendBonus_ = false; }
    void NewGame(bool /*take*/) { InitializeData(); }
    void LoadGame(const Bytes&) { InitializeData(); }
    Bytes WriteGame() const { return {}; }

    // ---- The player. These four may be called on any thread.

    std::string GetFriendName() const;
    void SetFriendName(const std::string& name);
    bool CheckRegistFriend() const { return !GetFriendName().empty(); }
    static std::string GetFriendID();
    static bool IsEffectiveRegistName(std::string_view name, int max = -1);  // -1: any length

    // ---- Requests. Those about another player throw while the player has no nickname.

    /// Fills both lists; when it throws they are empty.
    virtual std::vector<Friend> CgiGetFriendList();
    /// An empty name, or a minute of -1, is not sent.
    static void CgiRegistFriend(const std::string& name, int64_t minute);
    std::optional<Friend> CgiSearchFriend(std::string_view friendId) const;
    void CgiApplyFriend(const std::string& friendId) const;
    void CgiApproveFriend(const std::string& friendId) const;
    void CgiRefuseFriend(const std::string& friendId) const;  // an application, or a friend
    std::optional<Friend> CgiRandomFriend() const;
    /// Fetches the lists, credits what friends have played since, and saves.
    void RefreshFriendList();
    bool UpdateRandomFriend();  // never fails; true: somebody is suggested

    bool IsFriendDataUpdated() const { return friendDataUpdated_; }  // a stranger was in the lists
    bool ExistRandomFriend() const { return randomFriend_.has_value(); }
    const std::optional<Friend>& GetRandomFriend() const { return randomFriend_; }

    // ---- Tickets

    /// Once a frame while a game runs and no screen of friends is open: counts the player's own time,
    /// and opens a bonus that is due.
    void UpdatePlayTime();
    int GetPlayBonus() const;
    virtual void PlayBonus(int value) = 0;  // pays so many tickets

    // ---- Screens and mail

    /// The screen to begin with, not yet pushed; with a player, the one that applies to them.
    Ref<FriendForm> GetCurrentForm(const std::optional<Friend>& other = {}) const;

    struct MailTexts {
        std::string INTRODUCTION_SUBJECT, INTRODUCTION_TEXT;  // "<0>" stands for the player's id
        std::string INTRODUCTION_APPLY_SUBJECT, INTRODUCTION_APPLY_TEXT;
    };
    virtual MailTexts GetMailTexts() const = 0;  // in the language of the moment
    static void ActionSendMail(const std::string& subject, const std::string& text);

    int FRIEND_MAX = 5;
    int PLAY_BONUS_INTERVAL_MINUTE = 40;  // friends' minutes for a ticket
    int PLAY_BONUS_MAX = 20;              // tickets at a time
    int PLAY_NEW_FRIEND_BONUS = 7;

    Property friSave_;
    std::vector<Friend> friendList_, applyList_;  // as of the last request
    std::vector<Friend> newFriendList_;           // whose bonus is still to be taken
    bool alreadyCheckPlayTimeBonus_ = false, alreadyCheckNewFriendBonus_ = false;  // put off
    int32_t previousUpdateMinute_ = -1;  // the player's own, as the list has last sent them

protected:
    FriendData();

    static inline FriendData* instance_ = nullptr;

private:
    Bytes AskAbout(const std::string& script, std::string_view friendId,
                   const std::string& more = {}) const;
    void CreditMinutes();
    int64_t Meet(const Friend& other);
    void CountOwnTime();

    std::vector<FriendPlayTimeData> friendHistory_;  // every friend there has ever been
    std::optional<Friend> randomFriend_;
    bool friendDataUpdated_ = false;
    int64_t playTimeBegin_ = -1;  // ms of the last second that was counted
    int64_t playTimeSec_ = 0;
};

/// The game's own. It has nothing to buy with tickets.
class MyFriend final : public FriendData {
public:
    static MyFriend* GetInstance();

    void PlayBonus(int) override {}
    MailTexts GetMailTexts() const override;
};

}  // namespace vadrin::online
