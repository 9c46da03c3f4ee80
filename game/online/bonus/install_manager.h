// The book of install bonuses: one a day, and one for each app, ever. It belongs to the main thread. An application
// that offers them keeps what Write gives, as it keeps the service's own record.
#pragma once
#include <memory>
#include <optional>

#include "framework/storage/property.h"
#include "game/online/bonus/bonus_item.h"

namespace vadrin::online {

class InstallManager {
public:
    static constexpr int32_t LAYOUT_TYPE_ONEDAY_ONCE = 0;  // any other one offers nothing
    static constexpr int32_t STATE_NONE = -1, STATE_RECEIVE = 0, STATE_PROVISION = 1;
    static constexpr int8_t YES = 0, NO = 1;
    static constexpr int REQUEST_CODE = 11000;

    // What a game sets. The server is told all three.
    static inline int32_t LAYOUT_ID = LAYOUT_TYPE_ONEDAY_ONCE;
    static inline std::string BONUS_NAME = "ﾎﾞｰﾅｽ";
    static inline int32_t BONUS_MAX = 100;

    struct InstallDataInfo {
        int32_t gid_;
        int64_t gottenTime_;
    };

    /// Null until a game has made its own.
    static InstallManager* GetInstance() { return instance_.get(); }
    InstallManager();
    virtual ~InstallManager() = default;

    virtual Ints2 GetBonusItemRateTable() const { return {{0, 100}, {100, 300}}; }  // may be none
    virtual void Init();  // nothing has been received

    // ---- Receiving

    /// The day is the device's own, the time that of the trusted clock.
    bool EnableTodayBonus() const;
    bool EnableBonusItemData(const Ref<BonusItem>& item) const;
    Ptr<const InstallDataInfo> SearchInstallDataInfo(int32_t gid) const;
    void SetIbResult(int32_t response, const std::string& message) {
        ibResult_.emplace(response, message);
    }
    const std::optional<IbResult>& GetIbResult() const { return ibResult_; }
    void SetIbBonus(const Ref<BonusItem>& item) { ibBonus_ = item; }
    virtual bool ExecuteApplyBonus(const Ref<BonusItem>& item);
    /// Enters the item of SetIbBonus into the book, and no other.
    virtual void Provisioning(const Ref<BonusItem>& item);

    Bytes WriteSendData(const std::optional<std::string>& objId) const;  // for the account server
    static std::string GetUserObjectId();
    IbHelper& GetIbHelper();
    bool LaunchBonusFlow() { return true; }  // the server's page takes its place

    // ---- The record. None of it belongs to a saved game.

    Bytes Write();
    void Load(const Bytes& data);  // whole or, when it throws, not at all
    void NewGame(bool /*take*/) {}
    void LoadGame(const Bytes&) {}
    Bytes WriteGame();

    static void LogDebug(const std::string& msg);
    static void LogError(const std::string& msg);

protected:
    static inline std::unique_ptr<InstallManager> instance_;

private:
    struct Book {
        int8_t hasReceivedToday_ = NO;        // only kept
        int64_t lastReceivedTimeMillis_ = 0;  // 0: never
        int32_t state_ = STATE_NONE;
        std::vector<InstallDataInfo> installList_;
        std::vector<GameAppliState> gameAppliStateList_;
    };

    void WriteInstalls(OutputStream& os) const;

    Property installSave_;
    Book book_;
    std::optional<IbHelper> helper_;
    std::optional<IbResult> ibResult_;
    Ref<BonusItem> ibBonus_;
};

/// This game's: it tells the player of the bonus in full, and gives him nothing else for it.
class MyInstall final : public InstallManager {
public:
    static MyInstall* GetInstance();
    static void Dispose() { instance_ = nullptr; }

    Ints2 GetBonusItemRateTable() const override { return {{0, 1000}, {100, 3000}}; }
    bool ExecuteApplyBonus(const Ref<BonusItem>& item) override;

private:
    MyInstall();
};

}  // namespace vadrin::online
