// One figure seen from the side: a villager, a soldier, or the mount of one. Its owner queues commands, calls Update
// and Move once a frame, and UpdatePaintInfo before drawing. In a war that is the Field; the title and the windows keep
// figures of their own, which have none: they raise no dust, hit nobody and know no tactics.
//
// x runs along the field, z into the depth, h upward. The figure is drawn at (x, -z - h) from the origin.
#pragma once
#include <array>

#include "framework/media/sprite.h"
#include "game/state/app_data.h"
#include "game/toolkit/figures.h"
#include "game/war/command.h"

namespace vadrin::battle {

class Effects;
class Field;
class Flight;

class Fighter : public CommandCodes {
public:
    static constexpr int TYPE_PLAYER = 0, TYPE_NPC = 1, TYPE_PET = 2, TYPE_END = 3;
    static constexpr int STATE_NORMAL = 0, STATE_REMOVED = 1, STATE_HIDE = 2, STATE_DOWN = 3,
                         STATE_SNEAK = 4, STATE_SNEAK_HIDE = 5, STATE_ARREST = 6;
    // Weapon drawn, on guard, carries a torch, raises no dust
    static constexpr int FLAG_DROW = 1, FLAG_CAUTION = 2, FLAG_TORCH = 4, FLAG_DUMMY = 8;
    static constexpr int ACTION_NONE = -1, ACTION_ATTACK = 0, ACTION_SKILL = 1, ACTION_GUARD = 2,
                         ACTION_SNEAK_ATTACK = 3, ACTION_SNEAK_HIDDEN = 4, ACTION_ESCAPE = 5;
    static constexpr int DIR_BACK = 0, DIR_RIGHT = 1, DIR_FRONT = 2, DIR_LEFT = 3;
    static constexpr int FUKIDASHI_HEIGHT = 25;

    /// `field` must outlive the figure.
    Fighter(int type, int chara, Ptr<Field> field = nullptr);
    Fighter(const Fighter&) = delete;
    Fighter& operator=(const Fighter&) = delete;

    /// Seats the figure on its character's mount, which the caller keeps as long as the rider. None: it has no mount.
    [[nodiscard]] Ref<Fighter> MakeMount();

    // ---- Who it is (fighter.cpp)

    Ptr<Character> GetCharacter() const { return apdat_.characters_[chara_]; }
    int GetStatus(int status) const;  // the offence with the tactics of its corps
    Ptr<SkillData> GetSkill() const { return GetCharacter()->GetSkill(); }
    int GetSkillType() const { return GetCharacter()->GetSkillType(); }
    Ptr<ItemData> GetEquip(int equipNo) const { return GetCharacter()->GetEquip(equipNo); }
    /// The special item, when it is of that kind (ItemData::EQUIPSPECIAL_) and not used up.
    Ptr<ItemData> GetSpecial(int kind) const;
    bool CheckEquipFlag(int equipNo, int bits) const;  // of the item in that slot
    int GetArmsType() const { return GetCharacter()->GetArmsType(); }
    bool IsAnimal() const { return GetCharacter()->type_ == Character::TYPE_ANIMAL; }
    bool Check(int bits) const { return (flag_ & bits) != 0; }
    int Side() const { return type_ == TYPE_PLAYER ? 0 : 1; }
    /// 1 for whoever attacks to the right, -1 for the enemy.
    int Forward() const { return type_ == TYPE_NPC ? -1 : 1; }
    bool CheckRideOn() const;  // a mount with its rider in the saddle
    int GetRideAltitude() const;
    int GetAltitudeHeight() const { return 0; }  // of the ground under it: every field is level

    // ---- A frame of its life (fighter.cpp)

    void Control() {}  // unlike a villager it decides nothing: all comes from its owner's commands
    bool Update();     // false: it asks to be removed
    void Move();
    /// Sets the velocity toward a point; true when it is there. `rapid` 0: its own speed; below 0: at once.
    bool Move(float x, float z, float rapid);
    /// Two points give no facing here: that comes from the velocity, see Move.
    static int GetDirect(int /*x1*/, int /*z1*/, int /*x2*/, int /*z2*/) { return DIR_BACK; }
    void ChangeState(int state);
    void ThrowTorch();
    void SetFukidashi(int id, int time, int delay = 0);
    bool ShowsFukidashi() const { return fukidashiNo_ != -1 && fukidashiDelay_ < 1; }

    // ---- Commands (fighter_commands.cpp)

