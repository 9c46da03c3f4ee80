// Which pixels shapes, pictures and clips reach.
#include "framework/render/graphics_scopes.h"
#include "tests/support/stage.h"

namespace {

using Geometry = Stage;
// At answers plain 0xRRGGBB, so expected values here leave out the alpha that GetColorOfRGB puts
// on top.
constexpr int WHITE = 0xFFFFFF;

// Numbers the pixels of a picture: column in red, row in green.
Ref<Image> MakeMap(int width, int height) {
    // Filled row by row, so pixel (x, y) has index y * width + x. Counting from one keeps the
    // first pixel, red 1 and green 1, apart from the 0 of a target that nothing has reached.
    std::vector<int32_t> pixels;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) pixels.push_back(Graphics::GetColorOfRGB(x + 1, y + 1, 0));
    Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetARGBPixels(0, 0, width, height, pixels);
    return image;
}
// The colour At gives for a pixel that came from column x, row y of MakeMap's picture: Place(2, 3)
// is 0x030400. Each number must fit a byte, which holds for columns and rows up to 254.
constexpr int Place(int x, int y) { return (x + 1) << 16 | (y + 1) << 8; }

// A pixel to look at after a drawing; covered means white, otherwise it has to be as black as the
// empty target.
struct Spot {
    int x, y;
    bool covered;
};

// Draws each case by both ways that Draw offers and looks at single pixels just inside and just
// outside the expected edge, so a shape that is off by one pixel fails.
TEST_F(Geometry, ShapesReachTheirPixels) {
    struct Case {
        const char* name;
        std::function<void(Graphics&)> draw;
        std::vector<Spot> spots;
    };
    // DrawRect counts its far edge in: a size of 10 reaches pixel 10, eleven pixels each way,
    // while DrawRect2 ends at 9. A line includes both end points, and one of thickness 3 on row 10
    // takes rows 8 to 10, not 9 to 11. Negative angles of an arc run clockwise from the right, so
    // 0 to -90 is the lower right quarter.
    const Case cases[] = {
        {"DrawRect",
         [](Graphics& g) { g.DrawRect(0, 0, 10, 10); },
         {{0, 0, true}, {10, 10, true}, {11, 11, false}, {5, 5, false}, {10, 5, true}}},
        {"DrawRect2",
         [](Graphics& g) { g.DrawRect2(0, 0, 10, 10); },
         {{9, 9, true}, {10, 10, false}, {5, 5, false}}},
        {"horizontal line",
         [](Graphics& g) { g.DrawLine(10, 10, 20, 10, 1); },
         {{9, 10, false}, {10, 10, true}, {20, 10, true}, {21, 10, false}, {15, 11, false}}},
        {"thick line",
         [](Graphics& g) { g.DrawLine(0, 10, 10, 10, 3); },
         {{5, 7, false}, {5, 8, true}, {5, 10, true}, {5, 11, false}}},
        {"triangle",
         [](Graphics& g) { g.FillTriangle(0, 0, 20, 0, 0, 20); },
         {{1, 1, true}, {15, 2, true}, {12, 12, false}}},
        {"quarter to the lower right",
         [](Graphics& g) { g.FillArc(0, 0, 40, 40, 0, -90); },
         {{25, 25, true}, {25, 15, false}, {15, 25, false}, {39, 39, false}}},
        {"ring",
         [](Graphics& g) { g.DrawArc(0, 0, 40, 40, 0, 360, 4); },
         {{2, 20, true}, {37, 20, true}, {20, 20, false}, {20, 2, true}, {8, 20, false}}},
        {"round rectangle",
         [](Graphics& g) { g.FillRoundRect(0, 0, 40, 30, 10); },
         {{0, 0, false}, {39, 29, false}, {20, 0, true}, {0, 15, true}, {5, 5, true}}},
        {"scaled and moved",
         [](Graphics& g) {
             // The scale is in percent and applies to the origin too: 5 becomes 10, and the five
             // units of the square become pixels 10 to 19.
             g.Scale(200);
             g.SetOrigin(5, 5);
             g.FillRect(0, 0, 5, 5);
         },
         {{9, 9, false}, {10, 10, true}, {19, 19, true}, {20, 20, false}}},
    };
    for (bool glRender : {true, false}) {
        for (const Case& c : cases) {
            Draw(
                [&](Graphics& g) {
                    // Set anew for every case, as the shapes take the current colour and the
                    // drawings carry none of their own.
                    g.SetColor(Graphics::WHITE);
                    c.draw(g);
                },
                glRender);
            for (const Spot& spot : c.spots)
                EXPECT_EQ(At(spot.x, spot.y), spot.covered ? WHITE : 0)
                    << c.name << " at " << spot.x << ", " << spot.y << " gl " << glRender;
        }
    }
}

