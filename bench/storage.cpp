// Saves and archives. Marks: a 200 KB save packed or unpacked in 1 ms, at most 2 % above the entropy floor.
#include <benchmark/benchmark.h>

#include <cmath>

#include "framework/core/java/j_random.h"
#include "framework/core/stream_util.h"
#include "framework/storage/compressor.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/property.h"
#include "tools/pack/archive.h"

namespace {

using namespace tovan::orrin;

/// Like a village: many small numbers, some large ones, a few names.
Bytes Save() {
    // The fixed seed makes the same save at each call, so sizes can be compared between runs.
    JRandom random(7);
    OutputStream block;
    while (block.Size() < 200'000) {
        // Three out of four numbers are below 40; the fourth is drawn from the whole range of int,
        // negative ones included.
        StreamUtil::WriteInt(block, random.NextInt(4) ? random.NextInt(40) : random.NextInt());
        StreamUtil::WriteShort(block, random.NextInt(900));
        if (random.NextInt(20) == 0) StreamUtil::WriteString(block, "権兵衛の家");
    }
    return Property(nullptr, Array<int32_t>(60), nullptr, {"村"}, {block.ToByteArray()})
        .ToByteArray();
}

/// The fewest bytes for codes of single values.
double Floor(const Bytes& bytes) {
    // The Shannon entropy of the byte counts. Four bytes with two values twice each: each value
    // adds -2 * log2(2 / 4) = 2 bits, together 4 bits or half a byte.
    double counts[256] = {}, bits = 0;
    for (uint8_t byte : bytes) ++counts[byte];
    for (double count : counts) {
        // Values that don't occur are left out, since 0 times the logarithm of 0 would turn the
        // sum into NaN.
        if (count > 0) bits -= count * std::log2(count / static_cast<double>(bytes.size()));
    }
    return bits / 8;
}

void Pack(benchmark::State& state) {
    const Bytes save = Save();
    Bytes packed;
    for (auto _ : state) packed = Compressor::Compress(save);
    state.counters["bytes"] = static_cast<double>(packed.size());
    // 102 packed bytes over a floor of 100 show as 2. Floor looks at single bytes only, so a
    // packer that also uses repeated sequences could get below 0.
    state.counters["above_floor_%"] = (static_cast<double>(packed.size()) / Floor(save) - 1) * 100;
}
BENCHMARK(Pack)->Name("save/pack")->Unit(benchmark::kMillisecond);

void Unpack(benchmark::State& state) {
    // Packed once before the loop, so that only the expanding is timed.
    const Bytes packed = Compressor::Compress(Save());
    for (auto _ : state) benchmark::DoNotOptimize(Compressor::Expand(packed));
}
BENCHMARK(Unpack)->Name("save/unpack")->Unit(benchmark::kMillisecond);

void LookUp(benchmark::State& state) {
    std::vector<pack::Entry> entries;
    std::vector<std::string> names;
    // The names asked for differ from the stored ones in upper and lower case and come in another
    // order. As 7 and 1000 share no factor, each entry is asked for once: 0, 7, 14, and number 143
    // gives 1001 % 1000 = 1.
    for (int32_t i = 0; i < 1000; ++i) {
        entries.push_back({"folder/picture_" + std::to_string(i) + ".png", {}});
        names.push_back("Folder/Picture_" + std::to_string(i * 7 % 1000) + ".png");
    }
    JarInflater archive(pack::MakeArchive(entries));
    for (auto _ : state) {
        // One iteration is all 1,000 look-ups, so the time shown is for the thousand.
        for (const std::string& name : names) benchmark::DoNotOptimize(archive.GetSize(name));
    }
}
BENCHMARK(LookUp)->Name("archive/1000_look_ups")->Unit(benchmark::kMicrosecond);

}  // namespace
