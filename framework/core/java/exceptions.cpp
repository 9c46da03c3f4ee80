/*
 * Shortens compiler type names to plain class names for logs, and builds the messages of the
 * faults that checked code raises.
 */
#include "framework/core/java/exceptions.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace java::lang {

std::string ClassName(const std::type_info& type) {
    int status = 0;
    // The demangled text is allocated with malloc, hence std::free; on failure it is null and the
    // raw name serves.
    std::unique_ptr<char, void (*)(void*)> whole(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    const std::string name = whole ? whole.get() : type.name();
    if (name.starts_with("std::")) return name;  // to be told from our own
    // Without a colon, rfind gives npos, and npos + 1 is 0, so the whole name stays.
    return name.substr(name.rfind(':') + 1);
}

void ThrowIndex(int64_t index, int64_t length) {
    throw IndexOutOfBoundsException("index " + std::to_string(index) + " of " +
                                    std::to_string(length));
}

void ThrowNull() { throw NullReferenceException("there is no object"); }

void ThrowDivision() { throw ArithmeticException("division by zero"); }

}  // namespace java::lang
