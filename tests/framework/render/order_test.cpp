// What is painted last covers what was painted before, although drawing is sorted by material.
#include "tests/support/stage.h"

namespace {

using Order = Stage;

constexpr int RED = 0xFF0000, GREEN = 0x00FF00;

TEST_F(Order, LastPaintedCoversAlthoughItSharesABatch) {
    Ref<Image> image = MakeImage(10, 10, Graphics::LIME);
    for (int dots : {0, 20000}) {  // more than one batch of the screen has depth for
        Draw([&](Graphics& g) {
            g.DrawImage(image, 0, 0);
            g.FillRect(5, 5, 10, 10, Graphics::RED);
            for (int i = 0; i < dots; ++i)
                g.FillRect(static_cast<float>(50 + i % 100), static_cast<float>(i / 100 % 100), 1,
                           1, i < dots / 2 ? Graphics::BLUE : Graphics::YELLOW);
            g.DrawImage(image, 10, 10);
        });
        EXPECT_EQ(At(2, 2), GREEN);
        EXPECT_EQ(At(7, 7), RED) << dots;
        EXPECT_EQ(At(12, 12), GREEN) << dots;
        EXPECT_EQ(At(60, 10), dots > 0 ? 0xFFFF00 : 0);
    }
}

}  // namespace
