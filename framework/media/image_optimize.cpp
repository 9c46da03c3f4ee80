// The table beside a picture that says of which parts it is put together, ".opt":
//   blocks: width, height, columns, rows (a byte each); each block: number of parts, parts
//   a sheet of sprites: 255, number of sprites; each: number of parts, u, v, w, h, parts
// A part is seven big-endian int16: picture (-1 this one), place in the block, place and size in
// that picture.
#include "framework/core/java/exceptions.h"
#include "framework/core/java/input_stream.h"
#include "framework/core/stream_util.h"
#include "framework/media/image.h"

namespace tovan::orrin::ui {

namespace {

constexpr int SHEET = 255, COUNT_MAX = 127;

int ReadCount(InputStream& in) {
    int count = static_cast<uint8_t>(StreamUtil::ReadByte(in));
    if (count > COUNT_MAX) throw IOException("a picture's table of parts has an impossible count");
    return count;
}

}  // namespace

std::optional<std::string> Image::GetOptionFile(std::string_view file) {
    file = file.substr(0, file.find(','));
    size_t dot = file.rfind('.');
    if (dot == std::string_view::npos) return std::nullopt;
    return std::string(file.substr(0, dot)) + ".opt";
}

void Image::LoadOptimize(host::View data, const std::vector<Ref<Image>>& images) {
    ByteArrayInputStream in(Bytes(data.begin(), data.end()));
    auto table = std::make_unique<PartTable>();
    auto readParts = [&](int count) {
        for (; count > 0; --count) {
            std::array<int16_t, 7> v;
            for (int16_t& value : v) value = StreamUtil::ReadShort(in);
            if (v[0] < -1 || (!images.empty() && v[0] >= static_cast<int>(images.size())))
                throw IOException("a picture's table of parts names a picture that isn't there");
            table->parts.push_back({v[0], v[1], v[2], v[3], v[4], v[5], v[6]});
        }
        table->first.push_back(static_cast<uint32_t>(table->parts.size()));
    };
    table->first.push_back(0);
    int width = static_cast<uint8_t>(StreamUtil::ReadByte(in));
    if (width == SHEET) {
        for (int left = ReadCount(in); left > 0; --left) {
            int parts = ReadCount(in);
            std::array<uint8_t, 4> sprite;
            for (uint8_t& value : sprite) value = static_cast<uint8_t>(StreamUtil::ReadByte(in));
            table->sprites.push_back(sprite);
            readParts(parts);
        }
    } else {
        table->blockWidth = width;
        table->blockHeight = static_cast<uint8_t>(StreamUtil::ReadByte(in));
        if (table->blockWidth == 0 || table->blockHeight == 0)
            throw IOException("a picture's table of parts has blocks without size");
        table->widthNum = ReadCount(in);
        table->heightNum = ReadCount(in);
        for (int left = table->widthNum * table->heightNum; left > 0; --left)
            readParts(ReadCount(in));
    }
    optimize_ = std::move(table);
    images_.clear();
    for (const Ref<Image>& image : images) images_.push_back(image.Shared());
}

Image* Image::GetPartImage(const Part& part) {
    if (part.ref == -1) return this;
    auto index = static_cast<size_t>(part.ref);
    return index < images_.size() ? images_[index].lock().get() : nullptr;
}

}  // namespace tovan::orrin::ui
