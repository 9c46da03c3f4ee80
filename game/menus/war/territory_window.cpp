// Land beside the village that isn't its own yet. Some is had for a title deed, some has to be won in battle.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/war/army_window.h"
#include "game/menus/war/departure.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

namespace {

// Shows one piece of land and how to take it; IsWonInBattle picks the wording, the condition and
// the means. Step opens the fitting dialog and keeps it in dialog_. Once that has closed, a later
// Step hands its answer to Take, which also closes this window.
class TerritoryWindow final : public BoxedWindow {
public:
    explicit TerritoryWindow(const TerritoryData& land)
        : BoxedWindow(TYPE_TERRITORY), land_(land) {}

private:
    static constexpr int ICON_DEED = 33;

    bool IsWonInBattle() const { return land_.Check(TerritoryData::FLAG_BATTLE); }
    // Battle land needs capture_ and no army already out; other land needs at least one deed. Step
    // and Paint both ask here, so the command is shown under the same condition that lets a select
    // work.
    bool CanTake() const { return IsWonInBattle() ? land_.capture_ && !IsArmyOut() : Deeds() > 0; }
    // A reference into the save itself, so --Deeds() in Take spends the deed there.
    int& Deeds() const { return apdat_->save_->ints[AppData::SAVEI_TERRITORY_TICKET]; }
    LordData& GetLord() const { return *apdat_->lordData_[land_.lord_]; }

    void Step() override {
        // A dialog_ that is set counts as closed already. The exchange empties it, so its result
        // is handled once; any result but 0 falls through to the input checks.
        if (const Ref<SubForm> closed = std::exchange(dialog_, nullptr)) {
            // As has to give null for the yes/no dialog: that is how Take knows it is paying with
            // a deed.
            if (closed->result_ == 0) return Take(closed.As<ArmyWindow>());
        }
        if (CheckSelect() && CanTake()) {
            dialog_ =
                Open(IsWonInBattle() ? MakeRef<ArmyWindow>(GetLord())
                                     : MakeDialog("土地の権利証と交換します", BUTTONSTR_HAI_IIE));
        } else if (CheckBack()) {
            Pop();
        }
    }

    /// By that army, or else for a deed.
    void Take(const Ref<ArmyWindow>& army) {
        if (army) {
            AttackAtOnce(GetLord(), army->GetArmy(), AppData::EVENT_VILLAGE_BATTLE, land_.name_);
        } else {
            --Deeds();
            apdat_->frmGame_->OpenTerritory(land_.id_);
        }
        Pop();
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 218, 156, "土地の情報");
        Pen(g, Pen::LABEL)
            .Center(
                IsWonInBattle() ? "戦闘に勝利すると領地が獲得可能" : "土地の権利証と交換出来ます",
                CENTER, box.Header(), box.Width());
        const Pen label(g, Pen::LABEL, Pen::SMALL);
        // Rows are 18 apart, so row 2 lies at box.top + 49, just above the ruler's picture at 59.
        auto line = [&](int row, std::string_view name, std::string_view value) {
            const int y = box.top + 13 + 18 * row, left = box.left + 98;
            label.Left(name, box.left + 70, y, 27);
            label.In(Pen::VALUE).Center(value, (left + box.right - 4) / 2, y, box.right - left - 8);
        };
        line(0, "地名", land_.name_);
        line(1, "面積", LT("<0> ﾏｽ", land_.area_));
        line(2, "領主", GetLord().fname_);
        DrawRuler(g, box.left + 30, box.top + 59);
        DrawPrice(g, box);

        if (CanTake())
            return DrawFooterCommand(g, box, IsWonInBattle() ? "領地に攻め込む" : "交換する");
        // CanTake has failed though capture_ is set, so an army must be out: the hint tells of the
        // march.
        if (IsWonInBattle() && land_.capture_) return DrawRichHint(g, box, GetMarchText());
        DrawHint(g, box, IsWonInBattle() ? "まだ攻略出来ません" : "土地の権利証がありません",
                 Pen::WARNING);
    }

    void DrawRuler(Graphics& g, int x, int y) const {
        const Character& ruler = *apdat_->characters_[land_.ruler_];
        // With -1 there is no talking picture, so the ruler is drawn as a figure.
        if (ruler.talk_ != -1) {
            return DrawResident(g, x, y, AppData::RESRESIDENT_SEB_TALK_R, loopCounter_,
                                ruler.talk_);
        }
        toolkit::DrawFigure(g, x, y, ruler, loopCounter_, AppData::MOTION_READY, true);
    }

    void DrawPrice(Graphics& g, const Inside& box) const {
        const Pen pen(g, Pen::VALUE);
        const int y = box.bottom - 21;
        if (IsWonInBattle()) {
            // Reckoned anew on each paint for the army that ProposeArmy suggests, not for the one
            // picked later in the ArmyWindow.
            const int cost = GetLord().GetMarchCost(ProposeArmy(GetLord()));
            pen.In(Pen::LABEL).Right("攻略費用", 110, y);
            return pen.For(cost).Left(YEN(cost), 130, y);
        }
        apdat_->resCom_->DrawSeb(g, box.left + 55, y - 1, AppData::RESCOM_SEB_ICON, ICON_DEED);
        pen.Left("残り", box.left + 80, y, 28);
        DrawNumImage(g, AppData::RESCOM_SEB_NUM3, Deeds(), box.right - 75, y, 0,
                     Graphics::ANCHOR_RIGHT);
        pen.Right("枚", box.right - 55, y);
    }

    // Not a copy: the territory has to outlive the window.
    const TerritoryData& land_;
};

}  // namespace

Ref<SubForm> OpenTerritory(TerritoryData& land) { return Open(MakeRef<TerritoryWindow>(land)); }

}  // namespace vadrin::form
