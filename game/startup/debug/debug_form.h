// The developer's menu: the quickest way into any state of the game, and a look at all its texts and figures. The
// village screen opens it on the key 0 while Config::DEBUG is set. It changes the game in play at once, and saves nothing.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "game/menus/my_form_base.h"
#include "game/startup/debug/short_cuts.h"

namespace vadrin::form {

class DebugPage;
class MotionViewer;

class DebugForm final : public MyFormBase {
public:
    static constexpr int STATE_MAIN = 0, STATE_CHARA = 1, STATE_BODY = 2, STATE_ACTION = 3;

    DebugForm();
    ~DebugForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return false; }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "DebugForm:" + std::to_string(state_); }

    void ShowText(const std::string& str);  // below the list, for a second
    /// Label and value of each row.
    std::vector<std::array<std::string, 2>> GetText() const;
    MotionViewer& GetMotionViewer() const { return *viewer_; }

    /// The talk, the article and the event message that come next. They outlast the menu.
    static inline std::array<int, 3> confirm_{};

private:
    struct Row {
        std::string label;
        std::function<void()> select = {};
        std::function<void(int step)> change = {};  // by left and right
        std::function<std::string()> value = {};
        bool showsBalloon = false;
    };

    void AddCalendarRows();
    void AddFigureRows();
    void AddShortCuts();
    void AddTextRows();
    void AddLastRows();
    void AddCounter(const std::string& label, int slot, int least, int most,
                    std::function<std::string(int)> text);
    void AddTextRow(const std::string& label, int& position, int count,
                    std::function<Ref<SubForm>(int)> open);

    void ChangeState(int state);
    void ShowSoftLabels();
    void UpdateList();
    void DrawList(Graphics& g);
    int CountRows() const { return static_cast<int>(rows_.size()); }
    int CountVisibleRows() const;

    int state_ = STATE_MAIN;
    std::vector<Row> rows_;
    int select_ = 0, scrollValue_ = 0;
    int fukidashi_ = 0;
    std::string text_;
    int wait_ = 0;  // frames for which text_ still shows
    std::vector<TalkObject> talks_;

    Array<Ref<DebugPage>> pages_;  // by state
    Ref<MotionViewer> viewer_;
    Ints2 charaEquipBackup_;  // the viewer dresses the game's own people
};

}  // namespace vadrin::form
