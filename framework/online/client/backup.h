// Copies of the player's data on a server: on demand, and by themselves every few days. The schedule
// lies in the preferences, so it outlives the process. The service client owns it.
#pragma once
#include <atomic>
#include <functional>
#include <optional>
#include <string>

#include "framework/names.h"
#include "framework/online/client/guarded.h"

namespace tovan::orrin::system {

class Backup {
public:
    static constexpr char BACKUP_RESERVE_PREF[] = "BACKUP_RESERVE",
                          BACKUP_LASTTIME_PREF[] = "BACKUP_LASTTIME",
                          BACKUP_INTERVAL_PREF[] = "BACKUP_INTERVAL",
                          BACKUP_LASTDATE_PREF[] = "BACKUP_LASTDATE",
                          BACKUP_AUTO_PREF[] = "BACKUP_AUTO";

    /// Gives what is to be kept, or none. It is called on a worker.
    using BackupDelegate = std::function<std::optional<Bytes>()>;

    explicit Backup(TovanBase& client) : client_(client) {}

    void SetBackupMethod(BackupDelegate method);  // every 3 to 7 days, so that not all come at once
    void SetBackupMethod(BackupDelegate method,
                         int64_t autoBackupInterval);  // ms; 0: never by itself
    static bool IsAutoBackup();
    static void SetAutoBackup(bool on);
    static void BackupUploadReserve();   // for the next frame
    static int64_t GetLastBackupTime();  // 0: never

    void UpdateBackupReserve();  // once a frame, while the client is started

    // These block.
    bool BackupUpload();  // false: there was nothing to keep
    std::string ConnectSaveServer();
    void ConnectSaveSet(const Bytes& data);

    /// "ZIP" and the packed bytes, or the same bytes when that gains nothing.
    static Bytes Compress(const Bytes& data, bool verify);

private:
    void ReserveWhenDue();
    void Attempt();

    TovanBase& client_;
    Guarded<BackupDelegate> backupMethod_;
    std::atomic<int64_t> autoBackupInterval_ = 0;
    std::atomic<bool> working_ = false;  // an attempt, or the pause after it
    size_t failedBackupCount_ = 0;       // in a row; the worker's
};

}  // namespace tovan::orrin::system
