// Windows of this folder that are still being built: nothing opens.
#include "game/menus/windows.h"

namespace vadrin::form {

Ref<SubForm> OpenBuild() { return nullptr; }
Ref<SubForm> OpenFacility(MapChip&) { return nullptr; }
Ref<SubForm> OpenMaterials() { return nullptr; }
Ref<SubForm> OpenUpkeep() { return nullptr; }
Ref<SubForm> OpenFacilityGroups() { return nullptr; }
Ref<SubForm> Announce(ChipModel&) { return nullptr; }
Ref<SubForm> Announce(Character&) { return nullptr; }
Ref<SubForm> AnnounceGoods(ItemData&) { return nullptr; }
Ref<SubForm> AnnounceEquip(ItemData&) { return nullptr; }

}  // namespace vadrin::form
