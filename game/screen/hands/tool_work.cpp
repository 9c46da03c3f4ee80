// What the tools do to the village. Every check comes before the first coin is taken and the first cell is changed.
#include "game/screen/game_form.h"
#include "game/screen/hands/placement.h"
#include "game/screen/hands/tool.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_file.h"
#include "game/village/people/human.h"

namespace vadrin::form {

namespace {

constexpr char NO_MONEY[] = "資金が足りません";
constexpr int BUILD_MESSAGE_TICKS = 40;

Map& TheMap() { return *Game().map_; }

void Pay(int price, int sound) {
    Game().SubMoney(price, AppData::REPORT_BUILD);
    Game().PlaySe(sound);
}

/// The ground is kept below what is built on it, for the day when that is removed. `roads`: those too.
void KeepGround(const CellRect& footprint, bool roads) {
    TheMap().ForEachCell(footprint, [roads](MapChip& cell) {
        // The `roads` switch alone decides for a road, even if it carries FLAG_GROUND.
        const bool isRoad = cell.GetModelType() == ChipModel::TYPE_ROAD;
        const bool kept = isRoad ? roads : cell.Check(ChipModel::FLAG_GROUND);
        // The second test keeps a model from being put beneath itself when the stack already has
        // it.
        if (kept && !cell.CheckEqualUnderStack(cell.GetModelId())) cell.InsertUnderStack(0);
    });
}

/// Who lives in a house that is about to be replaced, and whether he is at home.
struct Resident {
    // Has to be made while the old house still stands; MoveInto comes after the new one is built.
    explicit Resident(const MapChip& cell) {
        if (cell.GetModelType() == ChipModel::TYPE_HOUSE && cell.GetBuilding())
            human = cell.GetBuilding()->human_;
        atHome = human && human->state_ == Human::STATE_HOME;
    }

    void MoveInto(const MapChip& cell) const {
        const Ptr<Building> house = cell.GetBuilding();
        if (!human || !house || cell.GetModelType() != ChipModel::TYPE_HOUSE) return;
        // Person and house point at each other, so both links change together.
        house->human_ = human;
        human->house_ = house;
        // One who is out stays where he is and just has a new house to return to.
        if (!atHome) return;
        human->SetPosition(cell.GetCenter(), human->dir_);
        human->ChangeState(Human::STATE_HOME);
    }

