/*
 * Goes through the list of people twice in a tick, once for Control and once for Update, with one
 * shared loop that copes with a list that changes under it. Those whose Update returns false are
 * only collected during the second round and removed after it. When a turn throws, the person is
 * logged, then removed or stripped of house, work and errand. A first round cut short in this way
 * does not keep the second from running.
 */
#include "game/village/people/people_tick.h"

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/people/human.h"
#include "game/village/people/short_list.h"

namespace vadrin::village {
namespace {

std::string Describe(const Human& human) {
    const Ptr<Character> chara = human.GetCharacter();
    std::string text = std::to_string(human.characterIndex_) + ":" + (chara ? chara->name_ : "") +
                       ":state=" + std::to_string(human.state_);
    if (const auto command = human.script_.GetFirstScript()) {
        text += ":scr=" + std::to_string(command->Opcode());
    }
    return text;
}

void Report(AppData& game, const char* round, int index, const Human& human,
            const std::exception& error) {
    const std::string where = "human." + std::string(round) + "[" + std::to_string(index) + "]";
    Log::Always(where + " " + Describe(human) + " " + TypeNameOf(error) + ":" + error.what());
    // The game's own error log gets its two lines only with PRINT set; the line above is written
    // either way.
    if (!Config::PRINT) return;
    game.AddErrorLog(where + "でｴﾗｰが発生");
    game.AddErrorLog(Describe(human));
}

/// Somebody on the way out is gone; anybody else begins anew, without house, work or errand.
void PutRight(AppData& game, Human& human) {
    if (human.Check(Human::FLAG_EXIT)) return game.RemoveHuman(&human);
    // The house is given up only if it still names this person, so one that has passed to somebody
    // else keeps its owner.
    if (human.house_ && human.house_->human_ == &human) human.house_->human_ = nullptr;
    human.house_ = nullptr;
    human.SetWorkshop(nullptr);
    human.ReturnQueue();
}

/// A turn may open a window or run a script, and so change the list.
template <class Turn>
void Round(AppData& game, const char* name, Turn turn) {
    // Counts down, and min brings the index back into a list that has shrunk: with i = 5 and 3
    // people left, the next is 2.
    for (int i = game.allHumans_.Size() - 1; i >= 0; i = std::min(i, game.allHumans_.Size()) - 1) {
        Human& human = *game.allHumans_.ElementAt(i);
        try {
            turn(human);
        } catch (const std::exception& error) {
            Report(game, name, i, human, error);
            return PutRight(game, human);
        }
    }
}

}  // namespace

void TickPeople() {
    AppData& game = Game();
    Round(game, "control", [](Human& human) { human.Control(); });

    ShortList<Ptr<Human>, 64> gone;
    Round(game, "update", [&gone](Human& human) {
        if (human.Update()) {
            human.RecordPosition();
        } else {
            gone.push_back(&human);
        }
    });
    for (Ptr<Human> human : gone) game.RemoveHuman(human);
}

}  // namespace vadrin::village
