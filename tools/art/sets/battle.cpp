// What is laid over a field of battle, and the board below it.
#include "../kit/foliage.h"
#include "../kit/sets.h"
#include "../things/crests.h"
#include "../things/effects.h"
#include "../things/goods.h"
#include "../things/ui.h"
#include "../things/verdict.h"
#include "../things/war.h"
#include "../things/war_effects.h"
#include "../things/windows.h"
#include "../things/world.h"

namespace art {
namespace {
// Several parts fill the one set "battle", so the numbers of their animations, and those of their
// images, must not collide. Simple pictures and loops are added by a single call; the others open
// an animation, then a layer, and then add frames to it, in that order. Some pictures are stored
// as numbered images instead: the track of a gauge is 15, and the standards follow from 16 by the
// number of their house.
const SetPart BOARD{
    "battle", [](SpriteSet& s) {
        s.Still(1, "MARK", SlotMark(), 10, 3);
        s.Moving(14, "WAR_CHARA_LOSE", 8, WipedOut, 8, 16);
        s.Start(15, "WAR_CHARA"), s.Layer();
        for (int f = 0; f < 18; f++) {
            // Two frames for each type, the second one grey. Frames 8 and 9 come to 4 % 4 and so
            // repeat type 0, which fills the first side's ten frames; the other side has eight,
            // from 10 to 17.
            const int type = f % 10 / 2 % 4;
            Canvas c(18, 17);
            Canvas man = f < 10 ? MiniSoldier(type, 0, "TUUw", "TUw")
                                : MiniSoldier(type, 0, lord::RED, "yz0");
            if (f % 2) man = man.Grayed();
            // Soldiers may differ in size: the lowest 17 rows are kept and centred in 18 columns,
            // so that the drawing point 9, 17 is at the middle of the feet for each type.
            c.Draw(man.Cut(0, man.h - 17, man.w, 17), (18 - man.w) / 2, 0, f >= 10);
            s.Show(f, f, c, 9, 17);
        }
        s.Still(16, "VS", Mark("vs", 20, 10).Cut(-2, 0, 20, 10), 10, 4);
        s.Start(17, "WAR_WINDOW"), s.Layer();
        for (int f = 0; f < 10; f++) {
            // plain, raised, last row; then left ends, right ends and centres of the plain and the last row
            const bool raised = f == 1 || f == 8, last = f == 2 || f == 5 || f == 6 || f == 9;
            const Canvas row = WarRow(240, raised);
            const bool centre = f > 6, end = f > 2 && f < 7, right = f == 4 || f == 6;
            // The centre is cut from the exact middle of the row: 99 columns remain on either side
            // of its 42. Its drawing point, 21, is half of that width.
            Canvas c = centre ? row.Cut(99, 0, 42, 18) : row.Cut(40, 0, end ? 2 : 4, 18);
            if (end) c.Rect(right ? 1 : 0, 0, 1, 18, 'a');
            if (last) {
                // The last row is two rows taller than the others, 20 instead of 18, for its
                // closing lines.
                Canvas deep(c.w, 20, 'h');
                deep.Draw(c, 0, 0), deep.Rect(0, 18, c.w, 1, 'h'), deep.Rect(0, 19, c.w, 1, 'a'),
                    c = deep;
            }
            // Raised pieces have their drawing point two rows further down, so they appear two
            // rows higher than the plain ones.
            s.Show(f, f, c, centre ? 21 : raised ? 2 : 0, raised ? 2 : 0);
        }
        s.Start(18, "VS_GAUGE"), s.Layer();
        s.Show(0, 1, Canvas(4, 8), 0, 0), s.Show(2, 2, Pixels("0000\nzzzz\nzzzz"), 0, 0);
        s.Show(3, 3, Mark("balance", 15, 12), 6, 8), s.Show(4, 5, Canvas(1, 8, 'a'), 0, 0);
        Canvas track(192, 10, '*');
        track.Rect(0, 0, 192, 1, 'a'), track.Rect(0, 5, 192, 1, 'a'), track.Rect(0, 0, 1, 6, 'a');
        track.Rect(0, 6, 192, 1, 'P'), track.Rect(0, 7, 192, 3, '_');
        s.Image(15, track);
        s.Moving(25, "TIME", 13, AttackClock);
        s.Still(27, "BATSU", Mark("batsu", 10, 10), 5, 5);
        s.Start(34, "WAR_LIFEGAUGE"), s.Layer();
        s.Show(0, 0, GaugeEnd(1, 5, false), 0, 0), s.Show(1, 1, GaugeEnd(1, 5, true), 0, 0);
        s.Show(2, 2, GaugeMiddle(5), 0, 0), s.Show(3, 3, GaugeFill(3, "CDE"), 0, 0);
    }};

// A leader's standard rises behind his back. There is an image for each house, with its crest for the bar below, and a
// place for each cell of the war sheet.
const SetPart STANDARDS{
    "battle", [](SpriteSet& s) {
        constexpr int FIRST = 16, WIDTH = 54, HEIGHT = 54;
        s.Start(20, "BACK"), s.Layer();
        for (int cell = 0; cell < 21; cell++) {
            // The war sheet has seven cells of 32 pixels in a row. Cell 8 is in column 1 of row 1,
            // so the standard starts at x = 32 + 16 - 27 = 21, centred on the cell, and at y = 10
            // plus the height of the neck in that pose. Part takes a drawing point inside the
            // piece, hence the minus signs.
            const P at{cell % 7 * 32 + 16 - WIDTH / 2, cell / 7 * 32 - 22 + POSES[cell].neck.y};
            // A fallen soldier shows no standard, but the marker keeps a frame for his cell, so
            // that frames and cells stay in step.
            if (POSES[cell].fallen) s.Marker(cell, cell, -1, 0, 0);
            else s.Part(cell, cell, FIRST, 0, 0, {WIDTH, HEIGHT, -at.x, -at.y});
        }
        s.Start(21, "BACK2"), s.Layer();
        // Each image has the same layout: the standard at the left, again at the right end of a
        // second field that starts at 64, and the crest below both. House 3 gets image 19, and its
        // crest is frame 3.
        for (const House& h : Houses()) {
            const Canvas standard = LeadersStandard(h);
            Canvas c(128, HEIGHT + 20);
            c.Draw(standard, 0, 0), c.Draw(standard, 64 + WIDTH - standard.w, 0);
            c.Draw(Crest(InSideColor(h)), 0, HEIGHT);
            s.Image(FIRST + h.number, c);
            s.Part(h.number, h.number, FIRST + h.number, 0, HEIGHT, {20, 20});
        }
    }};

const SetPart WORDS{"battle", [](SpriteSet& s) {
                        s.Moving(10, "WAR_RESULT", 3, Verdict, 70, 18);
                        s.Moving(
                            28, "HONME", 3, [](int f) { return TurnBanner(f + 1); }, 45, 13);
                        // Each ground is 8 wider than the one before, and the drawing point moves
                        // by 4 to stay in the middle: 15 of 30, 19 of 38, 23 of 46.
                        s.Start(29, "DAMAGEBALLOON"), s.Layer();
                        for (int f = 0; f < 3; f++)
                            s.Show(f, f, DamageGround(30 + 8 * f), 15 + 4 * f, 8);
                        s.Still(32, "SKILL_NAME", GuardSign(), 22, 5);
                    }};

const SetPart EFFECTS{"battle", [](SpriteSet& s) {
                          s.Moving(2, "EFF_DAMAGE", 5, HitSpark, 20, 20);
                          s.Still(3, "MOON", Moon(), 12, 12);
                          s.Moving(
                              4, "EXPLOSION", 8, [](int f) { return Explosion(f, 48, 48, 40); }, 24,
                              40);
                          s.Moving(5, "DUST", 5, FootDust, 11, 13);
                          s.Moving(24, "HEAL", 10, HealingLight, 14, 36);
                          s.Moving(26, "AURA", 8, Aura, 16, 34);
                          s.Moving(30, "GUARD_EFFECT00", 8, GuardFlash, 16, 34);
                          s.Moving(31, "SKILL_EFFECT00", 10, PowerColumn, 16, 38);
                      }};
}  // namespace
}  // namespace art
