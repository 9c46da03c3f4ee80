/*
 * Fills and steers the menu of things to build. Setting up sorts the models on offer into one list
 * for each tab, with the tools as negative numbers among the model ids, and select_ then walks the
 * cells of the tab shown. Keys and touches change the tab by the same method, so cursor and scroll
 * are reset alike. A choice puts the village form into the fitting mode first and then makes it
 * the current form; a refusal pushes a message and leaves the menu open.
 */
#include "game/menus/building/build_window.h"

#include <algorithm>

#include "game/menus/building/models.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/surface/touch_effect.h"

namespace vadrin::form {

Ref<SubForm> OpenBuild() { return Open(MakeRef<BuildWindow>()); }

void BuildWindow::SetUp() {
    // Starting from empty lists keeps a second run from doubling the cells.
    buildList_ = {};
    const auto offered = [](const ChipModel& model) {
        return model.state_ == ChipModel::STATE_FINDED && model.Check(ChipModel::FLAG_BUILD_ENABLE);
    };
    for (const Ptr<ChipModel> model : ListModels(offered)) {
        // A model with a negative category goes to the first tab. HasNewModel() applies the same
        // rule, and the two must agree for the \"new\" sign to stand on the right tab.
        buildList_.at(std::max(model->category_, 0)).Add(model->id_);
    }
    // The tools head the right column, as far as there are models to stand beside them.
    Vector<int>& first = buildList_[BCATEGORY_ENVIRONMENT];
    // Odd positions are the right column. Models a, b, c become a, remove, b, c and then a,
    // remove, b, move, c, so the second position, 3, already counts the first tool. Without models
    // the limits give remove, move.
    first.InsertElementAt(CELL_REMOVE, std::min(1, first.Size()));
    if (apdat_->Check(AppData::FLAG_REPLACE)) {
        first.InsertElementAt(CELL_MOVE, std::min(3, first.Size()));
    }
    buildCategory_ = BCATEGORY_ENVIRONMENT;
    apdat_->ExecEventOnce(AppData::EVENT_EXPL_BUILD);
}

int BuildWindow::GetCell(int index) const {
    // The grid always has room for six cells, so an index behind the end of a short list is normal
    // and reads as empty.
    return index < GetCells().Size() ? GetCells().ElementAt(index) : CELL_EMPTY;
}

Ptr<ChipModel> BuildWindow::GetModel(int index) const {
    const int cell = GetCell(index);
    return cell < 0 ? nullptr : apdat_->chipModels_[cell];
}

SubForm::SoftLabels BuildWindow::Labels() const {
    SoftLabels labels = SubForm::Labels();
    const Ptr<ChipModel> model = GetModel(select_);
    if (model && model->Check(ChipModel::FLAG_SELECT)) labels.left = AppData::SOFT_SYOUSAI;
    return labels;
}

// ---- Keys

void BuildWindow::Step() {
    formMan_->DrawAllForms();
    // While the window grows only the back key works, as it is read below, outside this branch.
    if (frame_ < OPEN) {
        ++frame_;
    } else {
        MoveCursor();
        // Choosing may make another form the current one, so the rest of the step is left out.
        if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose();
        if (apdat_->IsPushSoftLabel(AppData::SOFT_SYOUSAI) && GetModel(select_)) {
            OpenFacility(*GetModel(select_));
            return;
        }
    }
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
}

/// Up and down go round in a column. Beyond the sides lie the neighbouring tabs.
void BuildWindow::MoveCursor() {
    // At least the six visible cells, and always full rows: 7 entries make 4 rows and 8 cells. Up
    // from cell 1 then gives (1 + 8 - 2) % 8 = 7, which is in the same column.
    const int cells = COLUMNS * std::max(GetRows(), ROWS);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + cells - COLUMNS) % cells;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + COLUMNS) % cells;
    const bool rightColumn = select_ % COLUMNS == 1;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        // Going left out of a tab arrives in the right column of the one before, cell 1; going
        // right arrives in cell 0. The casts to void give both branches the type of ShowTab().
        rightColumn ? void(--select_) : ShowTab(buildCategory_ - 1, 1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        rightColumn ? ShowTab(buildCategory_ + 1, 0) : void(++select_);
    }
    const int row = select_ / COLUMNS;
    // Moves the first visible row just far enough to keep the cursor among the three shown: for
    // row 3 the range is 1 to 3, so a scroll of 0 becomes 1.
    scrollValue_ = std::clamp(scrollValue_, row - ROWS + 1, row);
}

