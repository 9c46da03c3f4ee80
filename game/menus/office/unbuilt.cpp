// Windows of this folder that are still being built: nothing opens.
#include "game/menus/windows.h"

namespace vadrin::form {

Ref<SubForm> OpenLaboratory() { return nullptr; }

}  // namespace vadrin::form
