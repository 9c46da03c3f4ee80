/*
 * Turns the bytes of a map file or a save into cell records, and writes a cell back for a save.
 * The two layouts differ: a save keeps all of a cell together, a map file has separate runs for
 * layers, altitudes and territories. Both go through the same helpers, which reject unknown models
 * and territories and replace a frame that doesn't fit. Reading changes no map; ApplyTo does that
 * later, cell by cell.
 */
#include "game/village/map_file.h"

#include "framework/core/stream_util.h"
#include "framework/media/seb.h"
#include "game/state/tables/data_tables.h"

namespace vadrin::village {

namespace {

MapChip::Layer KnownLayer(const DataTables& tables, int model, int frame) {
    // The empty chip becomes model 0 with frame 0, whatever frame came with it.
    if (model == -1) return {};
    return {model, KnownFrame(KnownModel(tables, model), frame)};
}

MapChip::Layer GroundLayer(const DataTables& tables, int model, int frame) {
    const MapChip::Layer layer = KnownLayer(tables, model, frame);
    // Looks at the converted layer, so for -1 it is model 0 that has to exist and be no building.
    if (KnownModel(tables, layer.model).Check(ChipModel::FLAG_BUILDING))
        throw IOException("map: building " + std::to_string(model) + " lies under the ground");
    return layer;
}

int ReadTerritory(InputStream& is, const DataTables& tables) {
    const int id = StreamUtil::ReadByte(is);
    // -1 means no territory; the table may have gaps, so an id within its range can still be
    // refused.
    if (id < -1 || id >= tables.territoryData_.Length() || (id >= 0 && !tables.territoryData_[id]))
        throw IOException("map: there is no territory " + std::to_string(id));
    return id;
}

}  // namespace

ChipModel& KnownModel(const DataTables& tables, int id) {
    if (id < 0 || id >= tables.chipModels_.Length() || !tables.chipModels_[id])
        throw IOException("map: there is no model " + std::to_string(id));
    return *tables.chipModels_[id];
}

int KnownFrame(const ChipModel& model, int frame) {
    const Ptr<Seb> seb = model.GetSeb();
    // With 4 pictures, frames 0 to 3 pass, while -1 and 4 give the model's usual one. Without a
    // Seb there is no upper limit.
    return frame >= 0 && (!seb || frame < seb->GetMaxFrame()) ? frame : model.frame_;
}

CellRect FootprintOf(const ChipModel& model, int frame, int xi, int yi) {
    const int w = model.GetWidthNum(frame), h = model.GetHeightNum(frame);
    // The anchor is the last column and row: a model 2 wide and 3 high at (5, 7) covers columns 4
    // to 5 and rows 5 to 7.
    return {xi - w + 1, yi - h + 1, w, h};
}

CellRecord CellRecord::Read(InputStream& is, const DataTables& tables) {
    CellRecord record;
    const int model = StreamUtil::ReadShort(is);
    // The model is read in a statement of its own, as C++ leaves the order open in which arguments
    // are evaluated.
    record.own = KnownLayer(tables, model, StreamUtil::ReadByte(is));
    record.altitude = StreamUtil::ReadByte(is);
    record.territory = ReadTerritory(is, tables);
    for (int layers = StreamUtil::ReadByte(is); layers > 0; --layers) {
        const int ground = StreamUtil::ReadShort(is);
        record.below.push_back(GroundLayer(tables, ground, StreamUtil::ReadByte(is)));
    }
    return record;
}

void CellRecord::Write(OutputStream& os, const MapChip& cell) {
    // Takes the cell's own model, not that of a covering building. Order and widths have to stay
    // in step with Read.
    StreamUtil::WriteShort(os, cell.GetModelId(false));
    StreamUtil::WriteByte(os, cell.frame_);
    StreamUtil::WriteByte(os, cell.altitude_);
    StreamUtil::WriteByte(os, cell.territory_);
    StreamUtil::WriteByte(os, cell.GetUnderStackSize());
    for (int i = 0; i < cell.GetUnderStackSize(); ++i) {
        StreamUtil::WriteShort(os, cell.GetUnderStack(i).model);
        StreamUtil::WriteByte(os, cell.GetUnderStack(i).frame);
    }
}

void CellRecord::ApplyTo(MapChip& cell) const {
    cell.SetModelId(own.model, own.frame);
    cell.altitude_ = altitude;
    cell.territory_ = territory;
    cell.ClearUnderStack();
    // Has to follow the clearing, which leaves the old groundModel_ in place.
    cell.UpdateGround();
    for (const MapChip::Layer& layer : below) cell.AddUnderStack(layer.model, layer.frame);
}

// Columns and rows; each cell's layers; each cell's altitude; each cell's territory.
MapFile MapFile::Read(const Bytes& source, const DataTables& tables) {
    ByteArrayInputStream is(source);
    MapFile file;
    file.columns = StreamUtil::ReadByte(is);
    file.rows = StreamUtil::ReadByte(is);
    if (file.columns < 1 || file.rows < 1) throw IOException("map: there are no cells");
    file.cells.resize(static_cast<size_t>(file.columns * file.rows));
    for (CellRecord& cell : file.cells) {
        const int layers = StreamUtil::ReadByte(is);
        for (int i = 0; i < layers; ++i) {
            const int model = StreamUtil::ReadShort(is);
            // Here an empty layer has no frame byte, unlike in a save; reading one would shift
            // everything after it.
            const int frame = model == -1 ? 0 : StreamUtil::ReadByte(is);
            // The first layer is what stands on the cell and may be a building; the rest is
            // ground. A cell without layers keeps model 0.
            if (i == 0) cell.own = KnownLayer(tables, model, frame);
            else cell.below.push_back(GroundLayer(tables, model, frame));
        }
    }
    for (CellRecord& cell : file.cells) cell.altitude = StreamUtil::ReadByte(is);
    for (CellRecord& cell : file.cells) cell.territory = ReadTerritory(is, tables);
    return file;
}

void MapFile::CheckVillage(const DataTables& tables) const {
    int gates = 0, index = 0;
    for (const CellRecord& cell : cells) {
        const ChipModel& model = KnownModel(tables, cell.own.model);
        const CellRect footprint =
            FootprintOf(model, cell.own.frame, index % columns, index / columns);
        // Left and top are enough, since a footprint reaches only that way from its anchor. With
        // 20 columns, index 43 is column 3, row 2; a model 5 wide there would start at column -1.
        if (footprint.x < 0 || footprint.y < 0)
            throw IOException("map: " + model.name_ + " reaches over the edge");
        gates += model.type_ == ChipModel::TYPE_GATE && model.Check(ChipModel::FLAG_BUILDING);
        ++index;
    }
    if (gates < 2) throw IOException("map: the highway needs two gates");
}

}  // namespace vadrin::village
