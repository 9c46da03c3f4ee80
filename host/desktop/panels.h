// Message boxes, text entry, choices and toasts, drawn over the program's last picture.
#pragma once
#include <deque>

#include "host/desktop/gui.h"
#include "host/input.h"

namespace host {

// What a script has ready for the panels to come.
struct ScriptedAnswer {
    enum Kind { Button, Text, Pick, Cancel } kind;
    int number = 0;
    std::string text;  // what is typed, or which of the rows of that number is picked
    Path picture;      // the open box as PNG
};

// Where the sign before or behind a place in a UTF-8 text begins, in bytes.
size_t signBefore(Str text, size_t at);
size_t signAfter(Str text, size_t at);

// One line of text and the place where the next sign goes.
struct Entry : Line {
    void insert(Str more);
    void type(Str more);  // confirmed: takes the place of what was composed
    void eraseBack();
    void settle();  // what is composed stays as it is shown

    size_t caret = 0;  // byte of `text`
};

class ScreenPanels final : public Panels {
public:
    struct Stage {
        FlatGui& gui;
        GlGpu& gpu;
        Clock& clock;
        bool headless;
        std::function<void()> show;               // reads the window's events and shows the picture
        std::function<void(bool typing)> opened;  // or closed: who gets the keys changes
        std::function<void(Rect)> typingAt;       // where the input method may show its choices
        std::function<bool()> closing;            // the player has closed the window
        std::function<void()> fault;              // a headless run has gone wrong
        std::function<void(const Path&)> save;    // the shown picture as PNG
    };
    explicit ScreenPanels(Stage stage) : stage_(std::move(stage)) {}

    int message(int type, Str title, Str text, Str buttons) override;
    void askText(Str title, Str text, int mode, Str yes, Str no) override;
    void askLanguage(const LanguageList& list) override;
    std::optional<Answer> answer() override;
    void toast(Str text) override;
    void beginLine(Str text, Rect place) override;
    Line line() const override { return line_.value_or(Entry()); }
    void endLine() override;

    // For the frame loop.
    bool open() const { return open_; }
    bool typingLine() const { return line_ && !open_; }
    void script(ScriptedAnswer answer) { script_.push_back(std::move(answer)); }
    void nextFrame();  // a scripted answer closes a panel that has been shown, or fills the line
    void paint();      // what is open, over the picture

    // Events, while a panel is open; pixels from the top left corner.
    void point(Vec2 at, bool pressed, bool released);
    void key(Key key, bool repeated = false);  // repeated: held down since before
    void goToEnd();
    void eraseNext();
    // These also for the program's line.
    void type(Str text) { entry().type(text); }
    void compose(Str text) { entry().composed = text; }
    bool lineTakes(Key key);  // false: the key is the program's

private:
    struct Button {
        std::string label;
        int result = 0;
        bool apart = false;  // below a gap
        Rect at = {};
    };
    struct Panel {
        std::string title, text;
        std::vector<Button> buttons;
        bool stacked = false;  // one button below the other
        bool entry = false;    // a line to type into
        Entry typed;
        int selected = 0, pressed = -1;
        ScriptedAnswer::Kind kind = ScriptedAnswer::Button;
        bool address = false;  // the entry that belongs to the list of languages
    };

    void start(Panel panel);
    void close(std::optional<int> choice);
    void showLanguages();
    bool followLanguages();  // true: the panel that has closed leads to another
    std::optional<int> buttonFor(const ScriptedAnswer& answer) const;
    bool closeByScript();  // false: the player has to answer
    Entry& entry() { return typingLine() ? *line_ : panel_.typed; }
    TextStyle style(Color color) const;
    std::vector<std::string> wrap(Str text, float width) const;
    float layOut();
    void paintPanel();
    void paintToast();

    Stage stage_;
    Panel panel_;
    LanguageList languages_;  // the buttons of its panel answer with their row
    bool open_ = false, shown_ = false;
    Answer answer_;
    bool asked_ = false;         // in this frame already: the program waits in a loop of its own
    std::optional<Entry> line_;  // the program's own
    std::deque<ScriptedAnswer> script_;
    std::string toast_;
    int64_t toastEnd_ = 0;

    // The layout, in pixels.
    int size_ = 16;  // of the texts
    Rect box_, entry_;
    std::vector<std::string> lines_;
};

}  // namespace host
