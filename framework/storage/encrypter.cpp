#include "framework/storage/encrypter.h"

#include <algorithm>
#include <optional>

#include "framework/core/java/exceptions.h"

namespace tovan::orrin::io {

namespace {

const Bytes FIXED_KEY = {0x5A, 0x1F, 0xC3, 0x77, 0x08, 0xE4, 0x92, 0x3D, 0xB6, 0x6B, 0x29, 0xD0};

Bytes recordKey = FIXED_KEY;
std::optional<Bytes> backup;

}  // namespace

Bytes Encrypter::Encode(Bytes data, const Bytes& key) {
    if (key.empty()) throw IllegalArgumentException("a cipher without a key");
    for (size_t at = 0; at < data.size(); at += key.size()) {
        size_t count = std::min(key.size(), data.size() - at);
        for (size_t i = 0; i < count; ++i) data[at + i] ^= key[i];
    }
    return data;
}

Bytes Encrypter::Encode(Bytes data) { return Encode(std::move(data), FIXED_KEY); }

void Encrypter::SetEncryptionKey(Bytes key) {
    if (key.empty()) throw IllegalArgumentException("a cipher without a key");
    recordKey = std::move(key);
}

const Bytes& Encrypter::GetEncryptionKey() { return recordKey; }

void Encrypter::BackupKey() { backup = recordKey; }

void Encrypter::RestoreKey() {
    if (backup) recordKey = *backup;
}

}  // namespace tovan::orrin::io
