#include "framework/online/http/reply.h"

#include <algorithm>

#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"

namespace tovan::orrin::io {

namespace {

constexpr int LONGEST_TEXT = 1000;  // signs; millions would hold up the game

/// The code stands on the first line, the message on the second. What isn't of that form may be
/// anybody's error page: it is shown without what could pass for a tag.
RefusalException ReadRefusal(const Bytes& reply, const Bytes& rest) {
    std::string text = StringUtil::GetString(rest);
    text = StringEx::SubstringJ(text, 0, std::min(StringEx::Length(text), LONGEST_TEXT));
    const Array<std::string> lines = StringUtil::Split(text, "\n");
    try {
        const int code = JInteger::ParseInt(lines.Length() > 0 ? lines[0] : "");
        std::optional<std::string> message;
        if (lines.Length() > 1) message = StringUtil::Replace(lines[1], "|", "\n");
        return {code == HTTP_OK ? HTTP_NG : code, message, StringUtil::GetString(reply)};
    } catch (const NumberFormatException&) {
        for (auto [from, to] : {std::pair{'<', '('}, {'>', ')'}, {'\n', ' '}}) {
            std::ranges::replace(text, from, to);
        }
        return {HTTP_NG, text, StringUtil::GetString(reply)};
    }
}

}  // namespace

Parts ReadReply(const Bytes& reply, bool check, bool split) {
    ByteArrayInputStream is(reply);
    if (check) {
        if (reply.size() < 2) {
            throw IOException("response " + std::to_string(reply.size()) + " bytes");
        }
        is.Skip(3);  // with the separator, whatever it is
        if (reply[0] != 'O' || reply[1] != 'K') throw ReadRefusal(reply, StreamUtil::Read(is));
    }
    if (!split) return {StreamUtil::Read(is)};

    Parts parts;
    while (is.Available() > 0) {
        std::optional<Bytes> part = StreamUtil::Read(is, true);
        if (!part) throw IOException("a part without a length");
        parts.push_back(std::move(*part));
    }
    return parts;
}

}  // namespace tovan::orrin::io