    void AddCommand(const Command& command) { script_.Add(command); }
    void AddCommandMove(int x, int z, int rapid = 0, int moveType = Way::STEADY,
                        int moveTypeArg = 0);
    void AddCommandCharge(int x, int z, int rapid, int moveType, int moveTypeArg, bool enable);
    void AddCommandRotate(int dir) { AddCommand({.code = SCR_ROTATE, .value = dir}); }
    void AddCommandState(int state, bool init = true) {
        AddCommand({.code = SCR_STATE, .value = state, .option = init});
    }
    void AddCommandRemove() { AddCommand({.code = SCR_REMOVE}); }
    void AddCommandWait(int wait, bool stopAnimation = true) {
        AddCommand({.code = SCR_WAIT, .length = wait, .option = stopAnimation});
    }
    void AddCommandInterrupt(int wait, bool stopAnimation, int value) {
        AddCommand(
            {.code = SCR_INTERRUPT, .value = value, .length = wait, .option = stopAnimation});
    }
    void AddCommandAppear() { AddCommand({.code = SCR_APPEAR}); }  // out of a puff of smoke
    void AddCommandFlag(int flag) { AddCommand({.code = SCR_FLAG, .value = flag}); }
    void AddCommandFlagOn(int bits) { AddCommand({.code = SCR_FLAG_ON, .value = bits}); }
    void AddCommandFlagOff(int bits) { AddCommand({.code = SCR_FLAG_OFF, .value = bits}); }
    void AddCommandDrow() { AddCommand({.code = SCR_DROW}); }
    void AddCommandPut() { AddCommand({.code = SCR_PUT}); }
    /// `action`: one of AppData::MOTION_. A wait below 0 begins in the middle of the motion.
    void AddCommandAttack(int action, int wait = 0, bool critical = false) {
        AddCommand({.code = SCR_ATTACK, .value = action, .count = -1 - wait, .option = critical});
    }
    void AddCommandSkill(int action, int skill, int wait = 0) {
        AddCommand({.code = SCR_SKILL, .value = action, .count = -1 - wait, .extra = skill});
    }
    void AddCommandDamage(int length = 5) { AddCommand({.code = SCR_DAMAGE, .length = length}); }
    void AddCommandHead(int to, int wait) {  // by quarter turns
        AddCommand({.code = SCR_HEAD, .value = to, .length = wait});
    }
    void AddCommandSearch(int id) { AddCommand({.code = SCR_SEARCH, .value = id}); }
    void AddCommandFukidashi(int id, int time, int delay) {
        AddCommand({.code = SCR_FUKIDASHI, .value = id, .length = time, .extra = delay});
    }
    void AddCommandPosture(int posture) { AddCommand({.code = SCR_POSTURE, .value = posture}); }
    void AddCommandReload() { AddCommand({.code = SCR_RELOAD}); }
    void AddCommandActionClear() { AddCommand({.code = SCR_ACTCLEAR}); }
    void AddCommandGuard(int length) { AddCommand({.code = SCR_GUARD, .length = length}); }
    void AddCommandHeal(int heal) { AddCommand({.code = SCR_HEAL, .value = heal}); }
    void AddCommandChant(int length) { AddCommand({.code = SCR_CHANT, .length = length}); }

    Ptr<Command> GetFirstScript() { return script_.First(); }  // the running one, or none
    Ptr<const Command> GetFirstScript() const { return script_.First(); }
    int SearchScript(int code) const { return script_.Search(code); }
    void ClearScript() { script_.Clear(); }
    int Doing() const { return script_.CodeAt(0); }  // the code of the running command
    bool IsIdle() const { return script_.IsEmpty(); }
    /// It stands or only walks: an order or a hit may interrupt that.
    bool IsFree() const { return IsIdle() || Doing() == SCR_MOVE; }

    // ---- Fighting (fighter_combat.cpp). Only on a field.

    /// A blow of `attacker`, or his shot; may be nobody's. Gives the damage done.
    int Damage(int offense, bool critical, Ptr<const Fighter> attacker, bool shot = false,
               bool motion = true);
    void Heal(int amount);
    int GetReach() const;
    bool CheckShortRange() const { return GetCharacter()->CheckShortRange(); }
    // No weapon is better or worse against another, and no target changes the weight of a blow
    bool CheckCompatibleReach() const { return true; }
    int CalcTargetOffense(const Fighter& /*target*/, int offense) const { return offense; }
    int GetGuardRatio() const { return GetCharacter()->GetGuardRatio(); }
    int GetDurability() const { return GetCharacter()->GetDurability(); }
    std::span<const int> GetTacticsSkills() const;
    bool UseActiveSkill();

    // ---- How it looks (fighter_paint.cpp)

    /// One picture, as a record of the sorted lists has it.
    struct PaintInfo {
        int type = -1;  // AppData::GOBJTYPE_
        int depth = 0;
        int seb = -1, frame = 0;
        int x = 0, y = 0;
        int layer = -1;
        Ptr<const Fighter> unit = nullptr;  // of GOBJTYPE_FIGHTER: this figure, or its mount
    };
    /// Makes paintInfo_ anew for the origin of the field at that point of the screen.
    void UpdatePaintInfo(int offsetX, int offsetY);
    int GetHeadDirection() const;  // -1: as in the animation

