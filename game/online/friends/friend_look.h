// What the screens about friends are drawn with: their sprites, colours and ways of naming a
// player. Plain functions, each of which brings its own colours.
#pragma once
#include <optional>
#include <string>

#include "framework/render/graphics.h"
#include "game/online/friends/friend.h"
#include "game/toolkit/pen.h"
#include "game/toolkit/plates.h"

namespace vadrin::online::friend_look {

constexpr int32_t COLOR_WHITE = Rgb(255, 255, 255), COLOR_BLACK = Rgb(0, 0, 0),
                  COLOR_RED = Rgb(255, 0, 0), COLOR_GREEN = Rgb(0, 255, 0),
                  COLOR_BLUE = Rgb(0, 0, 255), COLOR_AQUA = Rgb(0, 128, 255);
constexpr int32_t COLOR_NOTE = Rgb(181, 181, 186);

constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int LINE_SPACE = 4;
constexpr int LINE_WIDTH = 192;  // within the box of a small window

// ---- Sprites

constexpr int RESFRIEND_SEB_TRIAL = 0, RESFRIEND_SEB_STUDENT = 1, RESFRIEND_SEB_OBJ01 = 2,
              RESFRIEND_SEB_EXCLAMATION_MARK00 = 3, RESFRIEND_SEB_EFFECT00 = 4,
              RESFRIEND_SEB_FOUNDATION = 5, RESFRIEND_SEB_JUMP_ASSIST00 = 6,
              RESFRIEND_SEB_JUMP_ASSIST01 = 7, RESFRIEND_SEB_TALK_ASSIST00D = 8,
              RESFRIEND_SEB_TALK_ASSIST00R = 9, RESFRIEND_SEB_TALK_ASSIST01D = 10,
              RESFRIEND_SEB_TALK_ASSIST01R = 11, RESFRIEND_SEB_CLAP_ASSIST00D = 12,
              RESFRIEND_SEB_CLAP_ASSIST00R = 13, RESFRIEND_SEB_CLAP_ASSIST01D = 14,
              RESFRIEND_SEB_CLAP_ASSIST01R = 15, RESFRIEND_SEB_TICKET = 16,
              RESFRIEND_SEB_NUM_TICKET = 17, RESFRIEND_SEB_GET = 18;

/// Once for the life of the program. False: they can't be read, and whatever draws one throws.
bool LoadResource();
void DrawSprite(Graphics& g, int x, int y, int seb, int frame = 0);  // the frame wraps
/// Frame d of the sprite is the digit d.
void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding = 0,
                  int anchor = Graphics::ANCHOR_LEFT);

/// The little stage of good news: a figure that jumps for joy from frame CHEER_FRAME on.
constexpr int CHEER_FRAME = 30;
void DrawCheer(Graphics& g, int left, int top, int frame);
void DrawSparkle(Graphics& g, int x, int y, int frame);
/// The words beside it, uncovered by a pixel a frame. `area` is in 240 x 240.
void DrawUnrolling(Graphics& g, const std::string& text, const Box& area, int anchor, int frame);

/// The player whom the server suggests, on a card. Gives the rectangle to touch; none: nobody.
std::optional<Box> DrawRandomFriend(Graphics& g, int center, int top);

// ---- Words. Names come out plain and short enough for their place, and stay untranslated.

constexpr int NAME_WIDTH = 104;
std::string NameOf(const Friend& other, int width = NAME_WIDTH);
/// The translation of `text` with the name in place of "<0>".
std::string WithName(std::string_view text, const Friend& other, int width = NAME_WIDTH);
/// The same with hours and minutes in place of "<0>" and "<1>".
std::string WithTime(std::string_view text, int32_t minutes);

}  // namespace vadrin::online::friend_look
