/*
 * Plans a factory's work by weighing the buildings around it. To choose a product, each shop with
 * room gives its item a weight by how empty it is; goods already finished are drawn from first,
 * and failing that the weights are scaled by the materials within reach before a draw among the
 * best. The other functions take the product as given: they count the units that can be made, rate
 * stores by what one trip would bring, list what to fetch and pick a shop for the goods. A weight
 * of 0 means that an item is out of the running.
 */
#include "game/village/people/production.h"

#include <algorithm>
#include <climits>

#include "framework/core/graph.h"
#include "game/state/app_data.h"
#include "game/village/building.h"

namespace vadrin::village {
namespace {

using ItemWeights = ShortList<int, 512>;  // by item
using MaterialSupply = std::array<int, AppData::ITEM_MATERIAL_END>;

constexpr int IN_STOCK_WEIGHT = 10000;
constexpr int FAVOURITES_SPAN = 10;  // only weights this close to the best take part in the draw
constexpr int WEIGHT_PER_EMPTY_WEEK = 20;

const ItemData& GetItem(int item) { return *Game().itemData_[item]; }

/// In percent: 100 next door, 5 from 15 cells on.
int GetNearness(int distance) { return Graph::Easing(100, 5, 15, distance, -20); }

bool IsOpenShop(const Building& building) {
    return building.model_->type_ == ChipModel::TYPE_SHOP && building.saleItem_ != -1;
}

// The factory's own stock counts too, then that of each store around that keeps materials. Items
// from ITEM_MATERIAL_END on are not counted.
MaterialSupply CountSupply(Building& factory) {
    MaterialSupply supply{};
    const auto add = [&supply](const Building& store) {
        for (size_t i = 0; i < supply.size(); ++i) supply[i] += store.stock_[static_cast<int>(i)];
    };
    add(factory);
    for (const auto& [store, distance] : factory.GetAroundBuildings()) {
        if (store->model_->CheckMaterialStock()) add(*store);
    }
    return supply;
}

/// `wanted`: how much the shops lack each item; `ready`: the share of that which is finished already.
void WeighDemand(Building& factory, ItemWeights& wanted, ItemWeights& ready) {
    for (const auto& [shop, distance] : factory.GetAroundBuildings()) {
        const int room = IsOpenShop(*shop) ? shop->GetStockSpace() : 0;
        // A shop that is closed or full ends here, which also keeps the division by room below
        // from meeting a 0.
        if (room == 0) continue;
        const int emptyWeeks = shop->param_[Building::SHOPPARAM_EMPTY];
        const int tenths = room * 10 / shop->GetStockMax();
        // Empty for 3 weeks, with room for 5 of 10 and next door: (3 - 1) * 20 + 5 * 5 * 100 / 100
        // = 65. The first empty week adds nothing.
        const int score = std::max(emptyWeeks - 1, 0) * WEIGHT_PER_EMPTY_WEEK +
                          tenths * tenths * GetNearness(distance) / 100;
        const int item = shop->saleItem_;
        // The neediest shop sets the weight, and one that scores no higher still raises it by 1:
        // scores of 65 and then 25 give 66. So an item wanted anywhere has at least 1.
        wanted[item] = score > wanted[item] ? score : wanted[item] + 1;
        // With 2 in stock, a weight of 50 and room for 5 this is 20. Stock beyond the room counts
        // no more than the full weight.
        ready[item] = AppData::Clamp(factory.stock_[item] * wanted[item] / room, 0, wanted[item]);
    }
}

int ScaleBySupply(int weight, const ItemData& item, const MaterialSupply& supply) {
    // The materials are added up together, not checked one by one: with 4 needed, 3 there and a
    // weight of 60 the result is 45. A product that needs none gets 0, which also avoids dividing
    // by 0.
    const int need = item.GetProductMaterialTotal();
    int there = 0;
    for (const Ints& material : item.productMaterial_) {
        if (material[0] < AppData::ITEM_MATERIAL_END) {
            there += supply.at(static_cast<size_t>(material[0]));
        }
    }
    return need == 0 ? 0 : weight * std::min(there, need) / need;
}

/// What a trip to the store would bring: 100 for each material of the next unit, 10 for those of later ones.
int RateStore(const Human& worker, const Building& store) {
    // Needs a worker with a workshop whose product is already chosen, since productItem_ serves as
    // an index here.
    const Building& factory = *worker.workshop_;
    const Ints2& materials = GetItem(factory.productItem_).productMaterial_;
    const int units = worker.GetCarryMax() - factory.stock_[factory.productItem_];
    int hands = worker.GetCarryMax() - worker.cargo_.GetPickTotal();
    ShortList<int, 16> booked(materials.size());

    int value = 0;
    for (int unit = 1; unit < units && hands > 0; ++unit) {
        const int handsBefore = hands;
        for (int i = 0; i < materials.Length(); ++i) {
            const int item = materials[i][0], need = materials[i][1];
            const int have = worker.cargo_.GetPick(item) + factory.stock_[item];
            // With 2 needed and 1 at hand, unit 1 takes 1 for 50 points and unit 2 takes 2 for 100
            // / 10 = 10, if hands and store allow. What this trip has booked already is taken off
            // the store's stock.
            const int count =
                std::min({need, unit * need - have, hands, store.stock_[item] - booked[i]});
            if (count < 1) continue;
            booked[i] += count;
            hands -= count;
            const int share = count * 100 / need;
            value += unit == 1 ? share : std::max(share / 10, 1);
        }
        // A store that adds nothing to one unit is not asked about later ones, so one that can't
        // help with the very next unit rates 0.
        if (hands == handsBefore) break;
    }
    return value;
}

}  // namespace

int ChoiceProductItem(Ptr<Building> workshop) {
    if (!workshop) return -1;
    Building& factory = *workshop;
    if (factory.model_->type_ == ChipModel::TYPE_PRODUCT) return factory.GetProductItem();
    // A unit already begun is finished before anything else is considered.
    if (factory.productItem_ != -1 && factory.productTime_ >= 1) return factory.productItem_;

    ItemWeights wanted(factory.stock_.size()), ready(factory.stock_.size());
    WeighDemand(factory, wanted, ready);
    if (const int item = AppData::RandomChoice(ready); item != -1) return item;

    const MaterialSupply supply = CountSupply(factory);
    for (int item = 0; item < wanted.Size(); ++item) {
        int& weight = wanted[item];
        if (weight > 0) weight = ScaleBySupply(weight, GetItem(item), supply);
        // Catches finished goods whose share in `ready` was rounded down to 0, as 1 in stock * 3 /
        // 5 is. Their weight then pushes out everything of 9990 or less.
        if (weight > 0 && factory.stock_[item] > 0) weight = IN_STOCK_WEIGHT;
    }
    const int best = AppData::GetMaxValue(wanted);
    for (int& weight : wanted) {
        // With a best weight of 65, those of 55 or less drop out and 56 to 65 stay in the draw.
        if (weight <= best - FAVOURITES_SPAN) weight = 0;
    }
    return AppData::RandomChoice(wanted);
}

int GetProductNum(int item, const Building& facility, const Cargo& cargo) {
    const Ints2& materials = GetItem(item).productMaterial_;
    if (!facility.CheckStockEnable() || materials.size() == 0) return 0;
    int units = INT_MAX;
    for (const Ints& material : materials) {
        const int have = facility.stock_[material[0]] + cargo.GetPick(material[0]);
        // The scarcest material decides: 5 of one that takes 2 and 1 of another that takes 1 give
        // min(2, 1) = 1.
        units = std::min(units, Div(have, material[1]));
    }
    return units;
}

Ptr<Building> FindMaterialSource(const Human& worker) {
    Ptr<Building> best;
    int bestValue = 0;
    for (const auto& [store, distance] : worker.workshop_->GetAroundBuildings()) {
        if (!store->model_->CheckMaterialStock()) continue;
        const int value = RateStore(worker, *store) * GetNearness(distance);
        // bestValue starts at 0, so a store with nothing useful is not chosen; of equals the first
        // stays.
        if (value > bestValue) {
            best = store;
            bestValue = value;
        }
    }
    return best;
}

void ListLackingMaterials(const Human& worker, ShoppingList& list) {
    const Building& factory = *worker.workshop_;
    if (factory.GetProductItem() == -1) return;
    const ItemData& product = GetItem(factory.GetProductItem());
    const auto lacking = [&](const Ints& material) {
        const int have = factory.stock_[material[0]] + worker.cargo_.GetPick(material[0]);
        return std::max(material[1] - have, 0);
    };
    int hands = worker.GetCarryMax() - worker.cargo_.GetPickTotal();
    for (const Ints& material : product.productMaterial_) hands -= lacking(material);
    const int perUnit = product.GetProductMaterialTotal();
    // Carrying 10 with empty arms, for a product of 2 A and 3 B with 1 A in stock: 1 + 3 are
    // lacking, 6 hands are left, and 6 / 5 gives 1 more unit. The list then asks for 3 A and 6 B.
    const int moreUnits = perUnit == 0 ? 0 : hands / perUnit;

    for (const Ints& material : product.productMaterial_) {
        list.push_back({material[0], lacking(material) + material[1] * moreUnits});
    }
    std::ranges::sort(list, {}, &Cargo::Load::item);
}

Ptr<Building> FindOutlet(Building& factory, int item) {
    Ptr<Building> best;
    int bestCost = INT_MAX;
    for (const auto& [shop, distance] : factory.GetAroundBuildings()) {
        if (!IsOpenShop(*shop) || shop->saleItem_ != item || shop->GetStockSpace() == 0) continue;
        const int leftOver = std::max(factory.stock_[item] - shop->GetStockSpace(), 0);
        // Each unit that won't fit weighs as much as 2 cells of way. For a stock of 8, a shop at 3
        // with room for 5 costs 3 + 2 * 3 = 9 and loses to one at 8 that takes them all.
        const int cost = distance + 2 * leftOver;
        if (cost < bestCost) {
            best = shop;
            bestCost = cost;
        }
    }
    return best;
}

}  // namespace vadrin::village
