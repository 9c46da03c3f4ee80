// Texts of a context: translated, placed by their anchor, then drawn as labels of the host. On the
// screen they wait for the flush that closes the form; in an image they wait until it is drawn
// itself.
#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <span>

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/media/image.h"
#include "framework/render/font_textures.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"
#include "framework/text/text_place.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

// Where the copies under a text lie, in units of the outline's width.
using Offsets = std::span<const std::array<float, 2>>;
constexpr std::array<float, 2> OUTLINE[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0},
                                            {1, 0},   {-1, 1}, {0, 1},  {1, 1}};
constexpr std::array<float, 2> SHADOW[] = {{1, 0}, {0, 1}, {1, 1}};
constexpr std::array<float, 2> SHADOW_OF_WRAPPED[] = {{0, -1}, {-1, 0}, {0, 0}};

// Draws the copies in their own colour; the scope gives the old colour back before the caller puts
// the text itself on top. Quality adds rings between text and edge: quality 1 and width 2 give
// rings at 1 and 2, so 16 copies for an outline.
template <class Draw>
void DrawCopies(Graphics& g, int32_t color, Offsets offsets, Draw draw) {
    ColorScope scope(g, color);
    int rings = Graphics::GetOutlineQuality() + 1;
    for (int ring = 1; ring <= rings; ++ring) {
        float d =
            Graphics::GetOutlineWidth() * static_cast<float>(ring) / static_cast<float>(rings);
        for (const auto& [x, y] : offsets) draw(x * d, y * d);
    }
}

// A text that was never set shows itself.
std::string_view OrNull(std::string_view text) { return text.data() ? text : "null"; }

// The copies lose their colour tags, which would otherwise override the colour of the outline or
// shadow. The text on top keeps them and is drawn last. The placed font is pushed because both
// draws use the font of the context.
void DrawTaggedOver(Graphics& g, Offsets offsets, const TextFormat& lf, std::string_view str,
                    float x, float y, int32_t color, int anchor) {
    TextPlace place(lf, g.GetFont(), x, y, anchor);
    FontScope font(g, place.font);
    // The mark keeps the copies from being translated once more.
    const std::string oneColor =
        "\b" + TextLayout::RemoveColorTag(*Language::Translate(OrNull(str)));
    DrawCopies(g, color, offsets, [&](float dx, float dy) {
        g.DrawString2(oneColor, place.x + dx, place.y + dy, place.anchor);
    });
    g.DrawString2(str, place.x, place.y, place.anchor);
}

void DrawWrappedOver(Graphics& g, Offsets offsets, const TextFormat& lf, std::string_view str,
                     float x, float y, float width, int32_t color, int anchor) {
    constexpr int VERTICAL =
        Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
    // Without a vertical anchor the layout gets MIDDLE, while the tests below look at the caller's
    // anchor, so y is then not shifted.
    TextPlace place(lf, g.GetFont(), x, y,
                    anchor & VERTICAL ? anchor : anchor | Graphics::ANCHOR_MIDDLE);
    FontScope font(g, place.font);
    const int height = place.font.GetHeight();
    // The box is one line high, and y moves from the anchor to its top. Halving is in whole
    // numbers: a height of 25 moves it by 12. MIDDLE wins if BOTTOM is set too.
    if (anchor & Graphics::ANCHOR_MIDDLE) place.y -= static_cast<float>(height / 2);
    else if (anchor & Graphics::ANCHOR_BOTTOM) place.y -= static_cast<float>(height);
    // Reads the colour at each call, so the same lambda gives copies inside DrawCopies and the
    // text in its own colour afterwards.
    auto draw = [&](float dx, float dy) {
        TextLayout::Draw(g, OrNull(str), place.x + dx, place.y + dy, width,
                         static_cast<float>(height), g.GetColor(), Graphics::GetLineSpace(),
                         place.anchor);
    };
    if (!offsets.empty()) {
        // Has to be a named object: it lives until the copies are drawn and ends with the block,
        // before the text itself.
        const TextLayout::WithoutPictographs lettersAlone;
        DrawCopies(g, color, offsets, draw);
    }
    draw(0, 0);
}

