// The faults that Java-style code throws. Containers, references and readers raise them in every build;
// screens catch them at their frame boundary, log them and go on.
#pragma once
#include <exception>
#include <string>
#include <utility>

#include "framework/names.h"

namespace java::lang {

class Exception : public std::exception {
public:
    explicit Exception(std::string message = {}) : message_(std::move(message)) {}
    virtual const char* TypeName() const { return "Exception"; }
    const std::string& Message() const { return message_; }
    const char* what() const noexcept override { return message_.c_str(); }

private:
    std::string message_;
};

/// The type's name and the text of any exception, for logs: "IOException", "0001: ends early".
std::string TypeNameOf(const std::exception& error);

class NumberFormatException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "NumberFormatException"; }
};

class IllegalArgumentException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "IllegalArgumentException"; }
};

class IndexOutOfBoundsException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "IndexOutOfBoundsException"; }
};

class NullReferenceException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "NullReferenceException"; }
};

class ArithmeticException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "ArithmeticException"; }
};

class InterruptedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "InterruptedException"; }
};

// Out of line, so that a checked access costs its callers one comparison and one cold call.
[[noreturn]] void ThrowIndex(int64_t index, int64_t length);
[[noreturn]] void ThrowNull();
[[noreturn]] void ThrowDivision();

}  // namespace java::lang

namespace java::io {

class IOException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const override { return "IOException"; }
};

/// The data end before what was asked for.
class EOFException : public IOException {
public:
    using IOException::IOException;
    const char* TypeName() const override { return "EOFException"; }
};

}  // namespace java::io
