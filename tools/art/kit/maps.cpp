/*
 * Loads named pictures from a text file and hands them out by name. Read stores plain maps at once
 * but only notes those made of others; it builds them when the whole file is known, so their order
 * in the file is free.
 */
#include "maps.h"

#include <fstream>
#include <functional>
#include <set>
#include <sstream>
#include <stdexcept>

namespace art {

std::string dataDir;

Maps::Maps(const std::string& path) { Read(path); }
// Known maps are copied first, so recipes can use them, and a map of the same name in this file
// replaces the copy.
Maps::Maps(const std::string& path, const Maps& known) : all_(known.all_) { Read(path); }

void Maps::Read(const std::string& path) {
    path_ = path;
    std::ifstream in(path);
    if (!in) throw std::runtime_error("cannot read " + path);
    std::string line, name, rows;
    Map map;
    std::set<std::string> names;
    std::map<std::string, std::string> recipes;  // maps made of others, wherever these stand
    // An empty name means that no plain map is open, and the rows gathered are dropped.
    auto close = [&] {
        if (!name.empty()) map.pic = Pixels(rows), all_[name] = map;
        name.clear(), rows.clear(), map = {};
    };
    while (std::getline(in, line)) {
        if (line.starts_with("; ")) continue;
        if (!line.starts_with("= ")) {
            rows += line + '\n';
            continue;
        }
        close();
        std::istringstream words(line.substr(2));
        words >> name;
        if (!names.insert(name).second)
            throw std::runtime_error(path + ": " + name + " stands twice");
        if (const size_t like = line.find(" like "); like == line.npos) words >> map.x >> map.y;
        else recipes[name] = line.substr(like + 6), name.clear();
    }
    close();

    // Builds what a recipe needs by calling itself. Plain and known maps come from the lookup,
    // which throws for a missing name.
    const std::function<const Map&(const std::string&)> make =
        [&](const std::string& wanted) -> const Map& {
        const auto recipe = recipes.find(wanted);
        if (recipe == recipes.end()) return (*this)[wanted];
        std::istringstream words(recipe->second);
        // Erased before the recursion, so a recipe that leads back to itself ends in the lookup
        // instead of running forever.
        recipes.erase(recipe);
        std::string word;
        words >> word;
        Map made = make(word);
        while (words >> word) {
            if (word != "with") {
                // Swaps act on what is laid so far; a part added later keeps its letters.
                made.pic = made.pic.Swapped(word);
                continue;
            }
            int x = 0, y = 0;
            words >> word >> x >> y;
            made.pic.Draw(make(word).pic, x, y);
        }
        return all_[wanted] = made;
    };
    while (!recipes.empty()) make(std::string(recipes.begin()->first));
}

const Map& Maps::operator[](const std::string& name) const {
    auto it = all_.find(name);
    if (it == all_.end()) throw std::runtime_error("no map named " + name + " in " + path_);
    return it->second;
}

void Maps::Draw(Canvas& cell, const std::string& name, std::string_view swaps, int dx,
                int dy) const {
    const Map& m = (*this)[name];
    cell.Draw(swaps.empty() ? m.pic : m.pic.Swapped(swaps), m.x + dx, m.y + dy);
}

// Stops at the end of the shorter string.
std::string Tones(const char* roles, const char* ramp) {
    std::string s;
    for (int i = 0; roles[i] && ramp[i]; i++) s += roles[i], s += ramp[i];
    return s;
}

}  // namespace art
