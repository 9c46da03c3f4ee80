/*
 * Puts a question to the player, either in a box that blocks until it is answered or as a form
 * whose answer is fetched later. On the form's path Start pushes the form and stores a copy of
 * this object in current_; Update waits for the form to go, writes the answer into the number that
 * both share, and calls the handler. Both paths end in FollowLink.
 */
#include "framework/shell/panels/dialog.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/library/library_forms.h"
#include "framework/text/font.h"
#include "framework/text/language.h"

namespace tovan::orrin::ui {

std::shared_ptr<Dialog> Dialog::current_;

std::vector<Dialog::Button> Dialog::GetButtons(int type, const std::optional<std::string>& cmds) {
    std::vector<Button> own{{"了解", BUTTON_OK}};
    if (type == DIALOG_YESNO || type == DIALOG_YESNOCANCEL)
        own = {{"はい", BUTTON_YES}, {"いいえ", BUTTON_NO}};
    if (type == DIALOG_YESNOCANCEL) own.push_back({"中止", BUTTON_CANCEL});
    for (Button& button : own) button.text = Language::TranslateText(button.text, true);
    if (!cmds) return own;

    const bool numbered = type < DIALOG_INFO || type > DIALOG_YESNOCANCEL;
    std::vector<Button> given;
    for (const std::string& text : StringUtil::Split(*cmds, ",")) {
        const size_t i = given.size();
        // "A,B,C" for DIALOG_YESNO gives 4, 8 and then 2; for a type of 7 it gives 0, 1 and 2.
        const int result = i < own.size() ? own[i].result : BUTTON_CANCEL;
        given.push_back({text, numbered ? static_cast<int>(i) : result});
    }
    return given.empty() ? own : given;
}

Dialog::Dialog(int type, const std::string& title)
    : type_(type), title_(Language::TranslateText(title, true)) {}

void Dialog::SetFont(const Font& font) { font_ = std::make_shared<Font>(font); }

Font Dialog::GetFont() const { return font_ ? *font_ : Font(); }

void Dialog::SetText(const std::string& msg) {
    // Replaced after the translation, so that tabs and breaks in the translated text are caught
    // too.
    const std::string text = StringUtil::Replace(Language::TranslateText(msg, true), "\t", " ");
    msg_ = StringUtil::Replace(text, "<br>", "\n");
}

std::string Dialog::JoinLabels() const {
    std::string labels;
    for (const std::string& label : cmds_) labels += "," + label;
    if (cmds_.empty()) {
        for (const Button& button : GetButtons(type_, {})) labels += "," + button.text;
    }
    // Drops the comma before the first label. GetButtons gives at least one, so there is a comma
    // to drop.
    return labels.substr(1);
}

void Dialog::FollowLink(int answer) const {
    if (url_ && (answer == BUTTON_YES || answer == BUTTON_OK)) Canvas::OpenBrowser(*url_);
}

int Dialog::Show() {
    if (Config::GUI_DIALOG) return Show(nullptr);
    return IApplication::RunOnUiThread(
        [this] {
            const int answer = TovanPlugin::ShowDialog(type_, title_, msg_, JoinLabels());
            FollowLink(answer);
            // What was pressed meanwhile was meant for the box.
            Canvas::GetInstance()->ClearKeyBuffer();
            return answer;
        },
        true);
}

void Dialog::ShowThen(OnFinishMethod next) {
    if (Config::GUI_DIALOG) {
        Show(std::move(next));
    } else {
        next(Show());
    }
}

// --- As a form

int Dialog::Show(OnFinishMethod onFinishMethod) {
    // Stored before Start, which copies the whole object, handler included.
    onFinishMethod_ = std::move(onFinishMethod);
    Start();
    return NO_ANSWER;
}

void Dialog::Start() {
    IApplication::RunOnUiThread(
        [this] {
            DialogForm::Start(type_, title_, msg_,
                              cmds_.empty() ? std::nullopt : std::optional(JoinLabels()));
            // A fresh number, made before the copy so that both hold it. Its address is how Update
            // tells this box from another.
            result_ = std::make_shared<int>(NO_ANSWER);
            delay_ = 2;
            current_ = std::make_shared<Dialog>(*this);
        },
        true);
}

bool Dialog::Update() {
    if (!current_ || current_->result_ != result_) return !current_;  // answered, or replaced
    // From 2, the first update stops at 1 and the second goes on with 0.
    if (Config::ORRIN_EDITOR && --current_->delay_ > 0) return false;
    if (!DialogForm::IsEnd()) return false;
    const std::shared_ptr<Dialog> answered = std::move(current_);  // the handler may start the next
    // The local reference also keeps this object alive when Update was called on the copy that
    // Current gives.
    const int answer = *result_ = DialogForm::GetResult();
    if (answered->onFinishMethod_) answered->onFinishMethod_(answer);
    answered->FollowLink(answer);
    return true;
}

}  // namespace tovan::orrin::ui
