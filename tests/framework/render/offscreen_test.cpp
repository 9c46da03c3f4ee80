// Off-screens: static and dynamic layers, hidden behind each other by depth.
#include "framework/render/offscreen.h"

#include "framework/render/graphics_scopes.h"
#include "framework/render/mesh_manager.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "tests/support/stage.h"

namespace {

using Offscreens = Stage;

// A power of two, which an off-screen keeps as it is; other sizes are rounded up, as
// SizesAndDensity shows.
constexpr int SIDE = 128;
// Without smoothing, so that whole pictures can be compared pixel by pixel.
Offscreen::Layout Square() { return {SIDE, SIDE, Image::Format::ARGB32, Image::Filter::Point}; }

// A hill of tiles in many rows, each covering most of the one behind it; each row lies nearer.
struct Scene {
    // The colours are dealt by (row + column) % 3, so neighbours differ and a shift by a tile
    // would be seen. The walker's depth is its row's plus 5: in row 5 that is 55, between the
    // tiles at 50 and those at 60.
    std::vector<Ref<Image>> tiles;
    Ref<Image> walker;
    int paintedStatics = 0, walkerX = 40, walkerRow = 5;
    float cameraX = 0;

    void PaintTiles(Graphics& g, float x) {
        // 100 columns of 8 pixels are 800 wide, so the layer still fills the off-screen when the
        // camera moves it to the left.
        for (int row = 0; row < 20; ++row)
            for (int column = 0; column < 100; ++column) {
                g.SetDepth(static_cast<float>(row * 10));
                g.DrawImage(tiles[static_cast<size_t>(row + column) % tiles.size()],
                            x + static_cast<float>(column * 8), static_cast<float>(row * 4));
            }
    }
    void PaintWalker(Graphics& g, float x) {
        g.SetDepth(static_cast<float>(walkerRow * 10 + 5));
        g.DrawImage(walker, x + static_cast<float>(walkerX), static_cast<float>(walkerRow * 4));
    }
};

// Compares two off-screens. One paints its tiles once as a static layer and only moves them, the
// other paints everything in each pass. The pictures must be equal, which also proves that depth
// sorts the walker between tiles painted long before.
TEST_F(Offscreens, SpriteWalksBetweenTilesThatWerePaintedOnce) {
    Scene scene;
    for (int32_t color : {Graphics::GREEN, Graphics::OLIVE, Graphics::TEAL})
        scene.tiles.push_back(MakeImage(8, 8, color));
    scene.walker = MakeImage(8, 8, Graphics::WHITE);

    auto layered = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen& offscreen) {
            offscreen.Clear(0, 0, 0, 255);
            // The painters of this one draw at 0 and leave the camera to the transforms. Static
            // and dynamic layers need the same one, or the walker would slide over the tiles.
            offscreen.SetStaticsTransform(scene.cameraX, 0, 0, 1, 1);
            offscreen.SetDynamicsTransform(scene.cameraX, 0, 0, 1, 1);
            scene.PaintWalker(g, 0);
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            ++scene.paintedStatics;
            scene.PaintTiles(g, 0);
            return true;
        },
        Square, 0, 1);
    auto redrawn = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen& offscreen) {
            offscreen.Clear(0, 0, 0, 255);
            scene.PaintTiles(g, scene.cameraX);
            scene.PaintWalker(g, scene.cameraX);
            return true;
        },
        nullptr, Square, 1, 1);

    // -37 isn't a multiple of the tile's 8 pixels, so a layer moved only by whole tiles would
    // show.
    for (float camera : {0.0f, -37.0f}) {
        scene.cameraX = camera;
        Offscreen::RunPasses();
        Draw([&](Graphics& g) { g.DrawImage(layered->GetImage(), 0, 0); });
        // Copied, since the next Draw overwrites the screen.
        const std::vector<host::Pixel> moved = screen_.pixels;
        // The middle column of the walker. Its rows are 20 to 27, and the next row of tiles begins
        // at 24, so 21 and 23 are seen and 25 is hidden.
        int x = scene.walkerX + static_cast<int>(camera) + 4, y = scene.walkerRow * 4;
        EXPECT_EQ(At(x, y + 1), 0xFFFFFF);  // over its own row and the ones behind
        EXPECT_EQ(At(x, y + 3), 0xFFFFFF);
        EXPECT_NE(At(x, y + 5), 0xFFFFFF);  // under the next one
        Draw([&](Graphics& g) { g.DrawImage(redrawn->GetImage(), 0, 0); });
        EXPECT_EQ(moved, screen_.pixels) << camera;
    }
    // Two passes with different cameras needed only one painting of the tiles.
    EXPECT_EQ(scene.paintedStatics, 1);
}

