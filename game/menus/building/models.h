// The models of the tables as windows list and show them.
#pragma once
#include <functional>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::form {

/// Those that pass the test, by their place in lists; equal ones by id.
Vector<Ptr<ChipModel>> ListModels(const std::function<bool(const ChipModel&)>& test);
int CountBuilt(const ChipModel& model);  // in the village's own land
const char* GetBuiltHead();              // above a column of such counts

/// At (x, y), as DrawChipModel centres it. What would reach beyond the area is moved into it, and made
/// smaller if that isn't enough.
void DrawModelWithin(Graphics& g, const ChipModel& model, int frame, int x, int y, Box area);

}  // namespace vadrin::form
