/*
 * Runs an entry until the text passes the checks or the player goes back. An answer arrives in
 * ComponentAction, where Check either sets the result and end_ or returns a sentence for a warning
 * dialog. The Show with a callback goes on from there to Start or Finish, while the blocking one
 * asks again in its own loop.
 */
#include "framework/shell/panels/main_panel.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/font.h"
#include "framework/text/language.h"

namespace tovan::orrin::panel {

namespace {

constexpr char END_MARK = FepPanel::END_MARK;

std::string WithoutEndMarks(std::string text) {
    std::erase(text, END_MARK);
    return text;
}

/// Without blanks of any kind at both ends, the wide one included.
std::string Trimmed(std::string text) {
    static const std::string wide = "　";
    // Bytes of a multi-byte UTF-8 sign are negative or above ' ', so only ASCII blanks and control
    // characters match. The end mark is a control character too and has to be spared.
    auto isBlank = [](char c) { return c >= 0 && c <= ' ' && c != END_MARK; };
    // One blank goes in each pass, because narrow and wide ones may be mixed at the same end.
    while (true) {
        if (!text.empty() && isBlank(text.front())) {
            text.erase(0, 1);
        } else if (!text.empty() && isBlank(text.back())) {
            text.pop_back();
        } else if (text.starts_with(wide)) {
            text.erase(0, wide.size());
        } else if (text.ends_with(wide)) {
            text.resize(text.size() - wide.size());
        } else {
            return text;
        }
    }
}

std::vector<std::string> SignsOf(const std::string& text) {
    std::vector<std::string> signs;
    for (char c : text) {
        // UTF-8 bytes of the form 10xxxxxx belong to the sign before them: E3 81 82 2F becomes the
        // two signs "あ" and "/". At the very beginning there is no such sign, so a new one is
        // made.
        const bool continues = (c & 0xC0) == 0x80 && !signs.empty();
        (continues ? signs.back() : signs.emplace_back()) += c;
    }
    return signs;
}

/// The longest beginning that fits.
std::string CutToWidth(const std::string& text, int width) {
    Font font;
    int length = 0;
    while (length < StringEx::Length(text) &&
           font.StringWidth(StringEx::SubstringJ(text, 0, length + 1)) <= width) {
        ++length;
    }
    return StringEx::SubstringJ(text, 0, length);
}

}  // namespace

// The input mode sets the defaults: KANA gets end marks and keeps its blanks, the other modes are
// trimmed and get no mark.
MainPanel::MainPanel(const std::string& label, const std::string& defaultText, int maxLength,
                     int inputMode, const std::string& itemName)
    : confirm_(MakeRef<Button>("決定")),
      maxLength_(maxLength),
      inputMode_(inputMode),
      originalText_(defaultText),
      itemName_(itemName),
      maxWidth_(Font().StringWidth(std::string(std::max(maxLength, 0), 'w'))),
      endMark_(inputMode == KANA),
      trim_(inputMode != KANA) {
    txtBox_ =
        MakeRef<TextBox>(Language::Japanese() ? defaultText : CutToWidth(defaultText, maxWidth_),
                         20, 1, TextBox::DISPLAY_ANY);
    txtBox_->SetInputMode(inputMode);
    txtBox_->SetMaxLength(maxLength);
    // Read back from the box, which has dropped the end marks and may hold a shortened text. Check
    // compares with this to recognise an untouched default.
    defaultText_ = txtBox_->GetText();
    Add(MakeRef<Label>(label));
    Add(txtBox_);
    // Must come before the other button, since the first one added is the one that confirms.
    Add(confirm_);
    Add(MakeRef<Button>("戻る"));
}

void MainPanel::Show(Canvas* canvas, OnFinishMethod onFinish) {
    for (int i = 0; i < 4; ++i) softLabels_[i] = canvas->GetSoftLabel(i);
    canvas->SetSoftLabel("", "");
    canvas->UpdateSoftLabel();
    end_ = false;
    onFinish_ = std::move(onFinish);
    Start();
}

MainPanel::Result MainPanel::Show(Canvas*) {
    // While this is set, ComponentAction neither starts nor finishes the panel; the loop below
    // does the asking.
    const ResetScope blocking(isBlocking_, true);
    end_ = false;
    while (!end_) FepPanel::Show();
    return result_;
}

void MainPanel::ComponentAction(Component& c, int type, int) {
    const std::string fault = type == BUTTON_PRESSED ? Check(&c == confirm_.Get()) : "";
    // Update has already taken the panel out of current_, so the captured pointer keeps it alive
    // until the dialog is answered. The blocking flag is copied for the same delay.
    const auto goOn = [this, alive = weak_from_this().lock(), blocking = isBlocking_](int) {
        if (!blocking) end_ ? Finish() : Start();
    };
    if (fault.empty()) return goOn(0);
    Dialog dialog(Dialog::DIALOG_WARNING, "ﾒｯｾｰｼﾞ");
    dialog.SetText(fault);
    dialog.ShowThen(goOn);
}

/// Ends the panel, or tells what is wrong.
std::string MainPanel::Check(bool confirmed) {
    if (!confirmed) {
        result_ = std::nullopt;
        end_ = true;
        return {};
    }
    std::string text = txtBox_->GetText();
    std::replace(text.begin(), text.end(), '\n', ' ');
    // Line breaks are blanks by now and go as well. Trimming before the check keeps blanks at the
    // ends out of the length.
    if (trim_) text = Trimmed(text);
    if (std::string fault = FindFault(text); !fault.empty()) return fault;
    // An unchanged default goes back exactly as it came, with its mark or without.
    std::string result = text == defaultText_ ? originalText_ : text + END_MARK;
    while (!endMark_ && result.ends_with(END_MARK)) result.pop_back();
    // A changed "abc" is now "abc" plus the mark if endMark_ is on; if it is off, closing marks
    // are gone, those of a default included.
    result_ = result;
    end_ = true;
    return {};
}

std::string MainPanel::FindFault(const std::string& text) const {
    auto fill = [](const std::string& sentence, const std::string& value) {
        return StringUtil::Replace(Language::TranslateText(sentence, true), value);
    };
    const std::string quote = "';";
    if (text.find(quote) != std::string::npos)
        return fill("システムの都合上 <0> は使えません", quote);
    // Blanks and marks alone count as no input, even when trim_ is off.
    if (Trimmed(WithoutEndMarks(text)).empty()) return fill("<0>を入力して下さい", itemName_);
    // Split into whole signs, so that a wide one is not searched for byte by byte. "/|<>" is shown
    // to the player as "/ | < >".
    const std::vector<std::string> forbidden = SignsOf(prohibition_);
    if (std::ranges::any_of(forbidden, [&](auto& sign) { return text.find(sign) != text.npos; })) {
        std::string signs;
        for (const std::string& sign : forbidden) signs += (signs.empty() ? "" : " ") + sign;
        return fill("システムの都合上 <0> は使えません", signs);
    }
    if (!IsTooLong(text)) return {};
    if (!Language::Japanese()) return Language::TranslateText("内容を短くして下さい", true);
    if (inputMode_ == KANA)
        return fill("全角<0>文字以内にして下さい", std::to_string(maxLength_ / 2));
    // Outside KANA the limit is told in half-width signs as it stands, while KANA halves it: 10
    // becomes 5.
    return fill("<0>文字以内にして下さい", std::to_string(maxLength_));
}

bool MainPanel::IsTooLong(const std::string& text) const {
    bool tooLong = Language::Japanese() ? GetStringLength(text) > maxLength_
                                        : Font().StringWidth(text) > maxWidth_;
    if (!tooLong || !Config::DEBUG || inputMode_ != NUMBER) return tooLong;
    Log::Info("文字数を超えましたが無視します　※デバッグ版");
    return false;
}

void MainPanel::Finish() {
    // Copied first, because onFinish may show this same panel again, and that Show overwrites
    // softLabels_ with the blank labels.
    const auto labels = softLabels_;
    OnFinishMethod onFinish = std::exchange(onFinish_, nullptr);  // it may open the panel again
    if (onFinish) onFinish(result_);
    // With another entry already open the soft keys stay blank, and the labels pass on until the
    // last entry in the row puts them back.
    if (auto* next = dynamic_cast<MainPanel*>(Current())) {
        next->softLabels_ = labels;  // it has found none
    } else {
        Canvas::GetInstance()->SetSoftLabel(labels[0], labels[1], labels[2], labels[3]);
    }
}

}  // namespace tovan::orrin::panel
