#include "framework/shell/panels/dialog.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

namespace {

std::vector<std::string> LabelsOf(int type) {
    std::vector<std::string> labels{"了解"};
    if (type == Dialog::DIALOG_YESNO) labels = {"はい", "いいえ"};
    if (type == Dialog::DIALOG_YESNOCANCEL) labels = {"はい", "いいえ", "中止"};
    for (std::string& label : labels) label = Language::TranslateText(label, true);
    return labels;
}

}  // namespace

Dialog::Dialog(int type, const std::string& title)
    : type_(type), title_(Language::TranslateText(title, true)) {}

void Dialog::SetText(const std::string& msg) {
    Array<std::string> parts = StringUtil::Split(msg, "\t");
    std::string text = parts.Length() > 0 ? Language::TranslateText(parts[0], true) : "";
    msg_ = StringUtil::Replace(text, "<br>", "\n");
    url_ = parts.Length() > 1 ? std::optional(parts[1]) : std::nullopt;
}

int Dialog::Show() {
    std::optional<std::string> labels;
    for (const std::string& label : cmds_.empty() ? LabelsOf(type_) : cmds_) {
        labels = labels ? *labels + "," + label : label;
    }
    return IApplication::RunOnUiThread(
        [&] {
            int answer = TovanPlugin::ShowDialog(type_, title_, msg_, labels);
            if (url_ && (answer == BUTTON_YES || answer == BUTTON_OK)) Canvas::OpenBrowser(*url_);
            // What was pressed meanwhile was meant for the box.
            Canvas::GetInstance()->ClearKeyBuffer();
            return answer;
        },
        true);
}

}  // namespace tovan::orrin::ui
