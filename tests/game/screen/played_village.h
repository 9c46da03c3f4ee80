// A new game on the village screen of the running application, with a player's hands.
#pragma once
#include <stdexcept>

#include "game/menus/sub_form.h"
#include "game/screen/game_form.h"
#include "game/startup/screens_of_the_game.h"
#include "game/state/app/form_manager.h"
#include "game/surface/game_view.h"
#include "game/surface/surface_manager.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/war_screen/action_form.h"
#include "host/desktop/gpu.h"
#include "host/desktop/machine.h"
#include "tests/game/game_host.h"

namespace vadrin {

class PlayedVillage {
public:
    enum Stories { SILENT, TOLD };  // silent: every story counts as told, and nothing is found

    explicit PlayedVillage(Stories stories = SILENT) : game(NewVillage()), map(*game.map_) {
        SubForm::DropStories();  // of the village before it, whose windows close now
        if (stories == SILENT) {
            AppData::ArrayInit(game.eventNum_, 1);
            for (auto& rows : game.checkScriptData_) rows.Clear();
            for (Character& chara : game.characters_) chara.comeScriptFlag_ = true;
            game.On(AppData::FLAG_EXPL_CUSTOMER_FOLLOW);
        }
        HandOverScreens();
        SurfaceManager::Setup();
        game.frmAction_ = MakeRef<ActionForm>();
        game.frmGame_ = screen;
        game.frmBoot_ = screen;
        running.emplace();
        Input().clear();
        Frames(12);  // until fingers count
    }

    int& Save(int slot) const { return game.save_->ints[slot]; }
    int64_t& Money() const { return game.save_->lngs[AppData::SAVEL_MONEY]; }
    std::string ErrorLog() const {
        return game.sysSave_->strs[AppData::SYSSAVES_ERROR].value_or("");
    }
    MapChip& Cell(int xi, int yi) const { return *map.GetCell(xi, yi); }
    static Ref<FormBase> Top() { return FormManager::GetInstance()->GetTopForm(); }

    // ---- Time

    void Frames(int count) {
        TestScreen().machine().gpu->blind(blind);
        for (int i = 0; i < count; ++i) running->Frame();
        TestScreen().machine().gpu->blind(false);
    }
    /// Frames of the village screen alone, and unpainted. They end when a window opens.
    void Updates(int count) const {
        for (int i = 0; i < count && screen->Active(); ++i) screen->Update();
    }
    /// Until the clock has made so many steps in all, with every window confirmed or left.
    void RunTo(int ticks, int paintEvery = 0) {
        for (int waited = 0; Save(AppData::SAVEI_TIMECOUNT) < ticks;) {
            if (!screen->Active()) {
                if (++waited > 5000) throw std::runtime_error(Top()->ToString() + " doesn't close");
                Frames(1);
                if (screen->Active()) continue;
                Canvas::GetInstance()->KeyClick(waited % 200 ? Canvas::KEY_SELECT
                                                             : Canvas::KEY_SOFT2);
            } else {
                waited = 0;
                Canvas::GetInstance()->ClearKeyBuffer();
                const bool painted =
                    paintEvery > 0 && Save(AppData::SAVEI_TIMECOUNT) % paintEvery == 0;
                painted ? Frames(1) : Updates(1);
            }
        }
    }

    // ---- Hands. Places are units of the view.

    static host::InputState& Input() { return TestScreen().machine().input; }
    static host::Vec2 OnScreen(Place place) {
        const GameView& view = *GameView::GetInstance();
        const float scale = view.GetScaleRatio() / 100;
        return {static_cast<float>(view.GetX()) + scale * static_cast<float>(place[0]),
                static_cast<float>(host::get().window->height()) -
                    scale * static_cast<float>(place[1])};
    }
    void Press(host::Key key) {
        for (const bool down : {true, false}) Input().key(key, down), Frames(1);
    }
    // What a frame has read is handed out in the next one, so each of these takes two.
    void Down(Place place) {
        Input().mouseAt(OnScreen(place));
        mouse ? Input().button(0, true) : Input().down(0, OnScreen(place));
        Frames(2);
    }
    void Move(Place place) {
        mouse ? Input().mouseAt(OnScreen(place)) : Input().move(0, OnScreen(place));
        Frames(2);
    }
    void Up() {
        mouse ? Input().button(0, false) : Input().up(0);
        Frames(2);
    }
    void Tap(Place place) {
        Down(place);
        Up();
    }
    Place InView(int xi, int yi) const {
        const auto [x, y] = Cell(xi, yi).GetCenter();
        return screen->camera_.ToView(x, y);
    }
    void PointAt(int xi, int yi) const {
        const auto [x, y] = Cell(xi, yi).GetCenter();
        screen->camera_.SetCursor(x, y);
    }

    // ---- Villages

    /// Every land is ours, with so many buildings along roads, and so many people.
    void Grow(int buildings, int people) {
        using A = AppData;
        constexpr int MODELS[] = {A::CHIP_HOUSE1,    A::CHIP_FARM00, A::CHIP_HOUSE2,
                                  A::CHIP_TEA_HOUSE, A::CHIP_HOUSE1, A::CHIP_FACTORY,
                                  A::CHIP_CHOPHOUSE, A::CHIP_HOUSE3};
        for (TerritoryData& land : game.territoryData_) {
            if (land.state_ != TerritoryData::STATE_PUBLIC)
                land.ChangeState(TerritoryData::STATE_OCCUPY);
        }
        int built = 0;
        map.ForEachCell([&](MapChip& cell) {
            if (cell.GetModelId() == A::CHIP_FENCE) map.Destruct(&cell, true);
        });
        for (int yi = map.GetHeightNum() - 1; yi >= 0 && built < buildings; --yi) {
            for (int xi = map.GetWidthNum() - 1; xi >= 0 && built < buildings; --xi) {
                const MapChip& cell = Cell(xi, yi);
                const bool isFree =
                    cell.Check(ChipModel::FLAG_GROUND) && !cell.Check(ChipModel::FLAG_RIVER) &&
                    cell.GetModelType() != ChipModel::TYPE_ROAD && cell.GetSlopeIndex() == -1;
                if (!isFree || !map.CheckLot(xi, yi)) continue;
                const bool isStreet = yi % 3 == 2 || xi % 6 == 0;
                map.Build(isStreet ? ROAD : MODELS[built++ % 8], xi, yi, true);
            }
        }
        if (built < buildings) throw std::runtime_error("no room for so many buildings");
        map.Setup();
        map.UpdateFindTerritory();
        std::vector<int> villagers;
        for (Character& chara : game.characters_) {
            if (chara.type_ == Character::TYPE_VILLAGER) villagers.push_back(chara.id_);
            if (chara.type_ == Character::TYPE_TRAVELER) chara.ChangeState(Character::STATE_FINDED);
        }
        for (size_t i = 0; game.allHumans_.Size() < people; ++i) {
            const int chara = villagers[i % villagers.size()];
            game.characters_[chara]->ChangeState(Character::STATE_VILLAGE);
            const Ptr<Human> human = game.CreateHuman(Human::TYPE_VILLAGER, chara);
            human->SetPosition(Cell(24 + i % 7, 29).GetCenter(), Human::DIR_DOWN);
        }
    }

    static constexpr int ROAD = 5;

    AppData& game;
    Map& map;
    const Ref<GameForm> screen = MakeRef<GameForm>();
    std::optional<RunningGame> running;
    bool blind = true;   // frames are painted, but leave no pixels: that is much quicker
    bool mouse = false;  // in place of a finger
};

}  // namespace vadrin
