// How a Fighter looks: which motion its state and its running command call for, and the records that draw it.
#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "game/war/fighter.h"

namespace vadrin::battle {

namespace {

constexpr int TEXID_TORCH = 39;
constexpr int SHADOW_DEPTH = -10000;  // under everything that stands

}  // namespace

/// One making of the records. The body is kept aside until the end, since all else is placed by it.
class Fighter::Painter {
public:
    // Depth is z in hundredths turned negative, so who stands farther up the screen lies under the
    // others. With offsetY 300, z 20 and h 10, the ground is at 280, the figure at 270 and the
    // depth is -2000. Members are set in the order of their declaration: y_ needs groundY_, and
    // body_ needs x_, y_ and depth_.
    Painter(Fighter& unit, int offsetX, int offsetY)
        : unit_(unit),
          chara_(*unit.GetCharacter()),
          command_(unit.GetFirstScript()),
          x_(offsetX + TruncInt(unit.x_)),
          groundY_(offsetY - TruncInt(unit.z_)),
          y_(groundY_ - TruncInt(unit.h_)),
          depth_(TruncInt(unit.z_ * -100)),
          frame_(unit.frame_),
          body_{.depth = depth_, .x = x_, .y = y_, .unit = &unit} {}

    const PaintInfo& Paint();

private:
    bool PaintWhole();
    void ChoosePose();
    void Pose(int motionId, int frame, int speed = 0);
    void PoseMoving(const Command& move);
    void PoseAppearing(int count);
    void PaintMount();
    int ChooseGait();
    void PaintSweat();
    void PaintShadow();
    void PaintTorchGlow();

    void Add(const PaintInfo& record) { unit_.paintInfo_.Add(record); }
    bool InTheAir() const { return unit_.h_ >= 1; }
    int JumpMotion() const {
        return unit_.h_ > unit_.oldH_ ? AppData::MOTION_JUMP_UP : AppData::MOTION_JUMP_DOWN;
    }
    bool OnAFrog() const {
        return unit_.partner_->GetCharacter()->GetMotionType() == MotionSetData::MOTIONTYPE_FROG;
    }
    // A way without a pace of its own goes at the fighter's speed. A ramp's rapid is divided by
    // Way::HUNDREDTHS, so that the thresholds in PoseMoving and ChooseGait read one scale for all
    // ways.
    float SpeedOf(const Way& way) const {
        if (way.rapid == 0) return unit_.speed_;
        return static_cast<float>(way.type == Way::RAMP ? way.rapid / Way::HUNDREDTHS : way.rapid);
    }

