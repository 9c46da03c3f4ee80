// People: a face, hair or hat, an outfit and the ramps that colour them.
#pragma once
#include "../kit/maps.h"

namespace art {

struct Look {
    // names in people.txt; "" for none
    const char *face = "kind", *hair = "", *hat = "", *body = "jacket", *legs = "trousers";
    const char* more = "";  // worn with hat or hair: band, glasses, beard ..., each after a space
    const char* gear = "";  // carried things, behind (under.) and before (over.)
    const char* skin = "XYZ5";     // dark, mid, light (+ paler)
    const char* locks = "*bc";     // hair: dark, mid, light
    const char* cloth = "STUw";    // four tones
    const char* second = "IJK";    // three tones
    const char* accent = "yz";     // two tones
    const char* trousers = "bcd";  // three tones
};

std::string Colours(const Look&);  // swaps from the letters of people.txt

enum Facing { UpRight, DownRight, DownLeft, UpLeft };

Canvas HeadOf(const Look&, Facing);            // 32 x 32
Canvas Outfit(const Look&, Facing, int step);  // step 0 left foot, 1 standing, 2 right foot
Canvas Person(const Look&, Facing, int step);  // both, the head 1 px lower in the steps

Canvas HeadSheet(const Look&);    // 64 x 128: normal and startled, a row for each facing
Canvas OutfitSheet(const Look&);  // 96 x 64: the steps from behind and from the front

// By the numbers and names of content/pictures.tsv: of a head only the head counts, of an outfit the rest.
const std::vector<Look>& Heads();
const std::vector<Look>& Outfits();

extern const Look FARMER, MERCHANT, SAMURAI, MONK, CARPENTER, GIRL, WANDERER, BOY, VADRIN;

}  // namespace art
