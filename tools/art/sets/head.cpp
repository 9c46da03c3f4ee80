// Heads of all people, by the numbers of their table.
#include "../kit/sets.h"
#include "../things/people.h"

namespace art {
namespace {
const SetPart HEADS{"head", [](SpriteSet& s) {
                        int n = 0;
                        for (const Look& l : Heads()) s.Image(n++, HeadSheet(l));
                        s.Atlas(1, 0, 20), s.Atlas(2, 21, 39);
                        s.Atlas(3, 47, n - 1);  // in the room that the outfits leave
                        s.Atlas(5, 40, 46);     // lords, who seldom come to the village
                    }};
}  // namespace
}  // namespace art
