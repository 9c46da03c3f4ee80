// Where a model may be built, and why not. It needs a map and nothing else.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::form {

enum BuildInfo {
    BUILDINFO_OK,
    BUILDINFO_NG,
    BUILDINFO_YET,
    BUILDINFO_EXIST,
    BUILDINFO_WALL,
    BUILDINFO_EQUAL_PLACE,
    BUILDINFO_NO_ROAD,
    BUILDINFO_BRIDGE_NO_LAND,
    BUILDINFO_SLOPE,
    BUILDINFO_UNSLOPE,
};

/// For the player; empty for BUILDINFO_OK.
const char* GetBuildImpossibleExplain(int info);

/// A model, turned some way, that looks for a place on a map.
struct Placement {
    const Map& map;
    const ChipModel& model;
    int frame = 0;
    /// The facility that is being moved: its own cells count as free.
    Ptr<const MapChip> replace = nullptr;

    /// With its anchor on this cell. `once`: as if it covered that cell alone.
    BuildInfo GetBuildPossible(int xi, int yi, bool once = false) const;
    bool IsBuildPossible(int xi, int yi) const { return GetBuildPossible(xi, yi) == BUILDINFO_OK; }
    /// As a bridge here, one of its ends would lie on land or on a bridge that runs the same way.
    bool ReachesBank(int xi, int yi) const;

private:
    bool PavesGround(const MapChip& cell) const;
    BuildInfo FitsSlope(const MapChip& cell) const;
    BuildInfo MayCover(const ChipModel& standing) const;
};

}  // namespace vadrin::form