// Tags count only while automatic text layout is on, line feeds only with a space between lines.
bool NeedsLayout(std::string_view text) {
    return (Graphics::PeekAutoTextLayout() && text.find('<') != text.npos) ||
           (Graphics::GetLineSpace() != 0 && text.find('\n') != text.npos);
}

// `size` in target pixels.
FontTextures::Key GetTextureKey(const Graphics& g, std::string_view text, int size, int32_t color,
                                bool outlined) {
    FontTextures::Key key;
    key.text = OrNull(text);
    key.letters = Font::GetDefaultGUIFont();
    // The scale is in percent: size 30 at 50 makes a picture for size 15.
    key.size = size * Font::GetFontTextureScale() / 100;
    key.color = color | Graphics::BLACK;  // the alpha comes with each draw
    key.bold = outlined;
    // A plain text leaves the outline fields at their defaults, so a change of outline settings
    // does not ask for another picture of it.
    if (outlined) {
        // Width 1 at scale 250 gives 2 pixels, 0.5 at scale 100 is lifted to 1, and 0 stays
        // without an outline.
        const float pixels = Graphics::GetOutlineWidth() * g.GetScale() / 100;
        key.outlineWidth =
            pixels > 0 ? std::max(TruncInt(pixels), 1) : 0;  // a thin one is still seen
        key.outlineQuality = Graphics::GetOutlineQuality();
    }
    return key;
}

Ref<Image> GetTexture(const FontTextures::Key& key) {
    // The frame count goes with each request; RemoveExpiredFontTextures passes the same counter,
    // and the two must stay on one clock.
    return FontTextures::GetInstance().Get(key, IApplication::TotalFrames());
}

// The small addition keeps a product such as 19.9999 from being cut to 19.
int GetLetterSize(float height, float scale) { return TruncInt(scale * height + 0.001f); }

int GetLetterSize(const Graphics& g) {
    return GetLetterSize(static_cast<float>(g.GetFont().GetHeight()), g.GetScale() / 100);
}

}  // namespace

// --- Letters as they stand -----------------------------------------------------------------------

void Graphics::DrawPlainString(std::string_view text, float x, float y, int anchor) {
    DrawLetters(font_, text, x, y, anchor);
}

void Graphics::DrawPlainStringBold(std::string_view text, float x, float y, int32_t color,
                                   int anchor) {
    // With font textures two pictures do: one with the outline, then the plain letters in the
    // context's own colour. Labels and texts in images take the way below, which at quality 0
    // draws the text nine times.
    if (isGUI_ && font_.IsUseFontTexture()) {
        {
            ColorScope scope(*this, color);
            DrawLetters(font_, text, x, y, anchor, true);
        }
        // What is translucent mixes by its queue, not by its turn.
        RenderQueueScope above(*this, renderQueue_ + 1);
        return DrawPlainString(text, x, y, anchor);
    }
    DrawCopies(*this, color, OUTLINE,
               [&](float dx, float dy) { DrawPlainString(text, x + dx, y + dy, anchor); });
    DrawPlainString(text, x, y, anchor);
}

