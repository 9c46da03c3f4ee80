// The generator of the game's rules. The order in which numbers are drawn is part of those rules: a seed
// gives the same army on every machine, today and in later versions.
#pragma once
#include "framework/names.h"

namespace java::util {

class JRandom {
public:
    JRandom();  // seeded by the host, so that headless runs repeat
    explicit JRandom(int64_t seed) { SetSeed(seed); }
    void SetSeed(int64_t seed) { state_ = static_cast<uint64_t>(seed); }

    int32_t NextInt() {  // 0 to 2^31 - 1
        uint64_t z = state_ += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return static_cast<int32_t>((z ^ (z >> 31)) >> 33);
    }
    int32_t NextInt(int32_t limit) {  // below the limit; any number for 0
        int32_t number = NextInt();
        return limit == 0 ? number : number % limit;
    }

private:
    uint64_t state_ = 0;
};

}  // namespace java::util
