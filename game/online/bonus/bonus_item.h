// A bonus for installing another of the maker's apps, as the account server or that app hands it over.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::online {

/// What the server knows of one app.
struct GameAppliState {
    static constexpr int32_t FLAG_RECEIVED = 1;  // its reward has been paid

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    int32_t gid_ = 0, flag_ = 0;
};

class BonusItem {
public:
    // Both throw for what is cut short.
    explicit BonusItem(const Bytes& data);
    explicit BonusItem(const std::string& text);  // as one app packs it for another

    int32_t GetGid() const { return gid_; }
    int32_t GetBonusValue() const { return bonusValue_; }
    int64_t GetReceivedTimeMillis() const { return receivedTimeMillis_; }
    int32_t GetState() const { return state_; }                    // InstallManager::STATE_
    int32_t GetInstallDataGid() const { return installDataGid_; }  // the app that it pays for
    const std::vector<GameAppliState>& GetGameAppliStates() const { return gameAppliStateList_; }
    void ClampBonusValue(int32_t max) { bonusValue_ = std::min(bonusValue_, max); }

private:
    int32_t gid_, bonusValue_;
    int64_t receivedTimeMillis_;
    int32_t state_, installDataGid_;
    std::vector<GameAppliState> gameAppliStateList_;
};

class IbResult {
public:
    IbResult(int32_t response, std::string message)
        : response_(response), message_(std::move(message)) {}

    int32_t GetResponse() const { return response_; }  // one of IbHelper's
    const std::string& GetMessage() const { return message_; }
    bool IsSuccess() const { return response_ == 0; }

private:
    int32_t response_;
    std::string message_;
};

/// On a phone, asks the other app itself.
class IbHelper {
public:
    static constexpr int32_t RESPONSE_RESULT_OK = 0, RESPONSE_RESULT_USER_CANCELED = 1,
                             RESPONSE_RESULT_ERROR = 2, RESPONSE_RESULT_BONUS_ALREADY_RECEIVED = 3;
    static constexpr int32_t IBHELPER_BAD_RESPONSE = -1, IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION = -2,
                             IBHELPER_USER_CANCELLED = -3,
                             IBHELPER_UNKNOWN_INSTALL_BONUS_RESPONSE = -4,
                             IBHELPER_UNKNOWN_ERROR = -5;
    using OnIbBonusFinished =
        std::function<void(const IbResult&, const Ref<BonusItem>& /* or none */)>;

    /// Waits for the end of the exchange; `listener` may be empty.
    void LaunchBonusFlow(const std::string& data, int requestCode,
                         const OnIbBonusFinished& listener,
                         const std::string& extraData = {}) const;

    void EnableDebugLogging(bool enable) { debugLog_ = enable; }
    void LogDebug(const std::string& msg) const;
    void LogError(const std::string& msg) const { LogDebug("Install bonus error: " + msg); }

private:
    bool debugLog_ = false;
};

}  // namespace vadrin::online
