// The time of day on a battlefield, in minutes. The rules set it turn by turn; the sky follows at its own pace.
#pragma once

namespace vadrin::battle {

class WarClock {
public:
    static constexpr int DAY = 24 * 60, TIMEZONE_MORNING = 390, TIMEZONE_NIGHT = 1110;

    static constexpr bool CheckMorning(int date) {
        return date >= TIMEZONE_MORNING && date < TIMEZONE_NIGHT;
    }

    /// Morning, afternoon, sunset; a turn after the last is the night.
    void SetWarTime(int turn);
    /// Within twelve hours from the morning, which `timeMax` stands for.
    void SetTime(int time, int timeMax);
    /// A drawn frame has passed. `mayJump`: hours are not shown one by one.
    void CatchUp(bool mayJump);

    int Date() const { return date_; }
    int ShowDate() const { return showDate_; }

private:
    static constexpr int START = 440;

    int date_ = START, showDate_ = START;
};

}  // namespace vadrin::battle
