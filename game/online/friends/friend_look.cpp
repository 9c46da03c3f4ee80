#include "game/online/friends/friend_look.h"

#include <algorithm>

#include "framework/core/java/string_ex.h"
#include "framework/media/resource_manager.h"
#include "framework/online/client/pass_over.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/online/friends/friend_data.h"
#include "game/online/tovan_text.h"

namespace vadrin::online::friend_look {

namespace {

Ref<ResourceManager>& ResFriend() {
    static Ref<ResourceManager> set;
    return set;
}

Box Inset(const Box& area, int by) {
    return {area[0] + by, area[1] + by, area[2] - 2 * by, area[3] - 2 * by};
}

/// The outermost pixels of the area.
void DrawRim(Graphics& g, const Box& area, int32_t color) {
    DrawRect(g, {area[0], area[1], area[2] - 1, area[3] - 1}, color);
}

}  // namespace

// ---- Sprites

bool LoadResource() {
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
    DrawSprite(g, left + 46, top + 70, RESFRIEND_SEB_JUMP_ASSIST01,
               frame < CHEER_FRAME ? 0 : frame);
    DrawSprite(g, left + 94, top + 13, RESFRIEND_SEB_EXCLAMATION_MARK00);
}

void DrawSparkle(Graphics& g, int x, int y, int frame) {
    const int age = frame - CHEER_FRAME;
    if (age >= 0 && age < 16) DrawSprite(g, x, y, RESFRIEND_SEB_EFFECT00, age / 4);
}

void DrawUnrolling(Graphics& g, const std::string& text, const Box& area, int anchor, int frame) {
    const auto [x, y, w, h] = area;
    const ClipScope clip(g, 0, y, 240, std::min(240 - y, frame));
    TextLayout::Draw(g, text, x, y, w, h, COLOR_BLACK, LINE_SPACE, anchor);
}

std::optional<Box> DrawRandomFriend(Graphics& g, int center, int top) {
    const std::optional<Friend>& other = MyFriend::GetInstance()->GetRandomFriend();
    if (!LoadResource() || !other) return std::nullopt;
    {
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

// ---- Lines and plates

void DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int32_t c) {
    g.DrawLine(x1, y1, x2, y2, 1, c);
}

void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int32_t c) {
    for (int x = x1; x < x2; x += 3) DrawLine(g, x, y1, x + 1, y2, c);
}

void DrawRect(Graphics& g, const Box& area, int32_t c) {
    g.DrawRect(area[0], area[1], area[2], area[3], c);
}

void DrawRect2(Graphics& g, const Box& area, int32_t c1, int32_t c2) {
    DrawRect(g, area, c1);
    DrawRect(g, Inset(area, 1), c2);
}

void DrawRect3(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3) {
    DrawRect(g, area, c1);
    DrawRect2(g, Inset(area, 1), c2, c3);
}

void FillRect(Graphics& g, const Box& area, int32_t c) {
    g.FillRect(area[0], area[1], area[2], area[3], c);
}

void FillRect2(Graphics& g, const Box& area, int32_t c1, int32_t c2) {
    DrawRim(g, area, c1);
    FillRect(g, Inset(area, 1), c2);
}

void FillRect3(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3) {
    DrawRim(g, area, c1);
    FillRect2(g, Inset(area, 1), c2, c3);
}

void FillRect4(Graphics& g, const Box& area, int32_t c1, int32_t c2, int32_t c3, int32_t c4) {
    DrawRim(g, area, c1);
    FillRect3(g, Inset(area, 1), c2, c3, c4);
}

void FillRectShadow(Graphics& g, const Box& area, int32_t border, int32_t shadow, int32_t fill) {
    const auto [x, y, w, h] = area;
    DrawRim(g, area, border);
    DrawLine(g, x + 1, y + h - 2, x + w - 2, y + h - 2, shadow);
    DrawLine(g, x + w - 2, y + 1, x + w - 2, y + h - 2, shadow);
    FillRect(g, {x + 1, y + 1, w - 3, h - 3}, fill);
}

void DrawObi(Graphics& g, const Box& area, int32_t edge, int32_t fill) {
    const auto [x, y, w, h] = area;
    for (int top : {y, y + h - 1}) FillRect(g, {x, top, w, 1}, edge);
    if (h > 2) FillRect(g, {x, y + 1, w, h - 2}, fill);
}

void DrawBonusObi(Graphics& g, const Box& area, int32_t edge, int32_t line, int32_t fill) {
    constexpr int EDGE = 5;
    const auto [x, y, w, h] = area;
    if (h <= EDGE) return;
    FillRect(g, {x, y, w, EDGE}, edge);
    if (h > EDGE + 1) DrawObi(g, {x, y + EDGE, w, h - 2 * EDGE}, line, fill);
    FillRect(g, {x, y + h - EDGE, w, EDGE}, edge);
}

void DrawGradation(Graphics& g, const Box& area, int32_t from, int32_t to, int sy) {
    constexpr int BAND = 4;
    const auto [x, y, w, h] = area;
    if (w < 1 || h < 1) return;
    const float steps = static_cast<float>(h / BAND + 1);
    const Graphics::ARGB first = Graphics::GetColorElements(from),
                         last = Graphics::GetColorElements(to);
    int step = sy / BAND, height = sy % BAND != 0 ? sy % BAND : BAND;
    const auto channel = [&](int start, int end) {
        const float change = static_cast<float>(end - start) / steps;
        return std::clamp(static_cast<int>(start + change * step), 0, 255);
    };
    for (int top = y; top < y + h; top += std::exchange(height, BAND), ++step) {
        FillRect(g, {x, top, w, std::min(height, y + h - top)},
                 Rgb(channel(first.R, last.R), channel(first.G, last.G), channel(first.B, last.B)));
    }
}

// ---- Words

std::string Shorten(std::string_view text, int width, const TextFormat& format) {
    const Font font;
    std::string shown;
    for (size_t at = 0; at < text.size();) {
        at += StringEx::First(text.substr(at)).bytes;
        const std::string head(text.substr(0, at));
        if (font.StringWidth(format, head + '\b') > width) return shown + "..";
        if (font.StringWidth(format, head + "..\b") <= width) shown = head;
    }
    return std::string(text);
}

std::string NameOf(const Friend& other, int width) {
    return Shorten(TovanText::Plain(other.name_), width);
}

std::string WithName(std::string_view text, const Friend& other, int width) {
    return StringUtil::Replace(TovanText::LT(text), "<0>", NameOf(other, width)) + '\b';
}

std::string WithTime(std::string_view text, int32_t minutes) {
    return TovanText::LT(text, std::to_string(minutes / 60) + '\t' + std::to_string(minutes % 60));
}

}  // namespace vadrin::online::friend_look
