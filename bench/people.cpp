// The figures of a full village through DrawHuman, without the hand-over to the graphics driver.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/screen.h"
#include "game/toolkit/figures.h"

namespace {

using namespace vadrin;
using Clock = std::chrono::steady_clock;

void DrawPeople(benchmark::State& state) {
    Screen();
    AppData& game = NewGame();
    int tick = 0;
    for (auto _ : state) {
        Paint([&](Graphics& g) {
            // The clock runs inside the callback, around the figures alone. With UseManualTime the
            // benchmark takes its time from SetIterationTime, so what Paint does before and after
            // stays out.
            const Clock::time_point start = Clock::now();
            for (int i = 0; i < state.range(0); ++i) {
                const int seb = AppData::GetRotateBody(AppData::RESBODY_WALK_U, i % 4);
                // Steps of 7 wrapped at 240 scatter the figures across: number 35 stands at 245 %
                // 240 = 5. Each is one pixel lower than the one before.
                DrawHuman(g, i * 7 % 240, i, seb, game.GetBodyFrame(seb, tick),
                          i % game.characters_.Length());
            }
            state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
        });
        ++tick;
    }
}
BENCHMARK(DrawPeople)->Name("people")->Arg(300)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
