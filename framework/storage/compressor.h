// Makes saves and messages shorter with one Huffman code a block. Any thread may call it.
#pragma once
#include "framework/names.h"

namespace tovan::orrin::io {

/// No bytes stay no bytes, both ways. The result may be longer than the input: callers compare.
class Compressor {
public:
    static constexpr int32_t LIMIT = 16 << 20;

    static Bytes Compress(const Bytes& bytes);

    /// Anything that Compress wouldn't have written, and more than `limit` plain bytes, throws IOException.
    static Bytes Expand(const Bytes& bytes, int32_t limit = LIMIT);
};

}  // namespace tovan::orrin::io
