// Every building: in summer, in winter, and turned. Each must be known without its name.
#include <algorithm>
#include <array>

#include "../kit/seasons.h"
#include "../kit/sets.h"
#include "scenes.h"

namespace art {

// Pieces are painted at once in the order of their layers, without sorting by depth. A caller that
// lets models overlap must therefore call this from back to front.
void ShowModel(Screen& s, const SpriteSet& set, int model, int frame, Season season, int x, int y) {
    for (auto& layer : set.Animations().at(model).layers)
        for (const Piece& p : layer) {
            // Pieces without a picture are markers and have nothing to show.
            if (p.picture < 0 || frame < p.from || frame > p.to) continue;
            const Canvas& c = set.Look(p, season);
            const Sprite part{c, c, p.box.ox, p.box.oy};
            // Of the blended pieces only pure shadows are shown: those left empty once S is turned
            // into a blank. Other blends are left out.
            if (p.blend.empty()) s.Draw(part, x, y);
            else if (c.Swapped("S.") == Canvas(c.w, c.h)) s.Shadow(part, x, y);
        }
}

Screen Trades() {
    constexpr int WAREHOUSE = 20, FIRST_BUILDING = 100;  // below it lies the land
    constexpr int WIDTH = 768, ROW = 94, GAP = 8;
    constexpr struct {
        Season season;
        int frame;
    } PANELS[] = {{Summer, 0}, {Winter, 0}, {Autumn, 1}};
    const SpriteSet set = DrawSet("season_chip");
    // Places are worked out once and used for all three panels, so a building stands at the same
    // spot in each.
    std::vector<std::array<int, 3>> places;  // model, x, y
    int end = 0, ground = 64;
    for (const auto& [model, building] : set.Animations()) {
        if (model != WAREHOUSE && model < FIRST_BUILDING) continue;
        int left = 0, right = 0;
        // The panels show frames 0 and 1, so the room on each side is the larger of the two. With
        // left 30 and right 60 the first model is drawn at 30, and the next begins at 98.
        for (const int frame : {0, 1}) {
            const Box box = building.Around(frame);
            left = std::max(left, box.ox), right = std::max(right, box.w - box.ox);
        }
        // A model that no longer fits starts a new row before it is placed.
        if (end + left + right > WIDTH) end = 0, ground += ROW;
        places.push_back({model, end + left, ground});
        end += left + right + GAP;
    }
    // ROW - 64 + GAP leaves 38 rows below the last ground line; with a single row of buildings a
    // panel is 102 high.
    const int panel = ground + ROW - 64 + GAP;
    Screen all(WIDTH, 3 * panel, {});
    int top = 0;
    for (auto [season, frame] : PANELS) {
        Screen s(WIDTH, panel, ColourOf(InSeason(Canvas(1, 1, 'D'), season).Get(0, 0)));
        for (const auto& [model, x, y] : places) ShowModel(s, set, model, frame, season, x, y);
        all.Paste(s, 0, top), top += panel;
    }
    return all;
}

}  // namespace art
