// The table of a game's achievements and what they are worth. No system here keeps trophies, so it
// lasts as long as the process. Main thread.
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "framework/core/java/array.h"

namespace tovan::orrin::util {

/// Without a table nothing is unlocked. With one, an id outside of it throws.
class Trophy {
public:
    static constexpr int32_t TROPHY_GRADE_BRONZE = 0, TROPHY_GRADE_SILVER = 1,
                             TROPHY_GRADE_GOLD = 2, TROPHY_GRADE_PLATINUM = 3, TROPHY_GRADE_MAX = 4;

    struct TrophyData {
        static constexpr int64_t LOCKED = -1;

        /// Between tabs: id, grade, 1 for a hidden one, title, explanation. The row may end after any.
        void Load(std::string_view row);

        int32_t id_ = 0, grade_ = TROPHY_GRADE_BRONZE;
        bool hide_ = false;
        std::string title_, explain_;
        int64_t getDate_ = LOCKED;  // ms since 1970
    };

    static void Initialise();
    static void Terminate();

    /// A new table of so many locked rows; below 1 the old one stays.
    static void SetData(int32_t trophyMax);
    static Array<TrophyData>& GetData();                     // none before SetData
    static void SetPoints(std::span<const int32_t> points);  // one for each grade, or it is ignored

    /// The first time is kept. With `checkOnetime` the system, too, hears of it only once.
    static void Unlock(int32_t trophyId, bool checkOnetime);
    static bool IsUnlock(int32_t trophyId);

    static int32_t GetGradePoint(int32_t grade);
    /// Of one trophy, 0 while it is locked; by default of all together.
    static int32_t GetUnlockPoint(int32_t trophyId = ALL);

private:
    static constexpr int32_t ALL = -1;

    static inline std::array<int32_t, TROPHY_GRADE_MAX> trophyPoints_ = {3, 6, 18, 36};
};

}  // namespace tovan::orrin::util
