// How colours meet what is on the target, and the names that materials get from it.
#include "framework/core/java/exceptions.h"
#include "framework/render/material.h"
#include "tests/support/stage.h"

namespace {

using Modes = Stage;
using graphics::MaterialBits;
using graphics::MaterialRequest;

// All channels are equal, so the tests can read one of them and know the colour.
int32_t GreyColor(int grey) { return Graphics::GetColorOfRGB(grey, grey, grey); }

// Each case mixes a source over a target, once as a fill and once as a picture, and both must come
// to the same grey.
TEST_F(Modes, SourceAndTargetMixByTheirRatios) {
    struct Case {
        int source, target, op, src, dst, result;
    };
    // Ratios are parts of 255. Operator 1 adds: (200 * 100 + 100 * 155) / 255 is 139, and 200 +
    // 100 stops at 255. Operator 2 takes the source from the target: 200 - 50 = 150. Operator 0
    // with 128 and 0 leaves 200 * 128 / 255 = 100 and nothing of the target.
    const Case cases[] = {
        {200, 100, 1, 100, 155, 139}, {200, 100, 1, 255, 255, 255}, {200, 100, 0, 128, 0, 100},
        {100, 100, 1, 200, 100, 118}, {50, 200, 2, 255, 255, 150},  {200, 100, 1, 128, 128, 150},
        {200, 100, 1, 0, 128, 50},    {200, 100, 0, 255, 0, 200},
    };
    for (bool glRender : {true, false}) {
        for (const Case& c : cases) {
            Ref<Image> image = MakeImage(20, 20, GreyColor(c.source));
            Draw(
                [&](Graphics& g) {
                    // Painted before the mode is set, or the ground would itself be mixed with the
                    // black below it.
                    g.FillRect(0, 0, 100, 100, GreyColor(c.target));
                    g.SetRenderMode(c.op, c.src, c.dst);
                    g.FillRect(0, 0, 20, 20, GreyColor(c.source));
                    g.DrawImage(image, 40, 40);
                },
                glRender);
            EXPECT_NEAR((At(10, 10) & 255), c.result, 1) << c.op << " " << c.src << " " << c.dst;
            EXPECT_NEAR((At(50, 50) & 255), c.result, 1) << c.op << " " << c.src << " " << c.dst;
            // Lies between the two squares and shows that the mode didn't touch the rest of the
            // ground.
            EXPECT_EQ((At(30, 30) & 255), c.target);
        }
    }
}

TEST_F(Modes, BlendModesTintLightAndGrey) {
    Ref<Image> image = MakeImage(10, 10, Graphics::GetColorOfRGB(200, 100, 0));
    struct Case {
        int mode;
        int32_t color;
        int result;
    };
    // An opaque BLEND_COLOR replaces the picture's colour. BLEND_LIGHT multiplies channel by
    // channel, so green light leaves 0, 100, 0 of 200, 100, 0. Greyscale gives 100, the mean of
    // the three, which is 0x64.
    const Case cases[] = {{Graphics::BLEND_NONE, 0, 0xC86400},
                          {Graphics::BLEND_COLOR, Graphics::Argb(0xFF0000FF), 0x0000FF},
                          {Graphics::BLEND_LIGHT, Graphics::Argb(0xFF00FF00), 0x006400},
                          {Graphics::BLEND_GRAYSCALE, 0, 0x646464}};
    for (const Case& c : cases) {
        Draw([&](Graphics& g) {
            g.SetBlendMode(c.mode, c.color);
            g.DrawImage(image, 0, 0);
            // The second picture is the check that a mode ends here and isn't kept with the image.
            g.SetBlendMode(Graphics::BLEND_NONE, 0);
            g.DrawImage(image, 20, 0);
        });
        EXPECT_EQ(At(5, 5), c.result) << c.mode;
        EXPECT_EQ(At(25, 5), 0xC86400);
    }
    Draw([&](Graphics& g) {  // beyond its edges there is nothing to make grey
        g.SetBlendMode(Graphics::BLEND_GRAYSCALE, 0);
        // Only columns 0 to 9 and rows 5 to 9 of this source exist; they are stretched over the
        // place, so (5, 5) is grey. The next source begins at column 10, past the last one, and
        // paints nothing.
        g.DrawImage(image, 0, 0, -5, 5, 20, 20);
        g.DrawImage(image, 40, 0, 10, 0, 5, 5);
    });
    EXPECT_EQ(At(5, 5), 0x646464);
    EXPECT_EQ(At(42, 2), 0);
    // Changes the pixels after a grey copy was made from them. The test allows 25 frames for the
    // new grey, 30 or 0x1E, to show.
    image->Clear(GreyColor(30));
    for (int frame = 0; frame < 25; ++frame)  // the copy that is shown grows old
        Draw([&](Graphics& g) {
            g.SetBlendMode(Graphics::BLEND_GRAYSCALE, 0);
            g.DrawImage(image, 0, 0);
        });
    EXPECT_EQ(At(5, 5), 0x1E1E1E);
    // The values just outside the range at either end are refused.
    EXPECT_THROW(g_->SetBlendMode(4, 0), IllegalArgumentException);
    EXPECT_THROW(g_->SetBlendMode(-1, 0), IllegalArgumentException);
}

TEST_F(Modes, PicturesOfMixedAlphaBlendAndCover) {
    // Left half opaque red, right half half-transparent red.
    std::vector<int32_t> pixels;
    // i % 10 is the column, as the rows are ten wide.
    for (int i = 0; i < 100; ++i)
        pixels.push_back(Graphics::Argb(i % 10 < 5 ? 0xFFFF0000 : 0x80FF0000));
    Ref<Image> mixed = MakeImage(10, 10, pixels);
    // Found from the pixels: opaque ones and translucent ones together give this type.
    EXPECT_EQ(mixed->GetAlphaType(), Image::ALPHATYPE_OPATRANS);
    Draw([&](Graphics& g) {
        g.FillRect(0, 0, 50, 50, Graphics::BLUE);
        g.DrawImage(mixed, 0, 0);
        // Comes after the picture and has to lie on top of it, even where the picture is opaque.
        g.FillRect(2, 2, 2, 2, Graphics::WHITE);
        g.FillRect(0, 0, 50, 50, Graphics::Argb(0x00FFFFFF));  // not seen, and hides nothing
    });
    EXPECT_EQ(At(1, 1), 0xFF0000);
    // Red at 128 of 255 lets 127 of the blue ground through.
    EXPECT_NEAR(At(7, 5) & 255, 127, 1);
    EXPECT_EQ(At(3, 3), 0xFFFFFF);
}

// A material that is set replaces what the context would choose: the blue of its blend colour wins
// over the red picture, the white fill and the adding mode alike.
TEST_F(Modes, OneMaterialForEverything) {
    Ref<Image> image = MakeImage(10, 10, Graphics::RED);
    Draw([&](Graphics& g) {
        g.SetMaterial(graphics::MaterialManager::GetInstance().GetMaterial(
            MaterialBits::NAMEBIT_TEXTURE | MaterialBits::NAMEBIT_BLEND, nullptr, Graphics::BLUE,
            0));
        g.SetRenderMode(Graphics::OP_ADD, 255, 255);
        g.DrawImage(image, 0, 0);
        g.FillRect(20, 0, 10, 10, Graphics::WHITE);
        // Hands the choice back to the context; the last picture is red again.
        g.SetMaterial(nullptr);
        g.SetRenderMode();
        g.DrawImage(image, 40, 0);
    });
    EXPECT_EQ(At(5, 5), 0x0000FF);
    EXPECT_EQ(At(25, 5), 0x0000FF);
    EXPECT_EQ(At(45, 5), 0xFF0000);
}

TEST(MaterialNames, TellTheState) {
    // Starts from an opaque texture and lets each case change a few fields, so a name shows the
    // effect of just those.
    auto texture = [](auto change) {
        MaterialRequest request;
        request.texture = true;
        request.alphaType = Image::ALPHATYPE_OPAQUE;
        change(request);
        return MaterialBits::GetName(MaterialBits::GetNameId(request));
    };
    EXPECT_EQ(texture([](auto&) {}), "Tovan/Unc/Texture-Opaque");
    EXPECT_EQ(texture([](auto& r) { r.op = 1, r.src = 200, r.dst = 255; }),
              "Tovan/Texture-Add1-Trans");
    EXPECT_EQ(texture([](auto& r) { r.op = 2, r.src = 0, r.dst = 200; }),
              "Tovan/Texture-Sub2-Trans");
    // The same alpha type gets a different name by its order, Alpha for 1 and Trans for 2, so the
    // two can be separate materials.
    EXPECT_EQ(texture([](auto& r) { r.alphaType = 3, r.order = 1; }), "Tovan/Unc/Texture-AlphaOT1");
    EXPECT_EQ(texture([](auto& r) { r.alphaType = 3, r.order = 2; }), "Tovan/Unc/Texture-TransOT2");
    EXPECT_EQ(texture([](auto& r) { r.alpha = 0.5f; }), "Tovan/Texture-Trans");
    // An alpha this near to 0 isn't taken as translucent, unlike the 0.5 above.
    EXPECT_EQ(texture([](auto& r) { r.alpha = 0.005f; }), "Tovan/Texture-Alpha");
    // With all three set, only the mask appears in the name.
    EXPECT_EQ(texture([](auto& r) { r.setClip = r.mask = r.useClip = true; }),
              "Tovan/Mask/Texture");
    EXPECT_EQ(MaterialBits::GetName(MaterialBits::GetNameId({})), "Tovan/Shape");
}

TEST(Colors, ConvertAndClamp) {
    // Values outside 0 to 255 are moved to the nearer end: 300 gives FF and -5 gives 00.
    EXPECT_EQ(Graphics::GetColorOfRGB(300, -5, 128), Graphics::Argb(0xFFFF0080));
    // 0.5 * 255 is 127.5 and is cut, not rounded up, to 0x7F.
    EXPECT_EQ(Graphics::ColorToArgb({0.5f, 0.5f, 0.5f, 1}), Graphics::Argb(0xFF7F7F7F));
    // Going to floats and back mustn't lose a step, even for channels as small as 1 of 255.
    for (int32_t color : {Graphics::OLIVE, Graphics::Argb(0x01020304)})
        EXPECT_EQ(Graphics::ColorToArgb(Graphics::ArgbToColor(color)), color);
}

// With room for a single source image, loading one drives out another, here in the middle of a
// frame. The picture being drawn is lost and leaves its place black, but the frame has to come to
// its end.
TEST_F(Modes, APictureMayGoWhileItIsDrawn) {
    auto waiting = MakeRef<Image>(host::encodePng(8, 8, std::vector<host::Pixel>(64)),
                                  Image::Format::Default, Image::Filter::Default);
    Ref<Image> drawn = MakeImage(8, 8, Graphics::RED);
    Draw([&](Graphics& g) {
        g.DrawImage(waiting, 0, 0);
        waiting->Unuse();
        Image::SetSourceImageMaxCount(1);
        g.SetClip(0, 0, 20, 20);
        g.DrawImage(drawn, 16, 16);  // the clip needs the other picture again, and that the room
        // The limit holds for all images, so it is put back before other tests run.
        Image::SetSourceImageMaxCount(0);
        EXPECT_TRUE(drawn->IsDisposed());
        // Lets go of the test's own reference while the frame is still open.
        drawn = nullptr;
    });
    EXPECT_EQ(At(17, 17), 0);
}

}  // namespace
