/*
 * Sizes fonts, measures texts and finds the letters for the current language. A font keeps the
 * size it was asked for and the pixels derived from it by the common scale. Widths go to the UI
 * thread, are translated and laid out, and finally measured by the host in device pixels. The
 * settings behind this are shared by the fonts, and the chosen letters are kept until the
 * language's revision changes.
 */
#include "framework/text/font.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <optional>
#include <vector>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"
#include "framework/text/text_place.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

// Pixels of the preset sizes 0, 1 and 2, before scaling.
constexpr std::array<int32_t, 3> HEIGHT = {12, 24, 30};

// Languages whose letters the fonts for English and Japanese lack, or space like Japanese.
constexpr std::string_view LIKE_RUSSIAN = " be bg el kk ky mk mn ro sr tg uk vi ";

// What holds for all fonts. Main thread, like all drawing.
struct Settings {
    std::atomic<int32_t> scale = 100;  // workers make fonts, too, to measure texts
    float offset = 0;
    bool lock = false;                // a text is being drawn in its reduced size
    std::vector<bool> localizeScale;  // the last one holds; none: as configured

    std::optional<uint32_t> revision;  // of the language when the letters were chosen
    const host::Face* letters = nullptr;
} settings;

// Tries names from the most exact to the plain default and takes the first that yields a face. For
// "uk" these are "-uk", "-ru", "-en" or "-ja", and the bare name. Null without a host or if none
// loads.
const host::Face* FindLetters(const std::string& language) {
    host::Gui* gui = host::get().gui;
    const host::Files* files = host::get().files;
    if (!gui || !files) return nullptr;
    const std::string code = StringEx::ToLowerCase(language);
    std::vector<std::string> names;
    if (!code.empty()) {
        size_t country = code.find('-');
        // Keeps two parts of the code at most: "zh-hant-tw" gives "-zh-hant" here and "-zh" below.
        if (country != code.npos)
            names.push_back("-" + code.substr(0, code.find('-', country + 1)));
        names.push_back("-" + code.substr(0, country));
        // The blanks on both sides make sure that only a whole code matches, not a piece of the
        // list.
        if (LIKE_RUSSIAN.find(" " + code.substr(0, country) + " ") != LIKE_RUSSIAN.npos)
            names.push_back("-ru");
    }
    names.push_back(Language::Japanese() ? "-ja" : "-en");  // what a pack leaves out is English
    names.push_back("");
    for (const std::string& name : names) {
        const std::string font = "Fonts/default" + name;
        bool packaged = files->has(font + ".ttf") || files->has(font + ".otf");
        if (!packaged && !name.empty()) continue;  // only the last one would be missed
        if (const host::Face* face = gui->face(font)) return face;
    }
    return nullptr;
}

}  // namespace

void Font::Init() {
    // Has to precede SetSize, which multiplies by it.
    fontScale_ = settings.scale;
    face_ = FACE_PROPORTIONAL;
    SetSize(SIZE_SMALL, true);
    SetStyle(STYLE_PLAIN);
}

bool Font::Equals(const Font& font) const {
    return face_ == font.face_ && size_ == font.size_ && style_ == font.style_;
}

void Font::SetSize(int size, bool usePreset) {
    size_ = size;
    usePreset_ = usePreset;
    bool preset = usePreset && size >= 0 && size < static_cast<int>(HEIGHT.size());
    // Only sizes 0 to 2 are looked up, and only on request; others are pixels already. At a scale
    // of 150, preset 1 becomes 24 * 150 / 100 = 36, and size 9 becomes 13, as the fraction is
    // dropped.
    usedSize_ = (preset ? HEIGHT[static_cast<size_t>(size)] : size) * fontScale_ / 100;
}

// Takes the pixels as they are, without applying the scale.
void Font::SetHeight(int pixels) {
    size_ = usedSize_ = pixels;
    fontScale_ = settings.scale;  // nothing left to follow
    usePreset_ = false;
}

// A font keeps the scale it was made with until this is called. It computes from the size asked
// for, so rounding doesn't add up over several changes.
void Font::UpdateFontScale() {
    if (fontScale_ == settings.scale) return;
    fontScale_ = settings.scale;
    SetSize(size_, usePreset_);
}

void Font::Draw(Graphics& g, std::string_view text, float x, float y) const {
    const FontScope font(g, *this);
    g.DrawString(text, x, y);
}

// --- Widths --------------------------------------------------------------------------------------

int Font::StringWidth(const TextFormat& format, std::string_view text) const {
    // The small addition keeps a width that floating point left just short, such as 11.995, from
    // losing a whole pixel.
    return static_cast<int>(StringWidthF(format, text) + 0.01f);
}

