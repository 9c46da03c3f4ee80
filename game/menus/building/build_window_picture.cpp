// The build window grows open from its top left corner, like a menu. Name and price of the cell under the cursor stand
// in a bar at the lower edge of the view.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/building/build_window.h"
#include "game/menus/building/models.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/frames.h"
#include "game/toolkit/pen.h"
#include "game/toolkit/plates.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {

using toolkit::Pen;

namespace {

// Tabs follow each other by 53 and cells by 78 and 54, so the fourth place, 3, lies at x 119 and y
// 100.
constexpr int TAB_X = 40, TAB_Y = 26, TAB_STEP = 53;
constexpr int GRID_X = 41, GRID_Y = 46, CELL_WIDTH = 78, CELL_HEIGHT = 54;
// Frames of RESCOM_SEB_BUILD_UI; the lit one follows each
constexpr int PLATE_TAB = 0, PLATE_CELL = 2, PLATE_LAST_ROW = 4;
constexpr int32_t OUTLINE = 0xFF3D3C38, RIM_DARK = 0xFF757642, RIM = 0xFF969D4A,
                  GROUND = 0xFFC9DC68, TAB_TEXT = 0xFFE9E9E9;
// DrawTab() hands these to LT() with their blanks and trims only the result.
constexpr const char* TAB_NAMES[] = {"環境 ", "労働  ", "お店 "};

bool HasNewModel(const AppData& game, int category) {
    // Goes through all models of the game, not just those that SetUp() put into the lists.
    for (const ChipModel& model : game.chipModels_) {
        if (model.new_ && std::max(model.category_, 0) == category) return true;
    }
    return false;
}

}  // namespace

void BuildWindow::Paint(Graphics& g) {
    // Grown() scales by frame_ / 3 in whole numbers: 169 becomes 56, 112 and then 169. Step()
    // stops counting at OPEN, so the frame doesn't grow past its size.
    toolkit::DrawMoulding(g, 37, 23, Grown(169), Grown(189));
    g.DrawRect(37, 23, Grown(168), Grown(188), OUTLINE);
    g.DrawRect(38, 24, Grown(166), Grown(186), RIM_DARK);
    // One pixel smaller than the dark rim, which therefore stays visible along the right and lower
    // edges.
    g.DrawRect(38, 24, Grown(166) - 1, Grown(186) - 1, RIM);
    for (int category = 0; category < BCATEGORY_END; ++category) DrawTab(g, category);
    for (int place = 0; place < COLUMNS * ROWS; ++place) DrawCell(g, place);
    DrawControls(g);
    DrawBar(g);
    // From a cell of the whole list to a place in view: cell 7 with one row scrolled away is place
    // 5. MoveCursor() keeps this between 0 and 5. The finger is drawn last and lies over
    // everything else.
    const int place = select_ - COLUMNS * scrollValue_;
    apdat_->resCom_->DrawSeb(g, GRID_X + CELL_WIDTH * (place % COLUMNS) + 68,
                             GRID_Y + CELL_HEIGHT * (place / COLUMNS) + 32,
                             AppData::RESCOM_SEB_FINGER_L);
}

/// On its piece of the ground, which `stretch` changes so that the pieces close up with the frame.
void BuildWindow::DrawPlate(Graphics& g, int x, int y, int frame, Box stretch) const {
    const ResourceManager& common = *apdat_->resCom_;
    const Seb& plates = *common.seb[AppData::RESCOM_SEB_BUILD_UI];
    // The scale of the picture in thousandths, so the plates grow along with the frame: 333, 666,
    // 1000.
    const int size = Grown(1000);
    const Box area = toolkit::GetSebBox(x, y, plates, frame, size, size);
    // `stretch` is added to x, y, width and height. The ground also reaches one pixel beyond the
    // plate on each side, which closes the seams between neighbours.
    g.FillRect(area[0] + stretch[0] - 1, area[1] + stretch[1] - 1, area[2] + stretch[2] + 2,
               area[3] + stretch[3] + 2, GROUND);
    toolkit::DrawSeb(g, x, y, plates, common.img, frame, size, size);
}

void BuildWindow::DrawTab(Graphics& g, int category) const {
    const int x = TAB_X + TAB_STEP * category;
    const bool shown = category == buildCategory_, last = category == BCATEGORY_END - 1;
    // `shown` adds 1 and so picks the lit frame. The last tab's ground is 5 wider, to meet the
    // frame.
    DrawPlate(g, x, TAB_Y, PLATE_TAB + shown, {0, 0, last ? 5 : 0, 0});
    const std::string name = LT(TAB_NAMES[category]);
    Pen(g, shown ? Graphics::BLACK : TAB_TEXT)
        .Center(StringUtil::Trim(name), x + 26, TAB_Y + 3, TAB_STEP - 8);
    if (HasNewModel(*apdat_, category)) {
        apdat_->resCom_->DrawSeb(g, x + 14, TAB_Y - 6, AppData::RESCOM_SEB_NEW);
    }
}

