#include "framework/online/notify_manager.h"

#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/player_prefs.h"

namespace tovan::orrin::system {

namespace {

/// The field with this level, unless it names one itself.
std::string WithLevel(const std::string& field, int level) {
    constexpr std::string_view WORD = "@level";
    for (size_t at = 0; (at = field.find(WORD, at)) != field.npos;) {
        at += WORD.size();
        if (std::isspace(static_cast<unsigned char>(field[at]))) return field;
    }
    return "@level " + std::to_string(level) + " " + field;
}

std::string Id(int id) { return "@id " + std::to_string(id); }
std::string Multiline(int id, const std::string& field) {
    return Id(id) + " @multiline on " + field;
}

}  // namespace

NotifyManager::NotifyManager()
    : filterLevel_(static_cast<FilterLevel>(TovanPlugin::GetNotificationFilter())) {
    const auto kept =
        StringUtil::Split(PlayerPrefs::GetString(NOTIFY_DATA_PREFS), "\n", false, true, false);
    values_.assign(kept.begin(), kept.end());
    instance_ = this;
}

NotifyManager::~NotifyManager() { instance_ = nullptr; }

// ---- Sending

void NotifyManager::SendString(int id, int64_t delay, const std::string& text,
                               const std::string& customField) {
    TovanPlugin::SendNotification(delay, text, Id(id) + " " + WithLevel(customField, 0));
}

void NotifyManager::SendText(int id, int64_t delay, const std::string& text,
                             const std::string& customField) {
    SendString(delay, text, Multiline(id, customField));
}

void NotifyManager::SendPushString(const std::string& friendId, const std::string& text,
                                   const std::string& customField, int id) {
    ConnectNotificationSend(friendId, Id(id) + "@text " + text + " " + WithLevel(customField, 1),
                            id == -1 ? "" : std::to_string(id));
}

void NotifyManager::SendPushText(const std::string& friendId, const std::string& text,
                                 const std::string& customField, int id) {
    SendPushString(friendId, text, Multiline(id, customField));
}

void NotifyManager::ConnectNotificationSend(const std::string& friendId, const std::string& text,
                                            const std::string& key) {
    if (TovanBase::OfflineMode) return;
    if (GetInstance() && !GetInstance()->IsPushEnable()) {
        Log::Info(
            "プッシュ通知が無効になっています。TovanBase.SetPushNotification "
            "で有効にしてください。");
        return;
    }
    TovanBase::Connect(
        "notification.php" +
            TovanBase::MakeQuery("friendid", TovanBase::GetInstance()->GetFriendId()) +
            TovanBase::MakeQuery("mode", "send") + TovanBase::MakeQuery("to_friendid", friendId) +
            TovanBase::MakeQuery("key", key),
        Body(StringEx::GetBytes(text)));
}

void NotifyManager::SetFilterLevel(FilterLevel level) {
    filterLevel_ = level;
    TovanPlugin::SetNotificationFilter(static_cast<int>(level));
}

// ---- Leaving and coming back

void NotifyManager::DoNotify() {
    if (!TovanBase::GetInstance()->IsGamePlaying()) return;
    TovanPlugin::CancelNotifications(false, true);
    OnNotify();
}

void NotifyManager::DoCancel() {
    TovanPlugin::CancelNotifications(true, TovanBase::GetInstance()->IsGamePlaying());
}

// ---- Values

void NotifyManager::UpdateValues() {
    PassOver([this] {
        const std::vector<std::string> arrived = TovanPlugin::GetNotificationData();
        if (arrived.empty()) return;
        values_.insert(values_.end(), arrived.begin(), arrived.end());
        SaveValues();
        TovanPlugin::RemoveNotificationData();
        OnReceiveValue();
    });
}

std::optional<std::string> NotifyManager::GetValue(int index) const {
    if (index < 0 || index >= GetValuesNum()) return std::nullopt;
    return values_[static_cast<size_t>(index)];
}

void NotifyManager::RemoveValues(const std::vector<int>& indices) {
    for (int i = GetValuesNum() - 1; i >= 0; --i) {
        if (std::ranges::find(indices, i) != indices.end()) values_.erase(values_.begin() + i);
    }
    SaveValues();
}

void NotifyManager::ClearValues() {
    values_.clear();
    SaveValues();
}

void NotifyManager::SaveValues() const {
    std::string joined;
    for (const std::string& value : values_) joined += "\n" + value;
    PassOver([&] { PlayerPrefs::SetString(NOTIFY_DATA_PREFS, joined.erase(0, 1)); });
}

}  // namespace tovan::orrin::system
