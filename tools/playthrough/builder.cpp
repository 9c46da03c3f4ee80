/*
 * Turns the state of the village into wishes and carries them out with the game's own building
 * tool. AddWishes compares what stands with what villagers, shops and huts need, and adds wishes
 * with a price, a worth and an action. The action for a new building looks for its site only when
 * it is called, so it sees the map as it is then. FindSite scores the free cells, Build points the
 * cursor and uses the tool, and Pave and PaveStreet lay roads on the lanes that FindSite keeps
 * free. A lazy temper lowers most targets through Share.
 */
#include "tools/playthrough/builder.h"

#include <deque>
#include <map>

#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/screen/hands/placement.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::playthrough {

namespace {

constexpr int ROAD = 5, WORKSHOP = 114, GREAT_WORKSHOP = 110;  // models
constexpr int HOUSE_RING = 5, TREE_RING = 2;  // cells from the heart, and from a woodcutter
constexpr int TREES_A_HUT = 3, ORNAMENTS_A_SHOP = 3;

Map& TheMap() { return *Game().map_; }
Place PlaceOf(const Building& building) { return {building.mapchip_->xi_, building.mapchip_->yi_}; }
int Distance(Place a, Place b) { return std::abs(a[0] - b[0]) + std::abs(a[1] - b[1]); }
Place Heart() { return PlaceOf(*TheMap().modelTable_[WORKSHOP].FirstElement()); }
int Count(const ChipModel& model) { return TheMap().modelTable_[model.id_].Size(); }
const Buildings& All(int type) { return TheMap().modelTypeTable_[type]; }
bool IsKnown(int item) { return Game().itemData_[item]->state_ == ItemData::STATE_COMPLETE; }

/// Kept free for roads. The grid goes on from the roads that the village begins with.
bool IsLane(int xi, int yi) { return yi % 3 == 2 || xi % 6 == 2; }

// A unique model is on offer only while haveNum_ is above 0; for the others that number doesn't
// matter.
bool IsOffered(const ChipModel& model) {
    return model.Check(ChipModel::FLAG_BUILD_ENABLE) && model.state_ == ChipModel::STATE_FINDED &&
           (!model.Check(ChipModel::FLAG_UNIQUE) || model.haveNum_ > 0);
}

/// The dearest model that passes the test and takes no more than a third of the money; else the cheapest.
template <class Test>
Ptr<const ChipModel> BestModel(Test test) {
    Ptr<const ChipModel> best;
    // Models within a third of the money rank by price, dearer ones below zero. With 1000 in hand,
    // prices of 200, 300 and 400 rank 200, 300 and -400, and 300 wins; with 500 in hand all three
    // are negative and 200 wins. Of equal ranks the first stays. The result is null when no model
    // on offer passes the test.
    auto rank = [](const ChipModel& model) {
        return Game().CheckMoney(model.price_ * 3) ? model.price_ : -model.price_;
    };
    for (const ChipModel& model : Game().chipModels_) {
        if (IsOffered(model) && test(model) && (!best || rank(model) > rank(*best))) best = &model;
    }
    return best;
}

int CountVillagers() {
    int count = 0;
    for (const Character& chara : Game().characters_)
        count += chara.type_ == Character::TYPE_VILLAGER && chara.CheckVillage();
    return count;
}

// One of the facilities has to stand, but all the materials have to be known. Goods that list no
// facility can't be made, since any_of finds nothing in an empty list.
bool CanBeMade(const ItemData& goods) {
    auto stands = [](int model) { return !TheMap().modelTable_[model].IsEmpty(); };
    return IsKnown(goods.id_) && std::ranges::any_of(goods.productFacility_, stands) &&
           std::ranges::all_of(goods.productMaterial_,
                               [](const Ints& need) { return IsKnown(need[0]); });
}

// Null when nothing on the shop's list can be made; WishShops then doesn't ask for such a shop,
// and ChooseGoods leaves the shop as it is.
Ptr<const ItemData> BestGoods(const ChipModel& shop) {
    Ptr<const ItemData> best;
    for (const int id : shop.saleItems_) {
        const ItemData& goods = *Game().itemData_[id];
        if (CanBeMade(goods) && (!best || goods.price_ > best->price_)) best = &goods;
    }
    return best;
}

/// The units of each material that one piece for every shop takes.
std::map<int, int> CountNeeds() {
    std::map<int, int> needs;
    for (const Ptr<Building> shop : All(ChipModel::TYPE_SHOP)) {
        // A saleItem_ of -1 means that the shop sells nothing, and it must not be used as an
        // index.
        if (shop->saleItem_ == -1) continue;
        for (const Ints& need : Game().itemData_[shop->saleItem_]->productMaterial_)
            needs[need[0]] += need[1];
    }
    return needs;
}

/// A shop wants flowers around it, not walls: how many cells beside it are, or would be, built up for nothing.
int CountWalls(const ChipModel& model, const CellRect& footprint) {
    // Looks one cell beyond the footprint on all sides and counts cells, not buildings: a neighbor
    // that touches with two cells counts twice. A new shop counts neighbors that do nothing for
    // it; any other model counts the shops for which it would do nothing itself.
    int walls = 0;
    TheMap().ForEachCell(footprint.Grown(1), [&](const MapChip& cell) {
        const Ptr<Building> neighbor = cell.building_;
        if (!neighbor || !neighbor->model_) return;
        const ChipModel& other = *neighbor->model_;
        if (model.type_ == ChipModel::TYPE_SHOP) walls += model.GetAroundEffect(other.id_) == 0;
        else if (other.type_ == ChipModel::TYPE_SHOP)
            walls += other.GetAroundEffect(model.id_) == 0;
    });
    return walls;
}

/// The frame with which the model fits there, as the tool turns it by itself.
bool Fits(const ChipModel& model, int xi, int yi) {
    // A model that turns is tried with its own frame and with the other of 0 and 1. For the rest
    // both entries are the same frame, and the second try changes nothing.
    const bool turns = model.type_ == ChipModel::TYPE_MINE || model.id_ == AppData::CHIP_BRIDGE;
    for (const int frame : {model.frame_, turns ? 1 - model.frame_ : model.frame_}) {
        if (Placement{TheMap(), model, frame}.IsBuildPossible(xi, yi)) return true;
    }
    return false;
}

/// What the buildings around would gain from the model there, about as the game counts it.
int GainAround(const ChipModel& model, const CellRect& footprint) {
    int gain = 0;
    // A building covers several cells but gains once, so those already met are passed over.
    Buildings met;
    TheMap().ForEachCell(footprint.Grown(Building::AROUND_RANGE), [&](const MapChip& cell) {
        const Ptr<Building> neighbor = cell.building_;
        if (!neighbor || !neighbor->model_ || met.Contains(neighbor)) return;
        met.Add(neighbor);
        // The effect is judged from the neighbor's side: the new footprint's place in the
        // neighbor's own ring gives the number of halvings. An effect of 8 counts 8 at remote 0, 4
        // at 1 and 2 at 2.
        const CellRect ring = neighbor->GetAroundRect(Building::AROUND_RANGE);
        const int remote = Building::GetAttractionEffectPower(footprint.x - ring.x,
                                                              footprint.y - ring.y, ring.w, ring.h);
        gain += neighbor->model_->GetAroundEffect(model.id_) >> remote;
    });
    return gain;
}

}  // namespace

