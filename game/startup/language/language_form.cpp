#include "game/startup/language/language_form.h"

#include <optional>
#include <utility>

#include "framework/bridge/language_list.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/numbers.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/touch/touch_event.h"
#include "game/screen/surface/game_view.h"
#include "game/state/app/form_manager.h"

namespace vadrin::form {

namespace {

constexpr int BUTTON_VALUE = 20160614;
constexpr int MARGIN = 20;  // from the view's edge to the button's middle
constexpr int32_t PRESSED_LIGHT = Graphics::Argb(0x80FFFFFF);

int Place(int length, bool middle, bool end) {
    return middle ? length / 2 : end ? length - MARGIN : MARGIN;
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
    if (!globe || !Language::IsLanguageSwitch()) return;
    callback_ = std::move(callback);
    {
        const bool pressed = GameView::GetInstance()->CheckTouch(GameView::ID_DLGSEL, BUTTON_VALUE);
        std::optional<BlendModeScope> lit;
        if (pressed) lit.emplace(g, Graphics::BLEND_COLOR, PRESSED_LIGHT);
        const float scale = pressed ? 0.55f : 0.5f;
        const MatrixScope half(g, Matrix::ScaleTemporary(scale, scale));
        Tovanlib::resource().DrawSeb(g, x, y, Tovanlib::BUTTON_LANGUAGE);
    }
    const Sprite sprite = globe->GetSprite(0, 0);
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + sprite.TransX / 2, y + sprite.TransY / 2,
                       sprite.W / 2, sprite.H / 2, BUTTON_VALUE);
}

bool LanguageForm::OnButtonTouch(const TouchEvent& event) {
    const TouchComponent& touched = *event.component;
    if (touched.id != GameView::ID_DLGSEL || touched.value != BUTTON_VALUE) return true;
    if (event.type == TouchEvent::TYPE_UP)
        FormManager::GetInstance()->Push(MakeRef<LanguageForm>());
    return false;
}

// ---- The list

bool LanguageForm::Update() {
    MyFormBase::Update();
    if (!std::exchange(start_, true)) {
        OpenPanel();
    } else if (TovanPlugin::IsLanguagePanelFinish()) {
        const auto answer = TovanPlugin::GetLanguagePanelResult()[0];
        Pop();
        if (answer) Choose(JInteger::ParseInt(*answer));
    }
    return true;
}

void LanguageForm::OpenPanel() {
    languages_ = Language::GetSystemLanguagePackFiles();
    std::vector<std::string> names;
    int inUse = 0;
    for (const Language::PackFile& language : languages_) {
        if (language.name == Language::GetLanguagePackFile())
            inUse = static_cast<int>(names.size());
        names.push_back(language.title);
    }
    TovanPlugin::StartLanguagePanel(
        names, inUse, Language::GetCustomLanguagePackLocation(),
        Language::IsLanguageCreate() ? PANEL_NORMAL : PANEL_WITHOUT_TEMPLATE);
}

void LanguageForm::Choose(int row) {
    if (row < 0 || row >= std::ssize(languages_)) return;
    const std::string& pack = languages_[row].name;
    if (pack == Language::GetLanguagePackFile()) return;
    if (Language::SetLanguagePack(pack, std::nullopt, true) && callback_) callback_();
}

}  // namespace vadrin::form
