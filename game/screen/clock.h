// Time in the village: the calendar, and all that happens because time passes. Research and marches get on, seasons
// turn, the books are closed. What it counts is in the saved game; it stands still whenever the village does.
#pragma once
#include "game/names.h"

namespace vadrin::form {

class Clock {
public:
    explicit Clock(AppData& game) : game_(game) {}

    /// So many units of time pass; a tick has FRAME_TIME of them. May open windows.
    void ProgressTime(int add);
    /// Whether this is the last tick of the years that count for the score, and the game has not ended yet.
    bool IsEndingDue() const;
    /// The pictures of the land for the present season. Nothing when they are there already.
    void LoadSeason();

    bool autoSave_ = false;  // a week has begun since the last automatic save

private:
    /// What has begun anew in one step.
    struct Turn {
        bool quarterDay, noon, week, month, year;
    };

    int& Slot(int slot) const;
    void Research(int add);
    void FinishResearch(ItemData& item);
    Turn TurnCalendar(int add);
    void RestartPolling(const Turn& turn);
    void HelpWhenBroke();
    void BookProfits();
    void BeginMonth();
    void RemindOfLords();
    void BeginWeek();
    void IntroduceSpy();
    void CountIdleWeeks();

    AppData& game_;
};

}  // namespace vadrin::form
