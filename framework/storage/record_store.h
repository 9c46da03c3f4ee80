// Numbered records: store 0 holds the saves as files, store 1 the packaged archives.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::io {

/// A saved record carries a check value and is hidden by the cipher's record key. At every moment a record is
/// the whole old one or the whole new one, also when the program is killed. What the disk refuses throws
/// DiskException; a damaged record throws IllegalFileException with its file's name and is left alone.
class RecordStore {
public:
    static constexpr int32_t STORE_SAVES = 0, STORE_ARCHIVES = 1;
    static constexpr int32_t MOST_RECORDS = 1000;  // three digits in the file's name

    /// Whether the folder of the saves exists, under the present Config::ROOT_FOLDER. Clears away what a
    /// killed program has left half-written.
    static bool Setup();
    static void CreateRecordStore();
    /// Record n of store 1 is the packaged archive names[n]; ".dat" is added where it's missing.
    static void SetResourceFiles(std::vector<std::string> names);
    static void PreferencesToFile() {}

    /// `assembly` names a sub-folder; a key takes the place of the cipher's record key.
    static RecordStore OpenRecordStore(int32_t store, const std::string& assembly = {},
                                       std::optional<Bytes> key = std::nullopt);
    void CloseRecordStore() {}

    int32_t GetNumRecords() const;          // the highest number + 1
    int32_t AddRecord(int32_t size) const;  // an empty one, whatever the size; -1 in store 1
    int32_t GetRecordSize(int32_t record) const;

    /// Empty when the record is missing or has no content; a missing archive throws IOException.
    Bytes ReadRecord(int32_t record) const;
    static Bytes ReadRecord(int32_t store, int32_t record);

    /// The archive of a record of store 1, opened.
    static JarInflater OpenArchive(int32_t record);

    /// Over a damaged record it first keeps that one as "NAME.bad": the player may want it back.
    void WriteRecord(int32_t record, const Bytes& bytes) const;
    static void WriteRecord(int32_t store, int32_t record, const Bytes& bytes);
    /// The same for a record that is whole, but means nothing to its reader: it becomes "NAME.bad".
    /// An earlier copy is never written over: the next one is "NAME.bad2".
    void SetAside(int32_t record) const;
    void RemoveAllRecord() const;  // nothing in store 1

private:
    RecordStore(int32_t store, std::string assembly, std::optional<Bytes> key);
    std::string PathOf(int32_t record) const;
    const Bytes& Key() const;
    void KeepDamaged(const std::string& path) const;

    int32_t store_;
    std::string folder_;
    std::optional<Bytes> key_;
};

}  // namespace tovan::orrin::io
