// Landscapes of the title screen and of the fields of battle.
#include <set>

#include "../kit/sets.h"
#include "../things/scenery.h"

namespace art {
namespace {
using namespace stage;

// Pictures named here go to sheet 1, all others to sheet 0.
const std::set<int> TITLE{FarHills, OpenSky,    NearHills, Avenue, OpenHills,
                          Clouds,   FrontGrass, FrontEdge, Street, Wayside};

const SetPart STAGES{"stgobj", [](SpriteSet& s) {
                         s.Start(0, "IMG"), s.Layer();
                         // The frame number is the number of the stage picture, so Wayside must
                         // stay the last of them. A picture of width 0 adds nothing and its frame
                         // stays empty.
                         for (int f = 0; f <= Wayside; f++) {
                             s.Sheet(TITLE.count(f) ? 1 : 0);
                             if (const Sprite p = StagePicture(f); p.pic.w)
                                 s.Show(f, f, p.pic, p.ox, p.oy);
                         }
                     }};
}  // namespace
}  // namespace art
