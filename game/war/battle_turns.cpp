// A turn of a Battle. Each soldier type that either army has is chosen, gets the cameras, shows its tactics the first
// time, acts, and leaves a pause. Every action begins from the formation: only the losses carry over.
#include "game/war/actions/charge.h"
#include "game/war/actions/melee.h"
#include "game/war/actions/orders.h"
#include "game/war/actions/volley.h"
#include "game/war/battle.h"
#include "game/war/formation.h"

namespace vadrin::battle {

namespace {

// currentFighter_ is an index into this list, not a soldier type; Acting translates it.
const Ints WARACTION_ORDER{LordData::SOLDIERTYPE_GUN, LordData::SOLDIERTYPE_BOW,
                           LordData::SOLDIERTYPE_SWORD, LordData::SOLDIERTYPE_CAVALRY};
constexpr int CHOICE_LENGTH = 10, PAUSE_LENGTH = 20;

std::unique_ptr<CorpsAction> MakeAction(Field& field, int soldierType, const LordData& enemy) {
    switch (soldierType) {
        case LordData::SOLDIERTYPE_SWORD:
            return std::make_unique<Melee>(field, enemy.type_ != LordData::TYPE_VILLAGE);
        case LordData::SOLDIERTYPE_CAVALRY: return std::make_unique<Charge>(field);
        default: return std::make_unique<Volley>(field, soldierType);
    }
}

}  // namespace

int Battle::Acting() const {
    return state_ != State::War || currentFighter_ == NOBODY ? NOBODY
                                                             : WARACTION_ORDER[currentFighter_];
}

int Battle::MeleeTimeLeft() const {
    const auto* melee = dynamic_cast<const Melee*>(action_.get());
    // The cast gives null, and so -1, for another kind of action and before the first one is made.
    return melee ? melee->TimeLeft() : -1;
}

bool Battle::StepWar() {
    if (currentFighter_ != NOBODY) ++currentFighterFrame_;
    ExplainDamage();
    switch (phase_) {
        case Phase::Choice:
            // Nine steps pass, and the tenth chooses.
            if (++frame_ >= CHOICE_LENGTH && !ChooseCorps()) return false;
            break;
        case Phase::Split: SplitCameras(); break;
        case Phase::Show: ShowPowerUp(); break;
        case Phase::Action: Act(); break;
        case Phase::Pause:
            if (++frame_ >= PAUSE_LENGTH) ChangePhase(Phase::Choice);
            break;
        default: Decide(); return false;
    }
    field_.cameras_.KeepOn(field_.troops_);
    return true;
}

/// The first time that an enemy's last man falls, the player is told what the number over the bar means.
void Battle::ExplainDamage() {
    constexpr int DELAY = 15;
    const int damage = field_.WarDamage(SIDE_ENEMY);
    // The count moves only while there is damage and the enemy has no strength left. The test for
    // exactly 15 lets the event through once.
    if (damage == 0 || field_.Power(SIDE_ENEMY) > 0 || ++damageExplainFrame_ != DELAY) return;
    if (apdat_.CheckAlreadyEvent(AppData::EVENT_EXPLAIN_DAMAGE)) return;
    hooks_.event(AppData::EVENT_EXPLAIN_DAMAGE, std::to_string(damage));
}

/// False when the turn or the war is over instead.
bool Battle::ChooseCorps() {
    // An action cut short by the decision may leave shots in the air.
    field_.shots_.Clear();
    if (!field_.IsDecided()) {
        // Goes on behind the last corps: from NOBODY it starts at 0, after the bows at 2.
        for (int order = currentFighter_ + 1; order < WARACTION_ORDER.Length(); ++order) {
            if (!field_.AnybodyOf(WARACTION_ORDER[order])) continue;
            SetWarActionGroup(order);
            return true;
        }
        clock_.SetWarTime(warTurn_ + 1);
        // warTurn_ counts from 0, so turns 0 and 1 lead to another one, and turn 2 falls through
        // to the decision.
        if (warTurn_ + 1 < WARTURN_MAX) {
            field_.ClearWarDamage();
            ++warTurn_;
            ChangeState(State::Turn);
            return false;
        }
    }
    field_.ClearWarDamage();
    ChangePhase(Phase::Decision);
    return false;
}

void Battle::SetWarActionGroup(int order) {
    // Comes first, because Acting reads it for Split and MakeAction below.
    currentFighter_ = order;
    currentFighterFrame_ = 0;
    field_.ClearWarDamage();
    for (const Ptr<Fighter> fighter : field_.troops_.All()) {
        fighter->actTarget_ = -1;
        fighter->counterAttack_ = false;
        fighter->ClearScript();
    }
    field_.troops_.ErasePet();
    ResetFormation(field_.troops_, field_.stage_);
    field_.cameras_.Split(field_.troops_, Acting());
    action_ = MakeAction(field_, Acting(), lord_);
    // An old show would send SplitCameras into Phase::Show again in a later turn.
    show_.reset();
    ChangePhase(Phase::Split);
}

void Battle::SplitCameras() {
    // Only on the first frame, and only in the first turn. A side with tactics to show gets its
    // camera aimed at the corps; for the other the action widens the view.
    if (frame_ == 0 && warTurn_ == 0) {
        const PowerUpShow show(field_, Acting());
        for (int side : SIDES) {
            if (show.Involves(side)) {
                show.AimCamera(side);
                // The reference and the const member forbid assignment, hence emplace. If both
                // sides are involved, the second builds the same show again.
                show_.emplace(show);
            } else {
                action_->WidenView(side);
            }
        }
    }
    if (field_.cameras_.Glide(frame_++)) ChangePhase(show_ ? Phase::Show : Phase::Action);
}

void Battle::ShowPowerUp() {
    if (show_->Step(frame_++)) return;
    ChangePhase(Phase::Action);
    if (apdat_.CheckAlreadyEvent(AppData::EVENT_EXPLAIN_ATTACK_SKILL)) return;
    // Without a matching attack tactic on the player's side there is no name and no event.
    if (const std::optional<std::string> names = show_->NameAttackTactic()) {
        hooks_.event(AppData::EVENT_EXPLAIN_ATTACK_SKILL, *names);
    }
}

void Battle::Act() {
    constexpr int MEDICINE_AFTER = 20;
    // Frames 0 to 20 pass without medicine; 21 is the first with it.
    if (frame_ > MEDICINE_AFTER) UseHealingItems(field_.troops_);
    const bool goesOn = action_->Step(frame_++);
    if (field_.IsDecided()) {
        // The pause starts at 10, so ten steps remain. With the ten of Phase::Choice this leaves
        // room for the 15 that ExplainDamage counts before ChooseCorps clears the damage.
        ChangePhase(Phase::Pause, PAUSE_LENGTH / 2);
    } else if (!goesOn) {
        ChangePhase(Phase::Pause);
    }
}

}  // namespace vadrin::battle
