// The maker's other apps: a packaged list, and a newer one once it has been downloaded.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::system {

/// What a list has no column for is none, 0, or for a date -1.
struct GameAppli {
    int32_t Pid = 0;
    std::optional<std::string> Language, Name, AndPkg, IOSPkg, IOSId;
    int32_t AndPrice = 0, AndDate = -1, IOSPrice = 0, IOSDate = -1;

    bool IsReleaseAndroid() const { return AndDate != -1; }
    bool IsReleaseIOS() const { return IOSDate != -1; }
};

struct AppList {
    static constexpr char APPLIST_RESOURCE[] = "applist.txt", APPLIST_FILE[] = "app/list.bin";

    std::vector<GameAppli> apps;
    int32_t date = 0;

    /// One bad line fails the whole list. No bytes: no apps, of date -1.
    static AppList Parse(const Bytes& data);
    /// Takes whichever of the two files is newer than this list. One that can't be read is logged.
    void LoadAppList();
    /// Keeps a download for the next runs.
    static void Store(const Bytes& data);
};

}  // namespace tovan::orrin::system
