// The link between this device and the player's account. The device has a random key; the player logs
// in on a web page, which ties the key to his account, and the server then gives the device a user
// object id for it. Both lie in the preferences, and whoever has one has the account: never log them.
#pragma once
#include <atomic>
#include <exception>
#include <string>

#include "framework/core/exceptions.h"
#include "framework/shell/app/routine.h"

namespace tovan::orrin::system {

/// The account server has not answered. The message is for the player, and names the step by its code.
class AccountServerException : public TovanException {
public:
    explicit AccountServerException(const std::string& errorCode);
};

class TovanAccount {
public:
    static constexpr char PREF_KEY[] = "KEY", PREF_USROBJID[] = "USR_OBJ_ID";
    // What the key service is given: the product id for the account's pages, for the ranking page and
    // for a registration; the user object id; the friend id or the result of a registration
    static constexpr char ENC_KEY_0[] = "0", ENC_KEY_1[] = "1", ENC_KEY_2[] = "2",
                          ENC_KEY_3[] = "3", ENC_KEY_4[] = "4";
    static constexpr char ENC_PID_ERR_01[] = "E101", ENC_PID_ERR_02[] = "E102",
                          ENC_USRID_ERR_01[] = "E111", ENC_FRIID_ERR_01[] = "E121",
                          ENC_FRIID_ERR_02[] = "E122";

    // ---- Any thread

    static std::string UserObjectId();  // empty: not linked
    static bool IsLogined() { return !UserObjectId().empty(); }
    /// The player is at a page where he may log in: when he is back, the id is asked for.
    static inline std::atomic<bool> IsOpenedLoginPage = false;

    /// On a worker: waits until the player is back, and answers IsLogined. Throws AccountServerException.
    static bool OpenLoginPage();

    // ---- Main thread

    static std::string Key();  // made at its first use
    static void MakeKey();     // another one
    static void SetUserObjectId(const std::string& id);
    static void UpdateUserObjectId();  // starts UpdUsrObjIdFromSrv
    static void Resume() { UpdateUserObjectId(); }

    /// Without a reply the id stays as it is.
    static ui::Routine UpdUsrObjIdFromSrv(std::string key);
    /// Pages get their values only as the server has enciphered them. Throws AccountServerException.
    static ui::Routine Encipher(std::string value, std::string kind, std::string errorCode,
                                std::string& enciphered);
    static std::string LoginPageUrl(const std::string& encipheredPid);

private:
    static ui::Routine ShowLoginPage();

    static inline std::exception_ptr error_;  // of the last ShowLoginPage
};

}  // namespace tovan::orrin::system
