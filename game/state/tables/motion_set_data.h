// Battle motions: for each motion, how people with each kind of weapon and animals of each kind do it.
#pragma once
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

/// One body animation as a motion plays it. The postures are standing, sitting and riding.
class MotionData final : public BaseData {
public:
    static constexpr int FLAG_EFFECT = 1, FLAG_DROW = 2;
    static constexpr int POSTURE_STAND = 0, POSTURE_SIT = 1, POSTURE_RIDE = 2, POSTURE_END = 3;

    /// Finds the animations and what depends on them.
    void NewGame();

    int motionType_ = 0;
    std::string sebFile_;
    int seb_ = -1;  // animation of resBody_
    int wait_ = 0;
    Ints motionSpeed_;                         // ticks a frame, by posture
    Ints2 motionFrames_;                       // frames of the animation, by posture
    Ints motionMaxFrame_ = Ints(POSTURE_END);  // ticks
    Ints attackFrame_ = Ints(POSTURE_END);     // tick of the blow

    std::string effectSebFile_;  // empty: the motion has no effect
    int effectSeb_ = -1;
    Ints effectSpeed_;
    Ints3 effectFrames_;  // by posture and step the frames that start then; none without an effect
};

class MotionSetData final : public BaseData {
public:
    static constexpr int MOTIONTYPE_HAND = 0, MOTIONTYPE_SWORD = 1, MOTIONTYPE_SPEAR = 2,
                         MOTIONTYPE_BOW = 3, MOTIONTYPE_GUN = 4, MOTIONTYPE_ANIMAL = 5,
                         MOTIONTYPE_DOG = 6, MOTIONTYPE_FROG = 7, MOTIONTYPE_HORSE = 8,
                         MOTIONTYPE_BIRD = 9, MOTIONTYPE_END = 10;
    static constexpr int FLAG_LOOP = 1, FLAG_ATTACK = 2, FLAG_SHOT = 4;

    void Load(const std::string& src);
    void NewGame();

    std::string name_;
    /// By motion type, and whether the weapon is drawn (1). A set may lack some.
    Array<Array<Ref<MotionData>>> motions_;

private:
    void LoadEntry(const std::string& entry);
};

}  // namespace vadrin::data
