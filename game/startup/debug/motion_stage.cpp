/*
 * Plays the motions of one fighter outside any war, frame by frame. Two choices drive it: a motion
 * that loops, and one that runs once over it while actionRun_ is set; both share the fighter's
 * frame count. What he can do depends on his equipment, his posture and whether his weapon is
 * drawn, so a change to one of these is followed by UpdateActionMotion, which lists the motions
 * again. Update advances the count, lets shots and effects go on and ends a played motion; Draw
 * then shows the state that is left.
 */
#include "game/startup/debug/motion_stage.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/startup/debug/debug_page.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {

namespace {

using A = AppData;

// Shots are dropped once they are 20 beyond the right edge of a page 240 wide.
constexpr float OUT_OF_SIGHT = 260;
constexpr int PLAIN_THROW = 1;  // row of flightData_, for who has nothing to throw

/// A mount goes along with these; under all others it stands ready.
int GaitFor(int motionId) {
    const bool shared = motionId == A::MOTION_IDLE || motionId == A::MOTION_WALK ||
                        motionId == A::MOTION_RUN || motionId == A::MOTION_JUMP_UP ||
                        motionId == A::MOTION_JUMP_DOWN;
    return shared ? motionId : A::MOTION_READY;
}

}  // namespace

MotionStage::MotionStage(int chara, const Ptr<const MotionStage> before)
    : fighter_(Fighter::TYPE_PLAYER, chara) {
    fighter_.warMode_ = true;  // he shows the very motion that is asked for
    fighter_.x_ = CHARA_X;
    fighter_.z_ = -CHARA_Y;
    mount_ = fighter_.MakeMount();
    GetCharacter().UpdateRenderInfo();
    // The copied lists are those of the one before. They serve to tell the wanted loop by its id
    // and the action by its index, and UpdateActionMotion then fills them for this fighter.
    if (before) base_ = before->base_, action_ = before->action_;
    UpdateActionMotion();
}

// ---- What the developer chooses

void MotionStage::Equip(int position, int item) {
    // Character and fighter each hold their own equipment, so both are written. The mount is made
    // again after that, since the new item may change what he rides, and the motions are listed
    // last, when posture and mount are settled.
    GetCharacter().equip_[position] = fighter_.equip_[position] = item;
    GetCharacter().UpdateRenderInfo();
    if (mount_) fighter_.posture_ = MotionData::POSTURE_STAND;
    fighter_.partner_ = nullptr;
    mount_ = fighter_.MakeMount();
    actionRun_ = false;
    UpdateActionMotion();
}

void MotionStage::ToggleDrawn() {
    // Has to come before the lists are made: both GetMotion and the choice between pulling and
    // putting away depend on it.
    SetDrawn(!IsDrawn());
    Stop();
    UpdateActionMotion();
}

void MotionStage::TogglePosture() {
    if (mount_) return;
    const bool sits = fighter_.posture_ == MotionData::POSTURE_SIT;
    fighter_.posture_ = sits ? MotionData::POSTURE_STAND : MotionData::POSTURE_SIT;
    Stop();
    UpdateActionMotion();
}

void MotionStage::StepBaseMotion(int step) {
    // With a single entry Cycle reports no change, and the loop runs on undisturbed.
    if (Cycle(base_.index, base_.list.Size(), step)) Rewind();
}

void MotionStage::StepActionMotion(int step) {
    // StepPlay reads the chosen action anew each frame, so without the stop another motion would
    // take over in the middle of the count.
    if (Cycle(action_.index, action_.list.Size(), step) && actionRun_) Stop();
}

void MotionStage::Play() {
    if (action_.list.IsEmpty()) return;
    actionRun_ = true;
    Rewind();
}

void MotionStage::SetDrawn(bool drawn) {
    fighter_.flag_ = (fighter_.flag_ & ~Fighter::FLAG_DROW) | (drawn ? Fighter::FLAG_DROW : 0);
}

// Keys are handled before Update in the same frame. The flag makes that Update leave the count at
// 0, so that Draw gets to show the first frame.
void MotionStage::Rewind() {
    fighter_.frame_ = 0;
    rewound_ = true;
}

