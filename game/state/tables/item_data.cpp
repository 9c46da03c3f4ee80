/*
 * Carries one item through a game: its table columns, its reset, its way from unfound to complete,
 * its price and its saved values. Find moves it to STATE_FINDED, runs findsScript_, and either
 * completes it at once or announces that research is possible. The transitions go through
 * ChangeState, which compares the old state with the new one to decide on notices and marks.
 * Messages leave through Tell, at once or delayed, and the wider effects land in apdat_.
 */
#include "game/state/tables/item_data.h"

#include "framework/core/log.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_fields.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

const Array<std::string> ItemData::CATEGORYNAMES{"道具", "武器", "頭",   "体",   "特殊",
                                                 "",     "材料", "商品", "施設", "その他"};
const Array<std::string> ItemData::ARMSTYPENAME{"殴", "刀", "槍", "弓", "銃"};
const Ints ItemData::EQUIPORDER_ARMS{0, 1, 2, 3, 4, 5};
const Ints ItemData::EQUIPORDER_ARMORS{0, 1, 2, 3, 4, 5};
const Ints ItemData::EQUIPARMS_STATUS{4, 5, 0, 1, 2, 3};
const Ints ItemData::EQUIPARMOR_STATUS{5, 4, 0, 1, 2, 3};

void ItemData::Load(const std::string& src) {
    const TableLine line(src);
    name_ = line.Text(0);
    category_ = line.Int(1);
    icon_ = line.Int(2);
    image_ = line.Int(3);
    firstStock_ = line.Int(4);
    firstPrice_ = line.Int(5);
    labTimeMax_ = line.Int(6);
    labCost_ = line.Int(7);
    labScript_ = line.Lists(8);
    purchaseData_ = line.List(9);
    purchaseRaise_ = line.Int(10);
    purchaseScript_ = line.Lists(11);
    // The column counts in hundreds, so 12 becomes 1200.
    productTime_ = line.Int(12) * 100;
    productFacility_ = line.List(13);
    productMaterial_ = line.Lists(14);
    saleFacility_ = line.List(15);
    armsType_ = line.Int(16);
    shot_ = line.Int(17);
    attackCount_ = line.Int(18);
    throwOffense_ = line.Int(19);
    length_ = line.Int(20);
    strikeMotionRatio_ = line.List(21);
    targetSide_ = line.Int(22);
    targetRange_ = line.Int(23);
    targetReach_ = line.Int(24);
    equipImages_ = line.List(25);
    equipStatus_ = line.List(26);
    equipSpecial_ = line.List(27);
    equipTerm_ = line.Int(28);
    data_ = line.Lists(29);
    timing_ = line.Int(30);
    termsScript_ = line.Lists(31);
    findsScript_ = line.Lists(32);
    execsScript_ = line.Lists(33);
    explain_ = line.Text(34);
    flag_ = line.Int(35);

    constexpr int GOODS_TIME = 1000;
    // Goods take the fixed 1000, whatever their column says, so this has to follow the line that
    // reads it.
    if (category_ == CATEGORY_GOODS) productTime_ = GOODS_TIME;
    // For a shop item an amount of 0 means an endless supply, not an empty shelf. NewGame still
    // copies that 0 into saleNum_, so tests for "sold out" must ask infinitySale_ too.
    infinitySale_ = Check(FLAG_SHOP) && purchaseData_[PURCHASE_NUM] == 0;
}

void ItemData::NewGame() {
    new_ = false;
    stock_ = firstStock_;
    buyNum_ = goodsMakes_ = goodsSales_ = 0;
    // Has to be set before the ChangeState below, because AnnounceComplete stays silent about
    // equipment with saleNum_ under 1.
    saleNum_ = purchaseData_[PURCHASE_NUM];
    price_ = firstPrice_;
    // Assigned directly, since the row may still hold the state of the previous game. Were it
    // still STATE_COMPLETE, the ChangeState below would see no transition and would neither
    // announce the item nor send a pet to the village.
    state_ = STATE_UNFINDED;
    // Unlike Find, this runs neither findsScript_ nor execsScript_; items known from the start
    // change only their state.
    if (Check(FLAG_INIT_FIND)) ChangeState(labTimeMax_ == -1 ? STATE_COMPLETE : STATE_FINDED);
}

void ItemData::ChangeState(int state, bool delay) {
    // state_ keeps the old state until the assignment further down, and these tests rely on that.
    // Completing an item twice therefore announces it once.
    if (state == STATE_COMPLETE && state_ != STATE_COMPLETE) {
        // A pet is a character: completing its item puts the character named by equipSpecial_[1]
        // into the village.
        if (category_ == CATEGORY_SPECIAL && equipSpecial_[0] == EQUIPSPECIAL_PET) {
            apdat_.characters_[equipSpecial_[1]]->ChangeState(Character::STATE_VILLAGE);
        }
        AnnounceComplete(delay);
    }
    // Steps 0 to 1 and 1 to 3 set the mark. Going from 0 straight to 3, or from 2 to 3, leaves
    // new_ as it was.
    if ((state == STATE_FINDED && state_ == STATE_UNFINDED) ||
        (state == STATE_COMPLETE && state_ == STATE_FINDED)) {
        new_ = true;
    }
    state_ = state;
    // takeItems_ is tested first so that the mark is written once and not at every completion. If
    // writing fails, the error is logged and the new state stands.
    if (state == STATE_COMPLETE && Check(FLAG_TAKE) && !apdat_.takeItems_[id_]) {
        apdat_.takeItems_[id_] = true;
        try {
            apdat_.SaveTakeData();
        } catch (const std::exception& error) {
            Log::Always(std::string("mark of an item: ") + error.what());
        }
    }
}

