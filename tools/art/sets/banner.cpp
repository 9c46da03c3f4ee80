// Strips below the game: the name, and Fumi on the road with other people behind her in each.
#include "../kit/lettering.h"
#include "../kit/sets.h"
#include "../things/buildings.h"
#include "../things/framework.h"
#include "../things/logo.h"
#include "../things/people.h"
#include "../things/scenery.h"

namespace art {
namespace {
// Draws six wide strips, each from one number, and stores them as images: number 0 under one name,
// 1 to 5 under another. Strip paints from back to front, since what comes later covers what is
// there: sky, clouds, hills, ground, road, houses, walkers and last the name. All places and sizes
// in it are counted before the final doubling.
constexpr int WIDTH = 320, HEIGHT = 50, ROAD = 40;

Canvas Strip(int number) {
    Canvas c(WIDTH, HEIGHT, ':');
    c.Rect(0, 14, WIDTH, HEIGHT, '/'), c.Rect(0, 11, WIDTH, 1, '/');
    for (int i = 0; i < 4; i++)
        c.Draw(Cloud(30 + i % 2 * 12, i + number), 10 + i * 84 + number * 5, 1);
    c.Draw(Hills(WIDTH, 16, 3 + number, "GHBCDE"), 0, 8);
    c.Rect(0, 26, WIDTH, HEIGHT, 'D'), c.Rect(0, ROAD, WIDTH, HEIGHT, 'L');
    c.Rect(0, ROAD - 1, WIDTH, 1, 'C'), c.Rect(0, ROAD, WIDTH, 1, 'K');
    constexpr int LOW_HOUSES[] = {0, 3, 4, 1};
    for (int i = 0; i < 2; i++) c.Draw(Cottage(LOW_HOUSES[(number + i) % 4]).pic, 222 + i * 44, -7);
    const Look* walkers[] = {&FARMER,   &GIRL,    &MONK, &CARPENTER,
                             &MERCHANT, &SAMURAI, &BOY,  &WANDERER};
    // The first walker is the same in each strip; the other two move on by two places and wrap, so
    // strip 3 takes entries 7 and 0, and strip 4 has 1 and 2 again, like strip 0.
    for (int i = 0; i < 3; i++)
        c.Draw(Person(i == 0 ? VADRIN : *walkers[(number * 2 + i) % 8], DownLeft, i % 2 * 2),
               166 + i * 24, 17);
    const Canvas name = Brushed("Vadrin Village");
    // The cut starts at -4 and is 8 wider than the name, which leaves four free columns on either
    // side for the rims.
    c.Draw(Emboss(name.Cut(-4, -4, name.w + 8, 36),
                  {.fill = "0zz", .lit = '0', .dark = 'z', .rims = "ga", .thick = 2, .body = 'x'}),
           3, 8);
    return Doubled(c);
}

const SetPart BANNERS{"banner", [](SpriteSet& s) {
                          s.Image("friend_banner_00", Strip(0));
                          for (int i = 0; i < 5; i++)
                              s.Image("portal_banner_0" + std::to_string(i), Strip(i + 1));
                      }};
}  // namespace
}  // namespace art
