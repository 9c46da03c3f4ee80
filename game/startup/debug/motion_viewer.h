// The page of the developer's menu that shows how people fight: rows that dress a fighter and choose his motions, above
// the stage on which he stands. Its second set of rows exchanges his head and his own clothes, for good.
#pragma once
#include <array>

#include "game/startup/debug/debug_page.h"
#include "game/startup/debug/motion_stage.h"

namespace vadrin::form {

class MotionViewer final : public DebugPage {
public:
    MotionViewer();

    bool IsEmpty() const override { return charas_.list.IsEmpty(); }
    void Open() override;
    void Update() override;
    void Draw(Graphics& g) override;

    const Vector<int>& GetCharacters() const { return charas_.list; }
    MotionStage& GetStage() const { return *stage_; }

private:
    using Choice = MotionStage::Choice;
    enum class Mode { Motions, Parts };
    enum MotionRow {
        CHARA,
        FIRST_EQUIP,
        DRAWN = FIRST_EQUIP + 4,
        POSTURE,
        BASE,
        ACTION,
        MOTION_ROWS
    };
    enum PartRow { HEAD, BODY, LEGS, FIRST_EXTRA, PART_ROWS = FIRST_EXTRA + 4 };

    struct RowText {
        std::string label, position, name;
    };

    void ListParts();
    void ChangeActionCharacter();
    void ChangeMotionRow(int step);
    void ChangePart(int step);
    int CountRows() const { return mode_ == Mode::Parts ? int{PART_ROWS} : int{MOTION_ROWS}; }
    RowText DescribeMotionRow(int row) const;
    RowText DescribePartRow(int row) const;

    Mode mode_ = Mode::Motions;
    int actionSelect_ = 0;
    Choice charas_;
    std::array<Choice, Character::EQUIP_END> equips_;  // each begins with -1, nothing
    std::array<Choice, PART_ROWS> parts_;
    Ref<MotionStage> stage_;
};

}  // namespace vadrin::form
