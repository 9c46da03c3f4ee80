// The strip below the game. Until an advert has loaded there, it shows pictures of our own, one at a
// time. The surface manager places it; without a strip it lies below the screen.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "framework/core/java/j_random.h"
#include "framework/shell/touch/surface_base.h"
#include "game/names.h"

namespace vadrin::online {

class GameBanner final : public SurfaceBase {
public:
    /// Entries of "banner.dat". The first invites friends; the others lead to the site.
    static constexpr std::array<const char*, 6> FILENAMES = {
        "friend_banner_00.png", "portal_banner_00.png", "portal_banner_01.png",
        "portal_banner_02.png", "portal_banner_03.png", "portal_banner_04.png"};

    static GameBanner* GetInstance();

    void OnTouchEvent(TouchEvent& event) override;
    void Draw(Graphics& g) override;
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}

    bool Visible() const;
    /// Another picture than the present one; after none, the one for friends.
    void Load();
    void Unload();

private:
    static constexpr int NONE = -1, FRIEND_BANNER = 0;

    GameBanner();
    void Advance();
    std::vector<int> Candidates(const JarInflater& archive) const;
    void DrawPicture(Graphics& g);

    const int64_t showBeginTime_;
    JRandom random_;
    Ref<Image> image_;
    int current_ = NONE;
    int64_t currentBeginTime_ = 0;
    int64_t nextAttempt_ = 0;   // of loading, after one that failed
    std::string friendBanner_;  // the words of the invitation
};

}  // namespace vadrin::online