// Clips narrow each other and move with the origin, and both end with their scope. Fills and
// pictures are each tested against a clip much smaller than themselves, so only the clip can make
// the edges.
TEST_F(Geometry, ClipsCutUntilTheyArePopped) {
    Ref<Image> image = MakeImage(160, 120, Graphics::WHITE);
    for (bool glRender : {true, false}) {
        Draw(
            [&](Graphics& g) {
                {
                    OriginScope origin(g, 10, 10);
                    // Moved by the origin this is (10, 10) to (30, 30). The inner clip asks for a
                    // right edge at 20 + 30 = 50 and gets the 30 of this one.
                    ClipScope outer(g, 0, 0, 20, 20);
                    ClipScope inner(g, 10, 0, 30, 5);  // cut to (20, 10) - (30, 15)
                    g.FillRect(-50, -50, 200, 200, Graphics::RED);
                }
                // Lies outside both clips above, so it shows only if leaving the block has popped
                // them; at (105, 105) it also proves that the origin is back at 0.
                g.FillRect(100, 100, 10, 10, Graphics::WHITE);
                ClipScope pictures(g, 50, 50, 10, 10);
                g.DrawImage(image, 0, 0);
            },
            glRender);
        EXPECT_EQ(At(20, 10), 0xFF0000);
        EXPECT_EQ(At(29, 14), 0xFF0000);
        // One pixel beyond each side of the first clip, then one to the left and one to the right
        // of the second. Only the first element names its type, from which the list's type is
        // deduced.
        for (auto [x, y] : {std::pair{19, 10}, {30, 10}, {20, 15}, {20, 9}, {49, 50}, {60, 59}})
            EXPECT_EQ(At(x, y), 0) << x << ", " << y;
        EXPECT_EQ(At(105, 105), WHITE);
        EXPECT_EQ(At(50, 50), WHITE);
        EXPECT_EQ(At(59, 59), WHITE);
    }
}

// Between begin and end, fills shape a clip instead of being painted: the first adds a square of
// 40, the second, with the mode at false, takes a square of 20 out of its middle.
TEST_F(Geometry, FiguresClipAndCutOut) {
    Draw([&](Graphics& g) {
        g.SetFigureClipBegin(true);
        g.FillRect(0, 0, 40, 40);
        g.SetFigureClipMode(false);
        g.FillRect(10, 10, 20, 20);
        g.SetFigureClipEnd();
        // Covers the whole target, so what stays black tells the clip's form: (20, 20) lies in the
        // hole and (60, 60) outside the figure.
        g.FillRect(0, 0, 160, 120, Graphics::WHITE);
        // Without it the red square at (100, 100), which the figure doesn't cover, would be cut
        // away.
        g.ClearFigureClip();
        g.FillRect(100, 100, 5, 5, Graphics::RED);
    });
    EXPECT_EQ(At(5, 5), WHITE);
    EXPECT_EQ(At(20, 20), 0);
    EXPECT_EQ(At(60, 60), 0);
    EXPECT_EQ(At(102, 102), 0xFF0000);
}

// A flip mirrors the picture within its own rectangle, so the place on the target stays the same
// for each mode.
TEST_F(Geometry, PicturesFlipInPlace) {
    constexpr int W = 7, H = 5;  // odd sizes have a middle column
    Ref<Image> image = MakeMap(W, H);
    // Modes are walked as numbers and read below as bits, so one that has both the horizontal and
    // the vertical bit must turn the picture by half.
    for (int flip = Graphics::FLIP_NONE; flip <= Graphics::FLIP_ROTATE; ++flip) {
        Draw([&](Graphics& g) {
            FlipScope scope(g, flip);
            g.DrawImage(image, 20, 30);
        });
        for (int y = 0; y < H; ++y)
            for (int x = 0; x < W; ++x) {
                // The source column that a mirrored pixel comes from: with W = 7, x = 0 shows
                // column 6 and x = 3 shows column 3, the middle that stays where it is.
                int sx = flip & Graphics::FLIP_HORIZONTAL ? W - 1 - x : x;
                int sy = flip & Graphics::FLIP_VERTICAL ? H - 1 - y : y;
                EXPECT_EQ(At(20 + x, 30 + y), Place(sx, sy)) << flip << " at " << x << ", " << y;
            }
        EXPECT_EQ(At(19, 30), 0);
        EXPECT_EQ(At(20 + W, 30), 0);
    }
}

