#include "tests/game/game_host.h"

#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"

using namespace vadrin;

ScreenHost& GameScreen() {
    static ScreenHost screen(240, 280);
    return screen;
}

AppData& NewGame() {
    static AppData* const game = [] {
        GameScreen();
        AppData::GetInstance()->LoadResources();
        return AppData::GetInstance();
    }();
    game->LoadTables(
        JarInflater(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_XLS)));
    game->InitSystemSaveData();
    game->FitMetCharacters();
    game->LoadTakeData();
    game->InitSaveData();
    game->ResetRows();
    game->ClearReports();
    return *game;
}

std::string TableText(int columns, const std::map<int, std::string>& cells) {
    std::string line;
    for (int i = 0; i < columns; ++i) {
        const auto cell = cells.find(i);
        line += (i > 0 ? "\t" : "") + (cell == cells.end() ? "0" : cell->second);
    }
    return line;
}

Picture Paint(const std::function<void(Graphics& g)>& draw) {
    GameScreen().nextFrame();
    Graphics::InitGUIGroup();
    Graphics g;
    g.BeginGLRender(true);
    draw(g);
    g.EndGLRender(true);
    Graphics::EndGUIGroup();
    return GameScreen().picture();
}
