// The ready-made entry of a name or a code: it checks length and signs, tells the player what is wrong and asks
// again. Make it with MakeRef, since it outlives the call of Show.
#pragma once
#include <array>
#include <functional>
#include <optional>
#include <string>

#include "framework/shell/app/canvas.h"
#include "framework/shell/panels/fep_panel.h"

namespace tovan::orrin::panel {

class MainPanel : public FepPanel {
public:
    /// None: the player went back.
    using Result = std::optional<std::string>;
    using OnFinishMethod = std::function<void(const Result& result)>;

    MainPanel() = default;  // without widgets
    /// `maxLength` in half-width signs; in other languages than Japanese the width of so many "w".
    /// A text in input mode KANA that was changed ends with U+0008, which keeps it from being translated.
    MainPanel(const std::string& label, const std::string& defaultText, int maxLength,
              int inputMode = KANA, const std::string& itemName = "名前");

    /// Returns at once. The soft keys have no labels until `onFinish` has been called.
    void Show(Canvas* canvas, OnFinishMethod onFinish);
    /// Waits for the player; the screen stands still.
    Result Show(Canvas* canvas);

    void SetProhibition(const std::string& signs) { prohibition_ = signs; }
    void SetItemName(const std::string& name) { itemName_ = name; }
    void SetEndMark(bool enable) { endMark_ = enable; }
    void SetTrim(bool enable) { trim_ = enable; }

protected:
    void ComponentAction(Component& c, int type, int param) override;

private:
    /// What is wrong with the text, as a sentence for the player; empty: nothing.
    std::string FindFault(const std::string& text) const;
    bool IsTooLong(const std::string& text) const;
    std::string Check(bool confirmed);
    void Finish();

    Ref<TextBox> txtBox_;
    Ref<Button> confirm_;
    int maxLength_ = 0, inputMode_ = KANA;
    std::string originalText_;  // as the caller gave it
    std::string defaultText_;   // as first shown
    std::string itemName_ = "名前";
    int maxWidth_ = 0;  // pixels
    std::string prohibition_ = "/|<>";
    bool endMark_ = true;
    bool trim_ = false;
    bool end_ = false;
    bool isBlocking_ = false;
    Result result_;
    std::array<SoftLabel, 4> softLabels_;  // to show again
    OnFinishMethod onFinish_;
};

/// The same under its other name.
using InputPanel = MainPanel;

}  // namespace tovan::orrin::panel
