// The build window: its grid, its tabs, and what choosing hands over.
#include "game/menus/building/build_window.h"

#include "game/screen/game_form.h"
#include "game/surface/game_view.h"
#include "tests/game/menus/village_windows.h"

namespace vadrin {
namespace {

// Tests that need a known grid call Offer first. Cells are numbered along the rows, two to a row,
// so even numbers are the left column and odd ones the right.
class BuildWindowTest : public VillageWindows {
protected:
    static constexpr int REMOVE = BuildWindow::CELL_REMOVE, MOVE = BuildWindow::CELL_MOVE;

    /// The only models to be had, all in the first tab and in this order.
    Ref<BuildWindow> Offer(const std::vector<int>& ids) {
        // All models are hidden first, so that nothing from an earlier Offer in the same test
        // stays in the grid.
        for (ChipModel& model : game.chipModels_) model.state_ = ChipModel::STATE_UNFINDED;
        int place = 0;
        for (int id : ids) {
            ChipModel& model = *game.chipModels_[id];
            model.state_ = ChipModel::STATE_FINDED;
            model.flag_ |= ChipModel::FLAG_BUILD_ENABLE;
            model.category_ = 0;
            // The grid goes by sort_ and not by id: in {104, 103, 102} the model 104 gets 0 and
            // comes first.
            model.sort_ = place++;
        }
        return Show(OpenBuild()).As<BuildWindow>();
    }

