// A facility: its picture, what it holds, makes or sells, who lives there, and one command. A second page tells what
// the neighbours add to it. Opened for a model alone, from the build window, it has neither command nor second page.
#pragma once
#include <optional>

#include "game/menus/boxed_window.h"
#include "game/state/tables/chip_model.h"
#include "game/village/building.h"

namespace vadrin::form {

class FacilityWindow final : public BoxedWindow {
public:
    static constexpr int BUILDINFOPAGE_DEFAULT = 0, BUILDINFOPAGE_EFFECT = 1;

    explicit FacilityWindow(MapChip& cell);
    explicit FacilityWindow(const ChipModel& model);

    /// The line that stands in place of the explanation when it can't work; none: it can.
    const char* GetTrouble() const;

private:
    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;
    SoftLabels Labels() const override;

    int GetPages() const { return effects_ ? 2 : 1; }
    bool IsA(int type) const { return model_.type_ == type; }
    bool HasStock() const;
    bool HasColumn() const { return HasStock() || IsA(ChipModel::TYPE_HOUSE); }
    Ptr<Character> GetResident() const;
    Ptr<ItemData> GetItem() const;  // what it sells or makes
    bool IsLinked() const;
    void RunCommand();
    void Rename();

    // facility_window_picture.cpp
    void DrawHeading(Graphics& g, const Inside& box) const;
    void DrawPicture(Graphics& g, const Inside& box, int right) const;
    void DrawStock(Graphics& g, const Inside& box, int left) const;
    void DrawResident(Graphics& g, const Inside& box, int left) const;
    void DrawPower(Graphics& g, const Inside& box, int left) const;
    void DrawExplanation(Graphics& g, const Inside& box) const;
    void DrawCommandLine(Graphics& g, const Inside& box);
    void DrawNeighbors(Graphics& g, const Inside& box) const;

    const ChipModel& model_;
    const int buildFrame_;
    const Ptr<MapChip> mapchip_;
    const Ptr<Building> building_;
    std::optional<Vector<Building::Effect>> effects_;
    bool link_ = true;  // a shop has a workshop within reach, a workplace an inhabited house
};

}  // namespace vadrin::form
