// The title screen: the logo over the landscape, and its menu. It gives the player's volumes to the sound and puts
// the people of the tables back to the start of a game.
#pragma once
#include <string>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

class TitleForm final : public MyFormBase {
public:
    static constexpr int STATE_MENU = 0;
    static constexpr int MENU_START = 0, MENU_RANKING = 1, MENU_END = 2;

    TitleForm();
    ~TitleForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "TitleForm:" + std::to_string(STATE_MENU); }

private:
    void ResetPeople();
    void UpdateStar();
    void UpdateMenu();
    void DrawLandscape(Graphics& g, int width, int height) const;
    void DrawLogo(Graphics& g, int top);
    void DrawMenu(Graphics& g, int height);

    int selMenu_ = MENU_START;
    int camX_ = 0;           // how far the landscape has moved to the left
    int poundPressCnt_ = 0;  // updates in which the hash key has been held
    bool star_ = false;      // held long enough: a small red star tells so until the title is left
};

}  // namespace vadrin::form
