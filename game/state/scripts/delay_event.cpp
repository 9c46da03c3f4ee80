/*
 * Writes a parked script to a save and reads it back, in one field order that both methods must
 * share.
 */
#include "game/state/scripts/delay_event.h"

#include "framework/core/stream_util.h"

namespace vadrin::main {

void DelayEvent::Serialize(OutputStream& os) const {
    for (int value : {delayId_, line_, wait_, hour_, rideChara_}) StreamUtil::WriteInt(os, value);
    StreamUtil::WriteString(os, args_);
    StreamUtil::WriteInt(os, static_cast<int>(argi_.size()));
    for (int value : argi_) StreamUtil::WriteInt(os, value);
}

void DelayEvent::Deserialize(InputStream& is) {
    for (int* value : {&delayId_, &line_, &wait_, &hour_, &rideChara_}) {
        *value = StreamUtil::ReadInt(is);
    }
    args_ = StreamUtil::ReadString(is).value_or("");
    // The count precedes the values, so the array gets its length before the loop fills it.
    argi_ = Ints(StreamUtil::ReadCount(is, sizeof(int32_t)));
    for (int& value : argi_) value = StreamUtil::ReadInt(is);
}

}  // namespace vadrin::main
