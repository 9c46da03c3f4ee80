// People whom the village has met, and what it costs to make them stay.
#include "framework/media/resource_manager.h"
#include "framework/media/seb.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/people/person_window.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/sprites.h"
#include "game/village/people/arrivals.h"

namespace vadrin::form {
namespace {

constexpr int RECEPTION_ROOM = 0;  // frame of RESGAME_SEB_ROOM

// The numbers gathered here later serve GetShown as indexes into characters_, so a character's id_
// must equal his place there. The list is made once, when the window is built.
Ints ListCandidates() {
    Vector<int> list;
    for (const Character& chara : Game().characters_) {
        if (CanRecruit(chara)) list.Add(chara.id_);
    }
    return {list.begin(), list.end()};
}

// Pages through the candidates. A choice puts a question on top, and the answer is picked up by a
// later Step, which then does the hiring.
class RecruitWindow final : public PersonPages {
public:
    RecruitWindow() : PersonPages(TYPE_EMPLOY, ListCandidates(), 0) {}

private:
    void SetUp() override {
        // The player has found this window, and needs no advice to look for it
        if (list_.Length() > 0) apdat_->eventNum_[AppData::EVENT_LEAD_EMPLOY] = 1;
    }

    void Step() override {
        // The answer is taken before the page can turn, so it concerns the person the question was
        // about. Answer 0 is the first button, yes; with no the window simply goes on.
        if (TakeAnswer() == 0) return Employ(GetShown());
        if (list_.Length() == 0 || CheckBack()) {
            Pop();
            return;
        }
        TurnPage(list_.Length());
        const int price = GetShown().GetCost();
        // The price is tested before the question is put, and Employ relies on that when it
        // charges.
        if (CheckSelect() && CheckPrice(price)) {
            Push(LT("<0>を支払い、<br>里の仲間に加えます", YEN(price)), BUTTONSTR_HAI_IIE);
        }
    }

    // Pays, adds to the count of hirings in the save and brings the person into the village.
    // Closing the window right away matters, as the list is not made again and would still hold
    // him.
    void Employ(Character& chara) {
        apdat_->SubMoney(chara.GetCost(), AppData::REPORT_STAFF);
        ++apdat_->save_->ints[AppData::SAVEI_EMPLOY_COUNT];
        apdat_->frmGame_->AppearNewVillager(chara);
        Pop();
    }

    void Paint(Graphics& g) override {
        if (list_.Length() == 0) return;
        const Inside box = DrawPersonFrame(g, 186, "人材の登用");
        const Character& chara = GetShown();
        // The middle between the box's left edge and 95, moved 10 to the right: with the edge at
        // 15 it is 65. Room and figure share it.
        const int middle = box.left + (95 - box.left) / 2 + 10;
        ResourceManager& pictures = *apdat_->resGame_;
        // Measured for its width, room[2], because the picture is placed by its left edge: a room
        // 60 wide starts 30 left of the middle.
        const Box room =
            GetSebBox(0, 0, *pictures.seb[AppData::RESGAME_SEB_ROOM], RECEPTION_ROOM, 1000, 1000);
        pictures.DrawSeb(g, middle - room[2] / 2, box.top + 28, AppData::RESGAME_SEB_ROOM,
                         RECEPTION_ROOM);
        DrawFigure(g, middle, box.top + 83, chara, loopCounter_, AppData::MOTION_IDLE);
        DrawMainGauges(g, 115, box.right - 10, box.top + 28, 17);

        Pen(g, Pen::LABEL, Pen::SMALL).Right("交渉費用", 110, box.bottom - 24);
        Pen(g, Pen::VALUE).For(chara.GetCost()).Right(YEN(chara.GetCost()), 166, box.bottom - 24);
        DrawFooterCommand(g, box, "登用する");
    }
};

}  // namespace

Ref<SubForm> OpenRecruits() { return Open(MakeRef<RecruitWindow>()); }

}  // namespace vadrin::form
