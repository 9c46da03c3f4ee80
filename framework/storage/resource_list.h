// The lists of a resource set, "img.inf", "seb.inf" and "snd.inf": a file a line, whose number is the id that
// code and sprites use.
#pragma once
#include <string>
#include <string_view>

#include "framework/core/java/array.h"

namespace tovan::orrin::io {

class ResourceList {
public:
    enum class Kind { Image, Seb, Sound };

    struct Entry {
        std::string file;        // empty: the slot has nothing
        int32_t queue = 0;       // images: offset of the render queue
        int32_t atlas = -1;      // images: atlas number
        bool mirror = false;     // sprite animations: left to right
        bool flip = false;       // sprite animations: top to bottom
        int32_t cacheSlots = 0;  // sprite animations
        friend bool operator==(const Entry&, const Entry&) = default;
    };

    /// The list of that name in an archive; ".inf" is added to a name without a dot. No name means the
    /// kind's own list, which may be missing: then it is empty. Another missing list and an unknown option
    /// throw JarFormatException.
    static Array<Entry> Load(const JarInflater& archive, Kind kind, std::string name = {});
    static Array<Entry> Parse(std::string_view text, Kind kind, const std::string& name);
};

}  // namespace tovan::orrin::io
