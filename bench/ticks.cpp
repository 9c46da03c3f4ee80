// The village without its picture: 220 buildings and 300 people. Mark: 10,000 ticks a second.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "game/village/map_effects.h"
#include "game/village/people/people_tick.h"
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
    int asking = 0;  // ticks that asked for memory
    for (auto _ : state) {
        const int64_t asked = allocations();
        village.RunTo(++ticks);
        asking += allocations() > asked;
    }
    const auto perTick = [](int64_t count) {
        return benchmark::Counter(static_cast<double>(count), benchmark::Counter::kAvgIterations);
    };
    state.counters["allocations"] = perTick(allocations() - before);
    state.counters["asking"] = perTick(asking);
    state.counters["arrivals"] = perTick(newest - peopleBefore);
    state.SetItemsProcessed(state.iterations());
    state.counters["people"] = village.game.allHumans_.Size();
}
BENCHMARK(Ticks)->Name("village/ticks")->MinTime(2);

/// The people alone. What allocates above are visitors who come and buy, the weekly save and each season's pictures.
void People(benchmark::State& state) {
    PlayedVillage village;
    village.Grow(220, 300);
    village.RunTo(10000);
    for (int i = 0; i < 1000; ++i) TickPeople();  // the last visitors leave
    const int64_t before = allocations();
    for (auto _ : state) {
        village.game.effects_->UpdateEffect();
        village.game.effects_->UpdateEffect3D();
        TickPeople();
    }
    state.counters["allocations"] = static_cast<double>(allocations() - before);
}
BENCHMARK(People)->Name("village/ticks_of_people")->Iterations(2000);

}  // namespace
