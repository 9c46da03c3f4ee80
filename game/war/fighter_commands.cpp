// How a Fighter carries out its commands, but for attacks.
#include "framework/core/fast_math.h"
#include "game/war/field.h"
#include "game/war/fighter.h"

namespace vadrin::battle {

namespace {

using Progress = CommandQueue::Progress;

// In calls of Run: sixteen wait and the seventeenth finishes.
constexpr int APPEAR_LENGTH = 17;

Progress WaitWhile(bool waiting) { return waiting ? Progress::Waiting : Progress::Done; }

// For a RAMP both the speed and the target speed are scaled up, so that Ramp can change them by
// fractions of a unit; RunMove divides again before steering. For other types the argument stays
// as given, such as the height of a HOP.
Way MakeWay(int x, int z, int rapid, int type, int arg) {
    const int unit = type == Way::RAMP ? Way::HUNDREDTHS : 1;
    return {.x = x, .z = z, .rapid = rapid * unit, .type = type, .arg = arg * unit};
}

/// Speed is gained steadily and lost fast.
int Ramp(int speed, int target) {
    // From 300 toward 500 it goes 325, 350 and so on; from 500 down to 200 it goes 400, 334 and so
    // on. The loss is at least 1, so the target is reached, and neither direction overshoots it.
    constexpr int GAIN = 25;
    if (speed < target) return std::min(speed + GAIN, target);
    return std::max(speed - std::max((speed - target) / 3, 1), target);
}

int Distance(int dx, int dz) {
    return TruncInt(FastMath::Sqrt(static_cast<float>(dx * dx + dz * dz)));
}

}  // namespace

void Fighter::AddCommandMove(int x, int z, int rapid, int moveType, int moveTypeArg) {
    AddCommand({.code = SCR_MOVE, .way = MakeWay(x, z, rapid, moveType, moveTypeArg)});
}

// Carried out just like a move, but under its own code: IsFree accepts only SCR_MOVE, so a hit
// does not break off a charge.
void Fighter::AddCommandCharge(int x, int z, int rapid, int moveType, int moveTypeArg,
                               bool enable) {
    Way way = MakeWay(x, z, rapid, moveType, moveTypeArg);
    way.assault = enable;
    AddCommand({.code = SCR_CHARGE, .way = way});
}

Progress Fighter::Run(Command& command) {
    switch (command.code) {
        case SCR_MOVE:
        case SCR_CHARGE: return RunMove(command);
        case SCR_ROTATE: return RunRotate(command);
        case SCR_ATTACK:
        case SCR_SKILL: return RunAttack(command);
        case SCR_HEAL: return RunHeal(command);
        case SCR_REMOVE: return Progress::Removal;

        case SCR_WAIT:
        case SCR_INTERRUPT:
            if (command.option) frame_ = 0;
            // The wait counts differ by one: length 3 waits three calls here and is done on the
            // fourth, while SCR_HEAD with 3 is done on the third.
            return WaitWhile(--command.length >= 0);
        case SCR_HEAD: return WaitWhile(--command.length > 0);
        case SCR_APPEAR:
            if (command.count == 0) apdat_.PlaySe(AppData::RESSOUND_SND_SMOKE);
            return WaitWhile(++command.count < APPEAR_LENGTH);
        case SCR_DAMAGE:
        case SCR_CHANT: return WaitWhile(++command.count < command.length);
        case SCR_RELOAD:
            return WaitWhile(++command.count < GetMotionLength(AppData::MOTION_RELOAD));
        case SCR_GUARD:
            ++command.count;
            // The offset skips the swing: the first call already asks for the effect of frame 4.
            if (field_)
                MotionEffect(field_->effects_, GetGuardMotion(), command.count + GUARD_FIRST_FRAME);
            return WaitWhile(command.count < command.length);
        case SCR_DROW:
            if (Check(FLAG_TORCH)) ThrowTorch();
            if (++command.count < GetMotionLength(AppData::MOTION_PULL_SIDE)) {
                return Progress::Waiting;
            }
            // Set only after the whole motion, because GetMotion chooses by this flag: until then
            // the figure still moves as one with its weapon put away. SCR_PUT clears it at its end
            // likewise.
            flag_ |= FLAG_DROW;
            break;
        case SCR_PUT:
            if (++command.count < GetMotionLength(AppData::MOTION_PUT_SIDE)) {
                return Progress::Waiting;
            }
            flag_ &= ~FLAG_DROW;
            break;

        case SCR_STATE:
            // Set before ChangeState, which therefore already finds the new state; with the option
            // off, only the field changes.
            state_ = command.value;
            if (command.option) ChangeState(command.value);
            break;
        // Replaces all bits at once, the drawn weapon and the torch included; the two commands
        // below touch only those given.
        case SCR_FLAG: flag_ = command.value; break;
        case SCR_FLAG_ON: flag_ |= command.value; break;
        case SCR_FLAG_OFF: flag_ &= ~command.value; break;
        case SCR_SEARCH:
            searchChara_ = command.value;
            searchTime_ = 0;
            break;
        case SCR_FUKIDASHI: SetFukidashi(command.value, command.length, command.extra); break;
        case SCR_POSTURE: posture_ = command.value; break;
        case SCR_ACTCLEAR: actType_ = ACTION_NONE; break;
        // A code without a case never finishes and holds back whatever is queued behind it until
        // the script is cleared.
        default: return Progress::Waiting;
    }
    return Progress::Done;
}

Progress Fighter::RunMove(Command& command) {
    Way& way = command.way;
    // The start is noted on the first call only, as HOP needs the length of the whole way later
    // on.
    if (command.count++ == 0) {
        way.startX = TruncInt(x_);
        way.startZ = TruncInt(z_);
    }
    auto steer = [&](int rapid) {
        return Move(static_cast<float>(way.x), static_cast<float>(way.z),
                    static_cast<float>(rapid));
    };
    switch (way.type) {
        case Way::STEADY: return WaitWhile(!steer(way.rapid));
        case Way::RAMP:
            way.rapid = Ramp(way.rapid, way.arg);
            return WaitWhile(!steer(way.rapid / Way::HUNDREDTHS));
        case Way::HOP: {
            // Back to the ground before steering, so that a figure that has arrived does not stay
            // in the air.
            h_ = 0;
            if (steer(way.rapid)) return Progress::Done;
            const int whole = Distance(way.x - way.startX, way.z - way.startZ);
            // Steering only sets the velocity, so the position after the next Move is worked out
            // here to make the height fit it.
            const int left = Distance(way.x - TruncInt(x_ + vx_), way.z - TruncInt(z_ + vz_));
            h_ = static_cast<float>(AppData::Easing2(0, way.arg, whole, left, 80));
            // In the air the animation is held at its first frame.
            if (h_ >= 1) frame_ = 0;
            return Progress::Waiting;
        }
        default: return Progress::Waiting;
    }
}

/// A half turn shows the side in between for two frames.
Progress Fighter::RunRotate(Command& command) {
    if (command.count > 0) {
        --command.count;
        return Progress::Waiting;
    }
    // Only a difference of 2 is a half turn; 0 to 3 is a quarter turn and is made at once. From
    // front (2) to back (0) the first call shows the right side, the second waits, and the third
    // finds a difference of 1 and finishes.
    if (std::abs(command.value - dir_) != 2) {
        Face(command.value);
        return Progress::Done;
    }
    Face(dir_ == DIR_RIGHT || dir_ == DIR_LEFT ? DIR_FRONT : DIR_RIGHT);
    command.count = 1;
    return Progress::Waiting;
}

Progress Fighter::RunHeal(Command& command) {
    // The healing comes at the marker of the motion, as a blow would, and the command then plays
    // on to the end.
    if (GetRelease(AppData::MOTION_USE, ++command.count)) Heal(command.value);
    return WaitWhile(command.count <= GetMotionLength(AppData::MOTION_USE));
}

}  // namespace vadrin::battle
