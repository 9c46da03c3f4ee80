// The base of all windows of the game: placement, waiting, opening, scrolling and closing. A kind of
// window is a class of its own that overrides SetUp, Step, Paint, TearDown and Labels, as
// story/dialog_window.h does. Other rooms open it through windows.h.
//
// Whoever opens a window keeps a Ref to it and reads result_ in its own next update.
#pragma once
#include <cstdint>
#include <optional>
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

    ~SubForm() override;

    // ---- Windows that everybody opens (story/)

    /// A text and buttons between tabs, or 了解 alone. The result is the chosen button, or -1 when
    /// the player went back; a window of TYPE_DIALOG2 can't be left so.
    static Ref<SubForm> MakeDialog(const std::string& text, const std::string& buttons = "",
                                   int defaultSelect = 0);
    static Ref<SubForm> MakeDialog(int type, const std::string& text, const std::string& buttons);

    /// A record of AppData::talks_, by number or as it stands. `arg` fills its placeholders.
    static Ref<SubForm> MakeTalkForm(int msgId, const std::optional<std::string>& arg);
    static Ref<SubForm> MakeTalkForm(const std::string& text,
                                     const std::optional<std::string>& arg);
    /// Pages between tabs, or in a list up to its first empty one. Speaker -1: the game's SAVEI_TALK_CHARA.
    static Ref<SubForm> MakeTalkForm(int characterIndex, const std::string& text,
                                     const std::optional<std::string>& arg);
    static Ref<SubForm> MakeTalkForm(int charaIndex, int talkType,
                                     const Array<std::string>& textList,
                                     const std::optional<std::string>& arg);
    static Ref<SubForm> MakeEvent(const std::string& description, const std::string& arg);
    static Ref<SubForm> MakeNews(int id, const std::string& arg);
    static Ref<SubForm> MakeWait(int wait);  // unseen, for so many updates

    // ---- Its life on the stack

    bool Init() final;
    bool Update() final;
    void Draw(Graphics& g) final;
    bool Finish() final;
    bool CheckMainWindow() final { return false; }
    /// Cursor, scroll position and page. A kind answers its own values and passes the rest on.
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const final;
    /// For error reports, beside ToString. A window has nothing to add.
    Array<std::string> GetNotes() const { return {}; }
    bool IsMenu() const final;
    bool IsMainMenu() const final { return type_ == TYPE_MAIN_MENU; }
    bool IsMenuWatchDisp() const final;
    void SetSoftlabel();
    static bool RemoveAllMenuForms();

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
    static void DrawScroll(Graphics& g, const Window& wnd, int num, int showMax, int expand,
                           int /*value*/, int selectValueType) {
        DrawScroll(g, wnd, num, showMax, expand, selectValueType);
    }

    // Rows as the toolkit draws them, for this window (sub_form_rows.cpp); margin 1 and anchor 0 unless given.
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
    int page_ = 0, pagesNum_ = 0;

    int jingle_ = -1;       // to be played at the next update; opening clears it
    int wait_ = 0;          // updates until it shows
    bool waitArg_ = false;  // what lies below is seen meanwhile
    /// It is deaf to touches for 500 ms of the steady clock from then on; 0: at once.
    int64_t touchInvalidTime_ = 0;
    Ref<DelayEvent> delayEvent_;  // the script that goes on when it closes

protected:
    explicit SubForm(int type, int x = 0, int y = 0);

    struct SoftLabels {
        int left, right;  // AppData::SOFT_
    };

    // ---- What a kind overrides

    virtual void SetUp() {}  // each time it is opened
    virtual void Step() {}   // once a frame while it is on top and waits no more
    /// Before each picture, seen or not: for a window whose x_ and y_ follow the view.
    virtual void Arrange() {}
    virtual void Paint(Graphics&) {}  // in 240 x 240
    virtual void TearDown() {}        // each time it closes
    /// Asked after SetUp and after every Step. Here: those of the table of kinds.
    virtual SoftLabels Labels() const;

    bool CheckSelectKey() const;
    bool IsSkipping() const;  // a developer runs through everything that is said

    int frame_ = 0;  // for the kind to count its animation; 0 when it opens

private:
    struct Kind;  // what sets a kind apart
    static const Kind& ConfigData(int type);

    std::array<int, 2> GetPlace() const;
    bool IsSeen() const;
    void DrawBelow(Graphics& g);
    void ResumeScript();

    bool untilActiveHide_ = true;  // until the first update

    static inline int bkSize_ = 0;
};

}  // namespace vadrin::form
