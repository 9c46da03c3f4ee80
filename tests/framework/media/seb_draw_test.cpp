// Sprite animations on the screen, pixel by pixel: every pixel of the test's picture has a colour of its own, so
// that gaps, overlaps and stretched pieces show.
#include <gtest/gtest.h>

#include <functional>

#include "framework/core/matrix.h"
#include "framework/media/image.h"
#include "framework/media/render_contents.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "tests/support/screen_host.h"
#include "tools/pack/sprites.h"

namespace tovan::orrin::ui {
namespace {

// Paints animations on a small host screen and reads the pixels back to learn which part of the
// picture landed where. The fixture's picture is three pieces of 8 wide and high, and its colours
// encode their own coordinates. Load turns layer text into an animation bound to the fixture's
// set, Paint draws one complete frame, and SourceOf translates a screen pixel back into an index
// in the picture. The tests work out the expected index on their own, for windows and bars through
// Tiled, and compare.
constexpr int SIDE = 24, PIECE = 8;
constexpr int NOTHING = -1;

class SebDrawTest : public testing::Test {
protected:
    // Red holds the column and green the row, ten steps apart, and full blue marks the picture.
    // The added 5 puts each value in the middle of its step, so small rounding in drawing doesn't
    // change the answer. Pixel (3, 2) is red 35 and green 25, which SourceOf reads as 3 + 2 * 24 =
    // 51; the largest value, 235, still fits in a byte.
    SebDrawTest() {
        set.img = Array<Ref<Image>>{Image::CreateImage(SIDE, SIDE, Image::Format::ARGB32)};
        for (int y = 0; y < SIDE; y++)
            for (int x = 0; x < SIDE; x++)
                set.img[0]->SetARGBPixel(x, y,
                                         Graphics::GetColorOfRGB(x * 10 + 5, y * 10 + 5, 255));
        set.img[0]->Apply();
    }

    // The text handed in starts inside the first layer, so callers write "layer" only between
    // layers. The animation keeps a plain pointer to the fixture's set for its pictures and must
    // not be used after the test.
    Seb Load(const std::string& layers) {
        Seb seb(pack::PackAnimation(
            pack::ReadSprites("sprite 0 a\nlayer\n" + layers, "").animations[0]));
        seb.Resource = &set;
        return seb;
    }

    // Each call is a frame of its own, and the picture is taken only after the render and the
    // group have both ended. The callback has run by the time this returns, so callers may capture
    // their locals by reference.
    Picture Paint(const std::function<void(Graphics& g)>& draw) {
        host.nextFrame();
        Graphics::InitGUIGroup();
        Graphics g;
        g.BeginGLRender(true);
        draw(g);
        g.EndGLRender(true);
        Graphics::EndGUIGroup();
        return host.picture();
    }

    // Which pixel of the test's picture is seen there, as x + y * SIDE.
    static int SourceOf(const host::Pixel& p) {
        // Anything without full blue counts as nothing, which covers both the empty screen and the
        // red rectangle of the depth test.
        return p.b == 255 ? p.r / 10 + p.g / 10 * SIDE : NOTHING;
    }

