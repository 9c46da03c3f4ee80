/*
 * Carries out the commands in a person's queue, one tick at a time. Script takes the first
 * command, Run performs it, and the outcome says whether to go on, to stop until the next tick or
 * to let the person leave. Commands that are done at once therefore follow each other within a
 * single tick until one has to wait. Those that take time count in their own operands, so their
 * progress stays in the queue between ticks. Some commands add to the queue or clear it, which is
 * why the first one is fetched anew in each round.
 */
#include "game/village/people/interpreter.h"

#include <cstdlib>

#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/people/arrivals.h"
#include "game/village/people/errands.h"
#include "game/village/people/human.h"
#include "game/village/people/production.h"
#include "game/village/people/walking.h"

namespace vadrin::village {
namespace {

// Done drops the command and goes on with the next; Wait keeps it for another tick; Leave makes
// Script, and with it Update, return false, and the person is removed.
enum class Outcome { Done, Wait, Leave };

constexpr int APPEAR_TICKS = 27;

Outcome DoneIf(bool done) { return done ? Outcome::Done : Outcome::Wait; }

/// Talks of the scripts that follow are this person's.
AppData& AsTalker(const Human& human) {
    // The talker is a single value for the whole game, so it has to be set right before each
    // script or event is started.
    AppData& game = Game();
    game.save_->ints[AppData::SAVEI_TALK_CHARA] = human.characterIndex_;
    return game;
}

void WalkAlongAxes(Human& human, Place to, int speed, int side) {
    const bool facesAlongX = human.dir_ == Human::DIR_RIGHT || human.dir_ == Human::DIR_LEFT;
    // The last argument is true for side 1, or, if the side goes by facing, for somebody who looks
    // right or left.
    AddMoveCommand(human.script_, human.GetPixel(), to, speed,
                   side == CommandQueue::SIDE_BY_FACING ? facesAlongX : side == 1);
}

/// A half turn goes by the side that faces the viewer.
Outcome Rotate(Human& human, int direction, int& delay) {
    // The delay lives in the command's operand. From up (0) to down (2), the first tick turns to
    // the right and sets it to 1, the second uses it up, and the third makes the remaining quarter
    // turn.
    if (delay > 0) {
        --delay;
        return Outcome::Wait;
    }
    // Only opposite directions differ by 2. From left (3) to up (0) the difference is 3, which is
    // a quarter turn and done at once.
    if (std::abs(direction - human.dir_) != 2) {
        human.dir_ = direction;
        return Outcome::Done;
    }
    const bool facesAlongY = human.dir_ == Human::DIR_UP || human.dir_ == Human::DIR_DOWN;
    human.dir_ = facesAlongY ? Human::DIR_RIGHT : Human::DIR_DOWN;
    delay = 1;
    return Outcome::Wait;
}

Outcome Wait(Human& human, int& ticks, bool holdStill) {
    if (holdStill) human.frame_ = 0;
    // Counts the present tick: 3 ends in the third tick, and 1, 0 or less in the first.
    return DoneIf(--ticks <= 0);
}

void PickHere(Human& human, int item, int count) {
    // Takes from the building underfoot, and no more than it has: of 5 wanted with 3 in stock, 3
    // are taken. Without a store or stock nothing happens, and the command still counts as done.
    const Ptr<Building> store = human.GetBuilding();
    if (!store || !store->CheckStockEnable()) return;
    const int taken = std::min(count, store->stock_[item]);
    if (taken > 0) human.cargo_.Pick(item, taken, store);
}

Outcome ChooseProduct(Human& human) {
    if (const Ptr<Building> workshop = human.workshop_) {
        workshop->SetProductItem(ChoiceProductItem(workshop));
        if (workshop->GetProductItem() != -1) return Outcome::Done;
    }
    // No workshop, or nothing that it can make: the job is given up along with the remaining
    // commands. Wait ends this tick's round, and the next Control finds an empty queue and decides
    // anew.
    human.LeaveWorkshop();
    human.ClearScript();
    return Outcome::Wait;
}

Outcome Appear(Human& human, int& ticks) {
    // The count starts at 0 and rises with each call, so the sound is played once, and the welcome
    // follows in the 27th tick.
    if (ticks == 0) Game().PlaySe(AppData::RESSOUND_SND_SMOKE);
    if (++ticks < APPEAR_TICKS) return Outcome::Wait;
    Welcome(*human.GetCharacter());
    return Outcome::Done;
}

void Greet(const Human& visitor) {
    Character& chara = *visitor.GetCharacter();
    // The script runs only at the first arrival with the flag unset, whereas the number of
    // visitors rises each time.
    if (!chara.comeScriptFlag_) AsTalker(visitor).ExecuteScript(chara.comeScript_);
    chara.comeScriptFlag_ = true;
    ++Game().save_->ints[AppData::SAVEI_VISITOR];
}

void RunEvent(const Human& human, int event) {
    AppData& game = AsTalker(human);
    // The event gets two names in one text, parted by a tab; a name missing from the save becomes
    // empty.
    game.ExecEvent(event, game.save_->strs[AppData::SAVES_NAME].value_or("") + "\t" +
                              human.GetCharacter()->name_);
}

void ChangeCharacterState(const Human& human, int state) {
    Character& chara = *human.GetCharacter();
    chara.ChangeState(state);
    Game().AddErrorLog("SCR_CHARA_STATE:" + chara.name_ + "," + std::to_string(state));
}

/// `c` is the first of the queue: it is not to be touched once something has been added or cleared.
Outcome Run(Human& human, Command& c) {
    switch (c.Opcode()) {
        // These take their time
        case Human::SCR_MOVE: return DoneIf(Move(human, {c[1], c[2]}, c[3]));
        // The operands are passed by reference here and in the waiting commands, so that counting
        // them changes the queue itself.
        case Human::SCR_ROTATE: return Rotate(human, c[1], c[2]);
        case Human::SCR_WAIT: return Wait(human, c[1], c[2] == 1);
        case Human::SCR_HEAD: return Wait(human, c[2], true);
        case Human::SCR_QUEUE: return DoneIf(StandInLine(human, c));
        case Human::SCR_CHOICE_PRODUCT: return ChooseProduct(human);
        case Human::SCR_APPEAR: return Appear(human, c[1]);
        case Human::SCR_REMOVE: return Outcome::Leave;

        // These are done at once
        case Human::SCR_MOVE_STEP: WalkAlongAxes(human, {c[1], c[2]}, c[3], c[4]); break;
        case Human::SCR_MOVE_ROUTE: MoveStart(human, {c[1], c[2]}, c[3], c[4]); break;
        case Human::SCR_STATE:
            // With 1 in the second operand, the change has all its effects, such as a new frame
            // and unloading; otherwise only state_ is replaced. ChangeState must run before the
            // assignment, as it compares the old visibility with the new.
            if (c[2] == 1) human.ChangeState(c[1]);
            human.state_ = c[1];
            break;
        case Human::SCR_FUKIDASHI: human.SetFukidashi(c[1], c[2]); break;
        case Human::SCR_PICK: PickHere(human, c[1], c[2]); break;
        case Human::SCR_RETURN: human.ReturnExit(); break;
        case Human::SCR_RETURN_HOME: human.ReturnHome(); break;
        case Human::SCR_CHARA_STATE: ChangeCharacterState(human, c[1]); break;
        case Human::SCR_EVENT: RunEvent(human, c[1]); break;
        case Human::SCR_FLAG: human.flag_ = c[1]; break;
        case Human::SCR_FLAG_ON: human.flag_ |= c[1]; break;
        case Human::SCR_FLAG_OFF: human.flag_ &= ~c[1]; break;
        case Human::SCR_CLEAR_QUEUE: human.ClearQueue(); break;
        // Ends in STATE_NORMAL, not STATE_IDLE, so Control decides again once the queue is empty.
        case Human::SCR_IDLE:
            human.ClearQueue();
            human.ChangeState(Human::STATE_NORMAL);
            break;
        case Human::SCR_COME_EVENT: Greet(human); break;
        case Human::SCR_SCRIPT_BIND: AsTalker(human).ExecuteScript(Ints(c.GetLine())); break;
        // An unknown opcode counts as done and is dropped, so it can't block the queue.
        default: break;
    }
    return Outcome::Done;
}

}  // namespace

bool Script(Human& human) {
    CommandQueue& queue = human.script_;
    while (const Ptr<Command> command = queue.GetFirstScript()) {
        // Lasts for one round, so it also ends when the function returns early.
        const CommandQueue::Running running(queue);
        const Outcome outcome = Run(human, *command);
        // The command stays in the queue on both ways out; true means that the person remains,
        // false that they leave. An empty queue also gives true.
        if (outcome != Outcome::Done) return outcome == Outcome::Wait;
        queue.FinishRunning();
    }
    return true;
}

}  // namespace vadrin::village
