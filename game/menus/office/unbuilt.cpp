// Windows of this folder that are still being built: nothing opens.
#include "game/menus/windows.h"

namespace vadrin::form {

Ref<SubForm> OpenLaboratory() { return nullptr; }
Ref<SubForm> OpenReport() { return nullptr; }
Ref<SubForm> OpenSettings() { return nullptr; }
Ref<SubForm> OpenPoints() { return nullptr; }

}  // namespace vadrin::form
