// What windows are made of: one picture with every piece, and the numbers behind them.
#include <gtest/gtest.h>

#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/my_form_base.h"
#include "game/state/app/form_manager.h"
#include "game/toolkit/balloons.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/frames.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/rows.h"
#include "game/toolkit/sprites.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

using A = AppData;

constexpr int CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;

// The text takes the colour that is current, so it is set before each row and no row depends on
// what the one before left behind.
void DrawRows(A& game, Graphics& g) {
    const int32_t black = game.COLOR_FONT_BLACK, gray = game.COLOR_FONT_GRAY;
    const FormBase* top = FormManager::GetInstance()->GetTopForm().Get();  // only its rows are lit
    g.SetColor(black);
    DrawCommand(g, "建てる", 18, 32, 0, true, 1, true, top, 0);
    g.SetColor(gray);
    DrawCommand(g, "売り切れ", 84, 32, 0, true, 1, false, top, 0);
    g.SetColor(black);
    // Here a width stands before the anchor, while the calls above go from the position straight
    // to the anchor. Numbers and bools convert into each other in C++, so an argument in the wrong
    // place can still compile; check the order when changing a call.
    DrawCommand(g, "幅の行", 18, 49, 60, CENTER, true, false, top, 0);
    g.SetColor(black);
    DrawSelect(g, "選ぶ", 110, 49, CENTER, true, 3, true, top, 4);
    g.SetColor(black);
    DrawSelect(g, "選ぶ", 18, 66, 60, RIGHT, true, false, top, 0);
    g.SetColor(Graphics::WHITE);
    DrawSelect(g, "影つき", 84, 66, 0, false, 1, false, top, 0, 0, true);
    DrawVerticalScroll(g, 140, 30, 3, 52, 3, 9, 4);
    DrawHorizontalScroll(g, 16, 82, 118, 4, 3, 9, 4);
}

void DrawDigits(Graphics& g) {
    constexpr int SHEETS[] = {A::RESCOM_SEB_NUM2,  A::RESCOM_SEB_NUM3,  A::RESCOM_SEB_NUM4,
                              A::RESCOM_SEB_NUM5,  A::RESCOM_SEB_NUM6,  A::RESCOM_SEB_NUM9,
                              A::RESCOM_SEB_NUM10, A::RESCOM_SEB_NUM11, A::RESCOM_SEB_NUM14,
                              A::RESCOM_SEB_NUM19, A::RESCOM_SEB_NUM22, A::RESCOM_SEB_NUM23,
                              A::RESCOM_SEB_NUM24, A::RESCOM_SEB_NUM25, A::RESCOM_SEB_NUM26};
    for (int i = 0; i < static_cast<int>(std::size(SHEETS)); ++i) {
        // Three sheets a row, 66 pixels apart, and rows 14 apart; the fifteen sheets fill five
        // rows, the last at 154.
        DrawNumImage(g, SHEETS[i], 13579, 14 + i % 3 * 66, 98 + i / 3 * 14, 1);
    }
    // A string may hold more than digits. This one shares the last row of the grid, anchored by
    // its right end.
    DrawNumImage(g, A::RESCOM_SEB_NUM11, ";24 8", 224, 154, 0, RIGHT);
}

void DrawGauges(Graphics& g) {
    for (int i = 0; i < 3; ++i) DrawRankingGauge(g, 150, 32 + i * 10, 70, 40 + i, 60, i);
    DrawSoldierGauge(g, 150, 62, 34, 60, 100);
    DrawSoldierGauge(g, 186, 62, -34, 60, 100);
    DrawLifeGauge(g, 150, 75, 34, 5, 0);  // without a maximum: full
    DrawIcon(g, 190, 72, 25);
    DrawIcon(g, 206, 72, 28);
}

void DrawShapes(A& game, Graphics& g) {
    g.SetColor(game.COLOR_RULED_LINE);
    DrawFillArcRect(g, 14, 174, 50, 22, 6, Graphics::WHITE, Graphics::BLACK);
    Draw3DBox(g, 70, 174, 50, 22,
              {Graphics::BLACK, Graphics::SILVER, Graphics::WHITE, Graphics::GRAY});
    // One sprite in three ways: outlined, mirrored and scaled. It is 20 x 16, so 40 x 24 stretches
    // the sides by different factors and exchanged ones would show.
    const Ref<Seb>& smoke = game.resCom_->seb[A::RESCOM_SEB_SAVELOAD];
    DrawOutline(g, 128, 178, *smoke, game.resCom_->img, 0, 1, Graphics::RED);
    DrawSebReverse(g, 180, 178, *smoke, 1, game.resCom_->img);
    DrawSebScale(g, 186, 174, *smoke, 1, 40, 24);
}

