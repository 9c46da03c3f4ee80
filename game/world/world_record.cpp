// The world's block of a save: the view, the size, every cell, the routes. All but the first two are signed bytes.
#include "framework/core/exceptions.h"
#include "framework/core/stream_util.h"
#include "game/state/app_data.h"
#include "game/world/world_map.h"

namespace vadrin::world {

namespace {

void Require(bool sound, const char* fault) {
    if (!sound) throw TovanException(std::string("world map of the save: ") + fault);
}

int ReadWithin(InputStream& is, int first, int last, const char* fault) {
    const int value = StreamUtil::ReadByte(is);
    // Both limits are included; -1 as the first one lets "none" through.
    Require(value >= first && value <= last, fault);
    return value;
}

WorldMap::Cell ReadCell(InputStream& is, const Table<LordData>& lords) {
    WorldMap::Cell cell;
    // Fewer layers than a cell holds are accepted, and the others keep their -1.
    const int layers = ReadWithin(is, 0, static_cast<int>(cell.chips.size()), "too many chips");
    for (int i = 0; i < layers; ++i) {
        cell.chips.at(i) = ReadWithin(is, -1, AppData::WORLDCHIPINFO.Length() - 1, "unknown chip");
    }
    cell.move = StreamUtil::ReadBoolean(is);
    cell.lord = ReadWithin(is, -1, lords.Length() - 1, "unknown lord");
    // A number within the table isn't enough, for its row may be empty.
    Require(cell.lord == -1 || lords[cell.lord], "unknown lord");
    cell.road = ReadWithin(is, -1, AppData::WORLDCHIP_ROAD11, "unknown road");
    // The range above also lets through what lies between -1 and the first road chip; this closes
    // that gap.
    Require(cell.road == -1 || cell.road >= AppData::WORLDCHIP_ROAD1, "unknown road");
    return cell;
}

}  // namespace

// Deserialize reads in exactly this order, so the two must change together. Lord ids, chips and
// route points go out as single signed bytes and have to stay within 127.
void WorldMap::Serialize(OutputStream& os) const {
    for (int value : worldMapView_) StreamUtil::WriteInt(os, value);
    StreamUtil::WriteInt(os, columns_);
    StreamUtil::WriteInt(os, rows_);
    for (const Cell& cell : cells_) {
        StreamUtil::WriteByte(os, static_cast<int>(cell.chips.size()));
        for (int chip : cell.chips) StreamUtil::WriteByte(os, chip);
        StreamUtil::WriteBoolean(os, cell.move);
        StreamUtil::WriteByte(os, cell.lord);
        StreamUtil::WriteByte(os, cell.road);
    }
    const Ints3& routes = Game().worldMapMarchRoute_;
    // UpdateWorldMarchRoute makes one route for each row of lords; a lord without a march writes a
    // length of 0.
    StreamUtil::WriteByte(os, routes.Length());
    for (const Ints2& route : routes) {
        StreamUtil::WriteByte(os, route.Length());
        for (const Ints& point : route) {
            for (int value : point) StreamUtil::WriteByte(os, value);
        }
    }
}

void WorldMap::Deserialize(InputStream& is) {
    AppData& game = Game();
    // These four are read to move the stream on; WorldMapViewUpdate works the view out again at
    // the end.
    for (int& value : worldMapView_) value = StreamUtil::ReadInt(is);
    const int columns = StreamUtil::ReadInt(is), rows = StreamUtil::ReadInt(is);
    // The cells are read into the grid that NewGame built, so its size must already match.
    Require(columns == columns_ && rows == rows_, "another size");
    for (Cell& cell : cells_) cell = ReadCell(is, game.lordData_);

    Require(StreamUtil::ReadByte(is) == game.lordData_.Length(), "routes for other lords");
    for (Ints2& route : game.worldMapMarchRoute_) {
        route = Ints2(ReadWithin(is, 0, 127, "a route without a length"));
        for (Ints& point : route) {
            // Braces make the two reads run from left to right, so the column is taken before the
            // row, as it was written.
            point = {ReadWithin(is, 0, columns_ - 1, "a route leaves the land"),
                     ReadWithin(is, 0, rows_ - 1, "a route leaves the land")};
        }
    }
    // Positions came with the lords' own block and haven't been held against this grid until now.
    CheckLordsInside();
    WorldMapViewUpdate();
}

}  // namespace vadrin::world