// A painter that answers false leaves both the pixels and the text tasks of the last pass in
// place.
TEST_F(Offscreens, NothingNewKeepsThePictureAndItsTexts) {
    bool fresh = true;
    auto offscreen = Offscreen::CreateOffscreen(
        [&](Graphics& g, Offscreen& o) {
            if (!fresh) return false;
            g.FillRect(0, 0, SIDE, SIDE, Graphics::RED);
            o.GetImage()->AddTextRenderTask({"x", 10, 20, 17, Graphics::WHITE, Font()});
            return true;
        },
        nullptr, Square, 0, 1);
    EXPECT_TRUE(offscreen->IsEmpty());
    // The transform applies to the position as it was given, not to the last result: 10 + 3 stays
    // 13 in the third pass and doesn't grow to 16.
    for (bool paint : {true, false, false}) {
        fresh = paint;
        offscreen->SetDynamicsTransform(3, 4, 0, 1, 1);
        Offscreen::RunPasses();
        Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
        EXPECT_EQ(At(50, 50), 0xFF0000);
        // ASSERT, because the lines below read the first element.
        ASSERT_EQ(offscreen->GetImage()->GetTasks().texts.size(), 1u);
        EXPECT_EQ(offscreen->GetImage()->GetTasks().texts[0].X, 13);
        EXPECT_EQ(offscreen->GetImage()->GetTasks().texts[0].Y, 24);
    }
    EXPECT_FALSE(offscreen->IsEmpty());
}

struct Surface : SurfaceBase {
    void OnTouchEvent(TouchEvent&) override {}
    void Draw(Graphics&) override {}
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}
};

// An area is painted once but reported in each frame in which the picture is drawn, at the place
// of the drawing. The surface's ratio of 200 doubles it: x is 30 + 5 * 2 = 40 and y is 40 + 6 * 2
// = 52.
TEST_F(Offscreens, TouchAreasLieWhereThePictureIsShown) {
    Surface surface;
    surface.SetTouchRegistEnable(true);
    surface.SetScaleRatio(200);
    auto offscreen = Offscreen::CreateOffscreen(
        [&](Graphics&, Offscreen& o) {
            TouchComponent area;
            area.id = 7, area.value = 3;
            area.x = 5, area.y = 6, area.width = 10, area.height = 12;
            o.GetImage()->AddTouchTask({surface, area});
            return true;
        },
        nullptr, Square, 0, 1);
    Offscreen::RunPasses();
    for (int frame = 0; frame < 2; ++frame) {
        // Empties the surface so that the second frame has to bring the area again by itself.
        surface.ClearTouchComponent();
        Draw([&](Graphics& g) {
            g.DrawImage(offscreen->GetImage(), 30, 40);
            g.DrawImage(offscreen->GetImage(), 0, 0);  // it has its place already
        });
        ASSERT_EQ(surface.GetComponentLength(), 1);
        const TouchComponent& area = *surface.GetComponent(0);
        EXPECT_EQ((std::array{area.id, area.value}), (std::array{7, 3}));
        EXPECT_EQ((std::array{area.x, area.y, area.width, area.height}),
                  (std::array{40, 52, 20, 24}));
    }
}

// Fills before, within and after a clip have to keep their order: the red square covers the blue,
// and the white one, painted after the pop, covers the red. The clip's last pixel is 10 + 20 - 1 =
// 29.
TEST_F(Offscreens, ClipInTheMiddleOfAPaint) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen&) {
            g.FillRect(0, 0, SIDE, SIDE, Graphics::BLUE);
            g.PushClipEnable(true);
            g.PushClip(10, 10, 20, 20);
            g.FillRect(0, 0, SIDE, SIDE, Graphics::RED);
            g.PopClip();
            g.PopClipEnable();
            g.FillRect(15, 15, 5, 5, Graphics::WHITE);
            return true;
        },
        nullptr, Square, 0, 1);
    Offscreen::RunPasses();
    Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
    EXPECT_EQ(At(5, 5), 0x0000FF);
    EXPECT_EQ(At(10, 10), 0xFF0000);
    EXPECT_EQ(At(29, 29), 0xFF0000);
    EXPECT_EQ(At(30, 30), 0x0000FF);
    EXPECT_EQ(At(17, 17), 0xFFFFFF);
}

