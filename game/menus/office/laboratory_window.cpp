// What can be researched. The player pays here; the village does the work as time goes by.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/people/item_figures.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

// Lists what is ready for research and starts one subject. SetUp gathers the list once, Step lets
// the player choose, Offer asks, and Begin pays and starts when the answer has come in a later
// Step. Paint also notes which rows were in view, and TearDown uses that when the window closes.
class LaboratoryWindow final : public BoxedWindow {
public:
    LaboratoryWindow() : BoxedWindow(TYPE_LABORATORY) {}

private:
    struct Subject {
        // Points into the items of apdat_; the window doesn't own it.
        Ptr<ItemData> item;
        bool seen = false;  // its row has been in view
    };

    void SetUp() override {
        for (ItemData& item : apdat_->itemData_) {
            // Items under research or completed have another state and so drop out; -1 marks those
            // that can't be researched.
            if (item.state_ == ItemData::STATE_FINDED && item.labTimeMax_ != -1) {
                subjects_.Add({&item});
            }
        }
    }

    // The mark for new goes when the window closes, not when the row is drawn, or it would vanish
    // after one frame. Rows that were never scrolled into view keep it.
    void TearDown() override {
        for (const Subject& subject : subjects_) {
            if (subject.seen) subject.item->new_ = false;
        }
    }

    void Step() override {
        // 0 is the first button, yes. The question was asked about the chosen subject, so there is
        // one, and the answer is handled before ScrollControl can move the selection.
        if (TakeAnswer() == 0) return Begin(*GetChosen());
        ScrollControl(subjects_.Size(), SHOW_RESEARCH_H);
        const bool selected = CheckSelect();
        if (selected && GetChosen()) {
            Offer(*GetChosen());
        } else if (selected || CheckBack()) {
            // With an empty list the select key closes the window just as going back does.
            Pop();
        }
    }

    // Null if there is nothing to research; callers have to check, as select_ then points at no
    // row.
    Ptr<ItemData> GetChosen() const {
        return subjects_.IsEmpty() ? nullptr : subjects_.ElementAt(select_).item;
    }

    void Offer(const ItemData& item) {
        // If the price check fails, no question is asked. Money is taken in Begin, not here.
        if (!CheckPrice(item.labCost_)) return;
        // Both texts travel in one argument, parted by a tab: the price fills <0>, the name <1>.
        Push(LT("<0>支払い<br><1>を研究します", YEN(item.labCost_) + "\t" + item.name_),
             BUTTONSTR_HAI_IIE);
    }

    // The item's script runs first, while the item still has its old state. The new state then
    // keeps it out of the list the next time SetUp runs.
    void Begin(ItemData& item) {
        apdat_->ExecuteScript(item.labScript_);
        item.ChangeState(ItemData::STATE_RESEARCH);
        apdat_->SubMoney(item.labCost_, AppData::REPORT_DEVELOP);
        // The save has room for one item, so one subject is under research at a time, and its time
        // starts from 0.
        apdat_->save_->ints[AppData::SAVEI_RESEARCH_ITEM] = item.id_;
        apdat_->save_->ints[AppData::SAVEI_RESEARCH_TIME] = 0;
        apdat_->AddPopupMessage(AppData::POPUP_ASSIST,
                                LT("『<co=0,0,255><0></co>』の研究開始", item.name_));
        Pop();
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 218, 186, "研究");
        DrawScroll(g, box.wnd, subjects_.Size(), SHOW_RESEARCH_H, 0, GameView::VALUE_SELECT);
        Pen(g, Pen::LABEL, Pen::SMALL).Right("費用", box.right - 10, box.Header());
        // Goes through the rows in view alone, which is also what makes `seen` right.
        for (int row = scrollValue_; row < GetRowsEnd(subjects_.Size(), SHOW_RESEARCH_H); ++row) {
            DrawSubject(g, box, row);
        }
        // The details fill the lower part and bring their own hint; what follows is for the empty
        // list.
        if (const Ptr<ItemData> item = GetChosen()) return DrawDetails(g, box, *item);
        Pen(g, Pen::VALUE, Pen::SMALL).Center("研究出来る物がありません", CENTER, box.top + 10);
        DrawHint(g, box, "タッチで研究を開始します");
    }

    void DrawSubject(Graphics& g, const Inside& box, int row) {
        Subject& subject = subjects_.ElementAt(row);
        subject.seen = true;
        const ItemData& item = *subject.item;
        ResourceManager& common = *apdat_->resCom_;
        // Rows are 16 pixels apart, counted from the first one in view: with scrollValue_ 3, row 5
        // lies 32 pixels below the first.
        const int y = box.top + 10 + 16 * (row - scrollValue_);
        const Pen pen = DrawRow(g, row, box.left + 29, y, box.right - box.left - 38, true);
        common.DrawSeb(g, box.left + 10, y - 1, AppData::RESCOM_SEB_ICON, item.GetIcon());
        pen.Left(item.name_, box.left + 30, y, 112);
        pen.For(item.labCost_).Right(YEN(item.labCost_), box.right - 10, y);
        if (item.new_) common.DrawSeb(g, box.left + 4, y - 2, AppData::RESCOM_SEB_NEW);
        if (row == select_) DrawRowFinger(g, box, y);
    }

    void DrawDetails(Graphics& g, const Inside& box, const ItemData& item) const {
        DrawRule(g, box, box.bottom - 21);
        // The lower part depends on the kind: goods show materials and price, equipment its
        // figures, and all else the explanation.
        if (item.category_ == ItemData::CATEGORY_GOODS) {
            DrawRecipe(g, box, item);
        } else if (item.CheckEquip()) {
            DrawEquipItemSpeck(g, box.wnd, box.bottom - 21, item);
            DrawHint(g, box, item.explain_);
        } else {
            Pen(g, Pen::LABEL, Pen::SMALL)
                .Center(item.explain_, CENTER, box.bottom - 17, box.Width() - 8);
            DrawHint(g, box, "タッチで研究を開始します");
        }
    }

    void DrawRecipe(Graphics& g, const Inside& box, const ItemData& goods) const {
        const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
        const int y = box.bottom - 17;
        int column = 0;
        // Each material is a pair: the index of an item and the amount needed.
        for (const Ints& material : goods.productMaterial_) {
            const auto [x0, x1] =
                AppData::GetEvenlyDivisionArea(box.left + 10, 140, 10, column++, 2);
            // The name leaves the last 14 pixels of its column to the amount, which is set against
            // the right edge.
            label.Left(apdat_->itemData_[material[0]]->name_, x0, y, x1 - x0 - 14);
            value.Right(LT("<0>個", material[1]), x1, y);
        }
        label.Right("売価", box.right - 50, y);
        value.Right(YEN(goods.price_), box.right - 10, y);
        // Goods without a shop get no hint, and the first element mustn't be read then. Of several
        // shops the first is named.
        if (goods.saleFacility_.size() == 0) return;
        const ChipModel& shop = *apdat_->chipModels_[goods.saleFacility_[0]];
        DrawRichHint(g, box, LT("<co=60,100,200><0></co>で販売出来ます", shop.name_));
    }

    Vector<Subject> subjects_;
};

}  // namespace

Ref<SubForm> OpenLaboratory() { return Open(MakeRef<LaboratoryWindow>()); }

}  // namespace vadrin::form
