/*
 * Counts the program's requests for heap memory in one atomic counter, through the sanitizer's
 * allocation hook in an AddressSanitizer build and through replacements of the global operator new
 * and delete in others.
 */
#include "bench/allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

static std::atomic<int64_t> count;

int64_t allocations() { return count; }

#ifdef __SANITIZE_ADDRESS__  // which has operators of its own, and says what they do
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                         void (*)(const volatile void*));
[[maybe_unused]] static const int installed = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, size_t) { ++count; }, [](const volatile void*) {});
#else
void* operator new(size_t size) {
    ++count;
    // malloc(0) may return null, which would pass here for exhausted memory, so 0 bytes become 1.
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif
