// One of the maker's other apps, as the line-up presents it in one language.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"

namespace tovan::orrin::system {

class LineupData {
public:
    /// "explanation@link@file suffix@priority@0,10&34,0". Throws for another form, and for a suffix
    /// that would lead out of the folder.
    void Load(int32_t gameId, std::string_view record);

    int32_t GetGameId() const { return gameId_; }
    const std::string& GetExplain() const { return explain_; }
    const std::string& GetURL() const { return url_; }
    int32_t GetPriority() const { return priority_; }  // from 1 on it goes first until it was seen
    const Ref<Image>& GetImage() const { return image_; }
    std::string GetFileName() const { return "gm" + std::to_string(gameId_) + file_ + ".png"; }
    /// How often it is shown inside the running app; 0: never.
    int32_t GetRatio() const;

    /// Its banner from the packaged archive or the cache; with `download` also from the server.
    bool LoadImage(bool download = false);
    void UnloadImage() { image_ = nullptr; }

private:
    int32_t gameId_ = 0, priority_ = 0;
    std::string explain_, url_, file_;
    /// {app, weight there}; the first holds for all others.
    std::vector<std::array<int32_t, 2>> ratio_;
    Ref<Image> image_;
};

}  // namespace tovan::orrin::system
