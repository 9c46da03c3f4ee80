#include "../kit/sets.h"
#include "../things/war.h"
#include "../things/world.h"

namespace art {
namespace {
// Banners of lords: on a soldier who looks right, standing, on one who looks left. Both soldiers take
// the same place, as wide to either side of the feet; so it rises and sinks with them, but never sways.
const SetPart FLAGS{"flag", [](SpriteSet& s) {
                        constexpr const char* cloth[] = {"xzg", "STg", "ABg", "abg"};
                        for (int i = 0; i < 5; i++) {
                            const Canvas back = Banner(cloth[i % 4]);
                            Canvas sheet(128, 32);
                            sheet.Draw(back, 0, 0), sheet.Draw(Banner(i % 4), 40, 0),
                                sheet.Draw(back, 64, 0, true);
                            s.Image(i < 4 ? i : 99, sheet);
                        }
                        s.Start(0, "FLAG"), s.Layer();
                        for (int c = 0; c < 21; c++) {
                            const P at{c % 7 * 32 - 1, c / 7 * 32 - 3 + POSES[c].neck.y};
                            if (!POSES[c].lying) s.Part(c, c, 0, 0, 0, {34, 32, -at.x, -at.y});
                            else s.Marker(c, c, -1, 0, 0);
                        }
                        s.Start(1, "FLAG2"), s.Layer(), s.Part(0, 0, 0, 40, 0, {12, 32, 0, 32});
                    }};

}  // namespace
}  // namespace art
