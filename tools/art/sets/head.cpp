// Heads of all people, by the numbers of their table.
#include "../kit/sets.h"
#include "../things/people.h"

namespace art {
namespace {
const SetPart HEADS{"head", [](SpriteSet& s) {
                        int n = 0;
                        for (const Look& l : Heads()) s.Image(n++, HeadSheet(l));
                        s.Atlas(PEOPLE_PAGE, 0, n - 1);
                    }};
}  // namespace
}  // namespace art
