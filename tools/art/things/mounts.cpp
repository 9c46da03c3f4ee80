// The war horse: a trunk, a head, a tail and four legs set on the joints of its pose.
#include <cstdlib>

#include "war.h"

namespace art {

// Paints ten poses into a sheet of five by two frames, each from far to near: far legs, tail, near
// legs, trunk, saddle, head, and the rim once all parts are in place.
Canvas HorseSheet(const Mount& m) {
    Canvas s(240, 64);
    const std::string near =
        Tones("1234", m.coat) + Tones("567", m.harness) + "8392" + "h" + m.mane + "wfpb";
    const std::string far =
        std::string("1") + m.coat[0] + "2" + m.coat[0] + "3" + m.coat[1] + "4" + m.coat[1] + "wdpa";
    for (int i = 0; i < 10; i++) {
        const HorsePose& p = HORSE_POSES[i];
        Puppet f(48, 32, {24, 30});
        auto leg = [&](const HorsePose::Leg& l, const std::string& swaps) {
            // The joint moves with the tilted trunk: with a rise of 4, a leg at x = 12 goes up 2
            // rows and one at -12 goes down 2.
            if (*l.attitude)
                f.Part(WarMaps()[std::string("horse.leg.") + l.attitude],
                       p.trunk + P{l.x, l.y - p.rise * l.x / 24}, swaps, m.coat[0], l.back);
        };
        leg(p.farHind, far), leg(p.farFore, far);
        f.Part(WarMaps()[std::string("horse.tail.") + p.tail], p.trunk + P{-10, 2 + p.rise / 2},
               near, m.coat[0]);
        leg(p.nearHind, near), leg(p.nearFore, near);
        // Trunk and saddle are copies, as tilting changes them and the shared maps have to stay
        // level for the next pose.
        Map trunk = WarMaps()["horse.trunk"], saddle = WarMaps()["horse.saddle"];
        const Map& head = WarMaps()["horse.head"];
        trunk.pic = Tilted(trunk.pic, p.rise), trunk.y -= std::abs(p.rise);
        saddle.pic = Tilted(saddle.pic, p.rise / 2), saddle.y -= std::abs(p.rise / 2);
        f.pic.Draw(trunk.pic.Swapped(near), 24 + p.trunk.x + trunk.x, 30 + p.trunk.y + trunk.y);
        f.Part(saddle, p.trunk + P{-1, 0}, near, m.coat[1]);
        f.pic.Draw(head.pic.Swapped(near), 24 + p.head.x + head.x, 30 + p.head.y + head.y);
        f.Rim(true);
        s.Draw(f.pic, i % 5 * 48, i / 5 * 32);
    }
    return s;
}

}  // namespace art
