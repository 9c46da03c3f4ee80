#include "framework/shell/panels/fep_panel.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/string_ex.h"

namespace tovan::orrin::panel {

void FepPanel::Start() {
    current_ = shared_from_this();
    TovanPlugin::StartFepPanel(label_, text_, inputMode_, positive_, negative_, maxLength_);
}

bool FepPanel::Update() {
    if (!TovanPlugin::IsFepPanelFinish()) return false;
    std::shared_ptr<FepPanel> self = std::move(current_);  // OnButton may open it again
    auto [confirmed, text] = TovanPlugin::GetFepPanelResult();
    text_ = text.value_or("");
    OnButton(confirmed.has_value());
    return true;
}

int FepPanel::GetStringLength(std::string_view text) {
    int length = 0;
    for (char16_t c : StringEx::ToUnits(text)) {
        bool half = (c >= 0x20 && c <= 0x7E) || (c >= 0xFF61 && c <= 0xFF9F);
        length += half ? 1 : 2;
    }
    return length;
}

}  // namespace tovan::orrin::panel
