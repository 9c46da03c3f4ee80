/*
 * Prints two reports on a game played through year by year, each from a Playthrough of its own.
 * PrintTimeline sorts the news of a year by kind; PrintBalance sets the figures of a year beside a
 * fixed plan. Both write to the stream they are given and leave the data alone.
 */
#include "tools/validate/balance.h"

#include <iomanip>
#include <ostream>

#include "tools/validate/playthrough.h"

namespace vadrin::validate {

namespace {

// The plan: what a year should bring. Change the rows of the tables, not this.
struct Plan {
    int visits, purchase, income, weapon, armor, rival;
};
// Matched by position, not by number: the first row belongs to the first year that Play returns.
constexpr Plan PLAN[] = {
    {18, 25, 530, 4, 1, 0},         {22, 28, 800, 6, 2, 50},        {26, 32, 1200, 8, 3, 120},
    {31, 38, 1700, 11, 4, 200},     {35, 46, 2400, 14, 6, 295},     {44, 55, 3700, 18, 7, 410},
    {48, 66, 5100, 22, 9, 550},     {53, 78, 6800, 26, 10, 710},    {57, 92, 8700, 30, 12, 895},
    {62, 106, 10800, 34, 14, 1095}, {66, 122, 13300, 37, 15, 1300}, {70, 138, 16000, 40, 16, 1500}};

}  // namespace

void PrintTimeline(const Data& data, std::ostream& out) {
    for (const Playthrough::Year& year : Playthrough(data).Play()) {
        std::map<std::string, std::vector<std::string>> kinds;
        // The first word of the news is its kind: "shop Bakery" puts "Bakery" under "shop". News
        // of one word becomes both kind and name, since npos + 1 is 0.
        for (const std::string& news : year.news)
            kinds[news.substr(0, news.find(' '))].push_back(news.substr(news.find(' ') + 1));
        out << "Year " << year.number << "\n";
        for (const auto& [kind, names] : kinds)
            out << "  " << kind << ": " << tables::Join(names, ", ") << "\n";
    }
}

void PrintBalance(const Data& data, std::ostream& out) {
    out << "Each pair: the tables / the plan. Money a month, with one shop of every kind.\n"
           "year      visits     purchase         income      weapon       armor        rival\n";
    std::vector<Playthrough::Year> years = Playthrough(data).Play();
    // Stops at the shorter of the two, so years beyond the 12 of the plan aren't shown.
    for (size_t i = 0; i < std::size(PLAN) && i < years.size(); ++i) {
        const Playthrough::Year& year = years[i];
        // Rounds to the nearest whole, 24.6 to 25, for values from 0 up. setw holds for one output
        // only, so it is set again for the plan.
        auto pair = [&](double real, int plan, int width) {
            out << std::setw(width) << static_cast<int>(real + 0.5) << " /" << std::setw(width)
                << plan;
        };
        out << std::setw(4) << year.number;
        pair(year.visits, PLAN[i].visits, 5);
        pair(year.purchase, PLAN[i].purchase, 6);
        pair(year.income, PLAN[i].income, 7);
        pair(year.weapon, PLAN[i].weapon, 5);
        pair(year.armor, PLAN[i].armor, 5);
        pair(year.rival, PLAN[i].rival, 6);
        out << "\n";
    }
}

}  // namespace vadrin::validate
