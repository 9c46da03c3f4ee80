/*
 * Keeps a queue of commands, each a list of numbers with the opcode first, and carries them out
 * from the front as Script is called. A fade outlasts its command: Run only starts it, StepFade
 * moves it on and DrawFade paints it. When a fade-out leads into the war, dark_ keeps the screen
 * black until Brighten is called.
 */
#include "game/screen/screen_commands.h"

#include "framework/core/graph.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/sub_form.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/war_screen/action_form.h"

namespace vadrin::form {

void ScreenCommands::Add(Opcode opcode, const Ints& args) {
    Ints command(static_cast<int>(args.size()) + 1);
    command[0] = opcode;
    std::copy(args.begin(), args.end(), command.begin() + 1);
    script_.push_back(std::move(command));
}

Ints ScreenCommands::GetFirstScript() const { return IsEmpty() ? Ints() : script_.front(); }

void ScreenCommands::Script() {
    while (!IsEmpty()) {
        // The command leaves the queue before it runs, so whatever it sets off may add commands or
        // clear the queue. It also means that the front is already the next command while a fade
        // goes on.
        const Ints command = std::move(script_.front());
        script_.pop_front();
        Run(command);
        if (command[0] != SCR_SCENE) return;
    }
}

void ScreenCommands::Run(const Ints& command) {
    AppData& game = Game();
    switch (command[0]) {
        case SCR_EVENT: game.ExecEvent(command[1]); break;
        case SCR_WAIT: screen_.Push(SubForm::MakeWait(command[1])); break;
        case SCR_SCENE: screen_.sceneMode_ = command[1] == 1; break;
        case SCR_FADE:
            fadeType_ = command[1];
            fadeFrame_ = 0;
            // StepFade switches this off again when the fade ends, even if a scene command had
            // switched it on before.
            screen_.sceneMode_ = true;
            screen_.SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
            break;
        case SCR_CHANGE_FORM:
            if (command[1] == AppData::FORMID_ACTION)
                FormManager::GetInstance()->ChangeCurrentForm(game.frmAction_);
            break;
        default: break;
    }
}

// ---- The fade

bool ScreenCommands::StepFade(int steps) {
    fadeFrame_ += steps;
    // In steps of 1 the calls that reach 1 to 20 return true, and the one that reaches 21 ends the
    // fade.
    if (fadeFrame_ <= FADE_FRAMES) return true;
    // The whole command must match, opcode and form, and it must come directly after the fade.
    // With anything in between the picture returns at once.
    dark_ =
        fadeType_ == FADE_OUT && GetFirstScript() == Ints{SCR_CHANGE_FORM, AppData::FORMID_ACTION};
    fadeType_ = FADE_NONE;
    screen_.sceneMode_ = false;
    return false;
}

void ScreenCommands::DrawFade(Graphics& g, int width, int height) const {
    // A running fade replaces the value that dark_ gives, so a fade-in can begin while dark_ is
    // still set.
    int darkness = dark_ ? 255 : 0;
    if (fadeType_ == FADE_OUT) darkness = Graph::Easing(0, 255, FADE_FRAMES, fadeFrame_, 0);
    if (fadeType_ == FADE_IN) darkness = Graph::Easing(255, 0, FADE_FRAMES, fadeFrame_, 0);
    if (darkness == 0) return;
    g.FlushGLRender(false);  // texts that wait would be drawn over it
    const RenderModeScope blend(g, Graphics::OP_ADD, darkness, 255 - darkness);
    g.FillRect(0, 0, width + 1, height + 1, Graphics::BLACK);
}

}  // namespace vadrin::form
