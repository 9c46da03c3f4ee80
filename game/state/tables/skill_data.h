// A skill of a person or of a corps.
#pragma once
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

// Holds one skill in two halves: what the table says, set once by Load, and what the present game
// has made of it, state_ and new_. NewGame resets the second half from the flags, ChangeState
// alters it, and Serialize and Deserialize carry just that half. Deserialize therefore needs a row
// that is already loaded.
class SkillData final : public BaseData {
public:
    static constexpr int STATE_UNFINDED = 0, STATE_FINDED = 1;
    // These must match column 1 of the table. No name is given to 13, so the values are not a
    // gapless range to loop over.
    static constexpr int TYPE_OFFENSE_UP = 0, TYPE_DEFENSE_UP = 1, TYPE_ATTACK = 2, TYPE_SHOOT = 3,
                         TYPE_VOID_ARROW = 4, TYPE_VOID_BULLET = 5, TYPE_VOID_FLIGHT = 6,
                         TYPE_OFFENSE_TACTICS = 7, TYPE_GUARD_SWORD = 8, TYPE_GUARD_BOW = 9,
                         TYPE_GUARD_GUN = 10, TYPE_GUARD_CAVALRY = 11, TYPE_CARRY = 12,
                         TYPE_DOG_RUN = 14;
    // Bits that add up in one column: 5 is FLAG_INIT_FIND with FLAG_POWERUP.
    static constexpr int FLAG_INIT_FIND = 1, FLAG_FORCE = 2, FLAG_POWERUP = 4;

    void Load(const std::string& src);
    void NewGame();
    void ChangeState(int state);

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    std::string name_;
    int type_ = 0, icon_ = 0;
    Ints data_;  // by type; the strength first
    int motion_ = 0;
    std::string explain_;

    int state_ = STATE_UNFINDED;
    // Set on finding; ChangeState never clears it.
    bool new_ = false;
};

}  // namespace vadrin::data
