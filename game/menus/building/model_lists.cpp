/*
 * Collects pointers to the models in the game's table that pass the caller's test, sorts them by
 * sort_ with ties left in table order, and counts buildings through the map's table for a model's
 * id.
 */
#include "game/menus/building/model_lists.h"

#include <algorithm>

#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

Vector<Ptr<ChipModel>> ListModels(const std::function<bool(const ChipModel&)>& test) {
    Vector<Ptr<ChipModel>> models;
    for (ChipModel& model : AppData::GetInstance()->chipModels_) {
        if (test(model)) models.Add(&model);
    }
    std::stable_sort(models.begin(), models.end(),
                     [](Ptr<ChipModel> a, Ptr<ChipModel> b) { return a->sort_ < b->sort_; });
    return models;
}

int CountBuilt(const ChipModel& model) {
    return AppData::GetInstance()->map_->modelTable_[model.id_].Size();
}

}  // namespace vadrin::form
