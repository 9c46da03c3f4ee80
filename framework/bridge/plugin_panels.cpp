// Boxes and panels of the host, or the framework's own where Config asks for them. Only one text or language
// panel is open at a time.
#include "framework/bridge/language_list.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/j_thread.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/library/library_forms.h"
#include "host/host.h"

namespace tovan::orrin::native {

namespace {

host::Panels& Panels() { return *host::get().panels; }

std::optional<host::Answer> closedPanel;  // the answer, from its arrival until it is taken

Ref<LanguageSelectForm> languageDialog;  // until its answer is taken

IApplication& App() { return *Ptr(IApplication::GetCurrentApp()); }

// The host is asked only while no answer is kept, so this can be polled again and again without
// touching an answer that waits for TakeAnswer.
bool IsFinish() {
    if (!closedPanel) closedPanel = Panels().answer();
    return closedPanel.has_value();
}

// Taking empties the slot, so an answer is handed out once. Without one the result is a default
// host::Answer.
host::Answer TakeAnswer() {
    if (!IsFinish()) return {};
    return *std::exchange(closedPanel, std::nullopt);
}

/// Stops the catching up for the time that the player takes.
template <class Work>
auto WhileInactive(Work work) {
    return IApplication::RunOnUiThread(
        [&work] {
            // The application is deactivated before the panel opens, because work() may block for
            // as long as the player likes. There may be no current application yet, hence the
            // test.
            if (IApplication* app = IApplication::GetCurrentApp()) app->Deactivate();
            return work();
        },
        true);
}

// The first text is set only if the player confirmed, the second is what was typed in either case:
// "abc" confirmed gives {"abc", "abc"}, cancelled it gives {nullopt, "abc"}.
std::array<TovanPlugin::Text, 2> TakeText() {
    const host::Answer answer = TakeAnswer();
    return {answer.choice ? TovanPlugin::Text(answer.text) : std::nullopt, answer.text};
}

std::array<TovanPlugin::Text, 2> WaitForText(const std::string& title, const std::string& text,
                                             int mode, const std::string& positive,
                                             const std::string& negative) {
    return WhileInactive([&] {
        // An answer left over from an earlier panel that nobody fetched would end the wait below
        // at once.
        closedPanel.reset();
        // From here the thread is held, with a look at the panel every 10 ms, until an answer has
        // come.
        Panels().askText(title, text, mode, positive, negative);
        while (!IsFinish()) JThread::Sleep(10);
        return TakeText();
    });
}

}  // namespace

int TovanPlugin::ShowDialog(int type, const std::string& title, const std::string& msg,
                            const Text& buttons) {
    // Nothing is shown in this case; the caller learns from NO_ANSWER that the host was not asked.
    if (Config::GUI_DIALOG) return Dialog::NO_ANSWER;
    return WhileInactive([&] { return Panels().message(type, title, msg, buttons.value_or("")); });
}

std::array<TovanPlugin::Text, 2> TovanPlugin::ShowFepPanel(const std::string& title,
                                                           const std::string& text, int mode,
                                                           const std::string& positive,
                                                           const std::string& negative, int) {
    // The framework's own input panel is reached only through StartFepPanel, which doesn't wait
    // for the player.
    if (Config::GUI_INPUTPANEL) throw TovanException("the blocking panel is not available");
    return WaitForText(title, text, mode, positive, negative);
}

std::string TovanPlugin::ImeOnBlock(const std::string& text, int, int inputMode) {
    auto [confirmed, typed] = WaitForText("", text, inputMode, "OK", "Cancel");
    // Cancelling gives the original text back, not what was typed.
    return confirmed ? typed.value_or(text) : text;
}

// Returns as soon as the panel is open. The caller then polls IsFepPanelFinish until it is true
// and fetches the text with GetFepPanelResult; all three choose the panel by
// Config::GUI_INPUTPANEL, so it must not change in between.
void TovanPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode,
                                const std::string& positive, const std::string& negative, int) {
    IApplication::RunOnUiThread(
        [&] {
            if (Config::GUI_INPUTPANEL)
                return App().StartGUI_Input(title, text, mode, positive, negative);
            closedPanel.reset();
            Panels().askText(title, text, mode, positive, negative);
        },
        true);
}

bool TovanPlugin::IsFepPanelFinish() {
    return IApplication::RunOnUiThread(
        [] { return Config::GUI_INPUTPANEL ? App().IsEndGUI() : IsFinish(); }, true);
}

std::array<TovanPlugin::Text, 2> TovanPlugin::GetFepPanelResult() {
    return IApplication::RunOnUiThread(
        []() -> std::array<Text, 2> {
            if (!Config::GUI_INPUTPANEL) return TakeText();
            // Unlike the host's panel, which still reports the typed text after a cancel, this one
            // gives neither text without OK.
            if (App().GetGUI_Result() != Dialog::BUTTON_OK) return {};
            return {App().GetGUI_InputText(), App().GetGUI_InputText()};
        },
        true);
}

void TovanPlugin::StartLanguagePanel(const std::vector<std::string>& languages, int index,
                                     const Text& customPackLocation, int mode) {
    WhileInactive([&] {
        if (Config::FORM_LANGUAGESELECT) {
            // The reference is kept besides the form manager's, so that GetLanguagePanelResult can
            // still ask the form after it has closed.
            languageDialog = MakeRef<LanguageSelectForm>(languages, index, customPackLocation);
            FormManagerBase::GetInstance()->Push(languageDialog);
        } else {
            closedPanel.reset();
            Panels().askLanguage(MakeLanguageList(languages, index, customPackLocation, mode));
        }
    });
}

// A form covers whoever asks: he is not updated again before it has closed.
bool TovanPlugin::IsLanguagePanelFinish() {
    // In a HATCH build this is true without a look at the panel, so a result fetched before the
    // answer has come is built from a default host::Answer.
    return Config::FORM_LANGUAGESELECT || Config::BUILD_TYPE == Config::BUILDTYPE_HATCH ||
           IApplication::RunOnUiThread(IsFinish, true);
}

std::array<TovanPlugin::Text, 2> TovanPlugin::GetLanguagePanelResult() {
    return IApplication::RunOnUiThread(
        []() -> std::array<Text, 2> {
            if (Config::FORM_LANGUAGESELECT) {
                // The exchange lets go of the form, so a second call finds none and returns empty
                // results.
                const Ref<LanguageSelectForm> form = std::exchange(languageDialog, nullptr);
                return form ? form->GetResults() : LanguageSelectForm::Results();
            }
            const host::Answer answer = TakeAnswer();
            // The choice travels as decimal text: choice 2 becomes "2", and no choice becomes
            // nullopt.
            return {answer.choice ? Text(std::to_string(*answer.choice)) : std::nullopt,
                    answer.text};
        },
        true);
}

void TovanPlugin::ShowToast(const std::string& text, int) {
    IApplication::RunOnUiThread([&] { Panels().toast(text); }, true);
}

}  // namespace tovan::orrin::native
