// Every building with a roof: in summer, in winter, and turned. Each must be known without its name.
#include "../kit/seasons.h"
#include "../kit/sets.h"
#include "scenes.h"

namespace art {

void ShowModel(Screen& s, const SpriteSet& set, int model, int frame, Season season, int x, int y) {
    for (auto& layer : set.Animations().at(model).layers)
        for (const Piece& p : layer) {
            if (p.picture < 0 || frame < p.from || frame > p.to) continue;
            const Canvas& c = set.Look(p, season);
            const Sprite part{c, c, p.box.ox, p.box.oy};
            if (p.blend.empty()) s.Draw(part, x, y);
            else if (c.Swapped("S.") == Canvas(c.w, c.h)) s.Shadow(part, x, y);
        }
}

Screen Trades() {
    constexpr int MODELS[] = {100, 101, 102, 106, 20,  114, 110, 109, 113, 111, 112,
                              108, 116, 117, 115, 119, 121, 122, 120, 118, 130};
    constexpr int COLUMNS = 11, WIDTH = 68, HEIGHT = 72, PANEL = 2 * HEIGHT + 8;
    constexpr struct {
        Season season;
        int frame;
    } PANELS[] = {{Summer, 0}, {Winter, 0}, {Autumn, 1}};
    const SpriteSet set = DrawSet("season_chip");
    Screen all(COLUMNS * WIDTH + 20, 3 * PANEL, {});
    int top = 0;
    for (auto [season, frame] : PANELS) {
        Screen s(all.w, PANEL, ColourOf(InSeason(Canvas(1, 1, 'D'), season).Get(0, 0)));
        int place = 0;
        for (int model : MODELS) {
            const int x = place % COLUMNS * WIDTH + (model == 130 ? 36 : 0),
                      y = place / COLUMNS * HEIGHT + 42;
            ++place;
            ShowModel(s, set, model, frame, season, x, y);
        }
        all.Paste(s, 0, top), top += PANEL;
    }
    return all;
}

}  // namespace art
