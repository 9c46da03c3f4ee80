/*
 * Keeps number, name, type and a ready-made key together, so comparing two Ids is a single string
 * comparison. Saving writes the key as well, and loading takes it back as stored instead of
 * building it again. Deserialize must read the fields in the order Serialize writes them.
 */
#include "framework/core/id.h"

#include "framework/core/stream_util.h"

namespace tovan::orrin::util {

const Id Id::Empty;

// The key is built from the member type_, because the parameter has been moved from by then; this
// needs type_ declared before key_.
Id::Id(int32_t value, std::string name, std::string type)
    : value_(value),
      name_(std::move(name)),
      type_(std::move(type)),
      key_(type_ + "." + std::to_string(value)) {}

std::string Id::ToString() const {
    // Only the part after the last dot is shown; a type without a dot leaves the prefix out
    // entirely.
    size_t dot = type_.rfind('.');
    std::string prefix = dot == type_.npos ? "" : type_.substr(dot + 1) + ".";
    return prefix + name_ + "(" + std::to_string(value_) + ")";
}

void Id::Serialize(OutputStream& os) const {
    StreamUtil::WriteString(os, name_);
    StreamUtil::WriteString(os, type_);
    StreamUtil::WriteString(os, key_);
    StreamUtil::WriteInt(os, value_);
}

void Id::Deserialize(InputStream& is) {
    name_ = StreamUtil::ReadString(is).value_or("");
    type_ = StreamUtil::ReadString(is).value_or("");
    key_ = StreamUtil::ReadString(is).value_or("");
    value_ = StreamUtil::ReadInt(is);
}

}  // namespace tovan::orrin::util
