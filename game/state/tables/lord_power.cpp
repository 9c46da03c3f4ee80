// How strong a lord is, and what a war against him costs and brings.
#include <algorithm>

#include "framework/core/graph.h"
#include "game/state/app_data.h"

namespace vadrin::data {

const Ints2 LordData::IMPERIAL_CORPD_RND{
    {40, 0, 40, 150, 30}, {30, 0, 30, 125, 30}, {0, 0, 0, 100, 30}, {0, 0, 0, 100, 30}};

// The curve is entered at conquests - 1, so the first conquest is step 0 and the strength begins
// at powerDefine_[0].
int LordData::PowerAt(int conquests) const {
    return Graph::Easing(powerDefine_[0], powerDefine_[1], powerDefine_[2], conquests - 1,
                         powerDefine_[3]);
}

// Only a TYPE_DAIMYO lord grows along with the conquests; the others keep the strength they were
// given when found or at the start.
void LordData::UpdatePower() {
    if (type_ == TYPE_DAIMYO) power_ = PowerAt(apdat_.GetConquestTotal());
}

void LordData::FixPowerByConquests() {
    findedConquest_ = apdat_.GetConquestTotal();
    power_ = PowerAt(findedConquest_);
}

void LordData::ResetImperialCorps() {
    constexpr int64_t SEED = 15687002;  // every player meets the same army
    // Has to come before the draws below. Their order and number matter as well: a further draw in
    // between would change the army of a given level.
    Toolbox::Randomize(SEED);
    const int level = apdat_.save_->ints[AppData::SAVEI_IMPERIAL_LEVEL];
    power_ = 80;
    // The first 20 levels after level 1 add 30 each, later ones 40. Level 50 has 49 to add: 20 *
    // 30 + 20 * 40 + 9 * 40 = 1760, which makes 1840 with the base of 80.
    for (int left = level - 1, step = 30; left > 0; left -= 20, step = 40) {
        power_ += step * std::min(20, left);
    }
    for (int i = 0; i < SOLDIERTYPE_END; ++i) {
        const Ints& range = IMPERIAL_CORPD_RND[i];
        const int base = Graph::Easing(range[0], range[1], range[4], level - 1, 0);
        const int spread = Graph::Easing(range[2], range[3], range[4], level - 1, 0);
        soldiersRatio_[i] = base + (spread > 0 ? AppData::Random(spread) : 0);
    }
}

void LordData::UpdateSoldierRatio() {
    // The imperial shares come from ResetImperialCorps and would be overwritten here.
    if (type_ == TYPE_IMPERIAL) return;
    const int conquests = apdat_.GetConquestTotal();
    const bool player = id_ == 0;
    // Locked corps hold back the player's row alone; for other lords each slot counts as open.
    auto open = [&](int slot) { return !player || apdat_.save_->ints[slot] != 0; };
    for (int i = 0; i < SOLDIERTYPE_END; ++i) {
        const int full = baseSoldiersRatio_[i];
        // A type the lord does not have in his table keeps its present ratio.
        if (full < 1) continue;
        int& ratio = soldiersRatio_[i];
        ratio = full;
        if (type_ != TYPE_DAIMYO) continue;
        // Horses come with the first conquests, guns two conquests later
        if (i == SOLDIERTYPE_BOW) {
            if (!open(AppData::SAVEI_CORPS_BOW)) ratio = 0;
        } else if (i == SOLDIERTYPE_GUN) {
            // Guns need a third conquest, where the curve begins at step 0; cavalry below begins
            // at the first. Both rise from 0 to the full ratio over 5 steps.
            const bool guns = conquests - 1 >= 2 && open(AppData::SAVEI_CORPS_GUN);
            ratio = guns ? Graph::Easing(0, full, 5, conquests - 3, 0) : 0;
        } else if (i == SOLDIERTYPE_CAVALRY) {
            const bool horses = open(AppData::SAVEI_CORPS_CAVALRY);
            ratio = horses ? Graph::Easing(0, full, 5, conquests - 1, 0) : 0;
        }
    }
}

int LordData::GetSoldierPowerMax(int soldierType) const {
    const int whole = Toolbox::Sum(soldiersRatio_);
    // Ratios are weights, not percentages: strength 500 with ratios {40, 30, 0, 0} gives 285
    // swords and 214 bows, rounded down. If all are 0 the share is 0, which avoids a division by
    // zero. Additions come on top, and the limit applies to the sum.
    const int share = whole == 0 ? 0 : power_ * soldiersRatio_[soldierType] / whole;
    return std::min(share + soldierAddition_[soldierType], GetSoldierPowerMaxLimit());
}

int LordData::GetSoldierUpCost(int soldierType) const {
    const int n = soldierUpCount_[soldierType];
    const int base = soldierType == SOLDIERTYPE_BOW       ? 200
                     : soldierType == SOLDIERTYPE_GUN     ? 320
                     : soldierType == SOLDIERTYPE_CAVALRY ? 640
                                                          : 80;
    // Before the reductions the fifth upgrade of swords (n = 4) costs 80 * 5 * 28 / 20 = 560.
    // Multiplying first keeps the integer division from losing more than the last fraction.
    const int cost = base * (n + 1) * (2 * n + 20) / 20;
    return HalveAbove(HalveAbove(HalveAbove(cost, 2000), 8000), 16000);
}

int LordData::GetMarchCost(const Ints& charas) const {
    int cost = 0;
    if (type_ == TYPE_VILLAGE) {
        // The first territory belonging to the village sets the price, rounded down to a multiple
        // of 20. For other types the cost consists of the characters alone.
        for (const TerritoryData& territory : apdat_.territoryData_) {
            if (territory.lord_ != id_) continue;
            cost = territory.cost_;
            break;
        }
        cost = HalveAbove(cost, 400) / 20 * 20;
    }
    for (int chara : charas) {
        if (chara != -1) cost += apdat_.characters_[chara]->GetMarchCost(*this);
    }
    return cost;
}

int LordData::GetMarchTime() const {
    constexpr int WEEK = AppData::TIME_WEEK;
    // The first three entries of the route cost no extra time, and each further one adds an eighth
    // of a week: 7 entries give a week and a half.
    const int steps = std::max(apdat_.worldMapMarchRoute_[id_].Length() - 3, 0);
    return HalveAbove(WEEK + WEEK * steps / 8, 2 * WEEK);
}

int LordData::GetRewardMoney() const {
    // Dividing by 2000 before multiplying by 20 keeps rewards at multiples of 20: strength 100
    // with bonus 100 gives 60000 / 2000 * 20 = 600.
    return std::max(20, (4 * power_ + 200) * bonusMoney_ / 2000 * 20);
}

}  // namespace vadrin::data
