// Repeats a key over the bytes. It hides them from a curious look into a file; it protects nothing.
#pragma once
#include "framework/names.h"

namespace tovan::orrin::io {

/// Encoding twice gives the plain bytes: Decode is the same. An empty key throws IllegalArgumentException.
class Encrypter {
public:
    [[nodiscard]] static Bytes Encode(Bytes data, const Bytes& key);
    [[nodiscard]] static Bytes Decode(Bytes data, const Bytes& key) {
        return Encode(std::move(data), key);
    }

    // With a key of the build that never changes, so that old files stay readable.
    [[nodiscard]] static Bytes Encode(Bytes data);
    [[nodiscard]] static Bytes Decode(Bytes data) { return Encode(std::move(data)); }

    // The key of the record stores. Set at start, by the main thread.
    static void SetEncryptionKey(Bytes key);
    static const Bytes& GetEncryptionKey();
    static void BackupKey();   // there is one place for it
    static void RestoreKey();  // nothing happens without a backup
};

}  // namespace tovan::orrin::io