    static int Tab() { return GameView::Get(GameView::VALUE_BUILDCATEGORY); }
};

// Removing takes cell 1 and moving cell 3, with models in between. A single model leaves nothing
// for cell 2, so moving slides up to it; with no model the tools start at cell 0.
TEST_F(BuildWindowTest, ToolsHeadTheRightColumn) {
    const struct {
        std::vector<int> models;
        bool moving;
        Vector<int> cells;
    } cases[] = {
        {{104, 103, 102, 101, 100}, false, {104, REMOVE, 103, 102, 101, 100}},
        {{100, 101, 102}, true, {100, REMOVE, 101, MOVE, 102}},
        {{100}, true, {100, REMOVE, MOVE}},
        {{}, true, {REMOVE, MOVE}},
    };
    for (const auto& c : cases) {
        // Nothing switches this off again, so the case without moving has to come first.
        if (c.moving) game.On(AppData::FLAG_REPLACE);
        EXPECT_EQ(Offer(c.models)->GetCells(), c.cells);
        // Up goes round from cell 0 to 4 and Right goes on to 5. Only the five models of the first
        // case fill that cell.
        Press({Key::Up, Key::Right, SELECT, SOFT_LEFT});
        if (c.models.size() < 5) {
            EXPECT_EQ(TopType(), SubForm::TYPE_BUILD) << "an empty cell does nothing";
            Press({BACK});
        }
        game.frmGame_->ChangeState(GameForm::STATE_MAIN);
        while (Top()) Press({BACK});
    }
}

TEST_F(BuildWindowTest, TheCursorGoesRoundInItsColumnAndOnToTheNextTab) {
    const Ref<BuildWindow> window = Offer({100, 101, 102, 103, 104, 105});
    // Six models and the removing tool make seven cells in four rows, three of them in view, so
    // row 3 needs firstRow 1. The tab carries over from case to case: Left from tab 0 goes round
    // to 2, and Right from there to 0.
    const struct {
        int from;
        Key key;
        int to, firstRow, tab;
    } cases[] = {
        {6, Key::Down, 0, 0, 0}, {7, Key::Down, 1, 0, 0},  {0, Key::Up, 6, 1, 0},
        {1, Key::Up, 7, 1, 0},   {7, Key::Right, 0, 0, 1}, {0, Key::Up, 4, 0, 1},
        {4, Key::Left, 1, 0, 0}, {2, Key::Left, 1, 0, 2},  {1, Key::Right, 0, 0, 0},
    };
    for (const auto& c : cases) {
        window->select_ = c.from;
        Press({c.key});
        EXPECT_EQ(std::tuple(window->select_, window->scrollValue_, Tab()),
                  std::tuple(c.to, c.firstRow, c.tab));
    }
}

TEST_F(BuildWindowTest, TabsAndArrowsChooseNothingAndACellTakesTwoTaps) {
    const Ref<BuildWindow> window = Offer({100, 101});
    window->select_ = 2;
    // This tab is open already, so the cursor stays; the next tap changes the tab and sets the
    // cursor to 0.
    Tap(GameView::ID_DLGSEL, GameView::VALUE_BUILDCATEGORY | 0);
    EXPECT_EQ(window->select_, 2);
    Tap(GameView::ID_DLGSEL, GameView::VALUE_BUILDCATEGORY | 1);
    EXPECT_EQ(std::pair(Tab(), window->select_), std::pair(1, 0));
    Tap(GameView::ID_ARROW, GameView::KEYID_LEFT);
    EXPECT_EQ(Tab(), 0);
    // The first tap only moves the cursor to cell 1, the removing tool; the second one chooses it.
    Tap(GameView::ID_SLIST, GameView::VALUE_SELECT | 1);
    EXPECT_EQ(Top(), window);
    Tap(GameView::ID_SLIST, GameView::VALUE_SELECT | 1);
    EXPECT_EQ(game.frmGame_->state_, GameForm::STATE_DESTRUCT);
    EXPECT_EQ(CountForms(), 1);
}

TEST_F(BuildWindowTest, ChoosingTakesNoMoneyAndIsExplainedOnce) {
    game.Off(AppData::FLAG_EXPL_BUILD);
    const int64_t money = Money();
    // The first time an explanation lies over the game form, which makes two forms; the second
    // time the game form is alone.
    for (int forms : {2, 1}) {
        Offer({AppData::CHIP_FARM00});
        Press({SELECT});
        EXPECT_EQ(CountForms(), forms);
        SitThroughStories();
        EXPECT_EQ(game.frmGame_->state_, GameForm::STATE_BUILD);
        EXPECT_EQ(Money(), money);
    }
}

TEST_F(BuildWindowTest, ACellAnswersUpToItsRightEdge) {
    Offer({100, 101, 102, 103, 104, 105});
    const Ptr<TouchComponent> cell =
        GameView::GetInstance()->GetComponent(GameView::ID_SLIST, GameView::VALUE_SELECT | 3);
    ASSERT_TRUE(cell);
    village.Tap({cell->x + 70, cell->y + cell->height / 2});
    Run(1);
    EXPECT_EQ(GameView::Get(GameView::VALUE_SELECT), 3) << "the scroll bar took it";
}

TEST_F(BuildWindowTest, FromTheMenuToAHouseOnTheMap) {
    const ChipModel& house = *game.chipModels_[AppData::CHIP_HOUSE1];
    // A building put up and pulled down again leaves a site that is known to be free. The money is
    // noted after that.
    const MapChip& site = *Build(AppData::CHIP_FARM00).mapchip_;
    game.map_->Destruct(game.map_->GetCell(site.xi_, site.yi_));
    const int64_t money = Money();
    Press({Key::M, SELECT});
    Run(3);
    Press({SELECT});
    village.PointAt(site.xi_, site.yi_);
    Run(2);
    EXPECT_EQ(Money(), money);
    Press({SELECT});
    EXPECT_EQ(site.GetModelId(), house.id_);
    EXPECT_EQ(Money(), money - house.price_);
}

TEST_F(BuildWindowTest, WhatCantBeHadIsRefused) {
    ChipModel& model = *game.chipModels_[AppData::CHIP_FIREWORKS];
    // Without this flag the money, one short of the price, is the reason for the refusal.
    model.flag_ &= ~ChipModel::FLAG_UNIQUE;
    Money() = model.price_ - 1;
    village.blind = false;
    Offer({model.id_});
    const Picture dear = TestScreen().picture();
    EXPECT_TRUE(std::ranges::any_of(dear.pixels, [](host::Pixel p) {
        return p.r == 200 && p.g == 0 && p.b == 0;
    })) << "a red price";
    // The first key brings the message and the second puts it away. The build window must still be
    // there, as the next refusal starts from it.
    auto expectRefusal = [&](const std::string& text) {
        Press({SELECT});
        EXPECT_TRUE(Says(text)) << text;
        Press({SELECT});
        EXPECT_EQ(TopType(), SubForm::TYPE_BUILD);
    };
    expectRefusal("資金が足りません");
    // The money is still short, but a unique model is judged by what is owned: first none at all,
    // then one that already stands on the map.
    model.flag_ |= ChipModel::FLAG_UNIQUE;
    model.haveNum_ = 0;
    expectRefusal("その施設は持っていません");
    Build(model.id_);
    expectRefusal("在庫がありません<br>既存の施設を撤去してください");
    EXPECT_EQ(game.frmGame_->state_, GameForm::STATE_MAIN);
    EXPECT_EQ(Money(), model.price_ - 1);
}

}  // namespace
}  // namespace vadrin
