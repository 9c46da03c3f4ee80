// Materials that are released or made of a caller's shader, generated shaders, the blur, and texts as pictures.
#include "framework/bridge/tovan_plugin.h"
#include "framework/render/font_textures.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/material.h"
#include "framework/render/offscreen.h"
#include "framework/render/shader_builder.h"
#include "tests/support/stage.h"

namespace {

using Materials = Stage;
using Bits = MaterialBits;

MaterialManager& Cache() { return MaterialManager::GetInstance(); }

// Materials that nobody draws with are disposed after a number of passes, which is much smaller
// for one that was asked for with a colour. Holding a reference, as this test does, doesn't keep
// them.
TEST_F(Materials, IdleOnesAreReleased) {
    const Ref<Image> first = MakeImage(2, 2, Graphics::RED),
                     second = MakeImage(2, 2, Graphics::RED);
    const host::Color red{1, 0, 0, 1};
    const auto coloured = Cache().GetMaterial(*g_, first.Get(), {&red, 1}, false);
    const auto plain = Cache().GetMaterial(*g_, second.Get(), {}, false);
    Draw([&](Graphics& g) { g.FillRect(0, 0, 9, 9, Graphics::BLUE); });
    for (int pass = 1; pass <= 500; ++pass) {
        Cache().RemoveInvalidMaterials();
        // Both sides of each limit are checked: the coloured one lives through pass 50 and is gone
        // at 51, the plain one through 499 and is gone at 500. ASSERT ends the test at the first
        // wrong pass.
        ASSERT_EQ(coloured->IsDisposed(), pass >= 51) << pass;
        ASSERT_EQ(plain->IsDisposed(), pass >= 500) << pass;
    }
    // The same fill as before the passes, whose own material has been idle just as long, so the
    // cache must be able to build it again.
    Draw([&](Graphics& g) { g.FillRect(0, 0, 9, 9, Graphics::BLUE); });
    EXPECT_EQ(At(5, 5), 0x0000FF);  // made again
}

// The first alpha that is clearly below 1 stands for all of the corners, even if a later one is
// lower: 1, 0.5, 0 gives 0.5. A value like 0.995 is near enough to count as opaque.
TEST(VertexColors, TheFirstTranslucentOneCounts) {
    auto alpha = [](float a, float b, float c) {
        const host::Color colors[] = {{1, 1, 1, a}, {1, 1, 1, b}, {1, 1, 1, c}};
        return Bits::GetAlpha(colors);
    };
    EXPECT_EQ(alpha(1, 0.5f, 0), 0.5f);
    EXPECT_EQ(alpha(0, 1, 1), 0);
    EXPECT_EQ(alpha(1, 0.995f, 1), 1);
}

// One text holds both stages, told apart by VERTEX. The pictures are read only at their middle, so
// a shape gets a single colour: the product of glow, picture and mask.
const std::string GLOW = R"(#version 300 es
precision highp float;
#ifdef VERTEX
uniform mat4 matrix;
layout(location = 0) in vec3 at;
void main() { gl_Position = matrix * vec4(at, 1.0); }
#else
uniform vec4 glow;
uniform sampler2D picture, mask;
out vec4 result;
void main() { result = glow * texture(picture, vec2(0.5)) * texture(mask, vec2(0.5)); }
#endif)";

// A parameter that isn't given counts as white, so it drops out of the product. Fuchsia times
// yellow is red, as only the red channel is 1 in both.
TEST_F(Materials, ACallersShaderPaintsItsParameters) {
    const auto shader = MakeRef<Shader>("Glow", GLOW);
    Ref<Image> mask = MakeImage(2, 2, Graphics::AQUA);
    const Ref<Image> image = MakeImage(10, 10, Graphics::FUCHSIA);
    const ShaderArguments yellow(shader, {{"glow", host::Color{1, 1, 0, 1}}}),
        masked(shader, {{"mask", mask}});
    // Arguments are compared by content, so a copy finds the material that the first call made.
    EXPECT_EQ(Cache().GetMaterial(yellow, nullptr),
              Cache().GetMaterial(ShaderArguments(yellow), nullptr));
    EXPECT_EQ(ShaderManager::GetInstance().Find("Glow"), shader.Shared());
    auto paint = [&](Graphics& g) {
        g.SetMaterial(Cache().GetMaterial(yellow, nullptr));
        g.FillRect(0, 0, 10, 10);
        g.DrawImage(image, 20, 0);
        g.SetMaterial(Cache().GetMaterial(masked, nullptr));
        g.FillRect(40, 0, 10, 10);
        // Ends the use of the caller's shader; the last picture then shows its own fuchsia.
        g.SetMaterial(nullptr);
        g.DrawImage(image, 60, 0);
    };
    // The second round runs after the mask was disposed. The arguments still name it, and it then
    // counts as white, which turns the aqua square white.
    for (bool collected : {true, false}) {
        Draw(paint, collected);
        EXPECT_EQ(At(5, 5), 0xFFFF00);
        EXPECT_EQ(At(25, 5), 0xFF0000);
        EXPECT_EQ(At(45, 5), mask ? 0x00FFFF : 0xFFFFFF);  // the other's glow doesn't stay
        EXPECT_EQ(At(65, 5), 0xFF00FF);
        if (mask) std::exchange(mask, nullptr)->Dispose();
    }
}

// A shader that doesn't compile mustn't stop the frame: its own shape stays black, the next one is
// painted, and the message can be read from the shader and from the log.
TEST_F(Materials, AShaderWithAnErrorIsLoggedAndDrawsNothing) {
    std::string code = GLOW;
    // Finds the use, which a star follows, and not the declaration, so the code now names a
    // variable that nobody declared.
    code.replace(code.find("glow *"), 4, "gloom");
    const auto shader = MakeRef<Shader>("Gloom", code);
    Draw([&](Graphics& g) {
        g.SetMaterial(Cache().GetMaterial({shader, {}}, nullptr));
        g.FillRect(0, 0, 10, 10);
        g.SetMaterial(nullptr);
        g.FillRect(20, 0, 10, 10, Graphics::RED);
    });
    EXPECT_EQ(At(5, 5), 0);
    EXPECT_EQ(At(25, 5), 0xFF0000);
    EXPECT_NE(shader->GetError().find("gloom"), std::string::npos);
    EXPECT_NE(Host().log().find("gloom"), std::string::npos);
    // Empty code and a blend word that isn't known are told by a new Shader at once, before
    // anything is drawn with it. The tab and the double space belong to the case.
    for (const std::string& bad : {std::string(), GLOW + "\n#pragma  blend\tSideways"})
        EXPECT_NE(Shader("Bad", bad).GetError(), "");
}

// Paints the same picture twice, above with the material made from the bits and below with the
// code generated for the same bits, and wants equal colours for each source pixel.
TEST_F(Materials, GeneratedShadersDrawAsTheHostsProgramDoes) {
    // An opaque, a half transparent and an empty pixel, as the sets of bits below differ in how
    // they treat alpha.
    const Ref<Image> image =
        MakeImage(3, 1, {Graphics::Argb(0xFFC86432), Graphics::Argb(0x80326496), 0});
    constexpr uint32_t TEXTURE = Bits::NAMEBIT_TEXTURE;
    constexpr int32_t TINT = Graphics::Argb(0x800000FF);
    const std::vector<ShaderArguments::Argument> tint = {
        {"_BlendColor", Graphics::RgbToColor(TINT)},
        {"_BlendAlpha", Graphics::ArgbToColor(TINT).a}};
    for (uint32_t bits :
         {TEXTURE | Bits::NAMEBIT_UNTICOLOR | Bits::NAMEBIT_OPAQUE,
          TEXTURE | Bits::NAMEBIT_BLEND | Bits::NAMEBIT_ALPHATEST | Bits::NAMEBIT_OPATRANS1,
          TEXTURE | Bits::NAMEBIT_SUB | Bits::NAMEBIT_INDEX1 | Bits::NAMEBIT_TRANSPARENT |
              Bits::NAMEBIT_OPATRANS2,
          Bits::NAMEBIT_CLEAR_COLOR}) {
        const auto shader = MakeRef<Shader>(Bits::GetName(bits), ShaderBuilder::GetCode(bits));
        EXPECT_EQ(shader->GetRenderQueue(), Bits::GetRenderQueue(bits));
        Draw(
            [&](Graphics& g) {
                // Grey that is neither black nor white, so that adding to it, taking from it and
                // covering it can all be told apart.
                g.FillRect(0, 0, 30, 20, Graphics::SILVER);
                g.SetMaterial(Cache().GetMaterial(bits, nullptr, TINT, 0));
                g.DrawScaledImage(image, 0, 0, 30, 10, 0, 0, 3, 1);
                g.SetMaterial(Cache().GetMaterial({shader, tint}, nullptr));
                g.DrawScaledImage(image, 0, 10, 30, 10, 0, 0, 3, 1);
                g.SetMaterial(nullptr);
            },
            false);
        // Each source pixel is ten wide, so 5, 15 and 25 are the middles of the three. Row 15 is
        // the generated shader's and row 5 the other's.
        for (int x : {5, 15, 25}) EXPECT_EQ(At(x, 15), At(x, 5)) << shader->GetName() << x;
        // Two shaders that both paint nothing would agree as well, so one of the pixels has to
        // differ from the silver ground.
        EXPECT_TRUE(At(5, 15) != 0xC0C0C0 || At(15, 15) != 0xC0C0C0) << shader->GetName();
    }
}

// Of all of them with ALL_SHADERS in the environment, which takes a quarter of a minute.
TEST_F(Materials, WrittenVariantsCompile) {
    EXPECT_EQ(ShaderBuilder::GetTree().GetVariants(0).size(), 1047u);
    // It is enough that the variable exists; its value isn't read.
    const bool all = std::getenv("ALL_SHADERS");
    // Two choices for the clip times two for the texture give 4 files. The second 0 among the
    // texture's choices repeats a variant and adds none.
    ShaderBuilder::Node few({0, Bits::NAMEBIT_SETCLIP});
    few.Add({0, Bits::NAMEBIT_TEXTURE, 0});
    if (all) ShaderBuilder::OutputShaders();
    else ShaderBuilder::OutputShaders(few, Bits::NAMEBIT_GUI);
    int files = 0;
    for (const auto& entry :
         std::filesystem::recursive_directory_iterator(host::get().files->data())) {
        // The host's folder may hold other files, which mustn't be counted.
        if (entry.path().extension() != ".shader") continue;
        const Bytes code = *host::readFile(entry.path());
        EXPECT_EQ(Shader(entry.path(), {code.begin(), code.end()}).GetError(), "") << entry.path();
        ++files;
    }
    EXPECT_EQ(files, all ? 1047 : 4);
}

// The painter answers false when it has nothing new, which keeps the last picture. A blur that was
// switched on afterwards must still go on for some passes and then stop by itself.
TEST_F(Materials, TheBlurRestsWhenNothingIsNew) {
    bool isNew = true;
    const auto offscreen = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen& own) {
            if (!isNew) return false;
            own.Clear(Graphics::BLACK);
            g.FillRect(0, 0, 32, 32, Graphics::WHITE);
            return true;
        },
        nullptr,
        [] {
            return Offscreen::Layout{64, 64};
        },
        0, 1);
    // Runs one pass and reads blue at column 36, four to the right of the white square's edge. It
    // is 0 while the picture is sharp and grows as the blur spreads.
    auto besideTheEdge = [&] {
        Offscreen::RunPasses();
        Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
        return At(36, 8) & 255;
    };
    EXPECT_EQ(besideTheEdge(), 0);
    offscreen->SetBlur(true);
    // From here on the painter gives nothing, so each change that is seen comes from the blur
    // alone.
    isNew = false;
    int before = 0;
    for (int pass = 1; pass <= 4; ++pass) {
        const int now = besideTheEdge();
        EXPECT_EQ(offscreen->IsBlurRunning(), pass < 3) << pass;
        // The exchange hands back the value of the pass before. Passes 1 and 2 must brighten the
        // pixel, 3 and 4 must leave it as it is.
        EXPECT_EQ(now > std::exchange(before, now), pass < 3) << pass;
    }
    EXPECT_EQ(At(4, 4), 0xFFFFFF);
    EXPECT_EQ(At(60, 60), 0);
    // A picture that is painted anew is blurred within the same pass, so its sharp form doesn't
    // show.
    isNew = true;
    EXPECT_GT(besideTheEdge(), 0);
    offscreen->SetBlur(false);
    EXPECT_EQ(besideTheEdge(), 0);
}

