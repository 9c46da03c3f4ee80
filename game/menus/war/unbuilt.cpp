// Windows of this folder that are still being built: nothing opens.
#include "game/menus/windows.h"

namespace vadrin::form {

Ref<SubForm> OpenLord(const Ints&, int) { return nullptr; }
Ref<SubForm> OpenTerritory(TerritoryData&) { return nullptr; }

}  // namespace vadrin::form
