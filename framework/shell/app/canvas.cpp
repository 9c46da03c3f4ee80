// Soft keys, screen, banner, browser; painting is in canvas_paint.cpp, keys and fingers in files of their own.
#include "framework/shell/app/canvas.h"

#include <algorithm>
#include <cmath>

#include "framework/bridge/ad_mob_view.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/online/http/http.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/font.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

namespace {

// Holds the one shared canvas, which is made and set up on first request, and answers for soft
// keys, screen size, banner, browser and cursor. Soft labels live in two arrays: setters write the
// first, UpdateSoftLabel copies it to the second, and key searches read the second alone. Banner
// and browser work is handed to the UI thread, while fullscreen and vibration go to TovanPlugin. A
// link passes through ForThisPhone, which may replace a store link by one for the other phone, and
// then through ToWebAddress before the host opens it.
constexpr float SIDE_LIMIT = 8;  // the screen cursor keeps this far from the edges
constexpr int SCREENCURSOR_RESUME_MAX = 12;
constexpr std::string_view STORE_LINK = "market://details?id=";

// Labels are stored in lower case because FindSoftKey lowers just the shown one before it
// compares. "Back" and "BACK" therefore give one entry.
void AddLabel(std::vector<std::string>& labels, const std::string& label) {
    std::string lower = StringEx::ToLowerCase(label);
    if (std::find(labels.begin(), labels.end(), lower) == labels.end()) labels.push_back(lower);
}

/// Null on a machine without adverts.
std::shared_ptr<AdMobView> MakeAdMobView() {
    const AdMobPlugin::Handle view = AdMobPlugin::CreateAdMobView(
        Config::AD_SIZE, AdMobPlugin::ChooseAdUnitId(Config::AD_UNIT_ID), Config::AD_LOCATION);
    return view ? std::make_shared<AdMobView>(view) : nullptr;
}

/// The package that a link into the store names; none for other addresses.
std::optional<std::string> StorePackage(const std::string& url) {
    const size_t found = url.find(STORE_LINK);
    if (found == url.npos) return std::nullopt;
    const size_t begin = found + STORE_LINK.size();
    // Without a delimiter the search gives npos, and substr then takes everything to the end. A
    // prefix followed by "a.b&x=1" gives "a.b"; one followed by nothing gives an empty name, not
    // none.
    return url.substr(begin, url.find_first_of("?&#/", begin) - begin);
}

/// The other phone's store knows an application by a number, which the list of applications has: if it can
/// be had, that of the edition in the player's language.
std::optional<GameAppli> FindInOtherStore(const std::string& package) {
    // Both sides are yes or no, so for a player without Japanese any edition but the Japanese one
    // suits.
    auto suits = [](const GameAppli& app) {
        return (app.Language == "ja") == Language::Japanese();
    };
    std::optional<GameAppli> best;
    for (const GameAppli& app : TovanBase::GetInstance()->GetAppList(false, false)) {
        const bool named = StringEx::EqualsIgnoreCase(app.AndPkg.value_or(""), package) ||
                           StringEx::EqualsIgnoreCase(app.IOSPkg.value_or(""), package);
        // Skipping entries without a number lets ForThisPhone dereference IOSId of whatever is
        // returned.
        if (!named || app.IOSId.value_or("").empty()) continue;
        // The first usable entry is a fallback that gives way to the first one that suits; after
        // that none replaces it.
        if (!best || (suits(app) && !suits(*best))) best = app;
    }
    return best;
}

/// A link as this build's phone understands it. None: a developer was told that it leads nowhere.
std::optional<std::string> ForThisPhone(const std::string& url) {
    const auto package = StorePackage(url);
    // Other builds pass a store link on unchanged, and ToWebAddress makes a web page of it later.
    if (!package || Config::APPLI_TYPE != Config::APPLITYPE_IPHONE) return url;
    const auto app = FindInOtherStore(*package);
    if (!app && Config::DEBUG) {
        Dialog dialog(Dialog::DIALOG_ERROR, "OpenBrowser");
        dialog.SetText(
            "ﾊﾟｯｹｰｼﾞ「" + *package +
            "」からAppleIdへの変換に失敗しました。\n共有DBに登録されているか確認してください。");
        dialog.Show();
        return std::nullopt;
    }
    // A Japanese edition numbered 123 gives "/jp/app/id123?mt=8" behind the store's address, any
    // other "/app/id123?mt=8".
    return Config::URL_STORE + (app && app->Language == "ja" ? "/jp" : "") + "/app/id" +
           (app ? *app->IOSId : "") + "?mt=8";
}

}  // namespace

int Canvas::lastOpenBrowserFrame_ = -1;

