// How often the program has asked for memory so far, on any thread.
#pragma once
#include <cstdint>

int64_t allocations();
