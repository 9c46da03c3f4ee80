// What is written down about a game while it is played: a line a year, what was new when, and what went wrong.
#pragma once
#include <iosfwd>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "tools/playthrough/console.h"

namespace vadrin::playthrough {

/// "3/04/2": year, month and week of the game in play.
std::string Today();
/// Weeks since the village was founded.
int WeeksPlayed();
/// What visitors paid in the last whole month, at one kind of building or at all.
int TakingsLastMonth(const ChipModel& model);
int TakingsLastMonth();

class Chronicle {
public:
    explicit Chronicle(const Console& console) : console_(console) {}

    /// To be called at least once a week.
    void Look();
    static void PrintHead(std::ostream& out);
    void PrintYear(std::ostream& out, int savingPercent, bool withTrade);  // and begins the next
    void PrintTimeline(std::ostream& out) const;
    void PrintLongestLull(std::ostream& out);
    std::string DateOf(const std::string& news) const;  // "victory 12"; "never"
    void PrintUnseen(std::ostream& out) const;

    std::vector<std::string> faults_;

private:
    struct News {
        int week;
        std::string date, what;
    };
    struct Pose {
        std::array<int, 5> figures;
        int since;
    };

    template <class Visit>
    static void ForEachThing(Visit visit);
    void LookForNews();
    void LookAtPeople();
    void LookAtTrade();
    void LookAtSave();
    void PrintTrade(std::ostream& out) const;

    const Console& console_;
    std::set<std::string> seen_;
    std::vector<News> news_;
    std::map<int, Pose> poses_;  // by person
    // Of the year so far
    std::map<std::string, int> trade_,
        days_;  // takings by shop; how often villagers were seen at what
    int64_t takings_ = 0, doorTakings_ = 0;
    int months_ = 0, month_ = -1, shopLooks_ = 0, emptyShops_ = 0;
};

}  // namespace vadrin::playthrough
