// The loading screen.
#include "../kit/sets.h"
#include "../things/loading.h"

namespace art {
namespace {
// Panel, wallpaper, scrolls and moving figures each get their own number. The panel's negative
// origin moves it 40 pixels right and 84 down from its point, and scroll 1 alone is shifted, 8 to
// the left.
const SetPart LOADING{"load", [](SpriteSet& s) {
                          s.Still(0, "LOAD", LoadPanel(), -40, -84);
                          s.Still(1, "BG", Wallpaper());
                          s.Start(2, "SCROLL"), s.Layer();
                          for (int f = 0; f < 4; f++)
                              s.Show(f, f, PaperScroll(f), f == 1 ? 8 : 0, 0);
                          s.Moving(3, "GUIDE", 3, LoadFigure, 8, 24);
                          s.Moving(4, "STAR", 2, Bell);
                          s.Moving(5, "EFFECT", 2, Slash, 48, 20);
                      }};
}  // namespace
}  // namespace art