void DrawBalloons(Graphics& g) {
    // The ids and the places in X go in pairs, so the two lists must stay equally long.
    constexpr int IDS[] = {A::FUKIDASHI_KANRYOU, A::FUKIDASHI_IEGANAI, A::FUKIDASHI_EFFHEAL_UP,
                           A::FUKIDASHI_EFFSALE_DOWN};
    constexpr int X[] = {30, 90, 150, 206};
    for (int i = 0; i < 4; ++i) DrawFukidashi(g, X[i], 250, IDS[i], 20);
    // Drawn over the other pieces, where a balloon would be seen if -1 gave one.
    DrawFukidashi(g, 120, 140, -1, 20);  // none
    DrawLight(g, 120, 262, 0, 0, 0);
}

TEST(WindowToolkit, EveryPiece) {
    A& game = NewGame();
    // This must be set before Paint, since the scale is part of what is compared.
    Config::ADMOB_ENABLE = false;  // its strip would make the scale an odd one
    const Picture picture = Paint([&](Graphics& g) {
        g.FillRect(0, 0, 240, 280, Graphics::GetColorOfRGB(79, 94, 149));
        // The pieces go from back to front: the window and the box first, then what lies on them.
        // Another order would hide some of them.
        DrawWindow(g, 232, 200, -18, "村人の一覧 1/4");
        DrawBox(g, 10, 26, 230, 90);
        DrawRows(game, g);
        DrawGauges(g);
        DrawDigits(g);
        DrawShapes(game, g);
        DrawWindow(g, 100, 18, 98, "題", 120);
        DrawBalloons(g);
    });
    // A visible change in a drawing helper shows up here, and a wanted one calls for a new stored
    // picture.
    EXPECT_TRUE(looksLike(picture, "tests/game/toolkit/expected/toolkit.png"));
}

TEST(WindowToolkit, OutlinesOfFramesTogetherAndOfPictures) {
    const A& game = NewGame();
    const Seb& scroll = *game.resCom_->seb[A::RESCOM_SEB_SAVELOAD];
    const Sprite part = scroll.GetSprite(0, 0);
    const std::span<const Ref<Image>> images = game.resCom_->img;
    const Picture frame = Paint([&](Graphics& g) {
        // An outline from a sprite must equal one from the bare image. The image knows nothing of
        // the sprite's offset, which is why TransX and TransY are added by hand below. With a
        // border of 0 the result is the plain sprite.
        DrawOutline(g, 20, 20, scroll, images, 0, 2, Graphics::RED);
        DrawOutline(g, 60, 20, scroll, images, 0, 0, Graphics::RED);  // no border
    });
    const Picture others = Paint([&](Graphics& g) {
        DrawOutline(g, 20 + part.TransX, 20 + part.TransY, scroll.GetImage(images, part.TexId),
                    part.U, part.V, part.W, part.H, 2, Graphics::RED);
        scroll.Draw(g, 60, 20, 0, Seb::ALL_LAYERS);
    });
    EXPECT_TRUE(frame == others);

    auto border = [&](std::initializer_list<SebFrame> frames) {  // pixels of it in one row
        const Picture picture = Paint([&](Graphics& g) {
            DrawOutline(g, 20, 20, std::span(frames.begin(), frames.size()), 1, Graphics::RED);
        });
        int count = 0;
        // Row 28 runs through the middle of a sprite 16 high drawn at 20, so a closed border of
        // one pixel crosses it twice.
        for (int x = 0; x < 60; ++x) count += picture.at(x, 28) == host::Pixel{255, 0, 0, 255};
        return count;
    };
    EXPECT_EQ(border({{scroll, images, 0, 0, 0}}), 2);
    // The second frame lies 8 pixels on and overlaps the first. Both get one border round their
    // joint shape; two separate ones would leave red inside and a higher count.
    EXPECT_EQ(border({{scroll, images, 0, 0, 0}, {scroll, images, 0, 8, 0}}), 2)
        << "none between them";
}

