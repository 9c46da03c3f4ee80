// What the first bytes of a picture tell, and its decoding. Pictures also come from outside: no
// byte is trusted to be there.
#include <algorithm>
#include <bit>

#include "framework/core/java/exceptions.h"
#include "framework/core/log.h"
#include "framework/media/image.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

// Reads numbers out of a header with every access checked, so a picture cut short ends in an
// IOException instead of a read past its end. It only views the bytes, which must outlive it.
class Header {
public:
    explicit Header(host::View data) : data_(data) {}

    int Byte(size_t at) const {
        if (at >= data_.size()) throw IOException("the picture's header ends early");
        return data_[at];
    }
    // The bytes 01 02 give 258 here and 513 in Little16.
    int Big16(size_t at) const { return Byte(at) << 8 | Byte(at + 1); }
    int Little16(size_t at) const { return Byte(at) | Byte(at + 1) << 8; }

private:
    host::View data_;
};

constexpr int SIDE_MAX = 8192;  // of what can be decoded

bool BeginsWith(host::View data, std::initializer_list<uint8_t> mark) {
    // The length is compared first, so short data is simply no match.
    return data.size() >= mark.size() && std::equal(mark.begin(), mark.end(), data.begin());
}

constexpr int COLOR_BYTES = 3;

// The table of a GIF that a byte of flags announces at `offset`.
std::optional<Image::PaletteInfo> FindTable(int flags, size_t offset) {
    constexpr int HAS_TABLE = 0x80, SIZE_BITS = 7;
    if (!(flags & HAS_TABLE)) return std::nullopt;
    // The low three bits give the size: flags 0x80 mean 2 colours, 0x87 mean 2 << 7 = 256.
    return Image::PaletteInfo{static_cast<int>(offset), 2 << (flags & SIZE_BITS)};
}

}  // namespace