// ---- What he wants

void Builder::AddWishes(Wishes& wishes) {
    WishHouses(wishes);
    WishShops(wishes);
    WishWorkplaces(wishes);
    WishOrnaments(wishes);
    for (const ChipModel& model : Game().chipModels_) {  // out of curiosity, one of everything
        const bool building = model.Check(ChipModel::FLAG_BUILDING);
        if (!IsOffered(model) || model.type_ == ChipModel::TYPE_SHOP ||
            model.type_ == ChipModel::TYPE_HOUSE)
            continue;
        // A building is wanted while none of its model stands, anything else as long as it is
        // marked new. Shops and houses are left out above because WishShops and WishHouses decide
        // about them.
        if (building ? Count(model) == 0 : model.new_) WishFor(wishes, model, Wish::IDLE, Heart());
    }
}

void Builder::WishFor(Wishes& wishes, const ChipModel& model, int worth, Place near, int ring) {
    // The action is called after this function has returned, so place and ring are copied. The
    // model is kept by reference and has to outlive the wish; the callers pass elements of the
    // game's own chipModels_.
    wishes.push_back({"build " + model.name_, model.price_, worth, [=, this, &model] {
                          const std::optional<Place> site = FindSite(model, near, ring);
                          // A tree more than 4 cells from its hut isn't planted at all.
                          // WishWorkplaces counts trees within the same 4 cells, so one farther
                          // off would cost money and leave the wish standing.
                          const bool far = site && Distance(*site, near) > 2 * TREE_RING;
                          if (!site || (far && model.type_ == ChipModel::TYPE_WOODS)) return false;
                          if (!Build(model, *site)) return false;
                          // Roads come after the building stands, since both functions start from
                          // its cells.
                          if (model.Check(ChipModel::FLAG_ROAD_CHECK)) Pave(*site);
                          if (model.type_ == ChipModel::TYPE_SHOP) PaveStreet(*site);
                          return true;
                      }});
}

