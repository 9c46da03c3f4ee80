// Boxes and panels of the host. Only one text or language panel is open at a time.
#include "framework/bridge/language_list.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/j_thread.h"
#include "framework/shell/app/i_application.h"
#include "host/host.h"

namespace tovan::orrin::native {

namespace {

host::Panels& Panels() { return *host::get().panels; }

std::optional<host::Answer> closedPanel;  // the answer, from its arrival until it is taken

bool IsFinish() {
    if (!closedPanel) closedPanel = Panels().answer();
    return closedPanel.has_value();
}

host::Answer TakeAnswer() {
    if (!IsFinish()) return {};
    return *std::exchange(closedPanel, std::nullopt);
}

/// Stops the catching up for the time that the player takes.
template <class Work>
auto WhileInactive(Work work) {
    return IApplication::RunOnUiThread(
        [&work] {
            if (IApplication* app = IApplication::GetCurrentApp()) app->Deactivate();
            return work();
        },
        true);
}

}  // namespace

int TovanPlugin::ShowDialog(int type, const std::string& title, const std::string& msg,
                            const Text& buttons) {
    return WhileInactive([&] { return Panels().message(type, title, msg, buttons.value_or("")); });
}

std::array<TovanPlugin::Text, 2> TovanPlugin::ShowFepPanel(const std::string& title,
                                                           const std::string& text, int mode,
                                                           const std::string& positive,
                                                           const std::string& negative,
                                                           int maxLength) {
    return WhileInactive([&] {
        StartFepPanel(title, text, mode, positive, negative, maxLength);
        while (!IsFinish()) JThread::Sleep(10);
        return GetFepPanelResult();
    });
}

std::string TovanPlugin::ImeOnBlock(const std::string& text, int, int inputMode) {
    auto [confirmed, typed] = ShowFepPanel("", text, inputMode, "OK", "Cancel", 0);
    return confirmed ? typed.value_or(text) : text;
}

void TovanPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode,
                                const std::string& positive, const std::string& negative, int) {
    IApplication::RunOnUiThread(
        [&] {
            closedPanel.reset();
            Panels().askText(title, text, mode, positive, negative);
        },
        true);
}

bool TovanPlugin::IsFepPanelFinish() { return IApplication::RunOnUiThread(IsFinish, true); }

std::array<TovanPlugin::Text, 2> TovanPlugin::GetFepPanelResult() {
    host::Answer answer = IApplication::RunOnUiThread(TakeAnswer, true);
    return {answer.choice ? Text(answer.text) : std::nullopt, answer.text};
}

void TovanPlugin::StartLanguagePanel(const std::vector<std::string>& languages, int index,
                                     const Text& customPackLocation, int mode) {
    WhileInactive([&] {
        closedPanel.reset();
        Panels().askLanguage(MakeLanguageList(languages, index, customPackLocation, mode));
    });
}

bool TovanPlugin::IsLanguagePanelFinish() { return IsFepPanelFinish(); }

std::array<TovanPlugin::Text, 2> TovanPlugin::GetLanguagePanelResult() {
    host::Answer answer = IApplication::RunOnUiThread(TakeAnswer, true);
    return {answer.choice ? Text(std::to_string(*answer.choice)) : std::nullopt, answer.text};
}

void TovanPlugin::ShowToast(const std::string& text, int) {
    IApplication::RunOnUiThread([&] { Panels().toast(text); }, true);
}

}  // namespace tovan::orrin::native
