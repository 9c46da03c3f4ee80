#include "framework/storage/intent_util.h"

#include "framework/core/base64.h"
#include "framework/storage/checked_bytes.h"
#include "framework/storage/compressor.h"

namespace tovan::orrin::io {

std::string IntentUtil::PackSendData(const Bytes& bytes, const Bytes& key) {
    return Base64::Encode(Seal(Compressor::Compress(bytes), key));
}

Bytes IntentUtil::UnpackReceivedData(const std::string& text, const Bytes& key) {
    return Compressor::Expand(Unseal(Base64::Decode(text), key, "received text"));
}

}  // namespace tovan::orrin::io