void Builder::WishHouses(Wishes& wishes) {
    const Buildings& houses = All(ChipModel::TYPE_HOUSE);
    const ChipModel& best =
        *BestModel([](const ChipModel& model) { return model.type_ == ChipModel::TYPE_HOUSE; });
    // While houses are missing, none is rebuilt: a better house would not give another villager a
    // home.
    if (houses.Size() < CountVillagers())
        return WishFor(wishes, best, Wish::URGENT, Heart(), HOUSE_RING);

    WishBetter(wishes, houses, best);
}

/// In place of the poorest of them that somebody uses, until enough are as good.
void Builder::WishBetter(Wishes& wishes, const Buildings& standing, const ChipModel& best) {
    // Counts those at least as dear as the best model, and finds the cheapest of the others that
    // has somebody in it. Of 5 houses all 5 are to be as good, or 3 with a lazy temper, as
    // Share(5) is (5 + 1) / 2. The new model goes right onto the old one's site, without FindSite,
    // which refuses cells that are built up.
    int better = 0;
    Ptr<Building> poorest;
    for (const Ptr<Building> each : standing) {
        if (each->model_->price_ >= best.price_) ++better;
        else if (each->human_ && (!poorest || each->model_->price_ < poorest->model_->price_))
            poorest = each;
    }
    if (!poorest || better >= Share(standing.Size())) return;
    wishes.push_back({"rebuild as " + best.name_, best.price_, Wish::ORDINARY,
                      [this, &best, site = PlaceOf(*poorest)] { return Build(best, site); }});
}

void Builder::WishShops(Wishes& wishes) {
    int kinds = 0;
    for (const ChipModel& model : Game().chipModels_) {
        if (model.type_ != ChipModel::TYPE_SHOP || !IsOffered(model) || !BestGoods(model)) continue;
        // A lazy player takes the first, third and fifth kind and so on. The kinds are counted
        // before it is asked whether one stands already, so building a shop doesn't shift the turn
        // of the next.
        const bool bothers = !temper_.lazy || kinds++ % 2 == 0;
        if (bothers && Count(model) == 0) WishFor(wishes, model, Wish::EAGER, Heart());
    }
}

