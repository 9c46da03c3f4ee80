// The strip at the lower edge of the screen that is kept for a banner. There is no advertising network here:
// the view starts, never loads, and the house banner draws in its place. The canvas owns it.
#pragma once

namespace tovan::orrin::ad {

/// Sizes that Config::AD_SIZE names.
struct AdSize {
    static constexpr int BANNER = 0;
    static constexpr int FULL_BANNER = 1;
    static constexpr int LEADERBOARD = 2;
    static constexpr int MEDIUM_RECTANGLE = 3;
    static constexpr int SMART_BANNER = 4;
    static constexpr int WIDE_SKYSCRAPER = 5;
};

class AdMobView {
public:
    void Start() { started_ = true; }
    bool IsStart() const { return started_; }
    bool IsLoad() const { return false; }

    /// Height of the strip in device pixels, whether or not a banner is there.
    static int GetAdHeight();

private:
    bool started_ = false;
};

}  // namespace tovan::orrin::ad
