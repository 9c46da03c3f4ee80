/*
 * Composes a fighter from separately coloured layers whose maps come from war.txt. LegCell and
 * ArmourCell draw one pose through a Puppet, Sheet repeats either for the 21 entries of POSES, and
 * War cuts the pieces that LinesOf lists out of the sheets and lays them down in that order. An
 * empty cut, chest, cape, shoulder or banner leaves its layer out. WarMaps opens its file on the
 * first call and keeps it, so dataDir has to be set before anything is drawn.
 */
#include "war.h"

#include <cmath>
#include <cstdlib>

namespace art {

const Maps& WarMaps() {
    static Maps m(dataDir + "war.txt");
    return m;
}
Canvas Fist() { return Pixels("5Z\nZY"); }

namespace {
// Swaps are written in pairs, a letter of the map and then the colour that replaces it: # becomes
// a, D becomes X.
const std::string SKIN = "#aDXSYsZ";
constexpr P FEET{16, 30};

Canvas LegCell(const Legwear& l, const Pose& p) {
    Puppet f(32, 32, FEET);
    const std::string lit =
        SKIN + Tones("tuv", l.cloth) + Tones("mno", l.guard) + Tones("p", l.shoe);
    // The far leg takes the cloth a step darker, and the darkest tone stays: "STU" colours t, u, v
    // as S, T, U on the near leg and as S, S, T here.
    const std::string shade = SKIN + "t" + l.cloth[0] + "u" + l.cloth[0] + "v" + l.cloth[1] + "m" +
                              l.guard[0] + "n" + l.guard[0] + "o" + l.guard[1] + Tones("p", l.shoe);
    auto leg = [&](const Pose::Leg& g, const std::string& colours) {
        if (*g.attitude)
            f.Part(WarMaps()[std::string("leg.") + l.cut + "." + g.attitude], p.hip + P{g.x, g.y},
                   colours, l.cloth[0]);
    };
    leg(p.farLeg, shade), leg(p.nearLeg, lit);
    f.Rim(p.Stands());
    return f.pic;
}

void Arm(Puppet& f, const Armour& a, const std::string& swaps, P shoulder, P hand) {
    P d = hand - shoulder;
    // This point lies three fifths of the way to the hand, cut towards zero: d {7, -4} gives {4,
    // -2}. The upper limb goes on after the lower one and covers the joint.
    P wrist = shoulder + P{d.x * 3 / 5, d.y * 3 / 5};
    f.Limb(wrist, hand, 2, a.guard, a.sleeve[0]);
    f.Limb(shoulder, wrist, 3, a.sleeve, a.sleeve[0]);
    f.Lay(Fist(), f.feet.x + hand.x - 1, f.feet.y + hand.y - 1, a.sleeve[0]);
    if (*a.shoulder) {
        // A tie counts as not level: {5, -5} takes the ".down" map with up set.
        bool level = std::abs(d.x) > std::abs(d.y), up = !level && d.y < 0;
        f.Part(WarMaps()[std::string("shoulder.") + a.shoulder + (level ? ".level" : ".down")],
               shoulder, swaps, a.plate[0], d.x < 0, up);
    }
}

Canvas ArmourCell(const Armour& a, const Pose& p) {
    Puppet f(32, 32, FEET);
    std::string swaps = SKIN + Tones("1234", a.plate) + Tones("567", a.trim) + Tones("9", a.crest) +
                        Tones("xyz", a.sleeve) + Tones("mno", a.guard);
    P near = p.neck + P{-4, 3}, far = p.neck + P{4, 3};
    if (*a.cape) f.Part(WarMaps()[std::string("cape.") + a.cape], p.neck, swaps, a.plate[0]);
    // The far arm goes on before skirt and chest, which cover it, and the near arm after them.
    Arm(f, a, swaps, far, p.nearLeads ? p.other : p.lead);
    f.Part(WarMaps()[std::string("skirt.") + a.skirt], p.hip, swaps, a.plate[0]);
    f.Part(WarMaps()[std::string("chest.") + a.chest], p.neck, swaps, a.plate[0]);
    Arm(f, a, swaps, near, p.nearLeads ? p.lead : p.other);
    Canvas under = LegCell({"slim"}, p);
    f.Rim(p.Stands(), &under, a.plate[0]);
    return f.pic;
}

template <class F>
Canvas Sheet(F cell) {
    Canvas s(224, 96);
    for (int i = 0; i < 21; i++) s.Draw(cell(POSES[i]), i % 7 * 32, i / 7 * 32);
    return s;
}
}  // namespace

Canvas Clothed(const Armour& a, const Legwear& l, const Pose& p) {
    Canvas c(32, 32);
    if (*l.cut) c = LegCell(l, p);
    if (*a.chest) c.Draw(ArmourCell(a, p), 0, 0);
    return c;
}

Canvas ArmourSheet(const Armour& a) {
    return Sheet([&](const Pose& p) { return ArmourCell(a, p); });
}
Canvas LegSheet(const Legwear& l) {
    return Sheet([&](const Pose& p) { return LegCell(l, p); });
}

Canvas HeadgearSheet(const Headgear& h) {
    Canvas s(32, 128);
    std::string swaps = SKIN + Tones("1234", h.plate) + Tones("567", h.trim) + Tones("89", h.crest);
    for (int row = 0; row < 4; row++) {
        Canvas c(32, 32);
        WarMaps().Draw(c, std::string("hat.") + h.map + (row == 0 || row == 3 ? ".back" : ".front"),
                       swaps);
        s.Draw(c, 0, 32 * row, row >= 2);
    }
    return s;
}

Canvas Banner(const char* letters) {
    Canvas c(34, 32);
    WarMaps().Draw(c, "banner", Tones("123", letters));
    c.Outline('a');
    return c;
}

// Puts the sheets together as the game does.
Canvas War(const Soldier& s, int frame, int gait) {
    const Frame& f = FRAMES[frame];
    // In cells below 17 even a mounted soldier is drawn on foot, without horse or saddle offset.
    const bool riding = s.mounted && f.cell >= 17;
    Canvas c(128, 96);
    P at{64, 80};  // the feet
    if (riding) at = at + HORSE_POSES[gait].saddle;
    if (*s.banner && !POSES[f.cell].fallen)
        c.Draw(Banner(s.banner), at.x - 17, at.y - 33 + POSES[f.cell].neck.y);
    for (const Line& l : LinesOf(s.weapon.stance, frame)) {
        auto lay = [&](const Canvas& sheet) {
            c.Draw(sheet.Cut(l.u, l.v, l.w, l.h), at.x + l.at.x, at.y + l.at.y);
        };
        switch (l.part) {
            case MountPart:
                // gait counts along rows of five cells: 7 is cut at (96, 32).
                if (riding)
                    c.Draw(HorseSheet(s.mount).Cut(gait % 5 * 48, gait / 5 * 32, 48, 32), 40, 50);
                break;
            case LegPart: lay(LegSheet(s.legs)); break;
            case ArmourPart: lay(ArmourSheet(s.armour)); break;
            case InHand: lay(WeaponSheet(s.weapon)); break;
            case Item:
            case Thrown: break;  // what the bearer carries
            case Worn:           // of a sword's cells every other belongs to the back
                // From v 64 down, a sword with onBack shows only the cells at u 64 and 192, one
                // without it those at 0 and 128.
                if (s.weapon.stance != Sword || l.v < 64 || l.u / 64 % 2 == s.weapon.onBack)
                    lay(WeaponSheet(s.weapon));
                break;
            case Head: {
                Canvas heads = HeadSheet(s.face);
                // The hair has to be blanked before the head is laid, as the hat drawn afterwards
                // need not cover it all.
                if (s.hat.covers && *s.hat.map)
                    for (int row = 0; row < 4; row++) heads.Rect(0, row * 32, 64, 12, '.');
                lay(heads);
                if (*s.hat.map)
                    c.Draw(HeadgearSheet(s.hat).Cut(0, l.v, 32, 32), at.x + l.at.x, at.y + l.at.y);
            }
        }
    }
    return c;
}

}  // namespace art
