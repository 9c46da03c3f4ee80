// Small services of the host under their framework names.
#pragma once
#include <string>
#include <string_view>

#include "framework/names.h"

namespace host {
struct Texture;
}

namespace tovan::orrin::util {

class OrrinUtil {
public:
    /// The next painted frame as PNG; a relative path lies below the data folder.
    static void CaptureScreenshot(const std::string& path);
    static Bytes EncodeToPNG(host::Texture& texture);
    /// PNG, JPEG or GIF; false: unreadable.
    static bool LoadImage(host::Texture& texture, const Bytes& bytes);

    /// Whether the host's version is this one or newer, number by number: "5.10" is newer than "5.9.4".
    static bool CheckOrrinVersion(std::string_view version);

    static int64_t GetMonoHeapSize() { return 0; }  // there is no managed memory
    static int64_t GetMonoUsedSize() { return 0; }
};

}  // namespace tovan::orrin::util
