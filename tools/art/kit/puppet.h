// A flat puppet. Parts are small text maps, set on the joints of a pose one over the other; where a
// part lies on another it draws a dark line around itself, and at the end the whole figure gets one rim.
#pragma once
#include "maps.h"

namespace art {

struct P {  // from the feet point, y down
    int x = 0, y = 0;
    P operator+(P o) const { return {x + o.x, y + o.y}; }
    P operator-(P o) const { return {x - o.x, y - o.y}; }
};

class Puppet {
public:
    Puppet(int w, int h, P at) : feet(at), pic(w, h) {}

    // The map's own x y say where its corner lies from the joint. Mirrored parts turn about the joint.
    void Part(const Map& m, P joint, std::string_view swaps, char line, bool mirrored = false,
              bool upsideDown = false);
    // A limb from joint to joint, `thick` wide: dark, mid, light tone.
    void Limb(P from, P to, int thick, Ramp dml, char line);
    void Lay(const Canvas& c, int x, int y, char line);

    // Ink around the figure. Over `under` (what another sheet will show there) the rim is `line`.
    // Soles that stand on the grass get none below them.
    void Rim(bool standing, const Canvas* under = nullptr, char line = 'a');

    P feet;
    Canvas pic;
};

// The right end `rise` pixels above the left one, so that a body rears without being drawn again. The
// picture grows by as many rows above and below.
Canvas Tilted(const Canvas& c, int rise);

Canvas Turned(const Canvas& c, P pivot, int degrees,
              int size);  // size x size, pivot at its centre; 90 = up

}  // namespace art