// What is painted between begin and end can be taken out of a static layer later, without painting
// the layer again, and its neighbours stay.
TEST_F(Offscreens, RecordedPartsLeaveAStaticLayer) {
    std::shared_ptr<MeshRecord> record;
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics&, Offscreen& o) {
            o.Clear(0, 0, 0, 255);
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            g.FillRect(0, 0, 10, 10, Graphics::RED);
            g.BeginMeshRecord();
            g.FillRect(20, 0, 10, 10, Graphics::RED);
            record = g.EndMeshRecord();
            g.FillRect(40, 0, 10, 10, Graphics::RED);
            return true;
        },
        Square, 0, 1);
    MeshRecord again;
    for (bool there : {true, false}) {
        Offscreen::RunPasses();
        Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
        EXPECT_EQ(At(5, 5), 0xFF0000);
        EXPECT_EQ(At(25, 5), there ? 0xFF0000 : 0);
        EXPECT_EQ(At(45, 5), 0xFF0000);
        // Takes the parts over while they still exist. Once the first record has deleted them,
        // this one finds nothing left to delete.
        if (there) again.Combine(*record);
        // True only the first time; a second call has nothing to remove.
        EXPECT_EQ(record->Delete(), there);
    }
    EXPECT_FALSE(again.Delete());  // nor does it take out what lies there now
    // Paints the layer again, which also puts a new record into the variable. After Dispose the
    // new one has nothing to delete either.
    offscreen->RenderStatics();
    offscreen->Dispose();
    EXPECT_FALSE(record->Delete());
}

TEST_F(Offscreens, EachStaticLayerMovesByItself) {
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics&, Offscreen& o) {
            o.Clear(0, 0, 0, 255);
            return true;
        },
        nullptr, Square, 0, 1);
    // Both layers paint the same square at the same place, so only the transforms below can part
    // them.
    for (int id : {0, 1})
        offscreen->RenderMultiStatics(id, [](Graphics& g, Offscreen&, int layer) {
            g.FillRect(0, 0, 10, 10, layer == 0 ? Graphics::RED : Graphics::LIME);
            return true;
        });
    // Moves layer 0 down by 50, while layer 1 gets a transform of its own to the right by 30. Each
    // must ignore the other's, so nothing is left at (5, 5).
    offscreen->SetStaticsTransform(0, 50, 0, 1, 1);
    offscreen->SetMultiStaticsTransform(1, 30, 0, 0, 1, 1);
    Offscreen::RunPasses();
    Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
    EXPECT_EQ(At(5, 55), 0xFF0000);
    EXPECT_EQ(At(5, 5), 0);
    EXPECT_EQ(At(35, 5), 0x00FF00);
}

TEST_F(Offscreens, SizesAndDensity) {
    struct Case {
        int width, height, density, pictureWidth, pictureHeight, used;
    };
    // Size times density is rounded up to a power of two of at least 32: 100 * 2 = 200 gives 256.
    // A density of 0 counts as 1. 3000 * 2 would need 8192, so the density falls to 1 and the
    // width becomes 4096.
    for (const Case& c : {Case{100, 50, 2, 256, 128, 2},
                          {10, 10, 1, 32, 32, 1},
                          {64, 64, 0, 64, 64, 1},
                          {3000, 10, 2, 4096, 32, 1}}) {  // a density of 2 would be too wide
        auto offscreen = Offscreen::CreateOffscreen(
            [&](Graphics& g, Offscreen&) {
                g.FillRect(0, 0, 10, 10, Graphics::RED);
                OriginScope origin(g, 10, 0);
                g.DrawString("x", 20, 0);
                return true;
            },
            nullptr,
            [&] {
                return Offscreen::Layout{c.width, c.height};
            },
            0, c.density);
        EXPECT_EQ(offscreen->GetWidth(), c.pictureWidth);
        EXPECT_EQ(offscreen->GetHeight(), c.pictureHeight);
        Offscreen::RunPasses();
        // Tasks are kept in the picture's own pixels: the origin 10 and the 20 make 30, times the
        // density in use.
        EXPECT_EQ(offscreen->GetImage()->GetTasks().texts.at(0).X, 30 * c.used);
        Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
        // Shown on the screen the square is 10 wide for each density; a finer picture isn't a
        // larger one.
        EXPECT_EQ(At(9, 9), 0xFF0000) << c.density;
        EXPECT_EQ(At(10, 10), 0) << c.density;
    }
}

// The wider layout forces the density from 2 to 1 while the picture keeps its size: 2000 * 2 and
// 4000 * 1 both round up to 4096. The static layer was painted for the old density and must still
// come out right.
TEST_F(Offscreens, DensityFollowsTheLayout) {
    int width = 2000;
    auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen& o) {
            o.Clear(0, 0, 0, 255);
            g.FillRect(20, 0, 10, 10, Graphics::RED);
            return true;
        },
        [](Graphics& g, Offscreen&) {
            g.FillRect(0, 0, 10, 10, Graphics::RED);
            return true;
        },
        [&] {
            return Offscreen::Layout{width, 10};
        },
        0, 2);
    for (int used : {2, 1}) {  // in a picture of the same size
        Offscreen::RunPasses();
        EXPECT_EQ(offscreen->GetUseDensity(), used);
        EXPECT_EQ(offscreen->GetWidth(), 4096);
        Draw([&](Graphics& g) { g.DrawImage(offscreen->GetImage(), 0, 0); });
        // Red for 0 to 9, the static square, and for 20 to 29, the dynamic one; x / 10 % 2 is 0
        // for both.
        for (int x = 0; x < 40; ++x)
            EXPECT_EQ(At(x, 9), x / 10 % 2 ? 0 : 0xFF0000) << used << " at " << x;
        // Takes effect in the next round, when the pass asks for the layout again.
        width = 4000;
    }
}

