// The session's lists of people: who joins, who is looked for, who leaves.
#include <set>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::main {

// RemoveHuman takes nobody out of `everLived_`, so those who have left are still held there.
Ptr<Human> Session::KeepHuman(const Ref<Human>& human) {
    everLived_.Add(human);
    return human;
}

Ptr<Human> Session::AddHuman(const Ref<Human>& human) {
    // The type picks the list here and again in RemoveHuman, so it must not change while the
    // person is listed.
    humans_[human->type_].Add(human);
    allHumans_.Add(human);
    return KeepHuman(human);
}

Ptr<Human> Session::CreateHuman(int type, int charaIndex) {
    return AddHuman(MakeRef<Human>(type, charaIndex));
}

// Gives the first match, or -1. The index holds only until the list changes.
int Session::SearchHumanIndex(int chara, const Vector<Ptr<Human>>& humans) {
    for (int i = 0; i < humans.Size(); ++i) {
        if (humans.ElementAt(i)->characterIndex_ == chara) return i;
    }
    return -1;
}

Ptr<Human> Session::SearchHuman(int chara, const Vector<Ptr<Human>>& humans) {
    const int index = SearchHumanIndex(chara, humans);
    return index == -1 ? nullptr : humans.ElementAt(index);
}

// Looks among the people present; one who has been removed is not found.
Ptr<Human> Session::SearchHumanId(int id) const {
    for (const Ptr<Human> human : allHumans_) {
        if (human->id_ == id) return human;
    }
    return nullptr;
}

// The house stays his: whoever comes back from a war finds it again.
void AppData::RemoveHuman(Ptr<Human> human) {
    if (!human) return;
    try {
        // The state changes and `personLeft` is told while the person is still listed and linked
        // to the workshop, so the listener can look at both.
        human->ChangeState(Human::STATE_REMOVED);
        if (const auto& left = Screens::Get().personLeft) left(*human);
        for (const Ptr<Building> building : map_->buildings_) {
            if (building->human_ == human && building->Check(ChipModel::FLAG_WORKSHOP))
                building->human_ = nullptr;
        }
        // The workshop's own pointer was cleared above; this clears the other end of the link.
        human->workshop_ = nullptr;
        allHumans_.Remove(human);
        humans_[human->type_].Remove(human);
        // Comes last, when the two lists of those present no longer lead to him.
        human->Dispose();
    } catch (const std::exception& error) {
        if (Config::PRINT) Log::Info(error.what());
    }
}

void AppData::RemoveAllHumans() {
    // A copy, because RemoveHuman takes people out of `allHumans_` while this loop runs.
    const Vector<Ptr<Human>> everybody = allHumans_;
    for (const Ptr<Human> human : everybody) RemoveHuman(human);
    // An exception caught in RemoveHuman can leave somebody listed, so the lists are emptied in
    // any case.
    allHumans_.Clear();
    for (Vector<Ptr<Human>>& ofType : humans_) ofType.Clear();
}

Ints AppData::GetAnimalList() const {
    // The set sorts the ids and drops doubles: an animal that lives in the village and is also
    // owned as an item is listed once.
    std::set<int> animals;
    for (const Character& chara : characters_) {
        if (!chara.CheckVillage()) continue;
        const bool ownPet = chara.type_ == Character::TYPE_VILLAGER && chara.GetPet() == &chara;
        if (chara.type_ == Character::TYPE_ANIMAL || ownPet) animals.insert(chara.id_);
    }
    for (const ItemData& item : itemData_) {
        // The size is tested before the entries are read: the first tells that the item is a pet,
        // the second is the animal's id.
        const bool pet = item.category_ == ItemData::CATEGORY_SPECIAL &&
                         item.equipSpecial_.size() > 1 &&
                         item.equipSpecial_[0] == ItemData::EQUIPSPECIAL_PET;
        if (pet && (item.stock_ > 0 || item.state_ == ItemData::STATE_COMPLETE))
            animals.insert(item.equipSpecial_[1]);
    }
    return {animals.begin(), animals.end()};
}

}  // namespace vadrin::main
