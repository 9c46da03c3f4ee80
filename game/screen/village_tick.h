// One tick in the life of the village: stories, time, people, buildings, always in this order. The village screen runs
// it while the player looks at the village or at the world map, and no command of the screen is waiting.
#pragma once
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"
#include "game/screen/clock.h"

namespace vadrin::form {

class VillageTick {
public:
    explicit VillageTick(AppData& game) : clock_(game), game_(game) {}

    /// False: a story has opened a window above `screen`, and people and buildings have left this tick out.
    bool Run(const FormBase& screen);
    /// Buildings learn what their new neighbours are worth to them. Due in every state: the player builds while the
    /// village stands still.
    void UpdateNeighborhoods();

    Clock clock_;
    int errLine_ = 0;  // how far the tick has come, for error reports

private:
    void RunStories();
    void BeginEnding();
    void CountDownPracticeGround();
    void UpdateBuildings();

    AppData& game_;
    Vector<Ptr<Building>> busy_;  // the map's list as the tick began
};

}  // namespace vadrin::form
