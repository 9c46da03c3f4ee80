// Landscapes seen from the side. Stage pictures go by their frame number in the set: the title screen
// asks for fixed ones, the fields of battle name theirs in a table.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas Cloud(int w, int seed);
void GreatMountain(Canvas& c, int cx, int peak, double size = 1);  // 86 x size high
Canvas Hills(int w, int h, int seed, Ramp leaves);                 // a wooded ridge whose ends meet
int Bend(int x, double a, double b, double c);  // a gentle line that meets itself after 240 pixels
void Around(Canvas& c, const Canvas& p, int x, int y);  // goes on at the other edge of `c`
void Strew(Canvas& c, const Canvas& what, char on, int count, int seed);  // where all is `on`
// Level strokes on the ground, in rows that repeat; the nearer, the longer.
void Weathered(Canvas& c, int from, int to, char on, char tone, int step, int seed);
Canvas KeepOf(int storeys);  // 120 x 100, standing on its lower edge

// A castle is known by its roofs, on the map as on the field: the ten houses in the order of their roads.
inline constexpr int HOUSES = 10;
inline constexpr Ramp ROOFS[HOUSES] = {"nopq", "STUw", "*bcd", "xyz0", "VVWW",
                                       "hiXY", "ABCD", "_|PQ", "{][~", "1234"};
Canvas SidePine(bool bent);  // 48 x 72

namespace stage {
enum Frame {
    FarHills = 0,
    OpenSky = 1,
    NearHills = 4,
    Avenue = 5,
    OpenHills = 6,
    Path = 10,
    Plain,
    Yard,
    Drill,
    VaultFloor,
    Pine = 20,
    BambooGrove,
    Bush,
    Stone,
    Stakes,
    Banners,
    Keep,
    Wall,
    Farmhouses,
    Cliff,
    Clouds,
    Town,
    Horizon = 32,
    Woods = 33,
    Edge = 34,
    BentPine = 35,
    SmallKeep = 36,
    FrontGrass = 50,
    FrontEdge = 51,
    Street = 59,
    Sea = 60,
    SnowPeaks,
    MistyRanges,
    DeepWood,
    BambooWood,
    GoldenClouds,
    AboveClouds,
    RipeFields,
    WindyHills,
    RustHills,
    SteamValley,
    MapleHills,
    LoneMountain,
    LetterVault,
    ParkHills,
    Beach = 75,
    Snowfield,
    RedEarth,
    Stubble,
    FallenLeaves,
    CampCurtain = 80,
    Pavilion,
    Wheat = 85,
    TallGrass,
    GinkgoEdge,
    SnowyEdge,
    HotSpring,
    SeaGate,
    HouseKeeps,  // one for each of the ten houses, up to 100
    Wayside = 105
};
}
Canvas VillageStreet();  // the title's; all three meet themselves at their ends
Canvas StreetTrees();
Canvas StreetFront();
Sprite StagePicture(int frame);
Sprite BattlefieldPicture(int frame);  // those that only battles show
Sprite Backdrop(int frame);            // the provinces behind them

}  // namespace art
