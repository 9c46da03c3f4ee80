// A font: size, style and face of the texts that are drawn and measured with it. A plain value,
// copied freely. The class also keeps what holds for all fonts: the letters of the current
// language, the scale that a language pack asks for, and whether translated texts are set smaller
// than the Japanese they replace.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/names.h"
#include "framework/text/text_format.h"
#include "host/screen.h"

namespace tovan::orrin::ui {

class Font {
public:
    static constexpr int SIZE_SMALL = 0, SIZE_MEDIUM = 1, SIZE_LARGE = 2;  // 12, 24 and 30 pixels
    static constexpr int STYLE_PLAIN = 0, STYLE_BOLD = 1, STYLE_ITALIC = 2;
    static constexpr int FACE_SYSTEM = 0, FACE_MONOSPACE = 1, FACE_PROPORTIONAL = 2;

    Font() { Init(); }

    /// Back to 12 pixels, plain.
    void Init();
    void Copy(const Font& font) { *this = font; }
    bool Equals(const Font& font) const;
    /// Afterwards every width is 0.
    void Dispose() { disposed_ = true; }

    /// A size of 0 to 2 names one of the sizes above when `usePreset` is set; all others are
    /// pixels.
    void SetSize(int size, bool usePreset);
    int GetSize() const { return size_; }
    void SetHeight(int pixels);                  // exactly, whatever the scale of the language pack
    int GetHeight() const { return usedSize_; }  // pixels, with the scale of the language pack
    float GetWidth() const { return static_cast<float>(usedSize_) * 0.5f; }
    void SetStyle(int style) { style_ = style; }
    int GetStyle() const { return style_; }
    void SetFace(int face) { face_ = face; }
    int GetFace() const { return face_; }
    int GetFontScale() const { return fontScale_; }
    /// Texts are measured and drawn as pictures of whole texts. A context keeps its own choice, whatever font it gets.
    void SetUseFontTexture(bool use) { useFontTexture_ = use; }
    bool IsUseFontTexture() const { return useFontTexture_; }
    static int GetFontTextureScale();  // of the letters in those pictures, in percent

    void Draw(Graphics& g, std::string_view text, float x, float y) const;

    // Widths in pixels of the 240 pixel screen, of the text as it will be drawn: translated, and
    // with its tags when it has any. From a worker thread they wait for the main thread.
    int StringWidth(std::string_view text) const { return StringWidth({}, text); }
    int StringWidth(const TextFormat& format, std::string_view text) const;
    float StringWidthF(std::string_view text) const { return StringWidthF({}, text); }
    float StringWidthF(const TextFormat& format, std::string_view text) const;
    // The same, always through the layout of tagged texts.
    int StringWidth2(std::string_view text) const { return StringWidth2({}, text); }
    int StringWidth2(const TextFormat& format, std::string_view text) const;
    float StringWidthF2(std::string_view text) const { return StringWidthF2({}, text); }
    float StringWidthF2(const TextFormat& format, std::string_view text) const;
    /// Of the signs as they stand: no translation, no tags, no change of size. Main thread.
    float PlainWidth(std::string_view text) const;
    /// The same in device pixels, when drawn so large there.
    float DeviceWidth(std::string_view text, int size) const;

    void UpdateFontScale();  // to the present one of the language pack

    // Translated texts are set smaller: 12 pixels become 10 in English and 11 in Korean.
    bool IsNeedLocalizeScale() const;
    int GetLocalizeScale() const;
    static void LockLocalizeSetting();
    static void UnlockLocalizeSetting();
    static void PushLocalizeSetting(bool scale);
    static void PopLocalizeSetting();
    static void ClearLocalizeSettings();
    /// Translated texts keep their size to the end of the block.
    struct FullSize {
        FullSize() { PushLocalizeSetting(false); }
        ~FullSize() { PopLocalizeSetting(); }
        FullSize(const FullSize&) = delete;
        FullSize& operator=(const FullSize&) = delete;
    };
    /// The text drawn meanwhile has its size already.
    class SizeLock {
    public:
        explicit SizeLock(bool lock = true);
        ~SizeLock();
        SizeLock(const SizeLock&) = delete;
        SizeLock& operator=(const SizeLock&) = delete;

    private:
        bool before_;
    };

    static void SetScale(int percent);  // of all fonts, from the language pack
    static int GetScale();
    static void SetOffset(float offset);
    float GetOffset() const;

    /// The letters of the current language: "Fonts/default-fr-ca", "-fr", "-en" or none of these
    /// behind "Fonts/default", the first that is packaged. Null without any.
    static const host::Face* GetDefaultGUIFont();

private:
    int32_t size_ = SIZE_SMALL, style_ = STYLE_PLAIN, face_ = FACE_PROPORTIONAL;
    int32_t usedSize_ = 12, fontScale_ = 100;
    bool usePreset_ = true, disposed_ = false, useFontTexture_ = false;
};

}  // namespace tovan::orrin::ui
