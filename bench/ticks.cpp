// The village without its picture: 220 buildings and 300 people. Mark: 10,000 ticks a second.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "tests/game/screen/played_village.h"

namespace {

using namespace vadrin;

void Ticks(benchmark::State& state) {
    PlayedVillage village;
    village.Grow(220, 300);
    int ticks = 3000;  // until everybody has found a house and work
    village.RunTo(ticks);
    const int& newest = village.Save(AppData::SAVEI_HUMAN_COUNT);
    const int64_t before = allocations(), peopleBefore = newest;
    for (auto _ : state) village.RunTo(++ticks);
    const auto perTick = [](int64_t count) {
        return benchmark::Counter(static_cast<double>(count), benchmark::Counter::kAvgIterations);
    };
    state.counters["allocations"] = perTick(allocations() - before);
    state.counters["arrivals"] = perTick(newest - peopleBefore);
    state.SetItemsProcessed(state.iterations());
    state.counters["people"] = village.game.allHumans_.Size();
}
BENCHMARK(Ticks)->Name("village/ticks")->MinTime(2);

}  // namespace
