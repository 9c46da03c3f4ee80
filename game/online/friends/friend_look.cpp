/*
 * Draws the sprites, numbers and small scenes that the friend screens share, and puts names and
 * times into their texts. The sprites come from one set, kept for the whole program and filled by
 * LoadResource, which has to succeed before DrawSprite or anything built on it is called.
 * DrawRandomFriend sees to that itself.
 */
#include "game/online/friends/friend_look.h"

#include <algorithm>

#include "framework/core/java/string_ex.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/pass_over.h"
#include "framework/text/text_layout.h"
#include "game/online/friends/friend_data.h"
#include "game/online/tovan_text.h"

namespace vadrin::online::friend_look {

namespace {

Ref<ResourceManager>& ResFriend() {
    static Ref<ResourceManager> set;
    return set;
}

}  // namespace

// ---- Sprites

bool LoadResource() {
    // Loads once. The set is stored only after Load has returned, so a failure leaves it empty and
    // the next call tries again.
    return ResFriend() || PassOver([] {
               const auto set = MakeRef<ResourceManager>();
               set->Load("friend.dat");
               ResFriend() = set;
           });
}

void DrawSprite(Graphics& g, int x, int y, int seb, int frame) {
    ResFriend()->DrawSeb(g, x, y, seb, frame);
}

void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding, int anchor) {
    constexpr int MINUS_FRAME = '-';
    const Seb& digits = *ResFriend()->seb[seb];
    const Sprite zero = digits.GetSprite(0, 0);
    const std::string signs = std::to_string(value);
    // No padding follows the last sign: "-12" with digits 8 wide and a padding of 1 has a step of
    // 9 and a width of 26.
    const int step = zero.W + padding, width = static_cast<int>(signs.size()) * step - padding;
    auto [left, top] = Graphics::GetAnchorPosition(x, y, width, zero.H, anchor);
    for (char sign : signs) {
        if (sign != '-') {
            DrawSprite(g, left, top, seb, sign - '0');
        } else if (digits.GetMaxFrame() > MINUS_FRAME) {
            DrawSprite(g, left, top, seb, MINUS_FRAME);
        } else {
            g.DrawString("-", left + 1, top + 1, Graphics::TEXT_ANCHOR, COLOR_WHITE);
            g.DrawString("-", left, top, Graphics::TEXT_ANCHOR, COLOR_BLACK);
        }
        left += step;
    }
}

void DrawCheer(Graphics& g, int left, int top, int frame) {
    DrawSprite(g, left + 4, top + 6, RESFRIEND_SEB_FOUNDATION);
    // The figure holds its first frame until CHEER_FRAME, then goes on from that frame, not from
    // 0.
    DrawSprite(g, left + 46, top + 70, RESFRIEND_SEB_JUMP_ASSIST01,
               frame < CHEER_FRAME ? 0 : frame);
    DrawSprite(g, left + 94, top + 13, RESFRIEND_SEB_EXCLAMATION_MARK00);
}

void DrawSparkle(Graphics& g, int x, int y, int frame) {
    const int age = frame - CHEER_FRAME;
    // Four pictures of 4 frames each: age 9 shows picture 2, and from 16 on nothing is drawn.
    if (age >= 0 && age < 16) DrawSprite(g, x, y, RESFRIEND_SEB_EFFECT00, age / 4);
}

void DrawUnrolling(Graphics& g, const std::string& text, const Box& area, int anchor, int frame) {
    const auto [x, y, w, h] = area;
    // One more line of pixels appears with each frame, down to the bottom of the 240 at most. From
    // y = 100 it is complete at frame 140.
    const ClipScope clip(g, 0, y, 240, std::min(240 - y, frame));
    TextLayout::Draw(g, text, x, y, w, h, COLOR_BLACK, LINE_SPACE, anchor);
}

std::optional<Box> DrawRandomFriend(Graphics& g, int center, int top) {
    const std::optional<Friend>& other = MyFriend::GetInstance()->GetRandomFriend();
    if (!LoadResource() || !other) return std::nullopt;
    {
        // The block ends the additive mode before the border and the sprites are drawn.
        const RenderModeScope glass(g, Graphics::OP_ADD, 200, 55);
        DrawGradation(g, {center - 74, top + 1, 148, 51}, Rgb(99, 84, 149), Rgb(159, 128, 186));
    }
    DrawRect(g, {center - 75, top, 148, 51}, Rgb(92, 50, 104));
    DrawSprite(g, center - 71, top + 50, RESFRIEND_SEB_STUDENT, 2);
    DrawSprite(g, center + 54, top + 50, RESFRIEND_SEB_STUDENT, 1);
    DrawSprite(g, center - 33, top - 11, RESFRIEND_SEB_TRIAL);
    const Pen pen(g, COLOR_WHITE);
    pen.Center(WithName("<0>さん", *other), center, top + 4);
    pen.Center(WithTime("ﾌﾟﾚｲ <0>時間<1>分", other->minute_), center, top + 20, 104);
    const ColorScope ink(g, Rgb(85, 50, 16));
    g.DrawStringBold(TovanText::LT("申請してみる"), center, top + 37, Rgb(255, 246, 222),
                     Graphics::ANCHOR_CENTER);
    return Box{center - 75, top, 150, 53};
}

// ---- Words

std::string NameOf(const Friend& other, int width) {
    // Tags go first, so they take up no width and can't be cut in half.
    return Shorten(TovanText::Plain(other.name_), width);
}

std::string WithName(std::string_view text, const Friend& other, int width) {
    // The name goes in after LT, which therefore handles only our own text.
    return StringUtil::Replace(TovanText::LT(text), "<0>", NameOf(other, width)) + '\b';
}

std::string WithTime(std::string_view text, int32_t minutes) {
    // The tab separates <0> from <1>: 75 minutes become "1" and "15".
    return TovanText::LT(text, std::to_string(minutes / 60) + '\t' + std::to_string(minutes % 60));
}

}  // namespace vadrin::online::friend_look