    int ConvertMotion(int motionId) const;  // the motion that is shown for it
    int ConvertPosture(int motionId) const { return ConvertPosture(motionId, posture_); }
    int ConvertPosture(int motionId, int posture) const;  // in which the motion exists
    int GetBodyFrame(int motionId, int frame, int speed = 0) const {
        return GetBodyFrame(motionId, frame, speed, posture_);
    }
    int GetBodyFrame(int motionId, int frame, int speed, int posture) const;
    int GetMotionLength(int motionId) const;
    int GetBodySeb() const;
    int GetMountSeb(int motionId) const;

    // ---- What a motion brings with it (fighter_attacks.cpp)

    using Offset = std::array<int, 2>;
    static constexpr int LAYER_SADDLE = 1;  // of a mount's animation

    /// The marker of the blow, when the motion comes to it with the frame after `count`; else an empty sprite.
    Sprite GetRelease(int motionId, int count) const;
    /// Where the figure sits during that motion; on the ground when the motion is not made for riding.
    Offset GetSaddle(int motionId) const;
    /// Starts what a motion shows beside the body, such as the sweep of a sword, when it comes to such a frame.
    void MotionEffect(Effects& effects, int motionId, int frame) const;

    const int type_, chara_;
    int id_ = -1;  // on its field
    float x_ = 0, z_ = 0, h_ = 0;
    float vx_ = 0, vz_ = 0;  // for the next Move
    float vh_ = 0;           // of a body that is thrown off the field
    float speed_ = 0, maxSpeed_ = 0;
    int dir_;
    int state_ = STATE_NORMAL;
    int posture_ = MotionData::POSTURE_STAND;
    int flag_ = 0;
    int frame_ = 0;
    int hp_ = 0;
    Ints equip_;                   // as the character's when the figure was made
    Ptr<Fighter> partner_;         // the mount of a rider, the rider of a mount
    int flagNo_ = -1, back_ = -1;  // banner and ornament on the back

    // As a soldier
    bool warMode_ = false;
    int soldierType_ = LordData::SOLDIERTYPE_SWORD;
    int xi_ = 0, yi_ = 0;              // rank and line
    float battleX_ = 0, battleZ_ = 0;  // and where that is
    int gridXi_ = 0, gridYi_ = 0;
    int warOffense_ = 0, warOffenseMax_ = 0;  // what is left of a rider's charge
    bool counterAttack_ = false;              // fights in a melee that is not his corps's
    int specialEquipNum_ = 0;                 // uses of the special item
    int actType_ = ACTION_NONE, actSkill_ = -1, actTarget_ = -1;
    int effectFrame_ = 0;  // since its attack first did damage, -1 before
    bool skillPossible_ = true, skillUsing_ = false;
    int skillCount_ = 0, skillFrame_ = 0;
    int searchChara_ = -1, searchTime_ = 0;

    int fukidashiNo_ = -1, fukidashiTime_ = 0;

    // As of the last UpdatePaintInfo
    Vector<PaintInfo> paintInfo_;
    int paintX_ = 0, paintY_ = 0;  // the feet, from the origin
    Mount pet_;

private:
    using Progress = CommandQueue::Progress;
    class Painter;

    static constexpr int GUARD_FIRST_FRAME = 3;  // a parry is a blow without the swing before it

    void UpdateFukidashi();
    void UpdateSkill();
    void CountFrame();
    void RaiseDust();
    void Face(int dir);  // with its mount
    bool Rides() const { return posture_ == MotionData::POSTURE_RIDE && partner_; }

    Progress Run(Command& command);
    Progress RunMove(Command& command);
    Progress RunRotate(Command& command);
    Progress RunHeal(Command& command);

    // fighter_attacks.cpp
    Progress RunAttack(Command& command);
    void Release(const Command& attack, const Sprite& marker);
    void Strike(Ptr<Fighter> target, bool critical);
    Flight& Launch(int model, Offset from, Ptr<Fighter> target, int offense, bool critical);
    void Throw(const ItemData& item, Offset from, Ptr<Fighter> target, bool critical);
    void Shoot(int motionId, Offset from, Ptr<Fighter> target, bool critical);
    int GetOffensePerBlow() const;

    int GetGuardMotion() const;
    Ptr<MotionData> GetMotion(int motionId) const {
        return apdat_.GetMotion(*GetCharacter(), motionId, Check(FLAG_DROW));
    }

    AppData& apdat_;
    const Ptr<Field> field_;
    CommandQueue script_;
    float oldH_ = 0;
    int dustFrame_ = 0;
    int fukidashiTimeMax_ = 0, fukidashiDelay_ = 0;
};

}  // namespace vadrin::battle
