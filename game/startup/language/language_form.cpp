/*
 * Draws the globe, answers its touches and turns the player's choice into a switch, a download or
 * an upload. OnButtonTouch pushes the form; its first Update opens the host's panel, and later
 * ones poll it until the answer can go to CarryOut. Downloads and uploads run in an HttpForm whose
 * functions capture plain values, as the form itself is popped by then. A finished download ends
 * in Switch, just like a pick from the list. The callback and the last address are static and so
 * shared by all these steps.
 */
#include "game/startup/language/language_form.h"

#include <optional>
#include <utility>

#include "framework/bridge/language_list.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/online/http/http.h"
#include "framework/online/lang_pack_requests.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/pass_over.h"
#include "framework/shell/touch/touch_event.h"
#include "framework/storage/crc64.h"
#include "framework/storage/player_prefs.h"
#include "framework/storage/storage.h"
#include "game/menus/sub_form.h"
#include "game/startup/language/http_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

constexpr int BUTTON_VALUE = 20160614;
constexpr int MARGIN = 20;  // from the view's edge to the button's middle
constexpr int32_t PRESSED_LIGHT = Graphics::Argb(0x80FFFFFF);
constexpr size_t LARGEST_PACK = 4 << 20;  // bytes; all texts of the game take a twentieth

// The middle wins over the end, and neither means the near edge: a length of 240 gives 120, 220 or
// 20.
int Place(int length, bool middle, bool end) {
    return middle ? length / 2 : end ? length - MARGIN : MARGIN;
}

/// The pack that the player has downloaded, as a row of the list. Throws when it can't be read.
std::optional<Language::PackFile> OwnPack() {
    // Both are needed: the address becomes the row's name, and the file gives its title and code.
    const std::optional<std::string> address = Language::GetCustomLanguagePackLocation();
    if (!address || !Storage::Exists(Storage::MEDIA_DATAFOLDER, Language::CUSTOM_LANG_FILE))
        return std::nullopt;
    const Language::LanguagePackInfo info = Language::GetLanguagePackInfo(
        Storage::Read(Storage::MEDIA_DATAFOLDER, 0, Language::CUSTOM_LANG_FILE).value());
    // A title "A" by the author "B" is listed as "A@B"; without an author the title stands alone.
    const std::string author = info.Author ? "@" + *info.Author : "";
    return Language::PackFile{info.Title.value_or("") + author, *address, info.Code.value()};
}

/// On a worker. What it throws has a sentence for the player.
Bytes Fetch(const std::string& address) {
    if (!Http::IsAbsolute(address))
        throw TovanException("no address", "アドレスは https:// から<br>入力して下さい");
    Bytes pack;
    if (!PassOver([&] { pack = Http::Connect(address, std::nullopt, false); }))
        throw TovanException("no reply",
                             "ダウンロードできません<br>アドレスと通信を確認して下さい");
    // The size is checked first, so an answer of more than 4194304 bytes is never parsed. The
    // second test only tries to read a code; what it finds is dropped, and the raw bytes go on to
    // Switch.
    if (pack.size() > LARGEST_PACK ||
        !PassOver([&] { Language::GetLanguagePackInfo(pack).Code.value(); }))
        throw TovanException("no pack", "このアドレスに<br>言語パックはありません");
    return pack;
}

/// On a worker: sends the text unless the server has it already. Gives `file` back.
std::string Offer(const std::string& file, const std::string& text) {
    // Only the low 32 bits of the checksum are kept. The check and the upload below must be given
    // the same value, since it stands for the text.
    const auto hash = static_cast<int32_t>(CRC64::GetValue(StringEx::GetBytes(text)));
    if (lang_pack_requests::ConnectLangPackCheck(file, Config::APPLI_VERSION, hash))
        lang_pack_requests::ConnectLangPackSet(file, Config::APPLI_VERSION, hash, text);
    return file;
}

}  // namespace

// ---- The button

void LanguageForm::DrawButton(Graphics& g, Callback callback, int anchor) {
    const auto view = GameView::GetInstance();
    DrawButton(g,
               Place(view->GetGameWidth(), Check(anchor, Graphics::ANCHOR_CENTER),
                     Check(anchor, Graphics::ANCHOR_RIGHT)),
               Place(view->GetGameHeight(), Check(anchor, Graphics::ANCHOR_MIDDLE),
                     Check(anchor, Graphics::ANCHOR_BOTTOM)),
               std::move(callback));
}

