// Strips below the game: the village street with other people in each, and its signboard.
#include "../kit/sets.h"
#include "../things/effects.h"
#include "../things/framework.h"
#include "../things/logo.h"
#include "../things/people.h"
#include "../things/scenery.h"

namespace art {
namespace {
Canvas Strip(int number) {
    Canvas c(320, 50, ':');
    const Sprite sky = StagePicture(stage::Horizon), street = StagePicture(stage::Street);
    c.Draw(sky.pic, 40 - number * 12, -40), c.Draw(sky.pic, 280 - number * 12, -40);
    c.Draw(street.pic, -60 - number * 37, -34), c.Draw(street.pic, 180 - number * 37, -34);
    c.Draw(street.pic, 420 - number * 37, -34);
    c.Draw(Logo().Cut(62, 60, 100, 26), 6, 8);
    if (number == 0) c.Draw(Vanish(4), 124, 8);
    for (int i = 0; i < 5; i++) {
        const size_t who = number == 0 && i == 0 ? 0 : size_t(number * 5 + i * 3 + 1) % 40;
        const Canvas body = Outfit(Outfits()[who % 20], i % 2 ? DownLeft : DownRight, i % 3);
        c.Draw(body, 132 + i * 36, 16 + i % 2 * 3);
        c.Draw(HeadOf(Heads()[who], i % 2 ? DownLeft : DownRight), 132 + i * 36, 16 + i % 2 * 3);
    }
    return Doubled(c);
}

const SetPart BANNERS{"banner", [](SpriteSet& s) {
                          s.Image("friend_banner_00", Strip(0));
                          for (int i = 0; i < 5; i++)
                              s.Image("portal_banner_0" + std::to_string(i), Strip(i + 1));
                      }};
}  // namespace
}  // namespace art
