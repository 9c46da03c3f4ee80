/*
 * Turns a text into blocks that fit its box and reveals them over time. SetText puts in the
 * replacement words, looks for a controller wording, sets the lines and rewinds the typewriter;
 * Frame then moves the position on by the clock. The position counts thousandths of a sign, and
 * the signs of all blocks together give its end.
 */
#include "framework/text/text_layout.h"

#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

TextLayout::TextLayout() : TextLayout(!Language::Japanese(), true) {}

TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : autoScale_(autoScale), localizeFontEnable_(localizeFontEnable) {
    Init();
}

void TextLayout::Init() {
    textBlocks_.clear();
    font_ = Font();
    color_ = Graphics::BLACK;
    text_.clear();
    length_ = 0;
    width_ = height_ = -1;
    textWidth_ = 0;
    pos_ = 0;
    speed_ = 1000;
    beginTime_ = 0;
    lineSpace_ = Graphics::GetLineSpace();
    anchor_ = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP;
    scaleRatio_ = IApplication::GetScaleRatio(false);
    format_ = false;
    multiLine_ = true;
}

void TextLayout::SetFontSize(int size) {
    // Makes the next SetText take the scale out of the new size.
    adjustFontSize_ = false;
    font_.SetSize(size, true);
}

void TextLayout::SetFont(const Font& font) {
    adjustFontSize_ = false;
    font_ = font;
}

void TextLayout::SetTextCheckSize(int size) {
    if (Config::DEBUG) textCheckSize_ = size;
}

void TextLayout::SetText(std::string_view text) {
    text_ = Replace(text);
    if (auto console = Language::TranslateConsoleText(text_)) text_ = *console;
    pos_ = 0;
    beginTime_ = 0;
    // The flag stops each further text from changing the size again. The scale is divided out
    // twice: at 50, a height of 20 becomes 80.
    if (!std::exchange(adjustFontSize_, true) && multiLine_)
        font_.SetSize(font_.GetHeight() * 100 / Font::GetScale() * 100 / Font::GetScale(), false);
    FitLines();
    length_ = 0;
    for (const TextBlock& block : textBlocks_) length_ += block.length_;
}

void TextLayout::FitLines() {
    SetLines();
    if (!autoScale_ || height_ <= 0) return;
    const Font before = font_;  // the next text begins at the full size again
    auto tooLarge = [&] {
        // One pixel too many is allowed: a box of 40 takes a text of 41.
        return multiLine_ ? height_ + 1 < static_cast<float>(GetHeight())
                          : width_ > 0 && width_ < textWidth_;
    };
    for (int size = font_.GetHeight(); size > 1 && tooLarge();) {
        font_.SetHeight(--size);
        // Smaller letters break elsewhere, so each size needs its lines set anew.
        SetLines();
    }
    // A text that is still taller makes the box grow to it.
    if (multiLine_) height_ = std::max(height_, static_cast<float>(GetHeight()));
    font_ = before;
}

// --- Measures ------------------------------------------------------------------------------------

int TextLayout::GetHeight() const {
    float height = 0;
    for (const TextBlock& block : textBlocks_)
        if (!block.text_.empty())
            height = std::max(height, block.y_ + static_cast<float>(block.font_.GetHeight()));
    // Adding 0.9 before the cut rounds up: 30.5 gives 31.
    return textBlocks_.empty() ? 0 : TruncInt(height + 0.9f);
}

int TextLayout::GetNextHeight() const {
    int64_t now = JSystem::CurrentTimeMillis();
    // A typewriter that has not started counts as 50 ms old, as in Frame.
    int64_t begin = beginTime_ == 0 ? now - 50 : beginTime_;
    int64_t signs =
        std::clamp<int64_t>((now - begin) * speed_ / 50, 0, int64_t{length_} * 1000) / 1000;
    int height = 0;
    for (const TextBlock& block : textBlocks_) {
        // A block counts with its full height as soon as its first sign is due.
        if (signs <= 0) break;
        signs -= block.length_;
        if (block.text_.empty()) continue;
        height = std::max(height, TruncInt(block.y_ + static_cast<float>(block.font_.GetHeight())));
    }
    return height;
}

int TextLayout::GetLineHeight() const {
    return textBlocks_.empty() ? font_.GetHeight() : textBlocks_.front().font_.GetHeight();
}

int TextLayout::GetTextWidth() const { return TruncInt(textWidth_ + 0.9f); }

int TextLayout::GetRenderingFontSize() const {
    return textBlocks_.empty() ? -1 : textBlocks_.front().font_.GetHeight();
}

// --- Typewriter ----------------------------------------------------------------------------------

void TextLayout::Frame() {
    int64_t now = JSystem::CurrentTimeMillis();
    if (beginTime_ == 0) beginTime_ = now - 50;  // the first sign shows at once
    // At speed 1000, 125 ms give 2500, two signs and a half.
    int64_t pos = std::min((now - beginTime_) * speed_ / 50, int64_t{length_} * 1000);
    pos_ = std::max(pos_, static_cast<int32_t>(pos));  // never back, whatever the clock says
    // The count covers two spans: with a blink of 10 it runs from 0 to 19 and starts over.
    for (TextBlock& block : textBlocks_)
        if (block.blink_ > 0) block.blinkCnt_ = (block.blinkCnt_ + 1) % (2 * block.blink_);
}

void TextLayout::Reset() {
    pos_ = 0;
    beginTime_ = 0;
}

// GetSpeed returns the changed value, 1500 for 1000.
void TextLayout::SetSpeed(int speed) { speed_ = Language::Japanese() ? speed : speed * 3 / 2; }

void TextLayout::Flush() {
    pos_ = length_ * 1000;
    // The start is set back by about the time the text would have needed, so that the clock agrees
    // with the position: 10 signs at speed 1000 make 500 ms. Speed 0 has no such time and must not
    // divide.
    int64_t duration = speed_ == 0 ? 0 : int64_t{length_} * 1000 * 1000 / speed_;
    beginTime_ = JSystem::CurrentTimeMillis() - duration / 20;
}

// An empty text has ended from the start.
bool TextLayout::IsEnd() const { return pos_ >= length_ * 1000; }

}  // namespace tovan::orrin::ui