// The end of the way for plain, translated text. It finds the letter size in target pixels, then
// either leaves a task with the target image or, on the screen, applies the anchor itself and goes
// on to a picture or a label.
void Graphics::DrawLetters(const Font& font, std::string_view text, float x, float y, int anchor,
                           bool outlined) {
    // A height below 1 must stop here, as the scale below divides by it.
    if (text.empty() || font.GetHeight() < 1) return;
    RenderMatrixScope matrix(*this, x, y);
    // Letters are as large as the smaller side of the mapped line allows, in its middle.
    const float height = static_cast<float>(font.GetHeight());
    RectangleF line = GetTransRectGUI(0, 0, font.GetWidth(), height);
    // Target pixels per unit, along and across the line; a stretching matrix makes them differ.
    const float scaleX = line.Width() / font.GetWidth(), scaleY = line.Height() / height;
    const float scale = std::min(scaleX, scaleY);
    const int size = GetLetterSize(height, scale);
    if (size < 1) return;
    // Height 20 with scales 1 across the width and 2 down gives letters of 20 pixels in a line of
    // 40; y moves by 5 units, which is 10 pixels, and they sit in the middle.
    y += (height - scale * height / scaleY) * 0.5f;
    if (Image* target = GetTarget()) {  // the anchor is applied when the image is drawn
        Font scaled = font;
        scaled.SetHeight(size);
        auto [left, top] = GetTransPoint(x, y);
        // The task is drawn after this call, so it gets its own copy of the text and a place and
        // size already in target pixels.
        target->AddTextRenderTask({std::string(text), left, top, anchor, color_, scaled});
        return;
    }
    if (!isGUI_) return;
    if (anchor & (ANCHOR_CENTER | ANCHOR_RIGHT)) {
        // The host measures in pixels while x is still in units: 60 pixels at a scale of 2 are 30
        // units, so a centred text moves left by 15. CENTER wins over RIGHT.
        const float width = font.DeviceWidth(text, size) / scaleX;
        x -= anchor & ANCHOR_CENTER ? width * 0.5f : width;
    }
    // Only a text anchored at neither middle nor bottom gets the last shift, which centres a
    // scaled font in its unscaled line: height 40 at font scale 80 would be 50 at full scale, so
    // it moves down by 5. A font scale of 0 is kept out of the division.
    if (anchor & ANCHOR_MIDDLE) y -= height * 0.5f;
    else if (anchor & ANCHOR_BOTTOM) y -= height;
    else if (fontScaleOffsetEnable_ && font.GetFontScale() != 0)
        y += static_cast<float>((font.GetHeight() * 100 / font.GetFontScale() - font.GetHeight()) /
                                2);
    const Letters letters{text, size, scaleX, scaleY, outlined};
    if (font.IsUseFontTexture()) AddFontTexture(letters, x, y);
    else AddLabel(font, letters, x, y);
    if (Config::COUNT_ENABLE) ++Config::drawStringCount;
}

// The current colour under the render mode.
host::Color Graphics::GetLetterColor() const {
    host::Color color = guiStyle_.color;
    const float ratio = static_cast<float>(mode_.src) / 255;
    // In OP_ADD the source ratio fades the alpha, in OP_REPL it darkens the colour and leaves
    // alpha alone: a source of 51 leaves a fifth. Other modes change nothing.
    if (mode_.op == OP_ADD) color.a *= ratio;
    if (mode_.op == OP_REPL) {
        color.r *= ratio;
        color.g *= ratio;
        color.b *= ratio;
    }
    return color;
}

void Graphics::AddLabel(const Font& font, const Letters& letters, float x, float y) {
    const host::TextStyle style{Font::GetDefaultGUIFont(), letters.size, font.GetStyle(),
                                GetLetterColor()};
    auto [left, top] = GetTransPointGUI(x, y);
    if (glRender_) {
        // Only the first glTextCount_ entries are in use; later ones are kept and overwritten, so
        // the list grows just when a batch holds more texts than before.
        if (glTextCount_ == glTextList_.size()) glTextList_.emplace_back();
        GLText& label = glTextList_[glTextCount_++];
        label.x = left;
        label.y = top;
        label.text.assign(letters.text);
        label.style = style;
        // Kept with the label, as the clip may be another one by the time it is drawn.
        label.clip = clipRegion_;
    } else {
        // The host's group has to match the current clip before a label is drawn directly.
        UpdateGUIGroup();
        host::get().gui->label(letters.text, left, top, style);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
    }
}

// --- As pictures of whole texts ------------------------------------------------------------------

