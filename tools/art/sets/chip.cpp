// Things of the village that look the same all year.
#include "../kit/sets.h"
#include "../things/land.h"

namespace art {
namespace {
const SetPart CHIPS{"chip", [](SpriteSet& s) {
                        s.Still(0, "empty_chip", Canvas(60, 30));
                        s.Start(1, "building_site"), s.Layer(), s.Marker(0, 2, -9, 0, 20),
                            s.Layer();
                        for (int f = 0; f < 3; f++) s.Show(f, f, BuildingSite(f).pic, 0, 20);
                        s.Moving(
                            21, "chest", 2, [](int f) { return Chest(f == 1); }, 0, 10),
                            s.Repeat(21);
                    }};
}  // namespace
}  // namespace art
