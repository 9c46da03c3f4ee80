// People on a small map without a screen: a street from gate to gate, and whatever a test builds beside it.
#pragma once
#include "game/village/map_effects.h"
#include "game/village/people/human.h"
#include "game/village/people/people_tick.h"
#include "tests/game/village/plain.h"

namespace vadrin {

// Lays out a small village for tests about people and moves its time on by hand. The constructor
// begins a new game, takes out people and screen, and lays grass with one row of road that has a
// gate at each end. A test then adds buildings and people, calls Tick or Until, and looks at the
// result. Hamlet holds only references to the game and its map, so a test may change either
// directly.
class Hamlet {
public:
    static constexpr int COLUMNS = 14, ROWS = 9, STREET = 4;
    static constexpr int DUMPLINGS = 57, TOURIST = 34;  // sold at 11, made of one food; a visitor

    Hamlet() : game(NewVillage()), map(Clear(game)) {
        plain::Put(map, AppData::CHIP_GATE, 0, STREET);
        plain::Put(map, AppData::CHIP_GATE, COLUMNS - 1, STREET);
        ChipModel& shop = *game.chipModels_[plain::TEA_HOUSE];  // whatever the tables say today
        shop.capacity_ = 10;
        shop.spec_[ChipModel::SPEC_VALUE] = 10;
        // Seeded last, so that numbers drawn while the village is laid out don't shift those a
        // test gets.
        AppData::Randomize(7);
    }

    Building& Build(int model, int xi, int yi) {
        return *plain::Put(map, model, xi, yi).GetBuilding();
    }
    Building& Shop(int xi, int stock) {
        // Shops stand in row 3 and houses in row 5, on either side of the street, so both fit at
        // the same xi.
        Building& shop = Build(plain::TEA_HOUSE, xi, STREET - 1);
        shop.saleItem_ = DUMPLINGS;
        shop.AddStock(DUMPLINGS, stock);
        return shop;
    }

    /// In the street, and of ordinary pace.
    Human& Villager(int xi = 1) {
        Character* chara = nullptr;
        // Takes the first villager who isn't in the village yet, so repeated calls give different
        // people. One must be left.
        for (Character& each : game.characters_) {
            if (!chara && each.type_ == Character::TYPE_VILLAGER && !game.SearchHuman(each.id_))
                chara = &each;
        }
        chara->status_[Character::STATUS_WRK] = 10;
        return Enter(Human::TYPE_VILLAGER, chara->id_, xi);
    }
    Human& Resident(int xi) {
        Building& house = Build(plain::HOUSE, xi, STREET + 1);
        Human& villager = Villager(xi);
        // The link goes both ways and both ends must be set.
        villager.house_ = &house;
        house.human_ = &villager;
        villager.power_ = villager.GetPowerMax();
        return villager;
    }
    Human& Visitor(int xi = 1) { return Enter(Human::TYPE_TRAVELER, TOURIST, xi); }

    void Tick(int ticks = 1) {
        for (int i = 0; i < ticks; ++i) {
            game.effects_->UpdateEffect();
            game.effects_->UpdateEffect3D();
            TickPeople();
            // Goes over a copy, as an update may change the list.
            for (Ptr<Building> building : Buildings(game.map_->updateBuildings_))
                building->Update();
        }
    }
    /// The ticks it took; a failure when it doesn't come about.
    int Until(const std::function<bool()>& done, int limit = 3000) {
        // Asks before the first tick, so what is already true takes 0 ticks.
        for (int ticks = 0; ticks < limit; ++ticks, Tick()) {
            if (done()) return ticks;
        }
        ADD_FAILURE() << "not within " << limit << " ticks";
        return limit;
    }
    int UntilState(const Human& human, int state) {
        return Until([&] { return human.state_ == state; });
    }
    int64_t Money() const { return game.save_->lngs[AppData::SAVEL_MONEY]; }

    // The order matters: members are initialized as declared, and Clear needs game to make map.
    AppData& game;
    Map& map;

private:
    static Map& Clear(AppData& game) {
        game.frmGame_ = nullptr;
        game.RemoveAllHumans();
        AppData::ArrayInit(game.eventNum_, 1);  // every story counts as told
        return plain::Lay(plain::MapFileOf(
            COLUMNS, ROWS, [](int, int yi) { return yi == STREET ? plain::ROAD : plain::GRASS; }));
    }

    Human& Enter(int type, int chara, int xi) {
        Human& human = *game.CreateHuman(type, chara);
        human.SetPosition(Map::GetCellCenter(xi, STREET), Human::DIR_RIGHT);
        return human;
    }
};

inline std::vector<int> OpcodesOf(const Human& human) {
    std::vector<int> opcodes;
    for (const Command& command : human.script_.GetCommands()) opcodes.push_back(command.Opcode());
    return opcodes;
}

}  // namespace vadrin