void BuildWindow::ShowTab(int category, int cell) {
    // Wraps at both ends: -1 becomes 2, and 3 becomes 0.
    buildCategory_ = (category + BCATEGORY_END) % BCATEGORY_END;
    select_ = cell;
    scrollValue_ = 0;
    scrollMaximum_ = GetRows() - 1;
}

void BuildWindow::Choose() {
    const int cell = GetCell(select_);
    if (cell == CELL_EMPTY) return;
    // A cell of 0 or more has a model, so the pointer isn't null here. With empty cells gone as
    // well, only the two tools are left below.
    if (cell >= 0) return Build(*GetModel(select_));
    GameForm& village = *apdat_->frmGame_;
    cell == CELL_REMOVE ? village.DestructMode() : village.ReplaceMode(nullptr);
    formMan_->ChangeCurrentForm(apdat_->frmGame_);
}

void BuildWindow::Build(const ChipModel& model) {
    // A unique model is built from stock. When none is left, the message depends on whether one
    // stands in the village that could be removed.
    if (model.Check(ChipModel::FLAG_UNIQUE) && model.haveNum_ < 1) {
        Push(CountBuilt(model) > 0 ? "在庫がありません<br>既存の施設を撤去してください"
                                   : "その施設は持っていません");
    } else if (!apdat_->CheckMoney(model.price_)) {
        Push("資金が足りません");
    } else {
        apdat_->frmGame_->BuildMode(model.id_);
        formMan_->ChangeCurrentForm(apdat_->frmGame_);
        // Has to follow BuildMode(), because it reads the village's state_ to tell roads from
        // buildings.
        Explain(model);
    }
}

/// How buildings are placed, and how roads are laid: each is told once in a game.
void BuildWindow::Explain(const ChipModel& model) {
    const bool road = apdat_->frmGame_->state_ == GameForm::STATE_BUILD_ROAD;
    const int told = road ? AppData::FLAG_EXPL_BUILD_ROAD : AppData::FLAG_EXPL_BUILD;
    if (apdat_->Check(told)) return;
    apdat_->On(told);
    const std::string text =
        road ? LT("これから<0>を敷きます!!<br>"
                  "敷き始めたい場所をタッチで決めると、そのままドラッグで<0>を伸ばせます。",
                  model.name_)
             : "画面をスクロールしながら建てる場所を選びます。建物をタッチしながら動かせば細かい調"
               "整もできます。";
    formMan_->Push(MakeTalkForm(AppData::CHARA_GUIDE, text, ""));
}

// ---- Touches

TouchValue BuildWindow::GetTouchValue(int32_t type, int32_t index) {
    // The tab shown is the value of this kind of touch; other kinds are left to SubForm.
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_BUILDCATEGORY) return buildCategory_;
    return SubForm::GetTouchValue(type, index);
}

void BuildWindow::SetTouchValue(int32_t type, int32_t value) {
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_BUILDCATEGORY) return ShowTab(value, 0);
    SubForm::SetTouchValue(type, value);
}

/// Tabs and their arrows are answered here: the view would press a key for them.
bool BuildWindow::OnTouchEvent(TouchEvent& event) {
    // The result true leaves the event to the view; false means it is dealt with.
    const TouchComponent& touched = *event.component;
    if (touched.id == GameView::ID_ARROW) {
        if (event.type != TouchEvent::TYPE_CLICK) return true;
        const int step = touched.value == GameView::KEYID_LEFT ? -1 : 1;
        GameView::StartArrow(touched, step < 0, step < 0);
        ShowTab(buildCategory_ + step, 0);
    } else if (touched.id == GameView::ID_DLGSEL) {
        const int category = touched.value & ~GameView::VALUE_TYPE;
        // A finger that slides onto a tab opens it as well as one that is lifted there. The tab
        // already shown is passed over, so its cursor isn't reset.
        const bool arrives =
            event.type == TouchEvent::TYPE_UP || event.type == TouchEvent::TYPE_ENTER;
        if (!arrives || category == buildCategory_) return false;
        ShowTab(category, 0);
    } else {
        return true;
    }
    // The labels depend on the model under the cursor, and ShowTab() has just moved that.
    SetSoftlabel();
    // Looks for the touch area that DrawControls() registered for this tab. If there is none, only
    // the effect is left out.
    if (const Ptr<TouchComponent> tab = view_->GetComponent(
            GameView::ID_DLGSEL, GameView::VALUE_BUILDCATEGORY | buildCategory_)) {
        GameView::AddEffect(TouchEffect::TAB, tab->paintX, tab->paintY, -1, tab);
    }
    return false;
}

}  // namespace vadrin::form
