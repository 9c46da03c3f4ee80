// A thing: tools, weapons, clothes, materials, goods, plans of facilities.
#pragma once
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

class ItemData final : public BaseData {
public:
    static constexpr int STATE_UNFINDED = 0, STATE_FINDED = 1, STATE_RESEARCH = 2,
                         STATE_COMPLETE = 3;
    static constexpr int CATEGORY_ITEM = 0, CATEGORY_ARMS = 1, CATEGORY_HELM = 2,
                         CATEGORY_ARMOR = 3, CATEGORY_SPECIAL = 4, CATEGORY_MATERIAL = 6,
                         CATEGORY_GOODS = 7, CATEGORY_BUILD = 8, CATEGORY_ETC = 9;
    static constexpr int EQUIP_HP = 0, EQUIP_STR = 1, EQUIP_SHT = 2, EQUIP_WRK = 3,
                         EQUIP_OFFENSE = 4, EQUIP_DEFENSE = 5, EQUIP_SEARCH = 6;
    static constexpr int ARMSTYPE_HAND = 0, ARMSTYPE_SWORD = 1, ARMSTYPE_SPEAR = 2,
                         ARMSTYPE_BOW = 3, ARMSTYPE_GUN = 4;
    static constexpr int EQUIPSPECIAL_THROW = 0, EQUIPSPECIAL_PET = 1, EQUIPSPECIAL_HEAL = 2;
    static constexpr int EQUIPTERM_HUMAN = 1, EQUIPTERM_ANIMAL = 2, EQUIPTERM_MALE = 4,
                         EQUIPTERM_FEMALE = 8;
    static constexpr int FLAG_INIT_FIND = 1, FLAG_VADRIN = 2, FLAG_SHEATH_EMPTY = 4, FLAG_SHOP = 8,
                         FLAG_DEFAULT_GOODS = 16, FLAG_BAT = 32, FLAG_BACK = 64, FLAG_TAKE = 128,
                         FLAG_TOVAN_ARMOR = 256, FLAG_TOVAN_VADRIN = 512;
    static constexpr int PURCHASE_NUM = 0;
    static constexpr int PRICE_MAX = 200000;

    static const Array<std::string> CATEGORYNAMES, ARMSTYPENAME;
    static const Ints EQUIPORDER_ARMS, EQUIPORDER_ARMORS;
    static const Ints EQUIPARMS_STATUS, EQUIPARMOR_STATUS;  // order of the status values in windows

    void Load(const std::string& src);
    void NewGame();
    /// `delay`: its notice waits until the others have gone.
    void ChangeState(int state, bool delay = false);
    void Find(bool delay = false);  // can be researched now, or needs no research

    bool CheckTerm() override { return FindWhenDue(*this); }
    int GetTiming() const override { return timing_; }
    bool CheckNotFind() const override { return state_ == STATE_UNFINDED; }
    int GetIcon() const { return icon_; }
    int GetProductMaterialTotal() const;
    int GetEquipPosition() const;  // slot of a character, -1 none
    bool CheckEquip() const { return category_ >= CATEGORY_ARMS && category_ <= CATEGORY_SPECIAL; }
    bool CheckEquipTerm(int bits) const { return (equipTerm_ & bits) != 0; }
    bool CheckStock() const { return category_ >= CATEGORY_ITEM && category_ <= CATEGORY_SPECIAL; }
    int GetSymbolSeb() const;  // animation of resGame_ for a pile of it
    void RaisePrice();         // after a purchase

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    // From the table
    std::string name_;
    int category_ = 0;
    int icon_ = 0, image_ = 0;
    int firstStock_ = 0, firstPrice_ = 0;
    int labTimeMax_ = 0, labCost_ = 0;  // research; -1: needs none
    Ints2 labScript_;
    Ints purchaseData_;
    int purchaseRaise_ = 0;
    Ints2 purchaseScript_;
    int productTime_ = 0;
    Ints productFacility_;
    Ints2 productMaterial_;  // {item, count}
    Ints saleFacility_;
    int armsType_ = 0;
    int shot_ = 0;  // row of flightData_, -1 none
    int attackCount_ = 0, throwOffense_ = 0, length_ = 0;
    Ints strikeMotionRatio_;
    int targetSide_ = 0, targetRange_ = 0, targetReach_ = 0;  // reach 0: only the next one
    Ints equipImages_, equipStatus_;
    Ints equipSpecial_;  // {kind, value}; a pet's value is its character
    int equipTerm_ = 0;
    Ints2 data_;
    int timing_ = 0;
    Ints2 termsScript_, findsScript_, execsScript_;
    std::string explain_;
    bool infinitySale_ = false;  // the merchant never runs out of it

    // In the present game
    int state_ = STATE_UNFINDED;
    bool new_ = false;
    int stock_ = 0, saleNum_ = 0, buyNum_ = 0, price_ = 0;
    int goodsMakes_ = 0, goodsSales_ = 0;

private:
    void AnnounceComplete(bool delay);
    void ExplainResearch();
    void Tell(int popId, const std::string& text, bool delay);
};

}  // namespace vadrin::data