// Called on another thread, it runs itself again on the UI thread and returns that result. The
// text is translated before it is measured; a disposed font gives 0.
float Font::StringWidthF(const TextFormat& format, std::string_view text) const {
    if (disposed_) return 0;
    if (!IApplication::CheckUiThread())
        return IApplication::RunOnUiThread([&] { return StringWidthF(format, text); }, true);
    Language::SharedText shown = Language::Translate(text);
    // Tags would be counted as letters here. The untranslated text is handed on.
    if (Graphics::PeekAutoTextLayout() && shown->find('<') != shown->npos)
        return StringWidthF2(format, text);
    return TextPlace(format, *this, 0, 0, 0).font.PlainWidth(*shown);
}

int Font::StringWidth2(const TextFormat& format, std::string_view text) const {
    return static_cast<int>(StringWidthF2(format, text) + 0.01f);
}

float Font::StringWidthF2(const TextFormat& format, std::string_view text) const {
    if (disposed_) return 0;
    if (!IApplication::CheckUiThread())
        return IApplication::RunOnUiThread([&] { return StringWidthF2(format, text); }, true);
    return TextLayout::StringWidthF(format, *this, text);
}

float Font::PlainWidth(std::string_view text) const {
    // Measured as large as it will be drawn, since letters take up whole device pixels.
    const float ratio = IApplication::GetScaleRatio(false);
    // The ratio is a percentage. At 200, a font of 12 is measured at 24, and a result of 130
    // device pixels is returned as 65. The 0.001 guards the truncation against a product just
    // below a whole number.
    const int size = TruncInt(ratio * static_cast<float>(usedSize_) / 100 + 0.001f);
    return DeviceWidth(text, size) * 100 / ratio;
}

// Takes and returns device pixels; PlainWidth converts on both sides. Without a host GUI the width
// is 0.
float Font::DeviceWidth(std::string_view text, int size) const {
    host::Gui* gui = host::get().gui;
    if (!gui || disposed_ || text.empty()) return 0;
    if (useFontTexture_)
        return TovanPlugin::GetFontTextureSize(std::string(text),
                                               size * GetFontTextureScale() / 100)[0];
    return gui->width(text, {GetDefaultGUIFont(), size, style_, {}});
}

int Font::GetFontTextureScale() { return Config::ORRIN_EDITOR ? 75 : 100; }

// --- Translated texts are set smaller ------------------------------------------------------------

bool Font::IsNeedLocalizeScale() const {
    // The last pushed setting overrides the configuration, even if it is false.
    bool enabled = settings.localizeScale.empty() ? Config::LOCALIZE_FONT_SCALE
                                                  : settings.localizeScale.back();
    // While the lock is on, a text is already being drawn reduced, and would shrink a second time.
    return enabled && !settings.lock && usedSize_ > 5 && !Language::Japanese();
}

int Font::GetLocalizeScale() const {
    std::string code = Language::GetLanguageCode();
    bool dense = StringEx::EqualsIgnoreCase(code.substr(0, 2), "ko") ||
                 StringEx::EqualsIgnoreCase(code.substr(0, 2), "zh");
    // Size 12 becomes 10, or 11 for Korean and Chinese. Size 9 would become 7, but the limit below
    // holds it at 8.
    int size = TruncInt((dense ? 0.98f : 0.83f) * static_cast<float>(usedSize_) + 0.1f);
    return usedSize_ > 9 ? size : std::max(size, usedSize_ - 1);  // small letters lose one pixel
}

void Font::LockLocalizeSetting() { settings.lock = true; }
void Font::UnlockLocalizeSetting() { settings.lock = false; }
// Each push needs a pop, or the setting stays in force for later texts. A pop too many does
// nothing.
void Font::PushLocalizeSetting(bool scale) { settings.localizeScale.push_back(scale); }
void Font::PopLocalizeSetting() {
    if (!settings.localizeScale.empty()) settings.localizeScale.pop_back();
}
void Font::ClearLocalizeSettings() { settings.localizeScale.clear(); }

// Can only add the lock, never lift one from outside; the destructor restores the state found, so
// these nest.
Font::SizeLock::SizeLock(bool lock) : before_(settings.lock) { settings.lock |= lock; }
Font::SizeLock::~SizeLock() { settings.lock = before_; }

// --- Of all fonts --------------------------------------------------------------------------------

void Font::SetScale(int percent) { settings.scale = percent; }
int Font::GetScale() { return settings.scale; }
void Font::SetOffset(float offset) { settings.offset = offset; }
// The offset is meant for letters of 12 pixels and grows with the size: 2 becomes 4 at 24.
float Font::GetOffset() const { return settings.offset * static_cast<float>(usedSize_) / 12; }

const host::Face* Font::GetDefaultGUIFont() {
    uint32_t revision = Language::Revision();
    // The revision is unset at first, so the first call always searches. A null result is kept as
    // well, and isn't searched for again until the revision changes.
    if (settings.revision == revision) return settings.letters;
    settings.revision = revision;
    settings.letters = FindLetters(Language::GetLanguageCode());
    TextLayout::ClearCache();  // they were measured with the old letters
    return settings.letters;
}

}  // namespace tovan::orrin::ui
