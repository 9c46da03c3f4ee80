// The base of all windows of the game: placement, waiting, opening, scrolling and closing. A kind of
// window is a class of its own that overrides SetUp, Step, Paint, TearDown and Labels, as
// story/dialog_window.h does. Other modules open it through windows.h.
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
    /// Kinds with other soft keys than "back", and menus, are listed in SubForm::Kind (sub_form.cpp).
    enum Type : int {
        TYPE_TALK,
        TYPE_DIALOG,
        TYPE_MAIN_MENU,
        TYPE_INFO_MENU,
        TYPE_SYSTEM_MENU,
        TYPE_PERSON_MENU,
        TYPE_WAR_MENU,
        TYPE_EVENT,
        TYPE_CONFIG,
        TYPE_MANUAL,
        TYPE_SAVE,
        TYPE_NEWS,
        TYPE_WAIT,
        TYPE_CLEARPOINT,
        TYPE_ENDING,
        TYPE_SAVE_MENU = 16,
        TYPE_BUILD,
        TYPE_BUILD_INFO,
        TYPE_SALELIST,
        TYPE_TERRITORY,
        TYPE_CHARAINFO,
        TYPE_CHARALIST,
        TYPE_NEW_BUILD,
        TYPE_NEW_VILLAGE,
        TYPE_NEW_GOODS,
        TYPE_NEW_EQUIP,
        TYPE_LORD,
        TYPE_EMPLOY,
        TYPE_SHOP,
        TYPE_FORCE_EDIT,
        TYPE_FORCE_MEMBERS,
        TYPE_LABORATORY,
        TYPE_SOLDIER_POWERUP,
        TYPE_LEVELUP,
        TYPE_NEWGAME,
        TYPE_MATERIAL,
        TYPE_FORMATION,
        TYPE_EQUIP,
        TYPE_VILLAGE,
        TYPE_UPKEEP,
        TYPE_FACILITY_GROUP_LIST,
        TYPE_FACILITY_LIST,
        TYPE_TAKECHARA,
        TYPE_DIALOG2,
        TYPE_REPORT,
        TYPE_SORT_MENU,
        TYPE_ANIMAL,
        TYPE_TRAVELER,
        TYPE_END
    };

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

    /// A record of AppData::talks_. `arg` fills its placeholders.
    static Ref<SubForm> MakeTalkForm(const std::string& record,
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
    /// A talk, an announcement, a training: it has to be seen to its end, and a script may go on then.
    bool IsUnderWay() const;
    void SetSoftlabel();
    static bool RemoveAllMenuForms();
    /// What open windows still have to tell, and to give, is not for another village.
    static void DropStories();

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
    /// Asked after SetUp and after every Step. Here: those of SubForm::Kind.
    virtual SoftLabels Labels() const;

    void IgnoreEarlierTouches();  // for 500 ms, as touchInvalidTime_ tells
    bool CheckSelectKey() const;
    bool IsSkipping() const;  // a developer runs through everything that is said

    int frame_ = 0;  // for the kind to count its animation; 0 when it opens

private:
    struct Kind;

    bool MayChangeVillage() const;
    std::array<int, 2> GetPlace() const;
    bool IsSeen() const;
    void DrawBelow(Graphics& g);
    void ResumeScript();

    bool untilActiveHide_ = true;  // until the first update

    static inline int bkSize_ = 0;
};

}  // namespace vadrin::form
