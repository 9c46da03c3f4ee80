#include "framework/storage/record_store.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/core/upcalls.h"
#include "framework/storage/asset_reader.h"
#include "framework/storage/checked_bytes.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/on_disk.h"
#include "host/host.h"

namespace tovan::orrin::io {

namespace {

namespace fs = std::filesystem;

std::vector<std::string> archives;

fs::path Folder(const std::string& assembly = {}) {
    return host::Path(Upcalls::Get().dataPath()) / "record" / Config::ROOT_FOLDER / assembly;
}

/// The number of a file "SNNN" of this store, -1 for other files.
int32_t NumberOf(const std::string& name, int32_t store) {
    bool record =
        name.size() == 4 && name[0] == '0' + store &&
        std::all_of(name.begin(), name.end(), [](char c) { return c >= '0' && c <= '9'; });
    return record ? std::stoi(name.substr(1)) : -1;
}

/// All records of a store in a folder, which may be missing.
std::vector<fs::path> Records(const fs::path& folder, int32_t store) {
    return OnDisk([&] {
        std::vector<fs::path> records;
        if (!fs::exists(folder)) return records;
        for (const auto& entry : fs::directory_iterator(folder)) {
            if (NumberOf(entry.path().filename(), store) >= 0) records.push_back(entry.path());
        }
        return records;
    });
}

/// "NAME.bad", "NAME.bad2" and so on: the first that is free.
fs::path AsidePath(const std::string& record) {
    fs::path path = record + ".bad";
    for (int n = 2; fs::exists(path); ++n) path = record + ".bad" + std::to_string(n);
    return path;
}

}  // namespace

bool RecordStore::Setup() {
    return OnDisk([] {
        if (!fs::is_directory(Folder())) return false;
        for (const auto& entry : fs::recursive_directory_iterator(Folder())) {
            if (entry.path().extension() == ".tmp") fs::remove(entry.path());
        }
        return true;
    });
}

void RecordStore::CreateRecordStore() {
    OnDisk([] { fs::create_directories(Folder()); });
}

void RecordStore::SetResourceFiles(std::vector<std::string> names) {
    archives = std::move(names);
    for (std::string& name : archives) {
        if (!name.ends_with(".dat")) name += ".dat";
    }
}

RecordStore::RecordStore(int32_t store, std::string assembly, std::optional<Bytes> key)
    : store_(store), folder_(Folder(assembly).string()), key_(std::move(key)) {
    if (store < 0 || store > 9) ThrowIndex(store, 10);
}

RecordStore RecordStore::OpenRecordStore(int32_t store, const std::string& assembly,
                                         std::optional<Bytes> key) {
    return RecordStore(store, assembly, std::move(key));
}

std::string RecordStore::PathOf(int32_t record) const {
    if (record < 0 || record >= MOST_RECORDS) ThrowIndex(record, MOST_RECORDS);
    std::string name = std::to_string(store_) + StringUtil::FormatString(record, 3, '0');
    return (fs::path(folder_) / name).string();
}

const Bytes& RecordStore::Key() const { return key_ ? *key_ : Encrypter::GetEncryptionKey(); }

int32_t RecordStore::GetNumRecords() const {
    if (store_ == STORE_ARCHIVES) return static_cast<int32_t>(archives.size());
    int32_t highest = -1;
    for (const fs::path& path : Records(folder_, store_)) {
        highest = std::max(highest, NumberOf(path.filename(), store_));
    }
    return highest + 1;
}

int32_t RecordStore::AddRecord(int32_t) const {
    if (store_ == STORE_ARCHIVES) return -1;
    int32_t record = GetNumRecords();
    OnDisk([&] { host::writeFile(PathOf(record), {}); });
    return record;
}

int32_t RecordStore::GetRecordSize(int32_t record) const {
    return static_cast<int32_t>(ReadRecord(record).size());
}

Bytes RecordStore::ReadRecord(int32_t record) const {
    if (store_ == STORE_ARCHIVES) {
        if (record < 0 || record >= GetNumRecords()) ThrowIndex(record, GetNumRecords());
        const std::string& name = archives[static_cast<size_t>(record)];
        auto bytes = AssetReader::Read(name);
        if (!bytes) throw IOException(name + " is missing");
        return std::move(*bytes);
    }
    std::string path = PathOf(record);
    auto bytes = OnDisk([&] { return host::readFile(path); });
    if (!bytes || bytes->empty()) return {};
    return Unseal(std::move(*bytes), Key(), fs::path(path).filename());
}

Bytes RecordStore::ReadRecord(int32_t store, int32_t record) {
    return OpenRecordStore(store).ReadRecord(record);
}

JarInflater RecordStore::OpenArchive(int32_t record) {
    Bytes bytes = ReadRecord(STORE_ARCHIVES, record);
    return JarInflater(std::move(bytes), archives[static_cast<size_t>(record)]);
}

void RecordStore::WriteRecord(int32_t record, const Bytes& bytes) const {
    if (store_ == STORE_ARCHIVES) throw NotPermitException("packaged archives are read-only");
    std::string path = PathOf(record);
    OnDisk([&] {
        KeepDamaged(path);
        host::writeFile(path, Seal(bytes, Key()));
    });
}

void RecordStore::WriteRecord(int32_t store, int32_t record, const Bytes& bytes) {
    OpenRecordStore(store).WriteRecord(record, bytes);
}

void RecordStore::KeepDamaged(const std::string& path) const {
    auto old = host::readFile(path);
    if (!old || old->empty()) return;
    std::string name = fs::path(path).filename();
    try {
        Unseal(*old, Key(), name);
    } catch (const IllegalFileException& error) {
        const fs::path copy = AsidePath(path);
        host::writeFile(copy, *old);
        Log::Always("damaged record kept as " + copy.filename().string() + ": " + error.Message());
    }
}

void RecordStore::SetAside(int32_t record) const {
    const fs::path path = PathOf(record);
    OnDisk([&] {
        if (fs::exists(path)) fs::rename(path, AsidePath(path));
    });
}

void RecordStore::RemoveAllRecord() const {
    if (store_ == STORE_ARCHIVES) return;
    for (const fs::path& path : Records(folder_, store_)) OnDisk([&] { fs::remove(path); });
}

}  // namespace tovan::orrin::io
