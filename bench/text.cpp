// Texts that are drawn in every frame, from the second one on: nothing is translated or laid out
// again, and no memory asked for.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "framework/core/config.h"
#include "framework/render/graphics.h"
#include "framework/text/language.h"
#include "host/desktop/gpu.h"
#include "host/desktop/machine.h"

namespace {

using namespace tovan::orrin;

constexpr int TEXTS = 200;

/// `tags`: each text has a colour and goes through the layout.
void DrawTexts(benchmark::State& state, int language, bool tags) {
    host::Machine& machine = Screen(480, 854).machine();
    Config::LANGUAGE = language;
    Language::InitStaticFields();
    std::vector<std::string> texts;
    Language::Rows table;
    for (int i = 0; i < TEXTS; ++i) {
        std::string number = std::to_string(i);
        std::string color = tags ? "<co=3c64c8>" : "", end = tags ? "</co>" : "";
        texts.push_back("木こり小屋は" + color + number + "番目の" + end + "建物です");
        table.push_back({texts.back(), "The woodcutter is " + color + "building " + number + end});
    }
    if (language == Language::ENGLISH) Language::SetTextTable(table);
    Graphics g;
    auto frame = [&] {
        g.ResetRender();
        g.BeginGLRender(true);
        for (int i = 0; i < TEXTS; ++i) {
            float x = static_cast<float>(i % 4 * 60), y = static_cast<float>(i / 4 * 5);
            if (tags) g.DrawString2(texts[i], x, y);
            else g.DrawString(texts[i], x, y);
        }
        g.EndGLRender(true);
    };
    machine.nextFrame();
    frame();
    machine.gpu->blind(true);  // measured is everything up to the driver
    int64_t asked = 0;
    for (auto _ : state) {
        state.PauseTiming();
        machine.nextFrame();
        const int64_t before = allocations();
        state.ResumeTiming();
        frame();
        asked += allocations() - before;
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(asked), benchmark::Counter::kAvgIterations);
    machine.gpu->blind(false);
    Config::LANGUAGE = -1;
    Language::InitStaticFields();
}

/// The English of all texts of the game, as read at every start and change of the language.
void LoadTables(benchmark::State& state) {
    Screen();
    Config::LANGUAGE = Language::ENGLISH;
    Language::InitStaticFields();
    Language::Connect();
    for (auto _ : state) Language::LoadTranslateTable();
    Config::LANGUAGE = -1;
    Language::InitStaticFields();
}
BENCHMARK(LoadTables)->Name("text/load_english")->Unit(benchmark::kMillisecond);

BENCHMARK_CAPTURE(DrawTexts, japanese, 0, false)
    ->Name("text/200_japanese")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawTexts, english, 1, false)
    ->Name("text/200_english")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawTexts, tags, 1, true)
    ->Name("text/200_english_with_tags")
    ->Unit(benchmark::kMillisecond);

}  // namespace