// The last four numbers of DrawImage are a source rectangle that may stick out of the picture.
// Only the part inside is read, and it is stretched over the full size asked for.
TEST_F(Geometry, SourcesAreCutAtTheEdgeOfThePicture) {
    Ref<Image> image = MakeMap(10, 10);
    Draw([&](Graphics& g) {
        g.DrawImage(image, 0, 0, 8, 8, 2, 2);
        g.DrawImage(image, 20, 0, 12, 0, 5, 5);  // beyond it: nothing
        // Each source pixel becomes 2 x 2, so (59, 19), the last one of the place, comes from 19 /
        // 2 = 9 in both directions.
        g.DrawScaledImage(image, 40, 0, 20, 20, 0, 0, 10, 10);
        g.DrawImage(image, 80, 0, 5, 0, 10, 10);  // five columns are left, and fill the place
    });
    EXPECT_EQ(At(0, 0), Place(8, 8));
    EXPECT_EQ(At(1, 1), Place(9, 9));
    EXPECT_EQ(At(22, 2), 0);
    EXPECT_EQ(At(59, 19), Place(9, 9));
    EXPECT_EQ(At(80, 5), Place(5, 5));
    // Columns 5 to 9 are spread over ten pixels, so the last pixel shows column 5 + 9 / 2 = 9.
    EXPECT_EQ(At(89, 5), Place(9, 5));
}

TEST_F(Geometry, ImageClipShowsTheMirroredPart) {
    Ref<Image> image = MakeMap(10, 10);
    Draw([&](Graphics& g) {
        // Keeps columns 3 to 6, a start of 3 and a width of 4, and leaves the rows uncut.
        g.PushImageClip(3, Graphics::NO_CLIP, 4, Graphics::NO_CLIP);
        g.DrawImage(image, 0, 0);
        // The clip stays on the columns that are shown, not on those of the source: at x = 3 the
        // mirrored picture shows column 9 - 3 = 6.
        g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
        g.DrawImage(image, 0, 20);
        g.PopImageClip();
        // This mode was set without a scope, so it has to be taken back by hand or the third
        // picture would be mirrored too.
        g.SetFlipMode(Graphics::FLIP_NONE);
        g.DrawImage(image, 0, 40);
    });
    for (int x = 0; x < 10; ++x) {
        bool inside = x >= 3 && x < 7;
        EXPECT_EQ(At(x, 5), inside ? Place(x, 5) : 0) << x;
        EXPECT_EQ(At(x, 25), inside ? Place(9 - x, 5) : 0) << x;
        EXPECT_EQ(At(x, 45), Place(x, 5)) << x;
    }
}

// A pushed matrix scales around the corner at which a primitive is placed. The picture at (20, 20)
// grows to pixels 20 to 39 and doesn't move to 40, as it would if the origin were the fixed point.
TEST_F(Geometry, MatricesActAboutThePlaceOfThePrimitive) {
    Ref<Image> image = MakeImage(10, 10, Graphics::WHITE);
    Draw([&](Graphics& g) {
        MatrixScope twice(g, Matrix::ScaleTemporary(2, 2));
        g.DrawImage(image, 20, 20);
        g.FillRect(60, 20, 10, 10, Graphics::RED);
    });
    EXPECT_EQ(At(20, 20), WHITE);
    EXPECT_EQ(At(39, 39), WHITE);
    EXPECT_EQ(At(19, 19), 0);
    EXPECT_EQ(At(79, 39), 0xFF0000);
    EXPECT_EQ(At(80, 40), 0);
}

