// "Recommended apps": the banner of one of the maker's other apps, and a few words that appear line
// by line. The service's start work shows it.
#pragma once
#include <optional>
#include <vector>

#include "framework/online/lineup/lineup_manager.h"
#include "framework/text/text_layout.h"
#include "game/menus/my_form_base.h"

namespace vadrin::online {

class LineupForm final : public MyFormBase {
public:
    static constexpr int FORMID_LINEUP = 903, TYPE_MAIN = 0;

    /// The line-up must have something to show.
    explicit LineupForm(LineupManager& lineup) : MyFormBase(FORMID_LINEUP), lineup_(lineup) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return false; }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "LineupForm:" + std::to_string(TYPE_MAIN); }

private:
    /// Its place, behind the entries.
    int Button() const { return static_cast<int>(linups_.size()); }
    void DrawExplanation(Graphics& g, int left, int top);
    void DrawButton(Graphics& g, int left, int top);

    LineupManager& lineup_;
    LineupManager::Lineups linups_;
    Ref<ResourceManager> resLineupLayout_;
    std::optional<TextLayout> lay_;
    int select_ = 0, frame_ = 0;
    bool push_ = false;  // all is shown, and the player may choose
};

}  // namespace vadrin::online