    ScreenHost host{96, 96};
    ResourceManager set;
};

// Nine pieces of the picture, each 8 x 8. As layers they keep the places of the pattern, from its corner or
// from that of its middle piece; as frames each lies at the corner of its own place.
std::string NinePieces(bool layers, bool hanging) {
    std::string text;
    for (int i = 0; i < 9; i++) {
        // The text names the drawing point inside the piece, so positions are written negated: the
        // first hanging layer lies at -8,-8 and reads "@8,8". Hanging layers have columns at -8, 0
        // and 8; hanging frames move only the first column and row out, and the others stay at 0.
        const int column = i % 3, row = i / 3, shift = hanging ? PIECE : 0;
        const int x = layers ? column * PIECE - shift : column == 0 ? -shift : 0;
        const int y = layers ? row * PIECE - shift : row == 0 ? -shift : 0;
        // Layers all use frame 0 and need a "layer" line between them but none after the ninth.
        // Frames share a single layer and are numbered 0 to 8.
        text += (layers ? "0" : std::to_string(i)) + " id 0 " + std::to_string(column * PIECE) +
                "," + std::to_string(row * PIECE) + " 8x8@" + std::to_string(-x) + "," +
                std::to_string(-y) + (layers && i < 8 ? "\nlayer\n" : "\n");
    }
    return text;
}

// The middle repeats, the ends don't.
int Tiled(int at, int length) {
    if (at < 0 || at >= length) return NOTHING;
    if (at < PIECE) return at;
    // With a length of 31, pixel 22 is still middle and gives 8 + 22 % 8 = 14, while pixel 23
    // begins the end piece and gives 23 - 31 + 24 = 16. The middle begins at 8, so the remainder
    // by 8 is already its phase.
    return at >= length - PIECE ? at - length + SIDE : PIECE + at % PIECE;
}

TEST_F(SebDrawTest, WindowsOfAnySizeHaveNoGaps) {
    for (const bool layers : {false, true})
        for (const bool hanging : {false, true}) {
            Seb seb = Load(NinePieces(layers, hanging));
            // 24 fits the three pieces exactly. The other sizes cut the repeated middle: 31 leaves
            // 15 for it, 50 leaves 34, 57 leaves 41, and 19 leaves only 3, less than one piece.
            for (const auto& size : {std::array{24, 24}, {31, 50}, {57, 19}}) {
                const int width = size[0], height = size[1];
                // Hanging borders lie outside the rectangle that is passed in. Moving it in by 8
                // and shrinking it by 16 makes every variant cover the same pixels from 10 on, so
                // one expectation serves them all.
                const int border = hanging ? PIECE : 0;
                const auto at = static_cast<float>(10 + border);
                const Picture picture = Paint([&](Graphics& g) {
                    if (layers)
                        seb.DrawRectLayer(g, at, at, width - 2 * border, height - 2 * border, 0, 0);
                    else seb.DrawRect(g, at, at, width - 2 * border, height - 2 * border, 0);
                });
                // The whole screen is compared, so drawing outside the window counts as well as
                // gaps inside it. The count keeps a failure to one line instead of thousands.
                int wrong = 0;
                for (int y = 0; y < picture.h; y++)
                    for (int x = 0; x < picture.w; x++) {
                        const int column = Tiled(x - 10, width), row = Tiled(y - 10, height);
                        const bool outside = column == NOTHING || row == NOTHING;
                        wrong +=
                            SourceOf(picture.at(x, y)) != (outside ? NOTHING : column + row * SIDE);
                    }
                EXPECT_EQ(wrong, 0) << (layers ? "layers " : "frames ")
                                    << (hanging ? "hanging " : "inside ") << width << "x" << height;
            }
        }
}

TEST_F(SebDrawTest, BarsInBothDirections) {
    // Three pieces of 8 x 8 beside each other, and the same downwards.
    for (const bool vertical : {false, true})
        for (const bool hanging : {false, true})
            for (const bool layers : {false, true})
                for (const int thickness : {0, -1, 16}) {
                    std::string text;
                    for (int i = 0; i < 3; i++) {
                        // The same placing as in the nine pieces, in one direction: layers lie at
                        // -8, 0, 8 when hanging and at 0, 8, 16 otherwise, while of the frames
                        // only a hanging first one leaves 0.
                        const int at = layers   ? (i - hanging) * PIECE
                                       : i == 0 ? -hanging * PIECE
                                                : 0;
                        const std::string place = std::to_string(i * PIECE),
                                          point = std::to_string(-at);
                        // Across the bar each piece lies 5 away from the drawing point, which
                        // shows whether a method keeps that offset.
                        text += (layers ? "0" : std::to_string(i)) + " id 0 " +
                                (vertical ? "0," + place : place + ",0") + " 8x8@" +
                                (vertical ? "-5," + point : point + ",-5") +
                                (layers && i < 2 ? "\nlayer\n" : "\n");
                    }
                    Seb seb = Load(text);
                    // 37 leaves 21 for the middle, two whole pieces and 5 pixels of a third. When
                    // hanging, the start moves from 10 to 18 along the bar, so that the first
                    // piece begins at 10 again.
                    const int length = 37, given = length - (hanging ? 2 * PIECE : 0);
                    const float x = vertical || !hanging ? 10 : 18,
                                y = vertical && hanging ? 18 : 10;
                    const Picture picture = Paint([&](Graphics& g) {
                        // 0 stands for the methods that take no thickness. Of the others, -1 keeps
                        // the piece's own 8 and 16 stretches it to double.
                        if (thickness == 0) {
                            if (vertical && layers) seb.DrawVerticalLayer(g, x, y, given, 0, 0);
                            else if (vertical) seb.DrawVertical(g, x, y, given, 0);
                            else if (layers) seb.DrawHorizontalLayer(g, x, y, given, 0, 0);
                            else seb.DrawHorizontal(g, x, y, given, 0);
                        } else {
                            if (vertical && layers)
                                seb.DrawVerticalRectLayer(g, x, y, thickness, given, 0, 0);
                            else if (vertical) seb.DrawVerticalRect(g, x, y, thickness, given, 0);
                            else if (layers)
                                seb.DrawHorizontalRectLayer(g, x, y, given, thickness, 0, 0);
                            else seb.DrawHorizontalRect(g, x, y, given, thickness, 0);
                        }
                    });
                    const int across = thickness > 0 ? thickness : PIECE;
                    // The offset of 5 is kept by frames and by vertical layers that don't hang,
                    // which start at 15. Horizontal layers and hanging vertical ones start at 10.
                    const int aside = layers && (hanging || !vertical) ? 10 : 15;
                    int wrong = 0;
                    // Three pixels beyond each edge are read too, so a bar that is too long or too
                    // thick is noticed.
                    for (int i = -3; i < length + 3; i++)
                        for (int j = -3; j < across + 3; j++) {
                            const int along = Tiled(i, length);
                            const int side = j < 0 || j >= across ? NOTHING : j * PIECE / across;
                            // Along the bar the pieces repeat; across it they stretch, so at
                            // thickness 16 pixel 5 shows 5 * 8 / 16 = 2. A vertical bar runs down
                            // the rows of the picture, hence the factor SIDE on the other term.
                            const int expected = along == NOTHING || side == NOTHING ? NOTHING
                                                 : vertical ? side + along * SIDE
                                                            : along + side * SIDE;
                            wrong += SourceOf(vertical ? picture.at(aside + j, 10 + i)
                                                       : picture.at(10 + i, aside + j)) != expected;
                        }
                    EXPECT_EQ(wrong, 0) << vertical << hanging << layers << " " << thickness;
                }
}

TEST_F(SebDrawTest, FillsAnArea) {
    Seb seb = Load("0 id 0 4,4 10x10@0,0");
    using enum Seb::WrapModes;
    // The piece covers columns 4 to 13. Repeat starts over after ten, so pixel 24 shows 4 + 4 = 8.
    // Magnify enlarges, but at size 5 it cuts instead of shrinking. Scale does shrink: at size 4
    // the middle of pixel 3 falls on 3.5 * 2.5 = 8.75, column 12. Ratio takes percent, so 200
    // gives 20 pixels, and Clamp goes on with the last column. A size of -1 means the piece's own.
    const struct {
        Seb::WrapModes wrap;
        float size;
        std::vector<std::array<int, 2>> seen;  // at this pixel of a row, this column of the picture
    } cases[] = {
        {Repeat, 25, {{0, 4}, {9, 13}, {10, 4}, {24, 8}, {25, NOTHING}}},
        {Repeat, -1, {{0, 4}, {9, 13}, {10, NOTHING}}},
        {Magnify, 20, {{0, 4}, {1, 4}, {19, 13}, {20, NOTHING}}},
        {Magnify, 5, {{0, 4}, {4, 8}, {5, NOTHING}}},
        {Scale, 4, {{0, 5}, {3, 12}, {4, NOTHING}}},
        {Ratio, 200, {{1, 4}, {19, 13}, {20, NOTHING}}},
        {Clamp, 40, {{0, 4}, {9, 13}, {10, 13}, {39, 13}, {40, NOTHING}}},
    };
    for (const auto& c : cases) {
        const Picture picture =
            Paint([&](Graphics& g) { seb.DrawRect(g, 3, 3, c.size, c.size, 0, c.wrap, c.wrap); });
        for (const auto& [at, column] : c.seen) {
            // Reading along the diagonal checks both directions at once, since row and column must
            // agree.
            const int expected = column == NOTHING ? NOTHING : column + column * SIDE;
            EXPECT_EQ(SourceOf(picture.at(3 + at, 3 + at)), expected)
                << static_cast<int>(c.wrap) << " " << c.size << " " << at;
        }
    }
    // 50 percent of the width cuts the gauge to 5 pixels and doesn't squeeze it: pixel 4 still
    // shows column 4 + 4 = 8, and the full height ends on row 13.
    const Picture gauge = Paint([&](Graphics& g) { seb.DrawRatio(g, 0, 0, 50, 100, 0); });
    EXPECT_EQ(SourceOf(gauge.at(4, 9)), 8 + 13 * SIDE);
    EXPECT_EQ(SourceOf(gauge.at(5, 9)), NOTHING);
}

TEST_F(SebDrawTest, MirroredTurnedAnchoredAndBlended) {
    Seb seb =
        Load("0 id 0 0,0 6x4@2,4\n1 id 0 0,0 6x4@2,4 flip\n2 id 0 0,0 6x4@2,4 translucent 128");
    // Every probe paints a fresh frame, so no drawing can cover another.
    auto at = [&](int x, int y, const std::function<void(Graphics & g)>& draw) {
        return SourceOf(Paint(draw).at(x, y));
    };
    // Drawn at 50,50 the piece covers 48 to 53 across and 46 to 49 down. These are the picture's
    // pixels at its upper left, at the right end of its top row and at the left of its bottom row.
    const int corner = 0, right = 5, below = 3 * SIDE;
    EXPECT_EQ(at(48, 46, [&](Graphics& g) { seb.Draw(g, 50, 50, 3, -1); }), corner);  // wraps
    // Adding 10000 to a frame mirrors it about the drawing point: the left edge goes from -2 to
    // -(-2 + 6) = -4, so 46 shows the former right column.
    EXPECT_EQ(at(46, 46, [&](Graphics& g) { seb.Draw(g, 50, 50, 10000, 0); }), right);
    EXPECT_EQ(at(48, 46, [&](Graphics& g) { seb.Draw(g, 50, 50, 1, 0); }), below);
    EXPECT_EQ(at(47, 48,
                 [&](Graphics& g) {
                     // The anchor replaces the piece's own drawing point: half of 6x4 is taken off
                     // 50,50, which puts the corner at 47,48.
                     seb.DrawAnchor(g, 50, 50, 0,
                                    Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
                 }),
              corner);
    // A quarter turn clockwise about the drawing point.
    EXPECT_EQ(at(53, 48,
                 [&](Graphics& g) {
                     // The corner pixel reaches from -2,-4 to -1,-3. Turned, it covers 3 to 4
                     // across and -2 to -1 down, which is pixel 53,48.
                     const MatrixScope turn(g, Matrix::RotateTemporary(90, 0, 0));
                     seb.Draw(g, 50, 50, 0, -1);
                 }),
              corner);

    // The empty screen adds no blue, so 255 at a strength of 128 leaves about 128; the tolerance
    // allows for rounding.
    const host::Pixel mixed = Paint([&](Graphics& g) { seb.Draw(g, 50, 50, 2, 0); }).at(48, 46);
    EXPECT_NEAR(mixed.b, 128, 1);
}

// Two pictures, the second at a depth of its own: what is painted later at a depth between them covers the
// first and is hidden by the second.
TEST_F(SebDrawTest, GroupsLieAtTheirOwnDepths) {
    const Ref<Seb> seb = MakeRef<Seb>(
        Load("0 id 0 0,0 8x8@0,0\nlayer\n0 id -9 6x12@0,0\nlayer\n0 id 0 8,0 8x8@-10,0"));
    // RenderSeb and RenderSebAnchor find the animation by its number in the set, the other ways
    // use it directly.
    set.seb = Array<Ref<Seb>>{seb};
    const PointF place{20, 30};
    const int anchor = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP;
    const std::function<void(Graphics & g)> ways[] = {
        [&](Graphics& g) { set.RenderSeb(g, place.X, place.Y, 100, 0, 0); },
        [&](Graphics& g) { set.RenderSebAnchor(g, place.X, place.Y, 100, 0, 0, anchor); },
        [&](Graphics& g) { seb->Render(g, place, 100, 0); },
        [&](Graphics& g) { seb->RenderAnchor(g, place, 100, 0, anchor); },
        [&](Graphics& g) {  // the foot of the mark lies 11 lower on the ground
            // The method is static and would apply to every later drawing, so it is cleared as
            // soon as this one is done.
            Seb::DepthMethod = [](float, float y) { return y; };
            seb->Render(g, place, 100, 0);
            Seb::DepthMethod = nullptr;
        }};
    for (const auto& way : ways) {
        const Picture picture = Paint([&](Graphics& g) {
            way(g);
            // 106 lies between the first group at 100 and the second, which the mark puts more
            // than ten further. The rectangle ends above row 34, so row 35 still shows that the
            // first picture was drawn at all.
            g.SetDepth(106);
            g.FillRect(0, 0, 96, 34, Graphics::RED);
        });
        const auto number = &way - ways;
        EXPECT_EQ(SourceOf(picture.at(21, 31)), NOTHING) << number;
        EXPECT_EQ(SourceOf(picture.at(21, 35)), 1 + 5 * SIDE) << number;
        EXPECT_EQ(SourceOf(picture.at(31, 31)), 9 + 1 * SIDE) << number;
    }
}

TEST_F(SebDrawTest, RunningFramesAdvanceWhileTheyAreDrawn) {
    Seb seb = Load("0-3 id 0 0,0 6x4@2,4");
    seb.SetCurFrame(3);
    seb.Frame();
    EXPECT_EQ(seb.GetCurFrame(), 0);

    Seb::AutoAnimation = true;
    // The step comes before the reset, because it moves on what was drawn since the last reset.
    // The first call finds nothing drawn and stays at 0, the second moves to 1, the third to 2 for
    // the drawing in the second, and the fourth stays. Drawing twice in one frame still counts as
    // one step.
    auto next = [&](bool drawn) {
        Seb::ThisFrameRenderAnimation();
        Seb::ResetThisFrameRender();
        if (drawn) Paint([&](Graphics& g) { seb.Draw(g, 9, 9), seb.Draw(g, 20, 9); });
        return seb.GetCurFrame();
    };
    EXPECT_EQ(next(true), 0);
    EXPECT_EQ(next(true), 1);
    EXPECT_EQ(next(false), 2);
    EXPECT_EQ(next(false), 2);
    Paint([&](Graphics& g) {
        // The temporary is destroyed right after it is drawn, so the next step must not reach for
        // it.
        Load("0 id 0 0,0 6x4@2,4").Draw(g, 9, 9);
    });  // gone before the next frame
    EXPECT_EQ(next(false), 2);
    Seb::AutoAnimation = false;
}

TEST_F(SebDrawTest, ContentsDrawWhateverTheyHold) {
    const Ref<Seb> seb = MakeRef<Seb>(Load("0 id 0 0,0 6x4@2,4"));
    EXPECT_EQ(RenderContents(seb).Rectangle, Rect(-2, -4, 6, 4));
    RectF area;
    auto method = [&](Graphics&, const RectF& given) { area = given; };
    // With an animation, the method is given that animation's rectangle moved to the drawing
    // point, 50 - 2 and 50 - 4. Alone it is given its own rectangle moved in the same way, even at
    // 100, beyond the screen's 96.
    const RenderContents both(seb, 0, method), alone(method, Rect(4, 6, 20, 10));
    const Picture picture = Paint([&](Graphics& g) { both.Draw(g, 50, 50); });
    EXPECT_EQ(SourceOf(picture.at(48, 46)), 0);
    EXPECT_EQ(area, RectF(48, 46, 6, 4));
    Paint([&](Graphics& g) { alone.Draw(g, 100, 50); });
    EXPECT_EQ(area, RectF(104, 56, 20, 10));
}

}  // namespace
}  // namespace tovan::orrin::ui
