// One text set into lines: tags for colour, size, style, alignment and pictures, breaks at the
// width of its box, and the typewriter that reveals it. The owner calls SetText, then Frame once an
// update and Draw. Texts without an owner are drawn by the static operations, which keep their
// layouts for the next frame.
//
// Tags: <co=ff0000> or <co=255,0,0> colour, <si=24> size, <st=1> style, <bl=10> blinks every 10
// frames, <bo=000000> bold with a border; each ends with </co> and so on. <po=rb> aligns right and
// bottom, <br> breaks the line, <pic=key,frame,wait,x,y> and <btn=frame,layer> are pictures.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "framework/text/font.h"
#include "framework/text/text_format.h"

namespace tovan::orrin::ui {

class TextLayout {
public:
    struct Picture {  // what a tag says about it; what it leaves out is none
        std::string key;
        // Frame (-1: runs), wait, x, y; or frame, layer.
        std::array<std::optional<int32_t>, 4> values;
    };
    struct TextBlock {  // letters of one look, or one picture
        Font font_;
        int32_t color_ = 0, borderColor_ = -1;  // -1: no border
        std::string text_;
        float x_ = 0, y_ = 0, width_ = 0;  // from the corner of the box
        int32_t length_ = 0;               // signs, as the typewriter counts them
        int32_t blink_ = 0, blinkCnt_ = 0;
        bool isBold_ = false, isButton_ = false, isPictograph_ = false;
        Picture picture_;
    };

    TextLayout();
    /// `autoScale`: the letters shrink until the text fits the height of the box.
    TextLayout(bool autoScale, bool localizeFontEnable);
    void Init();
    void Dispose() { *this = TextLayout(); }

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
    void SetMultiLine(bool enable) { multiLine_ = enable; }  // lines break at the width
    void SetTextFormat(bool enable) { format_ = enable; }  // "、" and "。" hang over the line's end
    void SetGraphicsScale(float scaleRatio) { scaleRatio_ = scaleRatio; }
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }
    void SetFontSize(int size);
    void SetFont(const Font& font);
    Font& GetFont() { return font_; }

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

    // Texts without a layout of their own (text_layout_cache.cpp).
    static void Draw(Graphics& g, std::string_view text, float x, float y, int32_t color,
                     int anchor);
    static void Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y,
                     int32_t color, int anchor);
    static void Draw(Graphics& g, std::string_view text, float x, float y, float w, float h,
                     int32_t color, int lineSpace, int anchor);
    static void Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y,
                     float w, float h, int32_t color, int lineSpace, int anchor);
    static float StringWidthF(const TextFormat& format, const Font& font, std::string_view text);
    static float StringWidthF(const Font& font, std::string_view text);
    static int StringWidth(const TextFormat& format, const Font& font, std::string_view text);
    static int StringWidth(const Font& font, std::string_view text);
    static void ClearCache();
    /// Empties it. It grows when one frame needs more texts, so that none is laid out twice in a
    /// row.
    static void SetCacheSize(int size);
    static int GetCacheSize();

    /// Fills the placeholders, then puts in the words of SetReplaceWord.
    static std::string Replace(std::string_view text, std::string_view args = {});
    static void SetReplaceWord(std::string_view from, std::string_view to);
    static std::string RemoveTag(std::string_view text);
    static std::string RemovePositionTag(std::string_view text);
    static std::string RemoveColorTag(std::string_view text);

    // Pictures that a text names by key: "<pic=key>".
    static Pictograph& AddPictograph(std::string_view key, Ref<Seb> seb, int frame, int wait, int x,
                                     int y, int margin, int scale, bool enableColor);
    static Pictograph* GetPictograph(std::string_view key);  // null: none
    static void RemovePictograph(std::string_view key);
    static void ClearPictographs();
    static void SetPictographVisible(bool visible);
    static bool IsPictographVisible();
    /// Texts drawn meanwhile leave them out, as borders and shadows do.
    class WithoutPictographs {
    public:
        WithoutPictographs() { SetPictographVisible(false); }
        ~WithoutPictographs() { SetPictographVisible(before_); }
        WithoutPictographs(const WithoutPictographs&) = delete;
        WithoutPictographs& operator=(const WithoutPictographs&) = delete;

    private:
        const bool before_ = IsPictographVisible();
    };

    // For developers: frames around the boxes, red ones where a text was shrunk below a size.
    static void SetRenderRectVisible(bool visible);
    static bool GetRenderRectVisible();
    void SetTextCheckSize(int size);  // -1: the size of the font

private:
    class Setter;
    friend class Setter;

    void SetLines();
    void FitLines();  // the same, in letters small enough for the box
    void DrawCheckFrames(Graphics& g, float x, float y) const;
    void DrawBlock(Graphics& g, const TextBlock& block, float x, float y, float boxY,
                   int length) const;
    void DrawPictograph(Graphics& g, const TextBlock& block, float x, float y, float boxY) const;

    std::vector<TextBlock> textBlocks_;
    Font font_;
    int32_t color_;
    std::string text_;
    int32_t length_ = 0;
    float width_ = -1, height_ = -1, textWidth_ = 0;
    int32_t pos_ = 0, speed_ = 1000;
    int64_t beginTime_ = 0;  // 0: the typewriter has not started
    int32_t lineSpace_ = 0, anchor_ = 17;
    float scaleRatio_ = 100;  // of the drawing that the lines were set for
    int32_t draw_ = 0;        // draws so far
    int32_t textCheckSize_ = 0;
    bool autoScale_, localizeFontEnable_;
    bool format_ = false, multiLine_ = true;
    bool adjustFontSize_ = false;  // the scale of the language pack has been taken out of the size
    bool overArea_ = false;        // reaches out of the box: cut when drawn
};

}  // namespace tovan::orrin::ui
