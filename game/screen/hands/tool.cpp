// Taking up a tool, turning it, and asking where it can be used.
#include "game/screen/hands/tool.h"

#include "game/screen/game_form.h"
#include "game/screen/hands/placement.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

namespace {

Map& TheMap() { return *Game().map_; }

}  // namespace

// Needs a model in the hand: buildNo_ is the index as it stands, so -1 has to be ruled out before
// the call, as CanRotate does.
ChipModel& Tool::Model() const { return *Game().chipModels_[buildNo_]; }

Ptr<MapChip> Tool::GetReplaceFrom() const { return TheMap().GetCell(replaceFromX_, replaceFromY_); }

// ---- Taking it up

void Tool::BuildMode(int model, int frame) {
    buildNo_ = model;
    buildFrame_ = std::max(frame, 0);
    // Must be cleared before the permissions are worked out, or the cells of a facility moved
    // earlier would count as free. Likewise the model turns first, because the answers hold for
    // one frame only.
    replaceFromX_ = replaceFromY_ = -1;
    FaceTheLand();
    UpdateBuildPermissions();
    const bool inRuns = Model().Check(ChipModel::FLAG_CONTINUE);
    Enter(inRuns ? GameForm::STATE_BUILD_ROAD : GameForm::STATE_BUILD);
}

void Tool::DestructMode() {
    buildNo_ = replaceFromX_ = replaceFromY_ = -1;
    JudgeCells([](const MapChip& cell) { return Permission::Of(cell.CheckDestruction()); });
    Enter(GameForm::STATE_DESTRUCT);
}

void Tool::ReplaceMode(Ptr<MapChip> from) {
    if (from) {
        // The player may point at any part of the facility, but its place and frame are those of
        // the anchor.
        const MapChip& anchor = *from->GetParent();
        replaceFromX_ = anchor.xi_, replaceFromY_ = anchor.yi_;
        buildNo_ = anchor.GetModelId(), buildFrame_ = anchor.GetFrame();
        FaceTheLand();
        UpdateBuildPermissions();
    } else {
        buildNo_ = replaceFromX_ = replaceFromY_ = -1;
        // Nothing is in the hand yet, so the cells are judged by what can be picked up, not by
        // where something fits.
        JudgeCells([](const MapChip& cell) {
            return Permission::Of(cell.Check(ChipModel::FLAG_BUILD_ENABLE) &&
                                  cell.GetModelType() != ChipModel::TYPE_ROAD &&
                                  TheMap().CheckLot(&cell));
        });
    }
    Enter(GameForm::STATE_REPLACE);
}

void Tool::Enter(int state) {
    // A start left over would make the next Use finish a run instead of beginning one.
    ClearStart();
    constructBlinkWait_ = buildTouchFrame_ = 0;
    screen_.LetGo();
    screen_.ChangeState(state);
    screen_.camera_.cursorHideWait_ = Camera::CURSOR_HIDE_WAIT;
}

void Tool::PutAway() {
    Game().notices_.RemovePopupMessages(Notices::KEY_NOT_HERE);
    ClearStart();
    // The permissions stay as they are; taking up a tool again works them out anew.
    buildNo_ = replaceFromX_ = replaceFromY_ = -1;
    screen_.ChangeState(GameForm::STATE_MAIN);
}

// ---- Where it can be used. The village stands still meanwhile, so the answers hold until the tool is used or turned.

Tool::Permission Tool::Permission::Of(bool usable) {
    return {usable ? BUILDINFO_OK : BUILDINFO_NG, usable};
}

template <class Judge>
void Tool::JudgeCells(Judge judge) {
    // At looks a cell up by its number, so ForEachCell has to go row by row. With 10 columns, cell
    // (3, 2) is entry 23.
    columns_ = TheMap().GetWidthNum();
    permissions_.clear();
    TheMap().ForEachCell([&](const MapChip& cell) { permissions_.push_back(judge(cell)); });
}

void Tool::UpdateBuildPermissions() {
    const Placement placement{TheMap(), Model(), buildFrame_,
                              static_cast<MapChip*>(GetReplaceFrom())};
    JudgeCells([&placement](const MapChip& cell) {
        // First the verdict with the anchor on this cell, then whether this one cell could be
        // covered. Near an obstacle the second can be true where the first is refused.
        return Permission{placement.GetBuildPossible(cell.xi_, cell.yi_),
                          placement.GetBuildPossible(cell.xi_, cell.yi_, true) == BUILDINFO_OK};
    });
}