// Sectors begin at the right and run counter-clockwise, given as a start and a span in degrees.
TEST_F(Geometry, SectorsAndTilesOfPictures) {
    Ref<Image> image = MakeImage(20, 20, Graphics::WHITE);
    Ref<Image> tile = MakeMap(4, 4);
    Draw([&](Graphics& g) {
        g.DrawImageArc(image, 0, 0, 0, 90);       // upper right quarter
        g.DrawImageArc(image, 30, 0, 0, 360);     // all of it
        g.DrawImageArc(image, 60, 0, 45, 0.05f);  // too thin
        g.DrawImageArc(image, 90, 0, 90, 270);    // all but the upper right quarter
        // Set after the sectors so that only the tiles move down by 50.
        g.SetOrigin(0, 50);
        g.DrawImageRepeat(tile, 99, 99, 0, 0, 10, 10);
    });
    EXPECT_EQ(At(15, 5), WHITE);
    // The outermost corner is painted, so a sector is cut from the picture's square and not from a
    // circle within it.
    EXPECT_EQ(At(19, 0), WHITE);
    EXPECT_EQ(At(5, 5), 0);
    EXPECT_EQ(At(15, 15), 0);
    for (auto [x, y] : {std::pair{31, 1}, {48, 1}, {48, 18}, {31, 18}, {40, 10}})
        EXPECT_EQ(At(x, y), WHITE);
    EXPECT_EQ(At(70, 10), 0);
    EXPECT_EQ(At(105, 5), 0);
    for (auto [x, y] : {std::pair{91, 1}, {91, 18}, {108, 18}}) EXPECT_EQ(At(x, y), WHITE);
    // Tiles count from the corner of the filled area: local (9, 9) is 9 mod 4 = 1 in both
    // directions, and (5, 3) below is column 1, row 3.
    EXPECT_EQ(At(9, 59), Place(1, 1));
    EXPECT_EQ(At(5, 53), Place(1, 3));
}

TEST_F(Geometry, PolygonsCarryColoursAndPictures) {
    Ref<Image> image = MakeMap(10, 10);
    // Four corners as x, y, z, clockwise from the upper left on the screen. The texture has two
    // numbers for each corner, in pixels of the picture, and the index makes two triangles that
    // share the diagonal from 0 to 2.
    const float corners[] = {0, 0, 0, 20, 0, 0, 20, 20, 0, 0, 20, 0};
    const float texture[] = {2, 2, 4, 2, 4, 4, 2, 4};
    const int32_t colors[] = {Graphics::BLACK, Graphics::RED, Graphics::RED, Graphics::BLACK};
    const int32_t index[] = {0, 1, 2, 0, 2, 3};
    Draw([&](Graphics& g) {
        g.DrawPolygons(nullptr, corners, {}, colors, index);
        g.SetOrigin(40, 0);
        g.DrawPolygons(image, corners, texture, {}, index);
        g.SetOrigin(80, 0);
        g.PushImageExpand(6);  // three pixels more on each side
        g.DrawImage(image, 10, 10, 0, 0, 1, 1);
        g.PopImageExpand();
        g.DrawImage(image, 30, 10, 0, 0, 1, 1);
        // Corner 4 doesn't exist, as the four are numbered 0 to 3. The second bad call has six
        // texture numbers, enough for three corners, while the index asks for a fourth.
        const int32_t beyond[] = {0, 1, 4};
        EXPECT_THROW(g.DrawPolygons(nullptr, corners, {}, {}, beyond), IndexOutOfBoundsException);
        EXPECT_THROW(g.DrawPolygons(image, corners, {texture, 6}, {}, index),
                     IndexOutOfBoundsException);
    });
    // Red grows from left to right and is taken at the pixel's centre: 15.5 / 20 * 255 is about
    // 198, and 5.5 / 20 * 255 about 70.
    EXPECT_NEAR(At(15, 10) >> 16, 198, 8);
    EXPECT_NEAR(At(5, 10) >> 16, 70, 8);
    EXPECT_EQ(At(45, 5), Place(2, 2));
    EXPECT_EQ(At(55, 15), Place(3, 3));
    // The single pixel at 80 + 10 = 90 was widened to columns 87 to 93. After the pop the one at
    // 110 is a single pixel again, so 109 stays black.
    EXPECT_EQ(At(87, 13), Place(0, 0));
    EXPECT_EQ(At(86, 13), 0);
    EXPECT_EQ(At(109, 10), 0);
}

// The area is that of the triangle in the picture, not on the screen: 5 * 3 / 2 = 7.5 is cut to 7,
// and two draws make 14. The source area is the whole picture, 8 * 8.
TEST_F(Geometry, PolygonsCountTheirAreas) {
    const Ref<Image> image = MakeImage(8, 8, Graphics::RED);
    const float corners[] = {0, 0, 0, 9, 0, 0, 0, 9, 0}, texture[] = {0, 0, 5, 0, 0, 3};
    const int32_t index[] = {0, 1, 2};
    // These totals belong to the whole program, so what earlier tests left in them has to go
    // first.
    Config::drawImageArea = Config::drawSourceImageArea = 0;
    Draw([&](Graphics& g) {
        Config::COUNT_ENABLE = true;
        for (int i = 0; i < 2; ++i) g.DrawPolygons(image, corners, texture, {}, index);
        Config::COUNT_ENABLE = false;
    });
    EXPECT_EQ(Config::drawImageArea, 14);
    EXPECT_EQ(Config::drawSourceImageArea, 64);  // once a frame
}

