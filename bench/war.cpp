// The war: steps a second without a screen, how the wars of each year turn out, and the largest battle on a large
// screen. Marks of the last: 25 ms a frame, at most 20 draws, no memory asked for.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "tests/game/war_screen/war_screen.h"

namespace {

using namespace vadrin;
using namespace vadrin::wars;

constexpr int WARS = 40;

/// Each war begins from the same standing, with the chance that the one before has left.
void FightWars(benchmark::State& state, LordData& lord) {
    AppData::Randomize(1);
    std::map<int, int> results;
    int64_t steps = 0;
    for (auto _ : state) {
        Battle battle(lord, 240);
        steps += Fight(battle);
        ++results[battle.Result()];
    }
    state.counters["won"] = results[RESULT_VICTORY];
    state.counters["lost"] = results[RESULT_DEFEAT];
    state.counters["drawn"] = results[RESULT_DRAW];
    state.counters["steps"] = {static_cast<double>(steps), benchmark::Counter::kIsRate};
}

/// With so many percent of the army that keeps pace with the game.
void FightTheRivalOfAYear(benchmark::State& state) {
    AppData& game = NewGame();
    LordData& rival = PrepareYear(static_cast<int>(state.range(0)));
    for (int& strength : game.lordGeneral_->soldierAddition_) {
        strength = strength * static_cast<int>(state.range(1)) / 100;
    }
    FightWars(state, rival);
}
BENCHMARK(FightTheRivalOfAYear)
    ->Name("war/year")
    ->ArgsProduct({benchmark::CreateDenseRange(2, 12, 1), {75, 100, 125}})
    ->Iterations(WARS)
    ->Unit(benchmark::kMillisecond);

void FightTheNapGang(benchmark::State& state) {
    AppData& game = NewGame();
    SendVillagers(static_cast<int>(state.range(0)));
    for (int chara : game.warBattleForce_) {
        if (state.range(1) != 0) Wear(chara, SWORD);
    }
    FightWars(state, *game.lordData_[NAP_GANG]);
}
BENCHMARK(FightTheNapGang)
    ->Name("war/nap_gang")
    ->ArgNames({"villagers", "armed"})
    ->ArgsProduct({{3, 4}, {0, 1}})
    ->Iterations(WARS)
    ->Unit(benchmark::kMillisecond);

/// Both armies whole and in sight of the two cameras, under a hail of arrows.
void DrawTheFinalBattle(benchmark::State& state) {
    constexpr int SHOTS = 100;
    ScreenHost& screen = Screen(1920, 1080);
    WarScreen war;
    war.blind = false;
    Battle& battle = war.Begin(PrepareYear(12));
    Field& field = battle.GetField();
    war.RunUntil(
        [&] { return battle.Acting() == LordData::SOLDIERTYPE_BOW && field.shots_.AnyFlying(); });
    for (int i = 0; field.shots_.List().Size() < SHOTS; ++i) {
        Flight arrow = field.shots_.List().ElementAt(i);
        arrow.x_ += static_cast<float>(arrow.Forward() * 9);
        arrow.h_ += 7;
        field.shots_.ShotFlight(arrow);
    }
    war.form.GetPicture().GetZoom().Set(static_cast<int>(state.range(0)));

    const auto pixel = host::get().gpu->texture(1, 1, host::Format::ARGB32);
    const auto paint = [&] {
        screen.nextFrame();
        const int64_t before = allocations();
        war.form.GetPicture().Refresh();
        war.running->app.passes();
        war.running->app.paint();
        host::get().gpu->into(nullptr);  // hands over what is still collected
        const int64_t asked = allocations() - before;
        host::get().gpu->read(0, 0, 1, 1, *pixel);  // until it is drawn
        return asked;
    };
    for (int i = 0; i < 8; ++i) paint();
    const auto& gpu = *TestScreen().machine().gpu;
    const int64_t drawnBefore = gpu.draws();
    int64_t asked = 0;
    for (auto _ : state) asked += paint();
    state.counters["units"] = field.troops_.All().Size();
    state.counters["draws"] = {static_cast<double>(gpu.draws() - drawnBefore),
                               benchmark::Counter::kAvgIterations};
    state.counters["allocations"] = {static_cast<double>(asked),
                                     benchmark::Counter::kAvgIterations};
}
BENCHMARK(DrawTheFinalBattle)
    ->Name("war/frame")
    ->ArgName("zoom")
    ->Arg(100)
    ->Arg(75)
    ->Iterations(100)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
