// A first screen that says that the system is getting ready, sets up the trophies and hands over to the program's
// own first form. A subclass that has looked at the saves may send it to the states that ask about damaged ones.
#pragma once
#include "framework/shell/library/library_form_base.h"

namespace tovan::orrin::form {

class DialogForm;

class SplashForm : public LibraryFormBase {
public:
    static constexpr int STATE_SPLASHWAIT = 0, STATE_FADEIN = 1, STATE_CHECKBROKEN = 2;
    static constexpr int STATE_TROPHYINIT = 3, STATE_CHECKSPACE = 4, STATE_CHECKSPACE_C = 5;
    static constexpr int STATE_RESTART = 6, STATE_RESTORE = 7, STATE_AUTOSAVE = 8;
    static constexpr int STATE_READY = 9, STATE_EXITGAME = 10;
    static constexpr int FADE_MAX = 8;
    enum class TOVAN_PS4_RATING { NORMAL, vsMONSTER, vsHUMAN, vsWARS };

    explicit SplashForm(Ref<FormBase> nextForm);

    /// How many trophies there are. With -1 a developer's build doesn't set them up.
    void SetTrophyData(int32_t trophyMax);
    // Meant for other machines; without effect here.
    void SetTovanRating(TOVAN_PS4_RATING) {}
    void SetReserveSaveSize(int32_t) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    std::string ToString() const override;

protected:
    void ChangeState(int state);

private:
    int Step();  // gives the state that follows
    int Ask(int type, std::string_view message);
    void InitTrophies() const;

    Ref<FormBase> nextForm_;
    Ref<DialogForm> dialogForm_;  // pushed, and its answer not read yet
    int state_ = STATE_SPLASHWAIT;
    int frame_ = 0;  // updates in this state
    bool trophySkip_ = false;
};

}  // namespace tovan::orrin::form
