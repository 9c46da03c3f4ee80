/*
 * Builds the small 32 x 32 figures by laying letter drawings over each other in the colours of a
 * Look. HeadOf and Outfit each make one layer, Person sets the head on the outfit, and the sheets
 * put the same canvases in rows. Drawings come from one set, loaded once, and exist from the front
 * and from behind; the facings to the left are mirrored as the last act. A step must be 0, 1 or 2.
 */
#include "people.h"

#include <sstream>

namespace art {
namespace {
// Loaded at the first call and kept, so dataDir has to be right before anything is drawn.
const Maps& Drawings() {
    static Maps m(dataDir + "people.txt");
    return m;
}

void Layer(Canvas& c, const std::string& name, const Look& l, bool back, int dy = 0) {
    Drawings().Draw(c, name + (back ? ".back" : ".front"), Colours(l), 0, dy);
}
}  // namespace

// Heads, outfits and the big figures of portraits.cpp all go through this string, so a letter
// changed here changes in revellers.txt too.
std::string Colours(const Look& l) {
    return "#aeawgmXb0oippl5" + Tones("DSs", l.skin) + Tones("KhH", l.locks) +
           Tones("1234", l.cloth) + Tones("567", l.second) + Tones("89", l.accent) +
           Tones("tuv", l.trousers);
}

Canvas HeadOf(const Look& l, Facing f) {
    Canvas c(32, 32);
    bool back = f == UpRight || f == UpLeft;
    Drawings().Draw(c, back ? "face.back" : std::string("face.") + l.face, Colours(l));
    if (*l.hair) {
        Layer(c, std::string("hair.") + l.hair, l, back);
        if (*l.hat) c.Rect(0, 0, 32, 12, '.');  // a hat hides all hair above the brow
    }
    if (*l.hat) Layer(c, std::string("hat.") + l.hat, l, back);
    std::istringstream more(l.more);
    // Drawn after the hat and so over it; a part without a drawing for this side is left out.
    for (std::string part; more >> part;)
        if (part = "more." + part + (back ? ".back" : ".front"); Drawings().Has(part))
            Drawings().Draw(c, part, Colours(l));
    return f == DownLeft || f == UpLeft ? c.Mirrored() : c;
}

Canvas Outfit(const Look& l, Facing f, int step) {
    Canvas c(32, 32);
    bool back = f == UpRight || f == UpLeft;
    auto gear = [&](const char* place) {
        std::string name = std::string(place) + l.gear + (back ? ".back" : ".front");
        if (Drawings().Has(name)) Drawings().Draw(c, name, Colours(l), 0, step != 1);
    };
    gear("under.");
    // Standing is drawing 0 and the feet are 1 and 2, hence step 0 takes "1". The legs stay in
    // place while trunk and gear sink 1 px in a step.
    Drawings().Draw(c, std::string("legs.") + l.legs + "." + "102"[step], Colours(l));
    Canvas trunk(32, 32);
    Layer(trunk, std::string("body.") + l.body, l, back, step != 1);
    // In step 0 the left arm goes up 1 px and the right one down; below row 23 both also move
    // outwards, so (5, 24) takes the trunk's (6, 25). Step 2 swaps up and down and moves them
    // inwards.
    for (int x = 0; x < 32; x++) {  // the arms swing against the legs, the sleeves farthest
        const bool arm = step != 1 && (x < 12 || x > 19);
        const int swing = !arm ? 0 : (x < 16) == (step == 0) ? -1 : 1;
        for (int y = 0; y < 32; y++)
            if (char k = trunk.Get(x - (y > 23 ? swing : 0), y - swing); k != '.') c.Set(x, y, k);
    }
    // ink only around the figure: lines inside it take the darkest tone of the cloth
    Canvas was = c;
    // An 'a' with no '.' on its four sides is an inner line. The gear in front is drawn
    // afterwards, so its own ink stays.
    for (int y = 21; y < 29; y++)
        for (int x = 1; x < 31; x++)
            if (was.Get(x, y) == 'a' && was.Get(x - 1, y) != '.' && was.Get(x + 1, y) != '.' &&
                was.Get(x, y - 1) != '.' && was.Get(x, y + 1) != '.')
                c.Set(x, y,
                      y >= 26 && std::string_view(l.legs) == "hakama" ? l.trousers[0] : l.cloth[0]);
    gear("over.");
    return f == DownLeft || f == UpLeft ? c.Mirrored() : c;
}

Canvas Person(const Look& l, Facing f, int step) {
    Canvas c = Outfit(l, f, step);
    c.Draw(HeadOf(l, f), 0, step != 1);
    return c;
}

Canvas HeadSheet(const Look& l) {
    Canvas s(64, 128);
    Look startled = l;
    startled.face = "hurt";
    // The row is the number of the Facing, so the order of that enum fixes the sheet. From behind
    // both columns are alike, as HeadOf then ignores the face.
    for (int f = 0; f < 4; f++)
        s.Draw(HeadOf(l, Facing(f)), 0, 32 * f), s.Draw(HeadOf(startled, Facing(f)), 32, 32 * f);
    return s;
}

Canvas OutfitSheet(const Look& l) {
    Canvas s(96, 64);
    for (int i = 0; i < 6; i++)
        s.Draw(Outfit(l, i < 3 ? UpRight : DownRight, i % 3), i % 3 * 32, i / 3 * 32);
    return s;
}

// clang-format off
const Look FARMER{.face = "kind", .hair = "short", .hat = "straw",
    .body = "jacket", .legs = "trousers", .cloth = "STUw", .second = "opq", .accent = "fg"};
const Look MERCHANT{.face = "woman", .hair = "lady", .hat = "",
    .body = "kimono", .legs = "robe", .more = "coins", .cloth = "6789", .second = "efg", .accent = "23"};
const Look SAMURAI{.face = "man", .hair = "topknot", .hat = "",
    .body = "kamishimo", .legs = "hakama", .gear = "swords", .cloth = "xyz0", .second = "23g", .accent = "ST"};
const Look MONK{.face = "old", .hair = "", .hat = "",
    .body = "robe", .legs = "robe", .more = "ears", .gear = "staff", .locks = "efg", .cloth = "1234", .second = "jk3"};
const Look CARPENTER{.face = "kind", .hair = "topknot", .hat = "",
    .body = "jacket", .legs = "trousers", .more = "band", .cloth = "hijk", .second = "efg", .accent = "fg"};
const Look GIRL{.face = "woman", .hair = "lady", .hat = "",
    .body = "kimono", .legs = "robe", .locks = "hij", .cloth = "NOPQ", .second = "efg", .accent = "yz"};
const Look WANDERER{.face = "man", .hair = "short", .hat = "straw",
    .body = "kamishimo", .legs = "hakama", .gear = "swords", .cloth = "bcde", .second = "nop", .accent = "xy", .trousers = "STU"};
const Look BOY{.face = "kind", .hair = "topknot", .hat = "",
    .body = "jacket", .legs = "trousers", .locks = "hij", .cloth = "1234", .second = "efg", .accent = "TU"};
// The gear's name also makes BigFigure draw the scarf, in the two accent tones.
const Look VADRIN{.face = "merry", .hair = "fox", .hat = "",
    .body = "vadrin", .legs = "trousers", .gear = "vadrin", .locks = "hij", .cloth = "STUw", .second = "efg", .accent = "yz", .trousers = "abc"};
// clang-format on

}  // namespace art
