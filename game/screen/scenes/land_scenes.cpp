// Scenes about the land around the village: it comes into view, it is claimed, it opens.
#include "framework/core/graph.h"
#include "game/screen/game_form.h"
#include "game/screen/scenes/scenes.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::form {

namespace {

using A = AppData;

Place MiddleOf(const MapChip& cell) {
    return {cell.GetDrawX() + Map::STEP_X, cell.GetDrawY() + Map::STEP_Y};
}
const MapChip& CenterCell(const TerritoryData& land) {
    return *Game().map_->GetCell(land.center_[0], land.center_[1]);
}

/// Begins with the cursor's flight to where it plays.
class LandScene : public Scene {
protected:
    LandScene(GameForm& screen, Place target)
        : Scene(screen), from_(screen.camera_.Cursor()), to_(target) {
        screen.LetGo();
        screen.camera_.StopGlide();
    }

    void Fly() const {
        constexpr int STEPS = 5;
        if (screen_.frame_ <= STEPS && from_ != to_)
            screen_.camera_.Fly(from_, to_, screen_.frame_, STEPS);
    }

private:
    const Place from_, to_;
};

/// Petals fall on a land that has been won or bought, and it joins the village.
class LandOpens final : public LandScene {
public:
    LandOpens(GameForm& screen, TerritoryData& land)
        : LandScene(screen, Target(screen, land)), land_(land) {}

    void Step() override {
        constexpr int PETALS = 4, JOINS = 10, END = 19;
        Fly();
        screen_.camera_.cursorHideWait_ = 0;
        if (screen_.frame_ == PETALS) {
            for (const Ptr<MapChip> cell : land_.mapchips_)
                Game().effects_->AddEffectTerritory(cell->drawX_, cell->drawY_,
                                                    cell->GetAltitudeHeight());
        }
        if (screen_.frame_ == JOINS) Game().map_->AnnexLand(land_);
        if (screen_.frame_ >= END) Tell();
    }

private:
    /// Whoever has just bought it is looking at it already.
    static Place Target(const GameForm& screen, const TerritoryData& land) {
        const Ptr<MapChip> cell = screen.GetCursorChip();
        return cell && cell->territory_ == land.id_ ? screen.camera_.Cursor()
                                                    : MiddleOf(CenterCell(land));
    }

    void Tell() const {
        AppData& game = Game();
        game.map_->ClearAroundBuildingsCache();
        game.map_->UpdateEntrance();
        game.ExecEvent(A::EVENT_GET_TERRITORY, land_.name_);
        game.ExecuteScript(land_.execsScript_);
        screen_.ChangeState(GameForm::STATE_MAIN);
    }

    TerritoryData& land_;
};

/// A flag is planted on a land: now it can be fought for.
class Capture final : public LandScene {
public:
    Capture(GameForm& screen, TerritoryData& land) : LandScene(screen, Target(land)), land_(land) {
        screen.sceneMode_ = true;
    }

    void Step() override {
        constexpr int END = 30;
        Fly();
        if (screen_.frame_ < END) return;
        land_.capture_ = true;
        Game().ExecEvent(A::EVENT_CAPTURE, land_.name_);
        screen_.ChangeState(GameForm::STATE_MAIN);
    }

    void AddToScene(ZSortLists& lists) const override {
        constexpr int FLAG_FROM = 10, LABEL_FROM = 20;
        constexpr int SHADOW = 0, FLAG = 1, LABEL = 4;
        const MapChip& cell = CenterCell(land_);
        const Place at = MiddleOf(cell);
        auto add = [&](int frame, int depth, int dx, int dy, int alpha) {
            lists.InsertGameObject(A::ZLIST_NORMAL, A::GOBJTYPE_GAME, -1, depth,
                                   A::RESGAME_SEB_CAPTURE_FLAG, frame, at[0] + dx, at[1] + dy, 0,
                                   -1, GameObject::BLENDED + alpha);
        };
        if (const int t = screen_.frame_ - FLAG_FROM; t >= 0) {
            const int alpha = Graph::Easing(0, 255, 2, t + 1, 80);
            add(SHADOW, cell.GetDepth() + 4, 0, 0, alpha);
            add(FLAG, cell.GetDepth() + 5, Graph::Easing(-6, 0, 2, t, 0),
                Graph::Easing(-18, 0, 2, t, 0), alpha);
        }
        if (const int t = screen_.frame_ - LABEL_FROM; t >= 0) {
            add(LABEL, cell.GetDepth(315), 0, 12 + Graph::Easing(3, 0, 4, t, 80),
                Graph::Easing(0, 255, 4, t + 1, 80));
        }
    }

private:
    static Place Target(const TerritoryData& land) {
        constexpr int SEEN_FROM_THE_RIGHT = 2;  // the one land whose middle is not its best view
        const auto [x, y] = MiddleOf(CenterCell(land));
        return {land.id_ == SEEN_FROM_THE_RIGHT ? x + Map::SIZE_W : x, y};
    }

    TerritoryData& land_;
};

/// With the first deed, the lands that deeds buy come out of the dark.
class FirstDeed final : public LandScene {
public:
    explicit FirstDeed(GameForm& screen) : LandScene(screen, Target()) {
        constexpr int WIDER = 240,
                      HIGHER = 120;  // the camera may go there before the land is known
        Map& map = *Game().map_;
        map.viewX_ -= WIDER, map.viewW_ += WIDER;
        map.viewY_ -= HIGHER, map.viewH_ += HIGHER;
        screen.sceneMode_ = true;
    }

    void Step() override {
        constexpr int APPEARS = 20, END = 40;
        Fly();
        if (screen_.frame_ == APPEARS) {
            Game().On(A::FLAG_TERRITORY_TICKET);
            Game().map_->UpdateFindTerritory();
            GameForm::ResetOffscreen();
        }
        if (screen_.frame_ < END) return;
        Game().ExecEvent(A::EVENT_FIRST_TERRTORY_TICKET2);
        screen_.ChangeState(GameForm::STATE_MAIN);
    }

private:
    /// The first land that is about to appear; without one, the dark beside what is known.
    static Place Target() {
        const Map& map = *Game().map_;
        for (const TerritoryData& land : Game().territoryData_) {
            if (land.state_ == TerritoryData::STATE_UNFINDED && map.TouchesVillage(land))
                return MiddleOf(CenterCell(land));
        }
        return Map::GetCellCenter(map.mcViewLeft_ - 3, map.mcViewTop_ + 2);
    }
};

}  // namespace

Ref<Scene> MakeLandOpens(GameForm& screen, TerritoryData& land) {
    return MakeRef<LandOpens>(screen, land);
}
Ref<Scene> MakeCapture(GameForm& screen, TerritoryData& land) {
    return MakeRef<Capture>(screen, land);
}
Ref<Scene> MakeFirstDeed(GameForm& screen) { return MakeRef<FirstDeed>(screen); }

}  // namespace vadrin::form
