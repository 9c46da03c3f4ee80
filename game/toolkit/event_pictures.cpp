/*
 * Loads the resource set of one event picture from the event archive, building the names of its
 * two lists from the picture's number.
 */
#include "game/toolkit/event_pictures.h"

#include <string>

#include "framework/media/resource_manager.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/state/resource_ids.h"

namespace vadrin::toolkit {

Ref<ResourceManager> LoadEventPicture(int picture) {
    if (picture < 0 || picture >= EVENT_END) ThrowIndex(picture, EVENT_END);
    // Picture 3 gives img3.inf and seb3.inf.
    const std::string list = std::to_string(picture) + ".inf";
    const auto set = MakeRef<ResourceManager>("img" + list, "seb" + list);
    set->Load(RecordStore::OpenArchive(ResourceIds::RSRES_EVENT));
    return set;
}

}  // namespace vadrin::toolkit
