// A visitor: how often such people come, and what this one has spent.
#include "framework/render/graphics.h"
#include "game/menus/boxed_window.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/figures.h"
#include "game/village/people/human.h"

namespace vadrin::form {
namespace {

/// By the ticks between two visits.
const char* DescribeFrequency(int interval) {
    // Both limits are inclusive: 120 ticks still count as frequent, 121 to 600 as ordinary, and
    // 601 or more as rare.
    if (interval <= 120) return "多い";
    return interval <= 600 ? "普通" : "少ない";
}

// The character is kept by reference and has to outlive the window. The visitor himself is read in
// the constructor and not kept.
class TravelerWindow final : public BoxedWindow {
public:
    explicit TravelerWindow(const Human& visitor)
        : BoxedWindow(TYPE_TRAVELER), chara_(*visitor.GetCharacter()) {
        // The sum is taken once, on opening. What he buys while the window is up shows when it is
        // opened again, and an empty log leaves 0.
        for (const Purchases::Receipt& receipt : visitor.purchases_.buyLog_)
            spent_ += receipt.money;
    }

private:
    void Step() override {
        if (CheckSelect() || CheckBack()) Pop();
    }

    void Paint(Graphics& g) override {
        const Inside box = DrawFrame(g, 208, 122, "旅人の情報");
        Pen(g, Graphics::BLACK).Center(chara_.name_, CENTER, box.Header());
        DrawHuman(g, box.left + 32, box.top + 44, AppData::RESBODY_WALK_D,
                  apdat_->GetBodyFrame(AppData::RESBODY_WALK_D, loopCounter_), chara_.id_);
        const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
        label.Left("訪れる頻度", 80, box.top + 16);
        value.Right(DescribeFrequency(chara_.appearBase_), box.right - 10, box.top + 16);
        label.Left("使った金額", 80, box.top + 33);
        value.Right(YEN(spent_), box.right - 10, box.top + 33);
        DrawHint(g, box, "旅人はお店で買い物をします");
        // Without a rectangle the whole view takes the tap, so he who plays by touch can close the
        // window too.
        GameView::AddTouch(GameView::ID_DLGCMD);
    }

    const Character& chara_;
    int spent_ = 0;
};

}  // namespace

Ref<SubForm> OpenTraveler(Human& visitor) { return Open(MakeRef<TravelerWindow>(visitor)); }

}  // namespace vadrin::form
