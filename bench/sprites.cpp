// Sprites of 60 x 30 pixels, up to the moment when the graphics driver has them.
#include <benchmark/benchmark.h>

#include <random>

#include "bench/screen.h"
#include "tests/support/shapes.h"

namespace {

using namespace host;

constexpr int W = 480, H = 854;
// Column by column: x from 0 to 480 and y from 0 to 854 become -1 to 1. Depth 1 becomes -1 and
// depth -100 becomes 1, so depths outside that range are cut off.
constexpr Mat4 SCREEN{
    {2.0f / W, 0, 0, 0, 0, 2.0f / H, 0, 0, 0, 0, -2.0f / 101, 0, -1, -1, -99.0f / 101, 1}};

// Draws the same random places in two ways, one draw a sprite or one draw a picture. Textures,
// meshes and shape lists share one index, the picture's number.
class Sprites {
public:
    // The fixed seed gives both ways the same places for the same arguments. At least one picture
    // is needed, as the places are taken modulo their number.
    Sprites(int count, int pictures) : shapes_(size_t(pictures)) {
        std::mt19937 chance(1);
        for (int i = 0; i < pictures; ++i) {
            textures_.push_back(get().gpu->texture(60, 30, Format::ARGB32));
            // Red tells the pictures apart; with 16 of them it reaches 240, which still fits a
            // byte.
            std::ranges::fill(textures_.back()->pixels(), Pixel{uint8_t(i * 16), 100, 50, 200});
            textures_.back()->apply();
            meshes_.push_back(get().gpu->mesh());
        }
        for (int i = 0; i < count; ++i)
            places_.push_back(
                {float(chance() % W), float(chance() % H), float(chance() % unsigned(pictures))});
    }

    // A single list is emptied and refilled for each sprite, so 2,000 sprites take 2,000 draw
    // calls whatever the number of pictures.
    void immediate() {
        Shapes& one = shapes_[0];
        for (const Vec3& place : places_) {
            one.clear();
            one.add({place.x, place.y, 60, 30}, 0, {1, 1, 1});
            get().gpu->draw(one, SCREEN, material(int(place.z)));
        }
    }

    // Collected by picture; the depth keeps the order.
    void meshes() {
        // The lists are members and are filled again in each iteration; without this the sprites
        // of earlier ones would pile up.
        for (Shapes& shapes : shapes_) shapes.clear();
        float depth = 0;
        // Grouping by picture loses the order of the places, so each sprite gets a depth 0.001
        // below the last. 20,000 sprites end near -20, well inside the range down to -100 that
        // SCREEN keeps.
        for (const Vec3& place : places_)
            shapes_[size_t(place.z)].add({place.x, place.y, 60, 30}, depth -= 0.001f, {1, 1, 1});
        // One draw a picture, at most 16 here, however many sprites there are.
        for (size_t i = 0; i < shapes_.size(); ++i) {
            meshes_[i]->set(shapes_[i]);
            get().gpu->draw(*meshes_[i], SCREEN, material(int(i)));
        }
    }

private:
    // The material only borrows the texture, which textures_ goes on owning.
    Material material(int picture) const {
        Material material;
        material.source = Source::TextureColor;
        material.texture = textures_[size_t(picture)].get();
        return material;
    }

    std::vector<std::unique_ptr<Texture>> textures_;
    std::vector<Vec3> places_;                   // z: the picture
    std::vector<std::unique_ptr<Mesh>> meshes_;  // one a picture
    std::vector<Shapes> shapes_;                 // likewise
};

void run(benchmark::State& state, void (Sprites::*draw)()) {
    ScreenHost& screen = Screen(W, H);
    Sprites sprites(int(state.range(0)), int(state.range(1)));
    for (auto _ : state) {
        (sprites.*draw)();
        get().gpu->into(nullptr);  // hands over what is still collected
        // Reading the picture back and starting the next frame stay outside the timing.
        state.PauseTiming();
        benchmark::DoNotOptimize(screen.picture());  // the driver's own work isn't ours
        screen.nextFrame();
        state.ResumeTiming();
    }
}

// The product makes four cases; run reads the number of sprites as range(0) and that of pictures
// as range(1), in the order of the names.
void sizes(benchmark::internal::Benchmark* b) {
    b->ArgNames({"sprites", "pictures"})
        ->ArgsProduct({{2000, 20000}, {1, 16}})
        ->Unit(benchmark::kMillisecond);
}

// The macro only turns its second argument into text, so `sprites` needs no declaration; Name then
// replaces that text.
BENCHMARK_CAPTURE(run, sprites / meshes, &Sprites::meshes)->Name("sprites/meshes")->Apply(sizes);
BENCHMARK_CAPTURE(run, sprites / immediate, &Sprites::immediate)
    ->Name("sprites/immediate")
    ->Apply(sizes);

}  // namespace
