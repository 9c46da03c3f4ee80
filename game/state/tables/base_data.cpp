#include "game/state/tables/base_data.h"

#include "game/state/app_data.h"

namespace vadrin::data {

BaseData::BaseData() : apdat_(*AppData::GetInstance()) {}

}  // namespace vadrin::data
