/*
 * Holds the passing pictures of a war in one list, where the kind decides which fields of an entry
 * count. The Add methods fill in a life and a first age: numbers have a fixed life, animations
 * take theirs from the length of their seb. Those over a fighter store his id and no place. Age
 * then counts them up and takes out those that have reached their life.
 */
#include "game/war/effects.h"

#include <limits>

#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"

namespace vadrin::battle {

namespace {

using Kind = Effect::Kind;

constexpr int DAMAGE_POINT_LIFE = 20, HEAL_POINT_LIFE = 30, SKILL_LIFE = 10;

int FramesOf(int seb) { return Game().resBattle_->seb[seb]->GetMaxFrame(); }

// The speed drops by 100 before it is added to the height. A torch let go at 2000 with a rise of
// 1000 climbs to 6500 and comes down in the 21st call. From then on each call falls below 0 again
// and is set back, which holds the age at 1.
void Fall(Effect& torch) {
    constexpr int GRAVITY = 100;
    torch.rise -= GRAVITY;
    torch.height += torch.rise;
    if (torch.height > 0) return;
    torch.height = torch.rise = 0;
    torch.age = 1;
}

}  // namespace

void Effects::AddEffectDamagePoint(int x, int y, int depth, int damage, bool enemy, int frame) {
    // A first age below 0 delays the number and lengthens its stay: from -5 it takes 25 calls of
    // Age until it goes.
    effects_.Add({.kind = Kind::DamagePoint,
                  .life = DAMAGE_POINT_LIFE,
                  .age = frame,
                  .x = x,
                  .y = y,
                  .depth = depth,
                  .value = damage,
                  .enemy = enemy});
}

void Effects::AddEffectHealPoint(int x, int y, int depth, int heal) {
    effects_.Add({.kind = Kind::HealPoint,
                  .life = HEAL_POINT_LIFE,
                  .x = x,
                  .y = y,
                  .depth = depth,
                  .value = heal});
}

void Effects::AddEffectMotion(int x, int y, int depth, int seb, const Ints& frames, int speed) {
    // MotionFrame divides by this value, so it must not be 0. Three pictures at speed 4 make a
    // life of 12, and the ages 0 to 11 give the indices 0 to 2, within the array.
    speed = std::max(speed, 1);
    effects_.Add({.kind = Kind::Motion,
                  .life = speed * frames.Length(),
                  .x = x,
                  .y = y,
                  .depth = depth,
                  .seb = seb,
                  .value = speed,
                  .frames = &frames});
}

void Effects::AddEffectDamage(int x, int y, int depth) {
    AddAnimation(Kind::Damage, AppData::RESBATTLE_SEB_EFF_DAMAGE, x, y, depth);
}

void Effects::AddEffectExplosion(int x, int y, int depth) {
    AddAnimation(Kind::Explosion, AppData::RESBATTLE_SEB_EXPLOSION, x, y, depth);
}

void Effects::AddEffectDust(int x, int y, int depth) {
    AddAnimation(Kind::Dust, AppData::RESBATTLE_SEB_DUST, x, y, depth);
}

void Effects::AddEffectTorch(int x, int y, int depth, int seb, int h) {
    // No age reaches this life, since Fall keeps setting it back once the torch lies on the
    // ground.
    effects_.Add({.kind = Kind::Torch,
                  .life = std::numeric_limits<int>::max(),
                  .x = x,
                  .y = y,
                  .depth = depth,
                  .seb = seb,
                  .height = h * 100,
                  .rise = 1000});
}

void Effects::AddEffectHeal(int fighterId) {
    AddOverFighter(Kind::Heal, AppData::RESBATTLE_SEB_HEAL, fighterId, 0);
}

void Effects::AddEffectGuard(int fighterId) {
    AddOverFighter(Kind::Guard, AppData::RESBATTLE_SEB_GUARD_EFFECT00, fighterId, 0);
}

void Effects::AddEffectPowerUp(int fighterId, int seb, int frame) {
    AddOverFighter(Kind::PowerUp, seb, fighterId, frame);
}

void Effects::AddEffectSkillIcon(int fighterId, int frame, int skillIcon) {
    effects_.Add({.kind = Kind::SkillIcon,
                  .life = SKILL_LIFE,
                  .age = frame,
                  .value = skillIcon,
                  .fighter = fighterId});
}

void Effects::AddEffectSkillName(int fighterId, int frame, int name) {
    effects_.Add({.kind = Kind::SkillName,
                  .life = SKILL_LIFE,
                  .age = frame,
                  .value = name,
                  .fighter = fighterId});
}

void Effects::AddAnimation(Kind kind, int seb, int x, int y, int depth) {
    effects_.Add({.kind = kind, .life = FramesOf(seb), .x = x, .y = y, .depth = depth, .seb = seb});
}

void Effects::AddOverFighter(Kind kind, int seb, int fighterId, int frame) {
    effects_.Add(
        {.kind = kind, .life = FramesOf(seb), .age = frame, .seb = seb, .fighter = fighterId});
}

void Effects::Age() {
    // Backwards, so that a removal shifts only entries that have been dealt with. The reference is
    // not used after the removal either.
    for (int i = effects_.Size() - 1; i >= 0; --i) {
        Effect& effect = effects_.ElementAt(i);
        ++effect.age;
        if (effect.kind == Kind::Torch) Fall(effect);
        if (effect.age >= effect.life) effects_.RemoveElementAt(i);
    }
}

// Entries whose age is still below 0 count as well, though they are not shown yet.
bool Effects::HasAny(std::initializer_list<Kind> kinds) const {
    return std::ranges::any_of(
        effects_, [&](const Effect& effect) { return std::ranges::count(kinds, effect.kind) > 0; });
}

}  // namespace vadrin::battle
