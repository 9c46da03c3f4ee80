/*
 * Measures armies by fighting the same seeded battles again and again and searching for the size
 * that wins half of them. PrintWarFigures makes a list of tasks, each of which loads a saved game
 * through Standing, prepares the enemy with FindRival and writes one number as text. RunApart
 * carries them out, and the numbers are then read back by position, so the order in which tasks
 * are added and the order of printing must change together. Standing comes first in each task,
 * because the rest works on the game it has loaded.
 */
#include "tools/playthrough/drill.h"

#include <unistd.h>

#include <algorithm>
#include <iomanip>
#include <ostream>

#include "framework/text/language.h"
#include "game/menus/war/departure.h"
#include "game/state/app_data.h"
#include "game/war/battle.h"
#include "tools/playthrough/apart.h"
#include "tools/playthrough/console.h"
#include "tools/playthrough/general.h"

namespace vadrin::playthrough {

namespace {

namespace fs = std::filesystem;

constexpr int SEEDS = 20;
constexpr int FIRST_WITH_TACTICS = 4, TENTH = 10, FINAL = 12;  // lords
constexpr int CORPS = LordData::SOLDIERTYPE_END, EVEN = CORPS;
constexpr std::array<const char*, EVEN + 1> EMPHASES{"foot", "bow", "gun", "cavalry", "even"};

// ---- One standing

/// The game as it was when so many castles had been taken.
class Standing {
public:
    // Plays on a copy, so the castle folder stays as it was for the next task. The process id
    // keeps processes that run side by side out of each other's folder; within one process there
    // can be only one Standing at a time.
    Standing(const Places& places, int castles)
        : folder_(places.data / ("drill-" + std::to_string(getpid()))) {
        fs::copy(places.data / ("castle-" + std::to_string(castles)), folder_,
                 fs::copy_options::recursive);
        host::Options options;
        options.headless = true;
        options.assets = places.assets;
        options.data = folder_;
        options.log = folder_ / "log.txt";
        console_.emplace(options);
        console_->Continue(0);
    }
    ~Standing() {
        // The console must go first: its destructor still saves, and as a member it would
        // otherwise outlive the folder.
        console_.reset();
        fs::remove_all(folder_);
    }
    Standing(const Standing&) = delete;
    Standing& operator=(const Standing&) = delete;

private:
    const fs::path folder_;
    std::optional<Console> console_;
};

// Makes the game ready for a battle against this lord: his figures are brought up to date before
// ProposeArmy picks the party, and warLord_ and warBattleForce_ are set along with them.
LordData& FindRival(int id) {
    LordData& rival = *Game().lordData_[id];
    rival.UpdatePower();
    rival.UpdateSoldierRatio();
    if (rival.type_ == LordData::TYPE_TOKUGAWA) rival.power_ = rival.powerDefine_[0];
    Game().warLord_ = id;
    Game().warBattleForce_ = ProposeArmy(rival);
    return rival;
}

/// In per cent. A draw is no victory.
int Odds(LordData& rival) {
    constexpr int LONGEST = 20000;  // steps
    int won = 0;
    // The seeds are the same in each call, so two armies are compared under the same luck. With 20
    // battles the result moves in steps of 5: 10 victories are 50, just enough for SizeToWin.
    for (unsigned seed = 1; seed <= SEEDS; ++seed) {
        AppData::Randomize(seed);
        battle::Battle battle(rival, 240);
        for (int i = 0; i < LONGEST && battle.GetState() != battle::Battle::State::Result; ++i) {
            battle.AgeEffects();
            battle.Step();
        }
        won += battle.Result() == battle::RESULT_VICTORY;
    }
    return won * 100 / SEEDS;
}

/// The size from which on half the battles are won, or `most`. `raise` gives the player an army of a size.
template <class Raise>
int SizeToWin(LordData& rival, int most, Raise raise) {
    // Halves the range, which takes for granted that a bigger army does no worse. From 0 to 200
    // that is at most 8 sizes, or 160 battles. `most` itself is never tried, so getting it back
    // may mean that no size was enough. The army is left at the last size tried, not at the one
    // returned.
    int least = 0;
    while (least < most) {
        const int middle = (least + most) / 2;
        raise(middle);
        if (Odds(rival) >= 50) most = middle;
        else least = middle + 1;
    }
    return least;
}

// ---- Armies

/// What the player has paid after so many purchases, most of it for one corps.
int Recruit(int purchases, int emphasis) {
    constexpr int MOST = 4;  // times as much as for each of the others
    LordData& army = *Game().lordGeneral_;
    // Starts from nothing bought, so that calls in the middle of a search don't add up.
    army.soldierAddition_ = Ints(CORPS);
    army.soldierUpCount_ = Ints(CORPS);
    Ints paid(CORPS);
    // The corps with the lowest rank is bought next, full ones last; when even the lowest is full,
    // all are. For the emphasized corps a sum of 800 ranks as 200, ahead of another's 300. EVEN
    // matches no corps, so then the money is spread alike.
    auto rank = [&](int type) {
        const bool full = army.GetSoldierPowerMax(type) >= army.GetSoldierPowerMaxLimit();
        const int sum = paid[type] + army.GetSoldierUpCost(type);
        return std::pair(full, type == emphasis ? sum / MOST : sum);
    };
    for (; purchases > 0; --purchases) {
        const int type = std::ranges::min(SOLDIER_TYPES, {}, rank);
        if (rank(type).first) break;
        paid[type] += army.GetSoldierUpCost(type);
        ++army.soldierUpCount_[type];
        army.soldierAddition_[type] += LordData::SOLDIER_ADD;
    }
    return AppData::Sum(paid);
}

int PriceOfVictory(LordData& rival, int emphasis) {
    constexpr int MOST = 200;  // purchases
    return Recruit(SizeToWin(rival, MOST, [=](int size) { Recruit(size, emphasis); }), emphasis);
}

/// With how many soldiers for a hundred of the rival's half the battles are won. The corps keep their shares.
int EvenAt(LordData& rival) {
    constexpr int MOST = 250;
    LordData& army = *Game().lordGeneral_;
    Ints shares(CORPS);
    for (int type : SOLDIER_TYPES) shares[type] = army.GetSoldierPowerMax(type);
    army.power_ = 0;
    // The shares were read before power_ was cleared. Against 1000 soldiers, 80 per cent make 800;
    // shares of 200, 100, 100 and 0 turn that into 400, 200, 200 and 0.
    return SizeToWin(rival, MOST, [&](int percent) {
        const int whole = CountSoldiers(rival) * percent / 100;
        for (int type : SOLDIER_TYPES)
            army.soldierAddition_[type] = whole * shares[type] / AppData::Sum(shares);
    });
}

enum class Gear { None, Sword, Armor };

/// All ride; what they have is the cheapest, but for one thing.
void Equip(const Ints& party, Gear best) {
    auto choose = [](int slot, bool dearest, auto test) {
        Ptr<const ItemData> found;
        for (const ItemData& item : Game().itemData_) {
            if (item.GetEquipPosition() != slot || !item.Check(ItemData::FLAG_SHOP) || !test(item))
                continue;
            // Of equal prices the dearest search keeps the first item, the cheapest search the
            // last.
            if (!found || (item.firstPrice_ > found->firstPrice_) == dearest) found = &item;
        }
        return found->id_;
    };
    auto any = [](const ItemData&) { return true; };
    auto sword = [](const ItemData& i) { return i.armsType_ == ItemData::ARMSTYPE_SWORD; };
    for (const int id : party) {
        Character& chara = *Game().characters_[id];
        chara.equip_[Character::EQUIP_ARMS] =
            choose(Character::EQUIP_ARMS, best == Gear::Sword, sword);
        for (int slot : {Character::EQUIP_HELM, Character::EQUIP_ARMOR})
            chara.equip_[slot] = choose(slot, best == Gear::Armor, any);
        for (const ItemData& item : Game().itemData_) {
            if (item.GetEquipPosition() != Character::EQUIP_SPECIAL) continue;
            // GetPet is asked with the item already put on; if that gives no animal to ride, the
            // old one goes back. The first that does is kept, whatever its price.
            const int old = std::exchange(chara.equip_[Character::EQUIP_SPECIAL], item.id_);
            const Ptr<Character> animal = chara.GetPet();
            if (animal && animal->Check(Character::FLAG_RIDE)) break;
            chara.equip_[Character::EQUIP_SPECIAL] = old;
        }
    }
}

}  // namespace

void PrintWarFigures(std::ostream& out, const Places& places) {
    std::vector<Task> tasks;
    auto price = [&](int house, int castles) {
        for (int emphasis = 0; emphasis <= EVEN; ++emphasis) {
            tasks.push_back([=, &places](std::ostream& told) {
                const Standing standing(places, castles);
                told << PriceOfVictory(FindRival(house), emphasis);
            });
        }
    };
    for (int house = FIRST_WITH_TACTICS; house <= TENTH; ++house) price(house, house - 1);
    price(FINAL, TENTH);
    // Nothing is recruited here: the army is the one in the save.
    tasks.push_back([&](std::ostream& told) {
        const Standing standing(places, TENTH);
        told << Odds(FindRival(FINAL));
    });
    for (const Gear best : {Gear::None, Gear::Sword, Gear::Armor}) {
        tasks.push_back([=, &places](std::ostream& told) {
            const Standing standing(places, TENTH - 1);
            LordData& rival = FindRival(TENTH);
            Equip(Game().warBattleForce_, best);
            told << EvenAt(rival);
        });
    }
    const std::vector<std::string> told = RunApart(tasks);

    out << "money for half the victories, most of it spent on one corps\nhouse";
    for (const char* emphasis : EMPHASES) out << std::setw(9) << emphasis;
    out << "  best     wrong  even\n";
    std::array<int, FINAL + 1> cheapest{};
    size_t next = 0;
    for (int house = FIRST_WITH_TACTICS; house <= FINAL; house += house == TENTH ? 2 : 1) {
        std::array<int, EVEN + 1> prices{};
        out << std::setw(5) << house;
        for (int& sum : prices) {
            sum = std::stoi(told.at(next++));
            out << std::setw(9) << sum;
        }
        // With corps prices of 1000, 1300, 1500 and 1700 and 1200 for even, foot is best; the
        // others average 1500, so "wrong" shows 50% and "even" 20%. A price of 0, for a battle won
        // without buying, is raised to 1 because it divides.
        const auto corps = std::span(prices).first(CORPS);
        const auto best = std::ranges::min_element(corps);
        cheapest.at(house) = std::max(*best, 1);
        const int others = (AppData::Sum(Ints(corps.begin(), corps.end())) - *best) / (CORPS - 1);
        auto more = [&](int sum) { return (sum * 100LL / cheapest.at(house)) - 100; };
        out << "  " << std::setw(7) << std::left << EMPHASES.at(best - corps.begin()) << std::right
            << std::setw(5) << more(others) << "%" << std::setw(5) << more(prices[EVEN]) << "%\n";
    }
    out << "the final battle's cheapest army costs " << cheapest[FINAL] * 100LL / cheapest[TENTH]
        << "% of the tenth castle's; whoever has just taken that wins it " << told.at(next)
        << "% of the time\n";
    // `next` has passed the 40 prices, five for each of eight houses, and stays on the final
    // battle's odds; 1 to 3 are the tasks for no gear, sword and armor.
    auto evenAt = [&](size_t i) { return std::stoi(told.at(next + i)); };
    out << "for riders the best sword is worth " << evenAt(1) - evenAt(2) << " points of even at "
        << evenAt(1) << ", the best armor " << evenAt(1) - evenAt(3) << "\n";
}

}  // namespace vadrin::playthrough
