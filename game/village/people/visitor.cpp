/*
 * Leads a visitor from shop to shop, through his purchases and out of the village. TravelerAction
 * draws a door by lot from weights left in points_ on the sellers, notes the building in visit_
 * and queues him there, or sends him to the exit. At the counter BuyAtCounter is driven by frame_:
 * goods are taken first, paid for later, and at the end he leaves the line. Purchases link the two
 * halves: a model he has bought from is not offered to him again, and the number of trips decides
 * when he has had enough.
 */
#include "game/village/people/visitor.h"

#include <algorithm>
#include <climits>

#include "game/state/app_data.h"
#include "game/toolkit/texts.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/errands.h"
#include "game/village/people/walking.h"
#include "game/village/queues.h"

namespace vadrin::village {
namespace {

using Sellers = ShortList<Ptr<Building>, 256>;

constexpr int SHOPS_MAX = 2, CONTENT_WITH_ONE_PERCENT = 30;
constexpr int MINIMUM_SALE = 10;
constexpr int SOLD_OUT_BALLOON_TICKS = 40, SOLD_OUT_TIMES_UNTIL_ADVICE = 10;
constexpr int SLOPE_PAUSE_TICKS = 10;

/// Ticks since the visitor came to the counter.
struct Timetable {
    int pay, leave;
};
constexpr int TICK_COUNTED = 1, TICK_CHOOSE = 9;
// TICK_CHOOSE must stay below both pay times, and each pay below its leave, or he would pay before
// choosing or be gone before paying.
constexpr Timetable IN_A_SHOP{25, 40}, AT_THE_FARM_GATE{15, 25};

bool IsShop(const Building& seller) { return seller.model_->type_ == ChipModel::TYPE_SHOP; }
bool SellsOwnProduce(const Building& seller) { return seller.model_->productItems_.size() > 0; }

/// The player lets visitors buy this material where it is produced.
bool IsForSale(int item) {
    // The comparison comes first, so items beyond ITEM_GOLD don't reach past the policies in the
    // save.
    return item <= AppData::ITEM_GOLD &&
           Game().save_->ints[AppData::SAVEI_POLICY_FOODS + item] == 1;
}

int& PurchasesAt(Human& visitor, const ChipModel& model) {
    // Counted by model, not by building, so a purchase at one shop also rules out others of its
    // model. The model must be among salableChipModels_.
    return visitor.purchases_
        .visitedChipCount_[AppData::Search(Game().salableChipModels_, model.id_)];
}

// ---- Where to go

int CountOnOffer(const Building& seller) {
    if (seller.model_->type_ != ChipModel::TYPE_PRODUCT) return seller.GetStockTotal();
    int units = 0;
    for (int item : seller.model_->productItems_)
        units += IsForSale(item) ? seller.stock_[item] : 0;
    return units;
}

int CountWaiting(const Building& seller) {
    return GetQueueNum(Game(), seller.mapchip_->xi_, seller.mapchip_->yi_, Human::TYPE_TRAVELER);
}

/// By what will be left when those ahead have bought; 0 when that is nothing.
int GetAttraction(const Human& visitor, const Building& seller, int onOffer) {
    const int waiting = CountWaiting(seller);
    // In a shop everyone waiting is expected to take 2; elsewhere a single one waiting puts him
    // off. A shop with 10 on offer and 3 waiting leaves 4: 4 * 500 + 1000 = 3000, doubled or
    // halved by affinity. Other sellers get a tenth.
    const int left = IsShop(seller) ? onOffer - 2 * waiting : waiting == 0 ? onOffer : 0;
    if (left < 1) return 0;
    int weight = left * 500 + 1000;
    const int affinity = visitor.GetCharacter()->GetAffinity(*seller.model_);
    if (affinity == -1) weight /= 2;
    if (affinity == 1) weight *= 2;
    return IsShop(seller) ? weight : weight / 10;
}

/// Each with its weight in points_. A newcomer who finds nothing on offer tries the emptiest of the sold-out shops.
void ListSellers(Human& visitor, Sellers& sellers) {
    Sellers soldOut;
    for (Ptr<Building> seller : Game().map_->GetMapChips(ChipModel::FLAG_SALE)) {
        if (PurchasesAt(visitor, *seller->model_) > 0) continue;
        if (const int onOffer = CountOnOffer(*seller); onOffer >= 1) {
            seller->points_ = GetAttraction(visitor, *seller, onOffer);
            // A seller whose goods are all spoken for by the line is dropped here and does not
            // count as sold out either.
            if (seller->points_ > 0) sellers.push_back(seller);
        } else if (seller->model_->type_ != ChipModel::TYPE_PRODUCT) {
            soldOut.push_back(seller);
        }
    }
    // The trip count is still 0 only before the first errand; later on, finding nothing sends him
    // home.
    if (!sellers.empty() || visitor.purchases_.towardFacilityCount_ != 0) return;

    int shortest = INT_MAX;
    for (Ptr<Building> seller : soldOut) {
        const int waiting = CountWaiting(*seller);
        // Keeps all that share the shortest line: with 2, 1 and 1 waiting, the second clears the
        // first and the third joins it. They then get equal weights.
        if (waiting < shortest) sellers.clear();
        if (waiting <= shortest) sellers.push_back(seller);
        shortest = std::min(shortest, waiting);
        seller->points_ = 100;
    }
}

bool HasHadEnough(const Human& visitor) {
    const int shops = visitor.purchases_.towardFacilityCount_;
    // Two trips are enough for everybody; after one, 30 in 100 stop. Trips count even when nothing
    // was bought.
    return shops >= SHOPS_MAX || (shops == 1 && AppData::Random(100) < CONTENT_WITH_ONE_PERCENT);
}

/// A building takes part in the draw with each cell by which it can be entered.
Ptr<MapChip> ChooseDoor(Human& visitor) {
    Sellers sellers;
    ListSellers(visitor, sellers);
    if (sellers.empty()) return nullptr;
    const auto [xi, yi] = visitor.GetLocation();
    const Cells& doors = Game().map_->GetRouteMapDFS(xi, yi, Human::MOVE_RANGE).GetDoors(sellers);
    ShortList<int, 512> weights;
    // One weight for each door, in the same order, so a building with two doors in reach has twice
    // the chance.
    for (Ptr<MapChip> door : doors) weights.push_back(door->GetBuilding()->points_);
    const int drawn = AppData::RandomChoice(weights);
    return drawn == -1 ? nullptr : doors.ElementAt(drawn);
}

/// The list of gates changes as the village grows: then the nearest will do. None on a map without gates.
Ptr<MapChip> FindExit(const Human& visitor) {
    const Buildings& gates = Game().map_->modelTypeTable_[ChipModel::TYPE_GATE];
    if (visitor.exitGate_ >= 0 && visitor.exitGate_ < gates.Size()) {
        return gates.ElementAt(visitor.exitGate_)->mapchip_;
    }
    const auto nearest = std::ranges::min_element(gates, {}, [&visitor](Ptr<Building> gate) {
        return SquaredDistance(gate->mapchip_->GetCenter(), visitor.GetPixel());
    });
    return nearest == gates.end() ? nullptr : (*nearest)->mapchip_;
}

// ---- At the counter

int GetSaleItem(const Building& seller) {
    // The first of its own products that is for sale, or else saleItem_; -1 tells BuyAtCounter
    // that there is nothing to wait for.
    const Ints& produce = seller.model_->productItems_;
    const auto item = std::ranges::find_if(produce, IsForSale);
    return item == produce.end() ? seller.saleItem_ : *item;
}

/// By lot, the more plentiful the likelier; -1 when nothing is for sale.
int ChooseProduce(const Building& seller) {
    const Ints& produce = seller.model_->productItems_;
    // When nothing is in stock, each product for sale gets a weight of 1, so that he still settles
    // on one and ends up with 0 units of it. Otherwise the empty ones get 0, and stocks of 3 and 1
    // weigh 301 and 101.
    const int unlikely = CountOnOffer(seller) > 0 ? 0 : 1;
    ShortList<int, 128> weights;
    for (int item : produce) {
        const int units = seller.stock_[item];
        weights.push_back(!IsForSale(item) ? 0 : units > 0 ? units * 100 + 1 : unlikely);
    }
    const int drawn = AppData::RandomChoice(weights);
    return drawn == -1 ? -1 : produce[drawn];
}

void TakeGoods(Human& visitor, Building& seller) {
    const int hundredths = seller.GetPurchaseNum();
    // The remainder is a chance: 250 hundredths make 2, and in half the cases 3.
    const int wanted = hundredths / 100 + (AppData::Random(100) < hundredths % 100);
    Purchases& buying = visitor.purchases_;
    buying.buyItem_ = SellsOwnProduce(seller) ? ChooseProduce(seller) : seller.saleItem_;
    // buyNum_ is left as it was, so the later steps must look at buyItem_ first, as they do.
    if (buying.buyItem_ == -1) return;
    buying.buyNum_ = std::min(wanted, seller.stock_[buying.buyItem_]);
    if (buying.buyNum_ >= 1) visitor.cargo_.Pick(buying.buyItem_, buying.buyNum_, &seller);
}

/// A popular shop gets a fifth of its popularity on top.
int GetTip(const Building& seller) {
    if (seller.GetSpec(ChipModel::SPEC_TYPE) != ChipModel::SPECEFF_POPULARITY) return 0;
    const int popularity = seller.GetSpec(ChipModel::SPEC_VALUE);
    // A popularity of 13 gives 2, and 1 more in 3 cases out of 5.
    return popularity / 5 + (AppData::Random(5) < popularity % 5);
}

/// The amount floats up from the head, above a balloon if there is one.
void AddMoney(const Human& payer, int money, int report) {
    Game().AddMoney(money, report);
    const auto [xi, yi] = payer.GetLocation();
    const int y = payer.figure_.headTopY_ - (payer.fukidashiNo_ == -1 ? 6 : 16);
    Game().effects_->AddEffectSurplus(xi, yi, payer.figure_.headCenterX_, y, money);
}

void Pay(Human& visitor, Building& seller) {
    Purchases& buying = visitor.purchases_;
    ItemData& item = *Game().itemData_[buying.buyItem_];
    // 2 units at a price of 3 come to 6 and are raised to 10; the tip is added after that.
    const int money = std::max(buying.buyNum_ * item.price_, MINIMUM_SALE) + GetTip(seller);
    buying.buyLog_.Add({item.id_, buying.buyNum_, money});
    AddMoney(visitor, money, AppData::REPORT_GOODS);
    seller.thisMonthProfit_ += money;
    seller.model_->thisMonthProfit_ += money;
    // From now on ListSellers passes over this model. A visit without a purchase doesn't get here
    // and leaves it open.
    ++PurchasesAt(visitor, *seller.model_);
    item.goodsSales_ += buying.buyNum_;
    if (IsShop(seller) && seller.GetStockTotal() == 0) Game().ExecEventOnce(AppData::EVENT_SOLDOUT);
}

void FindSoldOut(Building& shop) {
    const int times = ++Game().save_->ints[AppData::SAVEI_SINAGIRE_COUNT];
    shop.SetFukidashi(AppData::FUKIDASHI_SINAGIRE, SOLD_OUT_BALLOON_TICKS);
    // The count is kept in the save and shared by all shops; the advice becomes due at the
    // eleventh time.
    if (times > SOLD_OUT_TIMES_UNTIL_ADVICE) Game().ExecEventOnce(AppData::EVENT_SINAGIRE);
}

void TellOfFirstSale(const Purchases& bought) {
    if (bought.buyItem_ == -1 || bought.buyNum_ < 1) return;
    if (Game().CheckAlreadyEvent(AppData::EVENT_PURCHASE_HAWKER)) return;
    const int money = bought.buyNum_ * Game().itemData_[bought.buyItem_]->price_;
    Game().ExecEvent(AppData::EVENT_PURCHASE_HAWKER,
                     std::to_string(bought.buyNum_) + "\t" + FormatMoney(money));
}

}  // namespace

void TravelerAction(Human& visitor) {
    // Asked first, so a visitor who has had enough costs no search of the map.
    const Ptr<MapChip> door = HasHadEnough(visitor) ? nullptr : ChooseDoor(visitor);
    if (!door) return visitor.ReturnExit();
    // BuyAtCounter relies on this being set by the time he reaches the counter.
    visitor.visit_ = door->GetBuilding();
    SetQueue(visitor, Human::QUEUETYPE_VISIT, *door);
    // Raised only after the door is chosen, because ListSellers tells a newcomer by the 0.
    ++visitor.purchases_.towardFacilityCount_;
}

void BuyAtCounter(Human& visitor) {
    Building& seller = *visitor.visit_;
    const Timetable timetable = SellsOwnProduce(seller) ? AT_THE_FARM_GATE : IN_A_SHOP;
    // The steps compare with ==, so each value of frame_ must come by exactly once: a skipped one
    // loses its step, a repeated one does it twice.
    const int tick = visitor.frame_;
    if (tick == TICK_COUNTED && seller.Check(ChipModel::FLAG_VOTES)) {
        ++seller.visitors_[Game().save_->ints[AppData::SAVEI_MONTH]];
    }
    // Until he has chosen, he turns away as soon as nothing is for sale any more; after that he
    // stays to the end.
    if (tick <= TICK_CHOOSE && GetSaleItem(seller) == -1) return visitor.ReturnQueue();
    if (tick == TICK_CHOOSE) TakeGoods(visitor, seller);

    const Purchases& buying = visitor.purchases_;
    if (tick == timetable.pay && buying.buyItem_ != -1) {
        // With 0 units a shop shows that it is sold out, while at other sellers he leaves without
        // a sign.
        if (buying.buyNum_ != 0) {
            Pay(visitor, seller);
        } else if (IsShop(seller)) {
            FindSoldOut(seller);
        }
    }
    if (tick >= timetable.leave) {
        TellOfFirstSale(buying);
        visitor.ReturnQueue();
    }
}

void Human::ReturnExit(bool clearScript) {
    ClearQueue();
    // Without this the commands already in the script are kept.
    if (clearScript) ClearScript();
    ChangeState(STATE_NORMAL);
    const Ptr<MapChip> here = GetMapChip();
    if (here && here->GetSlopeIndex() != -1) script_.AddCommandWait(SLOPE_PAUSE_TICKS);
    // Without a gate no way is added, and he is removed where his script ends.
    if (const Ptr<MapChip> gate = FindExit(*this)) script_.AddCommandMoveRoute(gate->GetCenter());
    script_.AddCommandRemove();
    // Marks him as leaving, so that after an error he is removed rather than set to begin anew.
    flag_ |= FLAG_EXIT;
}

}  // namespace vadrin::village
