// Goods that lie about on a building. The first layer is empty, each further one is a share of the stock.
#include "../kit/sets.h"
#include "../things/cells.h"
#include "../things/goods.h"

namespace art {
namespace {

// Like the logs of a tree, but green.
void Culms(SpriteSet& s) {
    constexpr int FELLED = 1, FRAMES = 4;  // of the bamboo; in the first it stands
    const Canvas culm = Load("log").Swapped("iAjBkClDmE");
    s.Start(1, "felled_bamboo"), Depth(s, FRAMES, 25);
    for (int row = 0, count = 3; count > 0; ++row, --count)
        for (int k = 0; k < count; ++k)
            s.Layer(), s.Show(FELLED, FRAMES - 1, culm, 10 - 18 - 2 * (count - 2 * k),
                              11 - 9 + 4 * row + count - 2 * k);
}

const SetPart GADGETS{"gadget", Culms};

}  // namespace
}  // namespace art
