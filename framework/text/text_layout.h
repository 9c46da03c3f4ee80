// One text set into lines: tags for colour, size, style, alignment and pictures, breaks at the
// width of its box, and the typewriter that reveals it. The owner calls SetText, then Frame once an
// update and Draw. Texts without an owner are drawn by the static operations, which keep their
// layouts for the next frame.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"
#include "framework/text/font.h"
#include "framework/text/text_format.h"

namespace tovan::orrin::ui {

class TextLayout {
public:
    struct TextBlock {  // letters of one look, or one picture
        Font font_;
        int32_t color_ = 0, borderColor_ = -1;  // -1: no border
        std::string text_;
        float x_ = 0, y_ = 0, width_ = 0;  // from the corner of the box
        int32_t length_ = 0;               // signs, as the typewriter counts them
        int32_t blink_ = 0, blinkCnt_ = 0;
        bool isBold_ = false, isButton_ = false, isPictograph_ = false;
        std::vector<std::string> pictographParam_;
    };

    TextLayout();
    /// `autoScale`: the letters shrink until the text fits the height of the box.
    TextLayout(bool autoScale, bool localizeFontEnable);
    void Init();
    void Dispose();

    /// Translates and lays out. What is set below takes effect with the next text.
    void SetText(std::string_view text);
    const std::string& GetText() const { return text_; }

    void SetColor(int32_t color) { color_ = color; }
    int32_t GetColor() const { return color_; }
    void SetAnchor(int anchor) { anchor_ = anchor; }
    int GetAnchor() const { return anchor_; }
    void SetSize(float w, float h) { width_ = w, height_ = h; }  // -1: no limit
    void SetLineSpace(int lineSpace) { lineSpace_ = lineSpace; }
    int GetLineSpace() const { return lineSpace_; }
    void SetTextFormat(bool enable) { format_ = enable; }  // "、" and "。" hang over the line's end
    void SetGraphicsScale(float scaleRatio) { scaleRatio_ = scaleRatio; }
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }
    void SetMultiLine(bool enable) { multiLine_ = enable; }
    void SetFontSize(int size);
    void SetFont(const Font& font);
    Font& GetFont() { return font_; }
    void SetTextCheckSize(int size);

    const std::vector<TextBlock>& GetTextBlocks() const { return textBlocks_; }
    int GetHeight() const;
    int GetNextHeight() const;  // of what the typewriter has revealed
    int GetLineHeight() const;
    int GetLineStep() const { return GetLineHeight() + lineSpace_; }
    int GetTextWidth() const;
    float GetTextWidthF() const { return textWidth_; }
    int GetRenderingWidth() const { return static_cast<int>(width_); }
    int GetRenderingHeight() const { return static_cast<int>(height_); }
    float GetRenderingWidthF() const { return width_; }
    float GetRenderingHeightF() const { return height_; }
    int GetRenderingFontSize() const;  // -1: no text
    int GetLength() const { return length_; }

    /// Draws with the box at (x, y); `scrollV` moves the text up inside it.
    void Draw(Graphics& g, float x, float y, int scrollV = 0);

    // The typewriter. Speed 1000 reveals a sign every 50 ms; other languages type 1.5 times as
    // fast.
    void Frame();
    void Reset();
    void SetSpeed(int speed);
    int GetSpeed() const { return speed_; }
    void Flush();  // reveals everything
    bool IsEnd() const;
    int GetPosition() const { return pos_; }  // thousandths of a sign

    // Texts without a layout of their own.
    static void Draw(Graphics& g, std::string_view text, float x, float y, int32_t color,
                     int anchor);
    static void Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y,
                     int32_t color, int anchor);
    static void Draw(Graphics& g, std::string_view text, float x, float y, float w, float h,
                     int32_t color, int lineSpace, int anchor);
    static void Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y,
                     float w, float h, int32_t color, int lineSpace, int anchor);
    static float StringWidthF(const TextFormat& format, Font& font, std::string_view text);
    static float StringWidthF(Font& font, std::string_view text);
    static int StringWidth(const TextFormat& format, Font& font, std::string_view text);
    static int StringWidth(Font& font, std::string_view text);
    static void ClearCache();
    static void SetCacheSize(int size);
    static int GetCacheSize();

    /// Fills the placeholders, then puts in the words of SetReplaceWord.
    static std::string Replace(std::string_view text, std::string_view args);
    static void SetReplaceWord(std::string_view from, std::string_view to);
    static std::string RemoveTag(std::string_view text);
    static std::string RemovePositionTag(std::string_view text);
    static std::string RemoveColorTag(std::string_view text);

    // Pictures that a text names by key: "<pic=key>".
    static Pictograph& AddPictograph(std::string_view key, std::shared_ptr<Seb> seb, int frame,
                                     int wait, int x, int y, int margin, int scale,
                                     bool enableColor);
    static Pictograph* GetPictograph(std::string_view key);
    static void RemovePictograph(std::string_view key);
    static void ClearPictographs();
    static void SetPictographVisible(bool visible);
    static bool IsPictographVisible();

    static void SetRenderRectVisible(bool visible);
    static bool GetRenderRectVisible();

private:
    std::vector<TextBlock> textBlocks_;
    Font font_;
    int32_t color_ = 0;
    std::string text_;
    int32_t length_ = 0;
    float width_ = -1, height_ = -1;
    int32_t pos_ = 0, speed_ = 1000;
    int64_t beginTime_ = 0;  // 0: the typewriter has not started
    int32_t lineSpace_ = 0, anchor_ = 17;
    float textWidth_ = 0;
    float scaleRatio_ = 100;
    int32_t frame_ = 0, draw_ = 0;
    int32_t textCheckSize_ = 0;
    bool format_ = false, autoScale_ = false, multiLine_ = true, localizeFontEnable_ = true;
    bool adjustFontSize_ = false, overArea_ = false;
};

}  // namespace tovan::orrin::ui