// Nothing here checks whether the item was found before: on a complete one it would set the state
// back to STATE_FINDED, so callers have to ask CheckNotFind first.
void ItemData::Find(bool delay) {
    ChangeState(STATE_FINDED, delay);
    apdat_.ExecuteScript(findsScript_, name_);
    // Without research the item passes through both states in one call, and its execsScript_ runs
    // here because no research will end to run it.
    if (labTimeMax_ == -1) {
        ChangeState(STATE_COMPLETE, delay);
        apdat_.ExecuteScript(execsScript_, name_);
        return;
    }
    Tell(AppData::POPUP_ASSIST, Language::LT("『<co=0,0,255><0></co>』が研究可能", name_), delay);
    apdat_.On(AppData::FLAG_LAB);
    ExplainResearch();
}

void ItemData::AnnounceComplete(bool delay) {
    if (CheckEquip() || category_ == CATEGORY_BUILD) {
        // Equipment and plans are announced as arrivals at the shop, so with nothing to sell there
        // is no message.
        if (saleNum_ < 1 && !infinitySale_) return;
        Tell(AppData::POPUP_SHOP, Language::LT("『<co=0,0,255><0></co>』を入荷", name_), delay);
    } else if (category_ == CATEGORY_MATERIAL) {
        Tell(AppData::POPUP_ASSIST,
             Language::LT("新しい材料『<co=0,0,255><0></co>』を扱えます", name_), delay);
    } else if (category_ == CATEGORY_GOODS && !Check(FLAG_DEFAULT_GOODS)) {
        // The tab separates the two names, the item's for <0> and the facility's for <1>.
        // saleFacility_[0] must name an existing row of chipModels_.
        const std::string names = name_ + "\t" + apdat_.chipModels_[saleFacility_[0]]->name_;
        Tell(AppData::POPUP_ASSIST,
             Language::LT("『<co=0,0,255><0></co>』<co=0,0,255><1></co>で販売可能", names), delay);
        // Caught here because ChangeState has not yet stored the new state when it calls this; an
        // exception passing through would leave the item incomplete.
        try {
            apdat_.ExecEventOnce(AppData::EVENT_NEWGOODS, names, {id_});
        } catch (const std::exception& error) { Log::Always(error.what()); }
    }
}

/// The first corps and the first technique that can be researched.
void ItemData::ExplainResearch() {
    int corps = -1;
    // With several SCR_CORPS lines the last one wins. A line {17, 2} gives corps 2, whose long
    // name is 鉄砲隊.
    for (const Ints& line : execsScript_) {
        if (line[0] == EventData::SCR_CORPS) corps = line[1];
    }
    if (corps != -1) {
        apdat_.ExecEventOnce(AppData::EVENT_FIRST_RESEARCH_FORCE,
                             LordData::SOLDIERTYPENAMES_LONG[corps]);
    }
    if (EventData::CheckScript(execsScript_, EventData::SCR_TECK)) {
        apdat_.ExecEventOnce(AppData::EVENT_FIRST_TECHNOLOGY, name_);
    }
}

void ItemData::Tell(int popId, const std::string& text, bool delay) {
    delay ? apdat_.AddPopupScriptBuffer({}, popId, text) : apdat_.AddPopupMessage(popId, text);
}

int ItemData::GetProductMaterialTotal() const {
    int total = 0;
    for (const Ints& material : productMaterial_) total += material[1];
    return total;
}

// Slots follow the order of the categories: weapons (1) give 0 and special equipment (4) gives 3.
int ItemData::GetEquipPosition() const { return CheckEquip() ? category_ - CATEGORY_ARMS : -1; }

int ItemData::GetSymbolSeb() const {
    switch (id_) {
        case AppData::ITEM_WOOD: return AppData::RESGAME_SEB_MATERIAL_LOG;
        case AppData::ITEM_IRON: return AppData::RESGAME_SEB_MATERIAL_ORE;
        case AppData::ITEM_GOLD: return AppData::RESGAME_SEB_MATERIAL_GOLD;
        default: return AppData::RESGAME_SEB_MATERIAL_FOOD;
    }
}

void ItemData::RaisePrice() {
    if (purchaseRaise_ < 1) return;
    // The share of purchaseRaise_ that is added falls by 10 points every five purchases: 80
    // percent for purchases 1 to 5, 70 for 6 to 10, and 10 from the 36th on.
    const int percent = std::clamp(80 - (buyNum_ - 1) / 5 * 10, 10, 80);
    // Capped first, then rounded down to a multiple of 10: a price of 1000 with a raise of 55 at
    // 80 percent gives 1044, stored as 1040.
    price_ = std::min(price_ + purchaseRaise_ * percent / 100, PRICE_MAX) / 10 * 10;
}

namespace {

// One list serves writing and reading, so both keep the same order; moving, adding or dropping a
// line changes the layout of saved games. The category comes from the table, which must be loaded
// before a game is read.
template <class Archive, class Row>
void Fields(Archive a, Row& row) {
    a.Byte(row.state_);
    a.Bool(row.new_);
    a.Int(row.stock_);
    a.Int(row.saleNum_);
    a.Int(row.buyNum_);
    a.Int(row.price_);
    if (row.category_ != ItemData::CATEGORY_GOODS) return;
    a.Int(row.goodsMakes_);
    a.Int(row.goodsSales_);
}

}  // namespace

void ItemData::Serialize(OutputStream& os) const { Fields(FieldWriter(os), *this); }

void ItemData::Deserialize(InputStream& is) {
    Fields(FieldReader(is), *this);
    if (category_ == CATEGORY_GOODS) price_ = firstPrice_;  // the table's, also in older games
}

}  // namespace vadrin::data