void Graphics::AddFontTexture(const Letters& letters, float x, float y) {
    // Taken before the render mode is changed below, because the colour depends on it.
    const int32_t color = ColorToArgb(GetLetterColor());
    const FontTextures::Key key =
        GetTextureKey(*this, letters.text, letters.size, color, letters.outlined);
    const Ref<Image> image = GetTexture(key);
    if (!image) return;
    // The colour has the ratio of the render mode in it already.
    const int alpha = GetColorElements(color).A;
    // Alpha 128 becomes a blend of 128 and 127. OP_REPL is blended even when opaque, since its
    // ratio would otherwise darken the colour a second time. An opaque text in another mode keeps
    // that mode.
    const RenderMode mode =
        alpha < 255 || mode_.op == OP_REPL ? RenderMode{OP_ADD, alpha, 255 - alpha} : mode_;
    const RenderModeScope faded(*this, mode.op, mode.src, mode.dst);
    // Each pixel of the picture falls on one of the target.
    const ImageExpandScope exact(*this, 0);
    const auto [left, top] = GetTransPoint(x, y);
    const auto margin = static_cast<float>(key.outlineWidth);
    const int width = image->GetWidth(), height = image->GetHeight();
    // Moves the picture to a whole pixel and its outline margin outside the letters, in units: a
    // left of 10.4 with margin 1 and scale 2 moves by -0.7 units and lands on pixel 9. Dividing
    // the size by the scale brings it back to its own pixels when drawn.
    DrawScaledImage(image, x + (std::round(left) - left - margin) / letters.scaleX,
                    y + (std::round(top) - top - margin) / letters.scaleY,
                    static_cast<float>(width) / letters.scaleX,
                    static_cast<float>(height) / letters.scaleY, 0, 0, width, height);
}

// Sized by the font and the scale of the context alone, without the matrix, and in the plain
// current colour without the render mode. The text is taken as given, not translated.
Ref<Image> Graphics::GetFontTexture(std::string_view text) const {
    return GetTexture(GetTextureKey(*this, text, GetLetterSize(*this), color_, false));
}

Ref<Image> Graphics::GetFontTextureBold(std::string_view text) const {
    return GetTexture(GetTextureKey(*this, text, GetLetterSize(*this), color_, true));
}

void Graphics::RemoveExpiredFontTextures() {
    FontTextures::GetInstance().RemoveExpired(IApplication::TotalFrames());
}

void Graphics::PushFontTexture(bool use) {
    // Saves only the flag, not the font, so a font set within the block stays when the flag goes
    // back.
    useFontTextureStack_.push_back(font_.IsUseFontTexture());
    font_.SetUseFontTexture(use);
}

void Graphics::PopFontTexture() {
    if (auto before = Take(useFontTextureStack_)) font_.SetUseFontTexture(*before);
}

// --- One line ------------------------------------------------------------------------------------

void Graphics::DrawString(const TextFormat& lf, std::string_view str, float x, float y,
                          int anchor) {
    // Translated first, because a tag or line feed may come in with the translation. If it needs
    // layout, the text as given is handed on, since that way translates for itself.
    Language::SharedText text = Language::Translate(OrNull(str));
    if (NeedsLayout(*text)) return DrawString2(str, x, y, anchor);
    auto sample = Profiler::BeginSample("DrawString");
    TextPlace place(lf, font_, x, y, anchor);
    DrawLetters(place.font, *text, place.x, place.y, place.anchor);
}

void Graphics::DrawString(const TextFormat& lf, std::string_view str, float x, float y, int anchor,
                          int32_t color) {
    ColorScope scope(*this, color);
    DrawString(lf, str, x, y, anchor);
}

void Graphics::DrawString(const TextFormat& lf, int64_t value, float x, float y, int anchor) {
    // Room for the longest value: the smallest int64_t has 19 digits and a sign.
    std::array<char, 20> digits;
    auto end = std::to_chars(digits.begin(), digits.end(), value).ptr;
    DrawString(lf, std::string_view(digits.begin(), end), x, y, anchor);
}

void Graphics::DrawChars(std::string_view data, float x, float y, int off, int len) {
    // Offset and length become start and end: 2 and 3 take the bytes or characters from 2 up to,
    // not including, 5.
    DrawString(StringEx::SubstringJ(data, off, off + len), x, y);
}

// --- With tags -----------------------------------------------------------------------------------

void Graphics::DrawString2(const TextFormat& lf, std::string_view str, float x, float y,
                           int anchor) {
    // The current colour is the one the layout starts from; the overload with a colour only has to
    // set it beforehand.
    TextLayout::Draw(lf, *this, OrNull(str), x, y, color_, anchor);
}

void Graphics::DrawString2(const TextFormat& lf, std::string_view str, float x, float y, int anchor,
                           int32_t color) {
    ColorScope scope(*this, color);
    DrawString2(lf, str, x, y, anchor);
}

// --- Over an outline or a shadow -----------------------------------------------------------------

