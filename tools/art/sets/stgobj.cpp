// Landscapes of the title screen and of the fields of battle.
#include "../kit/sets.h"
#include "../things/scenery.h"

namespace art {
namespace {
const SetPart STAGES{"stgobj", [](SpriteSet& s) {
                         s.Start(0, "IMG"), s.Layer();
                         for (int f = 0; f <= stage::Wayside; f++)
                             if (const Sprite p = StagePicture(f); p.pic.w)
                                 s.Show(f, f, p.pic, p.ox, p.oy);
                     }};
}  // namespace
}  // namespace art
