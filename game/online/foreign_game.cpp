#include "game/online/foreign_game.h"

#include "game/menus/sub_form.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"

namespace vadrin::online {

namespace {

/// As if the refused game had never been looked at.
void GoBack(AppData& game, const Bytes& before, bool wasVisiting, const Property& system) {
    if (before.empty()) {  // the title, which shows people out of the tables
        game.BeginSession();
        game.ResetRows();
        game.EndSession();
    } else {
        game.VisitGame(before);
        game.visiting_ = wasVisiting;
        game.frmGame_ = MakeRef<GameForm>();
    }
    *game.sysSave_ = system;  // without the people whom it knew
}

}  // namespace

bool MayLeaveVillage() {
    const AppData& game = Game();
    return !game.save_ || (game.frmGame_ && game.frmGame_->IsAlive() && game.frmGame_->IsQuiet());
}

void EnterForeignGame(const Bytes& save, const std::function<void()>& accept) {
    AppData& game = Game();
    const Bytes before = game.save_ ? game.PackGame() : Bytes();
    const bool wasVisiting = game.visiting_;
    const Property system = *game.sysSave_;
    game.frmGame_ = nullptr;  // or a refusal would lead to the title
    try {
        game.VisitGame(save);
        accept();
    } catch (const std::exception&) {
        GoBack(game, before, wasVisiting, system);
        throw;
    }
    game.frmGame_ = MakeRef<GameForm>();
}

void ShowNewVillage(const FormBase& above, bool isAnother) {
    if (isAnother) SubForm::DropStories();
    FormManager& forms = *FormManager::GetInstance();
    for (int i = 0; i < forms.GetFormsNum(); ++i) {
        const Ref<FormBase> form = forms.GetForm(i);
        if (form.Get() != &above) forms.Pop(form.Get());
    }
    forms.Push(nullptr, Game().frmGame_, true);
}

}  // namespace vadrin::online
