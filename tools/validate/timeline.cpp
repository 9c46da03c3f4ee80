/*
 * Plays the tables through and prints a block for each year, with its news gathered by their first
 * word.
 */
#include "tools/validate/timeline.h"

#include <ostream>

#include "tools/validate/playthrough.h"

namespace vadrin::validate {

void PrintTimeline(const Data& data, std::ostream& out) {
    for (const Playthrough::Year& year : Playthrough(data).Play()) {
        std::map<std::string, std::vector<std::string>> kinds;
        // The first space parts kind and name. An entry without one serves as both, since npos + 1
        // wraps to 0.
        for (const std::string& news : year.news)
            kinds[news.substr(0, news.find(' '))].push_back(news.substr(news.find(' ') + 1));
        out << "Year " << year.number << "\n";
        for (const auto& [kind, names] : kinds)
            out << "  " << kind << ": " << tables::Join(names, ", ") << "\n";
    }
}

}  // namespace vadrin::validate
