// Who wears what. A new outfit is a few names and ramps, a new weapon one line and one map.
#include "war.h"

namespace art {
namespace {
// YOUNG goes to footmen, gunners and monks, VETERAN to archers and samurai, and through these to
// riders; a change here reaches all of them.
const Look YOUNG{.face = "war", .hair = "short", .hat = "", .body = "", .legs = ""};
const Look VETERAN{.face = "war", .hair = "topknot", .hat = "", .body = "", .legs = ""};

// clang-format off
//                   map      stance  back  second hand, degrees, choke
const Weapon SWORD  {"sword",  Sword, false, -3};
// Of these six only the blade has the back flag set; the fields after it keep their defaults.
const Weapon BLADE  {"blade",  Sword, true};
const Weapon SPEAR  {"spear",  Spear, false, -9, 90, -15, 6};
// Spear and glaive share one grip. Weapons() writes it out again for the skewer, and the grip of
// GUN for the rocket, so a change of grip has to be made in each place.
const Weapon GLAIVE {"glaive", Spear, false, -9, 90, -15, 6};
const Weapon BOW    {"bow",    Bow, false, -11, 0};
const Weapon GUN    {"gun",    Gun, false, -7, 90, -15, 5};
// clang-format on

// A battle is read from above: hats and headbands show the side.
Headgear FlatHat(Ramp lord) {
    // Any ramp but lord::RED gets the blue dress. The parameter hides the namespace of the same
    // name, but variables are passed over when a name before :: is looked up, so lord::RED still
    // resolves.
    if (lord == lord::RED) return {.map = "jingasa", .plate = "xyz0", .trim = "234", .crest = "44"};
    return {.map = "jingasa", .plate = "STUw", .trim = "efg", .crest = "gg"};
}
Headgear Headband(Ramp lord) {
    return {.map = "band", .plate = lord == lord::RED ? "xyz0" : "TUwg", .covers = false};
}
Headgear Helmet(Ramp lord) {
    if (lord == lord::RED) return {.map = "kabuto", .plate = "xyz0", .trim = "234", .crest = "4g"};
    return {.map = "kabuto", .plate = "STUw", .trim = "efg"};
}
}  // namespace

// The side shows in hat, plate, trim and sleeves; legs and spear are the same for both. lord + 1
// takes the ramp one step further on. Members have to be named in the order in which their type
// declares them, and those left out keep their defaults.
Soldier Footman(Ramp lord) {
    return {.face = YOUNG,
            .hat = FlatHat(lord),
            .armour = {.chest = "cuirass",
                       .skirt = "plates",
                       .shoulder = "",
                       .plate = lord,
                       .trim = lord + 1,
                       .crest = "3",
                       .sleeve = lord + 1},
            .legs = {.cut = "slim", .cloth = "bcd", .guard = "efg"},
            .weapon = SPEAR};
}

// Rider() starts from this outfit and WarClothes() takes its armour for both sides, so a change
// here reaches those too. Sleeves, guards and leg cloth are left at their defaults.
Soldier SamuraiAtWar(Ramp lord) {
    return {.face = VETERAN,
            .hat = Helmet(lord),
            .armour = {.chest = "laced",
                       .skirt = "long",
                       .shoulder = "plate",
                       .plate = lord,
                       .trim = lord == lord::RED ? "123" : "yz0"},
            .legs = {.cut = "slim"},
            .weapon = SWORD};
}

// The side shows in headband, coat and sleeves; trim, guards and legs stay the same for both.
Soldier Archer(Ramp lord) {
    return {.face = VETERAN,
            .hat = Headband(lord),
            .armour = {.chest = "coat",
                       .skirt = "sash",
                       .shoulder = "wide",
                       .plate = lord,
                       .trim = "efg",
                       .sleeve = lord,
                       .guard = "XYZ"},
            .legs = {.cut = "hakama", .cloth = "bcd"},
            .weapon = BOW};
}

// Shares hat, cuirass and plates with the footman; trim, sleeves, legs and weapon tell the two
// apart.
Soldier Gunner(Ramp lord) {
    return {.face = YOUNG,
            .hat = FlatHat(lord),
            .armour = {.chest = "cuirass",
                       .skirt = "plates",
                       .shoulder = "",
                       .plate = lord,
                       .trim = "bcd",
                       .crest = "3",
                       .sleeve = lord},
            .legs = {.cut = "slim", .cloth = "ijk", .guard = "cde"},
            .weapon = GUN};
}

// The side shows in the trim alone: cowl, plate and sleeves have the same tones under both lords.
Soldier WarriorMonk(Ramp lord) {
    return {.face = YOUNG,
            .hat = {.map = "cowl", .plate = "defg"},
            .armour = {.chest = "coat",
                       .skirt = "plates",
                       .shoulder = "wide",
                       .plate = "1234",
                       .trim = lord,
                       .sleeve = "123",
                       .guard = "XYZ"},
            .legs = {.cut = "hakama", .cloth = "def"},
            .weapon = GLAIVE};
}

Soldier Rider(Ramp lord) {
    // A copy of the samurai with a spear in place of the sword. The harness takes the side's ramp,
    // as HorseSheet puts a harness on the tones 5 to 7 of the horse.
    Soldier s = SamuraiAtWar(lord);
    s.weapon = SPEAR, s.mounted = true, s.mount.harness = lord;
    s.banner = lord == lord::RED ? "xzg" : "STg";
    return s;
}

// The vadrin: scarf, mask and bells; the sword on the back.
Soldier Messenger(Ramp lord) {
    // The only soldier here with a cape, which entry 5 of WarClothes() takes over with the armour.
    return {.face = VADRIN,
            .hat = {.map = "", .covers = false},
            .armour = {.chest = "scarf",
                       .skirt = "sash",
                       .shoulder = "",
                       .plate = lord,
                       .trim = "Uwg",
                       .crest = "3",
                       .sleeve = lord,
                       .guard = "efg",
                       .cape = "scarf"},
            .legs = {.cut = "slim", .cloth = "abc", .guard = "efg"},
            .weapon = BLADE};
}

// clang-format off
const std::vector<Armour>& WarClothes() {
    // Built once, on the first call, and handed out by reference. Places count: 0 to 5 are
    // soldiers, 6 to 11 villagers, 12 to 15 the other side and horsemen, 16 to 25 the houses, 26
    // to 29 the leaders. An entry put in between moves all that follow.
    static const std::vector<Armour> all = [] {
        // Entries made by a soldier's function keep in step with it, but only the armour is taken:
        // hat, legs and weapon stay behind.
        std::vector<Armour> clothes{
        Footman(lord::BLUE).armour, SamuraiAtWar(lord::RED).armour, Archer(lord::BLUE).armour,
        Gunner(lord::BLUE).armour, WarriorMonk(lord::BLUE).armour, Messenger(lord::BLUE).armour,
        // Villagers wear what they like, but with sleeves in the color of their side.
        /* quilted */ {.chest = "layers", .skirt = "sash", .shoulder = "wide", .plate = "STUw", .trim = "efg", .crest = "g", .sleeve = "BCD", .guard = "123"},
        /* mat */     {.chest = "mat", .skirt = "plates", .shoulder = "", .plate = "nopq", .trim = "STU", .crest = "r", .sleeve = "TUv", .guard = "STU"},
        /* turtle */  {.chest = "shell", .skirt = "long", .shoulder = "", .plate = "GBCD", .trim = "STU", .crest = "E", .sleeve = "TUv", .guard = "STU"},
        /* golden */  {.chest = "laced", .skirt = "long", .shoulder = "", .plate = "1234", .trim = "234", .crest = "T", .sleeve = "TUv", .guard = "STU"},
        /* letters */ {.chest = "letters", .skirt = "long", .shoulder = "", .plate = "cefg", .trim = "STU", .crest = "T", .sleeve = "TUv", .guard = "STU"},
        /* dawn */    {.chest = "coat", .skirt = "long", .shoulder = "wide", .plate = "STU9", .trim = "089", .crest = "4", .sleeve = "TU9", .guard = "XYZ"},
        // the other side of a battle, and horsemen of the own one
        Footman(lord::RED).armour, Archer(lord::RED).armour, Gunner(lord::RED).armour, SamuraiAtWar(lord::BLUE).armour,
        // the ten houses: red first, and then what each is known for
        /* 16 wheat */ {.chest = "laced", .skirt = "long", .shoulder = "plate", .plate = "xyz0", .trim = "pqr", .crest = "r", .sleeve = "opq", .guard = "nop"},
        /* wave */     {.chest = "coat", .skirt = "long", .shoulder = "wide", .plate = "xyz0", .trim = "efg", .crest = "g", .sleeve = "yz0", .guard = "XYZ"},
        /* lantern */  {.chest = "cuirass", .skirt = "plates", .shoulder = "plate", .plate = "xyz0", .trim = "*bc", .crest = "4", .sleeve = "*bc", .guard = "123"},
        /* tub */      {.chest = "coat", .skirt = "sash", .shoulder = "wide", .plate = "xyz0", .trim = "efg", .crest = "g", .sleeve = "efg", .guard = "XYZ"},
        /* violet */   {.chest = "coat", .skirt = "long", .shoulder = "wide", .plate = "xyz9", .trim = "789", .crest = "g", .sleeve = "789", .guard = "YZ5"},
        /* kettle */   {.chest = "cuirass", .skirt = "plates", .shoulder = "plate", .plate = "xyz0", .trim = "bcd", .crest = "e", .sleeve = "xyz", .guard = "bcd"},
        /* leaf */     {.chest = "coat", .skirt = "long", .shoulder = "wide", .plate = "xyz0", .trim = "234", .crest = "4", .sleeve = "234", .guard = "YZ5"},
        /* foal */     {.chest = "laced", .skirt = "plates", .shoulder = "plate", .plate = "xyz0", .trim = "ijk", .crest = "g", .sleeve = "ijk", .guard = "hij"},
        /* snow */     {.chest = "layers", .skirt = "long", .shoulder = "wide", .plate = "xyz0", .trim = "efg", .crest = "g", .sleeve = "efg", .guard = "efg"},
        /* roofs */    {.chest = "laced", .skirt = "long", .shoulder = "plate", .plate = "xyz0", .trim = "234", .crest = "4", .sleeve = "*bc", .guard = "234"},
        // those who lead without a house of their own
        /* general */  {.chest = "laced", .skirt = "long", .shoulder = "plate", .plate = "STUw", .trim = "234", .crest = "4", .sleeve = "STU", .guard = "234"},
        /* ink */      {.chest = "letters", .skirt = "long", .shoulder = "plate", .plate = "xyz0", .trim = "*bc", .crest = "g", .sleeve = "*bc", .guard = "def"},
        /* crown */    {.chest = "coat", .skirt = "long", .shoulder = "wide", .plate = "xyz9", .trim = "234", .crest = "4", .sleeve = "yz0", .guard = "XYZ"},
        /* chief */    {.chest = "coat", .skirt = "sash", .shoulder = "wide", .plate = "xyz0", .trim = "efg", .crest = "g", .sleeve = "xyz", .guard = "YZ5"}};
        // Has to equal the number of entries before the first house: 6 + 6 + 4 = 16. A lower
        // number would mark plain clothes as a leader's, a higher one would pass over the first
        // house.
        constexpr size_t soldiers = 16;  // what comes after these belongs to somebody with a name
        for (size_t i = soldiers; i < clothes.size(); i++) clothes[i].leads = true;
        return clothes;
    }();
    return all;
}

const std::vector<Weapon>& Weapons() {
    // The first six stand in the order of the first six clothes: spear for the footman, sword for
    // the samurai, then bow, gun, glaive, and the blade for the messenger. Moving one breaks that
    // match.
    static const std::vector<Weapon> all{
        SPEAR, SWORD, BOW, GUN, GLAIVE, BLADE,
        {"bamboo", Sword, false, -3}, {"paddle", Sword, true, -3},
        {"skewer", Spear, false, -9, 90, -15, 6}, {"rocket", Gun, false, -7, 90, -15, 5}};
    return all;
}

const std::vector<Headgear>& Hats() {
    // Both sides are here, but not next to each other: flat hats at 0 and 7, helmets at 1 (red)
    // and 6 (blue), headbands at 2 and 8. The cowl at 4 repeats the monk's tones by hand, so the
    // two have to be changed together.
    static const std::vector<Headgear> all{
        FlatHat(lord::BLUE), Helmet(lord::RED), Headband(lord::BLUE),
        {.map = "jingasa", .plate = "opqr", .trim = "STU", .crest = "qq"}, {.map = "cowl", .plate = "defg"},
        {.map = "pot", .plate = "bcde", .trim = "STU", .covers = false}, Helmet(lord::BLUE),
        FlatHat(lord::RED), Headband(lord::RED), {.map = "kabuto", .plate = "1234", .trim = "STU", .crest = "zz"},
        {.map = "fox", .plate = "defg", .trim = "STU", .crest = "zz"}};
    return all;
}
// clang-format on

}  // namespace art
