// A queue of things for the war screen to do in their order, for staging a scene in a battle. Whoever fills it calls
// Script once a frame; an ordinary war needs none.
#pragma once
#include <functional>

#include "game/war/battle.h"

namespace vadrin::battle {

class WarScript {
public:
    struct Stage {
        std::function<void(int id)> event;
        std::function<void(Battle::State state)> changeState;
        std::function<void()> fadeOut;
    };

    void AddCommandEvent(int id) { script_.Add({SCR_EVENT, id}); }
    void AddCommandWait(int wait) { script_.Add({SCR_WAIT, wait}); }  // goes on in the wait-th call
    void AddCommandState(Battle::State state) { script_.Add({SCR_STATE, static_cast<int>(state)}); }
    void AddCommandFadeOut() { script_.Add({SCR_FADE_OUT, 0}); }
    void AddCommandSpecial(const Ints& /*args*/) { script_.Add({SCR_SPECIAL, 0}); }  // does nothing
    void ClearScript() { script_.Clear(); }

    /// Up to the next wait.
    void Script(const Stage& stage) {
        while (!script_.IsEmpty()) {
            if (script_.FirstElement().code == SCR_WAIT && --script_.FirstElement().value > 0)
                return;
            const auto [code, value] = script_.FirstElement();
            script_.RemoveElementAt(0);
            if (code == SCR_EVENT) stage.event(value);
            if (code == SCR_STATE) stage.changeState(static_cast<Battle::State>(value));
            if (code == SCR_FADE_OUT) stage.fadeOut();
        }
    }

private:
    enum Code { SCR_EVENT, SCR_WAIT, SCR_STATE, SCR_FADE_OUT, SCR_SPECIAL };
    struct Line {
        Code code;
        int value;
    };

    Vector<Line> script_;
};

}  // namespace vadrin::battle
