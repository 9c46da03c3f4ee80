// The functions that open windows, one for each kind. They push the window above the form that is running and return
// it, for whoever wants its result_. Each is defined beside its window.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::form {

// ---- story/

/// Saves the game in play and tells how it went. Before it replaces another one it asks.
Ref<SubForm> OpenSave();
Ref<SubForm> OpenEnding();  // empty, and stays until its opener pops it

// ---- menu/

Ref<SubForm> MakeMainMenu();  // not opened: the village keeps one and pushes it again and again
Ref<SubForm> OpenWarMenu(int x, int y);
/// The result: 0 continue, 1 begin anew, 2 delete. Before each it asks the question, if there is one.
Ref<SubForm> OpenSlotMenu(int x, int y, const Array<std::string>& questions);
/// Reorders the opener's list of characters, and with it a mark for each if it has any.
Ref<SubForm> OpenSortMenu(Ints& charas, Ptr<Array<bool>> marks = nullptr, bool byCorps = false);

// ---- building/

Ref<SubForm> OpenBuild();
Ref<SubForm> OpenFacility(MapChip& cell);
Ref<SubForm> OpenFacility(const ChipModel& model);  // one that isn't built
Ref<SubForm> OpenMaterials(int item = 0);           // with the cursor on that one
Ref<SubForm> OpenUpkeep();
Ref<SubForm> OpenFacilityGroups();
Ref<SubForm> Announce(ChipModel& model);
Ref<SubForm> Announce(Character& villager);
Ref<SubForm> AnnounceGoods(ItemData& goods);
Ref<SubForm> AnnounceEquip(ItemData& equipment);

// ---- people/

enum class PeopleFor { STATUS, EQUIPMENT, TRAINING };
Ref<SubForm> OpenPeople(PeopleFor purpose);
Ref<SubForm> OpenPerson(Human& villager);
Ref<SubForm> OpenTraveler(Human& visitor);
Ref<SubForm> OpenAnimals();
Ref<SubForm> OpenAnimal(Character& animal);  // who has just come over to us
Ref<SubForm> OpenRecruits();
Ref<SubForm> OpenShop();
/// Whom a new game takes over. The result is a place in `charas`, or -1.
Ref<SubForm> OpenTakeList(const Ints& charas, int select);

// ---- war/

Ref<SubForm> OpenLord(const Ints& lords, int page);
Ref<SubForm> OpenTerritory(TerritoryData& land);
Ref<SubForm> OpenVillage();
Ref<SubForm> OpenSoldierPowerUp();

// ---- office/

Ref<SubForm> OpenLaboratory();
Ref<SubForm> OpenReport();
Ref<SubForm> OpenSettings();
Ref<SubForm> OpenPoints();
Ref<SubForm> OpenManual();

/// What those functions end with.
Ref<SubForm> Open(const Ref<SubForm>& window);

}  // namespace vadrin::form