void Graphics::DrawStringBold(const TextFormat& lf, std::string_view str, float x, float y,
                              int32_t color, int anchor) {
    Language::SharedText text = Language::Translate(OrNull(str));
    // Passes on the format and place as they came, so that TextPlace is applied once, over there.
    if (NeedsLayout(*text)) return DrawStringBold2(lf, str, x, y, color, anchor);
    TextPlace place(lf, font_, x, y, anchor);
    // The plain drawing below uses the font of the context, so the placed one has to be pushed.
    FontScope font(*this, place.font);
    DrawPlainStringBold(*text, place.x, place.y, color, place.anchor);
}

void Graphics::DrawStringShadow(const TextFormat& lf, std::string_view str, float x, float y,
                                int32_t color, int anchor) {
    Language::SharedText text = Language::Translate(OrNull(str));
    if (NeedsLayout(*text)) return DrawStringShadow2(lf, str, x, y, color, anchor);
    TextPlace place(lf, font_, x, y, anchor);
    FontScope font(*this, place.font);
    // With width 2 and quality 0 the copies lie at (2, 0), (0, 2) and (2, 2), to the right and
    // below.
    DrawCopies(*this, color, SHADOW, [&](float dx, float dy) {
        DrawPlainString(*text, place.x + dx, place.y + dy, place.anchor);
    });
    DrawPlainString(*text, place.x, place.y, place.anchor);
}

void Graphics::DrawStringBold2(const TextFormat& lf, std::string_view str, float x, float y,
                               int32_t color, int anchor) {
    DrawTaggedOver(*this, OUTLINE, lf, str, x, y, color, anchor);
}

void Graphics::DrawStringShadow2(const TextFormat& lf, std::string_view str, float x, float y,
                                 int32_t color, int anchor) {
    DrawTaggedOver(*this, SHADOW, lf, str, x, y, color, anchor);
}

// --- Wrapped to a width --------------------------------------------------------------------------

void Graphics::DrawText(const TextFormat& lf, std::string_view str, float x, float y, float width,
                        int anchor) {
    // Without offsets no copies are drawn, so the colour given here goes unused and the text takes
    // the current one.
    DrawWrappedOver(*this, {}, lf, str, x, y, width, color_, anchor);
}

void Graphics::DrawTextBold(const TextFormat& lf, std::string_view str, float x, float y,
                            float width, int32_t color, int anchor) {
    DrawWrappedOver(*this, OUTLINE, lf, str, x, y, width, color, anchor);
}

void Graphics::DrawTextShadow(const TextFormat& lf, std::string_view str, float x, float y,
                              float width, int32_t color, int anchor) {
    DrawWrappedOver(*this, SHADOW_OF_WRAPPED, lf, str, x, y, width, color, anchor);
}

// --- Balloons ------------------------------------------------------------------------------------

void Graphics::AddBalloon(std::shared_ptr<Balloon> balloon, float x, float y) {
    Image* target = GetTarget();
    // On the screen nothing is added; only a target image keeps balloons. The place is mapped now,
    // as the matrix may have changed when the image is drawn.
    if (!target) return;
    auto [left, top] = GetTransPoint(x, y);
    target->AddBalloonRenderTask({std::move(balloon), left, top, offscreen_});
}

// --- Fonts ---------------------------------------------------------------------------------------

void Graphics::SetFont(const Font& font) {
    // Whether pictures are used belongs to the context and not to the font, so the flag is read
    // before the font is replaced and set again after. PushFontTexture thus outlasts a change of
    // font.
    const bool useFontTexture = font_.IsUseFontTexture();
    font_ = font;
    font_.SetUseFontTexture(useFontTexture);
    font_.UpdateFontScale();
}

void Graphics::PushFont() { fontStack_.push_back(font_); }

void Graphics::PushFont(const Font& font) {
    PushFont();
    SetFont(font);
}

void Graphics::PushFont(int fontSize) {
    // A copy gets the new size, so the font saved on the stack keeps its own.
    Font font = font_;
    font.SetSize(fontSize, true);
    PushFont(font);
}

void Graphics::PopFont() {
    // SetFont keeps the present texture flag, so a pop does not bring back the one saved with the
    // font.
    if (auto before = Take(fontStack_)) SetFont(*before);
}

}  // namespace tovan::orrin::ui
