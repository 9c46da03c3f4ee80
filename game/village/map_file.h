// Cells as the map file and a save describe them, read and checked against the tables before a map is touched.
// Whatever ends too early, or names what doesn't exist, throws an IOException.
#pragma once
#include <vector>

#include "game/village/map_chip.h"

namespace vadrin::village {

struct CellRecord {
    MapChip::Layer own;
    std::vector<MapChip::Layer> below;  // topmost first
    int altitude = 0, territory = -1;

    static CellRecord Read(InputStream& is, const DataTables& tables);  // from a save
    static void Write(OutputStream& os, const MapChip& cell);
    void ApplyTo(MapChip& cell) const;
};

struct MapFile {
    int columns = 0, rows = 0;
    std::vector<CellRecord> cells;  // row by row

    static MapFile Read(const Bytes& source, const DataTables& tables);
    /// What a new village needs beyond that: room for each building, and two gates.
    void CheckVillage(const DataTables& tables) const;
};

/// The model of that id, which has to exist.
ChipModel& KnownModel(const DataTables& tables, int id);
/// The frame, or the model's usual one where it has no such picture.
int KnownFrame(const ChipModel& model, int frame);
/// The cells that the model covers with its anchor at (xi, yi).
CellRect FootprintOf(const ChipModel& model, int frame, int xi, int yi);

}  // namespace vadrin::village
