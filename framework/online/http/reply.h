// The form in which the servers answer: "OK" or a refusal, then the payload, whole or in parts.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/core/exceptions.h"

namespace tovan::orrin::io {

using Parts = std::vector<Bytes>;
using Body = std::optional<Bytes>;  // of a request; none: a GET

constexpr int HTTP_OK = 0, HTTP_NG = -98;  // the error codes of the client itself

/// A reply that doesn't begin with "OK".
class RefusalException : public TovanException {
public:
    RefusalException(int errorCode, std::optional<std::string> errorText, std::string wholeReply)
        : TovanException("http error", errorText.value_or("")),
          code(errorCode),
          text(std::move(errorText)),
          reply(std::move(wholeReply)) {}

    int code;                         // of ErrorCode, or HTTP_NG
    std::optional<std::string> text;  // for the player
    std::string reply;
};

/// `check`: it must begin with "OK". `split`: it consists of blocks, else it is one part. Throws
/// RefusalException, or IOException for what is too short.
Parts ReadReply(const Bytes& reply, bool check, bool split);

}  // namespace tovan::orrin::io