Tool::Permission Tool::At(int xi, int yi) const {
    const auto index = static_cast<size_t>(yi * columns_ + xi);
    // Without the check against columns_, (10, 0) on a map of 10 columns would read the entry of
    // (0, 1). Before any tool is taken up columns_ is 0, so nothing is known and the answer is no.
    const bool known = xi >= 0 && xi < columns_ && yi >= 0 && index < permissions_.size();
    return known ? permissions_[index] : Permission::Of(false);
}

bool Tool::IsPermitted(int xi, int yi) const { return At(xi, yi).info == BUILDINFO_OK; }
int Tool::GetBuildInfo(int xi, int yi) const { return At(xi, yi).info; }
bool Tool::IsInArea(int xi, int yi) const { return At(xi, yi).area; }

// ---- Turning

std::array<bool, 2> Tool::GetRotateBuildBridge() const {
    const auto [xi, yi] = screen_.GetCurCellLocation();
    return {Placement{TheMap(), Model(), 0}.ReachesBank(xi, yi),
            Placement{TheMap(), Model(), 1}.ReachesBank(xi, yi)};
}

bool Tool::CanRotate() const {
    if (buildNo_ == -1 || HasStart() || !Model().CheckRotate()) return false;
    // Where only one way reaches a bank, FaceTheLand would turn the bridge straight back.
    return buildNo_ != AppData::CHIP_BRIDGE || GetRotateBuildBridge() == std::array{true, true};
}

void Tool::RotateBuildModel() {
    const Ints2& turns = Model().rotate_;
    for (int i = 0; i < turns.Length(); ++i) {
        if (turns[i][ChipModel::ROT_FRAME] != buildFrame_) continue;
        // The frame listed after the present one, and the first after the last. A frame that is
        // not in the list stays.
        buildFrame_ = turns[(i + 1) % turns.Length()][ChipModel::ROT_FRAME];
        break;
    }
    // The land has the last word over the player's turn, and the permissions follow the frame that
    // results.
    FaceTheLand();
    UpdateBuildPermissions();
    constructBlinkWait_ = 0;
}

void Tool::AutoRotateBuild() {
    // All cells are judged again only if the frame has really changed.
    if (FaceTheLand()) UpdateBuildPermissions();
}

/// True: the model has turned.
bool Tool::FaceTheLand() {
    int frame = -1;
    if (buildNo_ == AppData::CHIP_MINE00) {
        const Ptr<MapChip> cell = screen_.GetCursorChip();
        if (cell) frame = Model().GetSlopeFrame(cell->GetSlopeIndex());
    } else if (buildNo_ == AppData::CHIP_BRIDGE) {
        const auto [first, second] = GetRotateBuildBridge();
        // With both ways open, or none, the present frame is kept.
        if (first != second) frame = first ? 0 : 1;
    }
    // The exchange gives the old frame: going from 1 to 0 is a turn, from 0 to 0 is not. -1 means
    // no preference and is never stored.
    return frame != -1 && std::exchange(buildFrame_, frame) != frame;
}

// ---- Straight runs

/// Along the axis on which the cursor is further from the start.
std::vector<Ptr<MapChip>> Tool::GetBuildRoadList() const {
    std::vector<Ptr<MapChip>> run;
    if (!HasStart()) return run;
    const auto [xi, yi] = screen_.GetCurCellLocation();
    const int dx = xi - buildRoadStartX_, dy = yi - buildRoadStartY_;
    // Both ends are included. From (4, 4) to (7, 5) the run is {4, 4, 4, 1}, four cells in a row;
    // to (7, 7) the distances are equal and it goes along y as {4, 4, 1, 4}.
    const CellRect line =
        std::abs(dy) < std::abs(dx)
            ? CellRect{std::min(xi, buildRoadStartX_), buildRoadStartY_, std::abs(dx) + 1, 1}
            : CellRect{buildRoadStartX_, std::min(yi, buildRoadStartY_), 1, std::abs(dy) + 1};
    TheMap().ForEachCell(line, [&run](MapChip& cell) {
        if (TheMap().CheckLot(&cell)) run.push_back(&cell);
    });
    return run;
}

int Tool::GetBuildRoadPrice() const {
    int price = 0;
    for (const Ptr<MapChip> cell : GetBuildRoadList()) {
        // Charges for the same cells that BuildRoad lays: refused ones are passed over, and a
        // price below 0 counts as free.
        if (IsPermitted(cell->xi_, cell->yi_)) price += std::max(Model().price_, 0);
    }
    return price;
}

int Tool::GetDestructRoadPrice() const {
    int price = 0;
    for (const Ptr<MapChip> cell : GetBuildRoadList()) {
        // Only pieces of the kind on which the run began; whatever else lies between them is
        // neither charged nor removed.
        if (cell->GetModelId() == destructRoadModel_) price += cell->GetDestructCost();
    }
    return price;
}

}  // namespace vadrin::form
