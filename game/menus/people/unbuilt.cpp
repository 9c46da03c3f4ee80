// Windows of this folder that are still being built: nothing opens.
#include "game/menus/windows.h"

namespace vadrin::form {

Ref<SubForm> OpenPeople(PeopleFor) { return nullptr; }
Ref<SubForm> OpenPerson(Human&) { return nullptr; }
Ref<SubForm> OpenTraveler(Human&) { return nullptr; }
Ref<SubForm> OpenAnimals() { return nullptr; }
Ref<SubForm> OpenRecruits() { return nullptr; }
Ref<SubForm> OpenShop() { return nullptr; }
Ref<SubForm> OpenTakeList(const Ints&, int) { return nullptr; }

}  // namespace vadrin::form
