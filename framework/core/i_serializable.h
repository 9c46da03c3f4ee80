// Something that writes itself into a save, field by field, and reads itself back.
#pragma once
#include "framework/names.h"

namespace tovan::orrin::util {

class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual void Serialize(OutputStream& os) const = 0;
    virtual void Deserialize(InputStream& is) = 0;
};

}  // namespace tovan::orrin::util
