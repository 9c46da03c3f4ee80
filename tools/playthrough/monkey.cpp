/*
 * Throws random inputs at the game in play and checks that it survives them. PlayMonkey lets a
 * Monkey act once per input and notes where that led; after each round, and after the last input,
 * SaveAndContinue finds the way back to the village, saves, loads and compares the Belongings
 * before and after. All this happens in the spare slot, which must be made current before the
 * first save.
 */
#include "tools/playthrough/monkey.h"

#include <random>
#include <set>

#include "game/menus/war/departure.h"
#include "game/menus/war/members_window.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "host/desktop/window.h"

namespace vadrin::playthrough {

namespace {

using host::Key;

constexpr int SPARE_SLOT = 1;
constexpr int ROUND = 2000;  // inputs, after which the village has to be there still
// Keys that stand here several times come more often: Return is drawn 5 times in 15, Down 3 times
// in 15.
constexpr Key KEYS[] = {Key::Return, Key::Return, Key::Return, Key::Return,    Key::Return,
                        Key::Escape, Key::M,      Key::Up,     Key::Down,      Key::Down,
                        Key::Down,   Key::Left,   Key::Right,  Key::ShiftLeft, Key::ShiftRight};

// Makes one input at a time, from its own random numbers, so a seed repeats the same choices as
// long as the game answers alike.
class Monkey {
public:
    Monkey(Console& console, unsigned seed)
        : console_(console), input_(console.machine_.input), chance_(seed) {}

    void Act() {
        // Of 100 inputs about 62 are keys, 14 taps, 4 drags by finger, 12 clicks and 3 drags by
        // mouse, 1 is a click of the other button, 3 turn the wheel and 1 is a pinch.
        const int what = Below(100);
        // The question is always answered with Back, since a random Return could end the program.
        if (IsAskedToQuit()) return console_.Back();
        if (what < 62) console_.Press(KEYS[Below(std::size(KEYS))]);
        else if (what < 76) Touch(0);
        else if (what < 80) Touch(1 + Below(4));
        else if (what < 92) Click(0, 0);
        else if (what < 95) Click(0, 1 + Below(4));
        else if (what < 96) Click(1, 0);
        else if (what < 99) TurnWheel();
        else Pinch();
    }

private:
    // From 0 to n - 1; n must not be 0.
    int Below(size_t n) { return static_cast<int>(chance_() % n); }

    /// The system menu has no other question.
    bool IsAskedToQuit() {
        // While a dialog is open the flag keeps what was seen before it: a dialog after the system
        // menu is the question, one after any other window isn't.
        const Ptr<SubForm> window = console_.Window();
        if (window && window->type_ == SubForm::TYPE_DIALOG) return inSystemMenu_;
        inSystemMenu_ = window && window->type_ == SubForm::TYPE_SYSTEM_MENU;
        return false;
    }

    /// Half the time in the middle, where the windows are.
    host::Vec2 Anywhere() {
        const int height = console_.machine_.window->height(),
                  whole = console_.machine_.window->width();
        // In a window of 1704 by 960 the middle is a square of 960, so x runs from 372 to 1331;
        // otherwise from 0 to 1703.
        const int width = Below(2) ? height : whole;
        return {static_cast<float>((whole - width) / 2 + Below(static_cast<size_t>(width))),
                static_cast<float>(Below(static_cast<size_t>(height)))};
    }

    // A frame passes after each step, so that the game sees them one by one. Touch(2) is down,
    // frame, move, frame, move, frame, up, frame; with 0 moves it is a tap.
    void Touch(int moves) {
        input_.down(0, Anywhere());
        for (console_.Frame(); moves > 0; --moves, console_.Frame()) input_.move(0, Anywhere());
        input_.up(0);
        console_.Frame();
    }

    void Click(int button, int moves) {
        input_.mouseAt(Anywhere());
        input_.button(button, true);
        for (console_.Frame(); moves > 0; --moves, console_.Frame()) input_.mouseAt(Anywhere());
        input_.button(button, false);
        console_.Frame();
    }

    void TurnWheel() {
        // From -3 to 3; 0 is a turn that does nothing.
        input_.wheel(static_cast<float>(Below(7) - 3));
        console_.Frame();
    }

    // The second finger rests where it came down while the first one moves twice.
    void Pinch() {
        input_.down(1, Anywhere());
        Touch(2);
        input_.up(1);
        console_.Frame();
    }

