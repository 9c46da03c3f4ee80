/*
 * Unpacks the two files of the map archive; the river shapes go into Map before the bytes are
 * returned, since callers make a Map from those bytes right away.
 */
#include "game/saves/packaged_map.h"

#include "framework/core/stream_util.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/state/resource_ids.h"
#include "game/village/map.h"

namespace vadrin::main {

Bytes ReadPackagedMap() {
    const JarInflater archive = RecordStore::OpenArchive(ResourceIds::RSRES_MAP);
    auto read = [&](const std::string& file) {
        const Ref<InputStream> stream = archive.GetInputStream(file);
        // Names the file, since either may be the missing one.
        if (!stream) throw IOException(file + " is missing");
        return StreamUtil::Read(*stream);
    };
    Map::LoadRiverPattern(read("river.txt"));
    return read("map00.mab");
}

}  // namespace vadrin::main
