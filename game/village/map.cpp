// How a map comes to be: from the map file, from a save, and all that is derived afterwards.
#include "game/village/map.h"

#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/shell/app/reset_scope.h"
#include "game/state/app_data.h"
#include "game/village/map_file.h"

namespace vadrin::village {

namespace {

constexpr int HOME_TERRITORY = 4;
constexpr int HIGHWAY_VALUES = 4;  // of one rectangle in a save

// Collects into a list of its own, so a damaged block throws before highway_ is touched.
Vector<CellRect> ReadHighway(InputStream& is, const Map& map) {
    Vector<CellRect> highway;
    for (int count = StreamUtil::ReadByte(is); count > 0; --count) {
        if (StreamUtil::ReadByte(is) != HIGHWAY_VALUES) throw IOException("map: damaged highway");
        CellRect rect;
        for (int* value : {&rect.x, &rect.y, &rect.w, &rect.h}) *value = StreamUtil::ReadByte(is);
        if (!map.CheckDataRange(rect)) throw IOException("map: the highway lies outside");
        highway.Add(rect);
    }
    return highway;
}

/// By position; none where the save leaves the cell of the map file as it is.
std::vector<std::optional<CellRecord>> ReadCells(InputStream& is, const Map& map) {
    const int columns = StreamUtil::ReadByte(is), rows = StreamUtil::ReadByte(is);
    if (columns != map.GetWidthNum() || rows != map.GetHeightNum())
        throw IOException("map: saved with another size");
    std::vector<std::optional<CellRecord>> records(static_cast<size_t>(columns * rows));
    const std::optional<Bytes> present = StreamUtil::Read(is, true);
    // One bit for each cell, rounded up to whole bytes: 20 by 20 cells need 50. Cell 10 has bit 2
    // of byte 1.
    if (!present || present->size() != (records.size() + 7) / 8)
        throw IOException("map: damaged list of cells");
    for (size_t i = 0; i < records.size(); ++i) {
        if ((*present)[i / 8] >> i % 8 & 1) records[i] = CellRecord::Read(is, map.apdat_);
    }
    return records;
}

// The range is checked first because ForEachCell silently passes over cells outside the map. A
// cell can point to one building, so a second claim on it throws.
void CheckFootprints(const std::vector<Building::Links>& buildings, const Map& map) {
    Array<bool> covered(map.GetWidthNum() * map.GetHeightNum());
    for (const Building::Links& links : buildings) {
        if (!map.CheckDataRange(links.footprint)) throw IOException("map: a building lies outside");
        map.ForEachCell(links.footprint, [&](const MapChip& cell) {
            if (std::exchange(covered[cell.yi_ * map.GetWidthNum() + cell.xi_], true))
                throw IOException("map: two buildings on one cell");
        });
    }
}

}  // namespace

Map::Map() : apdat_(*AppData::GetInstance()) {}

// Two opposite corners are enough, since a positive width and height put all other cells between
// them.
bool Map::CheckDataRange(const CellRect& rect) const {
    return rect.w > 0 && rect.h > 0 && CheckDataRange(rect.x, rect.y) &&
           CheckDataRange(rect.Right(), rect.Bottom());
}

// ---- From the map file

void Map::LoadMap(const Bytes& source) { MakeCells(MapFile::Read(source, apdat_)); }

// Takes a file that is already parsed: Dispose throws the old map away, so whatever can fail in
// reading has to happen before this call.
void Map::MakeCells(const MapFile& file) {
    Dispose();
    const ResetScope loading(loading_, true);
    columns_ = file.columns;
    rows_ = file.rows;
    for (const CellRecord& record : file.cells) {
        const int index = static_cast<int>(cells_.size());
        // Row by row, the order on which GetCell relies: with 10 columns, index 23 is column 3 of
        // row 2.
        cells_.push_back(std::make_unique<MapChip>(*this, index % columns_, index / columns_));
        record.ApplyTo(*cells_.back());
    }
}

// Reads and checks the file before MakeCells replaces the old map. The loading scope must end
// before Setup, which derives in one go what was held back while buildings were placed.
void Map::Init(const Bytes& source) {
    const MapFile file = MapFile::Read(source, apdat_);
    file.CheckVillage(apdat_);
    MakeCells(file);
    {
        const ResetScope loading(loading_, true);
        PlaceModels(false);
        PlaceModels(true);
        // Only after both passes does a cell have all its neighbours, and its merge frame depends
        // on them.
        ForEachCell([](MapChip& cell) {
            if (!cell.Check(ChipModel::FLAG_MERGE)) return;
            cell.Merge();
            cell.MergeAround();
        });
        FillFirstStocks();
        LayHighway();
    }
    Setup();
    // What the map already holds counts against the stock of a unique model: with haveNum_ at 1
    // and one standing, 0 are left. It has to follow Setup, which fills modelTable_.
    for (ChipModel& model : apdat_.chipModels_) {
        if (model.Check(ChipModel::FLAG_UNIQUE))
            model.haveNum_ = std::max(model.haveNum_ - modelTable_[model.id_].Size(), 0);
    }
}

// The file keeps a building as the own model of its anchor. Large ones come last: they cover cells before it.
void Map::PlaceModels(bool large) {
    ForEachCell([&](MapChip& cell) {
        const ChipModel& model = *cell.model_;
        if ((model.sizeWidth_ > 1 || model.sizeHeight_ > 1) == large)
            Build(model.id_, cell.xi_, cell.yi_, true, cell.GetFrame());
    });
}

void Map::FillFirstStocks() {
    for (const Ptr<Building> building : buildings_) {
        if (!building->CheckStockEnable() || building->mapchip_->territory_ != HOME_TERRITORY)
            continue;
        const int type = building->model_->type_;
        const int item = type == ChipModel::TYPE_SHOP      ? building->saleItem_
                         : type == ChipModel::TYPE_PRODUCT ? building->GetProductItem()
                                                           : -1;
        // Up to the model's capacity, though AddStock stops at STOCK_MAX. Types other than shops
        // and producers have item -1 and start empty.
        if (item != -1) building->AddStock(item, building->GetStockMax());
    }
}

// The highway is the rectangle spanned by the first two gates in buildings_, so two must stand.
// The + 1 counts both ends: gates at (3, 0) and (3, 19) give a strip 1 wide and 20 high.
void Map::LayHighway() {
    Cells gates;
    for (const Ptr<Building> building : buildings_) {
        if (building->model_->type_ == ChipModel::TYPE_GATE) gates.Add(building->mapchip_);
    }
    const MapChip &a = *gates.ElementAt(0), &b = *gates.ElementAt(1);
    highway_ = {{std::min(a.xi_, b.xi_), std::min(a.yi_, b.yi_), std::abs(a.xi_ - b.xi_) + 1,
                 std::abs(a.yi_ - b.yi_) + 1}};
}

// ---- What is derived

void Map::Setup() {
    invalidBuildings_.Clear();
    UpdateTerritoryCells();
    lotLeft_ = lotTop_ = 0;
    lotRight_ = columns_ - 1;
    lotBottom_ = rows_ - 1;
    UpdateNeighborRouteCost();
    UpdateNeighborChips();
    UpdateModelTable();
    UpdateMapChipView();

    highestAltitude_ = 0;
    ForEachCell([&](MapChip& cell) {
        highestAltitude_ = std::max(highestAltitude_, cell.altitude_);
        const Ptr<ChipModel> ground = cell.GetGroundModel();
        if (ground && ground->Check(ChipModel::FLAG_MERGE))
            cell.groundFrame_ = GetMergeFrame(cell.xi_, cell.yi_, ground->id_);
    });
    updateBuildings_.Clear();
    for (const Ptr<Building> building : buildings_) {
        building->UpdateAroundInfluence(false);
        building->fukidashiNo_ = building->drawFukidashiNo_ = -1;
        UpdateBuildingList(*building);
    }
    // After the loop that sets the merged ground frames, because the buckets are measured from the
    // pictures the cells show now.
    buckets_.CreateBspList(*this);
    // A failure in the search is logged, and the entrances and the picture are still brought up to
    // date.
    try {
        UpdateFindTerritory();
    } catch (const Exception& error) { Log::Error("looking for new land", &error); }
    UpdateEntrance();
    ChangeMapChip();
}

// ---- The block in a save: highway, size, a bit for each cell that has a record, those records, the buildings

void Map::Serialize(OutputStream& os) const {
    StreamUtil::WriteByte(os, highway_.Size());
    for (const CellRect& rect : highway_) {
        for (int value : {HIGHWAY_VALUES, rect.x, rect.y, rect.w, rect.h})
            StreamUtil::WriteByte(os, value);
    }
    StreamUtil::WriteByte(os, columns_);
    StreamUtil::WriteByte(os, rows_);
    Bytes present((cells_.size() + 7) / 8);
    // Each cell gets a record here, though the reader also accepts gaps. Ten cells give the bytes
    // 0xFF and 0x03; the spare bits stay 0.
    for (size_t i = 0; i < cells_.size(); ++i) present[i / 8] |= static_cast<uint8_t>(1 << i % 8);
    StreamUtil::Write(os, present, true);
    ForEachCell([&](const MapChip& cell) { CellRecord::Write(os, cell); });
    StreamUtil::WriteShort(os, buildings_.Size());
    for (const Ptr<Building> building : buildings_) building->Serialize(os);
}

// Reads the whole block into locals and checks it before the first change, so a throw on the way
// leaves cells and buildings as they were. LoadMap must have made the cells, since the saved size
// is compared with theirs.
void Map::Deserialize(InputStream& is) {
    Vector<CellRect> highway = ReadHighway(is, *this);
    const std::vector<std::optional<CellRecord>> records = ReadCells(is, *this);
    std::vector<std::unique_ptr<Building>> buildings;
    std::vector<Building::Links> links;
    const int count = StreamUtil::ReadShort(is);
    if (count < 0) throw IOException("map: damaged list of buildings");
    for (int i = 0; i < count; ++i) {
        buildings.push_back(std::make_unique<Building>(*this));
        links.push_back(buildings.back()->Deserialize(is));
    }
    CheckFootprints(links, *this);

    // All of it is sound: only now does the map change
    const ResetScope loading(loading_, true);
    DropBuildings();
    highway_ = std::move(highway);
    for (size_t i = 0; i < buildings.size(); ++i) {
        buildings[i]->Cover(links[i].footprint);
        ++buildings[i]->model_->buildCount_;
        // buildings_ holds a plain pointer and everBuilt_ the ownership. Moving the unique_ptr
        // doesn't move the building, so the pointer stays good.
        buildings_.Add(buildings[i].get());
        everBuilt_.push_back(std::move(buildings[i]));
    }
    // After Cover, so that the saved record has the last word on a cell's fields.
    for (size_t i = 0; i < records.size(); ++i) {
        if (records[i]) records[i]->ApplyTo(*cells_[i]);
    }
    deserializeHumans_ = std::move(links);
}

// Pairs links and buildings by position, so buildings_ must not change between Deserialize and
// this call. Setup comes last because it needs the buildings with their workers bound.
void Map::DeserializeFinal() {
    int index = 0;
    for (const Building::Links& links : std::exchange(deserializeHumans_, {}))
        buildings_.ElementAt(index++)->DeserializeFinal(links);
    Setup();
}

// ---- The end

void Map::DropBuildings() {
    // The cells let go first, so that none points to a building being disposed of. The objects
    // themselves stay in everBuilt_.
    ForEachCell([](MapChip& cell) { cell.building_ = nullptr; });
    for (const Ptr<Building> building : buildings_) building->Dispose();
    buildings_.Clear();
    updateBuildings_.Clear();
    invalidBuildings_.Clear();
    deserializeHumans_.clear();
    // Rebuilt from the list just emptied, so the tables by model and type let go of the old
    // buildings too.
    UpdateModelTable();
}

void Map::Dispose() {
    if (cells_.empty()) return;
    DropBuildings();
    // Territories and buckets refer to cells, so they must forget them before cells_ destroys
    // them.
    for (TerritoryData& territory : apdat_.territoryData_) territory.ForgetCells();
    buckets_ = {};
    cells_.clear();
    columns_ = rows_ = 0;
}

}  // namespace vadrin::village
