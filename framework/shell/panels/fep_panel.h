// Text entry: the machine's own panel with one line, opened over the running screen. The frames go on; the form
// manager asks every frame whether the player has finished. An open panel keeps itself alive.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "framework/names.h"

namespace tovan::orrin::panel {

class FepPanel : public std::enable_shared_from_this<FepPanel> {
public:
    // Kinds of text, for machines with a keyboard for each
    static constexpr int NUMBER = 0;
    static constexpr int ALPHA = 1;
    static constexpr int KANA = 2;

    /// The open panel; null: none.
    static FepPanel* Current() { return current_.get(); }
    virtual ~FepPanel() = default;

    void Start();
    bool Update();  // once a frame; true: the player has finished and the answer is dealt with

protected:
    /// `text_` holds what was typed. Start() opens the panel again with it.
    virtual void OnButton(bool confirmed) = 0;
    /// In half-width units: ASCII and half-width katakana count 1, everything else 2.
    static int GetStringLength(std::string_view text);

    std::string label_;
    std::string text_;
    std::string positive_;
    std::string negative_;
    int inputMode_ = KANA;
    int maxLength_ = 0;

private:
    static inline std::shared_ptr<FepPanel> current_;
};

}  // namespace tovan::orrin::panel