    Console& console_;
    host::InputState& input_;
    std::mt19937 chance_;
    bool inSystemMenu_ = false;
};

/// What a player would miss.
std::vector<int64_t> Belongings() {
    // The lists are compared place by place, so the order must be the same in both calls. Of
    // buildings and villagers just the number counts.
    const AppData& game = Game();
    std::vector<int64_t> all{game.save_->lngs[AppData::SAVEL_MONEY], game.map_->buildings_.Size(),
                             game.humans_[Human::TYPE_VILLAGER].Size()};
    for (const Character& chara : game.characters_)
        all.insert(all.end(), {chara.state_, chara.level_});
    for (const ItemData& item : game.itemData_) all.insert(all.end(), {item.state_, item.stock_});
    for (const TerritoryData& land : game.territoryData_) all.push_back(land.state_);
    for (const LordData& lord : game.lordData_) all.push_back(lord.state_);
    return all;
}

bool IsAtWar() {
    return FormManager::GetInstance()->GetDownForm()->GetId() == AppData::FORMID_ACTION;
}

/// The monkey's last input may still move the cursor, so a row can be missed: `BackOut` comes again.
void UnmarkAll(Console& console, const MembersWindow& list) {
    // Choosing a row turns its mark around. If that has added a mark, the row was unmarked before,
    // and choosing it again takes the mark back.
    const int rows = GetCandidates().Length();
    for (int row = 0; row < rows && list.GetMarked().Length() > 0; ++row) {
        const int before = list.GetMarked().Length();
        console.Choose(list.type_, row);
        if (list.GetMarked().Length() > before) console.Choose(list.type_, row);
    }
}

/// A player's way out of places that the console doesn't expect: the list of fighters can't be left
/// with too many marked, new soldiers wait for the select key, and a battle stands still under the
/// panel of its corps.
void BackOut(Console& console) {
    constexpr int PRESSES = 100;
    // Gives up quietly after 100 rounds, so that a place without a way out can't hold the program
    // forever.
    for (int i = 0; i < PRESSES && !console.Village().Active(); ++i) {
        if (const Ref<MembersWindow> list =
                FormManager::GetInstance()->GetTopForm().As<MembersWindow>()) {
            UnmarkAll(console, *list);
        }
        console.Back();
        const Ptr<SubForm> window = console.Window();
        if (window && window->type_ == SubForm::TYPE_SOLDIER_POWERUP) console.Select();
    }
}

void SaveAndContinue(Console& console) {
    BackOut(console);
    console.Settle();
    // Taken once things have settled and just before saving. The second list is taken right after
    // LoadGame, with no frame between, so that a difference comes from saving or loading and not
    // from play.
    const std::vector<int64_t> before = Belongings();
    Game().SaveGame();
    FormManager::GetInstance()->ChangeCurrentForm(Game().frmTitle_);
    console.Frame();
    Game().LoadGame(SPARE_SLOT, false);
    if (Belongings() != before) throw std::runtime_error("a save has lost something");
    console.Continue(SPARE_SLOT);
}

}  // namespace

std::string PlayMonkey(Console& console, unsigned seed, int inputs) {
    Monkey monkey(console, seed);
    AppData::currentSaveSlot_ = SPARE_SLOT;
    // Gives the slot a save from the start, because the monkey may reach the title before the
    // first round is over.
    Game().SaveGame();
    console.paintsAll_ = true;
    std::set<int> windows;
    int onWorld = 0, atWar = 0;
    for (int done = 1; done <= inputs; ++done) {
        monkey.Act();
        if (console.IsAtTitle()) console.Continue(SPARE_SLOT);
        if (const Ptr<SubForm> window = console.Window()) windows.insert(window->type_);
        onWorld += console.Village().CheckWorldMode();
        atWar += IsAtWar();
        // 5000 inputs are checked after 2000, 4000 and 5000.
        if (done % ROUND == 0 || done == inputs) SaveAndContinue(console);
    }
    console.paintsAll_ = false;

    std::string seen = std::to_string(inputs) + " random inputs, " + std::to_string(onWorld) +
                       " on the world map, " + std::to_string(atWar) + " in battle; windows";
    for (const int type : windows) seen += " " + std::to_string(type);
    return seen;
}

}  // namespace vadrin::playthrough
