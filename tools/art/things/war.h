// People in war. Sheets are laid over each other: leg wear, armour, head with headgear, weapon.
#pragma once
#include <string>
#include <vector>

#include "../kit/puppet.h"
#include "people.h"

namespace art {

// ---- what they wear: names of maps in war.txt, and the ramps (dark to light) that colour them
struct Armour {
    const char *chest = "", *skirt = "", *shoulder = "";
    const char* plate = "STUv";  // four tones
    const char* trim = "123";    // three tones: lacing, belt, cords
    const char* crest = "4";     // one tone: the mark on the chest
    const char* sleeve = "STU";  // three tones
    const char* guard = "bcd";   // three tones: forearms, iron
    const char* cape = "";       // flies behind the neck
    bool leads = false;          // worn by those who have other clothes for every day
};
struct Legwear {
    const char* cut = "";
    const char *cloth = "STU", *guard = "def", *shoe = "p";
};
struct Headgear {
    const char* map;
    const char *plate = "abcd", *trim = "123", *crest = "34";
    bool covers = true;  // hides the hair above the brow
};

// How a weapon is held; each has an animation of its own, which fixes where its pictures lie.
enum Stance { BareHands, Sword, Spear, Bow, Gun };

struct Weapon {
    // Drawn pointing right, its corner counted from the grip; '-' and '~' are threads without rim.
    // Further maps only where it looks different: "<map>.raised" drawn at 45 degrees, "<map>.rest" for
    // upright and lowered, "<map>.carried" on the body, "<map>.hilt" for what then shows in front.
    const char* map;
    Stance stance;
    bool onBack = false;  // a sword worn on the back, not at the side
    int second = 0;       // where the other hand holds it, from the grip along the shaft
    int upright = 90, lowered = -30;  // degrees of the last two cells; the first are 0 and 45
    int choke = 0;                    // how far the hands slide towards the butt in a blow
};

struct Mount {
    const char *coat = "ijkl", *harness = "xyz", *mane = "h";
};

struct Soldier {
    Look face;
    Headgear hat;
    Armour armour;
    Legwear legs;
    Weapon weapon;
    const char* banner = "";  // three tones: mark, edge, cloth; empty for none
    bool mounted = false;
    Mount mount{};
};

// ---- outfits.cpp; lord: the four tones of the army
namespace lord {
inline constexpr Ramp BLUE = "STUv", RED = "xyz0", GREEN = "HBCD";
}
Soldier Footman(Ramp lord), SamuraiAtWar(Ramp lord), Archer(Ramp lord), Gunner(Ramp lord),
    WarriorMonk(Ramp lord);
Soldier Rider(Ramp lord), Messenger(Ramp lord);

// By the numbers of content/pictures.tsv.
const std::vector<Armour>& WarClothes();
const std::vector<Weapon>& Weapons();
const std::vector<Headgear>& Hats();

// ---- poses.cpp
struct Pose {
    P neck, hip;
    P lead, other;   // the hand on the weapon, and the other one
    bool nearLeads;  // which arm that is: the near one lies before the chest
    struct Leg {
        const char* attitude;
        int x, y;
    } nearLeg, farLeg;
    bool fallen = false;
    bool Stands() const { return *farLeg.attitude && !fallen; }  // riders show the near leg alone
};
extern const Pose POSES[21];  // the cells of the war sheet

struct HorsePose {
    P trunk;
    int rise;  // rise: how many pixels the breast stands higher than the rump
    P head;
    const char* tail;
    struct Leg {
        const char* attitude;
        int x, y;
        bool back;
    } nearHind, nearFore, farHind, farFore;
    P saddle;  // where the rider's feet go
};
extern const HorsePose HORSE_POSES[10];  // the cells of the animal sheet

enum Hold {
    Empty = -2,
    Carried,
    Forward,
    Raised,
    Upright,
    Lowered,
    Ready
};  // ready: raised, but a bow at rest
struct Frame {
    int cell;
    P head;
    int hold;
    P shift, hit;
    bool hurt = false;
};                              // shift: weapon from the pose's hand; hit: the marker
extern const Frame FRAMES[42];  // W0 to W41

// One line of a frame as the game reads it: which sheet, which part of it, and where from the feet.
enum Part {
    Marker = -10,
    Nothing = -1,
    Head = 0,
    InHand = 30,
    Item = 31,
    Worn = 32,
    Thrown = 33,
    ArmourPart = 100,
    LegPart = 101,
    MountPart = 200
};
struct Line {
    int part, u, v, w, h;
    P at;
};
std::vector<Line> LinesOf(Stance s, int frame);  // back to front, always 9

// ---- the sheets
Canvas Clothed(const Armour&, const Legwear&,
               const Pose&);            // 32 x 32, feet at (16,30); either may be left out
Canvas ArmourSheet(const Armour&);      // 224 x 96
Canvas LegSheet(const Legwear&);        // 224 x 96
Canvas HeadgearSheet(const Headgear&);  // 32 x 128
Canvas WeaponSheet(const Weapon&);      // 256 x 128
Canvas HorseSheet(const Mount&);        // 240 x 64
Canvas Banner(const char* ramp);        // 34 x 32, the feet below its middle

Canvas War(const Soldier&, int frame,
           int gait = 0);  // 128 x 96, feet at (64,80); gait: cell of the horse

const Maps& WarMaps();
Canvas Fist();  // drawn on the end of every arm and on every grip

}  // namespace art
