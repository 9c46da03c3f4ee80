// What panels do; how they look is in panels_paint.cpp.
#include "host/desktop/panels.h"

#include <algorithm>

#include "host/desktop/report.h"

namespace host {

namespace {

constexpr int OK = 1, CANCEL = 2, YES = 4, NO = 8;                    // results of a message box
constexpr int ERROR_BOX = 2, QUESTION = 3, QUESTION_WITH_CANCEL = 4;  // its types
constexpr int CONFIRM = 0, REFUSE = -1;                               // buttons of a text panel
constexpr size_t LONGEST_TEXT = 256;                                  // signs
constexpr int64_t TOAST_TIME = 2000;                                  // ms

bool continues(char c) { return (uint8_t(c) & 0xC0) == 0x80; }  // inside a UTF-8 sign

size_t signs(Str text) {
    return size_t(std::ranges::count_if(text, [](char c) { return !continues(c); }));
}

}  // namespace

// From 3 in the three bytes of "aé" it passes byte 2, which continues, and stops at 1. At 0 it
// stays.
size_t signBefore(Str text, size_t at) {
    while (at > 0 && continues(text[--at])) {}
    return at;
}

// The other way in the same text: from 1 over both bytes of "é" to 3. At the end it stays, so
// deleting there removes nothing.
size_t signAfter(Str text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && continues(text[at])) ++at;
    return at;
}

void Entry::insert(Str more) {
    std::string line;
    for (char c : more)
        if (uint8_t(c) >= ' ') line += c;  // one line: pasted text may have several
    // Room is counted in signs, but end and caret in bytes: with 254 signs present, five more are
    // cut to two, and no sign is split. The min() keeps a longer text from wrapping below zero.
    size_t room = LONGEST_TEXT - std::min(LONGEST_TEXT, signs(text));
    size_t end = 0;
    while (end < line.size() && room-- > 0) end = signAfter(line, end);
    text.insert(caret, line, 0, end);
    caret += end;
}

void Entry::type(Str more) {
    composed.clear();
    insert(more);
}

void Entry::settle() { insert(std::exchange(composed, {})); }

void Entry::eraseBack() {
    size_t from = signBefore(text, caret);
    text.erase(from, caret - from);
    caret = from;
}

// Blocks until the box is answered, running its own loop through stage_.show(). Another panel may
// be open already, so its state and answer are put aside and restored; start() would overwrite
// both.
int ScreenPanels::message(int type, Str title, Str text, Str buttons) {
    Panel panel;
    panel.title = title;
    panel.text = text;
    if (type == QUESTION || type == QUESTION_WITH_CANCEL)
        panel.buttons = {{"Yes", YES}, {"No", NO}};
    else panel.buttons = {{"OK", OK}};
    if (type == QUESTION_WITH_CANCEL) panel.buttons.push_back({"Cancel", CANCEL});
    // Labels replace the defaults from left to right and may be too few: "Ja,Nein" for a box of
    // three leaves the last as Cancel.
    for (Button& button : panel.buttons) {
        if (buttons.empty()) break;
        size_t end = buttons.find(',');
        button.label = buttons.substr(0, end);
        buttons.remove_prefix(end == Str::npos ? buttons.size() : end + 1);
    }
    if (type == QUESTION) panel.selected = 1;  // no: a key pressed too often does no harm

    const std::optional<Rect> group = stage_.gui.group();  // the box may interrupt a painting
    stage_.gui.end();
    std::optional<Panel> outer;
    if (open_) outer = panel_;
    Answer outerAnswer = answer_;
    start(panel);
    // A headless run never gets to the loop, since closeByScript() then closes the box in any
    // case.
    if (!closeByScript())
        while (open_ && !stage_.closing()) stage_.show();
    // Without a choice, as after Escape or when the window is closing, the result is -1.
    int result = answer_.choice.value_or(-1);
    open_ = outer.has_value();
    if (outer) {
        panel_ = *outer;
        // close() may have switched typing off, which the outer panel may need.
        stage_.opened(panel_.entry);
    }
    answer_ = outerAnswer;
    if (group) stage_.gui.begin(*group);

    note("box", std::string(title) + ": " + std::string(text) + " -> " + std::to_string(result));
    if (type == ERROR_BOX) stage_.fault();
    return result;
}

void ScreenPanels::askText(Str title, Str text, int, Str yes, Str no) {
    Panel panel;
    panel.kind = ScriptedAnswer::Text;
    panel.title = title;
    panel.buttons = {{std::string(yes), CONFIRM}, {std::string(no), REFUSE}};
    panel.entry = true;
    start(panel);
    panel_.typed.insert(text);
}