void LanguageForm::DrawButton(Graphics& g, int x, int y, Callback callback) {
    const Ref<Seb> globe = Tovanlib::GetSeb(Tovanlib::BUTTON_LANGUAGE);
    // Leaves before the callback is stored and the touch area added, so a button that isn't drawn
    // can't be touched either.
    if (!globe || !Language::IsLanguageSwitch()) return;
    // There is one callback for all screens: the button drawn last decides who hears of a change.
    callback_ = std::move(callback);
    {
        const bool pressed = GameView::GetInstance()->CheckTouch(GameView::ID_DLGSEL, BUTTON_VALUE);
        // The optional lets the light be set only for a pressed button and still last until the
        // globe is drawn; the closing brace takes it back.
        std::optional<BlendModeScope> lit;
        if (pressed) lit.emplace(g, Graphics::BLEND_COLOR, PRESSED_LIGHT);
        const float scale = pressed ? 0.55f : 0.5f;
        const MatrixScope half(g, Matrix::ScaleTemporary(scale, scale));
        Tovanlib::resource().DrawSeb(g, x, y, Tovanlib::BUTTON_LANGUAGE);
    }
    const Sprite sprite = globe->GetSprite(0, 0);
    // The sprite's measures are halved to match the drawing at 0.5. A pressed globe grows to 0.55,
    // but its touch area keeps its size.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + sprite.TransX / 2, y + sprite.TransY / 2,
                       sprite.W / 2, sprite.H / 2, BUTTON_VALUE);

    // The flag is set by the first draw in a debug build, whether or not there is something to
    // warn of, so the layout setting is looked at just once.
    if (Config::DEBUG && !std::exchange(warningTextLayout_, true) &&
        !Graphics::IsAutoTextLayout()) {
        TovanPlugin::ShowToast(
            LT("自動テキストレイアウトが無効になっています。\n"
               "Graphics.SetAutoTextLayout() を使って有効にする事を推奨します。"));
    }
}

bool LanguageForm::OnButtonTouch(const TouchEvent& event) {
    const TouchComponent& touched = *event.component;
    // The id alone isn't enough, as other rows and buttons may share it; the value tells the globe
    // from them.
    if (touched.id != GameView::ID_DLGSEL || touched.value != BUTTON_VALUE) return true;
    // Only the release opens the form, but every other event on the globe is also kept from the
    // screen.
    if (event.type == TouchEvent::TYPE_UP)
        FormManager::GetInstance()->Push(MakeRef<LanguageForm>());
    return false;
}

// ---- The list

LanguageForm::LanguageForm(bool afterFailure)
    : MyFormBase(FORMID_LANGUAGE), mode_(afterFailure ? PANEL_AFTER_FAILURE : PANEL_NORMAL) {}

bool LanguageForm::Init() {
    MyFormBase::Init();
    // Only the normal panel loses its template row; the mode after a failure stays as it was asked
    // for.
    if (mode_ == PANEL_NORMAL && !Language::IsLanguageCreate()) mode_ = PANEL_WITHOUT_TEMPLATE;
    return true;
}

bool LanguageForm::Update() {
    MyFormBase::Update();
    // The first Update only opens the panel. Its end is asked for from the next one on, so an
    // earlier panel's result isn't taken for this one's.
    if (!std::exchange(start_, true)) {
        OpenPanel();
    } else if (TovanPlugin::IsLanguagePanelFinish()) {
        const auto [choice, text] = TovanPlugin::GetLanguagePanelResult();
        // Must come before CarryOut, which may push a form of its own: a later Pop would take that
        // one away. An answer without a choice just closes the form.
        Pop();
        if (choice) CarryOut(JInteger::ParseInt(*choice), text.value_or(""));
    }
    return true;
}

void LanguageForm::OpenPanel() {
    languages_ = Language::GetSystemLanguagePackFiles();
    // A pack of the player's that can't be read costs only its own row, and the list still opens.
    PassOver([&] {
        if (const auto own = OwnPack()) languages_.push_back(*own);
    });
    std::vector<std::string> names;
    // Stays at the first row when no listed pack is the one in use. The names keep the order of
    // languages_, because the host answers with an index into it.
    int inUse = 0;
    for (const Language::PackFile& language : languages_) {
        if (language.name == Language::GetLanguagePackFile())
            inUse = static_cast<int>(names.size());
        names.push_back(language.title);
    }
    // An address typed since the start goes before the stored one, so after a failed download the
    // player can mend it instead of typing it anew.
    if (!langDownloadUrl_) langDownloadUrl_ = Language::GetCustomLanguagePackLocation();
    TovanPlugin::StartLanguagePanel(names, inUse, langDownloadUrl_, mode_);
}