void BuildWindow::DrawCell(Graphics& g, int place) const {
    // May lie behind the end of the list. Such a cell is still drawn and can be touched, but it
    // holds nothing.
    const int index = place + COLUMNS * scrollValue_;
    const bool left = place % COLUMNS == 0, lastRow = place / COLUMNS == ROWS - 1;
    const int x = GRID_X + CELL_WIDTH * (place % COLUMNS);
    const int y = GRID_Y + CELL_HEIGHT * (place / COLUMNS);
    // A lit cell in the last row takes frame 4 + 1 = 5. The left column moves its edge out by one
    // and is one wider, so its right edge stays; the right column is 7 wider.
    DrawPlate(g, x, y, (lastRow ? PLATE_LAST_ROW : PLATE_CELL) + (index == select_),
              {left ? -1 : 0, 0, left ? 1 : 7, lastRow ? 1 : 0});
    // The area grows with the window and overlaps its neighbours slightly, 79 by 56 on a step of
    // 78 by 54.
    GameView::AddTouch(
        g, GameView::ID_SLIST, x - 1, y, Grown(79), Grown(56), GameView::VALUE_SELECT | index,
        TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(left ? 10 : 0, 0, 0, 0));

    DrawContents(g, index, x, y);
    const Ptr<ChipModel> model = GetModel(index);
    // Drawn outside the clip of DrawContents(), so the sign isn't cut off at the plate's edge.
    if (model && model->new_) apdat_->resCom_->DrawSeb(g, x + 4, y + 6, AppData::RESCOM_SEB_NEW);
}

void BuildWindow::DrawContents(Graphics& g, int index, int x, int y) const {
    // The clip grows too; the pictures don't, and would otherwise stick out of a window that is
    // still opening.
    const ClipScope plate(g, x + 2, y + 2, Grown(73), Grown(51));
    ResourceManager& sprites = *apdat_->resGame_;
    switch (GetCell(index)) {
        case CELL_EMPTY: break;
        case CELL_REMOVE:
            sprites.DrawSeb(g, x + 9, y + 20, AppData::RESGAME_SEB_FRM_DESTRUCT);
            break;
        case CELL_MOVE: sprites.DrawSeb(g, x + 3, y + 30, AppData::RESGAME_SEB_CHANGE); break;
        // The three special cells are handled above and all others hold a model id, so the pointer
        // isn't null.
        default: DrawModel(g, *GetModel(index), x, y);
    }
}

void BuildWindow::DrawModel(Graphics& g, const ChipModel& model, int x, int y) const {
    const int frame = std::max(model.frame_, 0);
    const int columns = model.GetWidthNum(frame), rows = model.GetHeightNum(frame);
    // Moves the anchor to suit the ground plan: 1 by 1 stands at 9 and 20, 2 by 1 at 24 across, 1
    // by 2 at -6. Downwards, 2 by 2 gives 20 - (30 - 60) / 4 = 27, since the division drops the
    // fraction. viewOffset_ comes on top.
    DrawModelWithin(g, model, frame, x + 9 + 15 * (columns - rows),
                    y + 20 - (30 - 15 * (columns + rows)) / 4 + model.viewOffset_,
                    {x + 2, y + 2, 73, 51});
    if (model.Check(ChipModel::FLAG_UNIQUE)) {  // ":" is the digits' sign for "times"
        toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM4, ":", model.haveNum_, "", x + 73, y + 6,
                              2, Graphics::ANCHOR_RIGHT);
    }
}

void BuildWindow::DrawControls(Graphics& g) const {
    for (int category = 0; category < BCATEGORY_END; ++category) {
        // The kind and number in the value are what OnTouchEvent() takes apart again, and it finds
        // the tab by the same id and value to place its effect.
        GameView::AddTouch(g, GameView::ID_DLGSEL, TAB_X + TAB_STEP * category, TAB_Y, 54, 20,
                           GameView::VALUE_BUILDCATEGORY | category,
                           TouchOption::Create()->Margin(0, 0, 30, 0));
    }
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR2, 197, 47, 3, 163, GameView::VALUE_SCROLL,
                       TouchOption::Create({GetRows(), ROWS, GameView::VALUE_SELECT})
                           ->Margin(1, 40, 0, 0));  // the usual one would cover the right column
    const Seb& arrows = *apdat_->resCom_->seb[AppData::RESCOM_SEB_BARW];
    // Goes from 0 to 3, changing every 5 counts: at 13 it is 2, and the arrows stand at 41 and
    // 194.
    const int swing = loopCounter_ % 20 / 5;
    GameView::AddTouch(g, GameView::ID_ARROW, 43 - swing, 35, arrows, 3, GameView::KEYID_LEFT,
                       TouchOption::Create()->Margin(50, 5, 20, 20));
    GameView::AddTouch(g, GameView::ID_ARROW, 192 + swing, 35, arrows, 1, GameView::KEYID_RIGHT,
                       TouchOption::Create()->Margin(5, 50, 20, 20));
}

void BuildWindow::DrawBar(Graphics& g) const {
    // Takes back the window's own origin until the end of the method, so the bar is placed from
    // the corner of the view.
    const OriginScope view(g, -g.GetOriginFX(), -g.GetOriginFY());
    const int side = GameView::GetSideSoftWidth(), width = view_->GetGameWidth() - 2 * side;
    // The inset keeps its share of the width: 8 at 240, 12 at 360.
    const int y = view_->GetGameHeight() - 16, inset = width * 8 / 240;
    toolkit::DrawSebScale(g, side, y - 6, *apdat_->resGame_->seb[AppData::RESGAME_SEB_BTMBAR], 0,
                          width, -1);
    const int cell = GetCell(select_);
    // The bar itself is already drawn and stays, without text.
    if (cell == CELL_EMPTY) return;

    const Pen pen(g, Graphics::WHITE);
    const Ptr<ChipModel> model = GetModel(select_);
    pen.Left(model ? model->name_ : cell == CELL_MOVE ? "配置替え" : "撤去", side + inset, y);
    // Removing shows no price. Moving has no model either, but does cost something, so it goes on.
    if (cell == CELL_REMOVE) return;
    const int price = model ? model->price_ : AppData::BUILDCHANGE_COST;
    const int right = side + width - inset;
    // Comes before the price, which is then written on top of it.
    if (!apdat_->CheckMoney(price)) toolkit::DrawSlip(g, right, y, g.StringWidth(YEN(price)));
    pen.For(price).Right(YEN(price), right, y);
}

}  // namespace vadrin::form
