// Heads of all people, by the numbers of their table.
#include "../kit/sets.h"
#include "../things/people.h"

namespace art {
namespace {
const SetPart HEADS{"head", [](SpriteSet& s) {
                        int n = 0;
                        for (const Look& l : Heads()) s.Image(n++, HeadSheet(l));
                        s.Atlas(1, 0, 20), s.Atlas(2, 21, 41);
                    }};
}  // namespace
}  // namespace art
