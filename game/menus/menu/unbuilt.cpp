// Windows of this folder that are still being built: nothing opens.
#include "game/menus/windows.h"

namespace vadrin::form {

Ref<SubForm> MakeMainMenu() { return nullptr; }
Ref<SubForm> OpenWarMenu() { return nullptr; }
Ref<SubForm> OpenSlotMenu(int, int, int) { return nullptr; }

}  // namespace vadrin::form
