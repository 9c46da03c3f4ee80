// The village screen: what lies over the land, and the bars around it.
#include "../kit/sets.h"
#include "../things/goods.h"
#include "../things/ground.h"
#include "../things/hud.h"
#include "../things/marks.h"
#include "../things/mist.h"

namespace art {
namespace {
// Several parts add to the set "game", here and among the workers and effects, and share one range
// of numbers. A new animation needs a number that none of them uses.
const SetPart LAND{
    "game", [](SpriteSet& s) {
        s.Start(3, "CLIFF");
        for (bool right : {true, false}) {  // layer 0 the right faces, layer 1 the left ones
            s.Layer();
            // Frame 0 shows only the left face, frame 1 only the right one, and frame 2 both, one
            // from each layer. The origin of -30 moves the right face half a cell to the right.
            // Frames 3 to 14 are the twelve slopes, which have a face in both layers.
            if (right) s.Show(1, 2, CliffFace(true), -30, 0);
            else s.Show(0, 0, CliffFace(false), 0, 0), s.Show(2, 2, CliffFace(false), 0, 0);
            for (int k = 0; k < 12; k++)
                s.ShowTight(3 + k, SlopeFace(SLOPE_SHAPES[k], right), 0, 0);
        }
        s.Still(10, "FRM_BUILD", CellFrame(1, "43"));
        auto pulse = [](const char* light, const char* dark) {
            // The inner function copies the two colour strings, since it is called after pulse has
            // returned and its parameters are gone. Frames 0 to 3 use the light colours with a
            // first argument of 2, frames 4 to 7 the dark ones with 3.
            return [=](int f) { return CellFrame(f % 8 < 4 ? 2 : 3, f % 8 < 4 ? light : dark); };
        };
        s.Moving(11, "FRM_DESTRUCT", 8, [&](int f) { return CrossedOut(pulse("zy", "0z")(f)); });
        s.Still(12, "FRM_RANGE", Canvas(60, 30));
        s.Moving(13, "FRM_SELECT", 8, pulse("43", "g4"));
        // The same pulse as FRM_SELECT with its colours exchanged.
        s.Moving(27, "SELECT", 8, pulse("g4", "43"));
        s.Start(14, "GROUND"), s.Layer(), s.Show(0, 0, MistCell(), 0, 0);
        int look = 1;  // the game chooses among the others by their numbers
        // Numbers run on from the wisps to the clouds, so one more wisp would shift the number of
        // every cloud.
        for (const Canvas& c : Wisps()) s.ShowTight(look++, c, c.w / 2, c.h / 2);
        for (const Canvas& c : Clouds()) s.ShowTight(look++, c, c.w / 2, c.h / 2);
        s.Start(22, "NULL_CHIP"), s.Layer(), s.Show(0, 0, Canvas(60, 30), 0, 0);
        // Pictures for slopes are 45 high instead of 30; the origin of 15 lets the additional rows
        // stand above the cell.
        s.Show(1, 2, Canvas(60, 45), 0, 15);
        s.Start(26, "SEA_CHIP"), s.Layer(), s.Show(0, 0, Water(-1), 0, 0);
        for (int k = 0; k < 2; k++) s.Show(k + 1, k + 1, Water(k), 0, 15);
        s.Moving(
            33, "WATERFALL", 4, [](int f) { return Falls(f % 2, f / 2); }, 0, 15);
        for (int phase = 0; phase < 2; phase++) {
            Canvas sheet(420, 180);
            // Seven cells of 60 fill the width of 420, and six rows of 30 the height of 180, which
            // leaves one of 42 places empty. Frame 40 lies at 5 * 60 = 300, 5 * 30 = 150. Both
            // phases use the same places.
            for (int f = 0; f < 41; f++) sheet.Draw(Glitter(f, phase), f % 7 * 60, f / 7 * 30);
            s.Image(1 + phase, sheet);
        }
        s.Start(31, "WAVE"), s.Layer();
        // These places must agree with the loop that fills the sheets. The frames are cut from
        // image 1, the sheet of phase 0.
        for (int f = 0; f < 41; f++) s.Part(f, f, 1, f % 7 * 60, f / 7 * 30, {60, 30, 0, 0});
        s.Start(45, "FIELD_BLACK"), s.Layer(), s.Show(0, 0, MistCell(), 0, 0);
        for (int k = 0; k < 12; k++) s.ShowTight(k + 1, MistOver(SLOPE_SHAPES[k]), 0, 15);
        s.Start(46, "FIELD_MESH"), s.Layer();
        // Starting at -1 makes the hatch of the flat cell frame 0; it needs no 15 rows above it,
        // unlike the slopes in frames 1 to 12.
        for (int k = -1; k < 12; k++) s.ShowTight(k + 1, CellHatch(k), 0, k < 0 ? 0 : 15);
        s.Moving(48, "RANGE", 5, RangeMark);
        s.Start(55, "BUILD_ROAD"), s.Layer(), s.Show(0, 0, RoadPlan(false), 0, 0);
        s.Show(1, 2, RoadPlan(true), -16, 0);
    }};

// Part of the same set as LAND, with numbers of its own in between.
const SetPart BARS{"game", [](SpriteSet& s) {
                       s.Still(0, "BTMBAR", LowerBar());
                       s.Start(1, "CALENDER"), s.Layer();
                       // The origin of the last three frames is shifted by ENGLISH_UNIT, so those
                       // signs lie further left by that much when it is positive.
                       for (int f = 0; f < 6; f++)
                           s.ShowTight(f, CalendarSign(f), f < 3 ? 0 : ENGLISH_UNIT, 0);
                       s.Start(2, "CHANGE"), s.Layer(), s.Show(0, 0, MoveSign(), -5, 21);
                       s.Show(1, 1, MoveArrows(), -10, -10);
                       s.Still(19, "MENUPRGBAR", ResearchBar());
                       s.Moving(24, "ROOM", 3, Room);
                       s.Moving(25, "SEASON", 4, SeasonSign);
                       s.Moving(30, "TOP_BAR", 3, UpperBar);
                       s.Still(34, "WARTIME_BAR", MarchPlate());
                       s.Start(52, "TOUCH_SCR_BAR"), s.Layer();
                       // Band 1 reaches 24 pixels to the left of its point and band 2 as far above
                       // it; the other two start at the point itself.
                       for (int f = 0; f < 4; f++)
                           s.Show(f, f, EdgeBand(f), f == 1 ? 24 : 0, f == 2 ? 24 : 0);
                       s.Start(53, "TOUCH_SCR_ARW"), s.Layer();
                       constexpr int at[4][2] = {{8, -6}, {17, 8}, {8, 16}, {-7, 8}};
                       for (int f = 0; f < 4; f++) s.Show(f, f, EdgeArrow(f), at[f][0], at[f][1]);
                       s.Start(54, "TOUCH_ARROW"), s.Layer();
                       for (int f = 0; f < 4; f++)
                           s.Show(f, f, DragArrow(f), f == 3 ? 10 : 12, f == 3 ? 0 : 7);
                   }};
}  // namespace
}  // namespace art
