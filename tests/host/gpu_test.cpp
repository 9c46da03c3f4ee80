/*
 * Draws small scenes through the host's Gpu and reads the pixels back to check them. A test
 * usually picks a target with into(), clears it, draws shapes with a matrix and a material, and
 * calls read(), which copies part of the current target into a texture. Drawing can be gathered
 * and carried out later, so the tests also check that reading, or changing or dropping a texture,
 * doesn't alter what was drawn before.
 */
#include "host/desktop/gpu.h"

#include <gtest/gtest.h>

#include <random>

#include "host/desktop/machine.h"
#include "tests/support/screen_host.h"
#include "tests/support/shapes.h"

namespace {

using namespace host;

constexpr int SIDE = 16;

// Off-screen: pixels upwards, depths from -200,000 in a range of 2^21 units.
Mat4 offscreen(float w, float h) {
    // Written column by column. A depth of -200,000 comes out at -1, as (2 * -200,000 + 400,000) /
    // 2,097,152 - 1 = -1, and 1,897,152 comes out at 1.
    return {{2 / w, 0, 0, 0, 0, 2 / h, 0, 0, 0, 0, 2 / 2097152.0f, 0, -1, -1,
             400000 / 2097152.0f - 1, 1}};
}

class GpuTest : public testing::Test {
protected:
    // Draws over the whole of a small target.
    void cover(Color color, const Material& material, float depth = 0) {
        Shapes all;
        all.add({0, 0, SIDE, SIDE}, depth, color);
        gpu().draw(all, offscreen(SIDE, SIDE), material);
    }
    Pixel middle() {
        gpu().read(SIDE / 2, SIDE / 2, 1, 1, *pixel_);
        return pixel_->pixels()[0];
    }
    static Gpu& gpu() { return *get().gpu; }
    static Color grey(int value, int alpha = 255) {
        float v = float(value) / 255;
        return {v, v, v, float(alpha) / 255};
    }

