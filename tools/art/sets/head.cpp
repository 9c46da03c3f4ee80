// Heads of all people, by the numbers of their table.
#include "../kit/sets.h"
#include "../things/people.h"

namespace art {
namespace {
const SetPart HEADS{"head", [](SpriteSet& s) {
                        int n = 0;
                        for (const Look& l : Heads()) s.Image(n++, HeadSheet(l));
                    }};
}  // namespace
}  // namespace art
