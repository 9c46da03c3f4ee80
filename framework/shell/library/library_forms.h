// The framework's own windows, for a machine without panels: a message box, the list of languages, and two
// notices. Each darkens the screen and stands in its middle.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "framework/shell/library/library_form_base.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/text_layout.h"

namespace tovan::orrin::form {

/// A message with buttons. It leaves the stack in the frame after the choice.
class DialogForm : public LibraryFormBase {
public:
    static constexpr int TITLE_H = 21, MESSAGE_H = 89, FOOTER_H = 21;
    static constexpr int WINDOW_W = 200, WINDOW_H = TITLE_H + MESSAGE_H + FOOTER_H;
    static constexpr int NO_CHOICE = -99, WENT_BACK = -1;  // results beside those of the buttons

    /// For `type` and `cmds` see Dialog::GetButtons.
    DialogForm(int type, std::string title, const std::string& message,
               const std::optional<std::string>& cmds = {});
    static void Start(int type, const std::string& title, const std::string& message,
                      const std::optional<std::string>& cmds = {});
    static bool IsEnd();                              // the top form is another one
    static int GetResult() { return dialogResult_; }  // of whichever was made or answered last
    int GetChoice() const { return result_; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

private:
    static inline int dialogResult_ = 0;

    std::string title_;
    TextLayout textLay_{true, true};
    std::vector<Dialog::Button> buttons_;
    int result_ = NO_CHOICE;
};

class LanguageSelectForm : public LibraryFormBase {
public:
    /// The first is the chosen row as a text; none when the player went back. The second is always none.
    using Results = std::array<std::optional<std::string>, 2>;

    /// `index` is the row of the language in use.
    LanguageSelectForm(std::vector<std::string> languages, int index,
                       std::optional<std::string> customPackLocation);
    const Results& GetResults() const { return results_; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool OnTouchEvent(TouchEvent& event) override;

private:
    std::vector<std::string> langs_;
    int index_;
    std::optional<std::string> location_;
    Results results_;
};

/// Explains the cursor that a game controller moves over the screen, as long as the canvas is in that mode.
class ControllerForm : public LibraryFormBase {
public:
    static constexpr int FRAME_MAX = 24;  // of the tapping hand

    ControllerForm() : LibraryFormBase(FORMID_CONTROLLER) {}
    static void Start();  // once in a run; later calls do nothing

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool OnTouchEvent(TouchEvent& event) override;

private:
    static inline bool disp = false;
};

/// Asks the player to start the game again, and stays until the program ends.
class GameoverForm : public LibraryFormBase {
public:
    GameoverForm() : LibraryFormBase(FORMID_GAMEOVER) {}

    bool Init() override;
    void Draw(Graphics& g) override;
};

}  // namespace tovan::orrin::form
