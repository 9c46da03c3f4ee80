// Reads the program's archives, ".dat".
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "framework/core/java/array.h"
#include "framework/core/java/ref.h"

namespace tovan::orrin::io {

/// Names are looked up without regard to case. Any number of threads may read at once. What is damaged throws
/// JarFormatException: the index on opening, an entry when it is read; the others stay readable.
class JarInflater {
public:
    /// No bytes at all count as damage. Everything that goes wrong is told with `name`.
    explicit JarInflater(std::optional<Bytes> bytes, std::string name = "archive");
    JarInflater(JarInflater&&) noexcept = default;  // the index points into the bytes
    JarInflater& operator=(JarInflater&&) noexcept = default;

    bool Exist(std::string_view name) const { return Find(name) != nullptr; }
    int32_t GetSize(std::string_view name) const;               // -1 when missing
    std::optional<Bytes> GetData(std::string_view name) const;  // none when missing

    /// The entry as the player's language pack changes it; none when missing.
    Ref<InputStream> GetInputStream(const std::string& name) const;

    Array<std::string> GetFiles() const;  // in the archive's order
    void Close();                         // frees the bytes; nothing is found afterwards

private:
    struct Entry {
        std::string_view name;
        bool packed;
        int32_t offset, stored, length;  // offset in the whole archive
        int64_t check;
    };

    [[noreturn]] void Fail(std::string_view reason) const;
    void ReadIndex();
    const Entry* Find(std::string_view name) const;

    std::string name_;
    Bytes bytes_;
    std::vector<Entry> entries_;
    std::unordered_map<std::string_view, int32_t> places_;
};

}  // namespace tovan::orrin::io