void ScreenPanels::askLanguage(const LanguageList& list) {
    languages_ = list;
    showLanguages();
}

void ScreenPanels::showLanguages() {
    Panel panel;
    panel.kind = ScriptedAnswer::Pick;
    panel.title = languages_.title;
    bool afterLanguage = false;
    for (const auto& [label, answer] : languages_.rows) {
        const bool language = answer.choice >= 0;
        // The result is the row's index, which followLanguages() turns into the row's answer. The
        // last value marks the first row after a language: with choices 0, 1, -1, -2 that is the
        // third.
        panel.buttons.push_back({label, int(panel.buttons.size()), afterLanguage && !language});
        afterLanguage = language;
    }
    panel.stacked = true;
    panel.selected = std::clamp(languages_.marked, 0, std::max(0, int(panel.buttons.size()) - 1));
    start(panel);
}

// Choosing a row is the answer. An address has to be typed first; cancelling that leads back to the list.
bool ScreenPanels::followLanguages() {
    // close() asks here first; true means that another panel has taken the place of the closed
    // one, so nothing is reported yet. In this case the address was cancelled, and the list comes
    // back with its row still marked.
    if (panel_.address && !answer_.choice) {
        showLanguages();
        return true;
    }
    // The text panel confirms with 0, which would mean a language. BY_ADDRESS replaces it, beside
    // the typed text.
    if (panel_.address) answer_.choice = LanguageList::BY_ADDRESS;
    if (panel_.kind != ScriptedAnswer::Pick || !answer_.choice) return false;
    languages_.marked = *answer_.choice;
    answer_ = languages_.rows[size_t(languages_.marked)].answer;
    if (answer_.choice != LanguageList::BY_ADDRESS) return false;
    // A copy, because start() empties answer_ before askText() inserts the text.
    askText(languages_.title, std::string(answer_.text), 0, languages_.yes, languages_.no);
    // Set only now, since start() has replaced panel_.
    panel_.text = languages_.question;
    panel_.address = true;
    return true;
}

std::optional<Answer> ScreenPanels::answer() {
    // Asked twice in a frame, the program waits in a loop of its own, and no frame will come.
    if (open_ && std::exchange(asked_, true) && !closeByScript()) stage_.show();
    // A closing window ends the waiting too: answer_ is then empty, as start() left it.
    if (open_ && !stage_.closing()) return std::nullopt;
    return answer_;
}

void ScreenPanels::toast(Str text) {
    note("toast", text);
    toast_ = text;
    toastEnd_ = stage_.clock.steady() + TOAST_TIME;
}

void ScreenPanels::nextFrame() {
    asked_ = false;
    if (open_ && shown_) closeByScript();
    // Looked up after closeByScript(), which may erase from script_ and so invalidate iterators.
    auto said = std::ranges::find(script_, ScriptedAnswer::Text, &ScriptedAnswer::kind);
    if (!typingLine() || said == script_.end()) return;
    line_.emplace().insert(said->text);
    script_.erase(said);
}

void ScreenPanels::start(Panel panel) {
    panel_ = std::move(panel);
    answer_ = {};
    open_ = true;
    shown_ = false;
    stage_.opened(panel_.entry);
}

void ScreenPanels::close(std::optional<int> choice) {
    open_ = false;
    answer_.choice = choice;
    if (panel_.entry && choice == REFUSE) answer_.choice.reset();
    if (answer_.choice && panel_.entry) {
        // Text still being composed belongs to the answer, so it must be taken in before the text
        // is copied.
        panel_.typed.settle();
        answer_.text = panel_.typed.text;
    }
    if (followLanguages()) return;
    // With the panel gone, typing stays on if the program's own line is still in use.
    stage_.opened(line_.has_value());
    if (panel_.kind == ScriptedAnswer::Button) return;  // a message box tells by itself
    std::string result = answer_.choice ? std::to_string(*answer_.choice) : "none";
    if (stage_.headless) result += " " + answer_.text;  // what a player types is the player's
    note("panel", panel_.title + " -> " + result);
}

// The result of the button that a script means; none: there is no such button.
std::optional<int> ScreenPanels::buttonFor(const ScriptedAnswer& answer) const {
    for (const Button& button : panel_.buttons) {
        Answer gives{button.result, ""};
        // Here the result is just a row index, so the script is compared with the row's answer.
        // The script's text counts only if it has one.
        if (panel_.kind == ScriptedAnswer::Pick)
            gives = languages_.rows[size_t(button.result)].answer;
        if (gives.choice == answer.number && (answer.text.empty() || gives.text == answer.text))
            return button.result;
    }
    return std::nullopt;
}

