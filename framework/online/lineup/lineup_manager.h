// Which of the maker's other apps is recommended at this start. The list comes packaged, and anew
// from the server. The start's worker fills it, and is through before a screen reads it.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/online/client/guarded.h"
#include "framework/online/http/reply.h"
#include "framework/online/lineup/lineup_data.h"

namespace tovan::orrin::system {

class LineupManager {
public:
    using Lineups = std::vector<Ref<LineupData>>;

    /// Refreshes the list and draws `num` entries, or none if there aren't so many with a banner.
    /// Blocks. Without a packaged "lineup.dat" there is no line-up.
    void Start(int num);
    bool CheckShowableLineup() const { return !showLineups_.empty(); }
    const Lineups& GetShowableLineups() const { return showLineups_; }
    const Lineups& GetLineups();  // all that may be shown here, in the player's language
    /// A list with one bad line leaves the old one.
    void LoadLineupList(const Bytes& data);
    void UnloadImage();

    // How often each app has been shown, for the service's record
    Bytes Write() const;
    void Load(const Bytes& data);

    // The cache
    static void PutPreferences(const std::string& key, const Bytes& data);
    static std::optional<Bytes> GetPreferences(const std::string& key);
    static bool ExistPreferences(const std::string& key);
    static std::optional<Bytes> GetPackaged(const std::string& name);

    // The server's script. No login.
    /// The list and its stamp; empty: there is none newer than `time`.
    static Parts ConnectLineupList(const std::string& time);
    static Parts ConnectLineupImage(const std::string& files);

private:
    bool LoadStoredList();
    Lineups Draw(int num);

    Lineups lineupList_, showLineups_;
    Guarded<Bytes> showCount_;  // by product id; a save may read it at any time
};

}  // namespace tovan::orrin::system
