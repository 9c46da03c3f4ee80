// A chip model on its own, outside of the map's scene: in windows, and in the player's hand.
#pragma once
#include <array>

#include "game/names.h"

namespace vadrin::village {

/// (x, y) is the corner of the box of the model's front cell. With `centering` the lowest pixels come to lie at the
/// bottom of that box.
void DrawChipModel(Graphics& g, const ChipModel& model, int x, int y, int frame, bool centering);
/// In the model's own frame.
void DrawChipModel(Graphics& g, const ChipModel& model, int x, int y, bool centering);

/// The frame that shows a building of this cell. A model may have more frames than directions, a drum stage more than
/// its two beats: those are other looks of the same building, and neighbours differ.
int GetLook(const ChipModel& model, int frame, const MapChip& cell);

/// The model that shows it turned: every model has its own frames for that.
inline const ChipModel& ConvertRotateModel(const ChipModel& model) { return model; }

/// Where to draw it, so that it stands in the middle of the box, on its lower edge.
std::array<int, 2> GetDrawChipModelPosition(int x, int y, int w, int h, const ChipModel& model,
                                            int frame);
std::array<int, 2> GetDrawChipModelPosition(int x, int y, int w, int h, const Building& building);

}  // namespace vadrin::village
