// Pictures kept as text. A file holds many maps:
//   = name x y          (x, y: where its top left corner lies on the cell; 0 0 if left out)
//   rows of letters
//   = name like other axby with part 3 4    the other map, a as x and b as y, with a part laid over it
// Lines that start with '; ' are remarks.
#pragma once
#include <map>
#include <string>

#include "canvas.h"

namespace art {

struct Map {
    Canvas pic;
    int x = 0, y = 0;
};

class Maps {
public:
    explicit Maps(const std::string& path);
    Maps(const std::string& path, const Maps& known);      // whose pictures may be used too
    const Map& operator[](const std::string& name) const;  // throws if missing
    bool Has(const std::string& name) const { return all_.count(name) > 0; }
    // Lays the map on a cell, letters swapped ("axby": a becomes x, b becomes y).
    void Draw(Canvas& cell, const std::string& name, std::string_view swaps = {}, int dx = 0,
              int dy = 0) const;

private:
    void Read(const std::string& path);
    std::string path_;
    std::map<std::string, Map> all_;
};

// Swaps that colour the roles of a map with a ramp: tones("123", "xyz") = "1x2y3z".
std::string Tones(const char* roles, const char* ramp);

extern std::string dataDir;  // where the text maps lie

}  // namespace art
