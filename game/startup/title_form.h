// The title screen: the logo over the landscape, its menu, and the slots from which a game begins or goes on. While it
// shows no game is in play, and the people of the tables are as at the start of one.
#pragma once
#include <exception>
#include <string>

#include "game/menus/my_form_base.h"
#include "game/startup/slot_view.h"

namespace vadrin::form {

class NewGameWindow;
class TitleLandscape;

class TitleForm final : public MyFormBase {
public:
    static constexpr int STATE_MENU = 0, STATE_SAVESLOT = 1;
    static constexpr int MENU_START = 0, MENU_RANKING = 1, MENU_END = 2;

    TitleForm();
    ~TitleForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool OnTouchEvent(TouchEvent& event) override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "TitleForm:" + std::to_string(state_); }

    const TitleLandscape& GetLandscape() const { return *landscape_; }

private:
    // Results of the slot's menu
    static constexpr int SLOT_CONTINUE = 0, SLOT_NEW_GAME = 1, SLOT_DELETE = 2;

    void ChangeState(int state);
    void ResetPeople();
    bool UpdatePoundKey();
    void Restart();
    void UpdateMenu();
    void UpdateSlots();
    void Choose(int choice);

    void NewGame();  // asks for the names
    void StartNewGame();
    void ContinueGame();
    void DeleteGame();
    void EnterVillage();
    void Fail(const std::string& message, const std::exception& error);

    void DrawLogo(Graphics& g, int top);
    void DrawMenu(Graphics& g, int height);
    void DrawDebugLines(Graphics& g);

    int state_ = STATE_MENU;
    int selMenu_ = MENU_START;
    SlotView slots_;
    Ref<TitleLandscape> landscape_;
    Ref<NewGameWindow> newGameDialog_;
    int poundPressCnt_ = 0;  // updates in which the hash key has been held
    bool star_ = false;      // held long enough: a small red star tells so until the title is left
};

}  // namespace vadrin::form
