// The packed form: 1, length and half the check value of the plain bytes, longest code L, how many codes have
// length 1 to L, the byte values in the order of their codes, the codes.
#include "framework/storage/compressor.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <span>

#include "framework/core/java/exceptions.h"
#include "framework/core/stream_util.h"
#include "framework/storage/crc64.h"

namespace tovan::orrin::io {

namespace {

constexpr int32_t VERSION = 1, LONGEST = 40;

/// The values of a code, shortest code first, and how many there are of each length.
struct Code {
    std::array<int32_t, LONGEST + 1> counts{};  // [0] stays 0
    std::vector<uint8_t> values;
    int32_t longest = 0;
};

int32_t CheckOf(std::span<const uint8_t> plain) {
    return static_cast<int32_t>(CRC64::GetValue(plain) >> 32);
}

std::array<int64_t, 256> CountValues(const Bytes& bytes) {
    // Four tables in turn: equal neighbours would wait for each other's count.
    std::array<std::array<int32_t, 256>, 4> counts{};
    for (size_t i = 0; i < bytes.size(); ++i) ++counts[i & 3][bytes[i]];
    std::array<int64_t, 256> weights;
    for (size_t v = 0; v < 256; ++v) {
        weights[v] = int64_t{counts[0][v]} + counts[1][v] + counts[2][v] + counts[3][v];
    }
    return weights;
}

/// Joins the two lightest nodes until one is left; among equals the older one, and leaves before joined ones.
Code MakeCode(const std::array<int64_t, 256>& weights) {
    struct Node {
        int64_t weight;
        int32_t parent = 0;
    };
    Code code;
    for (int32_t v = 0; v < 256; ++v) {
        if (weights[static_cast<size_t>(v)]) code.values.push_back(static_cast<uint8_t>(v));
    }
    std::ranges::stable_sort(code.values, {}, [&](uint8_t v) { return weights[v]; });

    size_t leaves = code.values.size(), nextLeaf = 0, nextJoined = leaves;
    std::vector<Node> nodes;
    for (uint8_t v : code.values) nodes.push_back({weights[v]});
    auto lightest = [&] {
        bool leaf = nextLeaf < leaves && (nextJoined == nodes.size() ||
                                          nodes[nextLeaf].weight <= nodes[nextJoined].weight);
        return leaf ? nextLeaf++ : nextJoined++;
    };
    while (nodes.size() < 2 * leaves - 1) {
        size_t a = lightest(), b = lightest();
        nodes[a].parent = nodes[b].parent = static_cast<int32_t>(nodes.size());
        nodes.push_back({nodes[a].weight + nodes[b].weight});
    }

    std::vector<int32_t> depths(nodes.size());  // parents come after their children
    for (size_t i = nodes.size() - 1; i-- > 0;) {
        depths[i] = depths[static_cast<size_t>(nodes[i].parent)] + 1;
    }
    std::array<int32_t, 256> lengths{};
    for (size_t i = 0; i < leaves; ++i) lengths[code.values[i]] = depths[i];
    std::ranges::sort(code.values);
    std::ranges::stable_sort(code.values, {}, [&](uint8_t v) { return lengths[v]; });
    code.longest = lengths[code.values.back()];
    if (code.longest > LONGEST) throw IllegalArgumentException("too many bytes to pack at once");
    for (uint8_t v : code.values) ++code.counts[static_cast<size_t>(lengths[v])];
    code.counts[0] = 0;
    return code;
}

/// Calls use(value, code, length) in the order of the codes.
template <class Use>
void ForEachCode(const Code& code, Use use) {
    uint64_t next = 0;
    size_t value = 0;
    for (int32_t length = 1; length <= code.longest; ++length) {
        next <<= 1;
        for (int32_t i = code.counts[static_cast<size_t>(length)]; i > 0; --i) {
            use(code.values[value++], next++, length);
        }
    }
}

/// Puts codes one after the other, highest bit first. `out` has eight bytes more than will be used.
class BitWriter {
public:
    explicit BitWriter(uint8_t* out) : out_(out) {}