bool ScreenPanels::closeByScript() {
    auto fits = [&](const ScriptedAnswer& a) {
        return a.kind == panel_.kind || a.kind == ScriptedAnswer::Cancel;
    };
    // The first that fits, not the first of all: with a message box open, a Text entry before a
    // Button entry stays for later.
    auto found = std::ranges::find_if(script_, fits);
    if (found == script_.end()) {
        // Nobody can answer in a headless run, so waiting would never end. With a player the panel
        // stays open.
        if (!stage_.headless) return false;
        if (panel_.kind == ScriptedAnswer::Button) stage_.fault();  // somebody should have answered
        close(std::nullopt);
        return true;
    }
    ScriptedAnswer answer = *found;
    script_.erase(found);
    if (!answer.picture.empty()) {
        // Painted first, or the picture could lack the panel.
        stage_.show();
        stage_.save(answer.picture);
    }
    if (answer.kind == ScriptedAnswer::Text) {
        panel_.typed = {};
        panel_.typed.insert(answer.text);
        close(CONFIRM);
    } else if (answer.kind == ScriptedAnswer::Cancel) {
        close(std::nullopt);
    } else {
        const std::optional<int> button = buttonFor(answer);
        if (!button) stage_.fault();
        close(button);
    }
    return true;
}

void ScreenPanels::point(Vec2 at, bool pressed, bool released) {
    auto under = std::ranges::find_if(panel_.buttons, [&](const Button& b) {
        return at.x >= b.at.x && at.y >= b.at.y && at.x < b.at.x + b.at.w && at.y < b.at.y + b.at.h;
    });
    int button = under == panel_.buttons.end() ? -1 : int(under - panel_.buttons.begin());
    // A click needs both ends on one button: pressed on the first and let go on the second, it
    // closes nothing.
    if (pressed) {
        panel_.pressed = button;
        if (button >= 0) panel_.selected = button;
    }
    // Returns at once: close() may put another panel in panel_, and under would dangle.
    if (released && button >= 0 && button == panel_.pressed) return close(under->result);
    if (released) panel_.pressed = -1;
}

void ScreenPanels::key(Key key, bool repeated) {
    Entry& typed = panel_.typed;
    if (!typed.composed.empty()) return;  // the input method's
    int count = int(panel_.buttons.size());
    bool back = key == Key::Up || (key == Key::Left && !panel_.entry);
    bool on = key == Key::Down || (key == Key::Right && !panel_.entry);
    // Wraps round: with three buttons, back from 0 gives (0 + 2) % 3 = 2.
    if (count && (back || on)) panel_.selected = (panel_.selected + (on ? 1 : count - 1)) % count;
    bool confirms =
        key == Key::Return || key == Key::PadEnter || (key == Key::Space && !panel_.entry);
    if (repeated && (confirms || key == Key::Escape)) return;  // the key that opened the panel
    if (key == Key::Escape) return close(std::nullopt);
    if (count && confirms) return close(panel_.buttons[size_t(panel_.selected)].result);
    if (!panel_.entry) return;
    if (key == Key::Left) typed.caret = signBefore(typed.text, typed.caret);
    if (key == Key::Right) typed.caret = signAfter(typed.text, typed.caret);
    if (key == Key::Home) typed.caret = 0;
    if (key == Key::Backspace) typed.eraseBack();
}

void ScreenPanels::goToEnd() { panel_.typed.caret = panel_.typed.text.size(); }

void ScreenPanels::eraseNext() {
    Entry& typed = panel_.typed;
    if (!typed.composed.empty()) return;
    typed.text.erase(typed.caret, signAfter(typed.text, typed.caret) - typed.caret);
}

// --- The program's own line

void ScreenPanels::beginLine(Str text, Rect place) {
    line_.emplace().insert(text);
    stage_.opened(true);
    stage_.typingAt(place);
}

void ScreenPanels::endLine() {
    line_.reset();
    // An open panel keeps its own typing mode; close() later finds line_ empty and turns typing
    // off.
    if (!open_) stage_.opened(false);
}

// True means that the line keeps the key. Return goes to the program, for example, unless the
// input method is composing, when it may confirm the composition.
bool ScreenPanels::lineTakes(Key key) {
    constexpr Key PROGRAMS[] = {Key::Up,     Key::Down,     Key::Left,  Key::Right,
                                Key::Return, Key::PadEnter, Key::Escape};
    if (!typingLine()) return false;
    if (!line_->composed.empty()) return true;  // the input method's
    if (key == Key::Backspace) line_->eraseBack();
    return std::ranges::find(PROGRAMS, key) == std::end(PROGRAMS);
}

}  // namespace host
