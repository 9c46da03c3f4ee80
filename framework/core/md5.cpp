#include "framework/core/md5.h"

#include <nettle/base16.h>
#include <nettle/md5.h>

namespace tovan::orrin::util {

std::string MD5::GetValue(const Bytes& bytes) {
    md5_ctx context;
    md5_init(&context);
    if (!bytes.empty()) md5_update(&context, bytes.size(), bytes.data());
    uint8_t digest[MD5_DIGEST_SIZE];
    md5_digest(&context, sizeof digest, digest);

    std::string hex(BASE16_ENCODE_LENGTH(sizeof digest), '\0');
    base16_encode_update(hex.data(), sizeof digest, digest);
    return hex;
}

}  // namespace tovan::orrin::util