std::string_view Image::GetFileFormat(host::View data) {
    if (BeginsWith(data, {'G', 'I', 'F'})) return "gif";
    if (BeginsWith(data, {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'})) return "png";
    if (BeginsWith(data, {0xFF, 0xD8})) return "jpg";
    return {};
}

// Reads the size from the header without decoding. An unknown format gives 0 by 0, while a damaged
// header throws.
std::array<int, 2> Image::GetAreaSize(host::View data) {
    const Header header(data);
    const std::string_view format = GetFileFormat(data);
    if (format == "gif") return {header.Little16(6), header.Little16(8)};
    if (format == "png") {
        // PNG sizes have 32 bits. The upper halves must be 0, and then the lower halves are the
        // whole numbers.
        int highest = header.Big16(16) | header.Big16(20);
        int width = header.Big16(18), height = header.Big16(22);
        if (highest != 0 || width < 1 || width > SIDE_MAX || height < 1 || height > SIDE_MAX)
            throw IOException("a picture can't have that size");
        return {width, height};
    }
    if (format != "jpg") return {0, 0};
    size_t at = 2;  // of a segment: its marker, its length, its content
    // Goes from segment to segment up to the frame header. The length counts its own two bytes but
    // not the marker: at 2, a length of 16 leads to 2 + 2 + 16 = 20. Each step moves forward, so
    // the search ends at the latest where Byte throws.
    while (header.Big16(at) != 0xFFC0) {
        int length = header.Big16(at + 2);
        if (header.Byte(at) != 0xFF || length < 2) throw IOException("a damaged JPEG header");
        at += 2 + static_cast<size_t>(length);
    }
    // The frame header has the height before the width, so the offsets are swapped here.
    return {header.Big16(at + 7), header.Big16(at + 5)};
}

int Image::GetAlphaType(host::View data) {
    const std::string_view format = GetFileFormat(data);
    if (format == "gif") return ALPHATYPE_ALPHATEST;
    if (format == "jpg") return ALPHATYPE_OPAQUE;
    if (format != "png") return ALPHATYPE_UNKNOWN;
    switch (Header(data).Byte(25)) {
        case 0:
        case 2: return ALPHATYPE_OPAQUE;     // grey, colour
        case 3: return ALPHATYPE_ALPHATEST;  // palette
        // Types 4 and 6 have an alpha channel, but the header can't tell how it is used.
        default: return ALPHATYPE_UNKNOWN;
    }
}

bool Image::IsAlphaFormat(Format format) {
    // Anything else counts as having alpha, Format::Default included.
    return format != Format::RGB24 && format != Format::RGB565;
}

Image::Format Image::GetRenderTargetFormat(Format format) {
    return format == Format::ARGB4444 || format == Format::RGB565 ? format : Format::ARGB32;
}

std::optional<Image::PaletteInfo> Image::GetPaletteInfo(host::View data) {
    const std::string_view format = GetFileFormat(data);
    if (format == "png" && Config::DEBUG) Log::Info("getPaletteInfo:PNGは対応していません");
    if (format != "gif") return std::nullopt;
    constexpr size_t SCREEN_FLAGS = 10, FIRST_BLOCK = 13, PICTURE_FLAGS = 9;
    const Header gif(data);
    size_t at = FIRST_BLOCK;
    // A global table directly follows the 13 bytes of header and wins; a picture's own table is
    // looked for only without one.
    if (auto global = FindTable(gif.Byte(SCREEN_FLAGS), at)) return global;
    // An extension: its label, one run of bytes, its end mark
    while (at < data.size() && data[at] == '!') {
        // Skips the mark, the label, the length byte and the run itself. An extension at 13 with 4
        // bytes leads to 20, and its end mark to 21.
        at += 3 + static_cast<size_t>(gif.Byte(at + 2));
        if (at < data.size() && data[at] == 0) ++at;
    }
    if (at >= data.size() || data[at] != ',') return std::nullopt;
    // Here the flags are the last byte of the picture's descriptor, and its table begins right
    // after them.
    return FindTable(gif.Byte(at + PICTURE_FLAGS), at + PICTURE_FLAGS + 1);
}

host::Bytes& Image::OverwritePaletteData(host::Bytes& image, host::View palette, int imageOffset,
                                         int paletteOffset, int colors) {
    if (imageOffset < 0 || paletteOffset < 0)
        throw IndexOutOfBoundsException("a colour before the first");
    const std::optional<PaletteInfo> table = GetPaletteInfo(image);
    if (!table) return image;
    // Checked before copying, because the header can announce more colours than the data holds.
    if (table->offset + table->colors * COLOR_BYTES > std::ssize(image))
        throw IOException("the picture's colour table ends early");
    // The smallest of what is asked for, what the palette still has and what the table still
    // takes. A palette of 48 bytes has 16 colours; from offset 4 that leaves 12, but a table of
    // 256 entered at 250 takes 6. An offset past either end gives 0 or less, and nothing is
    // copied.
    const int64_t count = std::min<int64_t>(
        {colors, std::ssize(palette) / COLOR_BYTES - paletteOffset, table->colors - imageOffset});
    if (count > 0)
        std::copy_n(palette.begin() + int64_t{paletteOffset} * COLOR_BYTES, count * COLOR_BYTES,
                    image.begin() + table->offset + imageOffset * COLOR_BYTES);
    return image;
}

int Image::GetPowerOf2Value(int value) {
    // Powers of two stay as they are, 5 becomes 8, and values below 2, negative ones too, come
    // back unchanged.
    return value < 2 ? value : static_cast<int>(std::bit_ceil(static_cast<uint32_t>(value)));
}

std::unique_ptr<host::Texture> Image::DecodeByteArray(host::View data, Format format,
                                                      Filter filter) {
    // The defaults are settled first, since the casts below need a real format and filter.
    if (format == Format::Default) format = DEFAULT_FORMAT;
    if (filter == Filter::Default) filter = DEFAULT_FILTER;
    // Starts as 1 by 1 and is handed to the decoder to fill. If that fails, the exception frees it
    // on the way out.
    auto texture = host::get().gpu->texture(1, 1, static_cast<host::Format>(format));
    if (!host::decode(data, *texture)) throw IOException("the picture can't be decoded");
    texture->sampling(static_cast<host::Filter>(filter), false);
    return texture;
}

}  // namespace tovan::orrin::ui
