/*
 * Moves the village on by one step. Run goes from stories to the clock, then to people and
 * buildings, and gives up the rest of the tick when the ending is due or another form lies on top.
 * The stages share the game's save, and errLine_ names the one under way. UpdateNeighborhoods
 * stands apart from Run and works off the map's list of buildings whose surroundings have changed.
 */
#include "game/screen/village_tick.h"

#include "framework/core/log.h"
#include "framework/text/language.h"
#include "game/menus/windows.h"
#include "game/screen/waiting_events.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/arrivals.h"
#include "game/village/people/people_tick.h"

namespace vadrin::form {

namespace {

// How far a tick has come, as error reports show it
enum ErrLine { IN_STORIES = 10, IN_CLOCK = 10000, IN_PEOPLE = 134, IN_BUILDINGS = 22, DONE = 0 };

}  // namespace

bool VillageTick::Run(const FormBase& screen) {
    // Set before each stage, so that after an exception it still names the stage that threw.
    errLine_ = IN_STORIES;
    RunStories();

    errLine_ = IN_CLOCK;
    clock_.ProgressTime(AppData::FRAME_TIME);
    if (clock_.IsEndingDue()) {
        BeginEnding();
        return false;
    }
    CountDownPracticeGround();
    // Stories or the clock may have opened a window. The date has moved on by then, and only
    // people and buildings wait.
    if (!AppData::IsTopForm(&screen)) return false;

    errLine_ = IN_PEOPLE;
    AppearTraveler();
    TickPeople();

    errLine_ = IN_BUILDINGS;
    UpdateBuildings();
    game_.notices_.UpdatePopupMessage();
    errLine_ = DONE;
    return true;
}

void VillageTick::RunStories() {
    game_.RunPopupScript();
    // Delayed events are counted in whole hours; the division drops the part of an hour that has
    // begun.
    game_.ResumeDelayEvents(game_.save_->ints[AppData::SAVEI_TIME] / AppData::TIME_HOUR);
    PollConditions(game_);
    TellFirstTimes(game_);
    game_.effects_->UpdateFireworks();
    PointAtChest(game_);
    TellOfLords(game_);
}

/// The score is counted, and the game goes on.
void VillageTick::BeginEnding() {
    game_.save_->ints[AppData::SAVEI_ENDING] = 1;
    game_.sysSave_->ints[AppData::SYSSAVEI_OPEN_HIGHSPEED] = 1;
    game_.TrySaveSystem();
    const std::string village = game_.save_->strs[AppData::SAVES_NAME].value_or("");
    game_.ExecEvent(AppData::EVENT_ED_START,
                    village + "\t" + std::to_string(AppData::ENDING_YEAR + 1));
    OpenPoints();
}

void VillageTick::CountDownPracticeGround() {
    int& closed = game_.save_->ints[AppData::SAVEI_IMPERIAL_CLOSE];
    if (closed < 1) return;
    // Held at 0, so a last step larger than the rest doesn't go below it. The message comes once,
    // as the next tick leaves at the check above.
    closed = std::max(closed - AppData::FRAME_TIME, 0);
    if (closed == 0) game_.AddPopupMessage(0, Language::LT("合戦演習場の準備が出来ました"));
}

/// A building that fails loses its place in the list, and the others go on.
void VillageTick::UpdateBuildings() {
    Map& map = *game_.map_;
    bool changed = false;
    map.update_ = false;
    // The loop runs over a copy, because buildings can drop out of the map's list on the way, as a
    // failing one does below.
    busy_ = map.updateBuildings_;
    for (const Ptr<Building> building : busy_) {
        try {
            changed |= building->Update();
        } catch (const std::exception& error) {
            Log::Always(std::string("building: ") + error.what());
            map.updateBuildings_.RemoveElement(building);
        }
    }
    map.update_ = true;
    if (!changed) return;
    // Done once after the loop, however many buildings have changed.
    map.ClearAroundBuildingsCache();
    game_.resetOffscreen_ = true;
}

void VillageTick::UpdateNeighborhoods() {
    Buildings& waiting = game_.map_->invalidBuildings_;
    while (!waiting.IsEmpty()) {
        const Ptr<Building> building = waiting.LastElement();
        // Taken off before the work, so a building that throws isn't tried again and the loop
        // comes to an end. Buildings added meanwhile are still handled in this call.
        waiting.RemoveElementAt(waiting.Size() - 1);
        try {
            if (building->invalidAroundInfluence_) building->UpdateAroundInfluence(true);
        } catch (const std::exception& error) {
            Log::Always(std::string("neighbourhood: ") + error.what());
        }
    }
}

}  // namespace vadrin::form
