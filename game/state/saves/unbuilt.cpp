// Until there is a map to play on, a game has only its rows, and no save comes about.
#include "game/state/app_data.h"

namespace vadrin::main {

void AppData::NewData() {
    ResetRows();
    InitCheckScriptData();
}

void AppData::NewGame(int, const std::string&, const std::string&, int, const std::string&) {
    throw IOException("no map");
}

void AppData::LoadGame(int, bool) { throw IOException("no map"); }
void AppData::SaveGame(bool) { throw IOException("no map"); }

}  // namespace vadrin::main
