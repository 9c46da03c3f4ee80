// A scene like the village: ground and buildings of the season, people, balloons and names, all from the
// real sets. Marks: at most 20 draws, of which the texts take a few, and no memory asked for once warm.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/toolkit/balloons.h"
#include "game/menus/toolkit/figures.h"

namespace {

using namespace vadrin;

constexpr int COLUMNS = 10, ROWS = 20, PEOPLE = 40, NAMES = 10;

void PaintVillage(Graphics& g, AppData& game, int frame) {
    const ResourceManager& season = *game.resChip_[1];
    for (int i = 0; i < COLUMNS * ROWS; ++i) {
        const int x = i % COLUMNS * 30 + i / COLUMNS % 2 * 15 - 30, y = i / COLUMNS * 15;
        if (const Ref<Seb>& chip = season.seb[i * 7 % season.seb.Length()])
            chip->Draw(g, x, y, 0, Seb::ALL_LAYERS);
    }
    for (int i = 0; i < PEOPLE; ++i) {
        const int chara = i % game.characters_.Length(), x = i * 53 % 240, y = 40 + i * 6;
        DrawHuman(g, x, y, AppData::RESBODY_WALK_U + i % 4, frame / 4 % 2, chara);
        if (i % 8 == 0) DrawFukidashi(g, x, y - 30, AppData::FUKIDASHI_YOROSIKU, frame);
        if (i < NAMES) g.DrawString(game.characters_[chara]->name_, x, y, Graphics::ANCHOR_CENTER);
    }
}

void DrawVillage(benchmark::State& state) {
    ScreenHost& screen = Screen();
    AppData& game = NewGame();
    Graphics g;
    int number = 0;
    const auto paint = [&] {
        screen.nextFrame();
        const int64_t before = allocations();
        Graphics::InitGUIGroup();
        g.ResetRender();
        g.BeginGLRender(true);
        PaintVillage(g, game, number++);
        g.EndGLRender(true);
        Graphics::EndGUIGroup();
        host::get().gpu->into(nullptr);  // hands over what is still collected
        return allocations() - before;
    };
    for (int i = 0; i < 32; ++i) paint();
    Log::IsLoggingDrawCall = true;
    paint();
    int draws = 0;
    for (const auto& [name, count] : Log::EndLogDrawCall())
        if (!name.starts_with('*')) draws += count;
    int64_t asked = 0;
    for (auto _ : state) {
        asked += paint();
        state.PauseTiming();
        benchmark::DoNotOptimize(screen.picture());  // the driver's own work isn't ours
        state.ResumeTiming();
    }
    state.counters["picture_draws"] = draws;
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(asked), benchmark::Counter::kAvgIterations);
}
BENCHMARK(DrawVillage)->Name("village/scene")->Unit(benchmark::kMillisecond);

}  // namespace
