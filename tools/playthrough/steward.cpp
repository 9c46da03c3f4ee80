/*
 * Looks after people and goods: research, purchases, recruits, training and equipment. AddWishes
 * only collects what is possible now, except that it visits a new shop at once; the work is in the
 * functions stored with the wishes, which run later if the player picks one. These open a window,
 * choose a row by number and report success by looking at the game's data again, not by trusting
 * the input.
 */
#include "tools/playthrough/steward.h"

#include "game/menus/people/chara_list.h"
#include "game/menus/war/departure.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/village/people/human.h"
#include "game/village/wares.h"

namespace vadrin::playthrough {

namespace {

/// The place of a row among those of its table that a window lists.
template <class Row, class Listed>
int RowOf(const Table<Row>& table, const Row& wanted, Listed listed) {
    // Counts the listed rows with a lower id, so it fits windows that list by id. If 2, 5 and 9
    // are listed, 9 is in row 2. The filter has to be the window's own, or another row gets
    // chosen.
    int row = 0;
    for (const Row& other : table) row += other.id_ < wanted.id_ && listed(other);
    return row;
}

bool IsSubject(const ItemData& item) {
    return item.state_ == ItemData::STATE_FINDED && item.labTimeMax_ != -1;
}

bool IsForSale(const ItemData& item) { return Game().Check(AppData::FLAG_SHOP) && IsOnSale(item); }

bool IsCandidate(const Character& chara) {
    // Who lives in the village already is found by SearchHuman and can't be hired again.
    return chara.type_ == Character::TYPE_VILLAGER && chara.state_ == Character::STATE_FINDED &&
           !Game().SearchHuman(chara.id_);
}

/// What it is worth in a fight. An animal comes before all else that can be carried.
int Merit(const ItemData* item) {
    // An empty slot counts 0, so anything with a merit above that improves it. A healing item of
    // 60 counts 30, an animal with offense 20 counts 120.
    if (!item) return 0;
    if (item->category_ != ItemData::CATEGORY_SPECIAL) return AppData::Sum(item->equipStatus_);
    const int kind = item->equipSpecial_[0], value = item->equipSpecial_[1];
    if (kind == ItemData::EQUIPSPECIAL_PET)
        return 100 + Game().characters_[value]->GetStatus(Character::STATUS_OFFENSE);
    return kind == ItemData::EQUIPSPECIAL_HEAL ? value / 2 : item->throwOffense_;
}

}  // namespace

void Steward::AddWishes(Wishes& wishes) {
    // Tried at every look until the game has noted the event.
    if (Game().Check(AppData::FLAG_SHOP) && !Game().CheckAlreadyEvent(AppData::EVENT_SHOP_IN)) {
        OpenShop();
        console_.Settle();
    }
    WishResearch(wishes);
    WishPlans(wishes);
    WishRecruits(wishes);
    // Those proposed for the army are trained with more urgency than the rest, and they alone get
    // equipment. A lazy player skips the training but still equips.
    const Ints fighters = ProposeArmy(*Game().lordVillage_);
    for (const int id : GetCandidates()) {
        Character& chara = *Game().characters_[id];
        const bool fights = AppData::Search(fighters, id) != -1;
        if (!temper_.lazy) WishTraining(wishes, chara, fights ? Wish::ORDINARY : Wish::IDLE);
        for (int slot = 0; fights && slot < Character::EQUIP_END; ++slot)
            WishEquipment(wishes, chara, slot);
    }
}

void Steward::WishResearch(Wishes& wishes) {
    AppData& game = Game();
    if (!game.Check(AppData::FLAG_SHOP) || !game.Check(AppData::FLAG_LAB)) return;
    // One subject at a time: while another is being researched there is nothing to wish for.
    if (game.save_->ints[AppData::SAVEI_RESEARCH_ITEM] != -1) return;
    for (const ItemData& item : game.itemData_) {
        if (!IsSubject(item)) continue;
        // The reference is to the row in the game's own table, so it still holds when the wish is
        // fulfilled after this loop.
        wishes.push_back({"research " + item.name_, item.labCost_, Wish::EAGER, [this, &item] {
                              OpenLaboratory();
                              console_.Choose(SubForm::TYPE_LABORATORY,
                                              RowOf(Game().itemData_, item, IsSubject));
                              console_.Settle();
                              // A subject that has been taken up no longer passes the filter; if
                              // it still does, the choice has failed.
                              return !IsSubject(item);
                          }});
    }
}

void Steward::WishPlans(Wishes& wishes) {
    // Goods that nobody can wear. Those bought before still pass, because they keep their row in
    // the window; they are left out below, where the wish is made.
    static constexpr auto isPlan = [](const ItemData& item) {
        return IsForSale(item) && !item.CheckEquip();
    };
    for (const ItemData& item : Game().itemData_) {
        if (!isPlan(item) || item.buyNum_ > 0) continue;
        wishes.push_back({"buy " + item.name_, item.price_, Wish::EAGER, [this, &item] {
                              OpenShop();
                              console_.Choose(SubForm::TYPE_SHOP,
                                              RowOf(Game().itemData_, item, isPlan));
                              console_.Settle();
                              return item.buyNum_ > 0;
                          }});
    }
}

void Steward::WishRecruits(Wishes& wishes) {
    for (const Character& chara : Game().characters_) {
        if (!IsCandidate(chara)) continue;
        wishes.push_back({"hire " + chara.name_, chara.GetCost(), Wish::EAGER, [this, &chara] {
                              OpenRecruits();
                              // If the window doesn't come, the wish counts as failed and the
                              // player leaves it until next month.
                              if (!console_.Await(SubForm::TYPE_EMPLOY)) return false;
                              // Recruits are shown one to a page: for row 2 the right key is
                              // pressed twice.
                              for (int page = RowOf(Game().characters_, chara, IsCandidate);
                                   page > 0; --page)
                                  console_.Press(host::Key::Right);
                              console_.Select();
                              console_.Settle();
                              return !IsCandidate(chara);
                          }});
    }
}

void Steward::WishTraining(Wishes& wishes, Character& chara, int worth) {
    // At the highest level there is nothing left to pay for.
    if (chara.CheckMaxLevel()) return;
    wishes.push_back({"train " + chara.name_, chara.GetLevelUpCost(), worth, [this, &chara] {
                          // The level is noted first, as its rise is the only proof that the
                          // training took place.
                          const int level = chara.level_;
                          const int row = AppData::Search(ListVillagers(), chara.id_);
                          OpenPeople(PeopleFor::TRAINING);
                          // The second choice needs the window that the first one opens, so it is
                          // skipped if that failed.
                          if (console_.Choose(SubForm::TYPE_CHARALIST, row))
                              console_.Choose(SubForm::TYPE_CHARAINFO, 0);
                          console_.Settle();
                          return chara.level_ > level;
                      }});
}

// The best there is, if it is clearly better than what he has. Who came with a bow or a gun keeps to it.
void Steward::WishEquipment(Wishes& wishes, Character& chara, int slot) {
    const Ptr<ItemData> worn = chara.GetEquip(slot);
    // What is in stock costs nothing more, so such a wish comes before all that have a price.
    auto priceOf = [](const ItemData& item) { return item.stock_ > 0 ? 0 : item.price_; };
    Ptr<const ItemData> best;
    for (const ItemData& item : Game().itemData_) {
        if (item.GetEquipPosition() != slot || !chara.CheckEquip(item) ||
            (item.stock_ < 1 && !IsForSale(item)))
            continue;
        // With empty hands a reach of 0 is required.
        if (slot == Character::EQUIP_ARMS && item.targetReach_ != (worn ? worn->targetReach_ : 0))
            continue;
        // From stock anything better will do; a purchase must be more than 30 per cent better.
        // With 10 worn, 11 from stock is enough, but from the shop it takes 14.
        if (Merit(&item) <= Merit(worn) * (item.stock_ > 0 ? 100 : 130) / 100) continue;
        // Stock goes before merit: 12 from stock beats 40 from the shop. Among equals the first
        // one stays.
        if (!best ||
            std::pair(item.stock_ > 0, Merit(&item)) > std::pair(best->stock_ > 0, Merit(best)))
            best = &item;
    }
    if (!best) return;
    wishes.push_back({"equip " + chara.name_ + " with " + best->name_, priceOf(*best),
                      slot == Character::EQUIP_ARMS ? Wish::ORDINARY : Wish::IDLE,
                      [this, &chara, best] { return Equip(chara, *best); }});
}

bool Steward::Equip(Character& chara, const ItemData& item) {
    const Ptr<Human> human = Game().SearchHuman(chara.id_);
    if (!human) return false;
    const int slot = item.GetEquipPosition();
    // This window lists more than WishEquipment considers: things that somebody wears, and shop
    // goods whether or not they would be an improvement. All of them take up rows, so they have to
    // be counted.
    const int row = RowOf(Game().itemData_, item, [slot](const ItemData& other) {
        const bool inShop =
            other.state_ == ItemData::STATE_COMPLETE && Game().Check(AppData::FLAG_SHOP);
        return other.GetEquipPosition() == slot &&
               (inShop || other.stock_ > 0 || CountWorn(other) > 0);
    });
    OpenPerson(*human);
    // The slot's number is also its row in the person's window; choosing it opens the list of
    // things for that slot.
    if (console_.Choose(SubForm::TYPE_CHARAINFO, slot)) console_.Choose(SubForm::TYPE_EQUIP, row);
    console_.Settle();
    return chara.equip_[slot] == item.id_;
}

}  // namespace vadrin::playthrough
