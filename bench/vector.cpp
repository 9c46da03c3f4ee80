// The checked list against the plain one, in the loops that games are made of.
#include "framework/core/java/vector.h"

#include <benchmark/benchmark.h>

#include "framework/core/java/j_random.h"

namespace {

using namespace tovan::orrin;

// `next` is the index of another cell in the same list, which AnyOrder follows.
struct Cell {
    int32_t height, next, cost;
};

// These overloads give both lists one interface, so the loops below are the same source for each.
// Operator [] of std::vector promises no check of the index.
int32_t Size(const std::vector<Cell>& cells) { return static_cast<int32_t>(cells.size()); }
int32_t Size(const Vector<Cell>& cells) { return cells.Size(); }
const Cell& At(const std::vector<Cell>& cells, int32_t i) { return cells[static_cast<size_t>(i)]; }
const Cell& At(const Vector<Cell>& cells, int32_t i) { return cells.ElementAt(i); }
void Add(std::vector<Cell>& cells, Cell cell) { cells.push_back(cell); }
void Add(Vector<Cell>& cells, Cell cell) { cells.Add(cell); }

template <class List>
List Cells() {
    List cells;
    JRandom random(1);
    // `next` stays within 0 to 9,999 and is therefore a valid index once the list is full. `cost`
    // is at most 29, so a sum over 10,000 cells stays below 290,001 and can't overflow. The same
    // seed fills both kinds of list alike.
    for (int32_t i = 0; i < 10'000; ++i) Add(cells, {i, random.NextInt(10'000), i % 30});
    return cells;
}

template <class List>
void InOrder(benchmark::State& state) {
    const auto cells = Cells<List>();
    for (auto _ : state) {
        int32_t sum = 0;
        for (int32_t i = 0; i < Size(cells); ++i) sum += At(cells, i).cost;
        // Without a use of the sum the compiler could drop the whole loop.
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(InOrder<std::vector<Cell>>)->Name("vector/in_order/plain");
BENCHMARK(InOrder<Vector<Cell>>)->Name("vector/in_order/checked");

// Two reads a turn: one in order for `next`, then one at the random place it names, which the
// processor can't foresee as it can in InOrder.
template <class List>
void AnyOrder(benchmark::State& state) {
    const auto cells = Cells<List>();
    for (auto _ : state) {
        int32_t sum = 0;
        for (int32_t i = 0; i < Size(cells); ++i) sum += At(cells, At(cells, i).next).cost;
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(AnyOrder<std::vector<Cell>>)->Name("vector/any_order/plain");
BENCHMARK(AnyOrder<Vector<Cell>>)->Name("vector/any_order/checked");

}  // namespace
