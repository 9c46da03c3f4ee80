// Things of the village that look the same all year.
#include "../kit/sets.h"

namespace art {
namespace {
const SetPart CHIPS{"chip", [](SpriteSet& s) { s.Still(0, "empty_chip", Canvas(60, 30)); }};
}  // namespace
}  // namespace art
