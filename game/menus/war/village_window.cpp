// The village at a glance: its upkeep, the lands that are won, its people and its techniques.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/people/chara_list.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

namespace {

// Keeps no data of its own: each Paint reads the figures afresh, so a change shows at the next
// one. Step drops what OpenUpkeep returns, as it waits for no result.
class VillageWindow final : public BoxedWindow {
public:
    VillageWindow() : BoxedWindow(TYPE_VILLAGE) {}

private:
    void Step() override {
        if (CheckSelect()) {
            OpenUpkeep();
        } else if (CheckBack()) {
            Pop();
        }
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, Jp() ? 218 : 230, 186, "里の情報");
        const Pen label(g, Pen::LABEL), value = label.In(Pen::VALUE);
        const int left = box.left + 10, right = box.right - 10;
        label.Center(apdat_->save_->strs[AppData::SAVES_NAME].value_or(""), CENTER, box.Header());
        label.Left("維持費", left, box.top + 14);
        g.SetColor(Pen::VALUE);
        AddCommandTouch(
            g, DrawCommand(g, LT("<0>/月", YEN(apdat_->map_->GetUpkeep())), 100, box.top + 14,
                           right - 100, Graphics::ANCHOR_CENTER, true, true));
        const int y = box.top + 32;
        label.Left("幕府領", left, y, 70);
        value.Right(LT("<0>国", apdat_->GetConquestTotal()), 115, y);
        label.Left("村人 ", 125, y, 64);
        value.Right(LT("<0>人", ListVillagers().Length()), right, y);

        // Half the heading and 8 more, so that the ruled line stops short of the text: a heading
        // 24 wide leaves 20 free on either side of CENTER.
        const int gap = g.StringWidth("技術") / 2 + 8, ruleY = box.top + 58;
        label.Center("技術", CENTER, ruleY - 5);
        g.DrawLine(box.left + 2, ruleY, CENTER - gap, ruleY, 1, AppData::COLOR_RULED_LINE);
        g.DrawLine(CENTER + gap, ruleY, box.right - 3, ruleY, 1, AppData::COLOR_RULED_LINE);
        for (int place = 0; place < AppData::TECH_END; ++place) DrawTechnique(g, box, place);
        DrawHint(g, box, "技術が上がると装備が増えます");
    }

    /// An icon for each level that is reached, a mark for each that is still to come. The right column
    /// has room for five.
    void DrawTechnique(Graphics& g, const Inside& box, int place) const {
        constexpr int ICON_STEP = 15, SHIFT = 12;
        const bool leftColumn = place % 2 == 0;
        const auto [x0, x1] = AppData::GetEvenlyDivisionArea(
            box.left + 10, box.right - (Jp() ? 10 : 6), 4, place % 2, 2);
        const int nameX = leftColumn ? x0 - (Jp() ? 0 : 6) : x0 - SHIFT;
        // The right edge of the first icon, since the icons are anchored right. On the left the
        // fourth ends at x1 - 12, on the right the fifth ends at x1. Names on the right start
        // SHIFT before x0, towards the room that the left column gives up.
        const int firstIcon = leftColumn ? x1 - SHIFT - 3 * ICON_STEP : x1 - 4 * ICON_STEP;
        // The place is a position on the screen, tech the index for the tables. Place 5 is in the
        // right column of the third row, at box.top + 106.
        const int tech = AppData::TECKORDER[place], y = box.top + 74 + 16 * (place / 2);

        const std::string name = LT(AppData::TECKNAME[tech]);
        // The first icon reaches ICON_STEP to the left of firstIcon, so the room for the name ends
        // one pixel before it.
        Pen(g, Pen::LABEL, Pen::SMALL)
            .Left(StringUtil::Trim(name), nameX, y, firstIcon - ICON_STEP - nameX - 1);
        for (int level = 0; level < AppData::technologyMax_[tech]; ++level) {
            // With 2 of 4 levels reached, levels 0 and 1 get the icon, 2 and 3 the empty mark.
            const bool reached = level < apdat_->technology_[tech];
            apdat_->resCom_->DrawSebAnchor(
                g, firstIcon + ICON_STEP * level, y - 1,
                reached ? AppData::RESCOM_SEB_ICON : AppData::RESCOM_SEB_TECHNOLOGY_EMPTY,
                reached ? AppData::technologyIcon_[tech] : 0, Graphics::ANCHOR_RIGHT);
        }
    }
};

}  // namespace

Ref<SubForm> OpenVillage() { return Open(MakeRef<VillageWindow>()); }

}  // namespace vadrin::form
