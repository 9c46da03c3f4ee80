// For the tests of languages and of the support screen. Files lie in the data folder.
//     do translate TEXT    logs "reads" and the text as the player would read it
//     do support [REPORT]  opens the support screen, after a failure with this text; "debug": a developer's
//     do game              writes the game in play to "game.bin"
//     do put N             the slot of record N looks used; "N.bin", if there is one, becomes the record
//     do take NAME         writes the payload of each record to "NAME N.bin", and logs "errors" and the error log
//     do fail TEXT         is the error log
#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/record_store.h"
#include "game/startup/support/sp_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "host/host.h"
#include "tests/online/game/online_line.h"

using namespace vadrin;

namespace {

host::Path File(const std::string& name) { return host::get().files->data() / (name + ".bin"); }

const OnlineLine TRANSLATE("translate", [](const std::string& text) {
    host::get().log("reads " + Language::LT(text));
});

const OnlineLine SUPPORT("support", [](const std::string& report) {
    Config::DEBUG = report == "debug";
    const IOException error(report);
    const bool failed = !report.empty() && !Config::DEBUG;
    FormManager::GetInstance()->Push(MakeRef<SpForm>(failed ? &error : nullptr));
});

const OnlineLine GAME("game",
                      [](const std::string&) { host::writeFile(File("game"), Game().PackGame()); });

const OnlineLine PUT("put", [](const std::string& number) {
    const SaveRecord record = SaveRecord::All().at(std::stoi(number) - 1);
    if (const auto bytes = host::readFile(File(number))) record.Write(*bytes);
    Property game({}, AppData::defSaveI_, AppData::defSaveL_, AppData::defSaveS_, {});
    game.strs[AppData::SAVES_NAME] = Language::LT("山桜の里");
    record.SetSummary(game);
    Game().SaveSystem();
});

const OnlineLine TAKE("take", [](const std::string& name) {
    for (int n = 0; n <= AppData::RSSYS_AUTO2; ++n) {
        PassOver([&] {
            host::writeFile(File(name + " " + std::to_string(n)),
                            RecordStore::ReadRecord(AppData::RS_SYSTEM, n));
        });
    }
    host::get().log("errors [" + Game().sysSave_->strs[AppData::SYSSAVES_ERROR].value_or("") + "]");
});

const OnlineLine FAIL("fail", [](const std::string& text) {
    Game().sysSave_->strs[AppData::SYSSAVES_ERROR] = text;
    Game().SaveSystem();
});

}  // namespace