// Half the villagers make goods, the others gather what these are made of. Nobody works all the time; an empty shop
// wants one more of each.
void Builder::WishWorkplaces(Wishes& wishes) {
    const auto empty = std::ranges::count_if(All(ChipModel::TYPE_SHOP), [](Ptr<Building> shop) {
        return shop->CheckEnable() && shop->GetStockTotal() == 0;
    });
    // With 9 villagers and one empty shop this is 10 / 2 + 1 = 6. A lazy player gets Share(10) / 2
    // + Share(1) = 2 + 1 = 3.
    const int half = Share(CountVillagers() + 1) / 2 + Share(static_cast<int>(empty));
    const auto makesAll = [](const ChipModel& model) {
        return model.type_ == ChipModel::TYPE_FACTORY && model.id_ != AppData::CHIP_BREWERY;
    };
    const ChipModel& great = *Game().chipModels_[GREAT_WORKSHOP];
    if (All(ChipModel::TYPE_FACTORY).Size() < half)
        WishFor(wishes, *BestModel(makesAll), Wish::EAGER, Heart());
    else if (IsOffered(great)) WishBetter(wishes, All(ChipModel::TYPE_FACTORY), great);
    const std::map<int, int> needs = CountNeeds();
    int total = 0;
    for (const auto& [material, units] : needs) total += units;
    // Gatherers are divided by the units needed. With half = 6 and needs of 3 wood and 1 food,
    // wood gets 6 * 3 / 4 + 1 + 1 = 6 places and food 6 * 1 / 4 + 1 = 2. The 1 makes sure that a
    // material with a small share still gets a place. Food is gathered close to the heart, the
    // rest about 4 cells away from it.
    for (const auto& [material, units] : needs) {
        const auto gathers = [item = material](const ChipModel& model) {
            return model.type_ == ChipModel::TYPE_PRODUCT && model.CheckProduct(item);
        };
        const auto standing =
            std::ranges::count_if(All(ChipModel::TYPE_PRODUCT),
                                  [&](Ptr<Building> place) { return gathers(*place->model_); });
        const Ptr<const ChipModel> model = BestModel(gathers);
        // The hut that comes with new land lies far out: one more
        if (model && standing < half * units / total + 1 + (material != AppData::ITEM_FOOD))
            WishFor(wishes, *model, Wish::EAGER, Heart(),
                    material == AppData::ITEM_FOOD ? 0 : HOUSE_RING - 1);
    }

    const ChipModel& tree = *Game().chipModels_[AppData::CHIP_WOOD];
    for (const Ptr<Building> hut : TheMap().modelTable_[AppData::CHIP_LOGGING]) {
        const auto near =
            std::ranges::count_if(All(ChipModel::TYPE_WOODS), [&](Ptr<Building> other) {
                return Distance(PlaceOf(*other), PlaceOf(*hut)) <= 2 * TREE_RING;
            });
        // Ends at the first hut that is short of trees, so one call adds at most one such wish and
        // the other huts wait their turn.
        if (IsOffered(tree) && near < TREES_A_HUT)
            return WishFor(wishes, tree, Wish::EAGER, PlaceOf(*hut), TREE_RING);
    }
}

// Flowers and trees on all sides of each shop but the street's.
void Builder::WishOrnaments(Wishes& wishes) {
    const int shops = All(ChipModel::TYPE_SHOP).Size();
    for (const Ptr<Building> shop : All(ChipModel::TYPE_SHOP)) {
        int standing = 0;
        TheMap().ForEachCell(shop->GetAroundRect(1), [&](const MapChip& cell) {
            standing += cell.GetModelType() == ChipModel::TYPE_INTERIOR;
        });
        // Counts cells with ornaments in the ring around the shop: 3 are enough, or 2 for a lazy
        // player.
        if (standing >= Share(ORNAMENTS_A_SHOP)) continue;
        // A model drops out once more of it stand than there are shops. Without this limit the
        // dearest ornament would be taken for all of them, and the cheaper kinds would never have
        // a turn.
        const Ptr<const ChipModel> ornament = BestModel([&](const ChipModel& model) {
            return model.type_ == ChipModel::TYPE_INTERIOR &&
                   shop->model_->GetAroundEffect(model.id_) > 0 && Count(model) <= shops;
        });
        if (ornament) WishFor(wishes, *ornament, Wish::ORDINARY, PlaceOf(*shop), 1);
    }
}

