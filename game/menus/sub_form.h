// The one window form of the game. Its kind, fixed when it is made, says what it shows and does; all kinds share
// placement, opening, scrolling and closing. A kind is a row of configData_ and the operations it names there, in a
// source of its own: sub_form_dialog.cpp.
//
// Whoever opens a window keeps a Ref to it and reads result_ in its own next update.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/java/ref.h"
#include "game/menus/my_form_base.h"

namespace vadrin::form {

class SubForm : public MyFormBase {
public:
    static constexpr int TYPE_TALK = 0, TYPE_DIALOG = 1, TYPE_MAIN_MENU = 2, TYPE_INFO_MENU = 3,
                         TYPE_SYSTEM_MENU = 4, TYPE_PERSON_MENU = 5, TYPE_WAR_MENU = 6,
                         TYPE_EVENT = 7, TYPE_CONFIG = 8, TYPE_MANUAL = 9, TYPE_SAVE = 10,
                         TYPE_NEWS = 11, TYPE_WAIT = 12, TYPE_CLEARPOINT = 13, TYPE_ENDING = 14,
                         TYPE_SAVE_MENU = 16, TYPE_BUILD = 17, TYPE_BUILD_INFO = 18,
                         TYPE_SALELIST = 19, TYPE_TERRITORY = 20, TYPE_CHARAINFO = 21,
                         TYPE_CHARALIST = 22, TYPE_NEW_BUILD = 23, TYPE_NEW_VILLAGE = 24,
                         TYPE_NEW_GOODS = 25, TYPE_NEW_EQUIP = 26, TYPE_LORD = 27, TYPE_EMPLOY = 28,
                         TYPE_SHOP = 29, TYPE_FORCE_EDIT = 30, TYPE_FORCE_MEMBERS = 31,
                         TYPE_LABORATORY = 32, TYPE_SOLDIER_POWERUP = 33, TYPE_LEVELUP = 34,
                         TYPE_NEWGAME = 35, TYPE_MATERIAL = 36, TYPE_FORMATION = 37,
                         TYPE_EQUIP = 38, TYPE_VILLAGE = 39, TYPE_UPKEEP = 40,
                         TYPE_FACILITY_GROUP_LIST = 41, TYPE_FACILITY_LIST = 42,
                         TYPE_TAKECHARA = 43, TYPE_DIALOG2 = 44, TYPE_REPORT = 45,
                         TYPE_SORT_MENU = 46, TYPE_ANIMAL = 47, TYPE_TRAVELER = 48;

    // Rows that a list shows at once
    static constexpr int SHOW_SALELIST_H = 6, SHOW_EQUIP_H = 6, SHOW_CHARALIST_H = 7,
                         SHOW_DISPATCH_H = 6, SHOW_SHOP_H = 6, SHOW_RESEARCH_H = 6,
                         SHOW_FORMATION_H = 7, SHOW_FACILITY_H = 7, SHOW_UPKEEP_H = 7,
                         SHOW_EFFECT_H = 7;
    static constexpr char BUTTONSTR_HAI_IIE[] = "はい\tいいえ";

    explicit SubForm(int type) : SubForm(type, 0, 0) {}
    SubForm(int type, int x, int y);
    ~SubForm() override;

    // ---- Dialogs (sub_form_dialog.cpp): a text and buttons between tabs, or 了解 alone. The result is the
    // chosen button, or -1 when the player went back; a window of TYPE_DIALOG2 can't be left so.

    static Ref<SubForm> MakeDialog(const std::string& text, const std::string& buttons = "",
                                   int defaultSelect = 0);
    static Ref<SubForm> MakeDialog(int type, const std::string& text, const std::string& buttons);
    void InitDialog(const std::string& text, const std::string& buttons);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool CheckMainWindow() override { return false; }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override;
    bool IsMenu() const override;
    bool IsMainMenu() const override { return type_ == TYPE_MAIN_MENU; }
    void SetSoftlabel();

    // ---- Lists (sub_form_lists.cpp): `num` entries, of which `showMax` are seen

    /// The cursor by the up and down keys, wrapping at the ends; the list follows it.
    void ScrollControl(int num, int showMax) { select_ = ScrollControl(num, showMax, select_); }
    int ScrollControl(int num, int showMax, int value);
    void ScrollUpdate(int num, int showMax) { ScrollUpdate(num, showMax, select_); }
    void ScrollUpdate(int num, int showMax, int value);
    /// In pages: up and down stay on the page, left and right turn it. On the last page the cursor may stand
    /// beyond the last entry.
    void ScrollControlTable(int num, int showMax);
    void ScrollUpdateTable(int num, int showMax);
    /// The scroll bar beside the window's box.
    static void DrawScroll(Graphics& g, const Window& wnd, int num, int showMax, int expand,
                           int selectValueType);

    // Rows as AppData draws them, for this window (sub_form_rows.cpp); margin 1 and anchor 0 unless given.
    using Box = std::array<int, 4>;
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, bool active, bool cursor);
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                    bool cursor);
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                    int margin, bool cursor);
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                    int margin, bool cursor, int32_t color);
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                    bool active, bool cursor);
    Box DrawCommand(const TextFormat& lf, Graphics& g, const std::string& str, int x, int y,
                    int anchor, bool active, bool cursor);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, bool active, bool cursor);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                   bool cursor);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                   int margin, bool cursor);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                   int margin, bool cursor, int32_t color);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                   bool active, bool cursor);

    // ---- Texts

    static void SetColor(Graphics& g, bool b, int r1, int g1, int b1, int r2, int g2, int b2);
    /// Another size until BackFontSize, and for translated texts only when `lan` is 1. One size is kept, not many.
    static void PushFontSize(Graphics& g, int size, int lan);
    static void BackFontSize(Graphics& g);
    /// A text that reveals itself; `autoScale`: it shrinks to the height.
    static TextLayout CreateTextLayout(int width, int height, int speed, int32_t color,
                                       int lineSpace, std::string_view text = {},
                                       bool autoScale = true);

    const int type_;
    int x_ = 0, y_ = 0;
    int dialogId_ = -1;  // by which an opener tells its dialogs apart
    int errLine_ = -1;   // for error reports

    // Where the player is in it; kept when the window is opened again
    int select_ = 0;                           // cursor
    int scrollValue_ = 0, scrollMaximum_ = 0;  // first visible row
    int page_ = 0, pagesNum_ = 0, tab_ = 0;
    int buildCategory_ = 0;
    // What these mean is up to the kind.
    int value1_ = 0, value2_ = 0, mode_ = 0, arg1_ = 0, arg2_ = 0;

    int jingle_ = -1;       // to be played at the next update; opening clears it
    int wait_ = 0;          // updates until it shows
    bool waitArg_ = false;  // what lies below is seen meanwhile
    /// It is deaf to touches for 500 ms of the steady clock from then on; 0: at once.
    int64_t touchInvalidTime_ = 0;

private:
    struct Kind;  // what sets a kind apart
    static const Kind& ConfigData(int type);

    std::array<int, 2> GetPlace() const;
    bool IsSeen() const;
    void DrawBelow(Graphics& g);
    bool CheckSelectKey() const;

    void DrawDialog(Graphics& g);
    void UpdateDialog();

    bool untilActiveHide_ = true;  // until the first update
    int frame_ = 0;                // of the kind's animation
    std::string text_;
    Array<std::string> selectButtons_;

    static inline int bkSize_ = 0;
};

}  // namespace vadrin::form