void LanguageForm::CarryOut(int choice, const std::string& text) {
    switch (choice) {
        case host::LanguageList::BY_ADDRESS: return Download(std::string(StringUtil::Trim(text)));
        case host::LanguageList::TEMPLATE: return Upload(text == "ja");
        case host::LanguageList::PAGE: Canvas::OpenBrowser(Config::URL_LANGPACK); return;
    }
    // The special rows are dealt with above, so what is left must be an index: with three
    // languages 0 to 2 count, and other numbers do nothing.
    if (choice < 0 || choice >= std::ssize(languages_)) return;
    const std::string& pack = languages_[choice].name;
    // Choosing the language in use again saves nothing and doesn't call the callback.
    if (pack != Language::GetLanguagePackFile()) Switch(pack, std::nullopt);
}

// `data` holds the bytes of a downloaded pack and is empty for one from the list. When the pack is
// refused, preferences, currency and callback stay untouched.
bool LanguageForm::Switch(const std::string& pack, const std::optional<Bytes>& data) {
    if (!Language::SetLanguagePack(pack, data, true)) return false;
    // On a device of a third language the next start would take the choice for a makeshift.
    PlayerPrefs::SetInt(Language::PREF_LANG_MATCH, 1);
    PlayerPrefs::Save();
    // No window offers the currency, so it follows the language as at every start.
    AppData& game = *AppData::GetInstance();
    game.sysSave_->ints[AppData::SYSSAVEI_CURRENCY] = Language::Japanese() ? 0 : 1;
    game.TrySaveSystem();
    // Comes last, so whoever reloads here already finds the new language and currency.
    if (callback_) callback_();
    return true;
}

// ---- Jobs

void LanguageForm::Download(const std::string& address) {
    langDownloadUrl_ = address;
    const auto job = MakeRef<HttpForm>(
        [address](HttpForm&, HttpForm::ResultData& result) { result.Add("pack", Fetch(address)); },
        [address](HttpForm&, HttpForm::ResultData& result) {
            // A pack that doesn't fit the game is turned down with a message of its own.
            if (result.Succeed && Switch(address, std::any_cast<Bytes>(result.Get("pack")))) return;
            // Reached after a failed download and after a refused pack. The list is pushed first,
            // so that the message lies above it and closing that leads back to the address.
            FormManager& forms = *FormManager::GetInstance();
            forms.Push(MakeRef<LanguageForm>(/*afterFailure=*/true));
            if (!result.Succeed) forms.Push(SubForm::MakeDialog(result.Error));
        });
    // Otherwise the HttpForm would show the error itself and skip the result function, and the
    // list would not come back.
    job->ProcessError = false;
    FormManager::GetInstance()->Push(job);
}

void LanguageForm::Upload(bool japanese) {
    FormManager::GetInstance()->Push(MakeRef<HttpForm>(
        [japanese](HttpForm&, HttpForm::ResultData& result) {
            const auto made = Language::MakeLangPackTemplate(japanese, Config::APPLI_VERSION, true);
            // Without a copy a single file goes out under its own name. With one, "a.csv" becomes
            // "a(org).csv" and "a(cpy).csv", so the two don't overwrite each other.
            if (!made.copyData) return result.Add("orgFile", Offer(made.file, made.orgData));
            const std::string name = made.file.substr(0, made.file.rfind('.'));
            result.Add("orgFile", Offer(name + "(org).csv", made.orgData));
            result.Add("copyFile", Offer(name + "(cpy).csv", *made.copyData));
        },
        [](HttpForm&, HttpForm::ResultData& result) {
            // Runs only after a success, as ProcessError is left on, so "orgFile" is there;
            // "copyFile" is there only when two files were sent. The casts need exactly the
            // std::string that Offer returns.
            std::optional<std::string> copy;
            if (result.HasKey("copyFile"))
                copy = std::any_cast<std::string>(result.Get("copyFile"));
            lang_pack_requests::ConnectLangPackWeb(
                std::any_cast<std::string>(result.Get("orgFile")), copy);
        }));
}

}  // namespace vadrin::form
