// Where the time of a frame goes, for developers. It only watches: nothing depends on its figures.
#pragma once
#include <string>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::util {

/// Main thread. Does nothing while not enabled.
class Profiler {
public:
    /// Ends its sample, and those begun within it, at the end of the block.
    class [[nodiscard]] Sample {
    public:
        explicit Sample(int32_t depth) : depth_(depth) {}
        ~Sample() { EndTo(depth_); }
        Sample(const Sample&) = delete;
        Sample& operator=(const Sample&) = delete;

    private:
        int32_t depth_;  // samples that were open before this one
    };

    struct Record {  // one sample name at one place, over the last whole second
        std::string Name;
        int32_t Depth, Calls;
        float Millis;  // of a frame, on average
    };

    static inline bool Enabled = false, Visible = false;

    static void FrameUpdate();   // a frame begins
    static void SecondUpdate();  // sums up the frames since the last call
    static Sample BeginSample(const char* name);
    static void EndSample();  // the innermost
    static const std::vector<Record>& Records();

    static void Draw(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height);

private:
    static void EndTo(int32_t depth);
};

}  // namespace tovan::orrin::util
