// Sprite animations: frames of two layers until their shapes are collected, and the look-up of one layer.
#include "framework/media/seb.h"

#include <benchmark/benchmark.h>

#include "bench/screen.h"
#include "framework/core/java/j_random.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "tools/pack/archive.h"

namespace {

using namespace tovan::orrin;

/// One animation of 8 frames and two layers, the upper one sliding.
Bytes Archive() {
    // The upper layer has keyframes at frames 0 and 7 only, with x going from 0 to 20. Frames 1 to
    // 6 have none of their own.
    std::vector<pack::Keyframe> still, sliding{{.frame = 0, .image = 0, .w = 20, .h = 20},
                                               {.frame = 7, .image = 0, .x = 20, .w = 20, .h = 20}};
    // The lower layer has a keyframe in each of the 8 frames. Its cut-out moves 30 pixels a frame:
    // the last starts at u = 210 and ends at 270, within the picture's width of 512.
    for (int f = 0; f < 8; f++)
        still.push_back({.frame = f, .image = 0, .x = -30, .u = f * 30, .w = 60, .h = 30});
    const std::string images = "0.png", animations = "a.seb";
    return pack::MakeArchive(
        {{"img.inf", {images.begin(), images.end()}},
         {"seb.inf", {animations.begin(), animations.end()}},
         {"0.png", host::encodePng(512, 64, std::vector<host::Pixel>(512 * 64))},
         {"a.seb", pack::PackAnimation({"a", "", 8, {still, sliding}})}});
}

void Draw(benchmark::State& state) {
    ScreenHost& screen = Screen(480, 854);
    ResourceManager set;
    set.Load(Archive());
    Graphics g;
    // Seeded once before the loop: iterations differ in places and frames, but each call runs
    // through the same sequence.
    JRandom random(1);
    for (auto _ : state) {
        g.ResetRender();
        g.BeginGLRender(true);
        for (int64_t i = 0; i < state.range(0); i++)
            set.DrawSeb(g, static_cast<float>(random.NextInt(480)),
                        static_cast<float>(random.NextInt(854)), 0, random.NextInt(8));
        // The clock stops before EndGLRender, so only the collecting of the shapes is timed.
        state.PauseTiming();
        g.EndGLRender(true);
        screen.nextFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(Draw)->Name("seb/draw")->Arg(1000)->Unit(benchmark::kMillisecond);

void LookUp(benchmark::State& state) {
    Screen();
    ResourceManager set;
    set.Load(Archive());
    int32_t frame = 0;
    for (auto _ : state) {
        // 3 and 8 share no factor, so the steps reach all frames before they repeat: 3, 6, 1, 4,
        // 7, 2, 5, 0.
        frame = (frame + 3) % 8;
        benchmark::DoNotOptimize(
            set.seb[0]->GetSprite(frame, static_cast<int32_t>(state.range(0))));
    }
}
// The argument picks the layer: 0 has a keyframe for whichever frame is asked, while 1 has them
// only at both ends.
BENCHMARK(LookUp)->Name("seb/keyframe")->Arg(0);
BENCHMARK(LookUp)->Name("seb/between")->Arg(1);

}  // namespace