// ---- Texts as pictures

using TextPictures = Stage;

// Draws the same texts once as labels and once as pictures and compares the two screens pixel by
// pixel. Only the second way may create images.
TEST_F(TextPictures, LookLikeLabels) {
    auto paint = [&](bool textures) {
        Draw([&](Graphics& g) {
            g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::WHITE);
            const FontTextureScope scope(g, textures);
            g.Scale(200);
            g.PushFont(Font());  // the choice is the context's
            g.DrawString("村 Ig", 40, 2.3f, Graphics::ANCHOR_CENTER, Graphics::Argb(0x80FF0000));
            // A ratio of 128 makes this text half transparent, so both ways have to honour the
            // render mode and not just the colour.
            g.SetRenderMode(Graphics::OP_REPL, 128);
            g.SetColor(Graphics::LIME);
            g.DrawChars("あ村の人", 2, 20, 1, 2);
            g.SetRenderMode();
            g.SetColor(Graphics::YELLOW);
            // The picture of an outline is filled.
            if (!textures) g.DrawString("城下", 2, 40, Graphics::TEXT_ANCHOR, Graphics::NAVY);
            g.DrawStringBold("城下", 2, 40, Graphics::NAVY);
        });
        // Returned by value, as the next Draw overwrites the screen.
        return screen_;
    };
    const size_t images = Image::All().size();
    const Picture labels = paint(false);
    EXPECT_EQ(Image::All().size(), images);
    const Picture pictures = paint(true);
    EXPECT_EQ(Image::All().size(), images + 4);
    for (int y = 0; y < HEIGHT; ++y)
        for (int x = 0; x < WIDTH; ++x) {
            const host::Pixel a = labels.at(x, y), b = pictures.at(x, y);
            // Edges may differ a little between the two ways, by up to 8 of 255 in a channel.
            // ASSERT stops at the first pixel beyond that.
            ASSERT_LE(std::max({abs(a.r - b.r), abs(a.g - b.g), abs(a.b - b.b)}), 8)
                << x << "," << y;
        }
}

