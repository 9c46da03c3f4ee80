// A column of entries that grows open, with a finger on the chosen one. A menu of the game says which entries it has
// and what each does; keys, touches, layout and the picture are the same for all.
#pragma once
#include <optional>
#include <string>

#include "framework/core/java/vector.h"
#include "game/menus/sub_form.h"

namespace vadrin::form {

class Menu : public SubForm {
public:
    static constexpr int MENU_SYSTEM = 0, MENU_SAVE = 1, MENU_CONFIG = 2, MENU_TUTORIAL = 3,
                         MENU_RANKING = 4, MENU_EXIT = 5, MENU_CONTINUE = 6, MENU_NEWGAME = 7,
                         MENU_DELETE = 8, MENU_TITLE = 9, MENU_INFO = 10, MENU_BUILD = 11,
                         MENU_PERSON = 12, MENU_TRAINING = 13, MENU_EQUIP = 14, MENU_STATUS = 15,
                         MENU_LORD = 16, MENU_EMPLOY = 17, MENU_SHOP = 18, MENU_LAB = 19,
                         MENU_MATERIAL = 20, MENU_VILLAGE = 21, MENU_RETIRE = 22,
                         MENU_FACILITY_LIST = 23, MENU_REPORT = 24, MENU_GENERAL = 25,
                         MENU_SORT_LEVEL = 26, MENU_SORT_OFFENSE = 27, MENU_SORT_DEFENSE = 28,
                         MENU_SORT_HP = 29, MENU_SORT_STR = 30, MENU_SORT_SHT = 31,
                         MENU_SORT_WRK = 32, MENU_SORT_CORPS = 33, MENU_SORT_SKILL = 34,
                         MENU_ANIMAL = 35;
    /// A blank at the end gives a label a translation of its own.
    static const Array<std::string> MENU_STR;
    /// Rows overlap by a pixel. The lower ones are for a view that is short of space.
    static constexpr int MENUHEIGHT_L = 26, MENUHEIGHT_M = 24;

    struct Entry {
        int id;
        bool enabled;
    };

    const Vector<Entry>& GetEntries() const { return menus_; }
    int GetRowStep() const { return menuHeight_ - 1; }

protected:
    /// Each has its width and its pair of frames in RESCOM_SEB_MENU.
    enum class Look { MAIN, PLAIN, NARROW };

    Menu(int type, int x, int y, Look look = Look::PLAIN) : SubForm(type, x, y), look_(look) {}

    /// At every opening.
    virtual void AddEntries() = 0;
    /// Disabled entries come here, too.
    virtual void Choose(Entry entry) = 0;
    /// An update in which nothing was chosen.
    virtual void CheckOtherKeys() {}
    /// The question in dialog_ was answered with its first button.
    virtual void Confirmed() {}
    /// What a row has besides its label; (x, y) is its top left corner.
    virtual void Decorate(Graphics&, int /*id*/, int /*x*/, int /*y*/) {}
    virtual void UpdateMenuLayout() {}

    void AddMenu(int menuId, bool enabled = true) { menus_.Add({menuId, enabled}); }
    /// A question that ends in Confirmed or in nothing. The cursor begins on "no".
    void Ask(const std::string& question) { Push(question, BUTTONSTR_HAI_IIE, 1); }
    /// Of the view, without what the pad covers.
    int GetFreeHeight() const;

    void SetUp() override;
    void Arrange() final { UpdateMenuLayout(); }
    void Step() override;
    void Paint(Graphics& g) override;

    int menuHeight_ = MENUHEIGHT_L;

private:
    static constexpr int OPEN = 3;  // frame_ of a menu that has grown to its size

    std::optional<Entry> FrameMenu();
    void Grow();
    bool HasSideKeys() const;
    int GetWidth() const;
    void DrawMenu(Graphics& g);
    void DrawRow(Graphics& g, int index, int x, int y);
    void DrawLabel(Graphics& g, int index, int x, int y) const;

    const Look look_;
    Vector<Entry> menus_;
    float menuFrameDecimal_ = 0;
};

}  // namespace vadrin::form
