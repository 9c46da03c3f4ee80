/*
 * Brings people onto the map: visitors enter at a gate when their countdown ends, and new
 * villagers appear near a given cell. The ticking AppearTraveler picks who is due and hands each
 * to the overload, which creates the person at one gate, notes another as the way out and queues
 * the walk as script commands. Those commands are only queued here and run later. New villagers
 * get their cell from FindPlaceToAppear, and become villagers in state at once or only after their
 * entrance, depending on `skip`. Gates and entrances are read from the map, so its lists must be
 * up to date.
 */
#include "game/village/people/arrivals.h"

#include <algorithm>

#include "framework/core/log.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/people/walking.h"

namespace vadrin::village {
namespace {

constexpr int FIRST_VISITOR_TICK = 150;
constexpr int VISITOR_SPACING = 5;  // ticks, so that no two come hand in hand
constexpr int SEARCH_RADIUS = 9;    // cells around the middle of the view

bool IsKnownVisitor(const Character& chara) {
    return chara.type_ == Character::TYPE_TRAVELER && chara.state_ == Character::STATE_FINDED;
}

// Keeps visitors with higher ids from arriving on the leader's heels. One with 1 tick left goes to
// 6, and one with 5 or more is left alone.
void HoldBackThoseAfter(const Character& leader) {
    for (Character& chara : Game().characters_) {
        if (chara.id_ > leader.id_ && IsKnownVisitor(chara) &&
            chara.appearTime_ < VISITOR_SPACING) {
            chara.appearTime_ += VISITOR_SPACING;
        }
    }
}

/// Along the highway to one of the village's entrances, drawn by their weights, and a little way in.
void WalkIn(Human& visitor, const Map& map, const MapChip& exit) {
    ShortList<int, 128> weights;
    for (const auto& entrance : map.entrance_) weights.push_back(entrance.weight);
    const auto& entrance = map.entrance_.ElementAt(std::max(AppData::RandomChoice(weights), 0));
    const int inward = exit.xi_ < entrance.xi ? 1 : -1;

    visitor.flag_ |= Human::FLAG_ENTER;
    // First along the highway to the entrance's row, in the exit gate's column, then by route into
    // the village. With the exit in column 10 and the entrance in column 11, row 20, the visitor
    // walks to (10, 20), then to the centre of (11, 20) shifted by 12 and 6 pixels.
    visitor.script_.AddCommandMove(Map::GetCellCenter(exit.xi_, entrance.yi));
    visitor.script_.AddCommandMoveRoute(
        Shift(Map::GetCellCenter(entrance.xi, entrance.yi), 12 * inward, 6 * inward));
    visitor.script_.AddCommandComeEvent();
}

bool IsFirmGround(const MapChip& cell) {
    return !cell.IsConstructing() && cell.GetSlopeIndex() == -1 &&
           cell.Check(ChipModel::FLAG_GROUND) && !cell.Check(ChipModel::FLAG_RIVER);
}

// A villager without a house stands about in the open, so his cell is taken although nothing is
// built there.
bool HasCamper(const MapChip& cell) {
    return std::ranges::any_of(Game().humans_[Human::TYPE_VILLAGER], [&cell](Ptr<Human> villager) {
        return !villager->house_ && villager->GetMapChip() == &cell;
    });
}

/// The first cell of our own land that `fits`, in square rings clockwise from their top left corners.
template <class Test>
Ptr<MapChip> SearchAround(const Map& map, Place center, Test fits) {
    const auto at = [&](int dx, int dy) -> Ptr<MapChip> {
        const Ptr<MapChip> cell = map.GetCell(center[0] + dx, center[1] + dy);
        return cell && map.CheckLot(cell->xi_, cell->yi_) && fits(*cell) ? cell : nullptr;
    };
    if (const Ptr<MapChip> cell = at(0, 0)) return cell;
    for (int radius = 1; radius <= SEARCH_RADIUS; ++radius) {
        for (int side = 0; side < 4; ++side) {
            // Each side stops one short of its far corner, where the next side begins, so no cell
            // is tried twice: ring 1 has 4 times 2 cells, ring 2 has 4 times 4.
            for (int along = -radius; along < radius; ++along) {
                const auto [dx, dy] = AppData::RotatePoint(along, -radius, side);
                if (const Ptr<MapChip> cell = at(dx, dy)) return cell;
            }
        }
    }
    return nullptr;
}

const MapChip& FindPlaceToAppear(const Map& map, Place center) {
    // The middle of the view may lie beyond the map's edge. Clamping keeps the centre usable as a
    // cell of its own when the first search finds nothing.
    center = {AppData::Clamp(center[0], 0, map.GetWidthNum() - 1),
              AppData::Clamp(center[1], 0, map.GetHeightNum() - 1)};
    Ptr<MapChip> cell = SearchAround(
        map, center, [](const MapChip& each) { return IsFirmGround(each) && !HasCamper(each); });
    // When no free firm ground is within reach, the centre itself will do, whatever stands on it
    // and whosever land it is.
    if (!cell) cell = map.GetCell(center[0], center[1]);
    if (!cell) cell = SearchAround(map, center, IsFirmGround);
    if (!cell) cell = SearchAround(map, center, [](const MapChip&) { return true; });
    return *cell;
}

}  // namespace

void AppearTraveler() {
    AppData& game = Game();
    const bool first = !game.Check(AppData::FLAG_TRAVELLER);
    // The flag stays off until this tick, so no countdown runs before it, and `first` holds for
    // everybody who is due in the tick that sets it.
    if (first && game.save_->ints[AppData::SAVEI_TIMECOUNT] < FIRST_VISITOR_TICK) return;
    game.On(AppData::FLAG_TRAVELLER);

    for (Character& chara : game.characters_) {
        // The order of the tests matters: the time of somebody not yet known must not run down.
        if (!IsKnownVisitor(chara) || --chara.appearTime_ > 0) continue;
        AppearTraveler(chara, first);
        // The next wait starts even if no gate let the visitor in. A base of 100 and a range of 20
        // give 100 to 119 ticks, and a range of 0 gives exactly the base.
        chara.appearTime_ =
            chara.appearBase_ + (chara.appearRange_ > 0 ? AppData::Random(chara.appearRange_) : 0);
        HoldBackThoseAfter(chara);
    }
}

void AppearTraveler(const Character& chara, bool firstTraveler) {
    Map& map = *Game().map_;
    const auto& gates = map.modelTypeTable_[ChipModel::TYPE_GATE];
    if (gates.IsEmpty()) return;
    const int gate = firstTraveler ? std::min(1, gates.Size() - 1) : AppData::Random(gates.Size());
    const MapChip& entry = *gates.ElementAt(gate)->mapchip_;

    Human& visitor = *Game().CreateHuman(Human::TYPE_TRAVELER, chara.id_);
    visitor.SetPosition(entry.GetCenter(), entry.yi_ == 0 ? Human::DIR_DOWN : Human::DIR_UP);
    // The next gate in the list, wrapping round: of two gates, whoever enters by one leaves by the
    // other. With a single gate both are the same.
    visitor.exitGate_ = (gate + 1) % gates.Size();
    const MapChip& exit = *gates.ElementAt(visitor.exitGate_)->mapchip_;
    // With no entrance to the village the visitor merely walks the highway to the other gate and
    // vanishes.
    if (map.entrance_.IsEmpty()) {
        visitor.script_.AddCommandMove(exit.GetCenter());
        visitor.script_.AddCommandRemove();
        return;
    }
    WalkIn(visitor, map, exit);
}

Human& AppearNewVillager(Character& chara, Place center, bool skip, bool event) {
    const MapChip& cell = FindPlaceToAppear(*Game().map_, center);
    Human& villager = *Game().CreateHuman(Human::TYPE_VILLAGER, chara.id_);
    villager.SetPosition(cell.GetCenter(), Human::DIR_RIGHT);
    villager.hideCount_ = Human::DOOR_TICKS;
    // Without `skip` the character's state isn't touched here; until it changes, CanRecruit
    // refuses him because he is already on the map.
    if (!skip) {
        villager.script_.AddCommandAppear();
    } else if (!event) {
        chara.ChangeState(Character::STATE_VILLAGE);
    } else {
        // The villager is on the map by now and Welcome changes the state before it runs the
        // script, so a failing script costs only the greeting.
        try {
            Welcome(chara);
        } catch (const Exception& error) {
            Log::Always("the first words of " + chara.name_ + " failed: " + error.Message());
        }
    }
    return villager;
}

bool CanRecruit(const Character& chara) {
    return chara.type_ == Character::TYPE_VILLAGER && chara.state_ == Character::STATE_FINDED &&
           !Game().SearchHuman(chara.id_);
}

// State and talk partner are set before the script starts, so it already finds a villager.
void Welcome(Character& chara) {
    chara.ChangeState(Character::STATE_VILLAGE);
    if (const auto& announce = Screens::Get().announce) announce(chara);
    Game().save_->ints[AppData::SAVEI_TALK_CHARA] = chara.id_;
    Game().ExecuteScript(chara.employScript_);
}

}  // namespace vadrin::village
