// What a building holds, makes and sells, and how well.
#include "framework/core/graph.h"
#include "framework/media/seb.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {

bool Building::CheckStockEnable(const ChipModel* model) { return model && model->capacity_ > 0; }
bool Building::CheckStockEnable() const { return CheckStockEnable(model_); }
int Building::GetStockMax() const { return model_ ? model_->capacity_ : 0; }
int Building::GetStockSpace() const { return std::max(GetStockMax() - GetStockTotal(), 0); }

int Building::GetStockTotal() const {
    if (!CheckStockEnable()) return 0;
    if (model_->CheckMaterialStock()) return AppData::Sum(stock_);
    const int item = model_->type_ == ChipModel::TYPE_SHOP ? saleItem_ : GetProductItem();
    return item == -1 ? 0 : stock_[item];
}

void Building::AddStock(int item, int num) {
    stock_[item] = std::clamp(stock_[item] + num, 0, STOCK_MAX);
    if (model_->id_ == AppData::CHIP_FARM00 || model_->id_ == AppData::CHIP_FARM01) ShowFillLevel();
}

// A field's first picture is bare earth, its last one the full harvest.
void Building::ShowFillLevel() {
    const int total = GetStockTotal(), full = model_->GetSeb()->GetMaxFrame() - 1;
    SetFrame(total < 1 ? 0 : Graph::Easing(1, full, model_->capacity_, total, 0));
}

int Building::GetProductItem() const {
    const bool producer =
        model_->type_ == ChipModel::TYPE_PRODUCT && model_->productItems_.size() > 0;
    return producer ? model_->productItems_[0] : productItem_;
}

void Building::SetProductItem(int item) {
    if (model_->type_ == ChipModel::TYPE_FACTORY) productItem_ = item;
    productTime_ = 0;
}

int Building::GetProductTimeMax(int item) const {
    return model_ && item != -1 ? map_.apdat_.itemData_[item]->productTime_ : 0;
}

int Building::GetCharge() const {
    return model_ && saleItem_ != -1 ? map_.apdat_.itemData_[saleItem_]->price_ : 0;
}

int Building::GetSpec(int spec) const {
    switch (spec) {
        case ChipModel::SPEC_TYPE: return model_->GetSpec(spec);
        case ChipModel::SPEC_VALUE: return model_->GetSpec(spec) + additionalValue_;
        default: return 0;
    }
}

// A value of 10 is the usual speed. Skill counts half, and half again beyond a point.
int Building::GetProductSpeedRatio(int work) const {
    constexpr int FULL_SKILL = 30, SLOWEST = 50;
    if (GetSpec(ChipModel::SPEC_TYPE) != ChipModel::SPECEFF_PRODUCT) return 100;
    int skill = std::max((work - 10) / 2, 0);
    if (skill > FULL_SKILL) skill = FULL_SKILL + (skill - FULL_SKILL) / 2;
    return std::max((GetSpec(ChipModel::SPEC_VALUE) + skill) * 10, SLOWEST);
}

int Building::GetHeal() const {
    constexpr int BARE_FLOOR = 5;
    const bool heals = GetSpec(ChipModel::SPEC_TYPE) == ChipModel::SPECEFF_HEAL;
    return BARE_FLOOR + (heals ? GetSpec(ChipModel::SPEC_VALUE) / 2 : 0);
}

// At the door of a field a visitor takes all there is; in a shop two to four units, by its appeal.
int Building::GetPurchaseNum() const {
    if (model_->productItems_.size() > 0) return model_->capacity_ * 100;
    if (GetSpec(ChipModel::SPEC_TYPE) != ChipModel::SPECEFF_POPULARITY) return 100;
    return std::min(200 + GetSpec(ChipModel::SPEC_VALUE) * 2, 400);
}

}  // namespace vadrin::village
