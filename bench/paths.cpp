// Ways between random places of the largest map, over ground of four prices. Marks: 8,000 searches a second, and no
// memory asked for after the first.
#include <benchmark/benchmark.h>

#include <random>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "tests/game/village/plain.h"

namespace {

using namespace vadrin;

void FindPaths(benchmark::State& state) {
    constexpr int SIZE = 127;
    constexpr std::array GROUNDS{plain::ROAD, plain::GRASS, AppData::CHIP_GROUND, plain::SLOPE};
    Screen();
    AppData& game = NewGame();
    int price = 0;
    // Prices follow the order of GROUNDS: 1 for ROAD, 2 for GRASS, 3 for CHIP_GROUND and 4 for
    // SLOPE.
    for (const int ground : GROUNDS) game.chipModels_[ground]->cost1_ = ++price;
    // The fixed seed gives the same map and the same sequence of searches at each call, so that
    // runs can be compared.
    std::mt19937 chance(1);
    Map& map =
        plain::Lay(plain::MapFileOf(SIZE, SIZE, [&](int, int) { return GROUNDS[chance() % 4]; }));
    auto anywhere = [&] { return static_cast<int>(chance() % SIZE); };
    auto search = [&] {
        // Start and goal are drawn before the counter is read; a braced list is evaluated from
        // left to right, which fixes the order of the four coordinates.
        const std::array ends{anywhere(), anywhere(), anywhere(), anywhere()};
        const int64_t before = allocations();
        if (map.GetRouteMap(ends[0], ends[1], ends[2], ends[3]).GetGoal()[0] == -1)
            state.SkipWithError("no way was found");
        return allocations() - before;
    };
    // Warms up outside the timed loop, and its count is dropped.
    search();
    int64_t asked = 0;
    for (auto _ : state) asked += search();
    state.SetItemsProcessed(state.iterations());
    // A sum over all iterations, not an average, so even a single request shows.
    state.counters["allocations"] = static_cast<double>(asked);
}
BENCHMARK(FindPaths)->Name("village/paths")->Unit(benchmark::kMicrosecond);

}  // namespace
