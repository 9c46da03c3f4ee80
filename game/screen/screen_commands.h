// What has to happen in order between the village's ticks: a fade, the step into the war, an event, a pause. The
// village stands still until the queue is empty. It is not saved.
#pragma once
#include <deque>

#include "game/names.h"

namespace vadrin::form {

class ScreenCommands {
public:
    enum Opcode { SCR_EVENT, SCR_WAIT, SCR_SCENE, SCR_FADE, SCR_CHANGE_FORM, SCR_SPECIAL };
    static constexpr int FADE_NONE = -1, FADE_IN = 0, FADE_OUT = 1;
    static constexpr int FADE_FRAMES = 20;

    explicit ScreenCommands(GameForm& screen) : screen_(screen) {}

    void AddCommandFade(int fadeType) { Add(SCR_FADE, {fadeType}); }
    void AddCommandChangeForm(int formId) { Add(SCR_CHANGE_FORM, {formId}); }
    void AddCommandWait(int wait) { Add(SCR_WAIT, {wait}); }
    void AddCommandEvent(int eventId) { Add(SCR_EVENT, {eventId}); }
    void AddCommandScene(bool on) { Add(SCR_SCENE, {on}); }
    void AddCommandSpecial(const Ints& args) { Add(SCR_SPECIAL, args); }  // only takes its tick

    bool IsEmpty() const { return script_.empty(); }
    Ints GetFirstScript() const;  // opcode and arguments; none when there is no command
    void ClearScript() { script_.clear(); }
    /// Runs the oldest command. Beginning or ending a scene takes no time: the next one follows at once.
    void Script();

    bool IsFading() const { return fadeType_ != FADE_NONE; }
    /// One frame of the fade; false when it has just ended.
    bool StepFade(int steps);
    void DrawFade(Graphics& g, int width, int height) const;
    void Brighten() { dark_ = false; }

private:
    void Add(Opcode opcode, const Ints& args);
    void Run(const Ints& command);

    GameForm& screen_;
    std::deque<Ints> script_;
    int fadeType_ = FADE_NONE, fadeFrame_ = 0;
    bool dark_ = false;  // faded out, and what comes next has not taken over yet
};

}  // namespace vadrin::form
