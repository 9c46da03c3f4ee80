#include "../kit/sets.h"
#include "../things/crests.h"
#include "../things/war.h"

namespace art {
namespace {
constexpr int VILLAGE = 99;

// Banners of lords: on a soldier who looks right, standing, on one who looks left. Both soldiers take
// the same place, as wide to either side of the feet; so it rises and sinks with them, but never sways.
const SetPart FLAGS{"flag", [](SpriteSet& s) {
                        auto sheet = [&](int number, const House& h) {
                            // Who carries it shows his side first, and his house second.
                            const bool ours = IsOurs(h);
                            Canvas worn = Banner(ours ? "TST" : "zyz");
                            worn.Draw(SmallCrest(h, 'g'), 1, 5), worn.Rect(1, 13, 7, 2, 'g');
                            Canvas c(128, 32);
                            c.Draw(worn, 0, 0), c.Draw(StandingBanner(h), 40, 0),
                                c.Draw(worn, 64, 0, true);
                            s.Image(number, c);
                        };
                        for (const House& h : Houses()) sheet(h.number, h);
                        sheet(VILLAGE, Houses()[13]);  // the village's own
                        s.Start(0, "FLAG"), s.Layer();
                        for (int c = 0; c < 21; c++) {
                            const P at{c % 7 * 32 - 1, c / 7 * 32 - 3 + POSES[c].neck.y};
                            if (!POSES[c].fallen) s.Part(c, c, 0, 0, 0, {34, 32, -at.x, -at.y});
                            else s.Marker(c, c, -1, 0, 0);
                        }
                        s.Start(1, "FLAG2"), s.Layer(), s.Part(0, 0, 0, 40, 0, {12, 32, 0, 32});
                    }};

}  // namespace
}  // namespace art
