// Texts that are drawn in every frame, from the second frame on: nothing is translated, laid out or
// allocated again.
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
