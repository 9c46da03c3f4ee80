/*
 * Collects a label, a text box and two buttons, passes their texts to the plugin's panel and hands
 * the answer to the subclass's ComponentAction. Start_iOS opens the panel and returns, after which
 * Update polls for the end; Show gets its answer within the one call. Both ways meet in Answer,
 * which stores the typed text before it reports a button.
 */
#include "framework/shell/panels/fep_panel.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/text/language.h"

namespace tovan::orrin::panel {

Label::Label(const std::string& text) : text_(Language::TranslateText(text, true)) {}

Button::Button(const std::string& text)
    : label_(Language::TranslateSoftLabel(Language::TranslateText(text, true))) {}

TextBox::TextBox(const std::string& text, int, int, int) : text_(text) {
    std::erase(text_, FepPanel::END_MARK);
}

void FepPanel::Add(const Ref<Component>& component) {
    if (auto label = component.As<Label>()) label_ = label;
    if (auto text = component.As<TextBox>()) text_ = text;
    // The order of adding decides: the first button becomes btn1_, and a later one takes or
    // replaces btn2_.
    if (auto button = component.As<Button>()) (btn1_ ? btn2_ : btn1_) = button;
}

void FepPanel::Start_iOS(int maxLen) {
    TovanPlugin::StartFepPanel(label_->text_, text_->text_, text_->mode_, btn1_->label_,
                               btn2_->label_, maxLen);
    current_ = shared_from_this();
    delay_ = 2;
}

bool FepPanel::Update() {
    // After a start the first call counts 2 down to 1 and returns; the second reaches 0 and asks
    // the plugin.
    if (Config::ORRIN_EDITOR && --delay_ > 0) return false;
    if (!TovanPlugin::IsFepPanelFinish()) return false;
    std::shared_ptr<FepPanel> self = std::move(current_);  // the action may open it again
    Answer(TovanPlugin::GetFepPanelResult());
    return true;
}

void FepPanel::Show() {
    Log::Info(
        "入力パネルはiPhone対応に向けて処理をブロックさせず、qzv.paenl.MainPanel.Show() "
        "の第二引数にイベントハンドラを指定する方式に書き換えてください。");
    Answer(TovanPlugin::ShowFepPanel(label_->text_, text_->text_, text_->mode_, btn1_->label_,
                                     btn2_->label_, text_->maxLength_));
}

void FepPanel::Answer(const std::array<std::optional<std::string>, 2>& result) {
    const auto& [confirmed, text] = result;
    text_->text_ = text.value_or("");
    ComponentAction(confirmed ? *btn1_ : *btn2_, BUTTON_PRESSED, 0);
}

int FepPanel::GetStringLength(std::string_view text) {
    int length = 0;
    for (char16_t c : StringEx::ToUnits(text)) {
        bool half = (c >= 0x20 && c <= 0x7E) || (c >= 0xFF61 && c <= 0xFF9F);
        // "Aｱ漢" gives 1 + 1 + 2 = 4.
        length += half ? 1 : 2;
    }
    return length;
}

}  // namespace tovan::orrin::panel