void MotionStage::Stop() {
    actionRun_ = false;
    Rewind();
}

// Takes the wanted loop as an id, because the lists are emptied first. If the id is no longer
// among the loops, Choose falls back to the first.
void MotionStage::UpdateActionMotion(int baseMotion) {
    base_.list.Clear();
    action_.list.Clear();
    for (const MotionSetData& set : Game().motionSetData_) {
        if (CanDo(set.id_))
            (set.Check(MotionSetData::FLAG_LOOP) ? base_ : action_).list.Add(set.id_);
    }
    base_.Choose(baseMotion);
    // The action keeps its place, not its id: index 7 in a list cut to 5 becomes 4, and an empty
    // list gives 0.
    action_.index = std::max(0, std::min(action_.index, action_.list.Size() - 1));
}

bool MotionStage::CanDo(int motionId) const {
    const Ptr<MotionData> motion = GetMotion(motionId);
    // A motion without frames in the present posture isn't offered.
    if (!motion || motion->motionMaxFrame_[fighter_.posture_] < 1) return false;
    const bool onBack = GetCharacter().CheckBackArms();
    // One of these four at most can pass: with the weapon on the back and not drawn, it is
    // MOTION_PULL_BACK.
    switch (motionId) {
        case A::MOTION_PULL_SIDE: return !IsDrawn() && !onBack;
        case A::MOTION_PULL_BACK: return !IsDrawn() && onBack;
        case A::MOTION_PUT_SIDE: return IsDrawn() && !onBack;
        case A::MOTION_PUT_BACK: return IsDrawn() && onBack;
        default: return true;
    }
}

// ---- A frame

void MotionStage::Update() {
    effect_.Age();
    // Backwards, so that a removal moves just those entries that have been dealt with.
    for (int i = flight_.Size() - 1; i >= 0; --i) {
        Flight& flight = flight_.ElementAt(i);
        flight.Update();
        if (flight.x_ > OUT_OF_SIGHT || !flight.IsFlying()) flight_.RemoveElementAt(i);
    }
    if (std::exchange(rewound_, false)) return;
    ++fighter_.frame_;
    if (actionRun_) StepPlay();
}

void MotionStage::StepPlay() {
    const int motionId = action_.Chosen(), frame = fighter_.frame_;
    // Looks at the frame just left: when the count reaches 1, it is the marker of frame 0, which
    // would be missed otherwise.
    const Sprite marker = fighter_.GetRelease(motionId, frame - 1);
    if (marker && motionId != A::MOTION_USE) Release(motionId, marker);
    fighter_.MotionEffect(effect_, motionId, frame);
    // A motion of 12 frames with a wait of 5 shows the counts 0 to 16 and ends at 17.
    if (frame >= fighter_.GetMotionLength(motionId) + GetMotion(motionId)->wait_) EndPlay(motionId);
}

/// Shots fly level here, and as fast as their table says.
void MotionStage::Release(int motionId, const Sprite& marker) {
    // A shot starts where the marker of the motion lies, moved along with the saddle. Throws take
    // the shot of the special item, or the plain one; bows and guns take the weapon's. Other arms
    // leave shot at -1, and nothing flies.
    const auto [saddleX, saddleY] = fighter_.GetSaddle(motionId);
    int x = CHARA_X + saddleX + marker.TransX, shot = -1;
    const int arms = fighter_.GetArmsType();
    if (motionId == A::MOTION_THROW_SIDE || motionId == A::MOTION_THROW_OVER) {
        const Ptr<ItemData> special = fighter_.GetEquip(Character::EQUIP_SPECIAL);
        shot = special && special->shot_ != -1 ? special->shot_ : PLAIN_THROW;
    } else if (arms == ItemData::ARMSTYPE_BOW || arms == ItemData::ARMSTYPE_GUN) {
        const ItemData& weapon = *fighter_.GetEquip(Character::EQUIP_ARMS);
        shot = weapon.shot_;
        // The shot leaves from the weapon's far end, and an arrow one step of its speed further
        // on.
        x += weapon.length_;
        if (shot != -1 && Game().flightData_[shot]->type_ == FlightData::TYPE_ARROW)
            x += Game().flightData_[shot]->speed_;
    }
    if (shot == -1) return;
    const FlightData& model = *Game().flightData_[shot];
    flight_.Add(
        Flight(fighter_, model, x, fighter_.z_, -(saddleY + marker.TransY), nullptr, 0, false));
    flight_.LastElement().vx_ = model.speed_;
}