    Ptr<Human> human;
    bool atHome = false;
};

}  // namespace

std::string Tool::Use() {
    screen_.SaveSoon();  // time stands still, so the week's own save won't come
    const int state = screen_.state_;
    // Comes before the cursor's cell is looked at: the run may end on a cell that cannot itself be
    // removed.
    if (state == GameForm::STATE_DESTRUCT && HasStart()) return DestructRoad();
    const Ptr<MapChip> cell = screen_.GetCursorChip();
    const auto [xi, yi] = screen_.GetCurCellLocation();
    // A run may start or end on a cell that refuses the road, since BuildRoad judges each piece.
    // Being on the village's land is enough, and is checked before the cell is dereferenced.
    if (state == GameForm::STATE_BUILD_ROAD)
        return TheMap().CheckLot(xi, yi) ? BuildRoad(*cell) : "";
    // Also keeps cells outside of the map from the calls below, as their answer is BUILDINFO_NG.
    // With no model in the hand there is no reason to show.
    if (!IsPermitted(xi, yi))
        return buildNo_ == -1 ? "" : GetBuildImpossibleExplain(GetBuildInfo(xi, yi));
    if (state == GameForm::STATE_BUILD) return Build(*cell);
    if (state == GameForm::STATE_DESTRUCT) return Destruct(*cell);
    return HoldsFacility() ? PutDown(*cell) : PickUp(*cell);
}

void Tool::Tick() {
    // The message ends early once the cursor leaves the cell.
    const bool stays = buildEffectWait_ > 0 && screen_.GetCurCellLocation() == buildEffect_;
    buildEffectWait_ = stays ? buildEffectWait_ - 1 : 0;
}

void Tool::BuildAfter(ChipModel& model) {
    model.new_ = false;
    if (model.id_ == AppData::CHIP_BRIDGE) TheMap().UpdateFindTerritory();
    TheMap().ChangeMapChip();
    TheMap().ClearAroundBuildingsCache();
}

// ---- Building

std::string Tool::Build(MapChip& cell) {
    ChipModel& model = Model();
    // Such a model is taken from the player's stock and still costs its price. Destruct puts it
    // back into the stock.
    const bool fromStock = model.Check(ChipModel::FLAG_UNIQUE);
    if (fromStock && model.haveNum_ < 1) return "その施設は持っていません";
    const int price = std::max(model.price_, 0);
    if (!Game().CheckMoney(price)) return NO_MONEY;

    Game().notices_.RemovePopupMessages(Notices::KEY_NOT_HERE);
    Pay(price, AppData::RESSOUND_SND_SETUP);
    if (fromStock) --model.haveNum_;
    BuildBefore();
    // The order matters: the resident and the ground are read from the cells before Build changes
    // them, and he can move in only when the new house is there.
    const Resident resident(cell);
    KeepGround(FootprintOf(model, buildFrame_, cell.xi_, cell.yi_), false);
    TheMap().Build(buildNo_, cell.xi_, cell.yi_, false, buildFrame_);
    resident.MoveInto(cell);
    BuildAfter(model);

    buildEffect_ = screen_.GetCurCellLocation();
    buildEffectWait_ = BUILD_MESSAGE_TICKS;
    if (fromStock && model.haveNum_ < 1) {
        PutAway();
    } else {
        // Taking the same model up again judges all cells anew, now with the new building on the
        // map. The last one from the stock leaves the hand empty instead.
        BuildMode(buildNo_, buildFrame_);
    }
    return {};
}

std::string Tool::BuildRoad(MapChip& cell) {
    // The first use only marks the start and costs nothing; the second one pays and builds.
    if (!HasStart()) {
        buildRoadStartX_ = cell.xi_, buildRoadStartY_ = cell.yi_;
        return {};
    }
    const int price = GetBuildRoadPrice();
    if (!Game().CheckMoney(price)) return NO_MONEY;

    Pay(price, AppData::RESSOUND_SND_SETUP);
    for (const Ptr<MapChip> piece : GetBuildRoadList()) {
        // The permissions date from before the first piece, so what is laid matches what was
        // charged, though the map changes meanwhile.
        if (!IsPermitted(piece->xi_, piece->yi_)) continue;
        if (piece->GetBuilding()) TheMap().Destruct(piece, true);  // one that gives way to anything
        // Other ground is kept below the road, while an old road is simply replaced.
        if (piece->GetModelType() != ChipModel::TYPE_ROAD) piece->InsertUnderStack(0);
        TheMap().Build(buildNo_, piece->xi_, piece->yi_, false);
    }
    BuildAfter(Model());
    // Also clears the start, so the next use begins a new run.
    BuildMode(buildNo_, buildFrame_);
    return {};
}

// ---- Removing. A cost below 0 is what the rubble brings.

std::string Tool::Destruct(MapChip& cell) {
    ChipModel& model = *cell.GetModel();
    // Things laid in runs are removed in runs: this use notes the kind and the start, and the next
    // one goes to DestructRoad.
    if (model.Check(ChipModel::FLAG_CONTINUE)) {
        destructRoadModel_ = model.id_;
        buildRoadStartX_ = cell.xi_, buildRoadStartY_ = cell.yi_;
        return {};
    }
    if (!Game().CheckMoney(model.removal_)) return NO_MONEY;

    Pay(model.removal_, AppData::RESSOUND_SND_DESTRUCT);
    // Done through the model taken at the top, as the cell will have another one after Destruct.
    if (model.Check(ChipModel::FLAG_UNIQUE)) ++model.haveNum_;
    TheMap().Destruct(&cell, true);
    TheMap().ClearAroundBuildingsCache();
    DestructMode();
    return {};
}

std::string Tool::DestructRoad() {
    const int price = GetDestructRoadPrice();
    if (!Game().CheckMoney(price)) return NO_MONEY;

    Pay(price, AppData::RESSOUND_SND_DESTRUCT);
    for (const Ptr<MapChip> piece : GetBuildRoadList()) {
        if (piece->GetModelId() == destructRoadModel_) TheMap().Destruct(piece, true);
    }
    TheMap().ClearAroundBuildingsCache();
    // Clears the start and judges the cells again, which the removal has changed.
    DestructMode();
    return {};
}

// ---- Moving and turning

std::string Tool::PickUp(MapChip& cell) {
    // Only checked here. The money is taken in PutDown, when the facility really moves.
    if (!Game().CheckMoney(AppData::BUILDCHANGE_COST)) return NO_MONEY;
    ReplaceMode(&cell);
    return {};
}

std::string Tool::PutDown(MapChip& cell) {
    MapChip& from = *GetReplaceFrom();
    // Confirming on its own anchor moves nothing and costs nothing, whether the facility has been
    // turned or not.
    if (&cell != &from) {
        if (!Game().CheckMoney(AppData::BUILDCHANGE_COST)) return NO_MONEY;
        Pay(AppData::BUILDCHANGE_COST, AppData::RESSOUND_SND_SETUP);
        Rebuild(from, cell);
    } else if (from.GetFrame() != buildFrame_) {
        Turn(from);
    }
    // Has to precede ReplaceMode, which sets buildNo_ to -1 and leaves Model() without a model.
    BuildAfter(Model());
    ReplaceMode(nullptr);
    return {};
}

/// It stays the same building, with its people and goods; only what it covers may change.
void Tool::Turn(MapChip& anchor) {
    Map& map = TheMap();
    const Ptr<Building> building = anchor.GetBuilding();
    // Without a building there are no other cells to look after, so the frame is all that changes.
    if (!building) return anchor.SetFrame(buildFrame_);
    const CellRect before = building->GetFootprint(),
                   after = FootprintOf(Model(), buildFrame_, anchor.xi_, anchor.yi_);

    // The building is not really going away, so its own cells are cleared without dust. The flag
    // is back on before others are destroyed.
    map.destructDust_ = false;
    map.ForEachCell(before, [](MapChip& cell) { cell.DestructEnd(); });
    map.destructDust_ = true;
    // Follows the clearing of the old cells: in the other order, a cell in both footprints would
    // still hold this very building and have it destroyed.
    map.ForEachCell(after, [&map](MapChip& cell) {
        if (cell.GetBuilding()) map.Destruct(&cell, true);
    });
    KeepGround(after, true);
    building->SetFrame(buildFrame_);
    building->Cover(after);
    map.ForEachCell(after, [](MapChip& cell) { cell.BuildEnd(); });
    // Cells it no longer covers must not stay empty. Turned from 2 by 1 to 1 by 2 on (5, 5), it
    // leaves (4, 5), which gets plain ground if nothing else is there.
    map.ForEachCell(before, [&map](const MapChip& cell) {
        if (cell.IsEmptyChip()) map.Build(AppData::CHIP_GROUND, cell.xi_, cell.yi_, true);
    });
}

/// It has to be built again, and what it held is lost. Its resident, its goods on sale and its name come along.
void Tool::Rebuild(MapChip& from, const MapChip& to) {
    // Everything that comes along is read before Destruct takes the old building away.
    const Resident resident(from);
    const Ptr<Building> old = from.GetBuilding();
    const int saleItem = old ? old->saleItem_ : -1;
    const std::string name = old ? old->name_ : "";
    const bool isNameChange = old && old->isNameChange_;

    // The two footprints may overlap, so the old one goes first; KeepGround then finds the ground
    // it leaves, not the facility itself.
    TheMap().Destruct(&from, true);
    KeepGround(FootprintOf(Model(), buildFrame_, to.xi_, to.yi_), true);
    // Restored after Build, so that a move does not count as one more built.
    const int built = Model().buildCount_;
    TheMap().Build(buildNo_, to.xi_, to.yi_, false, buildFrame_);
    Model().buildCount_ = built;

    const Ptr<Building> moved = to.GetBuilding();
    if (!moved) return;
    resident.MoveInto(to);
    if (saleItem != -1) moved->saleItem_ = saleItem;
    moved->name_ = name;
    moved->isNameChange_ = isNameChange;
}

}  // namespace vadrin::form
