// The models of the tables as the windows list them, and what stands of each in the village's own land.
#pragma once
#include <functional>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::form {

/// Those that pass the test, by their place in lists; equal ones by id.
Vector<Ptr<ChipModel>> ListModels(const std::function<bool(const ChipModel&)>& test);
int CountBuilt(const ChipModel& model);

}  // namespace vadrin::form
