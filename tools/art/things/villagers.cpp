// Who lives in the village, visits it or rules beyond it.
#include "people.h"

namespace art {

// clang-format off
const std::vector<Look>& Heads() {
    // Tones that rows below share by name, so one edit recolours a whole group. white goes to
    // granny, keeper, king, knitter and climber, brown to bearded, stout, bather and ladle, and
    // gray to general, captain, copyist and eldest. pale holds the same letters as gray but is
    // used by bokusai alone, so changing gray leaves that head as it is. Other tones are spelled
    // out in their rows: "ijk" stands separately in heir, archer, echo and gallop, and a change to
    // it has to be made in all four.
    constexpr Ramp white = "def", gray = "bcd", brown = "hij", black = "*bc", pale = "bcd";
    // A head is known by its position alone, as the words and numbers beside the rows are
    // comments. The nine shared looks fill 0 to 8, granny follows at 9, cook is 17 and fickle
    // closes the list at 65. A row put in or taken out anywhere but at the end moves every later
    // head to another number. Designated initialisers have to follow the order in which Look
    // declares its fields, and a field left out takes Look's default. An explicit "" is therefore
    // not the same as leaving the field out, unless that default is empty too.
    static const std::vector<Look> all{
        VADRIN, FARMER, MERCHANT, SAMURAI, MONK, CARPENTER, GIRL, WANDERER, BOY,
        /* 9 granny */ {.face = "elder", .hair = "lady", .hat = "", .locks = white, .accent = "yz"},
        /* heir */     {.face = "kind", .hair = "short", .hat = "", .more = "band", .locks = "ijk", .accent = "BD"},
        /* spy */      {.face = "man", .hair = "short", .hat = "towel", .more = "false", .second = "TUv", .accent = "fg"},
        /* general */  {.face = "war", .hair = "topknot", .hat = "helmet", .more = "mustache", .locks = gray, .accent = "23"},
        /* keeper */   {.face = "elder", .hair = "short", .hat = "cap", .more = "cheeks", .locks = white, .second = "BCD", .accent = "23"},
        /* towel */    {.face = "kind", .hair = "short", .hat = "wrap", .more = "cheeks", .second = "efg", .accent = "TU"},
        /* child */    {.face = "merry", .hair = "cub", .hat = "", .more = "cheeks", .locks = "jkl", .second = "efg"},
        /* scribe */   {.face = "woman", .hair = "bob", .hat = "", .more = "brush ink", .accent = "TU"},
        /* 17 cook */  {.face = "kind", .hair = "short", .hat = "", .more = "band cheeks", .accent = "Ug"},
        /* bearded */  {.face = "man", .hair = "short", .hat = "", .more = "beard", .locks = brown},
        /* doctor */   {.face = "elder", .hair = "topknot", .hat = "", .more = "glasses", .locks = "cde", .accent = "23"},
        /* faint */    {.face = "kind", .hair = "short", .hat = "", .skin = "YZ5g", .locks = "cde"},
        /* singed */   {.face = "woman", .hair = "tail", .hat = "", .more = "soot flower", .locks = black, .accent = "23"},
        /* boatman */  {.face = "kind", .hair = "short", .hat = "flat", .skin = "XXY0", .second = "opq"},
        /* lamp */     {.face = "woman", .hair = "long", .hat = "", .more = "band", .locks = "sTU", .accent = "12"},
        /* bath */     {.face = "woman", .hair = "lady", .hat = "", .more = "band cheeks", .locks = black, .accent = "yz"},
        /* 25 archer */{.face = "man", .hair = "tail", .hat = "", .more = "band", .locks = "ijk", .accent = "BD"},
        /* smith */    {.face = "woman", .hair = "long", .hat = "", .more = "band soot", .locks = "xyz", .accent = "ij"},
        /* rider */    {.face = "merry", .hair = "tail", .hat = "", .locks = "jkl", .accent = "OP"},
        /* snow */     {.face = "woman", .hair = "long", .hat = "", .more = "muffs", .skin = "YZ5g", .locks = "uvw", .accent = "fg"},
        /* novice */   {.face = "kind", .hair = "", .hat = "", .more = "cheeks ears"},
        /* princess */ {.face = "woman", .hair = "long", .hat = "", .more = "crown", .locks = black, .accent = "23"},
        /* king */     {.face = "old", .hair = "short", .hat = "court", .more = "beard", .locks = white},
        /* lord */     {.face = "man", .hair = "short", .hat = "court", .more = "mustache", .locks = black},
        /* 33 lady */  {.face = "woman", .hair = "lady", .hat = "", .more = "pins", .locks = black, .accent = "23"},
        /* bokusai */  {.face = "man", .hair = "long", .hat = "", .more = "brows", .skin = "XYZg", .locks = pale},
        /* stout */    {.face = "kind", .hair = "topknot", .hat = "", .more = "cheeks chin", .locks = brown, .accent = "BD"},
        /* soldier */  {.face = "war", .hair = "short", .hat = ""},
        /* captain */  {.face = "man", .hair = "short", .hat = "cap", .more = "beard", .locks = gray, .second = "NOP", .accent = "fg"},
        /* poet */     {.face = "kind", .hair = "tail", .hat = "", .more = "leaf", .locks = "cde", .accent = "yz"},
        /* dandy */    {.face = "merry", .hair = "topknot", .hat = "", .more = "pins cheeks", .locks = black, .accent = "23"},
        /* 40 bather */{.face = "merry", .hair = "short", .hat = "", .more = "cheeks chin fold", .locks = brown, .accent = "yz"},
        /* admiral */  {.face = "woman", .hair = "tail", .hat = "", .more = "band", .skin = "XXY0", .locks = black, .accent = "fg"},
        /* candles */  {.face = "man", .hair = "short", .hat = "", .more = "band candles", .skin = "YZ5g", .locks = black, .accent = "yz"},
        /* furnace */  {.face = "man", .hair = "short", .hat = "cap", .more = "beard", .skin = "XXY0", .locks = "xyz", .second = "cde", .accent = "yz"},
        /* knitter */  {.face = "elder", .hair = "lady", .hat = "", .more = "glasses muffs", .locks = white, .accent = "]~"},
        /* 45 tiers */ {.face = "man", .hair = "short", .hat = "tiers", .more = "mustache", .skin = "YZ5g", .locks = black, .second = "123", .accent = "34"},
        /* violet */   {.face = "woman", .hair = "long", .hat = "", .more = "flower", .skin = "YZ5g", .locks = black, .accent = "W8"},
        /* copyist */  {.face = "kind", .hair = "bob", .hat = "", .more = "glasses", .locks = gray},
        /* fencer */   {.face = "man", .hair = "tail", .hat = "", .locks = black, .accent = "yz"},
        /* echo */     {.face = "merry", .hair = "wild", .hat = "", .skin = "XXY0", .locks = "ijk"},
        /* 50 meek */  {.face = "kind", .hair = "short", .hat = "", .more = "worry", .skin = "YZ5g", .locks = black},
        /* sleeper */  {.face = "elder", .hair = "short", .hat = "cap", .more = "chin", .second = "STU", .accent = "fg"},
        /* hermit */   {.face = "old", .hair = "topknot", .hat = "", .more = "beard", .skin = "YZ5g", .locks = "efg"},
        /* ladle */    {.face = "woman", .hair = "lady", .hat = "", .more = "band cheeks", .locks = brown, .accent = "wg"},
        /* eldest */   {.face = "man", .hair = "topknot", .hat = "", .locks = gray, .accent = "23"},
        /* 55 sorry */ {.face = "kind", .hair = "short", .hat = "", .more = "worry", .locks = black},
        /* gruff */    {.face = "man", .hair = "short", .hat = "", .more = "band chin", .locks = black, .accent = "eg"},
        /* youngest */ {.face = "merry", .hair = "wild", .hat = "", .more = "cheeks", .locks = "jkl"},
        /* doorman */  {.face = "elder", .hair = "short", .hat = "", .more = "band", .locks = black, .accent = "23"},
        /* charm */    {.face = "kind", .hair = "", .hat = "sheet", .second = "efg", .accent = "yz"},
        /* 60 porter */{.face = "man", .hair = "short", .hat = "cap", .locks = black, .second = "STU", .accent = "23"},
        /* climber */  {.face = "elder", .hair = "short", .hat = "", .more = "band beard", .skin = "XXY0", .locks = white, .accent = "eg"},
        /* rainy */    {.face = "woman", .hair = "long", .hat = "straw", .locks = "sTh", .accent = "OP"},
        /* parcels */  {.face = "kind", .hair = "short", .hat = "", .more = "mustache", .locks = black},
        /* gallop */   {.face = "merry", .hair = "tail", .hat = "", .more = "band", .locks = "ijk", .accent = "OP"},
        /* 65 fickle */{.face = "man", .hair = "", .hat = "", .more = "band ears", .accent = "yz"},
    };
    // The list is built during the first call and kept until the program ends, so each call hands
    // out the same 66 looks. Hold the result by reference too: a plain auto would copy the whole
    // vector. The language guards the first construction when several threads arrive at once, and
    // const keeps callers from altering heads that others are using. Valid positions are 0 to 65,
    // and operator[] does not check them. In the rows spelled out above skin has four letters,
    // locks and second three, and accent two, which is the pattern for a new row.
    return all;
}

// Opens with the same nine looks as Heads(), so 0 to 8 agree in both lists, but after them the
// lists go separate ways: heir is 10 among the heads and 9 here, smith 26 and 13, keeper 13 and
// 26. The numbers written beside the rows run ten ahead of the position in the vector: heir is
// marked 19 and lies at 9, apron 22 and 12, sea 40 and 30. Whoever indexes the vector by such a
// mark has to take off those ten. New rows belong at the end, so that the marks and positions of
// the others hold.
const std::vector<Look>& Outfits() {
    static const std::vector<Look> all{
        VADRIN, FARMER, MERCHANT, SAMURAI, MONK, CARPENTER, GIRL, WANDERER, BOY,
        /* 19 heir */  {.body = "jacket", .legs = "trousers", .gear = "bell", .cloth = "HBCD", .second = "opq", .accent = "yz", .trousers = "hij"},
        /* spy */      {.body = "jacket", .legs = "trousers", .gear = "box", .cloth = "hijk", .second = "STU", .accent = "yz", .trousers = "a*b"},
        /* general */  {.body = "kamishimo", .legs = "hakama", .gear = "swords", .cloth = "STUw", .second = "234", .accent = "fg", .trousers = "STU"},
        /* 22 apron */ {.body = "apron", .legs = "robe", .cloth = "NOPQ", .second = "efg", .accent = "fg"},
        /* smith */    {.body = "apron", .legs = "trousers", .cloth = "xyz0", .second = "ijk", .accent = "hi", .trousers = "bcd"},
        /* snow */     {.body = "kimono", .legs = "robe", .cloth = "{][~", .second = "NOP", .accent = "OP"},
        /* 25 princess */ {.body = "kimono", .legs = "robe", .gear = "broom", .cloth = "W789", .second = "23g", .accent = "23"},
        /* bath */     {.body = "jacket", .legs = "trousers", .cloth = "yz00", .second = "efg", .accent = "fg", .trousers = "def"},
        /* doctor */   {.body = "jacket", .legs = "hakama", .gear = "box", .cloth = "bcde", .second = "efg", .accent = "BD", .trousers = "bcd"},
        /* court */    {.body = "robe", .legs = "robe", .cloth = "VW68", .second = "123", .accent = "23"},
        /* 29 night */ {.body = "jacket", .legs = "trousers", .gear = "lantern", .cloth = "sSTU", .second = "234", .accent = "23", .trousers = "aSS"},
        /* granny */   {.body = "kimono", .legs = "robe", .cloth = "nopq", .second = "xyz", .accent = "yz"},
        /* runner */   {.body = "jacket", .legs = "trousers", .cloth = "xyz0", .second = "STU", .accent = "ST", .trousers = "hij"},
        /* green */    {.body = "jacket", .legs = "trousers", .cloth = "HBCD", .second = "jkl", .accent = "jk", .trousers = "hij"},
        /* 33 ronin */ {.body = "jacket", .legs = "hakama", .gear = "swords", .cloth = "HBCD", .second = "efg", .accent = "23", .trousers = "bcd"},
        /* rider */    {.body = "jacket", .legs = "hakama", .gear = "swords", .cloth = "NOPQ", .second = "efg", .accent = "fg", .trousers = "ijk"},
        /* pale */     {.body = "jacket", .legs = "trousers", .cloth = "cdef", .second = "STU", .accent = "TU", .trousers = "bcd"},
        /* 36 keeper */{.body = "apron", .legs = "robe", .cloth = "BCDE", .second = "efg", .accent = "fg"},
        /* cloak */    {.body = "robe", .legs = "robe", .cloth = "a*bc", .second = "def"},
        /* wheat */    {.body = "robe", .legs = "robe", .cloth = "1234", .second = "xyz"},
        /* leaf */     {.body = "robe", .legs = "robe", .cloth = "BCDE", .second = "234"},
        /* 40 sea */   {.body = "jacket", .legs = "trousers", .cloth = "sSTU", .second = "efg", .accent = "fg", .trousers = "efg"},
    };
    // The one list of 31 outfits, built in the first call and shared by later ones; positions run
    // from 0 to 30. In the rows spelled out above, legs and trousers go together: those with
    // "trousers" or "hakama" name a trousers ramp, those with "robe" name none. cloth has four
    // letters, second and trousers three, accent two, while cloak, wheat and leaf leave accent to
    // Look's default. gear falls back to its default as well where a row does not name it, as in
    // smith or court.
    return all;
}
// clang-format on

}  // namespace art
