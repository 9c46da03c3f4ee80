// Whole files by name: the application's own data folder, and the packaged files.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "framework/names.h"

namespace tovan::orrin::io {

/// `security` has no effect anywhere: bytes are stored as they are. Names that would leave the folder read
/// as missing and refuse to be written or deleted with NotPermitException: some come from a server. What the
/// disk refuses throws IOException; a file is written whole or not at all.
class Storage {
public:
    static constexpr int32_t MEDIA_DATAFOLDER = 1;
    static constexpr int32_t MEDIA_RESOURCE = 3;  // read-only

    /// The root folder of medium 1, "pellwick/vadrin/". The numbers have no effect.
    static void Setup(int32_t access, int32_t share, const std::string& root);

    static std::optional<Bytes> Read(int32_t media, int32_t security, const std::string& name);
    static bool Exists(int32_t media, const std::string& name);
    /// Without bytes: an empty file, or the folder when the name ends in "/".
    static void Write(int32_t media, int32_t security, const std::string& name,
                      const std::optional<Bytes>& bytes);
    /// A file, or a folder with all in it.
    static void Delete(int32_t media, const std::string& name);
    /// For a name from outside: it means a file in the very folder that it is appended to.
    static bool IsPlainName(std::string_view name) {
        return !name.empty() && name.find_first_of("/\\:") == name.npos &&
               name.find("..") == name.npos;
    }
    static std::string GetFolder(int32_t media);  // empty for the packaged files

    /// The same medium for several calls.
    static Storage Open(int32_t media, int32_t security, const std::string& assembly = {});
    bool Exists(const std::string& name) const { return Exists(media_, name); }
    std::optional<Bytes> Read(const std::string& name) const { return Read(media_, 0, name); }
    void Close() {}

private:
    explicit Storage(int32_t media) : media_(media) {}
    int32_t media_;
};

}  // namespace tovan::orrin::io
