// The title screen; what lies behind the logo are stage pictures.
#include "../kit/sets.h"
#include "../things/logo.h"
#include "../things/ui.h"

namespace art {
namespace {
const SetPart TITLE{"title", [](SpriteSet& s) {
                        s.Moving(
                            0, "MENU", 2, [](int f) { return Plaque(80, 26, f == 1); }, 40, 13);
                        s.Still(1, "LOGO", Logo());
                    }};
}  // namespace
}  // namespace art
