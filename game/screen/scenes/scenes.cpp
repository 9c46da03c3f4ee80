// Which scene belongs to which state of the village screen.
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/village/people/human.h"

namespace vadrin::form {

namespace {

/// New villagers make their entrance while everybody else stands still.
class JoinScene final : public Scene {
public:
    using Scene::Scene;

    void Step() override {
        bool entering = false;
        const auto villagers = Game().humans_[Human::TYPE_VILLAGER];
        for (const Ptr<Human> human : villagers) {
            if (human->script_.SearchScript(Human::SCR_APPEAR) == -1) continue;
            entering = true;
            (void)human->Update();
        }
        if (!entering) screen_.ChangeState(GameForm::STATE_MAIN);
    }
};

/// Shows nothing, and gives the map back.
class EmptyScene final : public Scene {
public:
    using Scene::Scene;

    void Step() override {
        screen_.ChangeState(screen_.CheckWorldMode() ? GameForm::STATE_WORLD
                                                     : GameForm::STATE_MAIN);
    }
};

}  // namespace

Ref<Scene> MakeScene(GameForm& screen, const SceneRequest& request) {
    switch (request.state) {
        case GameForm::STATE_JOIN: return MakeRef<JoinScene>(screen);
        default: return MakeRef<EmptyScene>(screen);
    }
}

void ReturnFromWar(GameForm&) {}

}  // namespace vadrin::form
