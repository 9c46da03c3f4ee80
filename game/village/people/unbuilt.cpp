// People who stand where they are put, until the map is there to walk on.
#include "game/state/app_data.h"
#include "game/village/people/arrivals.h"
#include "game/village/people/human.h"
#include "game/village/people/people_tick.h"

namespace vadrin::village {

// The other constructor delegates to this one, so apdat_ is bound for both.
Human::Human() : apdat_(Game()) {}
Human::Human(int type, int characterIndex) : Human() {
    type_ = type;
    characterIndex_ = characterIndex;
}
void Human::Dispose() { state_ = STATE_REMOVED; }
void Human::Control() {}
// True means that the person stays; a false would have him removed.
bool Human::Update() { return true; }
void Human::RecordPosition() {}
// characterIndex_ is used as it is, so it must be set before anybody asks for the character.
Ptr<Character> Human::GetCharacter() const { return apdat_.characters_[characterIndex_]; }
void Human::SetPosition(float x, float y, int dir) { x_ = x, y_ = y, dir_ = dir; }
void Human::SetPosition(Place place, int dir) { SetPosition(place[0], place[1], dir); }
Place Human::GetPixel() const { return {TruncInt(x_), TruncInt(y_)}; }
Place Human::GetLocation() const { return {}; }
// Callers get no cell and no building here, and must test for null before they use either.
Ptr<MapChip> Human::GetMapChip() const { return nullptr; }
Ptr<Building> Human::GetBuilding() const { return nullptr; }
int Human::GetPowerMax() const { return 20; }
void Human::ChangeState(int state) { state_ = state; }
void Human::ClearQueue() { line_ = {}; }
void Human::ReturnQueue() {}
void Human::ReturnHome(bool) {}
void Human::SetWorkshop(Ptr<Building> workshop) { workshop_ = workshop; }
// Saving and reading throw rather than pass over people in silence, so a stream is not left
// without their data unnoticed.
void Human::Serialize(OutputStream&) const { throw IOException("people can't be saved yet"); }
void Human::Deserialize(InputStream&, int) { throw IOException("people can't be read yet"); }
void Human::DeserializeFinal(const Map&) {}
int Cargo::GetPickTotal() const { return 0; }

// Neither Control nor Update is called from here, so nobody moves or is removed by a tick.
void TickPeople() {}
void AppearTraveler() {}
// It has to return a reference, and there is nobody to refer to, so it throws.
Human& AppearNewVillager(Character&, Place, bool, bool) { throw Exception("there is no map yet"); }

}  // namespace vadrin::village
