/*
 * Gathers the drawing functions that SetPart objects register, and runs those of one name to make
 * a set.
 */
#include "sets.h"

#include <set>
#include <stdexcept>

#include "contract.h"

namespace art {
namespace {
struct Source {
    std::string set;
    SetPart::Draw draw;
};
std::vector<Source>& Sources() {
    // Built on first use, as SetPart objects in other sources may be constructed before the
    // globals here.
    static std::vector<Source> all;
    return all;
}
}  // namespace

SetPart::SetPart(const char* set, Draw draw) { Sources().push_back({set, draw}); }

std::vector<std::string> SetNames() {
    std::set<std::string> names;
    for (auto& s : Sources()) names.insert(s.set);
    for (auto& n : SpriteNeeds()) names.insert(n.set);
    return {names.begin(), names.end()};
}

SpriteSet DrawSet(const std::string& name) try {
    SpriteSet s(name == "season_chip" ? 4 : 1);
    for (auto& source : Sources())
        if (source.set == name) source.draw(s);
    // Gaps are filled only after all sources of the set have drawn.
    FillGaps(name, s);
    if (s.Animations().empty() && s.Images().empty()) throw std::runtime_error("no such set");
    return s;
} catch (const std::exception& e) { throw std::runtime_error(name + ": " + e.what()); }

}  // namespace art