    void Put(uint64_t bits, int32_t length) {  // at most 56 bits
        waiting_ |= bits << (64 - count_ - length);
        count_ += length;
        uint64_t ordered = __builtin_bswap64(waiting_);
        std::memcpy(out_, &ordered, 8);
        out_ += count_ / 8;
        waiting_ <<= count_ & ~7;
        count_ &= 7;
    }

private:
    uint8_t* out_;
    uint64_t waiting_ = 0;  // the highest `count_` bits, less than a byte between two calls
    int32_t count_ = 0;
};

Bytes WriteCodes(const Bytes& bytes, const Code& code, const std::array<int64_t, 256>& weights) {
    struct Entry {
        uint64_t bits;
        int32_t length;
    };
    std::array<Entry, 256> entries{};
    int64_t total = 0;
    ForEachCode(code, [&](uint8_t value, uint64_t bits, int32_t length) {
        entries[value] = {bits, length};
        total += weights[value] * length;
    });
    auto size = static_cast<size_t>((total + 7) / 8);
    Bytes out(size + 8);
    BitWriter writer(out.data());
    size_t i = 0;
    if (code.longest <= 28) {  // two at once
        for (; i + 1 < bytes.size(); i += 2) {
            const Entry &a = entries[bytes[i]], &b = entries[bytes[i + 1]];
            writer.Put(a.bits << b.length | b.bits, a.length + b.length);
        }
    }
    for (; i < bytes.size(); ++i) writer.Put(entries[bytes[i]].bits, entries[bytes[i]].length);
    out.resize(size);
    return out;
}

Code ReadCode(InputStream& is) {
    Code code;
    code.longest = StreamUtil::ReadByte(is);
    if (code.longest < 0 || code.longest > LONGEST) throw IOException("packed data: code too long");
    int32_t values = code.longest == 0 ? 1 : 0;
    uint64_t free = 1;  // codes of the present length that are not taken by shorter ones
    for (int32_t length = 1; length <= code.longest; ++length) {
        int32_t count = static_cast<uint8_t>(StreamUtil::ReadByte(is));
        if (length == code.longest && count == 0) count = 256;
        free = free * 2 - static_cast<uint64_t>(count);
        if (free > uint64_t{1} << length) throw IOException("packed data: overfull code");
        code.counts[static_cast<size_t>(length)] = count;
        values += count;
    }
    if (code.longest && free) throw IOException("packed data: incomplete code");
    code.values = *StreamUtil::Read(is, values);

    std::array<bool, 256> seen{};
    for (uint8_t value : code.values) {
        if (std::exchange(seen[value], true)) throw IOException("packed data: double value");
    }
    return code;
}

/// The next bits of the codes, highest first.
struct BitReader {
    explicit BitReader(std::span<const uint8_t> codes) : rest(codes) {}

    void Refill() {  // at least 56 bits, or all that are left
        if (rest.size() >= 8) {
            uint64_t next;
            std::memcpy(&next, rest.data(), 8);
            bits |= __builtin_bswap64(next) >> count;
            rest = rest.subspan(static_cast<size_t>(63 - count) / 8);
            count |= 56;
        } else {
            for (; count <= 56 && !rest.empty(); count += 8, rest = rest.subspan(1)) {
                bits |= uint64_t{rest[0]} << (56 - count);
            }
        }
    }
    size_t Left() const { return static_cast<size_t>(count) + rest.size() * 8; }

    std::span<const uint8_t> rest;
    uint64_t bits = 0;
    int32_t count = 0;  // how many of them are told
};

/// Finds codes by their first bits: short ones in a table, the others by their length.
class Decoder {
public:
    explicit Decoder(const Code& code) : code_(code) {
        uint64_t next = 0;
        int32_t value = 0;
        for (size_t length = 1; length <= static_cast<size_t>(code.longest); ++length) {
            next <<= 1;
            first_[length] = next;
            offset_[length] = value;
            next += static_cast<uint64_t>(code.counts[length]);
            value += code.counts[length];
        }
        ForEachCode(code, [&](uint8_t byte, uint64_t bits, int32_t length) {
            if (length > SHORT) return;
            size_t from = bits << (SHORT - length), count = size_t{1} << (SHORT - length);
            std::fill_n(short_.begin() + static_cast<ptrdiff_t>(from), count,
                        Entry{byte, static_cast<uint8_t>(length)});
        });
    }