// With `make` false the result is null until some other call has made the canvas.
Canvas* Canvas::GetInstance(bool make) {
    static std::unique_ptr<Canvas> instance;
    if (!instance && make) {
        instance.reset(new Canvas());
        // The instance is already in place here, so a call to GetInstance from within Init finds
        // it and doesn't make a second one.
        instance->Init();
    }
    return instance.get();
}

void Canvas::Init() {
    for (const char* label : {"戻る", "Back", "中止", "Cancel"}) RegistBackSoftLabel(label);
    for (const char* label : {"メニュー", "ﾒﾆｭｰ", "Menu"}) RegistMenuSoftLabel(label);
    InitJoystick();
    InitScreenCursor();
    // Must follow InitScreenCursor, which would set pointer and cursor back to the corner.
    SetScreenPointer(static_cast<float>(GetWidth() / 2), static_cast<float>(GetHeight() / 2));
    UpdateAdMobView();
    if (IApplication* app = IApplication::GetCurrentApp())
        app->RunOnUpdate([this] { ProbeDepth(); });
}

// --- Soft keys

void Canvas::SetSoftLabel(const SoftLabel& left, const SoftLabel& right, const SoftLabel& soft3,
                          const SoftLabel& soft4) {
    // Changes only what is asked for. A third or fourth label that is left out becomes an absent
    // key, even if it was there before.
    softLabel_ = {left, right, soft3, soft4};
}

// The whole array is copied, so labels still waiting from the other overload take effect now too.
// A type outside 0 to 3 throws.
void Canvas::SetSoftLabel(int type, const SoftLabel& label) {
    softLabel_.at(type) = label;
    UpdateSoftLabel();
}

void Canvas::UpdateSoftLabel() { showSoftLabel_ = softLabel_; }
const SoftLabel& Canvas::GetSoftLabel(int id) const { return showSoftLabel_.at(id); }

void Canvas::RegistBackSoftLabel(const std::string& label) { AddLabel(backSoftLabels_, label); }
void Canvas::RegistMenuSoftLabel(const std::string& label) { AddLabel(menuSoftLabels_, label); }
void Canvas::UnregistBackSoftLabel(const std::string& label) {
    std::erase(backSoftLabels_, StringEx::ToLowerCase(label));
}
void Canvas::UnregistMenuSoftLabel(const std::string& label) {
    std::erase(menuSoftLabels_, StringEx::ToLowerCase(label));
}

// The order of `labels` counts before the position of the key: with "Back" on the left and "戻る" on
// the right, the right key wins, because Init registers "戻る" first. Absent keys are passed over,
// and `count` may not exceed 4.
int32_t Canvas::FindSoftKey(const std::vector<std::string>& labels, int count) const {
    static constexpr std::array<int32_t, 4> keys{KEY_SOFT1, KEY_SOFT2, KEY_SOFT3, KEY_SOFT4};
    for (const std::string& label : labels) {
        for (int i = 0; i < count; ++i) {
            const SoftLabel& shown = GetSoftLabel(i);
            if (shown && StringEx::ToLowerCase(*shown) == label) return keys[i];
        }
    }
    return -1;
}

int32_t Canvas::GetShowBackSoftKey() const { return FindSoftKey(backSoftLabels_, 2); }

// --- Screen

int Canvas::GetWidth() const { return TovanPlugin::GetWidth(); }

int Canvas::GetHeight() const {
    if (std::isnan(aspectRatio_)) return TovanPlugin::GetHeight();
    // The 0.01 makes up for rounding in the float: a ratio set from 480 by 800 is about 166.67,
    // and at a width of 480 the product may fall just short of 800 and lose a row when cut.
    return TruncInt(aspectRatio_ * static_cast<float>(GetWidth()) / 100 + 0.01f);
}

void Canvas::SetAspectRatio(int width, int height) {
    aspectRatio_ = static_cast<float>(height) * 100 / static_cast<float>(width);
}
// NaN marks that no ratio is set; GetHeight tests for it with isnan, since NaN never equals
// itself.
void Canvas::SetAspectRatio() { aspectRatio_ = std::numeric_limits<float>::quiet_NaN(); }
int Canvas::GetStatusBarPosition() const { return TovanPlugin::GetStatusBarPosition(); }
int Canvas::GetStatusBarHeight() const { return TovanPlugin::GetStatusBarHeight(); }
bool Canvas::IsFullscreen() const { return TovanPlugin::IsFullscreen(); }

// While the form manager is capturing, the request is dropped and not made up for later.
void Canvas::Fullscreen(bool enable) {
    FormManagerBase* forms = FormManagerBase::GetInstance();
    if (!forms || !forms->IsCapturing()) TovanPlugin::Fullscreen(enable);
}

