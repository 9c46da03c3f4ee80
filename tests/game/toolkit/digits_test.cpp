// Amounts of money, meters and tiles.
#include "game/toolkit/digits.h"

#include <gtest/gtest.h>

#include "framework/media/resource_manager.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/sprites.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

// The digit sheet holds 0 to 9 in the frames of the same number, so these two come right after
// them.
constexpr int COMMA = 10, MARK = 11;

TEST(Drawing, MoneyIsShortWhereItIsRound) {
    AppData& game = NewGame();
    struct Piece {
        int frame, x;  // from the first digit; frames from 100 on are signs for zeros
    };
    // Digits stand 8 pixels apart, and a comma at 6 takes no room of its own. Zeros at the end
    // become one sign, whose frame is their number less two: 1200 ends in frame 0, 1000000 in
    // frame 4. In 1000000000 one zero stays a digit and frame 6 stands for the other eight. For 0
    // the mark is left alone.
    const struct {
        int value;
        std::vector<Piece> pieces;
    } cases[] = {
        {0, {}},
        {7, {{7, 0}}},
        {1200, {{1, 0}, {2, 8}, {COMMA, 6}, {100, 16}}},
        {1000, {{1, 0}, {101, 8}}},
        {1234, {{1, 0}, {2, 8}, {COMMA, 6}, {3, 16}, {4, 24}}},
        {1000000, {{1, 0}, {104, 8}}},
        {1000000000, {{1, 0}, {0, 8}, {COMMA, 6}, {106, 16}}},
    };
    for (const auto& c : cases) {
        const Picture expected = Paint([&](Graphics& g) {
            game.resCom_->DrawSeb(g, 20, 30, AppData::RESCOM_SEB_NUM5, MARK);
            for (const Piece& piece : c.pieces) {
                const bool zeros = piece.frame >= 100;
                game.resCom_->DrawSeb(
                    g, 31 + piece.x, 30,
                    zeros ? AppData::RESCOM_SEB_NUM5_OPT : AppData::RESCOM_SEB_NUM5,
                    piece.frame % 100);
            }
        });
        // The result is the x of the first digit, 20 plus 11 for the mark, and it is the same when
        // no digit follows.
        const Picture actual =
            Paint([&](Graphics& g) { EXPECT_EQ(DrawMoney(g, 20, 30, c.value), 31); });
        EXPECT_TRUE(actual == expected) << c.value;
    }
    Paint([&](Graphics& g) {
        const int right = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM;
        // With the right end at 200, the first digit starts 32 pixels before it: two digits of 8
        // and 16 for the sign.
        EXPECT_EQ(DrawMoney(g, 200, 30, 1200, right, AppData::RESCOM_SEB_NUM5, false), 200 - 32);
    });
}

TEST(Drawing, AMeterFillsBarByBar) {
    NewGame();
    for (bool reverse : {false, true}) {
        const Picture meter = Paint(
            [&](Graphics& g) { DrawMeter(g, 10, 10, 30, 100, 5, reverse, Graphics::ANCHOR_LEFT); });
        // Five bars of four pixels for 20 units each, two pixels apart
        for (int bar = 0; bar < 5; ++bar) {
            int filled = 0;
            for (int y = 12; y < 16; ++y) filled += meter.at(12 + bar * 2, y).g == 255;
            // 30 units fill the first bar and half of the second, so 4 and 2 pixels; reversed, the
            // first bar is the rightmost one.
            const int place = reverse ? 4 - bar : bar;
            EXPECT_EQ(filled, place == 0 ? 4 : place == 1 ? 2 : 0) << "bar " << bar;
        }
    }
    // 3 / 5 is 0 in integers, so this call would fail if the meter divided by the units of a bar.
    Paint(
        [&](Graphics& g) { DrawMeter(g, 10, 10, 3, 3, 5, false, 0); });  // less than one unit a bar
}

TEST(Drawing, TilesEndAtTheEdge) {
    AppData& game = NewGame();
    const StandIn set(game.resGadget_, "sprite 0 tile\nlayer\n0 id -2 8x6@0,0 color ffffff\n");
    // A width of 21 takes two whole tiles of 8 and 5 pixels of a third.
    const Picture tiles =
        Paint([&](Graphics& g) { DrawSebRepeat(g, 20, 20, *game.resGadget_->seb[0], 0, 21, -1); });
    int white = 0;
    for (const host::Pixel& pixel : tiles.pixels) white += pixel.r == 255;
    EXPECT_EQ(white, 21 * 6);
}

}  // namespace
}  // namespace vadrin
