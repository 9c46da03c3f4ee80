// A screen that offers what the game doesn't: the buttons of migration, account and ranking, and the
// guard with its overlay. It lies over the title or the village, which stand still meanwhile.
//     do desk                      opens it; `do start` does so while the game is locked
//     do migration                 the same, and the migration's menu above it
//     do migration force           sets the flag with which cancelling asks no question
//     do migration state           logs "migration state N"
//     do account tap|search|wait   what the button does; the friend search; a worker's login
//     do ranking PROC TYPE SCORE   what the button would do; `do ranking all`: the overall page
//     do saveall                   both saves of the village in play
//     do die                       the program is killed
// The addresses of the pages that open over the desk go to "pages.txt" in the data folder.
// With the option --size 480x854 the three buttons lie at (100, 60), (240, 60) and (380, 60).
#include <csignal>
#include <fstream>
#include <sstream>

#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"
#include "game/online/account/login_form.h"
#include "game/online/account/ranking_form.h"
#include "game/online/migration/migration.h"
#include "game/online/migration/migration_form.h"
#include "game/online/tovan_service.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "tests/online/game/online_line.h"

namespace vadrin::online {
namespace {

class Desk final : public MyFormBase {
public:
    Desk() : MyFormBase(FORMID_DESK) {}

    bool Update() override {
        MyFormBase::Update();
        if (!Migration::GetInstance()->Update(*this) || Migration::IsMigrationStarted())
            return true;
        SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
        if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
        return true;
    }
    void Draw(Graphics& g) override {
        if (!Migration::GetInstance()->Draw(g) || !Active()) return;
        Migration::DrawButton(g, 50, 30);
        LoginForm::DrawButton(g, 120, 30);
        RankingForm::DrawButton(g, 190, 30, "1", "1,234", RankingForm::PROC_TYPE_SET_VIEW);
    }
    bool OnTouchEvent(TouchEvent& e) override {
        return Migration::OnTouchEvent(e) && LoginForm::OnButtonTouch(e) &&
               RankingForm::OnButtonTouch(e);
    }
    bool ProcessEvent(const AppEvent& event) override {
        if (event.Type == AppEventType::Browser)
            std::ofstream(host::get().files->data() / "pages.txt", std::ios::app)
                << event.Args.at(0) << "\n";
        return false;
    }
    std::string ToString() const override { return "Desk"; }

private:
    static constexpr int FORMID_DESK = 990;
};

void OpenDesk(const std::string& = {}) { FormManager::GetInstance()->Push(MakeRef<Desk>()); }

void DoMigration(const std::string& what) {
    Migration& migration = *Migration::GetInstance();
    if (what == "force") {
        migration.migSave_.ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 1;
    } else if (what == "state") {
        host::get().log("migration state " + std::to_string(migration.GetState()));
    } else {
        OpenDesk();
        FormManager::GetInstance()->Push(MigrationForm::CreateMigration());
    }
}

void WaitForLogin() {
    try {
        Log::Always(TovanAccount::OpenLoginPage() ? "account linked" : "account not linked");
    } catch (const AccountServerException& error) { Log::Always("account: " + error.Message()); }
}

void DoAccount(const std::string& what) {
    if (what == "wait") return JThread(WaitForLogin).Start();
    IApplication::StartRoutine(what == "search" ? LoginForm::OpenFriendSearch()
                                                : LoginForm::CheckOpenPage());
}

void DoRanking(const std::string& words) {
    if (words == "all") return IApplication::StartRoutine(RankingForm::OpenAllRankPage());
    int proc = 0;
    std::string type, score;
    std::istringstream(words) >> proc >> type >> score;
    RankingForm::DoProcRanking(proc, type, score);
}

const OnlineLine DESK("desk", OpenDesk), MIGRATION("migration", DoMigration),
    ACCOUNT("account", DoAccount), RANKING("ranking", DoRanking);
const OnlineLine SAVE_ALL("saveall", [](const std::string&) {
    for (const bool automatic : {true, false}) Game().SaveGame(automatic);
});
const OnlineLine DIE("die", [](const std::string&) { std::raise(SIGKILL); });

}  // namespace
}  // namespace vadrin::online
