#include "framework/online/client/backup.h"

#include <algorithm>

#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_random.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/string_util.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/compressor.h"
#include "framework/storage/player_prefs.h"

namespace tovan::orrin::system {

namespace {

constexpr int64_t SECOND = 1000, MINUTE = 60 * SECOND, DAY = 24 * 60 * MINUTE;
constexpr int64_t PAUSE_DONE = 3 * MINUTE, PAUSE_NOTHING = 30 * SECOND;
constexpr int64_t PAUSES_FAILED[] = {5 * MINUTE, 10 * MINUTE, 30 * MINUTE, 60 * MINUTE};

int32_t NowInSeconds() { return static_cast<int32_t>(ClockTime::GetTime() / SECOND); }

void Store(const char* key, int32_t value) {
    OnMain([&] {
        PlayerPrefs::SetInt(key, value);
        PlayerPrefs::Save();
    });
}

/// A name and at most a port: nothing that could lead the address elsewhere.
bool IsHostName(std::string_view text) {
    const size_t colon = std::min(text.find(':'), text.size());
    const std::string_view name = text.substr(0, colon), port = text.substr(colon);
    auto inName = [](unsigned char c) {
        return c < 128 && (std::isalnum(c) || c == '.' || c == '-');
    };
    return !name.empty() && std::ranges::all_of(name, inName) &&
           (port.empty() ||
            (port.size() > 1 && port.find_first_not_of("0123456789", 1) == port.npos));
}

std::string MasterServer() { return ServerSettings::BaseUrl(ServerSettings::Get().backupServer); }

}  // namespace

// ---- The schedule

void Backup::SetBackupMethod(BackupDelegate method) {
    SetBackupMethod(std::move(method), 3 * DAY + JRandom().NextInt() % (4 * DAY));
}

void Backup::SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval) {
    backupMethod_.Set(std::move(method));
    autoBackupInterval_ = autoBackupInterval;
    if (autoBackupInterval > 0 &&
        !OnMain([] { return PlayerPrefs::HasKey(BACKUP_INTERVAL_PREF); })) {
        Store(BACKUP_INTERVAL_PREF, static_cast<int32_t>(autoBackupInterval / SECOND));
    }
}

bool Backup::IsAutoBackup() {
    return OnMain([] { return PlayerPrefs::GetInt(BACKUP_AUTO_PREF, 1) == 1; });
}

void Backup::SetAutoBackup(bool on) { Store(BACKUP_AUTO_PREF, on); }
void Backup::BackupUploadReserve() { Store(BACKUP_RESERVE_PREF, 1); }

int64_t Backup::GetLastBackupTime() {
    return OnMain([] { return PlayerPrefs::GetInt(BACKUP_LASTDATE_PREF); }) * SECOND;
}

void Backup::UpdateBackupReserve() {
    if (working_ || !client_.IsStart() || !*backupMethod_.Lock()) return;
    if (autoBackupInterval_ > 0 && IsAutoBackup()) ReserveWhenDue();
    if (PlayerPrefs::GetInt(BACKUP_RESERVE_PREF) != 1) return;
    working_ = true;
    JThread([this] { Attempt(); }).Start();
}

void Backup::ReserveWhenDue() {
    const int32_t now = NowInSeconds();
    const int64_t elapsed = int64_t{now} - PlayerPrefs::GetInt(BACKUP_LASTTIME_PREF);
    // A clock that went back begins the interval anew, like the first look.
    if (!PlayerPrefs::HasKey(BACKUP_LASTTIME_PREF) || elapsed < 0)
        return Store(BACKUP_LASTTIME_PREF, now);
    const auto usual = static_cast<int32_t>(autoBackupInterval_ / SECOND);
    if (elapsed <= PlayerPrefs::GetInt(BACKUP_INTERVAL_PREF, usual)) return;
    PlayerPrefs::SetInt(BACKUP_RESERVE_PREF, 1);
    PlayerPrefs::DeleteKey(BACKUP_INTERVAL_PREF);
    Store(BACKUP_LASTTIME_PREF, now);
}

/// The reservation stays until an upload takes it away, so a process that dies here tries again.
void Backup::Attempt() {
    int64_t pause = PAUSE_NOTHING;
    try {
        if (BackupUpload()) {
            failedBackupCount_ = 0;
            pause = PAUSE_DONE;
        }
    } catch (const std::exception& error) {  // also when a screen has interrupted all requests
        Log::Info(error);
        pause = PAUSES_FAILED[std::min(failedBackupCount_++, std::size(PAUSES_FAILED) - 1)];
    }
    JThread::Sleep(pause);
    working_ = false;
}

// ---- The upload

bool Backup::BackupUpload() {
    std::optional<Bytes> data;
    if (const BackupDelegate method = backupMethod_.Get()) PassOver([&] { data = method(); });
    if (!data) return false;
    ConnectSaveSet(*data);
    OnMain([this] {
        PlayerPrefs::SetInt(BACKUP_LASTDATE_PREF, NowInSeconds());
        PlayerPrefs::DeleteKey(BACKUP_RESERVE_PREF);
        Store(BACKUP_LASTTIME_PREF, NowInSeconds());
        client_.Save();
    });
    return true;
}

std::string Backup::ConnectSaveServer() {
    return StringUtil::GetString(TovanBase::Connect(
        MasterServer() + "cgi/server.php" + TovanBase::MakeQuery("pid", Config::PID) +
        TovanBase::MakeQuery("userid", client_.GetUserId())));
}

void Backup::ConnectSaveSet(const Bytes& data) {
    const std::string server(StringUtil::Trim(ConnectSaveServer()));
    if (!server.empty() && !IsHostName(server))
        throw IOException("the backup server's name is none");
    TovanBase::Connect((server.empty() ? MasterServer() : "https://" + server + "/") +
                           "cgi/savedata.php" + TovanBase::MakeQuery("mode", "set") +
                           TovanBase::MakeQuery("pkg", IApplication::GetPackageName()) +
                           TovanBase::MakeQuery("userid", client_.GetUserId()),
                       Body(Compress(data, true)));
}

Bytes Backup::Compress(const Bytes& data, bool verify) {
    Bytes result = data;
    PassOver([&] {
        Bytes packed = Compressor::Compress(data);
        if (packed.size() >= data.size() || (verify && Compressor::Expand(packed) != data)) return;
        packed.insert(packed.begin(), {'Z', 'I', 'P'});
        result = std::move(packed);
    });
    return result;
}

}  // namespace tovan::orrin::system
