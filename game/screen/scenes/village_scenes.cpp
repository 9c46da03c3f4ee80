// Scenes in the middle of the village: somebody joins it, a chest is opened.
#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "game/screen/game_form.h"
#include "game/screen/scenes/scenes.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::form {

namespace {

using A = AppData;

/// New villagers make their entrance while everybody else stands still.
class Join final : public Scene {
public:
    using Scene::Scene;

    // Only villagers with an entrance left in their script are updated. The tick in which the last
    // one finishes still counts as entering, so the change of state comes one step later, when the
    // search finds nobody.
    void Step() override {
        bool entering = false;
        const auto villagers =
            Game().humans_[Human::TYPE_VILLAGER];  // their stories may bring more
        for (const Ptr<Human> human : villagers) {
            if (human->script_.SearchScript(Human::SCR_APPEAR) == -1) continue;
            entering = true;
            (void)human->Update();
        }
        if (!entering) screen_.ChangeState(GameForm::STATE_MAIN);
    }
};

/// The lid opens, the prize rises and waits to be taken, the chest goes up in smoke.
class Chest final : public Scene {
public:
    // The prize is copied out of the model and the cursor's place is remembered now, because the
    // flight in Step starts from where the camera stood before the scene.
    Chest(GameForm& screen, MapChip& cell)
        : Scene(screen),
          cell_(cell),
          model_(*cell.GetModel()),
          prize_{model_.execItem_, model_.execItemNum_},
          from_(screen.camera_.Cursor()) {
        screen.sceneMode_ = true;
    }

    void Step() override {
        constexpr int FLIGHT = 5, RISEN = 10, END = 20;
        int& frame = screen_.frame_;
        switch (phase_) {
            case Phase::Rising:
                screen_.camera_.Fly(from_, Viewpoint(), frame, FLIGHT);
                // Every phase restarts frame_, so the tick numbers in each case count from that
                // phase's own beginning.
                if (frame == RISEN) Begin(Phase::Waiting);
                break;
            case Phase::Waiting:
                Prize::Hold(frame);
                // Hold keeps time at 17 or 18 until Take sets it to 20. The banner then has five
                // more ticks before the chest's end begins.
                if (frame >= Prize::GONE) Begin(Phase::Vanishing);
                break;
            case Phase::Vanishing:
                // The exact comparison makes the chest go once, in the tick in which the first
                // picture of the smoke is painted.
                if (frame == SMOKE_FROM) Vanish();
                if (frame >= END) screen_.ChangeState(GameForm::STATE_MAIN);
                break;
        }
    }

    void Confirm() override {
        // Take is true only for the press that gets the prize. Further presses while the banner
        // closes do not run the chest's script again.
        if (phase_ == Phase::Waiting && prize_.Take(screen_.frame_, A::REPORT_BUILD))
            Game().ExecuteScript(model_.execScript_);
    }

    bool TakesTaps() const override { return true; }
    Ptr<const MapChip> GetOpenChest() const override {
        // The lid is shut again as soon as the vanishing begins, ten ticks before the smoke.
        return phase_ == Phase::Vanishing ? nullptr : &cell_;
    }

    void PaintOnMap(Graphics& g) const override {
        ResourceManager& art = *Game().resCom_;
        const int x = cell_.GetDrawX(), y = cell_.GetDrawY(), frame = screen_.frame_;
        if (phase_ != Phase::Vanishing) {
            // The first tick is passed as time 0, so the icon starts at a rise of 13, which is 4
            // pixels above y, and ends at 30, which is 21 above.
            const int rise = phase_ == Phase::Rising ? Graph::Easing(13, 30, 5, frame - 1, 80) : 30;
            art.DrawSeb(g, x + 23, y + 9 - rise, A::RESCOM_SEB_ICON, prize_.GetIcon());
        } else if (const int puff = (frame - SMOKE_FROM) / 2;
                   frame >= SMOKE_FROM && puff < art.seb[A::RESCOM_SEB_DORON]->GetMaxFrame()) {
            // Each picture of the smoke lasts two ticks: 10 and 11 show picture 0, 12 and 13
            // picture 1. The separate test of frame is needed, since at tick 9 the division also
            // gives 0.
            art.DrawSeb(g, x + 29, y + 15, A::RESCOM_SEB_DORON, puff);
        }
    }

    void Paint(Graphics& g) const override {
        if (phase_ == Phase::Waiting)
            prize_.DrawBanner(g, screen_, screen_.camera_.ViewHeight() / 2);
    }

private:
    enum class Phase { Rising, Waiting, Vanishing };
    static constexpr int SMOKE_FROM = 10;

    // The next step sees frame_ as 1, just as the first step of a scene does.
    void Begin(Phase phase) { phase_ = phase, screen_.frame_ = 0; }

    /// A little above the chest, which is to stand clear of the banner.
    Place Viewpoint() const {
        constexpr int ABOVE = 15;
        return {cell_.GetDrawX() + Map::STEP_X, cell_.GetDrawY() - ABOVE};
    }

    void Vanish() const {
        Game().PlaySe(A::RESSOUND_SND_SMOKE);
        // The cache is cleared after the chest is gone. Done earlier, it could be filled again
        // with the chest still counted.
        Game().map_->Destruct(&cell_, true);
        Game().map_->ClearAroundBuildingsCache();
    }

    MapChip& cell_;
    const ChipModel& model_;
    const Prize prize_;
    const Place from_;
    Phase phase_ = Phase::Rising;
};

}  // namespace

Ref<Scene> MakeJoin(GameForm& screen) { return MakeRef<Join>(screen); }
Ref<Scene> MakeChest(GameForm& screen, MapChip& cell) { return MakeRef<Chest>(screen, cell); }

}  // namespace vadrin::form
