// Rows of houses in spring, autumn and winter: whether they look alike, and whether shops stand out.
#include "../kit/sets.h"
#include "../things/ground.h"
#include "scenes.h"

namespace art {
namespace {
// A dash is road and a blank is bare grass. The other letters stand on grass and are looked up in
// ModelOf. Rows and their lengths must agree with ROWS and COLUMNS.
constexpr const char* MAP[] = {"wwwwpptttt", "pwwwwptttt", "----------", "hbhdTwhhDh",
                               "hhwhohehbh", "----------", "hb bb Phph"};
constexpr int COLUMNS = 10, ROWS = 7, WIDTH = 560, HEIGHT = 310;

// The -1 for unlisted letters tells Town to leave the cell without a building, as for the dash and
// the blank.
int ModelOf(char letter) {
    switch (letter) {
        case 'h': return 102;
        case 't': return 100;
        case 'p': return 101;
        case 'w': return 114;
        case 's': return 20;
        case 'b': return 105;
        case 'd': return 127;
        case 'T': return 108;
        case 'D': return 119;
        case 'o': return 120;
        case 'e': return 116;
        case 'c': return 43;
        case 'P': return 113;
        default: return -1;
    }
}
}  // namespace

Screen Town() {
    const SpriteSet set = DrawSet("season_chip");
    Screen all(WIDTH, 3 * HEIGHT, {});
    int top = 0;
    for (Season season : {Spring, Autumn, Winter}) {
        Screen s(WIDTH, HEIGHT, ColourOf(InSeason(Canvas(1, 1, 'D'), season).Get(0, 0)));
        // The whole ground is laid before the first building, or the grass of a later cell would
        // paint over a house behind it. Within each pass, rows and columns run from back to front.
        for (const bool ground : {true, false})
            for (int row = 0; row < ROWS; row++)
                for (int column = 0; column < COLUMNS; column++) {
                    const char letter = MAP[row][column];
                    const int x = 190 + 30 * (column - row), y = 35 + 15 * (column + row);
                    const int model = ModelOf(letter);
                    if (ground) {
                        // The sides 2 | 8 make a straight road that runs along the row.
                        const Canvas cell = letter == '-' ? Road(RoadFrame(2 | 8)) : Grass(Lawn);
                        s.Draw(InSeason(cell, season), x, y);
                    } else if (model != -1) {
                        // Steps through the even frames by position, so equal letters side by side
                        // can differ. With 8 frames there are 4 looks, and column 3 of row 3 gets
                        // 9 % 4 = 1, frame 2. At least one look is kept, so the remainder never
                        // divides by zero.
                        const int looks = std::max(1, set.Animations().at(model).Frames() / 2);
                        ShowModel(s, set, model, (column + 2 * row) % looks * 2, season, x, y);
                    }
                }
        all.Paste(s, 0, top), top += HEIGHT;
    }
    return all;
}

}  // namespace art
