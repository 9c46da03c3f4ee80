// The faults that Java-style code throws. Containers, references and readers raise them in every build;
// screens catch them at their frame boundary, log them and go on.
#pragma once
#include <exception>
#include <string>
#include <typeinfo>
#include <utility>

#include "framework/names.h"

namespace java::lang {

class Exception : public std::exception {
public:
    explicit Exception(std::string message = {}) : message_(std::move(message)) {}
    const std::string& Message() const { return message_; }
    const char* what() const noexcept override { return message_.c_str(); }

private:
    std::string message_;
};

/// The name of a class without its namespaces, for logs and messages: "IOException".
std::string ClassName(const std::type_info& type);
inline std::string TypeNameOf(const std::exception& error) { return ClassName(typeid(error)); }

class NumberFormatException : public Exception {
    using Exception::Exception;
};

class IllegalArgumentException : public Exception {
    using Exception::Exception;
};

class IndexOutOfBoundsException : public Exception {
    using Exception::Exception;
};

class NullReferenceException : public Exception {
    using Exception::Exception;
};

class ArithmeticException : public Exception {
    using Exception::Exception;
};

class InterruptedException : public Exception {
    using Exception::Exception;
};

// Out of line, so that a checked access costs its callers one comparison and one cold call.
[[noreturn]] void ThrowIndex(int64_t index, int64_t length);
[[noreturn]] void ThrowNull();
[[noreturn]] void ThrowDivision();

}  // namespace java::lang

namespace java::io {

class IOException : public Exception {
    using Exception::Exception;
};

/// The data end before what was asked for.
class EOFException : public IOException {
    using IOException::IOException;
};

}  // namespace java::io
