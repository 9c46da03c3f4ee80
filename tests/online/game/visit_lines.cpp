// Visits, the install bonus and the news in online_game.
//     do visit         opens the list of villages; "do visit send": with the player's own on its way
//     do visit save    the manual save, as the system menu makes it
//     do visit home    loads that again, and writes the system save
//     do bonus         opens the bonus form. Its book is kept as "install.bin"
//     do bonus link    as if the player had logged in to his account
//     do news          fetches them on a worker; logs "news: " and the entries, or "news: none"
#include "framework/core/java/j_thread.h"
#include "framework/media/image.h"
#include "framework/online/tovan_account.h"
#include "framework/shell/app/pass_over.h"
#include "game/online/bonus/install_form.h"
#include "game/online/bonus/install_manager.h"
#include "game/online/news_form.h"
#include "game/online/tovan_service.h"
#include "game/online/visits/match_form.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "host/host.h"
#include "tests/online/game/online_line.h"

using namespace vadrin;
using namespace vadrin::online;

namespace {

host::Pixel ColorOf(const MapChip& cell, bool isOurs) {
    if (cell.Check(ChipModel::FLAG_RIVER)) return {90, 160, 220};
    if (cell.GetModelType() == ChipModel::TYPE_ROAD) return {225, 200, 150};
    if (!isOurs) return {70, 110, 60};
    return cell.GetBuilding() ? host::Pixel{190, 70, 50} : host::Pixel{140, 200, 90};
}

/// What can be seen of the map, from above.
Bytes MakeThumbnail(const Map& map) {
    constexpr int SIZE = 48;
    const int columns = map.mcViewRight_ - map.mcViewLeft_ + 1,
              rows = map.mcViewBottom_ - map.mcViewTop_ + 1;
    std::vector<host::Pixel> pixels;
    for (int i = 0; i < SIZE * SIZE; ++i) {
        const MapChip& cell = *map.GetCell(map.mcViewLeft_ + i % SIZE * columns / SIZE,
                                           map.mcViewBottom_ - i / SIZE * rows / SIZE);
        pixels.push_back(ColorOf(cell, map.CheckLot(&cell)));
    }
    return host::encodePng(SIZE, SIZE, pixels);
}

void GoHome(AppData& game) {
    game.LoadGame(AppData::currentSaveSlot_);
    game.frmGame_ = MakeRef<GameForm>();
    FormManager::GetInstance()->ChangeCurrentForm(game.frmGame_);
    game.SaveSystem();
}

void Visit(const std::string& rest) {
    if (rest == "home") return GoHome(Game());
    if (rest == "save") return Game().SaveGame();
    if (rest == "send") MatchForm::upload_ = MakeThumbnail(*Game().map_);
    FormManager::GetInstance()->Push(MakeRef<MatchForm>(MatchForm::TYPE_MATCHING));
}

void Bonus(const std::string& rest) {
    if (rest == "link") return TovanAccount::SetUserObjectId("u1");
    if (!InstallManager::GetInstance()) {
        const host::Path file = host::get().files->data() / "install.bin";
        MyInstall& book = *MyInstall::GetInstance();
        if (const auto stored = host::readFile(file)) book.Load(*stored);
        std::function<void()>& store = TovanService::GetInstance()->storeRecord_;
        store = [&book, file, others = store] {
            host::writeFile(file, book.Write());
            if (others) others();
        };
    }
    FormManager::GetInstance()->Push(MakeRef<InstallForm>(InstallForm::TYPE_INSTALL_BONUS));
}

std::string Describe(const NewsForm& news) {
    if (!news.isNewsActive()) return "none";
    std::string text;
    for (size_t i = 0; i < news.GetIntroList().size(); ++i) {
        text += std::to_string(news.GetBnrImgList()[i]->GetWidth()) + " " + news.GetIntroList()[i] +
                " " + news.GetBnrIntroList()[i] + " " + news.GetUrlList()[i] + ";";
    }
    return text;
}

void News(const std::string&) {
    JThread([] {
        NewsForm& news = *NewsForm::GetInstance();
        PassOver([&] { news.GetNewsData(); });
        OnMain([&] { host::get().log("news: " + Describe(news)); });  // also when it repeats
    }).Start();
}

const OnlineLine VISIT("visit", Visit), BONUS("bonus", Bonus), NEWS("news", News);

}  // namespace