TEST_F(TextPictures, AreKeptWhileInUse) {
    // The two colours differ only in alpha and share one picture, so fading a text doesn't make a
    // new one for each step.
    g_->SetColor(Graphics::Argb(0x40102030));
    const Ref<Image> faint = g_->GetFontTexture("村");
    g_->SetColor(Graphics::Argb(0xFF102030));
    EXPECT_EQ(g_->GetFontTexture("村"), faint);
    EXPECT_EQ(g_->GetFontTextureBold("村")->GetWidth(), faint->GetWidth() + 2);

    FontTextures cache;
    // Asks for a text made of the number, as if in the given frame, which lets the test choose the
    // ages of the entries.
    auto get = [&](int number, int frame) {
        FontTextures::Key key;
        key.size = 8;
        key.text = std::to_string(number);
        return cache.Get(key, frame);
    };
    const Ref<Image> oldest = get(0, 100);
    for (int i = 1; i <= 101; ++i) get(i, 105);
    // By now 102 texts are kept and the oldest has gone unused for 5 frames, yet it stays. One
    // more text a frame later drives it out.
    EXPECT_FALSE(oldest->IsDisposed());
    const Ref<Image> newest = get(102, 106);
    EXPECT_TRUE(oldest->IsDisposed());
    // Last used in frame 106, so it is 40 frames old here and kept; at 147 it is 41 and goes.
    cache.RemoveExpired(146);
    EXPECT_FALSE(newest->IsDisposed());
    cache.RemoveExpired(147);
    EXPECT_TRUE(newest->IsDisposed());
}