TEST_F(Geometry, TheScreenDarkensAroundAFrame) {
    Draw([&](Graphics& g) {
        g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::WHITE);
        // The frame's corner comes to half of what is left of 1024: 40 / 2 = 20 and 60 / 2 = 30.
        g.Screen(1024 - 40, 1024 - 60);  // in the middle of 1024 x 1024, whatever the window
        g.FillRect(0, 0, 10, 10, Graphics::RED);
        // Lies to the left of the frame and has to be cut away. Had it reached (17, 32), blue
        // would be 0 there and not the 127 of darkened white.
        g.FillRect(-5, 0, 5, 10, Graphics::RED);
    });
    EXPECT_NEAR(At(5, 5) & 255, 127, 1);
    EXPECT_EQ(At(20, 30), 0xFF0000);
    EXPECT_NEAR(At(17, 32) & 255, 127, 1);
}

// Walks one context through its stacks without looking at pixels; the order matters, since each
// block starts from the state that the one before it left.
TEST_F(Geometry, StatesNestAndReset) {
    Graphics& g = *g_;
    g.ResetRender();
    // Fractions of a clip's corner are dropped: 10.5 becomes 10.
    g.SetClip(10.5f, 20.5f, 100, 50);
    EXPECT_EQ(g.GetClip(), (std::array{10, 20, 100, 50}));
    // Doesn't meet the clip that is set, so what remains is empty, with a width of 0 and not a
    // negative one.
    g.ClipRect(200, 200, 10, 10);
    EXPECT_EQ(g.GetClip()[2], 0);
    g.PopMatrix();  // nothing there

    g.BeginState();
    g.PushMatrix(Matrix::TranslateTemporary(5, 5));
    g.PushOrigin(7, 7);
    g.PushRenderMode(Graphics::OP_ADD, 128, 128);
    // 128 and 128 would add up to 256, so the target's share is kept as 127.
    EXPECT_EQ(g.GetRenderModeDstRatio(), 127);
    g.PushDepthOffset(3);
    // Takes back the matrix, the origin and the render mode without their own pops. The depth
    // offset isn't part of the state and stays at 3.
    g.EndState();
    EXPECT_FALSE(g.CheckLocalMatrix());
    EXPECT_EQ(g.GetOriginX(), 0);
    EXPECT_EQ(g.GetRenderModeOperator(), Graphics::OP_REPL);
    EXPECT_EQ(g.GetDepthOffset(), 3);

    float x = 4, y = 4;
    // With no matrix pushed there is nothing to apply, which the answer tells, and x and y are
    // left alone.
    EXPECT_FALSE(g.BeginRenderMatrix(x, y));
    g.EndRenderMatrix();
    EXPECT_EQ(x, 4);
    g.PushMatrix(Matrix::ScaleTemporary(2, 2));
    EXPECT_TRUE(g.BeginRenderMatrix(x, y));
    // One to the right of the place (4, 4) lands two to the right of it, at (6, 4). Once the
    // render matrix ends, the same scale acts about the origin again and (1, 0) gives (2, 0).
    EXPECT_EQ(g.GetTransPoint(x + 1, y), (std::array{6.0f, 4.0f}));
    g.EndRenderMatrix();
    EXPECT_EQ(g.GetTransPoint(1, 0), (std::array{2.0f, 0.0f}));

    g.BeginLocalCoordination(3, 3);
    g.ClearLocalMatrix();
    // Neither the 3 of the outer coordination nor the scale of 2 is left in the result: (1, 0) is
    // only moved by 5. Each of the two begins still needs its own end.
    g.BeginLocalCoordination(5, 5);  // begins anew
    EXPECT_EQ(g.GetTransPoint(1, 0), (std::array{6.0f, 5.0f}));
    g.EndLocalCoordination();
    g.EndLocalCoordination();

    g.Scale(150);
    g.SetRenderRect(10, 10, 101, 101);
    // Scaled by 1.5 and cut to whole numbers: 10 gives 15, and 101 gives 151 from 151.5.
    EXPECT_EQ(g.GetRenderRect(), (std::array{15.0f, 15.0f, 151.0f, 151.0f}));
    g.ResetRender();
    EXPECT_EQ(g.GetClip(), (std::array{0, 0, WIDTH, HEIGHT}));
    // 10 less half of 5 is 7.5, which comes out as the whole number 8.
    EXPECT_EQ(Graphics::GetAnchorPositionF(10, 0, 5, 0, Graphics::ANCHOR_CENTER)[0], 8);
}

}  // namespace
