// Masses made of clumps: crowns of leaves, cushions of needles, clouds, smoke and rock.
#pragma once
#include <vector>

#include "canvas.h"

namespace art {

struct Clump {
    double x, y, rx, ry;
    int light = 0;
};  // light: brighter or darker than the rest

// Drawn back to front, each a ball lit from the upper left and broken up by one fixed leaf pattern.
void Crown(Canvas& c, const std::vector<Clump>& clumps, Ramp r);
// Flat cushions of needles, as on old pines.
void Cushions(Canvas& c, const std::vector<Clump>& pads, Ramp r);
// Clumps that run together, each with a light side of its own; the ramp's first three tones.
void Billow(Canvas& c, const std::vector<Clump>& lobes, Ramp r);
// Broken rock: clumps with flat facets and dark cracks between them; five tones.
void Boulders(Canvas& c, const std::vector<Clump>& rocks, Ramp r);
// A limb with bark, w0 px thick at its foot and w1 at its end.
void Limb(Canvas& c, double x0, double y0, double x1, double y1, double w0, double w1,
          Ramp r = ramp::DARK_WOOD);

}  // namespace art