TEST(WindowToolkit, FramesAreCutOrStretched) {
    const A& game = NewGame();
    const Seb& wide = *game.resCom_->seb[A::RESCOM_SEB_SAVELOAD];  // 20 x 16
    // Scales are in thousandths, and -1 as a maximum keeps the sprite's own side. A scale above
    // 1000 does not enlarge, but a maximum can: 100 widens the 20. Parts of a pixel round up: half
    // of 41 gives 21, and a thousandth of 16 gives 1. A scale of 0 empties both sides.
    const struct {
        int w1000, h1000, maxWidth, maxHeight;
        A::Box box;
    } cases[] = {
        {1000, 1000, -1, -1, {5, 6, 20, 16}}, {500, 1000, -1, -1, {5, 6, 10, 16}},
        {2000, 1, -1, -1, {5, 6, 20, 1}},     {1000, 1000, 100, -1, {5, 6, 100, 16}},
        {500, 1000, 41, 3, {5, 6, 21, 3}},    {0, 1000, -1, -1, {5, 6, 0, 0}},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(GetSebBox(5, 6, wide, 0, c.w1000, c.h1000, c.maxWidth, c.maxHeight), c.box);
    }
}

TEST(WindowToolkit, BalloonsMove) {
    std::string hop, rise, sink;
    // The results are joined as single digits, one for each of these times, so they have to stay
    // between 0 and 9.
    for (int time : {0, 1, 3, 4, 7, 8, 12, 15, 16, 20}) {
        auto offset = [time](int id) { return std::to_string(GetFukidashiY(5, id, time)); };
        hop += offset(A::FUKIDASHI_KANRYOU);
        rise += offset(A::FUKIDASHI_EFFHEAL_UP);
        sink += offset(A::FUKIDASHI_EFFHEAL_DOWN);
    }
    // The balloon changes between 5 and 4 every four ticks and comes to rest at 16; at 20 it would
    // be up again if it went on.
    EXPECT_EQ(hop, "5554454455");
    // One pixel a tick for three ticks, then it stays; the next one does the same downwards.
    EXPECT_EQ(rise, "5422222222");
    EXPECT_EQ(sink, "5688888888");
    EXPECT_EQ(GetFukidashiY(5, A::FUKIDASHI_END, 4), 5);

    // No balloon may not replace one that is there, though it may follow none.
    EXPECT_FALSE(CheckFukidashiPriority(-1, 3));
    EXPECT_TRUE(CheckFukidashiPriority(5, 3));
    EXPECT_TRUE(CheckFukidashiPriority(-1, -1));
    // The way goes out and back: 10 at half of the 20 ticks, 0 at their end.
    EXPECT_EQ(A::Easing2(0, 10, 20, 10, 0), 10);
    EXPECT_EQ(A::Easing2(0, 10, 20, 20, 0), 0);
}

TEST(WindowToolkit, AnimationsOfWeaponsAndAnimals) {
    NewGame();
    const struct {
        // Motions 0 to 4 have four sprites each, so the sword is 22 + 4 * motion: 38 for 4. From 5
        // on there are two each, 42 for 5 and 50 for 9, and the effect stays at 29. Motion 12
        // changes nothing, and neither does a sprite such as 9 that is no weapon's.
        int motion, sword, swordLeft, effect, other;
    } cases[] = {{0, 22, 23, 25, 9}, {1, 26, 27, 29, 9}, {2, 30, 31, 33, 9}, {4, 38, 39, 41, 9},
                 {5, 42, 43, 29, 9}, {9, 50, 51, 29, 9}, {12, 26, 27, 29, 9}};
    for (const auto& c : cases) {
        Character chara;
        chara.equip_ = Ints{-1, -1, -1, -1};
        chara.motion_ = c.motion;
        EXPECT_EQ((Ints{A::GetEquipSeb(chara, 26), A::GetEquipSeb(chara, 27),
                        A::GetEquipSeb(chara, 29), A::GetEquipSeb(chara, 9)}),
                  (Ints{c.sword, c.swordLeft, c.effect, c.other}))
            << "motion " << c.motion;
    }
}

}  // namespace
}  // namespace vadrin
