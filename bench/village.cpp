// Whole frames of the running game at 1920 x 1080, until their pixels are there: a village of 220 buildings and 300
// people, and the world map. Marks: 25 ms, 20 draws, and no memory asked for once warm.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "tests/game/screen/played_village.h"

namespace {

using namespace vadrin;

void MeasureFrames(benchmark::State& state, PlayedVillage& village) {
    constexpr int MARK = 25;
    village.blind = false;
    village.Frames(40);
    const auto& gpu = *TestScreen().machine().gpu;
    const int64_t drawn = gpu.draws();

    const auto pixel = host::get().gpu->texture(1, 1, host::Format::ARGB32);
    for (auto _ : state) {
        village.Frames(1);
        host::get().gpu->read(0, 0, 1, 1, *pixel);  // until it is drawn
    }
    state.counters["mark_ms"] = MARK;
    state.counters["draws"] = benchmark::Counter(static_cast<double>(gpu.draws() - drawn),
                                                 benchmark::Counter::kAvgIterations);

    // Of the painting alone: people who come to new places grow their lists
    const int64_t before = allocations();
    const int64_t drawnBefore = gpu.draws();
    village.running->app.passes();
    const int64_t mapDraws = gpu.draws() - drawnBefore;
    village.running->app.paint();
    const int64_t allocated = allocations() - before;  // before the counters make theirs
    state.counters["map_draws"] = static_cast<double>(mapDraws);
    state.counters["allocations"] = static_cast<double>(allocated);
    village.running->app.endFrame();
}

void SpreadOverTheRoads(PlayedVillage& village) {
    std::vector<const MapChip*> roads;
    village.map.ForEachCell([&](const MapChip& cell) {
        if (cell.GetModelType() == ChipModel::TYPE_ROAD) roads.push_back(&cell);
    });
    const int people = village.game.allHumans_.Size();
    for (int i = 0; i < people; ++i) {
        const MapChip& road = *roads[static_cast<size_t>(i) * roads.size() / people];
        village.game.allHumans_.ElementAt(i)->SetPosition(road.GetCenter(), Human::DIR_DOWN);
    }
}

/// In a `crowd` all those without a house stand in the middle of the view and say so. Each balloon that lies on another
/// one costs two more draws.
void VillageFrame(benchmark::State& state, bool crowd) {
    Screen(1920, 1080);
    PlayedVillage village;
    village.Grow(220, 300);
    if (!crowd) SpreadOverTheRoads(village);
    village.RunTo(400);  // until they are at work
    village.screen->camera_.SetScale(static_cast<int>(state.range(0)));
    village.PointAt(24, 28);
    MeasureFrames(state, village);
}
BENCHMARK_CAPTURE(VillageFrame, spread, false)
    ->Name("village/frame/zoom")
    ->Arg(100)
    ->Arg(75)
    ->Iterations(200)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(VillageFrame, crowd, true)
    ->Name("village/frame/crowd")
    ->Arg(100)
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
