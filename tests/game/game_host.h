// The game without a window and without its screens, with the real data set.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "game/state/app/main.h"
#include "game/state/app_data.h"
#include "host/input.h"
#include "tests/support/screen_host.h"

/// As at the start of a new game: defaults in both saves, tables as they are packaged, all rows at their beginning.
vadrin::AppData& NewGame();

/// The same with the village of a new game in the first slot: its map, its first people, the world around it.
vadrin::AppData& NewVillage();

/// A table's line of so many columns, "0" but for the given ones.
std::string TableText(int columns, const std::map<int, std::string>& cells);

/// The machine under it.
ScreenHost& TestScreen();

/// What `draw` leaves on a black screen.
Picture Paint(const std::function<void(vadrin::Graphics& g)>& draw);

bool operator==(const Picture& a, const Picture& b);

/// The application in whole frames. Its first screen is the game's frmBoot_.
class RunningGame {
public:
    RunningGame();

    void Frame();
    void Press(host::Key key);   // for one frame, and one without it
    void Tap(float x, float y);  // in units of the view, likewise

    vadrin::Main app;
};

/// A picture set with the animations of a `sprites.txt`, in place of one of the game's until the end of the block.
class StandIn {
public:
    StandIn(vadrin::Ref<vadrin::ResourceManager>& set, const std::string& sprites);
    ~StandIn() { set_ = before_; }
    StandIn(const StandIn&) = delete;
    StandIn& operator=(const StandIn&) = delete;

private:
    vadrin::Ref<vadrin::ResourceManager>& set_;
    const vadrin::Ref<vadrin::ResourceManager> before_;
};

/// Lists in the messages of failed tests.
namespace java::lang {
template <class T>
void PrintTo(const Array<T>& list, std::ostream* os) {
    *os << testing::PrintToString(std::vector<T>(list.begin(), list.end()));
}
}  // namespace java::lang
