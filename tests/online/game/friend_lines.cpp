// Friends in online_game.
//     do friends           opens the list, or the entry of a nickname
//     do friends rename
//     do friends suggest   the card of the player whom the server has suggested; a touch applies
//     do friends refresh   fetches the lists on a worker
//     do friends play      from now on the time outside of windows counts, and bonuses are offered
//     do friends dump      logs "friends: " and the state of the bonuses
//     do friends mail      from now on mails are logged: "mail: subject / text", with "|" for breaks
#include "framework/bridge/plugin.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"
#include "game/online/friends/friend_form.h"
#include "game/online/friends/friend_look.h"
#include "game/state/app/form_manager.h"
#include "game/surface/game_view.h"
#include "tests/online/game/online_line.h"

using namespace vadrin;
using namespace vadrin::online;

namespace {

/// This machine, with a composer of mails.
class Mailer final : public Plugin {
public:
    Mailer() { Replace(this); }
    ~Mailer() override { Replace(nullptr); }

    JavaValue Call(const JavaObject& target, std::string_view method,
                   const JavaArgs& args) override {
        if (method != "launchMailer") return Plugin::Call(target, method, args);
        Log::Always("mail: " + std::get<std::string>(args.at(0)) + " / " +
                    StringUtil::Replace(std::get<std::string>(args.at(1)), "\n", "|"));
        return {};
    }
};

class Suggestion final : public MyFormBase {
public:
    Suggestion() : MyFormBase(FriendForm::FORMID_FRIEND) {}

    bool Update() override {
        if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return true;
        const FriendData& friends = *MyFriend::GetInstance();
        Push(friends.GetCurrentForm(friends.GetRandomFriend()));
        return Pop();
    }

    void Draw(Graphics& g) override {
        if (const auto card = friend_look::DrawRandomFriend(g, view_->GetGameWidth() / 2, 100)) {
            const auto [x, y, w, h] = *card;
            GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, w, h);
        }
    }
};

Routine CountPlayTime() {
    for (;;) {
        const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
        if (top && top->CheckMainWindow()) MyFriend::GetInstance()->UpdatePlayTime();
        co_await NextFrame();
    }
}

void Dump(const FriendData& friends) {
    const auto slot = [&](int index) { return std::to_string(friends.friSave_.ints[index]); };
    Log::Always("friends: own " + slot(FriendData::FRISAVEI_MINUTE_MY) + ", unpaid " +
                slot(FriendData::FRISAVEI_MINUTE_DIFF) + ", tickets " +
                std::to_string(friends.GetPlayBonus()) + ", new " +
                std::to_string(friends.newFriendList_.size()));
}

void Friends(const std::string& rest) {
    FriendData& friends = *MyFriend::GetInstance();
    FormManager& forms = *FormManager::GetInstance();
    if (rest.empty()) {
        forms.Push(friends.GetCurrentForm());
    } else if (rest == "rename") {
        forms.Push(FriendForm::Make(FriendForm::TYPE_RENAME));
    } else if (rest == "suggest") {
        forms.Push(MakeRef<Suggestion>());
    } else if (rest == "refresh") {
        JThread([&friends] { friends.RefreshFriendList(); }).Start();
    } else if (rest == "play") {
        IApplication::StartRoutine(CountPlayTime());
    } else if (rest == "mail") {
        static Mailer mailer;
    } else if (rest == "dump") {
        Dump(friends);
    } else {
        throw IllegalArgumentException(rest);
    }
}

const OnlineLine FRIENDS("friends", Friends);

}  // namespace
