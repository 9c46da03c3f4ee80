// Notifications for the time after the game is closed, and push messages to other players. There is
// none until a game makes its own; shell and service client look for it first. Main thread, but for
// the push messages, which block.
#pragma once
#include <atomic>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace tovan::orrin::system {

class NotifyManager {
public:
    enum class FilterLevel { None, Important, Middle, All };
    static constexpr char NOTIFY_DATA_PREFS[] = "_notification_data";
    static constexpr int PUSH_ID = 100;  // of a push message that names none

    static NotifyManager* GetInstance() { return instance_; }
    virtual ~NotifyManager();

    // ---- Sending. `customField`: more keywords for the phone, such as "@level 2". The ...Text forms
    // may have several lines.

    void SendString(int id, int64_t delay, const std::string& text, const std::string& customField);
    void SendString(int64_t delay, const std::string& text, const std::string& customField) {
        SendString(0, delay, text, customField);
    }
    void SendText(int id, int64_t delay, const std::string& text, const std::string& customField);
    void SendText(int64_t delay, const std::string& text, const std::string& customField) {
        SendText(0, delay, text, customField);
    }
    void SendPushString(const std::string& friendId, const std::string& text,
                        const std::string& customField, int id = PUSH_ID);
    void SendPushText(const std::string& friendId, const std::string& text,
                      const std::string& customField, int id = PUSH_ID);
    static void ConnectNotificationSend(const std::string& friendId, const std::string& text,
                                        const std::string& key);
    void SetPushEnable(bool enable) { pushEnable_ = enable; }
    bool IsPushEnable() const { return pushEnable_; }
    FilterLevel GetFilterLevel() const { return filterLevel_; }
    void SetFilterLevel(FilterLevel level);

    // ---- Called by the shell

    void DoNotify();      // the game goes to the background
    void DoCancel();      // it comes back
    void UpdateValues();  // once a frame

    // ---- What came with notifications, the oldest first; kept until it is removed

    int GetValuesNum() const { return static_cast<int>(values_.size()); }
    std::optional<std::string> GetValue(int index) const;
    void RemoveValues(const std::vector<int>& indices);
    void ClearValues();

protected:
    NotifyManager();  // from then on it is the instance

    virtual void OnNotify() {}  // the moment to send the game's notifications
    virtual void OnReceiveValue() {}

private:
    void SaveValues() const;

    static inline std::atomic<NotifyManager*> instance_ = nullptr;

    std::vector<std::string> values_;
    std::atomic<bool> pushEnable_ = false;
    FilterLevel filterLevel_;
};

}  // namespace tovan::orrin::system
