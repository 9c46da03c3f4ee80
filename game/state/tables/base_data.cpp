/*
 * Ties each row to the AppData instance, which then judges the row's conditions.
 */
#include "game/state/tables/base_data.h"

#include "game/state/app_data.h"

namespace vadrin::data {

BaseData::BaseData() : apdat_(*AppData::GetInstance()) {}

bool BaseData::Holds(const Ints2& terms) const { return apdat_.CheckTermScript(terms); }

}  // namespace vadrin::data
