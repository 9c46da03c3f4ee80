// Which frame of which animation shows a figure. The rules need that too: a blow lands at a frame.
#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"

namespace vadrin::main {

// Turns a count of ticks into a frame through the animation's row in BODY_PARAMS. At speed 4, tick
// 9 shows frame 2; a speed of 0 holds frame 0.
int AppData::GetBodyFrame(int seb, int frame) const {
    const Ints& params = BODY_PARAMS[seb];
    const int frames = resBody_->seb[seb]->GetMaxFrame();
    const int shown =
        std::max(0, params[BODYPARAM_SPEED] == 0 ? 0 : frame / params[BODYPARAM_SPEED]);
    if (params[BODYPARAM_LOOP] == 1) return frames == 0 ? shown : shown % frames;
    // Without a loop the last frame stays. The inner max keeps the upper bound from falling below
    // the lower one, which std::clamp does not allow.
    return std::clamp(shown, 0, std::max(0, frames - 1));
}

// Takes the frame from the motion's own list for the posture instead of counting through the
// animation. A missing motion or an empty posture gives 0.
int AppData::GetBodyFrame(const Character& chara, int motionId, int frame, bool drow, int posture,
                          int speed) const {
    const Ptr<MotionData> motion = GetMotion(chara, motionId, drow);
    if (!motion || motion->motionMaxFrame_[posture] < 1) {
        if (Config::PRINT) {
            Log::Info("getBodyFrame:motionId=" + std::to_string(motionId) +
                      ",posture=" + std::to_string(posture) + " がありません");
        }
        return 0;
    }
    // A speed below 1 asks for the motion's own.
    if (speed < 1) speed = motion->motionSpeed_[posture];
    const Ints& frames = motion->motionFrames_[posture];
    const int shown = Div(std::max(frame, 0), speed);
    const bool loops = motionSetData_[motionId]->Check(MotionSetData::FLAG_LOOP);
    // With three frames listed, step 4 shows entry 1 in a loop, otherwise the last entry, 2.
    return frames[loops ? shown % frames.Length() : std::min(shown, frames.Length() - 1)];
}

Ptr<MotionData> AppData::GetMotion(const Character& chara, int motionId, bool drow) const {
    return motionSetData_[motionId]->motions_[chara.GetMotionType()][drow];
}

// A set of -1 marks an animation that does not turn, which is returned as it came.
int AppData::GetRotateBody(int baseSeb, int dir) {
    const int set = BODY_PARAMS[baseSeb][BODYPARAM_SET];
    return set == -1 ? baseSeb : BODY_SETS[set][dir];
}

// People fight in animations of their own for each weapon, which follow those of the sword in fours. Animals have
// only two, right and left.
int AppData::GetEquipSeb(const Character& chara, int seb) {
    constexpr int WEAPON_STEP = RESBODY_B_SPEAR_R - RESBODY_B_SWORD_R;
    constexpr int SWORD = 1, GUN = 4, FIRST_ANIMAL = 5, LAST_ANIMAL = 9;
    const int motion = chara.GetMotionType();
    if (motion >= 0 && motion <= GUN) {
        // Works by range, so the sword's ids must stay in one unbroken run. Type 1 keeps the id,
        // type 3 moves it two weapons on and type 0 one weapon back.
        const bool fighting = seb >= RESBODY_B_SWORD_R && seb <= RESBODY_B_SWORD_EFF_L;
        return fighting ? seb + (motion - SWORD) * WEAPON_STEP : seb;
    }
    if (motion < FIRST_ANIMAL || motion > LAST_ANIMAL) return seb;
    if (seb != RESBODY_B_SWORD_R && seb != RESBODY_B_SWORD_L) return seb;
    // Type 6 with the right-hand blow gives RESBODY_B_ANIMAL_R + 2. The left one keeps its
    // distance from the right one.
    return RESBODY_B_ANIMAL_R + 2 * (motion - FIRST_ANIMAL) + (seb - RESBODY_B_SWORD_R);
}

}  // namespace vadrin::main
