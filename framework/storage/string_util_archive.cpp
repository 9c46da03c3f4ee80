// The part of StringUtil that knows archives.
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/storage/jar_inflater.h"

namespace tovan::orrin::util {

// A missing entry gives a null array, which callers can tell from an empty file: that gives one
// empty string. Other texts are split at each line feed.
Array<std::string> StringUtil::LoadStringArray(const JarInflater& archive,
                                               const std::string& name) {
    Ref<InputStream> stream = archive.GetInputStream(name);
    if (!stream) return nullptr;
    const std::string text = GetString(StreamUtil::Read(*stream));
    if (text.empty()) return {""};
    return Split(text, "\n", false, false, false);
}

}  // namespace tovan::orrin::util
