// What the player says before a game begins: the names of village and family and, once he has finished a game, who of
// its people comes along. The title keeps the window, so that what was typed is still there when it opens again.
#pragma once
#include <string>

#include "game/menus/sub_form.h"

namespace vadrin::form {

class NewGameWindow final : public SubForm {
public:
    static constexpr int RESULT_START = 1;

    NewGameWindow();

    int GetRowCount() const { return sources_.size() == 0 ? ROW_VILLAGER + 1 : ROW_SOURCE + 2; }
    int GetHeight() const { return sources_.size() == 0 ? 116 : 176; }
    std::string GetVillagerName() const;  // as the player reads it, and no longer translated
    /// The name goes with him, unless the player has typed another.
    void ChooseSource(int chara);

    std::string villageName_, familyName_, villagerName_;
    /// The character of whom the new villager is a copy; -1: there is none to copy.
    int source_ = -1;

private:
    // The last row, whichever it is, starts the game.
    static constexpr int ROW_VILLAGE = 0, ROW_FAMILY = 1, ROW_VILLAGER = 2, ROW_SOURCE = 3;

    void Step() override;
    void Paint(Graphics& g) override;

    bool IsOnStart() const { return select_ == GetRowCount() - 1; }
    void Choose();
    void AskName(const std::string& label, int length, std::string NewGameWindow::*name);
    void PaintName(Graphics& g, int row, const TextFormat& format, const std::string& name,
                   int right, int y);
    void PaintVillager(Graphics& g, const Window& wnd);

    Ints sources_;
};

}  // namespace vadrin::form
