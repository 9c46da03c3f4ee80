// Portraits. One animation serves all: image 0 stands for the picture of whoever talks.
#include "../kit/sets.h"
#include "../things/portraits.h"

namespace art {
namespace {
// One sheet is built for each person and stored as an image, then three animations are defined
// that refer to image 0 only. Any other person's sheet can take its place because all have the
// same layout: the moods side by side at the top and the small bust below them.
const SetPart PORTRAITS{
    "resident", [](SpriteSet& s) {
        struct Face {
            const char* name;
            // Indices into Heads() and Outfits(); two people may share an entry.
            size_t head, outfit;  // of the small bust
        };
        // A person's image number is the position in this list, so an entry put in the middle
        // renumbers everybody after it. New ones belong at the end.
        int n = 0;
        for (auto [name, head, outfit] :
             {Face{"vadrin", 0, 0}, {"general", 12, 11},   {"keeper", 13, 26},
              {"bokusai", 34, 27},  {"kiku", 9, 20},       {"king", 31, 18},
              {"chosuke", 35, 28},  {"onami", 41, 30},     {"terunosuke", 42, 19},
              {"nagayu", 40, 16},   {"sumire", 46, 15},    {"tetsuzan", 43, 13},
              {"amataro", 38, 29},  {"hayate", 64, 24},    {"shizuri", 44, 14},
              {"kokonoe", 45, 27},  {"mozu", 11, 10},      {"sankichi", 14, 1},
              {"koma", 15, 21},     {"ozeni", 2, 2},       {"ofude", 16, 6},
              {"ukon", 3, 3},       {"kumahachi", 18, 22}, {"ginji", 17, 12},
              {"yumiya", 25, 23},   {"kuan", 19, 17},      {"usuhei", 20, 25},
              {"osen", 21, 13},     {"namigoro", 22, 1},   {"hotaru", 23, 19},
              {"onetsu", 24, 16},   {"yamahiko", 49, 23},  {"ohagane", 26, 13},
              {"kutomaru", 47, 25}, {"hizume", 27, 24},    {"tsurara", 28, 14},
              {"matsu", 5, 5},      {"mamebo", 29, 4},     {"kasamaru", 48, 0},
              {"chuta", 50, 25},    {"miya", 30, 15},      {"oban", 2, 2},
              {"mamefuku", 4, 4},   {"otama", 53, 12},     {"mikkabo", 65, 7},
              {"gorosuke", 51, 1},  {"ishizo", 36, 13},    {"tsurikichi", 22, 16},
              {"getasai", 52, 7},   {"isogazu", 7, 7},     {"asahi", 10, 9},
              {"suneichi", 54, 1},  {"kasaji", 55, 7},     {"tabazo", 56, 5},
              {"ninji", 57, 8},     {"aketa", 58, 19},     {"terubo", 59, 4},
              {"tojimaru", 60, 11}, {"noboru", 61, 5},     {"fureko", 62, 6},
              {"okippei", 63, 18}}) {
            Canvas sheet(128, 64), bust = Outfit(Outfits()[outfit], DownLeft, 1);
            // The value of the mood is also its column, at x = 0, 34 and 68. The spans below
            // multiply by the same 34 to find the picture again.
            for (int m = 0; m < 3; m++) sheet.Draw(Portrait(name, Mood(m)), m * 34, 0);
            // The head must be on the outfit before the bust is cut out. The piece goes to row 40,
            // clear of the portraits, of which 36 rows are used.
            bust.Draw(HeadOf(Heads()[head], DownLeft), 0, 0);
            sheet.Draw(bust.Cut(6, 6, 20, 16), 0, 40);
            s.Image(n++, sheet);
        }
        // The sides take numbers 0 and 2; number 1 is left for the bust, which is added in the
        // first round only.
        for (int side = 0; side < 2; side++) {
            s.Start(side * 2, side ? "TALK_R" : "TALK"), s.Layer();
            struct Span {
                int from, to;
                Mood mood;
            };
            // The spans have to cover frames 0 to 47 without a gap, or the face would vanish for a
            // while. The mouth moves in 8 to 15 and 24 to 31, and the eyes close only in 40 to 42.
            for (auto [from, to, mood] : {Span{0, 7, Still},
                                          {8, 15, Speaking},
                                          {16, 23, Still},
                                          {24, 31, Speaking},
                                          {32, 39, Still},
                                          {40, 42, Blinking},
                                          {43, 47, Still}})
                s.Part(from, to, 0, mood * 34, 0, {34, 36, side ? 15 : 17, 32}, side);
            if (!side) s.Start(1, "BUSTUP"), s.Layer(), s.Part(0, 1, 0, 0, 40, {20, 16, 10, 16});
        }
    }};
}  // namespace
}  // namespace art
