#include "tools/playthrough/monkey.h"

#include <random>

#include "game/state/app_data.h"
#include "host/desktop/window.h"

namespace vadrin::playthrough {

namespace {

using host::Key;

constexpr int SPARE_SLOT = 1;
constexpr int ROUND = 2000;  // inputs, after which the village has to be there still
constexpr Key KEYS[] = {Key::Return, Key::Return,    Key::Return,    Key::Return, Key::Backspace,
                        Key::M,      Key::Up,        Key::Down,      Key::Down,   Key::Left,
                        Key::Right,  Key::ShiftLeft, Key::ShiftRight};

class Monkey {
public:
    Monkey(Console& console, unsigned seed)
        : console_(console), input_(console.machine_.input), chance_(seed) {}

    void Act() {
        const int what = Below(10);
        if (what < 6) return console_.Press(KEYS[Below(std::size(KEYS))]);
        input_.down(0, Anywhere());
        console_.Frame();
        for (int moves = what == 9 ? 1 + Below(4) : 0; moves > 0; --moves) {
            input_.move(0, Anywhere());
            console_.Frame();
        }
        input_.up(0);
        console_.Frame();
    }

private:
    int Below(size_t n) { return static_cast<int>(chance_() % n); }

    /// Half the time in the middle, where the windows are.
    host::Vec2 Anywhere() {
        const int height = console_.machine_.window->height(),
                  whole = console_.machine_.window->width();
        const int width = Below(2) ? height : whole;
        return {static_cast<float>((whole - width) / 2 + Below(static_cast<size_t>(width))),
                static_cast<float>(Below(static_cast<size_t>(height)))};
    }

    Console& console_;
    host::InputState& input_;
    std::mt19937 chance_;
};

}  // namespace

void PlayMonkey(Console& console, unsigned seed, int inputs) {
    Monkey monkey(console, seed);
    AppData::currentSaveSlot_ = SPARE_SLOT;
    Game().SaveGame();
    console.paintsAll_ = true;
    for (int done = 1; done <= inputs; ++done) {
        monkey.Act();
        if (console.IsAtTitle()) console.Continue(SPARE_SLOT);
        if (done % ROUND != 0) continue;
        console.Settle();
        Game().SaveGame();
        console.Continue(SPARE_SLOT);
    }
    console.Settle();
    console.paintsAll_ = false;
}

}  // namespace vadrin::playthrough
