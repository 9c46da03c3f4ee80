#include "framework/storage/property.h"

#include "framework/core/stream_util.h"

namespace tovan::orrin::io {

namespace {

constexpr int32_t VERSION = 1, DEEPEST = 8;

Property Parse(const Bytes& bytes, int32_t depth);

/// One list; what goes wrong in it is told with its name.
template <class Element, class Read>
Array<Element> ReadList(InputStream& is, const char* name, int32_t leastBytes, Read read) {
    try {
        int32_t count = StreamUtil::ReadCount(is, leastBytes);
        if (count < 0) return nullptr;
        Array<Element> list(count);
        for (Element& element : list) element = read(is);
        return list;
    } catch (const EOFException& error) {
        throw EOFException(std::string(name) + ": " + error.Message());
    } catch (const IOException& error) {
        throw IOException(std::string(name) + ": " + error.Message());
    }
}

Property Parse(const Bytes& bytes, int32_t depth) {
    if (depth > DEEPEST) throw IOException("nested too deeply");
    ByteArrayInputStream is(bytes);
    int32_t version = StreamUtil::ReadByte(is);
    if (version != VERSION) throw IOException("version " + std::to_string(version));
    Property stored;
    stored.pros = ReadList<Ref<Property>>(is, "pros", 4, [&](InputStream& from) -> Ref<Property> {
        auto block = StreamUtil::Read(from, true);
        return block ? MakeRef<Property>(Parse(*block, depth + 1)) : nullptr;
    });
    stored.ints = ReadList<int32_t>(is, "ints", 4, StreamUtil::ReadInt);
    stored.lngs = ReadList<int64_t>(is, "lngs", 8, StreamUtil::ReadLong);
    stored.strs = ReadList<std::optional<std::string>>(is, "strs", 4, StreamUtil::ReadString);
    stored.bins = ReadList<std::optional<Bytes>>(
        is, "bins", 4, [](InputStream& from) { return StreamUtil::Read(from, true); });
    if (is.Available()) throw IOException(std::to_string(is.Available()) + " bytes left over");
    return stored;
}

void Fill(Property& record, Property& stored);

void FillSlot(Ref<Property>& slot, Ref<Property>& stored) {
    if (slot && stored) {
        Fill(*slot, *stored);
    } else {
        slot = std::move(stored);
    }
}

template <class T>
void FillSlot(T& slot, T& stored) {
    slot = std::move(stored);
}

template <class T>
void FillList(Array<T>& list, Array<T>& stored) {
    if (list.IsNone()) list = std::move(stored);
    if (stored.IsNone()) return;
    for (int32_t i = 0; i < std::min(list.Length(), stored.Length()); ++i) {
        FillSlot(list[i], stored[i]);
    }
}

void Fill(Property& record, Property& stored) {
    FillList(record.pros, stored.pros);
    FillList(record.ints, stored.ints);
    FillList(record.lngs, stored.lngs);
    FillList(record.strs, stored.strs);
    FillList(record.bins, stored.bins);
}

template <class T, class Write>
void WriteList(OutputStream& os, const Array<T>& list, Write write) {
    StreamUtil::WriteInt(os, list.IsNone() ? -1 : list.Length());
    for (const T& element : list) write(element);
}

}  // namespace

Property::Property(const Array<Ref<Property>>& defaultPros, Array<int32_t> defaultInts,
                   Array<int64_t> defaultLngs, Array<std::optional<std::string>> defaultStrs,
                   Array<std::optional<Bytes>> defaultBins)
    : pros(defaultPros),
      ints(std::move(defaultInts)),
      lngs(std::move(defaultLngs)),
      strs(std::move(defaultStrs)),
      bins(std::move(defaultBins)) {
    for (Ref<Property>& nested : pros) {
        if (nested) nested = MakeRef<Property>(*nested);
    }
}

Property::Property(const Property& other)
    : Property(other.pros, other.ints, other.lngs, other.strs, other.bins) {}

Property& Property::operator=(Property other) noexcept {
    pros = std::move(other.pros);
    ints = std::move(other.ints);
    lngs = std::move(other.lngs);
    strs = std::move(other.strs);
    bins = std::move(other.bins);
    return *this;
}

void Property::Load(const Bytes& bytes) {
    Property stored = Parse(bytes, 1);
    Fill(*this, stored);
}

Bytes Property::ToByteArray() const {
    OutputStream os;
    StreamUtil::WriteByte(os, VERSION);
    WriteList(os, pros, [&](const Ref<Property>& nested) {
        StreamUtil::Write(os, nested ? std::optional(nested->ToByteArray()) : std::nullopt, true);
    });
    WriteList(os, ints, [&](int32_t value) { StreamUtil::WriteInt(os, value); });
    WriteList(os, lngs, [&](int64_t value) { StreamUtil::WriteLong(os, value); });
    WriteList(os, strs, [&](const auto& text) { StreamUtil::WriteString(os, text); });
    WriteList(os, bins, [&](const auto& block) { StreamUtil::Write(os, block, true); });
    return std::move(os).ToByteArray();
}

void Property::DisposeBin() {
    for (auto& block : bins) block.reset();
}

}  // namespace tovan::orrin::io
