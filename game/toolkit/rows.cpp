/*
 * Draws a row of text, its highlight and the finger beside it, and returns the rectangle for
 * touch. Commands get a raised plate, selects a flat ground. The rows as wide as their text
 * measure it first, place it by its anchor and light up only under the top form; those of a fixed
 * width leave the placing to TextLayout and light up whenever active. The text colour is read from
 * the Graphics, so the caller sets it beforehand, and gray marks a row that can't be chosen.
 */
#include "game/toolkit/rows.h"

#include "framework/core/arithmetic.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/language.h"
#include "framework/text/text_format.h"
#include "framework/text/text_layout.h"
#include "game/state/app_data.h"

namespace vadrin::toolkit {

namespace {

constexpr int TEXT_HEIGHT = 12;  // of the rows of fixed width

/// A row under the cursor changes its colour, unless it can't be chosen.
int32_t TextColor(const Graphics& g, bool lit, int32_t selected) {
    return lit && g.GetColor() != AppData::COLOR_FONT_GRAY ? selected : g.GetColor();
}

void DrawFinger(Graphics& g, int x, int y, const FormBase* form, int frame) {
    // The other forms' rows may pass cursor as true; it has no effect there.
    if (!AppData::IsTopForm(form)) return;
    const Seb& finger = *Game().resCom_->seb[AppData::RESCOM_SEB_FINGER_L];
    finger.Draw(g, x, y, frame, Seb::ALL_LAYERS);
}

void DrawFixedText(Graphics& g, const std::string& str, int x, int y, int w, int32_t color,
                   int anchor) {
    // Without a vertical anchor the text is centred in the row's height.
    if ((anchor & (Graphics::ANCHOR_TOP | Graphics::ANCHOR_BOTTOM)) == 0) {
        anchor |= Graphics::ANCHOR_MIDDLE;
    }
    TextLayout::Draw(g, str, x, y, w, TEXT_HEIGHT, color, 0, anchor);
}

int CommandHeight(const Graphics& g) {
    const bool thai = Language::GetLanguageCode() == "th";  // its letters reach further down
    return g.GetFont().GetHeight() + (thai ? 5 : 2);
}

}  // namespace

void FillButton(Graphics& g, const Box& area, int32_t color) {
    constexpr int32_t RIM = Graphics::Argb(0xFF6B3A31), GLEAM = Graphics::Argb(0x90FFFFFF),
                      SHADE = Graphics::Argb(0x306B3A31);
    const auto [x, y, w, h] = area;
    // Together they reach one pixel past the plate on each side. The gleam and the shade are
    // translucent and have to come after the plate's colour, which they tint.
    g.FillRect(x, y - 1, w, h + 2, RIM);  // two, which leave the corners out
    g.FillRect(x - 1, y, w + 2, h, RIM);
    g.FillRect(x, y, w, h, color);
    g.FillRect(x, y, w, 1, GLEAM);
    g.FillRect(x, y + h - 1, w, 1, SHADE);
}

Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                int margin, bool cursor, const FormBase* form, int frame, int32_t selectTextColor) {
    return DrawCommand(TextFormat(), g, str, x, y, anchor, active, margin, cursor, form, frame,
                       selectTextColor);
}

Box DrawCommand(const TextFormat& lf, Graphics& g, const std::string& str, int x, int y, int anchor,
                bool active, int margin, bool cursor, const FormBase* form, int frame,
                int32_t selectTextColor) {
    Font font = g.GetFont();
    // A translation's format may change size, place and anchor; -1 means that it names no size. In
    // Japanese the format is ignored.
    if (!Language::Japanese()) {
        if (lf.GetFont() != -1) font.SetSize(lf.GetFont(), true);
        x = TruncInt(lf.GetX(static_cast<float>(x)));
        y = TruncInt(lf.GetY(static_cast<float>(y)));
        anchor = lf.GetAnchor(anchor);
    }
    // Has to come before the measuring: both the text width and CommandHeight depend on the font
    // set in g.
    const FontScope size(g, font);
    const int width = g.StringWidth(str);
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, font.GetHeight(), anchor);
    const int height = CommandHeight(g);
    const bool lit = active && AppData::IsTopForm(form);
    // Taken before SetColor below, since it reads the row's own colour from g.
    const int32_t color = TextColor(g, lit, selectTextColor);
    if (lit)
        FillButton(g, {left - margin, top - 1, width + 2 * margin, height},
                   AppData::COLOR_COMMAND_BG);
    // This colour stays in g after the return, so a caller drawing several rows has to set its own
    // again.
    g.SetColor(color);
    g.DrawString(str, left, top);
    if (cursor) DrawFinger(g, left + width + margin + 7, top + 6, form, frame);
    // Larger than the plate by 4 pixels left and right and 1 above and below: a text of 40 with a
    // margin of 3 has a plate of 46 and a touch width of 54.
    return {left - margin - 4, top - 2, width + 2 * margin + 8, height + 2};
}

Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active,
                bool cursor, const FormBase* form, int frame) {
    const int height = CommandHeight(g);
    // The form isn't asked here; it matters only for the finger.
    const int32_t color = TextColor(g, active, AppData::COLOR_COMMAND_TEXT);
    if (active) FillButton(g, {x, y - 1, w, height}, AppData::COLOR_COMMAND_BG);
    DrawFixedText(g, str, x, y, w, color, anchor);
    if (cursor) DrawFinger(g, x + w + 7, y + 6, form, frame);
    return {x, y - 1, w, height};
}

Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
               int margin, bool cursor, const FormBase* form, int frame, int32_t selectTextColor,
               bool shadow) {
    const int width = g.StringWidth(str), height = g.GetFont().GetHeight();
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    const bool lit = active && AppData::IsTopForm(form);
    const int32_t color = TextColor(g, lit, selectTextColor);
    if (lit)
        g.FillRect(left - margin, top - 1, width + 2 * margin, height + 2,
                   AppData::COLOR_SELECT_BG);
    // Goes first, a pixel to the right and down, so that the text covers it. Its colour is passed
    // along and doesn't touch the one in g.
    if (shadow) g.DrawString(str, left + 1, top + 1, Graphics::TEXT_ANCHOR, Graphics::BLACK);
    g.SetColor(color);
    g.DrawString(str, left, top);
    if (cursor) DrawFinger(g, left + width + margin + 7, top + 6, form, frame);
    // The same rectangle as the highlight, unlike that of a command.
    return {left - margin, top - 1, width + 2 * margin, height + 2};
}

Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active,
               bool cursor, const FormBase* form, int frame) {
    const int height = g.GetFont().GetHeight();
    const int32_t color = TextColor(g, active, AppData::COLOR_SELECT_TEXT);
    if (active) g.FillRect(x, y - 1, w, height + 2, AppData::COLOR_SELECT_BG);
    DrawFixedText(g, str, x, y, w, color, anchor);
    if (cursor) DrawFinger(g, x + w + 7, y + 6, form, frame);
    // One pixel less above and below than the highlight, which is 2 higher than the font.
    return {x, y, w, height};
}

}  // namespace vadrin::toolkit
