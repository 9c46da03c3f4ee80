// Sprites of 60 x 30 pixels through Graphics::DrawImage, in mixed order under a clip and a matrix
// and placed by their middle, up to the moment when the graphics driver has them. "atlas": the
// pictures share a page. Mark: 0.5 ms for 2,000.
//
// A software driver works on the vertices as it takes them, which is most of the time shown. What the
// program itself needs: GALLIUM_NOOP=1 bench --benchmark_filter=graphics, with Mesa.
#include "framework/render/graphics.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <random>

#include "bench/allocations.h"
#include "bench/screen.h"
#include "framework/core/log.h"
#include "framework/media/image.h"
#include "framework/media/image_atlas_manager.h"
#include "framework/render/graphics_scopes.h"

namespace {

using namespace tovan::orrin;

constexpr int W = 480, H = 854, WIDTH = 60, HEIGHT = 30, PICTURES = 16;

struct Place {
    float x, y;
    size_t picture;
};

using Clock = std::chrono::steady_clock;

/// How long it took until everything was sorted into its batch; the rest is the hand-over.
Clock::duration Paint(Graphics& g, const std::vector<Ref<Image>>& images,
                      const std::vector<Place>& places) {
    const Clock::time_point start = Clock::now();
    Graphics::InitGUIGroup();
    g.ResetRender();
    g.BeginGLRender(true);
    {
        ClipScope clip(g, 10, 10, W - 20, H - 20);
        MatrixScope matrix(g, Matrix::ScaleTemporary(1.5f, 1.5f));
        for (const Place& place : places) {
            auto [x, y] = Graphics::GetAnchorPositionF(
                place.x, place.y, WIDTH, HEIGHT, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
            g.DrawImage(images[place.picture], x, y);
        }
    }
    const Clock::duration sorted = Clock::now() - start;
    g.EndGLRender(true);
    return sorted;
}

void DrawSprites(benchmark::State& state, bool atlas) {
    ScreenHost& screen = Screen(W, H);
    std::vector<Ref<Image>> images;
    for (int i = 0; i < PICTURES; ++i) {
        images.push_back(Image::CreateImage(WIDTH, HEIGHT, Image::Format::ARGB32));
        images.back()->EraseColor(Graphics::GetColorOfRGB(i * 16, 100, 50));
        if (atlas) images.back()->SetImageAtlasId(0);
    }
    std::mt19937 chance(1);
    std::vector<Place> places(static_cast<size_t>(state.range(0)));
    for (Place& place : places)
        place = {static_cast<float>(chance() % W), static_cast<float>(chance() % H),
                 chance() % PICTURES};

    Graphics g;
    Log::IsLoggingDrawCall = true;
    Paint(g, images, places);
    int draws = 0;
    for (const auto& [name, count] : Log::EndLogDrawCall())
        draws += name == "* GLClear" ? 0 : count;
    Paint(g, images, places);

    int64_t made = 0;
    Clock::duration sorting{};
    for (auto _ : state) {
        int64_t before = allocations();
        sorting += Paint(g, images, places);
        host::get().gpu->into(nullptr);  // hands over what is still collected
        made = allocations() - before;
        state.PauseTiming();
        benchmark::DoNotOptimize(screen.picture());  // the driver's own work isn't ours
        screen.nextFrame();
        state.ResumeTiming();
    }
    state.counters["draws"] = draws;
    state.counters["sorting_ms"] =
        benchmark::Counter(std::chrono::duration<double, std::milli>(sorting).count(),
                           benchmark::Counter::kAvgIterations);
    state.counters["allocations"] = static_cast<double>(made);
    images.clear();
    ImageAtlasManager::GetInstance().Dispose();
}

BENCHMARK_CAPTURE(DrawSprites, pictures, false)
    ->Name("graphics/pictures")
    ->ArgName("sprites")
    ->Arg(2000)
    ->Arg(20000)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawSprites, atlas, true)
    ->Name("graphics/atlas")
    ->ArgName("sprites")
    ->Arg(2000)
    ->Arg(20000)
    ->Unit(benchmark::kMillisecond);

}  // namespace