// A painter may dispose the very off-screen it paints and go on drawing. Both entries that lead to
// the static painter are tried, and neither may bring the image back.
TEST_F(Offscreens, MayEndWhileItIsPainted) {
    for (void (Offscreen::*paint)() : {&Offscreen::Render, &Offscreen::RenderStatics}) {
        auto offscreen = Offscreen::CreateOffscreen(
            nullptr,
            [](Graphics& g, Offscreen& painted) {
                painted.Dispose();
                g.FillRect(0, 0, 5, 5, Graphics::RED);
                return true;
            },
            Square, 0, 1);
        (offscreen.get()->*paint)();
        EXPECT_FALSE(offscreen->GetImage());
    }
}

// Shows the two ways to paint into a plain picture. Offscreen::Render starts from an empty one, so
// the blue is gone, while the picture's own Graphics paints over what is there.
TEST_F(Offscreens, PaintOnceIntoAPicture) {
    Ref<Image> image = MakeImage(20, 20, Graphics::BLUE);
    Offscreen::Render(*image, [](Graphics& g, Offscreen&) {
        g.FillRect(0, 0, 5, 5, Graphics::RED);
        return true;
    });
    EXPECT_EQ(image->GetARGBPixel(2, 2), Graphics::RED);
    EXPECT_EQ(image->GetARGBPixel(10, 10), 0);

    Ref<Image> kept = MakeImage(20, 20, Graphics::BLUE);
    std::unique_ptr<Graphics> g = kept->GetGraphics();
    g->BeginMeshes(-1);
    g->ResetRender();
    g->FillRect(0, 0, 5, 5, Graphics::RED);
    // Closes what BeginMeshes opened; the pixels are read only after this.
    g->EndMeshes(-1);
    EXPECT_EQ(kept->GetARGBPixel(2, 2), Graphics::RED);
    EXPECT_EQ(kept->GetARGBPixel(10, 10), Graphics::BLUE);
}

// Drawing one picture loads it, and with a limit of 1 that could drive out the picture being
// painted. The target has to keep its pixels through this in both ways of painting.
TEST_F(Offscreens, PaintIntoAPictureThatMadeRoomMeanwhile) {
    auto lazy = [] {
        return MakeRef<Image>(host::encodePng(8, 8, std::vector<host::Pixel>(64)),
                              Image::Format::Default, Image::Filter::Default);
    };
    Ref<Image> target = lazy(), kept = lazy(), drawn = lazy();
    auto paint = [&](Graphics& g) {
        g.FillRect(0, 0, 8, 8, Graphics::RED);
        // Covers columns 4 and up, so the pixel checked at (2, 2) belongs to the red fill alone.
        g.DrawImage(drawn, 4, 0);
    };
    Image::SetSourceImageMaxCount(1);
    // The comma gives the painter the true it has to answer, as paint itself returns nothing.
    Offscreen::Render(*target, [&](Graphics& g, Offscreen&) { return paint(g), true; });
    EXPECT_EQ(target->GetARGBPixel(2, 2), Graphics::RED);

    kept->Use();
    std::unique_ptr<Graphics> g = kept->GetGraphics();
    g->BeginMeshes(-1);
    paint(*g);
    g->EndMeshes(-1);
    EXPECT_EQ(kept->GetARGBPixel(2, 2), Graphics::RED);
    Image::SetSourceImageMaxCount(0);
}

// 5000 would round up to 8192, beyond what SizesAndDensity finds allowed, so the pass keeps the
// image made at first. The painter's exception doesn't leave RunPasses but goes to the log with
// its type and text.
TEST_F(Offscreens, OneThatIsTooLargeKeepsItsPictureAndAFailedPaintIsTold) {
    // The return type is written out because a body that only throws would be taken as returning
    // void.
    auto wide = Offscreen::CreateOffscreen(
        [](Graphics&, Offscreen&) -> bool { throw IOException("no ink"); }, nullptr,
        [] {
            return Offscreen::Layout{5000, 32, Image::Format::ARGB32, Image::Filter::Point};
        },
        0, 1);
    const Ref<Image> first = wide->GetImage();
    Offscreen::RunPasses();
    EXPECT_EQ(wide->GetImage(), first);
    EXPECT_NE(Host().log().find("IOException: no ink"), std::string::npos);
}

}  // namespace