TEST_F(TextPictures, ComeFromCheckedPixelBlocks) {
    // Width 1 and height 2 as four bytes each, highest first, then a pixel of four bytes each with
    // alpha in front.
    const Bytes block = {0, 0, 0, 1, 0, 0, 0, 2, 255, 1, 2, 3, 128, 4, 5, 6};
    EXPECT_EQ(TovanPlugin::MakeFontTexture(block)->GetARGBPixels(0, 0, 1, 2),
              (std::vector{Graphics::Argb(0xFF010203), Graphics::Argb(0x80040506)}));
    // No bytes at all mean no picture and aren't an error, while each cut from 1 to 15 bytes is
    // one.
    EXPECT_FALSE(TovanPlugin::MakeFontTexture(Bytes()));
    for (auto end = block.begin() + 1; end != block.end(); ++end)
        EXPECT_THROW(TovanPlugin::MakeFontTexture(Bytes(block.begin(), end)), IOException);
    // The first claims 256 x 256 pixels and brings none. The second claims -1 x -1, whose product
    // 1 fits the one pixel that follows, so checking the product alone would let it pass.
    for (const Bytes& lie :
         {Bytes{0, 1, 0, 0, 0, 1, 0, 0}, Bytes{255, 255, 255, 255, 255, 255, 255, 255, 1, 2, 3, 4}})
        EXPECT_THROW(TovanPlugin::MakeFontTexture(lie), IOException);
    EXPECT_FALSE(TovanPlugin::MakeFontTextureBold("村", Graphics::RED, 12, 1 << 30, 0));
}

}  // namespace
