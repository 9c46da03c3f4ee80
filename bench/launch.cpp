// What happens at the start, each part alone and warm. The whole: cold_start.cpp.
#include <benchmark/benchmark.h>

#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "tests/game/game_host.h"

namespace {

using namespace vadrin;

// The game is made once, before the timed loop; each turn loads the resources again into the same
// object.
void ReadArchives(benchmark::State& state) {
    AppData& game = NewGame();
    for (auto _ : state) game.LoadResources();
}
BENCHMARK(ReadArchives)->Name("launch/archives")->Unit(benchmark::kMillisecond);

void ReadTables(benchmark::State& state) {
    AppData& game = NewGame();
    // The record is read and its archive opened anew in each turn, so both count towards the time
    // along with the tables themselves.
    for (auto _ : state) {
        game.LoadTables(
            JarInflater(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_XLS)));
    }
}
BENCHMARK(ReadTables)->Name("launch/tables")->Unit(benchmark::kMillisecond);

void ResetRows(benchmark::State& state) {
    AppData& game = NewGame();
    for (auto _ : state) game.ResetRows();
}
BENCHMARK(ResetRows)->Name("launch/rows of a new game")->Unit(benchmark::kMillisecond);

}  // namespace
