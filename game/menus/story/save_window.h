// Saves the game in play and tells how it went. It shows for a frame first, so that a slow disk doesn't look like a
// game that hangs.
#pragma once
#include <exception>
#include <string>

#include "game/menus/story/dialog_window.h"
#include "game/state/saves/save_record.h"

namespace vadrin::form {

class SaveWindow final : public DialogWindow {
public:
    SaveWindow() : DialogWindow(TYPE_SAVE, "", "") {}

    /// The player's own save in this slot is another village's, or further on than the game in play: nothing replaces
    /// it unasked.
    static bool ReplacesAnotherGame();
    /// For the player: that it failed, how far it came, and why.
    static std::string FailureText(const std::exception& error);
    /// What the player does to lose a game.
    enum class Loss { Saving, Continuing, NewGame, Deleting };
    /// Asks whether he means to, and names the game that goes.
    static std::string LossText(Loss by, const SaveRecord::Summary& lost);

private:
    enum class Phase { Opening, Saving, Done };

    void SetUp() override;
    void Step() override;
    bool ShowsButtons() const override { return phase_ == Phase::Done; }

    Phase phase_ = Phase::Opening;
};

}  // namespace vadrin::form
