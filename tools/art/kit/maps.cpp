#include "maps.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

namespace art {

std::string dataDir;

Maps::Maps(const std::string& path) {
    std::ifstream in(path);
    if (!in) throw std::runtime_error("cannot read " + path);
    std::string line, name, rows;
    Map map;
    auto close = [&] {
        if (!name.empty()) map.pic = Pixels(rows), all_[name] = map;
        name.clear(), rows.clear(), map = {};
    };
    while (std::getline(in, line)) {
        if (line.starts_with("; ")) continue;
        if (line.starts_with("= ")) {
            close();
            std::istringstream(line.substr(2)) >> name >> map.x >> map.y;
        } else rows += line + '\n';
    }
    close();
}

const Map& Maps::operator[](const std::string& name) const {
    auto it = all_.find(name);
    if (it == all_.end()) throw std::runtime_error("no map named " + name);
    return it->second;
}

void Maps::Draw(Canvas& cell, const std::string& name, std::string_view swaps, int dx,
                int dy) const {
    const Map& m = (*this)[name];
    cell.Draw(swaps.empty() ? m.pic : m.pic.Swapped(swaps), m.x + dx, m.y + dy);
}

std::string Tones(const char* roles, const char* ramp) {
    std::string s;
    for (int i = 0; roles[i] && ramp[i]; i++) s += roles[i], s += ramp[i];
    return s;
}

}  // namespace art