    /// Fills `plain`; the codes must end with the last byte, filled up with less than eight bits.
    void Read(std::span<const uint8_t> codes, Bytes& plain) const {
        BitReader reader(codes);
        for (size_t i = 0; i < plain.size();) {
            reader.Refill();
            Entry entry = short_[reader.bits >> (64 - SHORT)];
            if (entry.length == 0) entry = Long(reader.bits);
            // A refill is enough for one long code, or for as many short ones:
            for (int32_t more = 56 / SHORT;;) {
                if (entry.length > reader.count) throw EOFException("packed data end early");
                plain[i++] = entry.value;
                reader.bits <<= entry.length;
                reader.count -= entry.length;
                if (--more == 0 || entry.length > SHORT || i == plain.size()) break;
                entry = short_[reader.bits >> (64 - SHORT)];
                if (entry.length == 0) break;
            }
        }
        if (reader.Left() >= 8) throw IOException("packed data: bytes left over");
    }

private:
    static constexpr int32_t SHORT = 11;
    struct Entry {
        uint8_t value = 0, length = 0;
    };

    Entry Long(uint64_t bits) const {
        size_t length = SHORT + 1;
        while (bits >> (64 - length) >=
               first_[length] + static_cast<uint64_t>(code_.counts[length])) {
            ++length;  // a complete code ends this at the latest with its longest length
        }
        uint64_t index = (bits >> (64 - length)) - first_[length];
        auto value = static_cast<size_t>(offset_[length]) + index;
        return {code_.values[value], static_cast<uint8_t>(length)};
    }

    const Code& code_;
    std::array<uint64_t, LONGEST + 1> first_{};  // the first code of a length
    std::array<int32_t, LONGEST + 1> offset_{};  // its place among the values
    std::array<Entry, 1 << SHORT> short_{};
};

}  // namespace

Bytes Compressor::Compress(const Bytes& bytes) {
    if (bytes.empty()) return {};
    auto weights = CountValues(bytes);
    Code code = MakeCode(weights);
    OutputStream os;
    StreamUtil::WriteByte(os, VERSION);
    StreamUtil::WriteInt(os, static_cast<int32_t>(bytes.size()));
    StreamUtil::WriteInt(os, CheckOf(bytes));
    StreamUtil::WriteByte(os, code.longest);
    for (int32_t length = 1; length <= code.longest; ++length) {
        StreamUtil::WriteByte(os, code.counts[static_cast<size_t>(length)]);  // 256 becomes 0
    }
    os.Write(code.values);
    if (code.longest) os.Write(WriteCodes(bytes, code, weights));
    return std::move(os).ToByteArray();
}

Bytes Compressor::Expand(const Bytes& bytes, int32_t limit) {
    if (bytes.empty()) return {};
    ByteArrayInputStream is(bytes);
    if (StreamUtil::ReadByte(is) != VERSION) throw IOException("no packed data");
    int32_t length = StreamUtil::ReadInt(is), check = StreamUtil::ReadInt(is);
    if (length < 1 || length > limit) {
        throw IOException("packed data of " + std::to_string(length) + " bytes");
    }
    Code code = ReadCode(is);
    auto codes = is.Take(is.Available());
    Bytes plain;
    if (code.longest == 0) {
        if (!codes.empty()) throw IOException("packed data: bytes left over");
        plain.assign(static_cast<size_t>(length), code.values[0]);
    } else {
        if (static_cast<size_t>(length) > codes.size() * 8)
            throw EOFException("packed data end early");
        plain.resize(static_cast<size_t>(length));
        Decoder(code).Read(codes, plain);
    }
    if (CheckOf(plain) != check) throw IOException("packed data: wrong check value");
    return plain;
}

}  // namespace tovan::orrin::io