// ---- How he builds

std::optional<Place> Builder::FindSite(const ChipModel& model, Place near, int ring) {
    constexpr int WALL = 30, GAIN = 4;  // where a cell farther away counts 10
    std::optional<Place> best;
    int bestMiss = INT32_MAX;
    // The cell under the cursor is the footprint's last one, with the highest xi and yi. A model
    // of 2 x 2 at 7, 4 covers 6 to 7 and 3 to 4.
    const int width = model.GetWidthNum(model.frame_), height = model.GetHeightNum(model.frame_);
    TheMap().ForEachCell([&](const MapChip& cell) {
        const Place site{cell.xi_, cell.yi_};
        bool free = Fits(model, cell.xi_, cell.yi_);
        TheMap().ForEachCell(
            {cell.xi_ - width + 1, cell.yi_ - height + 1, width, height}, [&](const MapChip& part) {
                // Fits alone isn't enough here, since the tool also builds in place of something,
                // as WishBetter needs. A new building must not take a cell with a building or a
                // road, and lanes are left to roads.
                const bool taken = part.building_ || part.GetModelType() == ChipModel::TYPE_ROAD;
                free = free && !taken &&
                       (!IsLane(part.xi_, part.yi_) || model.type_ == ChipModel::TYPE_ROAD);
            });
        if (!free) return;
        const CellRect footprint{cell.xi_ - width + 1, cell.yi_ - height + 1, width, height};
        // The lowest miss wins. A site 7 cells away with a ring of 5 has 20; one wall beside it
        // adds 30, and a gain of 10 takes off 40, which leaves 10. Chance adds 0 to 14: it can
        // outweigh one cell of distance, but not two. So villages differ by seed, and the same
        // seed makes the same choices from the same state.
        const int miss = std::abs(Distance(site, near) - ring) * 10 +
                         CountWalls(model, footprint) * WALL - GainAround(model, footprint) * GAIN +
                         static_cast<int>(chance_() % 15);
        if (miss < bestMiss) best = site, bestMiss = miss;
    });
    return best;
}

bool Builder::PointAt(Place place) {
    GameForm& village = console_.Village();
    const MapChip& cell = *TheMap().GetCell(place[0], place[1]);
    const auto [x, y] = cell.GetCenter();
    village.LetGo();
    // The ground's height is taken off y, so that the cursor meets the cell where it is drawn.
    // Whether it did is checked below by asking the village for its current cell, and Build
    // doesn't use the tool if it is another one.
    village.camera_.SetCursor(
        x, y - Map::GetHeight(&cell, static_cast<float>(x), static_cast<float>(y)));
    return village.GetCurCellLocation() == place;
}

bool Builder::Build(const ChipModel& model, Place site) {
    if (!Game().CheckAlreadyEvent(AppData::EVENT_EXPL_BUILD)) {
        OpenBuild();
        console_.Settle();
    }
    Tool& tool = console_.Village().tool_;
    console_.Village().BuildMode(model.id_);
    if (PointAt(site)) {
        tool.AutoRotateBuild();
        tool.Use();
        if (tool.HasStart()) tool.Use();  // a road that ends where it begins
    }
    // Also when pointing has failed: otherwise the tool would stay in hand for whatever comes
    // next.
    if (console_.Village().HoldsTool()) tool.PutAway();
    console_.Settle();
    // Success is read from the map and not from the tool, so a refusal for whatever reason shows
    // as false.
    return TheMap().GetCell(site[0], site[1])->GetModelId() == model.id_;
}

// Along the lanes from the site to the nearest road.
void Builder::Pave(Place site) {
    const ChipModel& road = *Game().chipModels_[ROAD];
    // A search in breadth, so the first road met is one of the nearest by steps. `from` holds for
    // each cell the one it was reached from, and marks it as visited; the site leads to itself.
    std::map<Place, Place> from{{site, site}};
    for (std::deque<Place> open{site}; !open.empty(); open.pop_front()) {
        for (const auto& [dx, dy] : STEPS) {
            const Place next{open.front()[0] + dx, open.front()[1] + dy};
            const Ptr<MapChip> cell = TheMap().GetCell(next[0], next[1]);
            if (cell && cell->GetModelType() == ChipModel::TYPE_ROAD) {
                // Goes back from the road towards the site and stops before it, or at the first
                // stone that can't be laid. A site right beside a road needs none. The search ends
                // here, as the map has changed.
                for (Place at = open.front(); at != site && Build(road, at);) at = from[at];
                return;
            }
            if (IsLane(next[0], next[1]) && Fits(road, next[0], next[1]) &&
                from.emplace(next, open.front()).second)
                open.push_back(next);
        }
    }
}

// Guests like to see a street before the shop, not a single stone.
void Builder::PaveStreet(Place shop) {
    const ChipModel& road = *Game().chipModels_[ROAD];
    std::vector<Place> street;
    // The shop has to stand already, as its building is asked for the ring. The cells are gathered
    // first and built on afterwards, so that the map doesn't change during the walk over it.
    TheMap().ForEachCell(TheMap().GetCell(shop[0], shop[1])->GetBuilding()->GetAroundRect(1),
                         [&](const MapChip& cell) {
                             if (IsLane(cell.xi_, cell.yi_) && Fits(road, cell.xi_, cell.yi_) &&
                                 cell.GetModelType() != ChipModel::TYPE_ROAD)
                                 street.push_back({cell.xi_, cell.yi_});
                         });
    for (const Place& cell : street) Build(road, cell);
}

// ---- What costs nothing

void Builder::LookAround() {
    for (const Ptr<Building> chest : TheMap().GetTypeMapChips(ChipModel::TYPE_CASKET)) {
        console_.Village().StartScene({.state = GameForm::STATE_CASKET, .casket = chest->mapchip_});
        console_.Settle();
    }
    for (const Ptr<Building> shop : TheMap().GetTypeMapChips(ChipModel::TYPE_SHOP)) {
        if (shop->CheckEnable()) ChooseGoods(*shop);
    }
    for (const auto& [model, event] :
         {std::pair{AppData::CHIP_TEA_HOUSE, AppData::EVENT_EXPL_TEAHOUSE},
          {AppData::CHIP_FACTORY, AppData::EVENT_EXPL_FACTORY}}) {
        // Each of the two facilities is opened once it stands, and no more after its event has
        // come.
        if (Game().CheckAlreadyEvent(event) || TheMap().modelTable_[model].IsEmpty()) continue;
        OpenFacility(*TheMap().modelTable_[model].FirstElement()->mapchip_);
        console_.Settle();
    }
}

void Builder::LookAtHeart() {
    Camera& camera = console_.Village().camera_;
    camera.SetScale(Zoom::Least());
    PointAt(Heart());
}

void Builder::ChooseGoods(Building& shop) {
    const Ptr<const ItemData> goods = BestGoods(*shop.model_);
    if (!goods || goods->id_ == shop.saleItem_) return;
    // The row counts the known goods with a lower number. If 3, 7 and 9 are known and 9 is wanted,
    // that is 2, or 3 when the shop sells something already and "sell nothing" stands on top.
    int row = shop.saleItem_ == -1 ? 0 : 1;  // the list begins with "sell nothing"
    for (const int id : shop.model_->saleItems_) row += id < goods->id_ && IsKnown(id);
    OpenFacility(*shop.mapchip_);
    if (console_.Choose(SubForm::TYPE_BUILD_INFO, 0)) console_.Choose(SubForm::TYPE_SALELIST, row);
    console_.Settle();
}

}  // namespace vadrin::playthrough
