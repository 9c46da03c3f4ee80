// The framework's own faults, beside those of java/exceptions.h.
#pragma once
#include "framework/core/java/exceptions.h"

namespace tovan::orrin {

/// A fault with a sentence for the player. `inner` is what caused it, if anything did.
class TovanException : public Exception {
public:
    explicit TovanException(std::string message, std::string displayMessage = {},
                            std::exception_ptr inner = nullptr)
        : Exception(std::move(message)),
          displayMessage_(std::move(displayMessage)),
          inner_(std::move(inner)) {}
    const std::string& DisplayMessage() const { return displayMessage_; }
    const std::exception_ptr& Inner() const { return inner_; }

private:
    std::string displayMessage_;
    std::exception_ptr inner_;
};

/// Writing or reading is not allowed there.
class NotPermitException : public TovanException {
    using TovanException::TovanException;
};

/// No connection to a server; GetStatus() is -1.
class ConnectionException : public Exception {
public:
    using Exception::Exception;
    int32_t GetStatus() const { return -1; }
};

/// A check value doesn't match: the content is not what was written.
class IllegalFileException : public Exception {
    using Exception::Exception;
};

/// A damaged archive, or a list in it that makes no sense.
class JarFormatException : public Exception {
    using Exception::Exception;
};

}  // namespace tovan::orrin
