// What is painted last covers what was painted before, although drawing is sorted by material.
#include "framework/core/log.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/mesh_manager.h"
#include "framework/render/offscreen.h"
#include "tests/support/stage.h"

namespace {

using Order = Stage;

// At() gives plain RGB without alpha, which is why its values can be shifted and compared as they
// are; pixels from GetARGBPixel() are compared with the colours of Graphics instead.
constexpr int RED = 0xFF0000, GREEN = 0x00FF00;

TEST_F(Order, LastPaintedCoversAlthoughItSharesABatch) {
    Ref<Image> image = MakeImage(10, 10, Graphics::LIME);
    for (int dots : {0, 20000}) {  // more than one batch of the screen has depth for
        Draw([&](Graphics& g) {
            g.DrawImage(image, 0, 0);
            g.FillRect(5, 5, 10, 10, Graphics::RED);
            // The dots fill a square of 100 by 100 twice over, first in blue, then in yellow. The
            // pixel at 60, 10 gets blue from i = 1010 and yellow from i = 11010, so yellow must be
            // left there.
            for (int i = 0; i < dots; ++i)
                g.FillRect(static_cast<float>(50 + i % 100), static_cast<float>(i / 100 % 100), 1,
                           1, i < dots / 2 ? Graphics::BLUE : Graphics::YELLOW);
            // This picture shares its image with the first one but has to cover the rectangle
            // painted between them: 7, 7 stays red while 12, 12 turns green.
            g.DrawImage(image, 10, 10);
        });
        EXPECT_EQ(At(2, 2), GREEN);
        EXPECT_EQ(At(7, 7), RED) << dots;
        EXPECT_EQ(At(12, 12), GREEN) << dots;
        EXPECT_EQ(At(60, 10), dots > 0 ? 0xFFFF00 : 0);
    }
}

TEST_F(Order, HoldsInPicturesToo) {
    Ref<Image> image = MakeImage(10, 10, Graphics::LIME),
               target = MakeImage(40, 40, Graphics::BLUE);
    std::unique_ptr<Graphics> g = target->GetGraphics();
    // Painting into a picture is enclosed by BeginMeshes() and EndMeshes(), and the pixels are
    // read only after the latter.
    g->BeginMeshes(-1);
    g->ResetRender();
    // The last i is 14999, an odd number, so red must be on top of the whole pile.
    for (int i = 0; i < 15000; ++i)
        g->FillRect(30, 30, 5, 5, i % 2 ? Graphics::RED : Graphics::BLACK);
    g->DrawImage(image, 0, 0);
    g->FillRect(5, 5, 10, 10, Graphics::RED);
    g->DrawImage(image, 10, 10);
    g->EndMeshes(-1);
    EXPECT_EQ(target->GetARGBPixel(2, 2), Graphics::LIME);
    EXPECT_EQ(target->GetARGBPixel(7, 7), Graphics::RED);
    EXPECT_EQ(target->GetARGBPixel(12, 12), Graphics::LIME);
    EXPECT_EQ(target->GetARGBPixel(32, 32), Graphics::RED);
    EXPECT_EQ(target->GetARGBPixel(20, 2), Graphics::BLUE);
}

TEST_F(Order, LevelsAndTextsLieOverWhatCameBefore) {
    Ref<Image> image = MakeImage(20, 20, Graphics::LIME);
    Draw([&](Graphics& g) {
        g.DrawImage(image, 0, 0);
        g.DrawString("■", 0, 0, Graphics::TEXT_ANCHOR, Graphics::RED);
        // The blue covers the picture but not the text, although it is painted after both. At 19,
        // 1, where the glyph doesn't reach, blue is seen.
        g.FillRect(0, 0, 20, 20, Graphics::BLUE);
        g.BeginGLRender(true);  // a window over all of this
        g.FillRect(0, 10, 20, 20, Graphics::WHITE);
        g.EndGLRender(false);
    });
    int red = 0;
    // Only the upper ten rows are counted, because the white of the later level covers text and
    // rectangle alike from y = 10 on.
    for (int y = 0; y < 20; ++y)
        for (int x = 0; x < 20; ++x) red += At(x, y) == RED && y < 10;
    EXPECT_GT(red, 10);
    EXPECT_EQ(At(5, 15), 0xFFFFFF);
    EXPECT_EQ(At(19, 1), 0x0000FF);
}

TEST_F(Order, ClipsCostADrawOnlyWhereTheyCut) {
    Ref<Image> picture = MakeImage(10, 10, Graphics::LIME);
    Ref<Image> glass = MakeImage(10, 10, Graphics::Argb(0x80FFFFFF));
    Log::IsLoggingDrawCall = true;
    Draw([&](Graphics& g) {
        for (int row = 0; row < 10; ++row) {  // a list whose rows clip themselves
            // Each row's clip holds the first picture whole and leaves out the second, at x = 200,
            // entirely. No picture is cut through, so all ten rows still fit into a single draw
            // call.
            ClipScope clip(g, 0, static_cast<float>(row * 12), 100, 12);
            g.DrawImage(picture, 0, static_cast<float>(row * 12));
            g.DrawImage(picture, 200, static_cast<float>(row * 12));
        }
    });
    EXPECT_EQ(Log::EndLogDrawCall().size(), 1u);
    EXPECT_EQ(At(5, 115), GREEN);

    // Panes of glass are blended as they were painted, whatever their materials.
    Draw([&](Graphics& g) {
        g.DrawImage(glass, 0, 0);
        ClipScope clip(g, 0, 0, 50, 50);
        g.FillRect(0, 0, 10, 10, Graphics::Argb(0x80FF0000));
    });
    // Over black, the white pane gives 128 in each channel; the red pane then makes red 128 + 64 =
    // 192 and blue 64. In the other order red would be 192 as well but blue 128, so it is blue
    // that tells the order.
    EXPECT_NEAR(At(5, 5) >> 16, 192, 2);
    EXPECT_NEAR(At(5, 5) & 255, 64, 2);
}

TEST_F(Order, AClipThatCutsNothingStillPartsWhatIsDrawnBeforeAndAfter) {
    Ref<Image> picture = MakeImage(10, 10, Graphics::LIME);
    Ref<Image> glass = MakeImage(10, 10, Graphics::Argb(0x80FFFFFF));
    Draw([&](Graphics& g) {
        g.DrawImage(glass, 0, 0);
        {
            // The picture lies at 45 to 55, well inside the clip from 40 to 60. Even so, the red
            // pane painted after the clip must not be blended before the white one painted ahead
            // of it.
            ClipScope clip(g, 40, 40, 20, 20);
            g.DrawImage(picture, 45, 45);
        }
        g.FillRect(0, 0, 10, 10, Graphics::Argb(0x80FF0000));
    });
    EXPECT_NEAR(At(5, 5) >> 16, 192, 2);
    EXPECT_NEAR(At(5, 5) & 255, 64, 2);

    Draw([&](Graphics& g) {
        g.FillRect(0, 0, 50, 50, Graphics::RED);
        ClipScope clip(g, 0, 0, 20, 20);
        // A lower depth number lies farther back, yet what is painted inside the clip still covers
        // the red that was painted before the clip began.
        g.SetDepth(-800000);
        g.DrawImage(picture, 0, 0);
    });
    EXPECT_EQ(At(5, 5), GREEN);
}

TEST_F(Order, DepthLayersAndQueuesGoBeforeTheOrderOfPainting) {
    Ref<Image> behind = MakeImage(10, 10, Graphics::LIME);
    Draw([&](Graphics& g) {
        // Layer 1 stays above layer 0 although its rectangle is painted first. Blue shows only
        // from x = 10 on, where red ends.
        g.GetMeshManager()->SetDepthLayer(1);
        g.FillRect(0, 0, 10, 10, Graphics::RED);
        g.GetMeshManager()->SetDepthLayer(0);
        g.FillRect(0, 0, 20, 10, Graphics::BLUE);

        g.SetDepth(10);
        g.FillRect(50, 0, 10, 10, Graphics::RED);
        // Depth 5 lies behind depth 10, so the picture is hidden although it is painted later.
        g.SetDepth(5);
        g.DrawImage(behind, 50, 0);
        g.GetMeshManager()->SetDepthFront();
        g.FillRect(55, 0, 2, 10, Graphics::WHITE);
    });
    EXPECT_EQ(At(5, 5), RED);
    EXPECT_EQ(At(15, 5), 0x0000FF);
    EXPECT_EQ(At(52, 5), RED);
    EXPECT_EQ(At(56, 5), 0xFFFFFF);
}

TEST_F(Order, QueuesDecideAmongPanesOfGlass) {
    Ref<Image> red = MakeImage(10, 10, Graphics::Argb(0x80FF0000));
    Ref<Image> blue = MakeImage(10, 10, Graphics::Argb(0x800000FF));
    for (bool blueLast : {true, false}) {
        Draw([&](Graphics& g) {
            // Red is painted first in both rounds and only the queue numbers change places. The
            // pane in queue 5 is blended last and keeps 128, while the one below it is halved to
            // 64.
            RenderQueueScope queue(g, blueLast ? 0 : 5);
            g.DrawImage(red, 0, 0);
            g.SetRenderQueue(blueLast ? 5 : 0);
            g.DrawImage(blue, 0, 0);
        });
        EXPECT_NEAR(At(5, 5) & 255, blueLast ? 128 : 64, 2);
        EXPECT_NEAR(At(5, 5) >> 16, blueLast ? 64 : 128, 2);
    }
}

TEST_F(Order, TheMeshLogTellsEveryVertex) {
    Ref<Image> image = MakeImage(10, 10, Graphics::LIME);
    image->SetName("green");
    Log::IsLoggingMesh = true;
    Draw([&](Graphics& g) {
        g.FillRect(20, 0, 10, 10, Graphics::RED);
        g.DrawImage(image, 0, 0);
    });
    const auto vertices = Log::EndLogMesh();
    ASSERT_EQ(vertices.size(), 8u);
    EXPECT_EQ(vertices[0].Image, "green");  // the newest batch goes first
    // Each of the two quads has four vertices, so index 4 is the first one of the rectangle, which
    // has no image.
    EXPECT_EQ(vertices[4].Image, "null");
    EXPECT_EQ(vertices[4].X, 20);
    EXPECT_LT(vertices[0].Z, vertices[4].Z);  // nearer
}

TEST_F(Order, DepthsByNumber) {
    MeshManager& meshes = *g_->GetMeshManager();
    auto depthAt = [&](int depth, bool back) {
        meshes.SetDepth(depth, back);
        return meshes.GetCurrentDepth();
    };
    Draw([&](Graphics& g) {
        g.SetDepth(1000);
        g.FillRect(0, 0, 1, 1);
        g.FillRect(0, 0, 1, 1);
        g.SetDepth(0);
        meshes.SetDepthFront();
        // The front starts from 650000 and has come nearer by two steps of 107.52, as many as
        // there are rectangles painted. The depths of 1000 and 0 set before it don't enter.
        EXPECT_FLOAT_EQ(meshes.GetCurrentDepth(), 650000 - 2 * 107.52f);
        // Smaller values are nearer: a depth is taken from 750000, so that 0 gives 750000 and
        // 750000 gives 0.
        EXPECT_EQ(depthAt(0, false), 750000);
        EXPECT_EQ(depthAt(0, true), 1500000);
        EXPECT_EQ(depthAt(750000, false), 0);
    });
    // Where the depth buffer has 16 bits only, depths are scaled.
    const int bits = std::exchange(Graphics::DepthBits, 16);
    Offscreen::SetLowDepthScaling(0.5f);
    // 1001 * 0.5 is 500.5, of which 500 is taken off.
    EXPECT_EQ(depthAt(1001, false), 750000 - 500);
    // The back keeps its place under scaling: -1500000 is halved to -750000, and 750000 + 750000
    // is 1500000 again.
    EXPECT_EQ(meshes.GetDepthBack(), -1500000);
    EXPECT_EQ(depthAt(0, true), 1500000);
    Offscreen::SetLowDepthScaling(1);
    // The bits and the scaling are shared by all tests of the process, so both are put back. The
    // checks above are EXPECT and not ASSERT, which would return before this.
    Graphics::DepthBits = bits;
}

TEST_F(Order, PicturesBeyondTheCullingAreLeftOut) {
    Ref<Image> image = MakeImage(10, 10, Graphics::LIME);
    Draw([&](Graphics& g) {
        g.PushCulling(0, 0, 20, 20);
        g.DrawImage(image, 5, 5);
        // This one begins at x = 40, beyond the culled area that ends at 20. The third picture
        // shows that PopCulling() lifts the limit again.
        g.DrawImage(image, 40, 5);
        g.PopCulling();
        g.DrawImage(image, 80, 5);
    });
    EXPECT_EQ(At(7, 7), GREEN);
    EXPECT_EQ(At(45, 7), 0);
    EXPECT_EQ(At(85, 7), GREEN);
}

}  // namespace
