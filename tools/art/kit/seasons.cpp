/*
 * Recolours the ground by letter pairs, one string per Season in the enum's order.
 */
#include "seasons.h"

namespace art {

Canvas InSeason(const Canvas& c, Season s) {
    constexpr const char* swaps[] = {")D", "D(+)EDC$FE(C)(", "D<+>E?C^$^B^Fr(\")\"",
                                     "D\\+]E[C{${B{F[(\\)\\LfKeJ{MgI}9~4~zy"};
    return c.Swapped(swaps[s]);
}

}  // namespace art
