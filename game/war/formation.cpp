/*
 * Draws up both armies on a stage. DrawUp takes the corps one after the other, lets
 * GetFormationRanks order and cut each into ranks, sorts a rank so that the most prominent come
 * first, and has Place put them on their lines. The rank number runs on from corps to corps, so
 * the order of the soldier types decides who stands before whom.
 */
#include "game/war/formation.h"

namespace vadrin::battle {

namespace {

constexpr int FROM_THE_MIDDLE = 250;  // of the field, to each army
constexpr int RIDER_GAP = 2;          // more for each rank of them

/// The lines of a rank in the order in which they are taken: from the middle outward.
const Ints POSITIONS{2, 1, 3, 0, 4}, POSITIONS2{1, 0, 2};

template <class Value>
void SortBy(Fighters& fighters, Value value) {
    std::ranges::stable_sort(fighters, {}, [&](Ptr<Fighter> fighter) { return value(*fighter); });
}

/// People with a name take the middle of their rank.
int Prominence(const Fighter& fighter) {
    const bool named = !fighter.GetCharacter()->Check(Character::FLAG_MOB);
    return 5 * fighter.GetStatus(Character::STATUS_OFFENSE) - fighter.GetDurability() +
           (named ? 10000 : 0);
}

void Place(Fighter& fighter, const StageData& stage, int xi, int yi, int setBack) {
    const int forward = fighter.Forward();
    fighter.dir_ = forward > 0 ? Fighter::DIR_RIGHT : Fighter::DIR_LEFT;
    const auto [dx, z] = stage.GetFormationPosition(xi, yi, fighter.dir_, stage.lines_, true);
    // Counts back from the middle for either side: on a field of 1000 with a setBack of 2, an army
    // facing right starts from 248 and one facing left from 752, before dx.
    const int x = stage.distance_ / 2 - forward * (FROM_THE_MIDDLE + setBack) + dx;
    fighter.x_ = fighter.battleX_ = static_cast<float>(x);
    fighter.z_ = fighter.battleZ_ = static_cast<float>(z);
    fighter.xi_ = xi;
    fighter.yi_ = yi;
    fighter.flag_ |= Fighter::FLAG_CAUTION;
    fighter.actType_ = Fighter::ACTION_NONE;
    fighter.ClearScript();
    fighter.ChangeState(Fighter::STATE_NORMAL);
}

void DrawUp(const Fighters& army, const StageData& stage) {
    const Ints& lines = stage.lines_ == 5 ? POSITIONS : POSITIONS2;
    int xi = 0, setBack = 0;
    for (int type : {LordData::SOLDIERTYPE_SWORD, LordData::SOLDIERTYPE_GUN,
                     LordData::SOLDIERTYPE_BOW, LordData::SOLDIERTYPE_CAVALRY}) {
        Fighters corps;
        for (const Ptr<Fighter> fighter : army) {
            if (fighter->soldierType_ == type) corps.Add(fighter);
        }
        for (Fighters& rank : GetFormationRanks(corps, lines.Length())) {
            SortBy(rank, [](const Fighter& fighter) { return -Prominence(fighter); });
            // lines[i] stays in range because no rank is longer than the lines handed to
            // GetFormationRanks.
            for (int i = 0; i < rank.Size(); ++i)
                Place(*rank.ElementAt(i), stage, xi, lines[i], setBack);
            ++xi;
            // Raised after the rank is placed: the first riders stand at 0, the second rank at 2,
            // the third at 4.
            if (type == LordData::SOLDIERTYPE_CAVALRY) setBack += RIDER_GAP;
        }
    }
}

}  // namespace

Vector<Fighters> GetFormationRanks(Fighters corps, int lines) {
    // Lowest first, so low offense and high durability lead. insertWishing keeps this order within
    // each wish.
    SortBy(corps, [](const Fighter& fighter) {
        return fighter.GetStatus(Character::STATUS_OFFENSE) * 10 - fighter.GetDurability();
    });
    Fighters order;
    auto insertWishing = [&](int wish, int position) {
        for (const Ptr<Fighter> fighter : corps) {
            if (fighter->GetCharacter()->formation_ == wish)
                order.InsertElementAt(fighter, position++);
        }
    };
    insertWishing(Character::FORMATION_FRONT, 0);
    const int front = order.Size();
    insertWishing(-1, front);
    // The middle is never the front rank while there are others to fill that
    const int middle = front + (order.Size() - front) / 2;
    // With 5 lines, nobody wishing for the front and 6 without a wish, half way would be 3, but
    // the place becomes 5, the start of the second rank.
    insertWishing(Character::FORMATION_MIDDLE, std::max(middle, std::min(lines, order.Size())));
    insertWishing(Character::FORMATION_BACK, order.Size());

    Vector<Fighters> ranks;
    for (int i = 0; i < order.Size(); ++i) {
        if (i % lines == 0) ranks.Add({});
        ranks.LastElement().Add(order.ElementAt(i));
    }
    return ranks;
}

void ResetFormation(const Troops& troops, const StageData& stage) {
    for (int side : SIDES) DrawUp(troops.Of(side), stage);
}

}  // namespace vadrin::battle
