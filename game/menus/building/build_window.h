// What can be built: three tabs with a grid of pictures, two columns wide, and the tools for removing and moving among
// the first tab's models. Choosing hands over to the village screen, which takes the money when something is placed.
#pragma once
#include <array>

#include "framework/core/java/vector.h"
#include "game/menus/sub_form.h"

namespace vadrin::form {

class BuildWindow final : public SubForm {
public:
    static constexpr int BCATEGORY_ENVIRONMENT = 0, BCATEGORY_WORKSHOP = 1,
                         BCATEGORY_SIGHTSEEING = 2, BCATEGORY_END = 3;
    /// A cell holds the id of a model, or one of these.
    static constexpr int CELL_REMOVE = -1, CELL_MOVE = -2, CELL_EMPTY = -3;

    BuildWindow() : SubForm(TYPE_BUILD) {}

    /// Of the tab shown.
    const Vector<int>& GetCells() const { return buildList_.at(buildCategory_); }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    bool OnTouchEvent(TouchEvent& event) override;

private:
    static constexpr int COLUMNS = 2, ROWS = 3;
    static constexpr int OPEN = 3;  // frame_ when it has grown to its size

    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;
    SoftLabels Labels() const override;

    int GetCell(int index) const;
    Ptr<ChipModel> GetModel(int index) const;  // none for a tool or an empty cell
    int GetRows() const { return (GetCells().Size() + 1) / COLUMNS; }

    void MoveCursor();
    void ShowTab(int category, int cell);
    void Choose();
    void Build(const ChipModel& model);
    void Explain(const ChipModel& model);

    // build_window_picture.cpp
    int Grown(int length) const { return length * frame_ / OPEN; }
    void DrawPlate(Graphics& g, int x, int y, int frame, Box stretch) const;
    void DrawTab(Graphics& g, int category) const;
    void DrawCell(Graphics& g, int place) const;
    void DrawContents(Graphics& g, int index, int x, int y) const;
    void DrawModel(Graphics& g, const ChipModel& model, int x, int y) const;
    void DrawControls(Graphics& g) const;
    void DrawBar(Graphics& g) const;

    std::array<Vector<int>, BCATEGORY_END> buildList_;
    int buildCategory_ = BCATEGORY_ENVIRONMENT;
};

}  // namespace vadrin::form
