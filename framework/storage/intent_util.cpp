#include "framework/storage/intent_util.h"

#include "framework/core/base64.h"
#include "framework/storage/checked_bytes.h"
#include "framework/storage/compressor.h"

namespace tovan::orrin::io {

const Bytes IntentUtil::APP_KEY = {0x91, 0x2C, 0x5E, 0x07, 0xBA, 0x63, 0xF8, 0x14,
                                   0x4D, 0xE9, 0x36, 0xA0, 0x7B, 0xC5, 0x18, 0xD2};

std::string IntentUtil::PackSendData(const Bytes& bytes, const Bytes& key) {
    return Base64::Encode(Seal(Compressor::Compress(bytes), key));
}

Bytes IntentUtil::UnpackReceivedData(const std::string& text, const Bytes& key) {
    return Compressor::Expand(Unseal(Base64::Decode(text), key, "received text"));
}

}  // namespace tovan::orrin::io
