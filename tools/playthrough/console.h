// The game as a player has it before him: the whole program without a window, run frame by frame, with keys to press.
// A cursor is put on its row at once instead of by the arrow keys; all else goes through the game's own windows.
#pragma once
#include <functional>
#include <stdexcept>
#include <string>

#include "game/menus/sub_form.h"
#include "game/state/app/main.h"
#include "host/desktop/machine.h"

namespace vadrin::playthrough {

/// The game doesn't answer as it should: it has ended, or what is on top never goes away.
class DeadEnd : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Console {
public:
    /// Starts the program and waits for its title.
    explicit Console(const host::Options& options);
    ~Console();

    /// `takenOver`: the character who comes along from an earlier game, or -1.
    void Found(int slot, int takenOver = -1);
    void Continue(int slot, bool automatic = false);

    void Frame();
    void Press(host::Key key);
    void Select() { Press(host::Key::Return); }
    void Back() { Press(host::Key::Backspace); }
    void Photograph(const host::Path& file);

    GameForm& Village() const;
    Ptr<SubForm> Window() const;  // the one on top, or none
    bool IsAtTitle() const;
    /// The village runs, and nothing asks for the player.
    bool IsFree() const;

    /// Reads what is said, says yes to what is asked, watches scenes and battles and leaves all other windows, until
    /// he is free again.
    void Settle();
    /// The same until a window of that kind takes keys; false when he is free before.
    bool Await(int type);
    /// In that window, puts the cursor on a row and selects it.
    bool Choose(int type, int row);

    host::Machine machine_;
    bool paintsAll_ = false;  // else only often enough for what advances by being painted
    int battles_[3] = {};     // so far: drawn, won, lost
    std::function<void()> onFrame_, onBattleFrame_;

private:
    bool NeedsPaint() const;
    void Paint(bool blind);
    void Answer();
    void EnterVillage();

    Main app_;
    int sameTop_ = 0;  // frames for which the top form has been the same
    bool inWar_ = false;
    const FormBase* top_ = nullptr;
};

}  // namespace vadrin::playthrough