// --- Banner

bool Canvas::UpdateAdMobView() {
    if (updateAdMobViewRun_ || !IApplication::GetReadyAd() || Config::ORRIN_EDITOR) return false;
    // Nothing to do when a wanted banner exists or an unwanted one doesn't.
    if (Config::ADMOB_ENABLE == (admobView_ != nullptr)) return false;
    // Set before the job is handed over, so that further calls don't queue a second one, which
    // would undo the first.
    updateAdMobViewRun_ = true;
    IApplication::RunOnUiThread(
        [this] {
            updateAdMobViewRun_ = false;
            // The member is emptied before Dispose, so GetAdMobView no longer hands out a banner
            // that is going away. If none can be made it stays null, and a later update tries
            // again.
            if (admobView_) std::exchange(admobView_, nullptr)->Dispose();
            else admobView_ = MakeAdMobView();
        },
        false);
    return true;
}

// --- Browser

bool Canvas::OpenBrowser(const std::string& url) {
    try {
        // The job holds `url` by reference and supplies the return value, so it has to be finished
        // before this function returns.
        return IApplication::RunOnUiThread(
            [&url] {
                const std::optional<std::string> link = ForThisPhone(url);
                if (!link) return false;
                IApplication::SetOpenBrowsing();
                // The forms hear of the link before the browser is asked to open it, and without
                // the language parameter, which ToWebAddress adds afterwards.
                FormManagerBase::ProcessEvent(AppEventType::Browser, {*link});
                lastOpenBrowserFrame_ = IApplication::TotalFrames();
                return host::get().web->browse(ToWebAddress(*link));
            },
            true);
    } catch (const std::exception& error) {
        Log::Info("ブラウザの起動に失敗しました。" + Http::WithoutQuery(url), &error);
        return false;
    }
}

/// The address with the language of the player; a link into the store of phones becomes its web page.
std::string Canvas::ToWebAddress(std::string url) {
    std::string parameter = (url.find('?') == std::string::npos ? "?" : "&") + std::string("_lh=") +
                            Language::GetLanguageCode();
    // The parameter goes before a fragment: with language "ja", "a?x=1#top" becomes
    // "a?x=1&_lh=ja#top". Without a '#', rfind gives npos and min turns that into the end.
    url.insert(std::min(url.rfind('#'), url.size()), parameter);

    const auto package = StorePackage(url);
    if (!package) return url;
    return Config::URL_STORE + "/store/apps/details?id=" + *package +
           "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dtitle";
}

// --- Device

std::string Canvas::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return TovanPlugin::ImeOnBlock(text, displayMode, inputMode);
}

void Canvas::Vibrator(bool on) {
    // The type is spelled out because a plain 100 would be ambiguous between the bool and the
    // int64_t overload. False does nothing; it doesn't stop a vibration.
    if (on) Vibrator(int64_t{100});
}
void Canvas::Vibrator(int64_t ms) { Vibrator(std::array<int64_t, 2>{0, ms}); }
void Canvas::Vibrator(std::span<const int64_t> pattern) { TovanPlugin::Vibrator(pattern); }

// --- Screen cursor: only kept, since there is no pad that would move it

std::optional<std::array<float, 2>> Canvas::GetScreenCursor() const {
    return IsPointingMode() ? std::optional(screenCursor_) : std::nullopt;
}

void Canvas::InitScreenCursor() {
    screenPointer_ = screenCursor_ = {0, 0};
    screenCursorResumptionFrame_ = screenCursorDrawFrame_ = 0;
}

void Canvas::SetScreenPointer(float x, float y) {
    screenPointer_ = {x, y};
    SetScreenCursor(x, y);
}

void Canvas::SetScreenCursor(float x, float y) {
    // At a width of 480, x is held between 8 and 472: 500 becomes 472, while the pointer set by
    // SetScreenPointer keeps 500.
    float right = static_cast<float>(GetWidth()) - SIDE_LIMIT;
    float bottom = static_cast<float>(GetHeight()) - SIDE_LIMIT;
    screenCursor_ = {std::min(std::max(x, SIDE_LIMIT), right),
                     std::min(std::max(y, SIDE_LIMIT), bottom)};
}

void Canvas::JumpScreenCursor(float x, float y) {
    SetScreenCursor(x, y);
    screenCursorResumptionFrame_ = SCREENCURSOR_RESUME_MAX;
}

void Canvas::DrawScreenCursor(Graphics&) {
    // Draws nothing; the counter runs from 0 to 191 and starts over.
    screenCursorDrawFrame_ = (screenCursorDrawFrame_ + 1) % 192;
}

}  // namespace tovan::orrin::ui