    // host_ has to stand first: the initialisers of the two textures below need the Gpu that it
    // provides, and members are destroyed in reverse order, so it also outlives them.
    ScreenHost host_;
    std::unique_ptr<Texture> target_ = gpu().target(SIDE, SIDE, Format::ARGB32);
    std::unique_ptr<Texture> pixel_ = gpu().texture(1, 1, Format::ARGB32);
};

TEST_F(GpuTest, BlendsAsTheDrawingModesNeedIt) {
    struct Pass {
        Blend blend;
        int grey, alpha;
    };
    struct Case {
        int ground;
        std::vector<Pass> passes;
        int result, alpha;
    };
    // Over gives 100 + (200 - 100) * 100 / 255 = 139, and Add stops at 255. Fade leaves 100 * (1 -
    // 155 / 255) = 39.2 of the ground, and adding 100 * 200 / 255 = 78.4 makes 118. SubtractOver
    // takes 50 * 128 / 255 = 25 from 200. Both subtracting modes leave an alpha of 0, which is
    // checked as well.
    const Case cases[] = {
        {100, {{Blend::Over, 200, 100}}, 139, 255},
        {100, {{Blend::Add, 200, 255}}, 255, 255},
        {100, {{Blend::Off, 100, 255}}, 100, 255},
        {100, {{Blend::Fade, 0, 155}, {Blend::Add, 100, 200}}, 118, 255},
        {200, {{Blend::Subtract, 50, 255}}, 150, 0},
        {200, {{Blend::SubtractOver, 50, 128}}, 175, 0},
        {70, {{Blend::Keep, 200, 255}}, 70, 255},
    };
    for (const Case& c : cases) {
        gpu().into(target_.get());
        gpu().clear(true, true, true, grey(c.ground));
        for (const Pass& pass : c.passes) {
            Material material;
            material.blend = pass.blend;
            cover(grey(pass.grey, pass.alpha), material);
        }
        EXPECT_NEAR(middle().r, c.result, 1) << "on " << c.ground;
        EXPECT_NEAR(middle().a, c.alpha, 1) << "on " << c.ground;
    }
}

TEST_F(GpuTest, TintsAndTestsPictures) {
    auto picture = gpu().texture(1, 1, Format::ARGB32);
    auto opaque = gpu().texture(1, 1, Format::RGB24);
    for (Texture* texture : {picture.get(), opaque.get()}) {
        // The RGB24 texture gives this alpha of 128 back from pixels() but is drawn with 255, as
        // the cases below show.
        texture->pixels()[0] = {200, 100, 0, 128};
        texture->apply();
        texture->leave();
        EXPECT_EQ(texture->pixels()[0], (Pixel{200, 100, 0, 128}));
    }
    struct Case {
        Source source;
        const Texture* texture;
        Alpha alpha;
        Pixel result;
    };
    const Pixel nothing{0, 0, 0, 0};
    // The shape is half grey, so TextureColor turns 200 into 100. Tint halves that again to 50,
    // because its alpha of 0.5 leaves half to the picture. Source::Texture ignores the shape's
    // colour and gives white without a texture. Solid draws an alpha of 255 and refuses 128; Soft
    // does the reverse.
    const Case cases[] = {
        {Source::Texture, picture.get(), Alpha::Any, {200, 100, 0, 128}},
        {Source::Texture, opaque.get(), Alpha::Any, {200, 100, 0, 255}},
        {Source::TextureColor, picture.get(), Alpha::Any, {100, 50, 0, 128}},
        {Source::Tint, picture.get(), Alpha::Any, {50, 25, 32, 128}},  // half of it blue
        {Source::Texture, nullptr, Alpha::Any, {255, 255, 255, 255}},
        {Source::Texture, picture.get(), Alpha::Solid, nothing},
        {Source::Texture, picture.get(), Alpha::Soft, {200, 100, 0, 128}},
        {Source::Texture, opaque.get(), Alpha::Solid, {200, 100, 0, 255}},
        {Source::Texture, opaque.get(), Alpha::Soft, nothing},
        {Source::Texture, picture.get(), Alpha::Seen, {200, 100, 0, 128}},
    };
    for (const Case& c : cases) {
        gpu().into(target_.get());
        // The target is cleared to zeros, so a pixel refused for its alpha reads as nothing.
        gpu().clear(true, true, true);
        Material material;
        material.blend = Blend::Off;
        material.source = c.source;
        material.texture = c.texture;
        material.alpha = c.alpha;
        material.tint = {0, 0, 1, 0.5f};
        cover({0.5f, 0.5f, 0.5f, 1}, material);
        Pixel got = middle();
        for (auto channel : {&Pixel::r, &Pixel::g, &Pixel::b, &Pixel::a})
            EXPECT_NEAR(got.*channel, c.result.*channel, 1) << "case " << &c - cases;
    }
}

TEST_F(GpuTest, DrawsInsideTheStencilOnly) {
    gpu().into(target_.get());
    gpu().clear(true, true, true);
    Material clip;
    // The clip shapes must leave neither colour nor depth, as the cover that follows lies at the
    // same depth and is the only thing that may show.
    clip.blend = Blend::Keep;
    clip.alpha = Alpha::Seen;
    clip.depthWrite = false;
    clip.stencil = Stencil::Set;
    Shapes left, hole;
    left.add({0, 0, SIDE / 2, SIDE}, 0, {1, 1, 1});
    hole.add({0, 0, SIDE, SIDE / 2}, 0, {1, 1, 1});
    gpu().draw(left, offscreen(SIDE, SIDE), clip);
    // Setting the left half and then resetting the lower half leaves the upper left quarter: x
    // below 8 and y from 8, as y runs upwards.
    clip.stencil = Stencil::Reset;
    gpu().draw(hole, offscreen(SIDE, SIDE), clip);
    Material inside;
    inside.stencil = Stencil::Inside;
    cover({1, 1, 1}, inside);

    auto whole = gpu().texture(SIDE, SIDE, Format::ARGB32);
    gpu().read(0, 0, SIDE, SIDE, *whole);
    for (int y = 0; y < SIDE; ++y)
        for (int x = 0; x < SIDE; ++x)
            ASSERT_EQ(whole->pixels()[size_t(y * SIDE + x)].r,
                      x < SIDE / 2 && y >= SIDE / 2 ? 255 : 0)
                << x << ", " << y;
}

// Each primitive covers its own pixel and the one before. Drawn last first, only the depth can keep
// the order; a pixel of a neighbour's colour is one that lost it.
TEST_F(GpuTest, NeighbouringPrimitivesKeepTheirOrder) {
    constexpr int WIDTH = 500, COUNT = 200'000;
    const Color colors[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    struct Case {
        const char* name;
        float top, scale;  // of the depth
        Mat4 matrix;
    };
    float w = WIDTH, h = COUNT / WIDTH;
    // The last case scales 1,499,000 to about -99.83, which its matrix maps to about 0.997, close
    // to the far end at 1.
    const Case cases[] = {
        {"off-screen", 1'499'000, 1, offscreen(w, h)},
        {"off-screen, near", 100'000, 1, offscreen(w, h)},
        {"screen",
         1'499'000,
         -99.9f / 1'500'000,
         {{2 / w, 0, 0, 0, 0, 2 / h, 0, 0, 0, 0, -2.0f / 101, 0, -1, -1, -99.0f / 101, 1}}},
    };
    auto target = gpu().target(WIDTH, COUNT / WIDTH, Format::ARGB32);
    auto pixels = gpu().texture(WIDTH, COUNT / WIDTH, Format::ARGB32);
    for (const Case& c : cases) {
        std::vector<float> depths;
        // Near 1,499,000 a float has steps of 0.125, so taking away 0.1575 lowers the depth by
        // 0.125 after rounding; near 100,000 it is about 0.156. Gaps as small as these must still
        // decide which primitive is in front.
        for (float depth = c.top; depths.size() < COUNT; depth -= 0.1575f) depths.push_back(depth);
        Shapes shapes;
        for (int i = COUNT - 1; i >= 0; --i) {
            float x = float(i % WIDTH), y = float(i / WIDTH);
            // The first primitive of a row has no pixel before it in that row, so it is only 1
            // wide.
            shapes.add({std::max(x - 1, 0.0f), y, x ? 2.0f : 1.0f, 1}, depths[size_t(i)] * c.scale,
                       colors[i % 3]);
        }
        auto mesh = gpu().mesh();
        mesh->set(shapes);
        gpu().into(target.get());
        gpu().clear(true, true, true);
        Material material;
        material.blend = Blend::Off;
        gpu().draw(*mesh, c.matrix, material);
        gpu().read(0, 0, WIDTH, COUNT / WIDTH, *pixels);
        int lost = 0;
        for (int i = 0; i < COUNT; ++i) {
            // Beside the last pixel of a row, the next primitive lies over this one.
            int top = i % WIDTH == WIDTH - 1 ? i : i + 1;
            Pixel p = pixels->pixels()[size_t(i)];
            // Each colour fills a single channel, so top % 3 picks the one that must be full. The
            // colour of the primitive beneath would leave it at 0.
            lost += (&p.r)[top % 3] != 255;
        }
        EXPECT_EQ(lost, 0) << c.name;
    }
}

TEST_F(GpuTest, GathersWhatDoesNotOverlapAndChangesNoPixel) {
    constexpr int WIDE = 200, SHAPES = 300;
    const auto target = gpu().target(WIDE, WIDE, Format::ARGB32);
    const auto copy = gpu().texture(WIDE, WIDE, Format::ARGB32);
    GlGpu& device = *host_.machine().gpu;
    const auto paint = [&](bool oneByOne) {
        // The fixed seed gives both passes the same shapes in the same order.
        std::minstd_rand random(1);
        const auto upTo = [&](unsigned most) { return float(random() % (4 * most)) / 4; };
        gpu().into(target.get());
        gpu().clear(true, true, true);
        const int64_t before = device.draws();
        for (int i = 0; i < SHAPES; ++i) {
            Shapes one;
            one.add({upTo(WIDE) - 10, upTo(WIDE) - 10, upTo(24), upTo(24)}, 0, grey(i % 256, 150));
            gpu().draw(one, offscreen(WIDE, WIDE), {.blend = Blend(i % 3), .tint = {}});
            // Flushing after each shape prevents the gathering, which yields the picture and the
            // number of draws to compare with.
            if (oneByOne) device.flush();
        }
        gpu().read(0, 0, WIDE, WIDE, *copy);
        // The bytes are copied out because the second pass reads into the same texture.
        const auto bytes = std::as_bytes(copy->pixels());
        return std::pair(std::vector(bytes.begin(), bytes.end()), device.draws() - before);
    };
    const auto [expected, single] = paint(true);
    const auto [pixels, gathered] = paint(false);
    EXPECT_TRUE(pixels == expected);
    EXPECT_LT(gathered, single / 8);
}

TEST_F(GpuTest, AnEmptyFrameKeepsThePicture) {
    Shapes all;
    all.add({0, 0, 240, 320}, 0, {1, 0, 0});
    gpu().into(nullptr);
    gpu().draw(all, offscreen(240, 320), {});
    // Nothing is drawn in the frame that begins here, so both ways of looking at it must still
    // find the red.
    host_.nextFrame();
    gpu().read(5, 5, 1, 1, *pixel_);  // looking isn't drawing
    EXPECT_EQ(pixel_->pixels()[0], (Pixel{255, 0, 0, 255}));
    EXPECT_EQ(host_.picture().at(5, 5), (Pixel{255, 0, 0, 255}));
    Shapes corner;
    corner.add({0, 300, 10, 20}, 0, {0, 1, 0});
    gpu().draw(corner, offscreen(240, 320), {});
    // picture() counts its rows from the top and the Gpu from the bottom, so a corner from y 300
    // to 320 holds row 5 of the picture.
    EXPECT_EQ(host_.picture().at(5, 5), (Pixel{0, 255, 0, 255}));
    EXPECT_EQ(host_.picture().at(50, 50),
              (Pixel{0, 0, 0, 255}));  // the first drawing clears the rest
}

TEST_F(GpuTest, ChangedPicturesDontReachEarlierDrawing) {
    auto picture = gpu().texture(1, 1, Format::ARGB32);
    Material material;
    material.source = Source::Texture;
    material.texture = picture.get();
    gpu().into(target_.get());
    picture->pixels()[0] = {255, 0, 0, 255};
    picture->apply();
    cover({1, 1, 1}, material);
    picture->pixels()[0] = {0, 0, 255, 255};
    // The first cover may still be waiting to be carried out, and it must come out in the red that
    // the texture had when it was drawn.
    picture->apply();
    EXPECT_EQ(middle(), (Pixel{255, 0, 0, 255}));
    cover({1, 1, 1}, material);
    // The same holds for a texture that is destroyed after its use in a drawing.
    picture = nullptr;
    EXPECT_EQ(middle(), (Pixel{0, 0, 255, 255}));
}

TEST_F(GpuTest, RefusesWrongArguments) {
    // A target that is too large is made smaller instead of being refused.
    EXPECT_LE(gpu().target(100'000, 10, Format::ARGB32)->width(), 16384);
    EXPECT_THROW(gpu().texture(0, 5, Format::ARGB32), std::invalid_argument);
    EXPECT_THROW(gpu().into(pixel_.get()), std::invalid_argument);
    EXPECT_THROW(gpu().read(0, 0, 2, 1, *pixel_), std::out_of_range);
    EXPECT_THROW(target_->pixels(), std::logic_error);
    Vec3 at[3] = {};
    // Three vertices allow the indices 0 to 2, so 3 and -1 lie just outside at either end.
    int32_t beyond[] = {0, 1, 3}, negative[] = {0, 1, -1};
    for (std::span<int32_t> index : {std::span(beyond), std::span(negative)})
        EXPECT_THROW(gpu().draw(MeshData{at, {}, {}, index}, offscreen(1, 1), {}),
                     std::out_of_range);
}

}  // namespace
