/*
 * Turns bytes into Base64 text and back with Nettle's routines. Both directions size the buffer
 * from the input's length first; decoding then cuts it to what really came out.
 */
#include "framework/core/base64.h"

#include <nettle/base64.h>

#include "framework/core/java/exceptions.h"

namespace tovan::orrin::util {

std::string Base64::Encode(const Bytes& bytes) {
    std::string coded(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '\0');
    if (!bytes.empty()) base64_encode_raw(coded.data(), bytes.size(), bytes.data());
    return coded;
}

std::string Base64::Encode(std::string_view text) {
    return Encode(Bytes(text.begin(), text.end()));
}

Bytes Base64::Decode(std::string_view text) {
    // An upper bound: line breaks count here but yield no bytes, hence the resize at the end.
    Bytes bytes(BASE64_DECODE_LENGTH(text.size()));
    size_t length = 0;
    base64_decode_ctx context;
    base64_decode_init(&context);
    const bool blanks = text.find_first_of(" \t\v\f") != text.npos;  // Nettle would pass over them
    if (blanks || text.find("===") != text.npos ||
        !base64_decode_update(&context, &length, bytes.data(), text.size(), text.data())) {
        throw IllegalArgumentException("no Base64");
    }
    // Catches what the update lets through: "QUJ" has only valid characters but leaves bits of an
    // unfinished group.
    if (!base64_decode_final(&context)) throw IllegalArgumentException("Base64 that ends early");
    bytes.resize(length);
    return bytes;
}

}  // namespace tovan::orrin::util
