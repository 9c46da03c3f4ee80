// Contact sheets: every frame of a set on a checkered ground, in its box, with a cross at the drawing point.
#include <algorithm>

#include "../kit/lettering.h"
#include "../kit/sets.h"
#include "scenes.h"

namespace art {
namespace {
constexpr int MARGIN = 6, WIDTH = 640;
constexpr Rgb PAPER{186, 178, 166}, LIGHT{178, 171, 160}, DARK{168, 161, 151};

// Sets labelled pictures in rows like words on a page. The screen begins 400 high, grows when
// needed and is trimmed by Done.
class Board {
public:
    void Put(const std::string& label, const Screen& c) {
        // A label takes four pixels a letter and may be wider than its picture, so the wider of
        // the two counts.
        const int w = std::max(c.w, int(label.size()) * 4);
        // A picture that stands first in its row never wraps. Otherwise one wider than the sheet
        // would leave an empty row behind.
        if (x_ > MARGIN && x_ + w > WIDTH - MARGIN) x_ = MARGIN, y_ += row_ + 4, row_ = 0;
        // The room must be made before anything is pasted; the 8 is for the label's line below the
        // picture.
        Grow(c.h + 8);
        s_.Paste(c, x_, y_), s_.Draw(Label(label, 'b'), x_, y_ + c.h + 1);
        x_ += w + 5, row_ = std::max(row_, c.h + 7);
    }
    Screen Done() { return s_.Cut(0, 0, WIDTH, y_ + row_ + MARGIN); }

private:
    void Grow(int room) {
        if (y_ + room + MARGIN < s_.h) return;
        // Twice the old height plus the room needed, so one step is enough and the sheet is seldom
        // copied.
        Screen larger(WIDTH, s_.h * 2 + room, PAPER);
        larger.Paste(s_, 0, 0), s_ = larger;
    }
    Screen s_{WIDTH, 400, PAPER};
    int x_ = MARGIN, y_ = MARGIN, row_ = 0;
};

Screen Checkered(int w, int h) {
    Screen s(w, h, LIGHT);
    // Squares of four pixels: the colour changes whenever x / 4 or y / 4 moves on by one.
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++)
            if ((x / 4 + y / 4) % 2) s.Set(x, y, DARK);
    return s;
}

// Sheets that an animation takes from other sets: what a villager or a soldier wears.
Canvas Borrowed(const SpriteSet& own, int id, bool work, const char* beast) {
    // A name that isn't in the set gives an empty canvas, so the piece is left blank and the sheet
    // still gets drawn.
    auto image = [](const SpriteSet& s, const std::string& n) {
        auto found = s.Images().find(n);
        return found == s.Images().end() ? Canvas() : found->second;
    };
    // These whole sets are drawn at the first call and kept, since this runs for each piece of
    // each frame.
    static const SpriteSet heads = DrawSet("head"), armour = DrawSet("equip_action.armor"),
                           legs = DrawSet("equip_action.leg"), arms = DrawSet("equip_action.arms");
    if (id == 0) return image(heads, "0");
    if (id == 30 || id == 32) return image(arms, "1");
    if (id == 100) return image(armour, "1");
    if (id == 101) return image(legs, "1");
    if (id == 200) return image(own, beast);
    // Sheet 50 stands for the working figure; when not at work, 60 takes its place. Other ids name
    // their own sheet.
    return image(own, std::to_string(id == 50 && !work ? 60 : id));
}

// The point x, y is the drawing point inside the target, from which each piece's own offset is
// taken off. The beast matters only for pieces with id 200.
void DrawFrame(Screen& to, const SpriteSet& s, const Animation& a, int frame, int x, int y,
               bool people, bool work, const char* beast) {
    for (auto& layer : a.layers)
        for (const Piece& p : layer) {
            // A piece is seen from its first to its last frame, both included.
            if (frame < p.from || frame > p.to) continue;
            Canvas c;
            // A piece either has a picture of its own or names a sheet from which its box is cut
            // at u, v. Id -10 becomes one pixel of 'z'; other negative ids are markers and leave
            // the canvas empty.
            if (p.picture >= 0) c = s.Look(p);
            else if (p.id >= 0) {
                const auto own = s.Images().find(std::to_string(p.id));
                c = (people                    ? Borrowed(s, p.id, work, beast)
                     : own == s.Images().end() ? Canvas()
                                               : own->second)
                        .Cut(p.u, p.v, p.box.w, p.box.h);
            } else if (p.id == -10) c = Canvas(1, 1, 'z');
            const int left = x - p.box.ox, top = y - p.box.oy;
            if (p.blend.starts_with("translucent")) to.Shadow({c, c, 0, 0}, left, top);
            else to.Draw(c, left, top, p.mirrored);
        }
}

// Long still passages are shown once.
bool Same(const Animation& a, int f, int g) {
    // Pieces don't change while they are seen, so two frames look alike when each piece is seen in
    // both or in neither.
    for (auto& layer : a.layers)
        for (const Piece& p : layer)
            if ((f >= p.from && f <= p.to) != (g >= p.from && g <= p.to)) return false;
    return true;
}
}  // namespace

// Both from and to are included. Pictures of animations come first, the set's plain images after
// them.
Screen ContactSheet(const std::string& name, int from, int to) {
    const SpriteSet s = DrawSet(name);
    Board b;
    for (auto& [number, a] : s.Animations()) {
        if (a.like >= 0 || number < from || number > to) continue;
        for (int f = 0; f < a.Frames(); f++) {
            const Box box = a.Around(f);
            // Empty frames are passed over, and a frame like the one before it is too. If frames 0
            // to 9 are alike, only the one labelled -0 appears; frame 0 has none before it to
            // compare with.
            if (!box.w || (f && Same(a, f - 1, f))) continue;
            Screen c = Checkered(box.w, box.h);
            DrawFrame(c, s, a, f, box.ox, box.oy, name == "body", number > 10 && number < 22,
                      number == 42   ? "103"
                      : number == 44 ? "101"
                      : number == 46 ? "104"
                      : number == 50 ? "105"
                                     : "100");
            // The cross is set after the frame is drawn, or the picture would hide it.
            for (int i = -1; i < 2; i++)
                c.Set(box.ox + i, box.oy, {255, 0, 200}), c.Set(box.ox, box.oy + i, {255, 0, 200});
            b.Put(std::to_string(number) + (a.Frames() > 1 ? "-" + std::to_string(f) : ""), c);
        }
    }
    // Images are added only when from is 0, so asking for a later range gives animations alone.
    for (auto& [file, image] : s.Images()) {
        Screen c = Checkered(image.w, image.h);
        if (from == 0) c.Draw(image, 0, 0), b.Put("IMAGE " + file, c);
    }
    return b.Done();
}

}  // namespace art
