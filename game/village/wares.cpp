/*
 * Decides whether a ware can be bought, carries out the purchase of one piece, and counts the
 * pieces that villagers wear.
 */
#include "game/village/wares.h"

#include "game/state/app_data.h"

namespace vadrin::village {

bool IsOnSale(const ItemData& item) {
    return item.state_ == ItemData::STATE_COMPLETE && item.Check(ItemData::FLAG_SHOP) &&
           (item.saleNum_ > 0 || item.infinitySale_);
}

void Buy(ItemData& item) {
    Game().SubMoney(item.price_, AppData::REPORT_SHOP);
    ++item.stock_;
    ++item.buyNum_;
    item.RaisePrice();
    if (!item.infinitySale_) --item.saleNum_;
}

int CountWorn(const ItemData& item) {
    if (!item.CheckEquip()) return 0;
    int worn = 0;
    for (const Character& chara : Game().characters_) {
        // Compares identity, not content: `item` has to be the very record that the characters'
        // equipment refers to.
        worn += chara.CheckVillage() && chara.GetEquip(item.GetEquipPosition()) == &item;
    }
    return worn;
}

}  // namespace vadrin::village
