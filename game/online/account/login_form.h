// The player's account as the game shows it: a button, and the account's pages in the browser. The
// form itself shows nothing. Start a routine with IApplication::StartRoutine; when the server fails,
// it opens no page and tells the player in a window.
#pragma once
#include "framework/online/tovan_account.h"
#include "game/menus/my_form_base.h"

namespace vadrin::online {

class LoginForm final : public MyFormBase {
public:
    static constexpr int FORMID_LOGIN = 911;

    explicit LoginForm(int type = -1) : MyFormBase(FORMID_LOGIN), type_(type) { touchBegin_ = 0; }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "LoginForm"; }

    // ---- The link. These three on any thread, all else on the main one.

    static std::string GetUsrObjId() { return TovanAccount::UserObjectId(); }
    static bool IsLogined() { return TovanAccount::IsLogined(); }
    static bool isOpenLoginPage() { return TovanAccount::IsOpenedLoginPage; }

    static std::string GetKey() { return TovanAccount::Key(); }
    static void SetKey() { TovanAccount::MakeKey(); }
    static void ResetUsrObjId();

    // ---- Routines

    static Routine GetUsrObjIdFromSrv(std::string key);
    /// The account's page if the server knows the device, else the login.
    static Routine CheckOpenPage();
    static Routine OpenLoginPage();
    static Routine OpenMyPage();
    static Routine OpenFriendSearch();
    /// Runs `work`; the message of its AccountServerException goes into a window.
    static Routine ShowingErrors(Routine work);

    // ---- The button, for a screen that offers it. A tap: CheckOpenPage. Held: the link is dropped.

    static void DrawButton(Graphics& g, int x, int y);
    static bool OnButtonTouch(const TouchEvent& e);  // false: used up

    const int type_;

private:
    int select_ = 0;
    static inline int64_t touchBegin_ = 0;  // 0: the button isn't held
};

}  // namespace vadrin::online