void MotionStage::EndPlay(int motionId) {
    actionRun_ = false;
    // Needs no rewound_: the count has already been raised in this Update, so Draw shows frame 0
    // before the next one.
    fighter_.frame_ = 0;
    const bool attack = Game().motionSetData_[motionId]->Check(MotionSetData::FLAG_ATTACK);
    const bool pull = motionId == A::MOTION_PULL_SIDE || motionId == A::MOTION_PULL_BACK;
    const bool put = motionId == A::MOTION_PUT_SIDE || motionId == A::MOTION_PUT_BACK;
    if (!attack && !pull && !put) return UpdateActionMotion();
    // After an attack or a pull the weapon is out, after putting it away it isn't. This must be
    // set before the motions are listed.
    SetDrawn(!put);
    // Asked before the lists are made again, as it reads the present loop.
    const bool stays = attack && !base_.list.IsEmpty() && base_.Chosen() == A::MOTION_OFFENSE_READY;
    UpdateActionMotion(stays ? A::MOTION_OFFENSE_READY : A::MOTION_READY);
}

// ---- The picture

void MotionStage::Draw(Graphics& g) {
    const AppData& game = Game();
    g.FillRect(0, 180, 240, 40, Graphics::GetColorOfRGB(149, 245, 255));
    g.FillRect(0, 220, 240, 20, Graphics::GetColorOfRGB(236, 222, 133));
    g.FillRect(0, 220, 240, 2, Graphics::GetColorOfRGB(225, 197, 64));
    if (const Choice& shown = actionRun_ ? action_ : base_; !shown.list.IsEmpty())
        DrawFighter(g, shown.Chosen());

    for (const Flight& flight : flight_) {
        const FlightData& model = *flight.model_;
        const bool spins =
            model.type_ == FlightData::TYPE_STAR || model.type_ == FlightData::TYPE_BALL;
        DrawSeb(g, TruncInt(flight.x_), TruncInt(-flight.z_ - flight.h_),
                *game.resFlight_->seb[model.sebR_], game.resFlight_->img[model.image_],
                spins ? flight.frame_ % 2 : 0);
    }
    // From last to first, so that earlier entries lie on top.
    for (int i = effect_.List().Size() - 1; i >= 0; --i) {
        const Effect& effect = effect_.List().ElementAt(i);
        game.resBody_->DrawSeb(g, effect.x, effect.y, effect.seb, effect.MotionFrame());
    }
}

void MotionStage::DrawFighter(Graphics& g, int motionId) {
    int x = CHARA_X, y = CHARA_Y;
    // Refers to the fighter's own pet_, and empties it each time, so nothing stays of a mount that
    // he has left.
    Mount& pet = fighter_.pet_ = {};
    if (mount_) {
        const int gait = GaitFor(motionId);
        pet = {.x = x,
               .y = y,
               .sebId = fighter_.GetMountSeb(gait),
               .frame = Game().GetBodyFrame(*mount_->GetCharacter(), gait, fighter_.frame_,
                                            IsDrawn(), MotionData::POSTURE_STAND),
               .chara = mount_->chara_};
        // The saddle's place in the mount's current frame moves the rider, so he goes up and down
        // with the gait.
        const Sprite saddle =
            Game().resBody_->seb[pet.sebId]->GetSprite(pet.frame, Fighter::LAYER_SADDLE);
        x += saddle.TransX;
        y += saddle.TransY;
    }
    DrawHuman(g, x, y, fighter_.GetBodySeb(), fighter_.GetBodyFrame(motionId, fighter_.frame_),
              fighter_.chara_, {.mount = pet});
}

}  // namespace vadrin::form
