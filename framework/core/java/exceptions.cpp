#include "framework/core/java/exceptions.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace java::lang {

std::string TypeNameOf(const std::exception& error) {
    if (auto* own = dynamic_cast<const Exception*>(&error)) return own->TypeName();
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status), std::free);
    return name ? name.get() : typeid(error).name();
}

void ThrowIndex(int64_t index, int64_t length) {
    throw IndexOutOfBoundsException("index " + std::to_string(index) + " of " +
                                    std::to_string(length));
}

void ThrowNull() { throw NullReferenceException("there is no object"); }

void ThrowDivision() { throw ArithmeticException("division by zero"); }

}  // namespace java::lang
