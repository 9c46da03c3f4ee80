#include "framework/storage/checked_bytes.h"

#include "framework/core/exceptions.h"
#include "framework/core/stream_util.h"
#include "framework/storage/crc64.h"
#include "framework/storage/encrypter.h"

namespace tovan::orrin::io {

Bytes Seal(const Bytes& content, const Bytes& key) {
    OutputStream os;
    StreamUtil::WriteLong(os, CRC64::GetValue(content));
    os.Write(content);
    return Encrypter::Encode(std::move(os).ToByteArray(), key);
}

Bytes Unseal(Bytes sealed, const Bytes& key, const std::string& name) {
    if (sealed.size() < 8) throw IllegalFileException(name + " ends early");
    ByteArrayInputStream is(Encrypter::Decode(std::move(sealed), key));
    int64_t check = StreamUtil::ReadLong(is);
    Bytes content = StreamUtil::Read(is);
    if (CRC64::GetValue(content) != check) {
        throw IllegalFileException(name + " has a wrong check value");
    }
    return content;
}

}  // namespace tovan::orrin::io
