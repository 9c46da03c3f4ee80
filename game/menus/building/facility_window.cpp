/*
 * Opens the window on one facility and answers its keys. It starts either from a cell of the map
 * or from a model alone; in the second case mapchip_ and building_ are null, and what depends on
 * them is skipped or shown as absent. SetUp gathers the neighbours' effects and the link once, and
 * the later steps and paints read those results. Step takes the answer of a window opened above
 * this one before it looks at the keys, so a new choice is in place before anything else happens.
 */
#include "game/menus/building/facility_window.h"

#include <algorithm>

#include "game/menus/building/sale_list_window.h"
#include "game/menus/main_panel.h"
#include "game/menus/windows.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::form {

namespace {

constexpr int WORKSHOP_REACH = 21, WORKER_REACH = 10;  // steps
constexpr int NAME_LENGTH = 10;

}  // namespace

Ref<SubForm> OpenFacility(MapChip& cell) { return Open(MakeRef<FacilityWindow>(cell)); }
Ref<SubForm> OpenFacility(const ChipModel& model) { return Open(MakeRef<FacilityWindow>(model)); }

FacilityWindow::FacilityWindow(MapChip& cell)
    : BoxedWindow(TYPE_BUILD_INFO),
      model_(*cell.GetModel()),
      buildFrame_(cell.GetFrame()),
      mapchip_(&cell),
      building_(cell.GetBuilding()) {}

// A negative frame_ becomes 0, so the picture starts from a usable frame. The cell and the
// building keep their null defaults.
FacilityWindow::FacilityWindow(const ChipModel& model)
    : BoxedWindow(TYPE_BUILD_INFO), model_(model), buildFrame_(std::max(model.frame_, 0)) {}

void FacilityWindow::SetUp() {
    if (model_.id_ == AppData::CHIP_TEA_HOUSE) apdat_->ExecEventOnce(AppData::EVENT_EXPL_TEAHOUSE);
    if (model_.id_ == AppData::CHIP_FACTORY) apdat_->ExecEventOnce(AppData::EVENT_EXPL_FACTORY);
    // Filling effects_ is what gives the window its second page, since GetPages looks only at
    // whether it has a value.
    if (building_ && HasColumn()) effects_ = building_->GetEffectValueList();
    // The null test must come first: IsLinked reads the cell's position. A model alone counts as
    // linked and so gets no warning about its surroundings.
    link_ = !mapchip_ || IsLinked();
}

SubForm::SoftLabels FacilityWindow::Labels() const {
    SoftLabels labels = SubForm::Labels();
    if (building_ && model_.Check(ChipModel::FLAG_VOTES)) labels.left = AppData::SOFT_KAIMEI;
    return labels;
}

// ---- What it is

bool FacilityWindow::HasStock() const {
    return IsA(ChipModel::TYPE_SHOP) || IsA(ChipModel::TYPE_PRODUCT) ||
           IsA(ChipModel::TYPE_FACTORY);
}

Ptr<Character> FacilityWindow::GetResident() const {
    if (!IsA(ChipModel::TYPE_HOUSE) || !building_ || !building_->human_) return nullptr;
    return building_->human_->GetCharacter();
}

Ptr<ItemData> FacilityWindow::GetItem() const {
    if (!building_ || !HasStock()) return nullptr;
    // A shop sells what was chosen for it, while the others ask the building what it makes. In
    // both cases -1 means no item and must be caught before it is used as an index.
    const int id = IsA(ChipModel::TYPE_SHOP) ? building_->saleItem_ : building_->GetProductItem();
    return id == -1 ? nullptr : apdat_->itemData_[id];
}

// One route search starts at this cell, and the partners are then checked against it until one is
// reached. A shop looks for a factory within 21 steps, a workplace for a house within 10; other
// facilities need nobody. With no partners on the map the result is false.
bool FacilityWindow::IsLinked() const {
    const bool shop = IsA(ChipModel::TYPE_SHOP);
    if (!shop && !model_.Check(ChipModel::FLAG_WORKSHOP)) return true;
    Map& map = *apdat_->map_;
    const RouteMap& reached =
        map.GetRouteMapDFS(mapchip_->xi_, mapchip_->yi_, shop ? WORKSHOP_REACH : WORKER_REACH);
    const Buildings& partners =
        map.modelTypeTable_[shop ? ChipModel::TYPE_FACTORY : ChipModel::TYPE_HOUSE];
    return std::ranges::any_of(partners, [&](Ptr<Building> partner) {
        const MapChip& cell = *partner->mapchip_;
        // A workshop counts even when empty, but a house only when somebody lives in it.
        return (shop || partner->human_) &&
               reached.GetNearNeighborNode(cell.xi_, cell.yi_, MapChip::NROUTE_DFS);
    });
}

const char* FacilityWindow::GetTrouble() const {
    const bool shop = IsA(ChipModel::TYPE_SHOP);
    // A missing material is reported before a missing link, so a shop with both troubles shows
    // only this one.
    if (shop && GetItem() && LacksMaterial(*GetItem())) return "商品の生産材料が入手出来ません";
    if (link_) return nullptr;
    return model_.Check(ChipModel::FLAG_WORKSHOP) ? "近くに働ける人が住んでいません"
                                                  : "近くに工房がありません";
}

// ---- Keys

void FacilityWindow::Step() {
    if (const std::optional<int> answer = TakeAnswer()) {
        // The answer's meaning depends on the facility that asked: a shop gets an entry of the
        // sale list, a house the result of the resident's window.
        if (IsA(ChipModel::TYPE_SHOP)) {
            if (*answer != SaleListWindow::UNCHANGED) building_->saleItem_ = *answer;
        } else if (*answer == 0) {  // the camera follows the resident now
            Pop();
            return;
        }
    }
    // Both pages share the scroll position and cursor, so a position from one must not carry over
    // to the other.
    if (TurnPage(GetPages())) scrollValue_ = select_ = 0;
    if (apdat_->IsPushSoftLabel(AppData::SOFT_KAIMEI)) return Rename();
    if (page_ == BUILDINFOPAGE_EFFECT) {
        ScrollRows(effects_->Size(), SHOW_EFFECT_H);
    } else if (building_ && CheckSelect()) {
        return RunCommand();
    }
    if (CheckBack()) Pop();
}

void FacilityWindow::RunCommand() {
    if (IsA(ChipModel::TYPE_SHOP)) {
        // Only windows whose answer Step has to act on are kept in dialog_; the materials window
        // below changes nothing here.
        dialog_ = Open(MakeRef<SaleListWindow>(model_, building_->saleItem_));
    } else if (GetResident()) {
        dialog_ = OpenPerson(*building_->human_);
    } else if (IsA(ChipModel::TYPE_PRODUCT)) {
        OpenMaterials(model_.id_ == AppData::CHIP_LOGGING  ? AppData::ITEM_WOOD
                      : model_.id_ == AppData::CHIP_MINING ? AppData::ITEM_IRON
                                                           : AppData::ITEM_FOOD);
    }
}

void FacilityWindow::Rename() {
    MakeRef<panel::MainPanel>(LT("施設の名前変更"), building_->name_, NAME_LENGTH)
        ->Show(canvas_, [building = building_](const std::optional<std::string>& name) {
            if (name && *name != building->name_) {
                building->name_ = *name;
                building->isNameChange_ = true;
            }
            FormManager::GetInstance()->DrawAllForms();
        });
}

}  // namespace vadrin::form