    Fighter& unit_;
    AppData& game_ = unit_.apdat_;
    const Character& chara_;
    const Ptr<const Command> command_;
    const int x_, groundY_, y_, depth_;
    // A copy, so that PaintSweat and ChoosePose can set it to 0 without touching the fighter's own
    // counter.
    int frame_;
    int motion_ = AppData::MOTION_IDLE;  // decides about saddle, shadow and torch
    PaintInfo body_;
};

// The order matters. PaintSweat stops frame_ before a pose reads it, ChoosePose sets motion_
// before the later steps ask for it, and PaintMount moves body_ into the saddle before the glow
// and the aura are placed by it. The result refers to the first record in paintInfo_, so it holds
// until that list changes.
const Fighter::PaintInfo& Fighter::Painter::Paint() {
    Add(body_);  // keeps the first place
    if (unit_.state_ == STATE_ARREST) PaintSweat();
    if (!PaintWhole()) {
        body_.type = AppData::GOBJTYPE_FIGHTER;
        body_.seb = unit_.GetBodySeb();
        ChoosePose();
        if (unit_.Rides()) PaintMount();
        if (InTheAir() || (unit_.IsAnimal() && motion_ == AppData::MOTION_DAMAGE)) PaintShadow();
        PaintTorchGlow();
        if (unit_.skillUsing_) {
            // One below the body's depth, so behind it. The frame changes every second step:
            // skillFrame_ 0 and 1 give 6, 2 and 3 give 7, 4 gives 6 again.
            Add({AppData::GOBJTYPE_BATTLE, body_.depth - 1, AppData::RESBATTLE_SEB_AURA,
                 6 + unit_.skillFrame_ / 2 % 2, body_.x, body_.y});
        }
    }
    return unit_.paintInfo_.FirstElement() = body_;
}

/// Who has no clothes for the war is shown by his portrait, or standing as in the village.
bool Fighter::Painter::PaintWhole() {
    // False sends Paint on to ChoosePose. A talk_ or body_[0] of -1 means that there is no such
    // picture; with neither, the figure is posed all the same, clothes or not.
    if (chara_.equipImages_.size() > 0) return false;
    if (chara_.talk_ != -1) {
        const int frames = game_.resResident_->seb[AppData::RESRESIDENT_SEB_TALK]->GetMaxFrame();
        body_.type = AppData::GOBJTYPE_RESIDENT;
        body_.seb = AppData::RESRESIDENT_SEB_TALK;
        body_.frame = frames == 0 ? 0 : frame_ % frames;
        body_.layer = chara_.talk_;
        return true;
    }
    if (chara_.body_[0] == -1) return false;
    body_.type = AppData::GOBJTYPE_CHARACTER;
    body_.seb = AppData::RESBODY_STAND_D;
    body_.frame = game_.GetBodyFrame(AppData::RESBODY_STAND_D, frame_);
    body_.layer = chara_.id_;
    return true;
}

void Fighter::Painter::Pose(int motionId, int frame, int speed) {
    motion_ = motionId;
    body_.frame = unit_.GetBodyFrame(motionId, frame, speed);
}

void Fighter::Painter::ChoosePose() {
    if (unit_.state_ == STATE_SNEAK_HIDE) {
        // Has to read frame_ before it is set to 0, or the figure would not sink as it hides.
        body_.y += Graph::Easing(0, 5, 3, frame_, 80);
        frame_ = 0;
    }
    if (unit_.state_ == STATE_DOWN) return Pose(AppData::MOTION_DEATH, frame_);

    const int action = unit_.actType_;
    Pose(action == ACTION_ATTACK || action == ACTION_SNEAK_ATTACK ? AppData::MOTION_OFFENSE_READY
         : action == ACTION_GUARD                                 ? AppData::MOTION_DEFENSE_READY
                                                                  : AppData::MOTION_IDLE,
         frame_);
    if (!command_) return;

    const int count = command_->count;
    // These leave the figure where its stance has it
    auto gesture = [&](int motionId, int frame) {
        body_.frame = unit_.GetBodyFrame(motionId, frame);
    };
    switch (command_->code) {
        case SCR_MOVE:
        case SCR_CHARGE: return PoseMoving(*command_);
        case SCR_APPEAR: return PoseAppearing(count);
        case SCR_DROW: return Pose(AppData::MOTION_PULL_SIDE, count);
        case SCR_PUT: return Pose(AppData::MOTION_PUT_SIDE, count);
        case SCR_ATTACK:
        case SCR_SKILL: return Pose(command_->value, count);
        case SCR_DAMAGE:
            body_.x += Graph::Easing(0, 3, 2, count, 80) * (unit_.dir_ == DIR_LEFT ? 1 : -1);
            return Pose(AppData::MOTION_DAMAGE, count);
        case SCR_RELOAD: return gesture(AppData::MOTION_RELOAD, count);
        // Joins the slash at GUARD_FIRST_FRAME instead of at its start, so count 0 already shows
        // that frame.
        case SCR_GUARD: return gesture(unit_.GetGuardMotion(), count + GUARD_FIRST_FRAME);
        case SCR_HEAL: return gesture(AppData::MOTION_USE, count);
        case SCR_CHANT: return gesture(AppData::MOTION_CHANT_EXEC, count);
        default: return;
    }
}

void Fighter::Painter::PoseMoving(const Command& move) {
    // Riders in the air keep a riding pose unless the mount is a frog, as ChooseGait leaves other
    // mounts on the ground.
    if (InTheAir() && (!unit_.Rides() || OnAFrog())) return Pose(JumpMotion(), 0);
    if (move.way.assault) {
        return Pose(move.way.arg == 0 ? AppData::MOTION_IDLE : AppData::MOTION_CHARGE, frame_);
    }
    const float speed = SpeedOf(move.way);
    if (speed <= 3 || unit_.Check(FLAG_TORCH)) return Pose(AppData::MOTION_WALK, frame_);
    // The last value is ticks for a frame, as in ChooseGait, so fewer means quicker legs: speed 9
    // gives 1, speed 5 gives 2, speed 4 gives 3.
    Pose(AppData::MOTION_RUN, frame_, speed >= 9 ? 1 : speed >= 5 ? 2 : 3);
}

// A hop on the spot that is drawn without touching h_. InTheAir() knows nothing of it, so the
// shadow is added here.
void Fighter::Painter::PoseAppearing(int count) {
    constexpr int HOP_LENGTH = 14, HOP_HEIGHT = 35, SUMMIT = 6, SMOKE_LENGTH = 8;
    if (count >= HOP_LENGTH) return Pose(AppData::MOTION_IDLE, 0);
    motion_ = count <= SUMMIT ? AppData::MOTION_JUMP_UP : AppData::MOTION_JUMP_DOWN;
    // Asks for the standing posture outright, which Pose has no way to do, so that a rider hops on
    // foot too.
    body_.frame = unit_.GetBodyFrame(motion_, 0, 0, MotionData::POSTURE_STAND);
    const int lifted = TruncInt(unit_.z_) + TruncInt(unit_.h_);
    // y_ + lifted is offsetY again, and the two ends of the easing lead from there to his own
    // place and to 35 pixels above it. With offsetY 300, z 20 and h 0, y_ is 280, and the ends -20
    // and -55 mean 280 and 245.
    body_.y = y_ + lifted + AppData::Easing2(-lifted, -lifted - HOP_HEIGHT, HOP_LENGTH, count, 80);
    if (count >= SUMMIT) body_.depth = depth_ + 2;  // lands in front of the smoke
    PaintShadow();
    if (count < SMOKE_LENGTH) {
        Add({AppData::GOBJTYPE_COM, depth_ + 1, AppData::RESCOM_SEB_DORON2, count / 2, x_,
             groundY_});
    }
}

/// Fills in the mount's picture; gives how far it lies below the rider's height, since only frogs really jump.
int Fighter::Painter::ChooseGait() {
    const Character& animal = *unit_.partner_->GetCharacter();
    const bool alert = unit_.Check(FLAG_CAUTION) || unit_.type_ != TYPE_NPC;
    int gait = alert ? AppData::MOTION_READY : AppData::MOTION_IDLE;
    int frame = frame_, ticksPerFrame = 0, drop = 0;
    if (command_ && command_->Moves()) {
        const Way& way = command_->way;
        const float speed = SpeedOf(way);
        ticksPerFrame = speed >= 6 ? 2 : 3;
        if (InTheAir()) {
            gait = JumpMotion();
        } else if (way.type == Way::RAMP && way.arg == 0) {
            gait = AppData::MOTION_READY;
            frame =
                game_.GetMotion(animal, gait, false)->motionMaxFrame_[MotionData::POSTURE_STAND];
        } else {
            gait = speed <= 2 ? AppData::MOTION_WALK : AppData::MOTION_RUN;
        }
        // Mounts other than frogs run on below while the rider is up. y_ already has h_ taken off,
        // so the drop gives it back: at a height of 12 the mount is drawn 12 pixels below y_,
        // which is groundY_.
        if (InTheAir() && !OnAFrog()) {
            gait = gait == AppData::MOTION_JUMP_UP ? AppData::MOTION_RUN : AppData::MOTION_WALK;
            drop = TruncInt(unit_.h_);
        }
    }
    unit_.pet_ = {.x = x_,
                  .y = y_ + drop,
                  .sebId = unit_.GetMountSeb(gait),
                  .frame = game_.GetBodyFrame(animal, gait, frame, unit_.Check(FLAG_DROW),
                                              MotionData::POSTURE_STAND, ticksPerFrame),
                  .chara = animal.id_};
    return drop;
}

/// In the saddle, the rider's own picture has a layer for the mount. Else it stands beside him and needs a record.
void Fighter::Painter::PaintMount() {
    const int drop = ChooseGait();
    Mount& pet = unit_.pet_;
    if (unit_.ConvertPosture(unit_.ConvertMotion(motion_)) == MotionData::POSTURE_RIDE) {
        const Sprite saddle = game_.resBody_->seb[pet.sebId]->GetSprite(pet.frame, LAYER_SADDLE);
        auto seat = [&](PaintInfo& record) {
            record.x += saddle.TransX;
            record.y += saddle.TransY + drop;
        };
        seat(body_);
        // Takes along what was added before, such as sweat and smoke. The first record is moved
        // too, but Paint overwrites it at the end.
        for (PaintInfo& record : unit_.paintInfo_) seat(record);
        // During the hop PoseAppearing draws the rider standing, so from count 1 on the mount gets
        // a record of its own even here.
        if (unit_.Doing() != SCR_APPEAR || command_->count < 1) return;
    } else {
        pet.x += unit_.dir_ == DIR_RIGHT ? -5 : 5;
        pet.y -= 3;
    }
    Add({AppData::GOBJTYPE_FIGHTER, depth_ - 50, pet.sebId, pet.frame, pet.x, pet.y, -1,
         &*unit_.partner_});
}

/// Who is held stands still and sweats.
void Fighter::Painter::PaintSweat() {
    const bool left = unit_.dir_ == DIR_LEFT;
    // Shown for 8 frames out of 16, from 8 to 15, and so read before frame_ is stopped below. The
    // sweat sits 6 pixels behind him: to the right when he faces left.
    if (frame_ % 16 >= 8) {
        Add({AppData::GOBJTYPE_BATTLE, depth_ + 190, AppData::RESBATTLE_SEB_SWEAT, left ? 1 : 0,
             x_ + (left ? 6 : -6), y_ - 28});
    }
    frame_ = 0;
}

void Fighter::Painter::PaintShadow() {
    Add({AppData::GOBJTYPE_GAME, body_.depth + SHADOW_DEPTH, AppData::RESGAME_SEB_SHADOW,
         chara_.shadow_, body_.x, groundY_});
}

void Fighter::Painter::PaintTorchGlow() {
    constexpr int CELL_CENTRE = 32, FLAME_HEIGHT = 6;
    // Asks for the motion as shown, since motion_ may hold plain idle or walk and the torch comes
    // in through ConvertMotion.
    const int shown = unit_.ConvertMotion(motion_);
    if (shown != AppData::MOTION_TORCH_IDLE && shown != AppData::MOTION_TORCH_WALK) return;
    const int flicker = game_.save_ ? game_.save_->ints[AppData::SAVEI_TORCH_FIRE_FRAME] : 0;
    for (const Sprite& tip : game_.resBody_->seb[body_.seb]->GetSprites(body_.frame)) {
        if (tip.TexId != TEXID_TORCH) continue;
        const int fire = AppData::RESBATTLE_SEB_FIRE_R + tip.ReverseU;
        const Sprite flame = game_.resBattle_->seb[fire]->GetSprite(0, 0);
        // The offsets add up from the body: with body x 100, a torch part at -20 and a flame at
        // -8, the light is at 100 - 20 + 32 - 8 = 104.
        Add({AppData::GOBJTYPE_LIGHT, depth_ + 5000, fire, flicker,
             body_.x + tip.TransX + CELL_CENTRE + flame.TransX,
             body_.y + tip.TransY + CELL_CENTRE + flame.TransY - FLAME_HEIGHT, 0});
    }
}

// Clears first, so a fighter who is not drawn leaves no records and an empty pet_, while paintX_
// and paintY_ keep their last values. Those two are stored without the offset, so they do not
// depend on where the view is.
void Fighter::UpdatePaintInfo(int offsetX, int offsetY) {
    paintInfo_.Clear();
    pet_ = {};
    if (state_ == STATE_REMOVED || state_ == STATE_HIDE || CheckRideOn()) return;
    Painter painter(*this, offsetX, offsetY);
    const PaintInfo& body = painter.Paint();
    paintX_ = body.x - offsetX;
    paintY_ = body.y - offsetY;
}

int Fighter::GetHeadDirection() const {
    // -1 means that the head is not turned. The added 4 keeps the sum from going negative: facing
    // 0 with a value of -1 gives 3.
    if (Doing() != SCR_HEAD || GetFirstScript()->value == 0) return -1;
    return (dir_ + GetFirstScript()->value + 4) % 4;
}

int Fighter::ConvertMotion(int motionId) const {
    const bool torch = Check(FLAG_TORCH);
    switch (motionId) {
        case AppData::MOTION_WALK:
        case AppData::MOTION_RUN: return torch ? AppData::MOTION_TORCH_WALK : motionId;
        case AppData::MOTION_READY: return torch ? AppData::MOTION_TORCH_IDLE : motionId;
        case AppData::MOTION_IDLE: {
            if (torch) return AppData::MOTION_TORCH_IDLE;
            if (!Check(FLAG_CAUTION) && (type_ == TYPE_NPC || warMode_)) return motionId;
            // With 200 as full health, 19 counts as weak and 20 does not; who sits is not shown
            // weak.
            const bool weak =
                posture_ != MotionData::POSTURE_SIT && hp_ < GetStatus(Character::STATUS_HP) / 10;
            return weak ? AppData::MOTION_PINCH : AppData::MOTION_READY;
        }
        case AppData::MOTION_PULL_SIDE:
        case AppData::MOTION_PULL_BACK:
            return GetCharacter()->CheckBackArms() ? AppData::MOTION_PULL_BACK
                                                   : AppData::MOTION_PULL_SIDE;
        case AppData::MOTION_PUT_SIDE:
        case AppData::MOTION_PUT_BACK:
            return GetCharacter()->CheckBackArms() ? AppData::MOTION_PUT_BACK
                                                   : AppData::MOTION_PUT_SIDE;
        default: return motionId;
    }
}

// Expects a motion that has been through ConvertMotion. A length of 0 means no frames in that
// posture; the asked one is tried first, then standing, then sitting. Riding is what is left,
// without a look at its length.
int Fighter::ConvertPosture(int motionId, int posture) const {
    const Ints& lengths = GetMotion(motionId)->motionMaxFrame_;
    for (int candidate : {posture, MotionData::POSTURE_STAND, MotionData::POSTURE_SIT}) {
        if (lengths[candidate] > 0) return candidate;
    }
    return MotionData::POSTURE_RIDE;
}

int Fighter::GetBodyFrame(int motionId, int frame, int speed, int posture) const {
    // Converted before the posture is sought, since the shown motion may have frames in other
    // postures than the one asked for.
    const int shown = ConvertMotion(motionId);
    return apdat_.GetBodyFrame(*GetCharacter(), shown, frame, Check(FLAG_DROW),
                               ConvertPosture(shown, posture), speed);
}

int Fighter::GetMotionLength(int motionId) const {
    const int shown = ConvertMotion(motionId);
    return GetMotion(shown)->motionMaxFrame_[ConvertPosture(shown)];
}

int Fighter::GetBodySeb() const {
    return AppData::GetRotateBody(AppData::GetEquipSeb(*GetCharacter(), AppData::RESBODY_B_SWORD_R),
                                  dir_);
}

int Fighter::GetMountSeb(int motionId) const {
    return AppData::GetRotateBody(
        apdat_.GetMotion(*partner_->GetCharacter(), motionId, false)->seb_, dir_);
}

/// Shots are batted away from the side, or cut down from above.
int Fighter::GetGuardMotion() const {
    return CheckEquipFlag(Character::EQUIP_ARMS, ItemData::FLAG_BAT) ? AppData::MOTION_SLASH_SIDE
                                                                     : AppData::MOTION_SLASH_HEAD;
}

}  // namespace vadrin::battle
