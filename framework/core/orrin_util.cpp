#include "framework/core/orrin_util.h"

#include <charconv>
#include <vector>

#include "host/host.h"

namespace tovan::orrin::util {

namespace {

/// "6.0.1f3" is 6, 0, 1; zeros at the end don't count.
std::vector<int32_t> Numbers(std::string_view version) {
    std::vector<int32_t> numbers;
    const char *at = version.data(), *end = at + version.size();
    while (at < end) {
        int32_t number = 0;
        auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc()) break;
        numbers.push_back(number);
        if (next == end || *next != '.') break;
        at = next + 1;
    }
    while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
    return numbers;
}

}  // namespace

void OrrinUtil::CaptureScreenshot(const std::string& path) {
    host::get().window->capture(host::get().files->data() / path);
}

Bytes OrrinUtil::EncodeToPNG(host::Texture& texture) {
    return host::encodePng(texture.width(), texture.height(), texture.pixels());
}

bool OrrinUtil::LoadImage(host::Texture& texture, const Bytes& bytes) {
    return host::decode(bytes, texture);
}

bool OrrinUtil::CheckOrrinVersion(std::string_view version) {
    return Numbers(host::get().device.engine) >= Numbers(version);
}

}  // namespace tovan::orrin::util
