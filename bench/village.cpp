// Whole frames of the running game at 1920 x 1080, until their pixels are there: a village of 220 buildings and 300
// people, and the world map. Marks: 25 ms, 20 draws, and no memory asked for once warm.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "framework/core/log.h"
#include "tests/game/screen/played_village.h"

namespace {

using namespace vadrin;

void MeasureFrames(benchmark::State& state, PlayedVillage& village) {
    constexpr int MARK = 25;
    village.blind = false;
    village.Frames(40);
    Log::IsLoggingDrawCall = true;
    village.Frames(1);
    int draws = 0;
    for (const auto& [name, count] : Log::EndLogDrawCall())
        if (!name.starts_with('*')) draws += count;

    int64_t asked = 0;
    for (auto _ : state) {
        const int64_t before = allocations();
        village.Frames(1);
        asked += allocations() - before;
        benchmark::DoNotOptimize(TestScreen().machine().picture());  // waits for the driver
    }
    state.counters["mark_ms"] = MARK;
    state.counters["draws"] = draws;
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(asked), benchmark::Counter::kAvgIterations);
}

void VillageFrame(benchmark::State& state) {
    Screen(1920, 1080);
    PlayedVillage village;
    village.Grow(220, 300);
    village.RunTo(400);  // until they have spread
    village.screen->camera_.SetScale(static_cast<int>(state.range(0)));
    village.PointAt(24, 28);
    MeasureFrames(state, village);
}
BENCHMARK(VillageFrame)
    ->Name("village/frame/zoom")
    ->Arg(100)
    ->Arg(75)
    ->Iterations(200)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

void WorldFrame(benchmark::State& state) {
    Screen(1920, 1080);
    PlayedVillage village;
    village.screen->ChangeState(GameForm::STATE_WORLD);
    MeasureFrames(state, village);
}
BENCHMARK(WorldFrame)
    ->Name("world/frame")
    ->Iterations(200)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
