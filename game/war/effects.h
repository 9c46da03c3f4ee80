// The short-lived pictures on a Field: numbers, sparks, dust, flashes. The rules add them; they age once a drawn
// frame, not once a step, so that they stay readable at any speed of the game.
#pragma once
#include <initializer_list>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::battle {

struct Effect {
    enum class Kind {
        // Numbers
        DamagePoint,
        HealPoint,
        // At a place
        Motion,
        Damage,
        Explosion,
        Dust,
        Torch,
        // Over a fighter, as long as he is there
        Heal,
        Guard,
        PowerUp,
        SkillIcon,
        SkillName,
    };

    Kind kind;
    int life;     // the age at which it is gone
    int age = 0;  // below 0 it is not shown yet
    int x = 0, y = 0, depth = 0;
    int seb = -1;
    int value = 0;       // the number, icon or name; of a motion the frames that each picture stays
    bool enemy = false;  // who has lost so much
    int fighter = -1;
    Ptr<const Ints> frames = nullptr;  // of a motion
    int height = 0, rise = 0;          // of a torch, in hundredths

    int MotionFrame() const { return (*frames)[age / value]; }
};

class Effects {
public:
    void AddEffectDamagePoint(int x, int y, int depth, int damage, bool enemy = false,
                              int frame = 0);
    void AddEffectHealPoint(int x, int y, int depth, int heal);
    /// `frames` is a row's and outlives the war.
    void AddEffectMotion(int x, int y, int depth, int seb, const Ints& frames, int speed);
    void AddEffectDamage(int x, int y, int depth);
    void AddEffectExplosion(int x, int y, int depth);
    void AddEffectDust(int x, int y, int depth);
    void AddEffectTorch(int x, int y, int depth, int seb, int h);  // burns until the war ends
    void AddEffectHeal(int fighterId);
    void AddEffectGuard(int fighterId);
    void AddEffectPowerUp(int fighterId, int seb, int frame);
    void AddEffectSkillIcon(int fighterId, int frame, int skillIcon);
    void AddEffectSkillName(int fighterId, int frame, int name);

    void Age();
    bool HasAny(std::initializer_list<Effect::Kind> kinds) const;
    const Vector<Effect>& List() const { return effects_; }  // the oldest first

private:
    void AddAnimation(Effect::Kind kind, int seb, int x, int y, int depth);
    void AddOverFighter(Effect::Kind kind, int seb, int fighterId, int frame);

    Vector<Effect> effects_;
};

}  // namespace vadrin::battle
