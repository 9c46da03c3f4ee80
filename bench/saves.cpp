// Saving and loading a full village: 220 buildings, 300 people.
#include <benchmark/benchmark.h>

#include "bench/screen.h"
#include "tests/game/screen/played_village.h"

namespace {

using namespace vadrin;

/// Its people have found houses and work, and it is saved.
struct FullVillage : PlayedVillage {
    FullVillage() {
        Grow(220, 300);
        RunTo(300);
        game.SaveGame();
    }
};

void Pack(benchmark::State& state) {
    Screen();
    const FullVillage village;
    for (auto _ : state)
        state.counters["bytes"] = static_cast<double>(village.game.PackGame().size());
}
BENCHMARK(Pack)->Name("game/pack")->Unit(benchmark::kMillisecond);

/// The column CPU leaves out the wait for the disk.
void Save(benchmark::State& state) {
    Screen();
    const FullVillage village;
    for (auto _ : state) village.game.SaveGame();
}
BENCHMARK(Save)->Name("game/save")->Iterations(50)->Unit(benchmark::kMillisecond);

/// From the choice of the slot until the village's first frame is drawn.
void Continue(benchmark::State& state) {
    Screen(480, 854);
    FullVillage village;
    village.blind = false;
    AppData& game = village.game;
    for (auto _ : state) {
        state.PauseTiming();
        game.LoadResources();  // as after the launch: nothing is decoded yet
        state.ResumeTiming();
        game.LoadGame(0);
        game.frmGame_ = MakeRef<GameForm>();
        FormManager::GetInstance()->ChangeCurrentForm(game.frmGame_);
        village.Frames(1);
        TestScreen().picture();
    }
}
BENCHMARK(Continue)->Name("game/continue")->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
